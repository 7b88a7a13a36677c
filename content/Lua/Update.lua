-- The scripts' share in the update, most of which is over before they start.

local Dialog = require "Dialog"
local News = require "News"
local ZoUpdate = Zo.Update.ZoUpdate
local ZoUpdateUtil = Zo.Update.ZoUpdateUtil

local Update = {}

-- The update's dialog stays until a script ends the updater.
function Update.End()
    if ZoUpdate.IsEndUpdate() then return end
    Dialog.Open("DlgLoading") -- with the same picture
    ZoUpdate.Get():EndUpdate()
    print(News.text)
    -- A small package fetches the rest while the player plays; what the game asks for meanwhile comes first.
    if ZoUpdateUtil.IsSmallPackage() then ZoUpdateUtil.StartUpdateInGameDownload() end
end

return Update
