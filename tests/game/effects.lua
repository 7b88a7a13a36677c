-- Shows every effect of the sample and every material effect, on a hero who stands close before the camera:
--
--     ./play --headless --script tests/game/effects.lua
--
-- Each leaves a picture in data/Tour/. Afterwards the hero must have its own material again.

local Game = require "Game"
local Steps = dofile "tests/game/steps.lua"

local HERO = "Assets&Resources&Model&Hero&Hero.mod.bytes"
local FACETS = "Assets&Resources&Effect&ShareRes&Texture&CommonTexture5&BlendTest.png"
local FRAME = 0.1 -- seconds
local ZERO, ONE = vec3(0, 0, 0), vec3(1, 1, 1)
local WHITE, BLUE, RED = Color(1, 1, 1, 1), Color(0.2, 0.55, 1, 1), Color(1, 0.15, 0.1, 1)

local function Effect(name)
    return "Assets&Resources&Effect&" .. name .. ".prefab"
end

-- Loads take as long as they take, so the clocks stand meanwhile.
local function Await(what, isSo)
    Tour.SetFrameTime(0)
    Steps.Await(what, isSo)
    Tour.SetFrameTime(FRAME)
end

local function Pass(seconds)
    for _ = 1, math.floor(seconds / FRAME + 0.5) do Routine.Wait() end
end

while not require("Dialog").IsShown("DlgMain") do Routine.Wait() end
local eye = Camera.Main().Transform
local request = ZoEntityParam(HERO)
request.LoadType = ZoENTITY_LOAD_TYPE.NO_WAITING
local hero = ZoEngine.ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
hero.LocalPosition, hero.LocalRotation = vec3(-1, -1, 3.4), Rotation.FromEuler(vec3(0, 150, 0))
hero.Parent = eye
Await("the hero", function() return hero:IsLoaded() and hero:GetEntityRender().SharedMaterial end)
local body = hero:GetEntityRender()
local own = body.SharedMaterial

-- Effects

local function Show(name, seconds, effect)
    Await(name, function() return effect:IsLoaded() end)
    Pass(seconds)
    Tour.Picture("effect-" .. name)
    ZoEngine.ZoEngineUtil.CacheEffect(effect)
end

Show("slash", 0.2, ZoEngine.ZoEngineUtil.AddSceneEffect(Effect("Slash"), 0, hero.Position, hero.Rotation, true, true))
local beside = eye:ToWorld(vec3(2, 0, 6))
Show("burst", 0.3, ZoEngine.ZoEngineUtil.AddSceneEffect(Effect("FireBurst"), 0, beside, hero.Rotation, true, true))
Show("camera", 0.8, ZoEngine.ZoEngineUtil.AddCameraEffect(Effect("Glitter"), 0, ONE))
local id = ZoEngine.ZoEngineUtil.AddEntityEffect(hero, Effect("Fireball"), 0, nil, true, false, EffectLV.NORMAL, ZoMODEL_TYPE.NONE,
                                        ZERO, ONE, "HH_LeftHandWeapon", "", false)
Show("hand", 0.4, ZoEngine.ZoEngineRoot.EffectPool:GetEntityByEntityID(id))

local ghosts = hero.Stellet:AddComponent(PhantomCreator)
ghosts:InitPhantomCreator(0.15, 1, BLUE, Color(1, 1, 1, 0))
for step = 7, 0, -1 do
    hero.LocalPosition = vec3(step * 0.35 - 1, -1, 3.4)
    Pass(FRAME)
end
Tour.Picture("effect-afterimages")
ghosts.Enabled = false

-- Material effects

local function Request(type, block, values)
    local param = MaterialParam(hero)
    param.MatType, param.TotalTime, param.Continued = type, 0.8, true
    local filled = param[block]
    for name, value in pairs(values) do filled[name] = value end
    param[block] = filled
    hero.MaterialMan:SetMaterial(param)
end

local LOOKS = {
    {"fresnel", function() hero:FresnelEffect(BLUE, 3, false, false, WHITE, WHITE, 1, true) end},
    {"crystal", function() hero:RedCrystalShield(RED, 0.3, 0.3, 0.1, 0.1) end},
    {"born", function() hero:DissolveBorn(BLUE, WHITE, 0.8, true) end},
    {"gray", function() hero:ChangeToGray(true, false) end},
    {"dark", function() hero:ModelDark(true) end},
    {"fade", function() hero:Fade(800, true, true, true, false) end},
    {"thin", function() hero:NoMaterialFade(800, true, true) end},
    {"blink", function() hero:TransparentBlink(2, 0.3, 0.9) end},
    {"shield", function() hero:Shield(BLUE, 2, WHITE, 3) end},
    {"coat", function() hero:BlendTex(FACETS, 2, 0.9, 0.3, 0) end},
    {"invincible", function() hero:Invincible(1) end},
    {"transparent", function() hero:Transparent(Color(0.5, 1, 0.6, 0.6), true) end},
    {"dissolve", function()
        hero:ModelDissolve(MODEL_ELEMENT_TYPE.ELEMENT_FIRE, DISSOLVE_TYPE.RANDOM, 1000, false, false)
    end},
    {"freeze", function()
        hero:ModelDissolve(MODEL_ELEMENT_TYPE.ELEMENT_ICE, DISSOLVE_TYPE.TOP_2_BOTTOM, 1000, false, false)
    end},
    {"flash", function() hero:Highlight(0.5, HIT_ELEMENT_TYPE.FIRE) end},
    {"gas", function() hero:FresnelGasfield(1) end},
    {"scan", function() hero:Scan(0, 1) end},
    {"hologram", function() hero:SetHolographicEffect(true, WHITE, Color(0.1, 0.5, 1, 0.6), 0.3) end},
    {"own-hologram", function()
        Request(ZoMaterialType.PBSCartoonHolographic, "PbsCartoonHolographicParam",
                {showHolographic = true, noHolographicValue = 0.3})
    end},
    {"own-fade", function()
        Request(ZoMaterialType.PBSCartoonHolographicFade, "PbsCartoonHolographicFadeParam", {showFade = true})
    end},
}

for _, look in ipairs(LOOKS) do
    local name, start = look[1], look[2]
    start()
    local frames = 0
    Await("its textures", function()
        frames = frames + 1
        return frames > 2
    end)
    Pass(0.4)
    Tour.Picture("material-" .. name)
    hero:StopAllMaterialChanges()
    assert(body.SharedMaterial == own, name .. " has left its material on the hero")
end

ZoEngine.ZoEngineUtil.ReleaseActorEntity(hero)
Tour.End(0)
