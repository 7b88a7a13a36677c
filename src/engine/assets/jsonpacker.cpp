/*
 * Turns a JSON record into the packed form that mWriter builds, and stores the values in the
 * caller's variables on the way. The caller asks for one field after another; each call finds the
 * JSON value, checks it, sets the variable and writes it. An absent field leaves the variable
 * alone and writes nothing. mOpen is the stack of records and lists being read, and mField the
 * last field asked for; together they give the path in an error. Each successful Begin needs its
 * End, and Finish comes last.
 */
#include "engine/assets/jsonpacker.h"

#include "engine/assets/assets.h"
#include "engine/assets/nosuch.h"
#include "engine/core/curve.h"
#include "engine/core/node.h"
#include "engine/services/text.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace engine
{

JsonPacker::JsonPacker(const nlohmann::json& json, bool strict) : mStrict(strict)
{
    // Pushed before the check, since Fail walks mOpen. The empty name keeps the outermost record
    // out of the paths. Only a pointer is kept, so the JSON must outlive the packer.
    mOpen.push_back({&json, "", 0, {}});
    if (!json.is_object())
        Fail("an object {...} is expected");
}

/// Items of a list go by their own name or type, where they have one.
static std::string NameOfItem(const nlohmann::json& item, const std::string& number)
{
    for (const char* key : {"name", "type"})
        if (item.is_object() && item.contains(key) && item[key].is_string())
            return item[key].get<std::string>();
    return number;
}

// Joins the names on the stack and adds the field. An item of a list shows its name or type
// instead of its number, so isItem remembers whether the level above is a list: for "speed" in the
// first of "nodes", named "Door", the message begins with nodes/Door/speed.
void JsonPacker::Fail(const std::string& reason) const
{
    std::string path;
    bool isItem = false;
    for (const Open& open : mOpen)
    {
        if (!open.name.empty())
            path += (isItem ? NameOfItem(*open.json, open.name) : open.name) + "/";
        isItem = open.json->is_array();
    }
    path += mField;
    if (path.ends_with('/')) // the record or list itself
        path.pop_back();
    throw std::runtime_error(path.empty() ? reason : path + ": " + reason);
}

// In a list the name is ignored and each call moves on to the next item, so the caller may ask
// only as often as the count from BeginList says. In a record the name is noted as known even if
// the field is absent, which lets CheckKnown list it. mField is set before the search, so a later
// Fail names the right field.
const nlohmann::json* JsonPacker::Find(const char* name)
{
    Open& open = mOpen.back();
    if (open.json->is_array())
    {
        mField = std::to_string(open.next);
        return &(*open.json)[open.next++];
    }
    if (!name) // a value that only older binary records hold
        return nullptr;
    mField = name;
    open.known.emplace(name);
    const auto found = open.json->find(name);
    return found == open.json->end() ? nullptr : &*found;
}

void JsonPacker::CheckKnown() const
{
    const Open& open = mOpen.back();
    if (!mStrict || !open.json->is_object())
        return;
    std::vector<std::string> unknown; // all, since a misspelt one may be what makes the others unknown
    for (const auto& [key, value] : open.json->items())
        if (!open.known.contains(key))
            unknown.push_back('"' + key + '"');
    if (!unknown.empty())
        Fail("unknown field " + Join(unknown, ", ") + "; known are " +
             Join(std::vector(open.known.begin(), open.known.end()), ", "));
}

std::string JsonPacker::Finish()
{
    // Otherwise an error about unknown fields would carry the name of the last field read as well.
    mField.clear();
    CheckKnown();
    return mWriter.Finish();
}

// Values

template <class T>
void JsonPacker::Integer(const char* name, PackedKind kind, T& value)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    if (!json->is_number_integer())
        Fail("a whole number is expected");
    const auto number = json->get<std::int64_t>();
    // Compared in 64 bits before the cast, so that 256 for a byte is refused and does not become
    // 0.
    if (number < std::numeric_limits<T>::min() || number > std::int64_t{std::numeric_limits<T>::max()})
        Fail("the number is out of range");
    value = static_cast<T>(number);
    mWriter.Plain(name, kind, &value);
}

// The pointer leads to the first of several floats that must lie side by side in the caller's
// type. The JSON lists them in the same order.
void JsonPacker::Floats(const char* name, PackedKind kind, float* values, std::size_t count)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    if (!json->is_array() || json->size() != count)
        Fail(std::to_string(count) + " numbers [...] are expected");
    for (std::size_t i = 0; i < count; ++i)
    {
        if (!(*json)[i].is_number())
            Fail(std::to_string(count) + " numbers [...] are expected");
        values[i] = (*json)[i].get<float>();
    }
    mWriter.Plain(name, kind, values);
}

