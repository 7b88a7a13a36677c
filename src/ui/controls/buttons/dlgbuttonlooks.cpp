/*
 * Gives a button two extras, a badge and a trail, each built on a target widget at first need and
 * then kept. A badge request must first get past the lock, then waits if the target is inactive,
 * and otherwise sets the icon and visibility of one node. For the trail, ShowSurroundEffect makes
 * a mover that leads a node along a rectangle, circle or polygon and starts or stops it, while
 * TickSurroundEffect hides it as the button travels. Both need the target's corners, so the
 * anchors of a target that has not started are updated first.
 */
#include "ui/controls/buttons/dlgbutton.h"

#include "engine/core/fields.h"
#include "engine/widgets/sprites/uisprite.h"
#include "foundation/contentlayout.h"
#include "foundation/nodes/transformextensions.h"
#include "foundation/nodes/zodraxtools.h"
#include "ui/controls/buttons/movealong.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/effects/uieffectsetting.h"
#include "ui/dialog/uimanager.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{

// The && stops at the first Enter that returns false. The numbers must match the enums, and a new
// badge type needs its icon at the same index of RED_POINT_ICONS, as Lock, 5, has common_ico_lock.
const bool buttonLooksAreNamed =
    engine::Enumeration::Enter<DlgButton::RedPointType>(
        {{"None", -1}, {"Warning", 0}, {"Red", 1}, {"Yellow", 2}, {"TimeLimit", 3}, {"New", 4}, {"Lock", 5}}) &&
    engine::Enumeration::Enter<DlgButton::RedPointPivot>(
        {{"BottomLeft", 0}, {"TopLeft", 1}, {"TopRight", 2}, {"BottomRight", 3}}) &&
    engine::Enumeration::Enter<DlgButton::RedPointDepth>(
        {{"HigherThanTarget", 0}, {"MaxInButton", 1}, {"CustomDepth", 2}}) &&
    engine::Enumeration::Enter<DlgButton::EffectSurroundType>({{"Rect", 0}, {"Circle", 1}, {"Polygon", 2}});

} // namespace

// The badge

void DlgButton::CheckRedPointTarget()
{
    HOOK_VOID(this);
    // The target that is found is kept, so the search and its error come once. If there is no
    // widget at all, each call searches and logs again.
    if (!RedPoint.Target)
        RedPoint.Target = Get<engine::UIWidget>();
    if (RedPoint.Target)
        return;
    const std::string path = ZoUITools::GetHierarchy(GetNode(), true);
    ZoLogMan::LogError(
        {"CheckRedPoint Warning : please attach a target(Sprite/Label/Texture/Widget) to RedPoint.Target!: ", path});
    RedPoint.Target = ZoDraxTools::GetComponentInChildren<engine::UIWidget>(GetNode());
    if (!RedPoint.Target)
        ZoLogMan::LogError({"Add red point error, RedPoint.Target == null : ", path});
}

void DlgButton::ShowRedPoint(bool isShow, RedPointType type)
{
    HOOK_VOID(this, isShow, type);
    // A locked button takes no badge but the padlock; a request for another is dropped, not kept
    // for the unlocking.
    if (type == RedPointType::None || (mIsLocked && type != RedPointType::Lock))
        return;
    CheckRedPointTarget();
    if (!RedPoint.Target)
        return;
    // Each request that gets here settles the flag anew: with an inactive target it replaces the
    // one that waited, with an active target it cancels it.
    mIsSetRedPointWhenInactive = !RedPoint.Target->GetNode()->IsActive();
    if (mIsSetRedPointWhenInactive)
    {
        mIsShowRedPointWhenInactive = isShow;
        mRedPointTypeWhenInactive = type;
        return;
    }

    CreateRedPoint();
    // CreateRedPoint leaves the type at None, so the first request after it always sets the
    // sprite. Red, for example, is 1 and gives "RedPoint"; a number beyond the icons gives an
    // empty name.
    const bool isOther = mRedPointIcon && std::exchange(mRedPointType, type) != type;
    if (isOther)
    {
        if (const auto icon = static_cast<std::size_t>(type); icon < RED_POINT_ICONS.size())
            ZoUITools::SetSpriteName(mRedPointIcon, RED_POINT_ICONS[icon], ZoUITools::SpriteSetType::Always);
        else
            mRedPointIcon->spriteName("");
    }
    const bool isPadlock = mIsLocked && type == RedPointType::Lock && isShow;
    if (mRedPointIcon && (isOther || isPadlock)) // the end of the button's own gray may have taken the padlock's
        mRedPointIcon->SetGray(isPadlock);
    mRedPointNode->Activate(isShow);
}

