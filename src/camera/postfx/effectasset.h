#pragma once

#include "engine/rendering/assets/material.h"
#include "resources/assethold.h"

/// A shader or texture of an image effect, which may ask for it in every frame. It comes from the resource manager, or
/// outside the game from the built-in resources. If it is missing, the log says so once.
class EffectAsset
{
public:
    /// Loads the asset within this call, or gives the one that is loaded. The path must always be the same.
    template <class T>
    T* Load(const char* path)
    {
        if (!mAsset)
            Fetch(path, [](const engine::Object* asset) { return dynamic_cast<const T*>(asset) != nullptr; });
        return static_cast<T*>(mAsset.Get());
    }
    void Release();

private:
    void Fetch(const std::string& path, bool (*fits)(const engine::Object*));

    AssetHold mHold;
    engine::Ref<engine::Object> mAsset;
    bool mWasMissed = false; // its absence was reported; it may still come, with the bundles
    bool mIsUnusable = false;
};

/// A material of an image effect, made from its shader when it is first needed.
class EffectMaterial
{
public:
    explicit EffectMaterial(const char* shader) : mPath(shader) {}

    /// The material; null while the shader is missing.
    engine::Material* Get();
    void Release();

private:
    const char* mPath;
    EffectAsset mShader;
    engine::Ref<engine::Material> mMaterial;
};
