-- The buttons in the corner of the main screen, which open the other dialogs.

local Dialog = require "Dialog"

local DlgMenu = Dialog.Class()

function DlgMenu:OnCreate()
    local function Opener(name)
        local button = self:Part(ZoDialog.ZoDlgButton, "Corner/" .. name)
        button:SetOnClickCallback(function() Dialog.Open("Dlg" .. name) end)
        return button
    end
    self.bag = Opener("Bag")
    self.chat = Opener("Chat")
    self.settings = Opener("Settings")
end

return DlgMenu