void DlgButton::CreateRedPoint()
{
    HOOK_VOID(this);
    if (mRedPointNode)
        return;
    // With widgets at depths 3 and 7, MaxInButton gives 8, while HigherThanTarget gives 4 for a
    // target at 3. A custom depth is taken as it stands. The caller must have found a target
    // already.
    const int depth = RedPoint.DepthType == RedPointDepth::CustomDepth   ? RedPoint.customDepth
                      : RedPoint.DepthType == RedPointDepth::MaxInButton ? GetWidgetMaxDepth() + 1
                                                                         : RedPoint.Target->depth() + 1;
    mRedPointType = RedPointType::None;
    mRedPointNode = ZoDraxTools::NewStellet("RedPointNode");
    ZoDraxTools::SetChildIdentity(RedPoint.Target->GetNode(), mRedPointNode);
    mRedPointIcon = mRedPointNode->Add<engine::UISprite>();
    mRedPointIcon->depth(depth);
    if (!RedPoint.Target->IsStarted()) // it has yet to get its size
        RedPoint.Target->UpdateAnchors();
    TransformExtensions::SetLocalPosition(mRedPointNode->GetTransform(), GetRedPointLocalPos());
}

DlgButton::RedPointType DlgButton::GetRedPointType() const
{
    HOOK(this);
    return mRedPointTypeWhenInactive;
}

bool DlgButton::IsRedPointNodeShow() const
{
    HOOK(this);
    return mRedPointNode && mRedPointNode->IsActiveItself();
}

engine::Transform* DlgButton::GetRedPointParent()
{
    HOOK(this);
    CheckRedPointTarget();
    return RedPoint.Target ? &RedPoint.Target->GetTransform() : nullptr;
}

engine::vec3 DlgButton::GetRedPointLocalPos()
{
    HOOK(this);
    CheckRedPointTarget();
    // The pivots follow the order of the corners: TopRight is 2, so a centred target of 100 by 40
    // with an offset of (-5, -5) gives (45, 15). A negative pivot becomes a huge index and gives
    // the origin.
    const auto corner = static_cast<std::size_t>(RedPoint.Pivot);
    if (!RedPoint.Target || corner >= engine::Corners().size())
        return engine::vec3(0);
    return RedPoint.Target->localCorners()[corner] + RedPoint.PivotOffset;
}

int DlgButton::GetWidgetMaxDepth()
{
    HOOK(this);
    // Starting at 0 means that a button without widgets, or with negative depths alone, gives 0.
    int depth = 0;
    for (const Ref<engine::UIWidget>& widget : CollectWidgets())
        if (widget)
            depth = std::max(depth, widget->depth());
    return depth;
}

void DlgButton::TickTestRedPoint()
{
    HOOK_VOID(this);
    // Clearing the flag as it is read makes one preview for each request. The old badge must go,
    // since CreateRedPoint keeps an existing node and would ignore a changed pivot or depth.
    if (!std::exchange(RedPoint.Test, false))
        return;
    ZoDraxTools::Destroy(std::exchange(mRedPointNode, nullptr));
    ShowRedPoint(true, RedPoint.TestType);
}

void DlgButton::RedPointSetting::Describe(engine::Fields& f)
{
    f("Test", Test);
    f("TestType", TestType);
    f("Target", Target);
    f("Pivot", Pivot);
    f("PivotOffset", PivotOffset);
    f("DepthType", DepthType);
    f("customDepth", customDepth);
}

// The trail

void DlgButton::ShowSurroundEffect(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (!SurroundProperty.Target)
        SurroundProperty.Target = Get<engine::UIWidget>();
    if (!SurroundProperty.Target)
        return;
    // The mover is made once, so later changes of shape, speed or vertexes have no effect on it.
    // An unknown shape makes none, and the button then does not count as surrounded.
    if (!mCurMoveAlong && isShow)
        mCurMoveAlong = CreateMoveAlong();
    mIsSurrounded = isShow && mCurMoveAlong;
    ShowEffectNode(IsSurrounded());
    // What was added here ends with each use of the dialog or cell. A trail that is part of the layout stays.
    if (IsSurrounded() && mMoveAlongNode->Get<UIEffectNode>() && !mMoveAlongNode->GetBelow<UIEffectSetting>(true))
        AddTrail();
    if (mCurMoveAlong)
    {
        if (isShow)
            mCurMoveAlong->StartMove();
        else
            mCurMoveAlong->StopMove();
    }
}

