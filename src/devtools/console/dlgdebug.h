#pragma once

#include "ui/dialog/panel/zodlgpanel.h"

class ZoDlgInput;
class ZoDlgLabel;
class ZoDlgSprite;
namespace engine
{
class UIInput;
class UILabel;
class UISprite;
} // namespace engine

class DlgDebugSetting : public DlgPanelSetting
{
public:
    engine::Ref<DlgButton> BtnToogleBg;
    engine::Ref<engine::Node> BgObj;
    engine::Ref<DlgButton> BtnMSAA, BtnBloom, BtnHDR, BtnSMAA;
    engine::Ref<engine::UILabel> MSAALabel, BloomLabel, HDRLabel, SMAALabel;
    engine::Ref<engine::UISprite> SpriteMSAA, SpriteBloom, SpriteHDR, SpriteSMAA;
    engine::Ref<engine::UIInput> SceneNodeInput;
    engine::Ref<DlgButton> BtnToogleSceneNode;
    engine::Ref<engine::UILabel> ToogleSceneNodeTipLabel;

    DlgDebugSetting();
    ~DlgDebugSetting() override;

    void Describe(engine::Fields& f) override;
};

/// Switches rendering features of the main camera, and any node by its name. A long press on the log console's button
/// opens it.
class DlgDebug : public ZoDlgResourcePanel
{
public:
    static inline engine::Ref<DlgDebug> msDlgDebug;

    engine::Ref<ZoDlgButton> BtnToogleBg;
    engine::Ref<ZoDlgStellet> BgObj;
    engine::Ref<ZoDlgButton> BtnMSAA, BtnBloom, BtnHDR, BtnSMAA;
    engine::Ref<ZoDlgLabel> MSAALabel, BloomLabel, HDRLabel, SMAALabel;
    engine::Ref<ZoDlgSprite> SpriteMSAA, SpriteBloom, SpriteHDR, SpriteSMAA;
    engine::Ref<ZoDlgInput> SceneNodeInput;
    engine::Ref<ZoDlgButton> BtnToogleSceneNode;
    engine::Ref<ZoDlgLabel> ToogleSceneNodeTipLabel;

    DlgDebug();
    ~DlgDebug() override;

    static void OpenDlgDebug(bool isOpen);
    DlgDebugSetting* mSetting() const { return Wrapped<DlgDebugSetting>(); }

    // These ask the camera, and remember its answer for the texts below.
    bool IsEnableMSAA();
    bool IsEnableSMAA();
    bool IsEnableBloom();
    bool IsEnableHDR();
    void EnableMSAA(bool enable);
    void EnableSMAA(bool enable);
    void EnableBloom(bool enable);
    void EnableHDR(bool enable);
    // The same as texts for the labels, as last asked or set.
    std::string GetMSAADetail() const;
    std::string GetSMAADetail() const;
    std::string GetBloomDetail() const;
    std::string GetHDRDetail() const;
    static void SetBtnSpriteState(ZoDlgSprite& sprite, bool on);

    /// The first node of exactly this name, active or not. The loaded scenes are searched first, then the nodes that
    /// outlive them.
    static Node* Find(const std::string& search);
    static Node* SceneFind(const engine::Scene& scene, const std::string& search);
    static Node* FindRecursive(const Node& node, const std::string& search);
    static Node* FindDontDestroyOnLoadStellet(const std::string& search);

    void OnCreate() override;
    void Update() override;
    void OnInit() override;
    void OnRelease() override;

private:
    void ToggleSceneNode();

    bool mIsMSAAOn = false, mIsBloomOn = false, mIsHDROn = false, mIsSMAAOn = false;
};
