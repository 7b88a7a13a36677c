-- What the player can choose in the settings. It is kept from one run to the next.

local ZoEngineRoot = ZoEngine.ZoEngineRoot
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local ShadowLv = ZoShadowManager.ShadowLv

local DEFAULTS = {music = 1, sounds = 1, shadows = true, edges = true, bloom = false}

local Options = {}
for name, default in pairs(DEFAULTS) do
    if type(default) == "number" then
        Options[name] = Preferences.GetFloat(name, default)
    else
        Options[name] = Preferences.GetInt(name, default and 1 or 0) == 1
    end
end

function Options.Apply()
    ZoEngineRoot.SoundMan:SetMusicVolume(Options.music)
    ZoEngineRoot.SoundMan:SetMusicMute(Options.music == 0) -- movies ask only for this
    ZoEngineRoot.SoundMan:SetSoundVolume(Options.sounds)
    -- Of the characters only the five nearest to the hero cast shadows, within 15 metres.
    ZoShadowManager.GetInstance():SetShadowLv(Options.shadows and ShadowLv.REALTIME_LOW or ShadowLv.NONE, 5, 15)
    -- Four samples a pixel, or on a device that can't take them, a pass over the finished picture.
    ZoEngineUtil.SetMsaaSampleCount(4)
    ZoEngineUtil.AllowMSAA(Options.edges)
    ZoEngineUtil.SetCameraMsaa(ZoDialog.ZoUITools.Get3DTextureCamera(), Options.edges) -- the portraits'
    ZoEngineUtil.SetAntialiasingMode(Options.edges and not ZoEngineUtil.IsAllowMSAA() and 2 or 0)
    local picture = BrascUtil.GetImageEffect() -- nil on a device with little memory
    if picture then picture:SetBloomSettings(Options.bloom) end
end

function Options.Set(name, value)
    Options[name] = value
    if type(value) == "number" then Preferences.SetFloat(name, value) else Preferences.SetInt(name, value and 1 or 0) end
    Options.Apply()
end

return Options
