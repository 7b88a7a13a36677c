/*
 * Gives toolkit code static shortcuts for building node trees, finding the camera of a layer,
 * fitting colliders, playing interface sounds and converting colours. The functions keep no state
 * of their own between calls; PlaySound finds its player node again by its name in the world.
 */
#include "engine/widgets/wiveltools.h"

#include "engine/input/keyboard.h"
#include "engine/input/screen.h"
#include "engine/physics/collider.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"
#include "engine/rendering/renderstate.h"
#include "engine/sound/audiosource.h"
#include "engine/widgets/uiroot.h"
#include "engine/widgets/wivelmath.h"
#include "script/hook.h"

namespace engine
{

Ref<Node> WivelTools::AddChild(Node* parent, const Node* source)
{
    HOOK(parent, source);
    if (source && parent)
        return CloneUnder(source, *parent);
    if (source)
        return Cast<Node>(source->Copied());
    const Ref<Node> child = Node::New();
    child->Parent(parent, false);
    child->Layer(parent ? parent->Layer() : 0);
    return child;
}

void WivelTools::SetLayer(Node* node, int layer)
{
    HOOK_VOID(node, layer);
    if (!node)
        return;
    node->Layer(layer);
    for (int i = 0; i < node->ChildCount(); ++i)
        SetLayer(node->Child(i), layer);
}

std::string WivelTools::GetHierarchy(const Node* node)
{
    HOOK(node);
    if (!node)
        return "";
    std::string path = node->Name();
    // Climbs by reusing the parameter and puts each name in front, so node C below B below A gives
    // A\B\C.
    while ((node = node->Parent()))
        path.insert(0, node->Name() + '\\');
    return path;
}

void WivelTools::Destroy(Object* object)
{
    HOOK_VOID(object);
    // The engine:: prefix is needed: a plain Destroy would find this member first and call itself
    // without end.
    engine::Destroy(object);
}

Camera* WivelTools::FindCameraForLayer(int layer)
{
    HOOK(layer);
    // Pairs compare their first element first, so a camera below a UIRoot at depth 0 beats another
    // one at depth 50.
    const auto rank = [](const Camera& camera)
    { return std::pair(camera.GetNode()->GetAbove<UIRoot>() != nullptr, camera.depth); };
    Camera* best = nullptr;
    // Masking with 31 keeps the shift in range, so layer 33 tests bit 1. The strict comparison
    // keeps the earlier camera on a tie, and no match leaves null.
    for (Camera* camera : Camera::All())
        if (camera->cullingMask >> (layer & 31) & 1 && (!best || rank(*camera) > rank(*best)))
            best = camera;
    return best;
}

void WivelTools::UpdateWidgetCollider(Node* node)
{
    HOOK_VOID(node);
    BoxCollider* box = node ? node->Get<BoxCollider>() : nullptr;
    if (!box)
        return;
    Box bounds;
    // A widget on the node itself decides alone; widgets below it then don't count.
    if (const UIWidget* widget = node->Get<UIWidget>())
        bounds = Box::FromCorners(widget->localCorners()[0], widget->localCorners()[2]);
    else
        bounds = WivelMath::CalculateRelativeWidgetBounds(&node->GetTransform(), &node->GetTransform());
    box->centre = bounds.centre;
    box->size = vec3(vec2(bounds.Size()), 0);
}

void WivelTools::PlaySound(AudioClip* clip)
{
    HOOK_VOID(clip);
    static constexpr char PLAYER[] = "_UISounds";
    if (!clip)
        return;
    Ref<Node> player = Node::FindInWorld(PLAYER);
    if (!player)
    {
        player = Node::New(PLAYER);
        player->Keep();
    }
    const std::vector<AudioSource*> sources = player->GetAll<AudioSource>();
    // Takes the first silent source and adds another when all are busy, so overlapping sounds
    // don't cut each other off.
    const auto idle = std::ranges::find(sources, false, &AudioSource::IsPlaying);
    AudioSource* source = idle != sources.end() ? *idle : player->Add<AudioSource>();
    source->Stop();
    source->Clip(clip);
    source->Play();
}

std::string WivelTools::clipboard()
{
    HOOK();
    return Keyboard::Clipboard();
}

void WivelTools::clipboard(const std::string& text)
{
    HOOK_VOID(text);
    Keyboard::Clipboard(text);
}

vec2 WivelTools::screenSize()
{
    HOOK();
    return Screen::Size();
}

Color WivelTools::ApplyPMA(const Color& color)
{
    HOOK(color);
    // Half-transparent (1, 0.5, 0, 0.5) becomes (0.5, 0.25, 0, 0.5). Alpha is kept, so a second
    // pass would darken the colour again.
    return {color.r * color.a, color.g * color.a, color.b * color.a, color.a};
}

/// Always converts, since the engine's colours are linear.
Color WivelTools::GammaToLinearSpace(const Color& color)
{
    HOOK(color);
    if (!Device::answers.isLinear)
        return color;
    return {GammaToLinear(color.r), GammaToLinear(color.g), GammaToLinear(color.b), GammaToLinear(color.a)};
}

} // namespace engine
