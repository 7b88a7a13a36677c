/*
 * Builds atlas sprites and texture widgets on a stage panel, lets one frame fill their geometry,
 * and compares the quads, colours and counts with numbers worked out by hand. A quad is four
 * vertices in a row, starting at its bottom left corner and going round by the top left unless the
 * part is turned. Areas are in widget units and texture coordinates in pixels of the 200 x 200
 * atlas. Changes to a sprite reach its geometry with the next Step, so a check has to come after
 * one.
 */
#include "stage.h"

#include "engine/rendering/device.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

struct Sprites : Stage, testing::Test
{
    using Kind = UIBasicSprite::Type;
    using Direction = UIBasicSprite::FillDirection;
    using Way = UIBasicSprite::AdvancedType;
    using Points = std::vector<vec2>;

    /// From (0, 0).
    UISprite* Of(Kind kind, const std::string& name = "plain", int width = 100, int height = 100) const
    {
        UISprite* sprite = Sprite(name);
        sprite->pivot(UIWidget::Pivot::BottomLeft);
        sprite->type(kind);
        sprite->SetDimensions(width, height);
        return sprite;
    }
    // Returns the widget's own geometry, not a copy, so a second call for the same widget changes
    // what an earlier reference shows.
    static const UIGeometry& Filled(UIWidget* widget)
    {
        widget->MarkAsChanged();
        Step();
        return widget->geometry;
    }
    /// Of one quad: from its first to its third corner, on the widget and in pixels of the texture.
    static std::pair<vec4, vec4> QuadAt(const UIGeometry& geometry, int quad)
    {
        // Corners 0 and 2 lie opposite each other and so fix the whole rectangle; at() throws if
        // the widget made fewer quads than expected.
        return {vec4(vec2(geometry.verts.at(4 * quad)), vec2(geometry.verts.at(4 * quad + 2))),
                glm::round(vec4(geometry.uvs.at(4 * quad), geometry.uvs.at(4 * quad + 2)) * 200.0f)};
    }
    static std::pair<vec4, vec4> Quad(const vec4& area, const vec4& pixels) { return {area, pixels}; }
};

// Without borders a sliced sprite is one quad, with them 3 x 3 quads or 36 vertices, and mirroring
// doubles or quadruples that. Tiling repeats only the part inside the borders, 60 x 40 pixels of
// "framed": 250 / 60 gives 5 columns and 200 / 40 gives 5 rows, thus 25 quads or 100 vertices.
TEST_F(Sprites, MakeTheVerticesOfTheirKind)
{
    const struct
    {
        Kind kind;
        std::size_t plain, framed, hollow;
    } cases[] = {{Kind::Simple, 4, 4, 4},
                 {Kind::Sliced, 4, 36, 32},
                 {Kind::Tiled, 24, 100, 100},
                 {Kind::Advanced, 4, 36, 32},
                 {Kind::Rect, 4, 4, 4},
                 {Kind::MirroredSimple, 8, 8, 8},
                 {Kind::MirroredSliced, 8, 72, 64},
                 {Kind::MirroredCrossSimple, 16, 16, 16},
                 {Kind::MirroredCrossSliced, 16, 144, 128},
                 {Kind(10), 0, 0, 0}};
    for (const auto& [kind, plain, framed, hollow] : cases)
    {
        SCOPED_TRACE(static_cast<int>(kind));
        EXPECT_EQ(Filled(Of(kind, "plain", 250, 200)).verts.size(), plain);
        UISprite* sprite = Of(kind, "framed", 250, 200);
        EXPECT_EQ(Filled(sprite).verts.size(), framed);
        // Leaving out the centre takes one quad from each sliced part, 36 to 32; tiled and simple
        // kinds keep theirs. Colours are counted here, as a gradient must still give one to each
        // vertex.
        sprite->centerType = Way::Invisible;
        sprite->applyGradient(true);
        EXPECT_EQ(Filled(sprite).cols.size(), hollow);
    }
    // Tiles of 100 pixels would need about 10^14 quads here, so the fill has to give up instead of
    // allocating them.
    EXPECT_TRUE(Filled(Of(Kind::Tiled, "plain", 1 << 30, 1 << 30)).verts.empty());
}

