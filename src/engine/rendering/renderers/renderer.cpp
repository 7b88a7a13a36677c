/*
 * Holds what the kinds of renderer have in common: materials, world bounds and the list of enabled
 * renderers, and builds ready-made cube and plane nodes. Bounds and Prepare rely on the virtual
 * Shape, ShapeBounds and Placement, so a derived class supplies the geometry. Enabled and Disabled
 * share one file-wide list in which each renderer knows its own index, so they have to be called
 * in pairs.
 */
#include "engine/rendering/renderers/renderer.h"

#include "engine/core/fields.h"
#include "engine/physics/collider.h"
#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/device.h"
#include "engine/rendering/pipeline.h"

namespace engine
{

namespace
{

const auto registeredRenderer = Register<Renderer>("Renderer").Base<Component>();
const auto registeredFilter = Register<MeshFilter>("MeshFilter").Base<Component>();
const auto registeredMeshRenderer = Register<MeshRenderer>("MeshRenderer").Base<Renderer>();
// The numbers follow the order of ShadowCasting, so the two have to change together.
const auto castings = Enumeration::Enter<ShadowCasting>({{"Off", 0}, {"On", 1}, {"TwoSided", 2}, {"ShadowsOnly", 3}});

std::vector<Renderer*> renderers;

Ref<Node> NewSolid(const Ref<Mesh>& mesh)
{
    const Ref<Node> node = Node::New(mesh->Name());
    node->Add<MeshFilter>()->Mesh(mesh);
    const Ref<Material> material = Make<Material>(Shader::Find("Diffuse"));
    material->Name("Diffuse");
    node->Add<MeshRenderer>()->SharedMaterial(material);
    return node;
}

} // namespace

void Renderer::SharedMaterials(std::vector<Ref<engine::Material>> materials)
{
    mMaterials = std::move(materials);
    mHasOwnMaterials = false;
}

void Renderer::SharedMaterial(engine::Material* material)
{
    mHasOwnMaterials = false;
    if (mMaterials.empty())
        mMaterials.push_back(material);
    else
        mMaterials.front() = material;
}

const std::vector<Ref<engine::Material>>& Renderer::Materials()
{
    // The flag is tested and set in one step, so the materials are cloned once. Setting shared
    // materials clears it, and the next call clones again.
    if (!std::exchange(mHasOwnMaterials, true))
        for (Ref<engine::Material>& material : mMaterials)
            material = Clone(material);
    return mMaterials;
}

void Renderer::Materials(std::vector<Ref<engine::Material>> materials)
{
    mMaterials = std::move(materials);
    mHasOwnMaterials = true;
}

void Renderer::Material(engine::Material* material)
{
    // Materials() makes own copies of the others first, since the list is marked as this
    // renderer's own at the end. If it is empty, the resize adds the one place that front() needs.
    std::vector<Ref<engine::Material>> all = Materials();
    all.resize(std::max<std::size_t>(all.size(), 1));
    all.front() = material;
    Materials(std::move(all));
}

Box Renderer::Bounds() const
{
    // Without a node there is no transform to place the shape with.
    return GetNode() ? ShapeBounds().Transformed(Placement()) : Box();
}

MeshStretch Renderer::Prepare(ViewMeshes&)
{
    Mesh* const mesh = Shape();
    return {mesh, 0, mesh ? mesh->SubMeshCount() : 0};
}

bool Renderer::IsSeen() const
{
    // A mark of 0 means not seen, even when LastFrame is 0 too.
    return !Device::Current() || (mSeenInFrame && mSeenInFrame == Pipeline::LastFrame());
}

const std::vector<Renderer*>& Renderer::All()
{
    return renderers;
}

void Renderer::Enabled()
{
    mPlace = static_cast<std::int32_t>(renderers.size());
    renderers.push_back(this);
}

void Renderer::Disabled()
{
    // The last renderer moves into the gap, so nothing else shifts. With A, B, C, disabling A at
    // place 0 leaves C, B, and C's place becomes 0. This needs a valid mPlace.
    renderers[mPlace] = renderers.back();
    renderers[mPlace]->mPlace = mPlace;
    renderers.pop_back();
}

void Renderer::Describe(Fields& f)
{
    f("materials", mMaterials);
    f("sortingOrder", sortingOrder);
    f("shadowCasting", shadowCasting);
    f("receivesShadows", receivesShadows);
    f("lightMap", lightMap);
    f("lightMapArea", lightMapArea);
    f("occludee", isOccludee);
    f("motionVectors", motionVectors);
}

void MeshFilter::Mesh(engine::Mesh* mesh)
{
    mMesh = mesh;
    mIsOwn = false;
}

engine::Mesh* MeshFilter::OwnMesh()
{
    // Without a mesh this starts an empty one. Mesh() clears the flag, so a newly set mesh is
    // copied again.
    if (!std::exchange(mIsOwn, true))
        mMesh = mMesh ? Clone(mMesh) : Make<engine::Mesh>();
    return mMesh;
}

void MeshFilter::Describe(Fields& f)
{
    f("mesh", mMesh);
}

Mesh* MeshRenderer::Shape() const
{
    const MeshFilter* filter = mFilter.Of(*this);
    return filter ? filter->Mesh() : nullptr;
}

Box MeshRenderer::ShapeBounds() const
{
    const Mesh* mesh = Shape();
    return mesh ? mesh->Bounds() : Box();
}

Ref<Node> NewCube()
{
    // All cubes share this one mesh. To change a single cube, go through OwnMesh.
    static const Ref<Mesh> mesh = Mesh::Cube();
    const Ref<Node> cube = NewSolid(mesh);
    cube->Add<BoxCollider>();
    return cube;
}

Ref<Node> NewPlane()
{
    static const Ref<Mesh> mesh = Mesh::Plane();
    const Ref<Node> plane = NewSolid(mesh);
    plane->Add<MeshCollider>()->mesh = mesh;
    return plane;
}

} // namespace engine
