/*
 * Draws a column of buttons where the pointer was and changes the chosen item into the kind whose
 * button is pressed. Show sets the item and the place; Gui draws nothing until there is an item
 * and a current level.
 */
#include "engine/services/match3/match3testmenu.h"

#include "engine/input/gui.h"
#include "engine/input/input.h"
#include "engine/input/screen.h"
#include "engine/services/match3/match3level.h"

namespace engine
{

namespace
{

const auto registeredMatch3TestMenu = Register<Match3TestMenu>("Match3TestMenu");

constexpr float WIDTH = 160, HEIGHT = 36; // pixels

} // namespace

void Match3TestMenu::Show(Match3Item* item)
{
    if (!item)
        return;
    mItem = item;
    // The y is turned over to count from the top: on a screen 1080 high, a pointer at 1000 gives
    // 80.
    mPlace = {Input::Pointer().x, Screen::Size().y - Input::Pointer().y};
}

void Match3TestMenu::Gui()
{
    Match3Level* const level = Match3Level::Current();
    if (!mItem || !level)
        return;
    Rect button{mPlace.x, mPlace.y, WIDTH, HEIGHT};
    for (const auto& [name, kind] :
         {std::pair("plain", Match3Kind::NONE), std::pair("row", Match3Kind::HORIZONTAL_STRIPED),
          std::pair("column", Match3Kind::VERTICAL_STRIPED), std::pair("colour", Match3Kind::MULTICOLOR),
          std::pair("ingredient", Match3Kind::INGREDIENT)})
    {
        // The exchange empties mItem before the level changes the item. That closes the menu, and
        // the test of mItem skips the buttons left in this pass.
        if (mItem && engine::Gui::Button(button, name))
            level->ChangeItem(*std::exchange(mItem, nullptr), kind);
        button.y += HEIGHT;
    }
}

} // namespace engine
