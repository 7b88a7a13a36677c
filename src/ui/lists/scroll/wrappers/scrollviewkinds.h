/*
 * Declares the script-side wrappers for the special scrolling views, each with an accessor to its
 * native view. List handling comes from the base class chosen for each wrapper, so that choice
 * decides which calls a kind supports.
 */
#pragma once

#include "ui/lists/scroll/wrappers/zodlgrecyclescrollview.h"

// Forward declarations are enough while this header only names pointers to these types. A source
// file that calls through an accessor must include the native view's own header.
class DlgCenterScrollView;
class DlgEndlessCenterScrollView;
class DlgEndlessScrollView;
class DlgFitContentScrollView;
class DlgFoldingFitContentScrollView;
class DlgFoldingScrollView;
class DlgScrollTextView;

class ZoDlgCenterScrollView : public ZoDlgRecycleScrollView
{
public:
    DlgCenterScrollView* mCenterScrollView() const;
};

class ZoDlgEndlessScrollView : public ZoDlgScrollView
{
public:
    DlgEndlessScrollView* mEndlessScrollView() const;
};

class ZoDlgEndlessCenterScrollView : public ZoDlgEndlessScrollView
{
public:
    DlgEndlessCenterScrollView* mEndlessCenterScrollView() const;
};

class ZoDlgFitContentScrollView : public ZoDlgScrollView
{
public:
    DlgFitContentScrollView* mFitContentScrollView() const;
};

class ZoDlgFoldingScrollView : public ZoDlgScrollView
{
public:
    DlgFoldingScrollView* mFoldingScrollView() const;
    // The folding fit-content wrapper has a method of the same name, but the two share no common
    // declaration of it here.
    void SetOnStartExtendCallback(const engine::Callback<void(bool isExtend)>& callback);
};

class ZoDlgFoldingFitContentScrollView : public ZoDlgScrollView
{
public:
    DlgFoldingFitContentScrollView* mFoldingFitContentScrollView() const;
    void SetOnStartExtendCallback(const engine::Callback<void(bool isExtend)>& callback);
};

/// A long text that scrolls, as scripts see it. Its one cell gets no wrapper.
class ZoDlgScrollTextView : public ZoDlgViewBase
{
public:
    DlgScrollTextView* mScrollTextView() const;
    void text(const std::string& value);
    void ScrollToTop(bool withAnim);
    void ScrollToCell(int index, bool withAnim);
};
