-- What a character wears and carries. Coats and weapons arrive a few frames after they are asked for; until then the
-- character keeps what it has. The actor must have loaded.

local ZoEngineUtil = ZoEngine.ZoEngineUtil

local FOLDER = "Assets&Resources&Model&"

local Wardrobe = {
    coats = {tunic = FOLDER .. "Hero&Body.prefab", armour = FOLDER .. "Hero&Armour.prefab"},
    weapons = {sword = FOLDER .. "Sword.prefab", staff = FOLDER .. "Staff.prefab"},
}

-- Another coat comes undyed.
function Wardrobe.Wear(actor, coat)
    actor:SetModelSkin(Wardrobe.coats[coat], SkinModelType.Body)
end

-- Colours the coat, also one that is still on its way; `trim` may be left out. A colour's alpha is how much it covers.
function Wardrobe.Dye(actor, cloth, trim)
    ZoEngineUtil.FashionDyeing(actor, trim and 2 or 1, cloth, trim or cloth, SkinModelType.Body)
end

-- Without a weapon the hand is emptied.
function Wardrobe.Hold(actor, weapon)
    local id = BONE_DEFINE_ID
    if not weapon then return actor:RemoveAttacher(id.RightHandHanger) end
    -- The weapon's own point meets that of the hand.
    actor:EquipAttacher(id.RightHandHanger, Wardrobe.weapons[weapon], id.HHRightHandWeapon, id.CCWeapon)
end

-- Hangs a ram on him. The actions "sit" and "ride" of Hero.mod.json set him on it.
function Wardrobe.Saddle(actor, rides)
    local id = BONE_DEFINE_ID
    if not rides then return actor:RemoveAttacher(id.RideHanger) end
    actor:EquipAttacher(id.RideHanger, FOLDER .. "Ram&Ram.mod.bytes", id.HHRide, id.CCRide)
end

return Wardrobe
