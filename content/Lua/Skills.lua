-- The skills of the hero and of all other players. What is seen and heard of them stands in the actions of the model
-- files and in the attacks (x.att.json) that these start.

local Actions = require "Actions"
local ZoEngineUtil = ZoEngine.ZoEngineUtil

-- `lands` seconds into its action a skill hurts its monster, which is when the hit shows: the TriggerTime of the
-- action's attack in Hero.mod.json, and for the lightning the FlyDelayTime of the hit in Lightning.att.json, too. What
-- has a `speed` flies there first, as fast as the FlySpeed in Fireball.att.json.
-- An action starts its attack only at a target. The one for `nobody` needs none: it begins `after` so many seconds, and
-- goes to where the skill is aimed, or that many metres `beyond`. The action `own` is for the player's eyes only.
local Skills = {
    {action = "strike", key = string.byte("1"), lands = 0.3, shape = AIM_TYPE.SECTOR, reach = 2.5, angle = 100, beyond = 1},
    {action = "fireball", key = string.byte("2"), lands = 0.35, speed = 10, shape = AIM_TYPE.CIRCULAR, reach = 7,
     radius = 2, beyond = 0, nobody = "FireballAtPlace.att.bytes", after = 0.35},
    {action = "lightning", key = string.byte("3"), lands = 0.45, shape = AIM_TYPE.RECTANGLE, reach = 8, width = 1.2,
     beyond = 8, nobody = "LightningAhead.att.bytes", after = 0.2, own = "lightningTint"},
}

-- Plays a skill of somebody, who has an `actor`, on a target, who has one too, or at a place. False while he plays it
-- already. The player's own skills are louder than those of others, and they alone shake his picture.
function Skills.Show(user, number, target, place, isOwn)
    local skill, actor = Skills[number], user.actor
    if not skill then return false end
    local how = {target = target and target.actor, shake = isOwn, quiet = not isOwn}
    if not Actions.Play(actor, skill.action, how) then return false end
    if isOwn and skill.own then Actions.Play(actor, skill.own) end
    if skill.nobody and not target then
        Routine.Start(function()
            Routine.Wait(skill.after)
            if user.actor ~= actor then return end -- he has left
            ZoEngineUtil.PlayAttackActionByName(actor, skill.nobody, place, 0, 0, "", true, 1000)
        end)
    end
    return true
end

return Skills
