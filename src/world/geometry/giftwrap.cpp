/*
 * Wraps a hull face by face. One edge on the hull seeds a stack of open edges, and each edge taken
 * off gets the triangle or flat polygon whose plane keeps the other points inside. The sides of
 * that face go onto the stack, where an edge offered a second time cancels out, so an empty stack
 * means a closed hull. Vertices that turn out to be no corners are marked in mLstVInvalid and
 * skipped from then on. A failure sets mExceptionOccur, and the outer loops start over with other
 * tolerances. The 2D variant lays all points at y = 0 and needs a single polygon.
 */
#include "world/geometry/giftwrap.h"

#include "diagnostics/zologman.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <stdexcept>

using engine::vec3;

Edge EdgeStack::Pop()
{
    // On an empty stack size() - 1 wraps round to a huge index, for which at() throws.
    const Edge edge = mEdgeStack.at(mEdgeStack.size() - 1);
    mEdgeStack.pop_back();
    return edge;
}

bool EdgeStack::CheckPush(const Edge& edge)
{
    // Equality ignores direction: pushing (7, 3) while (3, 7) waits removes (3, 7) and adds
    // nothing.
    if (std::erase(mEdgeStack, edge) > 0)
        return false;
    Push(edge);
    return true;
}

void GiftWrap::Reset()
{
    ConvexAlgorithm::Reset();
    mEdgeStack.Clear();
    mExceptionOccur = false;
}

void GiftWrap::ComputeConvexHull()
{
    // Each round is ten times finer than the last. When all of them fail, the last attempt stays
    // in place and ExceptionOccur() stays true.
    for (mIdenticalPosErr = CH_IDENTICAL_POS_ERROR; mIdenticalPosErr >= 0.00001f; mIdenticalPosErr *= 0.1f)
    {
        Wrap();
        if (!ExceptionOccur())
            return;
    }
}

void GiftWrap::Wrap()
{
    Reset();
    if (mLstVertex.size() < 3)
    {
        mExceptionOccur = true;
        return;
    }
    HalfSpace fitted;
    // The answer can be ignored, because the plane is filled in even when points lie too far off
    // it. Here it gives just a direction to search in.
    HalfSpace::BestFitPlane(mLstVertex, fitted, mIdenticalPosErr);
    const vec3 normal = fitted.Normal(), reference = glm::dot(normal, normal) < 1e-10f ? vec3(0, 1, 0) : normal;
    float tries = 0;
    // With a threshold of 0.01 the base starts at 0.1, so the first thicknesses are 0.01, 0.001
    // and so on down to about 1e-7. Then base 0.09 gives 0.009, 0.0009 and so on.
    for (float base = 10 * mHSDistThresh; base > 0; base -= mHSDistThresh)
        for (float thickness = base; thickness > CH_FLT_EPSILON;)
        {
            thickness *= 0.1f;
            // The first edge is not found when the reference runs along an edge, so each further try tilts it.
            const vec3 tilt(std::sin(tries), std::sin(2.3f * tries), std::sin(4.1f * tries));
            Wrap(tries++ == 0 ? reference : engine::Normalised(reference + 0.3f * tilt), thickness);
            if (!ExceptionOccur())
                return;
        }
    ZoLogMan::LogError("gift wrap ExceptionOccur: hsDistThreshBase <= 0.0f");
    // With a threshold of zero the loops do not run at all, and a hull without faces passes
    // HoldsAllPoints, so the flag must be set here.
    mExceptionOccur = true;
}

void GiftWrap::Wrap(const vec3& reference, float thickness)
{
    Reset();
    mHullType = ::HULL_TYPE::HULL_3D;
    mThickness = thickness;
    Edge first = SearchFirstEdge(reference);
    // If points lie outside the plane through the first edge, directions square to the reference
    // are tried. When none of them passes, the first edge is used all the same.
    if (!ValidateCHPlane(first, reference))
        for (const vec3& axis : {vec3(1, 0, 0), vec3(0, 1, 0), vec3(0, 0, 1)})
        {
            // The cross product with a nearly parallel axis is close to zero and gives a poor
            // direction.
            if (std::abs(glm::dot(reference, axis)) > 0.9f)
                continue;
            const vec3 direction = glm::cross(reference, axis);
            const Edge other = SearchFirstEdge(direction);
            if (ValidateCHPlane(other, direction))
            {
                first = other;
                break;
            }
        }
    StartFrom(first);
    // A flat hull is complete after one polygon although its edges still wait on the stack, so the
    // hull type ends the loop too.
    while (!IsOver() && !mExceptionOccur && mHullType == ::HULL_TYPE::HULL_3D)
        GoOneStep();
}

