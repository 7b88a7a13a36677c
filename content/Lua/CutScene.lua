-- Plays cut-scenes (content/Assets/Resources/CutScene). The caption of "Lookout.prefab" is the line "lookout" of
-- reelix_text.txt. The button of DlgCutScene, Escape or the space bar skips one.

local Dialog = require "Dialog"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local SPACE = string.byte(" ")

local CutScene = {isOn = false} -- not yet while it loads, which takes long where a small package must fetch it
local player = ZoReelixMan.Instance
local seconds = 0 -- since it began

local function CanSkip()
    return player:IsCurSequencerCanSkip() and seconds >= player:GetCurSequencerSkipDelayTime()
end

local function Step(frame)
    -- Below its camera, what the game's sees would be drawn too, and take as long again.
    ZoEngineRoot.ZoCamera:SetMainCamShowByLayer(not player.ActiveCamera)
    local dialog = Dialog.Find("DlgCutScene")
    if not dialog then return end -- it still loads
    seconds = seconds + frame
    if not CanSkip() then return end
    if not dialog.skip:IsShow() then dialog.skip:Show() end
    if Input.KeyWentDown(SPACE) then CutScene.Stop() end
end

local function Loaded()
    CutScene.isOn = true
    local dialog = Dialog.Open("DlgCutScene")
    if dialog then dialog:Say(player:GetString(player.SequencePath:match("([^&]*)%.prefab$"):lower())) end
end

-- It comes once, also for a cut-scene that is stopped or can't be loaded.
local function Finished()
    CutScene.isOn = false
    local camera = ZoEngineRoot.ZoCamera -- nil at the game's end
    if camera then camera:SetMainCamShowByLayer(true) end
    Looper.everyFrame = Looper.everyFrame - Step
    if Dialog.Find("DlgCutScene") then Dialog.CloseByName("DlgCutScene") end
end

function CutScene.Init()
    player:Init(nil, function() player:ResetModTransform() end) -- the characters go to their places
end

-- The camera glides over from the game's for `blend` seconds.
function CutScene.Play(path, blend)
    player:StopCurSequencer()
    seconds = 0
    Looper.everyFrame = Looper.everyFrame + Step
    player:PlaySequencer(path, blend, false, false, Finished, true, nil, Loaded, false) -- with shadows, loaded meanwhile
end

function CutScene.Stop()
    player:StopCurSequencer()
end

-- For Escape. False when none is on; one that can't be skipped yet goes on.
function CutScene.Skip()
    local wasOn = CutScene.isOn
    if wasOn and CanSkip() then CutScene.Stop() end
    return wasOn
end

return CutScene
