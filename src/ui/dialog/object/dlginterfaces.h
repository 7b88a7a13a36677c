#pragma once

#include "script/table.h"

class ZoDlgILuaTable
{
public:
    virtual script::Table GetLuaTable() const = 0;
    virtual void SetLuaTable(script::Table table) = 0;

protected:
    ~ZoDlgILuaTable() = default;
};

class ZoDlgIInit
{
public:
    virtual void OnCreate() = 0;
    virtual void OnInit() = 0;
    virtual void OnPostInit() = 0;

protected:
    ~ZoDlgIInit() = default;
};

/// Holds other dialog objects, and tells them whether they belong to a script.
class ZoDlgIObjectContainer
{
public:
    virtual bool IsFromLua() const = 0;
    /// Says whether the objects in it belong to a script, which then gets their events.
    virtual void SetFromLua(bool fromLua) = 0;

protected:
    ~ZoDlgIObjectContainer() = default;
};

class ZoDlgIState
{
public:
    virtual void SetHighlight(bool isHighlight) = 0;
    virtual bool IsHighlight() const = 0;
    virtual void SetGray(bool isGray) = 0;
    virtual bool IsGray() const = 0;

protected:
    ~ZoDlgIState() = default;
};