void JsonPacker::operator()(const char* name, bool& value)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    if (!json->is_boolean())
        Fail("true or false is expected");
    value = json->get<bool>();
    mWriter.Plain(name, PackedKind::Bool, &value);
}
void JsonPacker::operator()(const char* name, std::uint8_t& value)
{
    Integer(name, PackedKind::Byte, value);
}
void JsonPacker::operator()(const char* name, std::int16_t& value)
{
    Integer(name, PackedKind::Short, value);
}
void JsonPacker::operator()(const char* name, std::int32_t& value)
{
    Integer(name, PackedKind::Int, value);
}
void JsonPacker::operator()(const char* name, std::uint32_t& value)
{
    Integer(name, PackedKind::Unsigned, value);
}
void JsonPacker::operator()(const char* name, std::int64_t& value)
{
    Integer(name, PackedKind::Long, value);
}

void JsonPacker::operator()(const char* name, float& value)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    if (!json->is_number())
        Fail("a number is expected");
    value = json->get<float>();
    mWriter.Plain(name, PackedKind::Float, &value);
}

void JsonPacker::operator()(const char* name, std::string& value)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    if (!json->is_string())
        Fail("a text is expected");
    value = json->get<std::string>();
    mWriter.Text(name, value);
}

void JsonPacker::operator()(const char* name, vec2& value)
{
    Floats(name, PackedKind::Floats2, &value.x, 2);
}
void JsonPacker::operator()(const char* name, vec3& value)
{
    Floats(name, PackedKind::Floats3, &value.x, 3);
}
void JsonPacker::operator()(const char* name, vec4& value)
{
    Floats(name, PackedKind::Floats4, &value.x, 4);
}
void JsonPacker::operator()(const char* name, quat& value)
{
    Floats(name, PackedKind::Floats4, &value.x, 4);
}
void JsonPacker::operator()(const char* name, Color& value)
{
    Floats(name, PackedKind::Floats4, &value.r, 4);
}
void JsonPacker::operator()(const char* name, Rect& value)
{
    Floats(name, PackedKind::Floats4, &value.x, 4);
}
void JsonPacker::operator()(const char* name, Box& value)
{
    Floats(name, PackedKind::Box, &value.centre.x, 6);
}

void JsonPacker::operator()(const char* name, Curve& value)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    // A curve may be a record or just its list of keys, which is wrapped into a record here. mOpen
    // points to this local copy, so EndRecord must take it off before the method returns. It is
    // pushed by hand because BeginRecord would search the enclosing JSON again.
    const nlohmann::json record = json->is_object() ? *json : nlohmann::json{{"keys", *json}};
    mOpen.push_back({&record, mField, 0, {}});
    mWriter.Begin(name, PackedKind::Record);
    if (std::size_t count = 0; BeginList("keys", count))
    {
        value.keys.assign(count, {});
        for (Curve::Key& key : value.keys)
        {
            const nlohmann::json& numbers = *Find(nullptr);
            if (!numbers.is_array() || (numbers.size() != 2 && numbers.size() != 4) ||
                !std::ranges::all_of(numbers, &nlohmann::json::is_number))
                Fail("[time, value] or [time, value, inSlope, outSlope] is expected");
            // Two numbers leave the slopes to the defaults of Key, but four floats are written in
            // either case.
            key = numbers.size() == 2 ? Curve::Key{numbers[0], numbers[1]}
                                      : Curve::Key{numbers[0], numbers[1], numbers[2], numbers[3]};
            mWriter.Plain(nullptr, PackedKind::Floats4, &key);
        }
        // Equal times are allowed: 0, 1, 1 passes, while 0, 2, 1 does not.
        if (!std::ranges::is_sorted(value.keys, {}, &Curve::Key::time))
            Fail("the keys are not in the order of their times");
        EndList();
    }
    (*this)("repeats", value.repeats);
    EndRecord();
}

void JsonPacker::Choice(const char* name, std::int32_t& value, const std::type_info& enumeration)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    const Enumeration* members = Enumeration::Of(enumeration);
    // A number is taken as it stands, which also works where no member names are known. Both forms
    // are written as a number.
    if (json->is_number_integer())
        value = json->get<std::int32_t>();
    else if (!json->is_string() || !members)
        Fail("the name or number of a member is expected");
    else if (const auto& word = json->get_ref<const std::string&>(); !members->Parse(word, value))
        Fail(NoSuchMember(word, *members));
    mWriter.Plain(name, PackedKind::Int, &value);
}

