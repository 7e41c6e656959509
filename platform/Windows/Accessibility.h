// What assistive programs of the older kind ask a window for: an object that answers for a control, and for the simple
// elements on it, which have numbers instead of objects.
#pragma once

#include "Windows/SmartPtr.h"
#include "Windows/System/HResult.h"
#include "Windows/Types.h"

#include <atomic>
#include <optional>
#include <string>

constexpr int CHILDID_SELF = 0;

enum : int
{
    ROLE_SYSTEM_TEXT = 42,
    ROLE_SYSTEM_PUSHBUTTON = 43,
};
constexpr int STATE_SYSTEM_INVISIBLE = 0x8000;

enum : int
{
    NAVDIR_UP = 1,
    NAVDIR_DOWN,
    NAVDIR_LEFT,
    NAVDIR_RIGHT,
    NAVDIR_NEXT,
    NAVDIR_PREVIOUS,
    NAVDIR_FIRSTCHILD,
    NAVDIR_LASTCHILD,
};

// Belongs to those who hold it, on any thread. What an operation doesn't find, it leaves empty.
class IAccessible
{
public:
    IAccessible() = default;
    IAccessible(const IAccessible&) = delete;
    IAccessible& operator=(const IAccessible&) = delete;

    uint32_t AddRef() const { return ++m_references; }
    uint32_t Release() const
    {
        const uint32_t left = --m_references;
        if (left == 0)
            delete this;
        return left;
    }

    // --- The tree
    virtual HRESULT get_accParent(SmartPtr<IAccessible>& parent) = 0;
    virtual HRESULT get_accChildCount(int& count) = 0;
    virtual HRESULT get_accChild(int child, SmartPtr<IAccessible>& object) = 0; // S_FALSE: a simple element
    virtual HRESULT accNavigate(int direction, int start, std::optional<int>& end) = 0;
    virtual HRESULT accHitTest(POINT screen, std::optional<int>& child) = 0;

    // --- An element
    virtual HRESULT get_accName(int child, std::wstring& name) = 0;
    virtual HRESULT get_accValue(int child, std::wstring& value) = 0;
    virtual HRESULT get_accDescription(int child, std::wstring& description) = 0;
    virtual HRESULT get_accRole(int child, int& role) = 0;
    virtual HRESULT get_accState(int child, int& state) = 0;
    virtual HRESULT get_accHelp(int child, std::wstring& help) { return E_NOTIMPL; }
    virtual HRESULT get_accHelpTopic(int child, std::wstring& file, int& topic) { return E_NOTIMPL; }
    virtual HRESULT get_accKeyboardShortcut(int child, std::wstring& keys) = 0;
    virtual HRESULT accLocation(int child, RECT& screen) = 0;
    virtual HRESULT put_accName(int child, const std::wstring& name) = 0;
    virtual HRESULT put_accValue(int child, const std::wstring& value) { return DISP_E_MEMBERNOTFOUND; }

    // --- Focus, selection and action
    virtual HRESULT get_accFocus(std::optional<int>& child) = 0;
    virtual HRESULT get_accSelection(std::optional<int>& child) = 0;
    virtual HRESULT accSelect(int how, int child) = 0;
    virtual HRESULT get_accDefaultAction(int child, std::wstring& action) = 0;
    virtual HRESULT accDoDefaultAction(int child) = 0;

protected:
    virtual ~IAccessible() = default;

private:
    mutable std::atomic<uint32_t> m_references = 0;
};

// A window that has an object for its client area answers this message with a pointer to it, and keeps it.
constexpr UINT WM_GETOBJECT = 0x003D;
constexpr LPARAM OBJID_CLIENT = -4;

SmartPtr<IAccessible> AccessibleObjectFromWindow(HWND window); // null: it has none
