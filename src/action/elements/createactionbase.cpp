/*
 * Turns an action data type into the runtime element that carries it out. CreateActionBase is the
 * entrance: MakeElement picks the class, and the type is then written into the new element. A type
 * without a class gives null, which callers have to handle.
 */
#include "action/elements/attachactions.h"
#include "action/elements/bodyactions.h"
#include "action/elements/effectactions.h"
#include "action/elements/shakeactions.h"
#include "action/elements/zoanimationaction.h"
#include "action/elements/zoattaction.h"
#include "action/elements/zocameraanimationaction.h"
#include "action/elements/zomaterialeffectaction.h"
#include "action/elements/zopostprocesscolorgradingaction.h"
#include "action/elements/zosoundcompaction.h"
#include "script/hook.h"

namespace
{

engine::Ref<ZoActionBase> MakeElement(ZoActionDataType type)
{
    using enum ZoActionDataType;
    using engine::Make;
    // There is no default case, so a compiler that warns about unhandled enumerators points out a
    // type that is missing here. Names of types and classes differ in places: ActorEffect gives
    // ZoRoleEffectAction, and Visible gives ZoHideAction.
    switch (type)
    {
    case SceneEffect:
        return Make<ZoSceneEffectAction>();
    case ActorEffect:
        return Make<ZoRoleEffectAction>();
    case ActionSound:
        return Make<ZoSoundCompAction>();
    case AnimationQueue:
        return Make<ZoAnimationAction>();
    case StartOpration:
        return Make<ZoStartOprationAction>();
    case CameraShake:
        return Make<ZoCameraShakeAction>();
    case CameraCurve:
        return Make<ZoCameraAnimationAction>();
    case MaterialEffect:
        return Make<ZoMaterialEffectAction>();
    case Visible:
        return Make<ZoHideAction>();
    case AttachSurround:
        return Make<ZoAttachSurroundAction>();
    case AttachHoming:
        return Make<ZoAttachHomingAction>();
    case EntityShake:
        return Make<ZoEntityShakeAction>();
    case EntityAttachAction:
        return Make<ZoEntityAttachActionAction>();
    case PostProcessColorGrading:
        return Make<ZoPostProcessColorGradingAction>();
    case DynamicBone:
        return Make<ZoDynamicBoneAction>();
    case EyeMovements:
        return Make<ZoEyeMovementsAction>();
    case ChestShake:
        return Make<ZoChestShakeAction>();
    case AttackAction:
        return Make<ZoAttAction>();
    case None:
    case Max:
        break;
    }
    // Reached by None and Max, and also by a number cast to the type that matches no enumerator.
    return nullptr;
}

} // namespace

engine::Ref<ZoActionBase> ZoActionBase::CreateActionBase(ZoActionDataType type)
{
    HOOK(type);
    engine::Ref<ZoActionBase> element = MakeElement(type);
    // A new class needs no code of its own for this; a null passes through unchanged.
    if (element)
        element->ActionType = type;
    return element;
}
