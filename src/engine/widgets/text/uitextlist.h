#pragma once

#include "engine/widgets/text/uilabel.h"

#include <deque>

namespace engine
{

/// Lines of text that are added one by one. A label shows the newest ones that fit.
class UITextList : public Component
{
public:
    static constexpr std::size_t KEPT_LINES = 100;

    /// The label that shows the lines. Without one it is the label on this node or below.
    Ref<UILabel> textLabel;

    /// Adds a line at the end. The last 100 are kept.
    void Add(const std::string& text);
    void Clear();

    void Describe(Fields& f) override;

private:
    void Show();

    std::deque<std::string> mLines;
};

} // namespace engine