void GiftWrap::Start()
{
    ComputeConvexHull();
    if (mLstVertex.size() < 3)
        return;
    StartFrom(SearchFirstEdge({0, 1, 0}));
}

void GiftWrap::StartFrom(const Edge& first)
{
    mEdgeStack.Clear();
    // Plain Push, because CheckPush would cancel the second copy against the first. One copy is
    // popped for the first face; the other waits at the bottom until the face on the far side
    // offers the same edge.
    mEdgeStack.Push(first); // it gets a face on both sides
    mEdgeStack.Push(first);
}

void GiftWrap::GoOneStep()
{
    if (IsOver())
    {
        mExceptionOccur = true;
        return;
    }
    DealEdge(mEdgeStack.Pop());
}

Edge GiftWrap::SearchFirstEdge(const vec3& direction)
{
    Polygon all(mLstVertex.size());
    std::iota(all.begin(), all.end(), 0);
    const Polygon lowest = LowestBand(all, 1);
    if (lowest.size() == 2)
        return {lowest[0], lowest[1]};
    if (lowest.size() == 1)
    {
        const int from = lowest[0];
        std::erase(all, from);
        Polygon candidates = OutermostAround(from, direction, all);
        if (candidates.size() > 1)
        {
            // Several candidates share one plane. A second turn, around the normal of that plane,
            // leaves those on its outermost line.
            const HalfSpace plane(mLstVertex[from], mLstVertex[candidates[0]], mLstVertex[from] + direction);
            candidates = OutermostAround(from, plane.Normal(), candidates);
        }
        return {from, EndOfLine(from, candidates)};
    }

    const Polygon front = LowestBand(lowest, 2);
    if (front.size() == 1)
    {
        const int from = front[0];
        Polygon others = lowest;
        std::erase(others, from);
        return {from, EndOfLine(from, OutermostAround(from, {0, -1, 0}, others))};
    }
    // These agree in y and z within the tolerance, so they form a row along x. Its two ends make
    // the edge, and those between are ruled out.
    int left = front[0], right = front[0];
    for (int vertex : front)
    {
        mLstVInvalid[vertex] = true;
        if (mLstVertex[vertex].x < mLstVertex[left].x - mIdenticalPosErr)
            left = vertex;
        else if (mLstVertex[vertex].x > mLstVertex[right].x + mIdenticalPosErr)
            right = vertex;
    }
    for (int vertex : {left, right})
    {
        mLstVInvalid[vertex] = false;
        mLstExtremeVertex[vertex] = true;
    }
    return {left, right};
}

/// The vertices with the least coordinate along an axis.
GiftWrap::Polygon GiftWrap::LowestBand(const Polygon& vertices, int axis) const
{
    Polygon band;
    float lowest = 0;
    for (int vertex : vertices)
    {
        const float height = mLstVertex[vertex][axis];
        // Heights are compared with the vertex that started the band. With a tolerance of 0.01,
        // the heights 1, 0.995 and 0.98 give the bands {1}, then {1, 0.995}, then {0.98}.
        if (band.empty() || lowest - height > mIdenticalPosErr)
        {
            band = {vertex};
            lowest = height;
        }
        else if (std::abs(lowest - height) < mIdenticalPosErr)
            band.push_back(vertex);
    }
    return band;
}

int GiftWrap::Side(const HalfSpace& plane, int vertex) const
{
    const float distance = plane.Dist2Plane(mLstVertex[vertex]);
    return distance > mThickness ? 1 : distance < -mThickness ? -1 : 0;
}

