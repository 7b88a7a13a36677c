#pragma once

#include "resources/assethold.h"
#include "scene/data/zoscndatadynamicobj.h"
#include "scene/objects/zoscnobject.h"
#include "world/collision/zocollide.h"

/// Shows a dynamic object of the map, and puts its shape into the collision map.
class ZoScnCollider : public ZoScnObject
{
public:
    ZoScnCollider() : ZoScnObject(ScnObjType::SOT_COLLIDE) {}

    engine::Ref<ZoScnDataDynamicObj> DynData;
    std::string ObjPathName, ConvexPathName;
    /// A shape that the scene has already; it counts only without a path, and leaves the scene with this object.
    std::uint32_t ConvexKey = 0;

    void LoadDynObj();
    void OnLoadDynObj(const std::string& name, const engine::Ref<engine::Object>& asset);
    void SetPositionInfo();

    /// True also while the shape is on its way.
    bool ActiveConvex();
    void DeActiveConvex();
    void OnLoadConvex(const std::string& name, const engine::Ref<engine::Object>& asset);
    void ResetCollisionMan();

    /// The node goes too.
    void UnLoad() override;

private:
    engine::Ref<ZoCollide> _Collide;
    AssetHold mObject, mConvex;
};
