/*
 * Flattens a tree of nodes into a map from path and field to a number or text, and lists where two
 * such maps differ. Look goes down the tree and has the components describe themselves to a
 * SeenFields, which writes what it is given into the Seen it refers to. Keys are made of names and
 * of the order among equal names, so a comparison makes sense between two looks at the same root.
 */
#include "seen.h"

#include "engine/animation/controller.h"
#include "engine/core/idlefields.h"
#include "engine/rendering/renderers/renderer.h"
#include "engine/services/text.h"

namespace
{

/// Adds each field that a component or material describes.
class SeenFields : public engine::IdleFields
{
public:
    SeenFields(Seen& seen, std::string path) : IdleFields(false), mSeen(seen), mPath(std::move(path)) {}

    // clang-format off
    void operator()(const char* name, bool& value) override { mSeen.Add(At(name), value); }
    void operator()(const char* name, std::uint8_t& value) override { mSeen.Add(At(name), value); }
    void operator()(const char* name, std::int32_t& value) override { mSeen.Add(At(name), value); }
    void operator()(const char* name, std::uint32_t& value) override { mSeen.Add(At(name), value); }
    void operator()(const char* name, float& value) override { mSeen.Add(At(name), value); }
    void operator()(const char* name, std::string& value) override { mSeen.Add(At(name), value); }
    void operator()(const char* name, engine::vec2& v) override { Numbers(name, {v.x, v.y}); }
    void operator()(const char* name, engine::vec3& v) override { Numbers(name, {v.x, v.y, v.z}); }
    void operator()(const char* name, engine::vec4& v) override { Numbers(name, {v.x, v.y, v.z, v.w}); }
    void operator()(const char* name, engine::Color& c) override { Numbers(name, {c.r, c.g, c.b, c.a}); }
    // clang-format on
    void operator()(const char* name, engine::quat& value) override
    {
        // A quaternion and its negative turn alike, so the one whose w is not negative is noted:
        // (0, 0, -0.6, -0.8) becomes (0, 0, 0.6, 0.8).
        const engine::quat q = value.w < 0 ? -value : value; // the same turn
        Numbers(name, {q.x, q.y, q.z, q.w});
    }
    void operator()(const char* name, engine::Box& box) override
    {
        Numbers(name, {box.centre.x, box.centre.y, box.centre.z, box.extents.x, box.extents.y, box.extents.z});
    }
    using IdleFields::operator();

protected:
    void Choice(const char* name, std::int32_t& value, const std::type_info&) override { mSeen.Add(At(name), value); }
    // Notes an object by its name and not by its address, so another object of the same name
    // counts as the same. A material is also described in full below this path, and a mesh adds
    // the number of its vertices.
    void Reference(const char* name, engine::Ref<engine::Object>& object, const std::type_info&) override
    {
        const std::string path = At(name);
        auto* const played = dynamic_cast<engine::OverrideController*>(object.Get()); // made for the first animation
        // The base controller is named in place of the override, so that having played an
        // animation does not count as a difference.
        const engine::Object* const shown = played ? played->Base() : object.Get();
        mSeen.Add(path, shown ? shown->Name() : "none");
        if (auto* const material = dynamic_cast<engine::Material*>(object.Get()))
        {
            SeenFields ofMaterial(mSeen, path);
            material->Describe(ofMaterial);
        }
        else if (const auto* const mesh = dynamic_cast<const engine::Mesh*>(object.Get()))
            mSeen.Add(path + " vertices", static_cast<double>(mesh->Vertices().size()));
    }
    bool BeginRecord(const char* name) override
    {
        // The new path is worked out while mPath still holds the outer one, which exchange then
        // hands to the stack for EndRecord.
        mOuter.push_back(std::exchange(mPath, At(name)));
        return true;
    }
    void EndRecord() override
    {
        mPath = mOuter.back();
        mOuter.pop_back();
    }
    // Where this returns false nothing has been pushed, so EndList must not follow.
    bool BeginList(const char* name, std::size_t& count) override
    {
        if (name && name == std::string_view("rests")) // a rig also notes what hangs there for a while
            return false;
        mSeen.Add(At(name) + " count", static_cast<double>(count));
        if (name && name == std::string_view("bones")) // skins are merged in the order in which they arrive
            return false;
        return BeginRecord(name);
    }
    void EndList() override { EndRecord(); }

private:
    /// The items of a list have no names, and are counted.
    std::string At(const char* name) { return mPath + "." + (name ? name : std::to_string(mItems[mPath]++)); }
    void Numbers(const char* name, std::initializer_list<float> numbers)
    {
        // The path is taken once, before the loop, because At counts an unnamed item up at each
        // call. A vec3 named "size" gives "size.0", "size.1" and "size.2".
        const std::string path = At(name);
        int place = 0;
        for (const float number : numbers)
            mSeen.Add(path + "." + std::to_string(place++), number);
    }

