/*
 * Builds and keeps the one node under which dialogs live, with its cameras, scale and parking
 * nodes. Instance finds or creates the root; CreateDlgPanel clones layouts below it, and Park
 * moves dialogs to and from the inactive nodes for closed and hidden ones. Showing a dialog gives
 * it a depth above the others of its type and then switches cameras. Two static loops step the
 * toolkit in a fixed order each frame. A new screen size refits the scale first and then the
 * widgets that anchors measure against.
 */
#include "ui/dialog/dlgroot.h"

#include "camera/draxcamerashakecomponent.h"
#include "engine/input/gestures.h"
#include "engine/input/screen.h"
#include "engine/services/text.h"
#include "engine/widgets/controls/uiprogressbar.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/events/uicamerafix.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "engine/widgets/uianchor.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/wiveltools.h"
#include "foundation/nodes/transformextensions.h"
#include "frame/zoengineroot.h"
#include "frame/zoroot.h"
#include "ui/controls/view3d/ui3dcontroller.h"
#include "ui/dialog/effects/uieffectnode.h"
#include "ui/dialog/uiadapter.h"
#include "ui/dialog/uimanager.h"
#include "ui/input/uitouchdragmove.h"
#include "ui/toolkit/bindwithtransform.h"
#include "ui/tools/zouitools.h"

using engine::Ref;

namespace
{

const auto dlgRootType = engine::Register<DlgRoot>("DlgRoot").Base<engine::Component>();

} // namespace

DlgRoot::DlgRoot() = default;
DlgRoot::~DlgRoot() = default;

DlgRoot* DlgRoot::Existing()
{
    // May be null: unlike Instance, this neither searches the world nor creates a root.
    return msInstance;
}

DlgRoot& DlgRoot::Instance()
{
    if (msInstance)
        return *msInstance;
    // A root that is in the world already is adopted as it stands; this method calls Init only on
    // one that it has created itself.
    for (DlgRoot* const found : Node::FindAllInWorld<DlgRoot>())
        if (!found->GetNode()->IsMarked())
            return *(msInstance = found);
    // The pointer is set before Init, so a call to Instance from within Init gets this root and
    // does not build a second one.
    msInstance = CretateInstance();
    msInstance->Init();
    ZoStelletUtil::DontDestroyOnLoad(msInstance->GetNode());
    return *msInstance;
}

void DlgRoot::ReleaseInstance()
{
    HOOK_VOID();
    // The pointer is cleared before the node is destroyed, so Existing does not hand out a root
    // that is going away.
    if (const DlgRoot* const root = std::exchange(msInstance, nullptr))
        ZoStelletUtil::Destroy(root->GetNode());
}

void DlgRoot::Dead()
{
    // Another root may be the instance by now, and its pointer must survive the end of this one.
    if (msInstance == this)
        msInstance = nullptr;
    engine::UICameraFix::RemoveOnScreenResize(this);
    mUIParent = nullptr; // its own node
    Component::Dead();
}

DlgRoot* DlgRoot::CretateInstance()
{
    HOOK();
    DlgRoot& root = *CreateRoot();
    root.Camera2D = CreateUICamera(root, "Camera_2D", true, true, false, true);
    root.Camera2D->GetNode()->Tag("GuiCamera");
    root.Camera3D = CreateUICamera(root, "Camera_3D", false, true, false, true);
    root.Camera3DTexture = CreateUICamera(root, "Camera_3D_Texture", false, false, true, false);
    ZoDraxTools::GetOrAddComponent<engine::UIPanel>(root.GetNode());
    return &root;
}

static void FitScreen(engine::UIRoot& scaling)
{
    // Exactly one of the two directions is fitted. The flags have to be set before UpdateScale,
    // which works with them.
    scaling.fitHeight = UIAdapter::IsScaleByHeight();
    scaling.fitWidth = !scaling.fitHeight;
    scaling.UpdateScale();
}

