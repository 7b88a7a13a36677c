#pragma once

#include "engine/rendering/assets/material.h"
#include "engine/rendering/assets/rendertexture.h"

#include <span>

namespace engine
{

class Camera;
class Mesh;
class Renderer;

/// Something to draw into or from: a texture, a temporary target with a name, or the screen when both are empty.
struct TargetId
{
    Ref<engine::Texture> texture;
    PropertyId name;

    TargetId() = default;
    TargetId(engine::Texture* existing) : texture(existing) {}
    TargetId(const Ref<RenderTexture>& existing) : texture(existing) {}
    TargetId(PropertyId temporary) : name(temporary) {}
    TargetId(const char* temporary) : name(temporary) {}
    bool operator==(const TargetId&) const = default;
};

/// The point from which things are drawn, and the light that shaders get there.
struct View
{
    const engine::Camera* camera = nullptr;
    mat4 worldToCamera{1}, projection{1};
    vec3 position{0};
    Rect pixels; // the part of the target, in pixels
    bool isMirrored = false;
    // These describe the main light.
    vec3 lightDirection{0, -1, 0};
    engine::Color lightColor = BLACK;
    const RenderTexture* shadowMap = nullptr;
    mat4 worldToShadow{1};
    float shadowStrength = 0;
    float shadowBias = 0; // metres along the normal
    bool hasSoftShadows = false;
};

/// One sub-mesh, drawn with one pass of a material. Everything that it points to has to live until the list has run.
struct DrawCall
{
    const engine::Renderer* renderer = nullptr;
    engine::Mesh* mesh = nullptr;
    int subMesh = 0;
    const engine::Material* material = nullptr; // null for plain vertex colours
    const engine::Shader* shader = nullptr;
    int pass = 0;
    int queue = 0;
    const mat4* placement = nullptr;
    std::span<const mat4> bones;
    bool isBehindAll = false; // the sky

    /// Whether the two calls differ only in shape and place.
    bool LooksLike(const DrawCall& other) const;
};

/// Steps of drawing that a device runs in order. Passes take a list with a name from the pool and give it back.
class CommandList
{
public:
    struct Step
    {
        enum Kind
        {
            ALLOCATE,   // destination, info
            RELEASE,    // destination
            TARGET,     // destination; all later clears and draws go there
            CLEAR,      // clearsColor, color; always the depth
            VIEW,       // view
            DRAW,       // calls first to first + count
            COPY,       // source over the whole destination
            BLEND,      // the same through a material: pass, or all passes in turn for -1
            SAVE_DEPTH, // what was drawn so far becomes the depth that shaders read
            DROP_DEPTH  // shaders no longer read the depth
        };
        Kind kind;
        TargetId source, destination;
        TargetInfo info;
        Ref<engine::Material> material;
        int pass = -1;
        bool clearsColor = false;
        engine::Color color;
        std::size_t first = 0, count = 0; // VIEW has the view's number in `first`
    };

    static CommandList& Take(const std::string& name);
    static void GiveBack(CommandList& list);

    explicit CommandList(std::string name) : mName(std::move(name)) {}
    const std::string& Name() const { return mName; }

    void Allocate(PropertyId target, const TargetInfo& info);
    void Release(PropertyId target);
    void Copy(TargetId source, TargetId destination);
    /// Draws a texture over a whole destination, which may be the same texture. The material sees the source as
    /// "_MainTex".
    void Draw(TargetId source, TargetId destination, engine::Material& material, int pass = -1);
    void Target(TargetId destination);
    void ClearTarget(bool withColor, const engine::Color& color);
    void SetView(const View& view);
    void Draw(std::span<const DrawCall> calls);
    void SaveDepth();
    void DropDepth();

    void Clear();
    bool IsEmpty() const { return mSteps.empty(); }

    const std::vector<Step>& Steps() const { return mSteps; }
    const View& ViewOf(const Step& step) const { return mViews[step.first]; }
    std::span<const DrawCall> CallsOf(const Step& step) const
    {
        return std::span(mCalls).subspan(step.first, step.count);
    }

private:
    Step& Add(Step::Kind kind);

    std::string mName;
    std::vector<Step> mSteps;
    std::vector<View> mViews;
    std::vector<DrawCall> mCalls;
};

} // namespace engine
