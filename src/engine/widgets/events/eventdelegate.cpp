/*
 * Stores callbacks and named operations and runs them in the order added. A list takes its
 * delegates from a shared pool and returns them when they are removed, were equal to one already
 * there, or have run as one-shots. Rising serial numbers keep a run in order while the delegates
 * themselves change the list.
 */
#include "engine/widgets/events/eventdelegate.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "script/hook.h"

#include <algorithm>

namespace engine
{

void EventDelegate::Set(Callback callback)
{
    HOOK_VOID(this, callback);
    // A delegate has either a callback or a named operation, so setting one kind wipes the other.
    mTarget = nullptr;
    mMethodName.clear();
    mCallback = std::move(callback);
}

void EventDelegate::Set(Component* target, std::string methodName)
{
    HOOK_VOID(this, target, methodName);
    mTarget = target;
    mMethodName = std::move(methodName);
    mCallback = nullptr;
}

void EventDelegate::Clear()
{
    HOOK_VOID(this);
    Set(nullptr);
    oneShot = false;
}

const Type::Operation* EventDelegate::FindOperation() const
{
    const Type* const type = Type::Of(*mTarget);
    if (!type)
        return nullptr;
    // One operation is remembered for each class. Another name replaces it, and a name that wasn't
    // found is looked up again the next time.
    const Type::Operation*& last = msCachedCallbacks[type];
    if (!last || last->name != mMethodName)
        last = type->FindOperation(mMethodName);
    return last;
}

bool EventDelegate::Execute()
{
    HOOK(this);
    // A callback whose target is gone falls through to the named part, which is empty then, and
    // the result is false.
    if (mCallback && !mCallback.IsTargetGone())
    {
        mCallback();
        return true;
    }
    // What runs may clear this delegate: it runs from a copy of its target.
    const Ref<Component> target = mTarget;
    if (!target || !IsNamed())
        return false;
    if (const Type::Operation* operation = FindOperation())
    {
        operation->run(*target, {});
        return true;
    }
    Console::Error("A component of \"" + target->Name() + "\" has no operation \"" + mMethodName + "\"");
    return false;
}

bool EventDelegate::operator==(const EventDelegate& other) const
{
    // Compared by identity, so different targets don't become equal once they are gone. The
    // one-shot mark doesn't count.
    return mCallback == other.mCallback && mTarget.Identity() == other.mTarget.Identity() &&
           mMethodName == other.mMethodName;
}

void EventDelegate::Describe(Fields& f)
{
    f("target", mTarget);
    f("methodName", mMethodName);
    f("oneShot", oneShot);
}

ZoObjectPool<EventDelegate> EventDelegatePool::msEventDelegatePool;

Ref<EventDelegate> EventDelegatePool::Get()
{
    HOOK();
    Ref<EventDelegate> delegate = msEventDelegatePool.Get();
    // A reused delegate must not bring along an old one-shot mark or target.
    delegate->Clear();
    return delegate;
}

void EventDelegatePool::Return(const Ref<EventDelegate>& delegate)
{
    HOOK_VOID(delegate);
    if (!delegate)
        return;
    delegate->Clear(); // one that waits in the pool holds no target
    msEventDelegatePool.Return(delegate);
}

void EventDelegateList::Set(EventDelegate::Callback callback, bool oneShot)
{
    Clear();
    Add(std::move(callback), oneShot);
}

void EventDelegateList::Add(EventDelegate::Callback callback, bool oneShot)
{
    Ref<EventDelegate> delegate = EventDelegatePool::Get();
    delegate->Set(std::move(callback));
    delegate->oneShot = oneShot;
    Append(std::move(delegate));
}

void EventDelegateList::Add(Component* target, std::string methodName, bool oneShot)
{
    Ref<EventDelegate> delegate = EventDelegatePool::Get();
    delegate->Set(target, std::move(methodName));
    delegate->oneShot = oneShot;
    Append(std::move(delegate));
}

void EventDelegateList::Append(Ref<EventDelegate> delegate)
{
    // The entry that is already there stays as it is, with its place and its one-shot mark, even
    // if the new one differs in that mark.
    if (std::ranges::any_of(mEntries, [&](const Entry& entry) { return *entry.delegate == *delegate; }))
        EventDelegatePool::Return(delegate);
    else
        mEntries.push_back({std::move(delegate), ++mLastSerial});
}

Ref<EventDelegate> EventDelegateList::Take(std::vector<Entry>::iterator entry)
{
    Ref<EventDelegate> delegate = std::move(entry->delegate);
    mEntries.erase(entry);
    return delegate;
}

bool EventDelegateList::Remove(const EventDelegate::Callback& callback)
{
    const auto found =
        std::ranges::find_if(mEntries, [&](const Entry& entry) { return entry.delegate->Equals(callback); });
    if (found == mEntries.end())
        return false;
    EventDelegatePool::Return(Take(found));
    return true;
}

void EventDelegateList::Clear()
{
    // Taking from the end spares the others from moving up. Each entry has left the list before
    // the pool clears its delegate.
    while (!mEntries.empty())
        EventDelegatePool::Return(Take(mEntries.end() - 1));
}

void EventDelegateList::Execute()
{
    // Entries are only appended, so their serials rise, and the next one is found by serial
    // because positions may shift. With 3, 5 and 8, if 3 removes 5 and adds 9, then 8 runs next
    // and 9 is past the last.
    for (std::uint64_t done = 0, last = mLastSerial;;)
    {
        const auto next = std::ranges::upper_bound(mEntries, done, {}, &Entry::serial);
        if (next == mEntries.end() || next->serial > last)
            return;
        done = next->serial;
        const bool isOneShot = next->delegate->oneShot;
        // A one-shot leaves the list before it runs; otherwise an equal one added meanwhile would
        // be refused as a duplicate. The reference keeps the delegate alive if it is removed while
        // it runs.
        const Ref<EventDelegate> delegate = isOneShot ? Take(next) : next->delegate; // it may add itself anew
        try
        {
            delegate->Execute();
        }
        catch (...)
        {
            ReportException();
        }
        if (isOneShot)
            EventDelegatePool::Return(delegate);
    }
}

void EventDelegateList::Describe(Fields& f, const char* name)
{
    std::vector<Ref<EventDelegate>> named;
    for (const Entry& entry : mEntries)
        if (entry.delegate->IsNamed())
            named.push_back(entry.delegate);
    f(name, named);
    if (!f.IsReading())
        return;
    // What was read replaces the named entries. Callbacks stay, and now run before the named ones,
    // which get new serials.
    std::erase_if(mEntries, [](const Entry& entry) { return entry.delegate->IsNamed(); });
    for (Ref<EventDelegate>& delegate : named)
        mEntries.push_back({std::move(delegate), ++mLastSerial});
}

} // namespace engine
