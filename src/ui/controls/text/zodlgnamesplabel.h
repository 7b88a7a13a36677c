#pragma once

#include "ui/controls/text/dlgnamesplabel.h"
#include "ui/controls/widgets/zodlgsprite.h"
#include "ui/dialog/object/zodlgviewbase.h"

/// The wrapper of a name with sprites. It releases the wrappers of the sprites that it still has; those of removed
/// sprites belong to the script.
class ZoDlgNameSpLabel : public ZoDlgViewBase
{
public:
    void ShowBg(bool isShow);
    void SetName(const std::optional<std::string>& text);
    /// 0 is no effect, 1 a shadow, 2 an outline and 3 a smoother one.
    void SetEffect(int effect);
    void SetEffectColor(const engine::Color& color);
    void SetNameLabelColor(const engine::Color& color);

    // These put a sprite outside those that are there. Without an atlas it takes its picture from the layout's.
    engine::Ref<ZoDlgSprite> AddLeftSp(const std::string& spriteName, engine::UIAtlas* atlas);
    engine::Ref<ZoDlgSprite> AddRightSp(const std::string& spriteName, engine::UIAtlas* atlas);

    void RemoveSp(ZoDlgSprite* sprite);
    void Clear();

    void OnRelease() override;

protected:
    DlgNameSpLabel* mNameSpLabel() const { return Wrapped<DlgNameSpLabel>(); }

private:
    engine::Ref<ZoDlgSprite> Wrap(engine::UISprite* sprite);

    OwnedObjects<ZoDlgSprite> mSprites;
};
