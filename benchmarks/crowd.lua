-- The crowd of crowd.cpp, made-up players who run, ride and use their skills before the hero. It needs no server.

local Dialog = require "Dialog"
local Game = require "Game"
local Guests = dofile "tests/game/guests.lua"
local Online = require "Online"

isReady = false

function Fill(players)
    if #Guests.all > 0 then Guests.Dismiss() end
    Guests.Invite(players, {"Run", "Run", "Cast"})
end

Routine.Start(function()
    ZoMainFrame.Get():StartGame(1, vec3(1, 1, -2))
    Routine.Wait(function() return Game.hero and Game.hero.isThere end)
    Dialog.CloseByName("DlgLogin")
    Online.Move = function() end
    Online.number = 1
    Online.beings[1] = Game.hero
    Game.follow.yaw = 0
    Guests.from, Guests.to = vec3(-3, 0, 0), vec3(4, 0, 9)
    isReady = true
end)
