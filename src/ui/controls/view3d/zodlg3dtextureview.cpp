/*
 * Shares one render texture among 3D views by keeping a stack with the current owner on top.
 * Showing a view gives back the old texture, takes a new one, points the widget and the texture
 * camera at it and pushes the view. Hiding or releasing the top view clears these and walks down
 * the stack for a view that can still be seen, which then goes through Init3DTextureView itself.
 */
#include "ui/controls/view3d/zodlg3dtextureview.h"

#include "ui/dialog/dlgroot.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/toolkit/uishaderfinder.h"

using engine::Ref;
using engine::RenderTexture;

namespace
{

const auto textureViewWrappers = WrapperClass<ZoDlg3DTextureView, ZoDlgCustomObject>("ZoDialog.ZoDlg3DTextureView")
                                     .OfSetting<Dlg3DTextureViewSetting>("Dlg3DTextureView");

constexpr int LARGEST_VIEW_SIDE = 8192;

} // namespace

// The render texture

void ZoDlg3DTextureView::SetAntiAliasingLevel(int level)
{
    HOOK_VOID(level);
    msAntiAliasingLevel = level;
}

void ZoDlg3DTextureView::SetDepthBuffer(int depth)
{
    HOOK_VOID(depth);
    msDepthBuffer = depth;
}

void ZoDlg3DTextureView::SetTextureSizeScale(float scale)
{
    HOOK_VOID(scale);
    msTextureSizeScale = scale;
}

void ZoDlg3DTextureView::SetIsHDRFormat(bool isHDR)
{
    HOOK_VOID(this, isHDR);
    mIsHDRFormat = isHDR;
}

engine::TargetFormat ZoDlg3DTextureView::GetTextureFormat() const
{
    HOOK(this);
    return mIsHDRFormat ? engine::TargetFormat::Half : engine::TargetFormat::Device;
}

std::string ZoDlg3DTextureView::GetShaderName() const
{
    HOOK(this);
    return mSetting() && mSetting()->isOpaque ? "Unlit/Transparent Colored 3D Texture Opaque"
                                              : "Unlit/Transparent Colored 3D Texture";
}

RenderTexture* ZoDlg3DTextureView::GetCurRenderTexture()
{
    HOOK();
    return msRendererTexture;
}

Ref<RenderTexture> ZoDlg3DTextureView::CreateRendererTexture() const
{
    HOOK(this);
    if (!mSetting())
        return nullptr;
    // With a scale of 0.5, a side of 1920 becomes 960, a side of 0 becomes 1 and one of 20000
    // stops at 8192.
    const auto pixels = [](float side)
    { return std::clamp(engine::Rounded(side * msTextureSizeScale), 1, LARGEST_VIEW_SIDE); };
    const engine::vec2 size = mSetting()->GetRendererTextureSize();
    const Ref<RenderTexture> made =
        RenderTexture::Take({pixels(size.x), pixels(size.y), msDepthBuffer, GetTextureFormat(), msAntiAliasingLevel});
    made->Filter(engine::Filter::Bilinear);
    return made;
}

void ZoDlg3DTextureView::CreateNewRendererTexture()
{
    HOOK_VOID(this);
    // This overwrites the shared reference, so the old texture has to be given back first, as
    // Init3DTextureView does.
    msRendererTexture = CreateRendererTexture();
}

void ZoDlg3DTextureView::ReleaseRenderTexture()
{
    HOOK_VOID();
    // The exchange empties the shared reference before the texture is returned, so a second call
    // finds nothing to return.
    if (const Ref<RenderTexture> used = std::exchange(msRendererTexture, nullptr))
        RenderTexture::GiveBack(used);
}

// Who has it

void ZoDlg3DTextureView::Init3DTextureView()
{
    HOOK_VOID(this);
    if (!CanShow())
        return;
    mHasCustomLight = mSetting()->customLight;
    ReleaseRenderTexture();
    CreateNewRendererTexture();
    if (texture)
    {
        texture->shader(UIShaderFinder::Find(GetShaderName()));
        texture->mainTexture(msRendererTexture);
    }
    DlgRoot::Instance().Set3DTextureCameraTarget(msRendererTexture, mHasCustomLight);
    ms3DTextureViewStack.emplace_back(this);
}

