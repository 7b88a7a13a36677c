/*
 * Drives buttons and check boxes with simulated fingers, frames and Lua calls, and checks what
 * scripts hear and what the widgets show. Presses, ticks and custom states put looks on their
 * targets through lists of SelectChange, and many tests let such looks overlap with each other,
 * with gray or with a running tween. The widget must then get its own size, colour, place and
 * sprite back. Listen has to come after the control is made and before the first touch, as it
 * finds the control by name and notes only what follows.
 */
#include "controls/controlstage.h"

#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/tween/widgettweens.h"
#include "foundation/config/stringsmap.h"
#include "ui/anim/changers/uichanges.h"
#include "ui/controls/buttons/dlgcheckbox.h"
#include "ui/controls/buttons/movealong.h"

namespace
{

using ChangeKind = SelectChange::SelectType;

struct Buttons : ControlStage
{
    // The list holds a pointer to the change, so the returned reference stays good when more
    // changes are added.
    static SelectChange& AddChange(SelectChange::List& list, ChangeKind kind, const engine::Component* target)
    {
        SelectChange& change = *list.emplace_back(engine::Make<SelectChange>());
        change._selectType = kind;
        change.SetTarget(&target->GetTransform());
        return change;
    }
    // Leaves the control in the Lua global ok, which later scripts of a test use. The setter names
    // are built from the table: OnPressDown becomes SetOnPressDownCallback and notes "down". A
    // release notes "up" on the button and "off" beside it.
    void Listen(const std::string& wrapper)
    {
        lua.Run("ok = ZoDialog." + wrapper + R"((top, "Ok")
            for setter, word in pairs{OnClick = "click", OnPressDown = "down", OnLongPress = "long", KeepPressTick = "tick"} do
                ok["Set" .. setter .. "Callback"](ok, function() Note(word) end)
            end
            ok:SetOnPressUpDetailCallback(function(isOn) Note(isOn and "up" or "off") end)
            ok:SetOnClickLockCallback(function(data) Note(data.why) end, {why = "locked"}))");
    }
};

TEST_F(Buttons, TouchesBecomeEventsUnderTheFilterAndTheLock)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    Listen("ZoDlgButton");
    Down({0, 0}), Frames(65), Up();
    EXPECT_EQ(Heard(), "down long tick up click");
    // This tap comes too soon after the click and the filter swallows it whole, down included. The
    // next one, a few frames later, is heard again.
    Frames(5), Tap({0, 0});
    EXPECT_EQ(Heard(), "");
    Frames(6), Down({0, 0}), Move({300, 0}), Up();
    EXPECT_EQ(Heard(), "down off");
    // The second press follows the tap too closely, so its down is missing, but as it is held on,
    // its long, tick, up and click still come.
    Tap({0, 0}), Down({0, 0}), Frames(65), Up(), Frames(12);
    EXPECT_EQ(Heard(), "down up click long tick up click");

    button->AllowClickOnLongPress = false;
    Down({0, 0}), Frames(95), Up();
    EXPECT_EQ(Heard(), "down long tick tick up");

    lua.Run("ok:LockClick(DlgButton.LockType.Gray) assert(ok:IsGray())");
    // A locked button sends nothing but the lock callback, with the table that Listen gave it. A
    // disabled one, below, does not send even that.
    Frames(12), Tap({0, 0});
    EXPECT_EQ(Heard(), "locked");
    lua.Run("ok:UnlockClick() assert(not ok:IsGray()) ok:SetEnable(false) assert(ok:IsGray())");
    Frames(12), Tap({0, 0});
    EXPECT_EQ(Heard(), "");
}

TEST_F(Buttons, ATapDuringAHitchIsNoLongPress)
{
    Control<DlgButton>("Ok")->LongPressTime = 0.3f;
    Listen("ZoDlgButton");
    // The finger goes down right before a single frame of 0.5 s, longer than the 0.3 s of
    // LongPressTime. That frame must not count as holding, or a slow moment would turn a tap into
    // a long press.
    engine::InputFeed::FingerDown(0, Pixel({0, 0})), engine::Frame::Run(0.5);
    Frames(3), Up();
    EXPECT_EQ(Heard(), "down up click");
}

TEST_F(Buttons, OneThatIsDisabledWhileItIsHeldTicksNoMore)
{
    Control<DlgButton>("Ok")->LongPressTime = 0.1f;
    // The third tick disables the button from inside its own callback, since 3 < 3 is false, so
    // the count stands at 3 however long the finger stays.
    lua.Run(R"(
        ok, count = ZoDialog.ZoDlgButton(top, "Ok"), 0
        ok:SetKeepPressTickCallback(function() count = count + 1 ok:SetEnable(count < 3) end))");
    Down({0, 0}), Frames(200);
    // Enabled under the same finger, it ticks again. The fourth tick disables it once more, so 40
    // frames add exactly one.
    lua.Run("assert(count == 3) ok:SetEnable(true)");
    Frames(40), Up();
    lua.Run("assert(count == 4)");
}

