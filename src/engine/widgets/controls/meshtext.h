#pragma once

#include "engine/core/component.h"

namespace engine
{

/// The second kind of text that some layouts carry beside labels. It keeps its text and draws nothing.
class MeshText : public Component
{
public:
    std::string text;

    void Describe(Fields& f) override;
};

} // namespace engine
