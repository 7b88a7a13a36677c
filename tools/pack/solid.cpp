/*
 * Turns JSON descriptions of collision solids into convex hulls: a box or a cylinder, set in place
 * by a position and angles, or the hull around given points. Both public functions go through
 * ReadSolid, which lets a small function read the fields and puts the solid's place before the
 * message of an error from there. Boxes and cylinders are first built around the origin and then
 * moved as a whole, so their builders need no position.
 */
#include "tools/pack/solid.h"

#include "engine/assets/jsonpacker.h"
#include "world/geometry/convexpolytope.h"
#include "world/geometry/giftwrap.h"
#include "world/geometry/obb.h"
#include "world/geometry/solids.h"

#include <nlohmann/json.hpp>

#include <stdexcept>

using engine::vec3;
using nlohmann::json;

namespace
{

/// Reads the fields of a solid. Errors begin with its place.
template <class F>
engine::Ref<ConvexData> ReadSolid(const json& source, const std::string& place, F&& read)
{
    try
    {
        engine::JsonPacker fields(source);
        engine::Ref<ConvexData> hull = read(fields);
        fields.Finish();
        return hull;
    }
    catch (const std::exception& exception)
    {
        // Place and message are joined as they are, so a separator such as ": " has to be part of
        // the place already.
        throw std::runtime_error(place + exception.what());
    }
}

engine::Ref<ConvexData> Cylinder(float radius, float height)
{
    CYLINDER cylinder;
    cylinder.AxisX = {1, 0, 0};
    cylinder.AxisY = {0, 1, 0};
    cylinder.AxisZ = {0, 0, 1};
    cylinder.Radius = radius;
    // Half to each side of the origin: a height of 2 reaches from -1 to 1 along Y.
    cylinder.HalfLen = height / 2;
    auto hull = engine::Make<ConvexData>();
    hull->Import(cylinder, 12);
    return hull;
}

engine::Ref<ConvexData> Box(const vec3& size)
{
    OBB box;
    box.Build(AABB(-size / 2.0f, size / 2.0f));
    auto hull = engine::Make<ConvexData>();
    hull->Import(box);
    return hull;
}

} // namespace

engine::Ref<ConvexData> Solid(const json& source, const std::string& place)
{
    return ReadSolid(source, place,
                     [&](engine::JsonPacker& fields)
                     {
                         std::uint32_t id = 0; // which the ground looks at itself
                         vec3 position(0), euler(0), size(1);
                         float radius = 0, height = 0;
                         fields("id", id);
                         fields("position", position);
                         fields("euler", euler);
                         fields("size", size);
                         fields("radius", radius);
                         fields("height", height);
                         // The mere presence of "radius" makes it a cylinder. A "size" beside it
                         // is still read and checked, but shapes nothing.
                         const bool isRound = source.contains("radius");
                         if (isRound && !(radius > 0))
                             fields.Refuse("radius", "it must be above 0");
                         // A height that is left out keeps its 0 and is refused here as well.
                         if (isRound && !(height > 0))
                             fields.Refuse("height", "a round solid needs one above 0");
                         // A length of 0 passes, so a box may be flat.
                         if (glm::any(glm::lessThan(size, vec3(0))))
                             fields.Refuse("size", "no length can be below 0");
                         auto hull = isRound ? Cylinder(radius, height) : Box(size);
                         // A size of [4, 2, 4] at [0, 1, 0] is a box from -1 to 1 in height, which
                         // then stands from 0 to 2. The scale is 1 because the hull has its size
                         // already.
                         hull->Transform(engine::Matrix(position, engine::FromEuler(euler), vec3(1)));
                         return hull;
                     });
}

engine::Ref<ConvexData> SolidAround(const json& source, const std::string& place)
{
    return ReadSolid(source, place,
                     [](engine::JsonPacker& fields)
                     {
                         std::vector<vec3> points;
                         fields("points", points);
                         GiftWrap wrap;
                         wrap.SetVertexes(points);
                         wrap.ComputeConvexHull();
                         ConvexPolytope polytope;
                         // The order matters: the polytope is set up only from a wrap that had no
                         // exception, and goes to its first patch only once it is set up.
                         if (wrap.ExceptionOccur() || !polytope.Init(wrap) || !polytope.Goto(polytope.OriginPatchNum()))
                             fields.Refuse("points", "they enclose nothing");
                         auto hull = engine::Make<ConvexData>();
                         polytope.ExportCHData(*hull);
                         return hull;
                     });
}