TEST_F(Buttons, ASecondFingerNeitherPressesNorReleases)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    engine::UISprite* const light = Sprite("plain", button);
    AddChange(button->ClickChanges, ChangeKind::ActiveObj, light);
    Listen("ZoDlgButton");
    // Finger 1 lands on a button that finger 0 already holds. The press belongs to finger 0, so
    // the light stays on and no word is added when finger 1 leaves.
    Down({0, 0}), Down({10, 0}, 1), Move({300, 0}, 1), Up(1);
    EXPECT_TRUE(light->GetNode()->IsActive());
    Frames(65);
    EXPECT_EQ(Heard(), "down long tick");
    // Now finger 0 leaves while finger 1 rests on the button. The look ends at once, and finger 1
    // does not inherit the press, so only one "off" is heard.
    Down({10, 0}, 1), Move({300, 0}), Up();
    EXPECT_FALSE(light->GetNode()->IsActive());
    Move({300, 0}, 1), Up(1);
    EXPECT_EQ(Heard(), "off");
    Down({0, 0}), Move({300, 0}), Up();
    EXPECT_EQ(Heard(), "down off");

    Down({0, 0}), Down({10, 0}, 1), Up(1), Move({300, 0}), Up();
    EXPECT_EQ(Heard(), "down click off"); // however soon after the click
}

TEST_F(Buttons, OneThatComesBackUnderItsFingerIsFreeForOthers)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    Listen("ZoDlgButton");
    const auto hide = [&]
    {
        for (const bool isSeen : {false, true})
            button->GetNode()->Activate(isSeen), Frames();
    };
    Down({0, 0}), hide(), Move({300, 0}), Up();
    EXPECT_EQ(Heard(), "down off");
    // After the hiding, finger 1 can take the button over with a down of its own. Finger 0 then
    // lifts and gives only a click, while the "off" waits for finger 1.
    Down({0, 0}), hide(), Down({10, 0}, 1), Up();
    EXPECT_EQ(Heard(), "down down click");
    Move({300, 0}, 1), Up(1);
    EXPECT_EQ(Heard(), "off");
}

TEST_F(Buttons, AFilteredClickStillFlipsTheBox)
{
    DlgCheckBox* const box = Control<DlgCheckBox>("Ok");
    engine::UISprite* const mark = Sprite("plain", box);
    AddChange(box->CheckedChanges, ChangeKind::ActiveObj, mark);
    Listen("ZoDlgCheckBox");
    lua.Run("ok:SetOnCheckCallback(function(isOn) Note(tostring(isOn)) end)");
    // The second tap is filtered and adds no down, up or click, yet it flips the box from true to
    // false. Otherwise a quick double tap would leave it ticked.
    Tap({0, 0}), Frames(4), Tap({0, 0});
    EXPECT_EQ(Heard(), "down up click true false");
    EXPECT_FALSE(mark->GetNode()->IsActive());
}

TEST_F(Buttons, ABoxKeepsWhatItGotBeforeItWasFirstShown)
{
    engine::Node* const page = engine::WivelTools::AddChild(panel->GetNode());
    // The box is added under an inactive page and so has not been shown yet. DefaultChecked
    // already counts for IsChecked, but must not overwrite the later SetChecked(false) when the
    // page appears.
    page->Activate(false);
    DlgCheckBox* const box = page->Add<DlgCheckBox>();
    box->DefaultChecked = true;
    EXPECT_TRUE(box->IsChecked());
    box->SetChecked(false);
    page->Activate(true);
    EXPECT_FALSE(box->IsChecked());
}

TEST_F(Buttons, ABoxThatIsSwitchedOffStaysGrayWhenItIsTicked)
{
    DlgCheckBox* const box = Control<DlgCheckBox>("Ok");
    const auto* const face = box->Get<engine::UIWidget>();
    AddChange(box->CheckedChanges, ChangeKind::ChangeColor, box)._selectedColor = {0, 1, 0, 1};
    lua.Run("box, part = ZoDialog.ZoDlgCheckBox(top, 'Ok'), ZoDialog.ZoDlgStellet(top, 'Ok')");
    for (const std::string off : {"box:SetEnable(false)", "part:SetGray(true)"})
    {
        // The tick arrives while the box is gray, so its green has to wait until the gray is
        // lifted. Each round starts unticked and ends with both kinds of gray undone, so the two
        // ways do not mix.
        lua.Run("box:SetChecked(false) " + off + " box:SetChecked(true)");
        EXPECT_TRUE(face->IsGrayColor(face->color())) << off;
        lua.Run("box:SetEnable(true) part:SetGray(false)");
        EXPECT_EQ(face->color(), engine::Color(0, 1, 0, 1)) << off;
    }
}

