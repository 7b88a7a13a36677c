#pragma once

#include "engine/core/component.h"

class ZoLogicActionBar;

// What stands on the test scene's root for tools to fill.

/// Shows nothing by itself.
class ZoEditDisplayInfo : public engine::Component
{
public:
    bool Show = false;

    virtual void EachFrame();
    virtual void Gui();
};

/// The clock of an action.
class ZoEditActionDisplayInfo : public engine::Component
{
public:
    bool Show = false;
    engine::Ref<ZoLogicActionBar> Action;

    ZoEditActionDisplayInfo();
    ~ZoEditActionDisplayInfo() override;

    bool HasMissing() const;

    virtual void EachFrame();
    virtual void Gui();

protected:
    void Dead() override;
};

/// The sizes of hero and target, and a button that asks for new ones.
class ZoEditorDisplayMemory : public engine::Component
{
public:
    std::string heroMemoryDesc, targetMemoryDesc;

    /// It waits for new sizes, and shows none.
    bool IsDirty() const;
    void SetDirty(bool isDirty);
    void SetMemorySize(const std::string& hero, const std::string& target);

    void Gui();

private:
    bool mIsDirty = false;
};

/// Only marks a node.
class ZoEditorScript : public engine::Component
{
};
