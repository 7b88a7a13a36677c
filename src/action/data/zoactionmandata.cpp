/*
 * Keeps the actions of one model file in a list, and loads, stores, finds, copies and orders them.
 * New actions come out of NewAction, which takes them from a pool shared by all sets and links
 * them to Parent, so InitClass has to run before actions are loaded or added if they are to know
 * their model. An action that leaves the list loses that link first, because someone else may
 * still hold it. ClearActionLst gives the actions to the pool, whereas DropActions merely lets go
 * of them.
 */
#include "action/data/zoactionmandata.h"

#include "engine/core/fields.h"
#include "engine/core/itemat.h"
#include "foundation/files/zobinaryfile.h"
#include "foundation/files/zoedittextfile.h"
#include "script/hook.h"

#include <algorithm>
#include <set>

namespace
{

/// The GB2312 codes at which the initials A to Z begin, and the one behind the last.
constexpr std::int32_t SPELL_STARTS[] = {45217, 45253, 45761, 46318, 46826, 47010, 47297, 47614, 48119,
                                         48119, 49062, 49324, 49896, 50371, 50614, 50622, 50906, 51387,
                                         51446, 52218, 52698, 52698, 52698, 52980, 53689, 54481, 55290};

/// The two-byte code of a character. It is 0 when the encoding has none, or when the machine lacks the encoding.
std::int32_t ChineseCode(char32_t character)
{
    std::string text;
    engine::AppendCharacter(text, character);
    try
    {
        // The first byte is the high one: the bytes 176 and 161 give 176 * 256 + 161 = 45217,
        // where the initial A begins. A character that needs a single byte gives 0.
        const engine::Bytes bytes = engine::Encode(text, "gbk");
        return bytes.size() < 2 ? 0 : std::to_integer<int>(bytes[0]) * 256 + std::to_integer<int>(bytes[1]);
    }
    catch (const std::invalid_argument&)
    {
        return 0;
    }
}

} // namespace

ZoActionManData::~ZoActionManData()
{
    DropActions();
}

void ZoActionManData::InitClass(ZoEntityModel* model)
{
    HOOK_VOID(this, model);
    Parent = model;
}

void ZoActionManData::ClearActionLst()
{
    HOOK_VOID(this);
    for (const auto& action : ActionList)
        action->SetModel(nullptr);
    mCachedLstActionData.Give(ActionList, &ZoEntityActionData::OnResetClass);
}

void ZoActionManData::OnResetClass()
{
    HOOK_VOID(this);
    ClearActionLst();
    Parent = nullptr;
}

engine::Ref<ZoEntityActionData> ZoActionManData::GetEntityActionData()
{
    HOOK();
    return mCachedLstActionData.Take();
}

engine::Ref<ZoEntityActionData> ZoActionManData::NewAction() const
{
    engine::Ref<ZoEntityActionData> action = GetEntityActionData();
    action->SetModel(Parent);
    return action;
}

void ZoActionManData::DropActions()
{
    // The model is a plain pointer, so an action that is still held elsewhere would otherwise go
    // on pointing to a model that may be gone.
    for (const auto& action : ActionList)
        action->SetModel(nullptr);
    ActionList.clear();
}

// Stored forms

bool ZoActionManData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    if (!file || !file->Reader())
        return false;
    DropActions();
    // A count of zero or less reads nothing. An action joins the list only after its Load has
    // succeeded, so when EndOfData is thrown on the way, the list holds the complete actions
    // before that point.
    for (std::int32_t left = file->Reader()->ReadInt32(); left > 0; --left)
        if (const auto action = NewAction(); action->Load(file, version))
            ActionList.push_back(action);
    if (file->Reader()->WasCutShort()) // in a text at the very end
        throw EndOfData();
    return true;
}

bool ZoActionManData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    // Load counts down from this number, so it must be the count of the actions that follow.
    file->Writer()->Write(static_cast<std::int32_t>(ActionList.size()));
    for (const auto& action : ActionList)
        action->Save(file);
    return true;
}

bool ZoActionManData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    if (!file || !file->Writer())
        return false;
    file->SaveValueLine("Action Count", ActionList.size());
    for (const auto& action : ActionList)
        action->SaveText(file);
    return true;
}

void ZoActionManData::Describe(engine::Fields& f)
{
    f("Actions", ActionList);
}

// Lookups

ZoEntityActionData* ZoActionManData::GetActionInListByHashCode(std::uint32_t hash) const
{
    HOOK(this, hash);
    // Different names can have the same hash, and then the earlier action is found.
    // GetActionByName compares the text itself.
    const auto found = std::ranges::find(ActionList, hash, &ZoEntityActionData::ActionNameHashCode);
    return found == ActionList.end() ? nullptr : found->Get();
}

ZoEntityActionData* ZoActionManData::GetActionByName(const std::string& name) const
{
    HOOK(this, name);
    const auto found = std::ranges::find_if(ActionList, [&](const auto& action) { return action->ActName() == name; });
    return found == ActionList.end() ? nullptr : found->Get();
}

ZoEntityActionData* ZoActionManData::GetActionInListByIndex(std::int32_t index) const
{
    HOOK(this, index);
    return engine::ItemAt(ActionList, index);
}

std::vector<std::string> ZoActionManData::GetActionNameList() const
{
    HOOK(this);
    std::vector<std::string> names;
    for (const auto& action : ActionList)
        names.push_back(action->ActName());
    return names;
}