TEST_F(Buttons, ATickedBoxStillLooksSoWhenItWasPressedOrHidden)
{
    DlgCheckBox* const box = Control<DlgCheckBox>("Ok");
    engine::UISprite* const mark = Sprite("plain", box);
    // Tick and press drive the same mark and the same scale, so the end of a press must not undo
    // what the tick still asks for.
    for (SelectChange::List* const list : {&box->CheckedChanges, &box->ClickChanges})
    {
        AddChange(*list, ChangeKind::ActiveObj, mark);
        AddChange(*list, ChangeKind::ChangeScale, box)._selectedScale = engine::vec3(2);
    }
    for (const bool isTicked : {true, false})
    {
        box->SetChecked(isTicked);
        for (const bool isHidden : {false, true})
        {
            // In the other branch the finger slides off before it lifts, because a click would
            // flip the box.
            if (isHidden)
                box->GetNode()->Activate(false), box->GetNode()->Activate(true);
            else
                Down({0, 0}), Move({300, 0}), Up();
            EXPECT_EQ(mark->GetNode()->IsActive(), isTicked) << isHidden;
            EXPECT_EQ(box->GetTransform().LocalScale().x, isTicked ? 2 : 1) << isHidden;
        }
    }
}

TEST_F(Buttons, OneInACustomStateStillLooksSoWhenItWasPressedOrHidden)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    auto& states = button->CustomChanges.StateChanges;
    // The three lists ask for the same scale. A 2 after the press thus belongs to the state, and
    // the 1 in the round with -1 shows that the press did end.
    for (SelectChange::List* const list : {&states[0], &states[1], &button->ClickChanges})
        AddChange(*list, ChangeKind::ChangeScale, button)._selectedScale = engine::vec3(2);
    for (const int state : {0, -1, 0})
    {
        button->SetCustomState(static_cast<DlgButton::CustomChangesState>(state));
        Down({0, 0}), Move({300, 0}), Up();
        EXPECT_EQ(button->GetTransform().LocalScale().x, state == 0 ? 2 : 1);
        button->GetNode()->Activate(false), button->GetNode()->Activate(true);
        EXPECT_EQ(button->GetTransform().LocalScale().x, state == 0 ? 2 : 1);
    }
    button->SetCustomState(DlgButton::CustomChangesState::None);
    // The state changes in the middle of the press. The release takes back the scale of the press
    // but must leave that of State2.
    Down({0, 0}), button->SetCustomState(DlgButton::CustomChangesState::State2), Up();
    EXPECT_EQ(button->GetTransform().LocalScale().x, 2) << "as a long press marks it";
    button->SetCustomState(DlgButton::CustomChangesState::None);
    EXPECT_EQ(button->GetTransform().LocalScale().x, 1);
}

TEST_F(Buttons, OfSeveralLooksTheLastOneShowsInWhateverOrderTheyEnd)
{
    using State = DlgButton::CustomChangesState;
    DlgCheckBox* const box = Control<DlgCheckBox>("Ok");
    SelectChange::List* const looks[] = {&box->ClickChanges, &box->CheckedChanges, &box->CustomChanges.StateChanges[0]};
    for (const int look : {0, 1, 2})
    {
        // Look 0 gets scale 2, look 1 scale 3 and look 2 scale 4, so the size tells which one
        // shows. Both name fields are filled, and the kind decides which of them is used.
        AddChange(*looks[look], ChangeKind::ChangeScale, box)._selectedScale = engine::vec3(look + 2);
        SelectChange& sprite =
            AddChange(*looks[look], look ? ChangeKind::ChangeSprite : ChangeKind::ChangeSpriteSuffix, box);
        sprite._selectedSpriteName = std::to_string(look);
        sprite._selectedSpriteSuffixName = "0";
    }
    const auto show = [box](int look, bool isOn)
    {
        look == 0   ? box->OnPress(isOn)
        : look == 1 ? box->SetChecked(isOn)
                    : box->SetCustomState(isOn ? State::State1 : State::None);
    };
    // Indexed by the last look plus one, so -1 finds the untouched sprite. A press shows "plain0"
    // even with "1" or "2" beneath it: the first press found "plain", and its suffix keeps to
    // that.
    const char* const sprites[] = {"plain", "plain0", "1", "2"};
    // Pairs the 6 orders of coming with the 6 orders of going. When next_permutation finds no
    // further order it goes back to the sorted one, so goes is ready for the next round by itself.
    std::vector<int> comes{0, 1, 2}, goes = comes;
    do
        do
        {
            std::vector<int> left = comes;
            for (const int look : comes)
                show(look, true);
            for (const int look : goes)
            {
                // What is left keeps the order of coming, so its last entry must show. With comes
                // 0, 1, 2 and goes 2, 0, 1, the scale is 3 without look 2, still 3 without look 0,
                // and 1 at the end.
                show(look, false), std::erase(left, look);
                const int last = left.empty() ? -1 : left.back();
                EXPECT_EQ(box->GetTransform().LocalScale().x, last + 2) << testing::PrintToString(comes) << look;
                EXPECT_STREQ(box->Get<engine::UISprite>()->spriteName().c_str(), sprites[last + 1]);
            }
        } while (std::ranges::next_permutation(goes).found);
    while (std::ranges::next_permutation(comes).found);
}

