// The base of this library's mini-toolbars.
#pragma once

#include "ZOUI/MiniToolbar.h"
#include "pkge232/Geometry3d.h"

class QVxMiniToolbarBase : public ZOxMiniToolbar
{
public:
    void BuildEmptyQtMiniToolbar(std::wstring_view layout); // an empty layout, in place of an older one of the name
    void SetName(std::wstring_view layout);                 // goes over to a layout that there is already
    void AddOptionsToQtMiniToolbar();                       // whether toolbars keep their place, and fade

protected:
    static CPoint WorldToActiveViewDevice(const PkGePoint3d& point); // on the screen; 0, 0 without an active view

private:
    std::wstring m_name;
};
