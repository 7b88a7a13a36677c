/*
 * Loads the fonts, atlases and materials that a layout's entries name by path and puts them into
 * the widgets. LoadAllRefrence finds the component on a layout's node, and each entry then turns
 * its font and atlas paths into those of the current language. What is loaded goes through the
 * entry's three holds, which remember the path really taken. Dead lets the holds go and empties
 * the widgets, and Describe carries the held paths over to a clone.
 */
#include "ui/toolkit/uiresconfig.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/rendering/assets/material.h"
#include "foundation/config/commonutility.h"
#include "foundation/zolanguage.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"
#include "ui/tools/zouitools.h"

namespace
{

const auto resConfigType = engine::Register<UIResConfig>("UIResConfig").Base<engine::Component>();
// The numbers follow the order of the enumerators, so a new kind needs its place in both lists.
const bool refTypesAreNamed = engine::Enumeration::Enter<UIResConfig::RefType>(
    {{"DynamicFontLabel", 0}, {"BMFontLabel", 1}, {"Sprite", 2}, {"Texture", 3}, {"PopupList", 4}, {"RichLabel", 5}});

// Takes the asset through the hold where the resource manager has it. With a manager but no such
// asset, or an empty path, the result is null; only without a manager are the built-in resources
// asked.
engine::Ref<engine::Object> FetchInto(AssetHold& hold, const std::string& path)
{
    ZoResourceMan* const resources = ZoEngineRoot::ResMgr();
    if (resources && !path.empty() && resources->HasAsset(path))
        return hold.Load(path);
    // An earlier asset is given back even if nothing replaces it, so that a failed load does not
    // leave the old one held.
    hold.Release();
    return resources ? nullptr : CommonUtility::GetAsset(path); // the built-in resources count no references
}

engine::Ref<engine::Node> FetchNodeInto(AssetHold& hold, const std::string& path)
{
    return engine::Cast<engine::Node>(FetchInto(hold, path));
}

/// A clone reads the path that its source holds, and takes a reference of its own.
void DescribeHold(engine::Fields& f, const char* name, AssetHold& hold)
{
    std::string path = hold.Path();
    f(name, path);
    // The path differs only if the field visitor has read another one in. When fields are merely
    // written out it is unchanged, and nothing is loaded.
    if (path != hold.Path())
        FetchInto(hold, path);
}

/// Gives a label or a pop-up list its font.
template <class Widget>
void PutFont(Widget& widget, const engine::Ref<engine::Object>& font, bool isDynamic)
{
    // A dynamic font is handed over as it is, so a null one clears the widget's font. A bitmap
    // font comes as a node that carries a UIFont; without a node the widget keeps the font it had.
    if (isDynamic)
        widget.ambigiousFont(font);
    else if (const engine::Ref<engine::Node> node = engine::Cast<engine::Node>(font))
        widget.ambigiousFont(node->Get<engine::UIFont>());
}

std::string PlaceOf(const engine::Component& component)
{
    return ZoUITools::GetHierarchy(component.GetNode(), true);
}

} // namespace

void UIResConfig::UIResRef::Load()
{
    using Kind = ZoLanguage::ENUM_LANGUAGE_RES;
    // The language is asked at each load and the translated path stays local, so the entry keeps
    // its neutral paths for the next load.
    const std::string atlas = ZoLanguage::GetPathByCurLanguage(altlasPath, Kind::LANGUAGE_RES_ALTAS);
    const std::string font = ZoLanguage::GetPathByCurLanguage(fontPath, Kind::LANGUAGE_RES_FONT);
    // The widgets that are set decide what is loaded, while refType only tells the kind of font.
    // Label and pop-up list share mFont; sprite, pop-up list and rich label share mAtlas.
    if (label)
        Load_UILabel(font);
    if (sprite)
        Load_UISprite(atlas);
    if (popList)
        Load_UIPopupList(atlas, font);
    if (richLabel)
        Load_DlgRichLabel(atlas);
}

void UIResConfig::UIResRef::Load_UILabel(const std::string& font)
{
    const engine::Ref<engine::Object> asset = FetchInto(mFont, font);
    PutFont(*label, asset, IsDynamic());
    if (!asset)
        ZoLogMan::LogError({"load font error : fontpath: ", font, ", label : ", PlaceOf(*label)});
}

