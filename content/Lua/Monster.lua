-- A monster. tools/world.py says where it goes and whom it strikes.

local Actions = require "Actions"
local Other = require "Other"

local Monster = Other:Class {
    model = "Assets&Resources&Model&Monster&Monster.mod.bytes",
    layer = 14,
    kind = ENTITY_TYPE.MONSTER,
    mass = 90,
    pace = "walk",
    isFoe = true,
    lifeColor = Color(0.88, 0.25, 0.22, 1),
}

function Monster:Appear()
    Other.Appear(self)
    Actions.Play(self.actor, "appear")
end

return Monster
