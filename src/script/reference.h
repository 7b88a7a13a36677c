#pragma once

#include "engine/core/counted.h"

#include <atomic>
#include <string>
#include <vector>

struct lua_State;

namespace script
{

/// Keeps one table or function of the machine alive. All who refer to the same one share this object. It may be copied,
/// compared and let go on any thread, and turns inert when its machine closes.
class Reference : public engine::Counted
{
public:
    /// The reference to the table or function at an index of the stack.
    static engine::Ref<Reference> To(lua_State* L, int index);

    bool IsLive() const { return mIndex.load(std::memory_order_relaxed) != 0; }
    /// Where it stands in Lua's registry; 0 once its machine has closed.
    int Index() const { return mIndex.load(std::memory_order_relaxed); }
    void Push(lua_State* L) const;

    // These serve for lists of what is alive.
    std::string name;
    bool IsTable() const { return mIsTable; }
    /// Kind and address, such as "table: 0x7f12...".
    std::string Text() const;

private:
    friend class References;
    std::atomic<int> mIndex{0};
    bool mIsTable = false;
};

/// All references into the machine. Those that nobody holds any more are let go on the main thread, once a frame.
class References
{
public:
    static void Sweep();
    /// All that are alive, in the order of their indices.
    static std::vector<engine::Ref<Reference>> All();
    static void Close();
};

} // namespace script
