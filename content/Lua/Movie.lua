-- Plays a movie over the whole screen. A touch, Escape or the space bar skips it.

local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Movie = {}

local function IsSkipped()
    return Input.ButtonWentDown(0) or Input.KeyWentDown(Key.Escape) or Input.KeyWentDown(Key.Space)
end

-- `onEnd` comes once, also for a movie that is skipped or can't be played.
function Movie.Play(path, onEnd)
    local isOn = true
    local function finish()
        isOn = false
        onEnd()
    end
    if not ZoEngineUtil.PlayMovie(path, finish, false, true) then return finish() end
    Routine.Start(function()
        Routine.Wait(function() return not isOn or IsSkipped() end)
        if not isOn then return end
        ZoEngineUtil.StopMovie() -- calls nobody back
        finish()
    end)
end

return Movie
