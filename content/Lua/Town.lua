-- The town, its gate and its guard.

local Guard = require "Guard"
local Map = require "Map"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local GATE_REGION = 2 -- in the map's records.json
local CONVEX_HULL, GATE_SHAPE = 0, 2 -- in its ground.json
local GATE = vec3(-4, 2, 0)
local POST, TOWN = vec3(-2.6, 1, -3.3), vec3(1, 0, 0.3) -- where the guard stands, and which way he looks

local Town = Map.Class {
    scene = "Assets&Resources&Scene&MapRes&town&town",
    places = {{vec3(-20, 1.25, 17), 135}}, -- before the portal, with a view of the gate
    monsters = {vec3(-12, 0, 3.3), vec3(-16, 0, 5), vec3(-17, 0, -3)},
    flock = 1,
}

function Town:Enter()
    self.guard = Guard.New(POST, TOWN)
end

function Town:Leave()
    self.guard:Leave()
end

function Town:WalkIn(regions)
    if regions[GATE_REGION] then self:OpenGate() end
end

-- A building is only to be seen; what stood in the way is a shape of the map.
function Town:OpenGate()
    local scene = ZoEngineRoot.Scene
    if not scene:IsPointInBrush(GATE, 0) then return end -- open, maybe since before a logout
    scene:PlayDynamicBuildingAnim("Gate", "open")
    scene:RemoveTerrData(CONVEX_HULL, GATE_SHAPE)
    ZoEngineUtil.ResetCollisionMap()
end

return Town
