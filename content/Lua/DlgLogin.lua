-- Asks for account and password, after a logout or a refusal.

local Login = require "Login"
local SDK = require "SDK"
local Settings = require "Settings"

local DlgLogin = require("Dialog").Class()

function DlgLogin:OnCreate()
    self.account = self:Part(ZoDialog.ZoDlgInput, "Account")
    self.password = self:Part(ZoDialog.ZoDlgInput, "Password")
    self.problem = self:Part(ZoDialog.ZoDlgLabel, "Problem")
    self.enter = self:Part(ZoDialog.ZoDlgButton, "Enter")

    -- The same words are not tried again while a try is on. Nor for what was pressed while the game stood still and
    -- waited: that comes right behind the answer.
    local function enter()
        local words = self.account.value .. "\n" .. self.password.value
        if words == self.tried and Time.Real() < self.againAt then return end
        self.tried, self.againAt = words, Time.Real() + SDK.PATIENCE
        self.problem.text = ""
        Login:StartAs(self.account.value, self.password.value)
    end
    self.enter:SetOnClickCallback(enter)
    self.password:SetOnSubmitCallback(enter)
    self.account:SetOnSubmitCallback(function() self.password.isSelected = true end)
    self.account.value = Settings.account
    if Login.endedBy and Login.endedBy ~= "" then self.password.value = Settings.password end -- he need only press Enter

    self.step = function()
        if Input.KeyWentDown(Key.Tab) and self.account.isSelected then self.password.isSelected = true end
        if Input.KeyWentDown(Key.Return) and not self.account.isSelected and not self.password.isSelected then enter() end
    end
    Looper.everyFrame = Looper.everyFrame + self.step
end

function DlgLogin:Complain(problem, isRefused)
    self.againAt = Time.Real() + 1
    self.problem.text = problem
    -- He may be typing something else already.
    local isSame = self.account.value == Settings.account and self.password.value == Settings.password
    if isRefused and isSame then self.password.value = "" end
    -- Who is still running would type over a password that stands there already.
    if self.password.value == "" and not self.account.isSelected then self.password.isSelected = true end
end

function DlgLogin:OnRelease()
    Looper.everyFrame = Looper.everyFrame - self.step
end

return DlgLogin
