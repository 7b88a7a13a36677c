#pragma once

#include "effects/material/zomaterial.h"

class ZoMaterialMan;

/// Holds the one effect of a type that an entity runs. The effect comes from the class pool and goes back there.
class ZoMaterialChannel : public engine::Counted
{
public:
    ZoMaterialChannel(ZoMaterialType type, ZoMaterialMan* parent) : mType(type), mParent(parent) {}

    ZoMaterialType Type() const { return mType; }
    ZoMaterial* ActiveMat() const { return mActiveMat; }
    bool IsMatPlaying() const;

    /// Starts `mat`. If an effect runs already and the request asks for no restart, that one stays and `mat` goes back
    /// to its pool.
    bool PlayMat(const engine::Ref<ZoMaterial>& mat, const MaterialParam& param);
    void StopMat();
    void ResetMat();
    /// Runs the effect for a frame, and removes it when it has ended.
    void Update(float deltatime);
    void OnResetClass();

private:
    void Replace(ZoMaterial* next);

    ZoMaterialType mType;
    engine::Ref<ZoMaterial> mActiveMat;
    ZoMaterialMan* mParent;
};
