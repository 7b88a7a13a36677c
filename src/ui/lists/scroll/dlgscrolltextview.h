#pragma once

#include "ui/lists/scroll/dlgscrollview.h"

class DlgRichLabel;

/// A long text that scrolls: one cell, whose first listed component is the label.
class DlgScrollTextView : public DlgScrollView
{
public:
    std::string testLabel; // for the layout's preview
    bool useRichLabel = false;

    DlgScrollTextView();
    ~DlgScrollTextView() override;

    /// Shows another text, from its start.
    void SetText(const std::string& text);
    void OnCreateTextCell(DlgCellSetting* cell, int index);
    void Describe(engine::Fields& f) override;

private:
    std::string mText;
    engine::Ref<engine::UILabel> mTextLabel;
    engine::Ref<DlgRichLabel> mDlgRichLabel;
};
