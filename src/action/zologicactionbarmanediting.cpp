/*
 * Serves the action editor: it searches, edits and tries out the actions of the model. A search
 * runs in two stages: SetSearchText keeps the text as typed, and DoSearch makes it the filter that
 * GetActionNameListByFilter applies. That listing also fills searchIndexToRealIndex, through which
 * a row of the filtered list is turned back into a place in ActionList. The map holds plain
 * positions, so list again after sorting, adding or removing. Edits go to ActionManData and do
 * nothing without it; trying out goes through the ordinary requests of the player, and only in the
 * editor.
 */
#include "action/zologicactionbarman.h"

#include "action/data/zoactionmandata.h"
#include "action/zologicactionbar.h"
#include "engine/services/text.h"
#include "entity/zoactorentity.h"
#include "entity/zodraxhelperutil.h"
#include "frame/zoengineroot.h"
#include "frame/zoengineutil.h"
#include "model/zoentitymodel.h"
#include "script/hook.h"

// Searching

void ZoLogicActionBarMan::SetSearchText(const std::string& text)
{
    HOOK_VOID(this, text);
    mCurSearchText = text;
}

std::string ZoLogicActionBarMan::GetSearchText() const
{
    HOOK(this);
    return mCurSearchText;
}

void ZoLogicActionBarMan::DoSearch()
{
    HOOK_VOID(this);
    mSearchText = mCurSearchText;
}

std::vector<std::string> ZoLogicActionBarMan::GetActionNameListByFilter()
{
    HOOK(this);
    std::vector<std::string> names;
    if (!ActionManData)
        return names;
    searchIndexToRealIndex.clear();
    // An empty filter matches every action, since an empty string is found in any name. With
    // actions Idle, Run and RunFast, the filter " run " becomes "run", lists Run and RunFast, and
    // maps rows 0 and 1 to 1 and 2.
    const std::string wanted = engine::ToLower(engine::Trim(mSearchText));
    for (std::int32_t index = 0; const auto& action : ActionManData->ActionList)
    {
        if (engine::ToLower(action->ActName()).find(wanted) != std::string::npos)
        {
            names.push_back(action->ActName());
            searchIndexToRealIndex.push_back(index);
        }
        ++index;
    }
    return names;
}

std::int32_t ZoLogicActionBarMan::GetSearchIndexToRealIndex(std::int32_t index)
{
    HOOK(this, index);
    if (searchIndexToRealIndex.empty())
        GetActionNameListByFilter();
    // A negative index turns into a huge unsigned one, so the single comparison below rejects both
    // ends: -1 gives -1.
    const auto place = static_cast<std::size_t>(index);
    return place < searchIndexToRealIndex.size() ? searchIndexToRealIndex[place] : -1;
}

// The model's actions

ZoLogicActionBar& ZoLogicActionBarMan::NewEditorBar(const ZoActionParam& param)
{
    const Bar bar = ZoDraxHelperUtil::GetActionBarClass();
    bar->SetParam(param, Parent);
    // mEditorBars shares ownership of the bar, so the reference outlives the local one. Growth of
    // the vector moves the refs, not the bars.
    return *mEditorBars.emplace_back(bar);
}

void ZoLogicActionBarMan::SetUniName(ZoEntityActionData* action, std::string name)
{
    HOOK_VOID(this, action, name);
    if (!ActionManData || !action)
        return;
    // The action itself is left out of the comparison, so it may keep its own name. The suffix is
    // added until the name is free: if both Run and Run(重复) are taken, it becomes Run(重复)(重复).
    while (std::ranges::any_of(ActionManData->ActionList,
                               [&](const auto& other) { return other != action && other->ActName() == name; }))
        name += "(重复)";
    action->ActName(name);
}

void ZoLogicActionBarMan::SetActionData(ZoEntityActionData* action)
{
    HOOK_VOID(this, action);
    if (!ActionManData || !action)
        return;
    ZoEntityActionData* const same = ActionManData->GetActionByName(action->ActName());
    (same ? same : ActionManData->AddAction(action->ActionBar()))->CloneData(action);
}

ZoEntityActionData* ZoLogicActionBarMan::CloneData(std::int32_t index)
{
    HOOK(this, index);
    return ActionManData ? ActionManData->CloneData(index) : nullptr;
}

ZoEntityActionData* ZoLogicActionBarMan::AddAction(const ZoActionParam& param, bool withAnimation)
{
    HOOK(this, param, withAnimation);
    if (!ActionManData)
        return nullptr;
    ZoLogicActionBar& bar = NewEditorBar(param);
    // The bar must exist first: the new action is made from it and then handed back to it as its
    // data.
    bar.SetActionData(ActionManData->AddAction(&bar), true);
    return withAnimation ? bar.AddAction(nullptr) : bar.ActionData();
}

std::int32_t ZoLogicActionBarMan::RemoveAction(std::int32_t index)
{
    HOOK(this, index);
    return ActionManData ? ActionManData->RemoveAction(index) : -1;
}

void ZoLogicActionBarMan::Sort(bool increasing)
{
    HOOK_VOID(this, increasing);
    const auto compare = increasing ? ZoActionManData::IncSortAction : ZoActionManData::DecSortAction;
    // The comparison is three-way; testing for below 0 gives the strict order that the algorithm
    // needs, and equal actions keep their places.
    if (ActionManData)
        std::ranges::stable_sort(ActionManData->ActionList,
                                 [&](const auto& left, const auto& right) { return compare(left, right) < 0; });
}

// Trying one out

ZoLogicActionBar* ZoLogicActionBarMan::PlayActionForEditor(const std::string& name, ZoActorEntity* target)
{
    HOOK(this, name, target);
    if (!ZoEngineRoot::IsEditor())
        return nullptr;
    if (!target || name.empty())
    {
        ZoLogMan::LogError({"PlayActionInEditor error : null == target or actionname: ", name});
        return nullptr;
    }
    ZoActionParam param(name);
    param.actNameHashCode = ZoEngineUtil::GetStringHashCode(name);
    param.targetentityid = target->GUID();
    param.restart = param.shakecamera = true;
    PlayAction(param);
    // The answer comes from what is playing now, not from the result of the request, so it is null
    // if the action did not start.
    return GetAction(param.actNameHashCode);
}

void ZoLogicActionBarMan::QueueActionForEditor(std::int32_t index, ZoActorEntity* target)
{
    HOOK_VOID(this, index, target);
    const ZoEntityActionData* const action = GetActionInListByIndex(index);
    if (!ZoEngineRoot::IsEditor() || !action)
        return;
    ZoActionParam param(action->ActName());
    param.actNameHashCode = action->ActionNameHashCode();
    // Unlike in PlayActionForEditor the target is optional; 0 stands for none.
    param.targetentityid = target ? target->GUID() : 0;
    QueueAction(std::move(param));
}

void ZoLogicActionBarMan::StopActionForEditor(std::int32_t index)
{
    HOOK_VOID(this, index);
    if (const ZoEntityActionData* action = GetActionInListByIndex(index); action && ZoEngineRoot::IsEditor())
        StopChannelAction(action->ActionLayer());
}
