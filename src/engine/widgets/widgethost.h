#pragma once

#include "engine/rendering/assets/texture.h"

#include <memory>
#include <string>

namespace engine
{

class Node;
class Shader;
class Transform;

/// What the toolkit asks of the game around it, which puts its own in place at start-up. This one makes do with the
/// shaders that are loaded and with the console.
class WidgetHost
{
public:
    /// The texture stays loaded for as long as this lives.
    struct HeldTexture
    {
        virtual ~HeldTexture() = default;
        Ref<Texture> texture;
    };

    virtual ~WidgetHost() = default;

    static WidgetHost& Current();
    /// None puts the plain one back.
    static void Current(WidgetHost* host);

    virtual Shader* FindShader(const std::string& name);
    /// By asset path, at once. Never null, though the texture may be none.
    virtual std::unique_ptr<HeldTexture> LoadTexture(const std::string& path);
    /// In the world. The game may watch who moves its nodes.
    virtual void SetPosition(Transform& transform, const vec3& position);
    /// A node's name in log lines.
    virtual std::string PathOf(Node* node);
    virtual void LogError(const std::string& text);
    virtual void LogException(const std::string& text);
};

} // namespace engine
