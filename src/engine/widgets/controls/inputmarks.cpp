#include "engine/widgets/controls/inputmarks.h"

#include "engine/core/time.h"
#include "engine/services/encoding.h"
#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/wiveltools.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto inputMarksType = Register<InputMarks>("InputMarks").Base<UITexture>();

constexpr float CARET_WIDTH = 2, SELECTION_ALPHA = 0.35f;
constexpr double BLINK_SECONDS = 0.5;

} // namespace

InputMarks* InputMarks::AddTo(UILabel& label)
{
    const Ref<Node> node = WivelTools::AddChild(label.GetNode());
    node->Name("Input Caret");
    InputMarks* const marks = node->Add<InputMarks>();
    marks->mainTexture(Make<Texture2D>(1, 1, false));
    marks->pivot(label.pivot());
    node->GetTransform().LocalPosition(vec3(0));
    return marks;
}

void InputMarks::Show(const UILabel& label, std::size_t anchor, std::size_t caret)
{
    SetDimensions(label.width(), label.height());
    depth(label.depth() + 1);
    color({label.color().r, label.color().g, label.color().b, 1});

    const float lineHeight = static_cast<float>(label.finalFontSize());
    const vec2 foot = label.CaretPosition(caret);
    std::vector<vec4> areas{{foot.x - CARET_WIDTH / 2, foot.y, foot.x + CARET_WIDTH / 2, foot.y + lineHeight}};
    const std::size_t end = std::min(std::max(anchor, caret), label.text().size());
    for (std::size_t place = std::min(anchor, caret); anchor != caret && place <= end;)
    {
        const vec2 at = label.CaretPosition(place);
        if (areas.size() == 1 || areas.back().y != at.y) // one area for each line
            areas.emplace_back(at, at.x, at.y + lineHeight);
        areas.back().z = at.x;
        place < end ? void(NextCharacter(label.text(), place)) : void(++place);
    }
    if (areas == mAreas)
        return;
    mAreas = std::move(areas);
    mShownSince = Time::Real();
    SetChanged();
}

void InputMarks::OnUpdate()
{
    UITexture::OnUpdate();
    const bool isLit = std::fmod(Time::Real() - mShownSince, 2 * BLINK_SECONDS) < BLINK_SECONDS;
    if (std::exchange(mIsCaretLit, isLit) != isLit)
        SetChanged();
}

void InputMarks::OnFill(Verts& verts, UVs& uvs, Cols& cols)
{
    for (const vec4& area : mAreas)
    {
        Color tint = drawingColor();
        tint.a *= &area != &mAreas.front() ? SELECTION_ALPHA : mIsCaretLit ? 1 : 0;
        Fill(verts, uvs, cols, area.x, area.z, area.y, area.w, 0, 1, 0, 1, tint);
    }
}

} // namespace engine
