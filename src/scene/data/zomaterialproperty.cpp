/*
 * Moves one shader value between a file, a material and a property block. The value is kept as
 * four floats, and `type` decides which setter or getter handles it. Loading and saving share
 * Describe, which also renews the id after reading.
 */
#include "scene/data/zomaterialproperty.h"

#include "effects/material/rendermatinfo.h"
#include "engine/core/fields.h"
#include "foundation/recordfields.h"
#include "script/hook.h"

namespace
{

constexpr std::int32_t FLOAT_PROPERTY = 0, COLOR_PROPERTY = 1, VECTOR_PROPERTY = 2;

} // namespace

engine::Ref<ZoMaterialProperty> ZoMaterialProperty::Clone() const
{
    HOOK(this);
    return engine::Make<ZoMaterialProperty>(propertyString, type, value);
}

void ZoMaterialProperty::ApplyToPropertyBlock(RenderMatInfo* matInfo) const
{
    HOOK_VOID(this, matInfo);
    // At t = 0 the other property has no weight, so passing none changes nothing.
    ApplyToPropertyBlockTrans(matInfo, nullptr, 0);
}

void ZoMaterialProperty::ApplyToPropertyBlockTrans(RenderMatInfo* matInfo, const ZoMaterialProperty* preProperty,
                                                   float t) const
{
    HOOK_VOID(this, matInfo, preProperty, t);
    if (!matInfo)
        return;
    const engine::vec4 pre = preProperty ? preProperty->value : engine::vec4(0);
    // With value.x = 2, pre.x = 6 and t = 0.25, x becomes 2 + (6 - 2) * 0.25 = 3. The clamp keeps
    // the blend from running past either end.
    const engine::vec4 v = value + (pre - value) * std::clamp(t, 0.0f, 1.0f);
    if (type == FLOAT_PROPERTY)
        matInfo->SetFloat(propertyID, v.x);
    else if (type == COLOR_PROPERTY)
        matInfo->SetColor(propertyID, {v.r, v.g, v.b, v.a});
    else if (type == VECTOR_PROPERTY)
        matInfo->SetVector(propertyID, v);
}

void ZoMaterialProperty::LoadFromPropertyBlock(const engine::PropertyBlock* mpb)
{
    HOOK_VOID(this, mpb);
    // A float replaces x alone; y, z and w keep what they held.
    if (mpb && type == FLOAT_PROPERTY)
        value.x = mpb->Float(propertyID);
    else if (mpb && (type == COLOR_PROPERTY || type == VECTOR_PROPERTY))
        value = mpb->Vector(propertyID);
}

bool ZoMaterialProperty::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this);
}

bool ZoMaterialProperty::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

void ZoMaterialProperty::Describe(engine::Fields& f)
{
    f("propertyString", propertyString);
    f("type", type);
    f("value", value);
    // The file holds the name but not the id, so the id must be made after the name has been read.
    if (f.IsReading())
        propertyID = propertyString;
}
