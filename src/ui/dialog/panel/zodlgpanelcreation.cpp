// From a layout to a dialog.
#include "engine/widgets/events/uicamerafix.h"
#include "engine/widgets/uianchor.h"
#include "foundation/contentlayout.h"
#include "frame/zoengineutil.h"
#include "ui/controls/buttons/zodlgbutton.h"
#include "ui/controls/widgets/uitextureautorelease.h"
#include "ui/controls/widgets/zodlgtexture.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/labels/dlglocalize.h"
#include "ui/dialog/object/zodlgbackground.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{

/// The folders that are tried before the phones' folder, which serves everybody.
std::vector<const char*> SpecialLayoutFolders()
{
    // The order of the list is the order of preference, and more than one condition may hold. With
    // only the channel check true, a pad yields PANEL_PATH_ROOT_PAD_US and then
    // PANEL_PATH_ROOT_PAD, so a layout missing from the first is still looked for in the general
    // pad folder.
    std::vector<const char*> folders;
    const bool isPhone = UIManager::Instance().IsPhone();
    if (ZoEngineUtil::IsIOSMultiPackageInReview())
        folders.push_back(ContentLayout::PANEL_PATH_ROOT_MULTIPACK);
    if (ZoEngineUtil::IsOstrevanChannel())
        folders.push_back(isPhone ? ContentLayout::PANEL_PATH_ROOT_PHONE_US : ContentLayout::PANEL_PATH_ROOT_PAD_US);
    if (!isPhone)
        folders.push_back(ContentLayout::PANEL_PATH_ROOT_PAD);
    return folders;
}

} // namespace

Ref<ZoDlgPanel> ZoDlgPanel::CreateInstance(const std::string& panelName, bool fromLua, bool isLua3DPanel)
{
    HOOK(panelName, fromLua, isLua3DPanel);
    return CreateInstance(DlgPanelMapping::GetTypeByName(panelName, fromLua, isLua3DPanel), panelName, fromLua);
}

Ref<ZoDlgPanel> ZoDlgPanel::CreateInstance(const Type* type, const std::string& panelName, bool fromLua)
{
    HOOK(type, panelName, fromLua);
    // These tries are quiet about a missing path, since the next folder may have it. A null for
    // another reason, such as a layout without a DlgPanelSetting, also moves on to the next
    // folder, but is logged each time.
    for (const char* const folder : SpecialLayoutFolders())
        if (Ref<ZoDlgPanel> panel = CreateInstance(type, folder, panelName, fromLua, true, false))
            return panel;
    return CreateInstance(type, ContentLayout::PANEL_PATH_ROOT_PHONE, panelName, fromLua, true, true);
}

Ref<ZoDlgPanel> ZoDlgPanel::CreateFromPath(const Type& type, const std::string& panelPath, bool fromLua,
                                           bool fromBundle)
{
    // The separator stays with the folder part: "A/B/Foo" from the resources gives "A/B/" and
    // "Foo". Without a separator rfind returns npos, which wraps to 0 when 1 is added, so the
    // folder is empty and the whole path is the name.
    const std::size_t name = panelPath.rfind(fromBundle ? '&' : '/') + 1;
    return CreateInstance(&type, panelPath.substr(0, name), panelPath.substr(name), fromLua, fromBundle, true);
}

Ref<ZoDlgPanel> ZoDlgPanel::CreateInstance(const Type* type, const std::string& panelPathRoot,
                                           const std::string& panelName, bool fromLua, bool fromBundle, bool showLog)
{
    HOOK(type, panelPathRoot, panelName, fromLua, fromBundle, showLog);
    const std::string path = panelPathRoot + panelName + ContentLayout::PrefabExt;
    // The hold stays local until every check has passed. The dialog then takes it over and keeps
    // it until ReleaseLayout.
    AssetHold hold;
    const Ref<Node> layout = ZoUITools::GetPanelPrefab(hold, path, fromBundle);
    if (!layout)
    {
        if (showLog)
            ZoUITools::LogException("Cannot find ui path : " + path);
        return nullptr;
    }
    // This is logged even when showLog is false, because the layout exists and is itself of no
    // use.
    if (!layout->Get<DlgPanelSetting>())
        return ZoUITools::LogException("no script 'DlgPanelSetting' attached to the panel prefab (" + panelName + ")"),
               nullptr;
    // The class is checked before the node is made, so a wrong type leaves no node behind without
    // a dialog.
    Ref<ZoDlgPanel> panel = engine::Cast<ZoDlgPanel>(ZoDlgInternalTools::NewWrapper(type));
    if (!panel)
    {
        ZoLogMan::LogError({"type is not a DlgPanel, type == ", type ? type->FullName() : ""});
        return nullptr;
    }
    const Ref<Node> node = DlgRoot::CreateDlgPanel(layout);
    if (!node)
        return nullptr;

    // These must be set before Create, whose error message already names the dialog.
    // FindInCreation and BeginClose go by mPanelName as well.
    panel->mPanelName = panelName;
    panel->mPrefabPath = path;
    panel->mLayout = std::move(hold);
    panel->SetFromLua(fromLua);
    // Create reports nothing back, so a dialog that was closed during its creation is still
    // returned here; IsClosed tells the two apart.
    panel->Create(panel, node->Get<DlgPanelSetting>());
    return panel;
}

