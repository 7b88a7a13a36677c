-- The publisher's package: who the player is. The client calls the functions of this table when the publisher has
-- something to say.

local json = require "cjson"

local SDK = {
    onLogin = nil, -- function(), once the player is known
}

-- Every frame until the player is known.
function SDK:Tick()
    if self.isAsked then return end
    local sdk = SDKMan.GetInstance()
    if sdk:IsInitSucced() then
        self.isAsked = true
        sdk:Login()
    else
        sdk:InitSDK()
    end
end

function SDK:Login()
    -- There is no agreement to show yet: whoever plays the sample accepts it.
    Preferences.SetInt("FIRST_LOGIN_POP_AGREEMENT", 1)
    Preferences.SetInt("FIRST_LOGIN_READ_AGREEMENT", 1)
    self.isAsked = false
end

function SDK:OnGetServerPlatformUserInfoCallback(answer)
    SDKMan.GetInstance():SetServerPlatformUserInfo(json.decode(answer).data.uid)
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
