-- Two players meet. meeting_test.cpp runs this in two clients at once: in most acts the first does something, and the
-- second, who came later and has the bad link, watches him. An act has a function for either, and begins when both have
-- done what came before.

local Actions = require "Actions"
local Bag = require "Bag"
local Being = require "Being"
local Chat = require "Chat"
local CutScene = require "CutScene"
local Dialog = require "Dialog"
local Game = require "Game"
local Login = require "Login"
local Online = require "Online"
local Session = require "Session"
local Settings = require "Settings"
local Texts = require "Texts"
local Wardrobe = require "Wardrobe"
local Steps = dofile "tests/game/steps.lua"
local Await, Press = Steps.Await, Steps.Press

local SIGN, ORDER = 95, 50 -- protocols: a word to the other player, and one to the test
local SPEED = 3.5 -- metres a second, of who runs
local GATE, MEADOW = vec3(-2, 1, 0), vec3(-6, 1, 0) -- on both sides of it
local RISE = vec3(2, 1, 0) -- where the fallen do
local ME, OTHER = "player1", "player2"
local isFirst = true

-- The other player, once he is seen here.
local function TheOther()
    return Await(OTHER, function()
        for _, being in pairs(Online.beings) do
            if being.name == OTHER and being.isThere then return being end
        end
    end)
end

local words = {} -- of the other, which have not been heard yet
Online.Hear(SIGN, function(_, payload) table.insert(words, payload:unmarshal_string_double()) end)

local function Say(word)
    Session.Send(SIGN, function(payload) payload:marshal_string_double(word) end)
end

local function Hear()
    return Await("a word of " .. OTHER, function() return table.remove(words, 1) end)
end

-- Both have come this far, and have seen the same.
local function Agree(what, seen)
    Say(what .. " " .. (seen or ""))
    local here, there = what .. " " .. (seen or ""), Hear()
    assert(here == there, ("%s has %s, and %s has %s"):format(ME, here, OTHER, there))
end

-- The test gives the server this command.
local function Order(command)
    Session.Send(ORDER, function(payload) payload:marshal_string_single(command) end)
end

local function Act(name, first, second)
    local other = TheOther()
    Agree(name)
    print(ME .. ": " .. name)
    local play = isFirst and first or not isFirst and second
    if play then play(other) end
end

local function Distance(one, other)
    local way = one - other
    return math.sqrt(way.x ^ 2 + way.z ^ 2)
end

-- Runs straight towards a place until he is that near. Less than a metre can be too little for a slow machine's steps.
local function RunTo(place, metres)
    Tour.KeyDown(string.byte("w"))
    Await("the hero's arrival", function()
        local way = place - Game.hero.actor.Position
        Game.follow.yaw = math.deg(math.atan2(way.x, way.z))
        if CutScene.isOn then Press(Key.Escape) end
        return Distance(place, Game.hero.actor.Position) < metres
    end)
    Tour.KeyUp(string.byte("w"))
    Await("the hero's halt", function() return not Game.hero.isRunning end)
end

local function Use(key)
    Await("the end of the last skill", function() return not Game.hero:IsBusy() end)
    Press(string.byte(key))
end

-- All that characters do here, by their actors.
local played = setmetatable({}, {__index = function(all, actor)
    all[actor] = {}
    return all[actor]
end})
local Play = Actions.Play
function Actions.Play(actor, name, how)
    local plays = Play(actor, name, how)
    if plays then played[actor][name] = true end
    return plays
end

Await("the login", function() return Dialog.IsShown("DlgMain") end)
if Settings.account == OTHER then ME, OTHER, isFirst = OTHER, ME, false end
Tour.Resize(320, 180, 0)

Act("they arrive", function(other)
    assert(Distance(other.actor.Position, Game.hero.actor.Position) > 0.5, "they stand in each other")
    Await("his name", function() return Dialog.Find("DlgNames").boards[other] end)
end, function(other)
    Await("his name", function() return Dialog.Find("DlgNames").boards[other] end)
    Order("bunch 300")
end)

