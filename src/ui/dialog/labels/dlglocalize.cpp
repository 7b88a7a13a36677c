#include "ui/dialog/labels/dlglocalize.h"

#include "engine/core/application.h"
#include "engine/core/console.h"
#include "engine/core/file.h"
#include "engine/services/text.h"
#include "ui/dialog/labels/dlglocalizeman.h"
#include "ui/dialog/uimanager.h"

using engine::Console;

namespace
{

const auto localizeType = engine::Register<DlgLocalize>("DlgLocalize").Base<engine::Component>();

constexpr DlgLocalize::LocalizeLabelType LABEL_TYPES[] = {DlgLocalize::LocalizeLabelType::WIVEL_LABEL,
                                                          DlgLocalize::LocalizeLabelType::LUMARIN};
constexpr int LONGEST_KEY = 9999; // in names

template <class Entries, class Source>
void FillLabels(const Entries& entries, Source textOf)
{
    for (const LableLocalizeBase& entry : entries)
        if (const std::string key(engine::Trim(entry.key)); entry.GetLabel() && !key.empty())
            entry.Text(textOf(key));
}

template <class Entry>
Entry EntryFor(const engine::Node* root, const engine::Node& node)
{
    Entry entry;
    entry.TakeLabel(node);
    entry.key = DlgLocalize::GenPathForObj(root, &node);
    entry.content = entry.Text();
    return entry;
}

/// The lines of a text, each with its line end.
std::vector<std::string_view> TableLines(std::string_view text)
{
    std::vector<std::string_view> lines;
    for (; !text.empty(); text.remove_prefix(lines.back().size()))
        lines.push_back(text.substr(0, std::min(text.find('\n'), text.size() - 1) + 1));
    return lines;
}

} // namespace

void DlgLocalize::Translate(bool reload)
{
    HOOK_VOID(this, reload);
    const engine::Ref<DlgLocalizeMan> tables = UIManager::Instance().GetLocalizeMan();
    if (!tables)
        return;
    if (reload)
        tables->Init();
    FillLabels(StaticLabels, [&](const std::string& key) { return tables->GetString(key); });
    FillLabels(StaticLumarinLabels, [&](const std::string& key) { return tables->GetLMRString(key); });
    for (const LabelSettingLocalize& entry : LabelSettings)
        if (const LabelSetting* const look =
                entry.UseLanguageSetting() ? entry.GetCustomSetting(GetCurRegion()) : nullptr)
            look->ApplySetting(entry.label);
}

DlgLocalize::Region DlgLocalize::GetCurRegion()
{
    HOOK();
    return Region::KALMIRE;
}

void DlgLocalize::Describe(engine::Fields& f)
{
    f("StaticLabels", StaticLabels);
    f("StaticLumarinLabels", StaticLumarinLabels);
    f("LabelSettings", LabelSettings);
}

// The editor's lists

template <class F>
void DlgLocalize::WithLists(LocalizeLabelType type, F&& use)
{
    if (type == LocalizeLabelType::WIVEL_LABEL)
        use(StaticLabels, StaticLabelFileData, TempStaticLabels);
    else
        use(StaticLumarinLabels, StaticLumarinFileData, TempStaticLumarinLabels);
}

std::string DlgLocalize::GenPathForObj(const engine::Node* ancestor, const engine::Node* target)
{
    HOOK(ancestor, target);
    std::string path;
    for (int names = 0; target && names < LONGEST_KEY;
         ++names, target = target == ancestor ? nullptr : target->Parent())
        path.insert(0, target->Name() + '\\');
    return path;
}

void DlgLocalize::GenList()
{
    HOOK_VOID(this);
    for (const LocalizeLabelType type : LABEL_TYPES)
    {
        FinalLoadWithType(type, false);
        WithLists(type,
                  [this]<class Entry>(std::vector<Entry>&, auto&, auto& working)
                  {
                      working.clear();
                      for (const auto* const label : GetNode()->GetAllBelow<typename Entry::Label>(true))
                          working.push_back(EntryFor<Entry>(GetNode(), *label->GetNode()));
                  });
    }
    RunExamine();
}

void DlgLocalize::InsertLabel(engine::UILabel* label)
{
    HOOK_VOID(this, label);
    if (label)
        TempStaticLabels.insert(TempStaticLabels.begin(), EntryFor<LableLocalize>(GetNode(), *label->GetNode()));
    RunExamine();
}

void DlgLocalize::RemoveEmptyLabelFromList()
{
    HOOK_VOID(this);
    std::erase_if(TempStaticLabels, [](const LableLocalize& entry) { return entry.content.empty(); });
    RunExamine();
}

void DlgLocalize::ApplyTextToDialog(const LableLocalizeBase& entry, bool needCheck)
{
    HOOK_VOID(this, entry, needCheck);
    entry.Text(entry.content);
    if (needCheck)
        RunExamine();
}

void DlgLocalize::ApplyAllTextToDialog()
{
    HOOK_VOID(this);
    for (const LableLocalize& entry : TempStaticLabels)
        ApplyTextToDialog(entry, false);
    for (const LumarinLocalize& entry : TempStaticLumarinLabels)
        ApplyTextToDialog(entry, false);
    RunExamine();
}

void DlgLocalize::Clear()
{
    HOOK_VOID(this);
    const auto nothing = [](const std::string&) { return ""; };
    FillLabels(StaticLabels, nothing);
    FillLabels(StaticLumarinLabels, nothing);
}

void DlgLocalize::RunExamine()
{
    HOOK_VOID(this);
    duplicateCount = emptyCount = formatErrorCount = 0;
    for (const LocalizeLabelType type : LABEL_TYPES)
        RunExamineStaticLabels(type);
}

