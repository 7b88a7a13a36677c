/*
 * Connects scripts to lists whose cells are placed by hand, tabs among them. Setup stores the
 * script's callbacks and gives the view this object's own handlers, which pass wrappers on to the
 * script. The tab list takes the same path with a select callback alone.
 */
#include "ui/lists/wrappers/zodlgfreeview.h"

#include "ui/controls/forward.h"
#include "ui/dialog/object/zodlginternaltools.h"
#include "ui/lists/views/dlgfreeview.h"

namespace
{
const auto freeViewWrappers =
    WrapperClass<ZoDlgFreeView, ZoDlgCellViewBase>("ZoDialog.ZoDlgFreeView").OfSetting<DlgFreeView>("DlgFreeView");
const auto freeTabViewWrappers = WrapperClass<ZoDlgFreeTabView, ZoDlgFreeView>("ZoDialog.ZoDlgFreeTabView")
                                     .OfSetting<DlgFreeTabView>("DlgFreeTabView");
} // namespace

FORWARD_VIEW(ZoDlgFreeView, mFreeView, DlgFreeView)
FORWARD_VIEW(ZoDlgFreeTabView, mFreeTabView, DlgFreeTabView)

void ZoDlgFreeView::InitFreeView(const DelegateCellEvent& createCellCallback,
                                 const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, createCellCallback, selectCellCallback);
    mCreateCellCallback = createCellCallback;
    mSelectCellCallback = selectCellCallback;
    using Answer = DlgCellViewBase::DelegateCellEvent;
    // No cell count is passed, unlike in a list made from a source cell.
    if (const engine::Ref<DlgFreeView> view = mFreeView())
        view->Init(Answer(this, &ZoDlgCellViewBase::OnCreateCellCallback),
                   Answer(this, &ZoDlgCellViewBase::OnSelectCellCallback));
}

void ZoDlgFreeTabView::InitFreeTabView(const DelegateCellEvent& selectCellCallback)
{
    HOOK_VOID(this, selectCellCallback);
    // The null stands for an empty create callback, so the script hears of selections only.
    InitFreeView(nullptr, selectCellCallback);
}
