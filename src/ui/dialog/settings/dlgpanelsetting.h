#pragma once

#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/uipanel.h"
#include "ui/dialog/settings/dlgbackground.h"
#include "ui/dialog/settings/dlgchildsetting.h"
#include "ui/dialog/uitypes.h"

class DlgButton;

/// Stands on the root of every dialog's layout. The settings below it enter themselves here.
class DlgPanelSetting : public DlgChildSetting
{
public:
    struct OuterAreaEventSetting
    {
        bool EnableOuterAreaEvent = false;
        /// With this, a touch that one of the dialog's own colliders catches is not outside, except on its background.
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
    /// Whether the dialog goes to the top of its band with every show, not only with the first.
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
    /// Switches the ticks of all settings of the dialog.
    void SetUpdateSetting(bool isUpdate);

    // These tell the dialog of toolkit panels that come and go while it is open.
    void AddUIPanel(engine::UIPanel* panel);
    void RemoveUIPanel(engine::UIPanel* panel);

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;

private:
    std::vector<engine::Ref<DlgObjectSetting>> mDlgObjectSettings;
};

/// The setting of a dialog that the 3D camera draws.
class Dlg3DPanelSetting : public DlgPanelSetting
{
};
