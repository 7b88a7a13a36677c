#pragma once

#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace pugi
{
class xml_document;
struct xml_node_struct;
} // namespace pugi

namespace engine
{

struct XmlError : std::runtime_error
{
    using std::runtime_error::runtime_error;
};

/// A place in a document, as long as that is there. An element that isn't there has no attributes, text or children.
class XmlElement
{
public:
    explicit XmlElement(pugi::xml_node_struct* node = nullptr) : mNode(node) {}
    explicit operator bool() const { return mNode; }

    std::string_view Name() const;
    /// None when it is missing, which is not the same as empty.
    std::optional<std::string> Attribute(const char* name) const;
    /// All text at any depth.
    std::string InnerText() const;

    /// The first one, or the first of a name.
    XmlElement Child(const char* name = nullptr) const;
    /// The one behind it below the same parent.
    XmlElement Next() const;
    /// The first of a name at any depth.
    XmlElement Find(std::string_view name) const;

    void Attribute(const char* name, const std::string& value);
    XmlElement Add(const char* name, const std::string& text = "");

private:
    pugi::xml_node_struct* mNode;
};

/// Comments and document types are passed over; nothing outside the text is read, and no entity of its own making is
/// expanded.
class XmlDocument
{
public:
    explicit XmlDocument(std::string_view text); // throws XmlError
    /// A new one with nothing but its root.
    static XmlDocument WithRoot(const char* name);
    XmlDocument(XmlDocument&&) noexcept;
    ~XmlDocument();

    XmlElement Root() const;
    std::string Text() const;

private:
    XmlDocument();

    std::unique_ptr<pugi::xml_document> mDocument;
};

} // namespace engine
