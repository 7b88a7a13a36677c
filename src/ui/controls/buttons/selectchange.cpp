/*
 * Puts one look change on a target node and takes it back, singly or as a list. Select captures
 * the target's components and original values, then Apply offers the change to each component.
 * Kinds that can cover one another are entered in the shared msMade while they are on; when one
 * goes off, the latest other of its sort on that target shows instead of the original. A marker
 * shared by a list's cells moves between parents instead, once InitActiveObjOriInfo has set it up.
 */
#include "ui/controls/buttons/selectchange.h"

#include "diagnostics/zologman.h"
#include "engine/core/fields.h"
#include "engine/services/text.h"
#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/sprites/uitexture.h"
#include "engine/widgets/text/uilabel.h"
#include "foundation/config/commonutility.h"
#include "foundation/config/stringsmap.h"
#include "foundation/nodes/transformextensions.h"
#include "ui/anim/changers/atrest.h"
#include "ui/controls/buttons/dlgcustomstatesetting.h"
#include "ui/tools/zouitools.h"

#include <ranges>

using engine::Ref;

namespace
{

// The order of the kinds counts too: Select refuses what lies outside None to
// ChangeGradientBottomColor and lets only kinds before CustomGroupID cover one another, so the
// place of a new kind decides how it is taken back.
const bool selectTypesAreNamed =
    engine::Enumeration::Enter<SelectChange::SelectType>({{"None", 0},
                                                          {"ChangeColor", 1},
                                                          {"ChangeSprite", 2},
                                                          {"ActiveObj", 3},
                                                          {"InactiveObj", 4},
                                                          {"ChangeWidgetSize", 5},
                                                          {"ChangePosition", 6},
                                                          {"ChangeRotation", 7},
                                                          {"ChangeScale", 8},
                                                          {"ChangeFontSize", 9},
                                                          {"PlayTween", 10},
                                                          {"PlayTweenReverse", 11},
                                                          {"WidgetHightlight", 12},
                                                          {"ButtonHighlight", 13},
                                                          {"ChangeSpritePrefix", 14},
                                                          {"ChangeSpriteSuffix", 15},
                                                          {"ChangeIntensity", 16},
                                                          {"TweenSelect", 17},
                                                          {"CustomGroupID", 18},
                                                          {"ChangeGray", 19},
                                                          {"CancelChangeGray", 20},
                                                          {"LightMove", 21},
                                                          {"CloseLightMove", 22},
                                                          {"ChangeAlpha", 23},
                                                          {"ChangeEffectColor", 24},
                                                          {"ChangeGradientTopColor", 25},
                                                          {"ChangeGradientBottomColor", 26}});

// A CustomGroupID change applies another list, which may lead back to the same change. Select
// returns at once when mNesting has reached 4, and that ends such a loop.
constexpr int MOST_CLICK_CHANGES = 1000, DEEPEST_SELECT = 4;

// Prefix and suffix changes write the sprite name just as ChangeSprite does, so the three count as
// one sort and can cover one another.
SelectChange::SelectType WhatItChanges(SelectChange::SelectType kind)
{
    using Kind = SelectChange::SelectType;
    return kind == Kind::ChangeSpritePrefix || kind == Kind::ChangeSpriteSuffix ? Kind::ChangeSprite : kind;
}

template <class Widget>
void ApplyGradientChange(const SelectChange& change, Widget& widget)
{
    if (change._selectType == SelectChange::SelectType::ChangeGradientTopColor)
        widget.gradientTop(change._selectedColor);
    else if (change._selectType == SelectChange::SelectType::ChangeGradientBottomColor)
        widget.gradientBottom(change._selectedColor);
}

} // namespace

SelectChange::SelectChange() = default;

SelectChange::~SelectChange()
{
    // msMade holds plain pointers to changes, so an entry that outlived its change would be read
    // by the next LastMadeLikeIt on that target.
    Unmake();
}

