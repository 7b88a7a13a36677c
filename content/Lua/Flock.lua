-- A flock of Config/Flocks.json. The client leads its sheep, and also through the hero; their bodies go round him.

local Crowd = require "Crowd"
local ZoStelletUtil = ZoEngine.ZoStelletUtil

local NPCS = 14 -- the render layer; what is in no layer of its own throws no shadow

local Flock = {}
Flock.__index = Flock

function Flock.New(id)
    local flock = setmetatable({id = id, sheep = {}}, Flock)
    local flocks = ZoFlockMan.GetInstance()
    flocks:LoadAllFlockConfig() -- by itself it reads them once in a run, and an update may have come since
    local nodes = flocks:GetRootObj().Children
    local before = #nodes -- of a flock that was removed in this frame
    flocks:AddFlockByID(id, nil)
    for i = before + 1, #nodes do
        table.insert(flock.sheep, {node = nodes[i], goal = nodes[i].Transform.Position})
    end
    flock.step = function() flock:Step() end
    Looper.lateInFrame = Looper.lateInFrame + flock.step -- when the client has led them on
    return flock
end

function Flock:Step()
    for _, sheep in ipairs(self.sheep) do
        if sheep.body then
            local goal = sheep.node.Transform.Position
            sheep.place = Crowd.Follow(sheep.place, goal, sheep.goal:Distance(goal))
            sheep.goal = goal
            sheep.body.Position = sheep.place
        elseif #sheep.node.Children > 0 then -- its model has come
            ZoStelletUtil.SetLayer(sheep.node, NPCS)
            sheep.body = sheep.node.Children[1].Transform
            sheep.place = sheep.body.Position
            Crowd.Join(sheep.body)
        end
    end
end

function Flock:Leave()
    Looper.lateInFrame = Looper.lateInFrame - self.step
    for _, sheep in ipairs(self.sheep) do
        if sheep.body then Crowd.Leave(sheep.body) end
    end
    ZoFlockMan.GetInstance():RemoveFlockByID(self.id)
end

return Flock
