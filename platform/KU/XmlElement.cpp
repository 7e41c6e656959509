/*
 * Finds attributes by a linear search, which keeps their order, and takes over children by moving
 * them.
 */
#include "KU/XmlElement.h"

#include <algorithm>

std::wstring& KUxXmlElement::operator[](std::wstring_view attribute)
{
    const auto found = std::find_if(m_attributes.begin(), m_attributes.end(),
                                    [&](const auto& existing) { return existing.first == attribute; });
    return found != m_attributes.end() ? found->second : m_attributes.emplace_back(attribute, L"").second;
}

// A list doesn't move its elements, so the answered reference outlives later siblings.
KUxXmlElement& KUxXmlElement::push_back(KUxXmlElement child)
{
    return m_children.emplace_back(std::move(child));
}