std::vector<std::string> ZoActionManData::GetTheSameNameLst() const
{
    HOOK(this);
    // The views borrow the names from the actions, so no name may change while the loop runs.
    std::set<std::string_view> met;
    std::vector<std::string> repeated;
    for (const auto& action : ActionList)
        if (!met.insert(action->ActName()).second)
            repeated.push_back(action->ActName());
    return repeated;
}

bool ZoActionManData::PreLoadData(const std::string& nameEnd, LOAD_ASYNC loadType)
{
    HOOK(this, nameEnd, loadType);
    // The temporary Ref keeps the action alive while it loads, even if a script that the load
    // reaches takes it out of the list. The loop is left right after, so a changed list does no
    // harm to it.
    for (const auto& action : ActionList)
        if (action->ActName().ends_with(nameEnd))
            return engine::Ref(action)->PreLoadData(loadType);
    return true;
}

std::map<std::string, std::vector<std::string>> ZoActionManData::GetActionEffectRefDic() const
{
    HOOK(this);
    std::map<std::string, std::vector<std::string>> effects;
    // The map has one entry per name. When two actions share a name, the paths of the later one
    // replace those of the earlier, and nameless actions meet under "null".
    for (const auto& action : ActionList)
        if (auto names = action->GetActionEffectRefLst(); !names.empty())
            effects[action->ActName().empty() ? "null" : action->ActName()] = std::move(names);
    return effects;
}

// Editing

ZoEntityActionData* ZoActionManData::AddAction(ZoLogicActionBar* bar)
{
    HOOK(this, bar);
    const auto action = NewAction();
    action->InitClass(bar);
    return ActionList.emplace_back(action);
}

std::int32_t ZoActionManData::RemoveAction(std::int32_t index)
{
    HOOK(this, index);
    if (ZoEntityActionData* action = GetActionInListByIndex(index))
    {
        action->SetModel(nullptr);
        ActionList.erase(ActionList.begin() + index);
    }
    // After a removal the same index names the action that moved up. Of three actions, removing
    // index 0 gives 0, removing index 2 gives 1, and removing the only action of a list gives -1.
    // An index outside the list removes nothing, but is limited in the same way.
    return std::min(index, static_cast<std::int32_t>(ActionList.size()) - 1);
}

ZoEntityActionData* ZoActionManData::AppendCopy(const ZoEntityActionData* source)
{
    // CloneData by index passes null here when the index is outside the list. The copy belongs to
    // this set's model, since copying an action leaves its model alone.
    if (!source)
        return nullptr;
    const auto copy = NewAction();
    return copy->CloneData(source) ? ActionList.emplace_back(copy).Get() : nullptr;
}

ZoEntityActionData* ZoActionManData::CloneData(std::int32_t index)
{
    HOOK(this, index);
    return AppendCopy(GetActionInListByIndex(index));
}

bool ZoActionManData::CloneData(const ZoActionManData* other)
{
    HOOK(this, other);
    if (!other)
        return false;
    // Appending can move the items of the list, so the loop goes over a copy of it. A set of two
    // actions that is copied into itself ends up with four.
    for (const auto& action : std::vector(other->ActionList)) // the other one may be this one
        AppendCopy(action);
    return true;
}

// Order

std::int32_t ZoActionManData::IncSortAction(const ZoEntityActionData* left, const ZoEntityActionData* right)
{
    HOOK(left, right);
    const std::string_view a = left ? left->ActName() : std::string_view();
    const std::string_view b = right ? right->ActName() : std::string_view();
    // The difference of the two flags puts nameless actions last: 1 when only the left name is
    // empty, -1 when only the right one is, and 0 when both are.
    if (a.empty() || b.empty())
        return a.empty() - b.empty();
    std::size_t inA = 0, inB = 0;
    // Each call moves its own index one character on, which may be several bytes. The first pair
    // with different places decides. Chinese characters with the same initial count as equal, so
    // different names can compare as 0.
    while (inA < a.size() && inB < b.size())
        if (const int difference =
                GetSpellByOneChar(engine::NextCharacter(a, inA)) - GetSpellByOneChar(engine::NextCharacter(b, inB)))
            return difference < 0 ? -1 : 1;
    // One name has ended, and the shorter one comes first: for "run" and "run2" this is 0 - 1 =
    // -1.
    return (inA < a.size()) - (inB < b.size());
}

std::int32_t ZoActionManData::DecSortAction(const ZoEntityActionData* left, const ZoEntityActionData* right)
{
    // Turning the sign around also moves the nameless actions to the front.
    HOOK(left, right);
    return -IncSortAction(left, right);
}

std::int32_t ZoActionManData::GetSpellByOneChar(char32_t character)
{
    HOOK(character);
    // Taking 32 away folds small letters onto capitals: 'a' is 97 and becomes 65, as 'A' is. The
    // underscore falls in the same range and becomes 63, so it sorts before the letters.
    if (character < 128)
        return static_cast<std::int32_t>(character >= '_' && character <= 'z' ? character - 32 : character);
    // The upper bound counts the starts that are not above the code. Code 45217 gives 1 and so
    // place 200, and the last initial, Z, gives 225, all behind ASCII, which ends at 127. No
    // character gets I, U or V, because their ranges are empty. Codes before the first start or
    // from 55290 on give 0.
    const auto initials = std::ranges::upper_bound(SPELL_STARTS, ChineseCode(character)) - SPELL_STARTS;
    return initials == 0 || initials == std::ssize(SPELL_STARTS) ? 0 : static_cast<std::int32_t>(199 + initials);
}
