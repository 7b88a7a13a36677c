-- Another player.

local Bag = require "Bag"
local Other = require "Other"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local OFTEN = 0.2 -- seconds between two looks at whether a wall hides him
local HEAD, SIZE = vec3(0, 1.5, 0), vec3(0.1, 0.1, 0.1)

local Player = Other:Class {
    model = "Assets&Resources&Model&Hero&Hero.mod.bytes",
    layer = 13,
    kind = ENTITY_TYPE.PLAYER,
    mass = 60,
    pace = "run",
    isQuiet = true,
    sinceLook = 0, -- seconds
}

-- `worn` is what he wears, as in Bag.lua.
function Player:New(number, name, life, place, yaw, worn)
    local player = Other.New(self, number, life, place, yaw)
    player.name, player.worn = name, worn
    return player
end

-- Once he has his clothes and his ram, or after some seconds if they never come.
function Player:Appear()
    local actor, latest = self.actor, os.time() + 5
    Bag.Dress(actor, self.worn)
    self:Ride(self.worn.rides)
    Routine.Start(function()
        Routine.Wait(function() return self.actor ~= actor or Bag.IsDressed(actor, self.worn) or os.time() > latest end)
        if self.actor ~= actor then return end -- he has left
        Other.Appear(self)
        self:Wear(self.worn)
    end)
end

function Player:Step(seconds)
    Other.Step(self, seconds)
    self.sinceLook = self.sinceLook + seconds
    if not self.isThere or self.sinceLook < OFTEN then return end
    self.sinceLook = 0
    -- Friends are seen behind walls, but not through each other.
    local head, eye = self.actor.Position + HEAD, vec3(ZoEngineRoot.ZoCamera:GetMainCameraPositionFloat3())
    self.actor.HasBlockOutline = ZoCollision.AABBTrace(head, SIZE, eye - head)
end

function Player:Wear(worn)
    self.worn = worn
    if not self.isThere then return end
    Bag.Dress(self.actor, worn)
    self:Ride(worn.rides)
end

return Player
