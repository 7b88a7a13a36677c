-- A cell of the bag's list. The list recycles: a cell that is scrolled out comes back with a new table for another item.

local Bag = require "Bag"
local Texts = require "Texts"

local BagCell = setmetatable({}, require "Cell")
BagCell.__index = BagCell

function BagCell:OnCreate()
    self.name = ZoDialog.ZoDlgLabel(self.dialog, "Name")
    self.level = ZoDialog.ZoDlgLabel(self.dialog, "Level")
    self.picture = ZoDialog.ZoDlgSprite(self.dialog, "Icon/Picture")
    self.handle = ZoDialog.ZoDlgDragDropItemToMouse(self.dialog, "Icon")
    -- The icon has a collider of its own, so that dragging it does not scroll; its clicks are not the cell's.
    self.icon = ZoDialog.ZoDlgButton(self.dialog, "Icon")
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
