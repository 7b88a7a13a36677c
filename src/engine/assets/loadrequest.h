#pragma once

#include "engine/core/operation.h"

#include <string>
#include <vector>

namespace engine
{

/// A load in the background. The reader thread reads and decodes, and the main thread makes the objects early in the
/// frame. While the application's background loading priority is low, that takes at most 4 ms a frame.
class LoadRequest : public Operation
{
public:
    /// The path of the asset, or the file of the bundle.
    virtual const std::string& Path() const = 0;

    /// Moves all loads on. The frame calls it.
    static void AdvanceAll();

    /// The loads that are not done yet. For tests and tools.
    static const std::vector<Ref<LoadRequest>>& Running();
    // For tests: while loads are held back, one ends only when its path is released or somebody asks for its result.
    static void HoldBack(bool on);
    static void Release(const std::string& path);
    /// Lets a path count as damaged, or no longer. For tests.
    static void Fail(const std::string& path, bool on = true);
    static bool MustFail(const std::string& path);

protected:
    void Start();
    /// Makes at most one object. False when the reader thread isn't ready yet.
    virtual bool Advance() = 0;
};

} // namespace engine