DlgRoot* DlgRoot::CreateRoot()
{
    HOOK();
    const Ref<Node> node = ZoDraxTools::NewStellet("DlgRoot");
    node->Layer(GetLayerByCamLayer(DlgCamLayer::UI_2D));
    TransformExtensions::SetPosition(node->GetTransform(), {0, 1000, 0});
    engine::UIRoot& scaling = *node->Add<engine::UIRoot>();
    scaling.manualWidth = UI_STANDARD_WIDTH;
    scaling.manualHeight = UI_STANDARD_HEIGHT;
    FitScreen(scaling);
    return node->Add<DlgRoot>();
}

void DlgRoot::Init()
{
    HOOK_VOID(this);
    SetUICamera(Camera2D, DlgCamLayer::UI_2D);
    SetUICamera(Camera3D, DlgCamLayer::UI_3D);
    Reset3DTextureCam();
    Enable3DTextureCamera(false, false);
    if (Camera3D)
        TransformExtensions::SetLocalPosition(Camera3D->GetTransform(), CAMERA_3D_LOCAL_POS);
    // The camera that renders to a texture is left out of this list.
    mUICameras = {Camera3D, Camera2D};
    mUIParent = GetNode();
    MakeParkingNode(mEffectPool, "EffectPool", engine::vec3(0));
    MakeParkingNode(mCloseParent, "CloseParent", CLOSE_PARENT_POS);
    MakeParkingNode(mHideParent, "HideParent", HIDE_PARENT_POS);
    // Dead takes this listener off again; the two calls belong together.
    engine::UICameraFix::AddOnScreenResize(this, {this, &DlgRoot::OnScreenSizeChanged});
}

void DlgRoot::MakeParkingNode(Ref<Node>& node, const char* name, const engine::vec3& position)
{
    // An existing node is kept, so running Init again does not leave dialogs behind in an orphaned
    // one.
    if (node)
        return;
    node = ZoDraxTools::NewStellet(name);
    ZoDraxTools::SetChildIdentity(GetNode(), node);
    TransformExtensions::SetLocalPosition(node->GetTransform(), position);
    // An inactive parent is what hides the dialogs put under it; their own active flags stay
    // untouched.
    node->Activate(false);
}

void DlgRoot::EnableRoot(bool isEnable)
{
    HOOK_VOID(this, isEnable);
    GetNode()->Activate(isEnable);
}

// The two loops

void DlgRoot::UpdateDlgRoot()
{
    HOOK_VOID();
    // Scale and input come first, then anchors and rects, then the tweens and controls that change
    // them.
    engine::UIRoot::UpdateUIRoots();
    engine::UICamera::UpdateUICameras();
    engine::Gestures::Update();
    engine::UIAnchor::UpdateUIAnchor();
    engine::UIRect::UpdateUIRects();
    engine::UITweener::UpdateUITweener();
    engine::UIPlayTween::UpdateUIPlayTween();
    engine::UIProgressBar::UpdateUIProgressBar();
    UITouchDragMove::UpdateUITouchDragMove();
    BindWithTransform::UpdateBindWithTransform();
    DlgObjectSetting::UpdateDlgObjectSettings();
}

void DlgRoot::LateUpdateDlgRoot()
{
    HOOK_VOID();
    engine::UICamera::LateUpdateUICameras();
    engine::UIScrollView::LateUpdateUIScrollView();
    UITouchDragMove::LateUpdateUITouchDragMove();
    DlgObjectSetting::LateUpdateDlgObjectSettings();
    UI3DController::LateUpdateUI3DController();
    // Panels follow the scroll views, drags and settings of the same frame, so they work with the
    // positions these have just set; effect nodes come after the panels.
    engine::UIPanel::LateUpdateUIPanels();
    UIEffectNode::LateUpdateUIEffectNode();
}

void DlgRoot::EachFrame()
{
    HOOK_VOID(this);
    // Only an editor without a ZoRoot drives the loops from here. Otherwise they have to be called
    // from elsewhere, and calling them here too would step everything twice a frame.
    if (ZoEngineRoot::IsEditor() && !ZoRoot::GetInstance())
        UpdateDlgRoot();
}

void DlgRoot::Late()
{
    HOOK_VOID(this);
    if (ZoEngineRoot::IsEditor() && !ZoRoot::GetInstance())
        LateUpdateDlgRoot();
}

// Where dialogs stand

