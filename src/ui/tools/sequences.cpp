#include "ui/tools/zouitools.h"

#include "engine/services/regex.h"
#include "engine/services/text.h"
#include "foundation/nodes/zodraxtools.h"
#include "script/hook.h"
#include "ui/anim/frames/uichangespriteanim.h"
#include "ui/anim/frames/uichangetextureanim.h"

namespace
{

/// Adds the names of the frames after the first one, and then of those from 0 up to it.
void AppendSpriteFrames(std::vector<std::string>& names, engine::UIAtlas& atlas, const std::string& prefix, int first)
{
    bool hasWrapped = false;
    for (std::int64_t number = first + std::int64_t(1);;)
    {
        const std::string name = prefix + engine::Text(number);
        if (atlas.GetSprite(name))
        {
            if (number++ == first)
                return;
            names.push_back(name);
        }
        else if (number >= ZoUITools::DYNAMIC_SPRITE_MAX_FRAME_NUM)
            return ZoLogMan::LogError({"curAnimIndex >= DYNAMIC_SPRITE_MAX_FRAME_NUM : ", prefix});
        else
            number = std::exchange(hasWrapped, true) ? number + 1 : 0;
    }
}

} // namespace

bool ZoUITools::GetAnimSpriteInfo(const std::string& spriteName, int& animIndex, std::string& spriteNamePre)
{
    HOOK(spriteName, animIndex, spriteNamePre);
    const std::string last = spriteName.substr(spriteName.rfind('_') + 1);
    const std::optional<int> number = engine::Read<int>(last);
    animIndex = number.value_or(0);
    spriteNamePre = number ? spriteName.substr(0, spriteName.find_last_not_of(last) + 1) : "";
    return number.has_value();
}

void ZoUITools::MakeDynamicSprite(engine::UISprite* sprite, float ainmDeltaTime)
{
    HOOK_VOID(sprite, ainmDeltaTime);
    if (!sprite || !sprite->GetNode())
        return;
    const std::string name = sprite->spriteName();
    engine::UIAtlas* const atlas = name.empty() ? nullptr : sprite->atlas();
    if (atlas && !atlas->GetSprite(name))
        return ZoLogMan::LogError({"cant find ", name});

    int first = 0;
    std::string prefix;
    if (!atlas || name.find('_') == std::string::npos || !GetAnimSpriteInfo(name, first, prefix))
    {
        if (auto* running = sprite->Get<UIChangeSpriteAnim>())
            running->End();
        return;
    }
    auto* const animation = ZoDraxTools::GetOrAddComponent<UIChangeSpriteAnim>(sprite->GetNode());
    animation->_ainmDeltaTime = ainmDeltaTime;
    animation->_animSpriteNames = {name};
    AppendSpriteFrames(animation->_animSpriteNames, *atlas, prefix, first);
    animation->isOfPicture = true;
    animation->Reset();
}

bool ZoUITools::GetAnimTextureInfo(const std::string& texturePath, int& animIndex, std::string& pathFormat)
{
    HOOK(texturePath, animIndex, pathFormat);
    static const engine::Regex numbered(R"(_([0-9]+)\s*\.)");
    const auto match = numbered.Find(texturePath);
    animIndex = match ? engine::Read<int>((*match)[1]).value_or(0) : -1;
    pathFormat = match ? numbered.Replace(texturePath, "_{0}.") : "";
    return match.has_value();
}

bool ZoUITools::MakeDynamicTexture(engine::UITexture* texture, const std::string& texturePath, float ainmDeltaTime)
{
    HOOK(texture, texturePath, ainmDeltaTime);
    int first = 0;
    std::string pathFormat;
    if (!texture || !texture->GetNode() || !GetAnimTextureInfo(texturePath, first, pathFormat))
        return false;
    std::vector<std::string> paths{texturePath};
    for (std::int64_t number = first + std::int64_t(1);; ++number)
    {
        std::string path = engine::Replace(pathFormat, "{0}", engine::Text(number));
        if (!HasUIAsset(path))
            break;
        paths.push_back(std::move(path));
    }
    auto* const animation = ZoDraxTools::GetOrAddComponent<UIChangeTextureAnim>(texture->GetNode());
    animation->_ainmDeltaTime = ainmDeltaTime;
    animation->AnimTexturePaths = std::move(paths);
    animation->Reset();
    return true;
}
