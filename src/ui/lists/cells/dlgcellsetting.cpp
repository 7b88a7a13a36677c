/*
 * Runs one cell of a list: its look when selected, the slides that lead it to its place, its
 * entrance tweens, its touches and its effects. The parent view is set first, which gathers the
 * cell's own tweens; InitCell then applies the selection and connects the touches, and Renew
 * brings a used cell back to a neutral state. The slides share the seat of the cell's transform,
 * and their ends are shifted along when the cell belongs elsewhere. Callbacks may end the cell in
 * the middle of a method, so many methods hold a Ref to it and check the node again.
 */
#include "ui/lists/cells/dlgcellsetting.h"

#include "engine/widgets/text/uilabel.h"
#include "engine/widgets/tween/transformtweens.h"
#include "engine/widgets/tween/widgettweens.h"
#include "foundation/nodes/transformextensions.h"
#include "script/hook.h"
#include "ui/dialog/uitypes.h"
#include "ui/lists/views/dlggridview.h"
#include "ui/tools/zouitools.h"

#include <typeinfo>

using engine::Ref;

namespace
{

const auto cellSettingType = engine::Register<DlgCellSetting>("DlgCellSetting").Base<DlgButton>();

bool IsOfKind(const SelectChange* change, SelectChange::SelectType kind)
{
    return change && change->_selectType == kind;
}

engine::TweenPosition* SlideOf(const SelectChange* change)
{
    return change && change->_target ? change->_target->Get<engine::TweenPosition>() : nullptr;
}

/// That local position in the space of the slide.
engine::vec3 PlaceFor(const engine::TweenPosition& slide, const engine::vec3& place)
{
    const engine::Transform* const parent = slide.GetTransform().Parent();
    return slide.worldSpace && parent ? parent->ToWorld(place) : place;
}

/// Whether it may be shown at another moment and back. Other tweens tell scripts of each value or have effects, and
/// cells make room for a TweenScaleForFitContent as it grows.
bool OnlyShapes(const engine::UITweener& tween)
{
    // Compares the exact dynamic type, so a class derived from one of these does not pass, as it
    // would with dynamic_cast.
    const std::type_info& kind = typeid(tween);
    return kind == typeid(engine::TweenScale) || kind == typeid(engine::TweenPosition) ||
           kind == typeid(engine::TweenRotation) || kind == typeid(engine::TweenWidth) ||
           kind == typeid(engine::TweenHeight);
}

/// Walks by index and holds each change, since one may reach a script that ends the cell.
template <class Visit>
void ForEachChange(const SelectChange::List& changes, Visit visit)
{
    // The size is read anew each round, so the walk ends if Dead clears the list meanwhile. The
    // list belongs to the cell, so the cell itself has to be held during the walk.
    for (std::size_t i = 0; i < changes.size(); ++i)
        if (const Ref<SelectChange> change = changes[i])
            visit(*change);
}

} // namespace

DlgCellSetting::DlgCellSetting() = default;
DlgCellSetting::~DlgCellSetting() = default;

DlgCellViewBase* DlgCellSetting::ParentView() const
{
    return mParentView;
}

// The tweens are gathered once, at the first view that is not null. A later view, or null, leaves
// the list as it is, so ProcessAllTween can count on it whenever there is a view.
void DlgCellSetting::ParentView(DlgCellViewBase* view)
{
    mParentView = view;
    if (view && !mTweens)
        mTweens = FindOwnTweens(); // before a script fills the cell with lists or effects that have tweens, too
}

void DlgCellSetting::Index(int value)
{
    HOOK_VOID(this, value);
    mIndex = value;
    if (IndexLabel)
        IndexLabel->text(std::to_string(value));
}

void DlgCellSetting::Selected(bool value)
{
    HOOK_VOID(this, value);
    // Stored before OnSelected, so code that runs from there already meets the new state.
    mSelected = value;
    OnSelected(value);
}

std::string DlgCellSetting::ToString() const
{
    HOOK(this);
    return FullName() + " : " + std::to_string(mIndex);
}

// Callbacks. They are called as copies, since one may release the cell.

void DlgCellSetting::SetOnClickCellCallback(const ButtonDelegate& callback)
{
    HOOK_VOID(this, callback);
    mOnClickCellCallback = callback;
}

