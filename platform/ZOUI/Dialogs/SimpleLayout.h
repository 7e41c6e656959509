// Moves and stretches a dialog's controls with it.
//
// A control's definition has a digit for each of its edges: right, bottom, left and top, in this order. The digit names
// the side of the dialog that the edge keeps its distance to: 0x2413 stretches both ways, 0x2424 moves with the lower
// right corner.
#pragma once

#include "MFC/Wnd.h"

#include <map>

class ZOxSimpleLayout
{
public:
    explicit ZOxSimpleLayout(CWnd* dialog) : m_dialog(dialog) {}

    // From where the control and the dialog are now. Controls without a definition stay where they are.
    void SetLayoutDefinition(int controlId, uint16_t definition);
    void SetLayoutDefinition(HWND control, uint16_t definition);
    void SetMinDlgSize(int width, int height) { m_minimum = CSize(width, height); } // of the window

    void RelayMessage(UINT message, WPARAM wParam, LPARAM lParam); // every message of the dialog

private:
    struct Place
    {
        uint16_t definition;
        CRect rect;   // in the dialog
        CSize dialog; // its client area at that time
    };

    void Arrange(CSize client) const;

    CWnd* m_dialog;
    std::map<HWND, Place> m_places;
    CSize m_minimum;
};
