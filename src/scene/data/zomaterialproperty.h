#pragma once

#include "engine/core/counted.h"
#include "engine/core/math.h"
#include "engine/rendering/assets/property.h"

#include <string>

class RenderMatInfo;
class ZoBinaryFile;

/// A shader property to set on a material.
class ZoMaterialProperty : public engine::Counted
{
public:
    ZoMaterialProperty() = default;
    ZoMaterialProperty(const std::string& name, std::int32_t valueType, const engine::vec4& v)
        : propertyString(name), propertyID(name), type(valueType), value(v)
    {
    }

    std::string propertyString;
    engine::PropertyId propertyID;
    std::int32_t type = 0; // 0 a float in x of `value`, 1 a colour, 2 a vector
    engine::vec4 value{0};

    engine::Ref<ZoMaterialProperty> Clone() const;

    // These do nothing without a target, or when `type` is another number.
    void ApplyToPropertyBlock(RenderMatInfo* matInfo) const;
    /// Sets a blend of this value (t = 0) and that of another property (t = 1), or zero without another one.
    void ApplyToPropertyBlockTrans(RenderMatInfo* matInfo, const ZoMaterialProperty* preProperty, float t) const;
    void LoadFromPropertyBlock(const engine::PropertyBlock* mpb);

    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    void Describe(engine::Fields& f);
};
