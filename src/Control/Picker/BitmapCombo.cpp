/*
 * Keeps m_items in step with a combo box whose entries have no text, so an index means the same in
 * both. Selection goes through that index, from bitmap id to entry and back. The pictures come
 * from a library that is loaded for the first valid entry drawn and is freed with the object.
 */
#include "Control/Picker/BitmapCombo.h"

#include "JAx/Util.h"
#include "MFC/ExtensionModule.h"
#include "Windows/System/Library.h"

QVxBitmapCombo::~QVxBitmapCombo()
{
    if (m_module)
        FreeLibrary(m_module);
}

HMODULE QVxBitmapCombo::GetResourceModule()
{
    if (!m_module)
        m_module = AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(m_moduleFile));
    return m_module;
}

const QVxBitmapComboItem* QVxBitmapCombo::GetItem(int index) const
{
    return index >= 0 && index < std::ssize(m_items) ? &m_items[index] : nullptr;
}

int QVxBitmapCombo::FillStyleList(const std::vector<QVxBitmapComboItem>& items, int selected)
{
    ResetContent();
    m_items = items;
    // One empty string per item gives the box as many entries as m_items has.
    for (size_t i = 0; i < items.size(); ++i)
        AddString(L"");
    return SetCurSel(selected);
}

uint32_t QVxBitmapCombo::GetCurSelBitmapId() const
{
    // Without a selection the index is -1, which GetItem turns into null.
    const QVxBitmapComboItem* item = GetItem(GetCurSel());
    return item ? item->bitmapId : 0;
}

int QVxBitmapCombo::SetCurSelBitmapId(uint32_t bitmapId)
{
    const auto found = std::ranges::find(m_items, bitmapId, &QVxBitmapComboItem::bitmapId);
    return SetCurSel(found == m_items.end() ? 0 : static_cast<int>(found - m_items.begin()));
}

bool QVxBitmapCombo::SetSelected(int index)
{
    SetCurSel(index);
    return true;
}

CString QVxBitmapCombo::GetUniqueIdOfSelected(int index) const
{
    const QVxBitmapComboItem* item = GetItem(index);
    return item ? std::to_wstring(item->uniqueId) : std::wstring();
}

bool QVxBitmapCombo::_GetItemImage(int index, uintptr_t, CBitmap& image, CSize& size)
{
    size = CSize(m_imageWidth, m_itemHeight);
    const QVxBitmapComboItem* item = GetItem(index);
    // An index outside never loads the library.
    if (const HMODULE module = item ? GetResourceModule() : nullptr)
        image.Attach(LoadImageW(module, LOWORD(item->bitmapId), IMAGE_BITMAP, size.cx, size.cy, LR_LOADMAP3DCOLORS));
    return true;
}
