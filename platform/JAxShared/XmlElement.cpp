/*
 * Keeps a tree of elements in memory and turns it into XML and back through a pugixml document.
 * Writing copies the tree into the document with Write and then prints it. Reading parses first,
 * and Take checks the result before Read builds a new tree, so a failure leaves the old one as it
 * was. Names and values are wide strings here and UTF-8 in the document.
 */
#include "JAxShared/XmlElement.h"

#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>

// Goes letter by letter and puts "_" for each that no range holds, blanks and colons among them.
// "2nd part" becomes "_2nd_part", and an empty text becomes "_".
std::wstring KUxXmlElement::MakeName(std::wstring_view text)
{
    const auto isAny = [](wchar_t letter, const auto& ranges) {
        return std::ranges::any_of(ranges, [&](const auto& range) {
            return uint32_t(letter) >= range.first && uint32_t(letter) <= range.second;
        });
    };
    static constexpr std::pair<uint32_t, uint32_t> kFirst[] = {
        {'A', 'Z'},       {'a', 'z'},       {'_', '_'},       {0xC0, 0xD6},     {0xD8, 0xF6},
        {0xF8, 0x2FF},    {0x370, 0x37D},   {0x37F, 0x1FFF},  {0x200C, 0x200D}, {0x2070, 0x218F},
        {0x2C00, 0x2FEF}, {0x3001, 0xD7FF}, {0xF900, 0xFDCF}, {0xFDF0, 0xFFFD}, {0x10000, 0xEFFFF}};
    // These may stand in a name but not begin it.
    static constexpr std::pair<uint32_t, uint32_t> kFurther[] = {
        {'0', '9'}, {'-', '.'}, {0xB7, 0xB7}, {0x300, 0x36F}, {0x203F, 0x2040}};

    std::wstring name;
    for (const wchar_t letter : text) {
        const bool isFurther = isAny(letter, kFurther);
        // Puts "_" in front and keeps the letter, so that "2" and "_" stay different from a
        // replaced one.
        if (isFurther && name.empty())
            name = L"_";
        name += isFurther || isAny(letter, kFirst) ? letter : L'_';
    }
    return name.empty() ? L"_" : name;
}

// Searches from the front, since the attributes keep their order and have no index. The reference
// points into a vector: adding another attribute can make it invalid.
std::wstring& KUxXmlElement::operator[](std::wstring_view attribute)
{
    const auto found = std::find_if(m_attributes.begin(), m_attributes.end(),
                                    [&](const auto& existing) { return existing.first == attribute; });
    return found != m_attributes.end() ? found->second : m_attributes.emplace_back(attribute, L"").second;
}

const std::wstring* KUxXmlElement::FindAttribute(std::wstring_view attribute) const
{
    const auto found = std::ranges::find(m_attributes, attribute, &std::pair<std::wstring, std::wstring>::first);
    return found != m_attributes.end() ? &found->second : nullptr;
}

std::wstring KUxXmlElement::attribute_value(std::wstring_view attribute) const
{
    const std::wstring* value = FindAttribute(attribute);
    return value ? *value : std::wstring();
}

KUxXmlElement& KUxXmlElement::push_back(KUxXmlElement child)
{
    // The children are in a list, so this reference stays valid when more are added after it.
    return m_children.emplace_back(std::move(child));
}

const KUxXmlElement* KUxXmlElement::find(std::wstring_view child) const
{
    const auto found = std::ranges::find(m_children, child, &KUxXmlElement::GetName);
    return found != m_children.end() ? &*found : nullptr;
}

// --- As a document -------------------------------------------------------------------------------------------------

namespace {
// Adds the element below parent and then its children by calling itself, so the depth of the tree
// is the depth of the calls.
void Write(const KUxXmlElement& element, pugi::xml_node parent)
{
    pugi::xml_node node = parent.append_child(ToUtf8(element.GetName()).c_str());
    for (const auto& [name, value] : element.GetAttributes())
        node.append_attribute(ToUtf8(name).c_str()) = ToUtf8(value).c_str();
    // The text goes before the children; an empty one makes no node.
    if (!element.GetText().empty())
        node.text() = ToUtf8(element.GetText()).c_str();
    for (const KUxXmlElement& child : element.GetChildren())
        Write(child, node);
}

// No file that somebody means nests as deeply, and each level takes room on the stack of all who read the elements.
constexpr int kMostLevels = 1000;

// Must run before Read, which calls itself for each level. The walk of pugixml doesn't, so it can
// look at a tree of any depth.
bool IsTooDeep(pugi::xml_document& document)
{
    struct : pugi::xml_tree_walker
    {
        // False stops the walk, and traverse then answers false. The root element has depth 0, so
        // nodes at depth 999 pass and one at 1000 is too deep.
        bool for_each(pugi::xml_node&) override { return depth() < kMostLevels; }
    } walker;
    return !document.traverse(walker);
}

KUxXmlElement Read(pugi::xml_node node)
{
    KUxXmlElement element(FromUtf8(node.name()));
    // If a name comes twice, the later value replaces the earlier one.
    for (const pugi::xml_attribute attribute : node.attributes())
        element[FromUtf8(attribute.name())] = FromUtf8(attribute.value());
    // This is the first piece of text directly in the node; further pieces between child elements
    // aren't kept.
    element.SetText(FromUtf8(node.text().get()));
    // Comments and text are nodes as well, so only elements become children.
    for (const pugi::xml_node child : node.children())
        if (child.type() == pugi::node_element)
            element.push_back(Read(child));
    return element;
}

bool Take(KUxXmlElement& element, const pugi::xml_parse_result& result, pugi::xml_document& document)
{
    // Checks in this order: the parse must have succeeded, there must be a root element, and its
    // depth must be bearable.
    if (!result || !document.document_element() || IsTooDeep(document))
        return false;
    element = Read(document.document_element());
    return true;
}
} // namespace

std::wstring KUxXmlElement::xml() const
{
    pugi::xml_document document;
    Write(*this, document);
    std::ostringstream text;
    // The text comes without an XML declaration, while save writes one into the file.
    document.save(text, "  ", pugi::format_indent | pugi::format_no_declaration, pugi::encoding_utf8);
    return FromUtf8(text.str());
}

bool KUxXmlElement::xml(std::wstring_view text)
{
    const std::string bytes = ToUtf8(text);
    pugi::xml_document document;
    // The encoding is given because the bytes were just made as UTF-8; load leaves it to pugixml
    // to detect that of a file.
    return Take(*this, document.load_buffer(bytes.data(), bytes.size(), pugi::parse_default, pugi::encoding_utf8),
                document);
}

bool KUxXmlElement::save(const std::wstring& path) const
{
    pugi::xml_document document;
    Write(*this, document);
    return !WriteWholeFile(
        ToPath(path), [&](std::ostream& file) { document.save(file, "  ", pugi::format_indent, pugi::encoding_utf8); });
}

bool KUxXmlElement::load(const std::wstring& path)
{
    pugi::xml_document document;
    return Take(*this, document.load_file(ToPath(path).c_str()), document);
}