void ZoDlg3DTextureView::Release3DTextureView()
{
    HOOK_VOID(this);
    // A view below the top does not have the texture. It stays on the stack, and HandOver drops it
    // later if it is still hidden by then.
    if (!IsOnTop())
        return;
    ms3DTextureViewStack.pop_back();
    HandOver();
}

/// Hands the render texture to the next view on the stack that can be seen.
void ZoDlg3DTextureView::HandOver()
{
    if (texture)
        texture->mainTexture(nullptr);
    ReleaseRenderTexture();
    if (DlgRoot* const root = DlgRoot::Existing())
        root->Set3DTextureCameraTarget(nullptr, mHasCustomLight);
    while (!ms3DTextureViewStack.empty())
    {
        const Ref<ZoDlg3DTextureView> next = static_cast<ZoDlg3DTextureView*>(ms3DTextureViewStack.back().Get());
        // The entry is popped before Init3DTextureView pushes the view again, or the view would be
        // on the stack twice. Views that are gone or hidden are dropped on the way: with [A, B]
        // left and B hidden, A takes over.
        ms3DTextureViewStack.pop_back();
        if (next && next->CanShow() && next->IsShowInHierarchy() && DlgRoot::Existing())
            return next->Init3DTextureView();
    }
}

// Life

void ZoDlg3DTextureView::OnCreate()
{
    HOOK_OVER_VOID(ZoDlgCustomObject::OnCreate(), this);
    ZoDlgCustomObject::OnCreate();
    const Ref setting = mSetting();
    // On this early return bottomLeft stays null, which makes OnShow leave the render texture
    // alone.
    if (!CanShow())
        return;
    texture = MakeWrapper<ZoDlgTexture>(this, setting->texture.Get());
    bottomLeft = ZoDlgStellet::Of(this, setting->bottomLeft);
    topRight = ZoDlgStellet::Of(this, setting->topRight);
}

void ZoDlg3DTextureView::OnInit()
{
    HOOK_OVER_VOID(ZoDlgCustomObject::OnInit(), this);
    ZoDlgCustomObject::OnInit();
    if (mSetting())
        mSetting()->InitTexture();
}

void ZoDlg3DTextureView::OnShow()
{
    HOOK_OVER_VOID(ZoDlgCustomObject::OnShow(), this);
    ZoDlgCustomObject::OnShow();
    if (bottomLeft) // else it was released, and its layout is shown again
        Init3DTextureView();
}

void ZoDlg3DTextureView::OnHide()
{
    HOOK_OVER_VOID(ZoDlgCustomObject::OnHide(), this);
    ZoDlgCustomObject::OnHide();
    Release3DTextureView();
}

void ZoDlg3DTextureView::OnScreenSizeChanged()
{
    HOOK_OVER_VOID(ZoDlgCustomObject::OnScreenSizeChanged(), this);
    // Without keepScreenRatio the size comes from the widget's own resolution and not from the
    // screen, so no new texture is taken.
    if (!IsOnTop() || !CanShow() || !mSetting()->keepScreenRatio)
        return;
    // The release pops this view and may give the texture to the one below, from which
    // Init3DTextureView then takes it back. A stack of [A, B] with both visible ends as [A, B]
    // again.
    Release3DTextureView();
    Init3DTextureView();
}

void ZoDlg3DTextureView::OnRelease()
{
    HOOK_OVER_VOID(ZoDlgCustomObject::OnRelease(), this);
    ZoDlgCustomObject::OnRelease();
    // This is asked before the erase, which takes away all entries of this view. HandOver runs
    // after the erase, so that it cannot pick this view again.
    const bool hasTexture = IsOnTop();
    std::erase_if(ms3DTextureViewStack, [this](const DlgLink& view) { return view.Get() == this; });
    if (hasTexture)
        HandOver();
    bottomLeft = topRight = nullptr;
}
