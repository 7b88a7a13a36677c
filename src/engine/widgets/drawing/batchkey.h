#pragma once

#include "engine/rendering/assets/material.h"

namespace engine
{

/// What neighbouring widgets must have in common to be drawn in one call.
struct BatchKey
{
    Ref<Material> material;
    Ref<Texture> texture;
    Ref<Shader> shader;

    bool operator==(const BatchKey&) const = default;

    /// Whether the material, the texture or the shader was unloaded.
    bool HasLost() const
    {
        return (material.Identity() && !material) || (texture.Identity() && !texture) || (shader.Identity() && !shader);
    }
};

} // namespace engine
