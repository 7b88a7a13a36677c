#pragma once

#include "engine/core/component.h"

class ZoLogicActionBar;

// These components stand on the root of the test scene. Tools fill them, and they show it on the screen.

/// A display that shows nothing by itself.
class ZoEditDisplayInfo : public engine::Component
{
public:
    bool Show = false;

    virtual void EachFrame();
    virtual void Gui();
};

/// Shows how long an action has been playing.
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

/// Shows how much memory hero and target take, and a button that asks for new numbers.
class ZoEditorDisplayMemory : public engine::Component
{
public:
    std::string heroMemoryDesc, targetMemoryDesc;

    /// Whether new numbers are wanted. None are shown until then.
    bool IsDirty() const;
    void SetDirty(bool isDirty);
    void SetMemorySize(const std::string& hero, const std::string& target);

    void Gui();

private:
    bool mIsDirty = false;
};

/// Marks a node and does nothing.
class ZoEditorScript : public engine::Component
{
};
