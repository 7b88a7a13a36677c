-- How to play. It fills the screen, and has an effect between two of its widgets.

local DlgHelp = require("Dialog").Class()

function DlgHelp:OnCreate()
    -- From the folder Effect/UI/Prefabs. It ends with the dialog.
    self:Part(ZoDialog.ZoDlgStellet, "Banner/Sparks"):AddEffect("Sparks.prefab", function(effect)
        self.sparks = effect
    end)
end

return DlgHelp
