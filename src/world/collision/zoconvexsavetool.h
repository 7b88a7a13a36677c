#pragma once

#include "engine/core/counted.h"

#include <cstddef>
#include <span>
#include <string>

class ZoCollide;

/// Saves the shape of one object in a file of its own, and loads it.
class ZoConvexSaveTool
{
public:
    static bool SaveCollide(const engine::Ref<ZoCollide>& collide, const std::string& pathname);
    // False when the file is missing or damaged.
    static bool LoadCollide(const std::string& path, const engine::Ref<ZoCollide>& collide);
    static bool LoadCollide(std::span<const std::byte> data, const engine::Ref<ZoCollide>& collide);

private:
    static bool LoadCollide(class ZoBinaryFile& file, ZoCollide& collide);
};