Ref<engine::Node> DlgRoot::CreateDlgPanel(Node* layout)
{
    HOOK(layout);
    DlgRoot& root = Instance();
    Ref<Node> node = engine::CloneUnder(layout, root.mUIParent ? *root.mUIParent : *root.GetNode());
    if (node)
        node->Layer(layout->Layer());
    return node;
}

void DlgRoot::Park(ZoDlgPanel& dlgPanel, Node& parking, bool isParked)
{
    const Ref<ZoDlgPanel> keep = &dlgPanel;
    // Normally false, as parking nodes are made inactive. When one has been activated, dialogs in
    // it would go on updating, so the flag is switched by hand: on before a dialog leaves, off
    // after it has arrived.
    const bool controlsUpdate = NeedControlUpdate();
    if (controlsUpdate && !isParked)
        dlgPanel.SetIsUpdate(true);
    if (Node* const node = dlgPanel.GetStellet())
        node->Parent(isParked ? &parking : mUIParent.Get(), false); // all three have the root's scale
    // The position counts from the new parent, so a parked dialog stands exactly where its parking
    // node is.
    dlgPanel.localPosition(engine::vec3(0));
    if (controlsUpdate && isParked)
        dlgPanel.SetIsUpdate(false);
}

void DlgRoot::SetDlgDestory(ZoDlgPanel* dlgPanel, bool isDestory)
{
    HOOK_VOID(this, dlgPanel, isDestory);
    if (!dlgPanel || !mCloseParent)
        return;
    // Despite the name nothing is destroyed: true parks the dialog under mCloseParent, and false
    // brings it back under mUIParent.
    Park(*dlgPanel, *mCloseParent, isDestory);
    if (isDestory)
        return;
    dlgPanel->EnableUIAnchors(true); // it did not hear of a new screen size
    dlgPanel->ActiveObj(true);
}

void DlgRoot::SetDlgHide(ZoDlgPanel* dlgPanel, bool isHide)
{
    HOOK_VOID(this, dlgPanel, isHide);
    if (dlgPanel && mHideParent)
        Park(*dlgPanel, *mHideParent, isHide);
}

bool DlgRoot::IsDlgHidden(const ZoDlgPanel& dlgPanel) const
{
    const Node* const node = dlgPanel.GetStellet();
    // The parent alone tells, without a flag of its own; a dialog parked under mCloseParent does
    // not count as hidden.
    return node && mHideParent && node->Parent() == mHideParent.Get();
}

bool DlgRoot::NeedControlUpdate() const
{
    HOOK(this);
    return (mHideParent && mHideParent->IsActive()) || (mCloseParent && mCloseParent->IsActive());
}

// Depths

void DlgRoot::SetUIDepth(ZoDlgPanel* dlgPanel, UIDepthType depthType)
{
    HOOK_VOID(this, dlgPanel, depthType);
    if (!dlgPanel)
        return;
    engine::UIPanel* const main = dlgPanel->Panel();
    if (!main || !dlgPanel->GetUIPanels())
        return ZoUITools::LogException(dlgPanel->PanelName() + ", is closed or not a UIPanel ");
    int maxDepth = 0, minDepth = 0;
    GetEdgeDepth(dlgPanel, depthType, maxDepth, minDepth);
    // Held as a double so that the difference of two extreme depths below cannot overflow an int.
    const double before = main->depth();
    main->depth(GetNextDepth(maxDepth, depthType));
    // The other panels keep their distance to the main one, but stand at least 1 above it. If the
    // main panel goes from 5 to 41, one at 7 goes to 43 and one at 3 to 42.
    for (const Ref<engine::UIPanel>& panel : *dlgPanel->GetUIPanels())
        if (panel && panel != main)
            panel->depth(OffsetDepth(main->depth(), std::max(panel->depth() - before, 1.0)));
    dlgPanel->SetCustomDepthPanelsDepth(true);
}

