-- The camera follows the hero from behind and above. Dragging turns it round the hero.

local CutScene = require "CutScene"
local Dialog = require "Dialog"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local DISTANCE = 8 -- metres from the hero's head
local MIDDLE, EYES = 0.9, 0.6 -- metres of his middle above the feet, and of his head above that
local LOWEST, HIGHEST = -10, 75 -- degrees down
local TURN = 180 -- degrees for a drag over the screen's height
local APPROACH, RETURN = 12, 6 -- metres a second, when something comes between, and once the way back is free again
-- Behind a leap by so many metres it must be free for some seconds, or the camera would go to and fro along a house.
local LEAP, PATIENCE = 0.2, 0.7
-- CameraTrace keeps the camera 0.2 from walls; a nearer plane than the usual 1 does not look into them.
local NEAR = 0.14
local NEAREST = 3 -- metres from the hero's head
local THIN = 1 -- metres; what ends that close on any side, such as a post, tower or wall, may come between, as it dissolves
local STEP = 0.4 -- metres between two looks at what comes between
local RISE = 0.2 -- seconds by which it is behind him in height, or the picture would leap at each stair

local Follow = {}
Follow.__index = Follow

-- `where` gives the middle of whom to follow.
function Follow.New(where)
    local follow = setmetatable({where = where, yaw = 320, pitch = 18, distance = DISTANCE, freeFor = 0}, Follow)
    ZoEngineRoot.ZoCamera.Near = NEAR
    follow.step = function(seconds) follow:Step(seconds) end
    follow.drag = function(gesture) follow:Drag(gesture) end
    Looper.lateInFrame = Looper.lateInFrame + follow.step -- after the hero has moved
    Gestures.touchDown = Gestures.touchDown + follow.drag
    Gestures.touchUp = Gestures.touchUp + follow.drag -- on a slow phone it alone tells of a quick swipe
    follow:Step(0)
    return follow
end

function Follow:Drag(gesture)
    -- It began on a dialog, or one has opened meanwhile. A joystick's finger is not heard here at all.
    if gesture.pickedNode or not Dialog.IsShown("DlgMain") then return end
    local turn = gesture.movement * (TURN / Screen.Height)
    self.yaw = (self.yaw + turn.x) % 360
    self.pitch = math.max(LOWEST, math.min(self.pitch - turn.y, HIGHEST))
end

-- How steeply the ground rises behind the hero, in degrees.
local function Slope(feet, yaw)
    local back, slope = vec3(-math.sin(yaw), 0, -math.cos(yaw)), 0
    for distance = 2, DISTANCE, 2 do
        local rise = ZoEngineRoot.Scene:GetGroundHeight(feet + back * distance) - feet.y
        slope = math.max(slope, math.deg(math.atan2(rise, distance)))
    end
    return slope
end

-- Where the camera looks, as a direction of length 1. It looks down a slope as it does on flat ground.
function Follow:Forward()
    local yaw, feet = math.rad(self.yaw), self.where() - vec3(0, MIDDLE, 0)
    local pitch = math.rad(math.min(self.pitch + Slope(feet, yaw), HIGHEST))
    return vec3(math.sin(yaw) * math.cos(pitch), -math.sin(pitch), math.cos(yaw) * math.cos(pitch))
end

local SIDES = {vec3(THIN, 0, 0), vec3(-THIN, 0, 0), vec3(0, 0, THIN), vec3(0, 0, -THIN)}

local function IsInHouse(place)
    local scene = ZoEngineRoot.Scene
    if not scene:IsPointInBrush(place, 0.25) then return false end
    for _, side in ipairs(SIDES) do
        if not scene:IsPointInBrush(place + side, 0) then return false end
    end
    return true
end

-- How far the camera can go back from there, in metres. It stops in front of houses and the ground. Posts, trees, towers
-- and thin walls don't move it, even where it is in one. With his back to a house the hero is seen through its wall.
local function Room(head, back)
    local scene, free = ZoEngineRoot.Scene, 0
    for distance = STEP, DISTANCE + 2 * THIN, STEP do -- so far, as the camera may be in the wall of a house
        local place = head + back * distance
        local isInGround = distance <= DISTANCE and scene:GetGroundHeight(place) > place.y - 0.2
        if isInGround or distance > NEAREST and IsInHouse(place) then
            local from, to = head + back * free, head + back * DISTANCE
            local _, _, _, _, share = ZoCollision.CameraTrace(from, to - from, to.x, to.y, to.z, 1)
            return math.max(free + (DISTANCE - free) * share, NEAREST)
        end
        if not scene:IsPointInBrush(place, 0.25) then free = math.min(distance, DISTANCE) end
    end
    return DISTANCE
end

-- Nothing hides somebody who stands where the camera is.
local function MakeNoRoom()
    local camera = ZoEngineRoot.ZoCamera -- nil at the game's end
    if camera then ZoCollision.SetRolePos(vec3(camera:GetMainCameraPositionFloat3())) end
end

function Follow:Step(seconds)
    local forward = self:Forward()
    local head = self.where() + vec3(0, EYES, 0)
    self.height = head.y + ((self.height or head.y) - head.y) * math.exp(-seconds / RISE)
    head = vec3(head.x, self.height, head.z)
    local change = Room(head, forward * -1) - self.distance
    self.freeFor = change < -LEAP and 0 or self.freeFor + seconds
    if self.freeFor < PATIENCE then change = math.min(change, 0) end
    self.distance = self.distance + math.max(-APPROACH * seconds, math.min(change, RETURN * seconds))
    local place = head - forward * self.distance

    local camera = ZoEngineRoot.ZoCamera
    camera:SetMainCameraPositionFloat3(place.x, place.y, place.z)
    camera:SetMainCameraForwardFloat3(forward.x, forward.y, forward.z)
    if CutScene.isOn then MakeNoRoom() else ZoCollision.SetRolePos(head) end -- what hides him makes room
end

function Follow:Leave()
    MakeNoRoom()
    Looper.lateInFrame = Looper.lateInFrame - self.step
    Gestures.touchDown = Gestures.touchDown - self.drag
    Gestures.touchUp = Gestures.touchUp - self.drag
end

return Follow
