/*
 * Gives the values that clips' tracks move a fixed index in a flat list, and carries such lists
 * back to nodes and components. SlotOf resolves a track to its index, which stays valid because
 * slots are only ever added. For a new pose, BeginPose copies the values at rest, the caller
 * overwrites those that its clips sample, and Write applies the whole list. The nodes have to be
 * noted before a clip moves them, as their stand at that moment becomes the rest.
 */
#include "engine/animation/rig.h"

#include "engine/core/idlefields.h"
#include "engine/core/node.h"
#include "engine/core/prefetch.h"

#include <algorithm>

namespace engine
{

namespace
{

/// Reads or writes one float among an object's described fields, "alpha" or "color.a", and leaves all others alone.
class OneFloat : public IdleFields
{
public:
    OneFloat(std::string_view field, float& value, bool changesObject)
        : IdleFields(changesObject), mName(field.substr(0, field.find('.'))), mValue(value)
    {
        // Only a dot with one letter after it picks a part: in "color.a" the name takes 5 of 7
        // characters, and 'a' is found at 7, so the part is 7 % 4 = 3. 'x' and 'r' both give 0.
        if (mName.size() + 2 == field.size())
            mPart = std::string_view("xyzwrgba").find(field.back()) % 4;
    }

    bool IsFound() const { return mIsFound; }

    void operator()(const char* name, float& value) override { Pass(name, &value, 1); }
    void operator()(const char* name, vec2& value) override { Pass(name, &value.x, 2); }
    void operator()(const char* name, vec3& value) override { Pass(name, &value.x, 3); }
    void operator()(const char* name, vec4& value) override { Pass(name, &value.x, 4); }
    void operator()(const char* name, Color& value) override { Pass(name, &value.r, 4); }
    using IdleFields::operator();

private:
    void Pass(const char* name, float* parts, std::size_t count)
    {
        // A part beyond the field's size is no match, so "alpha.y" is not found when alpha is a
        // single float.
        if (!name || mName != name || mPart >= count)
            return;
        mIsFound = true;
        if (IsReading())
            parts[mPart] = mValue;
        else
            mValue = parts[mPart];
    }

