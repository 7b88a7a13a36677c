#pragma once

#include <atomic>
#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <utility>

namespace engine
{

/// Something that several owners hold through Ref, and that is freed with the last of them. Made with Make<T>().
class Counted
{
public:
    Counted() = default;
    Counted(const Counted&) {}
    Counted& operator=(const Counted&) { return *this; }
    virtual ~Counted() = default;

    /// True once the object was destroyed. Its memory stays as long as somebody holds it.
    bool IsDestroyed() const { return mDestroyed; }

    void Hold() const { mHolders.fetch_add(1, std::memory_order_relaxed); }
    void LetGo() const
    {
        if (mHolders.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete this;
    }
    std::int32_t Holders() const { return mHolders.load(std::memory_order_relaxed); }

protected:
    void MarkDestroyed() { mDestroyed = true; }

private:
    mutable std::atomic<std::int32_t> mHolders{1}; // Make takes over this first hold
    bool mDestroyed = false;
};

struct EmptyReference : std::logic_error
{
    EmptyReference() : std::logic_error("an empty reference was used") {}
};

/// Holds a counted object. Once the object is destroyed, the reference tests false and equals null. It can still be
/// told apart from other references, so that a map finds it and it can be taken out.
template <class T>
class Ref
{
public:
    Ref(std::nullptr_t = nullptr) {}
    Ref(T* object) : mObject(object)
    {
        if (mObject)
            mObject->Hold();
    }
    Ref(const Ref& other) : Ref(other.mObject) {}
    Ref(Ref&& other) noexcept : mObject(std::exchange(other.mObject, nullptr)) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Identity())) {}
    template <class U>
    requires std::convertible_to<U*, T*> Ref(Ref<U>&& other) : mObject(other.Release()) {}
    ~Ref()
    {
        if (mObject)
            mObject->LetGo();
    }
    Ref& operator=(Ref other) noexcept
    {
        std::swap(mObject, other.mObject);
        return *this;
    }

    /// Makes a reference that takes over an existing hold on the object.
    static Ref Adopt(T* object)
    {
        Ref reference;
        reference.mObject = object;
        return reference;
    }
    T* Release() { return std::exchange(mObject, nullptr); }

    /// The object while it lives, otherwise null.
    T* Get() const { return mObject && !mObject->IsDestroyed() ? mObject : nullptr; }
    /// The object, even when it is destroyed.
    T* Identity() const { return mObject; }

    explicit operator bool() const { return Get() != nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const
    {
        if (!mObject)
            throw EmptyReference();
        return mObject;
    }
    T& operator*() const { return *operator->(); }

private:
    T* mObject = nullptr;
};

template <class T, class U>
bool operator==(const Ref<T>& a, const Ref<U>& b)
{
    const Counted* left = a.Identity();
    const Counted* right = b.Identity();
    return left == right || (!left && right->IsDestroyed()) || (!right && left->IsDestroyed());
}
template <class T>
bool operator==(const Ref<T>& a, std::nullptr_t)
{
    return !a;
}
template <class T, class U>
bool operator==(const Ref<T>& a, U* b)
{
    return b ? a.Identity() == b : !a;
}

template <class T, class... Arguments>
Ref<T> Make(Arguments&&... arguments)
{
    return Ref<T>::Adopt(new T(std::forward<Arguments>(arguments)...));
}

/// An object as another class; null when it is not of that class.
template <class T, class U>
Ref<T> Cast(const Ref<U>& object)
{
    return dynamic_cast<T*>(object.Identity());
}

/// Something with one owner, mostly a manager, which others may outlive. They keep its watch, whose `object` turns null
/// when it is gone.
class Watched
{
public:
    struct Watch : Counted
    {
        Watched* object = nullptr;
    };

    Watched() { mWatch->object = this; }
    Watched(const Watched&) : Watched() {}
    Watched& operator=(const Watched&) { return *this; }
    virtual ~Watched() { mWatch->object = nullptr; }

    const Ref<Watch>& GetWatch() const { return mWatch; }

private:
    Ref<Watch> mWatch = Make<Watch>();
};

} // namespace engine

template <class T>
struct std::hash<engine::Ref<T>>
{
    std::size_t operator()(const engine::Ref<T>& reference) const
    {
        return std::hash<const void*>()(static_cast<const engine::Counted*>(reference.Identity()));
    }
};
