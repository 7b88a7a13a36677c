-- The chat as rich text: colours such as [ff0000]red[-], pictures such as *#img=smile#*, and the names as links.

local Chat = require "Chat"
local Texts = require "Texts"

local DlgChat = require("Dialog").Class()

local function AsRichText(line)
    local text = Chat.WithSmiles(line.text)
    -- What a player leaves bold would go on in the next lines.
    return ("[url=%s][f2a33c][u]%s[/u][/url][f4ecd8]: %s[/b][/i]"):format(line.speaker, line.speaker, text)
end

function DlgChat:OnCreate()
    self.text = self:Part(ZoDialog.ZoDlgScrollTextView, "Lines")
    self.view = self:Part(ZoDialog.ZoDlgScrollView, "Lines")
    self.content = self:Part(ZoDialog.ZoDlgStellet, "Lines/View")
    self.line = self:Part(ZoDialog.ZoDlgInput, "Line")
    self.send = self:Part(ZoDialog.ZoDlgButton, "Send")

    local function send()
        Chat.Say(self.line.value)
        self.newest = nil
        self:Write("")
    end
    self.send:SetOnClickCallback(send)
    self.line:SetOnSubmitCallback(send)
    self:Part(ZoDialog.ZoDlgLinkLabelClick, "Lines/Back"):SetOnClickCallback(function(speaker)
        if speaker then self:Write("@" .. speaker .. " " .. self.line.value) end
    end)

    Chat.onChange = function(haveOldGone)
        if self.dialog:IsShow() then self:ShowLines(haveOldGone) end -- hidden, it could not scroll
    end
end

function DlgChat:OnShow()
    self:ShowLines()
end

function DlgChat:OnPostInit()
    self:Write(Chat.draft)
end

-- The player can type on at once.
function DlgChat:Write(text)
    self.line.value = text
    self.line.isSelected = true
end

-- Whoever reads older lines stays where he is, and all others see the newest.
function DlgChat:ShowLines(haveOldGone)
    local place, newest = self.content.localPosition.y, self.newest
    local isReading = newest and place < newest - 1
    local lines = {"[9fb0d0]" .. Texts.chatWelcome .. "[-]"}
    for _, line in ipairs(Chat.lines) do
        table.insert(lines, AsRichText(line))
    end
    self.text.text = table.concat(lines, "\n") -- which leads back to the oldest
    local oldest = self.content.localPosition.y
    self.view:SetProgress(1)
    self.newest = self.content.localPosition.y
    if not isReading then return end
    if haveOldGone then place = place - (newest - self.newest) end -- all that is left has moved up by that
    self.view:SetProgress((place - oldest) / (self.newest - oldest))
end

function DlgChat:OnRelease()
    Chat.onChange = nil
    Chat.draft = self.line.value
end

return DlgChat
