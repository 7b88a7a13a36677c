/*
 * Offers the upright box to scripts. Where C++ has several forms of a method, `pick` names the
 * parameter types of the wanted one, and small lambdas adapt span and pointer parameters to what
 * scripts pass. As in C++, setting centre or half sizes leaves the corners alone until
 * CompleteMinsMaxs is called.
 */
#include "world/geometry/aabb.h"
#include "script/class.h"

namespace
{

using engine::vec3;
using Points = std::vector<vec3>;

void Describe(script::Members<AABB>& c)
{
    c.Constructor<>();
    c.Constructor<const AABB&>();
    c.Constructor<const vec3&, const vec3&>();
    c.Property("Epsilon", script::pick<>(&AABB::Epsilon), script::pick<float>(&AABB::Epsilon));
    c.Property("Center", script::pick<>(&AABB::Center), script::pick<const vec3&>(&AABB::Center));
    c.Property("Extents", script::pick<>(&AABB::Extents), script::pick<const vec3&>(&AABB::Extents));
    // The corners have no setter; scripts move them with calls such as AddVertex, Merge or Extend.
    c.Property("Mins", &AABB::Mins);
    c.Property("Maxs", &AABB::Maxs);
    c.Operation("CompleteMinsMaxs", &AABB::CompleteMinsMaxs);
    c.Operation("CompleteCenterExts", &AABB::CompleteCenterExts);
    c.Operation("Extend", &AABB::Extend);
    c.Operation("Clear", &AABB::Clear);
    c.Operation("AddVertex", &AABB::AddVertex);
    // The lambda turns the list into a span and settles which Build is meant.
    c.Operation("Build", [](AABB& box, const Points& points) { box.Build(points); });
    c.Operation("Merge", script::pick<const AABB&>(&AABB::Merge));
    c.Operation("Merge", script::pick<const vec3&, const vec3&>(&AABB::Merge));
    c.Operation("Reset", &AABB::Reset);
    c.Operation("IsPointIn", &AABB::IsPointIn, script::Default(0.0f));
    // A missing box becomes a null pointer, for which IsAABBIn gives false.
    c.Operation("IsAABBIn", [](const AABB& box, const std::optional<AABB>& other)
                { return box.IsAABBIn(other ? &*other : nullptr); });
    c.Operation("GetVertices", [](const AABB& box, Points& vertices, std::vector<std::int16_t>& indices, bool wire)
                { box.GetVertices(&vertices, &indices, wire); });
    c.Operation("ExpandAABB", script::pick<vec3&, vec3&, const AABB&>(&AABB::ExpandAABB));
}
const script::Class<AABB> offeredAABB("AABB", Describe);

} // namespace
