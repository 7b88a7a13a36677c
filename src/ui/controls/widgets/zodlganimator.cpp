/*
 * Plays clips through an override controller, built once the shared controller has arrived; until
 * then PlayAnimation does nothing. PlayAnimation notes the clip's path and fade time in the layer
 * and starts a request. OnAnimClipLoaded finds the layer by that path, puts the clip into the
 * state that isn't current and cross-fades to it. A newer clip or StopAnimaion changes the path,
 * which is how a late arrival is turned away. The holds move from mRequests into the layer, and
 * OnRelease empties both.
 */
#include "ui/controls/widgets/zodlganimator.h"

#include "engine/core/enumname.h"
#include "engine/services/text.h"
#include "ui/dialog/object/zodlginternaltools.h"

using engine::Ref;

namespace
{
const auto animatorWrappers =
    WrapperClass<ZoDlgAnimator, ZoWivelObject>("ZoDialog.ZoDlgAnimator").OfSetting<engine::Animator>();
const bool animatorLayersAreNamed =
    engine::Enumeration::Enter<ZoDlgAnimator::Enum_Layer>({{"Layer1", 0}, {"Layer2", 1}, {"Layer_num", 2}});
} // namespace

void ZoDlgAnimator::OnCreate()
{
    HOOK_OVER_VOID(ZoWivelObject::OnCreate(), this);
    ZoWivelObject::OnCreate();
    for (int layer = 0; LayerStateInfo & info : mLayerInfo)
    {
        // Layer 0 gives "Layer1_", so with the default names its clips are "Layer1_State1" and
        // "Layer1_State2", the names under which Set replaces them.
        const std::string prefix = engine::EnumName(Enum_Layer{layer}) + "_";
        info = {};
        info.Layer = layer++;
        info.StateClipName1 = prefix + STATE_NAME1;
        info.StateClipName2 = prefix + STATE_NAME2;
    }
    mController.Request(ANIMATOR_CONTROLLER_PATH, {this, &ZoDlgAnimator::OnAnimatorControllerLoaded},
                        LOADPRIORITY::NORMAL, ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC::SYNC);
}

void ZoDlgAnimator::OnAnimatorControllerLoaded(const std::string& name, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    const Ref<engine::Controller> controller = engine::Cast<engine::Controller>(asset);
    if (!controller || !mAnimator())
        return;
    // Each wrapper gets an override controller of its own, so replacing clips leaves the shared
    // controller untouched.
    mOverrideController = engine::Make<engine::OverrideController>();
    mOverrideController->Base(controller);
    mAnimator()->Controller(mOverrideController);
    mAnimator()->culling = engine::AnimatorCulling::AlwaysAnimate; // also while an effect in it is hidden
}

bool ZoDlgAnimator::PlayAnimation(const std::string& name, int layer, float time)
{
    HOOK(this, name, layer, time);
    if (!mOverrideController || !mAnimator())
        return false;
    if (layer < 0 || layer >= std::ssize(mLayerInfo))
        throw std::out_of_range("a dialog's animator has no layer " + std::to_string(layer));
    const std::string path = engine::Format(CLIP_NAME_PATH, {name});
    mLayerInfo[layer].ClipPath = path;
    mLayerInfo[layer].TransTime = time;
    // A clip already on its way isn't asked for twice; its arrival uses the path and fade time
    // just stored.
    if (std::ranges::find(mRequests, path, &AssetHold::Path) != mRequests.end())
        return false;
    AssetHold request;
    request.Request(path, {this, &ZoDlgAnimator::OnAnimClipLoaded});
    if (request.IsWaiting())
        mRequests.push_back(std::move(request));
    return false;
}

void ZoDlgAnimator::OnAnimClipLoaded(const std::string& name, const Ref<engine::Object>& asset)
{
    HOOK_VOID(this, name, asset);
    // The hold is taken out of the list first, so that a clip which is no longer wanted is let go
    // on the early return.
    AssetHold arrived;
    if (const auto request = std::ranges::find(mRequests, name, &AssetHold::Path); request != mRequests.end())
        arrived = std::move(*request);
    std::erase_if(mRequests, [](const AssetHold& request) { return !request.IsWaiting(); });

    const Ref<engine::Clip> clip = engine::Cast<engine::Clip>(asset);
    const auto info = std::ranges::find(mLayerInfo, name, &LayerStateInfo::ClipPath);
    if (!clip || info == mLayerInfo.end() || !mAnimator() || !mOverrideController)
        return;
    // CurStateIndex starts at 0, so the first clip goes into the second state, the next into the
    // first, and so on in turn.
    const bool isSecond = (info->CurStateIndex = !info->CurStateIndex);
    mOverrideController->Set(isSecond ? info->StateClipName2 : info->StateClipName1, clip);
    // This slot held the clip before the last one. The last one's hold stays in the other slot, as
    // that clip is still fading out.
    info->clips[isSecond] = std::move(arrived);
    mAnimator()->CrossFade(isSecond ? HASH_STATE_NAME2 : HASH_STATE_NAME1, info->Layer, info->TransTime);
}

bool ZoDlgAnimator::StopAnimaion(Enum_Layer layer)
{
    HOOK(this, layer);
    if (mAnimator() && (layer == Enum_Layer::Layer1 || layer == Enum_Layer::Layer2))
    {
        mLayerInfo[static_cast<std::size_t>(layer)].ClipPath.clear(); // it may still be loading
        mAnimator()->Bool(layer == Enum_Layer::Layer1 ? LAYER1_STOP : LAYER2_STOP, true);
    }
    return mAnimator();
}

bool ZoDlgAnimator::StopAllAnimation()
{
    HOOK(this);
    // Both calls depend on the same animator, so the second is skipped only when there is none.
    return StopAnimaion(Enum_Layer::Layer1) && StopAnimaion(Enum_Layer::Layer2);
}

engine::Clip* ZoDlgAnimator::GetAnimClip(const std::string& name) const
{
    HOOK(this, name);
    return nullptr;
}

void ZoDlgAnimator::LayerStateInfo::Release()
{
    ClipPath.clear();
    TransTime = 0;
    clips = {};
}

void ZoDlgAnimator::OnRelease()
{
    HOOK_OVER_VOID(ZoWivelObject::OnRelease(), this);
    ZoWivelObject::OnRelease();
    for (LayerStateInfo& info : mLayerInfo)
        info.Release();
    mRequests.clear();
    mController.Release();
    mOverrideController = nullptr; // the animator keeps it
}
