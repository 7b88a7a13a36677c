/*
 * Keeps a node, named by its data record, at the position of a model's CENTROID bone without ever
 * taking over its rotation. SetData makes the node, and SetParent hangs it below the model's
 * transform; that is tried again from OnEntityLoaded and Begin, because the transform may come
 * later than the node. TickMove does nothing until Begin has found the bone.
 */
#include "model/parts/zomodelnodeimplement.h"

#include "foundation/nodes/zostelletutil.h"
#include "model/data/zomodelrecords.h"
#include "model/zoentitymodel.h"
#include "model/zomodelbonedef.h"
#include "script/hook.h"

void ZoModelNodeImplement::SetData(ZoModelCompData* record)
{
    HOOK_OVER_VOID(ZoModelImplement::SetData(record), this, record);
    ZoModelImplement::SetData(record);
    const auto* const data = GetData<ZoNodeData>();
    if (!data)
        return;
    const engine::Ref<engine::Node> node = ZoStelletUtil::NewStellet(data->NodeName);
    ZoStelletUtil::DontDestroyOnLoad(node);
    NodeTrans = &node->GetTransform();
    SetParent();
}

void ZoModelNodeImplement::OnEntityLoaded()
{
    HOOK_OVER_VOID(ZoModelImplement::OnEntityLoaded(), this);
    SetParent();
}

void ZoModelNodeImplement::DestoryObject()
{
    HOOK_OVER_VOID(ZoModelImplement::DestoryObject(), this);
    ZoModelImplement::DestoryObject();
    mSpinTrans = nullptr;
    // The field is emptied before the node is destroyed, so a second call finds null and destroys
    // nothing.
    if (const engine::Ref<engine::Transform> node = std::exchange(NodeTrans, nullptr))
        ZoStelletUtil::Destroy(node->GetNode());
}

void ZoModelNodeImplement::SetParent()
{
    HOOK_VOID(this);
    // The actor's own transform may still be that of the model before, which is about to go.
    if (NodeTrans && !NodeTrans->Parent() && Actor() && ZoModel->ModelTransform())
        NodeTrans->Parent(ZoModel->ModelTransform(), false); // as large as its bones, whatever size it has now
}

void ZoModelNodeImplement::Begin()
{
    HOOK_VOID(this);
    // Once the bone is found, further calls end here until DestoryObject clears it.
    if (mSpinTrans || !NodeTrans || !ZoModel)
        return;
    mSpinTrans = ZoModel->GetSkeletonTransform(ZoModelBoneDef::CENTROID);
    SetParent();
}

void ZoModelNodeImplement::TickMove()
{
    HOOK_VOID(this);
    if (!mSpinTrans || !NodeTrans)
        return;
    NodeTrans->Position(mSpinTrans->Position());
    // Written on each tick, since a child of the model's transform would otherwise turn with it.
    NodeTrans->Rotation(engine::IDENTITY);
}
