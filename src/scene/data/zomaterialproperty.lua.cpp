/*
 * Describes ZoMaterialProperty to the script system, so that scripts can make, change, apply and
 * store shader properties. Where script values differ from the C++ ones, small lambdas convert
 * them.
 */
#include "scene/data/zomaterialproperty.h"
#include "effects/material/rendermatinfo.h"
#include "foundation/files/zobinaryfile.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoMaterialProperty>& c)
{
    using Property = ZoMaterialProperty;
    c.Maker([](const std::string& name, std::int32_t type, float x, float y, float z, float w)
            { return engine::Make<Property>(name, type, engine::vec4(x, y, z, w)); });
    // Puts r, g, b and a into the vector in the order in which ApplyToPropertyBlockTrans takes
    // them out for a colour.
    c.Maker([](const std::string& name, std::int32_t type, const engine::Color& col)
            { return engine::Make<Property>(name, type, engine::vec4(col.r, col.g, col.b, col.a)); });
    c.Constructor<>();
    c.Field("propertyString", &Property::propertyString);
    // Scripts see the id as a number. Setting it leaves propertyString as it is, and Clone makes
    // its id from propertyString.
    c.Property(
        "propertyID", [](Property& property) { return property.propertyID.Number(); },
        [](Property& property, std::int32_t id) { property.propertyID = engine::PropertyId(id); });
    c.Field("type", &Property::type);
    c.Field("value", &Property::value);
    c.Operation("Clone", &Property::Clone);
    c.Operation("ApplyToPropertyBlock", &Property::ApplyToPropertyBlock);
    c.Operation("ApplyToPropertyBlockTrans", &Property::ApplyToPropertyBlockTrans);
    // A script may leave the block out. That becomes a null pointer, for which
    // LoadFromPropertyBlock keeps the old value.
    c.Operation("LoadFromPropertyBlock", [](Property& property, const std::optional<engine::PropertyBlock>& mpb)
                { property.LoadFromPropertyBlock(mpb ? &*mpb : nullptr); });
    c.Operation("Load", &Property::Load);
    c.Operation("Save", &Property::Save);
}
const script::Class<ZoMaterialProperty> materialProperty("ZoMaterialProperty", Describe);

} // namespace
