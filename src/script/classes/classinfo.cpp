/*
 * Turns offered C++ classes into Lua tables and metatables, built when first needed. Offer links
 * the infos into a list, from which OpenClasses fills the maps by name and type and finds the
 * bases. A global that Lua does not find reaches PushNamedClass, while C++ asks through PushClass
 * and PushMetatable; where the tables are not there yet, these call Build, which describes the
 * class and hands its members to the function that MAKE_CLASS returns. Descriptions and maps
 * outlive a machine, but the tables' registry numbers hold only until CloseClasses.
 */
#include "script/classes/classinfo.h"

#include "engine/core/callstack.h"
#include "script/classes/member.h"
#include "script/typeinfo.h"

#include <memory>
#include <typeindex>
#include <unordered_map>

namespace script
{

namespace
{

// Set before any constructor runs, so static objects can call Offer in any order.
ClassInfo* firstOffered = nullptr;

/// What scripts see of a class: its own table, and the metatable of its objects.
constexpr char MAKE_CLASS[] = R"lua(
local find = ... -- the class of a full name, true for a namespace, nil for neither
local rawget, rawset, next, tostring = rawget, rawset, next, tostring
local parts = {} -- metatable of a class's objects -> its members, for derived classes

local function found(space, name, key)
    local value = type(key) == "string" and find(name .. key) or nil
    if value == true then
        local inner = name .. key .. "."
        value = setmetatable({}, { __index = function(self, key) return found(self, inner, key) end })
    end
    if value ~= nil then rawset(space, key, value) end
    return value
end
setmetatable(_G, { __index = function(self, key) return found(self, "", key) end })

-- An object's own lists and maps can be walked like tables, and so can the constants of an enumeration.
local pairs_of_table, members = pairs, {}
function pairs(value)
    if type(value) ~= "userdata" then return pairs_of_table(members[value] or value) end
    return getmetatable(value).__next, value
end

local function inherit(own, base)
    for i, inherited in ipairs(parts[base] or {}) do
        for key, member in next, inherited do
            if own[i][key] == nil then own[i][key] = member end
        end
    end
end
jit.off(inherit) -- it runs once for a class, and compiling it takes longer than that

return function(name, base, operations, getters, setters, class_getters, class_setters, construct)
    local own = { operations, getters, setters, class_getters, class_setters }
    inherit(own, base)

    local class = {}
    local function other(_, key)
        local get = class_getters[key]
        if get then return get() end
        local inner = found(class, name .. ".", key)
        if inner == nil then error(name .. " has no member " .. tostring(key), 2) end
        return inner
    end
    local function refuse(getters, key)
        local is_there = getters[key] or rawget(operations, key) ~= nil
        error(name .. (is_there and " does not let scripts write " or " has no member ") .. tostring(key), 3)
    end
    setmetatable(operations, { __index = other })
    setmetatable(class, {
        __index = operations,
        __newindex = function(_, key, value)
            local set = class_setters[key]
            if not set then refuse(class_getters, key) end
            set(value)
        end,
        __call = construct,
        __tostring = function() return name end,
    })
    members[class] = operations

