#pragma once

#include "engine/core/component.h"

namespace engine
{
class ClipPlayer;
class Material;
class Mesh;
} // namespace engine
class ZoScnSkillAffectedObjParam;

/// Scenery that notices when a skill hits near it. The map's grass and buildings pass the hits on.
class ZoScnSkillAffectedObjBase : public engine::Component
{
public:
    virtual void OnEvent(ZoScnSkillAffectedObjParam* param);
    virtual engine::Material* GetMaterial() const;
};

/// A patch of grass that bends; its shader reads "_power", 0 to 10.
class ZoScnSkillAffectedGrass : public ZoScnSkillAffectedObjBase
{
public:
    ZoScnSkillAffectedGrass();
    ~ZoScnSkillAffectedGrass() override;

    engine::Material* GetMaterial() const override;
    engine::Mesh* GetMesh() const;

    void Created();
    void First();

private:
    engine::Ref<engine::Mesh> _ownMesh;
    engine::Ref<engine::Material> _sharedMaterial;
};

/// Plays its animation at the first hit that is strong enough.
class ZoScnSkillAffectedPlayAniObj : public ZoScnSkillAffectedObjBase
{
public:
    ZoScnSkillAffectedPlayAniObj();
    ~ZoScnSkillAffectedPlayAniObj() override;

    bool _isPlayed = false;
    float _activePower = 5; // the least power of a hit that starts it, 0 to 10

    /// Whether this hit starts the animation: it shows and has not played yet, and the hit is strong and near enough.
    /// Heights do not count.
    bool IsSetOffBy(const ZoScnSkillAffectedObjParam& hit) const;
    void OnEvent(ZoScnSkillAffectedObjParam* param) override;

    void First();
    void Describe(engine::Fields& f) override;

private:
    engine::Ref<engine::ClipPlayer> _ani;
};