// Lists

void SelectChange::ApplyClickChanges(const List& clickChanges, bool isChange)
{
    HOOK_VOID(clickChanges, isChange);
    // Select may run code that alters this very list. An index with the size read on each pass
    // survives that where an iterator might not, and the local Ref keeps the change alive through
    // its own call.
    for (std::size_t i = 0; i < clickChanges.size(); ++i)
        if (const Ref<SelectChange> change = clickChanges[i])
            change->Select(isChange);
}

bool SelectChange::HasHighlightChange(const List& clickChanges)
{
    HOOK(clickChanges);
    return std::ranges::any_of(clickChanges,
                               [](const Ref<SelectChange>& change) { return change && change->IsHighlight(); });
}

SelectChange::List SelectChange::ParseClickChanges(StringsMap* stringsMap)
{
    HOOK(stringsMap);
    if (!stringsMap)
        return {};
    std::string number;
    // While number is empty the plain key is read; inside the loop the two are joined, so the
    // second change has its kind under CHANGE_TYPE2. A missing key reads as an empty string.
    const auto read = [&](const char* key)
    {
        const std::string* value = stringsMap->GetString(key + number);
        return value ? *value : "";
    };
    const int count = CommonUtility::GetInt(read("CLICK_CHANGE_COUNT"));
    // 1000 still passes; from 1001 on the whole list is refused, not cut short.
    if (count < 0 || count > MOST_CLICK_CHANGES)
    {
        ZoLogMan::LogError({"ParseClickChanges Error, invalid CLICK_CHANGE_COUNT : ", read("CLICK_CHANGE_COUNT")});
        return {};
    }

    List changes;
    for (int i = 1; i <= count; ++i)
    {
        number = std::to_string(i);
        // Refers to the object and not to its slot, so it stays good while the list grows. The
        // change has no target yet, and Select does nothing until SetTarget gives it one.
        SelectChange& change = *changes.emplace_back(engine::Make<SelectChange>());
        change._selectType = CommonUtility::GetEnum<SelectType>(read("CHANGE_TYPE"));
        change._selectedColor = ZoUITools::CovertStringToColor(read("SELECTED_COLOR"));
        change._selectedSpriteName = read("SELECTED_SPRITE_NAME");
        change._selectedWidgetSize = CommonUtility::GetVector(read("SELECTED_WIDGET_SIZE"));
        change._selectedPosition = CommonUtility::GetVector(read("SELECTED_POSITION"));
        change._selectedRotation = CommonUtility::GetVector(read("SELECTED_ROTATION"));
        change._selectedScale = CommonUtility::GetVector(read("SELECTED_SCALE"));
        change._selectedFontSize = CommonUtility::GetInt(read("SELECTED_FONT_SIZE"));
        change._selectedTweenGroupID = CommonUtility::GetInt(read("SELECTED_TWEEN_GROUP_ID"));
        change._selectedSpritePrefixName = read("SELECTED_SPRITE_PREFIX_NAME");
        change._selectedSpriteSuffixName = read("SELECTED_SPRITE_SUFFIX_NAME");
        change._selectedIntensity = CommonUtility::GetFloat(read("SELECTED_INTENSITY"));
        change._selectedCustomGroupID = CommonUtility::GetInt(read("SELECTED_CUSTOM_GROUP"));
    }
    return changes;
}

// One change

void SelectChange::SetTarget(engine::Transform* target)
{
    HOOK_VOID(this, target);
    // What Capture took is not renewed here, so the target has to be set before the first Select.
    _target = target;
}

bool SelectChange::IsHighlight() const
{
    HOOK(this);
    return _selectType == SelectType::WidgetHightlight || _selectType == SelectType::ButtonHighlight;
}

