// The prompt for a colour. Like a message box it is answered from outside: "#FF8000", "Automatic" or "Cancel".
#pragma once

#include "Windows/Gdi.h"

#include <cstdint>

class CWnd;

class ZOxColorDialog
{
public:
    // Option 2 offers the automatic colour; setting 2 says that it is the one at the start.
    explicit ZOxColorDialog(COLORREF initial = 0, DWORD flags = 0, CWnd* parent = nullptr, int options = 0,
                            int setting = 0);

    intptr_t DoModal(); // IDOK or IDCANCEL
    COLORREF GetColor() const { return m_color; }
    bool GetIsAutomaticColor() const { return m_isAutomatic; }

private:
    COLORREF m_color;
    bool m_offersAutomatic;
    bool m_isAutomatic;
};
