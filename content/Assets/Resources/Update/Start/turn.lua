-- Turns its node once in nine seconds and lets it float up and down.
local time = 0
local height

function Turn(node, seconds)
    time = time + seconds
    local transform = node.Transform
    local x, y, z = transform:GetPosition()
    height = height or y
    transform:SetPosition(x, height + 0.15 * math.sin(2 * time), z)
    transform:SetEuler(0, 40 * time, 0)
end
