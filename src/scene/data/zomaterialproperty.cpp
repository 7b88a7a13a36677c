#include "scene/data/zomaterialproperty.h"

#include "engine/core/fields.h"
#include "script/hook.h"

engine::Ref<ZoMaterialProperty> ZoMaterialProperty::Clone() const
{
    HOOK(this);
    return engine::Make<ZoMaterialProperty>(propertyString, type, value);
}

void ZoMaterialProperty::Describe(engine::Fields& f)
{
    f("propertyString", propertyString);
    f("type", type);
    f("value", value);
    if (f.IsReading())
        propertyID = propertyString;
}
