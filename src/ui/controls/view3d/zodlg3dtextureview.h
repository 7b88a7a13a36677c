#pragma once

#include "engine/rendering/assets/rendertexture.h"
#include "ui/controls/view3d/dlg3dtextureviewsetting.h"
#include "ui/controls/view3d/zodlgcustomobject.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/object/zodlgstellet.h"

/// Shows what the UI's texture camera sees. There is one render texture for all views: the one shown last has it, and
/// hands it back to the one before when it is hidden.
class ZoDlg3DTextureView : public ZoDlgCustomObject
{
public:
    engine::Ref<ZoDlgTexture> texture;
    engine::Ref<ZoDlgStellet> bottomLeft, topRight;

    /// Sets how many samples a pixel has, from the next render texture on.
    static void SetAntiAliasingLevel(int level);
    /// Sets the bits of the depth buffer, from the next render texture on.
    static void SetDepthBuffer(int depth);
    /// Scales the size of the render texture, from the next one on.
    static void SetTextureSizeScale(float scale);
    /// Whether colours may be brighter than white, from the next render texture on.
    void SetIsHDRFormat(bool isHDR);

    /// Takes the shared render texture for this view. A view that takes it twice must release it twice.
    void Init3DTextureView();
    /// Hands the render texture back to the view before, if this view has it.
    void Release3DTextureView();
    static engine::RenderTexture* GetCurRenderTexture();
    static void ReleaseRenderTexture();
    void CreateNewRendererTexture();
    engine::Ref<engine::RenderTexture> CreateRendererTexture() const;
    std::string GetShaderName() const;
    engine::TargetFormat GetTextureFormat() const;

    void OnCreate() override;
    void OnInit() override;
    void OnShow() override;
    void OnHide() override;
    void OnScreenSizeChanged() override;
    void OnRelease() override;

private:
    Dlg3DTextureViewSetting* mSetting() const { return Wrapped<Dlg3DTextureViewSetting>(); }
    bool CanShow() const { return mSetting() && mSetting()->texture; }
    bool IsOnTop() const { return !ms3DTextureViewStack.empty() && ms3DTextureViewStack.back().Get() == this; }
    void HandOver();

    static inline engine::Ref<engine::RenderTexture> msRendererTexture;
    static inline int msAntiAliasingLevel = 1, msDepthBuffer = 24;
    static inline float msTextureSizeScale = 1;
    static inline std::vector<DlgLink> ms3DTextureViewStack;

    bool mIsHDRFormat = true;
    bool mHasCustomLight = false; // the setting may be gone when the camera is given back
};
