/*
 * Turns the curve between two points of a path into timed samples and tells where a follower is at
 * a given time. Init stores the shared point list, two indices into it and the control points.
 * UpdateSegment then rebuilds what is derived: BuildSamples lays out the line and its length,
 * TimeSamples gives each sample a speed and a time. The runtime queries work from these samples,
 * so UpdateSegment has to run again after a point has moved or changed its speed.
 */
#include "scene/data/paths/zobezierseg.h"

#include "engine/core/fields.h"
#include "engine/core/itemat.h"
#include "foundation/sparepool.h"
#include "script/hook.h"

#include <cmath>
#include <limits>

using engine::vec3;

void ZoBezierPoint::Reset()
{
    HOOK_VOID(this);
    *this = ZoBezierPoint();
}

void ZoBezierPoint::CloneData(const ZoBezierPoint* source)
{
    HOOK_VOID(this, source);
    if (source)
        *this = *source;
}

void ZoBezierPoint::Describe(engine::Fields& f)
{
    f("Pos", Pos);
    f("Dir", Dir);
    f("Speed", Speed);
    if (f.Since(3))
        f("MoveActFlag", MoveActFlag);
}

void ZoBezierSample::Reset()
{
    HOOK_VOID(this);
    *this = ZoBezierSample();
}

void ZoBezierSample::Describe(engine::Fields& f)
{
    f("Pos", Pos);
    f("Time", Time);
    f("Speed", Speed);
}

void ZoBezierSeg::Init(const engine::Ref<ZoBezierPoints>& points, std::int32_t head, std::int32_t tail,
                       const vec3& headCtrl, const vec3& tailCtrl)
{
    HOOK_VOID(this, points, head, tail, headCtrl, tailCtrl);
    mPoints = points;
    HeadIdx = head;
    TailIdx = tail;
    HeadCtrl = headCtrl;
    TailCtrl = tailCtrl;
    UpdateSegment();
}

void ZoBezierSeg::Reset()
{
    HOOK_VOID(this);
    // Moved out first, because the assignment below replaces the whole segment, its list of
    // samples included.
    std::vector<engine::Ref<ZoBezierSample>> samples = std::move(LstSamples);
    ZoScnData::CachedLstPathMoveSamples.Give(samples);
    const engine::Ref<ZoBezierPoints> points = mPoints;
    *this = ZoBezierSeg();
    mPoints = points; // it still belongs to its path
}

void ZoBezierSeg::Describe(engine::Fields& f)
{
    f("HeadCtrl", HeadCtrl);
    f("TailCtrl", TailCtrl);
    f("HeadIdx", HeadIdx);
    f("TailIdx", TailIdx);
    // SegTime, Acceleration and the samples are not listed; UpdateSegment derives them, and Length
    // anew.
    f("Length", Length);
}

// Points

ZoBezierPoint* ZoBezierSeg::Point(std::int32_t index) const
{
    // Without a list every index counts as missing, which the getters below turn into null or
    // zero.
    return mPoints ? engine::ItemAt(mPoints->list, index) : nullptr;
}

ZoBezierPoint* ZoBezierSeg::GetHeadPoint() const
{
    HOOK(this);
    return Point(HeadIdx);
}

ZoBezierPoint* ZoBezierSeg::GetTailPoint() const
{
    HOOK(this);
    return Point(TailIdx);
}

vec3 ZoBezierSeg::GetHeadPos() const
{
    HOOK(this);
    const ZoBezierPoint* head = Point(HeadIdx);
    return head ? head->Pos : vec3(0);
}

vec3 ZoBezierSeg::GetTailPos() const
{
    HOOK(this);
    const ZoBezierPoint* tail = Point(TailIdx);
    return tail ? tail->Pos : vec3(0);
}

float ZoBezierSeg::GetHeadSpeed() const
{
    HOOK(this);
    const ZoBezierPoint* head = Point(HeadIdx);
    return head ? head->Speed : 0;
}

