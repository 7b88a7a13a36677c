-- Sliders and check boxes for the options, and buttons for the movie and the logout.

local Dialog = require "Dialog"
local Game = require "Game"
local Login = require "Login"
local Options = require "Options"
local Portrait = require "Portrait"
local Texts = require "Texts"
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MOVIE = "Assets&Resources&Video&Intro.mp4"

local DlgSettings = Dialog.Class()

-- A dialog gets its fixed texts when it is made, so all are made anew.
local function SwitchLanguage(isChinese)
    ZoLanguage.SetCurLanguage(isChinese and ZoLanguage.LAN_ZH_CN or ZoLanguage.LAN_EN)
    Texts.Load()
    local manager = ZoDialog.UIManager.Instance
    manager:Init()
    manager:CloseAllDialogBut({})
    manager:ReleaseAllCachePanel()
    Game:OpenScreen()
    Dialog.Open("DlgSettings")
end

-- Dialogs would be drawn over the movie.
local function PlayMovie()
    local function goOn()
        if Game.hero then Game:OpenScreen() end
    end
    ZoDialog.UIManager.Instance:CloseAllDialogBut({})
    if not ZoEngineUtil.PlayMovie(MOVIE, goOn, false, true) then goOn() end
end

function DlgSettings:Slider(path, option)
    local slider = self:Part(ZoDialog.ZoDlgSlider, path)
    slider.value = Options[option]
    slider:AddOnChangeEventDelegate(function() Options.Set(option, slider.value) end)
    return slider
end

function DlgSettings:CheckBox(path, isChecked, onCheck)
    local box = self:Part(ZoDialog.ZoDlgCheckBox, path)
    box:SetChecked(isChecked)
    box:SetOnCheckCallback(onCheck)
    return box
end

function DlgSettings:OnCreate()
    self.music = self:Slider("Music", "music")
    self.sounds = self:Slider("Sounds", "sounds")
    self.shadows = self:CheckBox("Shadows", Options.shadows, function(isOn) Options.Set("shadows", isOn) end)
    self.bloom = self:CheckBox("Bloom", Options.bloom, function(isOn) Options.Set("bloom", isOn) end)
    self.chinese = self:CheckBox("Chinese", ZoLanguage.GetCurLanguage() == ZoLanguage.LAN_ZH_CN, SwitchLanguage)

    self.movie = self:Part(ZoDialog.ZoDlgButton, "Movie")
    self.movie:SetOnClickCallback(PlayMovie)
    self.logout = self:Part(ZoDialog.ZoDlgButton, "Logout")
    self.logout:SetOnClickCallback(function() Login:LogOut() end)

    self.portrait = Portrait.New(self, "Portrait")
end

function DlgSettings:OnRelease()
    self.portrait:Leave()
    Preferences.Save()
end

return DlgSettings
