/*
 * Puts skins and attachments on a model and takes them off, all as parts in mListImplement. Skins
 * are looked up by type and attachments by hanger name; adding reuses the part found or makes one
 * with NewImplement, and is refused until the skeleton is loaded. Removing goes through
 * RemoveImplement, after which the model goes on without the part or combines its remaining skins.
 * An attachment shows either an object loaded from a path or another actor held in ChildEntity.
 * CopyModel and SetDefaultAttacher feed the same methods from another model and from the model's
 * data.
 */
#include "action/zologicactionbarman.h"
#include "diagnostics/zologman.h"
#include "entity/zoactorentity.h"
#include "model/data/zomodeldata.h"
#include "model/data/zomodelrecords.h"
#include "model/elementeffectinfo.h"
#include "model/parts/zomodelattachimplement.h"
#include "model/parts/zomodelskeleimplement.h"
#include "model/parts/zomodelskinimplement.h"
#include "model/zoentitymodel.h"
#include "platform/platforminternal.h"

namespace
{

// Returns a separate list of counted references, so callers can remove parts while they loop over
// it. The static_cast relies on ModelType agreeing with the class of the part.
template <class T>
std::vector<engine::Ref<T>> PartsOfKind(const ZoEntityModel::Parts& parts, ZoMODEL_TYPE type)
{
    std::vector<engine::Ref<T>> found;
    for (ZoModelImplement* const part : parts)
        if (part->ModelType() == type)
            found.emplace_back(static_cast<T*>(part));
    return found;
}

// Returns false so that a caller can log and leave in one statement. For hanger Wing and one
// reason the log reads "Add attacher error of name: Wing, Skeleton is null!".
template <class... Reason>
bool RefuseAttacher(const std::string& hanger, const Reason&... reason)
{
    ZoLogMan::LogMsg({"Add attacher error of name: ", hanger, ", ", reason...});
    return false;
}

} // namespace

std::vector<engine::Ref<ZoModelSkinImplement>> ZoEntityModel::Skins() const
{
    return PartsOfKind<ZoModelSkinImplement>(mListImplement, ZoMODEL_TYPE::SKIN);
}

// An empty path takes the skin off, which works without a loaded skeleton too. False means not
// only refusal or failure but also that the skin was already as asked.
bool ZoEntityModel::SetModelSkin(const std::string& path, SkinModelType type)
{
    HOOK(this, path, type);
    if (path.empty())
        return RemoveSkin(type);
    if (!IsSkeletonLoaded())
    {
        ZoLogMan::LogMsg({"Add skin error of name: ", path, " Skeleton is null !"});
        return false;
    }
    ZoModelSkinImplement& skin = *GetSkinImplement(type);
    // A load that succeeded or is still under way is not started again for the same path and PBR
    // setting; a failed one is.
    if (skin.SkinPathName() == path && skin.UseNewPBR == PlatformInternal::LoadNewPbrSkin &&
        skin.State != MODEL_PART_LOAD_STATE::LOADING_FAILED)
        return false;
    // These fields must be set before LoadModelPart, which takes no arguments and has to find them
    // in the part.
    skin.SkinType = type;
    skin.SkinPathName(path);
    skin.UseNewPBR = PlatformInternal::LoadNewPbrSkin;
    return skin.LoadModelPart();
}

bool ZoEntityModel::RemoveSkin(SkinModelType type)
{
    HOOK(this, type);
    const engine::Ref<ZoModelSkinImplement> skin = GetSkinImplementByType(type);
    if (!skin)
        return false;
    // Done while the skin is still among the parts, since GetActiveRenderer no longer reaches its
    // renderers once it is removed.
    if (ZoActorEntity* const actor = ActorEntity())
        actor->StopAllMaterialChanges();
    RemoveImplement(skin);
    CombineRemainingSkins(type);
    return true;
}

