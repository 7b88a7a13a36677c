#pragma once

#include "ui/dialog/labels/labelentries.h"

/// Stands on a layout's root and lists the labels whose texts come from the language tables. A dialog translates them
/// when it is made. All else is for a layout editor, which collects the labels and keeps the layout's lines in the
/// project's tables.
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

    /// Writes the texts of the language tables into the labels. With `reload` the tables are read again first.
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

    /// Fills the working lists with all labels of the layout.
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

    // In a table, the lines of this layout are those that begin with its mark.
    std::string GetDlgMark() const;
    // Where the layout's lines begin and end in a table's text; -1 when it has none.
    int GetStartIndex(const std::string& fileText) const;
    int GetEndIndex(const std::string& fileText) const;
    void CalcFinalPath(LocalizeLabelType type);
    bool FinalLoad(bool updateList);
    /// Reads the layout's lines from one table. Throws when the file cannot be read.
    bool FinalLoadWithType(LocalizeLabelType type, bool updateList);
    void SetFromString(const std::string& text, LocalizeLabelType type, bool updateList);
    std::string GetNewCode(LocalizeLabelType type);
    void FinalWrite();
    /// Writes the working entries that are marked for the file into the table, in the place of the layout's old lines.
    void FinalWriteWithType(LocalizeLabelType type);

private:
    /// Calls `use` with the three lists of that kind of label: the one that Translate uses, the file's and the working
    /// list.
    template <class F>
    void WithLists(LocalizeLabelType type, F&& use);
};