Ref<SelectChange> SelectChange::Clone() const
{
    HOOK(this);
    // The copy gets what to apply but no target, no originals and no entry in msMade, so it starts
    // as a change that is not on.
    const Ref<SelectChange> copy = engine::Make<SelectChange>();
    copy->_selectType = _selectType;
    copy->_selectedColor = _selectedColor;
    copy->_selectedSpriteName = _selectedSpriteName;
    copy->_selectedWidgetSize = _selectedWidgetSize;
    copy->_selectedPosition = _selectedPosition;
    copy->_selectedRotation = _selectedRotation;
    copy->_selectedScale = _selectedScale;
    copy->_selectedFontSize = _selectedFontSize;
    copy->_selectedTweenGroupID = _selectedTweenGroupID;
    copy->_selectedSpritePrefixName = _selectedSpritePrefixName;
    copy->_selectedSpriteSuffixName = _selectedSpriteSuffixName;
    copy->_selectedIntensity = _selectedIntensity;
    copy->_selectedCustomGroupID = _selectedCustomGroupID;
    return copy;
}

void SelectChange::Select(bool isSelected)
{
    HOOK_VOID(this, isSelected);
    if (!_target || mNesting >= DEEPEST_SELECT)
        return;
    // Has to come before anything is applied, for afterwards the target shows the change and no
    // longer the original.
    if (!mOriInited)
        Capture();
    // The size of what has shrunk away is taken again when it is back.
    mOriInited = _selectType != SelectType::ChangeScale || mOri.scale.x * mOri.scale.y != 0;
    if (_selectType < SelectType::None || _selectType > SelectType::ChangeGradientBottomColor)
        return ZoLogMan::LogError({"Unimplemented type : ", std::to_string(static_cast<int>(_selectType))});

    // Applying can activate nodes and run their code, which may drop the last reference to this
    // change, yet mNesting is still written afterwards.
    const Ref<SelectChange> keep = this;
    // The old entry goes first in either case. Switching on again then makes the change the
    // newest, and switching off cannot find the change itself as the one to show.
    Unmake();
    const bool isTween = _selectType == SelectType::PlayTween || _selectType == SelectType::PlayTweenReverse;
    // A tween has a group of its own, and another cell may have the marker.
    const bool canCover = _selectType < SelectType::CustomGroupID && !isTween && !mIsActiveObjUseShareRes;
    if (canCover && isSelected)
        mMade = msMade.emplace(_target.Get(), this);
    // Say red and then blue are on for one widget. When red goes off, blue is found and its colour
    // is set again; when blue goes off too, nothing is found and Apply(false) brings back the
    // original.
    const Ref<SelectChange> next = canCover && !isSelected ? LastMadeLikeIt() : nullptr;
    ++mNesting;
    if (!next)
        Apply(isSelected);
    else if (_selectType == SelectType::ChangeColor && mTargetWidget)
        mTargetWidget->OwnColor(next->_selectedColor); // what is gray stays so
    else
        next->Select(true);
    --mNesting;
}

void SelectChange::Unmake()
{
    // mMade is emptied along with the entry, so a later call, such as the destructor's, finds
    // nothing to remove.
    if (mMade)
        msMade.erase(*std::exchange(mMade, std::nullopt));
}

SelectChange* SelectChange::LastMadeLikeIt() const
{
    // Entries with equal keys stay in the order in which they were added, so reading backwards
    // gives the latest first.
    const auto [first, last] = msMade.equal_range(_target.Get());
    for (const auto& [target, change] : std::ranges::subrange(first, last) | std::views::reverse)
        if (WhatItChanges(change->_selectType) == WhatItChanges(_selectType))
            return change;
    return nullptr;
}

