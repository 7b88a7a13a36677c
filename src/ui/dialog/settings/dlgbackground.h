#pragma once

#include "engine/widgets/sprites/uisprite.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"

/// How much is seen of what lies behind.
enum class DlgBackgroundAlphaType
{
    HIGH,
    LOW,
    LOWEST,
    Mid
};

/// Stands on the root of the widget that dims all behind a dialog.
class DlgBackground : public DlgViewBaseSetting
{
public:
    static constexpr float DlgBackgroundAlpha_High = 0, DlgBackgroundAlpha_Mid = 0.3f, DlgBackgroundAlpha_Low = 0.6f,
                           DlgBackgroundAlpha_Lowest = 0.85f;

    engine::Ref<engine::UISprite> BgSprite, FigureSprite;

    void ChangeBackgroundSpriteAlpha(DlgBackgroundAlphaType alphaType);
    void ShowBackgroundFigure(bool withBackgroundFigure);

    void Describe(engine::Fields& f) override;
};
