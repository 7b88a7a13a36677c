-- The way into the game: the publisher says who plays, then the game server is told and both agree on the keys of their
-- connection.

local Chat = require "Chat"
local Dialog = require "Dialog"
local Online = require "Online"
local SDK = require "SDK"
local Session = require "Session"
local Settings = require "Settings"
local Texts = require "Texts"
local Update = require "Update"
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local CHALLENGE, RESPONSE, KEY_EXCHANGE, ONLINE, REFUSED = 1, 2, 3, 4, 5 -- protocols; see tools/gameserver.py
local LOGGED_IN_AGAIN = 2 -- a kind of refusal
local BACK_TO_LOGIN = 2 -- and of logout
local START = vec3(1, 1, -2) -- in the first map

local KNOWN_PASSWORD = Settings.password -- what the player types is never stored

local link = YELK.GLinkClient.GetInstance()
local Login = {}

function Login:InitLogin()
    Update.End()
    Settings.account = Preferences.GetText("account", Settings.account)
    if Preferences.GetInt("asksAgain") == 1 and not self.endedBy then Settings.password = nil end
    -- Seconds of silence, and the protocols that may come; any other ends the connection.
    local protocols = {}
    for type = 1, 127 do protocols[type] = type end
    YELK.IO.State.InitState = YELK.IO.State(60, protocols)
end

function Login:StartLoginState()
    self:Start()
end

-- Every frame until the game begins.
function Login:Tick(milliseconds)
    if ZoEngineUtil.IsUseChannelSDK() then SDK:Tick() end
    if self.endsAt and os.time() > self.endsAt then
        link:Disconnect() -- it would wait for a minute, and a late answer would disturb the next try
        self:Ask(Texts.noServer)
    end
end

-- With the stored account, unless the player has logged out or lost the connection.
function Login:Start()
    if self.endedBy or not Settings.password then return self:Ask(self.endedBy or "") end
    if ZoEngineUtil.IsUseChannelSDK() then
        SDK.onLogin = function() self:Connect() end
        SDK.onFail = function(isRefused)
            self:Ask(isRefused and Texts.publisherRefused or Texts.noPublisher, isRefused)
        end
        SDK:Login()
    else
        self:Connect()
    end
end

function Login:Ask(problem, isRefused)
    self.endsAt = nil
    local dialog = Dialog.Open("DlgLogin")
    if dialog then dialog:Complain(problem, isRefused) end
end

function Login:StartAs(account, password)
    if account ~= Settings.account then Chat.Forget() end
    Settings.account, Settings.password = account, password
    Preferences.SetText("account", account)
    Preferences.SetInt("asksAgain", password == KNOWN_PASSWORD and 0 or 1) -- also behind an update
    Preferences.Save() -- a killed game would forget who played
    self.endedBy, self.endsAt = nil, nil
    link:Disconnect()
    if ZoEngineUtil.IsUseChannelSDK() and (SDK.hasFailed or SDK:HasNoAddress()) then
        self:AskPlatform()
    else
        self:Start()
    end
end

-- The publisher may have moved. If the platform did not answer at the start, there was no update either.
function Login:AskPlatform()
    local hasUpdated = not SDK:HasNoAddress()
    ZoPlatform.ZoPlatformMan.GetInstance():PreparePlatformInfo(function()
        if hasUpdated or SDK:HasNoAddress() then self:Start() else ZoMainFrame.Get():StartUpdateBeforeGame() end
    end)
end

function Login:LogOut(problem)
    self.endedBy = problem or ""
    ZoMainFrame.Get():LogoutGame(BACK_TO_LOGIN)
end

function Login:Connect()
    self.isOnline, self.isRefused = false, false
    self.endsAt = os.time() + SDK.PATIENCE -- for the whole way until the server lets the player in
    if not link:Connect(Settings.host, Settings.port) then
        print("no game server at " .. Settings.host .. ":" .. Settings.port)
        self:Ask(Texts.noServer)
    end
end

-- The client says nothing of a connection that we have ended ourselves.
function Session.onEvent(event)
    if event ~= YELK.GLinkClient.EVENT_DELSESSION and event ~= YELK.GLinkClient.EVENT_ABORTSESSION then return end
    if Login.isOnline then
        Login:LogOut(Texts.connectionLost)
    elseif not Login.isRefused then
        Login:Ask(Texts.noServer)
    end
    Login.isOnline = false
end

Session.handlers[CHALLENGE] = function(payload)
    local answer = link:GenResponseParam(Settings.account, Settings.password, payload:unmarshal_Octets())
    Session.Send(RESPONSE, function(response)
        response:marshal_string_single(answer.accountname):marshal(answer.response)
    end)
end

Session.handlers[KEY_EXCHANGE] = function(payload)
    local nonce = link:GenKeyExchangeNonce(payload:unmarshal_Octets(), true)
    Session.Send(KEY_EXCHANGE, function(answer) answer:marshal(nonce) end)
end

Session.handlers[ONLINE] = function(payload)
    Login.isOnline, Login.endsAt = true, nil
    Dialog.Open("DlgLoading")
    Dialog.CloseByName("DlgLogin")
    payload:unmarshal_string_single() -- his name
    Online.number = payload:uncompact_uint32()
    local map, x, y, z = payload:uncompact_uint32(), payload:unmarshal_float(), payload:unmarshal_float(), payload:unmarshal_float()
    if map == 0 then -- he has never played
        ZoMainFrame.Get():StartGame(1, Online.SpotAt(START))
    else
        ZoMainFrame.Get():StartGame(map, vec3(x, y, z))
    end
end

Session.handlers[REFUSED] = function(payload)
    Login.isRefused = true
    if payload:unmarshal_int() == LOGGED_IN_AGAIN then
        Login.isOnline = false
        return Login:LogOut(Texts.loggedInAgain)
    end
    print("the game server knows no " .. Settings.account .. " with this password")
    Login:Ask(Texts.loginRefused, true)
end

return Login
