/*
 * Hands C++ objects, managers and records to Lua as userdata and finds them again from a stack
 * index. A userdata starts with a Held head, which HeldAt knows by its mark; Find and Cast go on
 * from there to the C++ address. PushObject and PushManager first look into the registry table
 * Machine::objects, so an object keeps one userdata while scripts hold it, whereas a record gets a
 * new one with every push. A userdata with an object takes a hold on it, which Collect gives back.
 * OpenObjects makes the table, so it has to run before objects are pushed.
 */
#include "script/classes/object.h"

#include "script/part.h"
#include "script/typeinfo.h"

namespace script
{

const char Held::MARK = 0;

namespace
{

/// Objects of classes without any offered base: they can be held, compared and passed back.
ClassInfo opaque{&typeid(engine::Counted), Holding::COUNTED, nullptr, nullptr, "object"};
// Apart from the one above because the holding decides how Held::object is read: as the object
// itself, or as a watch whose manager may be gone.
ClassInfo opaqueManager{&typeid(engine::Watched), Holding::WATCHED, nullptr, nullptr, "manager"};

/// A record follows its head, unless it is part of an object: then its address does.
void* RecordOf(Held& held)
{
    return held.object ? *static_cast<void**>(held.Record()) : held.Record();
}

int Collect(lua_State* L)
{
    Held* const held = HeldAt(L, 1);
    if (!held)
        return 0;
    // Another finalizer may still reach this userdata. Without the mark HeldAt answers null for
    // it, so the hold can't be given back twice.
    held->mark = nullptr;
    // Lua may collect in a coroutine, so C++ code that runs below sees that state. A null stays
    // null, by which Enter knows that the machine is closing.
    lua_State* const outer = Machine::running;
    if (outer) // not while the machine ends
        Machine::running = L;
    // The object is asked for before the holding: a part of an object is a RECORD too, but has
    // only its hold on the owner to give back. Just a record that lies in the userdata itself is
    // destroyed.
    if (held->object)
        held->object->LetGo();
    else if (held->info->holding == Holding::RECORD)
        held->info->destroy(held->Record());
    Machine::running = outer;
    return 0;
}

int ToText(lua_State* L)
{
    const Held* held = HeldAt(L, 1);
    lua_pushfstring(L, "%s: %p", held ? KindOf(*held->info).c_str() : "object", lua_topointer(L, 1));
    return 1;
}

/// Pushes the value that scripts already have for an object.
bool PushKnown(lua_State* L, const void* object)
{
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::objects);
    lua_pushlightuserdata(L, const_cast<void*>(object));
    lua_rawget(L, -2);
    // Puts the value found over the table. A hit thus leaves one value on the stack, and a miss,
    // once its nil is popped, leaves none.
    lua_replace(L, -2);
    if (lua_touserdata(L, -1)) [[likely]]
        return true;
    lua_pop(L, 1);
    return false;
}

void PushNew(lua_State* L, engine::Counted* object, ClassInfo& info)
{
    if (object->Holders() == 0) // it is just going, and nobody can hold it any more
        return lua_pushnil(L);
    lua_checkstack(L, 8);
    *static_cast<Held*>(lua_newuserdata(L, sizeof(Held))) = {&Held::MARK, &info, object};
    // After the allocation, which may raise a Lua error and would leak the hold, and before the
    // metatable, whose __gc gives it back.
    object->Hold();
    PushMetatable(L, info);
    lua_setmetatable(L, -2);
    // The key is the address. It can't be reused while the entry lives, since the userdata holds
    // the object. The userdata itself stays on the stack as the result.
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::objects);
    lua_pushlightuserdata(L, object);
    lua_pushvalue(L, -3);
    lua_rawset(L, -3);
    lua_pop(L, 1);
}

/// For scripts: whether a value is nil, or an object that was destroyed.
int IsNull(lua_State* L)
{
    const Held* const held = HeldAt(L, 1);
    const bool gone =
        held && held->object && held->info->holding != Holding::RECORD &&
        (held->info->holding == Holding::COUNTED ? held->object->IsDestroyed()
                                                 : !static_cast<engine::Watched::Watch*>(held->object)->object);
    lua_pushboolean(L, gone || lua_isnoneornil(L, 1));
    return 1;
}

} // namespace

Held* HeldAt(lua_State* L, int index)
{
    // The size is checked first, as a userdata of another module may be too short to have a mark
    // to read.
    if (lua_type(L, index) != LUA_TUSERDATA || lua_objlen(L, index) < sizeof(Held))
        return nullptr;
    auto* const held = static_cast<Held*>(lua_touserdata(L, index));
    return held->mark == &Held::MARK ? held : nullptr;
}

void* Cast(const Held& held, const std::type_info& wanted)
{
    if (held.info->holding == Holding::RECORD)
        return nullptr;
    if (held.info->holding == Holding::COUNTED)
        return CastObject(held.object, typeid(engine::Counted), wanted);
    engine::Watched* const manager = static_cast<engine::Watched::Watch*>(held.object)->object;
    return manager ? CastObject(manager, typeid(engine::Watched), wanted) : nullptr;
}

