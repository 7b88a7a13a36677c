#pragma once

#include "script/function.h"

namespace script
{

/// A script's table. It keeps the table alive, and is inert once the machine has closed.
class Table
{
public:
    Table(std::nullptr_t = nullptr) {}
    explicit Table(engine::Ref<Reference> reference) : mReference(std::move(reference)) {}
    /// A new empty table; none without a machine.
    static Table New();

    bool IsLive() const { return mReference && mReference->IsLive(); }
    explicit operator bool() const { return IsLive(); }
    bool operator==(const Table&) const = default;
    /// Lets go of the table; twice is harmless.
    void Dispose() { mReference = nullptr; }

    /// The name that lists of what scripts hold show for this table.
    const std::string& DebugName() const;
    void DebugName(std::string name);

    /// The function under a name, found through metatables too; a dot is part of the name. None when it is missing. Any
    /// other kind of value throws Error.
    Function GetFunction(const std::string& name) const;

    /// The value under a key, found through metatables too; the default without a machine. A value of another kind
    /// throws Error.
    template <class T, class Key>
    T Get(const Key& key) const;
    /// Sets a value without asking metatables. Without a machine nothing happens.
    template <class Key, class T>
    void Set(const Key& key, const T& value) const;
    int Length() const;

    const Reference* GetReference() const { return mReference; }

private:
    /// Keeps the table on the stack while this lives. It tests false without a machine.
    class Opened
    {
    public:
        explicit Opened(const Table& table);
        Opened(const Opened&) = delete;
        Opened& operator=(const Opened&) = delete;
        ~Opened();
        explicit operator bool() const { return L; }
        int Get();  // the place of the value whose key is on top
        void Set(); // puts the value on top under the key below it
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
