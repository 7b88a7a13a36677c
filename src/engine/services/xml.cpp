/*
 * Wraps pugixml behind elements and documents. An XmlElement holds a raw node pointer, which its
 * methods wrap in a pugi::xml_node again; a null one is fine, since pugixml answers calls on an
 * empty node with empty results. XmlDocument owns the tree, and its parsing constructor accepts
 * just one root element with no text beside it.
 */
#include "engine/services/xml.h"

#include <pugixml.hpp>

namespace engine
{

namespace
{

// Gives the node itself if it is an element, else the nearest element after it, so text between
// elements is skipped. The end of the siblings gives an empty node.
pugi::xml_node NextElement(pugi::xml_node node)
{
    while (node && node.type() != pugi::node_element)
        node = node.next_sibling();
    return node;
}

struct TextCollector : pugi::xml_tree_walker
{
    bool for_each(pugi::xml_node& node) override
    {
        if (node.type() == pugi::node_pcdata || node.type() == pugi::node_cdata)
            text += node.value();
        // Returning false would end the walk before the rest of the text is collected.
        return true;
    }
    std::string text;
};

struct TextWriter : pugi::xml_writer
{
    void write(const void* data, std::size_t size) override { text.append(static_cast<const char*>(data), size); }
    std::string text;
};

} // namespace

std::string_view XmlElement::Name() const
{
    return pugi::xml_node(mNode).name();
}

std::optional<std::string> XmlElement::Attribute(const char* name) const
{
    const pugi::xml_attribute attribute = pugi::xml_node(mNode).attribute(name);
    // value() is an empty string for a missing attribute too, so the attribute itself is tested.
    return attribute ? std::optional<std::string>(attribute.value()) : std::nullopt;
}

std::string XmlElement::InnerText() const
{
    TextCollector collector;
    pugi::xml_node(mNode).traverse(collector);
    return collector.text;
}

XmlElement XmlElement::Child(const char* name) const
{
    const pugi::xml_node node(mNode);
    return XmlElement((name ? node.child(name) : NextElement(node.first_child())).internal_object());
}

XmlElement XmlElement::Next() const
{
    return XmlElement(NextElement(pugi::xml_node(mNode).next_sibling()).internal_object());
}

XmlElement XmlElement::Find(std::string_view name) const
{
    // The search goes depth first: a match inside the first child comes before a match that is the
    // second child.
    const auto found = pugi::xml_node(mNode).find_node([&](pugi::xml_node node) { return node.name() == name; });
    return XmlElement(found.internal_object());
}

void XmlElement::Attribute(const char* name, const std::string& value)
{
    pugi::xml_node node(mNode);
    pugi::xml_attribute attribute = node.attribute(name);
    (attribute ? attribute : node.append_attribute(name)).set_value(value.c_str());
}

XmlElement XmlElement::Add(const char* name, const std::string& text)
{
    pugi::xml_node child = pugi::xml_node(mNode).append_child(name);
    if (!text.empty())
        child.text().set(text.c_str());
    return XmlElement(child.internal_object());
}

// These are defined here because unique_ptr needs the whole pugi::xml_document to delete it, and
// the header only declares that type.
XmlDocument::XmlDocument() : mDocument(std::make_unique<pugi::xml_document>()) {}
XmlDocument::XmlDocument(XmlDocument&&) noexcept = default;
XmlDocument::~XmlDocument() = default;

XmlDocument::XmlDocument(std::string_view text) : XmlDocument()
{
    // Parsed as a fragment: otherwise text outside the root would pass unseen.
    const pugi::xml_parse_result result =
        mDocument->load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_fragment);
    if (!result)
        throw XmlError(std::string(result.description()) + " at byte " + std::to_string(result.offset));
    // The default flags have already dropped comments, declarations, document types and text that
    // is only white space, so line breaks around the root do no harm.
    int roots = 0;
    for (const pugi::xml_node node : mDocument->children())
        if (node.type() == pugi::node_element)
            ++roots;
        else
            throw XmlError("there is text outside the root element");
    if (roots != 1)
        throw XmlError(roots ? "there are several root elements" : "there is no root element");
}

XmlDocument XmlDocument::WithRoot(const char* name)
{
    XmlDocument document;
    document.mDocument->append_child(name);
    return document;
}

XmlElement XmlDocument::Root() const
{
    return XmlElement(mDocument->document_element().internal_object());
}

std::string XmlDocument::Text() const
{
    TextWriter writer;
    // pugixml puts an XML declaration in front, as the tree holds none of its own.
    mDocument->save(writer, "  ");
    return writer.text;
}

} // namespace engine
