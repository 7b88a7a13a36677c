/*
 * Decides whether a dialog may be shown beside those on the screen, hides the ones it excludes and
 * brings them back later. CanShow is asked before a show and names the blocker, Reject runs after
 * it, and Recover queues a dialog that has gone. The queue is worked off in LateUpdate. Hidden
 * dialogs wait in mToRecoverDlgInfos, whose entries are shared pointers, so that a recovery under
 * way sees changes made by scripts that it sets off.
 */
#include "ui/dialog/rules/uirejectman.h"

#include "engine/services/text.h"
#include "ui/dialog/uimanager.h"

using engine::Ref;

namespace
{

/// A line of the log. A format that cannot be filled stands as it is.
std::string Trace(const std::string& format, std::initializer_list<engine::FormatArgument> arguments)
try
{
    return engine::Format(format, arguments);
}
catch (const std::exception&)
{
    return format;
}

std::string NameOrNone(const ZoDlgChild* dlg)
{
    return dlg ? dlg->name() : "";
}

bool IsListed(const UIRejectConf::Names& list, const std::string& name)
{
    return std::ranges::find(list, name) != list.end();
}

} // namespace

void UIRejectMan::InitData(UIRejectConf* rejectConf)
{
    HOOK_VOID(this, rejectConf);
    // May be null. Then CanShow lets every existing dialog through, and rejecting and recovering
    // do nothing.
    mRejectConf = rejectConf;
    msDebug = rejectConf && rejectConf->ShowDebug;
}

bool UIRejectMan::CanShowBackgroundUI(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    return mRejectConf && mRejectConf->CanShowBackgroundUI(dlgName);
}

bool UIRejectMan::CanDisableGameCam(const std::string& dlgName) const
{
    HOOK(this, dlgName);
    return mRejectConf && mRejectConf->CanDisableGameCam(dlgName);
}

// Names

std::string UIRejectMan::GetRejectDlgName(const ZoDlgChild* dlgBase)
{
    HOOK(dlgBase);
    // An empty name tells the callers that no rule applies to this dialog.
    if (!dlgBase || !dlgBase->ParentPanel())
        return "";
    // A sub-dialog Tips of the panel Shop becomes "Shop/Tips", the form in which the rules name
    // it.
    return dlgBase->IsPanel() ? dlgBase->name() : dlgBase->ParentPanel()->name() + DLG_SEPARATOR + dlgBase->name();
}

UIRejectMan::ParseDlgResult UIRejectMan::ParseDlgName(const std::string& dlgName)
{
    HOOK(dlgName);
    // "Shop" names a panel, so both name fields hold it apart from the empty child name.
    // "Shop/Bag/Tips" gives the panel Shop and the child Tips, and what lies between is left out.
    const std::size_t first = dlgName.find(DLG_SEPARATOR);
    if (first == std::string::npos)
        return {dlgName, dlgName, "", true};
    return {dlgName, dlgName.substr(0, first), dlgName.substr(dlgName.rfind(DLG_SEPARATOR) + 1), false};
}

/// Sub-dialogs don't hear that their panel is hidden. Then they keep nobody away but each other, or those that exclude
/// each other would all be there when it comes back.
ZoDlgChild* UIRejectMan::GetShowDlg(const std::string& dlgName, const ZoDlgChild& asker) const
{
    HOOK(this, dlgName);
    const ParseDlgResult name = ParseDlgName(dlgName);
    ZoDlgPanel* const own = asker.IsPanel() ? nullptr : asker.ParentPanel(); // gone when a script has closed it
    const bool isNeighbour = own && !name.isPanel && own->name() == name.panelName;
    // A sub-dialog that asks about its own panel gets that very panel, even while it is hidden.
    // Any other panel must be on the screen to count.
    ZoDlgPanel* const panel = isNeighbour ? own : mManager.GetDlgPanel(name.panelName);
    if (!panel || panel->IsNull() || !(isNeighbour || panel->IsShow()))
        return nullptr;
    if (name.isPanel)
        return panel;
    for (const Ref<ZoDlgChild>& child : panel->GetDialogs())
        if (child->IsShow() && child->name() == name.baseDlgName)
            return child;
    return nullptr;
}

