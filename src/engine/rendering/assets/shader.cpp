/*
 * Turns the text of a shader file into properties, keywords and passes, and finds shaders by name.
 * Expand first puts included files in place and leaves "#line" marks between them; Parse then
 * hands the result to a ShaderReader, which goes through it line by line and fills the shader.
 * What a line means depends on the section before it: GLSL is collected for one or both stages,
 * and anything else is a setting of the current pass or, outside a pass, of the shader. A mistake
 * is thrown as Shader::Mistake with the line, and the included file if there is one.
 */
#include "engine/rendering/assets/shader.h"

#include "engine/assets/assetkind.h"
#include "engine/core/fields.h"
#include "engine/core/type.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/device.h"
#include "engine/rendering/renderstate.h"
#include "engine/services/text.h"

#include <algorithm>
#include <charconv>

namespace engine
{

namespace
{

const auto registeredShader = Register<Shader>("Shader").Base<Asset>();
const auto registeredVariants = Register<ShaderVariants>("ShaderVariants").Base<Asset>();
// The content goes straight to Parse, which refuses a remaining #include, so it must have been
// through Expand before.
const bool enteredShader = AssetKind::Enter(
    "shader", {".shader"}, [](AssetFile& file) -> Ref<Object> { return Shader::Parse(file.Content()->Text()); });
const bool enteredVariants = AssetKind::Enter<ShaderVariants>("shader variants", {".shadervariants"});

// The list is made at first use and never deleted, so shaders that are constructed or destroyed
// with other static objects still find it.
std::vector<Shader*>& Living()
{
    static auto* living = new std::vector<Shader*>;
    return *living;
}

using Words = std::vector<std::string_view>;

// The words are views into the line, so the text must outlive them. "blend one zero # glow" gives
// "blend", "one" and "zero".
Words Split(std::string_view line)
{
    Words words;
    line = line.substr(0, line.find('#'));
    while (true)
    {
        const std::size_t start = line.find_first_not_of(" \t\r");
        if (start == line.npos)
            return words;
        line.remove_prefix(start);
        // For the last word find_first_of gives npos, which min turns into the rest of the line.
        const std::size_t end = std::min(line.find_first_of(" \t\r"), line.size());
        words.push_back(line.substr(0, end));
        line.remove_prefix(end);
    }
}

constexpr std::pair<std::string_view, int> FACTORS[] = {
    {"zero", BlendFactor::ZERO},
    {"one", BlendFactor::ONE},
    {"destinationColor", BlendFactor::DESTINATION_COLOR},
    {"sourceColor", BlendFactor::SOURCE_COLOR},
    {"sourceAlpha", BlendFactor::SOURCE_ALPHA},
    {"oneMinusSourceColor", BlendFactor::ONE_MINUS_SOURCE_COLOR},
    {"oneMinusSourceAlpha", BlendFactor::ONE_MINUS_SOURCE_ALPHA},
};
// These names are in the order of their enumerations.
constexpr std::string_view DEFAULT_TEXTURES[] = {"white", "black", "gray", "clear", "bump"};
constexpr std::string_view DEPTH_TESTS[] = {"lessEqual", "less", "equal", "greater", "always"};

/// Adds a text and marks where its lines come from, so that a mistake can name its place.
void AppendExpanded(std::string& whole, std::string_view text, const std::string& name,
                    const std::function<std::string(const std::string&)>& read, int depth)
{
    // The shader's own text has depth 0. An #include met at depth 16 is refused, which ends a
    // circle of files that would otherwise recurse forever.
    constexpr int DEEPEST = 16;
    for (int number = 1; !text.empty(); ++number)
    {
        const std::string_view line = text.substr(0, text.find('\n'));
        // The 1 skips the line break; min is for a last line that has none.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
        if (!line.starts_with("#include"))
        {
            whole.append(line).append("\n");
            continue;
        }
        // Both searches give the same position when the line has a single quote, and npos when it
        // has none, so one comparison catches both.
        const std::size_t open = line.find('"'), close = line.rfind('"');
        if (open == close || depth == DEEPEST)
            throw Shader::Mistake("line " + std::to_string(number) +
                                  (open == close ? ": #include needs a \"name\"" : ": a file includes itself"));
        const std::string included(line.substr(open + 1, close - open - 1));
        whole += "#line 1 " + included + "\n";
        AppendExpanded(whole, read(included), included, read, depth + 1);
        whole += "#line " + std::to_string(number + 1) + " " + name + "\n";
    }
}

} // namespace

/// Reads the text of a shader file.
class ShaderReader
{
public:
    explicit ShaderReader(Shader& shader) : mShader(shader) {}

