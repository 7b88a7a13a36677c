#include "engine/rendering/renderers/skinnedmeshrenderer.h"

#include "engine/core/fields.h"
#include "engine/core/prefetch.h"
#include "engine/core/product.h"

#include <algorithm>

namespace engine
{

namespace
{

const auto registeredSkinnedMeshRenderer = Register<SkinnedMeshRenderer>("SkinnedMeshRenderer").Base<Renderer>();

mat4 Blended(const BoneWeight& weight, const std::vector<mat4>& pose)
{
    mat4 blended(0);
    for (std::size_t i = 0; i < weight.bones.size(); ++i)
        blended += pose[std::min(static_cast<std::size_t>(weight.bones[i]), pose.size() - 1)] * weight.weights[i];
    return blended;
}

} // namespace

void SkinnedMeshRenderer::Mesh(engine::Mesh* mesh)
{
    mMesh = mesh;
    LocalBounds(mesh ? mesh->Bounds() : Box());
}

void SkinnedMeshRenderer::LocalBounds(const Box& bounds)
{
    mLocalBounds = bounds;
}

/// The matrix from the mesh to the world for one bone. A missing bone stands where the node stands.
mat4 SkinnedMeshRenderer::PoseOf(std::size_t bone) const
{
    const Transform* transform = bone < mBones.size() ? mBones[bone].Get() : nullptr;
    if (!transform)
        return GetTransform().LocalToWorld();
    const std::vector<mat4>& bindPoses = mMesh->BindPoses();
    return bone < bindPoses.size() ? Product(transform->LocalToWorld(), bindPoses[bone]) : transform->LocalToWorld();
}

/// Computes the matrices of all bones, and one more for the weights that name a bone that isn't there. There are none
/// for a mesh without weights, which stands where the node stands.
void SkinnedMeshRenderer::ComputePose(std::vector<mat4>& pose) const
{
    if (!mMesh || mMesh->BoneWeights().empty())
        return pose.clear();
    pose.resize(std::max(mMesh->BindPoses().size(), mBones.size()) + 1);
    for (const Ref<Transform>& bone : mBones)
        Prefetch(bone.Identity());
    for (std::size_t bone = 0; bone < pose.size(); ++bone)
        pose[bone] = PoseOf(bone);
}

vec3 SkinnedMeshRenderer::VertexInWorld(std::size_t vertex) const
{
    if (!mMesh || vertex >= mMesh->Vertices().size())
        return GetTransform().Position();
    const vec3& position = mMesh->Vertices()[vertex];
    if (vertex >= mMesh->BoneWeights().size())
        return GetTransform().ToWorld(position);
    const BoneWeight& weight = mMesh->BoneWeights()[vertex];
    vec3 sum(0);
    for (std::size_t i = 0; i < weight.bones.size(); ++i)
        if (weight.weights[i] != 0)
            sum += TransformPoint(PoseOf(static_cast<std::size_t>(weight.bones[i])), position) * weight.weights[i];
    return sum;
}

MeshStretch SkinnedMeshRenderer::Prepare(ViewMeshes& meshes)
{
    ComputePose(mPose);
    return Renderer::Prepare(meshes);
}

void SkinnedMeshRenderer::Bake(engine::Mesh& into) const
{
    if (!mMesh)
    {
        into.Clear();
        return;
    }
    std::vector<mat4> pose;
    ComputePose(pose);
    const mat4 toNode = glm::inverse(Matrix(GetTransform().Position(), GetTransform().Rotation(), vec3(1)));
    const mat4 plain = toNode * GetTransform().LocalToWorld();
    for (mat4& bone : pose)
        bone = toNode * bone;

    std::vector<vec3> vertices = mMesh->Vertices(), normals = mMesh->Normals();
    const std::vector<BoneWeight>& weights = mMesh->BoneWeights();
    for (std::size_t i = 0; i < vertices.size(); ++i)
    {
        const mat4 placement = i < weights.size() ? Blended(weights[i], pose) : plain;
        vertices[i] = TransformPoint(placement, vertices[i]);
        if (i < normals.size())
            normals[i] = Normalised(TransformDirection(placement, normals[i]));
    }
    into.CopyFrom(*mMesh);
    into.BindPoses({});
    into.BoneWeights({});
    into.Vertices(std::move(vertices));
    into.Normals(std::move(normals));
    into.RecomputeBounds();
}

void SkinnedMeshRenderer::Describe(Fields& f)
{
    Renderer::Describe(f);
    f("mesh", mMesh);
    f("bones", mBones);
    f("localBounds", mLocalBounds);
    f("updatesOffScreen", updatesOffScreen);
    if (!f.IsReading())
        return;
    // The mesh can be stored in centimetres, or lying down. The bones, which are at rest now, bring it into its place.
    if (mLocalBounds == Box() && mMesh)
        mLocalBounds = mMesh->Bounds().Transformed(Product(GetTransform().WorldToLocal(), PoseOf(0)));
}

} // namespace engine
