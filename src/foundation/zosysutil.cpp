/*
 * Gathers static helpers that keep no state: conversions of time, digests, cleaning of texts,
 * comparisons of points, ray tests and debug boxes. Some build on others: DrawDebugDimension turns
 * a size into a box for DrawDebugBounds, StrPureEqual compares what GetPureStr returns, and one
 * RaycastPlane makes a ray for the other. Assert and the drawing methods act only while isDebug is
 * set.
 */
#include "foundation/zosysutil.h"

#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/rendering/debuglines.h"
#include "engine/services/digest.h"
#include "engine/services/text.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zomathutil.h"
#include "script/hook.h"

#include <algorithm>

std::string ZoSysUtil::CreateGUID()
{
    HOOK();
    return engine::NewGuid();
}

void ZoSysUtil::DebugBreak()
{
    HOOK_VOID();
}

void ZoSysUtil::Assert(bool condition, const std::string& message)
{
    HOOK_VOID(condition, message);
    // A failed condition does not stop the program: the message is logged and control goes back to
    // the caller.
    if (!isDebug || condition)
        return;
    engine::Console::Error("assert failed:\n" + message);
    DebugBreak();
}

std::int32_t ZoSysUtil::MilliSecToFps(std::int64_t milliseconds)
{
    HOOK(milliseconds);
    // Narrowed before the test for zero, so the number tested is the very one divided by. The
    // division drops the fraction: 16 gives 62, and anything above 1000 gives 0.
    const auto divisor = static_cast<std::int32_t>(milliseconds);
    return divisor ? 1000 / divisor : 0;
}

std::int64_t ZoSysUtil::FpsToMilliSec(std::int32_t fps)
{
    HOOK(fps);
    // Whole milliseconds only: 60 gives 16, which MilliSecToFps turns into 62, so a round trip
    // need not return the same rate.
    return fps ? 1000 / fps : 0;
}

std::int64_t ZoSysUtil::TickToMilliSec(std::int64_t ticks)
{
    HOOK(ticks);
    // Drops the part of a millisecond that is left over: 19999 ticks give 1.
    return ticks / 10000;
}

std::int64_t ZoSysUtil::MilliSecToTick(std::int64_t milliseconds)
{
    HOOK(milliseconds);
    return milliseconds * 10000;
}

float ZoSysUtil::MilliSecToSec(std::int64_t milliseconds)
{
    HOOK(milliseconds);
    return static_cast<float>(milliseconds) / 1000;
}

std::int64_t ZoSysUtil::SecToMilliSec(float seconds)
{
    HOOK(seconds);
    // The product is a float, which holds every whole number only up to 16777216, or about 4.6
    // hours in milliseconds.
    return engine::ToInt<std::int64_t>(seconds * 1000);
}

std::string ZoSysUtil::GetAddr(const std::string& host, std::int32_t port)
{
    HOOK(host, port);
    return host + ":" + std::to_string(port);
}

std::string ZoSysUtil::GetMD5Str(const std::string& text)
{
    HOOK(text);
    return engine::Hex(engine::Md5(Encode(text, engine::Encoding::ASCII)));
}

std::string ZoSysUtil::GetMD5Str(engine::File& stream)
{
    HOOK(stream);
    return engine::Hex(engine::Md5(stream));
}

std::string ZoSysUtil::GetMD5Str(std::span<const std::byte> bytes)
{
    HOOK(bytes);
    return engine::Hex(engine::Md5(bytes));
}

void ZoSysUtil::DrawDebugDimension(const vec3& size, BoundOriginType origin, const vec3& position,
                                   const engine::Color& color)
{
    HOOK_VOID(size, origin, position, color);
    // The matrix only moves the box: no turn and a scale of 1, so its edges stay along the world's
    // axes.
    if (isDebug)
        DrawDebugBounds(ZoMathUtil::DimensionToBound(size, origin), engine::Matrix(position, engine::IDENTITY, vec3(1)),
                        color);
}