    // The checks at the end need the whole text, since the parts of a pass may come in any order.
    // A [shared] part counts for both stages.
    void Read(std::string_view text)
    {
        while (!text.empty())
        {
            const std::size_t end = text.find('\n');
            Line(text.substr(0, end));
            text.remove_prefix(end == text.npos ? text.size() : end + 1);
        }
        if (mShader.Name().empty())
            Fail("a shader needs a name");
        for (auto& [level, passes] : mShader.mLevels)
            for (ShaderPass& pass : passes)
                if (pass.vertex.empty() || pass.fragment.empty())
                    Fail("a pass needs a [vertex] and a [fragment] part");
    }

private:
    [[noreturn]] void Fail(const std::string& what) const
    {
        throw Shader::Mistake("line " + std::to_string(mLine) + (mFile.empty() ? "" : " of " + mFile) + ": " + what);
    }

    // The order of the tests matters. Marks and sections are recognised even within GLSL, so a
    // code line must not begin with '[' in its first column. Other lines with '#', such as
    // "#define", reach Code unchanged, while among settings Split drops them as comments.
    void Line(std::string_view line)
    {
        ++mLine;
        // The '#' is cut off first, because Split would take it for the start of a comment and
        // return nothing.
        if (line.starts_with("#line "))
            Origin(Split(line.substr(1)));
        else if (line.starts_with("#include"))
            Fail("the text was not expanded");
        else if (line.starts_with('['))
            Section(line.substr(1, line.find(']') - 1));
        else if (mCode)
            Code(line);
        else if (const Words words = Split(line); !words.empty() && !words[0].starts_with("//"))
            Setting(words);
    }

    void Origin(const Words& words)
    {
        mLine = Whole(words.size() > 1 ? words[1] : "") - 1;
        mFile = words.size() > 2 ? words[2] : "";
        mNumbered = -1;
    }

    void Section(std::string_view title)
    {
        const Words words = Split(title);
        const std::string_view kind = words.empty() ? "" : words[0];
        mCode = kind == "shared" || kind == "vertex" || kind == "fragment";
        if (kind == "level" && words.size() == 2)
        {
            mLevel = Whole(words[1]);
            // Settings after a [level] belong to the shader again until the next [pass].
            mPass = nullptr;
        }
        else if (kind == "pass" && words.size() == 2)
        {
            // Adding a pass may move the others of this level in memory. That does no harm, as
            // mPass leaves the old one at the same moment.
            mPass = &mShader.mLevels[mLevel].emplace_back();
            mPass->lightMode = words[1];
        }
        else if (!mCode)
            Fail("unknown part [" + std::string(title) + "]");
        else if (!mPass)
            Fail("[" + std::string(kind) + "] stands outside a pass");
        // [shared] passes both tests, so its lines go to both stages.
        mToVertex = kind != "fragment";
        mToFragment = kind != "vertex";
    }

    void Code(std::string_view line)
    {
        const std::string numbered = mNumbered == mLine - 1 ? "" : "#line " + std::to_string(mLine) + "\n";
        mNumbered = mLine;
        if (mToVertex)
            mPass->vertex.append(numbered).append(line).append("\n");
        if (mToFragment)
            mPass->fragment.append(numbered).append(line).append("\n");
    }