TEST_F(Buttons, APressAddsToTheSpriteThatTheFirstOneFound)
{
    using State = DlgButton::CustomChangesState;
    DlgButton* const button = Control<DlgButton>("Ok");
    const engine::UISprite* const sprite = button->Get<engine::UISprite>();
    AddChange(button->CustomChanges.StateChanges[0], ChangeKind::ChangeSprite, button)._selectedSpriteName = "red";
    AddChange(button->ClickChanges, ChangeKind::ChangeSpritePrefix, button)._selectedSpritePrefixName = "dark_";
    AddChange(button->ClickChanges, ChangeKind::ChangeSpriteSuffix, button)._selectedSpriteSuffixName = "_down";
    // The state is set before the first press, so the press finds "red" and both of its changes
    // add to that one name. The second press must start from "red" again, not from a name already
    // lengthened.
    button->SetCustomState(State::State1);
    for (int press = 0; press < 2; ++press)
    {
        Down({0, 0});
        EXPECT_EQ(sprite->spriteName(), "dark_red_down");
        Up();
        EXPECT_EQ(sprite->spriteName(), "red");
    }
    button->SetCustomState(State::None);
    EXPECT_EQ(sprite->spriteName(), "plain");
}

TEST_F(Buttons, OneThatHasShrunkAwayUntouchedIsThereWhenItIsUsedAgain)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    AddChange(button->ClickChanges, ChangeKind::ChangeScale, button)._selectedScale = engine::vec3(2);
    for (const float size : {0, 1})
    {
        // Nothing has pressed the button yet, so hiding it must not record this size as its own.
        // Were the 0 kept, the release below would shrink the button to nothing instead of leaving
        // it at 1.
        button->GetTransform().LocalScale(engine::vec3(size));
        button->GetNode()->Activate(false), button->GetNode()->Activate(true);
        EXPECT_EQ(button->GetTransform().LocalScale().x, size);
    }
    Down({0, 0}), Move({300, 0}), Up();
    EXPECT_EQ(button->GetTransform().LocalScale().x, 1);
}

TEST_F(Buttons, ADisabledOneIsGrayAlsoAfterAllAroundItWas)
{
    DlgButton* const card = Control<DlgButton>("Card");
    DlgButton* const button = Control<DlgButton>("Buy");
    button->GetNode()->Parent(card->GetNode());
    for (const std::string group : {"ZoDlgStellet", "ZoDlgButton"})
    {
        // Clearing the card must not wash out the gray that the button has for being disabled. The
        // loop disables it after each change of the card and ends with the card cleared.
        lua.Run("card, buy = ZoDialog." + group + "(top, 'Card'), ZoDialog.ZoDlgButton(top, 'Card/Buy')" + R"(
            for _, isSoldOut in ipairs{false, true, false} do card:SetGray(isSoldOut) buy:SetEnable(false) end)");
        EXPECT_TRUE(button->Get<engine::UIWidget>()->IsGray()) << group;
        lua.Run("card:SetGray(true) card:SetGray(false) assert(buy:IsGray())");
        EXPECT_TRUE(button->Get<engine::UIWidget>()->IsGray()) << group;
        lua.Run("buy:SetEnable(true)");
        EXPECT_FALSE(button->Get<engine::UIWidget>()->IsGray()) << group;
        // Whether this gray outlives the card's clearing is left open; flag and widget only have
        // to agree.
        lua.Run("buy:SetGray(true) card:SetGray(true) card:SetGray(false)");
        EXPECT_EQ(button->IsGray(), button->Get<engine::UIWidget>()->IsGray()) << group;
    }
}

TEST_F(Buttons, ADisabledOneIsGrayAlsoInACopyOfAGrayCard)
{
    DlgButton* const card = Control<DlgButton>("Card");
    DlgButton* const button = Control<DlgButton>("Buy");
    button->GetNode()->Parent(card->GetNode());
    button->SetEnable(false), card->SetGray(true);
    for (const bool isStillGray : {true, false})
    {
        // One copy is taken from a gray card and one from a card just cleared. The button in it is
        // disabled already, so SetEnable(false) brings no new value, and yet its widget must end
        // up gray.
        card->SetGray(isStillGray);
        auto* const copy = engine::CloneUnder(card->GetNode(), *panel->GetNode())->Get<DlgButton>();
        auto* const itsButton = copy->GetNode()->Find("Buy")->Get<DlgButton>();
        copy->SetGray(false), itsButton->SetEnable(false);
        EXPECT_TRUE(itsButton->Get<engine::UIWidget>()->IsGray()) << isStillGray;
    }
}

TEST_F(Buttons, AClearedOneStaysClearedUntilItsGrayIsForced)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    // The last SetGray(true) repeats a value and leaves the cleared widget as it is, though IsGray
    // says true. It takes the second argument, below, to paint the gray again.
    button->SetGray(true), button->ClearAllChanges(), button->SetGray(true);
    EXPECT_TRUE(button->IsGray());
    EXPECT_FALSE(button->Get<engine::UIWidget>()->IsGray());
    button->SetGray(true, true);
    EXPECT_TRUE(button->Get<engine::UIWidget>()->IsGray());
}

