#pragma once

#include "ui/dialog/object/zowivelobject.h"

#include <optional>

class UIEffectNode;
namespace engine
{
class MeshText;
class UIPlayTween;
class UITextList;
} // namespace engine

class ZoDlgEffectNode : public ZoWivelObject
{
public:
    void ResetRenderQueue();

private:
    UIEffectNode* mEffectNode() const;
};

class ZoDlgPlayTween : public ZoWivelObject
{
public:
    /// Starts the tweeners. When there are none, it runs the finish handlers at once.
    void Play(bool forward, bool forceResetToBegining);
    void Reset(bool isBegin, bool isForceReset);
    void Stop();
    bool resetOnPlay() const;
    void resetOnPlay(bool value);
    /// Sets the handler for the end, in the place of all others, the layout's too.
    void SetOnFinishedCallback(const Action& callback);

private:
    engine::UIPlayTween* mPlayTween() const;
};

class ZoDlgTextList : public ZoWivelObject
{
public:
    void Clear();
    void Add(const std::string& text);

private:
    engine::UITextList* mTextList() const;
};

/// The wrapper of a mesh text.
class ZoDlgGlyphane : public ZoWivelObject
{
public:
    std::optional<std::string> text() const;
    void text(const std::string& value);

private:
    engine::MeshText* mGlyphane() const;
};
