#pragma once

#include "engine/core/component.h"

class ZoDlgTexture;

/// Makes a wrapper give its texture back when the node is destroyed.
class UITextureAutoRelease : public engine::Component
{
public:
    UITextureAutoRelease();
    ~UITextureAutoRelease() override;

    void Init(ZoDlgTexture* dlgTexture);
    bool IsOf(const ZoDlgTexture* dlgTexture) const { return mDlgTexture.Identity() == dlgTexture; }

    bool hasFrames = false; // that a script has given its picture, and that end with it

protected:
    /// Gives the texture back. Unlike the destroy callback this also comes for a node that was never active.
    void Dead() override;

private:
    engine::Ref<ZoDlgTexture> mDlgTexture;
};
