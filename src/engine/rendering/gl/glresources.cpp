/*
 * Keeps the copies of meshes, pictures and render targets that the graphics library draws with. A
 * copy hangs on its asset through OnDevice, is made when first needed and is replaced when the
 * number of the context has changed. Binding a mesh or picture compares versions and uploads when
 * they differ, while the filters of a texture are set again only after a change. A render target
 * goes another way: Bind makes it the place to draw into, and Resolve must follow before its
 * colors are sampled.
 */
#include "engine/rendering/gl/glresources.h"

#include "engine/core/console.h"
#include "engine/core/time.h"
#include "engine/rendering/device.h"

#include <algorithm>

namespace engine
{

namespace
{

// The three values describe one texture format together and have to be a combination that the
// library allows.
struct GlFormat
{
    GLenum internal, layout, type;
};

GlFormat FormatOf(TargetFormat format)
{
    // Half becomes the device's own format where half floats cannot be drawn into. Formats without
    // a case below get 8 bits per channel.
    if (format == TargetFormat::Device || (format == TargetFormat::Half && !Device::answers.rendersToHalf))
        format = Device::answers.deviceFormat;
    switch (format)
    {
    case TargetFormat::Bits4:
        return {GL_RGBA4, GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4};
    case TargetFormat::Half:
        return {GL_RGBA16F, GL_RGBA, GL_HALF_FLOAT};
    default:
        return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

// Serves depth textures and depth buffers with samples alike. The depthBits of a target decide
// whether it has depth, not how precise it is.
constexpr GLenum DEPTH_FORMAT = GL_DEPTH_COMPONENT24;

/// Puts one channel of all vertices behind the earlier ones. A missing channel has the same value for all vertices.
template <class T>
void UploadChannel(GLuint location, const std::vector<T>& values, std::size_t count, std::size_t& offset,
                   const vec4& missing)
{
    // A channel with fewer values than vertices counts as missing and takes no room, so the offset
    // stays. The constant belongs to the context and not to the vertex array; it holds for other
    // meshes too because a location gets the same one from each of them.
    if (values.size() < count || count == 0)
    {
        glDisableVertexAttribArray(location);
        glVertexAttrib4fv(location, &missing.x);
        return;
    }
    const std::size_t bytes = count * sizeof(T);
    glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(offset), static_cast<GLsizeiptr>(bytes), values.data());
    glEnableVertexAttribArray(location);
    // The values lie close together, and the offset counts from the start of the buffer that is
    // bound now. With 100 vertices and 12 bytes for a vec3, normals start at 1200 and the next
    // channel at 2400.
    glVertexAttribPointer(location, sizeof(T) / sizeof(float), GL_FLOAT, GL_FALSE, 0,
                          reinterpret_cast<const void*>(offset));
    offset += bytes;
}

} // namespace

void GlSampling::Set(const Texture& texture, bool hasMipMaps)
{
    // The settings belong to the texture, so they need no repeating when it is bound again. The
    // texture must be bound to the active unit before this is called.
    if (mIsSet && mHasMipMaps == hasMipMaps && mFilter == texture.Filter() && mWrap == texture.Wrap())
        return;
    mIsSet = true;
    mHasMipMaps = hasMipMaps;
    mFilter = texture.Filter();
    mWrap = texture.Wrap();

    const bool isPoint = mFilter == Filter::Point;
    const GLint magnify = isPoint ? GL_NEAREST : GL_LINEAR;
    // Without smaller levels the filter must not ask for them: the texture would be incomplete and
    // read as black. The library's default does ask for them, so even the first call has to set
    // it.
    GLint minify = magnify;
    if (hasMipMaps)
        minify = isPoint                        ? GL_NEAREST_MIPMAP_NEAREST
                 : mFilter == Filter::Trilinear ? GL_LINEAR_MIPMAP_LINEAR
                                                : GL_LINEAR_MIPMAP_NEAREST;
    const GLint wrap = mWrap == Wrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, magnify);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, minify);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

GlMesh& GlMesh::Bind(const Mesh& mesh)
{
    auto* copy = static_cast<GlMesh*>(mesh.OnDevice().Get());
    if (!copy || copy->mContext != glContext)
    {
        mesh.OnDevice().Set(std::make_unique<GlMesh>());
        copy = static_cast<GlMesh*>(mesh.OnDevice().Get());
    }
    // The array has to be bound before the upload, because it records the attributes and the index
    // buffer. It stays bound for Draw.
    glBindVertexArray(copy->mArray.Get());
    if (copy->mVersion != mesh.Version())
        copy->Upload(mesh);
    return *copy;
}

void GlMesh::Upload(const Mesh& mesh)
{
    const std::size_t count = mesh.Vertices().size();
    // Room for all channels at full length. This may be more than is filled, since channels that
    // are too short are left out and longer ones are cut to the number of vertices.
    std::size_t bytes = mesh.Vertices().size() * sizeof(vec3) + mesh.Normals().size() * sizeof(vec3) +
                        mesh.Colors().size() * sizeof(Color) + mesh.BoneWeights().size() * sizeof(BoneWeight);
    for (int set = 0; set < Mesh::COORDINATE_SETS; ++set)
        bytes += mesh.Coordinates(set).size() * sizeof(vec2);

    // A mesh that changes once will change again.
    const GLenum usage = mVersion ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW;
    glBindBuffer(GL_ARRAY_BUFFER, mVertices.Get());
    // Makes new storage without contents; the channels then fill it one after the other.
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(bytes), nullptr, usage);
    std::size_t offset = 0;
    UploadChannel(0, mesh.Vertices(), count, offset, vec4(0));
    UploadChannel(1, mesh.Normals(), count, offset, vec4(0));
    UploadChannel(2, mesh.Colors(), count, offset, vec4(1));
    for (int set = 0; set < Mesh::COORDINATE_SETS; ++set)
        UploadChannel(3 + set, mesh.Coordinates(set), count, offset, vec4(0));
    // Bones and weights lie interleaved, unlike the other channels, so both attributes step by a
    // whole BoneWeight. The bones go through the integer call, which keeps them from being turned
    // into floats. Locations 7 and 8 leave 3 to 6 for coordinates.
    if (const std::vector<BoneWeight>& weights = mesh.BoneWeights(); count && weights.size() >= count)
    {
        glBufferSubData(GL_ARRAY_BUFFER, static_cast<GLintptr>(offset),
                        static_cast<GLsizeiptr>(count * sizeof(BoneWeight)), weights.data());
        glEnableVertexAttribArray(7);
        glVertexAttribIPointer(7, 4, GL_INT, sizeof(BoneWeight), reinterpret_cast<const void*>(offset));
        glEnableVertexAttribArray(8);
        glVertexAttribPointer(8, 4, GL_FLOAT, GL_FALSE, sizeof(BoneWeight),
                              reinterpret_cast<const void*>(offset + sizeof(BoneWeight::bones)));
    }
    UploadIndices(mesh);
    // Comes last because UploadIndices still needs the earlier version to tell a first upload from
    // a later one.
    mVersion = mesh.Version();
}

