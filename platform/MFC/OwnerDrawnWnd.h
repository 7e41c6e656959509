// The base of the control classes whose owner may draw them. What the parent doesn't do comes to the virtual
// operations.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/ControlDrawing.h"

class COwnerDrawnWnd : public CWnd
{
public:
    virtual void DrawItem(DRAWITEMSTRUCT* draw) {}
    virtual void MeasureItem(MEASUREITEMSTRUCT* measure) {}
    virtual int CompareItem(COMPAREITEMSTRUCT* compare) { return 0; }
    virtual void DeleteItem(DELETEITEMSTRUCT* deleted) {}

protected:
    BOOL OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) override;

    int Send(UINT message, int number = 0, const void* data = nullptr) const
    {
        return static_cast<int>(SendMessage(message, number, reinterpret_cast<LPARAM>(data)));
    }
};
