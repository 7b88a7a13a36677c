-- The main screen. The joystick needs no script: Steering.lua listens to it. A skill's button is pressed, dragged to
-- aim and let go; let go over the cross, the skill is taken back.

local Dialog = require "Dialog"
local Game = require "Game"
local Skills = require "Skills"

local DARK, AMBER = Color(0.12, 0.165, 0.267, 0.85), Color(0.95, 0.64, 0.24, 0.85) -- the cross, and under the finger

local DlgMain = Dialog.Class()

function DlgMain:OnCreate()
    -- The ring comes to the finger and stays there. Dragged along, it would keep its direction while it moves.
    self:Part(ZoDialog.ZoDlgJoystick, "Stick"):SetJoystickType(UIJoystickType.CenterFixedOnTouchStart)
    self.cancel = self:Part(ZoDialog.ZoDlgWidget, "Skills/Cancel")
    for number in ipairs(Skills) do self:AddSkill(number, "Skills/Skill" .. number) end
    self:Part(ZoDialog.ZoDlgButton, "Skills/Ram"):SetOnClickCallback(function() Game.hero:Mount() end)
    self:Part(ZoDialog.ZoDlgButton, "Top/Help"):SetOnClickCallback(function() Dialog.Open("DlgHelp") end)
    self.step = function()
        if self.held then self.cancel.color = self.held.stick:IsHoverCancelBtn() and AMBER or DARK end
    end
    Looper.everyFrame = Looper.everyFrame + self.step
end

function DlgMain:AddSkill(number, path)
    local stick = self:Part(ZoDialog.ZoDlgJoystickSkill, path)
    local skill = {stick = stick, ring = self:Part(ZoDialog.ZoDlgWidget, path .. "/Aim")}

    self:Part(ZoDialog.ZoDlgButton, path .. "/Button"):SetOnPressDownCallback(function()
        if self.held then return end -- one at a time
        self.held = skill
        Game.fight:BeginAim(number)
    end)
    stick:SetOnJoystickMoveHandler(function(x, y)
        if self.held ~= skill then return end
        skill.ring:Show()
        self.cancel:Show()
        Game.fight:MoveAim(vec2(x, y))
    end)
    -- This also comes for a stick that nobody holds, and when it is hidden.
    stick:SetOnJoystickMoveEndHandler(function()
        if self.held == skill then self:LetGo(stick:IsJoystickEnable() and not stick:IsHoverCancelBtn()) end
    end)
end

function DlgMain:LetGo(isUsed)
    self.held.ring:Hide()
    self.cancel:Hide()
    self.held = nil
    if isUsed then Game.fight:EndAim() else Game.fight:CancelAim() end
end

function DlgMain:OnHide()
    if self.held then self:LetGo(false) end
end

function DlgMain:OnRelease()
    Looper.everyFrame = Looper.everyFrame - self.step
end

-- A skill's stick measures its place once, so another screen gets a new dialog.
function DlgMain:OnScreenSizeChanged()
    Routine.Start(function()
        Routine.Wait()
        if Dialog.Find("DlgMain") ~= self then return end
        ZoDialog.UIManager.Instance:CloseDialog("DlgMain", true)
        Dialog.Open("DlgMain")
    end)
end

return DlgMain
