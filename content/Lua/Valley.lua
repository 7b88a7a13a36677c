-- A valley that begins 700 m from the middle of the world and is 1,500 m long. One of its sheep walks into the old ring
-- of walls.

local Map = require "Map"
local Walker = require "Walker"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local SIGHT = 330 -- metres; the fog of the scene ends there

local Valley = Map.Class {
    scene = "Assets&Resources&Scene&MapRes&valley&valley",
    places = {{vec3(722, 2, 0), 90}, {vec3(2138, 2, 20), 90}, {vec3(803, 2, 21), 215}}, -- by the portals
    signs = {
        {"toTown", vec3(712, 6.2, 0), 60}, {"toFarEnd", vec3(808, 6.2, 28), 60},
        {"toNearEnd", vec3(2130, 6.2, 26), 60}, {"toTown", vec3(2184, 6.2, 20), 60},
    },
    flock = 2,
}

function Valley:Enter()
    ZoEngineRoot.ZoCamera:SetCullAndDistance(true, SIGHT) -- else the whole valley is drawn behind the fog
    self.sheep = Walker.New(vec3(742, 0, 6), vec3(766, 0, 0))
end

function Valley:Leave()
    local camera = ZoEngineRoot.ZoCamera -- nil at the game's end
    if camera then camera:SetCullAndDistance(false, 0) end
    self.sheep:Leave()
end

return Valley
