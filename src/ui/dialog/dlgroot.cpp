#include "ui/dialog/dlgroot.h"

#include "engine/input/gestures.h"
#include "engine/widgets/controls/uiprogressbar.h"
#include "engine/widgets/controls/uiscrollview.h"
#include "engine/widgets/events/uicamera.h"
#include "engine/widgets/tween/uiplaytween.h"
#include "engine/widgets/tween/uitweener.h"
#include "engine/widgets/uianchor.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiroot.h"
#include "script/hook.h"
#include "ui/toolkit/bindwithtransform.h"
#include "ui/toolkit/uitouchdragmove.h"

void DlgRoot::UpdateDlgRoot()
{
    HOOK_VOID();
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
}

void DlgRoot::LateUpdateDlgRoot()
{
    HOOK_VOID();
    engine::UICamera::LateUpdateUICameras();
    engine::UIScrollView::LateUpdateUIScrollView();
    UITouchDragMove::LateUpdateUITouchDragMove();
    engine::UIPanel::LateUpdateUIPanels();
}
