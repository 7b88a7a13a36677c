-- A second hero inside a dialog, whom a finger turns. The node at the path has a Dlg3DTextureViewSetting, a widget and
-- a collider; see DlgSettings.prefab. The view shows whatever the UI's texture camera sees, so camera and hero go to a
-- place of their own, far above the town.

local Actions = require "Actions"
local Bag = require "Bag"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MODEL = "Assets&Resources&Model&Hero&Hero.mod.bytes"
local PLAYERS = 13 -- the render layer
local STUDIO = vec3(0, 1000, 0)

local Portrait = {}
Portrait.__index = Portrait

function Portrait.New(dialog, path)
    local portrait = setmetatable({}, Portrait)
    portrait.view = ZoDialog.ZoDlg3DTextureView(dialog, path)
    portrait.area = ZoDialog.ZoDlgWidget(dialog, path)
    portrait.area:EnableDragRotate(true)
    ZoDialog.ZoUITools.Get3DTextureCamera().Transform.Position = STUDIO + vec3(0, 0.95, -10.5)

    local request = ZoEntityParam(MODEL)
    request.LoadType = ZoENTITY_LOAD_TYPE.NO_WAITING
    request.Layer = PLAYERS
    request.OnLoadResource = function(message)
        if message:IsEntityLoadSuccess() then portrait:Appear() end
    end
    portrait.actor = ZoEngineRoot.ActorEntityPool:LoadActorEntity(request)
    portrait.actor.Visible = false -- until it is animated
    portrait.actor.Parent = nil
    portrait.actor.Position = STUDIO
    return portrait
end

function Portrait:Appear()
    local actor = self.actor
    actor.Direction = vec3(0, 0, -1)
    actor:SetVisibleImmediately(true)
    Actions.Play(actor, "stand")
    Bag.Dress(actor)
    self.area:SetDragRotateTarget(actor.Transform)
    self.isThere = true
end

function Portrait:Leave()
    ZoEngineUtil.ReleaseActorEntity(self.actor)
    self.actor = nil
end

return Portrait
