/*
 * Hangs one object on another by matching two named points: one below this node, the other inside
 * the object. Created collects the points of the node, and ApplyAttach looks both up and leaves
 * the joining to ZoModelAttachImplement.
 */
#include "model/assets/zoattachtobone.h"

#include "engine/core/console.h"
#include "engine/core/fields.h"
#include "foundation/nodes/zostelletutil.h"
#include "model/parts/zomodelattachimplement.h"
#include "script/hook.h"

namespace
{
const auto attachToBoneRegistered = engine::Register<ZoAttachToBone>("ZoAttachToBone");
}

void ZoAttachToBone::ApplyAttach()
{
    HOOK_VOID(this);
    if (!GetNode())
        return;
    // The copy is made once and kept, so a second call hangs the same object again.
    if (!AttachObjTrans && AttachObj)
        AttachObjTrans = &ZoStelletUtil::Instantiate(AttachObj)->GetTransform();
    // Filled here if the table is still empty, for example when Created has not run.
    if (mDictSkeletonTransforms.All().empty())
        mDictSkeletonTransforms.AddBelow(*GetNode());

    engine::Transform* const parentPoint = mDictSkeletonTransforms.Find(HangHH);
    if (!parentPoint)
        return engine::Console::Error("HangHH挂点找不到~");
    engine::Transform* childPoint = nullptr;
    // The search does not stop at a match, so the last point with this name is used.
    if (AttachObjTrans)
        for (engine::Transform* const point : AttachObjTrans->GetNode()->GetAllBelow<engine::Transform>(true))
            if (point->Name() == HangCC)
                childPoint = point;
    if (!childPoint)
        return engine::Console::Error("HangCC挂点找不到~");
    ZoModelAttachImplement::DoAttach(AttachObjTrans, childPoint, parentPoint, false);
}

void ZoAttachToBone::Created()
{
    HOOK_VOID(this);
    mDictSkeletonTransforms.AddBelow(*GetNode());
}

void ZoAttachToBone::Describe(engine::Fields& f)
{
    f("HangHH", HangHH);
    f("HangCC", HangCC);
    f("AttachObj", AttachObj);
    f("AttachObjTrans", AttachObjTrans);
}
