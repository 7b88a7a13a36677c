-- Tabs, a list of the items, and the hero, who puts on what is dropped on the portrait.

local Bag = require "Bag"
local Dialog = require "Dialog"
local Game = require "Game"
local Online = require "Online"
local Portrait = require "Portrait"
local Texts = require "Texts"

local DlgBag = Dialog.Class()

function DlgBag:OnCreate()
    self.chosen = self:Part(ZoDialog.ZoDlgLabel, "Window/Chosen")
    self.bar = self:Part(ZoDialog.ZoDlgStellet, "Window/List/Bar")
    self:CreatePortrait()
    self:CreatePouch()
    self:CreateList()

    self.tabs = self:Part(ZoDialog.ZoDlgTabView, "Window/Tabs")
    Dialog.SetCellScript(self.tabs, "Cell")
    self.tabs:InitTabView({ Texts.bagAll, Texts.bagWeapons, Texts.bagCoats, Texts.bagDyes }, function(tab)
        self:ShowItems(Bag.ItemsFor(Bag.SLOTS[tab.Index])) -- the first one, 0, shows all
    end)
    self.tabs:UpdateView(0) -- selects the first tab, which fills the list
end

-- The client counts cells from 0.
function DlgBag:CreateList()
    local carried = self:Part(ZoDialog.ZoDlgSprite, "Window/Hand/Carried")
    local function take(item)
        self.inHand = item
        Bag.Picture(item, carried)
    end
    local function fill(cell) cell:GetLuaTable():Fill(self.items[cell.Index + 1], take) end
    local function choose(cell) self.chosen.text = Bag.NameOf(self.items[cell.Index + 1]) end

    self.list = self:Part(ZoDialog.ZoDlgRecycleScrollView, "Window/List")
    Dialog.SetCellScript(self.list, "BagCell")
    self.list:InitView(0, fill, choose)
end

function DlgBag:ShowItems(items)
    self.items = items
    self.chosen.text = ""
    self.list:SetCellCount(#items)
    self.list:UpdateView(-1) -- none is chosen yet
end

function DlgBag:CreatePortrait()
    self.portrait = Portrait.New(self, "Window/Portrait")
    local frame = self:Part(ZoDialog.ZoDlgStellet, "Window/Portrait/Frame")
    local target = self:Part(ZoDialog.ZoDlgDragDropTargetObj, "Window/Portrait")
    target:SetDragHoverEnterCallback(function()
        frame:Show()
        self:PlayPouch("cheer")
    end)
    target:SetDragHoverExitCallback(function()
        frame:Hide()
        self:PlayPouch()
    end)
    target:SetDragReleaseCallback(function() self:PutOn(self.inHand) end)
end

-- A flat figure from the folder Effect/UI/Prefabs. It plays its own clip, and others when it is told to.
function DlgBag:CreatePouch()
    self:Part(ZoDialog.ZoDlgStellet, "Window/Pouch"):AddSkelvor("Pouch.prefab", function(effect)
        self.pouch = effect:GetSkelvorAimation()
    end)
end

function DlgBag:PlayPouch(clip)
    if not isnull(self.pouch) then self.pouch:Play(clip) end
end

-- One who has not loaded yet dresses when it appears.
function DlgBag:PutOn(item)
    Bag.PutOn(item)
    for _, figure in ipairs { self.portrait, Game.hero } do
        if figure.isThere then Bag.Dress(figure.actor) end
    end
    Online.Wear()
end

DlgBag.OnScreenSizeChanged = Portrait.PlaceCamera

function DlgBag:OnRelease()
    self.portrait:Leave()
end

return DlgBag
