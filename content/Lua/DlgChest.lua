-- The levels of the mini-game, with the stars that the player has won in each. A level opens once the one before is won.

local Dialog = require "Dialog"
local Game = require "Game"
local MiniGame = require "MiniGame"

local DlgChest = Dialog.Class()

function DlgChest:Play(level)
    ZoDialog.UIManager.Instance:CloseAllDialogBut({})
    MiniGame.Play(level, function()
        if not Game.hero then return end
        Game:OpenScreen()
        Dialog.Open("DlgChest")
    end)
end

function DlgChest:OnCreate()
    self.list = self:Part(ZoDialog.ZoDlgRecycleScrollView, "Window/List")
    Dialog.SetCellScript(self.list, "LevelCell")
    self.list:InitView(MiniGame.levels, function(cell)
        local level = cell.Index + 1
        cell:GetLuaTable():Fill(level, function()
            if MiniGame.MayPlay(level) then self:Play(level) end
        end)
    end)
    self.list:UpdateView(0)
end

return DlgChest
