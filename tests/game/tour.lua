-- Plays the sample game stop by stop, as a player would, and checks what should have happened:
--
--     ./play --headless --script tests/game/tour.lua
--
-- Each stop leaves a picture in data/Tour/. src/tour.h tells what the table `Tour` can do.

local Actions = require "Actions"
local Bag = require "Bag"
local Chat = require "Chat"
local CutScene = require "CutScene"
local Dialog = require "Dialog"
local Game = require "Game"
local Online = require "Online"
local Options = require "Options"
local Session = require "Session"
local Wardrobe = require "Wardrobe"
local Steps = dofile "tests/game/steps.lua"
local Await, Press = Steps.Await, Steps.Press

-- A place on the screen by its shares of width and height, from the bottom left.
local function At(x, y)
    return vec2(x * Screen.Width, y * Screen.Height)
end

local function Drag(from, to, frames)
    Tour.FingerDown(0, from)
    for frame = 1, frames do
        Routine.Wait()
        Tour.FingerMove(0, from + (to - from) * (frame / frames))
    end
    Routine.Wait()
    Tour.FingerUp(0)
    Routine.Wait()
end

local function Tap(place)
    Drag(place, place, 0)
end

-- Where a part of a dialog is, or a point that many UI units beside it.
local function PlaceOf(wrapper, x, y)
    local point = wrapper:GetWorldPositionByLocalPostion(vec3(x or 0, y or 0, 0))
    return ZoDialog.ZoUITools.WorldToScreenPoint(point)
end

local function TapOn(wrapper)
    Tour.PassTime(0.3) -- a button drops a click that follows another too soon
    Routine.Wait()
    Tap(PlaceOf(wrapper))
end

local function Turn(portrait, x)
    local before = portrait.actor.Transform.Euler.y
    Drag(PlaceOf(portrait.area), PlaceOf(portrait.area, x), 4)
    assert(math.abs(portrait.actor.Transform.Euler.y - before) > 5, "dragging does not turn the portrait")
end

local function TypeInto(field, text)
    TapOn(field)
    Tour.Type(text)
    Routine.Wait()
    Routine.Wait()
end

local function Shown(name)
    local dialog = Await(name, function() return Dialog.Find(name) end)
    Routine.Wait()
    Routine.Wait()
    return dialog
end

-- Runs straight towards a place of the world, with the camera looking there, until it is that many metres away.
local function RunTo(place, metres)
    Tour.KeyDown(string.byte("w"))
    Await("the hero's arrival", function()
        local way = place - Game.hero.actor.Position
        Game.follow.yaw = math.deg(math.atan2(way.x, way.z))
        return way.x ^ 2 + way.z ^ 2 <= metres ^ 2
    end)
    Tour.KeyUp(string.byte("w"))
    Routine.Wait()
end

-- The client refuses some assets that it does not have, such as sounds, without a word in its log.
local missing
hotfix("ZoCompressedAssetMan.FindBundle", 2, function(_, path)
    if not BrascUtil.HasAsset(path) then missing = path end
end)
hotfix("UISoundMan.PlaySound", 2, function(_, sound)
    if sound ~= "" and not BrascUtil.HasAsset("Assets&Resources&Audio&UI&" .. sound) then missing = sound end
end)

local function Stop(name, play)
    play()
    Routine.Wait()
    assert(not missing, ("the asset %s is missing"):format(tostring(missing)))
    Tour.Picture(name)
    print("tour: " .. name)
end

-- The stop "update" is over before any script runs; the program has taken its picture.
assert(require("News").version == 2, "the patched script does not run")
assert(ZoEngine.ZoEngineUtil.GetVersionFromLocal() == "2.1.2", "the patch's version is not stored")

Stop("login", function()
    Await("the login with the stored account", function() return Game.hero end)
    TapOn(Shown("DlgMenu").settings)
    TapOn(Shown("DlgSettings").logout)

    local login = Shown("DlgLogin")
    Press(Key.Escape)
    assert(login.dialog:IsShow(), "Escape leaves the player without a way in")
    assert(login.password.isSelected, "the password has to be tapped first")
    TypeInto(login.password, "wrong")
    TapOn(login.enter)
    Await("the refusal", function() return login.problem.text ~= "" end)
    TypeInto(login.password, "secret")
end)

