/*
 * Turns the XML rules about dialogs that exclude each other into tables looked up by name. Groups
 * and constant dialogs are read first, because each full-screen entry copies them into its own
 * list of exceptions. The pairwise rules are stored in both directions, so a dialog can be asked
 * both whom it hides and who hides it. For a repeated key the first entry stays and the later one
 * is logged.
 */
#include "ui/dialog/rules/uirejectconf.h"

#include "diagnostics/zologman.h"
#include "foundation/config/zoxmltools.h"

namespace
{

using XmlElements = std::vector<engine::XmlElement>;

// Chinese for "Planners, please note: the table of mutually exclusive dialogs is misconfigured".
// It opens the messages about repeated keys.
constexpr char RULE_TWICE[] = "策划请注意：界面互斥表配置错误";

// Takes the direct children only, whatever their tags.
XmlElements ItemsOf(const engine::XmlElement& section)
{
    XmlElements items;
    for (engine::XmlElement item = section.Child(); item; item = item.Next())
        items.push_back(item);
    return items;
}

/// All elements of that tag below an item, at any depth, in the order of the file.
XmlElements TagsBelow(const engine::XmlElement& item, std::string_view tag)
{
    // A stack of elements still to visit. It starts with the first child, so the siblings of the
    // item itself are not searched.
    XmlElements found, ahead{item.Child()};
    while (!ahead.empty())
    {
        const engine::XmlElement element = ahead.back();
        ahead.pop_back();
        if (!element)
            continue;
        if (element.Name() == tag)
            found.push_back(element);
        // The child goes on last and so comes off first, which keeps the order of the file. For A
        // with child B and sibling C, the stack holds C, B after A, and the visit runs A, B, C.
        // Empty elements are pushed too and dropped above.
        ahead.insert(ahead.end(), {element.Next(), element.Child()});
    }
    return found;
}

std::string RuleText(const engine::XmlElement& element, const char* key)
{
    // A missing value becomes an empty string, so callers need no check of their own.
    return ZoXmlTools::GetStr(element, key, true).value_or("");
}

} // namespace

void UIRejectConf::ParseData(const engine::XmlDocument& document)
{
    const engine::XmlElement root = document.Root();
    if (const engine::XmlElement debug = root.Find("Debug"))
        ParseDebug(debug);
    // Kept only for the parsing, as these names are added to each full-screen dialog's exceptions.
    const Names constDlgs = NamesOf(ItemsOf(root.Find("ConstDlgList")));
    MustRecoverDlgs = NamesOf(ItemsOf(root.Find("MustRecoverDlgList")));

    // Must be filled before ExceptRejectList is read, for the references there are resolved at
    // once.
    ByName<Names> groups;
    for (const engine::XmlElement& item : ItemsOf(root.Find("CustomGroupList")))
        if (const std::string name = RuleText(item, "groupName");
            !groups.emplace(name, NamesOf(TagsBelow(item, "ExceptRejectInfo"))).second)
            ZoLogMan::LogException({RULE_TWICE, ", CustomGroupList already contains key : ", name});
    for (const engine::XmlElement& item : ItemsOf(root.Find("ExceptRejectList")))
        ParseFullScreenDialog(item, constDlgs, groups);
    for (const engine::XmlElement& item : ItemsOf(root.Find("RejectList")))
        ParseRejectList(item);
}

void UIRejectConf::ParseDebug(const engine::XmlElement& debug)
{
    ShowDebug = ZoXmlTools::GetBool(debug, "ShowDebug", true);
    DebugMsgAddReject = RuleText(debug, "AddRejectMsg");
    DebugMsgCannotRecover = RuleText(debug, "CannotRecoverMsg");
    DebugMsgForceRecover = RuleText(debug, "ForceRecoverMsg");
    DebugMsgSucceedToRecover = RuleText(debug, "SucceedToRecoverMsg");
    DebugRemoveRecoverMsg = RuleText(debug, "RemoveRecoverMsg");
    DebugRejectBeginMsg = RuleText(debug, "RejectBeginMsg");
    DebugRecoverBeginMsg = RuleText(debug, "RecoverBeginMsg");
    DebugRecoverHideDlgMsg = RuleText(debug, "RecoverHideDlgMsg");
    DebugRecoverCloseDlgMsg = RuleText(debug, "RecoverCloseDlgMsg");
}