// Writes an asset by its path, a node by its place, and null as a reference left at its defaults.
// Only the asset form sets the caller's object.
void JsonPacker::Reference(const char* name, Ref<Object>& object, const std::type_info& wanted)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return;
    PackedReference reference;
    if (json->is_object() && json->contains("asset") && (*json)["asset"].is_string())
    {
        const auto& path = (*json)["asset"].get_ref<const std::string&>();
        reference = {PackedReference::ASSET, mWriter.NameOf(path)};
        mAssets.insert(path);
        object = engine::Assets::Find(path); // a material's fields depend on its shader
        const Type* type = Type::Of(wanted);
        const Node* node = dynamic_cast<Node*>(object.Get());
        // An asset for which Find gives null passes and is still written. A node also fits if it
        // has a component of the wanted class.
        if (object && type && !type->IsClassOf(object) && !(node && node->Get(*type)))
            Fail(path + " is no " + type->FullName());
    }
    else if (json->is_object() && json->contains("node") && (*json)["node"].is_string())
        reference = {PackedReference::NODE, FindNode((*json)["node"], wanted)};
    else if (!json->is_null())
        Fail("{\"asset\": path}, {\"node\": path} or null is expected");

    if (const auto type = json->find("type"); json->is_object() && type != json->end())
    {
        if (!type->is_string() || !Type::Find(type->get_ref<const std::string&>()))
            Fail("unknown component class " + type->dump());
        reference.component = mWriter.NameOf(type->get_ref<const std::string&>());
    }
    mWriter.Reference(name, reference);
}

std::uint32_t JsonPacker::FindNode(const std::string& path, const std::type_info& wanted) const
{
    // For these four classes any node will do, so the type stays null and the components are not
    // looked at.
    const Type* const type =
        wanted == typeid(Node) || wanted == typeid(Transform) || wanted == typeid(Component) || wanted == typeid(Object)
            ? nullptr
            : Type::Of(wanted);
    const std::size_t count = nodes.count(path);
    if (count == 0)
    {
        std::vector<std::string> known;
        for (const auto& [name, node] : nodes)
            if (!name.empty() && (!type || Has(node, *type)))
                known.push_back(name);
        Fail(NoSuch("node", path, known));
    }
    if (count > 1)
        Fail("there is more than one node \"" + path + "\"");
    const TreeNode& node = nodes.find(path)->second;
    if (type && !Has(node, *type))
        Fail("the node \"" + path + "\" has no " + type->FullName());
    return node.place;
}

// Works on the node's JSON. IsClassOf is asked about an object, so one is made of each named class
// just for the question. A component without a type, or with an unknown one, simply does not
// match.
bool JsonPacker::Has(const TreeNode& node, const Type& component)
{
    const auto components = node.json->find("components");
    return components != node.json->end() &&
           std::ranges::any_of(*components,
                               [&](const nlohmann::json& one)
                               {
                                   const auto name = one.find("type");
                                   const Type* const type = name != one.end() && name->is_string()
                                                                ? Type::Find(name->get_ref<const std::string&>())
                                                                : nullptr;
                                   return type && component.IsClassOf(type->Make());
                               });
}

// Throws only in strict mode; otherwise it returns, and the caller must be able to go on.
void JsonPacker::Refuse(const char* name, const std::string& reason)
{
    mField = name;
    if (mStrict)
        Fail(reason);
}

// False when the field is absent. Nothing has been opened then, and a call of EndRecord would take
// the enclosing record off the stack.
bool JsonPacker::BeginRecord(const char* name)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return false;
    if (!json->is_object())
        Fail("an object {...} is expected");
    mOpen.push_back({json, mField, 0, {}});
    mWriter.Begin(name, PackedKind::Record);
    return true;
}

void JsonPacker::EndRecord()
{
    mField.clear();
    // Must come before the pop, as it looks at the innermost record.
    CheckKnown();
    mOpen.pop_back();
    mWriter.End();
}

// The count is set only when the result is true. The caller then asks for the items one by one, in
// their order.
bool JsonPacker::BeginList(const char* name, std::size_t& count)
{
    const nlohmann::json* json = Find(name);
    if (!json)
        return false;
    if (!json->is_array())
        Fail("a list [...] is expected");
    count = json->size();
    mOpen.push_back({json, mField, 0, {}});
    mWriter.Begin(name, PackedKind::List);
    return true;
}

// Needs no CheckKnown, since a list has no named fields.
void JsonPacker::EndList()
{
    mOpen.pop_back();
    mWriter.End();
}

} // namespace engine
