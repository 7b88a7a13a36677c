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

    // What a wrapper has made of the widget, for the next one: a list's cell has a wrapper for each of its items.
    std::int32_t loaded = 0; // the picture, by its instance id, so that it isn't kept in memory
    bool hasFrames = false;  // that a script has given the picture, and that end with it

    void Describe(engine::Fields& f) override; // for copies

protected:
    /// Gives the texture back. Unlike the destroy callback this also comes for a node that was never active.
    void Dead() override;

private:
    engine::Ref<ZoDlgTexture> mDlgTexture;
};
