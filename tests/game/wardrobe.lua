-- Lines up the sample's figures in all they can wear, and leaves their picture in data/Tour/wardrobe.png:
--
--     ./play --headless --script tests/game/wardrobe.lua

local Actions = require "Actions"
local Game = require "Game"
local Wardrobe = require "Wardrobe"
local Await = dofile("tests/game/steps.lua").Await

local CRIMSON, GOLD, GREEN = Color(0.7, 0.1, 0.15, 1), Color(0.95, 0.64, 0.24, 1), Color(0.15, 0.5, 0.25, 1)
local FIGURES = {
    {model = "Monster"},
    {model = "Hero"},
    {model = "Hero", dye = CRIMSON, trim = GOLD, weapon = "staff"},
    {model = "Hero", coat = "armour", weapon = "sword"},
    {model = "Hero", coat = "armour", dye = GREEN},
    {model = "Sheep"},
}
local SPACING = 1.4

local function OnTheGround(position)
    local fall = HostMoveCD()
    fall.Extents = vec3(0.1, 0.1, 0.1)
    fall.Center = position + vec3(0, 3, 0)
    fall.TimeSec = 0.05
    for _ = 1, 60 do ZoCollision.HostGroundMove(fall) end
    return vec3(fall:GetCenter()) - vec3(0, 0.1, 0)
end

local function Show(figure, position)
    local request = ZoEntityParam(("Assets&Resources&Model&%s&%s.mod.bytes"):format(figure.model, figure.model))
    request.AsyncType = LOAD_ASYNC.SYNC -- and so is all that it is given later
    request.Position = OnTheGround(position)
    local actor = ZoEngine.ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    assert(actor:IsLoaded(), figure.model)
    actor.Direction = vec3(-0.3, 0, -1)
    actor.HasShadow = true
    Actions.Play(actor, "stand")

    if figure.coat then
        Wardrobe.Wear(actor, figure.coat)
        assert(actor:GetCurModelSkin(SkinModelType.Body) == Wardrobe.coats[figure.coat])
    end
    if figure.dye then
        Wardrobe.Dye(actor, figure.dye, figure.trim)
        local material = ZoEngine.ZoEngineUtil.GetSkinInstanceMaterials(actor, SkinModelType.Body)[1]
        assert(math.abs(material:GetColor("_tintColor1").g - figure.dye.g) < 0.001)
    end
    Wardrobe.Hold(actor, figure.weapon)
    assert((actor:GetModelAttacher(BONE_DEFINE_ID.RightHandHanger) ~= nil) == (figure.weapon ~= nil))
end

Await("the game", function() return require("Dialog").IsShown("DlgMain") end)
local middle = Game.hero.actor.Position
Game.hero.actor.Visible = false
for place, figure in ipairs(FIGURES) do
    Show(figure, middle + vec3((place - (#FIGURES + 1) / 2) * SPACING, 0, 0))
end

local camera = Node("Portrait")
camera:AddComponent(Camera).fieldOfView = 35
camera.Transform.Position = middle + vec3(0, 2.2, -8.5)
camera.Transform:LookAt(middle + vec3(0, 0.9, 0))
for _ = 1, 5 do Routine.Wait() end
Tour.Picture("wardrobe")
Tour.End(0)
