// The element of a view. What the view draws and the user can work with hangs below it.
#pragma once

#include "QojUia/AccessibleBase.h"

class VOxSceneViewAccessible : public UiaAccessibleBase
{
public:
    explicit VOxSceneViewAccessible(HWND view);

    // Of the active view. Null when there is none, or when nobody wants elements.
    static VOxSceneViewAccessible* GetActiveSceneViewAccessible();

    bool IsValid() const override;
    HWND GetHwnd() const override { return m_view; }
    EControlType GetControlTypeId() const override { return PaneControl; }

private:
    HWND m_view;
};
