/*
 * Opens, finds, closes and caches dialogs by name. Two registers carry the state: the open
 * dialogs, and the closed ones kept for another opening. OpenDialog returns an open dialog, else
 * revives a cached one, else creates one, unless a further instance is asked for. AddDialogData
 * enters a name among the open ones; RemoveDialogData takes it out again, into the cache if the
 * dialog uses it, and both tell Lua. LateUpdate releases the cached dialogs whose time is up.
 */
#include "ui/dialog/uimanager.h"

#include "engine/core/time.h"
#include "engine/services/text.h"
#include "foundation/config/zoxmlconfigman.h"
#include "frame/retire.h"
#include "platform/zoplatformutil.h"
#include "script/state.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/effects/uieffectmanager.h"
#include "ui/dialog/labels/dlglocalizeman.h"
#include "ui/dialog/rules/uirejectman.h"
#include "ui/dialog/shared/uiatlasman.h"
#include "ui/dialog/shared/uisoundman.h"
#include "ui/toolkit/uishaderfinder.h"

using engine::Ref;

ZoDlgPanel* UIManager::Register::Find(const std::string& name) const
{
    const auto found = panels.find(name);
    return found == panels.end() ? nullptr : found->second.Get();
}

void UIManager::Register::Put(const std::string& name, ZoDlgPanel* panel)
{
    // A new panel under a known name takes over that name's position; only a new name goes to the
    // end. So the keys hold no duplicates.
    if (panels.insert_or_assign(name, panel).second)
        keys.push_back(name);
}

Ref<ZoDlgPanel> UIManager::Register::Take(const std::string& name)
{
    auto entry = panels.extract(name);
    if (!entry)
        return nullptr;
    // This compares with the extracted entry's own key, not with the argument, which may be an
    // element of the very list that is being shifted here. ReleaseCached passes such a one.
    std::erase(keys, entry.key());
    return std::move(entry.mapped());
}

UIManager::Panels UIManager::Register::All() const
{
    return Those([](const ZoDlgPanel&) { return true; });
}

// Its life

UIManager::UIManager()
    : mUIEffectMan(std::make_unique<UIEffectManager>()), mRejectMan(std::make_unique<UIRejectMan>(*this)),
      mSoundMan(std::make_unique<UISoundMan>()), mLocalizeMan(engine::Make<DlgLocalizeMan>())
{
}

UIManager::~UIManager() = default;

UIManager& UIManager::Instance()
{
    if (!msInstance)
        msInstance = new UIManager;
    return *msInstance;
}

void UIManager::ReleaseInstance()
{
    HOOK_VOID();
    // The instance stays reachable during Release, so code that runs as the dialogs end still
    // finds this manager. Only then is the pointer cleared, and a later call of Instance makes a
    // new manager.
    if (msInstance)
        msInstance->Release();
    Retire(std::unique_ptr<UIManager>(std::exchange(msInstance, nullptr)));
}

bool UIManager::Init()
{
    HOOK(this);
    const auto rules = ZoXmlConfigMan::Instance().GetConfig<UIRejectConf>(ZoXmlConfigMan::ConfigType::UIRejectConf);
    // Without the rules nothing below is set up, neither the localization nor the orientation
    // callback.
    if (!rules)
    {
        ZoLogMan::LogError("rejectConf == null");
        return false;
    }
    mRejectMan->InitData(rules);
    mLocalizeMan->Init();
    ZoPlatformUtil::SetOnDeviceOrientationChangedCallback({this, &UIManager::OnDeviceOrientationChanged});
    return true;
}

void UIManager::SetLuaTable(script::Table table)
{
    HOOK_VOID(this, table);
    mLuaTable = std::move(table);
    // Both functions are called with this table as their first argument, so they are fetched anew
    // whenever the table changes.
    mAddDialogDataFunction = mLuaTable.GetFunction("_AddDialogData");
    mRemoveDialogDataFunction = mLuaTable.GetFunction("_RemoveDialogData");
}

