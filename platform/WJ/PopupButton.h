// A button that opens a menu beside itself.
#pragma once

#include "MFC/Button.h"
#include "Windows/Notify.h"

// The button asks with WM_NOTIFY which menu it is, before it opens it. Without an answer nothing opens.
enum : int
{
    POPUPN_GETINFO = 0x857,
};
struct NM_POPUPINFO
{
    enum EPlace : int
    {
        Below = 1,
        Right = 2,
    };

    NMHDR hdr{};
    int place = Below;
    int isForBuddy = 0; // the commands go to the control before the button, not to the dialog
    int menuId = 0;
};

class QVxPopupButton : public CButton
{
    DECLARE_MESSAGE_MAP()

private:
    void OnClicked();
};