void SelectChange::Capture()
{
    mTargetSprite = _target->Get<engine::UISprite>();
    mTargetWidget = _target->Get<engine::UIWidget>();
    mTargetLabel = _target->Get<engine::UILabel>();
    mTargetBtn = _target->Get<DlgButton>();
    mTargetTexture = _target->Get<engine::UITexture>();
    mTargetCustomState = _target->Get<DlgCustomStateSetting>();
    // Prefix and suffix are joined to the name shown now. For a copy that is on, that name is
    // joined already: with prefix red_ and name btn it reads red_btn, and joining again would give
    // red_red_btn.
    if (mTargetSprite && !mMade) // a copy of one that is on has it already
        mJoinedName = mTargetSprite->spriteName();
    // A target covered by a like change no longer shows its original. If the first change widened
    // it from 100 to 140, reading it now would take 140 for the original; taking over mOri keeps
    // 100.
    if (const SelectChange* const other = LastMadeLikeIt()) // which may be this one, as a copy
    {
        mOri = other->mOri;
        return;
    }

    mOri.position = AtRest::Place(*_target->GetNode());
    mOri.rotation = _target->LocalEuler();
    mOri.scale = AtRest::Scale(*_target->GetNode());
    if (mTargetSprite)
        mOri.spriteName = mTargetSprite->spriteName();
    if (mTargetLabel)
        mOri.fontSize = mTargetLabel->fontSize();
    if (mTargetWidget)
    {
        mOri.color = mTargetWidget->OwnColor();
        mOri.color.a = AtRest::Alpha(*_target->GetNode(), mOri.color.a);
        mOri.widgetSize = {mTargetWidget->width(), mTargetWidget->height()};
        mOri.intensity = mTargetWidget->intensity();
    }
}

/// Each of the steps below handles only the kinds that are meant for it.
void SelectChange::Apply(bool isSelected)
{
    ApplyToNode(isSelected);
    if (mTargetWidget)
        ApplyToWidget(*mTargetWidget, isSelected);
    if (mTargetLabel)
        ApplyToLabel(*mTargetLabel, isSelected);
    if (mTargetSprite)
        ApplyToSprite(*mTargetSprite, isSelected);
    if (mTargetTexture)
        ApplyGradientChange(*this, *mTargetTexture);
    // On a node with both, the button takes the group and the custom state setting is left alone.
    if (mTargetBtn)
        ApplyToButton(*mTargetBtn, isSelected);
    else if (mTargetCustomState && _selectType == SelectType::CustomGroupID)
        mTargetCustomState->SetCustomStateByGroupID(_selectedCustomGroupID);
}

void SelectChange::ApplyToNode(bool isSelected)
{
    const Ref<engine::Node> node = _target->GetNode();
    switch (_selectType)
    {
    case SelectType::ActiveObj:
    case SelectType::TweenSelect:
        if (mIsActiveObjUseShareRes)
            MoveSharedObject(isSelected);
        else
            node->Activate(isSelected);
        return;
    case SelectType::InactiveObj:
        return node->Activate(!isSelected);
    case SelectType::ChangePosition:
        return TransformExtensions::SetLocalPosition(*_target, isSelected ? _selectedPosition : mOri.position);
    case SelectType::ChangeRotation:
        return _target->LocalEuler(isSelected ? _selectedRotation : mOri.rotation);
    case SelectType::ChangeScale:
        return TransformExtensions::SetLocalScale(*_target, isSelected ? _selectedScale : mOri.scale);
    case SelectType::PlayTween:
    case SelectType::PlayTweenReverse:
        if (const bool isForward = _selectType == SelectType::PlayTween; isSelected)
            ZoUITools::PlayTween(node, _selectedTweenGroupID, isForward, {});
        else
        {
            ZoUITools::StopTween(node, _selectedTweenGroupID);
            ZoUITools::ResetTween(node, _selectedTweenGroupID, isForward, true);
        }
        return;
    default:
        return;
    }
}

