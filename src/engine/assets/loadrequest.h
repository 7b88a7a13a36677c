#pragma once

#include "engine/core/operation.h"

#include <string>
#include <vector>

namespace engine
{

/// A load in the background. The reader thread reads and decodes; the main thread makes the objects at the start of
/// the frame, for at most 4 ms while the application's background loading priority is low.
class LoadRequest : public Operation
{
public:
    /// The asset's path, or the bundle's file.
    virtual const std::string& Path() const = 0;

    /// For the frame.
    static void AdvanceAll();

    /// Those that run, for tests and tools.
    static const std::vector<Ref<LoadRequest>>& Running();
    // For tests: while held back, a request ends only when its path is released or somebody reads its result.
    static void HoldBack(bool on);
    static void Release(const std::string& path);
    /// From now on this path counts as damaged, or no longer.
    static void Fail(const std::string& path, bool on = true);
    static bool MustFail(const std::string& path);

protected:
    void Start();
    /// Makes at most one object. False when it has to wait for the reader thread.
    virtual bool Advance() = 0;
};

} // namespace engine
