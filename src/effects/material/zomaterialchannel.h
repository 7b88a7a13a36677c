#pragma once

#include "effects/material/zomaterial.h"

class ZoMaterialMan;

/// Holds an entity's one effect of a kind, from the class pool and until it goes back there.
class ZoMaterialChannel : public engine::Counted
{
public:
    ZoMaterialChannel(ZoMaterialType type, ZoMaterialMan* parent) : mType(type), mParent(parent) {}

    ZoMaterialType Type() const { return mType; }
    ZoMaterial* ActiveMat() const { return mActiveMat; }
    bool IsMatPlaying() const;

    /// A running effect stays unless the request asks for a restart; `mat` then goes back to its pool.
    bool PlayMat(const engine::Ref<ZoMaterial>& mat, const MaterialParam& param);
    void StopMat();
    void ResetMat();
    /// Takes an effect out that has ended.
    void Update(float deltatime);
    void OnResetClass();

private:
    void Replace(ZoMaterial* next);

    ZoMaterialType mType;
    engine::Ref<ZoMaterial> mActiveMat;
    ZoMaterialMan* mParent;
};