void DlgButton::CreateEffectNodes()
{
    engine::Node* const target = SurroundProperty.Target->GetNode();
    // Nodes that are already there are used as they are, and no trail is added to them here.
    if ((mMoveAlongNode = target->Find("EffectNode/MoveAlongNode")))
    {
        mEffectNode = mMoveAlongNode->Parent();
        return;
    }
    mEffectNode = ZoDraxTools::NewStellet("EffectNode");
    ZoDraxTools::SetChildIdentity(target, mEffectNode);
    mMoveAlongNode = ZoDraxTools::NewStellet("MoveAlongNode");
    ZoDraxTools::SetChildIdentity(mEffectNode, mMoveAlongNode);
    AddTrail();
}

void DlgButton::AddTrail()
{
    // The path is given in full, since the manager would take it for a name inside the UI effects' folder.
    UIManager::Instance().AddEffect(
        std::string(ContentLayout::msResourcesPath) + EFFECT_PATH + ContentLayout::PrefabExt, mMoveAlongNode.Get(), {});
}

MoveAlongBase* DlgButton::CreateMoveAlong()
{
    HOOK(this);
    const EffectSurroundType shape = SurroundProperty.SurrondType;
    if (shape < EffectSurroundType::Rect || shape > EffectSurroundType::Polygon)
        return nullptr;
    if (!SurroundProperty.Target->IsStarted()) // as for the badge
        SurroundProperty.Target->UpdateAnchors();
    const engine::Corners corners = SurroundProperty.Target->localCorners();
    if (!mMoveAlongNode)
        CreateEffectNodes();

    MoveAlongBase* made = nullptr;
    if (shape == EffectSurroundType::Circle)
    {
        auto* const circle = ZoDraxTools::GetOrAddComponent<MoveAlongCircle>(mMoveAlongNode);
        circle->Center = engine::vec3(0);
        // Half the longer side: a target of 100 by 40 gets a radius of 50, so the circle reaches
        // beyond its top and bottom edges.
        circle->R = std::max(corners[3].x - corners[0].x, corners[1].y - corners[0].y) / 2;
        made = circle;
    }
    else
    {
        auto* const polygon = ZoDraxTools::GetOrAddComponent<MoveAlongPolygon>(mMoveAlongNode);
        polygon->InitVertexes(shape == EffectSurroundType::Rect ? std::vector(corners.begin(), corners.end())
                                                                : SurroundProperty.Vertexes);
        made = polygon;
    }
    made->IsLocal = true;
    made->MoveOnStart = false;
    made->Speed = SurroundProperty.Speed;
    return made;
}

void DlgButton::ShowEffectNode(bool isShow)
{
    HOOK_VOID(this, isShow);
    if (mEffectNode)
        mEffectNode->Activate(isShow);
}

bool DlgButton::HasEffect() const
{
    HOOK(this);
    return mEffectNode && mEffectNode->IsActive();
}

void DlgButton::TickSurroundEffect(float seconds)
{
    if (!SurroundProperty.EnableSurroundEffect || !mCurMoveAlong || !GetNode())
        return;
    // A move hides the trail and sets the count to 0. With ticks of 0.2 s the button then counts
    // 0.2, 0.4 and 0.6 at rest, so the third still tick passes STATIC_TICK_TIME_MIN and shows the
    // trail again.
    const engine::vec3 position = GetTransform().Position(), before = std::exchange(mLastPos, position);
    if (engine::Near(position, before))
    {
        if ((mStaticTickAddedTime += seconds) > STATIC_TICK_TIME_MIN)
            mCurMoveAlong->Show(true);
        return;
    }
    // mLastPos starts at the origin, so the first tick of a button at (100, 50) looks like a jump
    // from there. It must not hide the trail; a later step away from the origin is treated the
    // same.
    const bool isFirstTick = engine::Near(before, engine::vec3(0));
    if (!isFirstTick)
        mStaticTickAddedTime = 0;
    mCurMoveAlong->Show(isFirstTick);
}

void DlgButton::SurroundEffectProperty::Describe(engine::Fields& f)
{
    f("EnableSurroundEffect", EnableSurroundEffect);
    f("AddEffectOnStart", AddEffectOnStart);
    f("SurrondType", SurrondType);
    f("Speed", Speed);
    f("Target", Target);
    f("Vertexes", Vertexes);
}
