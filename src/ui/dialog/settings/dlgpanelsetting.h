#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/uipanel.h"
#include "ui/dialog/settings/dlgbackground.h"
#include "ui/dialog/settings/dlgchildsetting.h"
#include "ui/dialog/uitypes.h"

class DlgButton;

/// On the root of every dialog's layout. The settings below enter themselves here.
class DlgPanelSetting : public DlgChildSetting
{
public:
    struct OuterAreaEventSetting
    {
        bool EnableOuterAreaEvent = false;
        /// What the dialog's own colliders catch is not outside, except for its background.
        bool ExceptCollider = true;
        std::vector<engine::Ref<engine::UIRect>> ExceptRects;

        void Describe(engine::Fields& f);
    };
    struct DefaultTweenSetting
    {
        bool EnableDefaultTween = true, PlayWhenShow = true, PlayWhenHide = false;
        float MaxHideTime = 0.45f; // seconds

        bool ActiveHideTimeLimit() const { return MaxHideTime > 0; }
        void Describe(engine::Fields& f);
    };
    struct BackgroundEffectSetting
    {
        BackgroundEffectType BackgroundEffect = BackgroundEffectType::None;
        int BlurIntensity = 1;
        float DepthOfFieldDistance = 1;
        float DelayShowTime = 0; // seconds

        void Describe(engine::Fields& f);
    };
    struct LoadTextures
    {
        engine::Ref<engine::UITexture> texture;
        std::string texturePath;
        bool synchronous = false;

        void Describe(engine::Fields& f);
    };
    /// Ties the depth of one of its panels to that of a panel in another dialog.
    struct CustomDepthPanelSetting
    {
        bool SetDepthOnShow = true; // else when a script asks
        engine::Ref<engine::UIPanel> CustomDepthPanel;
        int DepthOffset = 0;
        std::string TargetDlgPanelName, TargetUIPanelPath;
        UIDepthType CustomDepthType = UIDepthType::Default; // the base when no dialog is named
        bool ChangeSelfPanelDepth = true;                   // else the other panel moves

        void Describe(engine::Fields& f);
    };

    engine::Ref<DlgButton> BackButton, CloseButton;
    bool WithBackground = false;
    DlgBackgroundAlphaType BackgroundAlphaType = DlgBackgroundAlphaType::HIGH;
    bool WithBackgroundFigure = true;
    UIDepthType PanelDepth = UIDepthType::Default;
    OuterAreaEventSetting OuterAreaEvent;
    /// It goes to the top of its band with every show, not only the first.
    bool ChangeLayerOnShow = false;
    bool ChangeLayerOnHide = true;
    bool UseCache = false, NerverDestroy = false;
    bool LowerSceneSoundVolume = false;
    DefaultTweenSetting TweenSetting;
    BackgroundEffectSetting BackgroundSetting;
    std::vector<LoadTextures> loadTextures;
    std::vector<CustomDepthPanelSetting> CustomDepthNodes;
    bool OpenAnimDialogOnClose = false; // only scripts read it

    DlgPanelSetting();
    ~DlgPanelSetting() override;

    void AddDlgObjectSetting(DlgObjectSetting* dlgObjectSetting);
    void RemoveDlgObjectSetting(DlgObjectSetting* dlgObjectSetting);
    /// The tick switch of them all.
    void SetUpdateSetting(bool isUpdate);

    /// For toolkit panels that come and go while the dialog is open.
    void AddUIPanel(engine::UIPanel* panel);
    void RemoveUIPanel(engine::UIPanel* panel);

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    std::vector<engine::Ref<DlgObjectSetting>> mDlgObjectSettings;
};

/// For a dialog that the 3D camera draws.
class Dlg3DPanelSetting : public DlgPanelSetting
{
};
