/*
 * Offers the target marker and the selection effect to scripts, with one Describe overload for
 * each class. Neither list has a constructor, and the methods Created, First, Enabled and Disabled
 * are left out.
 */
#include "entity/target/zotargetarrow.h"
#include "entity/target/zotargetselecteffect.h"
#include "script/class.h"

namespace
{

void Describe(script::Members<ZoTargetArrow>& c)
{
    // This one is static, so it is passed as a plain function pointer and needs no marker; the
    // others are pointers to members.
    c.Operation("UpdateZoTargetArrow", &ZoTargetArrow::UpdateZoTargetArrow);
    c.Operation("_Update", &ZoTargetArrow::_Update);
    c.Operation("Show", &ZoTargetArrow::Show);
    c.Operation("Hide", &ZoTargetArrow::Hide);
    c.Operation("GetCurTargetID", &ZoTargetArrow::GetCurTargetID);
    c.Operation("SetCurTargetID", &ZoTargetArrow::SetCurTargetID);
    c.Operation("SetTargetIsEnemy", &ZoTargetArrow::SetTargetIsEnemy);
    c.Operation("PlayNone", &ZoTargetArrow::PlayNone);
    c.Operation("PlayEnter", &ZoTargetArrow::PlayEnter);
    c.Operation("PlayLoop", &ZoTargetArrow::PlayLoop);
    c.Operation("PlayExit", &ZoTargetArrow::PlayExit);
    c.Operation("PlaySelectNone", &ZoTargetArrow::PlaySelectNone);
    c.Operation("IsPlayNone", &ZoTargetArrow::IsPlayNone);
    c.Operation("IsPlaySelectNone", &ZoTargetArrow::IsPlaySelectNone);
}
// Both Class objects have internal linkage and are used by no other code here; constructing them
// is their whole purpose.
const script::Class<ZoTargetArrow> offeredTargetArrow("ZoTargetArrow", Describe);

void Describe(script::Members<ZoTargetSelectEffect>& c)
{
    c.Operation("PlayEnter", &ZoTargetSelectEffect::PlayEnter);
    c.Operation("IsPlayingEnter", &ZoTargetSelectEffect::IsPlayingEnter);
}
const script::Class<ZoTargetSelectEffect> offeredSelectEffect("ZoTargetSelectEffect", Describe);

} // namespace
