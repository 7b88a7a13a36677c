-- Made-up players for tests and benchmarks, without a server: the game hears of them what the game server would tell
-- (tools/world.py), by its own clock. What they do next is chance, as math.random has it:
--
--     local Guests = dofile "tests/game/guests.lua"
--     Guests.Invite(10, {"Run", "Cast"}) -- as often as they shall do it

local Online = require "Online"
local Session = require "Session"
local OctetsStream = YELK.Common.OctetsStream

local ENTER, LEAVE, MOVE, WEAR, USE, LIFE = 70, 71, 72, 73, 74, 76
local FIRST = 2000 -- the number of the first of them
local SPEEDS = {[0] = 3.5, 6} -- on foot, and on a ram
local OFTEN = 0.1 -- seconds between two places that one tells

local Guests = {
    from = vec3(-2, 0, -9), to = vec3(4, 0, 9), -- the corners of where they run
    all = {},
}

local Guest = {}
Guest.__index = Guest

local function Tell(type, number, write)
    local payload = OctetsStream():compact_uint32(number)
    if write then write(payload) end
    Session:ProcessProtocol(type, OctetsStream():compact_uint32(type):marshal(payload))
end

local function Between(from, to)
    return from + (to - from) * math.random()
end

local function Anywhere()
    return vec3(Between(Guests.from.x, Guests.to.x), 0, Between(Guests.from.z, Guests.to.z))
end

local function AnyNumber()
    local numbers = {0}
    for number in pairs(Online.beings) do table.insert(numbers, number) end
    return numbers[math.random(#numbers)]
end

local function WritePlace(payload, place, yaw)
    payload:marshal_float(place.x):marshal_float(place.y):marshal_float(place.z):marshal_float(yaw)
end

-- What he wears, by the numbers of Bag.lua, and whether he rides.
function Guest:WriteLook(payload)
    for _, number in ipairs(self.look) do payload:compact_uint32(number) end
end

function Guest:Come()
    self.life, self.goal, self.isIn = 100, nil, true
    Tell(ENTER, self.number, function(payload)
        payload:marshal_string_double("Guest " .. self.number - FIRST):compact_uint32(self.life)
        WritePlace(payload, self.place, self.yaw)
        self:WriteLook(payload)
    end)
end

function Guest:Leave()
    self.isIn = false
    Tell(LEAVE, self.number)
end

function Guest:Run()
    self.goal = Anywhere()
end

function Guest:Wear(look)
    self.look = look
    Tell(WEAR, self.number, function(payload) self:WriteLook(payload) end)
end

function Guest:Dress()
    local round = 5 * math.random(0, 190)
    self:Wear {round + math.random(0, 1) * 3 + 2, round + math.random(0, 1) * 3 + 1, round + 3, self.look[4]}
end

function Guest:Ride()
    self:Wear {self.look[1], self.look[2], self.look[3], 1 - self.look[4]}
end

function Guest:Cast()
    Tell(USE, self.number, function(payload)
        payload:compact_uint32(math.random(3)):compact_uint32(AnyNumber())
        WritePlace(payload, Anywhere(), 0)
    end)
end

function Guest:Lose(life)
    self.life = math.max(self.life - life, 0)
    if self.life == 0 then self.goal = nil end
    Tell(LIFE, self.number, function(payload) payload:compact_uint32(self.life):compact_uint32(AnyNumber()) end)
end

function Guest:Suffer() self:Lose(math.random(5, 45)) end
function Guest:Fall() self:Lose(100) end

function Guest:Move(seconds)
    local way = self.goal - self.place
    local metres, step = way:Length(), SPEEDS[self.look[4]] * seconds
    self.yaw = math.deg(math.atan2(way.x, way.z))
    self.place = metres > step and self.place + way * (step / metres) or self.goal
    if metres <= step then self.goal = nil end
    Tell(MOVE, self.number, function(payload)
        payload:marshal_float(seconds)
        WritePlace(payload, self.place, self.yaw)
        payload:compact_uint32(self.goal and 1 or 0)
    end)
end

-- The fallen can only leave, or rise by entering once more.
function Guest:Act(deeds)
    if not self.isIn then return self:Come() end
    if #deeds == 0 then return end
    local deed = deeds[math.random(#deeds)]
    if self.life > 0 or deed == "Leave" then self[deed](self) elseif deed == "Run" then self:Come() end
end

function Guest:Step(seconds, deeds)
    self.untold = self.untold + seconds
    if self.untold >= OFTEN then
        if self.goal then self:Move(self.untold) end
        self.untold = 0
    end
    self.rest = self.rest - seconds
    if self.rest > 0 then return end
    self:Act(deeds)
    self.rest = math.random() < 0.2 and 0 or math.random() * 4 -- what has only just begun is also disturbed
end

-- Deeds are the names of functions above. Without any they come and stand there.
function Guests.Invite(count, deeds)
    for i = 1, count do
        local guest = {number = FIRST + i, place = Anywhere(), yaw = math.random(360), look = {0, 0, 0, 0}, rest = 0, untold = 0}
        Guests.all[i] = setmetatable(guest, Guest)
        guest:Dress()
    end
    local hero
    Guests.step = function(seconds)
        local isNew = Online.beings[Online.number] ~= hero -- in a map where he has not heard of anybody yet
        hero = Online.beings[Online.number]
        for _, guest in ipairs(Guests.all) do
            guest.isIn = guest.isIn and not isNew
            guest:Step(seconds, deeds)
        end
    end
    Looper.everyFrame = Looper.everyFrame + Guests.step
end

function Guests.Dismiss()
    Looper.everyFrame = Looper.everyFrame - Guests.step
    for _, guest in ipairs(Guests.all) do
        if guest.isIn then guest:Leave() end
    end
    Guests.all = {}
end

return Guests
