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

/// A value of a post-processing effect; only overridden ones reach the picture.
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

/// Part of a profile. One added by code starts switched off and overrides nothing. Effects of the client's own derive
/// from it too; the pipeline draws only those in posteffects.h.
class VolumeEffect : public Object
{
public:
    bool isActive = false;

    void Describe(Fields& f) override;
};

/// At most one effect of each class, in the order added.
class VolumeProfile : public Asset
{
public:
    const std::vector<Ref<VolumeEffect>>& Effects() const { return mEffects; }
    /// The one that is there already, if there is one.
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

/// Gives a profile's effects to the cameras with post-processing: all of them, or those inside the box collider on its
/// node.
class Volume : public Component
{
public:
    bool isGlobal = true;

    VolumeProfile* SharedProfile() const { return mProfile; }
    void SharedProfile(VolumeProfile* profile);
    /// A copy of the shared one, or a new one, made when first read.
    VolumeProfile* Profile();
    void Profile(VolumeProfile* profile);

    bool ActsOn(const Camera& camera) const;

    /// All enabled ones, in order of creation. They count on their node's layer and on those registered by hand.
    static const std::vector<Volume*>& All();
    static void Register(Volume& volume, int layer);
    static void Unregister(Volume& volume, int layer);
    static std::vector<Volume*> OnLayer(int layer);

    void Enabled();
    void Disabled();
    void Describe(Fields& f) override;

private:
    Ref<VolumeProfile> mProfile;
    bool mHasOwnProfile = false;
    std::uint32_t mLayers = 0; // registered by hand
};

} // namespace engine
