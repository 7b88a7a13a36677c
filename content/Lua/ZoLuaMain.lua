-- The first script of the game. The client calls GetLuaMain once and then, when something happens, the functions of the
-- table that it gave; any of them may be missing.

local CutScene = require "CutScene"
local Dialog = require "Dialog"
local Game = require "Game"
local Login = require "Login"
local Movie = require "Movie"
local Regions = require "Regions"
local SDK = require "SDK"

local main = {}

-- Once, before the first login.
function main.NewGame()
    return Game
end

-- Before the client updates itself or ends: the scripts end too.
function main.ReleaseGame()
    Game:Release()
end

function main.GetLogin()
    return Login
end

function main.GetSDK()
    return SDK
end

-- The table of a dialog or sub-dialog that is being made.
function main.NewDlgObjectBase(scriptName, dialog, isPanel)
    return Dialog.New(scriptName, dialog, isPanel)
end

-- Escape, unless it has closed the log console.
function main.OnKeybordEscUp()
    if Movie.Skip() or CutScene.Skip() then return end
    if Game.fight and Game.fight.aim then return Game.fight:CancelAim() end -- begun by a key
    Dialog.CloseTop()
end

main.LoadRegionEvent = Regions.Read

function main.OnApplicationPause(paused)
    print(paused and "the game sleeps" or "the game goes on")
end

-- A call lifts the fingers, too, but a skill that was being aimed must not go off by that.
function main.OnApplicationFocus(hasFocus)
    if not hasFocus and Game.fight then Game.fight:CancelAim() end
end

function GetLuaMain()
    return main
end
