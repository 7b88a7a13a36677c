-- Calls every member that scripts can see with the worst arguments that pass as its parameters' kinds.
-- WILD=ZoFoo in the environment takes only the classes whose names match.

local ROUNDS = 12
local NAN, INF = 0 / 0, math.huge
local NUMBERS = { 0, 1, -1, 3, 0.5, 2 ^ 31 - 1, -2 ^ 31, 1e30, NAN, INF }
local TEXT = "127.0.0.1" -- the only one: as a path it stays in the test's folder, as an address on this machine
local NIL = {} -- in lists
local function Real(value)
    if rawequal(value, NIL) then return nil end
    return value
end

local values = { NIL, true, false, TEXT, {}, { NAN, -1 }, { TEXT }, function() end, function() error("wild") end }
for _, n in ipairs { 0, 1, -1e30, NAN } do
    local v = vec3(n, n, n)
    for _, value in ipairs { vec2(n, n), v, vec4(n, n, n, n), quat(n, n, n, n), Color(n, n, n, n), Rect(n, n, n, n),
        Box(v, v), Ray(v, v) } do
        table.insert(values, value)
    end
end

local classes = {}
for _, class in ipairs(Offered()) do
    if not class.name:find("^Test%.") then table.insert(classes, class) end -- those of other tests
end
table.sort(classes, function(a, b) return a.name < b.name end)
local byName = {}
for _, class in ipairs(classes) do byName[class.name] = class.class end

local met, places = {}, {} -- the last object of each class that a call gave
local function Keep(_, ...)
    for i = 1, select("#", ...) do
        local value = select(i, ...)
        if type(value) == "userdata" and getmetatable(value) then
            local place = places[getmetatable(value)] or #met + 1
            places[getmetatable(value)], met[place] = place, value
        end
    end
end

local nodes = {}
local function Make(class)
    local isMade, object = pcall(class)
    if isMade then return object end
    local node = Node("wild")
    table.insert(nodes, node)
    isMade, object = pcall(node.AddComponent, node, class)
    return isMade and object or nil
end

local function Candidates(parameter, most)
    if parameter.kind == "number" then return NUMBERS end
    if parameter.kind:find("^text") then return { TEXT } end
    local all = {}
    local function Offer(value)
        local isAlive, fits = pcall(Fits, parameter.parameter, Real(value))
        if isAlive and fits then table.insert(all, value) end
    end
    for _, value in ipairs(values) do Offer(value) end
    local class = byName[parameter.kind]
    if not class then return all end

    local live, dead = Make(class), Make(class)
    if live then Offer(live) Offer(live) end
    if dead and pcall(function() dead:Destroy() end) then Offer(dead) end
    local before = #all
    for _, object in ipairs(met) do
        if #all < before + most then Offer(object) end
    end
    return all
end

local function Try(class, form)
    local name = class.name .. "." .. form.name
    Begin(name .. ": making arguments")
    local candidates = {}
    for i, parameter in ipairs(form) do
        candidates[i] = Candidates(parameter, form.isConstructor and 500 or 2)
        if #candidates[i] == 0 then candidates[i] = { NIL } end
    end
    local first = form.isConstructor and 1 or 0
    for round = 1, #form == 0 and 1 or math.max(#candidates[#form], #form > 1 and ROUNDS or 0) do
        local arguments, shown = { class.class }, {}
        for i, all in ipairs(candidates) do
            local value = Real(all[i == #form and round % #all + 1 or math.random(#all)])
            arguments[first + i] = value
            shown[i] = type(value) == "userdata" and form[i].kind or tostring(value)
        end
        Begin(name .. "(" .. table.concat(shown, ", ") .. ")")
        Keep(pcall(form.call, unpack(arguments, 1, first + #form)))
    end
end

local function Furnish()
    Begin("furnishing")
    if not pcall(Tick) then Restart() end
    Keep(pcall(LoadWalker))
end

-- Most objects cannot be made, only asked for.
local function MeetObjects()
    for _, class in ipairs(classes) do
        Begin(class.name .. ": meeting")
        local object = Make(class.class)
        Keep(true, object)
        for _, form in ipairs(class) do
            if form.isGetter or #form == 0 and form.name:find("^Get") then
                Begin(class.name .. "." .. form.name .. ": meeting")
                for _, known in ipairs(#form == 0 and { NIL } or met) do
                    if #form == 0 or select(2, pcall(Fits, form[1].parameter, known)) == true then
                        Keep(pcall(form.call, Real(known)))
                        break
                    end
                end
            end
        end
    end
    nodes = {} -- these stay
end

Furnish()
MeetObjects()
MeetObjects()

for index, class in ipairs(classes) do
    if index % SHARES == SHARE and class.name:find(os.getenv("WILD") or "") then
        math.randomseed(1)
        Furnish()
        for _, form in ipairs(class) do Try(class, form) end
        Begin(class.name .. ": the frames after")
        pcall(Tick)
        pcall(Tick)
        for _, node in ipairs(nodes) do pcall(node.Destroy, node) end
        nodes = {}
    end
end
Begin("the end")
