-- Plays a movie over the whole screen. A touch, Escape or the space bar skips it.

local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Movie = {}
local running -- a table of its own for each play: the next may begin where one ends

local function IsTouched()
    return Input.ButtonWentDown(0) or Input.KeyWentDown(Key.Space)
end

-- `onEnd` comes once, also for a movie that is skipped or can't be played, but not after Stop.
function Movie.Play(path, onEnd)
    local this = {onEnd = onEnd}
    local function finish()
        running = nil
        onEnd()
    end
    running = this
    if not ZoEngineUtil.PlayMovie(path, finish, false, true) then return finish() end
    Routine.Start(function()
        Routine.Wait(function() return running ~= this or IsTouched() end)
        if running == this then Movie.Skip() end
    end)
end

function Movie.Stop()
    if running then ZoEngineUtil.StopMovie() end -- calls nobody back
    running = nil
end

-- False when none plays.
function Movie.Skip()
    local movie = running
    if not movie then return false end
    Movie.Stop()
    movie.onEnd()
    return true
end

return Movie
