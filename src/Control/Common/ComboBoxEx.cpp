/*
 * Adds and changes items by filling a COMBOBOXEXITEM. The public methods settle which picture an
 * item uses, and Insert puts it behind the last one with the common indentation.
 */
#include "Control/Common/ComboBoxEx.h"

void QVxComboBoxEx::Append(UINT image, const wchar_t* text)
{
    // The unsigned comparison also refuses a −1, which arrives as 4294967295.
    if (image < UINT(GetImageCount()) && text)
        Insert(int(image), text);
}

void QVxComboBoxEx::Insert(int image, const wchar_t* text)
{
    COMBOBOXEXITEM item;
    item.mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE | CBEIF_OVERLAY | CBEIF_INDENT;
    item.iItem = GetCount();
    item.pszText = const_cast<wchar_t*>(text);
    item.iImage = item.iSelectedImage = item.iOverlay = image;
    item.iIndent = m_indent;
    InsertItem(&item);
}

void QVxComboBoxEx::Init(UINT iconId, const wchar_t* text)
{
    if (!iconId || !text)
        return;
    SetIcons({&iconId, 1});
    Insert(GetImageCount() - 1, text);
}

void QVxComboBoxEx::Init(const COMBOBOXITEM_WITH_ICON_* items, int count)
{
    // Counted before SetIcons adds the new pictures: with 3 present, the items get pictures 3, 4
    // and so on.
    const int firstImage = GetImageCount();
    std::vector<UINT> icons;
    for (int i = 0; i < count; ++i)
        icons.push_back(items[i].iconId);
    SetIcons(icons);
    for (int i = 0; i < count; ++i)
        Insert(firstImage + i, JAxUtil::LoadJAxMessage(items[i].messageId).c_str());
}

void QVxComboBoxEx::Update(UINT index, UINT image, const wchar_t* text)
{
    if (image >= UINT(GetImageCount()) || !text)
        return;
    COMBOBOXEXITEM item;
    // Indentation isn't in the mask, so the item keeps the one it has.
    item.mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_SELECTEDIMAGE;
    item.iItem = index;
    item.pszText = const_cast<wchar_t*>(text);
    item.iImage = item.iSelectedImage = static_cast<int>(image);
    SetItem(&item);
}
