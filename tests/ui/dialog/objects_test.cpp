/*
 * Checks what happens to the parts inside a dialog: wrappers made for a node, clones from a part's
 * pool, and effects loaded into a place. The fixture writes DlgBag and the effect assets before a
 * test calls Begin(); the test then opens a dialog, wraps a part by its path and compares nodes,
 * depths, render queues or log lines. Cached dialogs, pooled clones and pooled effects keep their
 * nodes between uses, so many tests repeat an action and want the same result. Effects arrive by
 * callback, so Play() runs frames until one has come.
 */
#include "ui/dialog/dialoggame.h"

#include "engine/animation/armature.h"
#include "engine/core/folders.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/widgets/sprites/uisprite.h"
#include "ui/controls/buttons/dlgbutton.h"
#include "ui/dialog/effects/uieffect.h"
#include "ui/dialog/effects/uieffectsetting.h"
#include "ui/dialog/labels/dlglocalize.h"
#include "ui/dialog/object/zodlginternaltools.h"

namespace
{

class DialogObjects : public DialogGame
{
protected:
    // DlgBag has Bag with a child Icon for lookups, Row with a view setting and a panel, and Clip,
    // whose panel starts at queue 3004 and holds Place, an effect node that is both clipped and a
    // panel of its own.
    DialogObjects()
    {
        const Json icon = Part("Icon", Json::array({Of("UISprite")}));
        AddDialog(
            "DlgBag", Json::object(),
            {Part("Bag", Json::array(), Json::array({icon})),
             Part("Row", Json::array({Of("DlgViewBaseSetting"), Of("UIPanel")})),
             Part("Clip",
                  Json::array({Of("UIPanel", {{"clipping", "SoftClip"},
                                              {"depth", 2},
                                              {"renderQueue", "StartAt"},
                                              {"startingRenderQueue", 3004}})}),
                  Json::array({Part("Place", Json::array({Of("ZoDialog.UIEffectNode",
                                                             {{"clipInUIPanel", true}, {"asUIPanel", true}})}))}))});
        files["glow.shader"] = "name Test/Glow\nvector _ClipArea 0 0 0 0\nkeywords CLIP_AREA\n[pass "
                               "Base]\n[vertex]\nvoid main() {}\n[fragment]\nvoid main() {}\n";
        Json parts = Json::array();
        // One queue stands apart and two are equal, so a test can see that placing an effect
        // closes the gap, keeps the order and leaves equal queues equal.
        for (const int queue : {3100, 3000, 3000})
        {
            const std::string material = std::to_string(queue) + ".mat";
            files[material] = Json{{"shader", {{"asset", "Assets/Resources/glow.shader"}}}, {"queue", queue}}.dump();
            parts.push_back(Part(
                "Part",
                Json::array({Of("MeshRenderer", {{"materials", {{{"asset", "Assets/Resources/" + material}}}}})})));
        }
        files[GLOW] = Part("Glow", Json::array(), parts).dump();
        files["Effect/UI/Prefabs/Short.prefab"] =
            Part("Short", Json::array({Of("ZoDialog.UIEffectSetting", {{"AutoDestroy", true}, {"Time", 0.1}})})).dump();
    }

    // Starts the effect and runs frames until its callback has delivered it. The place must accept
    // the effect. If nothing arrives, the test is marked as failed and the result is empty.
    engine::Ref<UIEffect> Play(ZoDlgObjectBase& place, const std::string& name)
    {
        engine::Ref<UIEffect> played;
        EXPECT_TRUE(place.AddEffect(name, [&](UIEffect* effect) { played = effect; }));
        EXPECT_TRUE(RunUntil([&] { return bool(played); }));
        return played;
    }