bool UIRejectMan::IsShow(const std::string& dlgName, const ZoDlgChild& asker) const
{
    HOOK(this, dlgName);
    return GetShowDlg(dlgName, asker);
}

// Before a show

bool UIRejectMan::CanShow(bool isRecover, ZoDlgChild* dlgBase, Blocking& rejectInfo)
{
    HOOK(this, isRecover, dlgBase, rejectInfo);
    // Cleared first, so that the caller never takes a blocker from an earlier call for this one's.
    rejectInfo.reset();
    const std::string name = GetRejectDlgName(dlgBase);
    // Without rules or a name, any dialog that exists may show.
    if (!mRejectConf || name.empty())
        return dlgBase;
    ZoDlgChild& dlg = *dlgBase;
    // Only an opening may push its way in. A dialog that is being brought back must pass the tests
    // below, even if it is a full-screen one.
    if (!isRecover && IsActivedOpenCanShow(dlg, name))
        return true;
    if (const Ref<ZoDlgPanel> fullScreen = CheckShownExceptRejectPanels(dlg, name))
    {
        // A sub-dialog is looked up by its panel's name here. at() finds its key, because only
        // panels listed in ExceptRejectDic are returned above.
        if (!IsListed(mRejectConf->ExceptRejectDic.at(fullScreen->name()), dlg.ParentPanel()->name()))
        {
            rejectInfo = GetExceptRejectInfo(*fullScreen, dlg);
            return false;
        }
        // An excepted panel is let in without a look at the pairwise rules, but an excepted
        // sub-dialog must still pass them.
        if (dlg.IsPanel())
            return true;
    }
    if (!HandleRejectCanShow(dlg, name, rejectInfo))
        return false;
    // The panel may come back with children that have come to exclude each other or something on
    // the screen, so each shown child is tested as well.
    if (dlg.IsPanel())
        IsRecoverOpenChildCanShow(*dlg.ParentPanel());
    return true;
}

/// Whether the dialog is a full-screen one that pushes its way in.
bool UIRejectMan::IsActivedOpenCanShow(const ZoDlgChild& dlg, const std::string& name)
{
    HOOK(this, dlg, name);
    // The panel's name decides, so sub-dialogs of a full-screen panel push their way in too.
    const std::string panelName = dlg.ParentPanel()->name();
    if (!mRejectConf->ExceptRejectDic.contains(panelName) || mRejectConf->NotShowIfOccupied(panelName))
        return false;
    // A dialog that opens by itself need not wait any longer.
    if (const Entry dropped = RemoveFromToRecoverDlgs(dlg))
    {
        if (msDebug && dropped->fromDlg)
            ZoLogMan::LogError(Trace(mRejectConf->DebugRemoveRecoverMsg, {name, dropped->fromDlg->name()}));
        // A recovery under way may still hold this entry in its own copy of the list. With the
        // references cleared, it finds no dialog there and neither shows nor closes one.
        dropped->rejectedDlg = dropped->fromDlg = nullptr;
    }
    return true;
}

Ref<ZoDlgPanel> UIRejectMan::CheckShownExceptRejectPanels(const ZoDlgChild& dlg, const std::string& name) const
{
    HOOK(this, dlg, name);
    // The dialog's own panel and any panel of the same name do not stand in its way.
    for (const Ref<ZoDlgPanel>& shown : mManager.GetAllShownPanels())
        if (shown != dlg.ParentPanel() && shown->name() != name && mRejectConf->ExceptRejectDic.contains(shown->name()))
            return shown;
    return nullptr;
}

