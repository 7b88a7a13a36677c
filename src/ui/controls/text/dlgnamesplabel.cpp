/*
 * Keeps a name and the sprites on both its sides centred as one row. GetReady runs once, hides a
 * side's template and makes a pool from it. AddSp takes sprites from that pool and DeleteSp gives
 * them back, while the side's list holds those in use. RestPosition places them outward from the
 * name's edge, and AlignCenter then moves this whole node to balance the two sides.
 */
#include "ui/controls/text/dlgnamesplabel.h"

#include "engine/core/fields.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/controls/forward.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{
const auto registeredNameLabel = engine::Register<DlgNameSpLabel>("DlgNameSpLabel").Base<DlgViewBaseSetting>();
} // namespace

// The name

FORWARD_AS(DlgNameSpLabel, _nameLabel.Get, InitNameLabel, (), maxLineCount(1))
FORWARD_AS(DlgNameSpLabel, _nameLabel.Get, SetEffect, (engine::UILabel::Effect effect), effectStyle(effect), effect)
FORWARD_AS(DlgNameSpLabel, _nameLabel.Get, SetEffectColor, (const engine::Color& color), effectColor(color), color)
FORWARD_AS(DlgNameSpLabel, UIBgSprite.Get, ShowBg, (bool isShow), GetNode()->Activate(isShow), isShow)
FORWARD_AS(DlgNameSpLabel, UIBgSprite.Get, SetBgVisual, (bool isShow), GetNode()->Activate(isShow), isShow)

void DlgNameSpLabel::SetName(const std::optional<std::string>& text)
{
    HOOK_VOID(this, text);
    if (!_nameLabel || !text)
        return;
    if (_nameLabel->text() == *text)
    {
        // Clear leaves the row off centre, so even the same name has to centre it here.
        if (mIsCleared)
            AlignCenter();
        return;
    }
    _nameLabel->text(*text);
    engine::Transform& own = _nameLabel->GetTransform();
    const engine::vec3 scale = own.LocalScale();
    // The scale is put back before RestPosition, which multiplies the name's width by it.
    _nameLabel->MakePixelPerfect();
    TransformExtensions::SetLocalScale(own, scale); // the layout's
    // A new width moves both edges of the name, so both sides are laid out from the start.
    RestPosition(mLeft);
    RestPosition(mRight);
    AlignCenter();
}

void DlgNameSpLabel::SetNameLabelColor(const engine::Color& color)
{
    HOOK_VOID(this, color);
    if (_nameLabel && !engine::Near(_nameLabel->color(), color))
        _nameLabel->color(color);
}

// The sprites

engine::UISprite* DlgNameSpLabel::AddLeftSp(const std::string& spriteName, engine::UIAtlas* atlas)
{
    HOOK(this, spriteName, atlas);
    return AddSp(mLeft, spriteName, atlas);
}

engine::UISprite* DlgNameSpLabel::AddRightSp(const std::string& spriteName, engine::UIAtlas* atlas)
{
    HOOK(this, spriteName, atlas);
    return AddSp(mRight, spriteName, atlas);
}

engine::UISprite* DlgNameSpLabel::AddSp(Side& side, const std::string& spriteName, engine::UIAtlas* atlas)
{
    GetReady(); // a script may add sprites before the name is first shown
    const Ref<engine::Node> node = side.pool && side.source ? side.pool->GetRes(true) : nullptr;
    UISprite* const sprite = node ? node->Get<UISprite>() : nullptr;
    if (sprite)
    {
        // A node from the pool may have been used before, so its scale, atlas and picture are set
        // anew, and this before RestPosition reads its size.
        TransformExtensions::SetLocalScale(node->GetTransform(), side.source->GetTransform().LocalScale());
        sprite->atlas(atlas ? atlas : side.source->atlas());
        sprite->spriteName(spriteName);
        ZoUITools::SnapSprite(sprite, true);
        side.sprites.emplace_back(sprite);
        RestPosition(side, side.sprites.size() - 1); // a script may have moved the others
    }
    AlignCenter();
    return sprite;
}

void DlgNameSpLabel::RemoveSp(UISprite* sprite)
{
    HOOK_VOID(this, sprite);
    for (Side* side : {&mLeft, &mRight})
        if (sprite && std::erase_if(side->sprites, [sprite](const Ref<UISprite>& own) { return own == sprite; }))
        {
            // Laying out the whole side closes the gap. A sprite that is in neither list is left
            // alone.
            RestPosition(*side);
            DeleteSp(*side, sprite);
        }
    AlignCenter();
}

void DlgNameSpLabel::Clear()
{
    HOOK_VOID(this);
    for (Side* side : {&mLeft, &mRight})
        while (!side->sprites.empty())
        {
            // Copied, as pop_back destroys the list's own reference.
            const Ref<UISprite> last = side->sprites.back();
            side->sprites.pop_back();
            DeleteSp(*side, last);
            mIsCleared = true;
        }
}