void DlgLocalize::RunExamineStaticLabels(LocalizeLabelType type)
{
    HOOK_VOID(this, type);
    WithLists(type,
              [this](auto&, const auto& file, auto& working)
              {
                  for (LableLocalizeBase& entry : working)
                  {
                      entry.IsInStaticLabelFile |= std::ranges::count(file, entry.key, &LableLocalizeBase::key) > 0;
                      duplicateCount += entry.DuplicatePath =
                          std::ranges::count(working, entry.key, &LableLocalizeBase::key) > 1;
                      emptyCount += entry.EmptyContent = entry.content.empty();
                      formatErrorCount += entry.WrongFormat = entry.content.find_first_of(" \n") != std::string::npos;
                  }
              });
}

// The editor's tables

std::string DlgLocalize::GetDlgMark() const
{
    HOOK(this);
    return Name() + '\\';
}

int DlgLocalize::GetStartIndex(const std::string& fileText) const
{
    HOOK(this, fileText);
    for (const std::string_view line : TableLines(fileText))
        if (line.starts_with(GetDlgMark()))
            return static_cast<int>(line.data() - fileText.data());
    return -1;
}

int DlgLocalize::GetEndIndex(const std::string& fileText) const
{
    HOOK(this, fileText);
    int end = -1;
    for (const std::string_view line : TableLines(fileText))
        if (line.starts_with(GetDlgMark()))
            end = static_cast<int>(line.data() + line.size() - fileText.data());
    return end;
}

void DlgLocalize::CalcFinalPath(LocalizeLabelType type)
{
    HOOK_VOID(this, type);
    finalPath = engine::Application::DataFolder() + "\\Resources\\Config\\Language\\Language_ZH_CN\\" +
                (type == LocalizeLabelType::WIVEL_LABEL ? "static_label.txt" : "static_label_lmr.txt");
}

bool DlgLocalize::FinalLoad(bool updateList)
try
{
    HOOK(this, updateList);
    return FinalLoadWithType(LocalizeLabelType::WIVEL_LABEL, updateList);
}
catch (const std::exception& exception)
{
    Console::Error(std::string("FinalLoad Error :") + exception.what());
    return false;
}

bool DlgLocalize::FinalLoadWithType(LocalizeLabelType type, bool updateList)
{
    HOOK(this, type, updateList);
    CalcFinalPath(type);
    const std::string fileContent = engine::File::ReadAll(finalPath);
    if (GetStartIndex(fileContent) == 0) // a table begins with a comment
    {
        Console::Error("no such file:" + finalPath);
        return false;
    }
    std::string own;
    for (const std::string_view line : TableLines(fileContent))
        if (line.starts_with(GetDlgMark()))
            own += line;
    SetFromString(own, type, updateList);
    return true;
}

void DlgLocalize::SetFromString(const std::string& text, LocalizeLabelType type, bool updateList)
{
    HOOK_VOID(this, text, type, updateList);
    Console::Information(text);
    std::vector<std::pair<std::string, std::string>> read;
    const std::string lines = engine::Replace(text, "\r", "\n");
    int comments = 0;
    for (const std::string_view view : engine::Split(lines, '\n', true))
    {
        const std::string line(view);
        const std::size_t equals = line.find(" = ");
        if (line.starts_with("//") && ++comments == 2)
            break;
        if (line.starts_with("//"))
            continue;
        if (equals == 0 || equals == std::string::npos)
            Console::Error("Can't find '=' : '" + line + "'");
        else if (!line.substr(0, equals).starts_with(Name()))
            Console::Error("path.StartsWith(" + Name() + "), can't resolve line: '" + line + "'");
        else
            read.emplace_back(line.substr(0, equals), engine::Replace(line.substr(equals + 3), "\\n", "\n"));
    }
    WithLists(type,
              [&](auto&, auto& file, auto& working)
              {
                  file.clear();
                  for (const auto& [key, value] : read)
                  {
                      file.emplace_back().key = key;
                      file.back().SetLabelByPath(GetNode(), key, value);
                      if (value.empty())
                          Console::Error("Empty text:" + key);
                  }
                  if (updateList)
                      working = file;
              });
    if (updateList)
        RunExamine();
}

std::string DlgLocalize::GetNewCode(LocalizeLabelType type)
{
    HOOK(this, type);
    std::string code;
    WithLists(type,
              [&](const auto& used, auto&, auto&)
              {
                  for (const LableLocalizeBase& entry : used)
                      if (entry.IsInStaticLabelFile || type == LocalizeLabelType::LUMARIN)
                          code += entry.GetOutString();
              });
    return code;
}

void DlgLocalize::FinalWrite()
{
    HOOK_VOID(this);
    for (const LocalizeLabelType type : LABEL_TYPES)
        FinalWriteWithType(type);
}

void DlgLocalize::FinalWriteWithType(LocalizeLabelType type)
{
    HOOK_VOID(this, type);
    WithLists(type,
              [](auto& used, auto&, const auto& working)
              {
                  used = working;
                  std::erase_if(used, [](const LableLocalizeBase& entry) { return !entry.IsInStaticLabelFile; });
              });
    CalcFinalPath(type);
    const std::string before = engine::File::ReadAll(finalPath); // as it is now: other layouts write here too
    std::string after;
    bool isWritten = false;
    for (const std::string_view line : TableLines(before))
        if (!line.starts_with(GetDlgMark()))
            after += line;
        else if (!std::exchange(isWritten, true))
            after += GetNewCode(type);
    if (!isWritten)
    {
        after += LINE_ENDING_MARK + GetNewCode(type);
        Console::Information("Creating New Group");
    }
    engine::File::Replace(finalPath, after + '\n');
    Console::Information("Output Success");
}
