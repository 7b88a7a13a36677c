/*
 * Draws a run of a panel's widgets as one mesh with one material. Key() borrows a material for the
 * shader from the pool and fills it from the base material, Clips() puts the clipping regions into
 * the property block, and UpdateMesh() joins the widgets' quads, which are already in the panel's
 * space. Dead() gives the material back and lets go of the panel and the widgets.
 */
#include "engine/widgets/drawing/uidrawcall.h"

#include "engine/widgets/drawing/uidrawcallmatpool.h"
#include "engine/widgets/uipanel.h"
#include "engine/widgets/uiwidget.h"
#include "script/hook.h"

namespace engine
{

namespace
{

const auto registeredDrawCall = Register<UIDrawCall>("UIDrawCall").Base<Renderer>();

/// Copies the values and keywords of the base material. Without one the shader's start values are used.
void TakeValues(Material& to, const Material* base)
{
    for (const ShaderProperty& property : to.Shader()->Properties())
    {
        const PropertyValue* value = base ? base->Find(property.id) : nullptr;
        to.Set(property.id, value ? *value : property.initial);
    }
    for (const PropertyId keyword : to.Shader()->Keywords())
        to.Keyword(keyword, base && base->Keyword(keyword));
}

template <class T>
void AppendFirst(std::vector<T>& all, const std::vector<T>& part, std::size_t count)
{
    // The part must have at least that many entries. UpdateMesh() takes the count from
    // QuadCount(), which goes by the shortest list.
    all.insert(all.end(), part.begin(), part.begin() + static_cast<std::ptrdiff_t>(count));
}

} // namespace

UIDrawCall::UIDrawCall() : mMesh(Make<Mesh>())
{
    shadowCasting = ShadowCasting::Off;
    receivesShadows = false;
}

Ref<UIDrawCall> UIDrawCall::New(UIPanel& panel)
{
    const Ref<Node> node = Node::New("_UIDrawCall");
    node->Keep();
    const Ref<UIDrawCall> call = node->Add<UIDrawCall>();
    call->mPanel = &panel;
    return call;
}

// Material

void UIDrawCall::mainTexture(Texture* texture)
{
    HOOK_VOID(this, texture);
    mKey.texture = texture;
    if (engine::Material* own = dynamicMaterial())
        own->MainTexture(texture);
}

void UIDrawCall::shader(Shader* shader)
{
    HOOK_VOID(this, shader);
    Key({mKey.material, mKey.texture, shader});
}

void UIDrawCall::Key(const BatchKey& key)
{
    // Values that changed inside the same base material are not noticed here; ApplyMaterial()
    // copies those.
    if (key == mKey && dynamicMaterial())
        return;
    mKey = key;
    // A new texture or base material is written into the present material. Only another shader, or
    // having no material yet, needs an exchange.
    if (!dynamicMaterial() || dynamicMaterial()->Shader() != key.shader)
    {
        ReturnMaterial();
        SharedMaterial(UIDrawcallMatPool::Instance().GetMatFromPool(key.shader));
    }
    if (engine::Material* own = dynamicMaterial(); own && own->Shader())
    {
        // A material from the pool still has the values of its last user, so each property and
        // keyword of the shader is written, also those that the base material lacks.
        TakeValues(*own, key.material);
        own->MainTexture(key.texture);
        own->Queue(mRenderQueue);
    }
}

void UIDrawCall::ApplyMaterial()
{
    HOOK_VOID(this);
    engine::Material* own = dynamicMaterial();
    if (!own || !own->Shader() || !mKey.material)
        return;
    TakeValues(*own, mKey.material);
    // This has to follow TakeValues(), which may have put the base material's own texture there.
    own->MainTexture(mKey.texture);
}

void UIDrawCall::ReturnMaterial()
{
    // A material that has lost its shader is just dropped, because the pool sorts its materials by
    // shader.
    if (engine::Material* own = dynamicMaterial(); own && own->Shader())
        UIDrawcallMatPool::Instance().ReturnMatToPool(own);
    SharedMaterial(nullptr);
}

void UIDrawCall::Order(int queue, int panelIndex)
{
    sortingOrder = panelIndex;
    mRenderQueue = queue;
    if (engine::Material* own = dynamicMaterial())
        own->Queue(std::max(queue, 0));
}

void UIDrawCall::Clips(const ClipStack& clips)
{
    static const PropertyId COUNT = "ClipCount";
    static const PropertyId REGIONS[] = {"ClipRegion0", "ClipRegion1", "ClipRegion2"};
    static const PropertyId SHARPNESS[] = {"ClipSharpness0", "ClipSharpness1", "ClipSharpness2"};
    if (clips == mClips)
        return;
    mClips = clips;
    PropertyBlock& block = OwnBlock();
    // Regions of an earlier, deeper stack must not stay behind in the block.
    block.Clear();
    block.Int(COUNT, clips.count);
    for (int i = 0; i < clips.count; ++i)
    {
        block.Matrix(REGIONS[i], clips.clips[i].toRegion);
        block.Vector(SHARPNESS[i], vec4(clips.clips[i].sharpness, 0, 0));
    }
}

// Shape

void UIDrawCall::UpdateMesh()
{
    mIsDirty = false;
    mMesh->Rewrite(
        [this](MeshLists& lists)
        {
            for (const UIWidget* widget : mWidgets)
            {
                const UIGeometry& geometry = widget->geometry;
                // Counting whole quads keeps positions, coordinates and colours equally long, even
                // if a widget's lists differ in length.
                const std::size_t count = geometry.QuadCount() * 4;
                AppendFirst(lists.vertices, geometry.panelVerts, count);
                AppendFirst(lists.coordinates[0], geometry.uvs, count);
                AppendFirst(lists.colors, geometry.cols, count);
            }
            // Four corners make two triangles: 8 vertices give 12 indices, and the second quad
            // gets 4, 5, 6, 6, 7, 4.
            lists.indices.resize(lists.vertices.size() / 4 * 6);
            std::uint32_t* index = lists.indices.data();
            for (std::uint32_t first = 0; first < lists.vertices.size(); first += 4)
                for (const std::uint32_t corner : {0, 1, 2, 2, 3, 0})
                    *index++ = first + corner;
        });
}

const mat4& UIDrawCall::Placement() const
{
    // The vertices are in the panel's space, so the panel's matrix places them and the draw call's
    // own node has no say while there is a panel.
    return mPanel ? mPanel->GetTransform().LocalToWorld() : Renderer::Placement();
}

/// A box around the panel's origin: all draw calls of a panel are then equally far from the camera, and keep their
/// order within a queue.
Box UIDrawCall::ShapeBounds() const
{
    const Box& bounds = mMesh->Bounds();
    // The box grows until it still holds the mesh: centre 10 and extent 5 on an axis become centre
    // 0 and extent 15.
    return {vec3(0), glm::abs(bounds.centre) + bounds.extents};
}

void UIDrawCall::Dead()
{
    ReturnMaterial();
    mKey = {};
    // The panel and the widgets are plain pointers, which must not outlast the draw call's use of
    // them.
    mPanel = nullptr;
    mWidgets.clear();
    mMesh->Clear();
    Renderer::Dead();
}

} // namespace engine
