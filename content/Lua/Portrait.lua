-- A second hero inside a dialog, whom a finger turns. The node at the path has a Dlg3DTextureViewSetting, a widget and
-- a collider; see DlgSettings.prefab. The view shows whatever the UI's texture camera sees, so camera and hero go to a
-- place of their own, far above the town. There is one such camera, so all open portraits share one hero, too.

local Actions = require "Actions"
local Bag = require "Bag"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Hero&Hero.mod.bytes"
local PLAYERS = 13 -- the render layer
local STUDIO = vec3(0, 1000, 0)

local Portrait = {open = {}} -- by themselves; with `actor` and `isThere` while there are any
Portrait.__index = Portrait

-- Without a target a finger would turn the frame itself, so this waits for the hero.
function Portrait:LetTurn()
    self.area:EnableDragRotate(true)
    self.area:SetDragRotateTarget(Portrait.actor.Transform)
end

-- Once it wears what the hero does, or after some seconds if a part of that never comes.
local function Appear(actor)
    Bag.Dress(actor)
    local latest = os.time() + 5
    Routine.Wait(function() return Portrait.actor ~= actor or Bag.IsDressed(actor) or os.time() > latest end)
    if Portrait.actor ~= actor then return end -- all are closed
    Bag.Dress(actor) -- the hero may have changed meanwhile
    actor:SetVisibleImmediately(true)
    Actions.Play(actor, "stand")
    for portrait in pairs(Portrait.open) do portrait:LetTurn() end
    Portrait.isThere = true
end

local function Load()
    local request = ZoEntityParam(MODEL)
    request.LoadType = ZoENTITY_LOAD_TYPE.NO_WAITING
    request.Layer = PLAYERS
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then Routine.Start(Appear, Portrait.actor) end
    end
    local actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    actor.Visible = false -- until it is dressed
    actor.Parent = nil
    actor.Position = STUDIO
    return actor
end

-- Also for a new screen: the camera hangs in the UI, and moves when that gets another scale.
function Portrait.PlaceCamera()
    ZoDialog.ZoUITools.Get3DTextureCamera().Transform.Position = STUDIO + vec3(0, 0.95, -10.5)
end

function Portrait.New(owner, path)
    local portrait = setmetatable({}, Portrait)
    portrait.view = ZoDialog.ZoDlg3DTextureView(owner.dialog, path)
    portrait.area = owner:Part(ZoDialog.ZoDlgWidget, path)
    Portrait.PlaceCamera()

    Portrait.open[portrait] = true
    Portrait.actor = Portrait.actor or Load()
    Portrait.actor.Direction = vec3(0, 0, -1)
    if Portrait.isThere then portrait:LetTurn() end
    return portrait
end

function Portrait:Leave()
    Portrait.open[self] = nil
    if next(Portrait.open) then return end
    ZoEngineUtil.ReleaseActorEntity(Portrait.actor)
    Portrait.actor, Portrait.isThere = nil, false
end

return Portrait
