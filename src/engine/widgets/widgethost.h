#pragma once

#include "engine/rendering/assets/texture.h"

#include <memory>
#include <string>

namespace engine
{

class Node;
class Shader;
class Transform;

/// The questions that the toolkit asks of the game around it. The game sets its own host at the start; this plain one
/// uses the loaded shaders and the console.
class WidgetHost
{
public:
    /// Keeps a texture loaded as long as it lives.
    struct HeldTexture
    {
        virtual ~HeldTexture() = default;
        Ref<Texture> texture;
    };

    virtual ~WidgetHost() = default;

    static WidgetHost& Current();
    /// Sets the host. Null brings the plain one back.
    static void Current(WidgetHost* host);

    virtual Shader* FindShader(const std::string& name);
    /// Loads a texture by its asset path, at once. The result is never null, but its texture may be.
    virtual std::unique_ptr<HeldTexture> LoadTexture(const std::string& path);
    /// Moves a transform in the world. The game may watch who moves its nodes.
    virtual void SetPosition(Transform& transform, const vec3& position);
    /// The name of a node for log lines.
    virtual std::string PathOf(Node* node);
    virtual void LogError(const std::string& text);
    virtual void LogException(const std::string& text);
};

} // namespace engine
