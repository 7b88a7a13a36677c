/*
 * Drives the animator of the target marker by its target id and its enemy flag. Enabled markers
 * stand in a static list, which UpdateZoTargetArrow walks; a marker with the id 0 is sent to the
 * state "none" there, unless it is in that state or in "selectNone". The enemy flag is read only
 * when a state is chosen, so it has to be set before PlayEnter, PlayLoop or PlayExit.
 */
#include "entity/target/zotargetarrow.h"

#include "engine/animation/animator.h"
#include "engine/core/node.h"
#include "script/hook.h"

namespace
{

const auto registeredTargetArrow = engine::Register<ZoTargetArrow>("ZoTargetArrow").Base<engine::Component>();

}

std::vector<engine::Ref<ZoTargetArrow>> ZoTargetArrow::msZoTargetArrows;

ZoTargetArrow::ZoTargetArrow() = default;
ZoTargetArrow::~ZoTargetArrow() = default;

void ZoTargetArrow::Created()
{
    HOOK_VOID(this);
    animator = GetNode()->GetBelow<engine::Animator>();
    Play(None); // its first target may have been set before it was first shown
}

void ZoTargetArrow::First()
{
    HOOK_VOID(this); // a script that has just shown it may have set its first target already
}

void ZoTargetArrow::Enabled()
{
    HOOK_VOID(this);
    msZoTargetArrows.emplace_back(this);
}

void ZoTargetArrow::Disabled()
{
    HOOK_VOID(this);
    std::erase(msZoTargetArrows, this);
}

void ZoTargetArrow::UpdateZoTargetArrow()
{
    HOOK_VOID();
    // Goes by index, because a marker that is enabled or disabled during the walk changes the
    // list, which could invalidate an iterator. The temporary Ref keeps the marker alive even if
    // its entry is erased meanwhile.
    for (std::size_t i = 0; i < msZoTargetArrows.size(); ++i)
        engine::Ref(msZoTargetArrows[i])->_Update();
}

void ZoTargetArrow::_Update()
{
    HOOK_VOID(this);
    if (animator && targetID == 0 && !IsPlaySelectNone() && !IsPlayNone())
        PlayNone();
}

void ZoTargetArrow::Show()
{
    HOOK_VOID(this);
    if (GetNode())
        GetNode()->Activate(true);
}

void ZoTargetArrow::Hide()
{
    HOOK_VOID(this);
    if (GetNode())
        GetNode()->Activate(false);
}

double ZoTargetArrow::GetCurTargetID() const
{
    HOOK(this);
    return targetID;
}

void ZoTargetArrow::SetCurTargetID(double id)
{
    HOOK_VOID(this, id);
    targetID = id;
}

void ZoTargetArrow::SetTargetIsEnemy(bool enemy)
{
    HOOK_VOID(this, enemy);
    isEnemy = enemy;
}

void ZoTargetArrow::Play(const char* state)
{
    if (animator)
        animator->Play(state);
}

bool ZoTargetArrow::IsIn(const char* state) const
{
    // Without an animator the answer is false for each state, so IsPlayNone is false too, although
    // nothing is shown.
    return animator && animator->CurrentState(0).Is(state);
}

void ZoTargetArrow::PlayEnter()
{
    HOOK_VOID(this);
    Play(isEnemy ? EnterRed : Enter);
}

void ZoTargetArrow::PlayLoop()
{
    HOOK_VOID(this);
    const char* const state = isEnemy ? LoopRed : Loop;
    // The comparison includes the colour: a marker in "loop" that has become an enemy is not in
    // "loopRed", so the next call switches it over.
    if (targetID != 0 && !IsIn(state))
        Play(state);
}

void ZoTargetArrow::PlayExit()
{
    HOOK_VOID(this);
    Play(isEnemy ? ExitRed : Exit);
    targetID = 0;
}

void ZoTargetArrow::PlayNone()
{
    HOOK_VOID(this);
    Play(None);
    targetID = 0;
}

void ZoTargetArrow::PlaySelectNone()
{
    HOOK_VOID(this);
    Play(SelectNone);
}

bool ZoTargetArrow::IsPlayNone() const
{
    HOOK(this);
    return IsIn(None);
}

bool ZoTargetArrow::IsPlaySelectNone() const
{
    HOOK(this);
    return IsIn(SelectNone);
}
