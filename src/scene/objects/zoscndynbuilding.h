#pragma once

#include "scene/objects/zoscnobject.h"

#include <array>

namespace engine
{
class Material;
}
struct MaterialParam;
class ZoMaterial;
class ZoScnSkillAffectedObjParam;
class ZoScnSkillAffectedPlayAniObj;

struct BuildMatParam
{
    engine::Ref<engine::Node> Obj;
    engine::Ref<engine::Material> Mat;
};

/// A child of the map's "DynamicBuilding": scripts dissolve, fade, animate and move it by its name. It has no collision
/// of its own.
class ZoScnDynBuilding : public ZoScnObject
{
public:
    ZoScnDynBuilding();
    ~ZoScnDynBuilding() override;

    /// The node gives it id and name.
    void Load(engine::Node* node) override;
    void UnLoad() override;
    void Update(float seconds) override;
    void OnEvent(ZoScnSkillAffectedObjParam* param);

    // False without a node.
    bool DissolveDynBuild(MaterialParam param);
    bool FadeDynBuild(MaterialParam param);
    bool ChangeMatPropDynBuild(MaterialParam param);
    void StopDissolve();
    void StopFade();
    void OnDissolveOverCallBack(const MaterialParam& param);

    /// Shows it and lets its animations run; true when its own animator was given the state.
    bool PlayAnimation(const std::string& ani);
    bool StopAnimation();
    void EnableAllAnimation(bool enable);

    engine::Transform* GetLookAtTrans() const;

private:
    template <class Kind>
    bool Start(engine::Ref<ZoMaterial>& effect, MaterialParam& param);
    std::array<engine::Ref<ZoMaterial>*, 3> Effects() { return {&mDissolve, &mFade, &mChangeProp}; }

    engine::Ref<ZoMaterial> mDissolve, mFade, mChangeProp; // each made at its first use
    engine::Ref<ZoScnSkillAffectedPlayAniObj> skillAni;
};
