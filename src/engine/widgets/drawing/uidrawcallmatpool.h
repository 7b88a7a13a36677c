#pragma once

#include "engine/rendering/assets/material.h"

#include <unordered_map>

namespace engine
{

/// The materials that draw calls had for themselves, kept for the next ones.
class UIDrawcallMatPool
{
public:
    static UIDrawcallMatPool& Instance();

    /// None for no shader.
    Ref<Material> GetMatFromPool(Shader* shader);
    void ReturnMatToPool(Material* material);
    void Clear();

private:
    std::unordered_map<Ref<Shader>, std::vector<Ref<Material>>> pool;
};

} // namespace engine