void UIResConfig::UIResRef::Load_UISprite(const std::string& atlas)
{
    const engine::Ref<engine::Node> node = FetchNodeInto(mAtlas, atlas);
    // Without an atlas the material is not tried either, and the sprite keeps what it shows.
    if (!node)
        return ZoLogMan::LogError(
            {"load sprite error load atlas is null: altlasPath: ", atlas, ", gameobj:", PlaceOf(*sprite)});
    sprite->atlas(node->Get<engine::UIAtlas>());
    // Having no material path is no error. Unlike the atlas path, this one is not translated by
    // language.
    if (materialPath.empty())
        return;
    if (const auto material = engine::Cast<engine::Material>(FetchInto(mMaterial, materialPath)))
        sprite->material(material);
    else
        ZoLogMan::LogError({"load sprite error load mat is null: altlasPath: ", atlas, ", gameobj:", PlaceOf(*sprite),
                            " matpath: ", materialPath});
}

void UIResConfig::UIResRef::Load_UIPopupList(const std::string& atlas, const std::string& font)
{
    const engine::Ref<engine::Object> asset = FetchInto(mFont, font);
    // A missing font is only reported here; the list still gets its atlas.
    if (!asset)
        ZoLogMan::LogError({"load poplist error : fontpath: ", font, " gameobj:", PlaceOf(*popList)});
    PutFont(*popList, asset, IsDynamic());
    if (const engine::Ref<engine::Node> node = FetchNodeInto(mAtlas, atlas))
        popList->atlas = node->Get<engine::UIAtlas>();
    else
        ZoLogMan::LogError(
            {"load sprite error load atlas is null: altlasPath: ", atlas, " gameobj:", PlaceOf(*popList)});
}

void UIResConfig::UIResRef::Load_DlgRichLabel(const std::string& atlas)
{
    if (const engine::Ref<engine::Node> node = FetchNodeInto(mAtlas, atlas))
        richLabel->atlas = node->Get<engine::UIAtlas>();
    else
        ZoLogMan::LogError({"load richLabel error : altlasPath: ", atlas, " gameobj:", PlaceOf(*richLabel)});
}

void UIResConfig::UIResRef::ReleaseAsset()
{
    mFont.Release();
    mAtlas.Release();
    mMaterial.Release();
    // Each of these four returns at once if its widget is not set, so all can run for any kind of
    // entry.
    Release_UILabel();
    Release_UISprite();
    Release_UIPopupList();
    Release_DlgRichLabel();
}

void UIResConfig::UIResRef::Release_UILabel() const
{
    if (!label)
        return;
    if (IsDynamic())
        label->ambigiousFont(nullptr);
    else
        label->bitmapFont(nullptr);
}

void UIResConfig::UIResRef::Release_UISprite() const
{
    if (!sprite)
        return;
    sprite->atlas(nullptr);
    sprite->material(nullptr);
}

void UIResConfig::UIResRef::Release_UIPopupList() const
{
    if (!popList)
        return;
    // A dynamic entry clears both font fields, a bitmap entry only the second.
    if (IsDynamic())
        popList->trueTypeFont = nullptr;
    popList->bitmapFont = nullptr;
    popList->atlas = nullptr;
}

void UIResConfig::UIResRef::Release_DlgRichLabel() const
{
    if (richLabel)
        richLabel->atlas = nullptr;
}

void UIResConfig::UIResRef::Describe(engine::Fields& f)
{
    f("refType", refType);
    f("label", label);
    f("sprite", sprite);
    f("texture", texture);
    f("popList", popList);
    f("richLabel", richLabel);
    f("fontPath", fontPath);
    f("altlasPath", altlasPath);
    f("materialPath", materialPath);
    // These are the translated paths in use, apart from the neutral ones above. They come last,
    // when the entry's other fields are in place.
    DescribeHold(f, "loadedFontPath", mFont);
    DescribeHold(f, "loadedAtlasPath", mAtlas);
    DescribeHold(f, "loadedMaterialPath", mMaterial);
}

void UIResConfig::LoadAllRefrence(engine::Node* layout)
{
    if (UIResConfig* config = layout ? layout->Get<UIResConfig>() : nullptr)
        config->LoadRefrence();
}

void UIResConfig::LoadRefrence()
{
    for (UIResRef& entry : RefArray)
        entry.Load();
}

void UIResConfig::Dead()
{
    // The entries are moved out first, so RefArray is already empty while they are released and a
    // second call would find nothing to give back.
    for (UIResRef& entry : std::exchange(RefArray, {}))
        entry.ReleaseAsset();
    Component::Dead();
}

void UIResConfig::Describe(engine::Fields& f)
{
    f("RefArray", RefArray);
}
