// How the application wants what the common controls draw over a view to look. The application answers.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <cstddef>

// Shared with other libraries: the layout is fixed.
struct QOxQojHUDStyle
{
    LOGFONTW font;
    uint32_t unused = 0;
    double fontSize = 0; // points
    double screenSpaceScale = 1;
    uint32_t color = 0; // 0xRRGGBBAA
    uint32_t secondColor = 0;
};
static_assert(offsetof(QOxQojHUDStyle, fontSize) == 96 && offsetof(QOxQojHUDStyle, color) == 112);
static_assert(sizeof(QOxQojHUDStyle) == 120);

class QOxQojHUDUtil
{
public:
    virtual ~QOxQojHUDUtil() = default;

    virtual void FillHUDStyle(QOxQojHUDStyle* style) const = 0;
    virtual HWND GetMainFrameHwnd() const = 0; // which owns what is shown; null before it exists

    static QOxQojHUDUtil* m_pInstance;
};
