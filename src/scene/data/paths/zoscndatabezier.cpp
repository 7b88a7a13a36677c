#include "scene/data/paths/zoscndatabezier.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/core/itemat.h"
#include "engine/core/type.h"
#include "foundation/sparepool.h"
#include "foundation/zomathutil.h"

#include <cmath>

using engine::Make;
using engine::Ref;
using engine::vec3;

namespace
{

const bool enteredScnDataBezier =
    engine::Enumeration::Enter<BEZIER_LOOP>({{"LOOP_ONEWAY", 0}, {"LOOP_CICLE", 1}, {"LOOP_RETURN", 2}});

bool Cross(const vec3& a, const vec3& b, const vec3& c, const vec3& d)
{
    float x, z;
    return ZoMathUtil::Zo_2DIntersectSS(x, z, a.x, a.z, b.x, b.z, c.x, c.z, d.x, d.z) == 1;
}

} // namespace

bool ZoScnDataBezier::IsSkipInClient() const
{
    HOOK(this);
    return !DoNotSkip && !PathMoveCurve && !ParadeCurve;
}

bool ZoScnDataBezier::IsClosedCurve() const
{
    HOOK(this);
    const auto& points = mPoints->list;
    if (points.size() < 4)
        return false;
    const vec3 gap = points.front()->Pos - points.back()->Pos;
    return glm::dot(gap, gap) < 9.9999994e-11f;
}

bool ZoScnDataBezier::IsSelfIntersect() const
{
    HOOK(this);
    if (mPoints->list.empty())
        return false;
    for (const auto& one : mSegments)
        for (const auto& other : mSegments)
            if (one != other && Cross(one->GetHeadPos(), one->GetTailPos(), other->GetHeadPos(), other->GetTailPos()))
                return true;
    for (const auto& one : mSegments)
        if (Cross(mPoints->list.front()->Pos, mPoints->list.back()->Pos, one->GetHeadPos(), one->GetTailPos()))
            return true;
    return false;
}

std::int32_t ZoScnDataBezier::GetPointNum() const
{
    HOOK(this);
    return static_cast<std::int32_t>(mPoints->list.size());
}

std::int32_t ZoScnDataBezier::GetSegNum() const
{
    HOOK(this);
    return static_cast<std::int32_t>(mSegments.size());
}

Ref<ZoBezierPoint> ZoScnDataBezier::GetPoint(std::int32_t n) const
{
    HOOK(this, n);
    return engine::ItemAt(mPoints->list, n);
}

Ref<ZoBezierSeg> ZoScnDataBezier::GetSegment(std::int32_t n) const
{
    HOOK(this, n);
    return engine::ItemAt(mSegments, n);
}

Ref<ZoBezierSeg> ZoScnDataBezier::GetPreSeg(ZoBezierSeg* seg) const
{
    HOOK(this, seg);
    if (seg && seg->HeadIdx > 0 && seg->HeadIdx < GetPointNum())
        for (const auto& other : mSegments)
            if (other->TailIdx == seg->HeadIdx)
                return other;
    return nullptr;
}

Ref<ZoBezierSeg> ZoScnDataBezier::GetNextSeg(ZoBezierSeg* seg) const
{
    HOOK(this, seg);
    if (seg && seg->TailIdx > 0 && seg->TailIdx < GetPointNum() - 1)
        for (const auto& other : mSegments)
            if (other->HeadIdx == seg->TailIdx)
                return other;
    return nullptr;
}

bool ZoScnDataBezier::GetCurPointSeg(std::int32_t point, Ref<ZoBezierSeg>& segpre, Ref<ZoBezierSeg>& segnex) const
{
    HOOK(this, point, segpre, segnex);
    if (point < 0 || point >= GetPointNum())
    {
        segpre = segnex = nullptr;
        return false;
    }
    for (const auto& segment : mSegments)
    {
        if (segment->HeadIdx == point)
            segnex = segment;
        if (segment->TailIdx == point)
            segpre = segment;
    }
    return true;
}

// Changes

Ref<ZoBezierSeg> ZoScnDataBezier::NewSegment(std::int32_t head, const vec3& headCtrl, const vec3& tailCtrl)
{
    const auto segment = Make<ZoBezierSeg>();
    segment->Init(mPoints, head, head + 1, headCtrl, tailCtrl);
    return segment;
}

Ref<ZoBezierPoint> ZoScnDataBezier::AddPoint(const vec3& pos, std::int32_t idx)
{
    HOOK(this, pos, idx);
    auto& points = mPoints->list;
    points.push_back(Make<ZoBezierPoint>());
    const Ref<ZoBezierPoint> point = points.back();
    point->Pos = pos;
    if (points.size() > 1)
        mSegments.push_back(NewSegment(GetPointNum() - 2, points[points.size() - 2]->Pos, pos));
    UpdateBezierCurve();
    return point;
}

