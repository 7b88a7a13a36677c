/*
 * Turns the items of a Gui pass into one mesh of colored quads and draws it with the font's glyph
 * texture. Each item adds its button face, if it has one, and then its glyphs, all cut to the
 * item's rectangle while the mesh is built. Faces and glyphs can share a draw call because a face
 * takes its texture from a solid spot of the same font. Font, mesh and material are kept from call
 * to call.
 */
#include "engine/input/guidrawing.h"

#include "engine/assets/resources.h"
#include "engine/input/screen.h"
#include "engine/rendering/assets/builtinshaders.h"
#include "engine/rendering/assets/mesh.h"
#include "engine/rendering/device.h"
#include "engine/widgets/area.h"
#include "engine/widgets/text/font.h"
#include "engine/widgets/text/wiveltext.h"

namespace engine
{

namespace
{

constexpr int LARGEST_GUI_FONT = 256;
constexpr float BUTTON_SHADE = 0.2f, BUTTON_ALPHA = 0.8f;

/// Adds the part of an upright quad that lies inside an area. Both are given by two opposite corners.
void AddCutQuad(MeshLists& lists, const vec4& cut, const vec4& quad, const vec4& uv, const Color& color)
{
    // Clamping both corners cuts the quad, and one that lies wholly outside ends up with no width
    // or no height and is skipped below.
    const vec2 from = glm::clamp(LowOf(quad), LowOf(cut), HighOf(cut));
    const vec2 to = glm::clamp(HighOf(quad), LowOf(cut), HighOf(cut));
    if (from.x == to.x || from.y == to.y)
        return;
    const auto first = static_cast<std::uint32_t>(lists.vertices.size());
    for (const vec3& corner : CornersOf(vec4(from, to)))
    {
        // The texture is cut in proportion: a quad from 90 to 110, cut at 100, ends at a share of
        // 0.5 and so at the middle of its coordinates. The size can't be zero here, since such a
        // quad has already been skipped.
        const vec2 share = (vec2(corner) - LowOf(quad)) / (HighOf(quad) - LowOf(quad));
        lists.vertices.push_back(corner);
        lists.coordinates[0].push_back(glm::mix(LowOf(uv), HighOf(uv), share));
        lists.colors.push_back(color);
    }
    lists.indices.insert(lists.indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
}

void AddGuiQuads(MeshLists& lists, const Gui::Item& item, Font& font)
{
    // Turns the rectangle over to count from the bottom: on a screen 1080 high, y 20 and height 30
    // become 1030 to 1060.
    const float top = Screen::Size().y - item.rect.y;
    const vec4 area = glm::round(vec4(item.rect.x, top - item.rect.height, item.rect.Right(), top));
    // Written as a negation so that NaN, for which each comparison is false, is turned away too.
    if (!(area.z > area.x && area.w > area.y))
        return;
    // The face goes in before the glyphs, so that the text lies over it. A white tint gives a gray
    // of 0.2 with an alpha of 0.8.
    if (const Color& face = item.faceColor; item.isButton)
        AddCutQuad(lists, area, area, vec4(font.SolidSpot(), font.SolidSpot()),
                   {face.r * BUTTON_SHADE, face.g * BUTTON_SHADE, face.b * BUTTON_SHADE, face.a * BUTTON_ALPHA});

    static TextLayout layout;
    static UIGeometry glyphs;
    glyphs.Clear();
    const int size = std::min(item.fontSize, LARGEST_GUI_FONT);
    WivelText::WrapText(item.text, {.face = &font, .size = size, .spacingY = size / 5, .hasSymbols = false}, {},
                        layout);
    TextPaint paint;
    paint.style = item.isBold ? FontStyle::Bold : FontStyle::Normal;
    WivelText::Print(item.text, layout, {area, item.isButton ? vec2(0.5f) : vec2(0, 1)}, paint, glyphs);
    for (std::size_t i = 0; i + 3 < glyphs.verts.size(); i += 4) // by the bottom left and the top right vertex
        AddCutQuad(lists, area, vec4(vec2(glyphs.verts[i + 1]), vec2(glyphs.verts[i + 3])),
                   vec4(glyphs.uvs[i + 1], glyphs.uvs[i + 3]), item.textColor);
}

} // namespace

void DrawGui(std::span<const Gui::Item> items, const std::string& fontPath)
{
    static Ref<Font> font;
    // Until a font has loaded, each call tries again; after that the path is no longer looked at.
    if (!Device::Current() || (!font && !(font = Resources::Load<Font>(fontPath))))
        return;
    static const Ref<Mesh> mesh = Make<Mesh>();
    static const Ref<Material> material = Make<Material>(BuiltInShader("Gui"));
    const auto fill = [&](MeshLists& lists)
    {
        for (const Gui::Item& item : items)
            AddGuiQuads(lists, item, *font);
    };
    // Filling the mesh may bring new glyphs into the font, so the texture coordinates it wrote are
    // good only if the generation is still the same afterwards.
    const std::uint32_t generation = font->Generation();
    mesh->Rewrite(fill);
    if (font->Generation() != generation) // new glyphs have moved the earlier ones
        mesh->Rewrite(fill);
    if (mesh->Indices().empty())
        return;
    material->MainTexture(font->GlyphTexture());

    // The draw call keeps only a pointer to this matrix.
    static const mat4 placement(1);
    View view;
    view.pixels = {0, 0, Screen::Size().x, Screen::Size().y};
    DrawCall call;
    call.mesh = mesh;
    call.material = material;
    call.shader = material->Shader();
    call.placement = &placement;
    CommandList& list = CommandList::Take("Gui");
    list.Target({});
    list.SetView(view);
    list.Draw({&call, 1});
    Device::Current()->Run(list);
    CommandList::GiveBack(list);
}

} // namespace engine
