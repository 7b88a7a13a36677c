-- Plays the actions of Performer.mod.json, which the test adds to the sample's models. Each shows at its time, leaves a
-- picture in data/Tour/, and is undone by its stop.

local Actions = require "Actions"
local Game = require "Game"
local Wardrobe = require "Wardrobe"
local Await = dofile("tests/game/steps.lua").Await

local FRAME = 0.125 -- seconds
local HAND = BONE_DEFINE_ID.RightHandHanger

local function Pass(seconds)
    for _ = 1, seconds / FRAME do Routine.Wait() end
end

local function IsNear(one, other)
    local way = one - other
    return way.x ^ 2 + way.y ^ 2 + way.z ^ 2 < 0.1
end

Await("the hero", function() return require("Dialog").IsShown("DlgMain") end)
Game.hero.actor.Visible = false
local request = ZoEntityParam("Assets&Resources&Model&Performer.mod.bytes")
request.AsyncType, request.Position = LOAD_ASYNC.SYNC, Game.hero.actor.Position
local actor = ZoEngine.ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
Wardrobe.Hold(actor, "sword")
Actions.Play(actor, "stand")

local camera = Node("Portrait")
camera:AddComponent(Camera).fieldOfView = 40
camera.Transform.Position = actor.Position + vec3(1, 2, 5)
camera.Transform:LookAt(actor.Position + vec3(0, 1, 0))
Tour.SetFrameTime(FRAME)
Pass(0.5)

-- `shows` is asked before the element's time, at `time`, and after the stop.
local function Play(name, time, shows)
    assert(Actions.Play(actor, name))
    assert(not shows(), name .. " shows too early")
    Pass(time)
    assert(shows(), name .. " does not show")
    Routine.Wait() -- for this frame to be drawn
    Tour.Picture("action-" .. name)
    actor:StopActionByName(name)
    Pass(0.25)
    assert(not shows(), name .. " outlasts its stop")
end

local body = actor:GetEntityRender()
Play("gas", 0.5, function() return actor.MaterialMan:GetMaterial(ZoMaterialType.FresnelGasfield) end)
Play("fade", 0.625, function() return body.SharedMaterial:GetFloat("_FadeProgress") > 0 end)

local sword = actor:GetModelAttacher(HAND).Transform
local inHand = sword.Position
Play("circle", 0.75, function() return not IsNear(sword.Position, inHand) end) -- "stand" takes it back
Play("twist", 0.5, function() return actor.Transform.Forward.x > 0.8 end)

Wardrobe.Hold(actor, nil)
actor:EquipAttacher(HAND, "Assets&Resources&Model&Hero&Hero.mod.bytes", BONE_DEFINE_ID.HHRightHandWeapon,
                    BONE_DEFINE_ID.HHRightHandWeapon)
Await("the puppet", function() return actor:GetModelAttacherEntity(HAND) end)
local puppet = actor:GetModelAttacherEntity(HAND)
Await("its body", function() return puppet:IsLoaded() end)
Play("puppet", 0.625, function() return Actions.IsPlaying(puppet, "run") end)

ZoEngine.ZoEngineUtil.ReleaseActorEntity(actor)
Tour.End(0)