// Undoes the combined renderer and builds it again from what is left. Finished skins step back to
// LOADING_SKIN_SUCCEED, because they are loaded but no longer part of anything drawn.
void ZoEntityModel::CombineRemainingSkins(SkinModelType removed)
{
    if (mSkeleton)
        mSkeleton->RemoveSkinRenderer();
    for (const engine::Ref<ZoModelSkinImplement>& skin : Skins()) // none is shown now
        if (skin->State == MODEL_PART_LOAD_STATE::LOADING_SUCCEED)
            skin->State = MODEL_PART_LOAD_STATE::LOADING_SKIN_SUCCEED;
    // A model that is not assembled combines nothing here and tells the actor nothing;
    // GoOnWithoutPart takes over.
    if (!IsAssembled())
        return GoOnWithoutPart();
    // After the last skin is removed Skins() is empty and any_of gives false, so combining is
    // skipped, yet the actor is still told below.
    if (mSkeleton && std::ranges::any_of(Skins(), &ZoModelSkinImplement::IsBound))
        CombineSkins(removed);
    if (const engine::Ref<ZoActorEntity> actor = ActorEntity())
        actor->OnEachTimeActorEntityLoaded();
}

std::string ZoEntityModel::GetCurModelSkin(SkinModelType type) const
{
    HOOK(this, type);
    const ZoModelSkinImplement* const skin = GetSkinImplementByType(type);
    return skin ? skin->SkinPathName() : "";
}

ZoModelSkinImplement* ZoEntityModel::GetSkinImplementByType(SkinModelType type) const
{
    HOOK(this, type);
    for (ZoModelImplement* const part : mListImplement)
        if (auto* const skin = dynamic_cast<ZoModelSkinImplement*>(part); skin && skin->IsSkinType(type))
            return skin;
    return nullptr;
}

// A new part does not bear the wanted type yet. The caller has to set SkinType, as SetModelSkin
// does, or the next lookup may miss the part and make another.
ZoModelSkinImplement* ZoEntityModel::GetSkinImplement(SkinModelType type)
{
    HOOK(this, type);
    ZoModelSkinImplement* const skin = GetSkinImplementByType(type);
    return skin ? skin : static_cast<ZoModelSkinImplement*>(NewImplement(ZoMODEL_TYPE::SKIN));
}

bool ZoEntityModel::FashionDyeing(FashionDyeingInfo* info)
{
    HOOK(this, info);
    ZoModelSkinImplement* const skin = info ? GetSkinImplementByType(info->SkinType) : nullptr;
    return skin && skin->FashionDyeing(info);
}

void ZoEntityModel::Dyeing()
{
    HOOK_VOID(this);
    for (const engine::Ref<ZoModelSkinImplement>& skin : Skins())
        skin->Dyeing(nullptr);
}

// Gives true at once when the attachment is already as asked, otherwise the result of
// LoadModelPart.
bool ZoEntityModel::EquipAttacher(const std::string& hanger, const std::string& path, const std::string& parentPoint,
                                  const std::string& childPoint)
{
    HOOK(this, hanger, path, parentPoint, childPoint);
    if (!IsSkeletonLoaded())
        return RefuseAttacher(hanger, "Skeleton is null!");
    if (path.empty())
        return RefuseAttacher(hanger, "attcher file is null! path: ", GetModelPath());
    const engine::Ref<ZoModelAttachImplement> attachment = AttachmentOn(hanger);
    if (!attachment)
        return false;
    attachment->ParentHangPoint = parentPoint;
    attachment->ChildHangPoint = childPoint;
    // The attachment's own FollowType is handed back to it, so the follow mode cannot count as a
    // difference here.
    if (attachment->IsTheSameHanger(hanger, parentPoint, childPoint, path, attachment->FollowType))
        return true;
    // What belongs to the former path is let go before the new path is entered, and State returns
    // to INIT so that LoadModelPart does not meet the state of the earlier load.
    attachment->FreeHandedEntity();
    attachment->ClearCallBack();
    attachment->State = MODEL_PART_LOAD_STATE::INIT;
    attachment->PathName = path;
    return attachment->LoadModelPart();
}

