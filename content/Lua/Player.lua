-- Another player.

local Bag = require "Bag"
local Harmless = require "Harmless"
local Other = require "Other"

local Player = Other:Class {
    model = "Assets&Resources&Model&Hero&Hero.mod.bytes",
    layer = 13,
    kind = ENTITY_TYPE.PLAYER,
    mass = 60,
    pace = "run",
    isQuiet = true,
}

-- `worn` is what he wears, as in Bag.lua.
function Player:New(number, name, life, place, yaw, worn)
    local player = Other.New(self, number, life, place, yaw)
    player.name, player.worn = Harmless.Name(name), worn
    return player
end

function Player:Appear()
    Other.Appear(self)
    self.actor.HasBlockOutline = true -- friends are seen behind walls
    self:Wear(self.worn)
end

function Player:Wear(worn)
    self.worn = worn
    if not self.isThere then return end
    Bag.Dress(self.actor, worn)
    self:Ride(worn.rides)
end

return Player