/// Lays a plane through each candidate and takes the one that has all other candidates inside. Gives the candidates on
/// it.
template <class PlaneThrough>
GiftWrap::Polygon GiftWrap::Outermost(const Polygon& candidates, PlaneThrough planeThrough) const
{
    Polygon found;
    HalfSpace plane;
    for (int vertex : candidates)
    {
        // The first candidate counts as outside, so that it lays the first plane. One pass is
        // enough while the candidates spread over less than half a turn around the pivot: the
        // plane then turns one way, and what was inside stays inside.
        const int side = found.empty() ? 1 : Side(plane, vertex);
        if (side > 0)
        {
            found = {vertex};
            plane = planeThrough(vertex);
        }
        else if (side == 0)
            found.push_back(vertex);
    }
    return found;
}

GiftWrap::Polygon GiftWrap::OutermostAround(int vertex, const vec3& direction, const Polygon& candidates) const
{
    const vec3& from = mLstVertex[vertex];
    return Outermost(candidates, [&](int to) { return HalfSpace(from, mLstVertex[to], from + direction); });
}

int GiftWrap::Farthest(int from, const Polygon& vertices) const
{
    const auto distance = [&](int vertex)
    {
        const vec3 way = mLstVertex[vertex] - mLstVertex[from];
        return glm::dot(way, way);
    };
    // Squared lengths have the same order as lengths. The list must not be empty, since the result
    // is dereferenced unchecked.
    return *std::max_element(vertices.begin(), vertices.end(), [&](int a, int b) { return distance(a) < distance(b); });
}

/// Of vertices on one line, the one farthest from `from`. Those in between take no further part.
int GiftWrap::EndOfLine(int from, const Polygon& line)
{
    const int end = Farthest(from, line);
    for (int vertex : line)
        if (vertex != end)
            mLstVInvalid[vertex] = true;
    return end;
}

bool GiftWrap::ValidateCHPlane(const Edge& edge, const vec3& direction) const
{
    const vec3& start = mLstVertex[edge.start];
    const HalfSpace plane(start, mLstVertex[edge.end], start + direction);
    for (int vertex = 0; vertex < static_cast<int>(mLstVertex.size()); ++vertex)
        if (Side(plane, vertex) > 0)
            return false;
    return true;
}

void GiftWrap::DealEdge(const Edge& edge)
{
    const auto [start, end] = edge;
    const auto planeThrough = [&, start = start, end = end](int vertex)
    { return HalfSpace(mLstVertex[start], mLstVertex[end], mLstVertex[vertex]); };

    Polygon others, candidates;
    for (int vertex = 0; vertex < static_cast<int>(mLstVertex.size()); ++vertex)
        if (vertex != start && vertex != end && !mLstVInvalid[vertex])
        {
            others.push_back(vertex);
            // Without this test, a side of a finished polygon would find that same polygon again.
            if (!IsFaceInCH({start, end, vertex}))
                candidates.push_back(vertex);
        }
    candidates = Outermost(candidates, planeThrough);
    // A closed hull of V corners, split into triangles, has 2V - 4 of them: 12 for the 8 corners
    // of a cube, where the limit is 16.
    if (candidates.empty() || mLstFaces.size() > 2 * mLstVertex.size())
    {
        mExceptionOccur = true; // nowhere to go, or round and round
        return;
    }

    const HalfSpace plane = planeThrough(candidates[0]);
    if (plane.Normal() == vec3(0)) // three points on one line
    {
        mExceptionOccur = true;
        return;
    }

    // Taken as flat until a vertex off the plane turns up. If none does, all remaining vertices
    // have joined the candidates, and one polygon covers them.
    mHullType = ::HULL_TYPE::HULL_2D;
    for (int vertex : others)
    {
        if (IsVInVSets(vertex, candidates))
            continue;
        if (Side(plane, vertex) != 0)
        {
            mHullType = ::HULL_TYPE::HULL_3D;
            break;
        }
        candidates.push_back(vertex);
    }
    if (candidates.size() > 1)
        return DealCoPlanarV(edge, candidates);

    const int top = candidates[0];
    // The edges go on before the face is stored, or SelectivePushStack would find them in this
    // very face. They run against the face's own direction, so that the plane of the neighbour
    // faces outwards.
    SelectivePushStack({start, top});
    SelectivePushStack({top, end});
    mLstFaces.push_back({start, end, top});
    for (int vertex : {start, end, top})
        mLstExtremeVertex[vertex] = true;
    // A lone triangle is the whole outline. It has the order DealCoPlanarV gives: onwards from
    // end, with start and end last.
    if (mHullType == ::HULL_TYPE::HULL_2D)
        mLstPlanes.push_back({top, start, end});
}