float ZoBezierSeg::GetTailSpeed() const
{
    HOOK(this);
    const ZoBezierPoint* tail = Point(TailIdx);
    return tail ? tail->Speed : 0;
}

// The curve

vec3 ZoBezierSeg::Bezier(float u, bool forward) const
{
    HOOK(this, u, forward);
    const ZoBezierPoint *head = Point(HeadIdx), *tail = Point(TailIdx);
    if (!head || !tail)
        return vec3(0);
    vec3 start = head->Pos, startCtrl = HeadCtrl, endCtrl = TailCtrl, end = tail->Pos;
    if (!forward)
    {
        std::swap(start, end);
        std::swap(startCtrl, endCtrl);
    }
    // Coefficients of the cubic, evaluated by nested multiplication: u = 0 gives start and u = 1
    // gives end. With 0, 1, 2 and 3 along one axis, c is 3 and b and a are 0, so u = 0.5 gives
    // 1.5.
    const vec3 c = 3.0f * (startCtrl - start);
    const vec3 b = 3.0f * (endCtrl - startCtrl) - c;
    const vec3 a = end - start - c - b;
    return ((a * u + b) * u + c) * u + start;
}

vec3 ZoBezierSeg::Vector(float u, bool forward) const
{
    HOOK(this, u, forward);
    const ZoBezierPoint *head = Point(HeadIdx), *tail = Point(TailIdx);
    if (!head || !tail)
        return vec3(0);
    const vec3 from = forward ? head->Dir : tail->Dir, to = forward ? tail->Dir : head->Dir;
    if (u <= 0)
        return from;
    if (u >= 1)
        return to;
    const vec3 start = engine::Normalised(from), end = engine::Normalised(to);
    const float cosine = glm::dot(start, end);
    // Rounding can push the cosine of two equal directions just past 1, where acos has no result;
    // the max below guards the other end.
    if (cosine > 1)
        return from;
    const float angle = glm::degrees(std::acos(std::max(cosine, -1.0f)));
    const vec3 turned = engine::AngleAxis(u * angle, glm::cross(start, end)) * start;
    // Direction and length are blended separately: lengths 1 and 3 give 2 at u = 0.5, halfway
    // through the turn.
    const vec3 blended = turned * glm::mix(glm::length(from), glm::length(to), u);
    return forward ? blended : -blended;
}

// The polyline

void ZoBezierSeg::UpdateSegment()
{
    HOOK_VOID(this);
    // The points are checked before BuildSamples clears anything, so a missing one leaves the old
    // samples in place. Only a line that reaches the tail is timed, because TimeSamples writes the
    // full SegTime to the last sample.
    if (!Point(HeadIdx) || !Point(TailIdx) || !BuildSamples())
        return;
    TimeSamples();
    NeedUpdate = true;
}

/// How many pieces the curve gets: more for a longer segment, and for one whose control points lie far apart as seen
/// from the origin.
int ZoBezierSeg::SampleCount() const
{
    const float angle = std::acos(glm::dot(engine::Normalised(HeadCtrl), engine::Normalised(TailCtrl)));
    // The 0.5 makes the later cast round. Over 12 metres, control points in the same direction
    // give 12 pieces, and at a right angle 24.
    const float count = glm::distance(GetHeadPos(), GetTailPos()) * (std::abs(std::sin(angle)) + 1) + 0.5f;
    constexpr int FEWEST = 5, MOST = 50;
    // acos gives NaN for a cosine that rounding has pushed beyond 1, and casting NaN to int is
    // undefined.
    if (!std::isfinite(count))
        return FEWEST;
    return static_cast<int>(std::clamp<float>(count, FEWEST, MOST));
}

void ZoBezierSeg::Append(const vec3& pos)
{
    if (!LstSamples.empty())
        Length += glm::distance(LstSamples.back()->Pos, pos);
    LstSamples.push_back(ZoScnData::GetCachedBezierSample());
    LstSamples.back()->Pos = pos;
}

