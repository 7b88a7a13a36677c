#pragma once

#include "engine/core/object.h"

#include <set>
#include <string>
#include <string_view>

namespace engine
{

/// The assets of all open bundles and the built-in resources together.
class Assets
{
public:
    /// The asset with that whole path, such as "Assets/Resources/Config/x.txt", which is loaded if need be. Null when
    /// nothing open has it.
    static Ref<Object> Find(std::string_view path);

    /// Destroys all unused assets at the start of the next frame: those that no node, component, other asset, record or
    /// script holds. A later load makes them anew.
    static void UnloadUnused();
    /// Does what UnloadUnused has asked for. The frame calls it.
    static void Sweep();

    /// Does nothing: counted objects are freed at once, so there is no garbage to collect.
    static void Collect() {}

    /// The paths that assets have named but nothing open has. For tests.
    static const std::set<std::string>& EmptyReferences() { return sEmptyReferences; }

private:
    static inline std::set<std::string> sEmptyReferences;
    static inline bool sIsSweepWanted = false;
};

} // namespace engine
