-- Hides what is half there: Update.lua opens it at the start, Login.lua behind the login, Game.lua when a map changes.
return require("Dialog").Class()