// Hangs a living actor instead of a loaded file. Unlike EquipAttacher, it returns false when the
// same entity already hangs there by the same points.
bool ZoEntityModel::AddEntityAttacher(const std::string& hanger, ZoActorEntity* entity, const std::string& parentPoint,
                                      const std::string& childPoint)
{
    HOOK(this, hanger, entity, parentPoint, childPoint);
    if (!IsSkeletonLoaded())
        return RefuseAttacher(hanger, "Skeleton is null!");
    if (!entity)
        return RefuseAttacher(hanger, "attcher entity is null!");
    // Keeps the carrying relation free of circles. If mount B carries rider A, hanging B on A is
    // refused because IsOrCarries(B, A) is true; otherwise walks such as ShowHung would never end.
    const bool wouldHangOnItself = ActorEntity() && IsOrCarries(*entity, *ActorEntity());
    if (hanger.empty() || parentPoint.empty() || childPoint.empty() || wouldHangOnItself)
    {
        ZoLogMan::LogMsg(
            {"Add attach error of attachname: ", hanger, " hhbind: ", parentPoint, " ccbind: ", childPoint});
        return false;
    }
    // Comes after the checks because it makes a missing part, and a refused call would otherwise
    // leave an empty attachment behind.
    const engine::Ref<ZoModelAttachImplement> attachment = AttachmentOn(hanger);
    if (!attachment || attachment->IsTheSameEntityAttach(parentPoint, childPoint, entity))
        return false;
    attachment->ParentHangPoint = parentPoint;
    attachment->ChildHangPoint = childPoint;
    attachment->HangEntity(*entity);
    return true;
}

// Finds the attachment on a hanger or makes one. The result is null when NewImplement yields none,
// so callers have to check it.
ZoModelAttachImplement* ZoEntityModel::AttachmentOn(const std::string& hanger)
{
    if (ZoModelAttachImplement* const present = GetAttachImplementByHangerName(hanger))
        return present;
    auto* const attachment = static_cast<ZoModelAttachImplement*>(NewImplement(ZoMODEL_TYPE::ATTACH));
    if (!attachment)
        return nullptr;
    // Set at once, because later lookups find the attachment by this name alone.
    attachment->HangerName = hanger;
    if (mBodyHiders & ACTION) // a weapon is hidden with the body
        attachment->SetVisible(false);
    return attachment;
}

// Searches down through everything hung on the carrier, at any depth, and compares entities by
// address. An entity without a model carries nothing.
bool ZoEntityModel::IsOrCarries(const ZoActorEntity& carrier, const ZoActorEntity& load)
{
    if (&carrier == &load)
        return true;
    return carrier.Model() && std::ranges::any_of(carrier.Model()->GetModelAllAttacherEntity(),
                                                  [&](const auto& hung) { return IsOrCarries(*hung, load); });
}

// True also when nothing hangs on the hanger; only a missing skeleton gives false.
bool ZoEntityModel::DettachEntityHanger(const std::string& hanger)
{
    HOOK(this, hanger);
    if (!mSkeleton)
        return RefuseAttacher(hanger, "Skeleton is null!");
    if (const engine::Ref<ZoModelAttachImplement> attachment = GetAttachImplementByHangerName(hanger))
    {
        // The entity is detached before the part is removed, since the removal calls
        // ReleaseChildEntity on whatever the attachment still holds.
        attachment->RemoveFromSkeleton();
        attachment->DetachEntity();
        RemoveAttachImplementByHangerName(hanger);
    }
    return true;
}

void ZoEntityModel::RemoveAttacher(const std::string& hanger)
{
    HOOK_VOID(this, hanger);
    RemoveAttachImplementByHangerName(hanger);
}

void ZoEntityModel::RemoveAttachImplementByHangerName(const std::string& hanger)
{
    HOOK_VOID(this, hanger);
    const engine::Ref<ZoModelAttachImplement> attachment = GetAttachImplementByHangerName(hanger);
    if (attachment)
        attachment->ReleaseChildEntity();
    // This and the next call run even when no attachment was found, so RemoveImplement has to
    // accept a null reference.
    RemoveImplement(attachment);
    GoOnWithoutPart();
}

