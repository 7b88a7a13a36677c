/*
 * Turns a sprite's area, texture part and colour into quads, with one method for each way of
 * showing it. The methods rely on mOuterUV and mInnerUV, which Fill stores just before it picks
 * one of them. Stretched kinds cut the area into cells with GridOf and colour them in AddCell,
 * where the gradient comes in, while tiles from AddTiles get one flat colour. Kinds that need a
 * border fall back to a simple one when there is none.
 */
#include "engine/widgets/sprites/uibasicsprite.h"

#include "engine/widgets/wiveltools.h"
#include "script/hook.h"

// The quads for every type of sprite but the filled one.
namespace engine
{

namespace
{

/// The largest number of tiles. Only a sprite with a wrong size has more, and it is left out.
constexpr double MOST_TILES = 1 << 18;

/// The number of columns and rows. A tile side of 0 stands for one tile that is stretched over the area.
glm::ivec2 CountTiles(const vec4& area, const vec2& tile)
{
    // The count stays in double until it is checked, so a huge area can't overflow the int. An
    // area of 250 with a tile of 100 gives 2.5 and so 3 tiles. NaN fails the comparisons and ends
    // as no tiles.
    glm::dvec2 count(1);
    for (int axis = 0; axis < 2; ++axis)
        if (tile[axis] != 0)
            count[axis] = std::ceil((area[axis + 2] - area[axis]) / tile[axis] - 1e-4f); // rounding adds no sliver
    return count.x > 0 && count.y > 0 && count.x * count.y <= MOST_TILES ? glm::ivec2(count) : glm::ivec2(0);
}

/// Adds the tiles row by row from the bottom left. The last ones are cut at the edge.
void AddTiles(QuadLists lists, const vec4& area, const vec4& uv, const vec2& tile, const Color& color)
{
    const glm::ivec2 count = CountTiles(area, tile);
    for (int row = 0; row < count.y; ++row)
        for (int column = 0; column < count.x; ++column)
        {
            const vec2 low = LowOf(area) + vec2(column, row) * tile;
            vec2 high = HighOf(area), shown(1);
            for (int axis = 0; axis < 2; ++axis)
                if (tile[axis] != 0)
                {
                    // With an area of 250 and a tile of 100 the third tile starts at 200, shows 50
                    // / 100 = 0.5 of the texture part and ends at 250 instead of 300.
                    shown[axis] = Fraction((high[axis] - low[axis]) / tile[axis]);
                    high[axis] = std::min(high[axis], low[axis] + tile[axis]);
                }
            lists.Add({low, high}, PartOf(uv, {0, 0, shown}), color);
        }
}

} // namespace

// What they are made of

QuadLists UIBasicSprite::Reserved(std::size_t count, QuadLists given)
{
    // Callers have to add to the lists that are returned: after the pull these are the ones in
    // geometry, no longer the ones handed in.
    if (geometry.verts.capacity() >= count)
        return given;
    CachedGeometries::PullFromCachedGeometries(static_cast<int>(count), geometry);
    return {geometry.verts, geometry.uvs, geometry.cols};
}

vec2 UIBasicSprite::TileSize(const Texture& texture) const
{
    return vec2(mInnerUV.width, mInnerUV.height) * vec2(texture.Width(), texture.Height()) * pixelSize();
}

UIBasicSprite::Grid UIBasicSprite::GridOf(const vec4& area, bool isFlippedX, bool isFlippedY) const
{
    const vec4 outer = AreaOf(mOuterUV), inner = AreaOf(mInnerUV);
    Grid grid{{}, {LowOf(outer), LowOf(inner), HighOf(inner), HighOf(outer)}};
    vec4 borders = Borders();
    for (int axis = 0; axis < 2; ++axis)
        if (axis == 0 ? isFlippedX : isFlippedY)
        {
            std::swap(borders[axis], borders[axis + 2]);
            std::swap(grid.uv[0][axis], grid.uv[3][axis]);
            std::swap(grid.uv[1][axis], grid.uv[2][axis]);
        }
    grid.xy = {LowOf(area), LowOf(area) + LowOf(borders), HighOf(area) - HighOf(borders), HighOf(area)};
    return grid;
}

void UIBasicSprite::AddCell(QuadLists lists, const vec4& area, const vec4& uv, const Color& color, int x, int y,
                            const Shading& shading) const
{
    if (!mApplyGradient)
        return lists.Add(area, uv, color);
    lists.Add(area, uv);
    // Each corner needs one colour, in the order in which Add lays down the corners. The lines
    // stay within 0 to 3, so neither colour method skips one.
    for (const glm::ivec2 line : {glm::ivec2(x, y), {x, y + 1}, {x + 1, y + 1}, {x + 1, y}})
        if (shading.isHalf)
            AddVertexColoursHalf(lists.cols, color, line.x, line.y, shading.isTopHalf, shading.isReverse);
        else
            AddVertexColours(lists.cols, color, line.x, line.y, shading.isReverse);
}

void UIBasicSprite::AddGrid(QuadLists lists, const Grid& grid, const Color& color, const Shading& shading) const
{
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y)
            if (x != 1 || y != 1 || centerType != AdvancedType::Invisible)
                AddCell(lists, grid.Area(x, y), grid.TextureArea(x, y), color, x, y, shading);
}

// The plain types

void UIBasicSprite::SimpleFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    AddCell(Reserved(4, {verts, uvs, cols}), drawingDimensions(), drawingUVs(), drawingColor(), 1, 1, {});
}

void UIBasicSprite::SlicedFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    if (Borders() == vec4(0))
        return SimpleFill(verts, uvs, cols);
    const Grid grid = GridOf(drawingDimensions(), IsFlipped(Flip::Horizontally), IsFlipped(Flip::Vertically));
    AddGrid(Reserved(centerType == AdvancedType::Invisible ? 32 : 36, {verts, uvs, cols}), grid, drawingColor(), {});
}