void SelectChange::ApplyToWidget(engine::UIWidget& widget, bool isSelected) const
{
    switch (_selectType)
    {
    case SelectType::ChangeColor:
        // Capture read the original through OwnColor, so it goes back the same way.
        return isSelected ? widget.color(_selectedColor) : widget.OwnColor(mOri.color);
    case SelectType::ChangeWidgetSize:
        widget.width(engine::ToInt<int>((isSelected ? _selectedWidgetSize : mOri.widgetSize).x));
        return widget.height(engine::ToInt<int>((isSelected ? _selectedWidgetSize : mOri.widgetSize).y));
    case SelectType::WidgetHightlight:
        return widget.SetHighlight(isSelected);
    case SelectType::ChangeIntensity:
        return widget.intensity(isSelected ? _selectedIntensity : mOri.intensity);
    case SelectType::ChangeAlpha:
        return widget.alpha(_selectedAlpha);
    default:
        return;
    }
}

void SelectChange::ApplyToSprite(engine::UISprite& sprite, bool isSelected) const
{
    using Effect = engine::UIBasicSprite::EffectType;
    switch (_selectType)
    {
    case SelectType::ChangeSprite:
        return sprite.spriteName(isSelected ? _selectedSpriteName : mOri.spriteName);
    case SelectType::ChangeSpritePrefix:
        // mJoinedName is not touched here, so switching on twice gives red_btn both times and not
        // a longer name.
        return sprite.spriteName(isSelected ? _selectedSpritePrefixName + mJoinedName : mOri.spriteName);
    case SelectType::ChangeSpriteSuffix:
        return sprite.spriteName(isSelected ? mJoinedName + _selectedSpriteSuffixName : mOri.spriteName);
    case SelectType::LightMove:
        return sprite.effectType(isSelected ? Effect::LightMove : Effect::None);
    case SelectType::CloseLightMove:
        return sprite.effectType(Effect::None);
    default:
        return ApplyGradientChange(*this, sprite);
    }
}

void SelectChange::ApplyToLabel(engine::UILabel& label, bool isSelected) const
{
    if (_selectType == SelectType::ChangeFontSize)
        label.fontSize(isSelected ? _selectedFontSize : mOri.fontSize);
    else if (_selectType == SelectType::ChangeEffectColor)
        label.effectColor(_selectedColor);
    else
        ApplyGradientChange(*this, label);
}

void SelectChange::ApplyToButton(DlgButton& button, bool isSelected) const
{
    if (_selectType == SelectType::ButtonHighlight)
        button.SetHighlight(isSelected);
    else if (_selectType == SelectType::CustomGroupID)
        button.SetCustomStateByGroupID(_selectedCustomGroupID);
    else if (_selectType == SelectType::ChangeGray || _selectType == SelectType::CancelChangeGray)
        button.SetGray(_selectType == SelectType::ChangeGray, false);
}

// The marker that the cells of a list share

void SelectChange::InitActiveObjOriInfo(engine::Transform* parent)
{
    HOOK_VOID(this, parent);
    // The exchange comes last, so a call that fails the first two tests leaves the set-up open for
    // a later one. After a success it is not repeated, since by then the marker may sit in another
    // cell.
    if (!IsActiveObj() || !_target || std::exchange(mIsInitActiveObjShareRes, true))
        return;
    if (auto* const rect = _target->GetNode()->Get<engine::UIRect>(); rect && rect->isAnchored())
    {
        // Updated while the anchors still hold, so that the position recorded below is the one
        // they give; then they are dropped, or they would go on placing the marker after it has
        // moved to another cell.
        rect->UpdateAnchors(); // once, for a copy follows no anchor of its source
        rect->SetAnchor(nullptr, 0, 0, 0, 0);
    }
    // Unselected, the marker waits under the given parent; selected, it sits under the one that it
    // has now.
    mActiveObjUnSelectParent = parent;
    mActiveObjParent = _target->Parent();
    mActiveObjOriPos = _target->LocalPosition();
    mIsActiveObjUseShareRes = true;
}