void DlgNameSpLabel::DeleteSp(const Side& side, UISprite* sprite)
{
    GetReady(); // a copy may have some before it is first shown
    // The side is a reference to a member, so a pool that GetReady has just made is already seen
    // here.
    if (!sprite || !side.pool)
        return;
    // The frames that a script has given it go with its picture.
    if (!side.source || !side.source->Get<UIChangeSpriteAnim>())
        ZoDraxTools::Destroy(sprite->Get<UIChangeSpriteAnim>(), true);
    side.pool->ReleaseRes(sprite->GetNode(), true);
}

// Walks outward along one side, with edge as the outer rim of what has been passed so far. For an
// unscaled name 100 wide at x 0, a _space of 4 and right sprites 20 and 30 wide, the centres come
// to 64 and 93. Sprites before first are not moved, and the edge goes on from where they stand.
void DlgNameSpLabel::RestPosition(const Side& side, std::size_t first) const
{
    engine::vec3 edge(0);
    if (_nameLabel)
    {
        const engine::Transform& name = _nameLabel->GetTransform();
        edge = name.LocalPosition();
        edge.x += side.direction * _nameLabel->localSize().x / 2 * name.LocalScale().x;
    }
    for (std::size_t i = 0; i < side.sprites.size(); ++i)
        if (const Ref<UISprite>& sprite = side.sprites[i])
        {
            const float half = sprite->localSize().x / 2;
            edge.x = i < first ? sprite->GetTransform().LocalPosition().x : edge.x + side.direction * (_space + half);
            if (i >= first)
                TransformExtensions::SetLocalPosition(sprite->GetTransform(), edge);
            edge.x += side.direction * half;
        }
}

// The name's own width cancels out, so just the sprites count: each pushes the row towards the
// other side by half of its width and space. Right sprites 20 and 30 wide with a _space of 4 give
// -12 - 17 = -29.
void DlgNameSpLabel::AlignCenter()
{
    HOOK_VOID(this);
    // Before GetReady nothing is moved; Created centres the row once that has run.
    if (!mIsReady || !GetNode())
        return;
    mIsCleared = false;
    float shift = 0;
    for (const Side* side : {&mLeft, &mRight})
        for (const Ref<UISprite>& sprite : side->sprites)
            if (sprite)
                shift -= side->direction * (_space + sprite->localSize().x) / 2;
    engine::vec3 position = GetTransform().LocalPosition();
    // The shift is in this node's units and the position in its parent's: at a scale of 0.5, -29
    // becomes -14.5.
    position.x = shift * GetTransform().LocalScale().x;
    TransformExtensions::SetLocalPosition(GetTransform(), position);
}

// Life

void DlgNameSpLabel::InitSide(Side& side, UISprite* source)
{
    // A side without a template gets no pool, and AddSp then returns null for it.
    if (!source)
        return;
    source->GetNode()->Activate(false);
    side.source = source;
    side.pool = engine::Make<UIResPool>(GetNode(), source->GetNode());
}

void DlgNameSpLabel::GetReady()
{
    if (std::exchange(mIsReady, true))
        return;
    InitSide(mLeft, _UISpriteLeft);
    InitSide(mRight, _UISpriteRight);
    InitNameLabel();
}

void DlgNameSpLabel::Created()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::Created(), this);
    DlgViewBaseSetting::Created();
    GetReady();
    AlignCenter();
}

void DlgNameSpLabel::OnRelease()
{
    HOOK_OVER_VOID(DlgViewBaseSetting::OnRelease(), this);
    DlgViewBaseSetting::OnRelease();
    for (Side* side : {&mLeft, &mRight})
    {
        // The list is emptied here, so AlignCenter below finds no sprites and puts x back to 0.
        for (const Ref<UISprite>& sprite : std::exchange(side->sprites, {})) // a copy has some that no pool knows
            DeleteSp(*side, sprite);
        // The pool stays, empty, for a dialog that comes back from the cache.
        if (side->pool)
        {
            side->pool->ReleasePool();
            side->pool->ForgetMissing();
        }
    }
    AlignCenter(); // the next user may set the same name, without sprites
}

// The pools are not listed, as a copy makes its own in GetReady.
void DlgNameSpLabel::Describe(engine::Fields& f)
{
    DlgViewBaseSetting::Describe(f);
    f("_nameLabel", _nameLabel);
    f("_UISpriteLeft", _UISpriteLeft);
    f("_UISpriteRight", _UISpriteRight);
    f("UIBgSprite", UIBgSprite);
    f("_space", _space);

    // No layout has these, but a copy needs them to lose the sprites that it has got.
    f("mLeft.sprites", mLeft.sprites);
    f("mRight.sprites", mRight.sprites);
}
