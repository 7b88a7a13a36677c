-- Who is in the map with the hero, and what they do. tools/world.py lists the protocols.

local Bag = require "Bag"
local CutScene = require "CutScene"
local Harmless = require "Harmless"
local Monster = require "Monster"
local Movie = require "Movie"
local Player = require "Player"
local Session = require "Session"

local HIT, ENTER, LEAVE, MOVE, WEAR, USE, MONSTER, LIFE = 52, 70, 71, 72, 73, 74, 75, 76
local STANDS, RUNS, WATCHES = 0, 1, 2 -- what somebody does at a place
local OFTEN = 0.1 -- seconds between two places that the hero tells

local Online = {
    number = 0, -- the hero's own
    beings = {}, -- by their numbers: other players, monsters, and the hero once the server has let him in
}
local hero
local told = {} -- the last place
local untold = 0 -- seconds since the last look at it

local function YawOf(actor)
    local way = actor.Direction
    return math.deg(math.atan2(way.x, way.z))
end

local function WritePlace(payload, place, yaw)
    payload:marshal_float(place.x):marshal_float(place.y):marshal_float(place.z):marshal_float(yaw)
end

local function ReadPlace(payload)
    return vec3(payload:unmarshal_float(), payload:unmarshal_float(), payload:unmarshal_float()), payload:unmarshal_float()
end

local function WriteLook(payload)
    for _, slot in ipairs(Bag.SLOTS) do
        local item = Bag.worn[slot]
        payload:compact_uint32(item and item.number or 0)
    end
    payload:compact_uint32(Bag.worn.rides and 1 or 0)
end

local function ReadLook(payload)
    local worn = {}
    for _, slot in ipairs(Bag.SLOTS) do
        local item = Bag.items[payload:uncompact_uint32()]
        if item and item.slot == slot then worn[slot] = item end
    end
    worn.rides = payload:uncompact_uint32() == 1
    return worn
end

-- Where the hero stands who arrives at a place: players who come together don't stand in each other.
function Online.SpotAt(place)
    local spot = Online.number % 12
    return place + vec3(math.sin(spot * 2.4), 0, math.cos(spot * 2.4)) * (0.7 * math.sqrt(spot))
end

-- The hero is in the map of that number (Game.lua).
function Online.Enter(map, newcomer)
    hero, Online.beings, told = newcomer, {}, {}
    Session.Send(ENTER, function(payload)
        payload:compact_uint32(map)
        WritePlace(payload, hero.actor.Position, YawOf(hero.actor))
        WriteLook(payload)
    end)
end

local function ForgetAll()
    for _, being in pairs(Online.beings) do
        if being ~= hero then being:Leave() end
    end
    Online.beings = {}
end

function Online.Leave()
    if not hero then return end
    ForgetAll()
    hero = nil
    Session.Send(LEAVE, function() end)
end

-- Every frame. Nothing is told of somebody who only stands.
function Online.Move(seconds)
    untold = untold + seconds
    if untold < OFTEN then return end
    local state = (CutScene.isOn or Movie.IsOn()) and WATCHES or hero.isRunning and RUNS or STANDS
    local place, yaw = hero.actor.Position, YawOf(hero.actor)
    if state == RUNS or state ~= told.state or place ~= told.place or yaw ~= told.yaw then
        Session.Send(MOVE, function(payload)
            payload:marshal_float(untold)
            WritePlace(payload, place, yaw)
            payload:compact_uint32(state)
        end)
    end
    told.place, told.yaw, told.state = place, yaw, state
    untold = 0
end

function Online.Wear()
    Session.Send(WEAR, WriteLook)
end

-- A skill, by its number, on somebody or at a place.
function Online.Use(skill, target, place)
    Session.Send(USE, function(payload)
        payload:compact_uint32(skill):compact_uint32(target and target.number or 0)
        WritePlace(payload, place, 0)
    end)
end

function Online.Hit(target, skill)
    Session.Send(HIT, function(payload) payload:compact_uint32(target.number):compact_uint32(skill) end)
end

-- Lets `act(being, payload)` hear of a protocol that begins with the number of who does it.
function Online.Hear(type, act)
    Session.handlers[type] = function(payload)
        local being = Online.beings[payload:uncompact_uint32()]
        if being then act(being, payload) end
    end
end

local function Add(being)
    local former = Online.beings[being.number]
    if former then former:Leave() end
    Online.beings[being.number] = being
end

-- The first is the hero himself; what comes before belongs to the map that he has left. He comes once more when he has
-- gone on before the server could answer.
Session.handlers[ENTER] = function(payload)
    local number, name = payload:uncompact_uint32(), Harmless.Name(payload:unmarshal_string_double())
    local life = payload:uncompact_uint32()
    if number == Online.number and hero then
        ForgetAll()
        hero.number, hero.name = number, name
        hero:SetLife(life)
        Online.beings[number] = hero
    elseif Online.beings[Online.number] then
        local place, yaw = ReadPlace(payload)
        Add(Player:New(number, name, life, place, yaw, ReadLook(payload)))
    end
end

Session.handlers[MONSTER] = function(payload)
    if not Online.beings[Online.number] then return end
    local number, life = payload:uncompact_uint32(), payload:uncompact_uint32()
    Add(Monster:New(number, life, ReadPlace(payload)))
end

Online.Hear(LEAVE, function(being)
    being:Leave()
    Online.beings[being.number] = nil
end)

Online.Hear(MOVE, function(being, payload)
    local seconds, place, yaw = payload:unmarshal_float(), ReadPlace(payload)
    being.trail:Add(seconds, place, yaw, payload:uncompact_uint32() == RUNS)
end)

Online.Hear(WEAR, function(being, payload) being:Wear(ReadLook(payload)) end)

Online.Hear(USE, function(being, payload)
    local skill, target = payload:uncompact_uint32(), Online.beings[payload:uncompact_uint32()]
    being:Use(skill, target, (ReadPlace(payload)))
end)

Online.Hear(LIFE, function(being, payload)
    being:SetLife(payload:uncompact_uint32(), Online.beings[payload:uncompact_uint32()])
end)

return Online
