/*
 * Wraps a borrowed shake algorithm, which it keeps from the first Begin until Clear, so further
 * rounds reuse it.
 */
#include "camera/loopingshake.h"

#include "entity/zodraxhelperutil.h"

bool LoopingShake::Begin(engine::Node* node, const ZoShakeParam& param)
{
    if (!mShake)
    {
        if (!node)
            return false;
        mShake = ZoDraxHelperUtil::GetShakeClass();
        mShake->SetShakeObj(node);
    }
    // Kept for NextRound, which offers the same shake again if it loops.
    _LastParam = param;
    mShake->BeginShake(param);
    return true;
}

bool LoopingShake::Step(float deltaTime)
{
    // This own reference keeps the algorithm alive if Clear is called during the update.
    const engine::Ref<ZoShakeAlgorithmNew> shake = mShake;
    if (!shake)
        return false;
    shake->Update(deltaTime);
    return shake->Enable();
}

std::optional<ZoShakeParam> LoopingShake::NextRound() const
{
    return mShake && _LastParam.Loop ? std::optional(_LastParam) : std::nullopt;
}

void LoopingShake::ShakeHere()
{
    if (mShake)
        mShake->ShakeHere();
}

void LoopingShake::Clear()
{
    // The member is emptied first, so a second Clear does nothing and the algorithm can't go back
    // to the pool twice.
    if (const engine::Ref<ZoShakeAlgorithmNew> shake = std::exchange(mShake, nullptr))
    {
        shake->OnDestroy();
        ZoDraxHelperUtil::ReleaseShakeClass(shake);
    }
}
