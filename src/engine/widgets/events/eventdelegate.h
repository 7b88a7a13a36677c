#pragma once

#include "engine/core/component.h"
#include "engine/widgets/events/zoobjectpool.h"

#include <unordered_map>

namespace engine
{

/// Something to run without arguments: a callback, or an operation that a layout names on a component (see
/// `Register::Operation`). Nothing happens when it is empty or its target is gone.
class EventDelegate : public Counted
{
public:
    using Callback = engine::Callback<void()>;

    bool oneShot = false; // it leaves its list when it runs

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

    /// The operations that were found last, by the class of their target. It holds no components.
    static inline std::unordered_map<const Type*, const Type::Operation*> msCachedCallbacks;

    Callback mCallback;
    Ref<Component> mTarget;
    std::string mMethodName;
};

class EventDelegatePool
{
public:
    /// An empty delegate.
    static Ref<EventDelegate> Get();
    static void Return(const Ref<EventDelegate>& delegate);

private:
    static ZoObjectPool<EventDelegate> msEventDelegatePool;
};

/// Delegates that run in the order added. One that is removed while they run no longer runs, and one that is added then
/// waits for the next time. Whoever runs the list has to hold its owner meanwhile.
class EventDelegateList
{
public:
    /// Removes all others and adds this callback.
    void Set(EventDelegate::Callback callback, bool oneShot = false);
    /// Adds a callback, unless an equal one is there already.
    void Add(EventDelegate::Callback callback, bool oneShot = false);
    void Add(Component* target, std::string methodName, bool oneShot = false);
    bool Remove(const EventDelegate::Callback& callback);
    void Clear();
    /// Runs all of them. An exception is logged and ends only the one that threw it.
    void Execute();

    bool IsEmpty() const { return mEntries.empty(); }
    int Count() const { return static_cast<int>(mEntries.size()); }

    /// Stores the operations that are given by name. Callbacks are not stored.
    void Describe(Fields& f, const char* name);

private:
    struct Entry
    {
        Ref<EventDelegate> delegate;
        std::uint64_t serial; // rises with each one added
    };

    void Append(Ref<EventDelegate> delegate);
    Ref<EventDelegate> Take(std::vector<Entry>::iterator entry);

    std::vector<Entry> mEntries;
    std::uint64_t mLastSerial = 0;
};

} // namespace engine
