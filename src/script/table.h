#pragma once

#include "script/function.h"

namespace script
{

template <class T>
struct Stack; // how a kind of value crosses; see stack.h, which calls need

/// A script's table. It keeps the table alive, and is inert once the machine has closed.
class Table
{
public:
    Table(std::nullptr_t = nullptr) {}
    explicit Table(engine::Ref<Reference> reference) : mReference(std::move(reference)) {}
    /// A new empty one; none without a machine.
    static Table New();

    bool IsLive() const { return mReference && mReference->IsLive(); }
    explicit operator bool() const { return IsLive(); }
    bool operator==(const Table&) const = default;
    /// Lets go of the table; twice is harmless.
    void Dispose() { mReference = nullptr; }

    /// A name for lists of what scripts hold.
    const std::string& DebugName() const;
    void DebugName(std::string name);

    /// By the whole name, with metatables: a dot is part of it. None when missing; an Error for another kind of value.
    Function GetFunction(const std::string& name) const;

    /// With metatables; the default without a machine. An Error when the value is of another kind.
    template <class T, class Key>
    T Get(const Key& key) const;
    /// Raw; nothing happens without a machine.
    template <class Key, class T>
    void Set(const Key& key, const T& value) const;
    int Length() const;

    const Reference* GetReference() const { return mReference; }

private:
    /// The table on the stack while this lives; tests false without a machine.
    class Opened
    {
    public:
        explicit Opened(const Table& table);
        Opened(const Opened&) = delete;
        ~Opened();
        explicit operator bool() const { return L; }
        int Get();  // where the value of the key on top stands now
        void Set(); // the value on top under the key below it
        lua_State* L = nullptr;

    private:
        int mTop = 0;
    };

    engine::Ref<Reference> mReference;
};

template <class T, class Key>
T Table::Get(const Key& key) const
{
    Opened table(*this);
    if (!table)
        return T();
    Stack<std::decay_t<const Key>>::Push(table.L, key);
    return Stack<T>::Read(table.L, table.Get());
}

template <class Key, class T>
void Table::Set(const Key& key, const T& value) const
{
    Opened table(*this);
    if (!table)
        return;
    Stack<std::decay_t<const Key>>::Push(table.L, key);
    Stack<std::decay_t<const T>>::Push(table.L, value);
    table.Set();
}

} // namespace script
