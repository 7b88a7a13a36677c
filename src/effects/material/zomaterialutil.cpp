/*
 * Writes single shader properties after one common test of the material. A refused write is silent
 * and leaves the property at its earlier value, so callers can pass what they have without testing
 * it first.
 */
#include "effects/material/zomaterialutil.h"

#include "engine/core/finite.h"
#include "script/hook.h"

#include <cmath>

namespace
{

// A null material is refused even without the check. With the check off, a property that the
// material lacks is passed on to it.
bool TakesProperty(const engine::Material* material, engine::PropertyId id, bool check)
{
    return material && (!check || material->Has(id));
}

} // namespace

// Only the material is tested; a null texture is handed on.
void ZoMaterialUtil::SetTexture(engine::Material* material, Id name, engine::Texture* texture, bool check)
{
    HOOK_VOID(material, name, texture, check);
    if (TakesProperty(material, name, check))
        material->Texture(name, texture);
}

void ZoMaterialUtil::SetColor(engine::Material* material, Id name, const engine::Color& color, bool check)
{
    HOOK_VOID(material, name, color, check);
    // The four parts are tested together, so one NaN in alpha drops the whole colour.
    if (TakesProperty(material, name, check) && engine::IsFinite(engine::vec4(color.r, color.g, color.b, color.a)))
        material->Color(name, color);
}

void ZoMaterialUtil::SetFloat(engine::Material* material, Id name, float value, bool check)
{
    HOOK_VOID(material, name, value, check);
    if (TakesProperty(material, name, check) && std::isfinite(value))
        material->Float(name, value);
}

void ZoMaterialUtil::SetInt(engine::Material* material, Id name, std::int32_t value, bool check)
{
    HOOK_VOID(material, name, value, check);
    if (TakesProperty(material, name, check))
        material->Int(name, value);
}

void ZoMaterialUtil::SetVector(engine::Material* material, Id name, const engine::vec4& value, bool check)
{
    HOOK_VOID(material, name, value, check);
    if (TakesProperty(material, name, check) && engine::IsFinite(value))
        material->Vector(name, value);
}
