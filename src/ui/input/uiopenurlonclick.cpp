/*
 * On a click, looks up the link under the UI camera's last world position in the label on the same
 * node and opens it.
 */
#include "ui/input/uiopenurlonclick.h"

#include "engine/services/weblinks.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/text/uilabel.h"
#include "script/hook.h"

namespace
{

const auto openUrlType = engine::Register<UIOpenUrlOnClick>("UIOpenUrlOnClick").Base<engine::Component>();

} // namespace

void UIOpenUrlOnClick::OnClick()
{
    HOOK_VOID(this);
    const auto* const label = Get<engine::UILabel>();
    // A node without a label ignores the click.
    if (!label)
        return;
    const engine::vec3 point = engine::UICamera::lastWorldPosition;
    const std::string link = label->GetUrlAtPosition(point);
    if (!link.empty() && label->GetCharacterIndexAtPosition(point, true) >= 1)
        engine::WebLinks::Open(link);
}
