/*
 * Hands the popup's request for information, which the parent reflects to the button, to
 * QVxRealEditCtrl for an answer.
 */
#include "Control/Common/BuddyMenu.h"

#include "Control/ValueEntry/RealEditCtrl.h"

BEGIN_MESSAGE_MAP(QVxBuddyMenu, QVxPopupButton)
ON_NOTIFY_REFLECT(POPUPN_GETINFO, OnPopupInfo)
END_MESSAGE_MAP()

void QVxBuddyMenu::OnPopupInfo(NMHDR* header, LRESULT* result)
{
    QVxRealEditCtrl::AnswerPopupInfo(header, result);
}
