-- A sheep that walks to a place, round whatever stands in its way.

local Actions = require "Actions"
local Crowd = require "Crowd"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Sheep&Sheep.mod.bytes"
local NPCS = 14 -- the render layer
local SPEED = 0.9 -- metres a second

local Walker = {}
Walker.__index = Walker

function Walker.New(from, to)
    local walker = setmetatable({way = {}, place = from}, Walker)
    local request = ZoEntityParam(MODEL)
    request.Layer = NPCS
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then walker:SetOut(to) end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Parent = nil
    actor.Position = Crowd.OnGround(from)
    walker.actor = actor
    Crowd.Join(actor)
    walker.step = function(seconds) walker:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + walker.step
    return walker
end

function Walker:SetOut(to)
    -- The corners of the way, without the start. Where no way leads, they end as near as one can get.
    self.way = ZoEngineUtil.FindStraightPath(self.actor, self.actor.Position, Crowd.OnGround(to)) or {}
    Actions.Play(self.actor, "eat") -- goes on in its own layer, below the walk
    Actions.Play(self.actor, "walk")
end

function Walker:Step(seconds)
    local corner = self.way[1]
    if not corner then return end
    local actor = self.actor
    local rest = vec3(corner.x - self.place.x, 0, corner.z - self.place.z)
    local distance, step = math.sqrt(rest.x ^ 2 + rest.z ^ 2), SPEED * seconds
    if distance > step then
        actor.Direction = rest
        self.place = self.place + rest * (step / distance)
    else
        self.place = corner
        table.remove(self.way, 1)
    end
    actor.Position = Crowd.Follow(actor.Position, self.place, step)
    if #self.way == 0 then
        self.hasArrived = true
        actor:StopActionByName("walk")
    end
end

function Walker:Leave()
    Looper.everyFrame = Looper.everyFrame - self.step
    Crowd.Leave(self.actor)
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil
end

return Walker
