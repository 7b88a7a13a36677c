-- Nobody walks through the hero, nor he through anybody. Whoever stands in his way joins with what has his `Position`:
-- his actor, or the transform of his node.

local ZoEngineRoot = ZoEngine.ZoEngineRoot

local ROOM = 0.9 -- metres between the hero's middle and another's
local HASTE = 1.5 -- times its own pace, for who has lost time in going round him

local Crowd = {hero = nil} -- his actor
local others = {}

function Crowd.Join(other) others[other] = true end
function Crowd.Leave(other) others[other] = nil end

local function Level(from, to)
    local x, z = to.x - from.x, to.z - from.z
    return x, z, math.sqrt(x ^ 2 + z ^ 2)
end

-- The way that the hero takes who wants to run in a direction, that many metres in this frame: beside whom he would hit.
function Crowd.WayRound(direction, metres)
    local place = Crowd.hero.Position
    for other in pairs(others) do
        local x, z, distance = Level(place, other.Position)
        if distance < ROOM + metres and x * direction.x + z * direction.z > 0 then
            local side = z * direction.x > x * direction.z and 1 or -1
            direction = vec3(z, 0, -x) * (side / distance)
        end
    end
    return direction
end

-- For who walks a way that knows nothing of the hero: the next place of a body that follows it round him. The way has
-- come to `goal`, by that many metres in this frame.
function Crowd.Follow(from, goal, metres)
    local x, z, distance = Level(from, goal)
    local share = distance > metres * HASTE and metres * HASTE / distance or 1
    local place = vec3(from.x + x * share, 0, from.z + z * share)
    if Crowd.hero then
        local hero = Crowd.hero.Position
        x, z, distance = Level(hero, place)
        if distance < ROOM and distance > 0 then place = hero + vec3(x, 0, z) * (ROOM / distance) end
    end
    return vec3(place.x, ZoEngineRoot.Scene:GetGroundHeight(place), place.z)
end

return Crowd
