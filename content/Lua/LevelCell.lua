-- A level in the list of DlgChest.

local MiniGame = require "MiniGame"

local WON, OPEN = Color(0.95, 0.64, 0.24, 1), Color(0.07, 0.1, 0.17, 1)

local LevelCell = setmetatable({}, require "Cell")
LevelCell.__index = LevelCell

function LevelCell:OnCreate()
    self.number = self:Part(ZoDialog.ZoDlgLabel, "Number")
    self.lock = self:Part(ZoDialog.ZoDlgSprite, "Lock")
    self.stars = {}
    for i = 1, 3 do self.stars[i] = self:Part(ZoDialog.ZoDlgSprite, "Star" .. i) end
end

-- A touch plays the level, and nothing stays selected.
function LevelCell:OnClickCell()
    self.onChoose()
end

function LevelCell:Fill(level, onChoose)
    self.onChoose = onChoose
    local mayPlay, won = MiniGame.MayPlay(level), MiniGame.Stars(level) or 0
    self.number.text = mayPlay and level or ""
    if mayPlay then self.lock:Hide() else self.lock:Show() end
    for i, star in ipairs(self.stars) do star.color = i <= won and WON or OPEN end
end

return LevelCell