void UIManager::ReleaseLua()
{
    HOOK_VOID(this);
    mLuaTable.Dispose();
    mAddDialogDataFunction.Dispose();
    mRemoveDialogDataFunction.Dispose();
}

void UIManager::Reset()
{
    HOOK_VOID(this);
    // Unlike Release, this leaves the open dialogs alone. The cached ones go before Lua is let go.
    ReleaseAllCachePanel();
    ClearEffectPool();
    ReleaseLua();
    ClearAllCache();
}

void UIManager::Release()
{
    HOOK_VOID(this);
    ReleaseLua();
    // Each register is emptied before its dialogs are destroyed. A dialog that calls
    // RemoveDialogData on the way is no longer found there and so can't slip into the cache.
    for (const Ref<ZoDlgPanel>& panel : std::exchange(mDialogs, {}).All())
        panel->DestroyStellet();
    for (const Ref<ZoDlgPanel>& panel : std::exchange(mClosedDialogs, {}).All())
        ForceReleaseCachePanel(panel);
    mUIEffectMan->Release();
    ClearAllCache();
}

void UIManager::ClearAllCache()
{
    HOOK_VOID();
    UIShaderFinder::ClearCache();
    engine::WivelMath::ClearCache();
    UIAtlasMan::Instance().ClearCache();
}

void UIManager::LateUpdate()
{
    HOOK_VOID(this);
    mRejectMan->LateUpdate();
    ZoDlgLuaTable::DisposeLuaFunctions();
    ReleaseTimeOutCacheDialog();
}

void UIManager::OnDeviceOrientationChanged()
{
    HOOK_VOID(this);
    for (const Ref<ZoDlgPanel>& panel : mDialogs.All())
        panel->EnableUIAnchors(true);
}

// Dialogs by name

Ref<ZoDlgPanel> UIManager::OpenDialog(const std::string& dlgName, bool allowMulti, bool fromLua, bool isLua3DPanel)
{
    HOOK(this, dlgName, allowMulti, fromLua, isLua3DPanel);
    if (engine::Trim(dlgName).empty())
    {
        ZoLogMan::LogError("OpenDialog Error, dlgName.Trim() is null or empty !");
        return nullptr;
    }
    const std::string name = dlgName; // a copy, since the caller's text may be a key of the lists that change below
    if (!allowMulti)
    {
        if (ZoDlgPanel* const early = ZoDlgPanel::FindInCreation(name))
            return early; // asked for by its own script
        // This ends the wait of a cached dialog before the search below, so that it isn't opened
        // again with its closing still due.
        if (const Ref<ZoDlgPanel> cached = GetClosedDialog(name); cached && cached->IsWaitingToClose())
            cached->RealClose();
    }

    Ref<ZoDlgPanel> panel = allowMulti ? nullptr : FindOpen(name);
    if (!panel)
    {
        // This is settled before the creation, which can run scripts that change the registers. A
        // further instance stays unregistered while another dialog holds the name, so a search by
        // name still finds the first. If none holds it, the new one is registered even with
        // allowMulti.
        const bool isFurtherInstance = allowMulti && (FindOpen(name) || FindRevivable(name));
        if (!allowMulti)
            panel = Revive(name);
        if (!panel)
            panel = ZoDlgPanel::CreateInstance(name, fromLua, isLua3DPanel);
        if (panel && panel->IsClosed()) // closed by its own script
            return panel;
        if (!isFurtherInstance)
            AddDialogData(name, panel);
    }
    // Creation may already have shown the dialog, or a script may have closed it while it was
    // being registered.
    if (panel && !panel->IsShow() && !panel->IsClosed())
        panel->Show();
    return panel;
}

ZoDlgPanel* UIManager::FindOpen(const std::string& name) const
{
    ZoDlgPanel* const panel = GetDlgPanel(name);
    // An entry can outlast its dialog's closing, so being registered isn't enough to count as
    // open.
    return panel && !panel->IsClosed() && !panel->IsGone() ? panel : nullptr;
}

