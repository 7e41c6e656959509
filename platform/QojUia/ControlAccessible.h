// The elements of controls. Each is made with its control's window, and goes with its registration.
#pragma once

#include "MFC/Wnd.h"
#include "QojUia/Accessible.h"

template <class Wnd> class UiaControlAccessible : public UiaAccessibleBase
{
public:
    UiaControlAccessible(const Wnd& control, std::wstring automationId, ERole role)
        : UiaAccessibleBase(std::move(automationId), role), m_window(control.m_hWnd)
    {
    }

    Wnd* GetControl() const { return dynamic_cast<Wnd*>(CWnd::FromHandlePermanent(m_window)); } // or null

    bool IsValid() const override { return GetControl() != nullptr; }
    HWND GetHwnd() const override { return m_window; }

    // Nothing happens when nobody wants elements.
    template <class Element> static void Register(const Wnd& control)
    {
        if (UiaAccessible::IsEnabled())
            UiaAccessible::RegisterWindow(
                control, [element = std::make_shared<Element>(control)](HWND) { return element.get(); });
    }
    template <class Element> static Element* Find(const Wnd& control) // null when it isn't registered
    {
        return UiaAccessible::IsEnabled() ? dynamic_cast<Element*>(UiaAccessible::GetElement(control.m_hWnd)) : nullptr;
    }

private:
    HWND m_window;
};
