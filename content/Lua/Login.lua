-- The way into the game: the publisher says who plays, then the game server is told and both agree on the keys of their
-- connection.

local Dialog = require "Dialog"
local SDK = require "SDK"
local Session = require "Session"
local Settings = require "Settings"
local Texts = require "Texts"
local Update = require "Update"
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local CHALLENGE, RESPONSE, KEY_EXCHANGE, ONLINE, REFUSED = 1, 2, 3, 4, 5 -- protocols; see tools/gameserver.py
local BACK_TO_LOGIN = 2 -- a kind of logout

local KNOWN_PASSWORD = Settings.password -- what the player types is never stored

local link = YELK.GLinkClient.GetInstance()
local Login = {}

function Login:InitLogin()
    Update.End()
    local last = Preferences.GetText("account", Settings.account)
    if last ~= Settings.account or Preferences.GetInt("asksAgain") == 1 then
        Settings.account, Settings.password = last, nil
    end
    Preferences.SetInt("asksAgain", 0)
    -- Seconds of silence, and the protocols that may come; any other ends the connection.
    YELK.IO.State.InitState = YELK.IO.State(60, {CHALLENGE, KEY_EXCHANGE, ONLINE, REFUSED, 50, 52, 60, 97, 116})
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
    Settings.account, Settings.password = account, password
    Preferences.SetText("account", account)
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
        if hasUpdated or SDK:HasNoAddress() then
            self:Start()
        else
            -- Behind the update the scripts start anew, and would log in with the known password.
            Preferences.SetInt("asksAgain", Settings.password == KNOWN_PASSWORD and 0 or 1)
            ZoMainFrame.Get():StartUpdateBeforeGame()
        end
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

Session.handlers[ONLINE] = function()
    Login.isOnline, Login.endsAt = true, nil
    Dialog.Open("DlgLoading")
    Dialog.CloseByName("DlgLogin")
    ZoMainFrame.Get():StartGame(1, vec3(1, 1, -2))
end

Session.handlers[REFUSED] = function()
    print("the game server knows no " .. Settings.account .. " with this password")
    Login.isRefused = true
    Login:Ask(Texts.loginRefused, true)
end

return Login