    // Which names are valid depends on the place: once a pass is open, "queue" or "keywords" is an
    // unknown pass setting.
    void Setting(const Words& words)
    {
        if (words.size() < 2)
            Fail("'" + std::string(words[0]) + "' needs a value");
        if (mPass)
            PassSetting(words);
        else if (words[0] == "name")
            mShader.Name(std::string(words[1].data(), words.back().data() + words.back().size()));
        else if (words[0] == "queue")
            mShader.mQueue = Whole(words[1]);
        else if (words[0] == "keywords")
            mShader.mKeywords.insert(mShader.mKeywords.end(), words.begin() + 1, words.end());
        else
            Property(words);
    }

    void Property(const Words& words)
    {
        if (words[0] == "texture")
            return TextureProperty(words);
        // Numbers that are left out stay 0: "color _Color 1 0.5" gives 1, 0.5, 0, 0. Words after
        // the fourth number are ignored.
        float numbers[4]{};
        for (std::size_t i = 2; i < std::min<std::size_t>(words.size(), 6); ++i)
            if (const auto number = ::engine::Read<float>(words[i]))
                numbers[i - 2] = *number;
            else
                Fail("'" + std::string(words[i]) + "' is no number");

        const PropertyId id = words[1];
        const auto [x, y, z, w] = numbers;
        if (words[0] == "float")
            mShader.mProperties.push_back({id, PropertyKind::Float, x});
        else if (words[0] == "color")
            mShader.mProperties.push_back({id, PropertyKind::Color, Color{x, y, z, w}});
        else if (words[0] == "vector")
            mShader.mProperties.push_back({id, PropertyKind::Vector, vec4(x, y, z, w)});
        else
            Fail("unknown setting '" + std::string(words[0]) + "'");
    }

    void TextureProperty(const Words& words)
    {
        const PropertyId id = words[1];
        mShader.mProperties.push_back(
            {id, PropertyKind::Texture, Ref<Texture>(), Third<DefaultTexture>(words, DEFAULT_TEXTURES)});
        // Each texture brings a second property for its tiling, which needs no line in the file.
        mShader.mProperties.push_back({id.Tiling(), PropertyKind::Vector, vec4(1, 1, 0, 0)});
    }

    /// The member that the third word of a line names; without such a word the first one.
    template <class E>
    E Third(const Words& words, std::span<const std::string_view> names) const
    {
        // The place in the list becomes the value of the enumeration: "greater" is at index 3,
        // which is DepthTest::Greater. Names and members must therefore keep the same order.
        const auto found = words.size() > 2 ? std::ranges::find(names, words[2]) : names.begin();
        if (found == names.end())
            Fail("unknown value '" + std::string(words[2]) + "'");
        return static_cast<E>(found - names.begin());
    }

    void PassSetting(const Words& words)
    {
        const std::string_view value = words[1];
        // Two factors leave alphaBlend unset, four set it too. Any other count falls through to
        // the failure at the end.
        if (words[0] == "blend" && (words.size() == 3 || words.size() == 5))
        {
            mPass->source = Blend(value);
            mPass->destination = Blend(words[2]);
            if (words.size() == 5)
                mPass->alphaBlend = {Blend(words[3]), Blend(words[4])};
        }
        else if (words[0] == "depth" && (value == "write" || value == "read" || value == "off"))
        {
            mPass->testsDepth = value != "off";
            mPass->writesDepth = value == "write";
            // "depth read greater" tests without writing and draws where something nearer is
            // already there. Its light mode is kept as the pass behind; if several passes do this,
            // the last one in the text counts.
            mPass->depthTest = Third<DepthTest>(words, DEPTH_TESTS);
            if (mPass->depthTest == DepthTest::Greater)
                mShader.mPassBehind = mPass->lightMode;
        }
        else if (words[0] == "colors" && (value == "write" || value == "off"))
            mPass->writesColor = value == "write";
        else if (words[0] == "cull" && (value == "back" || value == "front" || value == "none"))
            mPass->cull = value == "none" ? Cull::None : value == "front" ? Cull::Front : Cull::Back;
        else
            Fail("unknown pass setting '" + std::string(words[0]) + " " + std::string(value) + "'");
    }