/// False when the curve stands still somewhere; the samples then end there.
bool ZoBezierSeg::BuildSamples()
{
    LstSamples.clear();
    Length = 0;
    Append(GetHeadPos());

    const int count = SampleCount();
    const auto at = [&](int i) { return Bezier(static_cast<float>(i) / static_cast<float>(count)); };
    vec3 current = at(1);
    for (int i = 2; i < count; ++i)
    {
        const vec3 next = at(i);
        // Measured from the last kept sample, not from the last point looked at, so a slow bend
        // adds up until a point is kept.
        const vec3 come = current - LstSamples.back()->Pos, go = next - current;
        if (glm::dot(come, come) == 0 || glm::dot(go, go) == 0)
            return false;
        // The limit is a turn of about a quarter of a degree. Dropping points on straight runs
        // keeps the list short without changing the line noticeably.
        if (std::abs(glm::dot(engine::Normalised(come), engine::Normalised(go))) < 0.99999f) // no straight run
            Append(current);
        current = next;
    }
    Append(GetTailPos());
    return true;
}

void ZoBezierSeg::TimeSamples()
{
    constexpr float FOREVER = std::numeric_limits<float>::max();
    constexpr float SMALLEST = std::numeric_limits<float>::denorm_min();
    const float head = GetHeadSpeed(), tail = GetTailSpeed();
    // The mean speed of an even change is (head + tail) / 2. Length 8 with speeds 1 and 3 takes 4
    // seconds at an acceleration of 0.5; after 3 metres the speed is sqrt(1 + 3) = 2, reached at
    // (2 - 1) / 0.5 = 2 seconds.
    SegTime = head + tail > 0 ? 2 * Length / (head + tail) : FOREVER;
    Acceleration = SegTime > SMALLEST ? (tail - head) / SegTime : FOREVER;

    float way = 0;
    for (std::size_t i = 0; i < LstSamples.size(); ++i)
    {
        ZoBezierSample& sample = *LstSamples[i];
        if (i > 0)
            way += glm::distance(LstSamples[i - 1]->Pos, sample.Pos);
        sample.Speed = std::sqrt(head * head + 2 * Acceleration * way);
        // At constant speed the second formula would divide by zero, so time is simply way over
        // speed.
        sample.Time = std::abs(Acceleration) < SMALLEST ? way / head : (sample.Speed - head) / Acceleration;
    }
    // The ends are set exactly: rounding could move the last time away from SegTime, and with both
    // speeds 0 the first time would come out as 0 / 0.
    LstSamples.front()->Speed = head;
    LstSamples.front()->Time = 0;
    LstSamples.back()->Speed = tail;
    LstSamples.back()->Time = SegTime;
}

const ZoBezierSample* ZoBezierSeg::FindChord(float timesec, vec3& direction) const
{
    // A time equal to a sample's belongs to the piece that ends there. Past the last time, or
    // without samples, the result is null and direction is left unset.
    for (std::size_t i = 1; i < LstSamples.size(); ++i)
        if (!(LstSamples[i]->Time < timesec))
        {
            direction = engine::Normalised(LstSamples[i]->Pos - LstSamples[i - 1]->Pos);
            return LstSamples[i - 1];
        }
    return nullptr;
}

vec3 ZoBezierSeg::GetRuntimePos(float timesec) const
{
    HOOK(this, timesec);
    vec3 direction;
    const ZoBezierSample* from = FindChord(timesec, direction);
    if (!from)
        return GetTailPos();
    const float time = timesec - from->Time;
    // Distance under even acceleration, counted from the sample: from speed 1 with acceleration
    // 0.5, 2 seconds give 2 + 1 = 3 metres.
    return from->Pos + direction * (time * from->Speed + 0.5f * Acceleration * time * time);
}

vec3 ZoBezierSeg::GetRuntimeDir(float timesec) const
{
    HOOK(this, timesec);
    vec3 direction;
    if (FindChord(timesec, direction))
        return direction;
    const ZoBezierPoint* tail = Point(TailIdx);
    return tail ? tail->Dir : vec3(0);
}
