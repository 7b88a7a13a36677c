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

/// An element of a document, valid as long as the document. One that isn't there tests false and has no attributes,
/// text or children.
class XmlElement
{
public:
    explicit XmlElement(pugi::xml_node_struct* node = nullptr) : mNode(node) {}
    explicit operator bool() const { return mNode; }

    std::string_view Name() const;
    /// The attribute's value. A missing attribute gives nothing, which is not the same as an empty one.
    std::optional<std::string> Attribute(const char* name) const;
    /// All text inside the element, at any depth.
    std::string InnerText() const;

    /// The first child, or the first one of that name.
    XmlElement Child(const char* name = nullptr) const;
    /// The next element below the same parent.
    XmlElement Next() const;
    /// The first element of that name at any depth below.
    XmlElement Find(std::string_view name) const;

    void Attribute(const char* name, const std::string& value);
    XmlElement Add(const char* name, const std::string& text = "");

private:
    pugi::xml_node_struct* mNode;
};

/// An XML document. Comments and document types are passed over. Nothing outside the text is read, and no entity that
/// it defines is expanded.
class XmlDocument
{
public:
    explicit XmlDocument(std::string_view text); // throws XmlError
    /// Makes a document with nothing but its root.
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