bool UIRejectMan::HandleRejectCanShow(ZoDlgChild& dlg, const std::string& name, Blocking& rejectInfo) const
{
    HOOK(this, dlg, name, rejectInfo);
    if (const auto rejecters = mRejectConf->RejectReverseDic.find(name);
        rejecters != mRejectConf->RejectReverseDic.end())
        for (const std::string& rejecter : rejecters->second)
            if (IsShow(rejecter, dlg))
            {
                // The first rejecter on the screen settles it. The answer is no even if the rule
                // lookup yields nothing to record.
                rejectInfo = GetRejectInfo(rejecter, dlg);
                return false;
            }
    return true;
}

void UIRejectMan::IsRecoverOpenChildCanShow(const ZoDlgPanel& panel)
{
    HOOK_VOID(this, panel);
    // Walks a list of its own, since rejecting a child may change the panel's. The children are no
    // panels, so CanShow does not come back here.
    for (const Ref<ZoDlgChild>& child : ZoDlgPanel::Dialogs(panel.GetDialogs()))
        if (Blocking blocking; child->IsShow() && !CanShow(false, child, blocking)) // else it waits already, or is off
        {
            child->Reject();
            AddRejectInfo(blocking);
        }
}

// What waits

UIRejectInfo UIRejectMan::GetExceptRejectInfo(ZoDlgChild& fromDlg, ZoDlgChild& dlg) const
{
    HOOK(this, fromDlg, dlg);
    const std::string name = GetRejectDlgName(&dlg);
    // The dialog comes back if the full-screen one has no flag, if its flag says so, or if the
    // dialog is in MustRecoverDlgs. With the flag false and no such listing, it is closed instead.
    const auto recoversAll = mRejectConf->ExceptRecoverDic.find(fromDlg.name());
    const bool needRecover = recoversAll == mRejectConf->ExceptRecoverDic.end() || recoversAll->second ||
                             IsListed(mRejectConf->MustRecoverDlgs, name);
    return {name, needRecover, &dlg, &fromDlg};
}

UIRejectMan::Blocking UIRejectMan::GetRejectInfo(const std::string& fromName, ZoDlgChild& dlg) const
{
    HOOK(this, fromName, dlg);
    // Takes the first rule whose rejected name contains the dialog's own short name, as
    // "Shop/Tips" contains Tips. Without a match there is nothing to record.
    if (const auto list = mRejectConf->RejectDic.find(fromName); list != mRejectConf->RejectDic.end())
        for (const UIRejectConf::Rejected& rule : list->second)
            if (rule.rejectedDlgName.find(dlg.name()) != std::string::npos)
                return UIRejectInfo{rule.rejectedDlgName, rule.needRecover, &dlg, GetShowDlg(fromName, dlg)};
    return std::nullopt;
}

void UIRejectMan::AddRejectInfo(const Blocking& rejectInfo)
{
    HOOK_VOID(this, rejectInfo);
    // CanShow may refuse without naming a blocker, and then there is nothing to wait for.
    if (!rejectInfo || !rejectInfo->rejectedDlg)
        return;
    if (msDebug && mRejectConf)
        ZoLogMan::LogError(
            Trace(mRejectConf->DebugMsgAddReject,
                  {NameOrNone(rejectInfo->fromDlg), rejectInfo->rejectedDlgName, rejectInfo->needRecover}));
    auto place =
        std::ranges::find_if(mToRecoverDlgInfos, [&](const Entry& entry) { return entry->IsFor(*rejectInfo); });
    // A new entry goes to the front, so dialogs hidden in the order 30, 20, 10 of depth wait as
    // 10, 20, 30. A known one is overwritten in place, and resetting toDelete keeps it waiting
    // when its dialog is hidden again in the middle of a recovery.
    if (place == mToRecoverDlgInfos.end())
        place = mToRecoverDlgInfos.insert(mToRecoverDlgInfos.begin(), std::make_shared<UIRejectInfo>());
    **place = *rejectInfo;
    (*place)->toDelete = false;
}

