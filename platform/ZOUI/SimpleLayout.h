// Moves and stretches a dialog's controls with it.
//
// A control's definition has a digit for each of its edges, from the highest: right, bottom, left, top. The digit names
// the side of the dialog that the edge keeps its distance to: 0x2413 stretches both ways, 0x2424 moves with the lower
// right corner.
#pragma once

#include "MFC/Wnd.h"

#include <map>

class ZOxSimpleLayout
{
public:
    enum ESide : uint16_t
    {
        Left = 1,
        Right = 2,
        Top = 3,
        Bottom = 4,
    };

    explicit ZOxSimpleLayout(CWnd* dialog = nullptr) : m_dialog(dialog) {}
    void SetDialog(CWnd* dialog) { m_dialog = dialog; }

    // From where the control and the dialog are now. Controls without a definition stay as they are.
    void SetLayoutDefinition(int controlId, uint16_t definition);
    void SetLayoutDefinition(HWND control, uint16_t definition);
    void SetMinDlgSize(int width, int height) { m_minimum = CSize(width, height); } // of the window

    // For every message of the dialog, before the dialog handles it.
    void RelayMessage(UINT message, WPARAM wParam, LPARAM lParam);

private:
    struct Place
    {
        uint16_t definition;
        CRect rect;   // in the dialog
        CSize client; // of the dialog, when the control was there
    };

    void Arrange(CSize client);

    CWnd* m_dialog;
    std::map<HWND, Place> m_places;
    CSize m_minimum;
};
