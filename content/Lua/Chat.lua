-- What the players say. A line goes to the game server, which sends it to everybody; the local one sends it back.

local Session = require "Session"
local Settings = require "Settings"

local CHAT = 60 -- the protocol
local KEPT_LINES = 12

local Chat = {
    lines = {}, -- {speaker = ..., text = ...}, the newest last
    onLine = nil,
}

function Chat.Say(text)
    Session.Send(CHAT, function(line) line:marshal_string_double(Settings.account):marshal_string_double(text) end)
end

Session.handlers[CHAT] = function(payload)
    local speaker = payload:unmarshal_string_double()
    table.insert(Chat.lines, {speaker = speaker, text = payload:unmarshal_string_double()})
    if #Chat.lines > KEPT_LINES then table.remove(Chat.lines, 1) end
    if Chat.onLine then Chat.onLine() end
end

return Chat
