#pragma once

#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/text/uilabel.h"
#include "ui/dialog/settings/dlgviewbasesetting.h"
#include "ui/dialog/shared/uirespool.h"

/// A name of one line with rows of sprites to its left and right. The label stands directly below this node, which
/// moves so that the whole row is centred on its parent.
class DlgNameSpLabel : public DlgViewBaseSetting
{
public:
    using UISprite = engine::UISprite;

    engine::Ref<engine::UILabel> _nameLabel;
    engine::Ref<UISprite> _UISpriteLeft, _UISpriteRight; // the templates
    engine::Ref<UISprite> UIBgSprite;
    float _space = 0;

    void InitNameLabel();
    void SetName(const std::optional<std::string>& text);
    void SetEffect(engine::UILabel::Effect effect);
    void SetEffectColor(const engine::Color& color);
    void SetNameLabelColor(const engine::Color& color);
    void ShowBg(bool isShow);
    void SetBgVisual(bool isShow);

    // These put a sprite outside those that are there, and return null for a side without a template. Without an atlas
    // the sprite takes the template's.
    UISprite* AddLeftSp(const std::string& spriteName, engine::UIAtlas* atlas);
    UISprite* AddRightSp(const std::string& spriteName, engine::UIAtlas* atlas);
    void RemoveSp(UISprite* sprite);
    /// Removes all sprites. The row is not centred anew.
    void Clear();
    void AlignCenter();

    void OnRelease() override;
    void Created() override;
    void Describe(engine::Fields& f) override;

private:
    struct Side
    {
        float direction; // away from the name
        engine::Ref<UISprite> source = {};
        engine::Ref<UIResPool> pool = {};
        std::vector<engine::Ref<UISprite>> sprites = {}; // the nearest first
    };

    void GetReady();
    void InitSide(Side& side, UISprite* source);
    UISprite* AddSp(Side& side, const std::string& spriteName, engine::UIAtlas* atlas);
    /// Places the sprites of a side, from that one outward.
    void RestPosition(const Side& side, std::size_t first = 0) const;
    void DeleteSp(const Side& side, UISprite* sprite);

    Side mLeft{-1}, mRight{1};
    bool mIsReady = false, mIsCleared = false; // the latter until the name is in the middle again
};