Ref<ZoBezierPoint> ZoScnDataBezier::InsertPoint(const vec3& pos, std::int32_t idx)
{
    HOOK(this, pos, idx);
    auto& points = mPoints->list;
    if (idx < 0 || idx > GetPointNum())
        return nullptr;
    if (idx == GetPointNum())
        return AddPoint(pos);

    const auto point = Make<ZoBezierPoint>();
    point->Pos = pos;
    points.insert(points.begin() + idx, point);
    const auto place = std::min<std::ptrdiff_t>(idx, GetSegNum());
    mSegments.insert(mSegments.begin() + place, NewSegment(idx, pos, GetPoint(idx + 1)->Pos));
    if (place > 0)
    {
        ZoBezierSeg& before = *mSegments[static_cast<std::size_t>(place - 1)];
        before.TailIdx = idx;
        before.TailCtrl = pos;
    }
    for (auto after = mSegments.begin() + place + 1; after != mSegments.end(); ++after)
    {
        ++(*after)->HeadIdx;
        ++(*after)->TailIdx;
    }
    UpdateBezierCurve();
    return point;
}

bool ZoScnDataBezier::RemovePoint(std::int32_t index)
{
    HOOK(this, index);
    Ref<ZoBezierSeg> before, after;
    if (!GetCurPointSeg(index, before, after))
        return false;

    if (before && after)
    {
        after->HeadCtrl = before->HeadCtrl;
        after->HeadIdx = before->HeadIdx;
        --after->TailIdx;
    }
    // The segments whose points move up by one.
    auto moved = mSegments.end();
    if (after)
        moved = before ? std::find(mSegments.begin(), mSegments.end(), after) + 1 : mSegments.begin();
    for (; moved != mSegments.end(); ++moved)
    {
        --(*moved)->HeadIdx;
        --(*moved)->TailIdx;
    }
    std::erase(mSegments, before ? before : after);
    mPoints->list.erase(mPoints->list.begin() + index);
    UpdateBezierCurve();
    return true;
}

void ZoScnDataBezier::CheckBezier()
{
    HOOK_VOID(this);
    std::int32_t head = 0;
    for (const auto& segment : mSegments)
    {
        segment->HeadIdx = head;
        segment->TailIdx = ++head;
    }
}

void ZoScnDataBezier::UpdateBezierCurve()
{
    HOOK_VOID(this);
    for (const auto& segment : mSegments)
        segment->UpdateSegment();
}

// Samples

namespace
{

/// Walks along a path. At every so many metres it adds a sample to the path, and a box for the stretch behind it.
class PathSampler
{
public:
    PathSampler(ZoScnDataBezier& path, const ZoBezierPoint& start)
        : mPath(path), mSpacing(std::max(path.PathMoveCheckRadius, 5.0f)), mSpeed(start.Speed)
    {
        Sample(start.Pos);
        mBox.AddVertex(start.Pos);
    }

    bool CanWalk(double way) const
    {
        constexpr double MOST_SAMPLES = 1e5;
        return way <= MOST_SAMPLES * mSpacing;
    }

    void Walk(const ZoBezierSample& from, const ZoBezierSample& to, float acceleration)
    {
        vec3 direction = to.Pos - from.Pos, place = from.Pos;
        float length = glm::length(direction);
        direction = engine::Normalised(direction);
        if (length + mWay > mSpacing)
        {
            float step = mSpacing - mWay;
            do
            {
                place += direction * step;
                const float speed = std::sqrt(from.Speed * from.Speed + 2 * acceleration * step);
                EndBox(place);
                mTime += 2 * step / (mSpeed + speed);
                mSpeed = speed;
                Sample(place);
                mBox.AddVertex(place);
                length -= step;
                step = mSpacing;
            } while (length > mSpacing);
            mWay = length;
        }
        else
            mWay += length;
        mTime += 2 * length / (mSpeed + to.Speed);
        mSpeed = to.Speed;
        if (mWay > 0)
            mBox.AddVertex(to.Pos);
    }

    void End(const vec3& place)
    {
        EndBox(place);
        Sample(place);
    }

private:
    void Sample(const vec3& place)
    {
        const auto sample = Make<ZoBezierSample>();
        sample->Pos = place;
        sample->Time = mTime;
        sample->Speed = mSpeed;
        mPath.LstPathMoveSamples.push_back(sample);
    }
    void EndBox(const vec3& place)
    {
        mBox.AddVertex(place);
        mBox.CompleteCenterExts();
        mPath.LstPathMoveAABBs.push_back(mBox);
        mBox = AABB();
    }

    ZoScnDataBezier& mPath;
    float mSpacing, mSpeed;
    float mTime = 0, mWay = 0; // since the start, and since the last sample
    AABB mBox;
};

} // namespace