    local object = {
        __newindex = function(self, key, value)
            local set = setters[key]
            if not set then refuse(getters, key) end
            set(self, value)
        end,
    }
    if next(getters) then
        function object.__index(self, key)
            local operation = rawget(operations, key)
            if operation ~= nil then return operation end
            local get = getters[key]
            if get then return get(self) end
            return other(self, key)
        end
    else
        object.__index = operations
    end
    parts[object] = own
    return class, object
end
)lua";

struct Classes
{
    // The keys are views into the infos' names, so that text must live as long as the map.
    std::unordered_map<std::string_view, ClassInfo*> byName; // null for a namespace
    std::unordered_map<std::type_index, ClassInfo*> byType;  // offered ones, and the nearest offered of others met
    std::vector<ClassInfo*> built;                           // those with tables in the machine
    int makeClass = 0;                                       // the function of the base scripts
    int infos = 0;                                           // class table -> ClassInfo
};
Classes classes;

/// The class itself, else its nearest base that is offered.
ClassInfo* Nearest(const std::type_info& type, bool itself = true)
{
    if (itself)
        if (const auto found = classes.byType.find(type); found != classes.byType.end())
            return found->second;
    // The search goes depth first: with bases A and B, an offered ancestor of A is found before B
    // itself is looked at.
    for (const std::type_info* base : BasesOf(type))
        if (ClassInfo* nearest = Nearest(*base))
            return nearest;
    return nullptr;
}

void Describe(ClassInfo& info)
{
    if (info.description)
        return;
    // Set before the hook runs, so a second call for the same class returns at once and no member
    // is entered twice.
    info.description = new Description; // stays for the run, like the class
    if (info.describe)
        info.describe(info);
}

/// Makes the class's table and the metatable of its objects.
void Build(lua_State* L, ClassInfo& info)
{
    // The Lua side finds the inherited members by the base's metatable and copies them, so the
    // base must be complete first.
    if (info.base && !info.base->metatable)
        Build(L, const_cast<ClassInfo&>(*info.base));
    Describe(info);

    const StackGuard guard(L);
    lua_checkstack(L, 24);
    // From here the stack holds the arguments of the Lua function in its order: name, base
    // metatable, one table for each use before CONSTANT, constructor. With first at 1 and five
    // such tables, the name is at 1, the base at 2, the tables at 3 to 7 and the constructor at 8.
    // The values of Member::Use must keep to that order.
    const int first = lua_gettop(L) + 1;
    const std::string name = KindOf(info);
    lua_pushlstring(L, name.data(), name.size());
    if (info.base)
        lua_rawgeti(L, LUA_REGISTRYINDEX, info.base->metatable);
    else
        lua_pushnil(L);
    for (int use = 0; use < static_cast<int>(Member::Use::CONSTANT); ++use)
        lua_newtable(L);
    lua_pushnil(L); // the constructor
    for (const auto& entry : info.description->entries)
    {
        if (entry->use == Member::Use::CONSTRUCTOR)
        {
            PushEntry(L, *entry);
            // Takes the place of the nil pushed above, so the stack is as high as before.
            lua_replace(L, first + 2 + static_cast<int>(Member::Use::CONSTANT));
            continue;
        }
        lua_pushlstring(L, entry->name.data(), entry->name.size());
        // A constant is worked out once, now, and its value goes into the first table beside the
        // operations, where scripts read it without a call.
        if (entry->use == Member::Use::CONSTANT)
            entry->forms.front()->run(L, *entry->forms.front());
        else
            PushEntry(L, *entry);
        lua_rawset(L, first + 2 + (entry->use == Member::Use::CONSTANT ? 0 : static_cast<int>(entry->use)));
    }

    lua_rawgeti(L, LUA_REGISTRYINDEX, classes.makeClass);
    // The function moves below its arguments. With first at 1 and eight arguments the top is then
    // 9, and 9 - 1 gives the count for the call.
    lua_insert(L, first);
    if (lua_pcall(L, lua_gettop(L) - first, 2, 0) != 0)
        throw Error(lua_tostring(L, -1));

    AddObjectFunctions(L);
    // These come last and replace what is already there under the same name: a View's own
    // "__index" takes over from the one the Lua side made.
    for (const Metamethod* own = info.metamethods; own && own->name; ++own)
    {
        PushFunction(L, own->run);
        lua_setfield(L, -2, own->name);
    }
    // Takes the metatable off the stack and leaves the class's table on top for the steps below.
    info.metatable = luaL_ref(L, LUA_REGISTRYINDEX);

    // Lets ClassAt get from a class's table back to its info.
    lua_rawgeti(L, LUA_REGISTRYINDEX, classes.infos);
    lua_pushvalue(L, -2);
    lua_pushlightuserdata(L, &info);
    lua_rawset(L, -3);
    lua_pop(L, 1);
    info.table = luaL_ref(L, LUA_REGISTRYINDEX);
    classes.built.push_back(&info);
}

/// For scripts: the class's table, true for a namespace, nil for neither.
int PushNamedClass(lua_State* L)
{
    const auto found = classes.byName.find(Stack<std::string_view>::Read(L, 1));
    if (found == classes.byName.end())
        return 0;
    ClassInfo* const info = found->second;
    if (!info)
    {
        // For a namespace the Lua side makes a table that asks again with the longer name: after
        // `A` gives true, `A.B` looks for "A.B".
        lua_pushboolean(L, true);
        return 1;
    }
    if (!info->table)
        Build(L, *info);
    lua_rawgeti(L, LUA_REGISTRYINDEX, info->table);
    return 1;
}

} // namespace

std::string ShortName(const std::type_info& type)
{
    const std::string name = engine::ReadableSymbol(type.name());
    // Without a colon rfind gives npos, and npos + 1 wraps to 0, so the whole name is kept.
    return name.substr(name.rfind(':') + 1);
}

ClassInfo& NearestInfo(const std::type_info& type, ClassInfo& otherwise)
{
    if (const auto found = classes.byType.find(type); found != classes.byType.end())
        return *found->second;
    ClassInfo* nearest = Nearest(type);
    // The answer is remembered even when it is the fallback: later calls for this type get the
    // `otherwise` of the first one.
    return *(classes.byType[type] = nearest ? nearest : &otherwise);
}

void PushMetatable(lua_State* L, ClassInfo& info)
{
    if (!info.metatable)
        Build(L, info);
    lua_rawgeti(L, LUA_REGISTRYINDEX, info.metatable);
}