UIRejectMan::Entry UIRejectMan::RemoveFromToRecoverDlgs(const ZoDlgChild& dlg)
{
    const auto place =
        std::ranges::find(mToRecoverDlgInfos, &dlg, [](const Entry& entry) { return entry->rejectedDlg.Get(); });
    if (place == mToRecoverDlgInfos.end())
        return nullptr;
    // The copy keeps the entry alive after the erase, for the caller still reads and clears it.
    const Entry entry = *place;
    mToRecoverDlgInfos.erase(place);
    return entry;
}

// After a show

void UIRejectMan::Reject(ZoDlgChild* dlgBase)
{
    HOOK_VOID(this, dlgBase);
    const Ref<UIRejectConf> rules = mRejectConf; // a script may have them loaded anew
    const std::string name = GetRejectDlgName(dlgBase);
    if (!rules || name.empty())
        return;
    if (msDebug)
        ZoLogMan::LogWarning(Trace(rules->DebugRejectBeginMsg, {name}));
    // A dialog can have both kinds of rules, and then both are carried out.
    if (const auto exceptions = rules->ExceptRejectDic.find(name); exceptions != rules->ExceptRejectDic.end())
        HandleExceptRejectDic(*dlgBase, exceptions->second);
    if (const auto list = rules->RejectDic.find(name); list != rules->RejectDic.end())
        HandleRejectDic(*dlgBase, list->second);
}

void UIRejectMan::HandleExceptRejectDic(ZoDlgChild& dlg, const Names& exceptions)
{
    HOOK_VOID(this, dlg, exceptions);
    // The second pass works on a fresh list of shown panels, and is left out if the first has
    // already led to the dialog being hidden.
    HideOthers(dlg, exceptions);
    if (dlg.IsShow()) // scripts have heard of it, and may have opened others
        HideOthers(dlg, exceptions);
}

void UIRejectMan::HideOthers(ZoDlgChild& dlg, const Names& exceptions)
{
    UIManager::Panels fromTop = mManager.GetAllShownPanels(); // since the last to go is the first to come back
    std::ranges::stable_sort(fromTop, std::greater(), &ZoDlgPanel::UIPanelDepth);
    ZoDlgPanel::Dialogs panels, children;
    for (const Ref<ZoDlgPanel>& shown : fromTop)
    {
        // Spared are the dialog itself, panels that don't allow rejection and those excepted by
        // their full name.
        if (shown.Get() == &dlg || !shown->AllowUIReject() || IsListed(exceptions, shown->name()))
            continue;
        std::vector<const ZoDlgChild*> kept; // null for one that is excepted and does not show
        for (const std::string& exception : exceptions)
            if (exception.starts_with(shown->name() + DLG_SEPARATOR))
                kept.push_back(GetShowDlg(exception, dlg));
        // With the exception "Shop/Tips" and Tips on the screen, Shop stays and its other shown
        // children are hidden. If Tips does not show, Shop is left as it is. Without any exception
        // for a child, the whole panel goes.
        if (kept.empty())
            panels.emplace_back(shown);
        else if (std::ranges::any_of(kept, std::identity()))
            std::ranges::copy_if(shown->GetShownDialogs(), std::back_inserter(children),
                                 [&](const Ref<ZoDlgChild>& child) { return !std::ranges::count(kept, child.Get()); });
    }
    // Everything is collected before the first Reject, whose scripts may open and close panels.
    // Whole panels go before single children.
    panels.insert(panels.end(), children.begin(), children.end());
    for (const Ref<ZoDlgChild>& other : panels)
        if (!other->IsClosed() || other->IsShow()) // else the script of an earlier one has closed it
        {
            // Recorded before Reject, so that whatever this sets off already finds the entry.
            AddRejectInfo(GetExceptRejectInfo(dlg, *other));
            other->Reject();
        }
}

