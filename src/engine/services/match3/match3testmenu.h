#pragma once

#include "engine/services/match3/match3item.h"

namespace engine
{

/// For whoever tries levels: on the layout's camera, it lets the right mouse button change a piece into another kind.
class Match3TestMenu : public Component
{
public:
    /// Null leaves it as it is.
    void Show(Match3Item* item);
    void Gui();

private:
    Ref<Match3Item> mItem;
    vec2 mPlace{0}; // pixels from the top left
};

} // namespace engine
