/*
 * Builds the nodes that a rich text is drawn with, from a label template and a sprite template
 * below the owner's node. Prepare has to run first: it fills in the templates, the content node
 * and, when asked for, the pools, and the making and clearing of pieces relies on these. NewLabel
 * and NewSprite take a piece from a pool, or copy the template when there is no pool, and hang it
 * under the content node. ClearChild goes through that node and gives the pieces back or destroys
 * them.
 */
#include "ui/controls/text/richpieces.h"

#include "engine/widgets/sprites/uisprite.h"
#include "engine/widgets/text/typewritereffect.h"
#include "engine/widgets/text/uilabel.h"
#include "foundation/nodes/zodraxtools.h"
#include "ui/dialog/shared/uirespool.h"

#include <ranges>

using engine::Node;
using engine::Ref;
using engine::TypewriterEffect;
using engine::UILabel;

RichPieces::RichPieces() = default;
RichPieces::~RichPieces() = default;

// Templates and pools

Ref<Node> RichPieces::CreateTemplate(Node& owner, const char* name, Node* source)
{
    if (Node* const found = owner.Find(name))
        return found;
    // Without a source the template starts as an empty node, and the caller adds what it needs.
    const Ref<Node> made = source ? engine::Cast<Node>(ZoDraxTools::Instantiate(source)) : ZoDraxTools::NewStellet();
    made->Name(name);
    made->Activate(false);
    ZoDraxTools::SetChildIdentity(&owner, made);
    return made;
}

void RichPieces::MakeLabelTemplate(Node& owner)
{
    mSourceLabelObj = CreateTemplate(owner, "_SourceLabel", &owner);
    const std::vector<engine::Component*> found = mSourceLabelObj->GetAllBelow<engine::Component>(true);
    // The copy of the owner brings its other components along. They must go, or the template and
    // its copies would have them too. The list holds references, so a part stays valid while
    // others are destroyed.
    for (const Ref<engine::Component>& part : std::vector<Ref<engine::Component>>(found.begin(), found.end()))
        if (!engine::Cast<UILabel>(part) && !engine::Cast<TypewriterEffect>(part) &&
            !engine::Cast<engine::Transform>(part))
            ZoDraxTools::Destroy(part, true);

    mSourceLabel = ZoDraxTools::GetOrAddComponent<UILabel>(mSourceLabelObj);
    mSourceLabel->text(""); // the pieces are copies of it, and bring their own text
    mSourceLabel->alpha(1); // the label's own holds for its pieces too, also while it fades in
    mSourceLabel->SetAnchor(nullptr);
    mSourceLabel->Enable(true);
}

void RichPieces::Prepare(Node& owner, bool usesPools)
{
    if (!mSourceLabel)
    {
        MakeLabelTemplate(owner);
        // A pool is built on one template, so a new template drops the old pool, and the steps
        // below build it again when pools are in use.
        mResPoolLabel = nullptr;
    }
    if (!mSourceSpriteObj)
    {
        mSourceSpriteObj = CreateTemplate(owner, "_SourceSprite", nullptr);
        ZoDraxTools::GetOrAddComponent<engine::UISprite>(mSourceSpriteObj)->Enable(true);
        mResPoolSprite = nullptr;
    }
    if (!mContentParent && !(mContentParent = owner.Find("Content")))
    {
        mContentParent = ZoDraxTools::NewStellet("Content");
        ZoDraxTools::SetChildIdentity(&owner, mContentParent);
    }
    if (usesPools && !mResPoolLabel)
        mResPoolLabel = engine::Make<UIResPool>(CreateTemplate(owner, "ResPoolLabel", nullptr), mSourceLabelObj);
    if (usesPools && !mResPoolSprite)
        mResPoolSprite = engine::Make<UIResPool>(CreateTemplate(owner, "ResPoolSprite", nullptr), mSourceSpriteObj);
}

TypewriterEffect* RichPieces::SourceTypewriter() const
{
    return mSourceLabel ? mSourceLabel->Get<TypewriterEffect>() : nullptr;
}

void RichPieces::Clear()
{
    mSourceLabelObj = mSourceSpriteObj = mContentParent = nullptr;
    mSourceLabel = nullptr;
    mResPoolLabel = mResPoolSprite = nullptr;
}

// Pieces

Ref<Node> RichPieces::Take(UIResPool* pool, Node* source) const
{
    const Ref<Node> piece = pool ? pool->GetRes(false) : engine::Cast<Node>(ZoDraxTools::Instantiate(source));
    piece->Activate(false);
    ZoDraxTools::SetChildIdentity(mContentParent, piece);
    return piece;
}

UILabel* RichPieces::NewLabel()
{
    auto* const label = ZoDraxTools::GetOrAddComponent<UILabel>(Take(mResPoolLabel, mSourceLabelObj));
    // A pooled label may still have the size of resized text from its last use, so the template's
    // size is set again.
    label->fontSize(mSourceLabel->fontSize());
    label->Enable(true);
    return label;
}

engine::UISprite* RichPieces::NewSprite()
{
    return ZoDraxTools::GetOrAddComponent<engine::UISprite>(Take(mResPoolSprite, mSourceSpriteObj));
}

// Children without a widget stay where they are. The list is a copy, since releasing a piece may
// change the parent's own.
void RichPieces::ClearChild()
{
    // The last first: a node leaves its parent fastest from the end, and the pool hands out the first one first.
    const std::vector<Ref<Node>> children = mContentParent->Children();
    for (const Ref<Node>& child : children | std::views::reverse)
        if (auto* const piece = child && !child->IsMarked() ? child->Get<engine::UIWidget>() : nullptr)
            ReleaseRes(*piece);
}

// A pooled label goes back reset, while a pooled sprite is destroyed through its pool. What
// belongs to neither, as when pools are off, is destroyed directly.
void RichPieces::ReleaseRes(engine::UIWidget& piece)
{
    const Ref<Node> node = piece.GetNode();
    node->Activate(false);
    if (auto* const label = dynamic_cast<UILabel*>(&piece); label && mResPoolLabel && mResPoolLabel->Contains(node))
    {
        MakeFresh(*label);
        mResPoolLabel->ReleaseRes(node, true);
    }
    else if (mResPoolSprite && mResPoolSprite->Contains(node))
        mResPoolSprite->DestroyRes(node);
    else
        ZoDraxTools::Destroy(node);
}

void RichPieces::MakeFresh(UILabel& label) const
{
    label.text("");
    label.shownCharacters(-1);
    // A finished reveal leaves the typewriter of a piece disabled, so here it takes the template's
    // state again.
    TypewriterEffect* const typewriter = label.Get<TypewriterEffect>();
    if (const TypewriterEffect* const source = SourceTypewriter(); source && typewriter)
        typewriter->Enable(source->IsEnabled());
    else
        ZoDraxTools::Destroy(typewriter, true); // one that a reveal has added
}
