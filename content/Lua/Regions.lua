-- The regions of a map (its data/records.json) and their events. The client finds the regions at a place; what their
-- events do is up to the scripts, which also read them.

local CutScene = require "CutScene"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local ENVIRONMENT, CAMERA_ANIMATION, FOG = 1, 3, 11 -- REGION_EVENT_TYPE

local Regions = {}
local events = {} -- by region: {enter = {...}, leave = {...}, stay = {...}}

-- For some kinds the client has classes that read themselves; the others are read field by field.
local function ReadEvent(file, version)
    local kind = file:ReadInt32()
    if kind ~= FOG then
        local event = ZoScnRegionEvent.CreateEvent(kind)
        event:LoadForClient(file, version)
        return {kind = kind, fields = event}
    end
    local fog = {}
    fog.EventID, fog.EventTriggerType, fog.TransSecond = file:ReadUInt32(), file:ReadInt32(), file:ReadSingle()
    fog.ChangeToDefault, fog.FogEnable, fog.FogColor = file:ReadBool(), file:ReadBool(), file:ReadColor()
    fog.FogStartDistance, fog.FogEndDistance, fog.FogSkyFactor = file:ReadSingle(), file:ReadSingle(), file:ReadSingle()
    return {kind = kind, fields = fog}
end

-- While the map loads, for each region. The file stands at its three lists, and must be left behind them.
function Regions.Read(id, file, version)
    events[id] = {}
    for _, when in ipairs {"enter", "leave", "stay"} do
        local list = {}
        for i = 1, file:ReadInt32() do list[i] = ReadEvent(file, version) end
        events[id][when] = list
    end
end

local PLAY = {
    [ENVIRONMENT] = function(event)
        local light = ZoEngineRoot.Scene.LightMan
        if event.ChangeToDefault then return light:ResetDiffuseColor(event.TransSecond) end
        light:SetDiffuseColor(event.DiffuseColor, event.DiffuseBackColor, event.TransSecond)
    end,
    [FOG] = function(event)
        local sky = ZoEngineRoot.Scene.Sky
        if event.ChangeToDefault then return sky:ResetFog(event.TransSecond, 0) end
        sky:SetFog(event.FogEnable, event.FogColor, event.FogStartDistance, event.FogEndDistance, event.FogSkyFactor,
            event.TransSecond)
    end,
    [CAMERA_ANIMATION] = function(event)
        CutScene.Play(event.LstAnimation[1], event.TransSecond)
    end,
}

-- `when` is "enter" or "leave".
function Regions.Play(id, when)
    for _, event in ipairs(events[id] and events[id][when] or {}) do
        local isOnce = event.fields.EventTriggerType ~= 0
        if PLAY[event.kind] and not (isOnce and event.hasPlayed) then
            event.hasPlayed = true
            PLAY[event.kind](event.fields)
        end
    end
end

return Regions
