-- The town, its gate, its guard and its chest.

local Dialog = require "Dialog"
local Guard = require "Guard"
local Map = require "Map"
local Regions = require "Regions"
local Session = require "Session"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local GATE_REGION, CHEST_REGION, LOOKOUT_REGION = 2, 5, 6 -- in the map's records.json
local CONVEX_HULL, GATE_SHAPE = 0, 2 -- in its ground.json
local GATE = vec3(-4, 2, 0)
local POST, TOWN = vec3(-2, 1, -5.6), vec3(1, 0, 0.3) -- where the guard stands, and which way he looks
local GATE_OPENS = 77 -- the protocol; see tools/world.py
local LID = 0.5 -- seconds in which the chest opens
local CHEST, TOUCH = vec3(6.3, 1.4, 10.6), 0.1 -- its middle, and the share of the screen's height around it that counts

local Town = Map.Class {
    scene = "Assets&Resources&Scene&MapRes&town&town",
    places = {{vec3(-20, 1.25, 17), 135}, {vec3(2, 1, 0), 270}}, -- before the portal and before the gate, looking at it
    signs = {{"toValley", vec3(-20, 5.2, 24), 30}},
    flock = 1,
    isAtChest = false,
}

function Town:Enter()
    self.guard = Guard.New(POST, TOWN)
    Session.handlers[GATE_OPENS] = function() self:OpenGate() end
    self.tap = function(gesture) self:Tap(gesture) end
    Gestures.touchUp = Gestures.touchUp + self.tap
    -- Who comes from outside the walls knows what the cut-scene shows.
    if self.hero.actor.Position.x < GATE.x then Regions.Skip(LOOKOUT_REGION) end
end

function Town:WhereToRise() return 2 end -- within the walls

local function IsGateShut()
    return ZoEngineRoot.Scene:IsPointInBrush(GATE, 0)
end

-- The gate opens for all at once, when the server says so. One that has stood open since before a logout may be shut for
-- a new server.
function Town:WalkIn(regions)
    if not self.isOpen and (regions[GATE_REGION] or not IsGateShut()) then Session.Send(GATE_OPENS, function() end) end
    local isAtChest = regions[CHEST_REGION] == true
    if isAtChest ~= self.isAtChest then self:TurnLid(isAtChest) end
end

-- A building is only to be seen; what stood in the way is a shape of the map.
function Town:OpenGate()
    self.isOpen = true
    if not IsGateShut() then return end
    ZoEngineRoot.Scene:PlayDynamicBuildingAnim("Gate", "open")
    ZoEngineRoot.Scene:RemoveTerrData(CONVEX_HULL, GATE_SHAPE)
    ZoEngineUtil.ResetCollisionMap()
end

-- The mini-game is in the chest, which opens for whoever comes and stops beside it, and then at a touch.
function Town:Tap(gesture)
    if not self.isAtChest or gesture.pickedNode or not Dialog.IsShown("DlgMain") then return end
    local place = vec2(ZoEngineRoot.ZoCamera:WorldToScreenPointFloat3(CHEST))
    local function IsOnIt(point) return (point - place):Length() < TOUCH * Screen.Height end
    if IsOnIt(gesture.startPosition) and IsOnIt(gesture.position) then Dialog.Open("DlgChest") end
end

function Town:TurnLid(opens)
    self.isAtChest = opens
    ZoEngineRoot.Scene:PlayDynamicBuildingAnim("Chest", opens and "open" or "shut")
    if not opens or not Dialog.IsShown("DlgMain") then return end
    Routine.Start(function()
        repeat Routine.Wait(LID) until not self.isAtChest or not self.hero.isRunning
        if self.isAtChest and Dialog.IsShown("DlgMain") then Dialog.Open("DlgChest") end
    end)
end

function Town:Leave()
    if self.isAtChest and ZoEngineRoot.Scene then self:TurnLid(false) end -- the town stays when he only logs out
    self.guard:Leave()
    Session.handlers[GATE_OPENS] = nil
    Gestures.touchUp = Gestures.touchUp - self.tap
end

return Town