TEST_F(Buttons, ACallbackMayDestroyItsButtonAndNothingStaysInMemory)
{
    const int before = engine::Object::CountInMemory();
    DlgButton* const button = Control<DlgButton>("Ok");
    // The button holds this change and the change points back at the button, so a link that owned
    // its target would keep both in memory.
    AddChange(button->ClickChanges, ChangeKind::ButtonHighlight, button);
    // The node goes while the button's own OnPress is still running, so what follows the callback
    // there has to cope with it.
    button->SetOnPressDownCallback([button] { engine::DestroyNow(button->GetNode()); });
    button->OnPress(false);
    button->OnPress(true);
    Frames(2);
    EXPECT_LE(engine::Object::CountInMemory(), before + 4); // the panel keeps its draw call
    EXPECT_EQ(engine::Object::CountLiving<DlgButton>(), 0);
}

TEST_F(Buttons, TheConfigurationGivesChanges)
{
    StringsMap conf;
    EXPECT_TRUE(SelectChange::ParseClickChanges(&conf).empty());
    EXPECT_EQ(log.Count("CLICK_CHANGE_COUNT"), 1);
    // Keys are numbered from 1, while the list starts at 0. A kind can be given by name or by
    // number, and the second change has no colour line and falls back to white.
    const std::pair<const char*, const char*> lines[] = {
        {"CLICK_CHANGE_COUNT", "2"},     {"CHANGE_TYPE1", "ChangeScale"}, {"SELECTED_SCALE1", "(0.9,0.9,1)"},
        {"SELECTED_COLOR1", "FF000080"}, {"CHANGE_TYPE2", "5"},           {"SELECTED_WIDGET_SIZE2", "10.7,20.2"}};
    for (const auto& [key, value] : lines)
        conf.Add(key, value);
    const SelectChange::List changes = SelectChange::ParseClickChanges(&conf);
    ASSERT_EQ(changes.size(), 2u);
    // The last two hex digits are the alpha: 80 is 128, hence 128 / 255.
    EXPECT_EQ(changes[0]->_selectedColor, (engine::Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(changes[1]->_selectedColor, engine::WHITE);

    engine::UISprite* const sprite = Sprite();
    for (const auto& change : changes)
        change->SetTarget(&sprite->GetTransform());
    SelectChange::ApplyClickChanges(changes, true);
    EXPECT_EQ(sprite->GetTransform().LocalScale(), engine::vec3(0.9f, 0.9f, 1));
    // Fractions are cut off and not rounded: 10.7 gives 10.
    EXPECT_EQ(sprite->localSize(), vec2(10, 20));
    SelectChange::ApplyClickChanges(changes, false);
    EXPECT_EQ(sprite->localSize(), vec2(100, 100));
}

TEST_F(Buttons, WhatIsChangedWhileItComesOrLeavesIsWholeAfterwards)
{
    for (const float end : {0.0f, 1.0f})
    {
        engine::UISprite* const sprite = Sprite();
        SelectChange::List changes;
        for (const ChangeKind kind : {ChangeKind::ChangeColor, ChangeKind::ChangePosition, ChangeKind::ChangeScale})
            AddChange(changes, kind, sprite);
        // With end 1 the sprite starts invisible and comes in, with end 0 it starts whole and
        // leaves.
        sprite->alpha(1 - end);
        sprite->GetTransform().LocalScale(engine::vec3(1 - end));
        engine::TweenAlpha::Begin(*sprite->GetNode(), 1, end);
        engine::TweenPosition::Begin(*sprite->GetNode(), 1, {30, 40, 0});
        engine::TweenScale::Begin(*sprite->GetNode(), 1, engine::vec3(end));
        for (const bool isSelected : {true, false})
            SelectChange::ApplyClickChanges(changes, isSelected);
        // For alpha and scale the sprite's own value is the visible end of the tween, be it the
        // start or the target. For position it is the target in both rounds.
        EXPECT_EQ(sprite->alpha(), 1);
        EXPECT_EQ(sprite->GetTransform().LocalPosition(), engine::vec3(30, 40, 0));
        EXPECT_EQ(sprite->GetTransform().LocalScale(), engine::vec3(1));
    }
}

TEST_F(Buttons, OneThatIsTappedWhileAScriptBringsItInIsWholeAfterwards)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    for (const ChangeKind kind : {ChangeKind::ChangeColor, ChangeKind::ChangeScale})
        AddChange(button->ClickChanges, kind, button);
    // Brings the button in from half size and alpha 0. A tap that took such passing values for the
    // button's own would leave it small or see-through.
    lua.Run(R"(
        local ok = ZoDialog.ZoDlgButton(top, "Ok")
        ok:StartChangeScale(vec3(0.5, 0.5, 1), vec3(1, 1, 1), ok, 0.4, 0, true)
        top:StartChangeAlpha(0, 1, ok, 0.4, 0, true))");
    for (int tap = 0; tap < 2; ++tap)
        Frames(5), Tap({0, 0}), Frames(30);
    EXPECT_EQ(button->GetTransform().LocalScale(), engine::vec3(1));
    EXPECT_EQ(button->Get<engine::UIWidget>()->alpha(), 1);
}

TEST_F(Buttons, OneWhoseChangersAreOffStaysAsItIsWhenItIsTapped)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    button->GetTransform().LocalPosition({50, 20, 0});
    for (const ChangeKind kind : {ChangeKind::ChangePosition, ChangeKind::ChangeScale})
        AddChange(button->ClickChanges, kind, button);
    // Both changers are off, so what they hold must not pass for the button's own place or size.
    // Otherwise the release would leave it at scale 2.
    button->GetNode()->Add<UIChangePosition>()->Enable(false);
    auto* const growth = button->GetNode()->Add<UIChangeScale>();
    growth->from = growth->to = engine::vec3(2);
    growth->Enable(false);
    Frames(), Tap({50, 20}), Frames();
    EXPECT_EQ(button->GetTransform().LocalPosition(), engine::vec3(50, 20, 0));
    EXPECT_EQ(button->GetTransform().LocalScale(), engine::vec3(1));
}

