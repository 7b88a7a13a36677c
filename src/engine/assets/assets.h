#pragma once

#include "engine/core/object.h"

#include <set>
#include <string>
#include <string_view>

namespace engine
{

/// What concerns the assets of all open bundles and the built-in resources.
class Assets
{
public:
    /// By whole path, "Assets/Resources/Config/x.txt", loaded if need be: how one asset finds those that it names. None
    /// when nothing open has it.
    static Ref<Object> Find(std::string_view path);

    /// Destroys, at the start of the next frame, every loaded asset that no node, component, other asset, record or
    /// script holds, until nothing more comes free. A later load makes them anew.
    static void UnloadUnused();
    /// For the frame: does what UnloadUnused asked for.
    static void Sweep();

    /// A full collection of unreferenced objects. Counted memory has none, so there is nothing to do.
    static void Collect() {}

    /// For tests.
    static const std::set<std::string>& EmptyReferences() { return sEmptyReferences; }

private:
    static inline std::set<std::string> sEmptyReferences;
    static inline bool sIsSweepWanted = false;
};

} // namespace engine
