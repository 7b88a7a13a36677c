/*
 * Shows the cells of one texture in turn by moving the material's texture offset. First scales the
 * texture to one cell and works out an offset for each cell, which UpdateFrame then looks up by
 * index.
 */
#include "ui/anim/frames/uiframeanimationuv.h"

#include "engine/core/fields.h"
#include "script/hook.h"

namespace
{

const auto sheetAnimType = engine::Register<UIFrameAnimationUV>("UIFrameAnimationUV").Base<UIFrameAnimationBase>();

constexpr int MOST_SHEET_CELLS = 65536;

} // namespace

void UIFrameAnimationUV::First()
{
    HOOK_VOID(this);
    mRenderer = Get<engine::Renderer>();
    if (!mRenderer)
        return;
    // Dividing the limit keeps the product of the two counts from overflowing, and the checks
    // before it rule out a division by 0. With a count of 0 frames no step shows anything.
    if (countX < 1 || countY < 1 || countX > MOST_SHEET_CELLS / countY)
        return Init(0);
    if (engine::Material* material = mRenderer->Material())
        material->TextureScale("_MainTex", 1.0f / engine::vec2(countX, countY));
    const int cells = countX * countY;
    // With 4 by 2 cells, i = 5 gives (5, 1 - 5) / (4, 8) = (1.25, -0.5). As the texture repeats,
    // that is column 1 of row 1.
    for (int i = 0; i < cells; ++i)
        offsetArray.push_back(engine::vec2(i, i % countX - i) / engine::vec2(countX, cells));
    Init(cells);
}

void UIFrameAnimationUV::UpdateFrame(int ainmIndex)
{
    HOOK_VOID(this, ainmIndex);
    static const engine::PropertyId MAIN_TEXTURE = "_MainTex";
    engine::Material* const material = mRenderer ? mRenderer->Material() : nullptr;
    if (material && ainmIndex >= 0 && ainmIndex < std::ssize(offsetArray))
        material->TextureOffset(MAIN_TEXTURE, offsetArray[static_cast<std::size_t>(ainmIndex)]);
}

void UIFrameAnimationUV::Describe(engine::Fields& f)
{
    UIFrameAnimationBase::Describe(f);
    f("countX", countX);
    f("countY", countY);
}
