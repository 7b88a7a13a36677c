-- A monster stands until it is hurt, and then reels back. The third wound kills it: it falls as a ragdoll, dissolves,
-- and after a while it is back, as soon as nobody stands in its place.

local Actions = require "Actions"
local Crowd = require "Crowd"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Monster&Monster.mod.bytes"
local MONSTERS = 14 -- the render layer
local LIVES = 3
local REELS, REEL_SPEED = 0.5, 0.8 -- seconds, and metres a second
local MASS = 90 -- kilograms
local GONE = 4.5 -- seconds from its death to its return; the action "die" lasts longer
local ROOM = 1.2 -- metres that it needs around it

local Monster = {}
Monster.__index = Monster

function Monster.New(place)
    local monster = setmetatable({home = Crowd.OnGround(place), lives = 0, reeling = 0}, Monster)
    monster:Load()
    return monster
end

function Monster:Load()
    local request = ZoEntityParam(MODEL)
    request.Layer = MONSTERS
    request.TryLoadRagdoll = true
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then self:Appear() end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false
    actor.Parent = nil
    actor.Position = self.home
    actor.Direction = vec3(1, 0, 0) -- towards the town
    actor.EntityType = ENTITY_TYPE.MONSTER
    actor.HasShadow = true
    self.actor = actor
end

function Monster:Appear()
    self.lives = LIVES
    Crowd.Join(self.actor)
    self.actor:SetVisibleImmediately(true)
    Actions.Play(self.actor, "stand")
    Actions.Play(self.actor, "appear")
end

function Monster:IsAlive()
    return self.lives > 0
end

-- `hero` is where the hero stands.
function Monster:Step(seconds, hero)
    local actor = self.actor
    if self:IsAlive() and self.reeling > 0 then
        local back = actor.Direction * (REEL_SPEED * math.min(seconds, self.reeling))
        actor.Position = Crowd.OnGround(actor.Position - back)
    end
    self.reeling = self.reeling - seconds
    if not self.backIn then return end
    self.backIn = self.backIn - seconds
    if self.backIn > 0 then return end
    actor.Visible = false -- or it would be whole again once its last action ends
    local way = hero - self.home
    if way.x ^ 2 + way.z ^ 2 < ROOM ^ 2 then return end
    self.backIn = nil
    self:Leave() -- only its pool puts a ragdoll on its feet again
    self:Load()
end

function Monster:Hurt(from)
    if not self:IsAlive() then return end
    local actor = self.actor
    local towards = from - actor.Position
    actor.Direction = vec3(towards.x, 0, towards.z)
    self.lives = self.lives - 1
    self.reeling = REELS -- the attack's hit makes it flinch
    if not self:IsAlive() then self:Die() end
end

-- When the pool has its fill of ragdolls, the action's animation lays it down instead.
function Monster:Die()
    local actor = self.actor
    Crowd.Leave(actor)
    Actions.Play(actor, "die")
    actor:SetMess(MASS)
    actor:ShowRagDollEffect(vec3(0, 140, 0) - actor.Direction * 260, vec3(0, 0, 0))
    self.backIn = GONE
end

function Monster:Leave()
    Crowd.Leave(self.actor)
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil
end

return Monster
