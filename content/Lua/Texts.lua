-- The game's texts in the player's language: Texts.greeting

local PATH = "Assets&Resources&Config&Language&Language_ZH_CN&static_label.txt"
local DEFAULT, UTF8 = 0, 0 -- kinds of content, encodings

local Texts = {}

-- Again when the player has chosen another language.
function Texts.Load()
    local file = BrascUtil.GetTextString(ZoLanguage.GetPathByCurLanguage(PATH, DEFAULT), UTF8)
    for key, text in file:gmatch("([^=\r\n]+)=([^\r\n]*)") do
        Texts[key] = text
    end
end

Texts.Load()
return Texts
