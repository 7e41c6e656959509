// Where elements are found, and how they tell that something has happened.
#pragma once

#include "QojUia/AccessibleBase.h"

#include <functional>

class CWnd;

struct UiaEvent
{
    enum EKind : int
    {
        Invoked = 0,
        PropertyChanged = 4,
        StructureChanged = 5, // children have come or gone
        DragStarted = 8,
        DragEnded = 9,
    };
    enum EProperty : int
    {
        ValueProperty = 0,
        GestureValueProperty = 5,
    };

    EKind kind = Invoked;
    UiaAccessibleBase* element = nullptr;
    int property = ValueProperty;
    std::wstring oldValue{}, newValue{};
};

class UiaAccessible
{
public:
    using Factory = std::function<UiaAccessibleBase*(HWND window)>;

    // Whether elements are wanted at all: the environment variable MRVQ_UIA_SUPPORT is set. It is read once.
    static bool IsEnabled();

    // The function is called whenever somebody asks for the window's element; whoever registers keeps the element.
    // False when there is no window.
    static bool RegisterWindow(const CWnd& window, Factory factory);
    static void UnregisterWindow(const CWnd& window);
    static void UnregisterAll(); // before the libraries go that have made the elements

    static UiaAccessibleBase* GetElement(HWND window);    // null: there is none
    static std::vector<UiaAccessibleBase*> GetElements(); // of all windows that exist, in the order of registration

    // Nothing happens while nobody listens.
    static void PostEvent(UiaAccessibleBase& element, UiaEvent::EKind kind);
    static void PostPropertyChangedEvent(UiaAccessibleBase& element, int property, const std::wstring& oldValue,
                                         const std::wstring& newValue);

private:
    static void Post(const UiaEvent& event);
};

// Hears the events of all elements while it exists.
class UiaListener
{
public:
    explicit UiaListener(std::function<void(const UiaEvent&)> hear);
    UiaListener(const UiaListener&) = delete;
    UiaListener& operator=(const UiaListener&) = delete;
    ~UiaListener();

private:
    friend class UiaAccessible;
    static std::vector<UiaListener*>& All();

    std::function<void(const UiaEvent&)> m_hear;
};
