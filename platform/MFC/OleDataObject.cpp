/*
 * Copies data blocks between global memory and byte vectors kept by format. A COleDataObject reads
 * from an attached source if it has one, otherwise from the clipboard if it is attached to that,
 * and a successful request yields a fresh block.
 */
#include "MFC/OleDataObject.h"

#include <algorithm>

void COleDataSource::CacheGlobalData(UINT format, HGLOBAL block)
{
    const auto* first = static_cast<const std::byte*>(GlobalLock(block));
    (*m_data)[format].assign(first, first + GlobalSize(block));
    GlobalUnlock(block);
    GlobalFree(block);
}

bool COleDataObject::IsDataAvailable(UINT format) const
{
    // A source hides the clipboard: if it lacks the format, the clipboard isn't asked.
    return m_source ? m_source->contains(format) : m_isAttached && IsClipboardFormatAvailable(format);
}

static HGLOBAL Copy(const std::vector<std::byte>& data)
{
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, data.size());
    if (block) {
        std::ranges::copy(data, static_cast<std::byte*>(GlobalLock(block)));
        GlobalUnlock(block);
    }
    return block;
}

HGLOBAL COleDataObject::GetGlobalData(UINT format) const
{
    // This test also makes sure that at() below finds the format and doesn't throw.
    if (!IsDataAvailable(format))
        return nullptr;
    if (m_source)
        return Copy(m_source->at(format));
    if (!OpenClipboard(nullptr))
        return nullptr;
    const auto data = GetClipboardData(format);
    // Closed before data is tested, so the clipboard isn't left open when there is none.
    CloseClipboard();
    return data ? Copy(*data) : nullptr;
}
