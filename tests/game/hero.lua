-- The player's character runs, stands, is dressed and armed, rides, and falls; each leaves a picture in data/Tour/:
--
--     ./play --headless --script tests/game/hero.lua

local Crowd = require "Crowd"
local Game = require "Game"
local Wardrobe = require "Wardrobe"
local Await = dofile("tests/game/steps.lua").Await

local FRAME = 0.05 -- seconds
local CRIMSON = Color(0.7, 0.1, 0.15, 1)

Await("the game", function() return require("Dialog").IsShown("DlgMain") end)
Tour.SetFrameTime(FRAME)
local hero = Game.hero
local actor = hero.actor
local camera = Node("Portrait")
camera:AddComponent(Camera).fieldOfView = 40

local function Height(bone)
    return actor:GetModelTransform(bone).Position.y - actor.Position.y
end

local function Picture(name)
    local middle = actor:GetModelTransform(BONE_DEFINE_ID.CENTROID).Position
    camera.Transform.Position = middle + actor.Direction * 3.5 + vec3(1.5, 1.5, 0)
    camera.Transform:LookAt(middle)
    Routine.Wait()
    Tour.Picture("hero-" .. name)
end

local function Play(frames)
    for _ = 1, frames do
        Routine.Wait()
        assert(actor:GetAnimInfo():find("anim: "), "nothing animates the hero")
    end
end

Tour.KeyDown(string.byte("s"))
Await("his run", function() return hero.isRunning end)
Play(8)
Picture("runs")

Tour.KeyUp(string.byte("s"))
Play(8)
assert(not actor:GetAnimInfo():find("run"), "the hero runs on")
Picture("stands")

-- Turned round and let go at once, he stays where he is.
Tour.KeyDown(string.byte("s"))
Play(8)
Tour.KeyUp(string.byte("s"))
Tour.KeyDown(string.byte("w"))
Routine.Wait()
Tour.KeyUp(string.byte("w"))
Play(2)
local place = actor.Position
Play(8)
local way = actor.Position - place
assert(way.x * way.x + way.z * way.z < 0.0001, "the hero glides on")

-- With his back to the wall he is still seen, from a distance.
local function IsSeen()
    return bit.band(ZoEngine.ZoEngineRoot.ZoCamera.MainCamera.cullingMask, 2 ^ 13) ~= 0
end
local free = vec3(hero.move:GetCenter())
hero.move.Center, Game.follow.yaw = vec3(-3.2, free.y, 12), 90
Play(2)
assert(IsSeen() and Game.follow.distance > 2, "the camera looks out of the hero's head")
hero.move.Center = free
Play(2)

-- Pushing at the wall he slides along it, as fast at every frame rate.
local function Slide(frames) -- in a second
    Tour.SetFrameTime(1 / frames)
    hero.move.Center, hero.move.ClipVel, Game.follow.yaw = vec3(-5, free.y, 20), vec3(0, 0, 0), 135
    Tour.KeyDown(string.byte("w"))
    Play(frames / 2)
    local start = actor.Position
    Play(frames / 2)
    Tour.KeyUp(string.byte("w"))
    return (start.z - actor.Position.z) * 2
end
local slow, fast = Slide(30), Slide(144)
assert(math.abs(slow - fast) < 0.1 and slow > 2, ("he slides at %.2f m/s, or at %.2f"):format(slow, fast))

-- Outside the gate he goes past its wing, which is open by the time he is there.
local gate = vec3(-4, 2, 0)
local function IsShut() return ZoEngine.ZoEngineRoot.Scene:IsPointInBrush(gate, 0) end
assert(IsShut(), "the gate is open")
Tour.SetFrameTime(FRAME)
require("Regions").Skip(6) -- its cut-scene
hero.move.Center, Game.follow.yaw = vec3(-4.85, free.y, 13), 180
Tour.KeyDown(string.byte("w"))
Await("the wing", function() return actor.Position.z < 6.5 end)
Tour.KeyUp(string.byte("w"))
assert(not IsShut() and actor.Position.x < -5.2, "he runs through the gate's wing")

