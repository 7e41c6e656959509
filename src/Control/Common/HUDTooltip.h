// A short text beside the cursor, such as that of a handle under it.
#pragma once

#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

class QVxHUDTooltip : public ZOxHeadsUpDisplayCallback
{
public:
    static QVxHUDTooltip* Get();

    void DisplayTooltip(const CString& text); // unless the user has tool tips switched off
    void CancelTooltip();
    bool TooltipDisplayed() const { return m_isShown; }

private:
    bool m_isShown = false;
};
