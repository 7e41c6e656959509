#include "MFC/OleDataObject.h"

#include <algorithm>

HGLOBAL COleDataObject::GetGlobalData(UINT format) const
{
    if (!IsDataAvailable(format) || !OpenClipboard(nullptr))
        return nullptr;
    const auto data = GetClipboardData(format);
    CloseClipboard();
    if (!data)
        return nullptr;
    const HGLOBAL block = GlobalAlloc(GMEM_MOVEABLE | GMEM_ZEROINIT, data->size());
    if (block) {
        std::ranges::copy(*data, static_cast<std::byte*>(GlobalLock(block)));
        GlobalUnlock(block);
    }
    return block;
}