TEST_F(Sprites, SliceTileAndMirrorTheirTexture)
{
    UISprite* sliced = Of(Kind::Sliced, "framed", 300, 200);
    EXPECT_EQ(QuadAt(Filled(sliced), 4), Quad({10, 20, 270, 160}, {110, 120, 170, 160}));
    // The borders turn with the picture: the bottom left corner is now 30 x 40, taken from the
    // right and top borders.
    sliced->flip(UIBasicSprite::Flip::Both);
    EXPECT_EQ(QuadAt(Filled(sliced), 0), Quad({0, 0, 30, 40}, {200, 200, 170, 160}));
    // A sliced sprite can't get smaller than its borders: 10 + 30 wide and 20 + 40 high.
    sliced->SetDimensions(0, 0);
    EXPECT_EQ(sliced->localSize(), vec2(40, 60));

    EXPECT_EQ(QuadAt(Filled(Of(Kind::Tiled, "plain", 250, 130)), 5), Quad({200, 100, 250, 130}, {0, 0, 50, 30}));

    UISprite* advanced = Of(Kind::Advanced, "framed", 130, 100);
    advanced->leftType = Way::Invisible;
    advanced->bottomType = Way::Tiled;
    // An invisible left side takes its two corners along, 9 - 3 quads, and the tiled bottom adds
    // one. Its 90 units hold one whole pattern of 60, from 10 to 70, and a cut one of 30, which is
    // quad 1.
    EXPECT_EQ(Filled(advanced).verts.size(), 28u);
    EXPECT_EQ(QuadAt(advanced->geometry, 1), Quad({70, 0, 100, 20}, {110, 100, 140, 120}));

    EXPECT_EQ(QuadAt(Filled(Of(Kind::MirroredSimple)), 1), Quad({50, 0, 100, 100}, {100, 0, 0, 100}));
    // Quad 9 is the first one of the mirrored half. It begins at the middle with the right border,
    // 30 wide, read from pixel 200 back to 170.
    EXPECT_EQ(QuadAt(Filled(Of(Kind::MirroredSliced, "framed", 200)), 9),
              Quad({100, 0, 130, 20}, {200, 100, 170, 120}));
    EXPECT_EQ(QuadAt(Filled(Of(Kind::MirroredCrossSimple)), 3), Quad({100, 50, 50, 0}, {0, 0, 100, 100}));
    EXPECT_EQ(QuadAt(Filled(Of(Kind::MirroredCrossSliced, "framed", 200, 200)), 18),
              Quad({0, 0, 10, 40}, {100, 200, 110, 160}));

    UISprite* cut = Of(Kind::Rect, "plain", 200);
    cut->fillAmountXMin(0.25f);
    cut->fillAmountXMax(0.6f);
    cut->fillAmountYMax(1.5f);
    // The upper limit of 1.5 counts as 1, so the full height of 100 pixels stays; the width is
    // (0.6 - 0.25) * 200 = 70.
    EXPECT_EQ(QuadAt(Filled(cut), 0).second, vec4(25, 0, 60, 100));
    EXPECT_EQ(cut->curWidth(), 70);

    // This changes the atlas that the sprites share, so it comes after the checks of an unpadded
    // "plain". The sprite counts as 50 + 100 + 50 pixels wide, and at a widget width of 400 each
    // pixel takes two units.
    atlas->spriteList[0].padding = {50, 0, 50, 0};
    EXPECT_EQ(QuadAt(Filled(Of(Kind::Simple, "plain", 400)), 0).first, vec4(100, 0, 300, 100));
}

// A wedge is a quad with one corner doubled. The angle is measured in a unit square and then
// stretched: 0.2 of 90 degrees is 18, and 100 * tan(18) = 32.492. Half and full circles are filled
// part by part: 0.7 * 2 is one full half and 0.4 of the next, 36 degrees, which ends at 50 + 50 *
// tan(36) = 86.327. Amounts above 1 count as 1; tiny ones and NaN draw nothing.
TEST_F(Sprites, FillStripsAndWedges)
{
    const Points left{{0, 0}, {0, 100}, {50, 100}, {50, 0}}, right{{50, 0}, {50, 100}, {100, 100}, {100, 0}};
    const Points leftQuarters{{0, 0}, {0, 50}, {50, 50}, {50, 0}, {0, 50}, {0, 100}, {50, 100}, {50, 50}};
    const struct
    {
        Direction direction;
        float amount;
        bool invert;
        Points first, second = {};
    } cases[] = {
        {Direction::Horizontal, 0.5f, false, left},
        {Direction::Horizontal, 0.5f, true, right},
        {Direction::Vertical, 0.25f, true, {{0, 75}, {0, 100}, {100, 100}, {100, 75}}},
        {Direction::Radial90, 0.2f, false, {{0, 0}, {100, 32.492f}, {100, 32.492f}, {100, 0}}},
        {Direction::Radial90, 0.2f, true, {{0, 0}, {0, 100}, {32.492f, 100}, {32.492f, 100}}},
        {Direction::Radial180, 0.7f, false, left, {{50, 0}, {50, 100}, {86.327f, 100}, {86.327f, 100}}},
        {Direction::Radial180, 0.7f, true, {{13.673f, 100}, {13.673f, 100}, {50, 100}, {50, 0}}, right},
        {Direction::Radial360, 0.1f, false, {{13.673f, 100}, {13.673f, 100}, {50, 100}, {50, 50}}},
        {Direction::Radial360, 0.6f, false, leftQuarters, {{50, 0}, {50, 50}, {86.327f, 0}, {86.327f, 0}}},
        {Direction::Radial360, 7, false, {{0, 0}, {0, 100}, {100, 100}, {100, 0}}},
        {Direction::Radial360, 0.0009f, false, {}},
        {Direction::Radial90, NAN, false, {}},
    };
    UISprite* sprite = Of(Kind::Filled);
    // Taken by value, because the points of the second part are appended to the first below.
    for (auto [direction, amount, invert, expected, more] : cases)
    {
        SCOPED_TRACE(testing::Message() << static_cast<int>(direction) << ' ' << amount << ' ' << invert);
        sprite->fillDirection(direction);
        sprite->fillAmount(amount);
        sprite->invert(invert);
        // Nothing marks the widget as changed here, so the setters have to do it, or the geometry
        // of the previous case would remain.
        Step();
        expected.insert(expected.end(), more.begin(), more.end());
        ASSERT_EQ(sprite->geometry.verts.size(), expected.size());
        for (std::size_t i = 0; i < expected.size(); ++i)
        {
            EXPECT_LT(glm::distance(vec2(sprite->geometry.verts[i]), expected[i]), 0.002f) << i;
            // "plain" starts at pixel 0 and is as large as the widget, so its pixel coordinates
            // equal the positions.
            EXPECT_LT(glm::distance(sprite->geometry.uvs[i] * 200.0f, expected[i]), 0.002f) << i;
        }
    }
}

