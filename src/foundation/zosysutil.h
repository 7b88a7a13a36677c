#pragma once

#include "engine/core/math.h"

#include <cstdint>
#include <span>

enum class BoundOriginType;
namespace engine
{
class File;
class Node;
} // namespace engine

/// System chores: identifiers, conversions of time, digests, debug drawing, and a few of text and space.
class ZoSysUtil
{
public:
    using vec3 = engine::vec3;

    /// A new identifier of 32 lower-case hexadecimal digits.
    static std::string CreateGUID();
    /// Called when an Assert fails. It does nothing; scripts may hook it.
    static void DebugBreak();
    static void Assert(bool condition, const std::string& message);

    // Both give 0 for 0.
    static std::int32_t MilliSecToFps(std::int64_t milliseconds);
    static std::int64_t FpsToMilliSec(std::int32_t fps);
    // Ticks are 100 ns.
    static std::int64_t TickToMilliSec(std::int64_t ticks);
    static std::int64_t MilliSecToTick(std::int64_t milliseconds);
    static float MilliSecToSec(std::int64_t milliseconds);
    static std::int64_t SecToMilliSec(float seconds);

    /// The text "host:port".
    static std::string GetAddr(const std::string& host, std::int32_t port);

    /// The MD5 digest of a text in ASCII, in which every other character becomes a '?'.
    static std::string GetMD5Str(const std::string& text);
    /// The MD5 digest of a file, from its present position to its end.
    static std::string GetMD5Str(engine::File& stream);
    static std::string GetMD5Str(std::span<const std::byte> bytes);

    static void DrawDebugDimension(const vec3& size, BoundOriginType origin, const vec3& position,
                                   const engine::Color& color);
    static void DrawDebugBounds(const engine::Box& bounds, const engine::mat4& matrix, const engine::Color& color);

    static std::int32_t TransKeyToKeyCode(std::int32_t key);
    static std::int32_t TransKeyCodeToKey(std::int32_t keyCode);

    /// " Fire-Ball Big " gives "fire_ball_big".
    static std::string GetPureStr(const std::string& text);
    static bool StrPureEqual(const std::string& a, const std::string& b);
    static bool DetectEnterKeyInStr(const std::string& text);
    /// The text without the line ends at its end.
    static std::string RmEnterKeyInStr(const std::string& text);

    // These compare within 0.01.
    static bool IsEqualXZ(const vec3& a, const vec3& b);
    static bool IsEqual(const vec3& a, const vec3& b);

    /// Makes a node that survives scene loads.
    static engine::Node* CreateEmptyStellet(const std::string& name);

    /// Where the ray meets the plane; false, and (0, 0, 0), when it runs along it or away from it.
    static bool RaycastPlane(const vec3& start, const vec3& direction, const engine::Plane& plane, vec3& point);
    static bool RaycastPlane(const engine::Ray& ray, const engine::Plane& plane, vec3& point);
    /// The horizontal direction to the target.
    static vec3 MakeOrientation(const vec3& target, const vec3& start);

private:
    static constexpr bool isDebug = true;
};
