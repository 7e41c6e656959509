// What is dragged, and where it hovers.
#pragma once

#include "MFC/Wnd.h"

class ZOxDataObject
{
public:
    ZOxDataObject(CWnd* window, CPoint point) : m_window(window), m_point(point) {}

    CWnd* GetDropWindow() const { return m_window; }
    CPoint GetPoint() const { return m_point; } // in the window

private:
    CWnd* m_window;
    CPoint m_point;
};