Stop("town", function()
    TapOn(Shown("DlgLogin").enter)
    Await("the login with the typed password", function() return Game.hero end)
    Await("the server's answer to the hero", function() return Game.hero.life end)

    local frame = ZoMainFrame.Get()
    local before = frame.LastTouchTime
    Tap(At(0.5, 0.5))
    assert(frame.LastTouchTime > before, "the game did not notice a touch")

    local camera = ZoEngine.ZoEngineRoot.ZoCamera
    local _, yaw = camera:GetMainCameraEulerFloat3()
    Drag(At(0.5, 0.6), At(0.6, 0.6), 4)
    assert(select(2, camera:GetMainCameraEulerFloat3()) > yaw + 10, "dragging did not turn the camera")
    local seen = camera:WorldToViewportPoint(vec3(Game.hero.move:GetCenter()))
    assert(math.abs(seen.x - 0.5) < 0.1 and seen.z > 0, "the camera does not follow the hero")

    -- One finger runs away from the camera, while another turns that.
    local start, stick = Game.hero.actor.Position, At(0.15, 0.25)
    Tour.FingerDown(1, stick)
    Routine.Wait()
    Tour.FingerMove(1, stick + vec2(0, 60))
    Await("the hero's run", function() return Game.hero.isRunning end)
    Drag(At(0.6, 0.6), At(0.5, 0.6), 4)
    assert(math.abs(select(2, camera:GetMainCameraEulerFloat3()) - yaw) < 1, "the camera did not turn back")
    Tour.FingerUp(1)
    Await("the hero's halt", function() return not Game.hero.isRunning end)
    local way, forward = Game.hero.actor.Position - start, Game.follow:Forward()
    assert(way.x * forward.x + way.z * forward.z > 0, "the hero did not run where the joystick points")

    Press(Key.Escape) -- with no dialog open nothing happens
    assert(Game.hero, "the hero has gone")

    assert(ZoEngine.ZoEngineRoot.Scene:GetAreaTraceInfo(vec3(3, 0.5, -14), 0):IsInArea(1), "the pond is no water")
    local sheep = ZoFlockMan.GetInstance():GetRootObj().Children[1].Transform
    local grazed = sheep.Position
    Tour.SetFrameTime(0.1)
    Await("a sheep's walk", function() return sheep.Position ~= grazed end)
end)

