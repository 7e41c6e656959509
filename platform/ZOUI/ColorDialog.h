// The prompt for a colour. Like a message box it is answered from outside.
#pragma once

#include "Windows/Gdi.h"

class ZOxColorDialog
{
public:
    enum EOptions
    {
        Plain = 0,
        OffersAutomatic = 2, // the colour that fits the background
    };
    enum ESetting
    {
        IsColor = 0,
        IsAutomatic = 2, // at the start
    };

    explicit ZOxColorDialog(COLORREF initial, int options = Plain, int setting = IsColor)
        : m_color(initial), m_offersAutomatic(options & OffersAutomatic), m_isAutomatic(setting == IsAutomatic)
    {
    }

    intptr_t DoModal(); // IDOK or IDCANCEL
    COLORREF GetColor() const { return m_color; }
    bool GetIsAutomaticColor() const { return m_isAutomatic; }

private:
    COLORREF m_color;
    bool m_offersAutomatic;
    bool m_isAutomatic;
};
