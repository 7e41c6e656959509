// The elements through which assistive programs and automated tests see what the user sees: named things in a tree,
// with a value that can be read and set, or an action that can be invoked.
//
// An element is made for a control, or for something that a view draws. It belongs to who made it, or to its parent.
// When its object goes, so should it; what a client still holds of it is invalid from then on.
#pragma once

#include "MFC/Rect.h"
#include "Windows/Message.h"

#include <memory>
#include <string>
#include <vector>

class UiaAccessibleValueInterface
{
public:
    virtual ~UiaAccessibleValueInterface() = default;

    virtual bool IsReadOnly() const { return false; }
    virtual std::wstring GetValue() const { return {}; }
    virtual void SetValue(const std::wstring& value) = 0;
};

class UiaAccessibleInvokeInterface
{
public:
    virtual ~UiaAccessibleInvokeInterface() = default;

    virtual void Invoke() = 0; // what a click on it does
};

// A value that the user drags.
class UiaAccessibleGestureInterface
{
public:
    virtual ~UiaAccessibleGestureInterface() = default;

    virtual std::wstring GetGestureValue() const = 0;
    virtual void SetGestureValue(const std::wstring& value) = 0;
};

class UiaAccessibleBase
{
public:
    enum ERole : int
    {
        Group = 0,
        Control = 1, // a whole control, whose children do the work
        Button = 2,
        Value = 5,
        Handle = 9, // can be dragged
    };

    // What kind of control the user takes it for.
    enum EControlType : int
    {
        ButtonControl = 50000,
        EditControl = 50004,
        TreeControl = 50023,
        CustomControl = 50025,
        GroupControl = 50026,
        GridControl = 50028,
        PaneControl = 50033,
    };

    // With a parent the element is its last child, and belongs to it. Without an id it generates one.
    UiaAccessibleBase(std::wstring automationId, ERole role, UiaAccessibleBase* parent = nullptr);
    UiaAccessibleBase(const UiaAccessibleBase&) = delete;
    UiaAccessibleBase& operator=(const UiaAccessibleBase&) = delete;
    virtual ~UiaAccessibleBase();

    virtual bool IsValid() const { return !m_parent || m_parent->IsValid(); } // false: what it stands for is gone
    virtual HWND GetHwnd() const { return m_parent ? m_parent->GetHwnd() : nullptr; }
    virtual CRect GetRect() const;                          // on the screen
    virtual std::wstring GetText() const { return m_text; } // its name
    void SetStaticText(std::wstring text) { m_text = std::move(text); }
    virtual EControlType GetControlTypeId() const;
    virtual bool HasKeyboardFocus() const;
    std::wstring GetAutomationId() const { return m_automationId.empty() ? _GenerateAutomationId() : m_automationId; }

    UiaAccessibleBase* GetParent() const { return m_parent; }
    virtual size_t GetChildCount() const { return m_children.size(); }
    virtual UiaAccessibleBase* GetChild(size_t index) const; // null when there is none
    void RemoveChild(UiaAccessibleBase* child);              // deletes it

    // One of the interfaces above; null when the element hasn't got it.
    template <class Interface> Interface* interface_cast() { return dynamic_cast<Interface*>(this); }

    uint64_t GetSerial() const { return m_serial.Get(); }

    // --- For other modules
    ERole GetRole() const { return m_role; }
    UiaAccessibleBase* GetRoot();

protected:
    virtual std::wstring _GenerateAutomationId() const { return m_text; }

private:
    std::wstring m_automationId;
    ERole m_role;
    UiaAccessibleBase* m_parent;
    std::wstring m_text;
    std::vector<std::unique_ptr<UiaAccessibleBase>> m_children;
    SerialNumber m_serial;
};
