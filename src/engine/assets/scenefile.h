#pragma once

#include "engine/core/callback.h"

namespace engine
{

class Fields;

/// Where scenes come from: an open bundle, else the built-in ones.
class SceneFile
{
public:
    /// Describes what a scene brings along beside its nodes, such as fog and sky. Called once for each scene with a
    /// reader, just before its nodes live; what the scene leaves out has to take its default. The rendering room sets
    /// it.
    static inline Callback<void(Fields&)> settings;
};

} // namespace engine