    static constexpr char GLOW[] = "Effect/UI/Prefabs/Glow.prefab";
};

TEST_F(DialogObjects, ScriptsFindPartsAndAreToldOfRawAccess)
{
    Begin();
    // A wrapper for a path that leads nowhere is still an object: it has IsNull, a nil name, layer
    // -1 and zero scale, refuses effects, and yet knows its dialog. A clone keeps the full name of
    // its source, so the instance ID has to tell them apart. The exception list at the end mixes a
    // named entry with a number, and the name must still count.
    Lua(R"(
        local panel = open("DlgBag")
        local bag, icon = ZoDialog.ZoDlgStellet(panel, "Bag"), ZoDialog.ZoDlgStellet(panel, "Bag/Icon")
        assert(bag:GetRelativePath(icon) == "Icon" and bag:GetRelativePath(bag) == "#SELF")
        assert(icon:GetFullName() == [[DlgRoot\DlgBag\Bag\Icon]] and icon.ParentPanel == panel)
        assert(icon:GetStellet() == icon:GetStellet(false))
        icon:ToggleShow()
        assert(not icon:IsShow() and panel:GetDialogs() == nil)
        icon:SetLocalRotationFloat4(0, 1, 0, 0)
        assert(select(2, icon:GetLocalRotationFloat4()) == 1)

        local lost = ZoDialog.ZoDlgStellet(panel, "Nowhere")
        assert(lost.IsNull and lost.name == nil and lost:GetLayer() == -1 and lost.localScale.x == 0)
        assert(lost:GetParentDialog() == panel and not lost:AddEffect("Glow.prefab"))
        local twin = bag:Clone()
        assert(twin:GetFullName() == bag:GetFullName() and twin:GetStelletInstanceID() ~= bag:GetStelletInstanceID())

        ui:CloseAllDialogBut {any = "DlgBag", 5}
        assert(panel:IsShow()))");
    EXPECT_EQ(log.Count("GetStellet Error ! Do not use GetStellet method directly"), 1);
    EXPECT_EQ(Complaints(), 1);

    const Panel panel = UI().GetDlgPanel("DlgBag");
    // The caller asks for the general ZoDlgWidget, but the node carries a UISprite, so the more
    // specific ZoDlgSprite is made.
    const auto widget = ZoDlgInternalTools::CreateControlObject(panel, panel->Find("Bag/Icon")->GetNode(),
                                                                ZoDlgInternalTools::GetType("ZoDlgWidget"));
    EXPECT_EQ(engine::Type::Of(*widget)->Name(), "ZoDlgSprite");
}

TEST_F(DialogObjects, AScriptTableIsAskedOnceForEachFunction)
{
    Begin();
    // The missing _CS_OnHide is remembered from the first Hide(), so the function added later must
    // not run, while each of the two hides logs its message. Two update requests made while the
    // row is hidden and the Show() after them come to one call of _CS_UpdateView.
    Lua(R"(
        row = ZoDialog.ZoDlgViewBase(open("DlgBag"), "Row")
        own = {_CS_UpdateView = function() updates = (updates or 0) + 1 end, _CS_OnIsShowInHierarchyChanged = function() end}
        row:SetLuaTable(own)
        row:Hide() row:_TryUpdateView() row:_TryUpdateView()
        own._CS_OnHide = function() error("found after all") end
        row:Show() row:Hide()
        assert(updates == 1))");
    EXPECT_EQ(log.Count("No function found : _CS_OnHide"), 2);
    EXPECT_EQ(log.Count("No function found : _CS_OnShow"), 1); // not the one of its creation, which nobody saw
    EXPECT_EQ(log.Count("found after all"), 0);
}

TEST_F(DialogObjects, PooledClonesLeaveNothingInTheirDialog)
{
    Begin();
    const Panel panel = Open("DlgBag");
    Lua("local panel = ui:GetDlgPanel('DlgBag') originals = {ZoDialog.ZoDlgViewBase(panel, 'Row'), "
        "ZoDialog.ZoDlgStellet(panel, 'Bag')}");
    const auto lists = [&]
    { return std::tuple(panel->ChildObjects().size(), panel->WivelObjects().size(), panel->GetUIPanels()->size()); };
    const auto before = lists();
    // first is released, and third then gets the same node. The second first:ReleaseRes() comes
    // from a wrapper that no longer owns the node, so it must not take it from third. second stays
    // in use until ReleaseAllRes() hides it.
    Lua(R"(
        for _, original in ipairs(originals) do
            local first = original:GetResFromPool()
            first:MarkAsContentIgnore(1)
            local second = original:GetResFromPool()
            assert(second:GetStelletInstanceID() ~= first:GetStelletInstanceID())
            first:ReleaseRes()
            local third = original:GetResFromPool()
            first:ReleaseRes()
            assert(third:IsShow() and third:GetStelletInstanceID() == first:GetStelletInstanceID())
            original:ReleaseAllRes()
            assert(not original:IsAnyResInUse() and not second:IsShow())
        end)");
    EXPECT_EQ(lists(), before);

    // Row has a UIPanel, and its pooled clones were made at the old depth, so the next one has to
    // be lifted above the dialog's new depth.
    panel->ChangeDepth(UIDepthType::Top);
    Lua("originals[1]:GetResFromPool()");
    EXPECT_GT(panel->GetUIPanels()->back()->depth(), panel->UIPanelDepth());
    EXPECT_EQ(Complaints(), 0);
}

TEST_F(DialogObjects, APooledCloneComesBackInFrontOfItsDialog)
{
    Json row = Part("Row", Json::array({Of("UIPanel", {{"depth", 1}})}),
                    Json::array({Part("Glow", Json::array({Of("ZoDialog.UIEffectNode", {{"asUIPanel", true}})}))}));
    row["active"] = false;
    AddDialog("Shop", Json::object(), {row});
    Begin();
    const Panel shop = Open("Shop");
    const auto original = MakeWrapper<ZoDlgStellet>(shop, "Row");
    // This clone goes into the pool before the dialog moves to Top, so the one taken below would
    // return with its old depth unless it is set again.
    original->GetResFromPool()->ReleaseRes();
    shop->ChangeDepth(UIDepthType::Top);
    EXPECT_GT(original->GetResFromPool()->GetComponent<engine::UIPanel>()->depth(), shop->UIPanelDepth());
}

TEST_F(DialogObjects, APooledButtonHasItsSizeAfterATap)
{
    const Json shrinks = {{"_selectType", "ChangeScale"}, {"_target", {{"node", "Gem"}}}};
    Json gem = Part("Gem", Json::array({Of("DlgButton", {{"ClickChanges", Json::array({shrinks})}})}));
    gem["active"] = false;
    AddDialog("Board", Json::object(), {gem});
    Begin();
    const auto copy = MakeWrapper<ZoDlgStellet>(Open("Board"), "Gem")->GetResFromPool();
    auto* const button = copy->GetComponent<DlgButton>();
    // The scale change is aimed at the button's own node. No frame runs before the check, so the
    // scale must be 1 as soon as OnPress(false) returns.
    button->OnPress(true), button->OnPress(false);
    EXPECT_EQ(copy->localScale(), engine::vec3(1));
}

TEST_F(DialogObjects, APooledRichTextStandsWhereItsScriptPutsIt)
{
    Json line =
        Part("Line", Json::array({Of("UILabel", {{"pivot", "BottomLeft"}, {"fontSize", 40}}), Of("DlgRichLabel")}));
    line["active"] = false;
    AddDialog("Log", Json::object(), {line});
    Begin();
    // With the pivot at the bottom left, SetText() moves the line up by its height: placed at 40,
    // 80 and 120, it must stand at 80, 120 and 160. The outer loop does this with the rich label
    // as the pooled wrapper, and then as a second wrapper, "#SELF", on a plain one.
    Lua(R"(
        local log = open "Log"
        for _, class in ipairs {ZoDialog.ZoDlgRichLabel, ZoDialog.ZoDlgStellet} do
            local original = class(log, "Line")
            for use = 1, 3 do
                local line = original:GetResFromPool()
                line.localPosition = vec3(0, use * 40, 0)
                local text = class == ZoDialog.ZoDlgRichLabel and line or ZoDialog.ZoDlgRichLabel(line, "#SELF")
                text:SetText("line " .. use)
                assert(text:GetHeight() == 40 and line.localPosition.y == use * 40 + 40, line.localPosition.y)
                line:ReleaseRes()
            end
        end)");
}

TEST_F(DialogObjects, PooledRichTextsOfOneInSightAllStandWhereThatOneDoes)
{
    Json line = Part("Line", Json::array({Of("UILabel", {{"pivot", "Center"}, {"fontSize", 40}}), Of("DlgRichLabel")}));
    line["position"] = {-313.37, 177.7, 0};
    AddDialog("Notices", Json::object(), {line});
    Begin();
    Lua("original = ZoDialog.ZoDlgRichLabel(open 'Notices', 'Line')");
    Step();
    // Each line is released before the next is taken, and the source gets its own text between the
    // second and the third. Neither the reuse nor that change may shift a clone.
    Lua(R"(
        local places = {}
        for use = 1, 4 do
            if use == 3 then original:SetText("notice") end
            local line = original:GetResFromPool()
            line:SetText("notice")
            places[use] = line.localPosition
            line:ReleaseRes()
        end
        for use = 1, 4 do assert(places[use]:Distance(original.localPosition) < 0.1, use) end)");
}

TEST_F(DialogObjects, APooledNoticeStandsAtItsSideOfTheScreenAtEachUse)
{
    Json notice = Part("Notice", Json::array({Of("UIAnchor", {{"side", "TopLeft"}})}));
    notice["active"] = false;
    AddDialog("Notices", Json::object(), {notice});
    Begin();
    const auto original = MakeWrapper<ZoDlgStellet>(Open("Notices"), "Notice");
    std::vector<engine::vec3> places;
    for (int use = 0; use < 3; ++use)
    {
        const auto copy = original->GetResFromPool();
        Step();
        places.push_back(copy->localPosition());
        copy->ReleaseRes();
    }
    // Without this check, copies left at the origin would pass the next comparison too.
    EXPECT_NE(places[0], engine::vec3(0));
    EXPECT_EQ(places, std::vector(3, places[0]));
}

TEST_F(DialogObjects, APageThatAScriptCopiesLiesInFrontOfItsDialog)
{
    const Json page = Part("Page", Json::array({Of("UIPanel", {{"depth", 4}})}));
    AddDialog("Bag", Json::object(), {page});
    AddDialog("Guild", {{"UseCache", true}, {"ChangeLayerOnShow", true}}, {page});
    Begin();
    // page is a global, so the copy is made at the first creation and a later Create event finds
    // it already set.
    Lua("on.Guild = {Create = function(guild) page = page or ZoDialog.ZoDlgStellet(guild, 'Page'):Clone() end}");
    for (const char* const leave : {"", "ui:HideDialog 'Guild'", "ui:CloseDialog('Guild', true)"})
    {
        Lua(leave);
        for (const bool isAbove : {false, true})
        {
            UI().CloseDialog("Bag", true);
            // With Bag opened in between, Guild has to climb over it on its next show, and the
            // copied page must climb along.
            if (isAbove)
                UI().HideDialog("Guild"), Open("Bag"), Step();
            const Panel guild = Open("Guild");
            Step();
            const auto panels = guild->GetStellet()->GetAllBelow<engine::UIPanel>();
            // These are the dialog's own panel, Page and the copy; the last one is compared below.
            ASSERT_EQ(panels.size(), 3);
            EXPECT_GT(panels.back()->depth(), guild->UIPanelDepth()) << leave << isAbove;
        }
    }
}

TEST_F(DialogObjects, ADialogThatPlaysATweenWhileItLeavesComesBackIntoSight)
{
    const Json exit = {{"tweenGroup", -4}, {"to", {300, 0, 0}}, {"duration", 0.2}, {"enabled", false}};
    AddDialog("Mail", {{"TweenSetting", HIDES}}, {Tweens(), Part("Body", Json::array({Of("TweenPosition", exit)}))});
    Begin();
    const Panel mail = Open("Mail");
    Step(30), mail->Hide(), Step();
    // PlayTween(1) cuts into the hide after one frame and puts the dialog out of sight at once.
    // The next Show() has to bring Body back to x = 0, wherever the tween towards 300 has left it.
    mail->PlayTween(1);
    EXPECT_FALSE(mail->GetStellet()->IsActive());
    mail->Show(), Step(30);
    EXPECT_EQ(mail->GetStellet()->Find("Body")->GetTransform().LocalPosition().x, 0);
}

TEST_F(DialogObjects, WhatAScriptDoesToAPartEndsWithItsWrapper)
{
    const Json tween = Of("TweenScale", {{"tweenGroup", 1}, {"duration", 0.2}, {"enabled", false}});
    AddDialog("Kept", {{"UseCache", true}},
              {Part("Icon", Json::array({Of("UISprite"), tween})), Part("Map", Json::array({Of("UITouchDragMove")}))});
    Begin();
    Lua(R"(
        late = 0
        function map() return ZoDialog.ZoDlgTouchDragMove(open "Kept", "Map") end
        map():SetTargetPosition(vec3(500, 0, 0))
        function icon() return ZoDialog.ZoDlgStellet(open "Kept", "Icon") end
        function use(part)
            local function finish() late = late + 1 end
            part:SetGray(true)
            part:PlayTween(1, true, finish)
            part:StartChangePosition(vec3(0, 0, 0), vec3(9, 0, 0), true, part, 0.2, 0, true, finish)
            return part
        end
        clone = use(icon():GetResFromPool())
        use(icon()))");
    Step(2);
    // The tweens last 0.2 and are cut off after two frames. Releasing the clone and closing the
    // dialog end the wrappers, so no finish callback may count in late. The nodes then come back
    // under new wrappers, and the map gets a place from which the earlier target at 500 must not
    // pull it.
    Lua("clone:ReleaseRes() ui:CloseDialog('Kept', true) icon():GetResFromPool() map().localPosition = vec3(9, 0, 0)");
    Step(20);
    Lua("assert(map().localPosition.x == 9)");
    EXPECT_EQ(script::State::Main()->Globals().Get<int>("late"), 0);
    for (const engine::UISprite* sprite : UI().GetDlgPanel("Kept")->GetStellet()->GetAllBelow<engine::UISprite>(true))
        EXPECT_FALSE(sprite->IsGray());
}

TEST_F(DialogObjects, APagesOwnFadeWaitsUntilThePageIsFirstShown)
{
    Json hidden = Part("Page", Json::array({Of("UIWidget"), Of("UIChangeAlpha", {{"changeDirection", "Forward"}})}));
    hidden["active"] = false;
    AddDialog("Book", {{"UseCache", true}}, {hidden});
    Begin();
    const auto page = [] { return MakeWrapper<ZoDlgStellet>(Open("Book"), "Page"); };
    page();
    UI().CloseDialog("Book", true);
    const auto part = page();
    part->Show(), Step(3);
    // Three frames after the first Show() the fade must still be in its early part; an alpha near
    // 1 would mean that an opening had used it up unseen.
    EXPECT_LT(part->GetComponent<engine::UIWidget>()->alpha(), 0.5f);
}

TEST_F(DialogObjects, AnEffectIsPlacedAndClippedAndLeavesThatBehindInThePool)
{
    AddDialog("Above");
    Begin();
    const Panel panel = Open("DlgBag"), above = Open("Above");
    const auto place = MakeWrapper<ZoDlgStellet>(panel, "Clip/Place");
    const auto effect = Play(*place, "Glow.prefab");
    const engine::Ref<engine::Node> instance = effect->GetEffectStellet()->GetStellet();
    const std::vector<engine::Renderer*> parts = instance->GetAllBelow<engine::Renderer>();
    const auto queues = [&] {
        return std::vector{parts[0]->Material()->Queue(), parts[1]->Material()->Queue(), parts[2]->Material()->Queue()};
    };
    // Clip starts at 3004. The effect goes above it without the gap between its queues: both 3000
    // become 3005, and 3100 becomes 3006. Moving Clip to 3100 below shifts all three by 96.
    EXPECT_EQ(queues(), (std::vector{3006, 3005, 3005}));
    EXPECT_EQ(place->GetComponent<engine::UIPanel>()->startingRenderQueue, 3006);
    engine::UIPanel& clip = *panel->Find("Clip")->Get<engine::UIPanel>();
    clip.startingRenderQueue = 3100;
    Step();
    EXPECT_EQ(queues(), (std::vector{3102, 3101, 3101}));
    EXPECT_GT(above->Panel()->startingRenderQueue, 3006);
    EXPECT_TRUE(parts[0]->Material()->Keyword("CLIP_AREA"));
    EXPECT_EQ(parts[0]->Material()->Vector("_ClipArea").z, clip.worldCorners()[2].x);

    effect->Destory();
    EXPECT_FALSE(parts[0]->Material()->Keyword("CLIP_AREA"));
    // The pool hands out the same instance, now for a part without clipping or a panel, so the
    // material must have its own queues back.
    const auto next = Play(*MakeWrapper<ZoDlgStellet>(panel, "Bag"), "Glow.prefab");
    EXPECT_EQ(next->GetEffectStellet()->GetStellet(), instance.Get());
    EXPECT_EQ(queues(), (std::vector{3100, 3000, 3000}));
    // The first place once held this instance; its end must not take the effect away from the new
    // user.
    place->DestroyStellet();
    Step();
    EXPECT_TRUE(next->IsLoadSuccess() && instance->IsActive());
}

TEST_F(DialogObjects, AnEffectFixesTheQueueOfItsDialogAnewAtEachOpening)
{
    AddDialog("Fixed", {{"UseCache", true}},
              {Part("Place", Json::array({Of("ZoDialog.UIEffectNode", {{"fixedRenderQueue", true}})}))});
    Begin();
    const auto open = [&](const char* dialog, const char* place)
    {
        const Panel panel = Open(dialog);
        Play(*MakeWrapper<ZoDlgStellet>(panel, place), "Glow.prefab");
        Step();
        return panel->Panel()->startingRenderQueue;
    };
    // The first value is taken with Fixed open by itself. Then DlgBag takes its queues, and the
    // second opening, from the cache, must compute a higher start rather than reuse the old one.
    const int alone = open("Fixed", "Place");
    UI().CloseDialog("Fixed", true);
    open("DlgBag", "Clip/Place");
    EXPECT_GT(open("Fixed", "Place"), alone);
}

TEST_F(DialogObjects, APlaceForEffectsLeavesTheLayersWhereAScriptHasPutThem)
{
    const Json place = {{"fixedRenderQueue", true}, {"asUIPanel", true}};
    AddDialog("Shop", Json::object(), {Part("Place", Json::array({Of("ZoDialog.UIEffectNode", place)}))});
    Begin();
    const Panel shop = Open("Shop");
    engine::Node& node = *shop->GetStellet()->Find("Place");
    node.Get<engine::UIPanel>()->depth(7);
    shop->Panel()->renderQueue = engine::UIPanel::RenderQueue::StartAt;
    // Reactivating the node gives the effect place an occasion to set up its layers again; the
    // depth and the queue mode set above must outlast it.
    node.Activate(false), node.Activate(true);
    EXPECT_EQ(node.Get<engine::UIPanel>()->depth(), 7);
    EXPECT_EQ(shop->Panel()->renderQueue, engine::UIPanel::RenderQueue::StartAt);
}

TEST_F(DialogObjects, ADialogWhoseEffectFixesItsQueueStillComesToTheFront)
{
    AddDialog("Fixed", {{"ChangeLayerOnShow", true}, {"TweenSetting", HIDES}},
              {Part("Place", Json::array({Of("ZoDialog.UIEffectNode", {{"fixedRenderQueue", true}})})), Tweens()});
    Begin();
    const Panel fixed = Open("Fixed");
    Play(*MakeWrapper<ZoDlgStellet>(fixed, "Place"), "Glow.prefab");
    Step(20), fixed->Hide();
    const Panel bag = Open("DlgBag");
    // Fixed is called back two frames after DlgBag was opened over it, so this show must raise
    // both its depth and its fixed queue.
    Step(2), fixed->Show(), Step(3);
    EXPECT_GT(fixed->UIPanelDepth(), bag->UIPanelDepth());
    EXPECT_GT(fixed->Panel()->startingRenderQueue, bag->Panel()->startingRenderQueue);
    // DlgBag changes its depth first and Fixed after it, so Fixed ends in front, and its queue has
    // to follow.
    bag->ChangeDepth(UIDepthType::Default), Step(3);
    fixed->ChangeDepth(UIDepthType::Default), Step(3);
    EXPECT_GT(fixed->Panel()->startingRenderQueue, bag->Panel()->startingRenderQueue);
}

TEST_F(DialogObjects, AnEffectThatCameForAHiddenPartIsAboveItsDialogAndBelowTheNext)
{
    Json badge = Part("Badge", Json::array({Of("ZoDialog.UIEffectNode", {{"asUIPanel", true}})}));
    badge["active"] = false;
    AddDialog("Shop", Json::object(), {badge}), AddDialog("Above");
    Begin();
    Open("DlgBag");
    const Panel shop = Open("Shop");
    const auto part = MakeWrapper<ZoDlgStellet>(shop, "Badge");
    // The effect arrives while Badge is inactive, and Above is opened before Badge is shown. The
    // panel must then take a depth between the two dialogs, not the next free one on top.
    Play(*part, "Glow.prefab");
    const Panel above = Open("Above");
    part->Show();
    Step();
    const int depth = part->GetComponent<engine::UIPanel>()->depth();
    EXPECT_TRUE(shop->UIPanelDepth() < depth && depth < above->UIPanelDepth());
}

TEST_F(DialogObjects, AnEffectsTweensPlayAtEachUse)
{
    files["Effect/UI/Prefabs/Pop.prefab"] = Part("Pop", Json::array({Of("TweenScale", {{"duration", 0.1}})})).dump();
    Begin();
    const auto place = MakeWrapper<ZoDlgStellet>(Open("DlgBag"), "Bag");
    for (int use = 0; use < 2; ++use)
    {
        const auto effect = Play(*place, "Pop.prefab");
        const auto* const tween = effect->GetEffectStellet()->GetStellet()->Get<engine::UITweener>();
        // The tween switches itself off when its 0.1 is over, so on the second pass it has to be
        // found on again.
        EXPECT_TRUE(tween->IsEnabled());
        Step(10);
        EXPECT_FALSE(tween->IsEnabled());
        effect->Destory();
        Step();
    }
}

TEST_F(DialogObjects, RowsThatAScriptMakesAnewAreFilled)
{
    AddDialog("Shop", {{"UseCache", true}}, {Part("Row", Json::array({Of("UILabel")})), Part("Rows", Json::array())});
    Begin();
    // No frame runs between the two rounds, and both rows are called First. The path Rows/First
    // must lead to the new row, not to the one that DestroyAllChildren() has just removed, or the
    // price would miss its label.
    Lua(R"(
        local shop = open "Shop"
        local rows, template = ZoDialog.ZoDlgStellet(shop, "Rows"), ZoDialog.ZoDlgLabel(shop, "Row")
        for _, price in ipairs {"10", "20"} do
            rows:DestroyAllChildren(false)
            local row = template:Clone()
            row.name = "First"
            rows:SetChildIdentity(row)
            ZoDialog.ZoDlgLabel(shop, "Rows/First").text = price
            assert(row.text == price, row.text)
        end)");
}

TEST_F(DialogObjects, ADialogThatLeavesStillFindsThePartThatItMoved)
{
    AddDialog("Shop", {{"UseCache", true}, {"TweenSetting", HIDES}},
              {Tweens(), Part("Price", Json::array({Of("UILabel")})), Part("Box", Json::array())});
    Begin();
    // Price is looked up by its old path after it was moved into Box. The lookup must still work
    // in the Release event, which comes when emptying the cache cuts the hide short; found stays
    // nil if that event does not come.
    Lua(R"(
        local shop, found = open "Shop"
        local function price() return ZoDialog.ZoDlgLabel(shop, "Price") end
        price():SetParent(ZoDialog.ZoDlgStellet(shop, "Box"))
        on.Shop = {Release = function() found = not price().IsNull end}
        ui:CloseDialog("Shop", false)
        ui:ReleaseAllCachePanel() -- while it plays its hide tween
        assert(found))");
}

TEST_F(DialogObjects, AFlatFigureMovesAmongTheWidgetsOfItsDialog)
{
    files["wave.anim"] = R"({"wrapMode": "Loop", "length": 1, "tracks": [
        {"node": "Arm", "times": [0, 1], "values": [0, 0, 0,  100, 0, 0]}]})";
    const Json clip = {{"clip", {{"asset", "Assets/Resources/wave.anim"}}}};
    const Json arm = Of("UIInvisibleWidget");
    files["Effect/UI/Prefabs/Figure.prefab"] =
        Part("Figure",
             Json::array({Of("ClipPlayer", {{"clips", {clip}}}), Of("Armature", {{"animationName", "wave"}})}),
             Json::array({Part("Arm", Json::array({arm}))}))
            .dump();
    Begin();
    const Panel panel = Open("DlgBag");
    const auto clipped = MakeWrapper<ZoDlgStellet>(panel, "Clip"),
               place = MakeWrapper<ZoDlgStellet>(panel, "Clip/Place");
    for (const bool isHidden : {false, true})
    {
        clipped->Show(!isHidden);
        const auto effect = Play(*place, "Figure.prefab");
        ASSERT_TRUE(effect->GetSkelvorAimation()) << isHidden;
        // Hiding and showing must not stop the figure. In the second pass Clip was already hidden
        // when the effect came.
        clipped->Hide(), clipped->Show();
        Step(10);
        EXPECT_EQ(effect->GetSkelvorAimation()->Playing(), "wave");
        auto& part = *effect->GetEffectStellet()->GetStellet()->Find("Arm")->Get<engine::UIWidget>();
        EXPECT_GT(part.GetTransform().LocalPosition().x, 1);
        // Place is a panel itself, so Arm belongs to it and not to Clip, and yet it has to take on
        // the alpha that Clip gets next.
        EXPECT_EQ(part.panel()->GetNode(), place->GetStellet());
        clipped->GetComponent<engine::UIPanel>()->alpha(0.5f);
        EXPECT_EQ(part.finalAlpha(), 0.5f);
        EXPECT_FALSE(part.IsGray()) << "it is still as its last user has left it";
        // The IsGray() check of the second pass would find this gray if the pool returned the
        // figure as it was left.
        effect->GetEffectStellet()->SetGray(true);
        EXPECT_TRUE(part.IsGray());
        effect->Destory();
    }
}

