#pragma once

#include "effects/art/zoscnskillaffected.h"
#include "engine/rendering/assets/mesh.h"
#include "scene/objects/zoscnobject.h"

/// A patch below the map's "Grass" that notices skills: it bends, or plays an animation once.
class ZoScnGrass : public ZoScnObject
{
public:
    ZoScnGrass() : ZoScnObject(ScnObjType::SOT_GRASS) {}

    void Load(engine::Node* node) override;
    void UnLoad() override;

    /// Of exactly that class.
    template <class T>
    bool IsGrassType() const
    {
        const ZoScnSkillAffectedObjBase* const component = _GrassAnim;
        return component && typeid(*component) == typeid(T);
    }
    engine::Material* GetGrassMaterial() const;
    /// Whatever the heights.
    bool IsInRange(const engine::vec3& position, float radius) const;

    /// For the kind that plays once.
    void OnEvent(ZoScnSkillAffectedObjParam* param);
    /// For the kind that bends: its mesh, and where that stands.
    bool CombineGrassMesh(engine::Mesh::Part& part) const;

private:
    engine::Ref<ZoScnSkillAffectedObjBase> _GrassAnim;
};
