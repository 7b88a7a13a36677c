-- The publisher's package: who the player is. The client calls the functions of this table when the publisher has
-- something to say.

local json = require "cjson"

local PAUSE = 5 -- seconds between two logins

local SDK = {
    PATIENCE = 20, -- seconds until the player hears that a server takes too long
    onLogin = function() end, -- once the player is known
    onFail = function(isRefused) end, -- once, when the publisher refuses or says nothing
}

function SDK:Login()
    self.isAsked, self.isKnown, self.againAt = false, false, nil
    self.hasFailed, self.isSilent, self.endsAt = false, false, os.time() + self.PATIENCE
end

-- Every frame until the player is known.
function SDK:Tick()
    if self.isKnown or not self.endsAt then return end -- not asked for
    local sdk = SDKMan.GetInstance()
    if self.isAsked then
        if not sdk.isDoingLogin then self:AskAgainSoon() end
    elseif sdk:IsInitSucced() then
        self.isAsked = true
        sdk:Login()
    else
        sdk:InitSDK()
    end
    if os.time() > self.endsAt then
        self.isSilent = true
        self:Fail()
    end
end

-- The publisher has refused, or has said nothing for too long.
function SDK:AskAgainSoon()
    self:Fail()
    if not self.againAt then
        self.againAt = os.time() + PAUSE
    elseif os.time() >= self.againAt and not self:HasNoAddress() then
        print("the login has failed, and is tried again")
        self.isAsked, self.againAt = false, nil
    end
end

function SDK:Fail()
    if not self.hasFailed then
        self.hasFailed = true
        self.onFail(not self.isSilent)
    end
end

-- The platform did not answer when the game started, so nobody knows where to ask for a player.
function SDK:HasNoAddress()
    return ZoPlatform.ZoPlatformMan.GetInstance():GetPlatformUserInfoURL() == ""
end

function SDK:OnGetServerPlatformUserInfoCallback(answer)
    if self.isKnown then return end -- a slow publisher was asked twice, and answers twice
    local isRead, uid = pcall(function()
        local user = json.decode(answer)
        return user.state == 1 and user.data.uid
    end)
    if not isRead then return self:OnGetServerPlatformUserInfoFail() end
    if not uid then return print("the platform does not know this player") end
    self.isKnown = true
    SDKMan.GetInstance():SetServerPlatformUserInfo(uid)
    self.onLogin()
end

function SDK:OnGetServerPlatformUserInfoFail()
    print("the platform does not say who the player is")
    self.isSilent = true
end

-- The player has logged out, or is somebody else now.
function SDK:CloseSession()
    YELK.GLinkClient.GetInstance():Disconnect()
end

return SDK
