#pragma once

#include "ui/dialog/labels/labelentries.h"

/// On a layout's root: the labels whose texts come from the language tables. A dialog translates them when it is made.
/// The rest is for a layout editor, which collects the labels and keeps the layout's lines in the project's tables.
class DlgLocalize : public engine::Component
{
public:
    using Region = LabelSettingLocalize::Region;
    enum class LocalizeLabelType
    {
        WIVEL_LABEL,
        LUMARIN
    };
    static constexpr char LINE_ENDING_MARK[] = "\r\n";

    std::vector<LableLocalize> StaticLabels;
    std::vector<LumarinLocalize> StaticLumarinLabels;
    std::vector<LabelSettingLocalize> LabelSettings;

    /// With `reload` the tables are read again first.
    void Translate(bool reload);
    static Region GetCurRegion();
    void Describe(engine::Fields& f) override;

    // For the editor: what the tables have, and its working lists
    std::vector<LableLocalize> StaticLabelFileData, TempStaticLabels;
    std::vector<LumarinLocalize> StaticLumarinFileData, TempStaticLumarinLabels;
    std::string finalPath;
    int duplicateCount = 0, emptyCount = 0, formatErrorCount = 0;
    const std::vector<LableLocalize>& GetTempStaticLabels() const { return TempStaticLabels; }
    const std::vector<LumarinLocalize>& GetTempStaticLumarinLabels() const { return TempStaticLumarinLabels; }

    /// All labels of the layout become the working lists.
    void GenList();
    void InsertLabel(engine::UILabel* label);
    void RemoveEmptyLabelFromList();
    void ApplyTextToDialog(const LableLocalizeBase& entry, bool needCheck);
    void ApplyAllTextToDialog();
    /// Empties the labels that will be translated.
    void Clear();
    void RunExamine();
    void RunExamineStaticLabels(LocalizeLabelType type);
    static std::string GenPathForObj(const engine::Node* ancestor, const engine::Node* target);

    // The layout's lines of a table are those that begin with its mark.
    std::string GetDlgMark() const;
    /// -1 without such lines.
    int GetStartIndex(const std::string& fileText) const;
    int GetEndIndex(const std::string& fileText) const;
    void CalcFinalPath(LocalizeLabelType type);
    bool FinalLoad(bool updateList);
    /// Throws when the file cannot be read.
    bool FinalLoadWithType(LocalizeLabelType type, bool updateList);
    void SetFromString(const std::string& text, LocalizeLabelType type, bool updateList);
    std::string GetNewCode(LocalizeLabelType type);
    void FinalWrite();
    /// Of the working entries those that are marked for the file.
    void FinalWriteWithType(LocalizeLabelType type);

private:
    /// Calls with the run-time list, the file's and the working list of that kind.
    template <class F>
    void WithLists(LocalizeLabelType type, F&& use);
};
