/*
 * Describes an atlas and finds its pictures by name with a linear search; the pointers it returns
 * lead into spriteList and last only until that list is changed.
 */
#include "engine/widgets/sprites/uiatlas.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredAtlas = Register<UIAtlas>("UIAtlas").Base<Component>();

} // namespace

void UISpriteData::Describe(Fields& f)
{
    f("name", name);
    f("x", x);
    f("y", y);
    f("width", width);
    f("height", height);
    f("border", border);
    f("padding", padding);
}

Texture* UIAtlas::texture() const
{
    static const PropertyId MAIN_TEXTURE = "_MainTex";
    return spriteMaterial ? spriteMaterial->Texture(MAIN_TEXTURE) : nullptr;
}

UISpriteData* UIAtlas::GetSprite(const std::string& name)
{
    HOOK(this, name);
    const auto found = std::ranges::find(spriteList, name, &UISpriteData::name);
    return found == spriteList.end() ? nullptr : &*found;
}

UISpriteData* UIAtlas::FindSprite(const std::string& name, std::size_t& hint)
{
    // The hint may be out of range or out of date, so both are checked before it is used. After a
    // miss it is the list's size, and the next call searches from the start again.
    if (hint < spriteList.size() && spriteList[hint].name == name)
        return &spriteList[hint];
    hint = static_cast<std::size_t>(std::ranges::find(spriteList, name, &UISpriteData::name) - spriteList.begin());
    return hint < spriteList.size() ? &spriteList[hint] : nullptr;
}

void UIAtlas::Describe(Fields& f)
{
    f("material", spriteMaterial);
    f("sprites", spriteList);
    f("pixelSize", pixelSize);
}

} // namespace engine