void ZoScnDataBezier::GeneratePathMoveSamples()
{
    HOOK_VOID(this);
    LstPathMoveSamples.clear();
    LstPathMoveAABBs.clear();
    const auto& points = mPoints->list;
    if (points.size() < 2 || mSegments.empty())
        return;
    UpdateBezierCurve();
    PathSampler sampler(*this, *points.front());
    double way = 0;
    for (const auto& segment : mSegments)
        for (std::size_t i = 1; i < segment->LstSamples.size(); ++i)
            way += glm::distance(segment->LstSamples[i - 1]->Pos, segment->LstSamples[i]->Pos);
    if (!sampler.CanWalk(way))
    {
        LstPathMoveSamples.clear();
        return ZoLogMan::LogError({"the path ", ID, " is too long for its samples"});
    }
    for (const auto& segment : mSegments)
        for (std::size_t i = 1; i < segment->LstSamples.size(); ++i)
            sampler.Walk(*segment->LstSamples[i - 1], *segment->LstSamples[i], segment->Acceleration);
    sampler.End(points.back()->Pos);
}

// The record

void ZoScnDataBezier::Reset()
{
    HOOK_OVER_VOID(ZoScnData::Reset(), this);
    ZoScnData::Reset();
    CachedLstPathMoveSamples.Give(LstPathMoveSamples);
    CachedLstSeg.Give(mSegments);
    CachedLstPoint.Give(mPoints->list);
    *this = ZoScnDataBezier();
    PathMoveCheckRadius = 0;
}

void ZoScnDataBezier::CloneData(const ZoScnData* source)
{
    HOOK_OVER_VOID(ZoScnData::CloneData(source), this, source);
    ZoScnData::CloneData(source);
    const auto* path = dynamic_cast<const ZoScnDataBezier*>(source);
    if (!path || path == this)
        return;
    NextPathID = path->NextPathID;
    LoopType = path->LoopType;
    PassMapVail = path->PassMapVail;
    HighAccuracy = path->HighAccuracy;
    PathMoveCurve = path->PathMoveCurve;
    ParadeCurve = path->ParadeCurve;
    HighAccuracySample = path->HighAccuracySample;

    mPoints->list.clear();
    for (const auto& point : path->mPoints->list)
        mPoints->list.push_back(Make<ZoBezierPoint>(*point));
    mSegments.clear();
    for (const auto& segment : path->mSegments)
    {
        mSegments.push_back(Make<ZoBezierSeg>());
        mSegments.back()->Init(mPoints, segment->HeadIdx, segment->TailIdx, segment->HeadCtrl, segment->TailCtrl);
        mSegments.back()->Length = segment->Length;
    }
}

std::vector<engine::Ref<ZoBezierSeg>> ZoScnDataBezier::GetSegments() const
{
    HOOK(this);
    return mSegments;
}

bool ZoScnDataBezier::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK_OVER(ZoScnData::Load(file, version), this, file, version);
    if (version > ZoScnDataVersion::BEZIER_DATA_VERSION)
    {
        ZoLogMan::LogError("bezier data was exported by a newer editor!");
        return false;
    }
    return LoadForm(SERVER, file, version);
}

bool ZoScnDataBezier::Save(ZoBinaryFile* file)
{
    HOOK_OVER(ZoScnData::Save(file), this, file);
    UpdateBezierCurve();
    return SaveForm(SERVER, file);
}

void ZoScnDataBezier::Describe(engine::Fields& f)
{
    const auto fromPool = [&f](auto take)
    {
        return [&f, take](auto& item)
        {
            if (f.IsReading())
                item = take();
            f(nullptr, *item);
        };
    };
    DescribeHeader(f, 7);
    if (f.Since(2))
    {
        f.Byte("PathMoveCurve", PathMoveCurve);
        f("PathMoveCheckRadius", PathMoveCheckRadius);
    }
    else
    {
        PathMoveCurve = false;
        PathMoveCheckRadius = 20;
    }
    f("NextPathID", NextPathID);
    f("LoopType", LoopType);
    f.Byte("PassMapVail", PassMapVail);
    f.Byte("HighAccuracy", HighAccuracy);
    if (f.Since(4))
        f.Byte("ParadeCurve", ParadeCurve);
    if (f.Since(5))
        f.Byte("DoNotSkip", DoNotSkip);
    if (f.Since(6))
        f.Byte("HighAccuracySample", HighAccuracySample);
    f.List("Points", mPoints->list, fromPool(&ZoScnData::GetCachedBezierPoint));
    f.List("Segments", mSegments, fromPool(&ZoScnData::GetCachedBezierSeg));
    if (f.IsReading())
        for (const auto& s : mSegments)
            s->Init(mPoints, s->HeadIdx, s->TailIdx, s->HeadCtrl, s->TailCtrl);
    if (f.Since(2))
    {
        f.List("LstPathMoveSamples", LstPathMoveSamples, fromPool(&ZoScnData::GetCachedBezierSample));
        f("LstPathMoveAABBs", LstPathMoveAABBs);
    }
}
