// The class of static controls: texts, frames and pictures.
#pragma once

#include "MFC/OwnerDrawnWnd.h"
#include "Windows/Controls/Static.h"

class CStatic : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CStatic)

public:
    BOOL Create(std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent, UINT id = 0xFFFF);

    HBITMAP SetBitmap(HBITMAP bitmap);
};