void UIRejectMan::HandleRejectDic(ZoDlgChild& dlg, const std::vector<UIRejectConf::Rejected>& list)
{
    HOOK_VOID(this, dlg, list);
    // Each name is looked up when its turn comes, so a dialog that an earlier rejection has taken
    // away is skipped.
    for (const UIRejectConf::Rejected& rule : list)
        if (const Ref<ZoDlgChild> other = GetShowDlg(rule.rejectedDlgName, dlg))
        {
            other->Reject();
            AddRejectInfo(UIRejectInfo{rule.rejectedDlgName, rule.needRecover, other, &dlg});
        }
}

// After a hide

void UIRejectMan::Recover(ZoDlgChild* dlgBase)
{
    HOOK_VOID(this, dlgBase);
    // Only queued here. The waiting dialogs are tried in LateUpdate, not in the middle of the
    // hide.
    if (dlgBase)
        mToRecoverDialogs.emplace_back(dlgBase);
}

void UIRejectMan::LateUpdate()
{
    HOOK_VOID(this);
    // The flag keeps a call that comes from within a recovery from starting a second one over the
    // same queue.
    if (!mToRecoverDialogs.empty() && !mIsRecovering)
        RecoverDialogs();
}

void UIRejectMan::RecoverDialogs()
{
    HOOK_VOID(this);
    mIsRecovering = true;
    // Goes by index and reads the size anew, because bringing a dialog back can queue others. They
    // are handled in the same run, where iterators would break as the vector grows.
    for (std::size_t i = 0; i < mToRecoverDialogs.size(); ++i)
        try
        {
            // A reference of its own holds the dialog, as the queue may be moved in memory
            // meanwhile. An exception ends the work for this dialog alone.
            RealRecover(*Ref(mToRecoverDialogs[i]));
        }
        catch (const std::exception& exception)
        {
            ZoLogMan::LogException(exception);
        }
    mToRecoverDialogs.clear();
    // Remembered for one run only, so a dialog comes back at most once in it but may do so again
    // in the next.
    mRecovered.clear();
    mIsRecovering = false;
}

void UIRejectMan::RealRecover(ZoDlgChild& gone)
{
    HOOK_VOID(this, gone);
    const Ref<UIRejectConf> rules = mRejectConf;
    const std::string name = GetRejectDlgName(&gone);
    if (!rules || name.empty())
        return;
    if (msDebug)
        ZoLogMan::LogWarning(Trace(rules->DebugRecoverBeginMsg, {name}));
    // A copy, as scripts may add and remove entries during the loops. Its pointers lead to the
    // same entries, so marks set on them count for the real list.
    const std::vector<Entry> waiting = mToRecoverDlgInfos;
    if (gone.IsPanel())
    {
        // The sub-dialogs go with their panel, so what they kept away is tried first.
        for (const Ref<ZoDlgChild>& child : ZoDlgPanel::Dialogs(gone.ParentPanel()->GetDialogs()))
            RealRecover(*child);
        // When a full-screen dialog goes, all that wait are tried, not just those it hid.
        // CanRecover holds back those that something else still blocks.
        if (rules->ExceptRejectDic.contains(name))
            for (const Entry& entry : waiting)
                LetGo(gone, *entry);
    }
    // Otherwise only dialogs named in its own rules are tried. If Shop rejects Bag and goes, the
    // entry for Bag is looked at and others are not.
    if (const auto list = rules->RejectDic.find(name); list != rules->RejectDic.end())
        for (const Entry& entry : waiting)
            if (std::ranges::count(list->second, entry->rejectedDlgName, &UIRejectConf::Rejected::rejectedDlgName))
                LetGo(gone, *entry);
    // Erased only now, and not where toDelete was reset by a new rejection.
    std::erase_if(mToRecoverDlgInfos, [](const Entry& entry) { return entry->toDelete; });
}

