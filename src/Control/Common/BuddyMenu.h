// The button that offers recent values for the value edit before it.
#pragma once

#include "WJ/PopupButton.h"

class QVxBuddyMenu : public QVxPopupButton
{
    DECLARE_MESSAGE_MAP()

private:
    void OnPopupInfo(NMHDR* header, LRESULT* result);
};
