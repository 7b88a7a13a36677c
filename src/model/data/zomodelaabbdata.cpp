/*
 * Keeps the half sizes of a model's box and the bounds that may replace those of its mesh, and
 * shows edits on the model in the editor. Radio and Height pass through SetHalfSize, which changes
 * nothing outside the editor, while Describe and CloneData write the fields directly and so work
 * everywhere. The model and its renderer are reached through Parent, which may be null.
 */
#include "model/data/zomodelaabbdata.h"

#include "engine/rendering/renderers/skinnedmeshrenderer.h"
#include "foundation/recordfields.h"
#include "foundation/recordtext.h"
#include "frame/zoengineroot.h"
#include "model/data/zomodeldata.h"
#include "model/zoentitymodel.h"
#include "world/geometry/aabb.h"

void ZoModelAABBData::Radio(float value)
{
    HOOK_VOID(this, value);
    SetHalfSize(mCurRadio, value);
}

void ZoModelAABBData::Height(float value)
{
    HOOK_VOID(this, value);
    SetHalfSize(mCurHeight, value);
}

bool ZoModelAABBData::GetAABB(AABB& box) const
{
    HOOK(this, box);
    // Written as a negation so that NaN fails too; a radius of 0.5 and a height of 1 give the
    // extents 0.5, 1, 0.5.
    if (!(mCurRadio > 0 && mCurHeight > 0))
        return false;
    box.Extents({mCurRadio, mCurHeight, mCurRadio});
    box.CompleteMinsMaxs();
    return true;
}

void ZoModelAABBData::OverrideBounds(bool value)
{
    HOOK_VOID(this, value);
    // The new value is stored first, and only a change from off to on goes further and takes the
    // renderer's present bounds as the start; switching off leaves mRenderBounds as it was.
    if (std::exchange(mOverrideBounds, value) || !value)
        return;
    if (const engine::SkinnedMeshRenderer* renderer = RendererInEditor())
    {
        mRenderBounds = renderer->LocalBounds();
        SelectModel();
    }
}

void ZoModelAABBData::RenderBounds(const engine::Box& value)
{
    HOOK_VOID(this, value);
    if (!mOverrideBounds || value == mRenderBounds)
        return;
    mRenderBounds = value;
    if (engine::SkinnedMeshRenderer* renderer = RendererInEditor())
    {
        renderer->LocalBounds(mRenderBounds);
        SelectModel();
    }
}

bool ZoModelAABBData::Load(ZoBinaryFile* file, std::uint32_t version)
{
    HOOK(this, file, version);
    return LoadRecord(file, *this, version);
}

bool ZoModelAABBData::Save(ZoBinaryFile* file)
{
    HOOK(this, file);
    return SaveRecord(file, *this);
}

bool ZoModelAABBData::SaveText(ZoEditTextFile* file)
{
    HOOK(this, file);
    return SaveRecordText(file, *this);
}

void ZoModelAABBData::Describe(engine::Fields& f)
{
    // Files below version 21 have no flag, and files with the flag off have no bounds, so both are
    // reset first; otherwise a record that is read again would keep its old ones.
    if (f.IsReading())
    {
        mOverrideBounds = false;
        mRenderBounds = {};
    }
    f("Radio", mCurRadio);
    f("Height", mCurHeight);
    if (f.Since(21))
        f.Byte("OverrideBounds", mOverrideBounds);
    if (!mOverrideBounds)
        return;
    f("center", mRenderBounds.centre);
    f("extents", mRenderBounds.extents);
}

bool ZoModelAABBData::CloneData(const ZoModelAABBData* other)
{
    HOOK(this, other);
    if (!other)
        return false;
    mCurRadio = other->mCurRadio;
    mCurHeight = other->mCurHeight;
    mOverrideBounds = other->mOverrideBounds;
    mRenderBounds = other->mRenderBounds;
    return true;
}

void ZoModelAABBData::Destroy()
{
    HOOK_VOID(this);
    Radio(0);
    Height(0);
}

void ZoModelAABBData::SelectModel()
{
    HOOK_VOID(this);
}

void ZoModelAABBData::SetHalfSize(float& halfSize, float value)
{
    // An equal value returns early and spares the model a refresh.
    if (!ZoEngineRoot::IsEditor() || value == halfSize)
        return;
    halfSize = value;
    if (ZoEntityModel* model = ModelInEditor())
        model->UpdateAABBInEditor();
}

ZoEntityModel* ZoModelAABBData::ModelInEditor() const
{
    return Parent && ZoEngineRoot::IsEditor() ? Parent->ModelImplement : nullptr;
}

engine::SkinnedMeshRenderer* ZoModelAABBData::RendererInEditor() const
{
    const ZoEntityModel* model = ModelInEditor();
    if (!model || !model->Skeleton())
        return nullptr;
    return dynamic_cast<engine::SkinnedMeshRenderer*>(model->GetSpecialRender(ZoMODEL_TYPE::SKIN, ""));
}
