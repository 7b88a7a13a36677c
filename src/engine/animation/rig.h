#pragma once

#include "engine/animation/clip.h"
#include "engine/core/transform.h"

#include <span>

namespace engine
{

/// What one track of a clip moves: a node's position, rotation or scale, or a field of a component.
class TrackTarget
{
public:
    /// Finds the track's node below `root`. When that, its component or the field is missing, nothing is moved.
    TrackTarget(const Node& root, const Track& track);

    Component* Moved() const { return mComponent; }
    vec4 Read() const;
    void Write(const vec4& value) const;
    bool operator==(const TrackTarget&) const = default;

private:
    Ref<Component> mComponent;
    Channel mChannel;
    std::string mField;
};

/// Everything that clips have moved below one node, as a flat list of values: the pose. A bone has three slots in the
/// list, for position, rotation and scale. The root node and the fields of components get a slot only when a track
/// moves them, since other code may write them too.
class Rig
{
public:
    static constexpr std::int32_t NO_SLOT = -1;

    /// Notes how all nodes below stand now, as their pose at rest. Only the first call does something.
    void NoteRests(const Node& root);
    /// The place of a track's value in the pose; NO_SLOT when its node is missing.
    std::int32_t SlotOf(const Node& root, const Track& track);
    bool IsRotation(std::size_t slot) const { return mIsRotation[slot]; }
    std::size_t Size() const { return mRest.size(); }

    /// Starts a new pose, with all values at rest. It is valid until the next call on any rig.
    std::span<vec4> BeginPose() const;
    /// Writes a pose to the nodes and fields.
    void Write(std::span<const vec4> pose) const;

    /// Stores the noted poses at rest, so that a clone has them too.
    void Describe(Fields& f);

private:
    struct Rest
    {
        Ref<Transform> transform;
        vec3 position{0}, scale{1};
        quat rotation = IDENTITY;
        std::int32_t slot = NO_SLOT;

        void Describe(Fields& f);
    };
    struct Bone
    {
        Ref<Transform> transform;
        std::int32_t slot;
    };
    struct Single
    {
        TrackTarget target;
        std::int32_t slot;
    };

    void Note(Transform& transform);
    void NoteBelow(const Node& node);
    std::int32_t FirstSlotOf(Transform& bone);
    std::int32_t AddSlot(const vec4& rest, bool isRotation);

    bool mHasNoted = false;
    std::vector<Rest> mRests;
    std::vector<Bone> mBones;
    std::vector<Single> mSingles;
    std::vector<vec4> mRest;
    std::vector<std::uint8_t> mIsRotation;
};

} // namespace engine
