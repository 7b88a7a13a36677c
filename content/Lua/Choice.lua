-- Whom the player has chosen, with a tap. The hero's skills go to the chosen one while he is in their reach.

local Dialog = require "Dialog"
local Online = require "Online"

local FARTHEST = 25 -- metres from the hero
local STILL = 0.02 -- the share of the screen's height by which the finger may move in a tap

local Choice = {}
Choice.__index = Choice

function Choice.New(hero)
    local choice = setmetatable({hero = hero, trace = ZoRayTrace()}, Choice)
    choice.trace.traceDist = FARTHEST * 2
    choice.step = function() choice:Step() end
    choice.tap = function(gesture) choice:Tap(gesture) end
    Looper.everyFrame = Looper.everyFrame + choice.step
    Gestures.touchUp = Gestures.touchUp + choice.tap
    return choice
end

function Choice:CanBe(being)
    if being == self.hero or not being.isThere or being.life == 0 then return false end
    local way = being.actor.Position - self.hero.actor.Position
    return way:Length() < FARTHEST
end

-- A tap beside everybody chooses nobody.
function Choice:Tap(gesture)
    local way = gesture.position - gesture.startPosition
    if gesture.pickedNode or way:Length() > STILL * Screen.Height or not Dialog.IsShown("DlgMain") then return end
    local camera = Camera.Main() -- none while the player sees something else
    if not camera then return end
    self.trace.ray = camera:ScreenToRay(vec3(gesture.position.x, gesture.position.y, 0))
    local nearest = math.huge
    self.being = nil
    for _, being in pairs(Online.beings) do
        if self:CanBe(being) then
            local isHit, distance = being.actor:IntersectRay(self.trace)
            if isHit and distance < nearest then self.being, nearest = being, distance end
        end
    end
end

function Choice:Step()
    if self.being and not self:CanBe(self.being) then self.being = nil end
end

function Choice:Leave()
    self.being = nil
    Looper.everyFrame = Looper.everyFrame - self.step
    Gestures.touchUp = Gestures.touchUp - self.tap
end

return Choice
