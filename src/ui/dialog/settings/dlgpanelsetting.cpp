/*
 * Keeps the settings that found this one among their parents, so that their ticks can be switched
 * together, and describes the values a layout holds for a dialog. Elements enter and leave through
 * Created and Destroyed of DlgObjectSetting. Calls about UI panels go on to the wrapper.
 */
#include "ui/dialog/settings/dlgpanelsetting.h"

#include "engine/core/fields.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/panel/zodlgpanel.h"

namespace
{

const auto panelSettingType = engine::Register<DlgPanelSetting>("DlgPanelSetting").Base<DlgChildSetting>();
const auto panel3DSettingType = engine::Register<Dlg3DPanelSetting>("Dlg3DPanelSetting").Base<DlgPanelSetting>();

} // namespace

DlgPanelSetting::DlgPanelSetting() = default;
DlgPanelSetting::~DlgPanelSetting() = default;

void DlgPanelSetting::AddDlgObjectSetting(DlgObjectSetting* dlgObjectSetting)
{
    HOOK_VOID(this, dlgObjectSetting);
    // Duplicates are not checked for: Created adds an element once, and RemoveDlgObjectSetting
    // takes out one entry.
    mDlgObjectSettings.emplace_back(dlgObjectSetting);
}

void DlgPanelSetting::RemoveDlgObjectSetting(DlgObjectSetting* dlgObjectSetting)
{
    HOOK_VOID(this, dlgObjectSetting);
    // Compares by Identity, so the element is sought as the pointer it was entered with. One that
    // is not listed is ignored.
    const auto found =
        std::ranges::find(mDlgObjectSettings, dlgObjectSetting, &engine::Ref<DlgObjectSetting>::Identity);
    if (found != mDlgObjectSettings.end())
        mDlgObjectSettings.erase(found);
}

void DlgPanelSetting::SetUpdateSetting(bool isUpdate)
{
    HOOK_VOID(this, isUpdate);
    // Goes by index and reads the size on each pass, since switching a component can run callbacks
    // that add or remove settings and would invalidate an iterator. The local reference holds the
    // element during its switch, and an empty entry is skipped.
    for (std::size_t i = 0; i < mDlgObjectSettings.size(); ++i)
        if (const engine::Ref<DlgObjectSetting> setting = mDlgObjectSettings[i])
            setting->EnableSettingTick(isUpdate);
}

void DlgPanelSetting::AddUIPanel(engine::UIPanel* panel)
{
    HOOK_VOID(this, panel);
    // The cast gives null both without a wrapper and for one of another class; the panel is then
    // not passed on.
    if (auto* const dialog = dynamic_cast<ZoDlgPanel*>(GetObject()))
        dialog->AddUIPanel(panel);
}

void DlgPanelSetting::RemoveUIPanel(engine::UIPanel* panel)
{
    HOOK_VOID(this, panel);
    if (auto* const dialog = dynamic_cast<ZoDlgPanel*>(GetObject()))
        dialog->RemoveUIPanel(panel);
}

void DlgPanelSetting::Dead()
{
    // Elements hold a reference to this setting and it holds them, so both sides must let go: here
    // the list, in DlgObjectSetting::Dead the way up.
    mDlgObjectSettings.clear();
    DlgChildSetting::Dead();
}

// What layouts store

void DlgPanelSetting::Describe(engine::Fields& f)
{
    // The base adds AllowUIReject; without this call the exclusion switch would be missing from a
    // dialog's description.
    DlgChildSetting::Describe(f);
    f("BackButton", BackButton);
    f("CloseButton", CloseButton);
    f("WithBackground", WithBackground);
    f("BackgroundAlphaType", BackgroundAlphaType);
    f("WithBackgroundFigure", WithBackgroundFigure);
    f("PanelDepth", PanelDepth);
    f("OuterAreaEvent", OuterAreaEvent);
    f("ChangeLayerOnShow", ChangeLayerOnShow);
    f("ChangeLayerOnHide", ChangeLayerOnHide);
    f("UseCache", UseCache);
    f("NerverDestroy", NerverDestroy);
    f("LowerSceneSoundVolume", LowerSceneSoundVolume);
    f("TweenSetting", TweenSetting);
    f("BackgroundSetting", BackgroundSetting);
    f("loadTextures", loadTextures);
    f("CustomDepthNodes", CustomDepthNodes);
    f("OpenAnimDialogOnClose", OpenAnimDialogOnClose);
}

// This and the groups below describe themselves separately, so a new member must be added to its
// own group's method.
void DlgPanelSetting::OuterAreaEventSetting::Describe(engine::Fields& f)
{
    f("EnableOuterAreaEvent", EnableOuterAreaEvent);
    f("ExceptCollider", ExceptCollider);
    f("ExceptRects", ExceptRects);
}

void DlgPanelSetting::DefaultTweenSetting::Describe(engine::Fields& f)
{
    f("EnableDefaultTween", EnableDefaultTween);
    f("PlayWhenShow", PlayWhenShow);
    f("PlayWhenHide", PlayWhenHide);
    f("MaxHideTime", MaxHideTime);
}

void DlgPanelSetting::BackgroundEffectSetting::Describe(engine::Fields& f)
{
    f("BackgroundEffect", BackgroundEffect);
    f("BlurIntensity", BlurIntensity);
    f("DepthOfFieldDistance", DepthOfFieldDistance);
    f("DelayShowTime", DelayShowTime);
}

void DlgPanelSetting::LoadTextures::Describe(engine::Fields& f)
{
    f("texture", texture);
    f("texturePath", texturePath);
    f("synchronous", synchronous);
}

void DlgPanelSetting::CustomDepthPanelSetting::Describe(engine::Fields& f)
{
    f("SetDepthOnShow", SetDepthOnShow);
    f("CustomDepthPanel", CustomDepthPanel);
    f("DepthOffset", DepthOffset);
    f("TargetDlgPanelName", TargetDlgPanelName);
    f("TargetUIPanelPath", TargetUIPanelPath);
    f("CustomDepthType", CustomDepthType);
    f("ChangeSelfPanelDepth", ChangeSelfPanelDepth);
}
