#pragma once

#include "engine/core/fields.h"

class AABB;
class ZoBinaryFile;
class ZoEditTextFile;
class ZoEntityModel;
class ZoModelData;

namespace engine
{
class SkinnedMeshRenderer;
}

/// How large a model is.
class ZoModelAABBData : public engine::Counted
{
public:
    explicit ZoModelAABBData(ZoModelData* parent) : Parent(parent) {}

    ZoModelData* Parent;
    std::string AABBDesc; // a note for editors

    // Half sizes of the actor's box. Only the editor can change them.
    float Radio() const { return mCurRadio; }
    void Radio(float value);
    float Height() const { return mCurHeight; }
    void Height(float value);
    /// Gives the box these half sizes. False when one of them is not set.
    bool GetAABB(AABB& box) const;

    /// Whether the skins are culled by these bounds instead of their mesh's. They can be set only while it is on.
    bool OverrideBounds() const { return mOverrideBounds; }
    void OverrideBounds(bool value);
    const engine::Box& RenderBounds() const { return mRenderBounds; }
    void RenderBounds(const engine::Box& value);

    bool Load(ZoBinaryFile* file, std::uint32_t version);
    bool Save(ZoBinaryFile* file);
    bool SaveText(ZoEditTextFile* file);
    void Describe(engine::Fields& f);
    bool CloneData(const ZoModelAABBData* other);
    void Destroy();
    /// Only there to be hooked.
    void SelectModel();

private:
    void SetHalfSize(float& halfSize, float value);
    ZoEntityModel* ModelInEditor() const;
    engine::SkinnedMeshRenderer* RendererInEditor() const;

    float mCurRadio = 0, mCurHeight = 0;
    bool mOverrideBounds = false;
    engine::Box mRenderBounds;
};
