/*
 * Shows one long text as a list of a single cell: SetText stores the text and rebuilds the list,
 * and the creation callback puts the text into that cell's label.
 */
#include "ui/lists/scroll/dlgscrolltextview.h"

#include "engine/core/fields.h"
#include "engine/widgets/text/uilabel.h"
#include "script/hook.h"
#include "ui/controls/text/dlgrichlabel.h"

namespace
{

const auto scrollTextViewType = engine::Register<DlgScrollTextView>("DlgScrollTextView").Base<DlgScrollView>();

} // namespace

DlgScrollTextView::DlgScrollTextView() = default;
DlgScrollTextView::~DlgScrollTextView() = default;

void DlgScrollTextView::SetText(const std::string& text)
{
    HOOK_VOID(this, text);
    // Stored before the update, because the callback that fills the cell reads the text from this
    // member.
    mText = text;
    Init(1, {this, &DlgScrollTextView::OnCreateTextCell}, nullptr);
    UpdateView(-1);
}

void DlgScrollTextView::OnCreateTextCell(DlgCellSetting* cell, int index)
{
    HOOK_VOID(this, cell, index);
    if (!cell)
        return;
    // The label is looked up at each fill; if the component is of another kind, the cell stays as
    // it is.
    if (useRichLabel && (mDlgRichLabel = cell->GetCellComponent<DlgRichLabel>(0)))
        mDlgRichLabel->SetText(mText);
    if (!useRichLabel && (mTextLabel = cell->GetCellComponent<engine::UILabel>(0)))
        mTextLabel->text(mText);
}

void DlgScrollTextView::Describe(engine::Fields& f)
{
    DlgScrollView::Describe(f);
    f("testLabel", testLabel);
    f("useRichLabel", useRichLabel);
}
