#pragma once

#include "ui/dialog/shared/uirespool.h"

#include <map>

class EffectRes;

/// The instances of the dialogs' effects, by asset path. The pool forgets instances that were destroyed with their
/// dialogs.
class UIEffectPool
{
public:
    engine::Ref<engine::Node> GetEffectFromPool(const std::string& path, const EffectRes& effectRes);
    /// Takes an instance back. One that the pool has not made, or that has tweens, is destroyed.
    void ReleaseEffectToPool(const std::string& path, engine::Node* node);
    UIResPool* GetResPool(const std::string& path) const;
    /// How many instances of an asset there are, in use or idle.
    int GetEffectNum(const std::string& path);

    /// Destroys instances that have been idle for longer than the timeout, a limited number in each call. With
    /// `isForce` it destroys all idle ones.
    void ClearTimeoutEffect(bool isForce);
    void SetEffectTimeoutTime(float seconds) { mEffectTimeoutTime = seconds; }
    void SetClearEffectTimeoutMaxNum(int count) { mClearTimeoutEffectMaxNum = count; }
    void ReleasePool();
    void ReleasePoolByResName(const std::string& path);

private:
    struct ResInfo
    {
        std::string name;
        double time; // real seconds at which it went idle
        engine::Ref<engine::Node> obj;
    };

    void ForgetDestroyed();

    float mEffectTimeoutTime = 60;
    int mClearTimeoutEffectMaxNum = 10;
    std::map<std::string, engine::Ref<UIResPool>> mPoolDic;
    std::vector<ResInfo> mResInfoDic; // the idle ones, oldest first
};
