#pragma once

#include "engine/assets/resources.h"
#include "foundation/zoenginefileutil.h"

/// An asset of the packed content by its asset path; none when it isn't there or is of another class.
template <class T>
engine::Ref<T> LoadContent(const std::string& pathName)
{
    return engine::Resources::Load<T>(ZoEngineFileUtil::GetResourcesLoadPathByName(pathName));
}
