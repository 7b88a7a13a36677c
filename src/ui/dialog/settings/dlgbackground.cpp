/*
 * Sets the alpha of the dimming sprite to one of four fixed steps and switches the figure's node,
 * passing over a sprite that is not set.
 */
#include "ui/dialog/settings/dlgbackground.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto backgroundType = engine::Register<DlgBackground>("DlgBackground").Base<DlgViewBaseSetting>();
const bool alphaTypeNames =
    engine::Enumeration::Enter<DlgBackgroundAlphaType>({{"HIGH", 0}, {"LOW", 1}, {"LOWEST", 2}, {"Mid", 3}});

} // namespace

void DlgBackground::ChangeBackgroundSpriteAlpha(DlgBackgroundAlphaType alphaType)
{
    HOOK_VOID(this, alphaType);
    // Indexed by the enum's value, so the order must follow the enum: Mid is 3 and gives 0.3, LOW
    // is 1 and gives 0.6.
    constexpr std::array ALPHAS{DlgBackgroundAlpha_High, DlgBackgroundAlpha_Low, DlgBackgroundAlpha_Lowest,
                                DlgBackgroundAlpha_Mid};
    // A negative value becomes a huge index here and is refused like 4.
    if (const auto place = static_cast<std::size_t>(alphaType); BgSprite && place < ALPHAS.size())
        BgSprite->alpha(ALPHAS[place]);
}

void DlgBackground::ShowBackgroundFigure(bool withBackgroundFigure)
{
    HOOK_VOID(this, withBackgroundFigure);
    if (FigureSprite)
        FigureSprite->GetNode()->Activate(withBackgroundFigure);
}

void DlgBackground::Describe(engine::Fields& f)
{
    f("BgSprite", BgSprite);
    f("FigureSprite", FigureSprite);
}
