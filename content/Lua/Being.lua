-- Whoever can fight: the hero, other players and monsters. A class names the `model`, the render `layer`, its `kind` for
-- the client, its `mass` in kilograms, and the action `pace` with which it moves, maybe with soft steps (`isQuiet`).

local Actions = require "Actions"
local Crowd = require "Crowd"
local Wardrobe = require "Wardrobe"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Being = {
    FULL = 100, -- the life of whoever is unhurt
    lifeColor = Color(0.5, 0.84, 0.54, 1),
    isThere = false, hasFallen = false, isRunning = false, rides = false, lean = 0,
    onHurt = nil, -- function(being, life, by), for all of them: it has lost that much, by somebody or nil
}
Being.__index = Being

function Being:Class(class)
    class.__index = class
    return setmetatable(class, self)
end

-- Its actor comes from the pool, and appears in a later frame.
function Being:Load(place)
    local request = ZoEntityParam(self.model)
    request.LoadType = self.loadType or ZoENTITY_LOAD_TYPE.WAITING
    request.Layer = self.layer
    request.TryLoadRagdoll = true
    request.OnLoadResource = function(message) -- skins and attachments report here too
        if message:IsEntityLoadSuccess() then self:Appear() end
        if message.HangerName == "Rider" and message.LoadSuccess then self:Sit(true) end -- the ram has come
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false -- until it is animated
    actor.Parent = nil -- a used one still stands under the pool's hidden node
    actor.Position = place
    actor.EntityType = self.kind
    actor.HasShadow = true
    actor.OnNameCallBack = function(isShown) self.hidesName = not isShown end -- an action wants it so
    self.actor = actor
end

function Being:Appear()
    self.isThere = true
    self.actor:SetVisibleImmediately(true) -- a hidden actor plays no animation
    Actions.Play(self.actor, self.rides and "sit" or "stand")
    if self.life == 0 then self:Fall() end
end

-- The game server has the say over lives. `by` is who has hurt it, if anybody.
function Being:SetLife(life, by)
    local lost = (self.life or life) - life
    self.life = life
    if not self.isThere or lost <= 0 then return end
    if Being.onHurt then Being.onHurt(self, lost, by) end
    if life == 0 then self:Fall() else Actions.Play(self.actor, "hit") end
end

-- Falls on its back, as a ragdoll. When the pool has its fill of those, the action's animation lays it down instead.
function Being:Fall()
    local actor = self.actor
    self:Run(false)
    self:Ride(false)
    self.hasFallen = true
    Crowd.Leave(actor)
    Actions.Play(actor, "die")
    actor:SetMess(self.mass)
    actor:ShowRagDollEffect((vec3(0, 1.5, 0) - actor.Direction * 2.5) * self.mass, vec3(0, 0, 0))
end

-- Moves its legs, or stands still.
function Being:Run(runs)
    if runs == self.isRunning then return end
    self.isRunning = runs
    local pace = self.rides and "ride" or self.pace
    -- Standing goes on in its own layer, below the run.
    if runs then
        Actions.Play(self.actor, pace, {quiet = self.isQuiet})
    else
        self.actor:StopActionByName(pace)
    end
end

-- Gets on a ram, once that has come, or off it.
function Being:Ride(rides)
    if self.hasFallen then return end
    Wardrobe.Saddle(self.actor, rides)
    if not rides then self:Sit(false) end
end

function Being:Sit(rides)
    if rides == self.rides then return end
    self:Run(false)
    self.rides = rides
    Actions.Play(self.actor, rides and "sit" or "stand")
end

-- The ram stands as steeply as the ground, and who rides it stays upright.
function Being:Lean(seconds)
    if not self.rides then return end
    local slope = Crowd.SlopeAt(self.actor.Position, self.actor.Direction)
    self.lean = self.lean + (slope - self.lean) * math.min(seconds * 10, 1)
    self.actor:GetModelTransform(BONE_DEFINE_ID.HHRide).LocalEuler = vec3(self.lean, 0, 0)
end

function Being:Leave()
    Crowd.Leave(self.actor)
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor, self.isThere = nil, false -- it is somebody else's from now on
end

return Being