TEST_F(Buttons, WhatLandsOrBreathesKeepsItsSize)
{
    using Style = engine::UITweener::Style;
    for (const auto& [style, from, size] : {std::tuple(Style::Once, 1.3f, 1.0f), std::tuple(Style::Once, 0.0f, 2.0f),
                                            std::tuple(Style::PingPong, 1.3f, 1.0f)})
    {
        engine::UISprite* const sprite = Sprite();
        SelectChange::List changes;
        AddChange(changes, ChangeKind::ChangeScale, sprite);
        auto* const tween = sprite->GetNode()->Add<engine::TweenScale>();
        tween->style = style;
        tween->from = engine::vec3(from), tween->to = engine::vec3(size);
        // Nothing was selected before and no frame has run, so deselecting alone settles the size
        // at the tween's target. The row from 0 to 2 shows that the answer is not simply 1.
        SelectChange::ApplyClickChanges(changes, false);
        EXPECT_EQ(sprite->GetTransform().LocalScale(), engine::vec3(size));
    }
}

TEST_F(Buttons, OneThatIsTappedWhileItBouncesInKeepsItsSize)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    AddChange(button->ClickChanges, ChangeKind::ChangeScale, button)._selectedScale = engine::vec3(0.9f);
    // Two tweens make one bounce: 0 to 1.2 and, after a delay of 0.1, from 1.2 to 1. The button's
    // own size is where the later one ends; the end of the first would leave it at 1.2.
    for (const auto& [from, to, delay] : {std::tuple(0.0f, 1.2f, 0.0f), std::tuple(1.2f, 1.0f, 0.1f)})
    {
        auto* const tween = button->GetNode()->Add<engine::TweenScale>();
        tween->from = engine::vec3(from), tween->to = engine::vec3(to);
        tween->delay = delay, tween->duration = 0.1f;
    }
    Frames(2);
    for (const int frames : {20, 1})
        button->OnPress(true), button->OnPress(false), Frames(frames);
    EXPECT_EQ(button->GetTransform().LocalScale(), engine::vec3(1));
}

TEST_F(Buttons, WhatPulsesWhileSelectedHasItsOwnSizeAfterwards)
{
    for (const ChangeKind kind : {ChangeKind::PlayTween, ChangeKind::PlayTweenReverse})
    {
        engine::UISprite* const sprite = Sprite();
        auto* const tween = sprite->GetNode()->Add<engine::TweenScale>();
        tween->style = engine::UITweener::Style::PingPong;
        // The group has to match the ID given to the change below. The 1.3 sits at the end towards
        // which each kind plays: the target for PlayTween, the start for the reverse.
        tween->tweenGroup = 5;
        (kind == ChangeKind::PlayTween ? tween->to : tween->from) = engine::vec3(1.3f);
        tween->Enable(false);
        SelectChange::List changes;
        AddChange(changes, kind, sprite)._selectedTweenGroupID = 5;
        for (const int frames : {30, 70}) // on its way there, and on its way back
        {
            SelectChange::ApplyClickChanges(changes, true);
            Frames(frames);
            EXPECT_GT(sprite->GetTransform().LocalScale().x, 1.1f);
            // No frame runs before the check, so the size must be back at once, wherever the pulse
            // stands.
            SelectChange::ApplyClickChanges(changes, false);
            EXPECT_EQ(sprite->GetTransform().LocalScale(), engine::vec3(1));
        }
    }
}

