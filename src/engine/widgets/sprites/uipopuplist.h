#pragma once

#include "engine/widgets/sprites/uiatlas.h"
#include "engine/widgets/text/font.h"
#include "engine/widgets/text/uifont.h"

// Two components of layouts that only keep what they are given.
namespace engine
{

class UIButtonColor : public Component
{
public:
    Color defaultColor = WHITE;

    void Describe(Fields& f) override;
};

class UIPopupList : public Component
{
public:
    Ref<UIAtlas> atlas;
    Ref<Font> trueTypeFont;
    Ref<UIFont> bitmapFont;

    Object* ambigiousFont() const;
    /// As a label's.
    void ambigiousFont(Object* font);

    void Describe(Fields& f) override;
};

} // namespace engine
