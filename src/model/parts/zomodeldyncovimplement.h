#pragma once

#include "model/parts/zomodelimplement.h"

class ZoDynCollideData;

namespace engine
{
class SharedBytes;
}

/// A collision shape of the scene that moves with the model. Use it for things that mostly stand still: each move
/// builds the whole collision map of the scene anew.
class ZoModelDynCovImplement : public ZoModelImplement
{
public:
    ZoModelDynCovImplement();
    ~ZoModelDynCovImplement() override;

    void SetData(ZoModelCompData* record) override;
    void Update() override;
    void DestoryObject() override;
    void OnResetClass() override;
    void OnReset() override;

    bool LoadConvex();
    void OnLoadConvex(const std::string& name, engine::Object* asset);
    void UnLoadConvex();
    /// Moves the shape, on top of all earlier moves.
    void SetTransform(const engine::mat4& matrix);
    void ResetCollisionMan();

private:
    bool IsAssetOptional() const override { return true; }
    bool ReadShape();
    void LeaveScene();

    std::string mDynCovName;
    AssetHold mConvexFile;
    engine::Ref<engine::SharedBytes> mOriConvexBytes; // the shape as the file has it, from which each placing starts
    engine::Ref<ZoDynCollideData> mDynCollideData;
    engine::mat4 mCachedMatrix{0}; // the matrix by which the shape was placed; all zero while it is not in the scene
};