TEST_F(Sprites, ShadeWithGradientsAndLeaveMarkersAlone)
{
    const auto reds = [](UISprite* sprite, bool isHorizontal = false)
    {
        sprite->applyGradient(true);
        sprite->gradientHorizontal(isHorizontal);
        sprite->gradientBottom(BLACK);
        std::string digits; // 0 the bottom colour, 1 the middle, 2 the top
        for (const Color& color : Filled(sprite).cols)
            digits += static_cast<char>('0' + color.r * 2);
        return digits;
    };
    EXPECT_EQ(reds(Of(Kind::Simple)), "0220");
    EXPECT_EQ(reds(Of(Kind::Simple), true), "2200");
    // The first three quads are the left column from bottom to top. The border rows keep one
    // colour each, and only the middle row blends.
    EXPECT_EQ(reds(Of(Kind::Sliced, "framed")).substr(0, 12), "000002202222");
    EXPECT_EQ(reds(Of(Kind::MirroredCrossSimple), true), "1221100112211001");
    // Colour 72 belongs to quad 18, where the third part starts. That part is in the lower half,
    // so its column ends at the middle colour.
    EXPECT_EQ(reds(Of(Kind::MirroredCrossSliced, "framed")).substr(72, 12), "000001101111");

    for (const Kind kind : {Kind::Simple, Kind::Rect})
    {
        UISprite* sprite = Of(kind);
        sprite->intensity(2);
        sprite->color({0.25f, 0, 0, 1});
        EXPECT_EQ(Filled(sprite).cols[1].r, 0.5f);
        Device::answers.isLinear = true;
        // Only the rect kind turns its colour into linear space, where 0.5 becomes 0.214. The
        // answer is global and has to be set back for later tests.
        EXPECT_NEAR(Filled(sprite).cols[1].r, kind == Kind::Rect ? 0.214f : 0.5f, 0.001f);
        Device::answers.isLinear = false;
        sprite->applyGradient(true);
        sprite->SetGray(true);
        // Gray is a marker colour and must reach the vertices unchanged, even with a gradient
        // switched on.
        EXPECT_EQ(Filled(sprite).cols[0], UIWidget::msGrayColor);
    }
}

TEST_F(Sprites, ATextureWidgetShowsAPartOfItsTexture)
{
    auto* widget = Add<UITexture>();
    EXPECT_TRUE(Filled(widget).verts.empty());
    widget->mainTexture(texture);
    widget->uvRect({0.5f, 0, 0.25f, 1});
    // The rectangle holds x, y, width and height as shares of the texture: 0.5 * 200 = 100 up to
    // 0.75 * 200 = 150.
    EXPECT_EQ(QuadAt(Filled(widget), 0), Quad({-50, -50, 50, 50}, {100, 0, 150, 200}));
    EXPECT_EQ(widget->drawCall()->shader(), shader.Get());
    EXPECT_EQ(widget->physicalResolution(), vec2(150, 150));
    widget->mainTexture(Make<Texture2D>(101, 51));
    widget->MakePixelPerfect();
    // Odd sizes go up to the next even number, and the whole texture counts, not the quarter
    // shown.
    EXPECT_EQ(widget->localSize(), vec2(102, 52));
}

} // namespace
