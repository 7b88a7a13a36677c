-- What is seen over the heads: names with a badge, lives, numbers that fly up from whoever is hit, and the arrow over
-- whom the player has chosen; and over the portals, where they lead. It stands in the world and the main camera draws it,
-- so that windows and walls hide it.

local Being = require "Being"
local Dialog = require "Dialog"
local Game = require "Game"
local Online = require "Online"
local Texts = require "Texts"
local ZoEngineRoot = ZoEngine.ZoEngineRoot

local LAYER = 11 -- one that the main camera sees, and the pond's mirror doesn't
local FARTHEST = 30 -- metres at which a name can still be read
local SIZE = 1.0 -- of what is a metre away
local SIGN = 1.8 -- times as large is a sign
local RISE = 1 -- the tween group of a number
local ENTERS = 0.25 -- seconds that the arrow needs to appear
local OWN, OTHERS, SUFFERED = Color(0.95, 0.64, 0.24, 1), Color(0.957, 0.925, 0.847, 1), Color(1, 0.35, 0.3, 1)

local DlgNames = Dialog.Class()

function DlgNames:OnCreate()
    self.world = self:Part(ZoDialog.ZoDlgStellet, "World")
    self.world:SetLayer(LAYER)
    self.board = ZoDialog.ZoDlgStellet(self.world, "Board")
    self.number = ZoDialog.ZoDlgStellet(self.world, "Number")
    self.arrow = {place = ZoDialog.ZoDlgStellet(self.world, "Arrow"), size = 1}
    self.pointer = self.arrow.place:GetComponent("ZoTargetArrow", false)
    self.boards = {} -- by their beings
    self.numbers = {} -- those that fly
    self.signs = {}
    for _, sign in ipairs(Game.map.signs) do self:AddSign(Texts[sign[1]], sign[2], sign[3]) end

    self.step = function(seconds) self:Step(seconds) end
    Looper.lateInFrame = Looper.lateInFrame + self.step -- after the animations and the camera
    Being.onHurt = function(being, life, by) self:ShowHit(being, life, by) end
end

function DlgNames:OnRelease()
    Looper.lateInFrame = Looper.lateInFrame - self.step
    Being.onHurt = nil
end

local function Take(source)
    local copy = source:GetResFromPool()
    ZoDialog.ZoUITools.MarkUIRenderByMainCamera(copy:GetStellet(false), true)
    return copy
end

local function Head(being)
    return being.actor:GetModelTransform(BONE_DEFINE_ID.NAME)
end

-- In which size something is shown there: less than the distance asks, so that near ones don't cover the fight and far
-- ones can be read. It runs for everybody in every frame, and makes no vectors.
local function SizeAt(farthest, x, y, z)
    local fromX, fromY, fromZ = ZoEngineRoot.ZoCamera:GetMainCameraPositionFloat3()
    local distance = math.sqrt((x - fromX) ^ 2 + (y - fromY) ^ 2 + (z - fromZ) ^ 2)
    return distance < farthest and math.sqrt(distance) * SIZE or nil
end

-- Nil for whom nothing is shown.
local function SizeOver(being)
    if not being.isThere or being.hasFallen or being.hidesName then return nil end
    return SizeAt(FARTHEST, Head(being):GetPosition())
end

function DlgNames:FaceCamera(object)
    if object.rotation == self.rotation then return end
    object.rotation = self.rotation
    object.place.rotation = self.rotation
end

function DlgNames:Size(object, size)
    if math.abs(size / object.size - 1) > 0.02 then
        object.size = size
        object.place.localScale = vec3(size, size, size)
    end
    self:FaceCamera(object)
end

function DlgNames:PlaceOver(being, object, size)
    object.place:BindWithTransform(Head(being)) -- once more, as the bone has moved since the client did it
    self:Size(object, size)
end

