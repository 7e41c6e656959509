// An element of an XML document: a name, attributes and elements inside it.
#pragma once

#include <list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

class KUxXmlElement
{
public:
    explicit KUxXmlElement(std::wstring name) : m_name(std::move(name)) {}

    const std::wstring& GetName() const { return m_name; }

    std::wstring& operator[](std::wstring_view attribute); // made when there is none
    const std::vector<std::pair<std::wstring, std::wstring>>& GetAttributes() const { return m_attributes; }

    KUxXmlElement& push_back(KUxXmlElement child); // answers the child in its new place
    const std::list<KUxXmlElement>& GetChildren() const { return m_children; }

private:
    std::wstring m_name;
    std::vector<std::pair<std::wstring, std::wstring>> m_attributes; // in the order in which they came
    std::list<KUxXmlElement> m_children;
};
