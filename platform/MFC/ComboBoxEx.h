// The class of combo boxes whose items have pictures.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/ImageList.h"
#include "Windows/Controls/ComboBoxEx.h"

// Adds messages for items that carry a picture besides their text; the methods inherited from
// CComboBox send their CB_ messages to this same window.
class CComboBoxEx : public CComboBox
{
    DECLARE_DYNCREATE(CComboBoxEx)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // The item's iItem is the position, -1 for the end. Answers the index, or -1 on failure.
    int InsertItem(const COMBOBOXEXITEM* item)
    {
        return static_cast<int>(SendMessage(CBEM_INSERTITEM, 0, LPARAM(item)));
    }
    // The item's mask and iItem have to be set before the call, as they choose what is read.
    BOOL GetItem(COMBOBOXEXITEM* item) const { return SendMessage(CBEM_GETITEM, 0, LPARAM(item)) != 0; }
    BOOL SetItem(const COMBOBOXEXITEM* item) { return SendMessage(CBEM_SETITEM, 0, LPARAM(item)) != 0; }
    CImageList* GetImageList() const { return CImageList::FromHandle(HIMAGELIST(SendMessage(CBEM_GETIMAGELIST))); }
    CImageList* SetImageList(CImageList* images);
};