/// Uploads the indices with each sub-mesh's base vertex added, and without any that points beyond the vertices.
void GlMesh::UploadIndices(const Mesh& mesh)
{
    // Keeps its memory from one mesh to the next, so two uploads must not run at the same time.
    static std::vector<std::uint32_t> indices;
    indices.clear();
    mStarts.clear();
    const std::uint32_t last = mesh.Vertices().empty() ? 0 : static_cast<std::uint32_t>(mesh.Vertices().size() - 1);
    for (int i = 0; i < mesh.SubMeshCount(); ++i)
    {
        const SubMesh& subMesh = mesh.SubMesh(i);
        const std::size_t start = indices.size();
        // Counted in indices; Draw turns it into bytes.
        mStarts.push_back(start);
        indices.resize(start + static_cast<std::size_t>(subMesh.count));
        // The base is added here because OpenGL ES 3.0 has no draw call that takes one. An index
        // that is too high is moved to the last vertex rather than dropped, so that starts and
        // counts still fit: with 4 vertices and base 2, index 3 becomes min(5, 3) = 3.
        std::transform(mesh.Indices().begin() + subMesh.start, mesh.Indices().begin() + subMesh.start + subMesh.count,
                       indices.begin() + static_cast<std::ptrdiff_t>(start),
                       [last, base = static_cast<std::uint32_t>(subMesh.baseVertex)](std::uint32_t index)
                       { return std::min(index + base, last); });
    }
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mIndices.Get());
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(std::uint32_t)),
                 indices.data(), mVersion ? GL_DYNAMIC_DRAW : GL_STATIC_DRAW);
}

void GlMesh::Draw(const Mesh& mesh, int subMesh, std::size_t copies) const
{
    // The order must follow the values of the topology enum, which pick the entry.
    static constexpr GLenum TOPOLOGIES[] = {GL_TRIANGLES, GL_LINES, GL_LINE_STRIP, GL_POINTS};
    // Bind must have run for the same mesh, since the call uses the bound vertex array and the
    // starts from its upload.
    const SubMesh& part = mesh.SubMesh(subMesh);
    if (part.count && !mesh.Vertices().empty())
        glDrawElementsInstanced(TOPOLOGIES[static_cast<int>(part.topology)], part.count, GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(mStarts[subMesh] * sizeof(std::uint32_t)),
                                static_cast<GLsizei>(copies));
}

