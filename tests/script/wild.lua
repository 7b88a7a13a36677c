-- Calls every member that scripts can see with the worst arguments that pass as its parameters' kinds: plainly, from a
-- callback, a hot fix and a finalizer, and at last without an engine root. In the environment WILD=ZoFoo takes only the
-- classes whose names match, and WILD_SEED=2 makes other choices.

local ROUNDS, ROUNDS_ELSEWHERE = 12, 3
local NAN, INF = 0 / 0, math.huge
local NUMBERS = { 0, 1, -1, 3, 0.5, 2 ^ 31 - 1, -2 ^ 31, 1e30, NAN, INF }
local TEXT = "127.0.0.1" -- as a path it stays in the test's folder, as an address on this machine
local NIL = {} -- in lists
local function Real(value)
    if rawequal(value, NIL) then return nil end
    return value
end
local function Any(list) return list[math.random(#list)] end

local function Matches(name, patterns)
    for _, pattern in ipairs(patterns) do
        if name:find(pattern) then return true end
    end
end
local TAKE_ASSETS = { "ZoDlg", "UIManager", "Entity", "Effect", "Material", "Resource", "Audio" } -- and no files
local ENDINGS = { "Release", "Destroy", "Close", "Clear", "Stop", "Cache", "Reset", "close", "finalize" }

local CallAgain -- set while callbacks and hot fixes call in turn
function Stage.Callback()
    local call = CallAgain
    if not call then return end
    CallAgain = nil
    call()
    CallAgain = call
end

local values = { NIL, true, false, TEXT, {}, { NAN, -1 }, { TEXT }, Stage.Callback, function() error("wild") end }
for _, n in ipairs { 0, 1, -1e30, NAN } do
    local v = vec3(n, n, n)
    for _, value in ipairs { vec2(n, n), v, vec4(n, n, n, n), quat(n, n, n, n), Color(n, n, n, n), Rect(n, n, n, n),
        Box(v, v), Ray(v, v) } do
        table.insert(values, value)
    end
end

local classes, byName = {}, {}
for _, class in ipairs(Offered()) do
    if not class.name:find("^Test%.") then table.insert(classes, class) end -- those of other tests
    byName[class.name] = class
    for _, form in ipairs(class) do form.class = class end
end
table.sort(classes, function(a, b) return a.name < b.name end)

local function Passes(parameter, value)
    return select(2, pcall(Fits, parameter.parameter, Real(value))) == true
end

-- Objects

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

local function KeepMade(worked, made)
    pcall(EndLater, made) -- when it is an entity
    Keep(worked, made)
end

-- Most objects cannot be made, only asked for.
local function MeetObjects()
    for _, class in ipairs(classes) do
        Begin(class.name .. ": meeting")
        Keep(true, Stage.Make(class))
        for _, form in ipairs(class) do
            if form.isGetter or #form == 0 and form.name:find("^Get") then
                Begin(class.name .. "." .. form.name .. ": meeting")
                for _, known in ipairs(#form == 0 and { NIL } or met) do
                    if #form == 0 or Passes(form[1], known) then
                        Keep(pcall(form.call, Real(known)))
                        break
                    end
                end
            end
        end
    end
end

-- Arguments

local function Candidates(form, parameter)
    if parameter.kind == "number" then return NUMBERS end
    if parameter.kind:find("^text") then
        return Matches(form.class.name, TAKE_ASSETS) and { TEXT, "", unpack(Stage.ASSETS) } or { TEXT }
    end
    local all = {}
    local function Offer(value)
        if value ~= nil and Passes(parameter, value) then table.insert(all, value) end
    end
    for _, value in ipairs(values) do Offer(value) end
    local class = byName[parameter.kind]
    if not class then return #all > 0 and all or { NIL } end

    local dead, live = Stage.Make(class), Stage.Make(class)
    for _ = 1, 4 do Offer(live) end
    if pcall(function() dead:Destroy() end) or pcall(function() dead:GetParentDialog():CloseImmediately() end) then
        Offer(dead)
    end
    local most = #all + (form.isConstructor and 500 or 2)
    for _, object in ipairs(met) do
        if #all < most then Offer(object) end
    end
    return #all > 0 and all or { NIL }
end

local function AllCandidates(form)
    Begin(form.class.name .. "." .. form.name .. ": making arguments")
    local candidates = {}
    for i, parameter in ipairs(form) do candidates[i] = Candidates(form, parameter) end
    return candidates
end

-- Calls

local outer = "" -- the call inside which the next ones are made
local function Call(form, chosen, place)
    local first = form.isConstructor and 1 or 0
    local arguments, shown = { form.class.class }, {}
    for i, value in ipairs(chosen) do
        arguments[first + i] = Real(value)
        shown[i] = type(value) == "userdata" and form[i].kind or tostring(Real(value))
    end
    local before = outer
    outer = before .. place .. form.class.name .. "." .. form.name .. "(" .. table.concat(shown, ", ") .. ")"
    Begin(outer)
    local keep = form.isConstructor and KeepMade or Keep
    keep(pcall(form.call, unpack(arguments, 1, first + #form)))
    outer = before
end

local function Choose(candidates)
    local chosen = {}
    for i, all in ipairs(candidates) do chosen[i] = Any(all) end
    return chosen
end

-- A function that calls any member of the class or of the object; every second time one that ends something.
local function Meddler(class, object)
    if not class.others then
        class.others, class.endings = {}, {}
        for _, other in ipairs(classes) do
            for _, form in ipairs(other) do
                if other == class or form[1] and byName[form[1].kind] and object and Passes(form[1], object) then
                    table.insert(Matches(form.name, ENDINGS) and class.endings or class.others, form)
                end
            end
        end
    end
    local left = 3 -- more would let a list that grows with each call never end
    return function()
        left = left - 1
        if left < 0 then return end
        local kind = math.random(5)
        if kind == 1 and Stage.dialog then
            Begin(outer .. " > its dialog closes")
            return pcall(Stage.dialog.CloseImmediately, Stage.dialog)
        end
        local form = Any((kind > 3 and #class.endings > 0 or #class.others == 0) and class.endings or class.others)
        local dialog, chosen = Stage.dialog, Choose(AllCandidates(form))
        Stage.dialog = dialog
        if object and form[1] and Passes(form[1], object) then chosen[1] = object end
        Call(form, chosen, " > ")
    end
end

local function HooksOf(class)
    if not class.hooks then
        class.hooks = {}
        local short = class.name:match("[^.]*$")
        for _, hook in ipairs(HOOKED) do
            if hook:find(short, 1, true) and hook:match("([%w_]+)%.[%w_]+%(") == short then
                table.insert(class.hooks, hook)
            end
        end
    end
    return class.hooks
end

local function Frame(name)
    Begin(name .. ": the frame after")
    pcall(Tick)
    Restore()
    ZoEngine.ZoEngineRoot.PauseUpdate = false
end

-- Each gets a function that makes the call, and has it run somewhere.
local PLACES = {
    function(call)
        local function Loaded() call("in a callback: ") end
        pcall(function() ZoEngine.ZoEngineRoot.ResMgr:GetAsset(Stage.ASSETS[1], Loaded, 1, 0, LOAD_ASYNC.ASYNC) end)
        pcall(Tick)
    end,
    function(call, class)
        local flag = math.random(2)
        hotfix("ZoResourceMan.Tick", flag, function()
            for _, hook in ipairs(HooksOf(class)) do hotfix(hook, flag, Stage.Callback) end
            call("in a hot fix " .. flag .. ": ")
            for _, hook in ipairs(HooksOf(class)) do hotfix(hook, 0) end
        end)
        pcall(Tick)
        hotfix("ZoResourceMan.Tick", 0)
    end,
}

local function Try(form)
    local name = form.class.name .. "." .. form.name
    local candidates = AllCandidates(form)
    for round = 1, #form == 0 and 1 or math.max(#candidates[#form], #form > 1 and ROUNDS or 0) do
        local chosen = Choose(candidates)
        if #form > 0 then chosen[#form] = candidates[#form][round % #candidates[#form] + 1] end
        Call(form, chosen, "")
    end
    for _, Place in ipairs(form.isGetter and {} or PLACES) do
        Frame(name)
        Stage.dialog = nil
        Stage.Clear()
        candidates = AllCandidates(form)
        Place(function(place)
            for _ = 1, ROUNDS_ELSEWHERE do
                local chosen = Choose(candidates)
                CallAgain = Meddler(form.class, type(chosen[1]) == "userdata" and chosen[1] or nil)
                Call(form, chosen, place)
                CallAgain = nil
            end
            Begin(name .. ": the rest of the frame")
        end, form.class)
    end
    Frame(name)
    Stage.Clear()
end

local function TryInFinalizers(class)
    for _, form in ipairs(class) do
        getmetatable(newproxy(true)).__gc = function() Call(form, Choose(AllCandidates(form)), "in a finalizer: ") end
    end
    collectgarbage()
    Frame(class.name)
    Stage.Clear()
end

local share = {}
for index, class in ipairs(classes) do
    if index % SHARES == SHARE and class.name:find(os.getenv("WILD") or "") then table.insert(share, class) end
end

Restore()
MeetObjects()
MeetObjects()
for _, class in ipairs(share) do
    math.randomseed(tonumber(os.getenv("WILD_SEED")) or 1)
    for _, form in ipairs(class) do Try(form) end
    TryInFinalizers(class)
end

MeetObjects()
for _, class in ipairs(share) do
    for _, form in ipairs(class) do
        Begin("ending the root")
        ZoEngine.ZoEngineRoot.DestroyRoot()
        Call(form, Choose(AllCandidates(form)), "without a root: ")
    end
end
Begin("the end")
