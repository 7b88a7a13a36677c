#pragma once

#include "ui/dialog/object/zodlgobject.h"

/// A dialog object with two stages that run once until it is reset: OnInit before its first show, OnPostInit after it.
class ZoDlgInitBase : public ZoDlgObject, public ZoDlgIInit
{
public:
    void OnCreate() override { ZoDlgObject::OnCreate(); }
    void HandleOnShowInCreate() override;
    void RealCallOnShow() override;

    virtual void TryOnPreInit();
    void OnInit() override;
    virtual void TryOnPostInit();
    void OnPostInit() override;
    virtual void Reset();

protected:
    bool mIsCalledOnPreInit = false;

private:
    bool mIsCalledOnPostInit = false;
    int mTryOnPostInitCount = 0;
};
