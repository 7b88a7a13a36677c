#pragma once

#include "engine/rendering/assets/material.h"
#include "resources/assethold.h"

/// A shader or texture that an image effect asks for in every frame: from the resource manager, or outside the game
/// from the built-in resources. One that can't be had is one line in the log.
class EffectAsset
{
public:
    /// At once; always with the same path.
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
    bool mWasMissed = false; // it may still come, with the bundles
    bool mIsUnusable = false;
};

/// A material of its own, made from its shader at the first need.
class EffectMaterial
{
public:
    explicit EffectMaterial(const char* shader) : mPath(shader) {}

    /// None while the shader is missing.
    engine::Material* Get();
    void Release();

private:
    const char* mPath;
    EffectAsset mShader;
    engine::Ref<engine::Material> mMaterial;
};