void DlgRoot::GetEdgeDepth(const ZoDlgPanel* butPanel, UIDepthType curDepth, int& maxDepth, int& minDepth) const
{
    HOOK_VOID(this, butPanel, curDepth, maxDepth, minDepth);
    // Both edges start at the type's own value, which is also the result when no other dialog of
    // that type counts.
    maxDepth = minDepth = static_cast<int>(curDepth);
    const UIManager& manager = UIManager::Instance();
    for (const std::string& name : manager.GetAllExistDialogNames(false))
    {
        // The dialog to be placed is left out; otherwise it would climb above its own old depth
        // each time it is shown.
        const Ref<ZoDlgPanel> dialog = manager.GetDlgPanel(name);
        if (!dialog || dialog->IsNull() || dialog.Get() == butPanel || dialog->PanelDepth() != curDepth ||
            !dialog->HoldsItsDepth())
            continue;
        if (!dialog->GetUIPanels())
        {
            ZoLogMan::LogError("GetEdgeDepth Error, allPanels == null");
            continue;
        }
        for (const Ref<engine::UIPanel>& panel : *dialog->GetUIPanels())
            if (panel && IsInCurrentDepth(panel->depth(), curDepth))
            {
                maxDepth = std::max(maxDepth, panel->depth());
                minDepth = std::min(minDepth, panel->depth());
            }
    }
}

int DlgRoot::GetNextDepth(int maxDepth, UIDepthType depthType)
{
    HOOK(maxDepth, depthType);
    const UIDepthType next = GetNextDepthType(depthType);
    // In a band that starts at s and ends before s + 200, a highest depth of s + 198 gives s +
    // 199. At s + 199 the next step would enter the following band, so the result stays s + 199
    // and dialogs share it.
    const int above = OffsetDepth(maxDepth, 1);
    return above < static_cast<int>(next) || next == depthType ? above : maxDepth;
}

UIDepthType DlgRoot::GetNextDepthType(UIDepthType curDepth)
{
    HOOK(curDepth);
    // Bands are 200 wide from BottomLast up to Default and 100 wide from Top up to Toppest. A
    // value between these steps goes to Toppest. Toppest returns itself, which the callers read as
    // a band without an upper end.
    const int start = static_cast<int>(curDepth);
    if (curDepth >= UIDepthType::BottomLast && curDepth < UIDepthType::Default && start % 200 == 0)
        return UIDepthType(start + 200);
    if (curDepth >= UIDepthType::Top && curDepth < UIDepthType::Toppest && start % 100 == 0)
        return UIDepthType(start + 100);
    return curDepth == UIDepthType::Default ? UIDepthType::Top : UIDepthType::Toppest;
}

bool DlgRoot::IsInCurrentDepth(int panelDepth, UIDepthType curDepthType)
{
    HOOK(panelDepth, curDepthType);
    const UIDepthType next = GetNextDepthType(curDepthType);
    // The lower end belongs to the band and the upper one to the next, so no depth counts for two
    // neighbouring types.
    return panelDepth >= static_cast<int>(curDepthType) &&
           (next == curDepthType || panelDepth < static_cast<int>(next));
}

void DlgRoot::ChangeLayerOnShowDlg(ZoDlgPanel* panel)
{
    HOOK_VOID(this, panel);
    if (!panel)
        return;
    // SetShowCamera takes the dialog that goes first and the one that comes second. Showing a
    // Bottom dialog sets its depth but leaves the cameras alone.
    SetUIDepth(panel, panel->PanelDepth());
    if (panel->PanelDepth() != UIDepthType::Bottom)
        SetShowCamera(nullptr, panel);
}

void DlgRoot::ChangeLayerOnHideDlg(ZoDlgPanel* panel)
{
    HOOK_VOID(this, panel);
    SetShowCamera(panel, nullptr);
}

// The anchor widgets

void DlgRoot::InitAnchorWidgets()
{
    HOOK_VOID(this);
    // Each widget is made only if it is missing. Without Camera2D it stays null, and a later call
    // can try again.
    if (!mHorizontalAnchorWidget)
        mHorizontalAnchorWidget = InitAnchorWidget(true);
    if (!mVerticalAnchorWidget)
        mVerticalAnchorWidget = InitAnchorWidget(false);
}

