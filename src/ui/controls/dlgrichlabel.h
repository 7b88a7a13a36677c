#pragma once

#include "engine/widgets/sprites/uiatlas.h"

/// The settings of a label that shows its text as rich text.
class DlgRichLabel : public engine::Component
{
public:
    engine::Ref<engine::UIAtlas> atlas; // of the pictures inside the text

    void Describe(engine::Fields& f) override;
};
