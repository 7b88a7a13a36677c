-- The way into the game: the publisher says who plays, then the game server is told and both agree on the keys of their
-- connection.

local Dialog = require "Dialog"
local SDK = require "SDK"
local Session = require "Session"
local Settings = require "Settings"
local Texts = require "Texts"
local ZoEngineUtil = ZoEngine.ZoEngineUtil

local CHALLENGE, RESPONSE, KEY_EXCHANGE, ONLINE, REFUSED = 1, 2, 3, 4, 5 -- protocols; see tools/gameserver.py
local BACK_TO_LOGIN = 2 -- a kind of logout

local link = YELK.GLinkClient.GetInstance()
local Login = {}

function Login:InitLogin()
    YELK.IO.State.InitState = YELK.IO.State(60, {CHALLENGE, KEY_EXCHANGE, ONLINE, REFUSED, 50, 52, 60, 97, 116})
end

function Login:StartLoginState()
    self:Start()
end

-- Every frame until the game begins.
function Login:Tick(milliseconds)
    if ZoEngineUtil.IsUseChannelSDK() then SDK:Tick() end
end

-- With the stored account, unless the player has logged out.
function Login:Start()
    if self.hasLoggedOut then return self:Ask("") end
    if ZoEngineUtil.IsUseChannelSDK() then
        SDK.onLogin = function() self:Connect() end
        SDK:Login()
    else
        self:Connect()
    end
end

function Login:Ask(problem)
    local dialog = Dialog.Open("DlgLogin")
    if dialog then dialog:Complain(problem) end
end

function Login:StartAs(account, password)
    Settings.account, Settings.password, self.hasLoggedOut = account, password, false
    link:Disconnect()
    self:Start()
end

function Login:LogOut()
    self.hasLoggedOut = true
    ZoMainFrame.Get():LogoutGame(BACK_TO_LOGIN)
end

function Login:Connect()
    if not link:Connect(Settings.host, Settings.port) then
        print("no game server at " .. Settings.host .. ":" .. Settings.port)
        self:Ask(Texts.noServer)
    end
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
    Dialog.CloseByName("DlgLogin")
    ZoMainFrame.Get():StartGame(1, vec3(1, 2, -2))
end

Session.handlers[REFUSED] = function()
    print("the game server knows no " .. Settings.account .. " with this password")
    Login:Ask(Texts.loginRefused)
end

return Login
