#pragma once

#include "engine/rendering/assets/material.h"
#include "engine/rendering/assets/rendertexture.h"

#include <span>

namespace engine
{

class Camera;
class Mesh;
class Renderer;

/// Something to draw into or from: a texture, a temporary target by its name, or neither for the screen.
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

/// The point from which things are drawn, and what all shaders are told there.
struct View
{
    const engine::Camera* camera = nullptr;
    mat4 worldToCamera{1}, projection{1};
    vec3 position{0};
    Rect pixels; // of the target
    bool isMirrored = false;
    // The main light.
    vec3 lightDirection{0, -1, 0};
    engine::Color lightColor = BLACK;
    const RenderTexture* shadowMap = nullptr;
    mat4 worldToShadow{1};
    float shadowStrength = 0;
    float shadowBias = 0; // metres along the normal
    bool hasSoftShadows = false;
};

/// One sub-mesh drawn with one pass of a material. What it points to lives until the list has run.
struct DrawCall
{
    const engine::Renderer* renderer = nullptr;
    engine::Mesh* mesh = nullptr;
    int subMesh = 0;
    const engine::Material* material = nullptr; // none: plain vertex colours
    const engine::Shader* shader = nullptr;
    int pass = 0;
    int queue = 0;
    const mat4* placement = nullptr;
    std::span<const mat4> bones;
    bool isBehindAll = false; // the sky

    /// Whether nothing but shape and place tells the two apart.
    bool LooksLike(const DrawCall& other) const;
};

/// Drawing work in order, for a device to run. Passes take one by name from the pool and give it back.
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
            DROP_DEPTH  // nobody needs it any more
        };
        Kind kind;
        TargetId source, destination;
        TargetInfo info;
        Ref<engine::Material> material;
        int pass = -1;
        bool clearsColor = false;
        engine::Color color;
        std::size_t first = 0, count = 0; // for VIEW the view's number
    };

    static CommandList& Take(const std::string& name);
    static void GiveBack(CommandList& list);

    explicit CommandList(std::string name) : mName(std::move(name)) {}
    const std::string& Name() const { return mName; }

    void Allocate(PropertyId target, const TargetInfo& info);
    void Release(PropertyId target);
    void Copy(TargetId source, TargetId destination);
    /// The material sees the source as "_MainTex". The destination may be the source.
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
