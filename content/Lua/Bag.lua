-- What the player owns, and what of it the hero wears, also when the game starts again.

local Texts = require "Texts"
local Wardrobe = require "Wardrobe"

local COUNT = 1000
local QUALITIES = { "plain", "fine", "rare", "royal" }
local HUES = { "crimson", "moss", "sky", "violet", "sand" }
-- First those that change the hero, who wears a tunic and a sword.
local KINDS = {
    { kind = "armour", slot = "coat", grades = QUALITIES },
    { kind = "staff", slot = "weapon", grades = QUALITIES },
    { kind = "dye", slot = "dye", grades = HUES },
    { kind = "tunic", slot = "coat", grades = QUALITIES },
    { kind = "sword", slot = "weapon", grades = QUALITIES },
}
local COLORS = {
    plain = Color(0.957, 0.925, 0.847, 1), fine = Color(0.5, 0.84, 0.54, 1),
    rare = Color(0.45, 0.7, 1, 1), royal = Color(0.95, 0.64, 0.24, 1),
    crimson = Color(0.85, 0.18, 0.22, 1), moss = Color(0.35, 0.62, 0.28, 1), sky = Color(0.35, 0.68, 0.92, 1),
    violet = Color(0.62, 0.4, 0.85, 1), sand = Color(0.9, 0.78, 0.48, 1),
}

local UNDYED = Color(1, 1, 1, 0)

-- worn: an item for each of the slots, and whether he rides
local Bag = { items = {}, worn = { rides = false }, SLOTS = { "weapon", "coat", "dye" } }

for number = 0, COUNT - 1 do
    local model, round = KINDS[number % #KINDS + 1], math.floor(number / #KINDS)
    local grade = model.grades[(round + number % #KINDS * 3 + 4) % #model.grades + 1]
    table.insert(Bag.items, { number = number + 1, kind = model.kind, slot = model.slot, grade = grade, level = round + 1 })
end
Bag.worn.weapon = Bag.items[#KINDS]
for _, slot in ipairs(Bag.SLOTS) do
    local item = Bag.items[Preferences.GetInt("worn " .. slot, 0)]
    if item and item.slot == slot then Bag.worn[slot] = item end
end

function Bag.PutOn(item)
    Bag.worn[item.slot] = item
    Preferences.SetInt("worn " .. item.slot, item.number)
    Preferences.Save()
end

-- All of them without a slot.
function Bag.ItemsFor(slot)
    local found = {}
    for _, item in ipairs(Bag.items) do
        if item.slot == (slot or item.slot) then table.insert(found, item) end
    end
    return found
end

function Bag.NameOf(item)
    return Texts[item.grade]:format(Texts[item.kind])
end

function Bag.Picture(item, sprite)
    sprite.spriteName = item.kind
    sprite.color = COLORS[item.grade]
end

-- Gives a loaded actor what the hero wears, or what is given. A better coat has a trim in its grade's colour.
function Bag.Dress(actor, worn)
    worn = worn or Bag.worn
    if worn.weapon then Wardrobe.Hold(actor, worn.weapon.kind) end
    if worn.coat then Wardrobe.Wear(actor, worn.coat.kind) end
    if not worn.coat and not worn.dye then return end
    local trim = worn.coat and worn.coat.grade ~= "plain" and COLORS[worn.coat.grade]
    Wardrobe.Dye(actor, worn.dye and COLORS[worn.dye.grade] or UNDYED, trim or UNDYED)
end

-- Whether all of that has arrived.
function Bag.IsDressed(actor, worn)
    worn = worn or Bag.worn
    return actor:IsResLoaded(ZoMODEL_TYPE.SKIN) and (not worn.weapon or actor:IsResLoaded(ZoMODEL_TYPE.ATTACH))
end

return Bag
