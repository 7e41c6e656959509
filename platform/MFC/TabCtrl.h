// The class of tab controls: a row of titles above one page.
#pragma once

#include "MFC/ImageList.h"
#include "MFC/OwnerDrawnWnd.h"
#include "Windows/Controls/CommonControls.h"

// Thin calls around the control's messages; titles, selection and layout are kept by the control.
// Items are named by their index, which shifts when one before them is inserted or deleted.
class CTabCtrl : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CTabCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    int GetItemCount() const { return Send(TCM_GETITEMCOUNT); }
    int InsertItem(int index, const TCITEM* item) { return Send(TCM_INSERTITEM, index, item); }
    int InsertItem(int index, const CString& text, int image = -1);
    // The caller sets the mask first, to say which fields are wanted.
    BOOL GetItem(int index, TCITEM* item) const { return Send(TCM_GETITEM, index, item); }
    BOOL SetItem(int index, const TCITEM* item) { return Send(TCM_SETITEM, index, item); }
    BOOL DeleteItem(int index) { return Send(TCM_DELETEITEM, index); }

    // -1 when no tab is selected.
    int GetCurSel() const { return Send(TCM_GETCURSEL); }
    int SetCurSel(int index) { return Send(TCM_SETCURSEL, index); } // tells nobody
    int GetCurFocus() const { return Send(TCM_GETCURFOCUS); }

    BOOL GetItemRect(int index, RECT* rect) const { return Send(TCM_GETITEMRECT, index, rect); }
    // Changes the rectangle in place: TRUE turns a page's area into the window's, FALSE the
    // window's into the page's.
    void AdjustRect(BOOL larger, RECT* rect) const { Send(TCM_ADJUSTRECT, larger, rect); }
    int GetRowCount() const { return Send(TCM_GETROWCOUNT); }
    CSize SetItemSize(CSize size);
};