void DlgCellSetting::SetOnSelectCellCallback(const CellSelectDelegate& callback)
{
    HOOK_VOID(this, callback);
    mOnSelectCellCallback = callback;
}

void DlgCellSetting::SetOnDefaultTweenFinishCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    mOnDefaultTweenFinishCallback = callback;
}

void DlgCellSetting::SetBeforeCreateCellCallback(const Action& callback)
{
    HOOK_VOID(this, callback);
    mBeforeCreateCellCallback = callback;
}

void DlgCellSetting::InvokeBeforeCreateCellCallback()
{
    HOOK_VOID(this);
    const Ref<DlgCellSetting> keep = this;
    // Emptied before the call, so it runs once, and a callback that sets a successor does not lose
    // it.
    std::exchange(mBeforeCreateCellCallback, nullptr)();
}

// Getting ready

void DlgCellSetting::InitCell(bool isSelected, bool isCheckSelect)
{
    HOOK_VOID(this, isSelected, isCheckSelect);
    const Ref<DlgCellSetting> keep = this;
    // With isCheckSelect, a cell that already has the wanted state skips the selection callback
    // and the changes; without it, they run even for the same state.
    if (!isCheckSelect || mSelected != isSelected)
        Selected(isSelected);
    // The selection above may have reached a script that ended the cell, and what follows needs
    // the node.
    if (!GetNode())
        return;
    SetOnClickCallback({this, &DlgCellSetting::ClickCell});
    SetOnLongPressCallback({this, &DlgCellSetting::LongPressCell});
    // The flag is set by the first call, so later calls reuse the scroll view and the buttons
    // found then.
    if (!std::exchange(mIsResInited, true))
        FindSurroundings();
    Init();
}

void DlgCellSetting::FindSurroundings()
{
    const auto views = GetNode()->GetAllAbove<DlgCellViewBase>(true);
    // Without a scroll view above, mParentScrollView stays as it was; IsVisibleInView copes with
    // null.
    if (const auto found = std::ranges::find_if(views, &DlgCellViewBase::IsScrollView); found != views.end())
        mParentScrollView = *found;
    const auto buttons = GetNode()->GetAllBelow<DlgButton>(true);
    mDlgBtns.assign(buttons.begin(), buttons.end());
}

void DlgCellSetting::HandleSorceCell(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    const Ref<DlgCellSetting> keep = this;
    // Hiding also takes back both kinds of selection change and runs a waiting slide callback, so
    // the template is unselected before it moves to its new parent.
    Show(false);
    for (engine::TweenPosition* const slide : Slides())
        if (std::exchange(slide->toUseCurrent, false)) // or a cell would end where another slide has taken it
            slide->to = engine::vec3(0);               // instead of in its place
    SetParent(parent);
    // Comes after SetParent, since the place of a seat is used as a local position and so depends
    // on the parent.
    GetTransform().TakeSeat(); // the template stands still while its copies slide
    GetTransform().HoldSeat(true, true);
    InitAllActiveObjOriInfo(parent);
}

void DlgCellSetting::InitAllActiveObjOriInfo(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    // Comes first, so that each change knows its marker's original state before the markers are
    // deselected below.
    ForEachChange(_selectChanges, [parent](SelectChange& change) { change.InitActiveObjOriInfo(parent); });
    // The cells share these markers, so none of them grays them.
    for (const Ref<SelectChange>& change : _selectChanges)
        if (change && change->IsActiveObj() && std::ranges::count(NoGrayWidgetParents, change->_target) == 0)
            NoGrayWidgetParents.push_back(change->_target);
    UnSelectAllActiveObjOrOthers(true);
    InitCellTweenSelectChange();
}

void DlgCellSetting::InitCellTweenSelectChange()
{
    HOOK_VOID(this);
    // Built anew each time, so the calls from Created and from InitAllActiveObjOriInfo do not add
    // up to duplicates.
    mChangeSelectTweenList.clear();
    for (const Ref<SelectChange>& change : _selectChanges)
        if (IsOfKind(change, SelectChange::SelectType::TweenSelect))
            mChangeSelectTweenList.push_back(change);
}

void DlgCellSetting::SetLocalPos(const engine::vec3& localPos)
{
    HOOK_VOID(this, localPos);
    if (GetNode())
        TransformExtensions::SetLocalPosition(GetTransform(), localPos);
}

