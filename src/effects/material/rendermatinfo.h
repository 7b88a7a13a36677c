#pragma once

#include "effects/material/overwrittenvalues.h"
#include "engine/rendering/renderers/renderer.h"

/// The materials of one renderer, and its mesh when it is skinned. The setters reach every material that is there.
class RenderMatInfo : public engine::Counted
{
public:
    std::vector<engine::Ref<engine::Material>> Mats;
    engine::Ref<engine::Mesh> SharedMesh;
    /// Set for a look of an actor: where the setters keep what those of carriers overwrite, and which carrier it was.
    engine::Ref<OverwrittenValues> Overwritten;
    int Carrier = 0;

    void SetFloat(engine::PropertyId nameId, float value);
    void SetColor(engine::PropertyId nameId, const engine::Color& color);
    void SetVector(engine::PropertyId nameId, const engine::vec4& value);
    void SetTexture(engine::PropertyId nameId, engine::Texture* texture);
    void SetTextureScale(engine::PropertyId nameId, const engine::vec2& scale);
    void EnableKeyword(engine::PropertyId keyword);
    void DisableKeyword(engine::PropertyId keyword);
    /// The texture of the first material that is there; null without one.
    engine::Texture* GetTexture(engine::PropertyId nameId) const;
    /// Lets go of materials and mesh; it destroys neither.
    void Destroy();

    template <class F>
    void ForEach(F&& visit) const
    {
        for (std::size_t i = 0; i < Mats.size(); ++i)
            if (const engine::Ref<engine::Material> material = Mats[i])
                visit(*material);
    }

private:
    template <class F>
    void Write(engine::PropertyId id, bool isKeyword, F write) const
    {
        ForEach(
            [&](engine::Material& material)
            {
                if (Overwritten)
                    Overwritten->Write(material, id, isKeyword, Carrier, write);
                else
                    write(material);
            });
    }
};
