/*
 * Passes requests about the dialog cameras, their shaking and the root's state on to DlgRoot, and
 * keeps the image effects of two cameras. An effect is added to its camera when first wanted and
 * held in a file-wide Ref until it is removed. MakeSureStelletAwake does more work of its own: it
 * hangs a sleeping node below the root for a moment so that it can wake, then puts it back where
 * it was.
 */
#include "ui/tools/zouitools.h"

#include "camera/postfx/zoimageeffect.h"
#include "engine/widgets/uipanel.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/dialog/dlgroot.h"

namespace
{

engine::Ref<ZoImageEffect> UICameraImageEffect, ms3DTextureCameraImageEffect;

ZoImageEffect* KeepImageEffect(engine::Ref<ZoImageEffect>& kept, const engine::Camera* camera)
{
    // The Ref turns null if the effect is destroyed with its camera, so the next call adds one to
    // the present camera.
    if (!kept && camera)
        kept = ZoDraxTools::GetOrAddComponent<ZoImageEffect>(camera->GetNode());
    return kept;
}

void EndImageEffect(engine::Ref<ZoImageEffect>& kept)
{
    // The Ref is emptied before the effect is destroyed, so code that runs meanwhile finds none.
    engine::DestroyNow(std::exchange(kept, nullptr));
}

} // namespace

engine::Camera* ZoUITools::GetUICamera()
{
    HOOK();
    return DlgRoot::Instance().Camera2D;
}

engine::Camera* ZoUITools::Get3DTextureCamera()
{
    HOOK();
    return DlgRoot::Instance().Camera3DTexture;
}

engine::vec3 ZoUITools::Get3DTextureCameraInitLocalPos()
{
    HOOK();
    return DlgRoot::CAMERA_3D_TEXTURE_LOCAL_POS;
}

ZoImageEffect* ZoUITools::GetUICameraImageEffect()
{
    HOOK();
    return KeepImageEffect(UICameraImageEffect, GetUICamera());
}

void ZoUITools::RemoveUICameraImageEffect()
{
    HOOK_VOID();
    EndImageEffect(UICameraImageEffect);
}

ZoImageEffect* ZoUITools::Add3DTextureCameraImageEffect()
{
    HOOK();
    return KeepImageEffect(ms3DTextureCameraImageEffect, Get3DTextureCamera());
}

ZoImageEffect* ZoUITools::Get3DTextureCameraImageEffect()
{
    HOOK();
    // Unlike the getter for the UI camera, this adds nothing: it gives null until
    // Add3DTextureCameraImageEffect has put an effect there.
    return ms3DTextureCameraImageEffect;
}

void ZoUITools::Remove3DTextureCameraImageEffect()
{
    HOOK_VOID();
    EndImageEffect(ms3DTextureCameraImageEffect);
}

void ZoUITools::Reset3DTextureCamera()
{
    HOOK_VOID();
    DlgRoot::Instance().Reset3DTextureCam();
}

void ZoUITools::EnableRoot(bool isEnable)
{
    HOOK_VOID(isEnable);
    DlgRoot::Instance().EnableRoot(isEnable);
}

void ZoUITools::Shake2DCam(std::uint32_t time, std::uint32_t period, CameraShakeType mode, float amplitude,
                           float weakvalue, bool loop, bool bshake)
{
    HOOK_VOID(time, period, mode, amplitude, weakvalue, loop, bshake);
    DlgRoot::Instance().Shake2DCam(time, period, mode, amplitude, weakvalue, loop, bshake);
}

void ZoUITools::StopCamShake()
{
    HOOK_VOID();
    DlgRoot::Instance().StopCamShake();
}

void ZoUITools::MarkUIRenderByMainCamera(Node* ui, bool isRenderByMainCamera)
{
    HOOK_VOID(ui, isRenderByMainCamera);
    for (engine::UIPanel* panel : ZoDraxTools::GetComponentsInChildren<engine::UIPanel>(ui, true))
        panel->MarkRenderByMainCamera(isRenderByMainCamera);
}

int ZoUITools::GetWidgetWidthOnFullScreen()
{
    HOOK();
    return std::max(DlgRoot::Instance().GetDlgRootScreenWidthOnPiexlScale(), GetScreenOriWidth());
}

void ZoUITools::MakeSureStelletAwake(Node* node)
{
    HOOK_VOID(node);
    if (!node || node->IsActive() || !node->GetScene()) // a template must not come to life
        return;
    Node* const root = DlgRoot::Instance().GetNode();
    // A node cannot hang below its own descendant, so an ancestor of the root is left alone.
    if (root->IsBelow(node))
        return;
    const engine::Ref<Node> sleeper = node, parent = node->Parent();
    const int place = node->SiblingIndex();
    engine::Transform& transform = node->GetTransform();
    const vec3 position = transform.LocalPosition(), scale = transform.LocalScale();
    const engine::quat rotation = transform.LocalRotation();

    node->Parent(root);
    // A node that is active itself slept just because of an ancestor, so the move below the root
    // has been enough. Otherwise it is switched on and off again, which leaves its own state as it
    // was.
    if (sleeper && !node->IsActiveItself())
    {
        node->Activate(true);
        node->Activate(false);
    }
    if (!sleeper) // one of its components has ended it
        return;
    // The order matters: the sibling index counts among the children of the old parent, so the
    // parent comes first, and the local values come last because a change of parent can alter
    // them.
    node->Parent(parent);
    node->SiblingIndex(place);
    TransformExtensions::SetLocalPosition(transform, position);
    transform.LocalRotation(rotation);
    TransformExtensions::SetLocalScale(transform, scale);
}
