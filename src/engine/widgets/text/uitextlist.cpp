/*
 * Each change to the lines ends in Show, which builds the label's whole text again, from the
 * newest line back to the oldest that fits.
 */
#include "engine/widgets/text/uitextlist.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredTextList = Register<UITextList>("UITextList").Base<Component>();

} // namespace

void UITextList::Add(const std::string& text)
{
    HOOK_VOID(this, text);
    mLines.push_back(text);
    if (mLines.size() > KEPT_LINES)
        mLines.pop_front();
    Show();
}

void UITextList::Clear()
{
    HOOK_VOID(this);
    mLines.clear();
    Show();
}

void UITextList::Show()
{
    if (!textLabel && GetNode())
        textLabel = GetNode()->GetBelow<UILabel>(true);
    if (!textLabel)
        return;
    std::string shown = mLines.empty() ? "" : mLines.back();
    // The newest line is shown even if it does not fit. With three lines the loop tries entries 1
    // and 0; with one or none it is skipped.
    for (std::size_t older = mLines.size(); older-- > 1;)
    {
        std::string longer = mLines[older - 1] + '\n' + shown;
        if (!textLabel->Fits(longer))
            break;
        shown = std::move(longer);
    }
    textLabel->text(shown);
}

void UITextList::Describe(Fields& f)
{
    f("textLabel", textLabel);
}

} // namespace engine
