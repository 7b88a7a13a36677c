-- The hero's skills. One is aimed while its button or its key, 1, 2 or 3, is held. The key R gets him on his ram.

local Aim = require "Aim"
local Dialog = require "Dialog"
local Online = require "Online"
local Skills = require "Skills"
local Texts = require "Texts"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local ATTACKS = {"Strike.att.bytes", "Fireball.att.bytes", "FireballAtPlace.att.bytes", "Lightning.att.bytes",
    "LightningAhead.att.bytes"}

local RIDE = string.byte("r")

local Fight = {}
Fight.__index = Fight

function Fight.New(hero, choice)
    local fight = setmetatable({hero = hero, choice = choice, pending = {}}, Fight)
    fight.step = function(seconds) fight:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + fight.step
    return fight
end

local function Level(way)
    return vec3(way.x, 0, way.z), math.sqrt(way.x ^ 2 + way.z ^ 2)
end

-- The nearest living monster within that many metres of the hero, and its distance; with an aim, one that it covers.
-- The one that the player has chosen goes before all others.
function Fight:Nearest(reach, aim)
    local nearest, least = nil, reach
    for _, being in pairs(Online.beings) do
        if being.isFoe and being.isThere and being.life > 0 then
            local place = being.actor.Position
            local _, distance = Level(place - self.hero.actor.Position)
            if distance <= reach and (not aim or aim:Covers(place)) then
                if being == self.choice.being then return being, distance end
                if distance <= least then nearest, least = being, distance end
            end
        end
    end
    return nearest, least
end

-- For the skill buttons: press, drag, and then one of the two ends.
function Fight:BeginAim(number)
    self:CancelAim()
    if not self.hero.isThere then return end
    self.aim = Aim.New(Skills[number])
    self.aim.number = number
    self:PointAim()
end

-- From -1 to 1; up is away from the camera.
function Fight:MoveAim(stick)
    if self.aim then self.aim.stick = stick end
end

-- A skill that is let go while the last one still plays waits for its end.
function Fight:EndAim()
    local aim = self.aim
    if not aim then return end
    self:PointAim()
    aim.isLetGo = true
    if self.hero:IsBusy() then return end
    self:Use(aim)
    self:CancelAim()
end

function Fight:CancelAim()
    if self.aim then self.aim:Leave() end
    self.aim = nil
end

-- Where the stick points; until it is moved at the nearest monster that it can hit, at the chosen one though he is farther
-- away, or straight ahead.
function Fight:PointAim()
    local aim, actor = self.aim, self.hero.actor
    local reach, stick = aim.skill.reach, aim.stick
    local way, being = actor.Direction * reach, nil
    if stick and stick.x ^ 2 + stick.y ^ 2 > 0.01 then
        if aim.isLetGo then return end -- the camera may turn meanwhile
        local _, yaw = ZoEngineRoot.ZoCamera:GetMainCameraEulerFloat3()
        local sin, cos = math.sin(math.rad(yaw)), math.cos(math.rad(yaw))
        way = vec3(stick.x * cos + stick.y * sin, 0, stick.y * cos - stick.x * sin) * reach
    else
        being = self:Nearest(reach + (aim.skill.radius or 0)) or self.choice.being
        local toBeing = being and being.isThere and being.actor.Position - actor.Position
        if toBeing and select(2, Level(toBeing)) > 0.01 then way = toBeing end
    end
    aim.being = being
    aim:Point(actor.Position, (Level(way)))
end

function Fight:Use(aim)
    local number, skill = aim.number, aim.skill
    local target, distance = self:Nearest(math.huge, aim)
    local place = target and target.actor.Position or aim.place + aim.direction * skill.beyond
    if not self.hero:Use(number, target, place) then return end
    Online.Use(number, target, place)
    if not target then distance = select(2, Level(aim.place - self.hero.actor.Position)) end
    self:After(skill.lands + distance / (skill.speed or math.huge), function()
        target = target or self:Nearest(math.huge, aim) -- somebody may have come meanwhile
        if target then return Online.Hit(target, number) end
        local names = Dialog.Find("DlgNames")
        if names and aim.being and aim.being.isFoe then names:ShowOver(aim.being, Texts.tooFar, 32) end
    end)
end

function Fight:After(seconds, step)
    table.insert(self.pending, {due = seconds, step = step})
end

function Fight:ReadKeys()
    -- Behind a dialog nothing is aimed, nor by who has fallen.
    if not Dialog.IsShown("DlgMain") or self.hero.hasFallen then return self:CancelAim() end
    if Input.KeyWentDown(RIDE) then self.hero:Mount() end
    for number, skill in ipairs(Skills) do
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
        for _, skill in ipairs(Skills) do hero.actor:PreLoadAction(skill.action, LOAD_ASYNC.ASYNC) end
        for _, attack in ipairs(ATTACKS) do hero.actor:PreLoadAtt(attack) end
    end
    for i = #self.pending, 1, -1 do
        local later = self.pending[i]
        later.due = later.due - seconds
        if later.due <= 0 then table.remove(self.pending, i).step() end
    end
    self:ReadKeys()
    if self.aim then self:PointAim() end
    if self.aim and self.aim.isLetGo then self:EndAim() end
end

function Fight:Leave()
    self:CancelAim()
    Looper.everyFrame = Looper.everyFrame - self.step
end

return Fight
