-- A cell of the bag's list. The list recycles: a cell that is scrolled out comes back with a new table for another item.

local Bag = require "Bag"
local Texts = require "Texts"

local BagCell = setmetatable({}, require "Cell")
BagCell.__index = BagCell

function BagCell:OnCreate()
    self.name = self:Part(ZoDialog.ZoDlgLabel, "Name")
    self.level = self:Part(ZoDialog.ZoDlgLabel, "Level")
    self.picture = self:Part(ZoDialog.ZoDlgSprite, "Icon/Picture")
    self.handle = self:Part(ZoDialog.ZoDlgDragDropItemToMouse, "Icon")
    -- The icon has a collider of its own, so that dragging it does not scroll; its clicks are not the cell's.
    self.icon = self:Part(ZoDialog.ZoDlgButton, "Icon")
    self.icon:SetOnClickCallback(function() self:OnClickCell() end)
end

function BagCell:Fill(item, onTake)
    self.item = item
    self.name.text = Bag.NameOf(item)
    self.level.text = Texts.bagLevel:format(item.level)
    Bag.Picture(item, self.picture)
    self.handle:SetDragStartCallback(function()
        self:OnClickCell()
        onTake(item)
    end)
end

return BagCell
