#pragma once

#include "engine/rendering/assets/material.h"

#include <unordered_map>

namespace engine
{

/// Keeps the materials of ended draw calls for new ones.
class UIDrawcallMatPool
{
public:
    static UIDrawcallMatPool& Instance();

    /// A material with that shader; null without a shader.
    Ref<Material> GetMatFromPool(Shader* shader);
    void ReturnMatToPool(Material* material);
    void Clear();

private:
    std::unordered_map<Ref<Shader>, std::vector<Ref<Material>>> pool;
};

} // namespace engine
