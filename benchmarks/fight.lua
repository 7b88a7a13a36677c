-- The fight of fight.cpp, in the sample's town and in front of its camera. It needs no server.

local Actions = require "Actions"
local Dialog = require "Dialog"
local Game = require "Game"
local Wardrobe = require "Wardrobe"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local CHARACTERS, EFFECTS, PROJECTILES = 50, 200, 100
local MODEL = "Assets&Resources&Model&Hero&Hero.mod.bytes"
local FIRE = "Assets&Resources&Effect&Fireball.prefab"

local function Await(isSo)
    while not isSo() do Routine.Wait() end
end

-- One of that many places on a spiral.
local function Place(number, count, height)
    local radius, angle = 3.5 * math.sqrt(number / count), number * 2.4
    return Game.hero.actor.Position + vec3(radius * math.sin(angle) - 2, height, radius * math.cos(angle) + 2)
end

local function NewCharacters()
    local characters, loaded = {}, {}
    for i = 1, CHARACTERS do
        local request = ZoEntityParam(MODEL)
        request.OnLoadResource = function(message) loaded[i] = loaded[i] or message:IsEntityLoadSuccess() end
        local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
        actor.Parent = nil
        actor.HasShadow = true
        characters[i] = {actor = actor, home = Place(i, CHARACTERS, 0)}
    end
    for i, character in ipairs(characters) do
        Await(function() return loaded[i] end)
        Wardrobe.Hold(character.actor, "sword")
        Actions.Play(character.actor, "stand")
        Actions.Play(character.actor, "run")
    end
    return characters
end

-- All run in small circles, and in each frame one of them flinches.
local function Run(characters, frame)
    for i, character in ipairs(characters) do
        local home, angle = character.home, frame / 20 + i
        character.actor:SetPosFloat3(home.x + math.sin(angle) / 2, home.y, home.z + math.cos(angle) / 2)
        character.actor.Direction = vec3(math.cos(angle), 0, -math.sin(angle))
    end
    Actions.Play(characters[frame % CHARACTERS + 1].actor, "hit")
end

local function Light(characters)
    for i = 1, EFFECTS do
        ZoEngineUtil.AddSceneEffect(FIRE, 0, Place(i, EFFECTS, 1), Game.hero.actor.Rotation, false, true)
    end
    for i = 1, PROJECTILES do
        local thrower = characters[i % CHARACTERS + 1].actor
        ZoEngineUtil.PlayAttackActionByName(thrower, "Slow.att.bytes", Place(i, PROJECTILES, 50), 0, 0, "", true, 1000)
    end
end

local function OpenList()
    local BagCell = require "BagCell"
    local Fill = BagCell.Fill
    function BagCell.Fill(...)
        boundCells = boundCells + 1
        Fill(...)
    end
    return Dialog.Open("DlgBag").list
end

boundCells, isFighting = 0, false

-- No sheep: they make each of their states whenever chance first leads there.
hotfix("ZoFlockMan.AddFlockByID", 3, function() end)

Routine.Start(function()
    ZoMainFrame.Get():StartGame(1, vec3(1, 1, -2))
    Await(function() return Game.hero and Game.hero.isThere end)
    Dialog.CloseByName("DlgLogin")
    require("Online").Move = function() end

    local characters, list = NewCharacters(), OpenList()
    Light(characters)
    isFighting = true
    for frame = 1, math.huge do
        Run(characters, frame)
        list:SetProgress(0.5 + math.abs(frame % 240 - 120) / 5000) -- a new row in every tenth frame
        Routine.Wait()
    end
end)
