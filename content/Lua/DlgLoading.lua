-- Hides what is half there: Update.lua opens it at the start and Game.lua when a map is changed.
return require("Dialog").Class()
