/*
 * Draws the caret and the selection of an edited text field as plain rectangles. Show turns places
 * in the label's text into mAreas, and OnFill turns each area into a quad. OnUpdate switches the
 * caret between lit and dark and asks for a new fill only when that changes. Show and OnFill both
 * rely on the caret being the first area.
 */
#include "engine/widgets/controls/inputmarks.h"

#include "engine/core/time.h"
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
    marks->mIsUpdateDue = true;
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
    for (const PlacedCharacter& one : anchor != caret ? label.PlaceCharacters() : std::vector<PlacedCharacter>())
    {
        if (one.offset < std::min(anchor, caret) || one.offset >= std::max(anchor, caret))
            continue;
        // With only the caret in the list, the first selected character must open an area of its
        // own, or the next step would stretch the caret.
        if (areas.size() == 1 || areas.back().y != one.cell.y) // one area for each line
            areas.push_back(one.cell);
        areas.back().z = one.cell.z;
    }

    // Equal areas leave the blinking alone. Changed ones restart it, so a moved caret is lit for
    // its first 0.5 seconds: 0.7 seconds after a move it is dark, after 1.2 lit again.
    if (areas == mAreas)
        return;
    mAreas = std::move(areas);
    mShownSince = Time::Real();
    SetChanged();
}

void InputMarks::OnUpdate()
{
    UITexture::OnUpdate();
    mIsUpdateDue = true; // it blinks for as long as it lives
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
