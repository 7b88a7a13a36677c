-- The caption of a cut-scene and the button that skips it. CutScene.lua opens and closes it.

local CutScene = require "CutScene"

local DlgCutScene = require("Dialog").Class()

function DlgCutScene:OnCreate()
    self.band = self:Part(ZoDialog.ZoDlgWidget, "Foot/Caption")
    self.caption = self:Part(ZoDialog.ZoDlgLabel, "Foot/Caption/Text")
    self.skip = self:Part(ZoDialog.ZoDlgButton, "Corner/Skip")
    self.skip:SetOnClickCallback(CutScene.Stop)
    self.skip:Hide() -- until the cut-scene allows it
end

-- Empty for a cut-scene without words.
function DlgCutScene:Say(text)
    if text and text ~= "" then self.caption.text = text else self.band:Hide() end
end

return DlgCutScene
