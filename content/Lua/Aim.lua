-- What the player sees on the ground while a skill is aimed, and whom it would strike. An indicator is ours until we stop
-- it; then the client hands it to the next who asks.

local Crowd = require "Crowd"
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local ROUND = "Assets&Resources&Effect&Aim&Round.prefab"
local RECTANGLE = "Assets&Resources&Effect&Aim&Rectangle.prefab"
local BODY = 0.6 -- metres by which a monster reaches beyond its middle
local UP = vec3(0, 1.3, 0) -- a circle can also lie on a terrace in front of the hero

local Aim = {}
Aim.__index = Aim

local function Look(shape)
    local look = ZoAimParam(shape)
    look.AimPathName = shape == AIM_TYPE.RECTANGLE and RECTANGLE or ROUND
    look.BackGroundColor, look.FrontColor = Color(0.12, 0.16, 0.27, 0.3), Color(0.95, 0.64, 0.24, 0.3)
    look.EdgeColor, look.EdgeWidth = Color(0.96, 0.93, 0.85, 1), 0.05
    look.EdgeGraColor, look.EdgeGraWidth = Color(0.95, 0.64, 0.24, 0.6), 0.3
    look.FrontBarColor, look.AnimTime = Color(0.95, 0.64, 0.24, 1), 400
    return look
end

-- A skill has a `shape` and a `reach`, and for a sector an `angle`, a circle a `radius`, a rectangle a `width`.
function Aim.New(skill)
    local aim = setmetatable({skill = skill}, Aim)
    local look = Look(skill.shape)
    look.Radius, look.Angle = skill.radius or skill.reach, skill.angle or 0
    look.Lenth, look.Width = skill.reach, skill.width or 0
    aim.mark = ZoEngineUtil.GetAim(look)
    if skill.shape == AIM_TYPE.CIRCULAR then -- a ring shows how far the circle can go
        look = Look(AIM_TYPE.RING)
        look.RingInsideWidth, look.RingOutsideWidth = skill.reach - 0.3, skill.reach
        aim.ring = ZoEngineUtil.GetAim(look)
    end
    return aim
end

-- From a place along a level way, which is not zero; its length counts for a circle only.
function Aim:Point(from, way)
    local length = math.sqrt(way.x ^ 2 + way.z ^ 2)
    self.direction = way * (1 / length)
    self.place = from
    if self.ring then
        self.ring.Position = from
        self.place = Crowd.OnGround(from + self.direction * math.min(length, self.skill.reach) + UP)
    end
    self.mark.Position, self.mark.Direction = self.place, self.direction
end

-- Whether a monster that stands there is in the shape.
function Aim:Covers(place)
    local skill, way, forward = self.skill, place - self.place, self.direction
    local ahead = way.x * forward.x + way.z * forward.z
    local aside = math.abs(way.x * forward.z - way.z * forward.x)
    if skill.shape == AIM_TYPE.RECTANGLE then
        return ahead > 0 and ahead <= skill.reach + BODY and aside <= skill.width / 2 + BODY
    end
    local isNear = math.sqrt(ahead ^ 2 + aside ^ 2) <= (skill.radius or skill.reach) + BODY
    return isNear and math.deg(math.atan2(aside, ahead)) <= (skill.angle or 360) / 2
end

function Aim:Leave()
    self.mark:Stop()
    if self.ring then self.ring:Stop() end
end

return Aim
