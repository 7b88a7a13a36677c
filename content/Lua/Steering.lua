-- Which way the player wants to run: by the joystick or the keys W, A, S and D. Up is away from the camera.
-- The keys work only while the joystick is seen.

local Dialog = require "Dialog"

local W, A, S, D = string.byte("wasd", 1, 4)

local Steering = {}
Steering.__index = Steering

local function Axis(less, more)
    return (Input.IsKeyHeld(more) and 1 or 0) - (Input.IsKeyHeld(less) and 1 or 0)
end

-- `follow` is the camera.
function Steering.New(follow)
    local steering = setmetatable({follow = follow, x = 0, y = 0}, Steering)
    -- The events belong to the class, so it does not matter which dialog has the joystick. The end brings (0, 0).
    steering.push = function(x, y) steering.x, steering.y = x, y end
    UIJoystick.On_JoystickMove = UIJoystick.On_JoystickMove + steering.push
    UIJoystick.On_JoystickMoveEnd = UIJoystick.On_JoystickMoveEnd + steering.push
    return steering
end

-- A direction of the world, or nil to stand. Ask once a frame: the joystick tells of a move in every frame, and says
-- nothing while the thumb rests in its middle.
function Steering:TakeWay()
    local x, y = self.x, self.y
    self.x, self.y = 0, 0
    if x == 0 and y == 0 and Dialog.IsShown("DlgMain") then x, y = Axis(A, D), Axis(S, W) end
    if x == 0 and y == 0 then return nil end
    local angle = math.rad(self.follow.yaw) + math.atan2(x, y)
    return vec3(math.sin(angle), 0, math.cos(angle))
end

function Steering:Leave()
    UIJoystick.On_JoystickMove = UIJoystick.On_JoystickMove - self.push
    UIJoystick.On_JoystickMoveEnd = UIJoystick.On_JoystickMoveEnd - self.push
end

return Steering
