-- The buttons in the corner of the main screen, which open the other dialogs, and at its side what has just been said.

local Chat = require "Chat"
local Dialog = require "Dialog"

local LINES, LONGEST = 3, 220 -- lines that are shown, and bytes of them when they are long
local SECONDS = 12 -- for which they can be read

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

    self.heard = self:Part(ZoDialog.ZoDlgRichLabel, "Side/Heard")
    self:Forget()
    Chat.onHear = function(speaker, text) self:Hear(speaker, text) end
    self.step = function(seconds) self:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + self.step
end

function DlgMenu:Hear(speaker, text)
    local lines = self.lines
    table.insert(lines, ("[ffc870]%s[f4ecd8]: %s[/b][/i]"):format(speaker, text))
    while #lines > LINES or #lines > 1 and #table.concat(lines) > LONGEST do table.remove(lines, 1) end
    self.heard:Show(true)
    self.heard:SetText(Chat.WithSmiles(table.concat(lines, "\n")))
    self.rest = SECONDS
end

function DlgMenu:Forget()
    self.lines, self.rest = {}, 0
    self.heard:Show(false) -- a rich label keeps its last text when it gets an empty one
end

function DlgMenu:Step(seconds)
    if self.rest == 0 or not self.dialog:IsShow() then return end -- another dialog may hide it
    self.rest = self.rest - seconds
    if self.rest <= 0 then self:Forget() end
end

function DlgMenu:OnRelease()
    Chat.onHear = nil
    Looper.everyFrame = Looper.everyFrame - self.step
end

return DlgMenu
