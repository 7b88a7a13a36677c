-- Walks in a circle and tells the game server where it is.

local Session = require "Session"

local MODEL = "Assets&Resources&Model&Hero.prefab"
local POSITION = 50 -- the local server sends it back
local SPEED, TURN = 2, 0.6 -- metres and radians a second

local Hero = {}
Hero.__index = Hero

function Hero.New(position)
    local hero = setmetatable({angle = 0, untold = 0}, Hero)
    hero.node = BrascUtil.Instantiate(BrascUtil.GetAsset(MODEL, true))
    hero.node.Name = "Hero"

    local move = HostMoveCD() -- what the client needs to know of somebody who walks
    move.Extents = vec3(0.4, 0.9, 0.4)
    move.Center = position + vec3(0, 0.91, 0)
    move.Speed = SPEED
    hero.move = move

    hero.step = function(seconds) hero:Walk(seconds) end
    Looper.everyFrame = Looper.everyFrame + hero.step
    Session.handlers[POSITION] = function(payload)
        hero.told = vec3(payload:unmarshal_float(), payload:unmarshal_float(), payload:unmarshal_float())
    end
    return hero
end

function Hero:Walk(seconds)
    local move = self.move
    self.angle = self.angle + TURN * seconds
    move.VelDirH = vec3(math.cos(self.angle), 0, math.sin(self.angle))
    move.TimeSec = seconds
    ZoCollision.HostGroundMove(move) -- along walls, up steps, down slopes
    self.node.Transform:SetPosition(move:GetCenter())

    self.untold = self.untold + seconds
    if self.untold > 1 then
        self.untold = 0
        self:Tell()
    end
end

function Hero:Tell()
    Session.Send(POSITION, function(payload)
        local x, y, z = self.move:GetCenter()
        payload:marshal_float(x):marshal_float(y):marshal_float(z)
    end)
end

function Hero:Leave()
    Session.handlers[POSITION] = nil
    Looper.everyFrame = Looper.everyFrame - self.step
    BrascUtil.Destroy(self.node)
    BrascUtil.ReleaseAsset(MODEL)
end

return Hero
