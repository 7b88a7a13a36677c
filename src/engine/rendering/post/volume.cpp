/*
 * Keeps the list of enabled volumes, tells which of them act on a camera, and reads and writes
 * profiles whose effects differ in class. Enabling a volume enters it in the list and disabling
 * takes it out, so the plain pointers there rely on Disabled running before a volume is destroyed.
 * A profile is either shared or the volume's own, and the first request for an own one makes the
 * switch.
 */
#include "engine/rendering/post/volume.h"

#include "engine/assets/assetkind.h"
#include "engine/physics/collider.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/creationorder.h"

namespace engine
{

namespace
{

const auto registeredEffect = engine::Register<VolumeEffect>("VolumeEffect");
const auto registeredProfile = engine::Register<VolumeProfile>("VolumeProfile").Base<Asset>();
const auto registeredVolume = engine::Register<Volume>("Volume").Base<Component>();
const bool enteredVolume = AssetKind::Enter<VolumeProfile>("volume profile", {".profile"});

std::vector<Volume*> volumes;

/// An effect together with the name of its class.
struct StoredEffect
{
    Ref<VolumeEffect> effect;

    // The class name goes first, because reading has to make the object before the effect's own
    // fields can be described. A name without a type leaves the effect null, and the profile then
    // drops it.
    void Describe(Fields& f)
    {
        const Type* type = effect ? Type::Of(*effect) : nullptr;
        std::string name = type ? type->FullName() : "";
        f("type", name);
        if (f.IsReading())
        {
            type = Type::Find(name);
            effect = type ? Cast<VolumeEffect>(type->Make()) : nullptr;
        }
        if (effect)
            effect->Describe(f);
    }
};

} // namespace

void VolumeEffect::Describe(Fields& f)
{
    f("active", isActive);
}

void VolumeProfile::Describe(Fields& f)
{
    std::vector<StoredEffect> effects;
    for (const Ref<VolumeEffect>& effect : mEffects)
        if (effect)
            effects.push_back({effect});
    f("effects", effects);
    if (!f.IsReading())
        return;
    mEffects.clear();
    for (const StoredEffect& stored : effects)
        if (stored.effect)
            mEffects.push_back(stored.effect);
}

Ref<Object> VolumeProfile::Copied() const
{
    const Ref<VolumeProfile> copy = Make<VolumeProfile>();
    copy->Name(Name());
    for (const Ref<VolumeEffect>& effect : mEffects)
        if (effect)
            copy->mEffects.push_back(Clone(effect));
    return copy;
}

void Volume::SharedProfile(VolumeProfile* profile)
{
    mProfile = profile;
    mHasOwnProfile = false;
}

VolumeProfile* Volume::Profile()
{
    // The flag alone isn't enough: an own profile may have been set to null, and then a new one is
    // made.
    if (!std::exchange(mHasOwnProfile, true) || !mProfile)
        mProfile = mProfile ? Clone(mProfile) : Make<VolumeProfile>();
    return mProfile;
}

void Volume::Profile(VolumeProfile* profile)
{
    mProfile = profile;
    mHasOwnProfile = true;
}

bool Volume::ActsOn(const Camera& camera) const
{
    const CameraPipelineData* data = camera.PipelineData();
    const std::uint32_t watched = data ? data->volumeMask : 1;
    // A node on layer 3 that is also registered on 5 has the bits 8 and 32, so a mask of 1 misses
    // it and a mask of 32 finds it.
    if (!mProfile || !((mLayers | 1u << (GetNode()->Layer() & 31)) & watched))
        return false;
    if (isGlobal)
        return true;
    const BoxCollider* box = Get<BoxCollider>();
    return box && box->Contains(camera.GetTransform().Position());
}

const std::vector<Volume*>& Volume::All()
{
    return volumes;
}

void Volume::Register(Volume& volume, int layer)
{
    volume.mLayers |= 1u << (layer & 31);
}

void Volume::Unregister(Volume& volume, int layer)
{
    // The node's own layer still counts afterwards, as ActsOn adds it anew.
    volume.mLayers &= ~(1u << (layer & 31));
}

void Volume::Enabled()
{
    EnterByCreation(volumes, this);
}

void Volume::Disabled()
{
    std::erase(volumes, this);
}

void Volume::Describe(Fields& f)
{
    f("global", isGlobal);
    f("profile", mProfile);
}

} // namespace engine
