-- The sample's dialogs side by side, in another language, and with a script that is broken. The game ends while they
-- are open.

local Dialog = require "Dialog"
local Game = require "Game"

repeat Routine.Wait() until Game.hero
local ui = ZoDialog.UIManager.Instance

local bag, settings = Dialog.Open("DlgBag"), Dialog.Open("DlgSettings")
assert(bag.portrait.actor == settings.portrait.actor, "two heroes stand inside each other")
settings.dialog:CloseImmediately()
assert(bag.portrait.actor, "the hero has left with the dialog on top")
bag.dialog:CloseImmediately()

local function Title()
    local notice = Dialog.Open("DlgMessage")
    local text = ZoDialog.ZoDlgLabel(notice.dialog, "Window/Title").text
    notice.dialog:CloseImmediately()
    return text
end
assert(Title() == "Notice", Title())
ZoLanguage.SetCurLanguage("ZH_CN")
ui:Init()
assert(Title() == "Notice", "one from the cache is not translated again")
ui:ReleaseAllCachePanel()
assert(Title() == "提示", Title())

package.preload.DlgHelp = function() error("a broken script") end
assert(Dialog.Open("DlgHelp") == nil and ui:GetDlgPanel("DlgHelp"):IsShow(), "it goes on without a table")
Dialog.Open("DlgMessage")
Routine.Wait()

Tour.End(2) -- after the broken script's exception the program would not end with 0
