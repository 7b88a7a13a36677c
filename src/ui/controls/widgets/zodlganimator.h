#pragma once

#include "engine/animation/animator.h"
#include "resources/assethold.h"
#include "ui/dialog/object/zowivelobject.h"

#include <array>

/// Plays clips by name on the two layers of a dialog's animator. Each layer has two states which take turns, so that
/// every clip fades in over the one before.
class ZoDlgAnimator : public ZoWivelObject
{
public:
    enum class Enum_Layer
    {
        Layer1,
        Layer2,
        Layer_num
    };

    // The names that the controller shared by all these animators must have. Scripts may change them.
    static inline std::string STATE_NAME1 = "State1", STATE_NAME2 = "State2";
    static inline std::int32_t HASH_STATE_NAME1 = engine::NameHash("State1"),
                               HASH_STATE_NAME2 = engine::NameHash("State2");
    static inline std::int32_t LAYER1_STOP = engine::NameHash("Layer1_Stop"),
                               LAYER2_STOP = engine::NameHash("Layer2_Stop");
    static inline std::string ANIMATOR_CONTROLLER_PATH =
        "Assets&Resources&Interface&Dependency&Animation&DlgCommonAnimController.controller";
    static inline std::string CLIP_NAME_PATH = "Assets&Resources&Interface&Dependency&Animation&{0}.anim";

    /// Plays a clip as soon as it is loaded, so the answer is always false. Throws for a layer other than 0 and 1.
    bool PlayAnimation(const std::string& name, int layer, float time);
    // These return false without an animator.
    bool StopAnimaion(Enum_Layer layer);
    bool StopAllAnimation();
    /// Always null.
    engine::Clip* GetAnimClip(const std::string& name) const;

    void OnCreate() override;
    void OnRelease() override;

private:
    struct LayerStateInfo
    {
        int Layer = 0, CurStateIndex = 0;
        std::string StateClipName1, StateClipName2;
        std::string ClipPath; // the clip that was asked for last
        float TransTime = 0;
        std::array<AssetHold, 2> clips; // in its two states

        void Release();
    };

    engine::Animator* mAnimator() const { return Wrapped<engine::Animator>(); }
    void OnAnimatorControllerLoaded(const std::string& name, const engine::Ref<engine::Object>& asset);
    void OnAnimClipLoaded(const std::string& name, const engine::Ref<engine::Object>& asset);

    engine::Ref<engine::OverrideController> mOverrideController;
    std::array<LayerStateInfo, static_cast<std::size_t>(Enum_Layer::Layer_num)> mLayerInfo;
    AssetHold mController;
    std::vector<AssetHold> mRequests; // clips on their way
};
