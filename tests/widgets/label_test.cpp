/*
 * Tests labels and their relatives by laying out text and comparing the result with numbers that
 * follow from simple character widths. The stage provides the panel, atlas and font, while
 * RealFont() loads a real one where glyph pictures or uneven widths matter. Sized() puts a label's
 * top left corner at the origin, so y is negative downwards. Sizes can be asked for at once,
 * whereas geometry and draw calls are read after Step().
 */
#include "stage.h"

#include "engine/core/file.h"
#include "engine/services/encoding.h"
#include "engine/widgets/text/meshtext.h"
#include "engine/widgets/text/truetypefont.h"
#include "engine/widgets/text/typewritereffect.h"
#include "engine/widgets/text/uitextlist.h"

#include <gtest/gtest.h>

#include <random>

using namespace engine;

namespace
{

/// Letters are 10 wide, Chinese characters and lines 20.
struct Labels : Stage, testing::Test
{
    using Overflow = UILabel::Overflow;

    UILabel* Sized(const std::string& text, Overflow overflow, int width, int height, int lines = 0) const
    {
        UILabel* label = Label(text);
        label->pivot(UIWidget::Pivot::TopLeft);
        label->GetTransform().LocalPosition(vec3(0));
        label->overflowMethod(overflow);
        label->maxLineCount(lines);
        label->SetDimensions(width, height);
        return label;
    }
    static Ref<Font> RealFont()
    {
        return Make<TrueTypeFont>(Make<SharedBytes>(File::ReadAll("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc")));
    }
};

TEST_F(Labels, BreakCutAndShrinkTheirText)
{
    // "one two" is seven cells of 10, so it fits 70 and breaks at 69. A height of 59 holds two
    // lines of 20, and the last one is filled up in mid-word: "two th" takes 60. Shrinking scales
    // the letters: 100 of text in 50 gives half size. What is no tag is printed: "[10]",
    // "[gg0000]" and "[b" make 14 characters, 140 wide, while "[url=x]" takes no room.
    const struct
    {
        const char* text;
        Overflow overflow;
        int width, height, lines;
        const char* shown;
        vec2 size;
    } cases[] = {
        {"one two three", Overflow::ResizeHeight, 70, 2, 0, "one two\nthree", {70, 40}},
        {"one two three", Overflow::ResizeHeight, 69, 2, 0, "one\ntwo\nthree", {50, 60}},
        {"one   two", Overflow::ResizeHeight, 40, 2, 0, "one\ntwo", {30, 40}},
        {"one  \ntwo\n", Overflow::ResizeHeight, 30, 2, 0, "one\ntwo\n", {30, 60}},
        {"one ", Overflow::ResizeHeight, 30, 2, 0, "one", {30, 20}},
        {"abcdefg", Overflow::ResizeHeight, 30, 2, 0, "abc\ndef\ng", {30, 60}},
        {"你好 world", Overflow::ResizeHeight, 70, 2, 0, "你好 wo\nrld", {70, 40}},
        {"one two three", Overflow::ResizeHeight, 60, 2, 1, "one tw", {60, 20}},
        {"one two three", Overflow::ClampContent, 60, 59, 0, "one\ntwo th", {60, 40}},
        {"a\nb", Overflow::ClampContent, 60, 20, 0, "a", {10, 20}},
        {"[ff0000]ab[-] [b]cd[/b]", Overflow::ResizeHeight, 30, 2, 0, "[ff0000]ab[-]\n[b]cd[/b]", {20, 40}},
        {"[ff0000][b]你", Overflow::ResizeHeight, 19, 2, 1, "", {0, 0}},
        {"[b][/b]", Overflow::ResizeFreely, 2, 2, 0, "", {0, 0}},
        {"[10][url=x][gg0000][b", Overflow::ResizeFreely, 2, 2, 0, "[10][url=x][gg0000][b", {140, 20}},
        {"abcdefghij", Overflow::ShrinkContent, 50, 20, 1, "abcdefghij", {50, 10}},
        {"ab", Overflow::ShrinkContent, 100, 12, 0, "ab", {12, 12}},
    };
    for (const auto& [text, overflow, width, height, lines, shown, size] : cases)
    {
        const UILabel* label = Sized(text, overflow, width, height, lines);
        EXPECT_EQ(label->processedText(), shown) << text;
        EXPECT_EQ(label->printedSize(), size) << text;
    }

    // The switch is static, so it must be set back or later tests would break lines differently.
    WivelText::openNotSplitWordNewLine = true;
    EXPECT_EQ(Sized("你好 world", Overflow::ResizeHeight, 70, 2)->processedText(), "你好\nworld");
    WivelText::openNotSplitWordNewLine = false;
    EXPECT_EQ(WivelText::StripSymbols("[FFaa00cc]a[-][url=b]c[/url][u][10][/s]"), "ac[10]");
}

TEST_F(Labels, KnowTheirSizeAtOnceOnAnInactiveNode)
{
    panel->GetNode()->Activate(false);
    // No Step() comes in between, so the size must be computed when asked for: three letters of 10
    // + 2 give 36, two lines of 20 with a gap of 5 give 45.
    UILabel* label = Sized("abc\n你", Overflow::ResizeFreely, 2, 2);
    label->spacingX(2);
    label->spacingY(5);
    EXPECT_EQ(label->localSize(), vec2(36, 45));
    label->overflowMethod(Overflow::ResizeHeight);
    // 24 holds two letters with their spacing, so "abc" breaks, and three lines with two gaps make
    // 3 * 20 + 2 * 5 = 70.
    label->width(24);
    EXPECT_EQ(label->height(), 70);
    label->overflowMethod(Overflow::ClampContent);
    label->MakePixelPerfect();
    EXPECT_EQ(label->localSize(), vec2(36, 45));
    EXPECT_EQ(Clone(Ref<Node>(label->GetNode()))->Get<UILabel>()->printedSize(), vec2(36, 45));
    DestroyNow(font);
    EXPECT_EQ(label->printedSize(), vec2(0));
}

TEST_F(Labels, ShowAnyTextWholeAtItsPrintedWidth)
{
    // Besides letters and tags there are broken tags, bytes that are no valid UTF-8 (such as the
    // first two of the three bytes of 你), a space without width and the last code point.
    const char* pieces[] = {"W",   "i",     " ",   "\n",       "你",     "\xe4\xbd",   "\xff", "[",   "]",
                            "[b]", "[url=", "[-]", "[00ff00]", "\u200b", "\U0010ffff", "\r",   "[u]", "[i]"};
    font = RealFont();
    std::mt19937 random(7);
    UILabel* label = Sized("", Overflow::ResizeFreely, 2, 2);
    for (int round = 0; round < 300; ++round)
    {
        std::string text = "x";
        for (unsigned count = random() % 30; count > 0; --count)
            text += pieces[random() % std::size(pieces)];
        label->text(text);
        label->fontSize(static_cast<int>(random() % 60) + 1);
        label->spacingX(static_cast<int>(random() % 9) - 4);
        label->overflowMethod(Overflow::ResizeFreely);
        const vec2 printed = label->printedSize();
        label->overflowMethod(Overflow::ClampContent);
        // The width measured without limits, rounded up, must hold the text without a new break;
        // if measuring and breaking summed widths differently, a line would wrap here.
        label->SetDimensions(static_cast<int>(std::ceil(printed.x)), static_cast<int>(printed.y));
        ASSERT_EQ(label->processedText(), text);

        label->overflowMethod(static_cast<Overflow>(random() % 4));
        label->width(static_cast<int>(random() % 200));
        Step();
        ASSERT_LE(label->printedSize().x, label->width());
    }
    label->fontSize(INT_MAX);
    label->spacingY(INT_MIN);
    Step();
}

TEST_F(Labels, DrawShadowsBehindTheirGlyphs)
{
    UILabel* label = Sized("a[ff0000]b", Overflow::ResizeFreely, 2, 2);
    label->alpha(0.5f);
    label->effectStyle(UILabel::Effect::Outline);
    label->effectColor({0, 0, 1, 1});
    label->applyGradientEffect(true);
    label->secondEffectStyle(UILabel::SecondEffect::Shadow);
    label->thirdEffectStyle(UILabel::SecondEffect::Shadow);
    label->thirdEffectDistance({3, 4});
    Step();
    const UIGeometry& geometry = label->geometry;
    // Two glyphs of four vertices make 8 per layer, and 56 are seven layers: four for the outline,
    // one for each shadow, and the glyphs last, from 48, so that they are drawn on top. The third
    // effect starts at 40, moved by (3, -4).
    ASSERT_EQ(geometry.verts.size(), 56u);
    EXPECT_EQ(std::vector(geometry.verts.begin() + 52, geometry.verts.end()),
              (std::vector<vec3>{{10, 0, 0}, {10, -20, 0}, {20, -20, 0}, {20, 0, 0}}));
    EXPECT_EQ(geometry.cols[48], (Color{1, 1, 1, 0.5f}));
    EXPECT_EQ(geometry.cols[52], (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(geometry.verts[0], vec3(1, -1, 0.1f));
    EXPECT_EQ(geometry.verts[40], vec3(3, -4, 0.1f));
    // Corners run top left, bottom left, bottom right, top right. The gradient colours the outline
    // blue at the top (3) and black at the bottom (2).
    EXPECT_EQ(geometry.cols[3], (Color{0, 0, 1, 0.25f}));
    EXPECT_EQ(geometry.cols[2], (Color{0, 0, 0, 0.25f}));
}

TEST_F(Labels, FindLinksCharactersAndCarets)
{
    const UILabel* label = Sized("a[url=here]bc[/url]\n你d", Overflow::ClampContent, 100, 100);
    EXPECT_EQ(label->GetUrlAtPosition({15, -10, 0}), "here");
    EXPECT_EQ(label->GetUrlAtPosition({5, -10, 0}), "");
    EXPECT_EQ(label->GetUrlAtPosition({50, -10, 0}), "");
    // Indexes count shown characters and the line break but no tags: a, b, c, break, 你, d makes d
    // number 5.
    EXPECT_EQ(label->GetCharacterIndexAtPosition({25, -30, 0}, true), 5);
    EXPECT_EQ(label->GetCharacterIndexAtPosition({90, -30, 0}, true), -1);
    EXPECT_EQ(label->GetCharacterIndexAtPosition({90, -30, 0}, false), 5);
    // Caret offsets are bytes of the raw text, tags included: 1 + 10 + 2 + 6 + 1 = 20 starts the
    // second line, and 你 adds 3. x = 12 lies past the middle of 你, so the caret goes behind it.
    EXPECT_EQ(label->CaretOffsetAt({12, -30}), 23u);
    EXPECT_EQ(label->CaretPosition(23), vec2(20, -40));
    EXPECT_EQ(label->CaretPosition(20), vec2(0, -40));
    EXPECT_EQ(Sized("", Overflow::ClampContent, 100, 100)->CaretPosition(0), vec2(0, -20));
}

TEST_F(Labels, FollowTheirFontsTextureInTheSameFrame)
{
    font = RealFont();
    UILabel* early = Label("H");
    // Looks up the middle of the H, on its crossbar, through the texture coordinates that are
    // really drawn. The width of the area in pixels must also match the quad, so coordinates left
    // over from a smaller texture are noticed.
    const auto isInked = [&]
    {
        const Picture& pixels = static_cast<Texture2D*>(early->drawCall()->mainTexture())->Picture();
        const vec2 size(pixels.width, pixels.height);
        const std::vector<vec2>& uvs = early->drawCall()->Shape()->Coordinates();
        const glm::ivec2 middle((uvs[0] + uvs[2]) * 0.5f * size);
        return std::abs((uvs[2].x - uvs[0].x) * size.x - (early->geometry.verts[2].x - early->geometry.verts[0].x)) <
                   0.01f &&
               *pixels.At(middle.x, middle.y) + *pixels.At(middle.x, middle.y + 1) > 50;
    };
    Step();
    EXPECT_TRUE(isInked());

    std::string many;
    for (char32_t character = 0x4e00; character < 0x5000; ++character)
        AppendCharacter(many, character);
    Label(many, Add<UIPanel>())->overflowMethod(Overflow::ResizeHeight);
    Step();
    EXPECT_GT(font->GlyphTexture()->Width(), 256);
    EXPECT_TRUE(isInked());

    font->Unload();
    Step();
    EXPECT_TRUE(isInked());
    EXPECT_THROW(Make<TrueTypeFont>(Make<SharedBytes>("no font")), std::runtime_error);
}

TEST_F(Labels, HaveAPlainSisterThatShowsItsTextToo)
{
    MeshText* const text = Add<MeshText>();
    text->SetDimensions(70, 45); // two lines
    text->text("lost");
    Step();
    EXPECT_EQ(text->drawCall(), nullptr) << "without a font";

    text->font = font;
    text->fontSize = 20;
    text->text("one two [ff0000]three four");
    Step();
    // Spaces get no quads. 70 by 45 holds "one two" and "three f", so twelve glyphs are left;
    // centred on the node, the first line starts at -35 and its bottom lies at 0.
    EXPECT_EQ(text->geometry.verts.size(), 4 * std::string_view("onetwothreef").size());
    EXPECT_EQ(text->geometry.verts[1], vec3(-35, 0, 0));
    EXPECT_EQ(text->geometry.cols.back(), (Color{1, 0, 0, 1}));

    panel->alpha(0.5f);
    text->SetGray(true);
    Step();
    EXPECT_TRUE(UIWidget::IsMarker(text->geometry.cols[0]));
    EXPECT_EQ(text->geometry.cols[0].a, 0.5f);
    text->text(std::string(1'000'000, 'x'));
    Step();
    EXPECT_LT(text->geometry.verts.size(), 100u);
}

TEST_F(Labels, ACharacterThatFoundNoRoomGetsSomeLater)
{
    constexpr int LARGE = 192;
    const char32_t last = 0x4e00 + 1000;
    // A thousand large glyphs in one frame fill the texture. The next one gets an empty area as a
    // sign of no room, and finds its place after a step.
    for (char32_t character = 0x4e00; character < last; ++character)
        font->GetGlyph(character, LARGE, false);
    EXPECT_EQ(font->GetGlyph(last, LARGE, false).area, vec4(0));
    Step();
    EXPECT_EQ(font->GetGlyph(last, LARGE, false).area.z, LARGE);
}

TEST_F(Labels, PrintWithABitmapFont)
{
    const auto asset = Make<Node>();
    UIFont* digits = asset->Add<UIFont>();
    digits->atlas = atlas;
    digits->spriteName = "framed";
    digits->defaultSize = 10;
    // The text is printed at twice the font's size of 10: "1" advances 16, and "x", which the font
    // lacks, falls back to "?" with 10, together 26.
    digits->Characters({{"?", 0, 0, 4, 10, 0, 0, 5}, {"1", 10, 0, 6, 10, 1, 0, 8}});
    UILabel* label = Sized("1x", Overflow::ResizeFreely, 2, 2);
    label->ambigiousFont(asset);
    Step();
    EXPECT_EQ(label->trueTypeFont(), nullptr);
    EXPECT_EQ(label->printedSize(), vec2(26, 20));
    EXPECT_EQ(label->geometry.verts[1], vec3(2, -20, 0));
    EXPECT_EQ(label->geometry.uvs[1], vec2(0.55f, 0.5f));
    EXPECT_EQ(label->drawCall()->baseMaterial(), atlas->spriteMaterial.Get());
}

TEST_F(Labels, AreTypedCharacterByCharacter)
{
    UILabel* label = Label("a[b]bc你");
    Step();
    auto* typewriter = label->GetNode()->Add<TypewriterEffect>();
    typewriter->charsPerSecond = 10;
    int finished = 0;
    typewriter->onFinished.Add([&] { ++finished; });
    // 2.5 characters are due, so two glyphs show, but the printed size is already that of the
    // whole text, 3 * 10 + 20.
    Step(0.25);
    EXPECT_EQ(label->geometry.verts.size(), 8u);
    EXPECT_EQ(label->printedSize().x, 50);
    EXPECT_TRUE(typewriter->isActive());
    Step(0.25);
    Step(0.25);
    EXPECT_EQ(label->geometry.verts.size(), 16u);
    EXPECT_EQ(finished, 1);

    typewriter->ResetToBeginning();
    typewriter->Finish();
    EXPECT_EQ(finished, 2);
    typewriter->ResetToBeginning();
    label->GetNode()->Activate(false);
    EXPECT_FALSE(typewriter->isActive());
}

TEST_F(Labels, ATextListShowsTheNewestLinesThatFit)
{
    // 40 holds four letters, so "three" takes two of the three lines that 60 holds; with "4" the
    // label is full and "2" is left out.
    UILabel* label = Sized("", Overflow::ClampContent, 40, 60);
    auto* list = label->GetNode()->Add<UITextList>();
    for (const char* line : {"1", "2", "three", "4"})
        list->Add(line);
    EXPECT_EQ(label->text(), "three\n4");
    list->Clear();
    EXPECT_EQ(label->text(), "");
}

} // namespace
