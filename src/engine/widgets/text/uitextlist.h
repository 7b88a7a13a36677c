#pragma once

#include "engine/widgets/text/uilabel.h"

#include <deque>

namespace engine
{

/// Lines that come one after another, of which a label shows the newest that fit.
class UITextList : public Component
{
public:
    static constexpr std::size_t KEPT_LINES = 100;

    /// None: the one on its node or below.
    Ref<UILabel> textLabel;

    void Add(const std::string& text);
    void Clear();

    void Describe(Fields& f) override;

private:
    void Show();

    std::deque<std::string> mLines;
};

} // namespace engine