ZoDlgPanel* UIManager::FindRevivable(const std::string& name) const
{
    ZoDlgPanel* const panel = GetClosedDialog(name);
    // A dialog in the middle of closing can't be revived; OpenDialog then creates a new one.
    return panel && !panel->IsGone() && !panel->IsClosing() ? panel : nullptr;
}

Ref<ZoDlgPanel> UIManager::Revive(const std::string& name)
{
    const Ref<ZoDlgPanel> panel = FindRevivable(name);
    if (!panel)
        return nullptr;
    DlgRoot::Instance().SetDlgDestory(panel, false);
    panel->CreateInternal(panel);
    // Its script may close the dialog again during creation, and then the ticks aren't switched
    // on.
    if (const Ref<DlgPanelSetting> setting = panel->IsClosed() ? nullptr : panel->mSetting())
        setting->SetUpdateSetting(true); // also of parts for which its script has no wrapper, or not yet
    return panel;
}

void UIManager::CloseDialog(const std::string& dlgName, bool closeImmediately)
{
    HOOK_VOID(this, dlgName, closeImmediately);
    // Closing can take the dialog out of the register, so this reference keeps it alive until the
    // call is over.
    if (const Ref<ZoDlgPanel> panel = GetDlgPanel(dlgName))
    {
        if (closeImmediately)
            panel->CloseImmediately();
        else
            panel->Close();
    }
}

void UIManager::HideDialog(const std::string& dlgName)
{
    HOOK_VOID(this, dlgName);
    if (const Ref<ZoDlgPanel> panel = GetDlgPanel(dlgName))
        panel->Hide();
}

void UIManager::CloseAllDialog()
{
    HOOK_VOID(this);
    CloseAllDialogBut({});
}

void UIManager::CloseAllDialogBut(const Names& butDialogs)
{
    HOOK_VOID(this, butDialogs);
    // The names come as a copy, so dialogs can leave the registers while the loop closes them.
    for (const std::string& name : GetAllExistDialogNames(true))
        if (!std::ranges::count(butDialogs, name))
            CloseDialog(name, true);
}

void UIManager::CloseAll()
{
    HOOK_VOID(this);
}

ZoDlgPanel* UIManager::GetDlgPanel(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    return mDialogs.Find(dlgName);
}

ZoDlgPanel* UIManager::GetDialog(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    ZoDlgPanel* const dlg = GetDlgPanel(dlgName);
    // GetDlgPanel would also return a dialog that is closed but still registered; here that gives
    // null.
    return dlg && !dlg->IsClosed() ? dlg : nullptr;
}

void UIManager::ShowDialog(const std::string& dlgName)
{
    HOOK_VOID(this, dlgName);
    if (const Ref<ZoDlgPanel> dlg = GetDialog(dlgName))
        dlg->Show();
}

ZoDlgPanel* UIManager::GetClosedDialog(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    return mClosedDialogs.Find(dlgName);
}

UIManager::Names UIManager::GetAllExistDialogNames(bool includeClosed) const
{
    HOOK(this, includeClosed);
    Names names = mDialogs.keys;
    if (includeClosed)
        names.insert(names.end(), mClosedDialogs.keys.begin(), mClosedDialogs.keys.end());
    return names;
}

UIManager::Panels UIManager::GetAllShownPanels() const
{
    HOOK(this);
    return mDialogs.Those([](const ZoDlgPanel& panel) { return panel.IsShow(); });
}

// The registry

void UIManager::AddDialogData(const std::string& dlgName, ZoDlgPanel* dlgPanel)
{
    HOOK_VOID(this, dlgName, dlgPanel);
    // A name stands in at most one register, so it leaves the cache before it is entered as open.
    // If the cached panel is the one now opening, it has been revived and must live on. Another
    // one has been replaced and is released, once the new one is in place.
    const Ref<ZoDlgPanel> cached = mClosedDialogs.Take(dlgName);
    mDialogs.Put(dlgName, dlgPanel);
    if (cached.Get() != dlgPanel)
        ForceReleaseCachePanel(cached);
    LuaAddDialogData(dlgName, dlgPanel);
}

