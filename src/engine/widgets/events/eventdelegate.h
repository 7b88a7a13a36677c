#pragma once

#include "engine/core/component.h"
#include "engine/widgets/events/zoobjectpool.h"

#include <unordered_map>

namespace engine
{

/// Something to run without arguments: a callback, or an operation that a layout names on a component (one that its
/// class entered with `Register::Operation`). An empty one, and one whose target is gone, does nothing.
class EventDelegate : public Counted
{
public:
    using Callback = engine::Callback<void()>;

    bool oneShot = false; // leaves its list when it runs

    void Set(Callback callback);
    void Set(Component* target, std::string methodName);
    void Clear();
    /// False when there was nothing to run.
    bool Execute();

    bool Equals(const Callback& callback) const { return !IsNamed() && mCallback == callback; }
    bool operator==(const EventDelegate& other) const;
    bool IsNamed() const { return !mMethodName.empty(); }

    void Describe(Fields& f);

    static void ClearCache() { msCachedCallbacks.clear(); }

private:
    const Type::Operation* FindOperation() const;

    /// The operation found last for each class of target. By class, so that it never holds a component.
    static inline std::unordered_map<const Type*, const Type::Operation*> msCachedCallbacks;

    Callback mCallback;
    Ref<Component> mTarget;
    std::string mMethodName;
};

class EventDelegatePool
{
public:
    /// A cleared one.
    static Ref<EventDelegate> Get();
    static void Return(const Ref<EventDelegate>& delegate);

private:
    static ZoObjectPool<EventDelegate> msEventDelegatePool;
};

/// Pooled delegates that run in the order added. While they run, one that is removed no longer runs and one that is
/// added waits for the next time. Whoever executes a list holds its owner meanwhile.
class EventDelegateList
{
public:
    /// Becomes the only one.
    void Set(EventDelegate::Callback callback, bool oneShot = false);
    /// An equal one that is there already stays, and is not added again.
    void Add(EventDelegate::Callback callback, bool oneShot = false);
    void Add(Component* target, std::string methodName, bool oneShot = false);
    bool Remove(const EventDelegate::Callback& callback);
    void Clear();
    /// An exception is logged, and the next one runs.
    void Execute();

    bool IsEmpty() const { return mEntries.empty(); }
    int Count() const { return static_cast<int>(mEntries.size()); }

    /// Layouts and clones have the named ones only.
    void Describe(Fields& f, const char* name);

private:
    struct Entry
    {
        Ref<EventDelegate> delegate;
        std::uint64_t serial; // rising
    };

    void Append(Ref<EventDelegate> delegate);
    Ref<EventDelegate> Take(std::vector<Entry>::iterator entry);

    std::vector<Entry> mEntries;
    std::uint64_t mLastSerial = 0;
};

} // namespace engine
