#pragma once

#include "model/parts/zomodelimplement.h"

class ZoDynCollideData;

namespace engine
{
class SharedBytes;
}

/// A collision shape of the scene that moves with the model. Each move rebuilds the scene's whole collision map, so it
/// is for things that mostly stand still.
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
    /// Moves the shape from where it is.
    void SetTransform(const engine::mat4& matrix);
    void ResetCollisionMan();

private:
    bool IsAssetOptional() const override { return true; }
    bool ReadShape();
    void LeaveScene();

    std::string mDynCovName;
    AssetHold mConvexFile;
    engine::Ref<engine::SharedBytes> mOriConvexBytes; // each placing starts from the file's shape
    engine::Ref<ZoDynCollideData> mDynCollideData;
    engine::mat4 mCachedMatrix{0}; // that the shape was placed with; all zero while it is not in the scene
};
