-- Nobody walks through the hero, nor he through anybody. Whoever stands in his way joins with what has his `Position`:
-- his actor, or the transform of his node.

local ROOM = 0.9 -- metres between the hero's middle and another's
local SQUEEZE = 0.3 -- the share of the hero's speed that is left between two who stand close together
local HASTE = 1.5 -- times its own pace, for who has lost time in going round him
local STEP = 0.5 -- metres that somebody can step up
local SOLE = vec3(0.02, 0.02, 0.02)

local Crowd = {hero = nil} -- his actor
local others = {}

function Crowd.Join(other) others[other] = true end
function Crowd.Leave(other) others[other] = nil end

local function Level(way)
    return vec3(way.x, 0, way.z)
end

-- Where somebody stands who walks to that place: on the ground, or on what is built there. A wide sole, half its size,
-- also stands on an edge.
function Crowd.OnGround(place, sole)
    sole = sole or SOLE
    local _, middle = ZoCollision.VertAABBTrace(place + vec3(0, STEP, 0), sole)
    return vec3(place.x, middle.y - sole.y, place.z)
end

-- How steeply it falls there in a direction, in degrees.
function Crowd.SlopeAt(place, direction)
    local _, _, up = ZoCollision.VertAABBTrace(place + vec3(0, STEP, 0), SOLE)
    return math.deg(math.atan2(up:Dot(direction), up.y))
end

-- Straight across a way, to the side where a direction leads.
local function Across(way, direction)
    local side = vec3(way.z, 0, -way.x):Normalised()
    return side:Dot(direction) < 0 and -side or side
end

-- Towards whom the hero hits when he runs that many metres in a direction; of several, the one straightest ahead.
local function InWay(direction, metres)
    local hit, most = nil, 0.01 -- the cosine, which is 0 for whom he only passes
    for other in pairs(others) do
        local way = Level(other.Position - Crowd.hero.Position)
        local towards = way:Normalised()
        local ahead = towards:Dot(direction)
        if way:Length() < ROOM + metres and ahead > most then hit, most = towards, ahead end
    end
    return hit
end

-- For the hero, who wants to run that many metres in a direction: the one that leads him past whom he would hit, and the
-- share of his speed. If somebody else stands there, he squeezes through between the two, and sheep make room.
function Crowd.WayRound(direction, metres)
    local first = InWay(direction, metres)
    if not first then return direction, 1 end
    local past = Across(first, direction)
    local second = InWay(past, metres)
    if not second then return past, 1 end
    return (first + second):Normalised(), SQUEEZE
end

-- For whose way knows nothing of the hero: where a body goes that follows it, but round him. The way has come to `goal`,
-- by that many metres in this frame.
function Crowd.Follow(place, goal, metres)
    local way = Level(goal - place)
    local step = math.min(metres * HASTE, way:Length())
    place = place + way:Normalised() * step
    if Crowd.hero then
        local hero = Crowd.hero.Position
        local off, beyond = Level(place - hero), Level(goal - hero)
        if off:Length() < ROOM then
            if off:Dot(beyond) < 0 then off = off + Across(off, beyond) * step end -- he stands between the two
            place = hero + off:Normalised() * ROOM
        end
    end
    return Crowd.OnGround(place)
end

return Crowd
