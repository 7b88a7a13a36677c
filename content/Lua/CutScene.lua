-- Plays cut-scenes (content/Assets/Resources/CutScene). A touch or the space bar skips one.

local SPACE = string.byte(" ")

local CutScene = {isOn = false}
local player = ZoReelixMan.Instance
local seconds = 0 -- since it began

local function Skip()
    if player:IsCurSequencerCanSkip() and seconds >= player:GetCurSequencerSkipDelayTime() then
        player:StopCurSequencer()
    end
end

local function Step(frame)
    seconds = seconds + frame
    if Input.IsKeyHeld(SPACE) then Skip() end
end

-- It comes once, also for a cut-scene that is stopped or can't be loaded.
local function Finished()
    CutScene.isOn = false
    Looper.everyFrame = Looper.everyFrame - Step
    Gestures.touchStart = Gestures.touchStart - Skip
end

function CutScene.Init()
    player:Init(nil, function()
        player:ResetModTransform() -- its characters go to their places
        print(player:GetString("lookout"))
    end)
end

-- The camera glides over from the game's for `blend` seconds.
function CutScene.Play(path, blend)
    player:StopCurSequencer()
    CutScene.isOn, seconds = true, 0
    Looper.everyFrame = Looper.everyFrame + Step
    Gestures.touchStart = Gestures.touchStart + Skip
    player:PlaySequencer(path, blend, false, false, Finished, true, nil, nil, false) -- with shadows, loaded meanwhile
end

function CutScene.Stop()
    player:StopCurSequencer()
end

return CutScene
