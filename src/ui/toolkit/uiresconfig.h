#pragma once

#include "engine/widgets/sprites/uipopuplist.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/text/uilabel.h"
#include "resources/assethold.h"
#include "ui/controls/text/dlgrichlabel.h"

/// Names the fonts, atlases and materials of a layout's widgets by path, so that the layout refers to none of them and
/// each language can have its own. A loaded layout holds these assets, and so does every clone of it.
class UIResConfig : public engine::Component
{
public:
    enum class RefType
    {
        DynamicFontLabel, // all others take a bitmap font
        BMFontLabel,
        Sprite,
        Texture,
        PopupList,
        RichLabel
    };

    class UIResRef
    {
    public:
        RefType refType = RefType::DynamicFontLabel;
        engine::Ref<engine::UILabel> label;
        engine::Ref<engine::UISprite> sprite;
        engine::Ref<engine::UITexture> texture; // nothing is loaded for it
        engine::Ref<engine::UIPopupList> popList;
        engine::Ref<DlgRichLabel> richLabel;
        std::string fontPath, altlasPath, materialPath;

        void Load();
        /// Gives back what was loaded, whatever the language is by now, and empties the widgets.
        void ReleaseAsset();
        void Describe(engine::Fields& f);

    private:
        void Load_UILabel(const std::string& font);
        void Load_UISprite(const std::string& atlas);
        void Load_UIPopupList(const std::string& atlas, const std::string& font);
        void Load_DlgRichLabel(const std::string& atlas);
        void Release_UILabel() const;
        void Release_UISprite() const;
        void Release_UIPopupList() const;
        void Release_DlgRichLabel() const;
        bool IsDynamic() const { return refType == RefType::DynamicFontLabel; }

        AssetHold mFont, mAtlas, mMaterial;
    };

    std::vector<UIResRef> RefArray;

    /// Loads all that the UIResConfig of a new layout names; nothing happens to a node without this component.
    static void LoadAllRefrence(engine::Node* layout);
    void LoadRefrence();

    void Describe(engine::Fields& f) override;

protected:
    void Dead() override;
};
