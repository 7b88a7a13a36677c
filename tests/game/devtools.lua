-- Works the developers' dialogs and overlays in the running sample, and leaves pictures of them in data/Tour/.

local CutScene = require "CutScene"
local Dialog = require "Dialog"
local Game = require "Game"
local Util = ZoEngine.ZoEngineUtil

local function Wait(frames)
    for _ = 1, frames do Routine.Wait() end
end

local function Shown(name)
    return assert(Node.FindInWorld(name), name .. " is not shown")
end

local function PlaceOf(name)
    return ZoDialog.ZoUITools.WorldToScreenPoint(Shown(name).Transform.Position)
end

local function Hold(place, frames)
    Wait(3) -- a button drops a click that follows another too soon
    Tour.FingerDown(0, place)
    Wait(frames)
    Tour.FingerUp(0)
    Wait(3)
end

local function Tap(name)
    Hold(PlaceOf(name), 1)
end

local function Escape()
    Tour.KeyDown(Key.Escape)
    Routine.Wait()
    Tour.KeyUp(Key.Escape)
    Wait(2)
end

local function Expect(name, pattern)
    local text = ZoDialog.ZoDlgLabel(nil, Shown(name).Components[2]).text
    assert(text:find(pattern), name .. " reads " .. text)
    return text:match(pattern)
end

while not Dialog.IsShown("DlgMain") do Routine.Wait() end
Tour.SetFrameTime(0.1)
Wait(2) -- the frame in which the clocks were taken may have been a long one
local frame = ZoMainFrame.Get()

do -- a touch leaves its mark, for a moment
    local place = vec2(500, 300)
    Tour.FingerDown(0, place)
    Wait(2)
    local way = PlaceOf("PhoneObj") - place
    assert(math.abs(way.x) + math.abs(way.y) < 1, "the mark is not where the touch was")
    Tour.Picture("touch")
    Tour.FingerUp(0)
    Wait(4)
    assert(not Node.FindInWorld("PhoneObj"), "the mark stays")
end

do -- the profiler
    assert(frame:IsActivityProfiler(true) == false)
    frame:ActivityProfilerTool(true)
    local dialog = frame.ProfilerUI
    frame:ActivityProfilerTool(true)
    assert(dialog and dialog == frame.ProfilerUI, "a second profiler was made")
    Wait(6)
    Expect("FPSMsg", "^当前FPS: 1[01]$")

    Tap("AverageFPSBtn")
    frame:ActivityProfilerTool(false)
    frame:ActivityProfilerTool(true) -- the test goes on
    Wait(2)
    assert(not Node.FindInWorld("TestMemoryStop"), "the memory buttons show during the test")
    Shown("LowFpsWarning")
    Wait(10)
    Tap("AverageFPSBtn")
    Expect("TestMsg", "平均FPS: 1[01]\n.*低于25FPS的帧数:%d+, 占比:100.000%%$")
    Tour.Picture("profiler")
    Wait(10)
    assert(not Node.FindInWorld("LowFpsWarning"), "the warning stays")

    Tap("TestMemoryAutoGCBtn")
    Wait(3)
    local megabytes = tonumber(Expect("TestMsg", "当前内存: ([%d.]+)MB"))
    assert(math.abs(megabytes - collectgarbage("count") / 1000) < 0.2, "the heap is not " .. megabytes .. " MB")
    frame:ActivityProfilerTool(false)
    Wait(2)
    assert(not frame.ProfilerUI and not Node.FindInWorld("FPSMsg"), "the profiler stays")
end

do -- the debug dialog, behind a long press on the console's button
    Hold(PlaceOf("BtnShowAll"), 12)
    assert(not Node.FindInWorld("NodeAll"), "a long press has expanded the console")
    Expect("SMAALabel", "^mIsSMAAOn == False : none$")
    Tap("BtnSMAA")
    Expect("SMAALabel", "^mIsSMAAOn == True : subpixel morphological$")
    assert(Util.GetAntialiasingMode() == 2 and Util.GetAntialiasingQuality() == 1)
    for _, feature in ipairs {"MSAA", "Bloom", "HDR"} do
        local before = Expect(feature .. "Label", "== (%a+)")
        Tap("Btn" .. feature)
        assert(Expect(feature .. "Label", "== (%a+)") ~= before, feature .. " does not switch")
    end

    Tap("BtnToogleSceneNode")
    Expect("ToogleSceneNodeTipLabel", "^没有对应的结点 : M01_Statue$")
    ZoDialog.ZoDlgInput(nil, Shown("SceneNodeInput").Components[4]).value = "Grass"
    Tap("BtnToogleSceneNode")
    Expect("ToogleSceneNodeTipLabel", "^已关闭 : Grass$")
    assert(not Node.FindInWorld("Grass"), "the grass stays")
    Tap("BtnToogleSceneNode")
    Expect("ToogleSceneNodeTipLabel", "^已开启 : Grass$")
    Tour.Picture("debug")
    Tap("CloseButton")
    assert(not Node.FindInWorld("BtnSMAA"), "the debug dialog stays")
end

do -- Escape closes one at a time, the topmost first
    local game = Dialog.Open("DlgSettings")
    Hold(PlaceOf("BtnShowAll"), 12)
    Tap("BtnShowAll")
    Shown("NodeAll")
    Escape()
    assert(not Node.FindInWorld("NodeAll"), "the console stays open")
    Shown("BtnSMAA")
    Escape()
    assert(not Node.FindInWorld("BtnSMAA"), "the debug dialog stays")
    assert(game.dialog:IsShow(), "the game's dialog has gone with those above it")
    Escape()
    assert(not game.dialog:IsShow(), "the game's dialog stays")

    CutScene.Play("Assets&Resources&CutScene&Lookout.prefab", 0)
    while not (CutScene.isOn and Dialog.Find("DlgCutScene").skip:IsShow()) do Routine.Wait() end
    Tap("BtnShowAll")
    Shown("NodeAll")
    Escape()
    assert(not Node.FindInWorld("NodeAll") and CutScene.isOn, "Escape skips the cut-scene with the console")
    Escape()
    assert(not CutScene.isOn, "Escape does not skip the cut-scene")
end

do -- the overlays
    local passes = 0
    hotfix("ZoLuaMain.ProfilersOnGUI", 3, function() passes = passes + 1 end)
    frame:ActivityProfiler(true)
    BrascUtil.ToggleShowLuaCsRef()
    Wait(2)
    assert(passes > 0, "the scripts' profiler is not asked to draw")
    Tour.Picture("references")
    BrascUtil.ToggleShowLuaCsRef()
    BrascUtil.ToggleShowLuaMemory()
    Wait(12)
    Tour.Picture("memory")
    BrascUtil.ToggleShowLuaMemory()
end

do -- the console fits a pad's screen, where it could not be put away otherwise
    Tour.Resize(1024, 768, 0)
    Wait(3)
    Tap("BtnShowAll")
    Tour.Picture("console")
    assert(PlaceOf("BtnMini").x < Screen.Width, "the console is too wide")
    Tap("BtnMini")
    assert(not Node.FindInWorld("NodeAll"), "the console stays open")
end

Tour.End(0)