void DlgCellSetting::Renew()
{
    if (!GetNode()) // a script has ended it on the way
        return;
    // Comes before the seat is held: a slide on its way out is stopped and the cell put in its
    // place, so that it is not reused while still leaving.
    EndSlidesOut();
    GetTransform().HoldSeat(true, true); // a slide that a script plays on the list also moves what is in the pool
    UnlockClick();
    if (!IsEnable())
        SetEnable(true);
    // Goes through the override below, which forces the change in a recycling view.
    SetGray(false);
    SettleGrays(GetNode()); // those that ClearAllChanges has taken, also from a cell that was not gray
    SetHighlight(false);
    SetCustomState(CustomChangesState::None);
    if (SurroundProperty.AddEffectOnStart)
        ShowSurroundEffect(true);
}

// Selection

void DlgCellSetting::OnSelected(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    // A set callback replaces the built-in changes; they then run only if it calls
    // ApplySelectChange itself. Show and ClearAllChanges call that directly and so pass the
    // callback by.
    if (mOnSelectCellCallback)
        mOnSelectCellCallback(isSelected);
    else
        ApplySelectChange(isSelected);
}

void DlgCellSetting::ApplySelectChange(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    ApplyChanges(false, isSelected);
}

void DlgCellSetting::ApplySelectTweenChange(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    ApplyChanges(true, isSelected);
}

void DlgCellSetting::ApplyChanges(bool ofTweenSelect, bool isSelected)
{
    const Ref<DlgCellSetting> keep = this;
    ForEachChange(_selectChanges,
                  [=](SelectChange& change)
                  {
                      // Splits the list in two: with ofTweenSelect only the TweenSelect changes
                      // run, without it all the others, so neither call touches the other's part.
                      if (IsOfKind(&change, SelectChange::SelectType::TweenSelect) == ofTweenSelect)
                          change.Select(isSelected);
                  });
    // A change of colour has also shown what still waits for its turn to fade in.
    for (std::size_t i = 0; mTweens && i < mTweens->size(); ++i)
        if (const Ref fade = dynamic_cast<engine::TweenAlpha*>((*mTweens)[i].Get());
            fade && fade->IsEnabled() && fade->tweenGroup == static_cast<int>(UIDefaultTweenID::BASE_VIEW))
            fade->Sample(fade->tweenFactor(), false);
}

bool DlgCellSetting::HasChangeSelectTween() const
{
    HOOK(this);
    return !mChangeSelectTweenList.empty();
}

void DlgCellSetting::UnSelectAllActiveObjOrOthers(bool isActiveObj)
{
    HOOK_VOID(this, isActiveObj);
    const Ref<DlgCellSetting> keep = this;
    ForEachChange(_selectChanges, [=](SelectChange& change) { change.SelectActiveObjOrOthers(isActiveObj, false); });
}

void DlgCellSetting::PlaySelectChangeTween(const engine::vec3& deltaPos, const Action& callback, bool isTweenChange)
{
    HOOK_VOID(this, deltaPos, callback, isTweenChange);
    const Ref<DlgCellSetting> keep = this;
    // A copy, since the reference may lead to a callback that is replaced or released while the
    // slides start.
    const Action finish = callback;
    bool isSliding = false;
    for (std::size_t i = 0; i < mChangeSelectTweenList.size(); ++i)
    {
        const Ref<engine::TweenPosition> slide = SlideOf(mChangeSelectTweenList[i]);
        if (!slide)
            continue;
        // Kept so that Show(false) can still run it when the cell is hidden before the slide ends.
        mTweenSelectCallback = finish;
        if (!isTweenChange)
            break;
        // The way is relative to where the node is now: from (10, 0, 0) with a deltaPos of (0, 50,
        // 0) it goes to (10, 50, 0).
        slide->from = slide->GetTransform().LocalPosition();
        slide->to = slide->from + deltaPos;
        slide->SetOnFinished(finish);
        isSliding = ZoUITools::PlayTween(slide->GetNode(), static_cast<int>(UIDefaultTweenID::TWEEN_SELECT), true, {});
        if (!isSliding)
            break;
    }
    // With isTweenChange false, or without any slide, no tween would report an end, so the
    // callback runs at once and the caller is not left waiting.
    if (!isSliding)
        finish();
}