-- Others come and act as the game server would tell it.
Stop("names", function()
    local function Hear(protocol, number, write)
        local payload = YELK.Common.OctetsStream():compact_uint32(number)
        write(payload)
        Session:ProcessProtocol(protocol, YELK.Common.OctetsStream():compact_uint32(protocol):marshal(payload))
    end
    local hero, choice = Game.hero, Game.choice
    local forward = Game.follow:Forward()
    local function WritePlace(payload, ahead, aside)
        local place = hero.actor.Position + vec3(forward.x, 0, forward.z) * ahead + vec3(forward.z, 0, -forward.x) * aside
        payload:marshal_float(place.x):marshal_float(place.y):marshal_float(place.z):marshal_float(0)
    end
    local function Come(protocol, number, name, ahead, aside)
        Hear(protocol, number, function(payload)
            if name then payload:marshal_string_double(name) end
            payload:compact_uint32(100)
            WritePlace(payload, ahead, aside)
            if name then payload:compact_uint32(5):compact_uint32(0):compact_uint32(0):compact_uint32(1) end
        end)
        return Await("who has come", function() return Online.beings[number].isThere and Online.beings[number] end)
    end
    local function Lose(being, life, by)
        Hear(76, being.number, function(payload) payload:compact_uint32(life):compact_uint32(by.number) end)
        Routine.Wait()
    end
    local function TapAt(being)
        local x, y = ZoEngine.ZoEngineRoot.ZoCamera:WorldToScreenPointFloat3(being.actor.Position + vec3(0, 1, 0))
        Tap(vec2(x, y))
    end

    local names, target = Shown("DlgNames"), Shown("DlgTarget")
    local anna = Come(70, 900, "[b]Anna", 2, -1.5)
    Await("her name", function() return names.boards[anna] end)
    assert(anna.name == "(b)Anna", "a name can bring marks")
    Await("her ram", function() return anna.rides end)
    local farthest = 0
    local function Measure()
        local head = anna.actor:GetModelTransform(BONE_DEFINE_ID.NAME).Position
        farthest = math.max(farthest, (names.boards[anna].place.position - head):Length())
    end
    Looper.lateInFrame = Looper.lateInFrame + Measure
    Hear(72, 900, function(payload)
        payload:marshal_float(0.5)
        WritePlace(payload, 3.5, -1.5)
        payload:compact_uint32(1)
    end)
    for _ = 1, 8 do Routine.Wait() end
    Looper.lateInFrame = Looper.lateInFrame - Measure
    assert(farthest < 0.01, "a name trails who runs")
    anna.actor.OnNameCallBack(false)
    Routine.Wait()
    assert(not names.boards[anna], "an action does not hide the name")
    anna.actor.OnNameCallBack(true)
    Routine.Wait()
    assert(names.boards[anna], "the name does not come back")

    TapAt(anna)
    Routine.Wait()
    assert(choice.being == anna and target.name.text == anna.name, "a tap does not choose a player")
    Lose(anna, 60, hero)
    Await("her life", function() return math.abs(target.life.fillAmount - 0.6) < 0.01 end)
    Tour.Picture("names-player")

    local far = Come(75, 902, nil, 4, 0)
    for _ = 1, 10 do Routine.Wait() end
    TapAt(far)
    assert(choice.being == far, "a tap does not choose a monster")
    hero.actor.Direction = vec3(-forward.x, 0, -forward.z)
    Game.fight:BeginAim(1)
    assert(Game.fight.aim.direction:Dot(forward) > 0.5, "a skill turns away from who is chosen but out of its reach")
    Game.fight:CancelAim()
    local near = Come(75, 901, nil, 2, 1)
    assert(Game.fight:Nearest(7) == far and Game.fight:Nearest(3) == near, "skills don't go to the chosen one")
    Lose(far, 63, hero)
    Lose(near, 80, anna)
    Lose(hero, 92, near)
    Routine.Wait()
    Tour.Picture("names-hits")
    local number = assert(next(names.numbers), "nothing tells how hard a hit was")
    local place = number.position
    Game.follow.yaw = Game.follow.yaw + 90
    Routine.Wait()
    Routine.Wait()
    assert((number.position - place):Length() < 0.01, "a number turns with the camera")
    Game.follow.yaw = Game.follow.yaw - 90
    Lose(far, 0, hero)
    Routine.Wait()
    assert(not choice.being and not target.window:IsShow(), "the choice outlives a monster")
    for number = 900, 902 do Hear(71, number, function() end) end
    Lose(hero, 100, hero)
    Routine.Wait()
    assert(not names.boards[anna], "a name is left behind")
end)

local function Opened(dialog)
    Await("the end of an open tween", function() return dialog.dialog.ShowState == ZoDialog.UIShowState.Show end)
    return dialog
end

Stop("message", function()
    Opened(Dialog.Open("DlgMessage")):Say("Monsters wait beyond the gate.")
    assert(BrascUtil.GetImageEffect().isBlur, "the town is not blurred")
end)

Stop("help", function()
    local help = Opened(Dialog.Open("DlgHelp"))
    assert(not Dialog.Find("DlgMessage").dialog:IsShow(), "the notice shows beside a full-screen dialog")
    assert(Await("the sparks", function() return help.sparks end):IsLoadSuccess())
    local start = Time.Game()
    Await("the sparks' flight", function() return Time.Game() > start + 1 end)
end)

do -- Escape closes the one, and a touch outside the other
    Press(Key.Escape)
    Await("the notice's return", function() return Dialog.Find("DlgMessage").dialog:IsShow() end)
    Routine.Wait()
    Tap(At(0.5, 0.9))
    Await("the end of the blur", function() return not BrascUtil.GetImageEffect().isBlur end)
    assert(not Dialog.Find("DlgMessage") and not Dialog.Find("DlgHelp"), "a dialog is left")
end