ZoDlgPanel* ZoDlgPanel::FindInCreation(const std::string& panelName)
{
    // The search starts at the outermost creation, so of two nested ones with the same name the
    // older is found.
    const auto found = std::ranges::find(msInCreation, panelName, &ZoDlgPanel::PanelName);
    return found == msInCreation.end() ? nullptr : *found;
}

void ZoDlgPanel::Create(ZoDlgObjectBase* parent, Component* component)
{
    HOOK_OVER_VOID(ZoDlgChild::Create(parent, component), this, parent, component);
    // The cast also gives null for a null component, so that is refused here too.
    if (mStellet.Identity() || !dynamic_cast<DlgPanelSetting*>(component)) // nothing could close its layout any more
        return ZoLogMan::LogError({"the dialog ", mPanelName, " is bound once, and to a DlgPanelSetting"});
    ZoDlgChild::Create(parent, component);
}

// The creation pass, which runs again when it comes back from the cache

void ZoDlgPanel::CreateInternal(ZoDlgObjectBase* parent)
{
    HOOK_OVER_VOID(ZoDlgChild::CreateInternal(parent), this, parent);
    // The close at the end may drop the last other reference while this method still runs.
    const Ref<ZoDlgPanel> keep = this;
    // Creations can nest when a script opens another dialog meanwhile, so this works as a stack.
    // As long as the dialog is on it, BeginClose only sets mClosesAfterCreation.
    msInCreation.push_back(this);
    try
    {
        ZoDlgChild::CreateInternal(parent);
    }
    catch (const std::exception& exception)
    {
        ZoLogMan::LogException(exception);
        mClosesAfterCreation = true; // nothing half made stays on the screen
    }
    // This has to come before CloseImmediately, which would otherwise only postpone the close once
    // more.
    msInCreation.pop_back();
    if (std::exchange(mClosesAfterCreation, false))
        CloseImmediately();
}

void ZoDlgPanel::InitStelletState()
{
    HOOK_OVER_VOID(ZoDlgChild::InitStelletState(), this);
    SetStelletActive(true);
}

void ZoDlgPanel::OnCreateInternal()
{
    HOOK_OVER_VOID(ZoDlgChild::OnCreateInternal(), this);
    ZoDlgChild::OnCreateInternal();
    Localize();
    if (!mPanel)
        mPanel = GetComponent<engine::UIPanel>();
    // The background is made first because it is put under the dialog's node, and its panels and
    // anchors belong in the lists that CollectToolkitParts gathers.
    CreateBackground();
    CollectToolkitParts();
    CreateButtons();
    Reset();
    CreateDialogs();
    mHandledBgPanels.clear();
    // While the switch is off the list stays unset instead of empty, so a later pass looks again.
    if (!mDefaultTweens && UIManager::Instance().IsPanelDefaultTweenEnable())
        mDefaultTweens = GetDefaultTweens();
    ResetCameraLayer();
    // The pass may run again on the same object; removing first keeps the callback from being
    // registered twice.
    engine::UICameraFix::RemoveOnScreenResize(this);
    engine::UICameraFix::AddOnScreenResize(this, {this, &ZoDlgPanel::ScreenSizeChanged});
}

void ZoDlgPanel::Localize()
{
    HOOK_VOID(this);
    // The flag is set even when there is no DlgLocalize, so a layout is searched and translated
    // once, however often it returns from the cache.
    DlgLocalize* const labels = std::exchange(mIsLocalized, true) ? nullptr : GetComponent<DlgLocalize>();
    if (!labels)
        return;
    labels->Translate(false);
    ZoDraxTools::Destroy(labels);
}

void ZoDlgPanel::CreateBackground()
{
    if (WithBackground() && !mBackground)
        mBackground = engine::Cast<ZoDlgBackground>(CreateWidget<DlgBackground>(DLG_BACK_GROUND_NAME));
    ShowBackground(true);
}

void ZoDlgPanel::CollectToolkitParts()
{
    // An unset list means that nobody has searched yet, while an empty one is a valid result. Both
    // lists last until ReleaseLayout.
    if (!mUIPanels)
        mUIPanels = GetComponentsInChildren<engine::UIPanel>(true, true);
    if (mUIAnchors)
        return;
    mUIAnchors = GetComponentsInChildren<engine::UIAnchor>(true, true);
    for (const Ref<engine::UIAnchor>& anchor : *mUIAnchors)
    {
        // An anchor places itself once and then leaves its part alone. HoldLateParts lifts this
        // for enabled anchors while the open tween runs.
        anchor->runOnlyOnce = true;
        SetUIAnchorTarget(anchor);
        anchor->SetOnUpdatedCallback({this, &ZoDlgPanel::OnEachAnchorUpdated});
    }
}

