-- What the players say. A line goes to the game server, which sends it to everybody; the local one sends it back.

local Harmless = require "Harmless"
local Session = require "Session"
local Settings = require "Settings"

local CHAT = 60 -- the protocol
local KEPT_LINES = 50

local Chat = {
    lines = {}, -- {speaker = ..., text = ...}, the newest last
    onLine = nil,
}

function Chat.Say(text)
    if Harmless.Text(text) == "" then return end
    Session.Send(CHAT, function(line) line:marshal_string_double(Settings.account):marshal_string_double(text) end)
end

Session.handlers[CHAT] = function(payload)
    local speaker = Harmless.Name(payload:unmarshal_string_double())
    local text = Harmless.Text(payload:unmarshal_string_double())
    if speaker == "" or text == "" then return end
    table.insert(Chat.lines, {speaker = speaker, text = text})
    if #Chat.lines > KEPT_LINES then table.remove(Chat.lines, 1) end
    if Chat.onLine then Chat.onLine() end
end

return Chat
