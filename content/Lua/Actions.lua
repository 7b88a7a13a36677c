-- Characters do everything by playing actions, which stand in their model files (x.mod.json). The client takes the
-- twenty values of a request in a row; here they have names.

local ZoEngineUtil = ZoEngine.ZoEngineUtil

local Hash = ZoEngineUtil.GetStringHashCode

local NOWHERE = vec3(9000000, 9000000, 9000000)
local LOUD, QUIET = 1000, 30 -- distances by which the client plays sounds in full, or at a quarter of their volume
local PLAIN = {}

local Actions = {}

-- False when the actor has not loaded, lacks the action or plays it already. `how` may be left out, and may have:
--   restart   also when it plays already
--   queue     after what its layer plays now
--   speed     1 unless given
--   target    the actor at which its attacks aim
--   shake     it may shake the camera
--   quiet     its sounds are soft, as another player's
function Actions.Play(actor, name, how)
    how = how or PLAIN
    local action, target = Hash(name), how.target
    local plays = ZoEngineUtil.PlayOrQueueAction(actor, action, 0, 0, -- the action, its variant, its predecessor
        0, 0, how.speed or 1, how.restart or false, -- total time, start, speed
        target and target.GUID or 0, target and target.Position or NOWHERE,
        how.shake or false, 0, -- from what distance
        "", how.quiet and QUIET or LOUD, -- the attack's sound
        0, true, false, false, -- all effects, at full quality
        0.2, how.queue or false) -- seconds between two flinches of a monster
    if not plays and actor and actor:IsLoaded() and not actor:HasAction(action) then
        print(actor.PathName .. " has no action \"" .. name .. "\"")
    end
    return plays
end

function Actions.IsPlaying(actor, name)
    return actor:IsActionPlaying(Hash(name))
end

return Actions
