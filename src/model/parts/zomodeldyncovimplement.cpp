/*
 * Places a collision shape, read from a file, where the model stands and moves it along. SetData
 * names the file, LoadConvex requests it, and OnLoadConvex keeps its bytes and tries to read them.
 * The shape enters the scene only in Update, which also places it anew when the model's matrix
 * changes. mCachedMatrix links these steps: all zero means outside the scene, so LeaveScene clears
 * it and the next Update adds the shape again.
 */
#include "model/parts/zomodeldyncovimplement.h"

#include "engine/assets/textasset.h"
#include "engine/services/encoding.h"
#include "frame/zoengineroot.h"
#include "model/data/zomodelrecords.h"
#include "model/zoentitymodel.h"
#include "scene/zoscene.h"
#include "world/collision/zocollide.h"
#include "world/collision/zoconvexsavetool.h"

namespace
{

// Update compares with the matrix of the last placing, not of the last frame, so small drifts add
// up until engine::Near no longer accepts them.
bool IsSamePlacement(const engine::mat4& a, const engine::mat4& b)
{
    return engine::Near(a[0], b[0]) && engine::Near(a[1], b[1]) && engine::Near(a[2], b[2]) && engine::Near(a[3], b[3]);
}

} // namespace

ZoModelDynCovImplement::ZoModelDynCovImplement() : ZoModelImplement(ZoMODEL_TYPE::DYNCOV) {}
ZoModelDynCovImplement::~ZoModelDynCovImplement() = default;

void ZoModelDynCovImplement::SetData(ZoModelCompData* record)
{
    HOOK_OVER_VOID(ZoModelImplement::SetData(record), this, record);
    ZoModelImplement::SetData(record);
    const auto* const data = GetData<ZoDynCovData>();
    if (!data)
    {
        ZoLogMan::LogError("ZoModelDynCovImplement setdata get ZoDynCovData is null!");
        return Fail();
    }
    mDynCovName = data->DynCovName;
    LoadConvex();
}

void ZoModelDynCovImplement::Update()
{
    HOOK_OVER_VOID(ZoModelImplement::Update(), this);
    const engine::Transform* const model = mDynCollideData && ZoModel ? ZoModel->ModelTransform() : nullptr;
    if (!model || IsSamePlacement(model->LocalToWorld(), mCachedMatrix))
        return;
    // Has to be read before the next line overwrites the zero that marks a shape outside the
    // scene.
    const bool isNew = mCachedMatrix == engine::mat4(0);
    mCachedMatrix = model->LocalToWorld();
    const std::uint32_t id = mDynCollideData->ID;
    // SetTransform works on the shape as it is, so each placing must start from the file's form:
    // after one at x = 2, a matrix for x = 5 would otherwise end at x = 7.
    ReadShape();
    if (!isNew)
        mDynCollideData->ID = id; // the scene may have given it another one than its file
    else if (ZoScene* const scene = ZoEngineRoot::Scene())
        scene->AddOwnedTerrData(mDynCollideData);
    SetTransform(mCachedMatrix);
}

/// Takes the shape out of the scene, since an actor that waits in its pool must not block anybody. The next Update puts
/// it back.
void ZoModelDynCovImplement::OnReset()
{
    HOOK_OVER_VOID(ZoModelImplement::OnReset(), this);
    LeaveScene();
}

void ZoModelDynCovImplement::DestoryObject()
{
    HOOK_OVER_VOID(ZoModelImplement::DestoryObject(), this);
    ZoModelImplement::DestoryObject();
    UnLoadConvex();
}

void ZoModelDynCovImplement::OnResetClass()
{
    HOOK_OVER_VOID(ZoModelImplement::OnResetClass(), this);
    ZoModelImplement::OnResetClass();
    mDynCovName.clear();
}

bool ZoModelDynCovImplement::LoadConvex()
{
    HOOK(this);
    UnLoadConvex();
    if (mDynCovName.empty())
    {
        State = MODEL_PART_LOAD_STATE::LOADING_SUCCEED;
        NotifyTypeLoaded();
        return true;
    }
    State = MODEL_PART_LOAD_STATE::LOADING_COMPONENT;
    mConvexFile.Request(mDynCovName, {this, &ZoModelDynCovImplement::OnLoadConvex});
    return true;
}

void ZoModelDynCovImplement::OnLoadConvex(const std::string& name, engine::Object* asset)
{
    HOOK_VOID(this, name, asset);
    if (!asset)
    {
        ZoLogMan::LogError({"OnLoadConvex error convex name: ", name});
        return Fail();
    }
    const auto* const file = dynamic_cast<engine::TextAsset*>(asset);
    mOriConvexBytes = file ? file->Content() : nullptr;
    mDynCollideData = engine::Make<ZoDynCollideData>();
    // An unreadable file does not fail the part: it counts as loaded without a shape, and Update
    // then does nothing. A missing asset, by contrast, ends in Fail above.
    if (!ReadShape())
    {
        ZoLogMan::LogError({"ZoModelDynCovImplement OnLoadConvex error: name- ", name, " entity: ", ModelPath()});
        mDynCollideData = nullptr;
    }
    mConvexFile.Release();
    State = MODEL_PART_LOAD_STATE::LOADING_SUCCEED;
    NotifyTypeLoaded();
}

void ZoModelDynCovImplement::UnLoadConvex()
{
    HOOK_VOID(this);
    mConvexFile.Release();
    // Comes before the shape is dropped, because the scene removes it by mDynCollideData and
    // ResetCollisionMan does nothing without it.
    LeaveScene();
    mDynCollideData = nullptr;
    mOriConvexBytes = nullptr;
    State = MODEL_PART_LOAD_STATE::INIT;
}

void ZoModelDynCovImplement::LeaveScene()
{
    const bool wasThere = std::exchange(mCachedMatrix, engine::mat4(0)) != engine::mat4(0);
    if (ZoScene* const scene = ZoEngineRoot::Scene(); scene && wasThere)
    {
        scene->RemoveOwnedTerrData(mDynCollideData);
        ResetCollisionMan();
    }
}

void ZoModelDynCovImplement::SetTransform(const engine::mat4& matrix)
{
    HOOK_VOID(this, matrix);
    if (!mDynCollideData)
        return;
    mDynCollideData->Transform(matrix);
    ResetCollisionMan();
}

void ZoModelDynCovImplement::ResetCollisionMan()
{
    HOOK_VOID(this);
    ZoScene* const scene = ZoEngineRoot::Scene();
    if (!mDynCollideData || !scene)
        return;
    scene->CollisioinMan().ResetCollisionMap();
    if (scene->CollisioinMan().DebugRender)
        mDynCollideData->DebugRender(true);
}

// Needs an existing mDynCollideData, which LoadCollide fills; false when there are no bytes.
bool ZoModelDynCovImplement::ReadShape()
{
    return mOriConvexBytes && ZoConvexSaveTool::LoadCollide(engine::AsBytes(mOriConvexBytes->Text()), mDynCollideData);
}
