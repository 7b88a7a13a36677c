/*
 * Keeps search results by path and then by class, so that a remembered null can be told from a
 * search never made.
 */
#include "ui/dialog/settings/dlgcache.h"

#include "script/hook.h"

namespace
{

const auto cacheType = engine::Register<DlgCache>("DlgCache").Base<engine::Component>();

} // namespace

void DlgCache::CacheFindCompnent(const std::string& path, const engine::Type* type, engine::Component* comp)
{
    HOOK_VOID(this, path, type, comp);
    mFindCache[path][type] = comp;
}

bool DlgCache::GetFindCompnent(const std::string& path, const engine::Type* type, engine::Component*& result) const
{
    HOOK(this, path, type, result);
    result = nullptr;
    const auto byType = mFindCache.find(path);
    // The class is checked first because at throws for an absent key; brackets would insert one,
    // which a const method cannot do.
    if (byType == mFindCache.end() || !byType->second.contains(type))
        return false;
    result = byType->second.at(type);
    return true;
}

void DlgCache::Dead()
{
    mFindCache.clear();
    Component::Dead();
}