    std::string_view mName;
    std::size_t mPart = 0;
    float& mValue;
    bool mIsFound = false;
};

const Node* NodeOfTrack(const Node& root, const Track& track)
{
    return track.node.empty() ? &root : root.Find(track.node);
}

} // namespace

// A channel that counts as a rotation is kept as Rotation, so Read and Write need just one test
// for it.
TrackTarget::TrackTarget(const Node& root, const Track& track)
    : mChannel(track.IsRotation() ? Channel::Rotation : track.channel), mField(track.field)
{
    const Node* node = NodeOfTrack(root, track);
    if (node && mChannel != Channel::Field)
        mComponent = &node->GetTransform();
    else if (const Type* type = node ? Type::Find(track.component) : nullptr)
        mComponent = node->Get(*type);
    if (!mComponent || mChannel != Channel::Field)
        return;
    // A trial read shows whether the component describes such a field at all. The value is
    // dropped; without the trial a misspelt field would get a slot and read as zero.
    float value = 0;
    OneFloat field(mField, value, false);
    mComponent->Describe(field);
    if (!field.IsFound())
        mComponent = nullptr;
}

vec4 TrackTarget::Read() const
{
    vec4 value(0);
    if (!mComponent)
        return value;
    if (mChannel == Channel::Field)
    {
        OneFloat field(mField, value.x, false);
        mComponent->Describe(field);
        return value;
    }
    const auto& transform = static_cast<const Transform&>(*mComponent);
    if (mChannel == Channel::Rotation)
        return AsKey(OrIdentity(transform.LocalRotation()));
    return {mChannel == Channel::Position ? transform.LocalPosition() : transform.LocalScale(), 0};
}

void TrackTarget::Write(const vec4& value) const
{
    if (!mComponent)
        return;
    if (mChannel == Channel::Field)
    {
        // A field's number travels in x. An unchanged one costs one pass over the component's
        // description, a changed one two.
        float number = value.x;
        if (Read().x == number)
            return; // only a change makes a widget draw anew
        OneFloat field(mField, number, true);
        return mComponent->Describe(field);
    }
    auto& transform = static_cast<Transform&>(*mComponent);
    if (mChannel == Channel::Position)
        transform.LocalPosition(vec3(value));
    else if (mChannel == Channel::Rotation)
        transform.LocalRotation(AsRotation(value));
    else
        transform.LocalScale(vec3(value));
}

// The slot is left out: a copy starts with NO_SLOT and gets slots of its own when its tracks ask
// for them.
void Rig::Rest::Describe(Fields& f)
{
    f("transform", transform);
    f("position", position);
    f("rotation", rotation);
    f("scale", scale);
}

void Rig::NoteRests(const Node& root)
{
    if (!std::exchange(mHasNoted, true))
        NoteBelow(root);
}

void Rig::NoteBelow(const Node& node)
{
    for (const Ref<Node>& child : node.Children())
    {
        Note(child->GetTransform());
        NoteBelow(*child);
    }
}

void Rig::Note(Transform& transform)
{
    mRests.push_back({&transform, transform.LocalPosition(), transform.LocalScale(), transform.LocalRotation()});
}

std::int32_t Rig::SlotOf(const Node& root, const Track& track)
{
    NoteRests(root);
    // A track without a node name means the root, which goes the way of the fields below and gets
    // one slot for just that channel.
    if (track.channel != Channel::Field && !track.node.empty())
    {
        const Node* node = root.Find(track.node);
        if (!node)
            return NO_SLOT;
        // With a first slot of 6, position is at 6, rotation at 7 and scale at 8. FirstSlotOf and
        // Write rely on the same order.
        return FirstSlotOf(node->GetTransform()) + (track.IsRotation() ? 1 : track.channel == Channel::Scale ? 2 : 0);
    }
    const TrackTarget target(root, track);
    if (!target.Moved())
        return NO_SLOT;
    // Tracks with the same component, channel and field share one slot, so that their target is
    // written once.
    if (const auto known = std::ranges::find(mSingles, target, &Single::target); known != mSingles.end())
        return known->slot;
    // The value at rest is the one that the target has now, not one from the time of NoteRests.
    mSingles.push_back({target, AddSlot(target.Read(), track.IsRotation())});
    return mSingles.back().slot;
}

std::int32_t Rig::FirstSlotOf(Transform& bone)
{
    auto rest = std::ranges::find(mRests, &bone, [](const Rest& noted) { return noted.transform.Identity(); });
    if (rest == mRests.end()) // it came later
    {
        Note(bone);
        // The new entry may have moved the vector's storage, so the iterator has to be taken anew.
        rest = mRests.end() - 1;
    }
    // Slots come with the first track that moves the bone. One that no track moves is neither in
    // the pose nor written.
    if (rest->slot == NO_SLOT)
    {
        rest->slot = AddSlot({rest->position, 0}, false);
        AddSlot(AsKey(OrIdentity(rest->rotation)), true);
        AddSlot({rest->scale, 0}, false);
        mBones.push_back({&bone, rest->slot});
    }
    return rest->slot;
}

std::int32_t Rig::AddSlot(const vec4& rest, bool isRotation)
{
    mRest.push_back(rest);
    mIsRotation.push_back(isRotation);
    return static_cast<std::int32_t>(mRest.size() - 1);
}

std::span<vec4> Rig::BeginPose() const
{
    static std::vector<vec4> pose; // one for all, which therefore stays in the cache
    // The copy has to be whole: a slot that no clip fills then holds its rest, and Write brings
    // the bone back there.
    pose = mRest;
    for (const Bone& bone : mBones) // they come while the clips are sampled
        Prefetch(bone.transform.Identity());
    return pose;
}

// The list must cover all slots. A pose that was begun before SlotOf added more is too short for
// them.
void Rig::Write(std::span<const vec4> pose) const
{
    // A bone that is gone is passed over but keeps its slots, so that the places of the others
    // don't shift.
    for (const auto& [bone, slot] : mBones)
        if (Transform* transform = bone.Get())
            transform->SetLocal(vec3(pose[slot]), AsRotation(pose[slot + 1]), vec3(pose[slot + 2]));
    for (const auto& [target, slot] : mSingles)
        target.Write(pose[slot]);
}

void Rig::Describe(Fields& f)
{
    f("rests", mRests);
    // Rests that were read in count as noted. Otherwise the next SlotOf on a clone would note its
    // nodes again as they stand then, perhaps in the middle of a clip.
    mHasNoted |= !mRests.empty();
}

} // namespace engine
