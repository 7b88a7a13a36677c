/*
 * Lends out effect instances and takes them back, with one UIResPool for each asset path. Beside
 * the pools stands a list of idle instances with the time of their return, by which
 * ClearTimeoutEffect picks what to destroy. An instance enters that list in ReleaseEffectToPool
 * and must leave it when it is lent again. Nodes can also vanish outside the pool, so
 * ForgetDestroyed brings both records up to date before and after they are used for clearing.
 */
#include "ui/dialog/effects/uieffectpool.h"

#include "engine/core/time.h"
#include "engine/widgets/tween/uitweener.h"
#include "engine/widgets/uiwidget.h"
#include "ui/dialog/dlgroot.h"
#include "ui/dialog/effects/uieffectmanager.h"
#include "ui/tools/zouitools.h"

engine::Ref<engine::Node> UIEffectPool::GetEffectFromPool(const std::string& path, const EffectRes& effectRes)
{
    HOOK(this, path, effectRes);
    ForgetDestroyed();
    engine::Ref<UIResPool> pool = GetResPool(path);
    if (!pool)
    {
        // The asset is needed only for the first instance of a path, when it becomes the original
        // of a new pool. If it is no node, the error is logged, no pool is entered and the caller
        // gets null.
        const auto original = engine::Cast<engine::Node>(effectRes.Res);
        if (!original)
            return ZoUITools::LogException("GetEffectFromPool Error, effectRes.Res is not a Stellet : " +
                                           effectRes.ResName),
                   nullptr;
        pool = mPoolDic[path] = engine::Make<UIResPool>(DlgRoot::Instance().GetEffectPoolParent(), original);
    }
    engine::Ref<engine::Node> node = pool->GetRes(true);
    // An instance in use must not stay in the idle list, or ClearTimeoutEffect could destroy it.
    std::erase_if(mResInfoDic, [&](const ResInfo& idle) { return idle.obj == node; });
    return node;
}

void UIEffectPool::ReleaseEffectToPool(const std::string& path, engine::Node* node)
{
    HOOK_VOID(this, path, node);
    const engine::Ref<UIResPool> pool = GetResPool(path);
    // Tweens have had their run, and widgets keep the looks that they were given.
    const bool isUsedUp = node && (node->GetBelow<engine::UITweener>(true) || node->GetBelow<engine::UIWidget>(true));
    if (!pool || !pool->Contains(node) || isUsedUp)
        return ZoDraxTools::Destroy(node);
    // A second release of an idle instance is ignored, so it is never listed twice.
    if (std::ranges::any_of(mResInfoDic, [node](const ResInfo& idle) { return idle.obj == node; }))
        return;
    mResInfoDic.push_back({path, engine::Time::Real(), node});
    pool->ReleaseRes(node, true);
}

UIResPool* UIEffectPool::GetResPool(const std::string& path) const
{
    HOOK(this, path);
    const auto found = mPoolDic.find(path);
    return found == mPoolDic.end() ? nullptr : found->second.Get();
}

int UIEffectPool::GetEffectNum(const std::string& path)
{
    HOOK(this, path);
    UIResPool* const pool = GetResPool(path);
    return pool ? (pool->ForgetMissing(), pool->GetResNum()) : 0;
}

void UIEffectPool::ForgetDestroyed()
{
    // A marked node still exists but is treated as gone.
    std::erase_if(mResInfoDic, [](const ResInfo& idle) { return !idle.obj || idle.obj->IsMarked(); });
    for (const auto& [path, pool] : mPoolDic)
        pool->ForgetMissing();
}

void UIEffectPool::ClearTimeoutEffect(bool isForce)
{
    HOOK_VOID(this, isForce);
    ForgetDestroyed();
    const double now = engine::Time::Real();
    int left = mClearTimeoutEffectMaxNum;
    // With the defaults, of 12 instances idle for 61 seconds the first 10 are destroyed and 2 wait
    // for the next call. Instances within the timeout do not use up the limit, and isForce ignores
    // both time and limit.
    for (const ResInfo& idle : std::vector(mResInfoDic))
        if (isForce || (now - idle.time > mEffectTimeoutTime && left > 0 && left--))
            ZoDraxTools::Destroy(idle.obj);
    ForgetDestroyed();
}

void UIEffectPool::ReleasePool()
{
    HOOK_VOID(this);
    for (const auto& [path, pool] : std::exchange(mPoolDic, {}))
        pool->ReleasePool();
    ForgetDestroyed();
}

void UIEffectPool::ReleasePoolByResName(const std::string& path)
{
    HOOK_VOID(this, path);
    if (const auto pool = mPoolDic.extract(path))
        pool.mapped()->ReleasePool();
    ForgetDestroyed();
}
