#pragma once

#include "scene/objects/zoscnobject.h"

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

    /// Takes id and name from the node.
    void Load(engine::Node* node) override;
    void UnLoad() override;
    void Update(float seconds) override;
    /// Also ends a fade whose end would undo this.
    void SetActive(bool active) override;
    /// Plays the animation that the hit sets off, if the building has one.
    void OnEvent(ZoScnSkillAffectedObjParam* param);

    // Each of these starts a change of its look, or replaces one of the same kind that runs. False when the building
    // has no node.
    bool DissolveDynBuild(MaterialParam param);
    bool FadeDynBuild(MaterialParam param);
    bool ChangeMatPropDynBuild(MaterialParam param);
    void StopDissolve();
    void StopFade();
    void OnDissolveOverCallBack(const MaterialParam& param);

    /// Shows the building and lets all its animations run. True when the animator on its own node plays this state.
    bool PlayAnimation(const std::string& ani);
    bool StopAnimation();
    void EnableAllAnimation(bool enable);

    engine::Transform* GetLookAtTrans() const;

private:
    template <class Kind>
    bool Start(engine::Ref<ZoMaterial>& effect, MaterialParam& param);

    engine::Ref<ZoMaterial> mDissolve, mFade, mChangeProp; // each is made when it is first needed
    engine::Ref<ZoScnSkillAffectedPlayAniObj> skillAni;
};