void DlgCellSetting::StopAllSelectChangeTween()
{
    HOOK_VOID(this);
    for (const Ref<SelectChange>& change : mChangeSelectTweenList)
        if (engine::TweenPosition* const slide = SlideOf(change))
        {
            slide->ResetToBeginning();
            slide->Enable(false);
        }
    // Dropped without being run, unlike in Show(false), where the one who waits is still told.
    mTweenSelectCallback = nullptr;
}

// Slides

/// The tweens that move the cell's own node.
std::vector<engine::TweenPosition*> DlgCellSetting::Slides() const
{
    return GetNode() ? GetNode()->GetAll<engine::TweenPosition>() : std::vector<engine::TweenPosition*>();
}

void DlgCellSetting::ResetSlides()
{
    GetTransform().TakeSeat();
    // The slides are led to the new seat before some are stopped, so those that go on already have
    // the right ends. Entrance slides and looping ones are not stopped.
    MoveSlides();
    for (engine::TweenPosition* const slide : Slides())
        if (slide->tweenGroup != static_cast<int>(UIDefaultTweenID::BASE_VIEW) &&
            slide->style == engine::UITweener::Style::Once)
            slide->Enable(false); // one that a script plays on the list sets off those of the source cell and pool too
}

void DlgCellSetting::EndSlidesOut()
{
    if (!GetTransform().IsSeated())
        return;
    // Brings the ends up to date first, since they are compared with the present place below.
    MoveSlides();
    const engine::vec3 place = GetTransform().Place();
    // The end is `to` when playing forward and `from` when playing backward. With the place at (0,
    // -100, 0), a forward local slide to (300, -100, 0) is stopped, while one from there to (0,
    // -100, 0) may finish.
    for (engine::TweenPosition* const slide : Slides())
        if (slide->style == engine::UITweener::Style::Once &&
            !engine::Near(slide->IsPlayForward() ? slide->to : slide->from, PlaceFor(*slide, place)))
            slide->Enable(false);
    GetTransform().LocalPosition(place);
}

void DlgCellSetting::RenewEntrance()
{
    MoveSlides();
    // Finds an entrance slide that is stopped short of its end and whose end is not the cell's
    // present place. It was prepared for another place, and played now it would lead the cell
    // there.
    const auto leadsElsewhere = [this](const engine::TweenPosition* slide)
    {
        return slide->tweenGroup == static_cast<int>(UIDefaultTweenID::BASE_VIEW) && !slide->IsEnabled() &&
               !engine::Near(slide->to, slide->value()) &&
               !engine::Near(slide->to, PlaceFor(*slide, GetTransform().Place()));
    };
    if (GetTransform().IsSeated() && std::ranges::any_of(Slides(), leadsElsewhere))
        ProcessAllDefaultTween();
}

/// Lets the slides lead to and from where the cell belongs by now.
void DlgCellSetting::MoveSlides()
{
    // The shift is added to the ends, so repeated calls rely on getting only what is new since the
    // last one. Both ends move alike, which keeps the length of the slide: a shift of (0, -120, 0)
    // turns (200, 0, 0) to (0, 0, 0) into (200, -120, 0) to (0, -120, 0).
    const engine::vec3 way = GetTransform().LeadSlidesHere();
    const engine::Transform* const parent = GetTransform().Parent();
    for (engine::TweenPosition* const slide : Slides())
        for (engine::vec3* const point : {&slide->from, &slide->to})
            *point += slide->worldSpace && parent ? parent->DirectionToWorld(way) : way;
}

