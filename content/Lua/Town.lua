-- The town around the hero: its light, its sheep, its gate, and what happens where the hero walks.

local CutScene = require "CutScene"
local Regions = require "Regions"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local SUN = vec3(0.5, -0.75, 0.43) -- the way it shines
local SHEEP = 1 -- in Config/Flocks.json
local GATE_REGION = 2 -- in the map's records.json
local CONVEX_HULL, GATE_SHAPE = 0, 2 -- in its ground.json
local LOOK_AROUND = 0.1 -- seconds between two looks at regions and areas

local Town = {}
Town.__index = Town

function Town.New(hero)
    local town = setmetatable({hero = hero, inside = {}, unseen = 0}, Town)
    BrascUtil.SetSceneLight(Color(1.04, 1.02, 0.95, 1), Color(0.66, 0.69, 0.8, 1), 1, SUN, SUN, Color(1, 1, 1, 0.85))

    -- Only the few characters nearest to the hero cast shadows.
    local shadows = ZoShadowManager.GetInstance()
    shadows:SetShadowDistance(40) -- from the camera
    shadows:SetShadowLv(ZoShadowManager.ShadowLv.REALTIME_LOW, 5, 15) -- how many, within how many metres
    shadows:OnEnterScene(true)

    local flocks = ZoFlockMan.GetInstance()
    flocks:LoadAllFlockConfig() -- by itself it reads them once in a run, and an update may have come since
    flocks:AddFlockByID(SHEEP, nil)
    CutScene.Init()
    town.step = function(seconds) town:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + town.step
    return town
end

function Town:Step(seconds)
    self.unseen = self.unseen + seconds
    if self.unseen < LOOK_AROUND then return end
    local scene, place = ZoEngineRoot.Scene, vec3(self.hero.move:GetCenter())
    scene:GetAreaTraceInfo(place, math.floor(self.unseen * 1000)) -- asking is what makes the pond sound
    scene.BezierEffectMan:Tick(place) -- the lanterns
    self.unseen = 0

    local before, now = self.inside, {}
    for _, id in ipairs(scene:BuildPosInRegions(place, {})) do now[id] = true end
    self.inside = now
    for id in pairs(before) do
        if not now[id] then Regions.Play(id, "leave") end
    end
    for id in pairs(now) do
        if not before[id] then Regions.Play(id, "enter") end
    end
    if now[GATE_REGION] then self:OpenGate() end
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

-- Flocks and cut-scenes outlive a map, so they are ended here.
function Town:Leave()
    Looper.everyFrame = Looper.everyFrame - self.step
    CutScene.Stop()
    ZoFlockMan.GetInstance():RemoveFlockByID(SHEEP)
    local scene = ZoEngineRoot.Scene
    if not (scene and scene.Sky) then return end
    for id in pairs(self.inside) do Regions.Play(id, "leave") end
    scene:GetAreaTraceInfo(vec3(0, -1000, 0), 0) -- in no area, so the pond falls silent
end

return Town
