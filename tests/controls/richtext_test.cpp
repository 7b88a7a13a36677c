/*
 * Lays out rich text in labels and checks the pieces it is cut into, where they stand, how they
 * follow the state of their label or button, and how a typewriter effect reveals them. SetText
 * builds a list of lines, each with its label and sprite pieces, and the fixture's helpers read
 * that list back. The last tests cover bubbles and name rows, which size or place themselves by
 * the text they contain. Reveals depend on time, so those tests count frames between their checks.
 */
#include "controls/controlstage.h"

#include "engine/services/text.h"
#include "engine/widgets/text/typewritereffect.h"
#include "engine/widgets/tween/transformtweens.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/controls/text/dlgbgcontent.h"
#include "ui/controls/text/dlgbgrichlabel.h"
#include "ui/controls/text/dlgnamesplabel.h"

#include <random>

namespace
{

using engine::UILabel;

struct RichText : ControlStage
{
    /// Letters are 10 wide and 20 high.
    DlgRichLabel* Rich(int width, engine::UIWidget::Pivot pivot = engine::UIWidget::Pivot::TopLeft)
    {
        UILabel* const label = Label("");
        label->width(width);
        // With letters 20 high, a line starts 24 below the one before.
        label->spacingY(4);
        label->pivot(pivot);
        // Put at the origin after the pivot is set, so that expected places count from zero for
        // any pivot.
        label->GetTransform().LocalPosition({0, 0, 0});
        auto* const rich = label->GetNode()->Add<DlgRichLabel>();
        rich->atlas = atlas;
        rich->spriteSize.sizeType = RichTextProcessing::SpriteSizeType::Label;
        return rich;
    }
    static const std::vector<RichTextProcessing::RichLine>& LinesOf(const DlgRichLabel* rich)
    {
        return rich->Get<RichTextProcessing>()->Lines();
    }
    static engine::UIWidget* Piece(const DlgRichLabel* rich, int line, int index = 0)
    {
        // A line that isn't there throws, so a test must set a text with enough lines first.
        return LinesOf(rich).at(line).richWidgetList.at(index)->widget;
    }
    /// With '|' between pieces and '/' between lines.
    static std::string Shown(const DlgRichLabel* rich)
    {
        std::vector<std::string> lines;
        for (const auto& line : LinesOf(rich))
        {
            // A sprite stands as its name in angle brackets: "a", a sprite and a second line "b"
            // give "a|<plain>/b". A line without pieces leaves an empty part, as in "/a".
            std::vector<std::string> pieces;
            for (const auto& piece : line.richWidgetList)
                pieces.push_back(piece->IsSprite() ? "<" + piece->widget->Name() + ">"
                                                   : engine::Cast<UILabel>(piece->widget)->processedText());
            lines.push_back(engine::Join(pieces, "|"));
        }
        return engine::Join(lines, "/");
    }
    /// The characters that are no blanks, each with the link that holds for it.
    static void AddVisible(std::string_view text, std::string& visible)
    {
        // The state starts empty at each call, so a piece gets the right marks only if its own
        // text opens the link, bold or colour again. "[url=x]a[b]b" gives "axbx!". Text that is no
        // symbol is taken byte by byte, so broken characters are compared as well.
        engine::SymbolState state;
        for (std::size_t place = 0; place < text.size();)
            if (!engine::WivelText::ParseSymbol(text, place, &state) && text[place++] != ' ')
                visible += text[place - 1] + std::string(state.link) + (state.isBold ? "!" : "") +
                           (state.colors.empty() ? "" : engine::Text(state.colors.back().color.r));
    }
};

TEST_F(RichText, IsAsGrayAndAsBrightAsItsButton)
{
    auto* const button = Control<DlgButton>("Ok");
    DlgRichLabel* const rich = Rich(200);
    rich->GetNode()->Parent(button->GetNode());
    button->SetGray(true); // before there is any piece
    rich->SetText("a*#img=plain#*b");
    // The first pass repeats the state set before the text, so it also covers pieces that were
    // made while the button was already gray.
    for (const bool isGray : {true, false, true})
    {
        button->SetGray(isGray), Frames();
        for (const int piece : {0, 1, 2})
            EXPECT_EQ(Piece(rich, 0, piece)->IsGray(), isGray) << piece;
    }
    button->SetGray(false);
    for (const bool isHighlight : {true, false, true, false})
    {
        button->SetHighlight(isHighlight), Frames();
        // Five pieces where there were three: the new ones must take the highlight when they are
        // made, since the button's state doesn't change after this.
        rich->SetText("a*#img=plain#*b*#img=plain#*c"); // with more pieces than there were
        for (const int piece : {0, 1, 2, 3, 4})
            EXPECT_EQ(Piece(rich, 0, piece)->IsHighlight(), isHighlight) << piece;
    }
}

TEST_F(RichText, IsAsFaintAsItsLabel)
{
    DlgRichLabel* const rich = Rich(200);
    rich->Get<UILabel>()->alpha(0); // it is about to fade in
    rich->SetText("a*#img=plain#*b");
    // No new text and no frame follow, so the pieces must take their alpha from the label. One
    // that had copied the 0 at SetText would stay invisible.
    rich->Get<UILabel>()->alpha(0.5f);
    for (const int piece : {0, 1, 2})
        EXPECT_EQ(Piece(rich, 0, piece)->finalAlpha(), 0.5f) << piece;
}

TEST_F(RichText, WaitsOutsideUntilItSlidesIn)
{
    DlgRichLabel* const rich = Rich(200);
    rich->GetTransform().LocalPosition({-700, 0, 0});
    engine::TweenPosition::Begin(*rich->GetNode(), 1, engine::vec3(0), 1);
    // Setting the text lays it out and places the label by its pivot, but while a tween moves the
    // label that must not pull it back from -700.
    rich->SetText("a");
    EXPECT_EQ(rich->GetTransform().LocalPosition().x, -700);
}

// A command stands between "*#" and "#*". One that isn't closed stays as plain text in a piece of
// its own, and one with no usable content gives no piece at all. A style or link that runs over a
// cut is opened again in the next piece.
TEST_F(RichText, IsCutIntoPiecesAndLines)
{
    // A width of 60 holds six letters or three of the wide characters, which take 20 each. "ab: 一"
    // fills it exactly, 40 + 20. Words move whole to the next line, so "一二abc", 40 + 30, breaks
    // before "abc", but a word longer than the line is cut. The blank in "[url=a b]" is no place
    // to break. At width 5 not even one letter fits, and still each line takes one, or the layout
    // would never end. A sprite too wide for its line leaves an empty line before it.
    const std::tuple<int, const char*, const char*> cases[] = {
        {200, "a*#b", "a|*#b"},
        {200, "*#=x#**#size= 20 :t#*", "=x|t"},
        {200, "*##**#size=20#**#size=abc:t#**#img=#*", ""},
        {200, "a*#*b#*", "a|*#*b#*"},
        {200, "[ff0000]red*#img=plain#*more*#abc#*", "[ff0000]red|<plain>|[ff0000]more|abc"},
        {200, "\na*#%%%x#*b", "/a/b"},
        {60, "[url=x]abcd efgh[/url]", "[url=x]abcd /[url=x]efgh[/url]"},
        {60, "[url=x]ab[/url] cdefgh", "[url=x]ab[/url] /cdefgh"},
        {60, "[url=a b]abcdefgh", "[url=a b]abcdef/[url=a b]gh"},
        {60, "abc*#img=plain#*defg", "abc|<plain>/defg"},
        {60, "abcd ef *#img=plain#*", "abcd /ef|<plain>"},
        {60, "abcdef[b] ", "abcdef[b]"},
        {60, "一二三四", "一二三/四"},
        {60, "ab: 一二三四", "ab: 一/二三四"},
        {60, "一二abc", "一二/abc"},
        {5, "a[b]bc", "a/[b]b/[b]c"},
        {10, "*#img=plain#*", "/<plain>"},
    };
    for (const auto& [width, text, shown] : cases)
    {
        DlgRichLabel* const rich = Rich(width);
        rich->SetText(text);
        EXPECT_EQ(Shown(rich), shown) << text;
    }
}

TEST_F(RichText, StandsByItsPivot)
{
    DlgRichLabel* rich = Rich(200);
    rich->SetText("a\n\nb");
    // Three lines of 20 and two gaps of 4 make 68, with the empty line counted in full; the third
    // line starts 2 x 24 = 48 down.
    EXPECT_EQ(rich->GetHeight(), 68);
    EXPECT_AT(PlaceOf(Piece(rich, 2)), 0, -48);
    rich->SetText("*#size=2000000000:x#*");
    // The huge size is limited, so the height ends at 500.
    EXPECT_EQ(rich->GetHeight(), 500);
    rich->SetText("");
    // An empty text leaves the last layout standing.
    EXPECT_EQ(Shown(rich), "x");

    rich = Rich(200, engine::UIWidget::Pivot::Center);
    // The first line is 40 + 80 = 120 wide and 40 high, the second 20 wide and 20 high, which
    // makes 64 with the gap. Centred, the block starts at -60, 32. "abcd" sits at the bottom of
    // its taller line, 20 down, and "ab" is indented by (120 - 20) / 2 = 50.
    rich->SetText("abcd*#size=40:efgh#*\nab");
    EXPECT_AT(PlaceOf(rich), -60, 32);
    EXPECT_AT(PlaceOf(Piece(rich, 0)), 0, -20);
    EXPECT_AT(PlaceOf(Piece(rich, 1)), 50, -44);

    // A copy, as of the source cell of a list that is filled late.
    rich = engine::CloneUnder(rich->GetNode(), *panel->GetNode())->Get<DlgRichLabel>();
    // The copy was cloned at -60, 32 and must not count from there: a text of 20 x 20 centred on
    // the origin starts at -10, 10.
    rich->SetText("ab");
    EXPECT_AT(PlaceOf(rich), -10, 10);
}

TEST_F(RichText, AnyTextKeepsItsCharactersAndStylesAndLeavesNoPieceBehind)
{
    // Among the bits are a character cut off after two of its three bytes, a byte that is never
    // valid in UTF-8, and brackets that may or may not join into a tag.
    const char* const bits[] = {"a",        "word",    " ",      "一",        "\xe4\xb8",      "\xff",
                                "[",        "]",       "[b]",    "[/b]",      "[-]",           "[ff0000]",
                                "[110000]", "[url=x]", "[/url]", "[url=y z]", "*#img=plain#*", "\n"};
    // The fixed seed gives the same texts in each run, so a failure can be repeated.
    std::mt19937 random(7);
    for (const int width : {5, 35, 300})
    {
        DlgRichLabel* const rich = Rich(width);
        for (int round = 0; round < 60; ++round)
        {
            // Starts with a letter because an empty text would keep the layout of the round
            // before.
            std::string text = "x", wanted, got;
            for (int i = 0; i < 60; ++i)
                text += bits[random() % std::size(bits)];
            rich->SetText(text);
            // Line breaks and sprites have no visible characters. They become blanks, not nothing,
            // so that the text on both sides can't join into a tag that the layout never saw.
            AddVisible(engine::Replace(engine::Replace(text, "\n", " "), "*#img=plain#*", " "), wanted);
            std::size_t pieces = 0;
            for (const auto& line : LinesOf(rich))
                for (const auto& piece : line.richWidgetList)
                    if (++pieces; !piece->IsSprite())
                        AddVisible(engine::Cast<UILabel>(piece->widget)->processedText(), got);
            ASSERT_EQ(got, wanted) << text;
            Frames();
            // Counted after a frame; more children than pieces would be leftovers of an earlier
            // round.
            ASSERT_EQ(rich->GetNode()->Find("Content")->Children().size(), pieces);
        }
    }
}

TEST_F(RichText, HugeTextsEndInTime)
{
    const auto repeated = [](const std::string& bit)
    {
        std::string text;
        while (text.size() < 100'000)
            text += bit;
        return text;
    };
    // Narrower than a letter, so that the 100,000 bytes of "a" need a line for each letter.
    DlgRichLabel* const rich = Rich(5);
    const auto start = std::chrono::steady_clock::now();
    for (const char* bit : {"a", "[ff0000]a\n", "*#img=plain#*", "[url=", "[b]"})
        rich->SetText(repeated(bit)), Frames();
    rich->SetText("a"), Frames();
    // The pieces of the huge texts must be gone too, and removing them counts towards the time
    // limit.
    EXPECT_EQ(rich->GetNode()->Find("Content")->ChildCount(), 1);
#ifdef __SANITIZE_ADDRESS__
    constexpr std::chrono::seconds LIMIT(250); // everything takes ten times as long
#else
    constexpr std::chrono::seconds LIMIT(50);
#endif
    EXPECT_LT(std::chrono::steady_clock::now() - start, LIMIT);
}

TEST_F(RichText, IsRevealedPieceByPiece)
{
    DlgRichLabel* const rich = Rich(200);
    rich->SetTypewriterEffectSpeed(10);
    // The effect is switched off here, and BeginTypewriterEffect must start the reveal all the
    // same.
    rich->Get<engine::TypewriterEffect>()->Enable(false);
    rich->SetText("ab*#img=plain#*cd");
    rich->SetTypewriterFinishCallBack(Noting("done"));
    const auto shown = [&]
    {
        // Counts active nodes: a piece that the reveal hasn't reached is inactive. The text has
        // three, "ab", the sprite and "cd".
        return std::ranges::count_if(LinesOf(rich)[0].richWidgetList,
                                     [](auto& piece) { return piece->widget->GetNode()->IsActive(); });
    };

    rich->BeginTypewriterEffect();
    EXPECT_EQ(shown(), 0);
    Frames(10);
    EXPECT_EQ(shown(), 1);
    Frames(40);
    EXPECT_EQ(shown(), 3);
    EXPECT_EQ(Heard(), "done");

    // Another text in the middle of a reveal.
    rich->BeginTypewriterEffect();
    Frames(8);
    rich->SetText("other");
    // -1 means that there is no limit and the whole piece shows. The reveal that was cut short
    // still reports its end, and does so once.
    EXPECT_EQ(static_cast<UILabel*>(Piece(rich, 0))->shownCharacters(), -1);
    Frames(40);
    EXPECT_EQ(Heard(), "done");

    rich->BeginTypewriterEffect();
    rich->FinishTypewriterEffect();
    Frames(40);
    // Finishing by hand reports the end once; the frames after it must not report it again.
    EXPECT_EQ(Heard(), "done");
    EXPECT_FALSE(rich->IsPlayingTypewritingEffect());
}

TEST_F(RichText, ATextThatComesDuringARevealAppearsOnlyOnce)
{
    DlgRichLabel* const rich = Rich(200);
    rich->SetTypewriterEffectSpeed(10);
    rich->SetText("ab\ncd\nef");
    rich->BeginTypewriterEffect();
    Frames(8);
    rich->SetText("gh\nij\nkl");
    const auto typed = [&]
    {
        int characters = 0;
        for (const int line : {0, 1, 2})
            if (const auto* const label = static_cast<const UILabel*>(Piece(rich, line)); label->GetNode()->IsActive())
                characters += label->shownCharacters() < 0 ? 2 : label->shownCharacters();
        return characters;
    };
    for (int before = 0, frame = 0; frame < 100; ++frame, Frames())
    {
        // The count may stand still but never fall. If the new text showed at once and was then
        // typed from the start, the count would drop and fail here. The end is three lines of two
        // letters, 6.
        ASSERT_GE(typed(), before) << "in frame " << frame;
        before = typed();
    }
    EXPECT_EQ(typed(), 6);
}

TEST_F(RichText, ARevealWaitsWhileItIsHiddenAndNeedsNoGameTime)
{
    DlgRichLabel* const rich = Rich(200);
    rich->GetNode()->Activate(false);
    rich->SetTypewriterEffectSpeed(10);
    rich->SetText("abcd\nef");
    rich->SetTypewriterFinishCallBack(Noting("done"));
    rich->BeginTypewriterEffect();
    // Game time stands still from here on, so the reveal can finish only by a clock of its own.
    engine::Time::Scale(0);
    const auto typed = [&](int line)
    {
        const engine::UIWidget* const piece = Piece(rich, line);
        return piece->GetNode()->IsActive() ? static_cast<const UILabel*>(piece)->shownCharacters() : 0;
    };
    // Each showing starts again at no characters and reaches two after 17 frames. The 100 hidden
    // frames in between must neither advance the reveal nor report its end.
    for (int visit = 0; visit < 2; ++visit)
    {
        rich->GetNode()->Activate(true);
        EXPECT_EQ(typed(0), 0);
        Frames(17);
        EXPECT_EQ(typed(0), 2);
        EXPECT_EQ(typed(1), 0);
        rich->GetNode()->Activate(false);
        Frames(100);
    }
    EXPECT_TRUE(rich->IsPlayingTypewritingEffect());
    EXPECT_EQ(Heard(), "");
    rich->GetNode()->Activate(true);
    Frames(100);
    EXPECT_EQ(Heard(), "done");

    rich->GetNode()->Activate(false), rich->GetNode()->Activate(true);
    // A finished reveal doesn't start over when the label is shown again.
    EXPECT_EQ(typed(0), -1);
    // The scale is static and would carry over into later tests.
    engine::Time::Scale(1);
}

TEST_F(RichText, ARevealEndsWithTheScriptThatBeganIt)
{
    DlgRichLabel* const rich = Rich(200);
    rich->SetText("abcd\nef");
    rich->SetTypewriterFinishCallBack(Noting("done"));
    rich->BeginTypewriterEffect();
    rich->GetNode()->Activate(false);
    // Released while hidden and in the middle of a reveal: the text must show in full at the next
    // opening, and the callback must stay silent.
    rich->Release(); // the layout is kept, for the dialog's next opening
    rich->GetNode()->Activate(true);
    EXPECT_TRUE(Piece(rich, 1)->GetNode()->IsActive());
    Frames(100);
    EXPECT_EQ(Heard(), "");

    auto* const bubble = panel->GetNode()->Add<DlgBgRichLabel>();
    bubble->bg = Sprite("plain", bubble);
    bubble->label = rich->Get<UILabel>();
    bubble->SetText("gh\nij");
    bubble->BeginTypewriterEffect();
    // The bubble began the reveal on the label's pieces, so its release must end it there, at once
    // and without a frame.
    bubble->Release();
    EXPECT_TRUE(Piece(rich, 1)->GetNode()->IsActive());
}

TEST_F(RichText, BackgroundsFitTheirContent)
{
    for (const bool isRich : {false, true})
    {
        const Ref<engine::Node> node = engine::WivelTools::AddChild(panel->GetNode());
        node->Activate(false);
        DlgBgLabel* const bubble = isRich ? node->Add<DlgBgRichLabel>() : node->Add<DlgBgLabel>();
        bubble->bg = Sprite("plain", bubble);
        bubble->bg->alpha(0.5f);
        bubble->label = Label("", bubble);
        if (isRich)
            bubble->label->GetNode()->Add<DlgRichLabel>();
        bubble->SetText("abcdefgh");
        node->Activate(true);
        // Eight letters are 80 x 20; the background adds 22 and 40, and its place is half of each,
        // 11 to the left and 20 up.
        EXPECT_EQ(bubble->bg->localSize(), vec2(102, 60));
        EXPECT_AT(PlaceOf(bubble->bg), -11, 20);
        EXPECT_EQ(bubble->bg->alpha(), 0.5f);
    }

    auto* const around = Sprite()->GetNode()->Add<DlgBgContent>();
    around->targetRoot = &Touchable({50, 10}, {100, 20})->GetTransform();
    // Pads are offsets along the axes, so negative ones push the left and bottom edges outwards:
    // 100 + 10 + 10 = 120 and 20 + 5 + 5 = 30, with the centre still at 50, 10.
    around->padLeft = -10, around->padRight = 10, around->padBottom = -5, around->padTop = 5;
    Frames(2);
    EXPECT_EQ(around->GetBgContentSize(), vec2(120, 30));
    EXPECT_AT(PlaceOf(around), 50, 10);
    auto* const placedOnce = engine::WivelTools::AddChild(around->targetRoot->GetNode())->Add<engine::UIWidget>();
    placedOnce->SetAnchor(around->targetRoot->GetNode(), 0, 0, 0, 0);
    placedOnce->updateAnchors(engine::UIRect::AnchorUpdate::OnEnable);
    Frames(2);
    placedOnce->GetTransform().LocalPosition({5, 0, 0});
    Frames(2);
    // An anchor that updates on enabling places the widget then, and must not undo a later move by
    // hand.
    EXPECT_AT(PlaceOf(placedOnce), 5, 0);
    around->targetRoot = &panel->GetTransform();
    Frames();
    EXPECT_EQ(log.Count("should not be a parent"), 1);
}

TEST_F(RichText, ANameCarriesItsSpritesInARow)
{
    for (const int width : {20, 30, 40})
        atlas->spriteList.push_back({std::to_string(width), 0, 0, width, 20});
    const Ref<engine::Node> node = engine::WivelTools::AddChild(panel->GetNode());
    node->Name("Name");
    node->Activate(false);
    auto* const name = node->Add<DlgNameSpLabel>();
    name->_nameLabel = Label("", name);
    name->_nameLabel->GetTransform().LocalScale(engine::vec3(0.5f));
    name->_UISpriteLeft = Sprite("plain", name);
    name->_space = 5;
    // The 20 letters at half scale are 100 wide, so the left edge is at -50. With gaps of 5 the
    // sprite centres are -50 - 5 - 10 = -65, then -95 and -135. The row is 20 + 30 + 40 + 15 = 105
    // long, and the name shifts right by half, 52.5. Without the middle sprite the last moves up
    // to -100. No right sprite is set, so AddRightSp gives a null object.
    lua.Run(R"( -- before it is first shown
        local name = ZoDialog.ZoDlgNameSpLabel(top, "Name")
        name:SetName("ten leters ten more.")
        local a, b, c = name:AddLeftSp("20", nil), name:AddLeftSp("30", nil), name:AddLeftSp("40", nil)
        Note(a.localPosition.x .. " " .. b.localPosition.x .. " " .. c.localPosition.x .. " " .. name.localPosition.x)
        name:RemoveSp(b)
        Note(tostring(c.localPosition.x))
        assert(name:AddRightSp("20", nil).IsNull))");
    EXPECT_EQ(Heard(), "-65 -95 -135 52.5 -100");
    node->Activate(true);
    // Sprites of 20 and 40 with two gaps take 70, half of which is 35.
    EXPECT_AT(PlaceOf(name), 35, 0);
    auto* const copy = engine::CloneUnder(node, *panel->GetNode())->Get<DlgNameSpLabel>();
    EXPECT_EQ(copy->GetNode()->GetAllBelow<engine::UISprite>().size(), 2);
    // The copy never added these sprites itself, but must clear them as its own.
    copy->Clear();
    EXPECT_TRUE(copy->GetNode()->GetAllBelow<engine::UISprite>().empty());
    copy->SetName("ten leters ten more."); // as a script does that fills its row again
    EXPECT_AT(PlaceOf(copy), 0, 0);
    copy->GetTransform().LocalPosition({30, 0, 0});
    copy->Clear(), copy->SetName("ten leters ten more.");
    EXPECT_AT(PlaceOf(copy), 30, 0) << "the same name changes nothing";
    copy->GetTransform().LocalPosition({0, 0, 0});
    node->Activate(false);
    auto* const next = engine::CloneUnder(node, *panel->GetNode())->Get<DlgNameSpLabel>();
    // The copy is still inactive here, so clearing can't depend on its having been shown.
    next->Clear(); // before it is first shown
    next->GetNode()->Activate(true);
    EXPECT_TRUE(next->GetNode()->GetAllBelow<engine::UISprite>().empty());
    name->OnRelease();
    EXPECT_AT(PlaceOf(name), 0, 0);
}

} // namespace
