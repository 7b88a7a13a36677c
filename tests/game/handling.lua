-- What a script may do to an actor of the pool. pooled_test.cpp plays it at random.

local Actions = require "Actions"
local Wardrobe = require "Wardrobe"

local id = BONE_DEFINE_ID
local MODEL = "Assets&Resources&Model&"
local WHITE, RED = Color(1, 1, 1, 1), Color(1, 0.1, 0.1, 1)
local EVERY_SKIN = {MODEL .. "Hero&Armour.prefab", MODEL .. "Hero&Body.prefab", MODEL .. "Hero&Hair.prefab",
                    MODEL .. "Monster&Skin.prefab", MODEL .. "Lost.prefab"}
local SHEEP = MODEL .. "Sheep&Sheep.mod.bytes"
local EVERY_WEAPON = {MODEL .. "Sword.prefab", MODEL .. "Staff.prefab", SHEEP}
local EVERY_HANGER = {id.RightHandHanger, id.LeftHandHanger, id.RideHanger}
local EVERY_POINT = {id.HHRightHandWeapon, id.HHLeftHandWeapon, id.HHHead}
local EVERY_ACTION = {"stand", "run", "strike", "lightning", "hit", "die", "appear"}

local function Any(list) return list[math.random(#list)] end
local function Perhaps() return math.random(2) == 1 end

local looks = {
    fresnel = function(actor) actor:FresnelEffect(RED, 3, false, Perhaps(), WHITE, WHITE, 1, Perhaps()) end,
    crystal = function(actor) actor:RedCrystalShield(RED, 0.3, 0.3, 0.1, 0.1) end,
    born = function(actor) actor:DissolveBorn(RED, WHITE, 0.8, Perhaps()) end,
    gray = function(actor) actor:ChangeToGray(Perhaps(), false) end,
    dark = function(actor) actor:ModelDark(Perhaps()) end,
    fade = function(actor) actor:Fade(300, Perhaps(), Perhaps(), Perhaps(), Perhaps()) end,
    thin = function(actor) actor:NoMaterialFade(300, Perhaps(), Perhaps()) end,
    blink = function(actor) actor:TransparentBlink(2, 0.3, 0.9) end,
    shield = function(actor) actor:Shield(RED, 2, WHITE, 3) end,
    coat = function(actor)
        actor:BlendTex("Assets&Resources&Effect&ShareRes&Texture&CommonTexture5&BlendTest.png", 2, 0.9, 0.3, 0)
    end,
    invincible = function(actor) actor:Invincible(0.5) end,
    transparent = function(actor) actor:Transparent(Color(0.5, 1, 0.6, 0.6), true) end,
    dissolve = function(actor)
        actor:ModelDissolve(MODEL_ELEMENT_TYPE.ELEMENT_FIRE, DISSOLVE_TYPE.RANDOM, 300, Perhaps(), Perhaps())
    end,
    flash = function(actor) actor:Highlight(0.5, HIT_ELEMENT_TYPE.FIRE) end,
    gas = function(actor) actor:FresnelGasfield(0.5) end,
    scan = function(actor) actor:Scan(0, 0.5) end,
    hologram = function(actor) actor:SetHolographicEffect(Perhaps(), WHITE, RED, 0.3) end,
    own = function(actor) actor:StopAllMaterialChanges() end,
    selfShadow = function(actor) actor:SelfShadow(Perhaps()) end,
    chill = function(actor) actor:Chill() end,
    immune = function(actor) actor:Immune() end,
    reflect = function(actor) actor:ReflectDamage() end,
    rim = function(actor) actor:ModelRim() end,
    rank = function(actor) actor:MonsterRankChange(Perhaps(), Perhaps()) end,
    stop = function(actor)
        local kind = Any {"Chill", "Immune", "ReflectDamage", "ModelRim", "FresnelEffect", "RedCrystalShield",
                          "DissolveBorn", "ModelDissolve", "TransparentBlink", "Shield", "BlendTex", "Transparent",
                          "FresnelGasfield", "Scan"}
        actor["Stop" .. kind](actor)
    end,
}

local outfit = {
    skin = function(actor) actor:SetModelSkin(Any(EVERY_SKIN), math.random(0, 3)) end,
    bare = function(actor) actor:RemoveSkin(math.random(0, 3)) end,
    dye = function(actor) Wardrobe.Dye(actor, RED, WHITE) end,
    weapon = function(actor) actor:EquipAttacher(Any(EVERY_HANGER), Any(EVERY_WEAPON), Any(EVERY_POINT), id.CCWeapon) end,
    rider = function(actor, other) actor:AddEntityAttacher(Any(EVERY_HANGER), other, Any(EVERY_POINT), id.CENTROID) end,
    mount = function(actor, other) other:AddEntityAttacher(Any(EVERY_HANGER), actor, Any(EVERY_POINT), id.CENTROID) end,
    point = function(actor) actor:ChangeAttacherHangPoint(Any(EVERY_HANGER), Any(EVERY_POINT), id.CCWeapon) end,
    dismount = function(actor) actor:DettachEntityHanger(Any(EVERY_HANGER)) end,
    swing = function(actor)
        if actor.PathName ~= SHEEP then actor:AddSwingBone() end -- no action would straighten its tail again
    end,
    element = function(actor)
        actor:SetElementEffectInfo(Any {ZoMODEL_TYPE.ATTACH, ZoMODEL_TYPE.ENTITY}, Any(EVERY_HANGER), false, "", "", "",
                                   "", 0.5, 1, RED, 1, 1, 1, RED, RED)
    end,
    another = function(actor) actor:LoadModel(Any {MODEL .. "Monster&Monster.mod.bytes", SHEEP, actor.PathName}) end,
    set = function(actor) actor:SetSkinSet(math.random(0, 3)) end,
    disarm = function(actor, other)
        local hanger = Any(EVERY_HANGER)
        if actor:GetModelAttacherEntity(hanger) ~= other then actor:RemoveAttacher(hanger) end
    end,
    default = function(actor) if Perhaps() then actor:SetDefaultAttacher() else actor:RemoveDefaultAttacher() end end,
    still = function(actor) actor:RemoveSwingBone() end,
    weaponsOwn = function(actor, other)
        local weapon = actor:GetModelAttacherEntity(Any(EVERY_HANGER))
        if not weapon or weapon == other then return end
        weapon:Shield(RED, 2, WHITE, 3)
        weapon.HasOutline, weapon.HasShadow = true, true
    end,
}

local body = {
    outline = function(actor) actor.HasOutline = Perhaps() end,
    blockOutline = function(actor) actor.HasBlockOutline = Perhaps() end,
    shadow = function(actor) actor.HasShadow = Perhaps() end,
    light = function(actor) actor:EnableCustomLightDir(vec3(1, 0, 0)) end,
    offscreen = function(actor) actor:SetUpdateWhenOffscreen(true) end,
    intensity = function(actor) actor.HighLightIntensity = 3 end,
    visible = function(actor) actor.Visible = Perhaps() end,
    seen = function(actor) actor:SetVisibleImmediately(Perhaps()) end,
    scale = function(actor) actor.Scale = vec3(2, 1, 2) end,
    layer = function(actor) actor.Layer = 5 end,
    place = function(actor) actor.Position, actor.Direction = vec3(-3, 2, 1), vec3(1, 0, 1) end,
    look = function(actor) actor:OpenEyeMovementControl(true, Perhaps()) end,
    fall = function(actor)
        actor:SetMess(60)
        actor:SetDrag(5)
        actor:ShowRagDollEffect(vec3(0, 100, 0), vec3(1, 0, 0))
    end,
    act = function(actor) Actions.Play(actor, Any(EVERY_ACTION), {restart = true}) end,
    halt = function(actor) actor:StopAllChannelAction(Perhaps()) end,
    pause = function(actor) actor:Pause(Perhaps()) end,
    culling = function(actor) actor:SetModelAnimatorCullingMode(2) end,
    slow = function(actor) actor:ResetActionAnimSpeed(ZoEngine.ZoEngineUtil.GetStringHashCode("stand"), 0.1) end,
    head = function(actor) actor.UpdateHeadName = false end,
    cast = function(actor) actor:DoCastShadow(Perhaps()) end,
    noLight = function(actor) actor:DisableCustomLightDir() end,
    eyes = function(actor)
        actor:EnableEyeMovementsComponent(Perhaps())
        actor:SetEyeMoventsWeight(0.7, Perhaps(), 0.2)
    end,
    eyeCamera = function(actor) actor:OpenEyeMovementsCamControl(Perhaps()) end,
    eyeCentre = function(actor, other) actor:SetEyeMovementsCenter(other.Transform) end,
    clip = function(actor) actor:PlayAnimation(Any {"stand", "run", "walk", "strike"}) end,
    onLoad = function(actor) actor:PlayAnimationOnLoad() end,
    stopAct = function(actor) actor:StopActionByName(Any(EVERY_ACTION)) end,
    stopLayer = function(actor) actor:StopChannelAction(ZoACTIONLAYER.STANDBY_LAYER) end,
    living = function(actor) actor:StopChannelExceptDeath() end,
    next = function(actor) Actions.Play(actor, Any(EVERY_ACTION), {queue = true, speed = 0.5}) end,
    flatShadow = function(actor) if Perhaps() then actor:CreateSelfShadow() else actor:DeleteSelfShadow() end end,
    localPlace = function(actor)
        actor.LocalPosition = vec3(1, 2, 3)
        actor.LocalRotation = quat(0, 1, 0, 0)
    end,
    under = function(actor, other) actor.Parent = other.Transform end,
    attack = function(actor, other)
        ZoEngine.ZoEngineUtil.PlayAttackActionByName(actor, Any {"Strike", "Fireball", "Lightning"}, vec3(3, 50, 3),
                                                     other.GUID, 0, "", true, 10)
    end,
    trim = function() ZoEngine.ZoEngineUtil.CleanUpUnusedEntity() end,
    shake = function(actor)
        local shake = ZoShakeParam()
        shake.MaxTime, shake.PeriodTime, shake.Amplitude = 1000, 200, 0.2
        actor:ShakeEntity(shake)
    end,
    effect = function(actor)
        ZoEngine.ZoEngineUtil.AddEntityEffect(actor, "Assets&Resources&Effect&Fireball.prefab", 0, nil, true, false,
                                              EffectLV.NORMAL, ZoMODEL_TYPE.NONE, vec3(0, 0, 0), vec3(1, 1, 1),
                                              "HH_LeftHandWeapon", "", false)
    end,
}

-- False for an actor without actions.
function Stand(actor) return Actions.Play(actor, "stand") end

-- Gives the name of what it has done.
function Handle(actor, other)
    local kinds = Any {looks, outfit, body}
    local names = {}
    for name in pairs(kinds) do names[#names + 1] = name end
    table.sort(names)
    local name = Any(names)
    kinds[name](actor, other)
    return name
end
