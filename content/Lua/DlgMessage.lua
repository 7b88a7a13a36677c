-- A notice: Dialog.Open("DlgMessage"):Say("The gate is open.")

local DlgMessage = require("Dialog").Class()

function DlgMessage:OnCreate()
    self.text = self:Part(ZoDialog.ZoDlgLabel, "Window/Text")
end

function DlgMessage:Say(text)
    self.text.text = text
end

return DlgMessage
