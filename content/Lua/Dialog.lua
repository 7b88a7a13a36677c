-- The base of every dialog's script. The dialog "DlgBag" is the layout Interface/Dialog/Phone/DlgBag.prefab and the
-- script DlgBag.lua, which overrides the events that it wants:
--
--     local DlgBag = require("Dialog").Class()
--     function DlgBag:OnCreate() self.title = self:Part(ZoDialog.ZoDlgLabel, "Top/Title") end
--     return DlgBag
--
--     Dialog.Open("DlgBag")
--
-- A sub-dialog gets the script that is named like its node.

local Dialog = {}
Dialog.__index = Dialog

function Dialog.Class()
    local class = setmetatable({}, Dialog)
    class.__index = class
    return class
end

-- Gives the dialog's own table; nil when the dialog could not be made.
function Dialog.Open(name)
    local panel = ZoDialog.UIManager.Instance:OpenDialog(name, false, true, false)
    return panel and panel:GetLuaTable()
end

function Dialog.Find(name)
    local panel = ZoDialog.UIManager.Instance:GetDlgPanel(name)
    return panel and panel:GetLuaTable()
end

function Dialog.IsShown(name)
    local panel = ZoDialog.UIManager.Instance:GetDlgPanel(name)
    return panel ~= nil and panel:IsShow()
end

function Dialog.CloseByName(name)
    ZoDialog.UIManager.Instance:CloseDialog(name, false)
end

-- Those of the bands below Default are part of the screen, and stay.
function Dialog.CloseTop()
    local manager, top = ZoDialog.UIManager.Instance, nil
    for _, name in ipairs(manager:GetAllExistDialogNames(false)) do
        local panel = manager:GetDlgPanel(name)
        if panel and panel:IsShow() and panel.UIPanelDepth > (top and top.UIPanelDepth or 0) then top = panel end
    end
    if top then top:Close() end
end

-- For the main script: the table of a new dialog. `self.dialog` is the client's side of it.
function Dialog.New(scriptName, dialog, isPanel)
    local class = require(scriptName)
    assert(class ~= true, scriptName .. ".lua does not return its class")
    return setmetatable({ dialog = dialog, isPanel = isPanel }, class)
end

-- Every cell of a list gets a script table of its own. The client asks the list's table for the script.
function Dialog.SetCellScript(list, scriptName)
    list:SetLuaTable(setmetatable({ dialog = list, GetCellLuaFileName = function() return scriptName end }, Dialog))
end

function Dialog:Close()
    self.dialog:Close()
end

-- A part of the layout, by its path. One that is missing does nothing, and the log names it.
---@generic T
---@param class T
---@return T
function Dialog:Part(class, path)
    local part = class(self.dialog, path)
    if part.IsNull then ZoDialog.ZoUITools.LogException(self.dialog.name .. " has no " .. path .. " of this kind") end
    return part
end

-- The events, in the order of a dialog's life. One that comes back from the cache starts anew, with a new table, but
-- finds its layout as its script has left it, also texts, clones and tweens that loop, unless OnRelease undoes that.

function Dialog:OnCreate() end -- the layout is there: find its parts
function Dialog:OnInit() end -- before the first show
function Dialog:OnShow() end -- at the end of each frame in which it was shown
function Dialog:OnPostInit() end -- after the first OnShow
function Dialog:OnHide() end
function Dialog:OnRelease() end -- all wrappers made under it are released after this

function Dialog:OnIsShowChanged(isShow, byOwner) end -- not by its owner: by the rules of UIRejectConf.xml
function Dialog:OnIsShowInHierarchyChanged(isShow) end
function Dialog:OnTexturesLoaded() end
function Dialog:OnEachAnchorUpdated() end
function Dialog:OnScreenSizeChanged() end
function Dialog:ResetCameraLayer() end
function Dialog:OnClickOuterArea() return false end -- true keeps it open
function Dialog:IsShowOnCreateError() return true end -- log paths that the client itself looks for in vain

-- Those of views and their cells.
function Dialog:UpdateView() end
function Dialog:GetCellLuaFileName() end
function Dialog:OnClickCell() end -- Cell.lua has what most cells do in these two
function Dialog:OnSelected(isSelected) end
function Dialog:ResetCell() end
function Dialog:OnDefaultTweenFinish() end

-- The client calls each with "_CS_" in front, and logs an error for one that is missing.
for _, event in ipairs {
    "OnInit", "OnShow", "OnPostInit", "OnHide", "OnRelease", "OnIsShowChanged",
    "OnIsShowInHierarchyChanged", "OnTexturesLoaded", "OnEachAnchorUpdated", "OnScreenSizeChanged", "ResetCameraLayer",
    "OnClickOuterArea", "IsShowOnCreateError", "UpdateView", "GetCellLuaFileName", "OnClickCell", "OnSelected",
    "ResetCell", "OnDefaultTweenFinish",
} do
    Dialog["_CS_" .. event] = function(self, ...) return self[event](self, ...) end
end

-- The client leaves the layout's close button to the script of a dialog that has one.
function Dialog:_CS_OnCreate()
    if self.isPanel then self.dialog.CloseButton:SetOnClickCallback(function() self:Close() end) end
    self:OnCreate()
end

return Dialog
