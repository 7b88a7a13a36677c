#pragma once

#include "engine/assets/asset.h"
#include "engine/core/callback.h"
#include "engine/core/fields.h"
#include "engine/core/node.h"
#include "engine/rendering/assets/texture.h"

#include <tuple>

namespace engine
{

class Camera;

/// A value of a post-processing effect. It changes the picture only while it is overridden.
template <class T>
struct VolumeParameter
{
    T value{};
    bool isOverridden = false;

    void Override(const T& with)
    {
        value = with;
        isOverridden = true;
    }
    void Describe(Fields& f)
    {
        f("value", value);
        f("overridden", isOverridden);
    }
};

/// An effect of a profile. One that code adds starts switched off and overrides nothing. The client may derive effects
/// of its own, but the pipeline draws only those in posteffects.h.
class VolumeEffect : public Object
{
public:
    bool isActive = false;

    void Describe(Fields& f) override;
};

/// The effects of a volume in the order added, with at most one of each class.
class VolumeProfile : public Asset
{
public:
    const std::vector<Ref<VolumeEffect>>& Effects() const { return mEffects; }
    /// Adds an effect of this class, or gives the one that is there already.
    template <class T>
    T* Add()
    {
        if (T* present = Get<T>())
            return present;
        mEffects.push_back(Make<T>());
        return static_cast<T*>(mEffects.back().Get());
    }
    template <class T>
    T* Get() const
    {
        for (const Ref<VolumeEffect>& effect : mEffects)
            if (effect && typeid(*effect) == typeid(T))
                return static_cast<T*>(effect.Get());
        return nullptr;
    }
    template <class T>
    void Remove()
    {
        std::erase_if(mEffects, [](const auto& effect) { return !effect || typeid(*effect) == typeid(T); });
    }

    void Describe(Fields& f) override;
    Ref<Object> Copied() const override;

private:
    std::vector<Ref<VolumeEffect>> mEffects;
};

/// Gives the effects of a profile to cameras with post-processing: to all of them, or to those inside the box collider
/// on its node.
class Volume : public Component
{
public:
    bool isGlobal = true;

    VolumeProfile* SharedProfile() const { return mProfile; }
    void SharedProfile(VolumeProfile* profile);
    /// A profile for this volume alone. The first call copies the shared one, or makes a new one.
    VolumeProfile* Profile();
    void Profile(VolumeProfile* profile);

    bool ActsOn(const Camera& camera) const;

    /// All enabled volumes, in the order in which they were created. A volume counts on the layer of its node, and on
    /// those that Register adds.
    static const std::vector<Volume*>& All();
    static void Register(Volume& volume, int layer);
    static void Unregister(Volume& volume, int layer);

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    Ref<VolumeProfile> mProfile;
    bool mHasOwnProfile = false;
    std::uint32_t mLayers = 0; // registered by hand
};

} // namespace engine
