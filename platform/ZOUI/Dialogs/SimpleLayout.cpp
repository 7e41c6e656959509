/*
 * Keeps a dialog's controls attached to its edges when its size changes. SetLayoutDefinition
 * records a control's rectangle together with the client size at that moment. RelayMessage has to
 * be given the dialog's messages; it rearranges the controls on WM_SIZE and supplies the minimum
 * size.
 */
#include "ZOUI/Dialogs/SimpleLayout.h"

void ZOxSimpleLayout::SetLayoutDefinition(int controlId, uint16_t definition)
{
    SetLayoutDefinition(::GetDlgItem(m_dialog->m_hWnd, controlId), definition);
}

void ZOxSimpleLayout::SetLayoutDefinition(HWND control, uint16_t definition)
{
    if (!control)
        return;
    CRect rect, client;
    ::GetWindowRect(control, &rect);
    m_dialog->ScreenToClient(rect);
    m_dialog->GetClientRect(client);
    m_places[control] = {definition, rect, client.Size()};
}

void ZOxSimpleLayout::RelayMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_SIZE && wParam != SIZE_MINIMIZED)
        Arrange({LOWORD(lParam), HIWORD(lParam)});
    else if (message == WM_GETMINMAXINFO)
        reinterpret_cast<MINMAXINFO*>(lParam)->ptMinTrackSize = {m_minimum.cx, m_minimum.cy};
}

void ZOxSimpleLayout::Arrange(CSize client) const
{
    for (const auto& [control, place] : m_places) {
        // Measured from the recorded size and not from the last one, so the original size brings
        // back the original places.
        const CSize growth = client - place.dialog;
        const auto moved = [&](int edge, int digit) {
            enum
            {
                Left = 1,
                Right = 2,
                Top = 3,
                Bottom = 4
            };
            // Four bits for each edge, from the highest: right, bottom, left, top. With 0x2413 a
            // dialog 30 wider moves the right edge by 30 and leaves the left one, so the control
            // stretches.
            const int side = place.definition >> 4 * digit & 0xF;
            return edge + (side == Right ? growth.cx : side == Bottom ? growth.cy : 0);
        };
        const CRect rect(moved(place.rect.left, 1), moved(place.rect.top, 0), moved(place.rect.right, 3),
                         moved(place.rect.bottom, 2));
        // The control may have been destroyed since it was recorded.
        if (IsWindow(control))
            ::SetWindowPos(control, nullptr, rect.left, rect.top, std::max(0, rect.Width()), std::max(0, rect.Height()),
                           SWP_NOZORDER | SWP_NOACTIVATE);
    }
}
