/*
 * Looks up the names of a filter and its subtypes by message number; 0 or an empty message means
 * no name.
 */
#include "Scene/Part/NamedFilterItem.h"

#include "JAx/Message.h"
#include "MFC/String.h"

namespace {
bool Load(uint32_t message, CString& text)
{
    if (message)
        text = JAxUtil::LoadJAxMessage(message);
    return message && !text.empty();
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
    // Unfilled slots are 0, so two texts give 2; ten give 10.
    return std::find(m_texts->subtypes.begin(), m_texts->subtypes.end(), 0u) - m_texts->subtypes.begin();
}
