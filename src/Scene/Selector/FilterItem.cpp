/*
 * Answers what a filter item and its subtypes are called, from the table that the derived class
 * hands over.
 */
#include "Scene/Selector/FilterItem.h"

#include "JAx/Message.h"
#include "MFC/String.h"

namespace {
bool IsGiven(const QVxNamedFilterItem::Text& text)
{
    return text.message || text.fixed;
}

bool Load(const QVxNamedFilterItem::Text& text, CString& result)
{
    // A fixed text wins over a message; if neither is given, the result stays untouched.
    if (IsGiven(text))
        result = text.fixed ? text.fixed : JAxUtil::LoadJAxMessage(text.message);
    return IsGiven(text) && !result.empty();
}
} // namespace

bool QVxNamedFilterItem::GetString(int index, CString& text)
{
    return index >= 0 && size_t(index) < GetCount() && Load(m_texts->subtypes[index], text);
}

bool QVxNamedFilterItem::GetString(CString& text)
{
    return Load(m_texts->name, text);
}

size_t QVxNamedFilterItem::GetCount()
{
    // Stops at the first text that isn't given, so a gap would hide those after it.
    return std::ranges::find_if_not(m_texts->subtypes, IsGiven) - m_texts->subtypes.begin();
}
