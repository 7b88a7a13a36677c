/*
 * Draws values that others supply onto the screen of the test scene. The action display reads the
 * playing time from the Action it was given. The memory display works as an exchange: its button
 * marks the numbers as dirty, whoever polls IsDirty measures again, and SetMemorySize delivers new
 * texts and clears the mark.
 */
#include "devtools/editor/editordisplays.h"

#include "action/zologicactionbar.h"
#include "engine/input/gui.h"
#include "engine/services/text.h"
#include "script/hook.h"

namespace
{

using engine::Component;
using engine::Register;

const auto displayInfoType = Register<ZoEditDisplayInfo>("ZoEditDisplayInfo").Base<Component>();
const auto actionDisplayType = Register<ZoEditActionDisplayInfo>("ZoEditActionDisplayInfo").Base<Component>();
const auto displayMemoryType = Register<ZoEditorDisplayMemory>("ZoEditorDisplayMemory").Base<Component>();
const auto editorScriptType = Register<ZoEditorScript>("ZoEditorScript").Base<Component>();

constexpr engine::Color DISPLAY_YELLOW{1, 1, 0, 1};

} // namespace

void ZoEditDisplayInfo::EachFrame()
{
    HOOK_VOID(this);
}

void ZoEditDisplayInfo::Gui()
{
    HOOK_VOID(this);
}

// The action

ZoEditActionDisplayInfo::ZoEditActionDisplayInfo() = default;
ZoEditActionDisplayInfo::~ZoEditActionDisplayInfo() = default;

bool ZoEditActionDisplayInfo::HasMissing() const
{
    HOOK(this);
    // Without an action, nothing counts as missing.
    return Action && Action->HasMissing();
}

void ZoEditActionDisplayInfo::EachFrame()
{
    HOOK_VOID(this);
}

void ZoEditActionDisplayInfo::Gui()
{
    HOOK_VOID(this);
    if (!Action)
        return;
    engine::Gui::color = DISPLAY_YELLOW;
    engine::Gui::Label({0, 5, 300, 50}, "当前动作播放时间:" + engine::Text(Action->GetActionLocalTime()));
}

void ZoEditActionDisplayInfo::Dead()
{
    // The reference is dropped here so that a dead display does not keep the action alive.
    Action = nullptr;
    Component::Dead();
}

// The sizes

bool ZoEditorDisplayMemory::IsDirty() const
{
    HOOK(this);
    return mIsDirty;
}

void ZoEditorDisplayMemory::SetDirty(bool isDirty)
{
    HOOK_VOID(this, isDirty);
    mIsDirty = isDirty;
    // Old numbers vanish as soon as new ones are wanted, so they cannot be mistaken for fresh
    // ones.
    if (isDirty)
        heroMemoryDesc = targetMemoryDesc = "";
}

void ZoEditorDisplayMemory::SetMemorySize(const std::string& hero, const std::string& target)
{
    HOOK_VOID(this, hero, target);
    heroMemoryDesc = "HeroMemory: " + hero;
    targetMemoryDesc = "TargetMemory: " + target;
    // This comes after the texts are set and leaves them as they are, since only true empties
    // them.
    SetDirty(false);
}

void ZoEditorDisplayMemory::Gui()
{
    HOOK_VOID(this);
    engine::Gui::color = DISPLAY_YELLOW;
    engine::Gui::Label({0, 60, 300, 30}, heroMemoryDesc);
    engine::Gui::Label({0, 90, 300, 30}, targetMemoryDesc);
    // The colour holds for what is drawn after it, so without this the button would be yellow too.
    engine::Gui::color = engine::WHITE;
    if (engine::Gui::Button({0, 120, 120, 20}, "Refresh Memory"))
        SetDirty(true);
}
