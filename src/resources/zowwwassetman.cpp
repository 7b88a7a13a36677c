/*
 * Turns files fetched by web request into assets kept under their plain names. A request looks for
 * a loaded asset, then for a load under way, and only then queues a new one. When a load ends,
 * OnLoadWWW stores the object and answers the waiting callbacks.
 */
#include "resources/zowwwassetman.h"

#include "engine/assets/textasset.h"
#include "engine/rendering/assets/texture.h"
#include "frame/zoengineroot.h"
#include "resources/zobundlecoder.h"
#include "resources/zoresourceman.h"
#include "resources/zowwwloading.h"

bool ZoWWWAssetMan::LoadAssetByWWW(const std::string& name, const AssetCallback& callback, WWWLOAD_TYPE type,
                                   bool hasEncode)
{
    HOOK(this, name, callback, type, hasEncode);
    if (name.empty())
        return false;
    if (ZoAsset* asset = GetLoadedAsset(name))
    {
        CallBackLoaded(*asset, callback, ASSET_STAY_TYPE::USE_LIFE, LOAD_ASYNC::SYNC);
        return true;
    }
    ZoWWWLoadingMan& queue = ZoEngineRoot::ResMgr()->WWWLoadingMan();
    ZoWWWLoading* loading = queue.GetLoadingInMan(name);
    // A load under way is shared, so the type and coding given by the first request hold for later
    // ones too.
    if (!loading)
    {
        // Name stays the plain one, since lookups use it; the coded name serves only to find the
        // file.
        ZoWWWLoadParam param{.Name = name,
                             .EncodeBundlePathName = hasEncode ? ZoBundleCoder::FileName(name) : "",
                             .AssetType = type,
                             .FromStreamingAssets = true};
        param.AddCallBack({this, &ZoWWWAssetMan::OnLoadWWW});
        loading = &queue.AddLoader(std::move(param));
    }
    // AddLoader only puts the load in the waiting list, so the callback is attached before the
    // request can end.
    loading->AddAssetCallBack(callback);
    return true;
}

bool ZoWWWAssetMan::ReleaseAssetCallback(const std::string& name, const AssetCallback& callback)
{
    HOOK(this, name, callback);
    ZoWWWLoading* loading = ZoEngineRoot::ResMgr()->WWWLoadingMan().GetLoadingInMan(name);
    return loading && loading->ReleaseAssetCallBack(callback);
}

void ZoWWWAssetMan::OnLoadWWW(ZoWWWLoading& loading)
{
    HOOK_VOID(this, loading);
    // Stays null when the load failed or the type is neither bytes nor texture. The callbacks are
    // still run then.
    engine::Ref<Object> object;
    if (loading.IsValid() && loading.Param().AssetType == WWWLOAD_TYPE::BYTES)
        object = engine::Make<engine::TextAsset>(loading.WWWLoad()->Content());
    else if (loading.IsValid() && loading.Param().AssetType == WWWLOAD_TYPE::TEXTURE)
        object = loading.WWWLoad()->Texture();
    loading.AssetCallBack(AddAssetToDic(loading.Param().Name, object));
}
