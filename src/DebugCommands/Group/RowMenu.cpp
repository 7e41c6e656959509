/*
 * Shows a popup menu and returns the chosen command instead of sending it to the owner.
 */
#include "DebugCommands/Group/RowMenu.h"

int TrackRowMenu(CMenu& menu, CTreeCtrl& tree, HTREEITEM row, CPoint screen, CWnd* owner)
{
    // Windows reports (-1, -1) for a keyboard request.
    if (screen.x == -1 && screen.y == -1) {
        CRect place;
        tree.GetItemRect(row, &place, TRUE);
        screen = CPoint(place.left, place.bottom);
        tree.ClientToScreen(&screen);
    }
    return menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY | TPM_RIGHTBUTTON, screen.x, screen.y, owner);
}