Stop("chest", function()
    RunTo(Node.FindInWorld("Chest").Transform.Position, 1.4)
    local chest = Opened(Shown("DlgChest"))
    Tour.Picture("chest-levels")
    TapOn(chest.list:GetCell(0))
    Await("the mini-game", function() return ZoMatch3Level.Current end)
    assert(not Dialog.Find("DlgChest") and not Dialog.Find("DlgMain"), "dialogs lie over the mini-game")

    local canvas, square = Node.FindInWorld("CanvasGlobal"), Screen.Height / 10
    local function Number(path) return tonumber(ZoDialog.ZoDlgLabel(nil, canvas:Find(path).Components[2]).text) end
    local function Wait(frames)
        for _ = 1, frames do Routine.Wait() end
    end
    -- False when the toy slides back.
    local function Swipe(column, row, way)
        local moves, from = Number("Right/Limit"), At(0.5, 0.5) + vec2(column, row) * square
        Drag(from, from + way * square, 1)
        for _ = 1, 3 do
            if Number("Right/Limit") < moves then return true end
            Routine.Wait()
        end
    end
    local function MakeAMove()
        for place = 0, 48 do
            local column, row = place % 7 - 3, math.floor(place / 7) - 3
            if Swipe(column, row, vec2(1, 0)) or Swipe(column, row, vec2(0, 1)) then return end
        end
        error("no swipe is a move")
    end
    Wait(20)
    MakeAMove()
    Tour.SetFrameTime(0.03)
    Await("the first score", function() return Number("Left/Score") > 0 end)
    Tour.Picture("chest-burst")
    Wait(12)
    Tour.Picture("chest-fall")
    Tour.SetFrameTime(0.1)
    Press(Key.Escape) -- while the toys fall, since a lucky move may win the puzzle
    assert(canvas:Find("MenuPause").IsActive, "Escape does not pause")
    Press(Key.Escape)
    assert(not canvas:Find("MenuPause").IsActive, "Escape does not end the pause")
    Press(Key.Escape)
    Wait(5)
    Tour.Picture("chest-pause")
    local leave = canvas:Find("MenuPause/Window/Leave").Transform.LocalPosition
    Tap(At(0.5, 0.5) + vec2(leave.x, leave.y) * (Screen.Height / 1080))
    Shown("DlgChest")
end)
Press(Key.Escape)

Stop("cutscene", function()
    local scene, player, gate = ZoEngine.ZoEngineRoot.Scene, ZoReelixMan.Instance, vec3(-4, 2, 0)
    assert(scene:IsPointInBrush(gate, 0), "the gate is not shut")
    RunTo(vec3(-2, 1, 0), 0.4)
    Await("the gate's opening", function() return not scene:IsPointInBrush(gate, 0) end)
    Game.follow.yaw = 270
    Tour.KeyDown(string.byte("w"))
    Await("the cut-scene", function() return player:IsPlaying() end)
    Tour.KeyUp(string.byte("w"))
    local first = player.ActiveCamera
    Await("its second camera", function() return player.ActiveCamera ~= first end)
    for _ = 1, 10 do Routine.Wait() end
    assert(scene.LightMan.diffuseColor.b < 0.8, "the meadow has no light of its own")
    assert(Shown("DlgCutScene").caption.text == player:GetString("lookout"), "the cut-scene has no caption")
    hotfix("ZoUITools.GetTextByPlatfrom", 3, function() return "mended" end)
    assert(player:GetString("lookout") == "mended", "a fix of texts does not reach the captions")
    hotfix("ZoUITools.GetTextByPlatfrom", 3, nil)
    assert(not Dialog.Find("DlgMain").dialog:IsShow(), "the main screen covers the cut-scene")
    player:PauseCurSequencer() -- so that only the button can end it
end)
local skip = PlaceOf(Shown("DlgCutScene").skip)
TapOn(Shown("DlgCutScene").skip)
assert(not CutScene.isOn and not ZoEngine.ZoEngineRoot.ZoCamera:IsSequenserCamera(), "the button did not skip the cut-scene")
ZoReelixMan.Instance:ResumeCurSequencer()
assert(Shown("DlgMain").dialog:IsShow(), "the main screen did not come back")
Tour.PassTime(0.3)
Routine.Wait()
Tap(skip)
assert(not Dialog.Find("DlgSettings"), "a second tap on the skip button opens the settings")

