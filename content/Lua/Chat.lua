-- What the players say. A line goes to the game server, which sends it to everybody with the speaker's name.

local Harmless = require "Harmless"
local Session = require "Session"

local CHAT = 60 -- the protocol
local KEPT_LINES, KEPT_CHARACTERS = 50, 3000 -- the text of more would be too high for a scroll view
local FRESH = 3 -- lines that stand on the screen

local Chat = {
    lines = {}, -- {speaker = ..., text = ...}, the newest last
    draft = "", -- what the player had begun to write when the dialog closed
    onChange = nil, -- hears whether old lines have gone, or else a new one has come
    fresh = {}, -- the newest, until DlgMenu has shown them long enough
}

local function HoldsTooMuch()
    local characters = 0
    for _, line in ipairs(Chat.lines) do
        characters = characters + select(2, (line.speaker .. line.text):gsub("[^\128-\191]", ""))
    end
    return #Chat.lines > KEPT_LINES or characters > KEPT_CHARACTERS
end

function Chat.Say(text)
    if Harmless.Text(text) == "" then return end
    Session.Send(CHAT, function(line) line:marshal_string_double(text) end)
end

-- What one player has heard and begun to write is not for the next.
function Chat.Forget()
    Chat.lines, Chat.fresh, Chat.draft = {}, {}, ""
end

-- For a rich label, which draws them as pictures.
function Chat.WithSmiles(text)
    return (text:gsub(":%)", "*#img=smile#*"))
end

Session.handlers[CHAT] = function(payload)
    local speaker = Harmless.Name(payload:unmarshal_string_double())
    local text = Harmless.Text(payload:unmarshal_string_double())
    if speaker == "" or text == "" then return end
    local line = {speaker = speaker, text = text}
    table.insert(Chat.lines, line)
    table.insert(Chat.fresh, line)
    if #Chat.fresh > FRESH then table.remove(Chat.fresh, 1) end
    if Chat.onChange then Chat.onChange(false) end
    if not HoldsTooMuch() then return end
    repeat table.remove(Chat.lines, 1) until not HoldsTooMuch()
    if Chat.onChange then Chat.onChange(true) end
end

return Chat