void UIManager::RemoveDialogData(const std::string& dlgName, ZoDlgPanel* dlgPanel)
{
    HOOK_VOID(this, dlgName, dlgPanel);
    // Only the registered panel can remove its name. A further instance that closes leaves the
    // entry of the first one untouched.
    if (!dlgPanel || mDialogs.Find(dlgName) != dlgPanel)
        return;
    const Ref<ZoDlgPanel> panel = mDialogs.Take(dlgName);
    if (panel->IsPanelUseCache())
    {
        // The time in the cache counts from this moment.
        panel->LastCacheTimeStamp = static_cast<float>(engine::Time::Real());
        mClosedDialogs.Put(dlgName, panel);
    }
    // Lua hears of it last, so its function already finds the registers changed.
    LuaRemoveDialogData(dlgName);
}

void UIManager::LuaAddDialogData(const std::string& dlgName, ZoDlgPanel* dlgPanel)
{
    HOOK_VOID(this, dlgName, dlgPanel);
    mAddDialogDataFunction.TryCall(mLuaTable, dlgName, dlgPanel);
}

void UIManager::LuaRemoveDialogData(const std::string& dlgName)
{
    HOOK_VOID(this, dlgName);
    mRemoveDialogDataFunction.TryCall(mLuaTable, dlgName);
}

// The cache

bool UIManager::IsPanelCacheEnable() const
{
    HOOK(this);
    return mIsPanelCacheEnable;
}

void UIManager::EnablePanelCache(bool isPanelCacheEnable)
{
    HOOK_VOID(this, isPanelCacheEnable);
    mIsPanelCacheEnable = isPanelCacheEnable;
}

void UIManager::SetCachePanelLifeTime(float lifeSeconds)
{
    HOOK_VOID(this, lifeSeconds);
    mCachePanelLifeTime = lifeSeconds;
}

void UIManager::ReleaseTimeOutCacheDialog()
{
    HOOK_VOID(this);
    const auto now = static_cast<float>(engine::Time::Real());
    // With a life time of 60 seconds, a dialog cached at 100 is due from 160 on. One marked to be
    // kept stays whatever its age, though ReleaseAllCachePanel takes that one too.
    ReleaseCached([&](const ZoDlgPanel& panel)
                  { return now - panel.LastCacheTimeStamp >= mCachePanelLifeTime && !panel.IsPanelNerverDestroy(); });
}

void UIManager::ReleaseAllCachePanel()
{
    HOOK_VOID(this);
    ReleaseCached([](const ZoDlgPanel&) { return true; });
}

/// Releases the cached dialogs that pass the test, the newest first. A dialog that is being revived stands in the cache
/// until its creation events are over.
template <class Test>
void UIManager::ReleaseCached(Test isDue)
{
    const Names& names = mClosedDialogs.keys;
    // Releasing can run scripts that shorten the list, so the index is cut to the present size
    // before each step: with i at 5 and three names left, index 2 comes next. The loop also ends
    // if the cache is switched off on the way.
    for (std::size_t i = names.size(); mIsPanelCacheEnable && (i = std::min(i, names.size())) > 0;)
    {
        // This refers into the key list, so it must not be used after Take has removed the name.
        const std::string& name = names[--i];
        if (const ZoDlgPanel* const panel = mClosedDialogs.Find(name); isDue(*panel) && !panel->IsInCreation())
            ForceReleaseCachePanel(mClosedDialogs.Take(name));
    }
}

void UIManager::ForceReleaseCachePanel(ZoDlgPanel* panel)
{
    HOOK_VOID(this, panel);
    const Ref<ZoDlgPanel> keep = panel;
    if (!panel)
        return;
    // A close that is still waiting is carried out first, so that it can't come due on a destroyed
    // dialog.
    if (panel->IsWaitingToClose())
        panel->RealClose();
    panel->DestroyStellet(); // from now on it keeps nothing for another opening
    // Asked only now, since the steps above can change it; a dialog in the middle of closing isn't
    // released from here.
    if (!panel->IsClosing())
        panel->Release();
}