Stop("fight", function()
    Tour.SetFrameTime(0.1)
    local hero, fight = Game.hero, Game.fight
    local function Use(key, action)
        Await("the end of the last skill", function() return not hero:IsBusy() end)
        Press(string.byte(key))
        assert(Actions.IsPlaying(hero.actor, action), "the hero does not play " .. action)
    end
    local monster = Await("the monsters", function() return fight:Nearest(math.huge) end)
    RunTo(monster.actor.Position, 7.5) -- it does not see him yet
    Game.follow.yaw, Game.follow.pitch = Game.follow.yaw + 25, 35
    for key, shape in pairs({["1"] = "sector", ["2"] = "circle", ["3"] = "rectangle"}) do
        Tour.KeyDown(string.byte(key))
        Await("the " .. shape, function() return fight.aim and fight.aim.mark:IsAnimFinished() end)
        Tour.Picture("aim-" .. shape)
        fight:CancelAim()
        Tour.KeyUp(string.byte(key))
        Routine.Wait()
    end

    fight:BeginAim(2) -- by the stick, at an empty place
    fight:MoveAim(vec2(-0.8, -0.5))
    Routine.Wait()
    local place = fight.aim.place
    fight:EndAim()
    Await("the fireball's landing", function()
        local ball = Node.FindInWorld("Fireball")
        local way = ball and ball.Transform.Position - place
        return way and way.x ^ 2 + way.z ^ 2 < 2
    end)
    Await("its burst", function() return Node.FindInWorld("FireBurst") end)
    Await("the end of the last skill", function() return not hero:IsBusy() end)
    fight:BeginAim(3)
    fight:MoveAim(vec2(-0.8, -0.5))
    fight:EndAim()
    Await("a lightning that strikes nobody", function() return Node.FindInWorld("LightningAhead") end)

    RunTo(monster.actor.Position, 6)
    Use("2", "fireball")
    Await("the monster's flinch", function() return Actions.IsPlaying(monster.actor, "hit") end)
    Routine.Wait()
    Tour.Picture("fireball")
    Await("the fireball's wound", function() return monster.life < 100 end)
    Await("the monster's coming", function() return fight:Nearest(2) == monster end)
    Await("the end of the last skill", function() return not hero:IsBusy() end)
    Await("its blow", function() return Actions.IsPlaying(monster.actor, "strike") end)
    local life = monster.life
    Tap(ZoDialog.ZoUITools.WorldToScreenPoint(Node.FindInWorld("Skill1").Transform.Position))
    assert(Actions.IsPlaying(hero.actor, "strike"), "the sword's button does nothing")
    Press(string.byte("3")) -- it waits for the sword
    Await("the sword's wound", function() return monster.life < life end)
    Await("the lightning", function() return Node.FindInWorld("Lightning") end)
    Await("the monster's end", function() return monster.life == 0 end)

    local function HeadHeight(of)
        local head = of.actor:GetModelTransform(BONE_DEFINE_ID.HEAD).Position
        return head.y - ZoEngine.ZoEngineRoot.Scene:GetGroundHeight(head)
    end
    assert(monster.actor:IsRagdoll(), "the monster is no ragdoll")
    Await("the monster's fall", function() return HeadHeight(monster) < 0.5 end)
    Tour.Picture("ragdoll")
    RunTo(vec3(-5.5, 1, 0), 0.5)
    Await("the monster's going", function() return not monster.actor end)
    local other = Await("another monster", function()
        local other = fight:Nearest(10)
        return other and not Actions.IsPlaying(other.actor, "appear") and other
    end)
    assert(HeadHeight(other) > 0.9, "the other monster is not on its feet")
end)

