#pragma once

#include "engine/core/node.h"

class UIResPool;
namespace engine
{
class TypewriterEffect;
class UILabel;
class UISprite;
class UIWidget;
} // namespace engine

/// Makes the labels and sprites of one rich text, as copies of two templates, and takes them back. All stand below the
/// rich label's node, where a child of the right name that the layout has already is used as it is.
class RichPieces
{
public:
    RichPieces();
    ~RichPieces();

    /// Makes what is missing of the templates, the pools and the node "Content".
    void Prepare(engine::Node& owner, bool usesPools);
    // A new piece, which is inactive and like its template
    engine::UILabel* NewLabel();
    engine::UISprite* NewSprite();
    /// Takes back all pieces, which stand under "Content".
    void ClearChild();
    /// Lets go of the templates, the pools and the node "Content".
    void Clear();

    /// The typewriter of the label template; may be null.
    engine::TypewriterEffect* SourceTypewriter() const;

private:
    static engine::Ref<engine::Node> CreateTemplate(engine::Node& owner, const char* name, engine::Node* source);
    void MakeLabelTemplate(engine::Node& owner);
    engine::Ref<engine::Node> Take(UIResPool* pool, engine::Node* source) const;
    void ReleaseRes(engine::UIWidget& piece);
    void MakeFresh(engine::UILabel& label) const;

    engine::Ref<engine::Node> mSourceLabelObj, mSourceSpriteObj, mContentParent;
    engine::Ref<engine::UILabel> mSourceLabel;
    engine::Ref<UIResPool> mResPoolLabel, mResPoolSprite;
};
