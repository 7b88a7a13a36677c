#pragma once

#include "engine/widgets/sprites/uisprite.h"
#include "ui/controls/widgets/zodlgbasicsprite.h"

class ZoDlgSprite : public ZoDlgBasicSprite
{
public:
    std::optional<std::string> spriteName() const;
    void spriteName(const std::string& value);
    engine::UIAtlas* atlas() const;
    void atlas(engine::UIAtlas* value);
    Color gradientTop() const;
    void gradientTop(Color value);
    Color gradientBottom() const;
    void gradientBottom(Color value);

    /// Gives the sprite the size of its picture.
    void Snap(bool keepScale);
    /// Plays the pictures "icon_1", "icon_2" and so on one after another, each for so many seconds, until the sprite is
    /// given another one.
    void MakeDynamic(float animDeltaTime);
    engine::UISprite* GetUISprite(bool showErrorLog) const;

private:
    engine::UISprite* mSprite() const { return Wrapped<engine::UISprite>(); }
};
