-- The town's guard, a friendly face: the action "stand" lets him look at the player who looks at him.

local Actions = require "Actions"
local Crowd = require "Crowd"
local Wardrobe = require "Wardrobe"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Hero&Hero.mod.bytes"
local NPCS = 14 -- the render layer
local CLOTH = Color(0.24, 0.5, 0.3, 1)

local Guard = {}
Guard.__index = Guard

function Guard.New(place, direction)
    local guard = setmetatable({}, Guard)
    local request = ZoEntityParam(MODEL)
    request.Layer = NPCS
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then guard:Appear() end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false -- until he is animated
    actor.Parent = nil
    actor.Position = Crowd.OnGround(place)
    actor.Direction = direction
    actor.HasShadow = true
    guard.actor = actor
    Crowd.Join(actor)
    return guard
end

function Guard:Appear()
    local actor = self.actor
    actor:SetVisibleImmediately(true)
    Actions.Play(actor, "stand")
    Wardrobe.Wear(actor, "armour")
    Wardrobe.Dye(actor, CLOTH)
    Wardrobe.Hold(actor, "staff")
end

function Guard:Leave()
    Crowd.Leave(self.actor)
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil
end

return Guard