void GlPixels::Bind(const Texture2D& texture)
{
    auto* copy = static_cast<GlPixels*>(texture.OnDevice().Get());
    if (!copy || copy->mContext != glContext)
    {
        texture.OnDevice().Set(std::make_unique<GlPixels>());
        copy = static_cast<GlPixels*>(texture.OnDevice().Get());
    }
    glBindTexture(GL_TEXTURE_2D, copy->mTexture.Get());
    // After a failure the version still differs, so each bind would try again; the time holds that
    // back while the white picture shows.
    if (copy->mVersion != texture.Version() && Time::Real() >= copy->mNextTry)
        try
        {
            copy->Upload(texture);
        }
        catch (const std::exception& error)
        {
            copy->ShowNothing(texture, error.what());
        }
    copy->mSampling.Set(texture, texture.HasMipMaps());
}

void GlPixels::Upload(const Texture2D& texture)
{
    const Picture& picture = texture.Picture();
    const GLenum layout = picture.channels == 1 ? GL_RED : GL_RGBA;
    const Texture2D::Area area = texture.TakeChangesSince(mVersion);
    // With the same size and channels, only the changed area is sent. The row length tells the
    // library how far apart the rows lie: for columns 10 to 20 of a picture 256 wide it reads 10
    // pixels and steps on by 256. It goes back to 0 because it would affect later uploads too.
    if (mWidth == picture.width && mHeight == picture.height && mChannels == picture.channels)
    {
        glPixelStorei(GL_UNPACK_ROW_LENGTH, picture.width);
        glTexSubImage2D(GL_TEXTURE_2D, 0, area.left, area.bottom, area.right - area.left, area.top - area.bottom,
                        layout, GL_UNSIGNED_BYTE, picture.At(area.left, area.bottom));
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    }
    else
        Allocate(picture, layout);
    // The smaller levels derive from the first one, so even a small change makes them anew.
    if (texture.HasMipMaps() && picture.width && picture.height)
        glGenerateMipmap(GL_TEXTURE_2D);
    // Reached only if nothing threw, so a failed upload stays due.
    mVersion = texture.Version();
    texture.OnUploaded();
}

/// White for a while: there may be memory again later.
void GlPixels::ShowNothing(const Texture2D& texture, const char* reason)
{
    constexpr double PAUSE = 3; // seconds
    // The time stays above 0 after the first failure, so later ones are not reported again.
    if (mNextTry == 0)
        Console::Error("the picture " + texture.Path() + " could not be read again: " + reason);
    mNextTry = Time::Real() + PAUSE;
    // A picture of one pixel has no smaller levels, so it is complete even with a filter that uses
    // them.
    Allocate(Picture::Filled(1, 1, 0xffffffff), GL_RGBA);
    mWidth = -1; // the next try makes the whole texture anew
}

void GlPixels::Allocate(const Picture& picture, GLenum layout)
{
    const bool isAlpha = layout == GL_RED;
    glTexImage2D(GL_TEXTURE_2D, 0, isAlpha ? GL_R8 : GL_RGBA8, picture.width, picture.height, 0, layout,
                 GL_UNSIGNED_BYTE, picture.pixels.data());
    // A picture with one channel holds alpha and reads as white with that alpha: 255 gives (1, 1,
    // 1, 1) and 0 gives (1, 1, 1, 0). The other case sets the plain order again, since the same
    // texture may have held one channel before.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, isAlpha ? GL_ONE : GL_RED);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, isAlpha ? GL_ONE : GL_GREEN);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, isAlpha ? GL_ONE : GL_BLUE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, isAlpha ? GL_RED : GL_ALPHA);
    mWidth = picture.width;
    mHeight = picture.height;
    mChannels = picture.channels;
}

GlTarget& GlTarget::Of(const RenderTexture& texture)
{
    auto* copy = static_cast<GlTarget*>(texture.OnDevice().Get());
    if (!copy || copy->mContext != glContext)
    {
        // Size and format are taken from the texture now and stay fixed for this copy.
        texture.OnDevice().Set(std::make_unique<GlTarget>(texture.Info()));
        copy = static_cast<GlTarget*>(texture.OnDevice().Get());
    }
    return *copy;
}

