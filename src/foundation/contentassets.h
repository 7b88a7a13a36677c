#pragma once

#include "diagnostics/commonutility.h"

/// An asset of the packed content that is read here and now, by its asset path; none when it isn't there or is of
/// another class. Nothing holds it afterwards, so that it may go with the next frame.
template <class T>
engine::Ref<T> LoadContent(const std::string& pathName)
{
    const engine::Ref<engine::Object> asset = CommonUtility::GetAsset(pathName);
    if (asset)
        CommonUtility::ReleaseAsset(pathName, {}, true);
    return engine::Cast<T>(asset);
}
