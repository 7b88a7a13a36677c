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

    // For the next render texture.
    static void SetAntiAliasingLevel(int level);
    static void SetDepthBuffer(int depth);
    static void SetTextureSizeScale(float scale);
    void SetIsHDRFormat(bool isHDR);

    /// Takes the texture. A view that does so twice must let go twice.
    void Init3DTextureView();
    /// Only for the view that has it.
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
