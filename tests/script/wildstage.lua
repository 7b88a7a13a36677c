-- Live objects for wild.lua, of the classes whose objects scripts cannot simply make. Each is new, so that no call finds
-- what an earlier one has left of it.

Stage = {}

local function Asset(name) return "Assets&Resources&" .. name end
Stage.ASSETS = { Asset("crate.prefab"), Asset("pixel.tga"), Asset("walker.mod.bytes") }

local made = {} -- functions that take it away again
local function Until(clear, object)
    table.insert(made, function() clear(object) end)
    return object
end

function Stage.Clear()
    local all = made
    made = {}
    for _, clear in ipairs(all) do pcall(clear) end
end

local function Load(name) return ZoEngine.ZoEngineRoot.ResMgr:GetAsset(Asset(name), 0) end

local function Walker()
    return Until(function(walker) ZoEngine.ZoEngineRoot.ActorEntityPool:ReleaseActorEntity(walker) end, LoadWalker())
end

local function Effect()
    local param = ZoEntityParam(Asset("crate.prefab"))
    param.AsyncType = LOAD_ASYNC.SYNC
    return Until(ZoEngine.ZoEngineUtil.CacheEffect, ZoEngine.ZoEngineRoot.EffectPool:LoadEffect(param))
end

local function Dialog(name)
    Stage.dialog = ZoDialog.UIManager.Instance:OpenDialog(name or "127.0.0.1", true, true, false)
    return Until(Stage.dialog.CloseImmediately, Stage.dialog)
end

local function Wrapper(name)
    local class = ZoDialog[name]
    local wrapper = class(Dialog(name), "List")
    assert(not wrapper.IsNull)
    pcall(function() wrapper:InitView(3, Stage.Callback, Stage.Callback) end) -- a list
    pcall(function() wrapper:UpdateView(0) end)
    return wrapper
end

local function Like(name)
    return function() return Wrapper(name) end
end

local function CellOf(list)
    return function() return Wrapper(list):GetCell(0) end
end

local function Aim()
    local look = ZoAimParam(AIM_TYPE.CIRCULAR)
    look.AimPathName = Asset("sword.prefab")
    local aim = ZoEngine.ZoEngineUtil.GetAim(look)
    return Until(aim.Stop, aim)
end

local function Database()
    local database = sqlite3.open_memory()
    database:exec("create table t(a, b); insert into t values (1, 'a'), (2, null)")
    return Until(database.close, database)
end

local function Statement()
    local statement = Database():prepare("select * from t where a >= coalesce(?, 0)")
    statement:step()
    return statement
end

local function File()
    local file = ZoBinaryFile()
    file:OpenMem("\1\0\0\0\2abcdefgh", OPEN_MODE.OPEN_READ)
    return file
end

local MAKERS = {
    ["sqlite3.Database"] = Database,
    ["sqlite3.Statement"] = Statement,
    ["ZoDialog.ZoDlgPanel"] = Dialog,
    ["ZoDialog.ZoDlgChild"] = function() return Dialog():GetDialogs()[1] end,
    ["ZoDialog.ZoDlgStellet"] = function() return ZoDialog.ZoDlgStellet(Dialog(), "List") end,
    ["ZoDialog.ZoDlgCustomContainer"] = function()
        return ZoDialog.ZoDlgCustomContainer(Dialog(), Stage.dialog:GetStellet(false):Find("List"))
    end,
    ["ZoDialog.ZoDlgObjectBase"] = Like("ZoDlgButton"),
    ["ZoDialog.ZoDlgObject"] = Like("ZoDlgButton"),
    ["ZoDialog.ZoDlgInitBase"] = Like("ZoDlgButton"),
    ["ZoDialog.ZoDlgViewBase"] = Like("ZoDlgButton"),
    ["ZoDialog.ZoDlgBasicSprite"] = Like("ZoDlgSprite"),
    ["ZoDialog.ZoDlgJoystickBase"] = Like("ZoDlgJoystick"),
    ["ZoDialog.ZoDlgTweener"] = function() return ZoDialog.ZoDlgTweener(Dialog(), "List/Text") end,
    ["ZoDialog.ZoDlgCellViewBase"] = Like("ZoDlgScrollView"),
    ["ZoDialog.ZoDlgDynGridViewBase"] = Like("ZoDlgGridView"),
    ["ZoDialog.ZoDlgCell"] = CellOf("ZoDlgGridView"),
    ["ZoDialog.ZoDlgTabCell"] = CellOf("ZoDlgTabView"),
    ["ZoDialog.ZoDlgCenterScrollCell"] = CellOf("ZoDlgCenterScrollView"),
    ["ZoDialog.ZoDlgFoldingScrollCell"] = CellOf("ZoDlgFoldingScrollView"),
    ["Routine.Handle"] = function() return Routine.Start(Routine.Wait) end,
    BinaryReader = function() return File().Reader end,
    BinaryWriter = function()
        local file = ZoBinaryFile()
        file:OpenWriter("12345678")
        return file.Writer
    end,
    Gesture = NewGesture,
    Material = function() return Load("coat.mat"):Clone() end,
    Renderer = function() return Walker():GetEntityRender() end,
    Texture = function() return Load("pixel.tga") end,
    ZoActorEntity = Walker,
    ZoAim = Aim,
    ZoBinaryFile = File,
    ZoEffect = Effect,
    ZoEntity = Walker,
    ZoFile = File,
    ZoMaterialMan = function() return Walker().MaterialMan end,
    octets = function() return octets.copy("\1\2abcdefgh") end,
}

local function Component(class)
    local node = Node("wild")
    return Until(node.Destroy, node):AddComponent(class)
end

-- Nil where objects can only be met.
function Stage.Make(class)
    local function Attempt(make, ...)
        local isMade, object = pcall(make, ...)
        return isMade and object or nil
    end
    return Attempt(MAKERS[class.name]) or Attempt(Wrapper, class.name:match("^ZoDialog%.(Zo.*)")) or
        Attempt(class.class) or Attempt(Component, class.class)
end

-- Every event of every dialog's script.
local events = { __index = function() return function() Stage.Callback() return false end end }
hotfix("ZoDlgObject.NewLuaTable", 3, function() return setmetatable({}, events) end)
