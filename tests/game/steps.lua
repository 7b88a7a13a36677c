-- What the scripts beside this one share, which play the game:
--
--     local Steps = dofile "tests/game/steps.lua"

local PATIENCE = 120 -- seconds; two clients and their server may share a busy machine

local Steps = {}

-- Waits until the function gives something, and gives that.
function Steps.Await(what, isSo)
    local deadline = os.time() + PATIENCE
    local result = isSo()
    while not result do
        if os.time() > deadline then
            error(("%s waited in vain for %s"):format(require("Settings").account, what), 2)
        end
        Routine.Wait()
        result = isSo()
    end
    return result
end

function Steps.Press(key)
    Tour.KeyDown(key)
    Routine.Wait()
    Tour.KeyUp(key)
    Routine.Wait()
end

return Steps
