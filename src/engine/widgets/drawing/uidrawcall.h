#pragma once

#include "engine/rendering/renderers/renderer.h"
#include "engine/widgets/drawing/batchkey.h"

namespace engine
{

class UIPanel;
class UIWidget;

/// The clipping panels around a draw call, the innermost first.
struct ClipStack
{
    static constexpr int MOST = 3;

    struct Clip
    {
        mat4 toRegion{1};  // from the draw call's space to one where the region is -1 to 1
        vec2 sharpness{0}; // half the region's size, divided by the width of the fading border
        bool operator==(const Clip&) const = default;
    };
    std::array<Clip, MOST> clips{};
    int count = 0;

    bool operator==(const ClipStack&) const = default;
};

/// Neighbouring widgets of a panel that share material, texture and shader, as one mesh. It stands on a node of its own
/// outside the layout, so that nobody finds or copies it there.
class UIDrawCall : public Renderer
{
public:
    /// Changes nothing; it is only kept.
    static inline bool SHOW_HIDDEN_OBJECTS = false;

    UIDrawCall();

    UIPanel* panel() const { return mPanel; }
    int renderQueue() const { return mRenderQueue; }
    engine::Material* baseMaterial() const { return mKey.material; }
    /// The draw call's own copy of the base material; null without a shader.
    engine::Material* dynamicMaterial() const { return SharedMaterial(); }
    Texture* mainTexture() const { return mKey.texture; }
    void mainTexture(Texture* texture);
    Shader* shader() const { return mKey.shader; }
    void shader(Shader* shader);
    int widgetCount() const { return static_cast<int>(mWidgets.size()); }
    const ClipStack& Clips() const { return mClips; }

    /// Copies the present values and keywords of the base material to the dynamic one.
    void ApplyMaterial();

    Mesh* Shape() const override { return mMesh; }
    const mat4& Placement() const override;

protected:
    Box ShapeBounds() const override;
    void Dead() override;

private:
    friend class UIPanel;

    static Ref<UIDrawCall> New(UIPanel& panel);
    void Key(const BatchKey& key);
    void Clips(const ClipStack& clips);
    void Order(int queue, int panelIndex);
    void UpdateMesh();
    void ReturnMaterial();

    UIPanel* mPanel = nullptr;
    BatchKey mKey;
    std::vector<UIWidget*> mWidgets; // when a widget has left, the panel fills the list again before anybody reads it
    Ref<Mesh> mMesh;
    ClipStack mClips;
    int mRenderQueue = Shader::TRANSPARENT_QUEUE;
    bool mIsDirty = false;
};

} // namespace engine