/// Brings the entry's dialog back or closes it. The entry stays when it is recorded again meanwhile.
void UIRejectMan::LetGo(ZoDlgChild& gone, UIRejectInfo& entry)
{
    // Holds the dialog, since scripts may rewrite or clear the entry during the calls below.
    const Ref<ZoDlgChild> dlg = entry.rejectedDlg;
    if (entry.toDelete)
        return;
    if (!entry.needRecover)
    {
        // Set before the call, as in the other branch, so that a rejection recorded during it can
        // take the mark back.
        entry.toDelete = true;
        if (dlg && !dlg->IsShow()) // else it was opened again when its way was free
            dlg->Close();
    }
    else if (!std::ranges::count(mRecovered, dlg) && CanRecover(gone, entry)) // rules in a ring would go round for ever
    {
        entry.toDelete = true;
        RecoverDlg(gone, entry);
    }
}

bool UIRejectMan::CanRecover(const ZoDlgChild& gone, UIRejectInfo& entry)
{
    HOOK(this, gone, entry);
    const Ref<ZoDlgChild> dlg = entry.rejectedDlg;
    // An entry whose dialog is missing or closed counts as recoverable. It is thereby finished,
    // and RecoverDlg shows nothing for it.
    const bool isThere = dlg && !dlg->IsClosed();
    // A dialog's own going must not bring it back.
    if (isThere && dlg.Get() == &gone)
        return false;
    Blocking blocking;
    if (!isThere || CanShow(true, dlg, blocking))
    {
        if (msDebug)
            ZoLogMan::LogError(
                Trace(isThere ? mRejectConf->DebugMsgSucceedToRecover : mRejectConf->DebugMsgForceRecover,
                      {gone.name(), entry.rejectedDlgName}));
        return true;
    }
    // Refused without a known blocker, the entry waits on unchanged.
    if (!blocking)
        return false;
    // The entry now waits for the dialog that blocks it at present, under that one's rule. If A
    // has gone but B still blocks with needRecover false, the dialog is closed when B goes, unless
    // its panel is in MustRecoverDlgs.
    entry.fromDlg = blocking->fromDlg;
    entry.needRecover = blocking->needRecover || IsListed(mRejectConf->MustRecoverDlgs, NameOrNone(dlg->ParentPanel()));
    if (msDebug)
        ZoLogMan::LogError(Trace(mRejectConf->DebugMsgCannotRecover,
                                 {gone.name(), entry.rejectedDlgName, NameOrNone(entry.fromDlg), entry.needRecover}));
    return false;
}

void UIRejectMan::RecoverDlg(const ZoDlgChild& gone, const UIRejectInfo& entry)
{
    HOOK_VOID(this, gone, entry);
    const Ref<ZoDlgChild> dlg = entry.rejectedDlg;
    if (!dlg)
        return;
    // A dialog that was closed or hidden on purpose stays away. Its entry is marked already and is
    // dropped.
    if (dlg->IsClosed() || dlg->IsActiveHide())
    {
        if (msDebug)
            ZoLogMan::LogWarning(
                Trace(dlg->IsClosed() ? mRejectConf->DebugRecoverCloseDlgMsg : mRejectConf->DebugRecoverHideDlgMsg,
                      {entry.rejectedDlgName}));
    }
    else if (entry.needRecover)
    {
        // Noted before the call, so that what it sets off cannot bring the same dialog back again
        // in this run.
        mRecovered.push_back(dlg);
        dlg->Recover();
    }
    else
    {
        // LetGo comes here only after seeing needRecover set, so this is reached only if the entry
        // has changed since.
        dlg->Close();
        ZoLogMan::LogError({"RecoverDlg error ! fromDlg == ", gone.name(), ", toRecoverDlg == ", entry.rejectedDlgName,
                            ", needRecover == False"});
    }
}
