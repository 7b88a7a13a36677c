/*
 * Loads the assets of image effects on demand and builds materials from their shaders. A material
 * asks its EffectAsset for the shader, which Fetch loads and checks for the wanted type.
 */
#include "camera/postfx/effectasset.h"

#include "diagnostics/zologman.h"
#include "engine/assets/resources.h"
#include "foundation/nodes/zostelletutil.h"
#include "foundation/zoenginefileutil.h"
#include "frame/zoengineroot.h"
#include "resources/zoresourceman.h"

void EffectAsset::Fetch(const std::string& path, bool (*fits)(const engine::Object*))
{
    if (mIsUnusable)
        return;
    const bool isManaged = ZoEngineRoot::ResMgr() && ZoEngineRoot::ResMgr()->HasAsset(path);
    mAsset = isManaged ? mHold.Load(path) : engine::Resources::Load(ZoEngineFileUtil::GetResourcesLoadPathByName(path));
    if (fits(mAsset))
        return;
    Release();
    // A managed asset of the wrong type is given up for good, and Release does not undo that. A
    // miss in the built-in resources is tried again at the next request.
    mIsUnusable = isManaged;
    if (!std::exchange(mWasMissed, true))
        ZoLogMan::LogError({"an image effect lacks ", path});
}

void EffectAsset::Release()
{
    mAsset = nullptr;
    mHold.Release();
}

engine::Material* EffectMaterial::Get()
{
    // A material that has lost its shader is not reused but made anew.
    if (mMaterial && mMaterial->Shader())
        return mMaterial;
    engine::Shader* const shader = mShader.Load<engine::Shader>(mPath);
    mMaterial = shader ? engine::Make<engine::Material>(shader) : nullptr;
    if (mMaterial)
        mMaterial->Keep();
    return mMaterial;
}

void EffectMaterial::Release()
{
    ZoStelletUtil::Destroy(std::exchange(mMaterial, nullptr));
    mShader.Release();
}
