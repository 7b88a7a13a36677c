#pragma once

#include "engine/widgets/sprites/uiatlas.h"

/// For authors: keeps the borders of an atlas's sprites while the atlas is made anew.
class UIAtlasTempData : public engine::Component
{
public:
    std::vector<engine::UISpriteData> spriteList;

    void CopyFromAtlas(const engine::UIAtlas* atlas);
    void CopyBorderToAtlas(engine::UIAtlas* atlas) const;

    void Describe(engine::Fields& f) override;
};