// Held, the cell shows the state in which its entrance is over and its selection slides have not
// begun; let go, each tween is sampled at its own factor again. The factors themselves are not
// changed here, so the tweens carry on from where they were.
void DlgCellSetting::HoldTweens(bool isHeld)
{
    const auto slides = Slides();
    GetTransform().HoldSeat(isHeld, std::ranges::any_of(slides, &engine::TweenPosition::IsEnabled));
    MoveSlides();
    for (engine::TweenPosition* const slide : slides)
        if (!isHeld && slide->IsEnabled())
            slide->Sample(slide->tweenFactor(), false); // also one that still waits for its turn
    const auto hold = [isHeld](engine::UITweener& tween, float factor)
    { tween.Sample(isHeld ? factor : tween.tweenFactor(), false); };
    for (const Ref<SelectChange>& change : mChangeSelectTweenList)
        if (engine::TweenPosition* const slide = SlideOf(change);
            slide && slide->IsEnabled() && slide->GetNode()->IsBelow(GetNode()))
            hold(*slide, 0);
    // In reverse when they are let go: of two on one part, the first is under way and the next one still waits.
    for (std::size_t i = 0; mTweens && i < mTweens->size(); ++i)
        if (const Ref<engine::UITweener> tween = (*mTweens)[isHeld ? i : mTweens->size() - 1 - i];
            tween && tween->IsEnabled() && tween->style == engine::UITweener::Style::Once &&
            tween->tweenGroup == static_cast<int>(UIDefaultTweenID::BASE_VIEW) &&
            (tween->GetNode() != GetNode() || !dynamic_cast<engine::TweenPosition*>(tween.Get())) && OnlyShapes(*tween))
            hold(*tween, 1);
}

// Touches

void DlgCellSetting::ClickCell()
{
    HOOK_VOID(this);
    // Held as a Ref, since selecting may run code that replaces mParentView or ends the view.
    if (const Ref<DlgCellViewBase> view = mParentView; view && view->IsTesting())
        view->SelectCell(mIndex, true, true);
    else
        OnClickCell();
}

void DlgCellSetting::OnClickCell()
{
    HOOK_VOID(this);
    mOnClickCellCallback();
}

void DlgCellSetting::LongPressCell()
{
    HOOK_VOID(this);
    if (const Ref<DlgCellViewBase> view = mParentView)
        view->LongPressCell(mIndex, true);
}

// Entrance tweens

void DlgCellSetting::ProcessAllDefaultTween()
{
    HOOK_VOID(this);
    if (mParentView)
        ProcessAllTween(static_cast<int>(UIDefaultTweenID::BASE_VIEW));
}

void DlgCellSetting::ProcessAllTween(int tweenGroupID)
{
    HOOK_VOID(this, tweenGroupID);
    if (!GetNode())
        return;
    if (const auto* const view = dynamic_cast<DlgDynGridViewBase*>(ParentView()))
    {
        const Tweens& patterns = view->GetSourceCellTweens();
        // Pairs the tweens by index, which holds only if both lists have the same length and
        // order. With different lengths nothing is prepared, so no tween gets the pattern of
        // another.
        for (std::size_t i = 0; patterns.size() == mTweens->size() && i < patterns.size(); ++i)
            PreproccessTween((*mTweens)[i], patterns[i], tweenGroupID);
        return;
    }
    for (engine::UITweener* const tween : GetNode()->GetAllBelow<engine::UITweener>(true))
    {
        // Adds to the delay that the tween already has, whereas PreproccessTween starts from the
        // source cell's delay.
        tween->delay += _animDiffTime * static_cast<float>(mIndex);
        tween->SetOnFinished({this, &DlgCellSetting::OnDefaultTweenFinish});
    }
}

void DlgCellSetting::PreproccessTween(engine::UITweener* destTween, const engine::UITweener* sourceTween,
                                      int tweenGroupID)
{
    HOOK_VOID(this, destTween, sourceTween, tweenGroupID);
    if (!destTween || !sourceTween || destTween->tweenGroup != tweenGroupID)
        return;
    // Counted from the lowest index in the view, so a list that is scrolled far down does not wait
    // for the cells above. With a source delay of 0.1, a step of 0.05, index 12 and lowest index
    // 10, it is 0.1 + 0.05 * 2 = 0.2. Starting from the source keeps repeated calls from adding
    // up.
    destTween->delay = sourceTween->delay +
                       _animDiffTime * static_cast<float>(mIndex - (mParentView ? mParentView->LowestIndex() : 0));
    destTween->SetOnFinished({this, &DlgCellSetting::OnDefaultTweenFinish});

    auto* const slide = dynamic_cast<engine::TweenPosition*>(destTween);
    const auto* const pattern = dynamic_cast<const engine::TweenPosition*>(sourceTween);
    // Only a slide on the cell's own node depends on the cell's place. Tweens further down move
    // relative to the cell and keep their ends.
    if (!slide || !pattern || slide->GetNode() != GetNode())
        return;
    // Uses up a pending shift first; otherwise a later call would add it to ends that are already
    // counted from the present place.
    MoveSlides();
    const engine::vec3 place = PlaceFor(*slide, GetTransform().Place());
    // The pattern's ends are offsets from the place. A pattern from (200, 0, 0) to (0, 0, 0) in a
    // cell at (0, -120, 0) runs from (200, -120, 0) to (0, -120, 0). HandleSorceCell has set `to`
    // to zero where a slide was to end at its current position.
    slide->from = pattern->from + place;
    slide->to = pattern->to + place;
    if (tweenGroupID != static_cast<int>(UIDefaultTweenID::BASE_VIEW))
        for (engine::TweenPosition* const other : Slides())
            if (other != slide && other->style == engine::UITweener::Style::Once)
                other->Enable(false); // only one slide leads the cell
}

