#pragma once

#include "engine/core/frame.h"
#include "engine/input/screen.h"
#include "engine/widgets/drawing/uidrawcall.h"
#include "engine/widgets/drawing/uidrawcallmatpool.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/uianchor.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/wiveltools.h"

/// A panel for widgets made in code, with the test font and an atlas of 200 x 200 pixels: "plain" is its bottom left
/// quarter, and "framed" its top right one with borders of 10, 20, 30 and 40.
struct Stage
{
    template <class T>
    using Ref = engine::Ref<T>;

    Stage()
    {
        atlas->spriteMaterial = engine::Make<engine::Material>(shader);
        atlas->spriteMaterial->MainTexture(texture);
        atlas->spriteList = {{"plain", 0, 0, 100, 100}, {"framed", 100, 100, 100, 100, {10, 20, 30, 40}}};
    }
    ~Stage()
    {
        engine::Frame::End();
        engine::UIDrawcallMatPool::Instance().Clear(); // or it would keep the shader
        engine::Screen::Resize(1920, 1080);
    }

    /// On a new node below another, or below the panel.
    template <class T>
    T* Add(const engine::Component* parent = nullptr) const
    {
        return engine::WivelTools::AddChild((parent ? parent : panel.Get())->GetNode())->template Add<T>();
    }
    engine::UISprite* Sprite(const std::string& name = "plain", const engine::Component* parent = nullptr) const
    {
        auto* sprite = Add<engine::UISprite>(parent);
        sprite->atlas(atlas);
        sprite->spriteName(name);
        return sprite;
    }
    engine::UILabel* Label(const std::string& text, const engine::Component* parent = nullptr) const
    {
        auto* label = Add<engine::UILabel>(parent);
        label->trueTypeFont(font);
        label->fontSize(20);
        label->text(text);
        return label;
    }

    /// A frame with the passes that place and draw.
    static void Step(double seconds = 0.02)
    {
        engine::Frame::Run(seconds);
        engine::UIRoot::UpdateUIRoots();
        engine::UIAnchor::UpdateUIAnchor();
        engine::UIRect::UpdateUIRects();
        engine::UIPanel::LateUpdateUIPanels();
    }

    Ref<engine::Shader> shader = engine::Shader::Parse("name Unlit/Transparent Colored\ntexture _MainTex\n"
                                                       "float _Glow 0\n[pass Base]\n[vertex]\n;\n[fragment]\n;\n");
    Ref<engine::Texture> texture = engine::Make<engine::Texture2D>(200, 200);
    Ref<engine::Node> atlasNode = engine::Make<engine::Node>("atlas");
    Ref<engine::UIAtlas> atlas = atlasNode->Add<engine::UIAtlas>();
    Ref<engine::Font> font = engine::Font::ForTests();
    Ref<engine::UIPanel> panel = engine::Node::New("panel")->Add<engine::UIPanel>();
};