/// Makes a polygon of an edge and the vertices in its plane.
void GiftWrap::DealCoPlanarV(const Edge& edge, Polygon candidates)
{
    const auto [start, end] = edge;
    if (mLstVInvalid[start] || mLstVInvalid[end])
        return;
    const vec3 normal = engine::Normalised(
        glm::cross(mLstVertex[end] - mLstVertex[start], mLstVertex[candidates[0]] - mLstVertex[start]));
    candidates.push_back(start);
    candidates.push_back(end);

    Polygon outline;
    // Walks the outline from end round to start. At each corner an upright plane with all the rest
    // inside gives the next side, and Farthest jumps over the points along it.
    for (int at = end, next = candidates[0]; at != start;)
    {
        Polygon ahead{next};
        for (int vertex : candidates)
            if (vertex != at && vertex != next && !mLstVInvalid[vertex])
                ahead.push_back(vertex);
        at = Farthest(at, OutermostAround(at, normal, ahead));
        outline.push_back(at);
        // This is just a first entry for `ahead`. Both start and end are valid, so one that
        // differs from `at` exists.
        next = *std::ranges::find_if(candidates, [&](int vertex) { return vertex != at && !mLstVInvalid[vertex]; });
        if (outline.size() > candidates.size())
        {
            mExceptionOccur = true;
            return;
        }
    }
    if (outline.size() < 2)
    {
        mExceptionOccur = true;
        return;
    }

    // The polygon becomes a fan of triangles around start. For a square with start 0, end 1 and
    // outline {2, 3, 0}, the faces are (0, 1, 2) and (0, 2, 3), and the edges pushed are (2, 1),
    // (3, 2) and (0, 3).
    SelectivePushStack({outline[0], end});
    mLstFaces.push_back({start, end, outline[0], true});
    for (std::size_t i = 1; i + 1 < outline.size(); ++i)
    {
        SelectivePushStack({outline[i], outline[i - 1]});
        mLstFaces.push_back({start, outline[i - 1], outline[i], true});
    }
    // Uses CheckPush directly, because the last triangle stored already has this edge and
    // SelectivePushStack would report a third face.
    mEdgeStack.CheckPush({start, outline[outline.size() - 2]});

    outline.push_back(end);
    // Rules out all candidates and then brings back the corners, so points within the polygon or
    // along its sides take no part in later faces.
    for (int vertex : candidates)
        mLstVInvalid[vertex] = true;
    for (int vertex : outline)
    {
        mLstVInvalid[vertex] = false;
        mLstExtremeVertex[vertex] = true;
    }
    mLstPlanes.push_back(outline);
}

void GiftWrap::SelectivePushStack(const Edge& edge)
{
    if (!mEdgeStack.CheckPush(edge) || !IsEdgeInCH(edge))
        return;
    mExceptionOccur = true; // it would get a third face
    mEdgeStack.Pop();
}

bool GiftWrap::IsEdgeInCH(const Edge& edge) const
{
    // Any two corners of a polygon match, so its diagonals count as edges too.
    return std::ranges::any_of(mLstFaces, [&](const Face& face) { return edge.InFace(face); }) ||
           std::ranges::any_of(mLstPlanes, [&](const Polygon& polygon)
                               { return IsVInVSets(edge.start, polygon) && IsVInVSets(edge.end, polygon); });
}

