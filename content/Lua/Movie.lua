-- Plays a movie over the whole screen. A touch, Escape or the space bar skips it.

local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Movie = {}
local running -- a table of its own for each play: the next may begin where one ends

local function IsTouched()
    return Input.ButtonWentDown(0) or Input.KeyWentDown(Key.Space)
end

-- `onEnd` comes once, also for a movie that is skipped or can't be played, but not after Stop or another Play.
function Movie.Play(path, onEnd)
    local this = {onEnd = onEnd}
    local function finish()
        running = nil
        ZoEngineRoot.SoundMan:SetSoundMute(false)
        onEnd()
    end
    running = this
    if not ZoEngineUtil.PlayMovie(path, finish, false, true) then return finish() end
    ZoEngineRoot.SoundMan:SetSoundMute(true) -- with the music muted, the client leaves them on
    Routine.Start(function()
        Routine.Wait(function() return running ~= this or IsTouched() end)
        if running == this then Movie.Skip() end
    end)
end

function Movie.IsOn()
    return running ~= nil
end

function Movie.Stop()
    if running then
        ZoEngineUtil.StopMovie() -- calls nobody back
        ZoEngineRoot.SoundMan:SetSoundMute(false)
    end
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
