#include "tools/pack/solid.h"

#include "tools/pack/knownfields.h"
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

vec3 Vector(const json& source, const char* name, const vec3& otherwise)
{
    const auto found = source.value(name, std::vector<float>{otherwise.x, otherwise.y, otherwise.z});
    if (found.size() != 3)
        throw std::runtime_error(std::string(name) + ": three numbers are needed");
    return {found[0], found[1], found[2]};
}

} // namespace

engine::Ref<ConvexData> Solid(const json& source, const std::string& place)
{
    RefuseUnknownFields(source, {"id", "position", "euler", "size", "radius", "height"}, place);
    auto hull = engine::Make<ConvexData>();
    if (source.contains("radius"))
    {
        CYLINDER cylinder;
        cylinder.AxisX = {1, 0, 0};
        cylinder.AxisY = {0, 1, 0};
        cylinder.AxisZ = {0, 0, 1};
        cylinder.Radius = source.at("radius");
        cylinder.HalfLen = source.at("height").get<float>() / 2;
        hull->Import(cylinder, 12);
    }
    else
    {
        const vec3 half = Vector(source, "size", vec3(1)) / 2.0f;
        OBB box;
        box.Build(AABB(-half, half));
        hull->Import(box);
    }
    hull->Transform(engine::Matrix(Vector(source, "position", vec3(0)),
                                   engine::FromEuler(Vector(source, "euler", vec3(0))), vec3(1)));
    return hull;
}

engine::Ref<ConvexData> SolidAround(const json& source, const std::string& place)
{
    RefuseUnknownFields(source, {"points"}, place);
    GiftWrap wrap;
    std::vector<vec3> points;
    for (const auto& point : source.at("points").get<std::vector<std::array<float, 3>>>())
        points.emplace_back(point[0], point[1], point[2]);
    wrap.SetVertexes(points);
    wrap.ComputeConvexHull();
    ConvexPolytope polytope;
    if (wrap.ExceptionOccur() || !polytope.Init(wrap) || !polytope.Goto(polytope.OriginPatchNum()))
        throw std::runtime_error("points: they enclose nothing");
    auto hull = engine::Make<ConvexData>();
    polytope.ExportCHData(*hull);
    return hull;
}