TEST_F(DialogObjects, EffectsEndWithTheUseOfTheirPart)
{
    AddDialog("Kept", {{"UseCache", true}}, {Part("Icon", Json::array())});
    Begin();
    Lua(R"(
        function icon() return ZoDialog.ZoDlgStellet(open "Kept", "Icon") end
        function glow(part) part:AddEffect("Glow.prefab", function() end, nil, false) end)");
    for (const std::string leave : {"clone:DestroyAllChildren(false)", "clone:ReleaseRes() part:GetResFromPool()",
                                    "ui:CloseDialog('Kept', true) icon()"})
    {
        UI().CloseAllDialog();
        UI().ClearEffectPool();
        for (const char* const stage : {"loading", "loaded"})
        {
            Lua("part = icon() clone = part:GetResFromPool() glow(clone) glow(clone) " + leave);
            // This later request for the same asset gives the abandoned ones time to arrive. One
            // UIEffectSetting may then exist below the root, that of this effect; a second would
            // belong to a part that was left.
            Play(*MakeWrapper<ZoDlgStellet>(Open("DlgBag"), "Bag"), "Glow.prefab");
            Step();
            EXPECT_EQ(DlgRoot::Instance().GetNode()->GetAllBelow<UIEffectSetting>().size(), 1) << leave << stage;
        }
    }
}