-- Two who stand close together hold him up, but he neither sways between them nor gets stuck.
local two = {{Position = vec3(21.5, free.y, -8)}, {Position = vec3(22.5, free.y, -8)}}
for _, other in ipairs(two) do Crowd.Join(other) end
for _, rate in ipairs {10, 30} do
    Tour.SetFrameTime(1 / rate)
    hero.move.Center, Game.follow.yaw = vec3(22.1, free.y, -10), 0
    Play(2)
    Tour.KeyDown(string.byte("w"))
    local aside, last = 0, actor.Position.x
    for _ = 1, 3 * rate do
        Play(1)
        aside, last = aside + math.abs(actor.Position.x - last), actor.Position.x
    end
    Tour.KeyUp(string.byte("w"))
    assert(actor.Position.z > -7 and aside < 0.6, ("he sways by %.1f m and comes to %.1f"):format(aside, actor.Position.z))
end
for _, other in ipairs(two) do Crowd.Leave(other) end
hero.move.Center = free
assert(Crowd.OnGround(vec3(8, 2.2, 0)).y > 2, "who walks in the town hall's porch sinks into its floor")
assert(Crowd.OnGround(vec3(4.25, 1.4, 0), hero.sole).y > 1.3, "who comes back to the edge of a step sticks in it")
Tour.SetFrameTime(FRAME)

Wardrobe.Wear(actor, "armour")
Wardrobe.Dye(actor, CRIMSON) -- while the coat is on its way
Wardrobe.Hold(actor, "sword")
Await("his clothes", function() return actor:IsResLoaded(ZoMODEL_TYPE.SKIN) and actor:IsResLoaded(ZoMODEL_TYPE.ATTACH) end)
Play(1)
local cloth = ZoEngine.ZoEngineUtil.GetSkinInstanceMaterials(actor, SkinModelType.Body)[1]
assert(math.abs(cloth:GetColor("_tintColor1").g - CRIMSON.g) < 0.001, "the new coat is not dyed")
Picture("dressed")

-- He sits on his ram whatever he does, and it stands on the ground.
local function Ram() return actor:GetModelAttacherEntity(BONE_DEFINE_ID.RideHanger) end
local function LookAtRam()
    local feet = Ram().Position.y - actor.Position.y
    assert(math.abs(feet) < 0.02, ("his ram stands %.2f m above the ground"):format(feet))
end
hero:Mount()
hero:Mount() -- off it before it has come
Play(6)
assert(not Ram() and not hero.rides, "a ram comes that nobody wants any more")
hero:Mount()
Await("his ram", function() return hero.rides end)
Play(4)
LookAtRam()
Picture("sits")
hero:Use(1, nil, actor.Position + actor.Direction)
Play(6)
LookAtRam()
Await("the end of his skill", function() return not hero:IsBusy() end)
hero.move.Center = vec3(22, free.y, -8) -- all is level there
Play(1)
local start = actor.Position
Tour.KeyDown(string.byte("s"))
Play(10)
assert((actor.Position - start):Length() > 9 * FRAME * 5, "he rides no faster than he runs")
Picture("rides")
Tour.KeyUp(string.byte("s"))
Play(4)
LookAtRam()

hero.move.Center, Game.follow.yaw = vec3(6, 3.2, 0), 90 -- in the town hall's porch
Tour.KeyDown(string.byte("w"))
Play(1 / FRAME)
Tour.KeyUp(string.byte("w"))
local muzzle = actor.Position + vec3(0.9, 0.9, 0)
assert(muzzle.x > 8.5 and not ZoEngine.ZoEngineRoot.Scene:IsPointInBrush(muzzle, 0), "his ram's head is in the door")
hero.move.Center = vec3(22, free.y, -8)
Play(4)

assert(Height(BONE_DEFINE_ID.HEAD) > 1)
hero:Fall()
assert(not Ram(), "he falls with his ram")
for _ = 1, 2 / FRAME do Routine.Wait() end
assert(math.abs(Height(BONE_DEFINE_ID.HEAD)) < 0.6, "the hero does not lie on the ground")
Picture("fallen")
Tour.End(0)
