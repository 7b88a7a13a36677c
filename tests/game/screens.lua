-- The main screen on devices of every shape, and screenshots of it:
--
--     ./play --headless --script tests/game/screens.lua
--
-- Each device leaves a picture in data/Tour/.

local Game = require "Game"
local tools = ZoDialog.ZoUITools

local DEVICES = {{"16x9", 1280, 720, 0}, {"20x9", 1600, 720, 60}, {"4x3", 1024, 768, 0}}

local function Frames(count)
    for _ = 1, count do Routine.Wait() end
end

local function PlaceOf(path)
    return tools.WorldToScreenPoint(Node.FindInWorld("Stick").Parent:Find(path).Transform.Position)
end

local function Hold(finger, from, way)
    Tour.FingerDown(finger, from)
    Frames(1)
    Tour.FingerMove(finger, from + way)
    Frames(3)
end

while not require("Dialog").IsShown("DlgMain") do Routine.Wait() end
Tour.SetFrameTime(0.05)

for _, device in ipairs(DEVICES) do
    local name, width, height, notch = unpack(device)
    Tour.Resize(width, height, notch)
    Frames(6)
    assert(tools.GetScreenSafeWidth() == width - 2 * notch, name)
    local left, right = PlaceOf("Stick"), PlaceOf("Skills")
    assert(math.abs(left.x - notch) < 1 and math.abs(left.y) < 1, name .. ": the joystick is not in its corner")
    assert(math.abs(right.x - (width - notch)) < 1, name .. ": the skills are not in their corner")

    Hold(0, PlaceOf("Stick/Centre"), vec2(-40, -40))
    Hold(1, PlaceOf("Skills/Skill2"), vec2(-20, 50))
    assert(Game.hero.isRunning, name .. ": the joystick does not work")
    assert(Node.FindInWorld("Cancel"), name .. ": the skill does not aim")
    Tour.Picture("screen-" .. name)

    Tour.FingerMove(1, PlaceOf("Skills/Cancel"))
    Frames(2)
    Tour.FingerUp(1)
    Frames(2)
    assert(not Game.hero:IsBusy(), name .. ": the skill was not taken back")
    Tour.FingerUp(0)
    Frames(2)
    assert(not Game.hero.isRunning, name .. ": the hero runs on")
end

-- On a slow device a quick swipe begins and ends between two frames.
local yaw = Game.follow.yaw
Tour.FingerDown(0, vec2(500, 500))
Tour.FingerMove(0, vec2(600, 500))
Tour.FingerUp(0)
Frames(3)
assert(Game.follow.yaw ~= yaw, "a quick swipe doesn't turn the camera")

-- What hides a map while it loads hides all of it, also on an unfolded phone.
Tour.Resize(960, 810, 0)
local loading = require("Dialog").Open("DlgLoading")
Frames(3)
local corners = ZoDialog.ZoDlgWidget(loading.dialog, "Picture").worldCorners
local low, high = tools.WorldToScreenPoint(corners[1]), tools.WorldToScreenPoint(corners[3])
assert(low.x <= 0 and low.y <= 0 and high.x >= 960 and high.y >= 810, "the loading picture leaves a strip of the map")
loading:Close()

-- The bag's hero is still seen whole after the phone was folded.
local bag, eye = require("Dialog").Open("DlgBag"), tools.Get3DTextureCamera().Transform
local place = eye.Position
Tour.Resize(1600, 720, 0)
Frames(3)
assert(eye.Position:Distance(place) < 0.01, "the camera of the bag's hero has moved")
bag:Close()
Frames(6)

-- Hidden under the fingers, the screen neither runs nor casts.
Hold(0, PlaceOf("Stick/Centre"), vec2(40, 0))
Hold(1, PlaceOf("Skills/Skill2"), vec2(0, 50))
local main = ZoDialog.UIManager.Instance:GetDlgPanel("DlgMain")
main:Hide()
Frames(3)
assert(not Game.hero.isRunning and not Game.hero:IsBusy(), "a hidden screen still plays")
Tour.FingerUp(0)
Tour.FingerUp(1)
main:Show()
Frames(3)
assert(not Node.FindInWorld("Way"), "the joystick still points somewhere")

-- A call takes the finger off the screen.
Frames(6) -- a button drops a press that follows another too soon
Hold(1, PlaceOf("Skills/Skill2"), vec2(0, 50))
assert(Game.fight.aim, "the skill does not aim")
GetLuaMain().OnApplicationFocus(false)
Tour.FingerUp(1)
Frames(3)
assert(not Game.hero:IsBusy(), "a call lets the skill go off")

-- An effect comes at the end of a tween, and goes when that is put back: also one that is still on its way.
local holder = ZoDialog.ZoDlgWidget(main, "Skills/Skill1/Button/Icon")
local tween = ZoDialog.ZoDlgTweenFinishEffect(main, holder)
local icon = Node.FindInWorld("Skill1"):Find("Button/Icon")
local function Effects()
    return #icon.Children > 0 and #icon.Children[1].Children or -1 -- under a node of their own, once one has come
end
local function Play(atItsEnd)
    tween:SetOnFinishedCallback(atItsEnd)
    tween:PlayForward()
    repeat Routine.Wait() until not tween.enabled
end
tween:SetEffectPath("Sparks.prefab")
tween.duration = 0.1
Play(function() tween:ResetToBeginning() end)
while Effects() < 0 do Routine.Wait() end
assert(Effects() == 0, "a late effect stays")
Play(nil)
while Effects() < 1 do Routine.Wait() end
tween:ResetToBeginning()
Frames(1)
assert(Effects() == 0, "the effect stays")

local withUI = tools.ScreenShotBytes("")
assert(withUI:sub(2, 4) == "PNG")
local file = assert(io.open(ZoEngine.ZoEngineRoot.PersistentDataPath .. "/Tour/screenshot.png", "wb"))
file:write(withUI)
file:close()
assert(tools.GetScreenShotByCaptureScreen(false, true, nil, 320, 0).Width == 320)
assert(tools.CaptureScreenshot2(Rect(100, 100, 3000, 2000)).Height == Screen.Height - 100)
assert(not tools.CaptureScreenshot2(Rect(5000, 0, 10, 10)))
assert(not tools.GetScreenShotByCaptureScreen(false, true, nil, -1, 0) and tools.GetUICamera().Enabled)

Tour.End(2) -- after the last picture's exception the program would not end with 0
