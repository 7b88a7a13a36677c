-- The player's character: an actor from the pool. It runs where its `steering` points, and tells the game server
-- where it is.

local Actions = require "Actions"
local Bag = require "Bag"
local Crowd = require "Crowd"
local CutScene = require "CutScene"
local Session = require "Session"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Hero&Hero.mod.bytes"
local PLAYERS = 13 -- the render layer
local POSITION = 50 -- the local server sends it back
local SPEED = 3.5 -- metres a second
local HALF_HEIGHT = 0.9

local Hero = {}
Hero.__index = Hero

function Hero.New(position)
    local hero = setmetatable({untold = 0, isRunning = false}, Hero)

    local move = HostMoveCD() -- what the client needs to know of somebody who walks
    move.Extents = vec3(0.3, HALF_HEIGHT, 0.3)
    move.Center = position + vec3(0, HALF_HEIGHT + 0.01, 0)
    hero.move = move

    local request = ZoEntityParam(MODEL)
    request.LoadType = ZoENTITY_LOAD_TYPE.NO_WAITING
    request.Layer = PLAYERS
    request.TryLoadRagdoll = true
    -- It comes in a later frame, also for a used actor; skins and attachments report here too.
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then hero:Appear() end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false -- until it is animated
    actor.Parent = nil -- a used one still stands under the pool's hidden node
    actor.Position = position
    actor.EntityType = ENTITY_TYPE.HOSTPLAYER
    actor.HasShadow = true
    ZoShadowManager.GetInstance():SetShadowCenterEntity(actor)
    hero.actor = actor
    Crowd.hero = actor

    hero.step = function(seconds) hero:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + hero.step
    Session.handlers[POSITION] = function(payload)
        hero.told = vec3(payload:unmarshal_float(), payload:unmarshal_float(), payload:unmarshal_float())
    end
    return hero
end

function Hero:Appear()
    local actor = self.actor
    actor.Stellet.Name = "Hero"
    actor:SetVisibleImmediately(true) -- a hidden actor plays no animation
    Actions.Play(actor, "stand")
    Bag.Dress(actor)
    self.isThere = true
end

-- Whether he has all that he wears.
function Hero:IsComplete()
    return self.isThere and Bag.IsDressed(self.actor)
end

function Hero:Step(seconds)
    if not self.isThere or self.hasFallen then return end
    local way = self.steering and self.steering:TakeWay()
    self:Move(not self:IsBusy() and not CutScene.isOn and way or nil, seconds)

    self.untold = self.untold + seconds
    if self.untold > 1 then
        self.untold = 0
        self:Tell()
    end
end

-- Runs that way, or stands when there is none.
function Hero:Move(direction, seconds)
    local actor, move = self.actor, self.move
    local runs = direction ~= nil
    if runs ~= self.isRunning then
        self.isRunning = runs
        -- Standing goes on in its own layer, below the run.
        if runs then Actions.Play(actor, "run") else actor:StopActionByName("run") end
    end
    local share = 0
    if runs then
        move.VelDirH, share = Crowd.WayRound(direction, SPEED * seconds)
        actor.Direction = direction
    end
    move.Speed = SPEED * share
    -- Speed only drives: what carries him on against it, as after a turn or a landing, must be taken away.
    if not runs and move.CanStay then move:ClearClipVelXZ() end
    move.TimeSec = seconds
    local couldStay = move.CanStay
    ZoCollision.HostGroundMove(move) -- along walls, up steps, down slopes
    -- On his feet he loses no speed to a wall, or he would stick to it the more, the more frames there are.
    if couldStay and move.CanStay and not move.Blocked then move.ClipVel = move.ActualVel end
    local x, y, z = move:GetCenter()
    actor:SetPosFloat3(x, y - HALF_HEIGHT, z)
end

-- Plays a skill's action, turned to the target if there is one. False while the last one still plays.
function Hero:Use(skill, target)
    if not self.isThere or self.hasFallen or self:IsBusy() then return false end
    local actor = self.actor
    self:Move(nil, 0)
    if target then
        local way = target.Position - actor.Position
        actor.Direction = vec3(way.x, 0, way.z)
    end
    self.skill = skill
    return Actions.Play(actor, skill, {target = target, shake = true})
end

function Hero:IsBusy()
    return self.skill ~= nil and Actions.IsPlaying(self.actor, self.skill)
end

-- Is thrown back, as a ragdoll.
function Hero:Fall()
    local actor = self.actor
    actor:SetMess(60)
    self.hasFallen = actor:ShowRagDollEffect(vec3(0, 50, 0) - actor.Direction * 110, vec3(0, 0, 0))
end

function Hero:Tell()
    Session.Send(POSITION, function(payload)
        local x, y, z = self.move:GetCenter()
        payload:marshal_float(x):marshal_float(y):marshal_float(z)
    end)
end

function Hero:Leave()
    if self.steering then self.steering:Leave() end
    Session.handlers[POSITION] = nil
    Looper.everyFrame = Looper.everyFrame - self.step
    Crowd.hero = nil
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil -- it is somebody else's from now on
end

return Hero