void ZoEntityModel::ChangeAttacherHangPoint(const std::string& hanger, const std::string& parentPoint,
                                            const std::string& childPoint, ATTACH_FOLLOW_TYPE followType)
{
    HOOK_VOID(this, hanger, parentPoint, childPoint, followType);
    const engine::Ref<ZoModelAttachImplement> attachment = GetAttachImplementByHangerName(hanger);
    if (!attachment)
        return;
    attachment->ParentHangPoint = parentPoint; // also for a weapon that is still on its way to others
    attachment->ChildHangPoint = childPoint;
    // The attachment's own path is passed, so only the points or the follow mode can make a
    // difference.
    if (!attachment->IsTheSameHanger(hanger, parentPoint, childPoint, attachment->PathName, followType))
        attachment->ChangeAttacherHangPoint(followType);
}

// Path and follow mode are taken from the attachment itself, which leaves just the hanger and the
// two points to compare.
bool ZoEntityModel::IsAttachSameHanger(const std::string& hanger, const std::string& parentPoint,
                                       const std::string& childPoint) const
{
    HOOK(this, hanger, parentPoint, childPoint);
    const ZoModelAttachImplement* const attachment = GetAttachImplementByHangerName(hanger);
    return attachment &&
           attachment->IsTheSameHanger(hanger, parentPoint, childPoint, attachment->PathName, attachment->FollowType);
}

bool ZoEntityModel::SetDefaultAttacher()
{
    HOOK(this);
    if (!mData)
        return false;
    bool areAllEquipped = true;
    // The &= does not stop at a failure: with results true, false, true the total is false, yet
    // the third record is equipped. An empty list gives true, missing data false.
    for (const engine::Ref<ZoModelCompData>& record : mData->GetModelCompDataLst(ZoMODEL_TYPE::ATTACH))
        areAllEquipped &= EquipDefault(static_cast<ZoAttachData&>(*record));
    return areAllEquipped;
}

// The record's name serves as the path of the file to load.
bool ZoEntityModel::EquipDefault(const ZoAttachData& record)
{
    return EquipAttacher(record.HangerName, record.Name(), record.ParentHangPoint, record.ChildHangPoint);
}

// Goes by hanger name, so it also removes an attachment that has since taken the place of the
// default one.
void ZoEntityModel::RemoveDefaultAttacher()
{
    HOOK_VOID(this);
    if (mData)
        for (const engine::Ref<ZoModelCompData>& record : mData->GetModelCompDataLst(ZoMODEL_TYPE::ATTACH))
            RemoveAttacher(static_cast<ZoAttachData&>(*record).HangerName);
}

ZoModelAttachImplement* ZoEntityModel::GetAttachImplementByHangerName(const std::string& hanger) const
{
    HOOK(this, hanger);
    for (ZoModelImplement* const part : mListImplement)
        if (auto* const attachment = dynamic_cast<ZoModelAttachImplement*>(part))
            if (attachment->HangerName == hanger)
                return attachment;
    return nullptr;
}

ZoEntityModel::Attachments ZoEntityModel::GetAllAttachImplement() const
{
    HOOK(this);
    return PartsOfKind<ZoModelAttachImplement>(mListImplement, ZoMODEL_TYPE::ATTACH);
}

// Prefers the hung actor and falls back to the node, so a caller has to find out which of the two
// it received.
engine::Counted* ZoEntityModel::GetAttacher(const std::string& hanger) const
{
    HOOK(this, hanger);
    if (ZoActorEntity* const entity = GetModelAttacherEntity(hanger))
        return entity;
    return GetModelAttacher(hanger);
}

engine::Node* ZoEntityModel::GetModelAttacher(const std::string& hanger) const
{
    HOOK(this, hanger);
    const ZoModelAttachImplement* const attachment = GetAttachImplementByHangerName(hanger);
    if (!attachment)
        return nullptr;
    return attachment->ChildEntity ? attachment->ChildEntity->Stellet() : attachment->CompObject();
}

