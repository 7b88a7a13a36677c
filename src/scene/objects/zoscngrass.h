#pragma once

#include "effects/art/zoscnskillaffected.h"
#include "engine/rendering/assets/mesh.h"
#include "scene/objects/zoscnobject.h"

/// A patch of grass below the map's node "Grass". When a skill hits, it bends or plays an animation once.
class ZoScnGrass : public ZoScnObject
{
public:
    ZoScnGrass() : ZoScnObject(ScnObjType::SOT_GRASS) {}

    void Load(engine::Node* node) override;
    void UnLoad() override;

    /// Whether the component that makes it move is of exactly this class.
    template <class T>
    bool IsGrassType() const
    {
        const ZoScnSkillAffectedObjBase* const component = _GrassAnim;
        return component && typeid(*component) == typeid(T);
    }
    engine::Material* GetGrassMaterial() const;
    /// Whether the patch lies within the radius, as seen from above.
    bool IsInRange(const engine::vec3& position, float radius) const;

    /// Plays the animation, if it is the kind that does so. Grass that bends is left to ZoScnGrassCombineMan.
    void OnEvent(ZoScnSkillAffectedObjParam* param);
    /// Gives mesh and place of the patch. False if it is not the kind that bends.
    bool CombineGrassMesh(engine::Mesh::Part& part) const;

private:
    engine::Ref<ZoScnSkillAffectedObjBase> _GrassAnim;
};
