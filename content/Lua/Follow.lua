-- The camera follows the hero from behind and above. Dragging turns it round the hero.

local Dialog = require "Dialog"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local DISTANCE, EYES = 8, 0.6 -- metres from the hero's head, and that above its middle
local LOWEST, HIGHEST = -20, 75 -- degrees down
local TURN = 180 -- degrees for a drag over the screen's height
local RETURN = 6 -- metres a second, once the way back is free again
-- CameraTrace keeps the camera 0.2 from walls; a nearer plane than the usual 1 does not look into them.
local NEAR = 0.14
local TOO_NEAR = 1.2 -- metres from the hero's head, from where he would fill the picture
local CLOSE = 2.5 -- metres from the hero's head, from where little else is seen
local THROUGH = 0.4 -- of DISTANCE: as far it goes through things
local ASIDE = 35 -- degrees
local PLAYERS, SEEN = 13, 1000 -- their render layer, and how far away they are drawn

local Follow = {}
Follow.__index = Follow

-- `where` gives the middle of whom to follow.
function Follow.New(where)
    local follow = setmetatable({where = where, yaw = 320, pitch = 18, distance = DISTANCE}, Follow)
    ZoEngineRoot.ZoCamera.Near = NEAR
    follow.step = function(seconds) follow:Step(seconds) end
    follow.drag = function(gesture) follow:Drag(gesture) end
    Looper.lateInFrame = Looper.lateInFrame + follow.step -- after the hero has moved
    Gestures.touchDown = Gestures.touchDown + follow.drag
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

-- Where the camera looks, as a direction of length 1.
function Follow:Forward()
    local yaw, pitch = math.rad(self.yaw), math.rad(self.pitch)
    return vec3(math.sin(yaw) * math.cos(pitch), -math.sin(pitch), math.cos(yaw) * math.cos(pitch))
end

-- How much of a way is free for the camera, from 0 to 1, and where it gets to.
local function Trace(from, way)
    local to = from + way
    local _, x, y, z, share = ZoCollision.CameraTrace(from, way, to.x, to.y, to.z, 1)
    return share, vec3(x, y, z)
end

local function Turned(way, degrees)
    local sin, cos = math.sin(math.rad(degrees)), math.cos(math.rad(degrees))
    return vec3(way.x * cos + way.z * sin, way.y, way.z * cos - way.x * sin)
end

local function IsNarrow(head, back, share)
    local left, right = Trace(head, Turned(back, -ASIDE)), Trace(head, Turned(back, ASIDE))
    return math.min(left, right) > share + 0.2
end

local function IsAboveGround(place)
    return ZoEngineRoot.Scene:GetGroundHeight(place) < place.y
end

-- How much of its way back the camera can go. It stops in front of what comes between, but not of something narrow, such
-- as a post, nor where the hero has his back to a wall. Then it goes on behind that, and what hides him dissolves.
local function Room(head, back)
    local share = Trace(head, back)
    if share == 1 or (share * DISTANCE > CLOSE and not IsNarrow(head, back, share)) then return share end
    for beyond = share + 0.1, share + THROUGH, 0.1 do
        local more = IsAboveGround(head + back * beyond) and Trace(head + back * beyond, back * (1 - beyond)) or 0
        if more > 0 then return beyond + (1 - beyond) * more end -- else it is still inside
    end
    -- It stays inside a house, whose walls are not drawn from behind.
    return share < THROUGH and IsAboveGround(head + back * THROUGH) and THROUGH or share
end

function Follow:Step(seconds)
    local forward = self:Forward()
    local head = self.where() + vec3(0, EYES, 0)
    local room = Room(head, forward * -DISTANCE) * DISTANCE
    -- It jumps in front of what comes between, or behind it, and glides back.
    local distance = math.min(self.distance + RETURN * seconds, room)
    local clear, place = Trace(head, forward * -distance)
    if clear < 1 then distance, place = room, head - forward * room end
    self.distance = distance

    local camera = ZoEngineRoot.ZoCamera
    camera:SetMainCameraPositionFloat3(place.x, place.y, place.z)
    camera:SetMainCameraForwardFloat3(forward.x, forward.y, forward.z)
    self:ShowHero(distance > TOO_NEAR)
    ZoCollision.SetRolePos(head)
end

-- Only the camera passes over him: whatever he plays and wears goes on, and he still throws his shadow.
function Follow:ShowHero(isSeen)
    if isSeen == self.seesHero then return end
    self.seesHero = isSeen
    local camera = ZoEngineRoot.ZoCamera -- nil at the game's end
    if camera then camera:SetLayerCullDistances(PLAYERS, isSeen and SEEN or 0) end
end

function Follow:Leave()
    self:ShowHero(true)
    Looper.lateInFrame = Looper.lateInFrame - self.step
    Gestures.touchDown = Gestures.touchDown - self.drag
end

return Follow