    Seen& mSeen;
    std::string mPath;
    std::vector<std::string> mOuter;
    // The next number for unnamed items, by the path of their list.
    std::map<std::string, int> mItems;
};

} // namespace

Seen::Seen(const engine::Node& root)
{
    Look(root, "");
}

void Seen::Look(const engine::Node& node, const std::string& path)
{
    Add(path + " active", node.IsActiveItself());
    Add(path + " layer", node.Layer());
    // Components and children share this map but cannot collide: the names of the former begin
    // with a space, of the latter with a slash. Two children "Cell" become "/Cell" and "/Cell#1".
    std::map<std::string, int> sameNames;
    const auto unique = [&](const std::string& name)
    {
        const int earlier = sameNames[name]++;
        return path + name + (earlier > 0 ? "#" + std::to_string(earlier) : "");
    };
    for (const engine::Ref<engine::Component>& component : node.Components())
    {
        // Marked components are left out before they get a name, so they use up no number and the
        // keys of later ones stay the same. The children below are treated likewise.
        if (!component || component->IsMarked())
            continue;
        const engine::Type* const type = engine::Type::Of(*component);
        const std::string name = unique(" " + (type ? std::string(type->Name()) : "component"));
        Add(name + " enabled", component->IsEnabled());
        SeenFields fields(*this, name);
        component->Describe(fields);
        // Of each property in the block only the first of four numbers is noted.
        if (const auto* const renderer = dynamic_cast<const engine::Renderer*>(component.Get()))
            for (const engine::PropertyBlock::Entry& entry : renderer->Block().Entries())
                Add(name + ".block." + entry.id.Name(), engine::PropertyHolder::AsVector(entry.value).x);
    }
    for (const engine::Ref<engine::Node>& child : node.Children())
        if (!child->IsMarked())
            Look(*child, unique("/" + child->Name()));
}

bool Seen::Value::IsLike(const Value& other) const
{
    // Numbers less than a thousandth apart count as alike, so rounding gives no line. A NaN is
    // like nothing, not even another NaN.
    return text == other.text && std::abs(number - other.number) < 1e-3;
}

std::string Seen::Value::Shown() const
{
    // An empty text marks a number, so a field that holds an empty string is shown as 0.
    return text.empty() ? engine::Text(number) : '"' + text + '"';
}

std::string Seen::DifferencesFrom(const Seen& before) const
{
    // New and changed values come first and those that are gone after them, both in the order of
    // their keys.
    std::string lines;
    for (const auto& [name, value] : mValues)
        if (const auto old = before.mValues.find(name); old == before.mValues.end())
            lines += name + ": new, " + value.Shown() + "\n";
        else if (!value.IsLike(old->second))
            lines += name + ": " + value.Shown() + ", not " + old->second.Shown() + "\n";
    for (const auto& [name, value] : before.mValues)
        if (!mValues.contains(name))
            lines += name + ": gone, was " + value.Shown() + "\n";
    return lines;
}