// True handles the kinds that IsActiveObj accepts, false the TweenSelect kind; others are passed
// over. A shared marker goes straight to MoveSharedObject, without Capture or msMade.
void SelectChange::SelectActiveObjOrOthers(bool isActiveObj, bool isSelected)
{
    HOOK_VOID(this, isActiveObj, isSelected);
    if (isActiveObj && IsActiveObj() && _target && mIsActiveObjUseShareRes)
        MoveSharedObject(isSelected);
    else if (isActiveObj ? IsActiveObj() : _selectType == SelectType::TweenSelect)
        Select(isSelected);
}

void SelectChange::MoveSharedObject(bool isSelected)
{
    const Ref<engine::Transform> marker = _target;
    // If cell B is selected while A has the marker, it moves to B; when A is deselected after
    // that, the parent is not A's own and the marker stays. With A deselected first, B fetches it
    // from the waiting parent.
    if (!isSelected && marker->Parent() != mActiveObjParent.Get())
        return; // another cell has taken it
    // Copied before the move, because a change of parent may run code that ends this change; after
    // it only locals are used.
    const engine::vec3 position = mActiveObjOriPos;
    // It has the layout's scale in every cell, though those of a centred list have different ones.
    marker->Parent(isSelected ? mActiveObjParent : mActiveObjUnSelectParent, false);
    if (!marker)
        return;
    if (isSelected)
        TransformExtensions::SetLocalPosition(*marker, position);
    // Comes after parent and position, so that a marker switched on here appears in its new place.
    marker->GetNode()->Activate(isSelected);
}

void SelectChange::Describe(engine::Fields& f)
{
    f("_selectType", _selectType);
    f("_target", _target);
    f("_selectedColor", _selectedColor);
    f("_selectedSpriteName", _selectedSpriteName);
    f("_selectedWidgetSize", _selectedWidgetSize);
    f("_selectedPosition", _selectedPosition);
    f("_selectedRotation", _selectedRotation);
    f("_selectedScale", _selectedScale);
    f("_selectedFontSize", _selectedFontSize);
    f("_selectedTweenGroupID", _selectedTweenGroupID);
    f("_selectedSpritePrefixName", _selectedSpritePrefixName);
    f("_selectedSpriteSuffixName", _selectedSpriteSuffixName);
    f("_selectedIntensity", _selectedIntensity);
    f("_selectedCustomGroupID", _selectedCustomGroupID);
    f("_selectedAlpha", _selectedAlpha);

    // No layout has these, but a cloned cell needs them to find the shared marker.
    f("mActiveObjOriPos", mActiveObjOriPos);
    f("mIsActiveObjUseShareRes", mIsActiveObjUseShareRes);
    f("mActiveObjParent", mActiveObjParent);
    f("mActiveObjUnSelectParent", mActiveObjUnSelectParent);
    f("mIsInitActiveObjShareRes", mIsInitActiveObjShareRes);

    // Nor these, but a copy that was made of a changed target needs them to take the change back.
    bool isMade = mMade.has_value();
    // The iterator in mMade belongs to one change, so a flag is described in its place. If f sets
    // the flag on a change without an entry, the change enters itself under its own _target, which
    // therefore has to be described earlier.
    f("mIsMade", isMade);
    if (isMade && !mMade)
        mMade = msMade.emplace(_target.Get(), this);
    // mOriInited is not described, so a copy runs Capture at its first Select to find its own
    // components. If the copy is on, its msMade entry makes Capture keep this name and take over
    // originals instead of reading the changed look.
    f("mJoinedName", mJoinedName);
    f("mOriColor", mOri.color);
    f("mOriSpriteName", mOri.spriteName);
    f("mOriWidgetSize", mOri.widgetSize);
    f("mOriPos", mOri.position);
    f("mOriRotation", mOri.rotation);
    f("mOriScale", mOri.scale);
    f("mOriFontSize", mOri.fontSize);
    f("mOriIntensity", mOri.intensity);
}
