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
    /// The id of a shape that the scene has already. It is only used when ConvexPathName is empty, and the shape leaves
    /// the scene with this object.
    std::uint32_t ConvexKey = 0;

    /// Loads the asset that shows the object, then its shape.
    void LoadDynObj();
    void OnLoadDynObj(const std::string& name, const engine::Ref<engine::Object>& asset);
    void SetPositionInfo();

    /// Puts the shape into the collision map. True also while the shape is still loading.
    bool ActiveConvex();
    /// Takes the shape out of the scene.
    void DeActiveConvex();
    void OnLoadConvex(const std::string& name, const engine::Ref<engine::Object>& asset);
    void ResetCollisionMan();

    /// Destroys the node too.
    void UnLoad() override;

private:
    engine::Ref<ZoCollide> _Collide;
    AssetHold mObject, mConvex;
};