    BlendFactor Blend(std::string_view word) const
    {
        for (const auto& [name, factor] : FACTORS)
            if (name == word)
                return {factor, {}};
        if (!word.starts_with('_'))
            Fail("unknown blend factor '" + std::string(word) + "'");
        // A word with '_' names a property; ONE fills the fixed factor beside it.
        return {BlendFactor::ONE, word};
    }

    // An empty word, one that does not start with a number and one too large for an int all fail.
    int Whole(std::string_view word) const
    {
        int number = 0;
        if (std::from_chars(word.data(), word.data() + word.size(), number).ec != std::errc())
            Fail("'" + std::string(word) + "' is no whole number");
        return number;
    }

    Shader& mShader;
    ShaderPass* mPass = nullptr;
    // Passes before any [level] get the highest key, so they serve every maximum level that no
    // [level] covers.
    int mLevel = INT32_MAX;
    std::string mFile; // the included file that is being read; empty for the shader's own
    int mLine = 0, mNumbered = -1;
    bool mCode = false, mToVertex = false, mToFragment = false;
};

Ref<Shader> Shader::Parse(std::string_view text)
{
    const Ref<Shader> shader = Make<Shader>();
    ShaderReader(*shader).Read(text);
    return shader;
}

std::string Shader::Expand(std::string_view text, const std::function<std::string(const std::string&)>& read)
{
    std::string whole;
    AppendExpanded(whole, text, "", read, 0);
    return whole;
}

// Loaded shaders come first, so one of them hides a built-in shader of the same name. Destroyed
// shaders are skipped because they stay in the list until their destructor runs.
Shader* Shader::Find(std::string_view name)
{
    const auto named = [&](const Shader* shader) { return !shader->IsDestroyed() && shader->Name() == name; };
    const auto found = std::find_if(Living().begin(), Living().end(), named);
    return found != Living().end() ? *found : BuiltInShader(name);
}

Shader::Shader()
{
    Living().push_back(this);
}

Shader::~Shader()
{
    std::erase(Living(), this);
}

const ShaderProperty* Shader::Property(PropertyId id) const
{
    for (const ShaderProperty& property : mProperties)
        if (property.id == id)
            return &property;
    return nullptr;
}

const std::vector<ShaderPass>& Shader::Passes() const
{
    static const std::vector<ShaderPass> none;
    // This takes the lowest level that is not below the maximum. With passes for 200 and for
    // INT32_MAX, a maximum of 150 or 200 takes the first and 300 the second. If all levels are
    // below it, the list is empty.
    const auto level = mLevels.lower_bound(RenderState::maximumLevel);
    return level != mLevels.end() ? level->second : none;
}

bool Shader::IsSupported() const
{
    return !Device::answers.unsupportedShaders.contains(Name());
}

void Shader::Dead()
{
    mOnDevice.Set(nullptr);
    Asset::Dead();
}

void ShaderVariants::Variant::Describe(Fields& f)
{
    f("shader", shader);
    f("keywords", keywords);
    f("skinned", isSkinned);
}

void ShaderVariants::Describe(Fields& f)
{
    f("variants", variants);
}

void ShaderVariants::WarmUp()
{
    if (Device* device = Device::Current())
        for (const Variant& variant : variants)
            if (variant.shader)
            {
                // Each variant starts with a fresh set, so that no keyword carries over from the
                // one before.
                Keywords keywords;
                for (const std::string& keyword : variant.keywords)
                    keywords.Switch(keyword, true);
                device->Compile(*variant.shader, keywords, variant.isSkinned);
            }
}

} // namespace engine
