-- The way of somebody who is moved elsewhere. He is shown a little late, so that his next place is known before he has
-- reached the last. Behind a pause of the link he hurries, until he is no later than before.

local LEAST, MOST = 0.2, 0.5 -- seconds by which he is late, from a good link to a bad one

local Trail = {}
Trail.__index = Trail

-- `place` is where he stands, and `yaw` the way he looks, in degrees from north.
function Trail.New(place, yaw)
    return setmetatable({place = place, yaw = yaw, runs = false, ahead = {}, behind = 0, late = LEAST}, Trail)
end

-- He gets there that many seconds after the last place.
function Trail:Add(seconds, place, yaw, runs)
    table.insert(self.ahead, {seconds = seconds, place = place, yaw = yaw, runs = runs})
    self.behind = self.behind + seconds
end

-- He looks that way, also on the rest of his way.
function Trail:Turn(yaw)
    self.yaw = yaw
    for _, stop in ipairs(self.ahead) do stop.yaw = yaw end
end

-- False while he has nowhere to go.
function Trail:Step(seconds)
    local stop = self.ahead[1]
    if not stop then
        if self.runs then self.late = math.min(self.late + 0.1, MOST) end -- he would have run on
        self.runs, self.behind = false, 0
        return false
    end
    local rest = seconds * (1 + self.behind - self.late)
    while stop and rest > 0 do
        local part = math.min(rest, stop.seconds)
        local share = part < stop.seconds and part / stop.seconds or 1
        self.place = self.place:Lerp(stop.place, share)
        self.yaw = self.yaw + ((stop.yaw - self.yaw + 180) % 360 - 180) * share
        -- Who stops there runs until then.
        self.runs = stop.runs or self.runs and share < 1 and self.place ~= stop.place
        rest, stop.seconds, self.behind = rest - part, stop.seconds - part, self.behind - part
        if share == 1 then
            table.remove(self.ahead, 1)
            stop = self.ahead[1]
        end
    end
    return true
end

return Trail