void UIBasicSprite::TiledFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    const Texture* texture = mainTexture();
    const vec2 tile = texture ? TileSize(*texture) : vec2(0);
    // A missing texture has a tile of 0 and ends here too. The negated test also turns away NaN,
    // which a plain test for less than 2 would let through.
    if (!(tile.x >= 2 && tile.y >= 2))
        return;
    const vec4 area = drawingDimensions();
    const vec4 uv = GridOf(area, IsFlipped(Flip::Horizontally), IsFlipped(Flip::Vertically)).TextureArea(1, 1);
    const glm::ivec2 count = CountTiles(area, tile);
    AddTiles(Reserved(4 * count.x * count.y, {verts, uvs, cols}), area, uv, tile, drawingColor());
}

void UIBasicSprite::AdvancedFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    const Texture* texture = mainTexture();
    if (!texture)
        return;
    if (Borders() == vec4(0))
        return SimpleFill(verts, uvs, cols);
    const Color color = drawingColor();
    const vec2 tile = glm::max(TileSize(*texture), 1.0f);
    const Grid grid = GridOf(drawingDimensions(), IsFlipped(Flip::Horizontally), IsFlipped(Flip::Vertically));
    const AdvancedType columns[] = {leftType, AdvancedType::Sliced, rightType};
    const AdvancedType rows[] = {bottomType, AdvancedType::Sliced, topType};
    for (int x = 0; x < 3; ++x)
        for (int y = 0; y < 3; ++y)
        {
            // A corner goes by its column, so leftType decides both left corners. An invisible row
            // hides its corners as well, which the next test sees to.
            const AdvancedType way = x == 1 && y == 1 ? centerType : x == 1 ? rows[y] : columns[x];
            if (way == AdvancedType::Invisible || rows[y] == AdvancedType::Invisible)
                continue;
            // Tiles repeat only along an axis on which the cell would be stretched: both for the
            // centre, x for bottom and top, y for the sides. A corner stays one quad.
            const vec2 step = way == AdvancedType::Tiled ? vec2(x == 1 ? tile.x : 0, y == 1 ? tile.y : 0) : vec2(0);
            AddTiles({verts, uvs, cols}, grid.Area(x, y), grid.TextureArea(x, y), step, color);
        }
}

void UIBasicSprite::RectFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    const Color drawn = drawingColor();
    Color color = WivelTools::GammaToLinearSpace(drawn);
    if (IsMarker(drawn))
        color = {drawn.r, drawn.g, drawn.b, color.a};
    // The same fractions cut the area and the texture, so the picture is cropped and not squeezed:
    // 0.25 to 0.75 of a width of 200 draws the middle 100 units.
    const vec4 part(mFillAmountXMin, mFillAmountYMin, mFillAmountXMax, mFillAmountYMax);
    QuadLists{verts, uvs, cols}.Add(PartOf(drawingDimensions(), part), PartOf(drawingUVs(), part), color);
}

// The mirrored types: the texture is the left half, or the top left quarter

void UIBasicSprite::MirroredSimpleFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    const vec4 area = drawingDimensions(), uv = drawingUVs();
    const Color color = drawingColor();
    AddCell({verts, uvs, cols}, PartOf(area, {0, 0, 0.5f, 1}), uv, color, 1, 1, {});
    AddCell({verts, uvs, cols}, PartOf(area, {0.5f, 0, 1, 1}), {uv.z, uv.y, uv.x, uv.w}, color, 1, 1, {});
}

void UIBasicSprite::MirroredSlicedFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    if (Borders() == vec4(0))
        return MirroredSimpleFill(verts, uvs, cols);
    const vec4 area = drawingDimensions();
    const Color color = drawingColor();
    AddGrid({verts, uvs, cols}, GridOf(PartOf(area, {0, 0, 0.5f, 1}), false, false), color, {});
    AddGrid({verts, uvs, cols}, GridOf(PartOf(area, {0.5f, 0, 1, 1}), true, false), color, {});
}

void UIBasicSprite::MirroredCrossSimpleFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    const vec4 area = drawingDimensions(), uv = drawingUVs();
    const Color color = drawingColor();
    for (const bool isRight : {false, true})
        for (const bool isUpper : {true, false})
        {
            // The quarters go from the outer edge to the centre, and from the middle outwards.
            const vec4 quarter = PartOf(area, {isRight ? 1 : 0, 0.5f, 0.5f, isUpper ? 1 : 0});
            const Shading shading = mIsSigleGradient ? Shading() : Shading{!isUpper, true, isUpper};
            AddCell({verts, uvs, cols}, quarter, uv, color, 1, 1, shading);
        }
}

void UIBasicSprite::MirroredCrossSlicedFill(Verts& verts, UVs& uvs, Cols& cols)
{
    HOOK_VOID(this, verts, uvs, cols);
    if (Borders() == vec4(0))
        return MirroredCrossSimpleFill(verts, uvs, cols);
    const vec4 area = drawingDimensions();
    const Color color = drawingColor();
    for (const bool isUpper : {true, false})
        for (const bool isRight : {false, true})
        {
            const vec2 low(isRight ? 0.5f : 0, isUpper ? 0.5f : 0);
            // Here the lower cells run upwards too, as GridOf flips the texture and not the
            // positions. So it is the plain gradient that needs the reversal, and the half
            // gradient does not.
            const Shading shading = mIsSigleGradient ? Shading{!isUpper} : Shading{false, true, isUpper};
            AddGrid({verts, uvs, cols}, GridOf(PartOf(area, {low, low + 0.5f}), isRight, !isUpper), color, shading);
        }
}

} // namespace engine
