-- The town, and its gate.

local Map = require "Map"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local GATE_REGION = 2 -- in the map's records.json
local CONVEX_HULL, GATE_SHAPE = 0, 2 -- in its ground.json

local Town = Map.Class {
    scene = "Assets&Resources&Scene&MapRes&town&town",
    places = {{vec3(-14, 1, 19.5), 90}}, -- by the portal
    monsters = {vec3(-12, 0, 3.3), vec3(-16, 0, 5), vec3(-17, 0, -3)},
    flock = 1,
}

function Town:WalkIn(regions)
    if regions[GATE_REGION] then self:OpenGate() end
end

-- A building is only to be seen; what stood in the way is a shape of the map.
function Town:OpenGate()
    if self.isGateOpen then return end
    self.isGateOpen = true
    local scene = ZoEngineRoot.Scene
    scene:PlayDynamicBuildingAnim("Gate", "open")
    scene:RemoveTerrData(CONVEX_HULL, GATE_SHAPE)
    ZoEngineUtil.ResetCollisionMap()
end

return Town