void ZoDlgPanel::CreateButtons()
{
    const Ref<DlgPanelSetting> setting = mSetting();
    BackButton = MakeWrapper<ZoDlgButton>(this, setting->BackButton.Get());
    BackButton->SetOnClickCallback({this, &ZoDlgPanel::BackButtonOnClick});
    CloseButton = MakeWrapper<ZoDlgButton>(this, setting->CloseButton.Get());
    CloseButton->SetOnClickCallback({this, &ZoDlgPanel::CloseButtonOnClick});
}

void ZoDlgPanel::CreateDialogs()
{
    // The loop runs over a copy, since a Reset may lead to RemoveDialog, which changes mDlgs.
    for (const Ref<ZoDlgChild>& dlg : Dialogs(mDlgs))
        dlg->Reset();
    if (!mDlgs.empty())
        return;
    // OnRelease empties mDlgs but leaves this list to a cached layout, so a reopened dialog gets
    // new wrappers without another search.
    if (!mChildSettings)
        mChildSettings = GetComponentsInChildren<DlgChildSetting>(true, false);
    for (const Ref<DlgChildSetting>& setting : std::vector(*mChildSettings))
        if (auto dlg = engine::Cast<ZoDlgChild>(ZoDlgInternalTools::CreateControlObject(this, setting, IsFromLua())))
            mDlgs.push_back(std::move(dlg));
}

void ZoDlgPanel::Reset()
{
    HOOK_OVER_VOID(ZoDlgChild::Reset(), this);
    mShowState = UIShowState::None;
    mWaitToClose = mIsOnFocus = false;
    mCurHideTime = 0;
    // With this set, the next OnShow does not call ForceChangeLayer, which TryOnPreInit has done
    // for a first show.
    mIsFirstShow = true;
    ZoDlgChild::Reset();
}

void ZoDlgPanel::OnPostCreateInternal()
{
    HOOK_OVER_VOID(ZoDlgChild::OnPostCreateInternal(), this);
    ZoDlgChild::OnPostCreateInternal();
    LoadTextures();
}

// Textures

void ZoDlgPanel::LoadTextures()
{
    HOOK_VOID(this);
    const auto entries = mSetting() ? mSetting()->loadTextures : std::vector<DlgPanelSetting::LoadTextures>();
    // The full count is set before any load, so an early finish cannot reach zero too soon. With
    // one skipped, one synchronous and one asynchronous entry it goes 3, 2, 1, and the last
    // callback brings it to 0. Without entries OnTexturesLoaded is not called.
    mToLoadTexturesCount = static_cast<int>(entries.size());
    for (const DlgPanelSetting::LoadTextures& entry : entries)
    {
        if (!entry.texture || entry.texturePath.empty())
        {
            OnEachTextureLoaded(nullptr);
            continue;
        }
        // The local reference keeps the wrapper alive if the dialog is released during the load,
        // which empties mLoadTextures.
        const Ref<ZoDlgTexture> texture =
            mLoadTextures.emplace_back(MakeWrapper<ZoDlgTexture>(this, entry.texture.Get()));
        if (entry.synchronous)
        {
            texture->LoadTextureSync(entry.texturePath, true);
            OnEachTextureLoaded(texture);
        }
        else
            texture->LoadTexture(entry.texturePath, {this, &ZoDlgPanel::OnEachTextureLoaded});
    }
}

void ZoDlgPanel::OnEachTextureLoaded(ZoDlgTexture* texture)
{
    HOOK_VOID(this, texture);
    if (auto* const autoRelease = texture ? texture->GetComponent<UITextureAutoRelease>() : nullptr)
        autoRelease->loaded = 0; // the layout's picture may stand in for one that a script loads
    if (--mToLoadTexturesCount == 0)
        OnTexturesLoaded();
}

void ZoDlgPanel::OnTexturesLoaded()
{
    HOOK_VOID(this);
    Tell(&ZoDlgLuaTable::OnTexturesLoaded);
}

// Widgets of their own layouts

Ref<ZoDlgObject> ZoDlgPanel::CreateWidget(const Type& settingType, const std::string& name)
{
    HOOK(this, settingType, name);
    const std::string path = ContentLayout::WIDGET_PATH_ROOT + name + ContentLayout::PrefabExt;
    AssetHold hold;
    const Ref<Node> layout = ZoUITools::GetPrefab(hold, path);
    if (!layout)
    {
        ZoLogMan::LogError({"cannot find ui path : ", path});
        return nullptr;
    }
    const Ref<Node> widget = mStellet ? ZoDraxTools::CreateChild(mStellet, layout, true) : nullptr;
    if (!widget)
        return nullptr;
    // The hold is stored only once the widget's node exists. The same name may be used several
    // times, and each widget adds an entry of its own.
    mWidgetLayouts.emplace(name, std::move(hold));
    return ZoDlgInternalTools::CreateControlObject(this, dynamic_cast<DlgObjectSetting*>(widget->Get(settingType)),
                                                   false);
}

void ZoDlgPanel::ReleaseWidget(const std::string& name)
{
    HOOK_VOID(this, name);
    // Erasing by iterator gives up one entry; erasing by name would drop the holds of all widgets
    // made from that layout. An unknown name does nothing.
    if (const auto found = mWidgetLayouts.find(name); found != mWidgetLayouts.end())
        mWidgetLayouts.erase(found);
}
