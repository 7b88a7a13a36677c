-- The hero's skills, on the keys 1, 2 and 3, and the monsters beyond the gate. All that is seen and heard stands in the
-- actions of the two model files; here are only the rules.

local Actions = require "Actions"
local Chat = require "Chat"
local Monster = require "Monster"

-- `lands` seconds into its action a skill hurts the monster that was within `reach` metres.
local SKILLS = {
    {action = "strike", key = string.byte("1"), reach = 2.5, lands = 0.3},
    {action = "fireball", key = string.byte("2"), reach = 4.5, lands = 0.35},
    {action = "lightning", key = string.byte("3"), reach = 10, lands = 0.5},
}
local PLACES = {{-12, 3.3}, {-16, 5}, {-17, -3}}
local PRICKLES = 1.2 -- metres within which a monster hurts

local Fight = {}
Fight.__index = Fight

function Fight.New(hero)
    local fight = setmetatable({hero = hero, monsters = {}}, Fight)
    for i, place in ipairs(PLACES) do fight.monsters[i] = Monster.New(place[1], place[2]) end
    fight.step = function(seconds) fight:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + fight.step
    return fight
end

-- The nearest living monster within that many metres of the hero.
function Fight:Nearest(reach)
    local x, y, z = self.hero.move:GetCenter()
    local nearest
    for _, monster in ipairs(self.monsters) do
        local place = monster.actor.Position
        local distance = math.sqrt((place.x - x) ^ 2 + (place.z - z) ^ 2)
        if monster:IsAlive() and distance <= reach then nearest, reach = monster, distance end
    end
    return nearest
end

function Fight:Use(skill)
    local target = self:Nearest(skill.reach)
    if self.hero:Use(skill.action, target and target.actor) and target then
        self.blow = {target = target, due = skill.lands}
    end
end

-- For the skill buttons: press, drag, and then one of the two ends.
function Fight:BeginAim(number)
    self.aimed = SKILLS[number]
end

function Fight:MoveAim(stick) end

function Fight:EndAim()
    if self.aimed then self:Use(self.aimed) end
    self.aimed = nil
end

function Fight:CancelAim()
    self.aimed = nil
end

function Fight:Step(seconds)
    local hero = self.hero
    if hero.isThere and not self.isReady then
        self.isReady = true
        -- Or the effects would come late the first time.
        for _, skill in ipairs(SKILLS) do hero.actor:PreLoadAction(skill.action, LOAD_ASYNC.ASYNC) end
    end
    for _, monster in ipairs(self.monsters) do monster:Step() end
    for _, skill in ipairs(SKILLS) do
        if Input.KeyWentDown(skill.key) and not Chat.hasKeys then self:Use(skill) end
    end

    local blow = self.blow
    if blow then
        blow.due = blow.due - seconds
        if blow.due <= 0 then
            self.blow = nil
            blow.target:Hurt(hero.actor.Position)
        end
    end

    local touches = self:Nearest(PRICKLES) ~= nil
    if touches and not self.touches then Actions.Play(hero.actor, "hit") end
    self.touches = touches
end

function Fight:Leave()
    Looper.everyFrame = Looper.everyFrame - self.step
    for _, monster in ipairs(self.monsters) do monster:Leave() end
end

return Fight
