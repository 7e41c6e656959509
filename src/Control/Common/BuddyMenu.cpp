#include "Control/Common/BuddyMenu.h"

#include "Control/ValueEntry/Resources.h"

BEGIN_MESSAGE_MAP(QVxBuddyMenu, QVxPopupButton)
ON_NOTIFY_REFLECT(POPUPN_GETINFO, OnPopupInfo)
END_MESSAGE_MAP()

void QVxBuddyMenu::OnPopupInfo(NMHDR* header, LRESULT* result)
{
    auto& info = *reinterpret_cast<NM_POPUPINFO*>(header);
    info.place = NM_POPUPINFO::Right;
    info.isForBuddy = TRUE;
    info.menuId = IDM_RECENT_VALUES;
    *result = TRUE;
}
