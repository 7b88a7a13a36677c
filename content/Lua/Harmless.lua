-- What players write, made fit to be shown among other texts. It is used on what arrives, also from the server: another
-- player's client may have been changed.

local LONGEST_TEXT, LONGEST_NAME = 200, 20 -- characters; DlgChat.prefab lets players type as long a text
local CHARACTER = "[%z\1-\127\194-\244][\128-\191]*"

-- In square brackets. None of them makes a text look like a player's name, which is amber and underlined.
local MARKS = {
    ["b"] = "b", ["/b"] = "/b", ["i"] = "i", ["/i"] = "/i",
    ["7fd68a"] = "7fd68a", ["ff9a8a"] = "ff9a8a", ["8ab8ff"] = "8ab8ff", ["-"] = "f4ecd8", -- green, red, blue and back
}

-- All that shows nothing, or breaks the line.
local BLANKS = {
    "[%z\1-\32\127]", "\194[\128-\160\173]", "\225\133[\159\160]", "\225\154\128", "\225\160\142",
    "\226\128[\128-\143\168-\175]", "\226\129[\159-\175]", "\226\160\128", "\227\128\128", "\227\133\164",
    "\239\187\191", "\239\190\160",
}

local Harmless = {}

local function Begin(text, longest)
    local kept = {}
    for character in text:sub(1, 4 * longest):gmatch(CHARACTER) do
        if #kept < longest then table.insert(kept, character) end
    end
    text = table.concat(kept)
    for _, blank in ipairs(BLANKS) do text = text:gsub(blank, " ") end
    return (text:gsub(" +", " "):gsub("^ ", ""):gsub(" $", ""))
end

-- "*#" opens pictures, sizes and line breaks. Nothing is taken out, so that nothing can come together.
local function WithoutPictures(text)
    return (text:gsub("%*#", "* #"))
end

-- Empty when nothing of it would be seen.
function Harmless.Text(text)
    -- The harmless marks stand between control characters meanwhile, of which there are no others any more.
    text = Begin(text, LONGEST_TEXT):gsub("%[([%w/-]+)%]", function(mark)
        return MARKS[mark] and "\1" .. MARKS[mark] .. "\2"
    end)
    if not text:gsub("\1.-\2", ""):find("[^ ]") then return "" end
    -- Behind a bracket an end of underlining, which has not begun, keeps the rest from being a mark.
    return (WithoutPictures(text):gsub("%[", "[[/u]"):gsub("\1", "["):gsub("\2", "]"))
end

function Harmless.Name(text)
    return (WithoutPictures(Begin(text, LONGEST_NAME)):gsub("%[", "("):gsub("%]", ")")) -- it also stands inside a mark
end

return Harmless
