-- A monster stands until it is hurt, and then reels back. The third wound kills it, and after a while it is back.

local Actions = require "Actions"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Monster&Monster.mod.bytes"
local MONSTERS = 14 -- the render layer
local LIVES = 3
local REELS, REEL_SPEED = 0.5, 0.8 -- seconds, and metres a second

local Monster = {}
Monster.__index = Monster

local function OnGround(place)
    return vec3(place.x, ZoEngineRoot.Scene:GetGroundHeight(place), place.z)
end

function Monster.New(x, z)
    local monster = setmetatable({lives = 0, reeling = 0}, Monster)
    local request = ZoEntityParam(MODEL)
    request.Layer = MONSTERS
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then monster.hasLoaded = true end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false
    actor.Parent = nil
    monster.home = OnGround(vec3(x, 0, z))
    actor.Position = monster.home
    actor.EntityType = ENTITY_TYPE.MONSTER
    actor.HasShadow = true
    monster.actor = actor
    return monster
end

function Monster:IsAlive()
    return self.lives > 0
end

function Monster:Step(seconds)
    local actor = self.actor
    if self.reeling > 0 then
        actor.Position = OnGround(actor.Position - actor.Direction * (REEL_SPEED * math.min(seconds, self.reeling)))
        self.reeling = self.reeling - seconds
    end
    if not self.hasLoaded or self:IsAlive() or Actions.IsPlaying(actor, "die") then return end
    self.lives = LIVES
    actor.Position = self.home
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
    self.reeling = REELS
    if not self:IsAlive() then Actions.Play(actor, "die") end -- the attack's hit makes it flinch
end

function Monster:Leave()
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil
end

return Monster