TEST_F(Buttons, ClonedCellsShareOneMarker)
{
    DlgButton* const first = Control<DlgButton>("A");
    engine::Node* const marker = Sprite("plain", first)->GetNode();
    SelectChange& change = AddChange(first->GrayChanges, ChangeKind::ActiveObj, marker->Get<engine::UISprite>());
    change.InitActiveObjOriInfo(&panel->GetTransform());
    change.SelectActiveObjOrOthers(true, false);
    DlgButton* const second = engine::CloneUnder(first->GetNode(), *panel->GetNode())->Get<DlgButton>();

    // Both cells point at one marker, which moves to the cell that selected last. The late
    // Select(false) of the first cell must not take it away from the second.
    change.Select(true);
    second->GrayChanges[0]->Select(true);
    change.Select(false);
    EXPECT_EQ(marker->Parent(), second->GetNode());
    EXPECT_TRUE(marker->IsActive());
}

TEST_F(Buttons, ACopyOfATickedBoxCanLoseItsTick)
{
    using State = DlgButton::CustomChangesState;
    DlgCheckBox* const box = Control<DlgCheckBox>("Ok");
    engine::UISprite* const knob = Sprite("plain", box);
    knob->Name("Knob");
    AddChange(box->CheckedChanges, ChangeKind::ChangePosition, knob)._selectedPosition = {30, 0, 0};
    AddChange(box->CustomChanges.StateChanges[0], ChangeKind::ChangeSpriteSuffix, knob)._selectedSpriteSuffixName = "2";
    box->SetChecked(true), box->SetCustomState(State::State1);

    // The copy is made while the looks are on, so its knob starts at 30 as "plain2". What was
    // there before the changes has to come along, or the copy could not go back to it.
    auto* const copy = engine::CloneUnder(box->GetNode(), *panel->GetNode())->Get<DlgCheckBox>();
    const auto* const itsKnob = copy->GetNode()->Find("Knob")->Get<engine::UISprite>();
    copy->SetChecked(false), copy->SetCustomState(State::None);
    EXPECT_AT(PlaceOf(itsKnob), 0, 0);
    EXPECT_EQ(itsKnob->spriteName(), "plain");
}

TEST_F(Buttons, ACopyCanLoseItsLockAndItsTrail)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    engine::Node* const trail = engine::WivelTools::AddChild(engine::WivelTools::AddChild(button->GetNode()));
    trail->Name("MoveAlongNode"), trail->Parent()->Name("EffectNode");
    button->ShowSurroundEffect(true);
    // The second argument keeps the disabled button from turning gray. The gray on the copy thus
    // comes from the lock, and unlocking must clear it and the badge while the button stays
    // disabled.
    button->SetEnable(false, false);
    button->LockClick(DlgButton::LockType::LockAndGray);
    auto* const copy = engine::CloneUnder(button->GetNode(), *panel->GetNode())->Get<DlgButton>();
    copy->UnlockClick();
    EXPECT_FALSE(copy->IsGray() || copy->IsRedPointNodeShow() || copy->IsEnable());
    copy->ShowSurroundEffect(false);
    EXPECT_FALSE(copy->GetNode()->Find("EffectNode")->IsActive());
}

TEST_F(Buttons, CustomStatesTakeTurnsAndAChangeCannotSetItselfOffForEver)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    AddChange(button->CustomChanges.StateChanges[1], ChangeKind::ChangeSpriteSuffix, button)._selectedSpriteSuffixName =
        "2";
    AddChange(button->CustomChanges.StateChanges[4], ChangeKind::ChangePosition, button)._selectedPosition = {5, 0, 0};
    // State2 shows the list at index 1 and State5 the one at index 4. Only one state holds at a
    // time, so going to State5 takes the suffix of State2 away.
    button->SetCustomState(DlgButton::CustomChangesState::State2);
    EXPECT_EQ(button->Get<engine::UISprite>()->spriteName(), "plain2");
    button->SetCustomState(DlgButton::CustomChangesState::State5);
    EXPECT_EQ(button->Get<engine::UISprite>()->spriteName(), "plain");
    EXPECT_AT(PlaceOf(button), 5, 0);

    // The change in this group itself selects a group on the same button. Nothing is compared
    // afterwards: the test passes when the call returns instead of calling itself without end.
    AddChange(button->CustomChangeGroups.emplace_back().StateChanges, ChangeKind::CustomGroupID, button);
    button->SetCustomStateByGroupID(0);
}

TEST_F(Buttons, AColourThatCameWhileTheButtonWasGrayLeavesNoTrace)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    auto* const face = button->Get<engine::UISprite>();
    const engine::Color own(0.5f, 0.6f, 0.7f, 1);
    face->color(own);
    AddChange(button->CustomChanges.StateChanges[0], ChangeKind::ChangeColor, button)._selectedColor = {0, 1, 0, 1};
    button->SetGray(true);
    // The green comes and goes under the gray. Neither of the two may be remembered as the
    // button's own colour, which has to return when the gray is lifted.
    button->SetCustomState(DlgButton::CustomChangesState::State1);
    EXPECT_TRUE(face->IsGrayColor(face->color()));
    button->SetCustomState(DlgButton::CustomChangesState::None);
    EXPECT_TRUE(face->IsGrayColor(face->color()));
    // This copy is born gray and was not there when SetGray(true) ran, yet clearing the button
    // must reach it too. The same goes for the highlight below.
    const engine::Node* const copy = engine::CloneUnder(face->GetNode(), *button->GetNode());
    button->SetGray(false);
    EXPECT_EQ(face->color(), own);
    EXPECT_FALSE(copy->Get<engine::UISprite>()->IsGray());

    button->SetHighlight(true);
    const engine::Node* const bright = engine::CloneUnder(face->GetNode(), *button->GetNode());
    button->SetHighlight(false);
    EXPECT_FALSE(bright->Get<engine::UISprite>()->IsHighlight());
}