Stop("bag", function()
    Tour.KeyDown(string.byte("2"))
    TapOn(Shown("DlgMenu").bag)
    local bag = Opened(Shown("DlgBag"))
    Tour.KeyUp(string.byte("2"))
    Routine.Wait()
    assert(not Game.hero:IsBusy(), "a skill goes off behind the bag")
    local list, portrait = bag.list, bag.portrait
    assert(#bag.items == 1000 and list:GetCellCount() < 20, "the list does not recycle its cells")
    Await("the hero's portrait", function() return portrait.isThere end)
    Await("the pouch's breath", function() return bag.pouch and bag.pouch.Playing == "idle" end)
    local speech = ZoDialog.ZoDlgGlyphane(bag.dialog, "Window/Speech/Text")
    assert(speech.text:find("hero"), "the pouch has nothing to say")

    Tour.KeyDown(string.byte("w"))
    Press(string.byte("1"))
    assert(not Game.hero.isRunning and not Game.fight.aim, "the keys play behind the bag")
    Tour.KeyUp(string.byte("w"))

    local function Rest()
        local before
        Await("the list's rest", function()
            local progress = list:GetProgress()
            local rests = progress == before
            before = progress
            return rests
        end)
    end
    local function Seen(isWanted)
        for _, cell in pairs(list:GetCellList()) do
            if cell:IsVisibleInView() and isWanted(bag.items[cell.Index + 1]) then return cell:GetLuaTable() end
        end
        error("no such item is in view", 2)
    end

    Drag(PlaceOf(list, 100, -200), PlaceOf(list, 100, 200), 3)
    local dragged = list:GetProgress()
    Rest()
    assert(dragged > 0 and list:GetProgress() > dragged, "the list does not follow the finger and fly on")
    Drag(PlaceOf(bag.bar, 0, 280), PlaceOf(bag.bar), 3)
    assert(math.abs(list:GetProgress() - 0.5) < 0.1, "the bar does not move the list")
    local staff = Seen(function(item) return item.kind == "staff" end)
    TapOn(staff.dialog)
    assert(bag.chosen.text == Bag.NameOf(staff.item), "a touch does not select")

    local function Drop(cell)
        Drag(PlaceOf(cell.icon), PlaceOf(portrait.area), 4)
        assert(Bag.worn[cell.item.slot] == cell.item, "the hero does not take the " .. cell.item.kind)
    end
    local function Tab(index)
        TapOn(bag.tabs:GetCell(index))
        assert(list:GetProgress() < 0.001 and #bag.items < 1000, "the tab does not sort out")
    end
    Drop(staff)
    Tour.Picture("bag-drop")
    Tab(2)
    Drop(Seen(function(item) return item.kind == "armour" end))
    Tab(3)
    Drop(Seen(function(item) return item.grade == "crimson" end))
    for _, actor in ipairs { portrait.actor, Game.hero.actor } do
        Await("the dyed armour and the staff", function()
            return actor:GetCurModelSkin(SkinModelType.Body) == Wardrobe.coats.armour
                and actor:GetModelAttacher(BONE_DEFINE_ID.RightHandHanger).Name:find("Staff")
                and ZoEngine.ZoEngineUtil.GetSkinInstanceMaterials(actor, SkinModelType.Body)[1]:GetColor("_tintColor1").g < 0.3
        end)
    end
    package.loaded.Bag = nil
    for slot, item in pairs(require("Bag").worn) do -- as when the game starts again
        assert(slot == "rides" or item.number == Bag.worn[slot].number, "the next game forgets what he wears")
    end
    package.loaded.Bag = Bag
    Turn(portrait, -90)
    local head, eye = portrait.actor:GetModelTransform(BONE_DEFINE_ID.HEAD), ZoDialog.ZoUITools.Get3DTextureCamera().Transform
    Await("the hero's look at the player", function()
        return head.Forward:Dot((eye.Position - head.Position):Normalised()) > 0.995
    end)
end)
TapOn(Shown("DlgBag").dialog.CloseButton)
Await("the bag's end", function() return not Dialog.Find("DlgBag") end)

Stop("chat", function()
    TapOn(Shown("DlgMenu").chat)
    local chat = Shown("DlgChat")
    assert(chat.line.isSelected, "the line has to be tapped first")
    TypeInto(chat.line, "Hello :) the [7fd68a]sheep[-] by the pond have run off again, does anybody know where they are? :)")
    TapOn(chat.send)
    Tour.Type("They are [b]behind[/b] the gate. 你好！")
    Press(Key.Return)
    Await("the server's answer to the chat", function() return #Chat.lines == 2 end)
    assert(Chat.lines[2].text:find("你好"), "the line came back garbled")

    Tour.Type("Thanks")
    Routine.Wait()
    Tap(PlaceOf(chat.view, -500, 160)) -- the first name, below the welcome
    Tour.Type("!")
    Await("the name before what was written", function() return chat.line.value == "@player1 Thanks!" end)
    chat:Close()
    Await("the chat's end", function() return not Dialog.Find("DlgChat") end)
    TapOn(Shown("DlgMenu").chat)
    assert(Shown("DlgChat").line.value == "@player1 Thanks!", "a line is lost that was not sent yet")
end)

do -- another player's client may have been changed, and say anything
    local function Say(speaker, line)
        local payload = YELK.Common.OctetsStream():marshal_string_double(speaker):marshal_string_double(line)
        Session:ProcessProtocol(60, YELK.Common.OctetsStream():compact_uint32(60):marshal(payload))
    end
    local LINES = { -- a "{" is a bracket that is only seen
        {" \t\227\128\128[b]", nil}, -- only blanks, one of them Chinese
        {"[url=x]a[/url]\n[f2a33c][u]GM[/u]: b", "{url=x]a{/url] {f2a33c]{u]GM{/u]: b"},
        {"*#%%%#*c**##size=500:d#*", "* #%%%#*c** ##size=500:d#*"},
        {"[[b]b]e [7fd68a]f[-]", "{[b]b]e [7fd68a]f[f4ecd8]"},
        {("g"):rep(10000), ("g"):rep(200)},
    }
    local wanted = {}
    for _, line in ipairs(LINES) do
        Say("[u]GM", line[1])
        if line[2] then table.insert(wanted, (line[2]:gsub("{", "[[/u]"))) end
    end
    for i, text in ipairs(wanted) do
        local line = Chat.lines[#Chat.lines - #wanted + i]
        assert(line.text == text and line.speaker == "(u)GM", line.text)
    end
    Routine.Wait()
    Tour.Picture("chat-marks")

    local chat = Dialog.Find("DlgChat")
    local text = ZoDialog.ZoDlgStellet(chat.dialog, "Lines/View")
    local newest = PlaceOf(text).y
    Drag(PlaceOf(chat.view, 0, 200), PlaceOf(chat.view, 0, -200), 4)
    Await("an older line", function() return PlaceOf(text).y < newest end)
    chat.view:SetProgress(0.5)
    local older = PlaceOf(text).y
    chat:ShowLines() -- as for a new one
    assert(math.abs(PlaceOf(text).y - older) < 2, "a new line takes the reader away")
    Tour.Picture("chat-scrolled")

    local function Hear(first, last)
        for i = first, last do Say("P" .. i, "Hello") end
        Routine.Wait()
    end
    local function NameInTheMiddle()
        chat:Write("")
        Tap(PlaceOf(chat.view, -500))
        return chat.line.value
    end
    Hear(1, 60) -- more than the chat keeps
    chat.view:SetProgress(0.5)
    local name = NameInTheMiddle()
    Hear(61, 65)
    assert(name:find("^@P%d+ $") and NameInTheMiddle() == name, "the lines that go take the reader away from " .. name)
end

Stop("journey", function()
    local scene, music = ZoEngine.ZoEngineRoot.Scene, nil
    hotfix("ZoAudioMan.PlayChannelBackGroundMusic", 2, function(_, path) music = path:match("(%w+)%.ogg") end)
    local function RunThrough(portal)
        local hero = Game.hero
        RunTo(portal, 2.5)
        Tour.KeyDown(string.byte("w"))
        Await("the other side", function() return Game.hero ~= hero and Dialog.IsShown("DlgMain") end)
        Tour.KeyUp(string.byte("w"))
    end
    -- Runs a way, in degrees, for some seconds, and gives the place.
    local function Run(way, seconds)
        Game.follow.yaw = way
        Tour.KeyDown(string.byte("w"))
        for _ = 1, seconds * 5 do Routine.Wait() end
        Tour.KeyUp(string.byte("w"))
        Routine.Wait()
        return Game.hero.actor.Position
    end

    Press(Key.Escape)
    Tour.SetFrameTime(0.2)
    local heard = Shown("DlgMenu").heard
    assert(heard:IsShow(), "what was just said is not on the screen")
    Await("the end of what was said", function() return not heard:IsShow() end)
    RunTo(vec3(-9, 1, 13), 1)
    RunTo(vec3(-20, 1, 18), 1)
    RunThrough(vec3(-20, 1, 24.5))
    Await("the valley's music", function() return music == "Valley" end)
    Routine.Wait() -- until he has been drawn
    Tour.Picture("valley")

    RunTo(vec3(746, 2, 2), 1)
    local place = Run(50, 4)
    assert(place.z > 6 and place.x < 757, "the hero does not slide along the ring of walls")
    RunTo(vec3(768, 2, 17), 1)
    RunTo(vec3(784, 2, 15), 1)
    RunTo(vec3(796, 2, 9), 1)
    assert(Game.hero.actor.Position.y > 4, "the ramp does not lead up")
    Tour.Picture("lookout")
    place = Run(100, 2)
    assert(place.y > 4, "the hero runs through the rails")
    RunTo(vec3(784, 2, 15), 1)
    place = Run(10, 13)
    assert(place.z > 45 and place.y < 14, ("the bank does not hold the hero at %s"):format(tostring(place)))
    Await("the sheep's arrival", function() return Game.map.sheep.hasArrived end)

    RunThrough(vec3(808, 2, 28))
    Await("the rain", function() return music == "Rain" and Node.FindInWorld("Rain") end)
    local monster = Await("a monster", function() return Game.fight:Nearest(math.huge) end)
    RunTo(monster.actor.Position, 6)
    Press(string.byte("2"))
    Await("the fireball's hit", function() return Actions.IsPlaying(monster.actor, "hit") end)
    Tour.Picture("far-out")
    RunTo(vec3(2176, 2, 20), 1)
    RunThrough(vec3(2184.5, 2, 20))

    Await("the town's music", function() return music == "Town" end)
    Await("the town's monsters", function() return Game.fight:Nearest(math.huge) end)
    Await("the hero's staff", function() return Game.hero.actor:GetModelAttacher(BONE_DEFINE_ID.RightHandHanger) end)
    assert(not Node.FindInWorld("Rain"), "the rain has come along")
    assert(scene:IsPointInBrush(vec3(-4, 2, 0), 0), "the gate is not shut again")
    assert(not CutScene.isOn, "the cut-scene comes twice")
    hotfix("ZoAudioMan.PlayChannelBackGroundMusic", 2, nil)
    Tour.SetFrameTime(0.1)
end)

local music, hadBloom, hadEdges = Options.music, Options.bloom, Options.edges

Stop("settings", function()
    Press(Key.Escape)
    TapOn(Shown("DlgMenu").settings)
    local settings = Shown("DlgSettings")
    Tap(PlaceOf(settings.music, -100))
    assert(math.abs(Options.music - 0.25) < 0.05, "the slider does not set the volume")
    TapOn(settings.bloom)
    assert(Options.bloom ~= hadBloom, "the box does not switch the bloom")
    TapOn(settings.edges)
    assert(Options.edges ~= hadEdges and ZoEngine.ZoEngineUtil.IsAllowMSAA() == Options.edges, "the box does not smooth edges")
    for _ = 1, 2 do
        local title = settings.chinese:IsChecked() and "Settings" or "设置"
        local caption = ZoReelixMan.Instance:GetString("lookout")
        TapOn(settings.chinese)
        settings = Shown("DlgSettings")
        assert(ZoDialog.ZoDlgLabel(settings.dialog, "Title").text == title, "the language has not changed")
        assert(ZoReelixMan.Instance:GetString("lookout") ~= caption, "the captions stay as they were")
        if title ~= "Settings" then Tour.Picture("chinese") end
    end

    local portrait = settings.portrait
    Await("the hero's portrait", function() return portrait.isThere end)
    Turn(portrait, 90)
end)
Options.Set("music", music) -- they are the player's own
Options.Set("bloom", hadBloom)
Options.Set("edges", hadEdges)

Stop("movie", function()
    TapOn(Shown("DlgSettings").movie)
    for _ = 1, 10 do Routine.Wait() end
    assert(Node.FindInWorld("_VideoPlayerCamera") and not Dialog.Find("DlgMain"), "the movie does not have the screen")
end)
Tap(At(0.5, 0.5))
assert(not Node.FindInWorld("_VideoPlayerCamera"), "a touch does not skip the movie")
Shown("DlgMain")

-- The console is no script's dialog: its parts are found by their nodes' names.
local function Part(name)
    return ZoDialog.ZoDlgLabel(nil, assert(Node.FindInWorld(name), name .. " is not shown").Components[2])
end

Stop("console", function()
    TapOn(Part("BtnShowAll"))
    assert(Part("MsgCountLabel").text ~= "0", "the console has no lines of the start")
    TapOn(Part("BtnClear"))
    assert(Part("MsgCountLabel").text == "0" and not Node.FindInWorld("LogLabel"), "the console was not cleared")

    ZoLogMan.LogWarning("The sheep are out.")
    assert(Part("WarningCountLabel").text == "1" and not Node.FindInWorld("LogLabel"), "warnings are not left out")
    ZoLogMan.LogMsg("The gate is <color=#7fd68a>open</color>.")
    ZoLogMan.LogError("A monster has\nno name.")
    TapOn(Part("BtnWarning"))
    local detail = ZoDialog.ZoDlgLabel(nil, Node.FindInWorld("ScrollTextView"):Find("View/Grid").Children[1]:Find("Text").Components[2])
    Await("the last line's whole text", function() return detail.text:find("A monster has\nno name.") end)
    TapOn(Part("LogLabel"))
    assert(detail.text:find("The sheep are out."), "a tap does not show the first line")
end)
TapOn(Part("BtnMini"))
assert(not Node.FindInWorld("NodeAll"), "the console stays open")

Tour.End(0)
