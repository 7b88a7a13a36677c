#pragma once

#include "engine/widgets/sprites/uiatlas.h"
#include "engine/widgets/text/font.h"
#include "engine/widgets/text/uifont.h"

// Two components that some layouts have. They only keep their values.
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
    /// Sets a font in the same way as UILabel::ambigiousFont.
    void ambigiousFont(Object* font);

    void Describe(Fields& f) override;
};

} // namespace engine