TEST_F(Buttons, AHotFixReachesTheStepsOfTheBadgeAndTheStateGroups)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    // The functions only note their names, which shows that the calls below pass through these two
    // steps. The badge still appears, so a function hung on the step does not keep it from
    // showing.
    lua.Run(R"(
        for _, step in ipairs{"CreateRedPoint", "GetCustomStateByGroupID"} do
            hotfix("DlgButton." .. step, 2, function() Note(step) end)
        end)");
    button->ShowRedPoint(true);
    button->SetCustomStateByGroupID(0);
    EXPECT_EQ(Heard(), "CreateRedPoint GetCustomStateByGroupID");
    EXPECT_TRUE(button->IsRedPointNodeShow());
}

TEST_F(Buttons, APadlockTurnsGrayWithItsButtonAndStaysSoWhileItIsLocked)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    button->ShowRedPoint(true, DlgButton::RedPointType::Lock);
    const auto* const padlock = button->GetNode()->Find("RedPointNode")->Get<engine::UISprite>();
    EXPECT_FALSE(padlock->IsGray());
    button->LockClick(DlgButton::LockType::Gray);
    EXPECT_TRUE(padlock->IsGray());
    // This clears the button's gray, but the padlock stays gray as long as the lock lasts. Once
    // unlocked, it follows the button again.
    button->SetGray(false);
    EXPECT_TRUE(padlock->IsGray());
    button->UnlockClick(), button->SetGray(true), button->SetGray(false);
    EXPECT_FALSE(padlock->IsGray());
    button->LockClick(DlgButton::LockType::ShowLock);
    EXPECT_TRUE(padlock->IsGray());
}

TEST_F(Buttons, TheBadgeWaitsUntilItsTargetIsActive)
{
    DlgButton* const button = Control<DlgButton>("Ok");
    engine::UISprite* const target = Touchable({0, 0}, {100, 40}, button);
    // The target is made 100 by 40, but its anchor stretches it to 300 by 60. The badge sits at
    // the upper right corner plus the offset: 150 - 5 = 145 and 30 - 5 = 25. Measured before the
    // anchor took hold, it would land at 45, 15.
    target->SetAnchor(Touchable({0, 0}, {300, 60})->GetNode());
    button->RedPoint.Target = target;
    button->RedPoint.PivotOffset = {-5, -5, 0};
    target->GetNode()->Activate(false);
    button->ShowRedPoint(true);
    // Switching the button off and on makes it try the badge again, which must hold back until the
    // target is active.
    button->Enable(false), button->Enable(true);
    EXPECT_FALSE(button->IsRedPointNodeShow());
    target->GetNode()->Activate(true);
    button->Enable(false), button->Enable(true);
    ASSERT_TRUE(button->IsRedPointNodeShow());
    EXPECT_AT(target->GetNode()->Find("RedPointNode")->GetTransform().LocalPosition(), 145, 25);
}

TEST_F(Buttons, TheTrailRunsRoundAndHidesWhileTheButtonMoves)
{
    auto* const button = Touchable({0, 0}, {100, 40})->GetNode()->Add<DlgButton>();
    engine::Node* const trail = engine::WivelTools::AddChild(engine::WivelTools::AddChild(button->GetNode()));
    trail->Name("MoveAlongNode"), trail->Parent()->Name("EffectNode");
    button->SurroundProperty.EnableSurroundEffect = button->SurroundProperty.AddEffectOnStart = true;
    // Called before the first frame, so the start that follows must not bring the trail back.
    button->ShowSurroundEffect(false);
    Frames();
    EXPECT_FALSE(button->IsSurrounded()) << "a script knows better than the layout";
    button->GetTransform().LocalPosition({10, 0, 0});
    button->ShowSurroundEffect(true);
    // The side is 40 long: five frames cover 35, and the sixth stops at the corner instead of
    // going the full 42.
    Frames(6); // 7 units a frame: the sixth ends on the corner
    EXPECT_AT(trail->GetTransform().LocalPosition(), -50, 20);
    // A move hides the trail for a while: it is still gone after 20 frames and back after 30,
    // without a further call.
    button->GetTransform().LocalPosition({20, 0, 0});
    Frames(20);
    EXPECT_FALSE(trail->IsActive());
    Frames(10);
    EXPECT_TRUE(trail->IsActive());

    auto* const circle = Add<MoveAlongCircle>();
    circle->R = 50, circle->Speed = 0.5f;
    Frames(25);
    EXPECT_AT(PlaceOf(circle), 50, 0);
}

} // namespace
