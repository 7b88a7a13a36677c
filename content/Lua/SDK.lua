-- The publisher's package: who the player is. The client calls the functions of this table when the publisher has
-- something to say.

local json = require "cjson"

local PAUSE = 5 -- seconds between two logins

local SDK = {
    onLogin = nil, -- function(), once the player is known
}

-- Every frame until the player is known.
function SDK:Tick()
    local sdk = SDKMan.GetInstance()
    if self.isAsked then
        if not (self.isKnown or sdk.isDoingLogin) then self:AskAgainSoon() end
        return
    end
    if sdk:IsInitSucced() then
        self.isAsked = true
        sdk:Login()
    else
        sdk:InitSDK()
    end
end

-- The publisher has refused, or has said nothing for too long.
function SDK:AskAgainSoon()
    if not self.againAt then
        self.againAt = os.time() + PAUSE
    elseif os.time() >= self.againAt then
        print("the login has failed, and is tried again")
        self.isAsked, self.againAt = false, nil
    end
end

function SDK:Login()
    -- The sample does not show the agreement (Update/DlgUserAgreementPop): whoever plays accepts it.
    Preferences.SetInt("FIRST_LOGIN_POP_AGREEMENT", 1)
    Preferences.SetInt("FIRST_LOGIN_READ_AGREEMENT", 1)
    self.isAsked, self.isKnown, self.againAt = false, false, nil
end

function SDK:OnGetServerPlatformUserInfoCallback(answer)
    local isRead, uid = pcall(function()
        local user = json.decode(answer)
        return user.state == 1 and user.data.uid
    end)
    if not (isRead and uid) then return self:OnGetServerPlatformUserInfoFail() end
    self.isKnown = true
    SDKMan.GetInstance():SetServerPlatformUserInfo(uid)
    self.onLogin()
end

function SDK:OnGetServerPlatformUserInfoFail()
    print("the platform does not know this player")
end

-- The player has logged out, or is somebody else now.
function SDK:CloseSession()
    YELK.GLinkClient.GetInstance():Disconnect()
end

return SDK
