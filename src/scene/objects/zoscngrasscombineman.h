#pragma once

#include "scene/data/zoscnskillaffectedobj.h"
#include "scene/objects/zoscngrass.h"

/// Bends the grass around a hit. The patches of one material give way to one mesh with a copy of it, whose "_power"
/// rises, holds and falls; then they are shown again.
class ZoScnGrassCombineMan : public engine::Watched
{
public:
    using Patches = std::vector<engine::Ref<ZoScnGrass>>;

    struct CombineGrassHolder : engine::Counted
    {
        explicit CombineGrassHolder(Patches patches);
        ~CombineGrassHolder() override;

        /// False without a mesh or a material.
        bool Create(engine::Material* material);
        void Destroy();

        engine::Ref<engine::Mesh> CombineMesh;
        engine::Ref<engine::Node> CombineGrassObj;
        engine::Ref<engine::Material> CombineMaterial;
        Patches CombineGrassList;
        double StartTime = 0;
        bool IsIncrease = false; // it rises or holds
        float CurPow = 0;
    };

    /// Patches that an earlier hit has hidden are left out.
    void OnEvent(ZoScnSkillAffectedObjParam* param, const Patches& grassList);
    void Update();
    /// The patches stay hidden.
    void UnLoad();

    static void SetActiveGrassList(const Patches& grassList, bool active);
    /// In the space of the world. None when the list has a gap.
    static engine::Ref<engine::Mesh> CombineGrassMesh(const Patches& grassList);

private:
    static constexpr float _showTime = 1.5f;                        // seconds until it falls
    static constexpr float _increaseSpeed = 10, _decreaseSpeed = 5; // a second

    struct Bent
    {
        engine::Ref<ZoScnSkillAffectedObjParam> hit;
        engine::Ref<CombineGrassHolder> holder;
    };
    /// False once it stands upright again.
    static bool Bend(CombineGrassHolder& holder, float power);

    std::vector<Bent> mAffectedGrass;
};
