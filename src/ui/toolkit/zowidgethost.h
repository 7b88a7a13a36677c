#pragma once

#include "engine/widgets/widgethost.h"

/// Gives the widget toolkit the client's shaders, assets and log.
class ZoWidgetHost : public engine::WidgetHost
{
public:
    /// Makes the toolkit use this host.
    static void Install();

    engine::Shader* FindShader(const std::string& name) override;
    std::unique_ptr<HeldTexture> LoadTexture(const std::string& path) override;
    void SetPosition(engine::Transform& transform, const engine::vec3& position) override;
    std::string PathOf(engine::Node* node) override;
    void LogError(const std::string& text) override;
    void LogException(const std::string& text) override;
};