const Crossing* FindCrossing(const std::type_info& type)
{
    // By name: the same type may have several infos, one for each place that did not know the whole class.
    static const std::unordered_map<std::string_view, const Crossing*> all = []
    {
        std::unordered_map<std::string_view, const Crossing*> found;
        const auto add = [&](const Crossing* crossing)
        {
            // The crossing is null for watched classes, for example. Of several crossings for one
            // type name the first stays.
            if (crossing)
                found.try_emplace(crossing->type->name(), crossing);
        };
        // Runs once, at the first call, and describes every offered class to see what its members
        // take and return. A class offered after that adds nothing here.
        for (ClassInfo* info = firstOffered; info; info = info->next)
        {
            Describe(*info);
            add(info->crossing);
            for (const auto& entry : info->description->entries)
                for (const Member* form : entry->forms)
                {
                    add(form->result);
                    for (int i = 0; i < form->count; ++i)
                        add(form->parameters[i].crossing);
                }
        }
        // These kinds can be found even when no offered member uses them. The null pointer only
        // carries the list of types and is not followed.
        const auto addKinds = [&]<class... T>(std::tuple<T...>*) { (add(&crossingOf<T>), ...); };
        addKinds(
            static_cast<std::tuple<bool, char, std::int8_t, std::uint8_t, std::int16_t, std::uint16_t, std::int32_t,
                                   std::uint32_t, std::int64_t, std::uint64_t, float, double, std::string,
                                   std::string_view, const char*, engine::vec2, engine::vec3, engine::vec4,
                                   engine::quat, engine::Color, engine::Rect, engine::Box, engine::Ray, Table, Function,
                                   Value, std::vector<std::string>, std::vector<int>>*>(nullptr));
        return found;
    }();
    const auto found = all.find(type.name());
    return found == all.end() ? nullptr : found->second;
}

const ClassInfo* ClassAt(lua_State* L, int index)
{
    if (!lua_istable(L, index))
        return nullptr;
    // The value is copied before anything else is pushed, because a negative index would then mean
    // another slot.
    lua_pushvalue(L, index);
    lua_rawgeti(L, LUA_REGISTRYINDEX, classes.infos);
    lua_insert(L, -2);
    lua_rawget(L, -2);
    // A table that is no class gives nil in the lookup, and nil gives a null pointer here.
    const auto* info = static_cast<const ClassInfo*>(lua_touserdata(L, -1));
    lua_pop(L, 2);
    return info;
}

void PushClass(lua_State* L, const std::type_info& type)
{
    const auto found = classes.byType.find(type);
    // NearestInfo also stores types that are not offered, with the info of a base for instance.
    // Comparing the types keeps a script from getting the base's table for them.
    if (found == classes.byType.end() || *found->second->type != type)
        return lua_pushnil(L);
    if (!found->second->table)
        Build(L, *found->second);
    lua_rawgeti(L, LUA_REGISTRYINDEX, found->second->table);
}

void Stack<const engine::Type*>::Push(lua_State* L, const engine::Type* type)
{
    if (type)
        PushClass(L, type->Info());
    else
        lua_pushnil(L);
}

const engine::Type* Stack<const engine::Type*>::Read(lua_State* L, int index)
{
    const ClassInfo* const info = ClassAt(L, index);
    // Nil or a missing argument is read as null. A class without an engine type, such as a record,
    // is refused like any other wrong value.
    if (!lua_isnoneornil(L, index) && !(info && info->engineType))
        ThrowWrongKind(L, index, "class");
    return info ? &info->engineType() : nullptr;
}

void Offer(ClassInfo& info, const char* fullName)
{
    // Only a view is kept, so the text must stay for as long as the info is in use.
    info.name = fullName;
    // Each class goes to the front, so the list runs from the last one offered to the first.
    info.next = firstOffered;
    firstOffered = &info;
}

const ClassInfo* FirstOffered()
{
    return firstOffered;
}

std::string KindOf(const ClassInfo& info)
{
    return info.name.empty() ? ShortName(*info.type) : std::string(info.name);
}

void OpenClasses(lua_State* L)
{
    // The maps do not depend on the machine and are filled only for the first one. The registry
    // entries further down are made anew each time.
    if (classes.byName.empty())
    {
        for (ClassInfo* info = firstOffered; info; info = info->next)
        {
            classes.byName[info->name] = info;
            classes.byType[*info->type] = info;
            // "A.B.C" enters "A" and "A.B" as namespaces. try_emplace leaves a class that already
            // has such a name, and a class met later overwrites the null.
            for (std::size_t dot = info->name.find('.'); dot != std::string_view::npos;
                 dot = info->name.find('.', dot + 1))
                classes.byName.try_emplace(info->name.substr(0, dot), nullptr);
        }
        // Needs a second pass: a base can stand after its derived class in the list, and Nearest
        // finds only what is in byType.
        for (ClassInfo* info = firstOffered; info; info = info->next)
            info->base = Nearest(*info->type, false);
    }

    lua_newtable(L);
    classes.infos = luaL_ref(L, LUA_REGISTRYINDEX);
    PushFunction(L, &PushNamedClass);
    RunOwnScript(L, "classes", MAKE_CLASS, 1, 1);
    classes.makeClass = luaL_ref(L, LUA_REGISTRYINDEX);
}

void CloseClasses()
{
    // With 0 in both, the next machine builds the class again instead of using numbers from a
    // closed registry. The description is kept.
    for (ClassInfo* info : classes.built)
        info->metatable = info->table = 0;
    classes.built.clear();
}

} // namespace script
