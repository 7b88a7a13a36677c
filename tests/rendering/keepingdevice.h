#pragma once

#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"

namespace engine
{

/// A device that draws nothing, but keeps the lists that it was given. Pixels that are read have the right number and
/// all the same colour.
class KeepingDevice : public Device
{
public:
    struct Call
    {
        Ref<engine::Camera> camera;
        Ref<Mesh> mesh;
        int subMesh;
        Ref<Material> material;
        int queue;
        int pass;
    };
    struct List
    {
        std::string name;
        std::vector<CommandList::Step> steps;
        std::vector<Call> calls;
    };

    /// Makes a new one and sets it as the current device.
    static KeepingDevice& Start();

    const std::vector<List>& Lists() const { return mLists; }
    /// The draw calls of all lists.
    std::vector<Call> Calls() const;
    void Forget() { mLists.clear(); }

    void Run(const CommandList& list) override;
    Picture Read(RenderTexture* target, const Rect& pixels) override;
    void Compile(const Shader&, const Keywords&, bool) override {}
    void Show() override {}

private:
    std::vector<List> mLists;
};

} // namespace engine
