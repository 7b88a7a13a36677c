-- The name and the life of whom the player has chosen.

local Being = require "Being"
local Game = require "Game"
local Texts = require "Texts"

local DlgTarget = require("Dialog").Class()

function DlgTarget:OnCreate()
    self.window = self:Part(ZoDialog.ZoDlgWidget, "Top/Window")
    self.name = self:Part(ZoDialog.ZoDlgLabel, "Top/Window/Name")
    self.life = self:Part(ZoDialog.ZoDlgSprite, "Top/Window/Life")
    self.step = function() self:Step() end
    Looper.everyFrame = Looper.everyFrame + self.step
end

function DlgTarget:OnRelease()
    Looper.everyFrame = Looper.everyFrame - self.step
end

function DlgTarget:Step()
    local being = Game.choice and Game.choice.being
    if being ~= self.being then
        self.being, self.shownLife = being, nil
        self.window:Show(being ~= nil)
        if being then
            self.name.text = being.name or Texts.monster
            self.life.color = being.lifeColor
        end
    end
    if being and being.life ~= self.shownLife then
        self.shownLife = being.life
        self.life.fillAmount = being.life / Being.FULL
    end
end

return DlgTarget
