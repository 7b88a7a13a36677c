#pragma once

#include "engine/core/callback.h"

namespace engine
{

class Fields;

/// Finds the content of scenes: in an open bundle, or else among the built-in ones.
class SceneFile
{
public:
    /// Describes the settings that a scene has beside its nodes, such as fog and sky. It is called once for each scene,
    /// just before its nodes come to life. Settings that the scene leaves out have to take their defaults. The
    /// rendering room sets this function.
    static inline Callback<void(Fields&)> settings;
};

} // namespace engine
