/*
 * Builds the quads of a partly filled sprite. `FilledFill` either cuts a strip or splits the
 * sprite into one, two or four parts, each with its own share of the fill, and `RadialCut` turns
 * each part into a wedge around one of its corners. Positions and texture coordinates get the same
 * cut, so the image is uncovered and not stretched.
 */
#include "engine/widgets/sprites/uibasicsprite.h"

#include "script/hook.h"

// The quads for the filled type: a strip that grows, or a wedge that sweeps.
namespace engine
{

namespace
{

constexpr float SMALLEST_FILL = 0.001f;

UIBasicSprite::Quad QuadOf(const vec4& area)
{
    return {{{area.x, area.y}, {area.x, area.w}, {area.z, area.w}, {area.z, area.y}}};
}

void AddWedge(QuadLists lists, const vec4& area, const vec4& uv, const Color& color, float fill, bool invert,
              int corner)
{
    UIBasicSprite::Quad positions = QuadOf(area), coordinates = QuadOf(uv);
    if (!UIBasicSprite::RadialCut(positions, coordinates, Fraction(fill), invert, corner))
        return;
    for (const vec2& position : positions)
        lists.verts.emplace_back(position, 0);
    lists.uvs.insert(lists.uvs.end(), coordinates.begin(), coordinates.end());
    lists.cols.insert(lists.cols.end(), 4, color);
}

} // namespace

void UIBasicSprite::FilledFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    const float amount = Fraction(mFillAmount);
    if (amount < SMALLEST_FILL)
        return;
    const QuadLists lists{verts, uvs, cols};
    const vec4 area = drawingDimensions(), uv = drawingUVs();
    const Color color = drawingColor();
    const auto addWedge = [&](const vec4& part, float fill, bool invert, int corner)
    { AddWedge(lists, PartOf(area, part), PartOf(uv, part), color, fill, invert, corner); };

    if (amount < 1 && mFillDirection == FillDirection::Radial90)
        addWedge({0, 0, 1, 1}, amount, mInvert, 0);
    else if (amount < 1 && mFillDirection == FillDirection::Radial180)
        for (int side = 0; side < 2; ++side)
        {
            // The halves turn about the bottom centre and fill one after the other. With an amount
            // of 0.75 and no inversion, the left half gets 1.5 and is whole, and the right one
            // gets 1.5 - 1 = 0.5.
            const float left = 0.5f * static_cast<float>(side), before = static_cast<float>(mInvert ? 1 - side : side);
            addWedge({left, 0, left + 0.5f, 1}, amount * 2 - before, !mInvert, (side + 3) % 4);
        }
    else if (amount < 1 && mFillDirection == FillDirection::Radial360)
        for (int quarter = 0; quarter < 4; ++quarter)
        {
            const vec2 low = QuadOf({0, 0, 0.5f, 0.5f})[quarter];
            const int centre = (quarter + 2) % 4;
            // How many quarters are filled before this one: from the top left one
            // counterclockwise, or inverted from the top right one clockwise. An amount of 0.6
            // makes 2.4 quarters: top left and bottom left are whole, bottom right gets 0.4, and
            // top right gets -0.6 and is left out.
            const auto before = static_cast<float>(mInvert ? centre : 3 - centre);
            addWedge({low, low + 0.5f}, amount * 4 - before, mInvert, centre);
        }
    else
    {
        // A full radial sprite comes here too and gets the whole quad. An inverted vertical fill
        // of 0.25 moves the lower edge to 0.75 and leaves the top quarter.
        vec4 part(0, 0, 1, 1);
        const int axis = mFillDirection == FillDirection::Vertical;
        part[mInvert ? axis : axis + 2] = mInvert ? 1 - amount : amount;
        lists.Add(PartOf(area, part), PartOf(uv, part), color);
    }
}

bool UIBasicSprite::RadialCut(Quad& xy, Quad& uv, float fill, bool invert, int corner)
{
    HOOK(xy, uv, fill, invert, corner);
    if (fill < SMALLEST_FILL)
        return false;
    // Neighbouring corners are mirror images, so the direction of the sweep flips at odd ones.
    invert = invert != (corner & 1);
    if (!invert && fill > 0.999f)
        return true;
    const float angle = (invert ? 1 - Fraction(fill) : Fraction(fill)) * glm::half_pi<float>();
    RadialCut(xy, std::cos(angle), std::sin(angle), invert, corner);
    RadialCut(uv, std::cos(angle), std::sin(angle), invert, corner);
    return true;
}

// Moves corners onto the line of the cut but keeps all four, so a triangle is a quad with two
// corners in one place. At 30 degrees the fractions are 1 and 0.58: the cut leaves through the far
// upright side, and uninverted both upper corners land there.
void UIBasicSprite::RadialCut(Quad& xy, float cos, float sin, bool invert, int corner)
{
    HOOK_VOID(xy, cos, sin, invert, corner);
    // Where the cut leaves the quad, as fractions of its sides.
    const vec2 fractions = vec2(cos, sin) / std::max(cos, sin);
    const vec2 pivot = xy[corner & 3];
    vec2 &next = xy[(corner + 1) & 3], &opposite = xy[(corner + 2) & 3], &previous = xy[(corner + 3) & 3];
    const auto cut = [&](int axis) { return pivot[axis] + (opposite[axis] - pivot[axis]) * Fraction(fractions[axis]); };

    const bool isOdd = corner & 1;
    vec2& upright = isOdd ? previous : next; // the corner above or below the pivot
    vec2& level = isOdd ? next : previous;   // and the one beside it
    if (invert)
    {
        if (sin > cos)
            opposite.x = level.x = cut(0);
        level.y = cut(1);
    }
    else
    {
        if (cos > sin)
            opposite.y = upright.y = cut(1);
        upright.x = cut(0);
    }
}

} // namespace engine
