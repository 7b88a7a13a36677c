#pragma once

#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/camera.h"
#include "engine/rendering/device.h"

namespace engine
{

/// Draws nothing and keeps what it was told to, for tests. Read-backs have the right size and one colour.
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

    /// Makes one the current device.
    static KeepingDevice& Start();

    const std::vector<List>& Lists() const { return mLists; }
    /// Those of all lists.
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
