-- Asks for account and password, after a logout or a refusal.

local Login = require "Login"
local Settings = require "Settings"

local DlgLogin = require("Dialog").Class()

function DlgLogin:OnCreate()
    self.account = self:Part(ZoDialog.ZoDlgInput, "Account")
    self.password = self:Part(ZoDialog.ZoDlgInput, "Password")
    self.problem = self:Part(ZoDialog.ZoDlgLabel, "Problem")
    self.enter = self:Part(ZoDialog.ZoDlgButton, "Enter")

    local function enter()
        self.problem.text = ""
        Login:StartAs(self.account.value, self.password.value)
    end
    self.enter:SetOnClickCallback(enter)
    self.password:SetOnSubmitCallback(enter)
    self.account:SetOnSubmitCallback(function() self.password.isSelected = true end)
    self.account.value = Settings.account

    self.step = function()
        if Input.KeyWentDown(Key.Tab) and self.account.isSelected then self.password.isSelected = true end
    end
    Looper.everyFrame = Looper.everyFrame + self.step
end

function DlgLogin:Complain(problem, isRefused)
    self.problem.text = problem
    if isRefused then self.password.value = "" end
    self.password.isSelected = true
end

function DlgLogin:OnRelease()
    Looper.everyFrame = Looper.everyFrame - self.step
end

return DlgLogin
