-- Sliders and check boxes for the options, and buttons for the movie and the logout.

local CutScene = require "CutScene"
local Dialog = require "Dialog"
local Game = require "Game"
local Login = require "Login"
local Movie = require "Movie"
local Options = require "Options"
local Portrait = require "Portrait"
local Texts = require "Texts"

local MOVIE = "Assets&Resources&Video&Intro.mp4"
local CLICK = 0.2 -- seconds that a button's click is heard

local DlgSettings = Dialog.Class()

-- A dialog gets its fixed texts when it is made, so all are made anew.
local function SwitchLanguage(isChinese)
    ZoLanguage.SetCurLanguage(isChinese and ZoLanguage.LAN_ZH_CN or ZoLanguage.LAN_EN)
    Texts.Load()
    CutScene.Init() -- reads the captions
    local manager = ZoDialog.UIManager.Instance
    manager:Init()
    manager:CloseAllDialogBut({})
    manager:ReleaseAllCachePanel()
    Game:OpenScreen()
    Dialog.Open("DlgSettings")
end

local function PlayMovie()
    Routine.Start(function()
        Routine.Wait(CLICK) -- the movie mutes the game
        if not Dialog.IsShown("DlgSettings") then return end -- closed meanwhile, or a second click
        ZoDialog.UIManager.Instance:CloseAllDialogBut({}) -- dialogs would be drawn over it
        Movie.Play(MOVIE, function()
            if Game.hero then Game:OpenScreen() end
        end)
    end)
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
    self.edges = self:CheckBox("Edges", Options.edges, function(isOn) Options.Set("edges", isOn) end)
    self.bloom = self:CheckBox("Bloom", Options.bloom, function(isOn) Options.Set("bloom", isOn) end)
    self.chinese = self:CheckBox("Chinese", ZoLanguage.GetCurLanguage() == ZoLanguage.LAN_ZH_CN, SwitchLanguage)

    self.movie = self:Part(ZoDialog.ZoDlgButton, "Movie")
    self.movie:SetOnClickCallback(PlayMovie)
    self.logout = self:Part(ZoDialog.ZoDlgButton, "Logout")
    self.logout:SetOnClickCallback(function() Login:LogOut() end)

    self.portrait = Portrait.New(self, "Portrait")
end

DlgSettings.OnScreenSizeChanged = Portrait.PlaceCamera

function DlgSettings:OnRelease()
    self.portrait:Leave()
    Preferences.Save()
end

return DlgSettings
