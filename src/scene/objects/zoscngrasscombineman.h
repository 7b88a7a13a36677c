#pragma once

#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/objects/zoscngrass.h"

/// Bends the grass around a hit. All patches with the same material are hidden, and one mesh with a copy of that
/// material shows in their place. The copy's "_power" rises, holds and falls; then the patches are shown again.
class ZoScnGrassCombineMan : public engine::Watched
{
public:
    using Patches = std::vector<engine::Ref<ZoScnGrass>>;

    struct CombineGrassHolder : engine::Counted
    {
        explicit CombineGrassHolder(Patches patches);
        ~CombineGrassHolder() override;

        /// Makes the common mesh and shows it. False without a mesh or a material.
        bool Create(engine::Material* material);
        void Destroy();

        engine::Ref<engine::Mesh> CombineMesh;
        engine::Ref<engine::Node> CombineGrassObj;
        engine::Ref<engine::Material> CombineMaterial;
        Patches CombineGrassList;
        double StartTime = 0;
        bool IsIncrease = false; // the power rises or holds
        float CurPow = 0;
    };

    /// Bends those patches in reach of the hit that no earlier hit has hidden.
    void OnEvent(ZoScnSkillAffectedObjParam* param, const Patches& grassList);
    void Update();
    /// Destroys the common meshes. The patches stay hidden.
    void UnLoad();

    static void SetActiveGrassList(const Patches& grassList, bool active);
    /// Joins the meshes of the patches, in world coordinates. Null when the list has an empty entry.
    static engine::Ref<engine::Mesh> CombineGrassMesh(const Patches& grassList);

private:
    static constexpr float _showTime = 1.5f;                        // seconds until the power falls
    static constexpr float _increaseSpeed = 10, _decreaseSpeed = 5; // power a second

    struct Bent
    {
        engine::Ref<ZoScnSkillAffectedObjParam> hit;
        engine::Ref<CombineGrassHolder> holder;
    };
    /// Goes on by one frame. False once the grass stands upright again.
    static bool Bend(CombineGrassHolder& holder, float power);

    std::vector<Bent> mAffectedGrass;
};
