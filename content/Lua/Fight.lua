-- The hero's skills and the monsters beyond the gate. A skill is aimed while its button or its key, 1, 2 or 3, is held.
-- All that is seen and heard stands in the actions of the two model files and in the attacks (x.att.json) that these
-- start; here are only the rules.

local Actions = require "Actions"
local Aim = require "Aim"
local Dialog = require "Dialog"
local Monster = require "Monster"
local Session = require "Session"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

-- `lands` seconds into its action a skill hurts its monster, which is when the hit shows: the TriggerTime of the
-- action's attack in Hero.mod.json, and for the lightning the FlyDelayTime of the hit in Lightning.att.json, too. What
-- has a `speed` flies there first, as fast as the FlySpeed in Fireball.att.json.
local SKILLS = {
    {action = "strike", key = string.byte("1"), lands = 0.3, shape = AIM_TYPE.SECTOR, reach = 2.5, angle = 100},
    {action = "fireball", key = string.byte("2"), lands = 0.35, speed = 10, shape = AIM_TYPE.CIRCULAR, reach = 7,
     radius = 1.3},
    {action = "lightning", key = string.byte("3"), lands = 0.45, shape = AIM_TYPE.RECTANGLE, reach = 10, width = 1.2},
}
-- An action starts its attacks only at a target. These need none: they begin `after` so many seconds and go to where the
-- aim is, or that many metres `beyond`.
local AT_NOBODY = {
    fireball = {attack = "FireballAtPlace.att.bytes", after = 0.35, beyond = 0},
    lightning = {attack = "LightningAhead.att.bytes", after = 0.2, beyond = 10},
}
local ATTACKS = {"Strike.att.bytes", "Fireball.att.bytes", "FireballAtPlace.att.bytes", "Lightning.att.bytes",
    "LightningAhead.att.bytes"}
local HIT = 52 -- the protocol; the local server sends it back
local PRICKLES = 1.2 -- metres within which a monster hurts

local Fight = {}
Fight.__index = Fight

-- `places` are the monsters'.
function Fight.New(hero, places)
    local fight = setmetatable({hero = hero, monsters = {}, pending = {}, hitsTold = 0}, Fight)
    for i, place in ipairs(places) do fight.monsters[i] = Monster.New(place) end
    fight.step = function(seconds) fight:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + fight.step
    Session.handlers[HIT] = function() fight.hitsTold = fight.hitsTold + 1 end
    return fight
end

local function Level(way)
    return vec3(way.x, 0, way.z), math.sqrt(way.x ^ 2 + way.z ^ 2)
end

-- The nearest living monster within that many metres of the hero, and its distance; with an aim, one that it covers.
function Fight:Nearest(reach, aim)
    local nearest
    for _, monster in ipairs(self.monsters) do
        local place = monster.actor.Position
        local _, distance = Level(place - self.hero.actor.Position)
        if monster:IsAlive() and distance <= reach and (not aim or aim:Covers(place)) then
            nearest, reach = monster, distance
        end
    end
    return nearest, reach
end

-- For the skill buttons: press, drag, and then one of the two ends.
function Fight:BeginAim(number)
    self:CancelAim()
    if not self.hero.isThere then return end
    self.aim = Aim.New(SKILLS[number])
    self:PointAim()
end

-- From -1 to 1; up is away from the camera.
function Fight:MoveAim(stick)
    if self.aim then self.aim.stick = stick end
end

function Fight:EndAim()
    if not self.aim then return end
    self:PointAim()
    self:Use(self.aim)
    self:CancelAim()
end

function Fight:CancelAim()
    if self.aim then self.aim:Leave() end
    self.aim = nil
end

-- Where the stick points; until it is moved at the nearest monster, or straight ahead.
function Fight:PointAim()
    local aim, actor = self.aim, self.hero.actor
    local reach, stick = aim.skill.reach, aim.stick
    local way = actor.Direction * reach
    if stick and stick.x ^ 2 + stick.y ^ 2 > 0.01 then
        local _, yaw = ZoEngineRoot.ZoCamera:GetMainCameraEulerFloat3()
        local sin, cos = math.sin(math.rad(yaw)), math.cos(math.rad(yaw))
        way = vec3(stick.x * cos + stick.y * sin, 0, stick.y * cos - stick.x * sin) * reach
    else
        local monster, distance = self:Nearest(reach)
        if monster and distance > 0.01 then way = monster.actor.Position - actor.Position end
    end
    aim:Point(actor.Position, (Level(way)))
end

function Fight:Use(aim)
    local hero, skill = self.hero, aim.skill
    local target, distance = self:Nearest(math.huge, aim)
    if not hero:Use(skill.action, target and target.actor) then return end
    if target then
        self:After(skill.lands + distance / (skill.speed or math.huge), function() self:Hurt(target, skill) end)
        return
    end
    hero.actor.Direction = aim.direction
    local show = AT_NOBODY[skill.action]
    if not show then return end
    local place = aim.place + aim.direction * show.beyond
    self:After(show.after, function()
        ZoEngineUtil.PlayAttackActionByName(hero.actor, show.attack, place, 0, 0, "", true, 1000)
    end)
end

function Fight:Hurt(monster, skill)
    if not monster:IsAlive() then return end
    monster:Hurt(self.hero.actor.Position)
    Session.Send(HIT, function(payload) payload:compact_uint32(monster.actor.GUID):compact_uint32(skill.key) end)
end

function Fight:After(seconds, step)
    table.insert(self.pending, {due = seconds, step = step})
end

function Fight:ReadKeys()
    if not Dialog.IsShown("DlgMain") then return self:CancelAim() end -- behind a dialog nothing is aimed
    for number, skill in ipairs(SKILLS) do
        if Input.KeyWentDown(skill.key) then self:BeginAim(number) end
        if Input.KeyWentUp(skill.key) and self.aim and self.aim.skill == skill then self:EndAim() end
    end
end

function Fight:Step(seconds)
    local hero = self.hero
    if not hero.isThere then return end
    if not self.isReady then
        self.isReady = true
        -- Or the effects would come late the first time.
        for _, skill in ipairs(SKILLS) do hero.actor:PreLoadAction(skill.action, LOAD_ASYNC.ASYNC) end
        for _, attack in ipairs(ATTACKS) do hero.actor:PreLoadAtt(attack) end
    end
    for _, monster in ipairs(self.monsters) do monster:Step(seconds, hero.actor.Position) end
    for i = #self.pending, 1, -1 do
        local later = self.pending[i]
        later.due = later.due - seconds
        if later.due <= 0 then table.remove(self.pending, i).step() end
    end
    self:ReadKeys()
    if self.aim then self:PointAim() end

    local touches = self:Nearest(PRICKLES) ~= nil
    if touches and not self.touches then Actions.Play(hero.actor, "hit") end
    self.touches = touches
end

function Fight:Leave()
    self:CancelAim()
    Session.handlers[HIT] = nil
    Looper.everyFrame = Looper.everyFrame - self.step
    for _, monster in ipairs(self.monsters) do monster:Leave() end
end

return Fight