Act("one runs", function()
    for _, place in ipairs {vec3(3, 1, 5), vec3(1, 1, -7), vec3(3, 1, 2)} do RunTo(place, 1) end
    local place = Game.hero.actor.Position
    Say(("%f %f"):format(place.x, place.z))
end, function(other)
    local before, fastest, hasRun, place = other.trail.place, 0, false, nil
    local function Watch(seconds)
        local metres = Distance(other.trail.place, before)
        before = other.trail.place
        hasRun = hasRun or other.isRunning and metres > 0
        local isLate = other.trail.behind + metres / SPEED > 1 -- then he hurries
        if not isLate then fastest = math.max(fastest, metres / seconds) end
    end
    Looper.lateInFrame = Looper.lateInFrame + Watch
    local x, z = Hear():match("(%S+) (%S+)")
    place = vec3(tonumber(x), 0, tonumber(z))
    Await("his halt", function() return not other.isRunning and Distance(other.actor.Position, place) < 0.01 end)
    Looper.lateInFrame = Looper.lateInFrame - Watch
    assert(hasRun and fastest < 2 * SPEED, "he jerks")
end)

Act("one dresses", function()
    local bag = Dialog.Open("DlgBag")
    for _, number in ipairs {1, 2, 3} do bag:PutOn(Bag.items[number]) end
    bag:Close()
end, function(other)
    Await("his dyed armour and his staff", function()
        local held = other.actor:GetModelAttacher(BONE_DEFINE_ID.RightHandHanger)
        return other.actor:GetCurModelSkin(SkinModelType.Body) == Wardrobe.coats.armour and held and held.Name:find("Staff")
            and ZoEngine.ZoEngineUtil.GetSkinInstanceMaterials(other.actor, SkinModelType.Body)[1]:GetColor("_tintColor1").g < 0.3
    end)
end)

Act("one rides", function()
    Press(string.byte("r"))
    Hear()
    RunTo(vec3(1, 1, -7), 1)
    Hear()
    Press(string.byte("r"))
end, function(other)
    Await("his ram", function() return other.rides end)
    Say("He sits")
    Await("his ride", function() return other.isRunning end)
    Say("He rides")
    Await("his getting off", function() return not other.rides end)
end)

Act("one casts", function()
    for _, key in ipairs {"1", "2", "3"} do Use(key) end
end, function(other)
    for _, skill in ipairs {"strike", "fireball", "lightning"} do
        Await("his " .. skill, function() return played[other.actor][skill] end)
    end
end)

Act("one chooses the other", nil, function(other)
    local aside = 0
    Await("the choice", function() -- somebody or a button may be before him
        aside = aside + 20
        local way = other.actor.Position - Game.hero.actor.Position
        Game.follow.yaw = math.deg(math.atan2(way.x, way.z)) + aside % 100 - 50
        Routine.Wait()
        Routine.Wait()
        local x, y = ZoEngine.ZoEngineRoot.ZoCamera:WorldToScreenPointFloat3(other.actor.Position + vec3(0, 1, 0))
        Tour.FingerDown(0, vec2(x, y))
        Routine.Wait()
        Tour.FingerUp(0)
        Routine.Wait()
        return Game.choice.being == other
    end)
    Await("his name above", function() return Dialog.Find("DlgTarget").name.text == OTHER end)
end)

local function PassGate()
    local aside = vec3(0, 0, isFirst and 0.7 or -0.7) -- neither stands in the other's way
    RunTo(GATE + aside, 1)
    Await("the open gate", function() return not ZoEngine.ZoEngineRoot.Scene:IsPointInBrush(vec3(-4, 2, 0), 0) end)
    RunTo(MEADOW + aside, 1)
end

Act("the gate opens for both", function() RunTo(GATE, 1) end, function()
    Await("the open gate", function() return Game.map.isOpen end)
end)
Act("both pass it", PassGate, PassGate)

-- Both hit the same monster, in turn.
local monster, lives = nil, {}
local function Hit()
    local before = monster.life
    Await("a hit", function()
        if not Game.hero:IsBusy() then
            Game.choice.being = monster
            RunTo(monster.actor.Position, 6)
            Press(string.byte("2"))
        end
        return monster.life < before
    end)
end