engine::UIWidget* DlgRoot::InitAnchorWidget(bool isHorizontal)
{
    HOOK(this, isHorizontal);
    if (!Camera2D)
        return nullptr;
    const Ref<Node> node = engine::WivelTools::AddChild(Camera2D->GetNode());
    node->Name(isHorizontal ? "Widget_AnchorTarget_H" : "Widget_AnchorTarget_V");
    engine::UIWidget* const widget = node->Add<engine::UIWidget>();
    widget->pivot(engine::UIWidget::Pivot::Top);
    SetAnchorWidgetSize(widget, isHorizontal);
    widget->SetUpdateRect(false);
    engine::UIAnchor& anchor = *node->Add<engine::UIAnchor>();
    anchor.uiCamera = Camera2D;
    anchor.adaptType = engine::UIAnchor::AdaptType::Screen;
    anchor.side = engine::UIAnchor::Side::Top;
    // One run is enough: pivot and anchor side are both at the top, so a later change of size
    // leaves the upper edge in place.
    anchor.runOnlyOnce = true;
    return widget;
}

void DlgRoot::SetAnchorWidgetSize(engine::UIWidget* anchorWidget, bool isHorizontal)
{
    HOOK_VOID(this, anchorWidget, isHorizontal);
    const engine::UIRoot* const scaling = Get<engine::UIRoot>();
    if (!anchorWidget || !scaling)
        return;
    // Turns pixels into units of the scaled root. At 0.5 units per pixel, 2160 pixels become 1080
    // and 1125 become 562, since nearbyint by default rounds a half to the even number.
    const float perPixel = scaling->GetPixelSizeAdjustment(engine::Screen::Height());
    const auto units = [perPixel](int pixels)
    { return engine::ToInt<int>(std::nearbyint(perPixel * static_cast<float>(pixels))); };
    // The horizontal widget has the safe width and the full height, the vertical one the full
    // width and the safe height.
    anchorWidget->SetDimensions(units(isHorizontal ? ZoUITools::GetScreenSafeWidth() : engine::Screen::Width()),
                                units(isHorizontal ? engine::Screen::Height() : ZoUITools::GetScreenSafeHeight()));
}

void DlgRoot::SetUIAnchorTarget(engine::UIAnchor* uiAnchor)
{
    HOOK_VOID(this, uiAnchor);
    if (!uiAnchor || !mHorizontalAnchorWidget || !mVerticalAnchorWidget)
        return;
    const bool isAtBottom = uiAnchor->side == engine::UIAnchor::Side::Bottom;
    // Anchors at the bottom thus keep within the safe height, and those on other sides within the
    // safe width. Before InitAnchorWidgets has made both widgets, the anchor keeps its container.
    uiAnchor->container = (isAtBottom ? mVerticalAnchorWidget : mHorizontalAnchorWidget)->GetNode();
}

void DlgRoot::OnScreenSizeChanged()
{
    HOOK_VOID(this);
    // The order matters: the widget sizes depend on the new scale and on the safe area, so they
    // are computed last.
    if (auto* const scaling = Get<engine::UIRoot>())
        FitScreen(*scaling); // a phone may have been unfolded
    ZoUITools::ResetScreenSafeWidthHeight();
    ResetAnchorWidgetSize();
}

void DlgRoot::ResetAnchorWidgetSize()
{
    HOOK_VOID(this);
    ResetDlgRootAnchorWidgetWidth();
    SetAnchorWidgetSize(mHorizontalAnchorWidget, true);
    SetAnchorWidgetSize(mVerticalAnchorWidget, false);
}

void DlgRoot::ResetDlgRootAnchorWidgetWidth()
{
    HOOK_VOID(this);
    dlgRootAnchorWidgetWidth = -1;
}

int DlgRoot::GetDlgRootScreenWidthOnPiexlScale()
{
    HOOK(this);
    // A negative value means not computed yet. Widths of 2400 and 2280 give 2400, which is kept
    // until the next reset; while either widget is missing the result stays -1.
    if (dlgRootAnchorWidgetWidth < 0 && mHorizontalAnchorWidget && mVerticalAnchorWidget)
        dlgRootAnchorWidgetWidth = std::max(mHorizontalAnchorWidget->width(), mVerticalAnchorWidget->width());
    return dlgRootAnchorWidgetWidth;
}
