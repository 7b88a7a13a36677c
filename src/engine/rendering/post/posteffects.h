#pragma once

#include "engine/rendering/commandlist.h"
#include "engine/rendering/post/volume.h"

namespace engine
{

struct CameraPipelineData;

/// The base of the effects that are drawn. Each one lists its parameters once, for storing and for joining volumes.
template <class E>
class PipelineEffect : public VolumeEffect
{
public:
    void Describe(Fields& f) override
    {
        VolumeEffect::Describe(f);
        std::apply([&](const auto&... p) { (f(p.first, static_cast<E&>(*this).*p.second), ...); }, E::Parameters());
    }
    /// Takes the overridden values of a later volume.
    void TakeOver(const E& other)
    {
        isActive = true;
        const auto take = [](auto& into, const auto& from)
        {
            if (from.isOverridden)
                into = from;
        };
        std::apply([&](const auto&... p) { (take(static_cast<E&>(*this).*p.second, other.*p.second), ...); },
                   E::Parameters());
    }
};

struct Bloom : PipelineEffect<Bloom>
{
    VolumeParameter<float> intensity{0}, threshold{0.9f}, scatter{0.7f};
    VolumeParameter<Color> tint{WHITE};
    static auto Parameters()
    {
        return std::tuple(std::pair("intensity", &Bloom::intensity), std::pair("threshold", &Bloom::threshold),
                          std::pair("scatter", &Bloom::scatter), std::pair("tint", &Bloom::tint));
    }
};

/// How strong each channel is in percent. At 100 it stays as it is.
struct ChannelMixer : PipelineEffect<ChannelMixer>
{
    VolumeParameter<float> red{100}, green{100}, blue{100};
    static auto Parameters()
    {
        return std::tuple(std::pair("red", &ChannelMixer::red), std::pair("green", &ChannelMixer::green),
                          std::pair("blue", &ChannelMixer::blue));
    }
};

enum class DepthOfFieldMode
{
    Off,
    Bokeh
};

struct DepthOfField : PipelineEffect<DepthOfField>
{
    VolumeParameter<DepthOfFieldMode> mode{DepthOfFieldMode::Off};
    VolumeParameter<float> focusDistance{10}; // metres
    VolumeParameter<float> focalLength{50};   // millimetres
    static auto Parameters()
    {
        return std::tuple(std::pair("mode", &DepthOfField::mode),
                          std::pair("focusDistance", &DepthOfField::focusDistance),
                          std::pair("focalLength", &DepthOfField::focalLength));
    }
};

struct ColorAdjustments : PipelineEffect<ColorAdjustments>
{
    VolumeParameter<float> postExposure{0};            // stops
    VolumeParameter<float> contrast{0}, saturation{0}; // -100 to 100
    VolumeParameter<Color> filter{WHITE};
    VolumeParameter<float> hueShift{0}; // degrees
    static auto Parameters()
    {
        return std::tuple(
            std::pair("postExposure", &ColorAdjustments::postExposure),
            std::pair("contrast", &ColorAdjustments::contrast), std::pair("saturation", &ColorAdjustments::saturation),
            std::pair("filter", &ColorAdjustments::filter), std::pair("hueShift", &ColorAdjustments::hueShift));
    }
};

struct Vignette : PipelineEffect<Vignette>
{
    VolumeParameter<Color> color{BLACK};
    VolumeParameter<vec2> centre{{0.5f, 0.5f}};
    VolumeParameter<float> intensity{0}, smoothness{0.2f};
    VolumeParameter<bool> isRounded{false};
    static auto Parameters()
    {
        return std::tuple(std::pair("color", &Vignette::color), std::pair("centre", &Vignette::centre),
                          std::pair("intensity", &Vignette::intensity), std::pair("smoothness", &Vignette::smoothness),
                          std::pair("rounded", &Vignette::isRounded));
    }
};

struct MotionBlur : PipelineEffect<MotionBlur>
{
    VolumeParameter<int> quality{0}; // 0 to 2
    VolumeParameter<float> intensity{0}, clamp{0.05f};
    static auto Parameters()
    {
        return std::tuple(std::pair("quality", &MotionBlur::quality), std::pair("intensity", &MotionBlur::intensity),
                          std::pair("clamp", &MotionBlur::clamp));
    }
};

/// Changes colours by a table. Its texture is a row of squares, as many as each one is pixels high: red rises to the
/// right, green upwards, and blue from square to square.
struct ColorLookup : PipelineEffect<ColorLookup>
{
    VolumeParameter<Ref<Texture>> texture{nullptr};
    VolumeParameter<float> contribution{0}; // 0 to 1
    static auto Parameters()
    {
        return std::tuple(std::pair("texture", &ColorLookup::texture),
                          std::pair("contribution", &ColorLookup::contribution));
    }
};

/// The effects that the volumes around a camera give to its picture.
class PostEffects
{
public:
    explicit PostEffects(const Camera& camera);
    PostEffects(const PostEffects&) = delete;
    PostEffects& operator=(const PostEffects&) = delete;
    ~PostEffects();

    bool NeedsDepth() const { return mBlursDepth || mBlursMotion; }
    /// Adds the steps that change the picture in place. `toLastClip` leads from a place in the picture to the place
    /// that it had in the camera's last frame.
    void Draw(CommandList& list, const TargetId& picture, const TargetInfo& info, const View& view,
              const mat4& toLastClip);

private:
    void DrawDepthOfField(CommandList& list, const View& view);
    void DrawMotionBlur(CommandList& list, const mat4& toLastClip);
    void DrawBloom(CommandList& list, const TargetId& picture, const TargetInfo& info);
    void DrawColors(CommandList& list);
    void DrawFollowedEdges(CommandList& list, const TargetInfo& info);
    void DrawPass(CommandList& list, int pass);

    Bloom mBloom;
    ChannelMixer mMixer;
    DepthOfField mDepthOfField;
    ColorAdjustments mColors;
    Vignette mVignette;
    MotionBlur mMotionBlur;
    ColorLookup mLookup;
    int mAntialiasing = 0, mAntialiasingQuality = 0;
    Ref<RenderTexture> mEdges; // until the steps have run
    bool mBlursDepth = false, mBlursMotion = false;
    TargetId mPicture, mCurrent; // where the result belongs, and where it is so far
    int mPassesLeft = 0;
};

} // namespace engine
