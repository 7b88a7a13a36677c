-- What is new in this version. patch/Lua/News.lua takes its place once the game has updated itself.

return {version = 1, text = "This is the game as it was shipped."}