Act("they choose a monster", function()
    monster = Await("a monster", function() return Game.fight:Nearest(math.huge) end)
    Say(tostring(monster.number))
end, function()
    local number = tonumber(Hear())
    monster = Await("the same monster", function() return Online.beings[number] end)
end)
function monster:SetLife(life, by)
    table.insert(lives, life .. (by and by ~= self and " by " .. (by.name or ME) or ""))
    Being.SetLife(self, life, by)
end
Agree("they are ready")
Act("the first hits it", Hit)
Act("the second hits it", nil, Hit)
Act("it falls", function()
    while monster.life > 0 do Hit() end
end, function() Await("its fall", function() return monster.hasFallen end) end)
Agree("they see the same fight:", table.concat(lives, ", "))


Act("the second goes back", nil, function() RunTo(GATE, 1) end) -- where no monster sees him
Act("the first falls and rises", function()
    Order("fierce")
    local hero = Game.hero
    Tour.KeyDown(string.byte("w"))
    Await("a monster's blow", function()
        local foe = Game.fight:Nearest(math.huge)
        local way = (foe and foe.actor.Position or MEADOW) - hero.actor.Position
        Game.follow.yaw = math.deg(math.atan2(way.x, way.z))
        return hero.hasFallen
    end)
    Tour.KeyUp(string.byte("w"))
    Await("a word of it", function() return Dialog.IsShown("DlgMessage") end)
    Await("the rise", function() return Game.hero and Game.hero ~= hero and Dialog.IsShown("DlgMain") end)
    Order("tame")
end, function(other)
    Await("his fall", function() return other.hasFallen end)
    assert(other.life == 0, "he falls with some life left")
    Await("his rise", function() return not other.isThere end)
    other = TheOther()
    assert(other.life == Being.FULL and Distance(other.actor.Position, RISE) < 3, "he does not rise at the gate")
end)

Act("they talk", function() Chat.Say("Hello :)") end, function()
    Await("his greeting on the screen", function()
        return Dialog.Find("DlgMenu").heard:IsShow() and Chat.fresh[1].text == "Hello :)"
    end)
    Chat.Say("Hello!")
end)
Await("the answer", function() return #Chat.lines == 2 end)
Agree("they read", Chat.lines[1].speaker .. Chat.lines[1].text .. Chat.lines[2].speaker .. Chat.lines[2].text)

Act("the second looks into the valley", function(other)
    Await("his leaving", function() return not other.isThere end)
    TheOther()
end, function()
    for _, map in ipairs {2, 1} do -- he is back before the server has answered
        Online.Leave()
        Online.Enter(map, Game.hero)
    end
    TheOther()
    for _, being in pairs(Online.beings) do
        assert(Distance(being.actor.Position, Game.hero.actor.Position) < 500, "somebody has come from the valley")
    end
end)

-- Until the login asks for that reason.
local function ThrownOut(problem)
    Await("the login's question", function()
        local login = Dialog.Find("DlgLogin")
        return login and login.problem.text == problem
    end)
end

local function LogInAs(account)
    Login:StartAs(account, "secret")
    Await("the login as " .. account, function() return Dialog.IsShown("DlgMain") end)
end

-- The other leaves and comes back to where he was.
local function SeeReturn(other)
    local place = other.trail.place -- he may have left already
    Await("his leaving", function() return not other.isThere end)
    local again = TheOther()
    assert(Bag.IsDressed(again.actor, again.worn), "he comes before his clothes")
    assert(Distance(again.actor.Position, place) < 0.1, "he has come back somewhere else")
end

Act("the link breaks and comes back", SeeReturn, function()
    Order("close")
    ThrownOut(Texts.connectionLost)
    Tour.Type("w") -- he was running
    Routine.Wait()
    Press(Key.Return)
    Await("the way back", function() return Dialog.IsShown("DlgMain") end)
end)

Act("the second takes the first's account", function()
    ThrownOut(Texts.loggedInAgain)
    LogInAs(OTHER)
    ME, OTHER = OTHER, ME
end, function()
    Login:LogOut()
    ThrownOut("")
    LogInAs(OTHER)
    ME, OTHER = OTHER, ME
end)

Act("the second leaves", function(other)
    Await("his leaving", function() return not other.isThere end)
    Routine.Wait()
    assert(not Dialog.Find("DlgNames").boards[other], "his name stays")
end)
Tour.End(0)
