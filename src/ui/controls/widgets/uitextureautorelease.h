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

    /// The texture that a wrapper has loaded for the widget, by its instance id, so that it isn't kept in memory. The
    /// widget may have several wrappers: a list's cell has one for each of its items.
    std::int32_t loaded = 0;
    std::string loadedPath;

protected:
    /// Gives the texture back. Unlike the destroy callback this also comes for a node that was never active.
    void Dead() override;

private:
    engine::Ref<ZoDlgTexture> mDlgTexture;
};
