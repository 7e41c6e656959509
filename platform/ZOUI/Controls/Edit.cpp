#include "ZOUI/Controls/Edit.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

IMPLEMENT_DYNAMIC(ZOxEdit, CEdit)

BEGIN_MESSAGE_MAP(ZOxEdit, CEdit)
ON_WM_CTLCOLOR_REFLECT()
END_MESSAGE_MAP()

void ZOxEdit::SetTextColor(COLORREF color)
{
    m_textColor = color;
    Invalidate();
}

HBRUSH ZOxEdit::CtlColor(CDC* dc, UINT)
{
    if (m_textColor == CLR_DEFAULT)
        return nullptr; // the parent's colours
    dc->SetTextColor(m_textColor);
    dc->SetBkColor(GetSysColor(COLOR_WINDOW));
    return GetSysColorBrush(COLOR_WINDOW);
}
