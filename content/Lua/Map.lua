-- What all maps share: the light, and what happens where the hero walks. A map is a table as Town.lua and Valley.lua
-- have it, and has a number in Game.lua. Heroes arrive at its `places`, and look that many degrees from north. It may
-- have a `flock` of Config/Flocks.json, and `signs`: texts of Texts.lua, where they hang, and from how far they can be
-- read. Its monsters stand in its records, for the game server.

local CutScene = require "CutScene"
local Flock = require "Flock"
local Regions = require "Regions"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local SUN = vec3(0.5, -0.75, 0.43) -- the way it shines
local LOOK_AROUND = 0.1 -- seconds between two looks at regions and areas

local Map = {signs = {}}
Map.__index = Map

-- A map may have functions of its own: Enter, Leave, and WalkIn for each look at the regions where the hero is.
function Map.Class(map)
    map.__index = map
    return setmetatable(map, Map)
end

function Map:Enter() end
function Map:WalkIn(regions) end
function Map:Leave() end

-- The number of the place where a fallen hero rises: the nearest.
function Map:WhereToRise()
    local best, least = 1, math.huge
    for number, place in ipairs(self.places) do
        local distance = (place[1] - self.hero.actor.Position):Length()
        if distance < least then best, least = number, distance end
    end
    return best
end

function Map:New(hero)
    local map = setmetatable({hero = hero, inside = {}, unseen = LOOK_AROUND}, self)
    BrascUtil.SetSceneLight(Color(1.04, 1.02, 0.95, 1), Color(0.66, 0.69, 0.8, 1), 1, SUN, SUN, Color(1, 1, 1, 0.85))
    local shadows = ZoShadowManager.GetInstance()
    shadows:SetShadowDistance(25) -- metres from the camera
    shadows:OnEnterScene(true)

    if map.flock then map.herd = Flock.New(map.flock) end
    CutScene.Init()
    map:Enter()
    map.step = function(seconds) map:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + map.step
    return map
end

-- The greatest ID first: of regions within each other, the outer one has the last word on the weather behind them.
function Map:LeaveRegions(before, now)
    local left = {}
    for id in pairs(before) do
        if not now[id] then left[#left + 1] = id end
    end
    table.sort(left, function(a, b) return a > b end)
    for _, id in ipairs(left) do Regions.Play(id, "leave", self.hero) end
end

function Map:Step(seconds)
    if not self.hero.isThere then return end -- the rain falls around him
    self.unseen = self.unseen + seconds
    if self.unseen < LOOK_AROUND then return end
    local scene, place = ZoEngineRoot.Scene, vec3(self.hero.move:GetCenter())
    scene:GetAreaTraceInfo(place, math.floor(self.unseen * 1000)) -- asking is what makes areas sound
    scene.BezierEffectMan:Tick(place) -- the lanterns
    self.unseen = 0

    local before, now = self.inside, {}
    local count, only, several = ZoEngineUtil.BuildPosInRegions(place, 0, nil) -- a table only for more than one
    for i = 1, count do now[several and several[i] or only] = true end
    self.inside = now
    self:LeaveRegions(before, now)
    for i = 1, count do -- by their IDs: the greatest has the last word on the weather
        local id = several and several[i] or only
        if not before[id] then Regions.Play(id, "enter", self.hero) end
    end
    self:WalkIn(now)
end

-- Flocks and cut-scenes outlive a map, so they are ended here.
function Map:End()
    Looper.everyFrame = Looper.everyFrame - self.step
    local scene = ZoEngineRoot.Scene
    if scene and scene.Sky then
        self:LeaveRegions(self.inside, {})
        scene:GetAreaTraceInfo(vec3(1e5, 0, 0), 0) -- in no area, so they fall silent
    end
    CutScene.Stop() -- last, as a region may have one for who leaves it
    if self.herd then self.herd:Leave() end
    self:Leave()
end

return Map
