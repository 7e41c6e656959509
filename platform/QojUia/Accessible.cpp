/*
 * Keeps two process-wide lists: windows with the factories for their elements, and the listeners.
 * A lookup goes from a window handle through its factory to the element, as long as the window
 * still exists. Events run the other way, from an element through Post to those who listen at that
 * moment.
 */
#include "QojUia/Accessible.h"

#include "JAx/Util.h"
#include "MFC/Wnd.h"

#include <algorithm>

namespace {
struct Registration
{
    HWND window;
    UiaAccessible::Factory factory;
};

std::vector<Registration>& Registered()
{
    static std::vector<Registration> windows;
    return windows;
}
} // namespace

bool UiaAccessible::IsEnabled()
{
    static const bool isEnabled = JAxUtil::IsEnvVarDefined("MRVQ_UIA_SUPPORT");
    return isEnabled;
}

bool UiaAccessible::RegisterWindow(const CWnd& window, Factory factory)
{
    if (!window.m_hWnd)
        return false;
    // Registering a window again replaces its factory, so a handle has at most one entry. Entries
    // of destroyed windows go as well, because Windows may give their handles to new windows.
    std::erase_if(Registered(),
                  [&](const Registration& each) { return each.window == window.m_hWnd || !IsWindow(each.window); });
    Registered().push_back({window.m_hWnd, std::move(factory)});
    return true;
}

void UiaAccessible::UnregisterWindow(const CWnd& window)
{
    std::erase_if(Registered(), [&](const Registration& each) { return each.window == window.m_hWnd; });
}

void UiaAccessible::UnregisterAll()
{
    Registered().clear();
}

UiaAccessibleBase* UiaAccessible::GetElement(HWND window)
{
    const auto found = std::ranges::find(Registered(), window, &Registration::window);
    // The factory is copied before the call: if it registers or unregisters a window, the list
    // changes and the stored function could be destroyed while it runs.
    return found == Registered().end() || !IsWindow(window) ? nullptr : Factory(found->factory)(window);
}

std::vector<UiaAccessibleBase*> UiaAccessible::GetElements()
{
    std::erase_if(Registered(), [](const Registration& each) { return !IsWindow(each.window); });
    std::vector<UiaAccessibleBase*> elements;
    // The loop runs over a copy for the same reason. GetElement looks each window up again, so one
    // that was unregistered meanwhile gives null and is left out.
    for (const Registration& each : std::vector(Registered()))
        if (UiaAccessibleBase* element = GetElement(each.window))
            elements.push_back(element);
    return elements;
}

// --- Events ----------------------------------------------------------------------------------------------------------

std::vector<UiaListener*>& UiaListener::All()
{
    static std::vector<UiaListener*> listeners;
    return listeners;
}

UiaListener::UiaListener(std::function<void(const UiaEvent&)> hear) : m_hear(std::move(hear))
{
    All().push_back(this);
}

UiaListener::~UiaListener()
{
    std::erase(All(), this);
}

void UiaAccessible::Post(const UiaEvent& event)
{
    const std::vector<UiaListener*> listeners = UiaListener::All(); // they may leave meanwhile
    // A pointer from the copy is compared with the current list before it is used. If the first of
    // three listeners destroys the second, the second is skipped and the third still hears the
    // event.
    for (UiaListener* listener : listeners)
        if (std::ranges::find(UiaListener::All(), listener) != UiaListener::All().end())
            listener->m_hear(event);
}

void UiaAccessible::PostEvent(UiaAccessibleBase& element, UiaEvent::EKind kind)
{
    Post({kind, &element});
}

void UiaAccessible::PostPropertyChangedEvent(UiaAccessibleBase& element, int property, const std::wstring& oldValue,
                                             const std::wstring& newValue)
{
    Post({UiaEvent::PropertyChanged, &element, property, oldValue, newValue});
}
