#include "QojUia/Accessible.h"

#include "MFC/Wnd.h"

#include <map>

static std::map<HWND, UiaAccessible::Factory>& Registered()
{
    static std::map<HWND, UiaAccessible::Factory> windows;
    return windows;
}

bool UiaAccessible::RegisterWindow(const CWnd& window, Factory factory)
{
    if (!window.m_hWnd)
        return false;
    Registered().insert_or_assign(window.m_hWnd, std::move(factory));
    return true;
}

void UiaAccessible::UnregisterWindow(const CWnd& window)
{
    Registered().erase(window.m_hWnd);
}

UiaAccessibleInterface* UiaAccessible::GetElement(HWND window)
{
    const auto found = Registered().find(window);
    return found == Registered().end() ? nullptr : found->second(window);
}
