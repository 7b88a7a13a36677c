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

    // Half the width and half the height of the actor's box. Only the editor can change them.
    float Radio() const { return mCurRadio; }
    void Radio(float value);
    float Height() const { return mCurHeight; }
    void Height(float value);
    /// Sets the half sizes of a box to these. False when one of them is not set.
    bool GetAABB(AABB& box) const;

    /// Whether RenderBounds, and not the bounds of the mesh, tell when the skins are out of view. RenderBounds can only
    /// be set while this is on.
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
    /// Does nothing by itself; a hot fix may attach to it.
    void SelectModel();

private:
    void SetHalfSize(float& halfSize, float value);
    ZoEntityModel* ModelInEditor() const;
    engine::SkinnedMeshRenderer* RendererInEditor() const;

    float mCurRadio = 0, mCurHeight = 0;
    bool mOverrideBounds = false;
    engine::Box mRenderBounds;
};
