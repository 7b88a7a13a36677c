/*
 * Drives the script wrappers of the controls, mostly from Lua, and checks the answers scripts get,
 * the callbacks they hear and the state that stays on the widget. A typical test names a node,
 * lets a script wrap it by that name under top, then moves touches or lets frames run and compares
 * what the script noted. Wrappers that C++ releases later are kept as Lua globals, so that the
 * test can fetch them again. Several tests wrap one widget twice, or release a wrapper and repeat
 * the action, because state and handlers must not outlive their use.
 */
#include "controls/controlstage.h"

#include "engine/widgets/controls/uislider.h"
#include "ui/controls/view3d/zodlg3dtextureview.h"
#include "ui/input/dragdrop/uidragdropitemtomouse.h"
#include "ui/input/joystick/uijoystick.h"
#include "ui/input/uitouchdragrotate.h"

#include <set>

namespace
{

using Wrappers = ControlStage;

TEST_F(Wrappers, WithoutTheirComponentsGiveFixedAnswers)
{
    // No node is called "nowhere", so each wrapper answers without a component. The empty table
    // none stands for nil: a nil value would not be stored in the table, and pairs would skip that
    // member untested. A member that is a function is called with just the wrapper, and its result
    // is compared.
    lua.Run(R"(
        local white, none = Color(1, 1, 1, 1), {}
        local answers = {
            ZoDlgLabel = {alpha = 0, color = white, width = 0, pivot = 0, shader = none, worldCorners = none,
                          localSize = vec2(0, 0), GetOriColor = white, text = none, effectColor = white, overflowMethod = 0},
            ZoDlgSprite = {spriteName = none, atlas = none, fillAmountXMax = 1, fillAmountYMin = 0, curWidth = 0},
            ZoDlgTexture = {mainTexture = none, GetUITexture = none, gradientTop = white, ReleaseTexture = none},
            ZoDlgShaderTexture = {material = none, GetUIShaderTexture = none, ReleaseTexture = none},
            ZoWivelPanel = {depth = -1, renderQueue = 0, startingRenderQueue = -1},
            ZoDlgButton = {IsEnable = false, GetRedPointType = 1, GetCustomState = -1, SimulateClick = none},
            ZoDlgCheckBox = {IsChecked = false}, ZoDlgCustomState = {GetCustomState = -1},
            ZoDlgInput = {value = none, defaultText = "", isSelected = false, GetInputLabelWidth = 0},
            ZoDlgScrollBar = {value = 0, foregroundWidth = 0, IsThumbSlider = false, GetForegroundLocalPositionFloat3 = 0},
            ZoDlgTouchDragMove = {speed = 1, enable = false, size = vec2(300, 200), target = none},
            ZoDlgTouchDragRotate = {speed = 1}, ZoDlgTouchPinchZoom = {maxScale = 2.5, minScaleFinal = 0.5},
            ZoDlgAnimator = {StopAllAnimation = false}, ZoDlgPlayTween = {resetOnPlay = false},
            ZoDlgTextList = {Clear = none}, ZoDlgGlyphane = {text = none}, ZoDlgEffectNode = {ResetRenderQueue = none},
            ZoDlgJoystick = {IsJoystickEnable = false, GetJoystickType = 0}, ZoDlgJoystickSkill = {IsHoverCancelBtn = false},
            ZoDlgDragDropItem = {GetCurrentHoveredObject = none}, ZoDlg3DController = {ForceUpdate = none},
            ZoDlgRichLabel = {GetHeight = 0, IsPlayingTypewritingEffect = false}, ZoDlgNameSpLabel = {Clear = none},
            ZoDlgBgContent = {GetBgContentSize = vec2(0, 0)}, ZoDlgBgRichLabel = {SpriteAnimDeltaTime = 0, GetWidth = 0},
            ZoDlg3DTextureView = {texture = none, OnShow = none, OnHide = none, DestroyCustomObject = none},
        }
        for class, members in pairs(answers) do
            local wrapper = ZoDialog[class](top, "nowhere")
            for name, wanted in pairs(members) do
                local answer = wrapper[name]
                if type(answer) == "function" then answer = answer(wrapper) end
                if answer == nil then answer = none end
                assert(answer == wanted, class .. "." .. name)
            end
        end)");
}

TEST_F(Wrappers, ALabelSkipsTheNumberThatItGotLast)
{
    Label("")->GetNode()->Name("Text");
    // The number is compared with the last number set, not with the text shown. So the second 5 is
    // skipped and "other" stays, while 0.5 goes through. The hotfix puts a script function in
    // place of the size, which must reach the reader as 7.
    lua.Run(R"(
        local label = ZoDialog.ZoDlgLabel(top, "Text")
        label.textInt = 5      Note(label.text)
        label.text = "other"
        label.textInt = 5      Note(label.text)
        label.textFloat = 0.5  Note(label.text)
        hotfix("ZoDlgLabel.printedSize", 3, function() return vec2(7, 7) end)
        Note(tostring(label.printedSize.x)))");
    EXPECT_EQ(Heard(), "5 other 0.5 7");
}

TEST_F(Wrappers, ASpriteLosesItsFramesWithItsPicture)
{
    for (const char* name : {"coin_0", "coin_1", "coin_2"})
        atlas->spriteList.push_back({name, 0, 0, 10, 10});
    const engine::UISprite* const sprite = Sprite();
    sprite->GetNode()->Name("Icon");
    const auto isMoving = [&]
    {
        std::set<std::string> shown;
        // Collects the names shown over three frames; more than one means that the sprite is
        // changing.
        for (int i = 0; i < 3; ++i, Frames())
            shown.insert(sprite->spriteName());
        return shown.size() > 1;
    };
    lua.Run("icon = ZoDialog.ZoDlgSprite(top, 'Icon') icon.spriteName = 'coin_0' icon:MakeDynamic(0)");
    Frames(3);
    // Setting the name it started from must not stop the frames.
    lua.Run("icon.spriteName = 'coin_0'"); // as a script that refreshes its view
    EXPECT_TRUE(isMoving());
    // A new wrapper on the same sprite knows nothing of the frames, yet its picture must end them,
    // or the next coin would overwrite "plain".
    lua.Run("ZoDialog.ZoDlgSprite(top, 'Icon').spriteName = 'plain'"); // as for a row's next item
    EXPECT_FALSE(isMoving());
    EXPECT_EQ(sprite->spriteName(), "plain");
}

TEST_F(Wrappers, ANameThatAScriptLightsWhileItIsGrayKeepsItsOwnColour)
{
    Label("")->GetNode()->Name("Name");
    // The first SetGray(true) keeps gold as the label's own colour. White is set while it is gray,
    // so neither that nor the repeated SetGray(true) may replace gold, and going back gives gold.
    // Later white is set while the label isn't gray, so the extra SetGray(false) must leave it and
    // not bring back the kept gold.
    lua.Run(R"(
        local name, gold, white = ZoDialog.ZoDlgLabel(top, "Name"), Color(1, 0.5, 0, 1), Color(1, 1, 1, 1)
        name.color = gold
        name:SetGray(true)
        name.color = white -- while a finger is on it
        name:SetGray(true)
        name:SetGray(false)
        assert(name.color == gold)
        name:SetGray(true)
        name:SetGray(false) -- as for the row's next friend
        name.color = white
        name:SetGray(false)
        assert(name.color == white))");
}

TEST_F(Wrappers, ALabelThatIsTypedAgainTellsNoScriptThatIsGone)
{
    engine::Node* const node = Label("abc")->GetNode();
    node->Name("Text");
    lua.Run(R"(text = ZoDialog.ZoDlgLabel(top, "Text")
               text:SetTypewriterFinishCallBack(function() Note("done") end)
               text:BeginTypewriterEffect())");
    Frames(100);
    EXPECT_EQ(Heard(), "done");
    // Releases the wrapper but leaves the node and its typewriter in place. Showing the node again
    // may type the text again, but the script's function must not be called.
    lua.Globals().Get<Ref<ZoDlgObjectBase>>("text")->TryRelease(false);
    node->Activate(false), node->Activate(true); // as a dialog that comes back from the cache
    Frames(100);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Wrappers, AWidgetTurnsOnceItHasACollider)
{
    engine::UISprite* const sprite = Sprite();
    sprite->GetNode()->Name("Hero");
    // The sprite has no collider yet, so enabling fails with one message, and the speed of 3 has
    // nothing to be set on. It isn't remembered: after the second, successful enabling the speed
    // is still 1.
    lua.Run("hero = ZoDialog.ZoDlgSprite(top, 'Hero') hero:EnableDragRotate(true) hero:SetDragRotateSpeed(3)");
    EXPECT_EQ(log.Count("CheckBoxCollider Fail"), 1);
    sprite->GetNode()->Add<engine::BoxCollider>()->size = {100, 100, 0};
    lua.Run("hero:EnableDragRotate(true) hero:SetDragRotateTarget(hero) hero:SetOnDragCallback(function() Note('turn') "
            "end)");
    EXPECT_EQ(sprite->Get<UITouchDragRotate>()->speed, 1);
    // Moves in steps with the finger down, since a callback for dragging needs movement between
    // the press and the release.
    Down({0, 0}), Move({45, 0}), Move({90, 0}), Up();
    EXPECT_NE(Heard(), "");
}

TEST_F(Wrappers, AWidgetIsPinchedAndAMapRegionAsked)
{
    engine::UISprite* const map = Touchable({0, 0}, {1000, 200});
    map->GetNode()->Name("Map");
    // The points make a triangle with its right angle at the origin. A point just inside the
    // corner is in and one left of it is out. 0 / 0 and 1 / 0 give NaN and infinity, which must
    // count as outside. With no points the region contains nothing, not even the point that was in
    // before.
    lua.Run(R"(
        map = ZoDialog.ZoDlgSprite(top, "Map")
        map:EnablePinchZoom(true)
        map:SetPinchZoomScale(0.1, 4, 0.5, 1.25)
        local region = ZoDialog.ZoDlgPolygonMapNode(top, map)
        region:SetPolygonColliderPoints({vec2(0, 0), vec2(4, 0), vec2(0, 4)})
        assert(region:CheckPositionIn(vec2(0.001, 0.001)) and not region:CheckPositionIn(vec2(-1, 1)))
        assert(not region:CheckPositionIn(vec2(0 / 0, 1 / 0)))
        region:SetPolygonColliderPoints({})
        assert(not region:CheckPositionIn(vec2(0.001, 0.001))))");
    Frames();
    Down({-100, 0}, 0), Down({100, 0}, 1), Move({125, 0}, 1);
    // With the fingers down the scale may go up to 4, so 1.5 stands. Once both are up it returns
    // to the final maximum of 1.25, the last argument.
    EXPECT_NEAR(map->GetTransform().LocalScale().x, 1.5f, 1e-3f);
    Up(0), Up(1);
    EXPECT_NEAR(map->GetTransform().LocalScale().x, 1.25f, 1e-3f);
}

TEST_F(Wrappers, ADraggedItemAndItsTargetTellTheScriptUntilReleased)
{
    Control<UIDragDropItemToMouseSetting>("Item")->cloneOnDrag = true;
    Control<UIDragDropTargetObjSetting>("Slot")->GetTransform().LocalPosition({300, 0, 0});
    // The hover handler raises an error after its note. The error must stay inside that callback,
    // so that "drop" and "end" still follow.
    lua.Run(R"(
        item, slot = ZoDialog.ZoDlgDragDropItemToMouse(top, "Item"), ZoDialog.ZoDlgDragDropTargetObj(top, "Slot")
        item:SetDragStartCallback(function() Note("start") end)
        item:SetDragEndCallback(function() Note("end") end)
        slot:SetDragHoverEnterCallback(function() Note("enter") error("goes no further") end)
        slot:SetDragReleaseCallback(function() Note("drop") end))");
    // The slot is centred at 300 and 100 wide, so the finger passes open ground at 150 and enters
    // the slot only with the last move.
    const auto drag = [] { Frames(), Down({0, 0}), Move({40, 0}), Move({150, 0}), Move({300, 0}), Up(), Frames(2); };
    drag();
    EXPECT_EQ(Heard(), "start enter drop end");
    for (const char* name : {"item", "slot"})
        lua.Globals().Get<Ref<ZoDlgObjectBase>>(name)->TryRelease(false);
    // The same drag once more: both components are still on their nodes, but the released wrappers
    // must not pass anything on.
    drag();
    EXPECT_EQ(Heard(), "");
}

TEST_F(Wrappers, HandlersReplaceEachOtherAndGoWithTheWrapper)
{
    auto* const slider = Add<engine::UISlider>();
    slider->GetNode()->Name("Bar");
    Frames();
    // The second round of the loop must replace the handlers of the first, so only "bar2" and
    // "stick2" are heard. The joystick wrapper has no node; it still hears the move because that
    // event is static and not tied to a component.
    lua.Run(R"(
        bar, stick = ZoDialog.ZoDlgSlider(top, "Bar"), ZoDialog.ZoDlgJoystick(top, "nowhere")
        for i = 1, 2 do
            bar:AddOnChangeEventDelegate(function() Note("bar" .. i) end)
            stick:SetJoystickMoveStartCallback(function() Note("stick" .. i) end)
        end)");
    slider->value(0.5f), UIJoystick::On_JoystickMoveStart(1, 0);
    EXPECT_EQ(Heard(), "bar2 stick2");
    for (const char* name : {"bar", "stick"})
        lua.Globals().Get<Ref<ZoDlgObjectBase>>(name)->TryRelease(false);
    // 0.2 differs from the 0.5 set before, so the slider really changes and silence can only mean
    // that the handler is gone.
    slider->value(0.2f), UIJoystick::On_JoystickMoveStart(1, 0);
    EXPECT_EQ(Heard(), "");
}

TEST_F(Wrappers, TheViewShownLastHasTheRenderTexture)
{
    const auto newView = [this]
    {
        auto* const setting = Add<Dlg3DTextureViewSetting>();
        setting->texture = Add<engine::UITexture>(setting);
        setting->keepScreenRatio = setting->freeMode = true;
        const auto view = MakeWrapper<ZoDlg3DTextureView>(top, setting);
        Frames(2);
        return view;
    };
    const engine::Camera* const seeing = DlgRoot::Instance().Camera3DTexture;
    const auto a = newView(), b = newView();
    engine::Screen::Resize(2340, 1080);
    ZoDlg3DTextureView::SetTextureSizeScale(0.5f);
    // The view made first is resized last, which must not win it the target: b was shown last and
    // keeps it.
    b->OnScreenSizeChanged(), a->OnScreenSizeChanged();
    ZoDlg3DTextureView::SetTextureSizeScale(1);
    ASSERT_TRUE(seeing->Target());
    EXPECT_EQ(b->texture->mainTexture(), seeing->Target());
    // Half of the screen's 2340.
    EXPECT_EQ(seeing->Target()->Width(), 1170);

    a->Hide(), b->Hide();
    Frames();
    EXPECT_FALSE(seeing->Target()); // a view that is hidden gets nothing
    // Showing b again must get it a target anew, since none was left while both were hidden.
    b->Show();
    Frames();
    EXPECT_TRUE(seeing->Target());

    // The destroyed view was still known as a hidden one. When b is hidden too, the target must
    // not fall to it.
    engine::DestroyNow(a->GetStellet());
    b->Hide();
    Frames();
    EXPECT_FALSE(seeing->Target());
    EXPECT_FALSE(ZoDlg3DTextureView::GetCurRenderTexture());
    // The root is shared between tests, so it is given up here with the changes made to its
    // camera.
    DlgRoot::ReleaseInstance();
}

TEST_F(Wrappers, AViewMovesItsWidgetOverTheWindowAndCutsIt)
{
    auto* const view = Add<Dlg3DTextureViewSetting>();
    view->texture = Add<engine::UITexture>(view);
    view->texture->GetTransform().LocalPosition({1000, 0, 0});
    // The corners span -200 to 280 across and -270 to 270 up, a window of 480 x 540.
    view->bottomLeft = Touchable({-200, -270})->GetNode();
    view->topRight = Touchable({280, 270})->GetNode();
    view->InitTexture();
    // The texture moves so that its left edge meets the window's. The numbers fit a widget of 1920
    // x 1080: -200 + 960 = 760. Of its width 480 / 1920 = 0.25 is left showing, and the window's
    // top at 270 is 810 of 1080 up, which is 0.75.
    EXPECT_AT(PlaceOf(view->texture), 760, 0);
    EXPECT_NEAR(view->texture->fillAmountXMin(), 0, 1e-4);
    EXPECT_NEAR(view->texture->fillAmountXMax(), 0.25, 1e-4);
    EXPECT_NEAR(view->texture->fillAmountYMax(), 0.75, 1e-4);
}

} // namespace