void ZoSysUtil::DrawDebugBounds(const engine::Box& bounds, const engine::mat4& matrix, const engine::Color& color)
{
    HOOK_VOID(bounds, matrix, color);
    if (!isDebug)
        return;
    // Each bit of a corner's number is one axis; an edge joins two corners that differ in one of them.
    const auto corner = [&](int number)
    {
        // Corner 5, binary 101, lies on the positive side in x and z and on the negative side in
        // y.
        const vec3 side(number & 1 ? 1 : -1, number & 2 ? 1 : -1, number & 4 ? 1 : -1);
        return engine::TransformPoint(matrix, bounds.centre + bounds.extents * side);
    };
    // A line is drawn only towards an axis whose bit is still clear, so each of the 12 edges is
    // drawn once: corner 0 starts three, corner 3 only the one to 7, and corner 7 none.
    for (int from = 0; from < 8; ++from)
        for (const int axis : {1, 2, 4})
            if (!(from & axis))
                engine::DebugLines::Line(corner(from), corner(from | axis), color);
}

std::int32_t ZoSysUtil::TransKeyToKeyCode(std::int32_t key)
{
    HOOK(key);
    // Both numberings are treated as the same, here and in TransKeyCodeToKey, so a number survives
    // the trip in either direction.
    return key;
}

std::int32_t ZoSysUtil::TransKeyCodeToKey(std::int32_t keyCode)
{
    HOOK(keyCode);
    return keyCode;
}

std::string ZoSysUtil::GetPureStr(const std::string& text)
{
    HOOK(text);
    // Trimming comes first, or blanks at the ends would turn into underscores. Runs inside are not
    // merged: "a - b" gives "a___b".
    std::string pure = engine::ToLower(engine::Trim(text));
    std::replace_if(
        pure.begin(), pure.end(), [](char c) { return c == '\t' || c == ' ' || c == '-'; }, '_');
    return pure;
}

bool ZoSysUtil::StrPureEqual(const std::string& a, const std::string& b)
{
    HOOK(a, b);
    return GetPureStr(a) == GetPureStr(b);
}

bool ZoSysUtil::DetectEnterKeyInStr(const std::string& text)
{
    HOOK(text);
    // Only the last character counts: "a\n" is true, "a\nb" and "a\r" are false.
    return text.ends_with('\n');
}

std::string ZoSysUtil::RmEnterKeyInStr(const std::string& text)
{
    HOOK(text);
    // For a text of nothing but line ends the search gives npos, and npos + 1 wraps to 0, so the
    // result is empty.
    return text.substr(0, text.find_last_not_of("\r\n") + 1);
}

bool ZoSysUtil::IsEqualXZ(const vec3& a, const vec3& b)
{
    HOOK(a, b);
    return ZoMathUtil::FloatEqual(a.x, b.x) && ZoMathUtil::FloatEqual(a.z, b.z);
}

bool ZoSysUtil::IsEqual(const vec3& a, const vec3& b)
{
    HOOK(a, b);
    return IsEqualXZ(a, b) && ZoMathUtil::FloatEqual(a.y, b.y);
}

engine::Node* ZoSysUtil::CreateEmptyStellet(const std::string& name)
{
    HOOK(name);
    // This reference ends with the call. The caller gets a plain pointer and holds no reference
    // through it.
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet(name);
    ZoStelletUtil::DontDestroyOnLoad(node);
    return node;
}

bool ZoSysUtil::RaycastPlane(const vec3& start, const vec3& direction, const engine::Plane& plane, vec3& point)
{
    HOOK(start, direction, plane, point);
    return RaycastPlane(engine::Ray(start, direction), plane, point);
}

bool ZoSysUtil::RaycastPlane(const engine::Ray& ray, const engine::Plane& plane, vec3& point)
{
    HOOK(ray, plane, point);
    float distance;
    const bool hit = plane.Hit(ray, distance);
    // The distance is read only after a hit, and the point is written either way, so no old value
    // of the caller's remains in it.
    point = hit ? ray.At(distance) : vec3(0);
    return hit;
}

engine::vec3 ZoSysUtil::MakeOrientation(const vec3& target, const vec3& start)
{
    HOOK(target, start);
    // The height is dropped before the length is made 1, so it can't shorten the result: from the
    // origin, (3, 9, 4) gives (0.6, 0, 0.8).
    return engine::Normalised({target.x - start.x, 0, target.z - start.z});
}
