// The framework's edit, whose text can have a colour of its own.
#pragma once

#include "MFC/Edit.h"
#include "MFC/GdiObject.h"

class ZOxEdit : public CEdit
{
    DECLARE_DYNAMIC(ZOxEdit)
    DECLARE_MESSAGE_MAP()

public:
    void SetTextColor(COLORREF color);

    HBRUSH CtlColor(CDC* dc, UINT type);

private:
    COLORREF m_textColor = CLR_DEFAULT;
};
