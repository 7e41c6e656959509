// A value edit as assistive programs of the older kind see it: a text, with the button that opens its menu as the only
// child. Other modules make it for an edit, and tell it when the edit goes.
#pragma once

#include "Windows/Accessibility.h"

class CRect;
class QVxRealEditCtrl;

class CRvecAccProxyObject : public IAccessible
{
public:
    explicit CRvecAccProxyObject(const QVxRealEditCtrl* edit);

    void InvalidRvecProxy() { m_window = nullptr; }
    HRESULT CheckRvec() const { return GetEdit() ? S_OK : CO_E_OBJNOTCONNECTED; }

    HRESULT get_accParent(SmartPtr<IAccessible>& parent) override;
    HRESULT get_accChildCount(int& count) override;
    HRESULT get_accChild(int child, SmartPtr<IAccessible>& object) override;
    HRESULT accNavigate(int direction, int start, std::optional<int>& end) override;
    HRESULT accHitTest(POINT screen, std::optional<int>& child) override;

    HRESULT get_accName(int child, std::wstring& name) override;
    HRESULT get_accValue(int child, std::wstring& value) override;
    HRESULT get_accDescription(int child, std::wstring& description) override;
    HRESULT get_accRole(int child, int& role) override;
    HRESULT get_accState(int child, int& state) override;
    HRESULT get_accKeyboardShortcut(int child, std::wstring& keys) override;
    HRESULT accLocation(int child, RECT& screen) override;
    HRESULT put_accName(int child, const std::wstring& name) override; // it keeps its own

    HRESULT get_accFocus(std::optional<int>& child) override;
    HRESULT get_accSelection(std::optional<int>& child) override;
    HRESULT accSelect(int how, int child) override;
    HRESULT get_accDefaultAction(int child, std::wstring& action) override;
    HRESULT accDoDefaultAction(int child) override;

private:
    QVxRealEditCtrl* GetEdit() const; // null when it is gone
    HRESULT Check(int child) const;
    CRect GetButtonRect() const; // on the screen

    HWND m_window;
};
