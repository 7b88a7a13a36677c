-- Whom the game server moves: the base of other players and of monsters.

local Being = require "Being"
local Crowd = require "Crowd"
local Skills = require "Skills"
local Trail = require "Trail"

local Other = Being:Class {}

-- The server says y = 0 of who walks on the ground.
local function Stand(place)
    return place.y == 0 and Crowd.OnGround(place) or place
end

function Other:New(number, life, place, yaw)
    local other = setmetatable({number = number, life = life, trail = Trail.New(place, yaw)}, self)
    other:Load(Stand(place))
    other:Look()
    other.step = function(seconds) other:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + other.step
    return other
end

function Other:Appear()
    Crowd.Join(self.actor)
    Being.Appear(self)
end

function Other:Look()
    local yaw = math.rad(self.trail.yaw)
    self.actor.Direction = vec3(math.sin(yaw), 0, math.cos(yaw))
end

function Other:Step(seconds)
    if not self.isThere or self.hasFallen then return end
    if self.trail:Step(seconds) then
        self.actor.Position = Stand(self.trail.place)
        self:Look()
    end
    self:Run(self.trail.runs)
    self:Lean(seconds)
end

-- Uses a skill, by its number, on somebody or at a place.
function Other:Use(skill, target, place)
    if not self.isThere or self.hasFallen then return end
    place = target and target.actor.Position or Stand(place)
    local way = place - self.actor.Position
    self.trail:Turn(math.deg(math.atan2(way.x, way.z)))
    self:Look()
    Skills.Show(self, skill, target, place)
end

function Other:Leave()
    Looper.everyFrame = Looper.everyFrame - self.step
    Being.Leave(self)
end

return Other
