-- A monster stands until it is hurt. The third wound kills it, and after a while it is back.

local Actions = require "Actions"

local MODEL = "Assets&Resources&Model&Monster&Monster.mod.bytes"
local MONSTERS = 14 -- the render layer
local LIVES = 3

local Monster = {}
Monster.__index = Monster

function Monster.New(x, z)
    local monster = setmetatable({lives = 0}, Monster)
    local request = ZoEntityParam(MODEL)
    request.Layer = MONSTERS
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then monster.hasLoaded = true end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false
    actor.Parent = nil
    actor.Position = vec3(x, ZoEngineRoot.Scene:GetGroundHeight(vec3(x, 0, z)), z)
    actor.EntityType = ENTITY_TYPE.MONSTER
    actor.HasShadow = true
    monster.actor = actor
    return monster
end

function Monster:IsAlive()
    return self.lives > 0
end

function Monster:Step()
    local actor = self.actor
    if not self.hasLoaded or self:IsAlive() or Actions.IsPlaying(actor, "die") then return end
    self.lives = LIVES
    actor:SetVisibleImmediately(true)
    actor:StopAllChannelAction(true)
    Actions.Play(actor, "stand")
    Actions.Play(actor, "appear")
end

function Monster:Hurt(from)
    if not self:IsAlive() then return end
    local actor = self.actor
    local towards = from - actor.Position
    actor.Direction = vec3(towards.x, 0, towards.z)
    self.lives = self.lives - 1
    Actions.Play(actor, self:IsAlive() and "hit" or "die", {restart = true})
end

function Monster:Leave()
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil
end

return Monster