ZoActorEntity* ZoEntityModel::GetModelAttacherEntity(const std::string& hanger) const
{
    HOOK(this, hanger);
    const ZoModelAttachImplement* const attachment = GetAttachImplementByHangerName(hanger);
    return attachment ? attachment->ChildEntity.Get() : nullptr;
}

// Lists only actors hung directly on this model and contains no null, which IsOrCarries and
// ShowHung rely on.
std::vector<engine::Ref<ZoActorEntity>> ZoEntityModel::GetModelAllAttacherEntity() const
{
    HOOK(this);
    std::vector<engine::Ref<ZoActorEntity>> entities;
    for (const engine::Ref<ZoModelAttachImplement>& attachment : GetAllAttachImplement())
        if (attachment->ChildEntity)
            entities.push_back(attachment->ChildEntity);
    return entities;
}

// Information that is null or not marked Dirty is passed over with false.
bool ZoEntityModel::ApplyElementInfo(ElementEffectInfo* info)
{
    HOOK(this, info);
    ZoModelAttachImplement* const attachment =
        info && info->Dirty ? GetAttachImplementByHangerName(info->HangerName) : nullptr;
    return attachment && attachment->ApplyElementInfo(info);
}

// Takes over skins and attachments; other kinds of parts are left alone. Attachments on hangers
// the other model lacks go first.
bool ZoEntityModel::CopyModel(ZoEntityModel* other)
{
    HOOK(this, other);
    if (!other)
        return false;
    DeletUnNecessaryAttachImplement(other);
    bool isAllTaken = true;
    // Loops over a copy of the list, so that changes to the original during loading do not disturb
    // it.
    for (ZoModelImplement* const part : Parts(other->mListImplement))
    {
        const std::string path = part->PathName;
        if (const auto* const skin = dynamic_cast<ZoModelSkinImplement*>(part))
            isAllTaken &= SetModelSkin(path, skin->SkinType);
        else if (const auto* const hung = dynamic_cast<ZoModelAttachImplement*>(part))
        {
            isAllTaken &= EquipAttacher(hung->HangerName, path, hung->ParentHangPoint, hung->ChildHangPoint);
            // A second step is needed for the follow mode, which EquipAttacher does not take.
            ChangeAttacherHangPoint(hung->HangerName, hung->ParentHangPoint, hung->ChildHangPoint, hung->FollowType);
        }
    }
    // SetModelSkin also gives false for a skin already worn, so a false total does not prove that
    // something is missing.
    return isAllTaken;
}

void ZoEntityModel::DeletUnNecessaryAttachImplement(ZoEntityModel* other)
{
    HOOK_VOID(this, other);
    if (!other)
        return;
    for (const engine::Ref<ZoModelAttachImplement>& attachment : GetAllAttachImplement())
        if (!other->GetAttachImplementByHangerName(attachment->HangerName))
            RemoveImplement(attachment);
    // Called once after the loop, so the model goes on only when all surplus attachments are gone.
    GoOnWithoutPart();
}

bool ZoEntityModel::LoadSkinAttach(const Attachments& attachments)
{
    HOOK(this, attachments);
    // Null entries and attachments of other models count as done. The first failed load ends the
    // walk, so later entries are not loaded. The copy keeps the walk valid if loading changes the
    // caller's list.
    return std::ranges::all_of(Attachments(attachments), [this](const auto& attachment)
                               { return !attachment || attachment->ZoModel != this || attachment->LoadModelPart(); });
}

void ZoEntityModel::DoChangeHanger()
{
    HOOK_VOID(this);
    if (const engine::Ref<ZoLogicActionBarMan> actions = mActionBarMan)
        actions->DoChangeHanger();
}

void ZoEntityModel::OnWeaponStelletLoaded()
{
    HOOK_VOID(this);
    if (ZoActorEntity* const actor = ActorEntity())
        actor->OnWeaponStelletLoaded();
}

void ZoEntityModel::OnCompDestroyObject()
{
    HOOK_VOID(this);
    if (ZoActorEntity* const actor = ActorEntity())
        actor->RemoveElementInfo();
}
