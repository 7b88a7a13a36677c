-- The game proper. The client calls these functions, each with the table itself.

local Choice = require "Choice"
local Crowd = require "Crowd"
local Dialog = require "Dialog"
local Fight = require "Fight"
local Follow = require "Follow"
local Hero = require "Hero"
local Login = require "Login"
local MiniGame = require "MiniGame"
local Movie = require "Movie"
local Online = require "Online"
local Options = require "Options"
local Regions = require "Regions"
local Session = require "Session"
local Settings = require "Settings"
local Steering = require "Steering"
local Texts = require "Texts"
local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local MAPS = {require "Town", require "Valley"} -- by the numbers that the game server and portals name
local SCREEN = {"DlgNames", "DlgTarget", "DlgMain", "DlgMenu"} -- what is always there while the game is played
local LONGEST_LOAD = 60 -- seconds; a small package without a map should ask for its bundle first (ZoUpdateUtil)

local Game = {}

-- What the game server sends goes to this table.
function Game:GetSession()
    return Session
end

-- Once, before the first login. False, and the client goes back to its update.
function Game:InitGame()
    Options.Apply() -- the login's buttons click, too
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
    print(Texts.greeting .. Settings.account)
    self:Travel(map, position)
end

-- To one of a map's places, as a portal of the records names them.
function Game:Teleport(map, place)
    Routine.Start(function()
        Routine.Wait() -- the map's own step is on its way and needs what goes now
        if not self.hero then return end
        Dialog.Open("DlgLoading") -- first, so that nobody sees the weather go that he leaves
        self:Clear()
        local position, yaw = unpack(MAPS[map].places[place])
        self:Travel(map, Online.SpotAt(position), yaw)
    end)
end

function Regions.onTeleport(map, place) Game:Teleport(map, place) end

-- Whoever writes, plays at the chest or watches the movie is left in peace until he sees the game again.
function Hero.onFall()
    local hero = Game.hero
    local function Wait(seconds)
        Routine.Wait(seconds)
        Routine.Wait(function() return Game.hero ~= hero or Dialog.IsShown("DlgMain") end)
    end
    Routine.Start(function()
        Wait(1)
        if Game.hero ~= hero then return end
        Dialog.Open("DlgMessage"):Say(Texts.fallen)
        Wait(4)
        if Game.hero == hero then Game:Teleport(Game.goal.map, Game.map:WhereToRise()) end
    end)
end

function Game:Travel(map, position, yaw)
    self.goal = {map = map, position = position, yaw = yaw}
    if not self.loading then self:GoToMap() end
end

function Game:GoToMap()
    local scene, path = ZoEngineRoot.Scene, MAPS[self.goal.map].scene
    Dialog.Open("DlgLoading")
    if scene:IsTheSameScenePath(path) then return self:Enter() end -- a short cut, or he only went back to the login
    -- LoadScene leaves the last map as it is, so unload that first; and before, give back whatever stands on it.
    scene:UnLoadScene(false, 1) -- not used, and the seconds in which its sounds fade
    self.loading = Routine.Start(function()
        Routine.Wait(LONGEST_LOAD)
        self:GiveUpMap()
    end)
    scene.OnEnterSceneCallBack = scene.OnEnterSceneCallBack + function() -- once, when all of the map is there
        self.loading:Stop()
        self.loading = nil
        -- The player may have logged out meanwhile, and in again.
        if self.goal then self:GoToMap() else Dialog.CloseByName("DlgLoading") end
    end
    ZoEngineUtil.LoadScene(path, 0, false, false)
end

-- A map that is missing or damaged never comes, and only the log says so.
function Game:GiveUpMap()
    local scene = ZoEngineRoot.Scene
    scene.OnEnterSceneCallBack = nil
    scene:UnLoadScene(false, 1)
    scene.ScenePath = "" -- or the next try would take it for the map that is there
    self.loading = nil
    if self.goal then Login:LogOut(Texts.noMap) end
end

function Game:Enter()
    local map, yaw = MAPS[self.goal.map], self.goal.yaw
    self.hero = Hero.New(Crowd.OnGround(self.goal.position, Hero.sole))
    self.map = map:New(self.hero)
    self.choice = Choice.New(self.hero)
    self.fight = Fight.New(self.hero, self.choice)
    self.follow = Follow.New(function() return vec3(self.hero.move:GetCenter()) end)
    if yaw then -- he comes out of a portal
        self.follow.yaw = yaw
        self.hero.actor.Direction = vec3(math.sin(math.rad(yaw)), 0, math.cos(math.rad(yaw)))
    end
    self.hero.steering = Steering.New(self.follow)
    Online.Enter(self.goal.map, self.hero)
    Options.Apply()
    self:ShowWhenComplete()
end

-- The loading picture hides the map until the hero is there in all that he wears, but not for long if he never is.
function Game:ShowWhenComplete()
    local hero, latest = self.hero, os.time() + 5
    Routine.Start(function()
        Routine.Wait(function() return self.hero ~= hero or hero:IsComplete() or os.time() > latest end)
        if self.hero ~= hero then return end -- the player has gone on already
        Dialog.CloseByName("DlgLoading")
        self:OpenScreen()
    end)
end

function Game:OpenScreen()
    for _, name in ipairs(SCREEN) do Dialog.Open(name) end
end

function Game:DoLogoutGame(logoutType)
    self:Release()
end

function Game:Release()
    self:Clear()
    YELK.GLinkClient.GetInstance():Disconnect()
end

-- Takes away all that belongs to the hero and his map.
function Game:Clear()
    self.goal = nil
    Movie.Stop()
    MiniGame.Stop()
    ZoDialog.UIManager.Instance:CloseAllDialogBut({"DlgLoading"}) -- a map may be on its way
    Online.Leave()
    if self.follow then self.follow:Leave() end
    self.follow = nil
    if self.fight then self.fight:Leave() end
    self.fight = nil
    if self.choice then self.choice:Leave() end
    self.choice = nil
    if self.map then self.map:End() end
    self.map = nil
    if self.hero then self.hero:Leave() end
    self.hero = nil
end

return Game
