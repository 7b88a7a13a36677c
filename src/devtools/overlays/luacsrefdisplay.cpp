/*
 * Draws two red text blocks about what the main script state holds: on the left the held objects,
 * counted by class name, and further right the live table references. Both are gathered anew on
 * each Gui call, and neither is drawn without a main state.
 */
#include "devtools/overlays/luacsrefdisplay.h"

#include "engine/core/fields.h"
#include "engine/input/gui.h"
#include "engine/services/text.h"
#include "script/reference.h"
#include "script/state.h"
#include "ui/dialog/panel/zodlgpanel.h"

namespace
{

const auto refDisplayType = engine::Register<LuaCSRefDisplay>("LuaCSRefDisplay").Base<engine::Component>();

// The colour is shared by all later drawing, so it goes back to white. The huge rectangle keeps
// long lists from being cut off.
void DrawRedBlock(float x, const std::string& text)
{
    engine::Gui::color = {1, 0, 0, 1};
    engine::Gui::Label({x, 0, 10000, 10000}, text);
    engine::Gui::color = engine::WHITE;
}

} // namespace

void LuaCSRefDisplay::Gui()
{
    HOOK_VOID(this);
    ShowObjTypeCount();
    ShowFuncRefMap();
}

// No value means that there is no script state; an empty list means that it holds no objects.
std::optional<std::vector<LuaCSRefDisplay::ObjTypeCount>> LuaCSRefDisplay::GetTypeCountList() const
{
    HOOK(this);
    if (!script::State::Main())
        return std::nullopt;
    std::vector<ObjTypeCount> counts;
    for (const script::HeldObject& held : script::HeldObjects())
    {
        const auto known = std::ranges::find(counts, held.className, &ObjTypeCount::objType);
        ObjTypeCount& count =
            known != counts.end() ? *known : counts.emplace_back(ObjTypeCount{.objType = held.className});
        ++count.objCount;
        const auto* const panel = dynamic_cast<const ZoDlgPanel*>(held.object);
        // Only objects held exactly as ZoDlgPanel add their names, not those of derived types. The
        // leading comma continues the count, as in "2, A, B".
        if (panel && *held.type == typeid(ZoDlgPanel) && !panel->IsNull())
            count.extStr += ", " + panel->PanelName();
    }
    // Being stable, the sort leaves classes with equal counts in the order they were first met.
    std::ranges::stable_sort(counts, std::greater(), &ObjTypeCount::objCount);
    return counts;
}

void LuaCSRefDisplay::ShowObjTypeCount() const
{
    HOOK_VOID(this);
    const auto counts = GetTypeCountList();
    if (!counts)
        return;
    std::string text;
    for (const ObjTypeCount& count : *counts)
        text += count.objType + " : " + engine::Text(count.objCount) + count.extStr + "\n";
    DrawRedBlock(0, text);
}

void LuaCSRefDisplay::ShowFuncRefMap() const
{
    HOOK_VOID(this);
    if (!script::State::Main())
        return;
    std::string text;
    int lines = 0;
    for (const engine::Ref<script::Reference>& reference : script::References::All())
    {
        // Skipped references do not count towards the line limit, so raising minIndex brings later
        // ones into view.
        if (!reference->IsLive() || !reference->IsTable() || reference->Index() <= minIndex)
            continue;
        text += engine::Text(reference->Index()) + " : " + reference->Text() + " (" + reference->name + ")\n";
        if (++lines > MAX_SHOW_COUNT)
            break;
    }
    DrawRedBlock(500, text);
}

void LuaCSRefDisplay::Describe(engine::Fields& f)
{
    f("minIndex", minIndex);
}