Found Find(lua_State* L, int index, const ClassInfo& wanted)
{
    Held* const held = HeldAt(L, index);
    if (!held || held->info->holding != wanted.holding)
        return {};
    void* root = held->object;
    if (wanted.holding == Holding::WATCHED)
        root = static_cast<engine::Watched::Watch*>(held->object)->object;
    const bool known = held->info->IsBelow(wanted);
    if (wanted.holding == Holding::RECORD)
        return {nullptr, known ? RecordOf(*held) : nullptr};
    // Comes before the classes are compared, so a manager that has ended throws even where an
    // unrelated manager class is wanted.
    if (!root)
        throw Error("this " + KindOf(*held->info) + " has ended");
    // A class known to be below the wanted one needs no dynamic cast: ObjectAt gets there from the
    // root by static_cast. Otherwise Cast asks the object's real class, which may be further
    // derived than its ClassInfo tells.
    return known ? Found{root, nullptr} : Found{nullptr, Cast(*held, *wanted.type)};
}

void ThrowWrongObject(lua_State* L, int index, const ClassInfo& wanted)
{
    const Held* held = HeldAt(L, index);
    const std::string got = held ? KindOf(*held->info) : lua_typename(L, lua_type(L, index));
    throw WrongKind(index, KindOf(wanted) + " expected, got " + got);
}

void PushObject(lua_State* L, engine::Counted* object)
{
    // Asked before the lookup, so a destroyed object becomes nil even if scripts still have a
    // userdata for it.
    if (!object || object->IsDestroyed())
        lua_pushnil(L);
    else if (!PushKnown(L, object))
        PushNew(L, object, NearestInfo(typeid(*object), opaque));
}

void PushManager(lua_State* L, engine::Watched* manager)
{
    if (!manager)
        return lua_pushnil(L);
    // The watch is what gets held and serves as the key, so scripts holding it don't keep the
    // manager alive.
    engine::Watched::Watch* const watch = manager->GetWatch().Get();
    if (!PushKnown(L, watch))
        PushNew(L, watch, NearestInfo(typeid(*manager), opaqueManager));
}

void* PushRecord(lua_State* L, ClassInfo& info, std::size_t size)
{
    lua_checkstack(L, 8);
    // It has no metatable until FinishRecord, so if making the record throws, Collect never
    // destroys a half-made one.
    auto* held = static_cast<Held*>(lua_newuserdata(L, sizeof(Held) + size));
    *held = {&Held::MARK, &info, nullptr};
    return held->Record();
}

void FinishRecord(lua_State* L, ClassInfo& info)
{
    PushMetatable(L, info);
    lua_setmetatable(L, -2);
}

void PushPart(lua_State* L, ClassInfo& info, engine::Counted& owner, void* record)
{
    // The room behind the head takes only the record's address, which RecordOf follows once the
    // head's object is set. Owner and hold must be in place before FinishRecord, or Collect would
    // take that address for a record to destroy.
    void* const place = PushRecord(L, info, sizeof record);
    *static_cast<void**>(place) = record;
    (static_cast<Held*>(place) - 1)->object = &owner;
    owner.Hold();
    FinishRecord(L, info);
}

std::vector<HeldObject> HeldObjects()
{
    std::vector<HeldObject> all;
    lua_State* const L = Machine::running;
    if (!L)
        return all;
    const StackGuard guard(L);
    lua_rawgeti(L, LUA_REGISTRYINDEX, Machine::objects);
    for (lua_pushnil(L); lua_next(L, -2); lua_pop(L, 1))
    {
        // PushNew alone fills this table, so every value has a head and an object, and records
        // don't turn up here. Destroyed objects that are still held do.
        engine::Counted* object = HeldAt(L, lua_gettop(L))->object;
        const std::type_info* type = &typeid(*object);
        if (const auto* watch = dynamic_cast<const engine::Watched::Watch*>(object))
        {
            if (!watch->object)
                continue;
            type = &typeid(*watch->object);
            object = nullptr;
        }
        const engine::Type* const known = engine::Type::Of(*type);
        const ClassInfo& info = NearestInfo(*type, opaque);
        const bool named = known && !known->FullName().empty();
        all.push_back({type,
                       named                 ? known->FullName()
                       : *info.type == *type ? KindOf(info)
                                             : ShortName(*type),
                       object});
    }
    return all;
}

void AddObjectFunctions(lua_State* L)
{
    // Set directly, not by PushFunction: Enter returns at once while the machine closes, and the
    // holds would never be given back.
    lua_pushcfunction(L, &Collect);
    lua_setfield(L, -2, "__gc");
    lua_pushcfunction(L, &ToText);
    lua_setfield(L, -2, "__tostring");
}

void OpenObjects(lua_State* L)
{
    lua_newtable(L);
    lua_newtable(L);
    // Weak values: the table finds a userdata again but doesn't keep it from being collected.
    lua_pushliteral(L, "v");
    lua_setfield(L, -2, "__mode");
    lua_setmetatable(L, -2);
    Machine::objects = luaL_ref(L, LUA_REGISTRYINDEX);
    lua_pushcfunction(L, &IsNull);
    lua_setglobal(L, "isnull");
}

} // namespace script