void DlgCellSetting::OnDefaultTweenFinish()
{
    HOOK_VOID(this);
    mOnDefaultTweenFinishCallback();
}

DlgCellSetting::Tweens DlgCellSetting::FindOwnTweens() const
{
    auto found = GetNode() ? GetNode()->GetAllBelow<engine::UITweener>(true) : std::vector<engine::UITweener*>();
    // Tweens under the targets of these two kinds are left out: the ActiveObj markers are shared
    // between cells, and the TweenSelect slides are played by the selection. The remaining order
    // matters, since ProcessAllTween pairs by index.
    for (const Ref<SelectChange>& change : _selectChanges)
        if ((IsOfKind(change, SelectChange::SelectType::ActiveObj) ||
             IsOfKind(change, SelectChange::SelectType::TweenSelect)) &&
            change->_target)
            std::erase_if(found,
                          [&](const auto* tween) { return tween->GetNode()->IsBelow(change->_target->GetNode()); });
    return {found.begin(), found.end()};
}

// Place and visibility

engine::vec2 DlgCellSetting::GetCellSize() const
{
    HOOK(this);
    const auto* const view = dynamic_cast<DlgGridView*>(ParentView());
    // Other kinds of view yield zero, and GetCorners then has only its margin to work with.
    return view ? view->_cellSize : engine::vec2(0);
}

engine::vec2 DlgCellSetting::GetCenterPos() const
{
    HOOK(this);
    return GetNode() ? GetTransform().LocalPosition() : engine::vec3(0);
}

DlgCellSetting::Corners DlgCellSetting::GetCorners(bool isLocal) const
{
    HOOK(this, isLocal);
    // The margin is taken off after halving, so each side loses the whole of it. Leaving it aside,
    // a cell of 200 by 100 gives (-100, -50), (-100, 50), (100, 50) and (100, -50).
    const engine::vec2 half = GetCellSize() / 2.0f - CELL_CORNER_DIFF;
    Corners corners{-half, engine::vec2(-half.x, half.y), half, engine::vec2(half.x, -half.y)};
    // Without a node, the local corners are returned even when those in the world were asked for.
    if (!isLocal && GetNode())
        for (engine::vec2& corner : corners)
            corner = GetTransform().ToWorld({corner, 0});
    return corners;
}

bool DlgCellSetting::IsVisibleInView()
{
    HOOK(this);
    // The parent view decides if it scrolls itself, otherwise the scroll view found above the
    // cell. With neither, the cell counts as visible.
    DlgCellViewBase* const view = mParentView && mParentView->IsScrollView() ? mParentView : mParentScrollView;
    return !view || view->IsCellVisibleInView(this);
}

// These two also count the trails that are only hidden, since those come back.
bool DlgCellSetting::ExistEffect() const
{
    HOOK(this);
    return std::ranges::any_of(EffectNodes, [](const Ref<engine::Node>& node) { return node != nullptr; }) ||
           std::ranges::any_of(mDlgBtns, [](const Ref<DlgButton>& button) { return button && button->IsSurrounded(); });
}

