#pragma once

#include "foundation/config/commonutility.h"

/// Loads an asset of the packed content at once, by its asset path; null when it isn't there or is of another class.
/// Read it at once, too: nothing holds it afterwards, so that it may go with the next frame.
template <class T>
engine::Ref<T> LoadContent(const std::string& pathName)
{
    const engine::Ref<engine::Object> asset = CommonUtility::GetAsset(pathName);
    if (asset)
        CommonUtility::ReleaseAsset(pathName, {}, true);
    return engine::Cast<T>(asset);
}