function DlgNames:AddSign(text, at, farthest)
    local place = Take(self.board) -- it may have hung over somebody
    local name = ZoDialog.ZoDlgNameSpLabel(place, "Name")
    name:Clear()
    name:SetName(text)
    ZoDialog.ZoDlgWidget(place, "Life"):Hide()
    table.insert(self.signs, {place = place, at = at, farthest = farthest, size = 1})
end

function DlgNames:NewBoard(being)
    local place = Take(self.board)
    local board = {
        place = place,
        size = 1,
        name = ZoDialog.ZoDlgNameSpLabel(place, "Name"),
        life = ZoDialog.ZoDlgWidget(place, "Life"),
        rest = ZoDialog.ZoDlgSprite(place, "Life/Rest"),
    }
    board.name:Clear()
    board.name:SetName(being ~= Game.hero and being.name or "")
    board.rest.color = being.lifeColor
    self.boards[being] = board
    return board
end

function DlgNames:RemoveBoard(being)
    self.boards[being].place:ReleaseRes()
    self.boards[being] = nil
end

-- Only what has changed is written, as this runs in every frame.
local function Fill(board, being)
    local weapon = being.worn and being.worn.weapon
    if board.weapon ~= weapon then
        board.weapon = weapon
        board.name:Clear()
        if weapon then board.name:AddLeftSp("badge_" .. weapon.kind, nil) else board.name:SetName(being.name) end
    end
    if board.shownLife ~= being.life then
        board.shownLife = being.life
        board.life:Show(being.life < Being.FULL)
        board.rest.fillAmount = being.life / Being.FULL
    end
end

function DlgNames:Step(seconds)
    self.rotation = ZoEngineRoot.ZoCamera:GetMainCameraTransform().Rotation
    for being in pairs(self.boards) do
        if not SizeOver(being) then self:RemoveBoard(being) end
    end
    for _, being in pairs(Online.beings) do
        local size = SizeOver(being)
        if size then
            local board = self.boards[being] or self:NewBoard(being)
            Fill(board, being)
            self:PlaceOver(being, board, size)
        end
    end
    for _, number in pairs(self.numbers) do self:FaceCamera(number) end
    for _, sign in ipairs(self.signs) do
        local size = SizeAt(sign.farthest, sign.at.x, sign.at.y, sign.at.z)
        sign.place:Show(size ~= nil)
        if size then
            sign.place.position = sign.at -- once more, as another screen moves the whole dialog
            self:Size(sign, size * SIGN)
        end
    end
    local chosen = Game.choice and Game.choice.being
    local size = chosen and SizeOver(chosen)
    self:Point(size and chosen or nil, size, seconds)
end

function DlgNames:Point(being, size, seconds)
    if being ~= self.pointedAt then
        self.pointedAt, self.pointedFor = being, 0
        self.arrow.place:Show(being ~= nil)
        if not being then return self.pointer:PlayNone() end
        self.pointer:SetTargetIsEnemy(being.isFoe == true)
        self.pointer:SetCurTargetID(being.number)
        self.pointer:PlayEnter()
    end
    if not being then return end
    self.pointedFor = self.pointedFor + seconds
    if self.pointedFor > ENTERS then self.pointer:PlayLoop() end
    self:PlaceOver(being, self.arrow, size)
end

function DlgNames:ShowHit(being, life, by)
    local hero = Online.beings[Online.number]
    local color = being == hero and SUFFERED or by == hero and OWN or OTHERS
    self:ShowOver(being, tostring(life), (being == hero or by == hero) and 36 or 24, color)
end

-- A text that flies up from somebody.
function DlgNames:ShowOver(being, word, fontSize, color)
    local size = SizeOver(being)
    if not size then return end
    local number = Take(self.number)
    local text = ZoDialog.ZoDlgLabel(number, "Text")
    text.text, text.fontSize, text.color = word, fontSize, color or OTHERS
    number.position = Head(being).Position
    number.localScale = vec3(size, size, size)
    self.numbers[number] = {place = number}
    number:PlayTween(RISE, true, function()
        self.numbers[number] = nil
        number:ReleaseRes()
    end)
end

return DlgNames