TEST_F(DialogObjects, APartThatIsEmptiedStaysEmptyWhenItsEffectComesLate)
{
    Begin();
    const Panel panel = Open("DlgBag");
    const auto bag = MakeWrapper<ZoDlgStellet>(panel, "Bag");
    bag->AddEffect("Glow.prefab", nullptr);
    bag->DestroyAllChildren();
    // Bag was emptied with its request still open. Waiting for the same asset elsewhere lets that
    // request complete, and its effect must not land in Bag.
    Play(*MakeWrapper<ZoDlgStellet>(panel, "Clip/Place"), "Glow.prefab");
    EXPECT_FALSE(bag->GetStellet()->GetBelow<UIEffectSetting>(true));
}

TEST_F(DialogObjects, TheLayoutsOwnEffectsAreThereAtEachUse)
{
    files["Effect/UI/Prefabs/UI_TuoWei.prefab"] = files[GLOW];
    const Json trail = Of("DlgButton", {{"SurroundProperty", {{"AddEffectOnStart", true}}}});
    AddDialog(
        "Kept", {{"UseCache", true}},
        {Part("Button", Json::array({Of("UIWidget"), trail})),
         Part("Glint", Json::array({Of("TweenLoopEffect", {{"effectPath", "Glow.prefab"}, {"tweenGroup", 1}})}))});
    Begin();
    Open("Kept"), Step();
    UI().CloseDialog("Kept", true); // while they load
    // The first closing interrupted the loads, and the dialog now comes from the cache. Both parts
    // must start their effects at each opening, not at creation alone.
    for (int opening = 0; opening < 2; ++opening)
    {
        const Panel panel = Open("Kept");
        for (const char* part : {"Button", "Glint"})
        {
            const engine::Node& node = *panel->Find(part)->GetNode();
            EXPECT_TRUE(RunUntil([&] { return node.GetBelow<UIEffectSetting>(true); })) << part << opening;
        }
        UI().CloseDialog("Kept", true);
        Step();
    }
}

