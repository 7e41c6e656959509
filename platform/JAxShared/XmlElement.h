// An element of an XML document: a name, attributes, a text and elements inside it.
#pragma once

#include <list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class KUxXmlElement
{
public:
    explicit KUxXmlElement(std::wstring name = {}) : m_name(std::move(name)) {}

    const std::wstring& GetName() const { return m_name; }
    static std::wstring MakeName(std::wstring_view text); // with "_" for what no name of an element can have

    std::wstring& operator[](std::wstring_view attribute); // made when there is none
    bool attribute_exists(std::wstring_view attribute) const { return FindAttribute(attribute) != nullptr; }
    std::wstring attribute_value(std::wstring_view attribute) const; // empty when there is none
    const std::vector<std::pair<std::wstring, std::wstring>>& GetAttributes() const { return m_attributes; }

    const std::wstring& GetText() const { return m_text; }
    void SetText(std::wstring text) { m_text = std::move(text); }

    KUxXmlElement& push_back(KUxXmlElement child); // answers the child in its new place
    const std::list<KUxXmlElement>& GetChildren() const { return m_children; }
    const KUxXmlElement* find(std::wstring_view child) const; // the first of that name; null when there is none

    // As a document. Reading leaves the element alone when the text isn't one, or the file can't be read.
    std::wstring xml() const;
    bool xml(std::wstring_view document);
    bool save(const std::wstring& path) const;
    bool load(const std::wstring& path);

private:
    const std::wstring* FindAttribute(std::wstring_view attribute) const;

    std::wstring m_name;
    std::wstring m_text;
    std::vector<std::pair<std::wstring, std::wstring>> m_attributes; // in the order in which they came
    std::list<KUxXmlElement> m_children;
};