GlTarget::GlTarget(const TargetInfo& info) : mInfo(info)
{
    GLint before = 0; // it may be made while another one is drawn into
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glActiveTexture(GL_TEXTURE0 + GL_UNIT_WORK);
    const bool hasColors = info.format != TargetFormat::Depth;
    const GlFormat format = FormatOf(info.format);
    glBindFramebuffer(GL_FRAMEBUFFER, mResolved.Get());
    if (hasColors)
    {
        glBindTexture(GL_TEXTURE_2D, mColors.Get());
        glTexImage2D(GL_TEXTURE_2D, 0, static_cast<GLint>(format.internal), info.width, info.height, 0, format.layout,
                     format.type, nullptr);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, mColors.Get(), 0);
    }
    // With samples, depth goes into a buffer beside the sampled colors, so there is no depth
    // texture to read. A target that is only depth ignores its samples.
    const bool isSampled = info.samples > 1 && hasColors;
    if (info.depthBits > 0 && !isSampled)
    {
        glBindTexture(GL_TEXTURE_2D, mDepth.Get());
        glTexImage2D(GL_TEXTURE_2D, 0, DEPTH_FORMAT, info.width, info.height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                     nullptr);
        const GLint filter = hasColors ? GL_NEAREST : GL_LINEAR; // a shadow map is compared, and that is blended
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        // Makes lookups compare with a reference, as sampler2DShadow expects. OpenGL ES 3 also
        // needs it for linear filtering of depth.
        if (!hasColors)
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, mDepth.Get(), 0);
    }
    if (isSampled)
        AddSamples(format.internal);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
}

void GlTarget::BindColors(const RenderTexture& texture)
{
    GlTarget& copy = Of(texture);
    glBindTexture(GL_TEXTURE_2D, copy.mColors.Get());
    copy.mSampling.Set(texture, copy.mInfo.hasMipMaps);
}

void GlTarget::AddSamples(GLenum format)
{
    GLint most = 1;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    // Asking for more than the device offers is an error, so 8 becomes 4 where 4 is the most.
    // Colors and depth use the same number, without which the framebuffer would be incomplete.
    const int samples = std::min(mInfo.samples, static_cast<int>(most));
    glBindFramebuffer(GL_FRAMEBUFFER, mSampled.Get());
    glBindRenderbuffer(GL_RENDERBUFFER, mSampledColors.Get());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, format, mInfo.width, mInfo.height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, mSampledColors.Get());
    if (mInfo.depthBits > 0)
    {
        glBindRenderbuffer(GL_RENDERBUFFER, mSampledDepth.Get());
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, DEPTH_FORMAT, mInfo.width, mInfo.height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, mSampledDepth.Get());
    }
}

void GlTarget::Bind()
{
    // With samples, drawing goes to their framebuffer and reaches the texture in Resolve. Each
    // bind counts as a change, whether or not anything is drawn.
    glBindFramebuffer(GL_FRAMEBUFFER, mSampled ? mSampled.Get() : mResolved.Get());
    mIsResolved = false;
}

bool GlTarget::HasFloats() const
{
    // Asks for the format in real use, so a Half target that fell back to 8 bits gives false.
    return FormatOf(mInfo.format).type == GL_HALF_FLOAT;
}

bool GlTarget::Resolve()
{
    // A second call without a Bind between them does nothing.
    if (std::exchange(mIsResolved, true))
        return false;
    if (mSampled)
    {
        glBindFramebuffer(GL_READ_FRAMEBUFFER, mSampled.Get());
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, mResolved.Get());
        const bool hasScissor = glIsEnabled(GL_SCISSOR_TEST); // that of the target which is drawn into
        glDisable(GL_SCISSOR_TEST);
        // Colors with samples can only be copied between equal areas of the same format, which the
        // constructor provides for. Depth is not copied.
        glBlitFramebuffer(0, 0, mInfo.width, mInfo.height, 0, 0, mInfo.width, mInfo.height, GL_COLOR_BUFFER_BIT,
                          GL_NEAREST);
        if (hasScissor)
            glEnable(GL_SCISSOR_TEST);
    }
    if (mInfo.hasMipMaps)
    {
        glActiveTexture(GL_TEXTURE0 + GL_UNIT_WORK);
        glBindTexture(GL_TEXTURE_2D, mColors.Get());
        glGenerateMipmap(GL_TEXTURE_2D);
    }
    // True means that the framebuffer bindings have changed, so a caller in the middle of drawing
    // must bind its target again.
    return static_cast<bool>(mSampled);
}

void BindTexture(const Texture& texture)
{
    // A texture of neither kind leaves the binding as it was.
    if (const auto* target = dynamic_cast<const RenderTexture*>(&texture))
        GlTarget::BindColors(*target);
    else if (const auto* pixels = dynamic_cast<const Texture2D*>(&texture))
        GlPixels::Bind(*pixels);
}

} // namespace engine
