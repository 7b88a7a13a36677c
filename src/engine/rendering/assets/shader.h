#pragma once

#include "engine/rendering/assets/property.h"

#include <functional>
#include <map>
#include <optional>
#include <stdexcept>

namespace engine
{

enum class PropertyKind
{
    Float,
    Color,
    Vector,
    Texture
};

/// The look of a texture that is not set.
enum class DefaultTexture
{
    White,
    Black,
    Gray,
    Clear,
    Bump, // a flat normal map
    Count
};

struct ShaderProperty
{
    PropertyId id;
    PropertyKind kind;
    PropertyValue initial;
    DefaultTexture unset = DefaultTexture::White;
};

/// A blend factor, or the int property that has it.
struct BlendFactor
{
    enum Factor
    {
        ZERO = 0,
        ONE = 1,
        DESTINATION_COLOR = 2,
        SOURCE_COLOR = 3,
        SOURCE_ALPHA = 5,
        ONE_MINUS_SOURCE_COLOR = 6,
        ONE_MINUS_SOURCE_ALPHA = 10
    };
    int factor = ONE;
    PropertyId property;
};

enum class Cull
{
    None,
    Front,
    Back
};

/// Which pixels are drawn, by their depth compared with what is there already.
enum class DepthTest
{
    LessEqual,
    Less,
    Equal,
    Greater,
    Always
};

struct ShaderPass
{
    PropertyId lightMode;
    BlendFactor source{BlendFactor::ONE, {}}, destination{BlendFactor::ZERO, {}};
    std::optional<std::pair<BlendFactor, BlendFactor>> alphaBlend;
    DepthTest depthTest = DepthTest::LessEqual;
    bool testsDepth = true, writesDepth = true, writesColor = true;
    engine::Cull cull = engine::Cull::Back;
    std::string vertex, fragment; // GLSL ES 3 without the engine's own declarations
};

/// How things are drawn: a text file of properties, keywords and passes.
///
///     name      Lit/Tinted            # after '#' follows a comment
///     queue     2000
///     texture   _MainTex black        # while none is set: white (the default), black, gray, clear, bump
///     color     _Color 1 1 1 1        # float, color, vector with their start values
///     keywords  RAIN_ON               # LIGHT_MAP_ON and RELIEF_ON are on for whatever has a light map or "_Normal"
///     [pass Base]                     # its light-mode name
///     blend     sourceAlpha oneMinusSourceAlpha    # also the names of int properties; two more for the alpha,
///                                     # which else takes the same with "one" in place of a first "sourceAlpha"
///     depth     read greater          # write, read, off; then lessEqual (the default), less, equal, greater, always
///     cull      back                  # back, front, none
///     [shared]                        # GLSL for both stages of this pass
///     [vertex]
///     [fragment]
///     #include "fog.glsl"             # anywhere: a file beside this one, or one of engine/rendering/shaders/
///     [level 200]                     # cheaper passes, for a maximum level up to this one
///
/// What the engine gives every shader is declared in shaders/prelude.glsl.
class Shader : public Asset
{
public:
    static constexpr int OPAQUE_QUEUE = 2000, LAST_OPAQUE_QUEUE = 2500, TRANSPARENT_QUEUE = 3000;

    /// A mistake in a shader's text, with its line.
    struct Mistake : std::runtime_error
    {
        using std::runtime_error::runtime_error;
    };
    static Ref<Shader> Parse(std::string_view text);
    /// Replaces each include in the text by its file, as Parse needs it. The packer does this for content.
    static std::string Expand(std::string_view text, const std::function<std::string(const std::string& name)>& read);

    /// The shader with that name in its file, among the loaded ones and the engine's own. Null when there is none.
    static Shader* Find(std::string_view name);

    Shader();
    ~Shader() override;

    const std::vector<ShaderProperty>& Properties() const { return mProperties; }
    /// The declaration of a property; null when the shader has none of that name.
    const ShaderProperty* Property(PropertyId id) const;
    const std::vector<PropertyId>& Keywords() const { return mKeywords; }
    int Queue() const { return mQueue; }
    /// The passes for RenderState::maximumLevel.
    const std::vector<ShaderPass>& Passes() const;
    /// The light mode of the pass that shows a thing where others hide it, if there is one.
    const std::optional<PropertyId>& PassBehind() const { return mPassBehind; }
    /// Whether the device supports the shader. It is true unless DeviceAnswers names the shader.
    bool IsSupported() const;

    DeviceSlot& OnDevice() const { return mOnDevice; }

    Ref<Object> Copied() const override { return const_cast<Shader*>(this); }

protected:
    void Dead() override;

private:
    friend class ShaderReader;

    std::vector<ShaderProperty> mProperties;
    std::vector<PropertyId> mKeywords;
    int mQueue = OPAQUE_QUEUE;
    std::optional<PropertyId> mPassBehind;
    std::map<int, std::vector<ShaderPass>> mLevels; // by the highest maximum level for which they are meant
    mutable DeviceSlot mOnDevice;
};

/// Shaders with the sets of keywords that the game will need.
class ShaderVariants : public Asset
{
public:
    struct Variant
    {
        Ref<engine::Shader> shader;
        std::vector<std::string> keywords;
        bool isSkinned = false;
        void Describe(Fields& f);
    };
    std::vector<Variant> variants;

    /// Compiles all of them now, so that no frame has to wait for it later.
    void WarmUp();

    void Describe(Fields& f) override;
};

} // namespace engine