void DlgCellSetting::ShowAllEffect(bool isShow)
{
    HOOK_VOID(this, isShow);
    const Ref<DlgCellSetting> keep = this;
    // Index and Ref again, since switching a node may run code that ends the cell and clears these
    // lists.
    for (std::size_t i = 0; i < EffectNodes.size(); ++i)
        if (const Ref<engine::Node> node = EffectNodes[i])
            node->Activate(isShow);
    for (std::size_t i = 0; i < mDlgBtns.size(); ++i)
        if (const Ref<DlgButton> button = mDlgBtns[i]; button && button->IsSurrounded())
            button->ShowEffectNode(isShow);
}

// As a button

void DlgCellSetting::Show(bool isShow)
{
    HOOK_OVER_VOID(DlgButton::Show(isShow), this, isShow);
    const Ref<DlgCellSetting> keep = this;
    if (!isShow)
    {
        ApplySelectTweenChange(false);
        ApplySelectChange(false);
        // A slide that is cut off here may never report its end, so the waiting callback runs now.
        // It is taken out first, which keeps it from running twice.
        std::exchange(mTweenSelectCallback, nullptr)();
    }
    DlgButton::Show(isShow);
}

void DlgCellSetting::SetGray(bool isGray, bool forceSet)
{
    HOOK_OVER_VOID(DlgButton::SetGray(isGray, forceSet), this, isGray, forceSet);
    DlgButton::SetGray(isGray, forceSet || (mParentView && mParentView->IsRecycleView()));
}

void DlgCellSetting::ClearAllChanges()
{
    HOOK_OVER_VOID(DlgButton::ClearAllChanges(), this);
    const Ref<DlgCellSetting> keep = this;
    // Undone before the base class clears its own changes, and without asking the selection
    // callback. mSelected keeps its value.
    ApplySelectChange(false);
    DlgButton::ClearAllChanges();
}

std::string DlgCellSetting::GetDefaultSoundName() const
{
    HOOK_OVER(DlgButton::GetDefaultSoundName(), this);
    return msCellDefaultSound;
}

/// Other lists renumber cells that go on showing the same.
int DlgCellSetting::Item() const
{
    return mParentView && mParentView->IsRecycleView() ? mIndex : -1;
}

bool DlgCellSetting::RequireSameObjectName() const
{
    HOOK_OVER(DlgButton::RequireSameObjectName(), this);
    return false;
}

void DlgCellSetting::Tick()
{
    HOOK_OVER_VOID(DlgButton::Tick(), this);
    DlgButton::Tick();
    // ExistEffect is asked first, which spares cells without effects the test against the view on
    // each tick.
    if (HideOutofViewEffect && ExistEffect())
        ShowAllEffect(IsVisibleInView());
}

// Life

void DlgCellSetting::Created()
{
    HOOK_OVER_VOID(DlgButton::Created(), this);
    DlgButton::Created();
    // Each cell builds its own list from its own changes; without it, HasChangeSelectTween would
    // be false for a cell that never goes through HandleSorceCell.
    InitCellTweenSelectChange();
}

void DlgCellSetting::OnRelease()
{
    HOOK_OVER_VOID(DlgButton::OnRelease(), this);
    DlgButton::OnRelease();
    // The callbacks for creation and for a waiting selection slide outlast a release; only Dead
    // drops those.
    DropWrapperCallbacks();
    mIsInited = false;
}

void DlgCellSetting::DropWrapperCallbacks()
{
    mOnClickCellCallback = mOnDefaultTweenFinishCallback = nullptr;
    mOnSelectCellCallback = nullptr;
}

void DlgCellSetting::Dead()
{
    DropWrapperCallbacks();
    mBeforeCreateCellCallback = mTweenSelectCallback = nullptr;
    mParentView = mParentScrollView = nullptr;
    _selectChanges.clear();
    mChangeSelectTweenList.clear();
    _cellComponents.clear();
    EffectNodes.clear();
    mDlgBtns.clear();
    // Set to an empty list and not to none, so loops over it end and a later ParentView call does
    // not search again.
    mTweens = Tweens();
    DlgButton::Dead();
}

void DlgCellSetting::Describe(engine::Fields& f)
{
    DlgButton::Describe(f);
    f("_selectChanges", _selectChanges);
    f("_cellComponents", _cellComponents);
    f("IndexLabel", IndexLabel);
    f("_animDiffTime", _animDiffTime);
    f("HideOutofViewEffect", HideOutofViewEffect);
    f("EffectNodes", EffectNodes);
    f("_showCellRange", _showCellRange);
}
