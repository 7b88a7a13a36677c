-- Plays a movie over the whole screen. A touch, Escape or the space bar skips it.

local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Movie = {isOn = false}

local function IsSkipped()
    return Input.ButtonWentDown(0) or Input.KeyWentDown(Key.Escape) or Input.KeyWentDown(Key.Space)
end

-- `onEnd` comes once, also for a movie that is skipped or can't be played, but not after Stop.
function Movie.Play(path, onEnd)
    local function finish()
        Movie.isOn = false
        onEnd()
    end
    Movie.isOn = true
    if not ZoEngineUtil.PlayMovie(path, finish, false, true) then return finish() end
    Routine.Start(function()
        Routine.Wait(function() return not Movie.isOn or IsSkipped() end)
        if not Movie.isOn then return end
        Movie.Stop()
        onEnd()
    end)
end

function Movie.Stop()
    if Movie.isOn then ZoEngineUtil.StopMovie() end -- calls nobody back
    Movie.isOn = false
end

return Movie