void UIRejectConf::ParseFullScreenDialog(const engine::XmlElement& item, const Names& constDlgs,
                                         const ByName<Names>& groups)
{
    const std::string name = ParseDlgName(item);
    // With the attribute left out, these three flags are true. emplace keeps the values of the
    // first item with this name.
    DisableGameCamDic.emplace(name, ZoXmlTools::GetBoolWithDefault(item, "disableGameCam", true));
    ShowBackgroundUIDic.emplace(name, ZoXmlTools::GetBoolWithDefault(item, "showBackgroundUI", true));
    ExceptRecoverDic.emplace(name, ZoXmlTools::GetBoolWithDefault(item, "needRecoverAll", true));
    if (ZoXmlTools::GetBoolWithDefault(item, "notShowIfOccupied", false))
        mFullScreenPanelNotShowIfOccupiedList.push_back(name);

    // Own exceptions, constant dialogs and the members of referenced groups end in one list. With
    // A of its own, a constant H and a group of B and C, it becomes A, H, B, C. A name may occur
    // twice, which does not matter for a search.
    Names exceptions = NamesOf(TagsBelow(item, "ExceptRejectInfo"));
    exceptions.insert(exceptions.end(), constDlgs.begin(), constDlgs.end());
    // A reference to an unknown group, or one without a name, adds nothing and is not logged.
    for (const engine::XmlElement& reference : TagsBelow(item, "CustomGroupInfo"))
        if (const auto group = groups.find(RuleText(reference, "groupName"));
            group != groups.end() && !group->first.empty())
            exceptions.insert(exceptions.end(), group->second.begin(), group->second.end());
    if (!ExceptRejectDic.emplace(name, std::move(exceptions)).second)
        ZoLogMan::LogException({RULE_TWICE, ", ExceptRejectDic already contains key : ", name});
}

void UIRejectConf::ParseRejectList(const engine::XmlElement& item)
{
    const std::string name = ParseDlgName(item);
    std::vector<Rejected> list;
    for (const engine::XmlElement& entry : TagsBelow(item, "RejectInfo"))
    {
        // If Shop rejects Bag, RejectDic["Shop"] gets Bag and RejectReverseDic["Bag"] gets Shop.
        // The second one answers, before Bag is shown, who might stand in its way.
        list.push_back({ParseDlgName(entry), ZoXmlTools::GetBoolWithDefault(entry, "needRecover", true)});
        RejectReverseDic[list.back().rejectedDlgName].push_back(name);
    }
    if (!RejectDic.emplace(name, std::move(list)).second)
        ZoLogMan::LogException({RULE_TWICE, "，UIRejectConf.xml RejectDic already contains key : ", name});
}

UIRejectConf::Names UIRejectConf::NamesOf(const XmlElements& elements)
{
    Names names;
    std::ranges::transform(elements, std::back_inserter(names), &ParseDlgName);
    return names;
}

std::string UIRejectConf::ParseDlgName(const engine::XmlElement& element)
{
    std::string name = RuleText(element, "dlgName");
    // The check only logs, and a malformed name is still returned and stored.
    CheckDlgName(name);
    return name;
}

void UIRejectConf::CheckDlgName(const std::string& dlgName)
{
    // "Panel/Child" has one slash and passes, while "A/B/C" has two and is reported.
    if (std::ranges::count(dlgName, '/') > 1)
        ZoLogMan::LogException(
            {"UIRejectConf.xml Error, dlgName must be panelName or panelName/childName, not full path : ", dlgName});
}

bool UIRejectConf::NotShowIfOccupied(const std::string& dlgPanelName) const
{
    return std::ranges::count(mFullScreenPanelNotShowIfOccupiedList, dlgPanelName);
}

bool UIRejectConf::CanShowBackgroundUI(const std::string& dlgName) const
{
    // A dialog that is not listed gives false, although a listed one without the attribute gives
    // true.
    return ShowBackgroundUIDic.contains(dlgName) && ShowBackgroundUIDic.at(dlgName);
}

bool UIRejectConf::CanDisableGameCam(const std::string& dlgName) const
{
    // As above, true needs an entry in the table, so the answer for ordinary dialogs is false.
    return DisableGameCamDic.contains(dlgName) && DisableGameCamDic.at(dlgName);
}
