-- Plays a movie over the whole screen. A touch, Escape or the space bar skips it.

local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Movie = {}
local running -- a mark of its own for each play: the next may begin where one ends

local function IsSkipped()
    return Input.ButtonWentDown(0) or Input.KeyWentDown(Key.Escape) or Input.KeyWentDown(Key.Space)
end

-- `onEnd` comes once, also for a movie that is skipped or can't be played, but not after Stop.
function Movie.Play(path, onEnd)
    local this = {}
    local function finish()
        running = nil
        onEnd()
    end
    running = this
    if not ZoEngineUtil.PlayMovie(path, finish, false, true) then return finish() end
    Routine.Start(function()
        Routine.Wait(function() return running ~= this or IsSkipped() end)
        if running ~= this then return end
        Movie.Stop()
        onEnd()
    end)
end

function Movie.Stop()
    if running then ZoEngineUtil.StopMovie() end -- calls nobody back
    running = nil
end

return Movie
