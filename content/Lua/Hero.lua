-- The player's character. It runs where its `steering` points, and tells the game server where it is.

local Actions = require "Actions"
local Bag = require "Bag"
local Being = require "Being"
local Crowd = require "Crowd"
local CutScene = require "CutScene"
local Online = require "Online"
local Skills = require "Skills"

local SPEED, RIDING = 3.5, 6 -- metres a second
local HALF_WIDTH, HALF_HEIGHT = 0.3, 0.9
local MUZZLE, HEAD = 0.8, vec3(0.15, 0.15, 0.15) -- metres from him to his ram's head, and half its size
local GIRTH = vec3(HALF_WIDTH, HALF_WIDTH, HALF_WIDTH)
local AHEAD = 1.2 -- metres that must be free before him, or he looks for a way past

local Hero = Being:Class {
    model = "Assets&Resources&Model&Hero&Hero.mod.bytes",
    loadType = ZoENTITY_LOAD_TYPE.NO_WAITING,
    layer = 13,
    kind = ENTITY_TYPE.HOSTPLAYER,
    mass = 60,
    pace = "run",
    sole = vec3(HALF_WIDTH, 0.02, HALF_WIDTH),
    hand = 1, -- where he last went past something, 1 right or -1 left; he stays on that side, and doesn't go to and fro
    onFall = function() end,
}

function Hero.New(position)
    local hero = setmetatable({}, Hero)

    local move = HostMoveCD() -- what the client needs to know of somebody who walks
    move.Extents = vec3(HALF_WIDTH, HALF_HEIGHT, HALF_WIDTH)
    move.StepHeight = 0.75 -- metres: over logs and stones
    move.Center = position + vec3(0, HALF_HEIGHT + 0.01, 0)
    hero.move = move
    hero.wall = BrushTraceInfo()

    hero:Load(position)
    ZoShadowManager.GetInstance():SetShadowCenterEntity(hero.actor)
    Crowd.hero = hero.actor
    hero.step = function(seconds) hero:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + hero.step
    return hero
end

function Hero:Appear()
    self.actor.Stellet.Name = "Hero"
    Being.Appear(self)
    Bag.Dress(self.actor)
    self:Ride(Bag.worn.rides)
end

-- Gets on his ram, or off it.
function Hero:Mount()
    if not self.isThere or self.hasFallen then return end
    Bag.worn.rides = not Bag.worn.rides
    self:Ride(Bag.worn.rides)
    Online.Wear()
end

-- Whether he has all that he wears.
function Hero:IsComplete()
    return self.isThere and Bag.IsDressed(self.actor)
end

function Hero:Step(seconds)
    if not self.isThere or self.hasFallen then return end
    local way = self.steering and self.steering:TakeWay()
    self:Move(not self:IsBusy() and not CutScene.isOn and way or nil, seconds)
    Online.Move(seconds)
end

-- Runs that way, or stands when there is none.
function Hero:Move(direction, seconds)
    local actor, move, speed = self.actor, self.move, self.rides and RIDING or SPEED
    local runs = direction ~= nil
    self:Run(runs)
    local share = 0
    if runs then
        move.VelDirH, share = Crowd.WayRound(direction, speed * seconds)
        actor.Direction = direction
    end
    move.Speed = speed * share
    -- Speed only drives: what carries him on against it, as after a turn or a landing, must be taken away.
    if not runs and move.CanStay then move:ClearClipVelXZ() end
    move.TimeSec = seconds
    local couldStay, before = move.CanStay, vec3(move:GetCenter())
    ZoCollision.HostGroundMove(move) -- along walls, up steps, down slopes
    -- On his feet he loses no speed to a wall, or he would stick to it the more, the more frames there are.
    if couldStay and move.CanStay and not move.Blocked then move.ClipVel = move.ActualVel end
    if self.rides then
        self:BackOff()
        self:BackOff() -- again, as a corner has two walls
    end
    local way = move.Center - before
    if runs and way:Dot(move.VelDirH) < 0.1 * move.Speed * seconds then self:StepAside(move.VelDirH) end
    local x, y, z = move:GetCenter()
    actor:SetPosFloat3(x, y - HALF_HEIGHT, z)
    self:Lean(seconds)
end

function Hero:IsFree(from, way)
    self.wall:Init(from, way, GIRTH, 0, false)
    return not ZoCollision.AABBCollideWithBrush(self.wall)
end

-- Who runs straight at a post, a tree or a wall's end doesn't stand before it, but goes past. He does stand before what
-- is lower than his head, such as a chest.
function Hero:StepAside(direction)
    local move, ahead = self.move, direction * AHEAD
    local from = move.Center + vec3(0, 0.5, 0) - direction * 0.05 -- off what he touches, which would stop him at times
    local isStraight = not self:IsFree(from, ahead) and vec3(self.wall:ClipPlaneNormal()):Dot(direction) < -0.8
    if not isStraight or not move.OnSurface then return end -- in the air he has fallen already in this frame
    for _, hand in ipairs {self.hand, -self.hand} do
        local side = vec3(direction.z, 0, -direction.x) * hand
        for metres = 0.2, 1.6, 0.2 do
            if self:IsFree(from, side * metres) and self:IsFree(from + side * metres, ahead) then
                move.VelDirH = side
                ZoCollision.HostGroundMove(move)
                self.hand = move.Blocked and -hand or hand -- a bank may be too steep there
                return
            end
        end
    end
end

-- The client knows only his own size. What his ram's head is in pushes him away.
function Hero:BackOff()
    local move, ahead = self.move, self.actor.Direction * MUZZLE
    self.wall:Init(move.Center, ahead, HEAD, 0, false)
    if not ZoCollision.AABBCollideWithBrush(self.wall) or self.wall.StartSolid then return end
    local away = vec3(self.wall:ClipPlaneNormal())
    local depth = -away:Dot(ahead) * (1 - self.wall.Fraction)
    local _, place = ZoCollision.AABBTrace(move.Center, move.Extents, vec3(away.x, 0, away.z) * depth)
    move.Center = place
end

-- Plays a skill, turned to the target or the place. False while the last one still plays.
function Hero:Use(number, target, place)
    if not self.isThere or self.hasFallen or self:IsBusy() then return false end
    local actor = self.actor
    self:Move(nil, 0)
    local way = place - actor.Position
    actor.Direction = vec3(way.x, 0, way.z)
    self.skill = Skills[number].action
    return Skills.Show(self, number, target, place, true)
end

function Hero:IsBusy()
    return self.skill ~= nil and Actions.IsPlaying(self.actor, self.skill)
end

function Hero:Fall()
    Being.Fall(self)
    Bag.worn.rides = false
    Hero.onFall()
end

function Hero:Leave()
    if self.steering then self.steering:Leave() end
    Looper.everyFrame = Looper.everyFrame - self.step
    Crowd.hero = nil
    Being.Leave(self)
end

return Hero