TEST_F(DialogObjects, EffectsGiveTheirAssetBackHoweverTheyEnd)
{
    Begin();
    for (const bool pools : {true, false})
    {
        UI().UseEffectPool(pools);
        // A part takes the same effect once, so the last AddEffect() is refused, while the same
        // name on another part is accepted. Hence arrived stops at 2.
        Lua(R"(
            local panel, count = open("DlgBag"), function(effect) arrived = arrived + (effect:IsLoadSuccess() and 1 or 0) end
            arrived = 0
            local bag = ZoDialog.ZoDlgStellet(panel, "Bag")
            assert(bag:AddEffect("Glow.prefab", count) and ZoDialog.ZoDlgStellet(panel, "Row"):AddEffect("Glow.prefab", count))
            assert(not bag:AddEffect("Glow.prefab", count)))");
        EXPECT_TRUE(RunUntil([] { return script::State::Main()->Globals().Get<int>("arrived") == 2; }));
        const auto brief = Play(*MakeWrapper<ZoDlgStellet>(Open("DlgBag"), "Clip/Place"), "Short.prefab");
        Step(6);
        EXPECT_FALSE(brief->IsLoadSuccess());
        UI().CloseDialog("DlgBag", true);
        Step();
        UI().ClearEffectPool();
        // With the pool on, ClearEffectPool() has to release what the pool still holds; with it
        // off, the end of the effects must be enough.
        EXPECT_EQ(References(GLOW) + References("Effect/UI/Prefabs/Short.prefab"), 0) << pools;
    }
    EXPECT_EQ(Complaints(), 0);

    // A failed load still answers, with IsLoadSuccess() false, before AddEffect() returns. The
    // first answer asks again from inside the callback, so answers goes to 1 and then 2, where the
    // chain stops. The last call, with loading switched off, is refused but answers too and gives
    // 3; one successful load would add 100.
    Lua(R"(
        local bag, answers = ZoDialog.ZoDlgStellet(open("DlgBag"), "Bag"), 0
        local function again(effect)
            answers = answers + (effect:IsLoadSuccess() and 100 or 1)
            if answers < 2 then bag:AddEffect("Missing.prefab", again) end
        end
        bag:AddEffect("Missing.prefab", again)
        ui:SetEffectList {"Effects/Glow.prefab"} ui:SetIsLoadEffects {false}
        assert(not bag:AddEffect("Glow.prefab", again) and answers == 3))");
}