bool GiftWrap::IsFaceInCH(const Face& face) const
{
    return std::ranges::any_of(mLstPlanes, [&](const Polygon& polygon)
                               { return std::ranges::count_if(polygon, [&](int v) { return face.Has(v); }) == 3; });
}

bool GiftWrap::IsVInVSets(int vertex, const Polygon& vertices)
{
    return std::ranges::find(vertices, vertex) != vertices.end();
}

bool GiftWrap::IsTriVsCoLinear(int i, int j, int k) const
{
    const auto towards = [&](int vertex) { return engine::Normalised(mLstVertex.at(vertex) - mLstVertex.at(i)); };
    // The limit is an angle of about 0.6 degrees at i, and opposite directions count as one line.
    return 1 - std::abs(glm::dot(towards(j), towards(k))) < 0.00006f;
}

int GiftWrap::EVRelation(const Edge& edge, int vertex) const
{
    if (vertex == edge.start || vertex == edge.end)
        return vertex == edge.start ? -1 : -2;
    if (!IsTriVsCoLinear(edge.start, edge.end, vertex))
        return 0;
    const vec3 &start = mLstVertex[edge.start], &end = mLstVertex[edge.end], &point = mLstVertex[vertex];
    // For an edge from 0 to 10 on an axis, point 4 gives 4 * -6 < 0, so 3. Point 12 gives a
    // positive product here and below, so 2; point -3 ends as 1.
    if (glm::dot(point - start, point - end) < 0)
        return 3;
    return glm::dot(end - start, point - start) > 0 ? 2 : 1;
}

/// Whether no point lies in front of a face or, for a flat hull, behind it.
bool GiftWrap::HoldsAllPoints() const
{
    // Tests the ruled-out points as well. A flat hull has faces towards one side only, so
    // distances behind them must count too.
    for (const Face& face : mLstFaces)
    {
        const HalfSpace plane(mLstVertex[face.v1], mLstVertex[face.v2], mLstVertex[face.v3]);
        for (const vec3& point : mLstVertex)
            if (const float distance = plane.Dist2Plane(point);
                (mHullType == ::HULL_TYPE::HULL_2D ? std::abs(distance) : distance) > CH_VALID_TOLERANCE)
                return false;
    }
    return true;
}

bool GiftWrap::ValidConvexHull() const
{
    return HoldsAllPoints() &&
           std::ranges::all_of(
               mLstPlanes,
               [&](const Polygon& polygon)
               {
                   const HalfSpace plane(mLstVertex[polygon[0]], mLstVertex[polygon[1]], mLstVertex[polygon[2]]);
                   return std::ranges::all_of(
                       polygon, [&](int v) { return std::abs(plane.Dist2Plane(mLstVertex[v])) <= CH_VALID_TOLERANCE; });
               });
}

void GiftWrap2D::SetVertexes(const Points& points)
{
    Points flat = points;
    for (vec3& point : flat)
        point.y = 0;
    // The qualified name matters: a bare SetVertexes(flat) would call this method again.
    GiftWrap::SetVertexes(flat);
}

void GiftWrap2D::SetVertexes(std::span<const float> xs, std::span<const float> zs)
{
    Points flat;
    for (std::size_t i = 0; i < std::min(xs.size(), zs.size()); ++i)
        flat.emplace_back(xs[i], 0, zs[i]);
    GiftWrap::SetVertexes(flat);
}

void GiftWrap2D::Export2DObstruct(Obstruct2D&) const
{
    throw std::logic_error("Export2DObstruct is not implemented");
}

void GiftWrap2D::ComputeConvexHull()
{
    for (mIdenticalPosErr = CH_IDENTICAL_POS_ERROR; mIdenticalPosErr >= 0.00001f; mIdenticalPosErr *= 0.1f)
    {
        Reset();
        if (LstVertex().size() < 3)
            mExceptionOccur = true;
        else
            DealEdge(SearchFirstEdge({0, 1, 0})); // all in one plane: the first edge gives the whole outline
        // The sides of the outline still wait for neighbours that a flat hull does not have;
        // clearing them makes IsOver() true.
        mEdgeStack.Clear();
        if (!ExceptionOccur())
            return;
    }
}
