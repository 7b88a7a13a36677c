-- The script of a list's cell, and the base of other ones. A cell that has a script neither selects itself nor changes
-- its look: it does both here. `self.dialog` is the client's side of the cell.

local Cell = require("Dialog").Class()

function Cell:OnClickCell()
    self.dialog.ParentView:SelectCell(self.dialog.Index, true, true)
end

function Cell:OnSelected(isSelected)
    self.dialog:ApplySelectChange(isSelected)
end

return Cell
