// The class of static controls: texts, frames and pictures.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/ControlDrawing.h"
#include "Windows/Static.h"

class CStatic : public CWnd
{
    DECLARE_DYNCREATE(CStatic)

public:
    BOOL Create(std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent, UINT id = 0xFFFF);

    HBITMAP SetBitmap(HBITMAP bitmap);
    HBITMAP GetBitmap() const;
    HICON SetIcon(HICON icon);
    HICON GetIcon() const;

    virtual void DrawItem(DRAWITEMSTRUCT* item) {} // of an owner-drawn control

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;
};
