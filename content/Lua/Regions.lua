-- The regions of a map (its data/records.json) and their events. The client finds the regions at a place; what their
-- events do is up to the scripts, which also read them.

local CutScene = require "CutScene"
local Dialog = require "Dialog"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local KIND = REGION_EVENT_TYPE

local Regions = {
    onTeleport = nil, -- function(map, place), for portals
}
local events = {} -- by region: {enter = {...}, leave = {...}, stay = {...}}
local played = {} -- by map, region and place in its list: true for what comes only once, and not again with the map

-- For some kinds the client has classes that read themselves; the others are read field by field.
local READ = {
    [KIND.EVENT_FOG] = function(file, fog)
        fog.TransSecond, fog.ChangeToDefault = file:ReadSingle(), file:ReadBool()
        fog.FogEnable, fog.FogColor = file:ReadBool(), file:ReadColor()
        fog.FogStartDistance, fog.FogEndDistance, fog.FogSkyFactor = file:ReadSingle(), file:ReadSingle(), file:ReadSingle()
    end,
    [KIND.EVENT_TELEPORT] = function(file, portal)
        portal.DungeonId, portal.TeleportType, portal.HomeIndex = file:ReadInt32(), file:ReadUInt32(), file:ReadInt32()
    end,
}

local function ReadEvent(file, version)
    local kind = file:ReadInt32()
    if READ[kind] then
        local event = {EventID = file:ReadUInt32(), EventTriggerType = file:ReadInt32()}
        READ[kind](file, event)
        return {kind = kind, fields = event}
    end
    local event = ZoScnRegionEvent.CreateEvent(kind)
    event:LoadForClient(file, version)
    return {kind = kind, fields = event}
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

-- Who arrives in a region finds its weather there, and only who walks into it sees it change.
local function Seconds(event)
    return Dialog.IsShown("DlgLoading") and 0 or event.TransSecond
end

local PLAY = {
    [KIND.EVENT_CHANGE_ENVIRONMENT] = function(event, hero)
        local light, sky = ZoEngineRoot.Scene.LightMan, ZoEngineRoot.Scene.Sky
        if event.ChangeToDefault then
            light:ResetDiffuseColor(Seconds(event))
        elseif event.IsChangeDiffuseColor then
            light:SetDiffuseColor(event.DiffuseColor, event.DiffuseBackColor, Seconds(event))
        end
        sky:SetRaining(event.IsRaining, event.RainEffectPath, hero.actor.Transform, event.IsThundering)
        sky:SetRainGround(event.IsRainGround)
    end,
    [KIND.EVENT_FOG] = function(event)
        local sky = ZoEngineRoot.Scene.Sky
        if event.ChangeToDefault then return sky:ResetFog(Seconds(event), 0) end
        sky:SetFog(event.FogEnable, event.FogColor, event.FogStartDistance, event.FogEndDistance, event.FogSkyFactor,
            Seconds(event))
    end,
    [KIND.EVENT_CAMERA_ANIMATION] = function(event)
        CutScene.Play(event.LstAnimation[1], event.TransSecond)
    end,
    [KIND.EVENT_PLAY_BACKMUSIC] = function(event)
        ZoEngineRoot.SoundMan:PlayChannelBackGroundMusic(event.BackMusicName, ZO_SOUND_CHANNEL_TYPE.BACKGROUND,
            event.TransSecond, event.TransSecond)
    end,
    [KIND.EVENT_TELEPORT] = function(event) Regions.onTeleport(event.DungeonId, event.HomeIndex) end,
}

local function Name(id, when, place)
    return ZoEngineRoot.Scene.ScenePath .. id .. when .. place
end

-- What comes only once when one enters that region does not come at all.
function Regions.Skip(id)
    for i in ipairs(events[id].enter) do played[Name(id, "enter", i)] = true end
end

-- `when` is "enter" or "leave".
function Regions.Play(id, when, hero)
    for i, event in ipairs(events[id] and events[id][when] or {}) do
        local name = Name(id, when, i)
        if PLAY[event.kind] and not played[name] then
            played[name] = event.fields.EventTriggerType ~= 0
            PLAY[event.kind](event.fields, hero)
        end
    end
end

return Regions
