-- The buttons in the corner of the main screen, which open the other dialogs, and at its side what has just been said.

local Chat = require "Chat"
local Dialog = require "Dialog"

local LONGEST = 330 -- bytes of several lines; of more, only the newest show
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
    self.heard:Show(false)
    self.step = function(seconds) self:Step(seconds) end
    Looper.everyFrame = Looper.everyFrame + self.step
end

local function AsRichText(line)
    return ("[ffc870]%s[f4ecd8]: %s[/b][/i]"):format(line.speaker, Chat.WithSmiles(line.text))
end

function DlgMenu:ShowFresh()
    local text
    for i = #Chat.fresh, 1, -1 do
        local line = AsRichText(Chat.fresh[i])
        if text and #text + #line > LONGEST then break end
        text = text and line .. "\n" .. text or line
    end
    self.heard:Show(text ~= nil)
    if text then self.heard:SetText(text) end
    self.newest, self.rest = Chat.fresh[#Chat.fresh], SECONDS
end

function DlgMenu:Step(seconds)
    if not self.dialog:IsShow() then return end -- another dialog may hide it
    if Chat.fresh[#Chat.fresh] ~= self.newest then self:ShowFresh() end
    if not self.newest then return end
    self.rest = self.rest - seconds
    if self.rest <= 0 then Chat.fresh = {} end
end

function DlgMenu:OnRelease()
    Looper.everyFrame = Looper.everyFrame - self.step
end

return DlgMenu