TEST_F(DialogObjects, TheLabelEditorKeepsTheLinesOfOtherDialogs)
{
    const Json labels = {{"StaticLabels",
                          {{{"label", {{"node", "Title"}}}, {"key", " Bag\\Title\\ "}},
                           {{"label", {{"node", "Lost"}}}, {"key", "none"}}}}};
    const auto label = [](const char* name) {
        return Part(name, Json::array({Of("UILabel", {{"text", "designed"}})}));
    };
    files["Interface/Dialog/Phone/Bag.prefab"] =
        Part("Bag", Json::array({Of("UIPanel"), Of("DlgPanelSetting"), Of("DlgLocalize", labels)}),
             Json::array({label("Title"), label("Lost")}))
            .dump();
    Begin();
    const Panel panel = Open("Bag");
    const auto text = [&](const char* name) { return panel->Find(name)->Get<engine::UILabel>()->text(); };
    // A label whose key has no text is emptied and does not keep what the layout designed.
    EXPECT_EQ(text("Lost"), "");

    const std::string folder = content.Path("data/Resources/Config/Language/Language_ZH_CN/");
    engine::Folders::Create(folder);
    engine::File::Replace(folder + "static_label_lmr.txt", "// none\r\n");
    engine::File::Replace(folder + "static_label.txt",
                          "// all\r\nBag\\Title\\ = one\\ntwo\r\nHeroBag\\Title\\ = hero\r\nBag\\Gone\\ = x\r\n");
    DlgLocalize& editor = *panel->GetComponent<DlgLocalize>();
    editor.GenList();
    EXPECT_EQ(text("Title"), "one\ntwo");
    EXPECT_EQ(log.Count("Can't find \\Bag\\Gone"), 1);
    EXPECT_EQ(std::tuple(editor.emptyCount, editor.formatErrorCount), std::tuple(1, 1));
    // Entry 1 is Lost; marked as part of the file and given a text, it gets a line in the write
    // below.
    editor.TempStaticLabels[1].IsInStaticLabelFile = true;
    editor.TempStaticLabels[1].content = "found";
    editor.ApplyAllTextToDialog();
    editor.FinalWrite();
    // The lines of Bag are renewed: Title stays with its break written as \n, Lost follows it and
    // Gone is dropped. The comment and the HeroBag line come through unchanged, and the file ends
    // with one more line break.
    EXPECT_EQ(engine::File::ReadAll(folder + "static_label.txt"),
              "// all\r\nBag\\Title\\ = one\\ntwo\r\nBag\\Lost\\ = found\r\nHeroBag\\Title\\ = hero\r\n\n");
}

} // namespace
