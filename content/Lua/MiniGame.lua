-- The mini-game in the town's chest. The client plays it over the whole screen; here are the levels that the player may
-- choose, and what he has won. The levels themselves are in Assets/Candor/Resources/Levels.

local Dialog = require "Dialog"
local Options = require "Options"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local LAYOUT = "Assets&Candor&Resources&Match3.prefab"

local LEVEL = "Assets&Candor&Resources&Levels&%d.asset"

local MiniGame = {levels = 0}
local level, onEnd -- of the game that is on

while BrascUtil.HasAsset(LEVEL:format(MiniGame.levels + 1)) do MiniGame.levels = MiniGame.levels + 1 end

-- From 0 to 3; nil for a level that has not been won.
function MiniGame.Stars(level)
    local stars = Preferences.GetInt("MiniGame" .. level, 0)
    return stars > 0 and stars or nil
end

function MiniGame.MayPlay(level)
    return level == 1 or MiniGame.Stars(level - 1) ~= nil
end

-- The world is behind the game, and would be drawn, too.
local function ShowWorld(isShown)
    local camera = ZoEngineRoot.ZoCamera -- nil at the game's end
    if camera then camera:SetMainCamShowByLayer(isShown) end
end

-- -1 for a game that was left. It goes before the next picture.
local function Hear(score)
    ShowWorld(true)
    print("mini-game: level " .. level .. ", score " .. score)
end

-- Keeps the stars as soon as they are won, since a lost connection may take the result away.
local function Step()
    local game = ZoMatch3Level.Current
    if game then
        if game.stars <= (MiniGame.Stars(level) or 0) then return end
        Preferences.SetInt("MiniGame" .. level, game.stars)
        return Preferences.Save()
    end
    local callback = onEnd
    MiniGame.Stop()
    callback()
end

-- `callback` comes at the end, but not after Stop. Dialogs would be drawn over the game, so close them first.
function MiniGame.Play(number, callback)
    MiniGame.Stop()
    if not ZoEngineUtil.OpenMatch3Game(number, LAYOUT, Hear, Options.music == 0, Options.sounds == 0) then
        return callback()
    end
    level, onEnd = number, callback
    ShowWorld(false)
    Looper.everyFrame = Looper.everyFrame + Step
end

function MiniGame.Stop()
    if not onEnd then return end
    onEnd = nil
    Looper.everyFrame = Looper.everyFrame - Step
    ZoEngineUtil.CloseMatch3Game()
    ShowWorld(true)
end

return MiniGame
