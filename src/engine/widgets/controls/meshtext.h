#pragma once

#include "engine/core/component.h"

namespace engine
{

/// A second kind of text that some layouts have beside labels. It keeps its text and draws nothing.
class MeshText : public Component
{
public:
    std::string text;

    void Describe(Fields& f) override;
};

} // namespace engine
