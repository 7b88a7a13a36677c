-- The game proper. The client calls these functions, each with the table itself.

local Dialog = require "Dialog"
local Fight = require "Fight"
local Follow = require "Follow"
local Hero = require "Hero"
local Login = require "Login"
local Options = require "Options"
local Session = require "Session"
local Settings = require "Settings"
local Steering = require "Steering"
local Texts = require "Texts"
local Town = require "Town"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local TOWN = "Assets&Resources&Scene&MapRes&town&town"
local MUSIC = "Assets&Resources&Sound&Music&Town.ogg"

local Game = {}

-- What the game server sends goes to this table.
function Game:GetSession()
    return Session
end

-- Once, before the first login. False, and the client goes back to its update.
function Game:InitGame()
    return ZoDialog.UIManager.Instance:Init() -- the exclusion rules, and the labels of the language
end

-- Why the game loads now: 1 first login, 2 back to the roles, 3 back to the login, 5 into the world.
function Game:SetLoadType(loadType)
    self.loadType = loadType
end

-- `stateChanged` is false when the player logs out while nobody has logged in yet.
function Game:DoStartLogin(stateChanged)
    if stateChanged then Login:Start() end
end

function Game:DoStartGame(map, position)
    local function enter()
        self.hero = Hero.New(position)
        self.town = Town.New(self.hero)
        self.fight = Fight.New(self.hero)
        self.follow = Follow.New(function() return vec3(self.hero.move:GetCenter()) end)
        self.hero.steering = Steering.New(self.follow)
        ZoEngineRoot.SoundMan:PlayChannelBackGroundMusic(MUSIC, ZO_SOUND_CHANNEL_TYPE.BACKGROUND)
        Options.Apply()
        self:OpenScreen()
        print(Texts.greeting .. Settings.account)
    end
    self.enter = enter
    if self.isLoading then return end
    local scene = ZoEngineRoot.Scene
    if scene:IsTheSameScenePath(TOWN) then return enter() end -- the player only went back to the login
    self.isLoading = true
    scene.OnEnterSceneCallBack = scene.OnEnterSceneCallBack + function()
        self.isLoading = false
        if self.enter then self.enter() end -- the player may have logged out meanwhile, and in again
    end
    ZoEngineUtil.LoadScene(TOWN, 0, false, false)
end

-- The dialogs that are always there while the game is played.
function Game:OpenScreen()
    Dialog.Open("DlgMain")
    Dialog.Open("DlgMenu")
end

function Game:DoLogoutGame(logoutType)
    self:Release()
end

function Game:Release()
    self.enter = nil
    ZoDialog.UIManager.Instance:CloseAllDialogBut({})
    if self.follow then self.follow:Leave() end
    self.follow = nil
    if self.fight then self.fight:Leave() end
    self.fight = nil
    if self.town then self.town:Leave() end
    self.town = nil
    if self.hero then self.hero:Leave() end
    self.hero = nil
    YELK.GLinkClient.GetInstance():Disconnect()
end

return Game
