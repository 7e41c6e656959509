/*
 * Answers IAccessible calls for a value edit, where a child id picks the element: CHILDID_SELF the
 * text, 1 the button. The object keeps just the window handle and looks the edit up anew through
 * GetEdit, so it may outlive the edit; from then on calls come back with CO_E_OBJNOTCONNECTED.
 * Check tests the edit first and then the child id, and its callers use the edit only after S_OK.
 */
#include "Control/ValueEntry/RvecAccProxyObject.h"

#include "Control/ValueEntry/RealEditCtrl.h"

namespace {
constexpr int kButton = 1; // the child
}

CRvecAccProxyObject::CRvecAccProxyObject(const QVxRealEditCtrl* edit) : m_window(edit ? edit->m_hWnd : nullptr) {}

QVxRealEditCtrl* CRvecAccProxyObject::GetEdit() const
{
    // Looks in MFC's permanent map, which holds windows attached to an object, and makes no
    // temporary one. The cast gives null if the handle now belongs to another kind of window.
    return m_window ? dynamic_cast<QVxRealEditCtrl*>(CWnd::FromHandlePermanent(m_window)) : nullptr;
}

HRESULT CRvecAccProxyObject::Check(int child) const
{
    if (!GetEdit())
        return CO_E_OBJNOTCONNECTED;
    return child == CHILDID_SELF || child == kButton ? S_OK : E_INVALIDARG;
}

CRect CRvecAccProxyObject::GetButtonRect() const
{
    CRect window, client;
    GetEdit()->GetWindowRect(&window);
    GetEdit()->GetClientRect(&client);
    GetEdit()->ClientToScreen(&client);
    // The button lies right of the client area, inside the border. With a window from 100 to 220
    // and a client area from 102 to 200, the border is 2 and the button reaches from 200 to 218.
    // Callers must have checked that the edit is there.
    const int border = client.left - window.left;
    return {client.right, client.top, window.right - border, window.bottom - border};
}

// --- The tree --------------------------------------------------------------------------------------------------------

HRESULT CRvecAccProxyObject::get_accParent(SmartPtr<IAccessible>& parent)
{
    parent = nullptr;
    if (!GetEdit())
        return CO_E_OBJNOTCONNECTED;
    if (const HWND window = ::GetParent(m_window))
        parent = AccessibleObjectFromWindow(window);
    return parent ? S_OK : S_FALSE;
}

HRESULT CRvecAccProxyObject::get_accChildCount(int& count)
{
    count = GetEdit() ? 1 : 0;
    return CheckRvec();
}

HRESULT CRvecAccProxyObject::get_accChild(int child, SmartPtr<IAccessible>& object)
{
    object = nullptr;
    if (const HRESULT result = Check(child); result != S_OK)
        return result;
    // S_FALSE without an object says that the button is a simple element, to be asked about here
    // by its id.
    if (child == kButton)
        return S_FALSE;
    object = this;
    return S_OK;
}

HRESULT CRvecAccProxyObject::accNavigate(int direction, int start, std::optional<int>& end)
{
    end.reset();
    if (const HRESULT result = Check(start); result != S_OK)
        return result;
    if (start == kButton)
        return S_FALSE;
    // NAVDIR values are consecutive, so two comparisons find an unknown one. Known directions that
    // don't lead to a child get a different error.
    if (direction < NAVDIR_UP || direction > NAVDIR_LASTCHILD)
        return E_INVALIDARG;
    if (direction != NAVDIR_FIRSTCHILD && direction != NAVDIR_LASTCHILD)
        return DISP_E_MEMBERNOTFOUND;
    // The first child is also the last, as there is one.
    end = kButton;
    return S_OK;
}

HRESULT CRvecAccProxyObject::accHitTest(POINT screen, std::optional<int>& child)
{
    child.reset();
    if (!GetEdit())
        return CO_E_OBJNOTCONNECTED;
    // Another window may cover the edit at this point.
    if (WindowFromPoint(screen) != m_window)
        return S_FALSE;
    child = GetButtonRect().PtInRect(screen) ? kButton : CHILDID_SELF;
    return S_OK;
}

// --- An element ------------------------------------------------------------------------------------------------------

HRESULT CRvecAccProxyObject::get_accName(int child, std::wstring& name)
{
    name.clear();
    const HRESULT result = Check(child);
    if (result == S_OK)
        name = child == kButton ? std::wstring(L"btn") : std::wstring(GetEdit()->AtrributeName());
    return result;
}

HRESULT CRvecAccProxyObject::get_accValue(int child, std::wstring& value)
{
    value.clear();
    if (const HRESULT result = Check(child); result != S_OK)
        return result;
    if (child == kButton)
        return DISP_E_MEMBERNOTFOUND;
    value = GetEdit()->GetValueText();
    return S_OK;
}

HRESULT CRvecAccProxyObject::get_accDescription(int child, std::wstring& description)
{
    description.clear();
    const HRESULT result = Check(child);
    return result == S_OK ? S_FALSE : result;
}

HRESULT CRvecAccProxyObject::get_accRole(int child, int& role)
{
    // Set even for a bad child id, so the result has to be read before the role.
    role = child == kButton ? ROLE_SYSTEM_PUSHBUTTON : ROLE_SYSTEM_TEXT;
    return Check(child);
}

HRESULT CRvecAccProxyObject::get_accState(int, int& state)
{
    // Holds for both elements, as the button has no window of its own. A cleared handle counts as
    // invisible.
    state = IsWindowVisible(m_window) ? 0 : STATE_SYSTEM_INVISIBLE;
    return CheckRvec();
}

HRESULT CRvecAccProxyObject::get_accKeyboardShortcut(int child, std::wstring& keys)
{
    keys.clear();
    if (const HRESULT result = Check(child); result != S_OK)
        return result;
    keys = L"None";
    return S_FALSE;
}

HRESULT CRvecAccProxyObject::accLocation(int child, RECT& screen)
{
    screen = {};
    if (const HRESULT result = Check(child); result != S_OK)
        return result;
    // The text's rectangle is the whole window, with the button inside it.
    if (child == kButton)
        screen = GetButtonRect();
    else
        ::GetWindowRect(m_window, &screen);
    return S_OK;
}

HRESULT CRvecAccProxyObject::put_accName(int child, const std::wstring&)
{
    return Check(child);
}

// --- Focus, selection and action -------------------------------------------------------------------------------------

HRESULT CRvecAccProxyObject::get_accFocus(std::optional<int>& child)
{
    child.reset();
    // The button can't have the focus by itself, so the answer is the text or nothing.
    if (GetEdit() && ::GetFocus() == m_window)
        child = CHILDID_SELF;
    return CheckRvec();
}

HRESULT CRvecAccProxyObject::get_accSelection(std::optional<int>& child)
{
    child.reset();
    return CheckRvec();
}

HRESULT CRvecAccProxyObject::accSelect(int, int child)
{
    const HRESULT result = Check(child);
    return result == S_OK ? S_FALSE : result;
}

HRESULT CRvecAccProxyObject::get_accDefaultAction(int, std::wstring& action)
{
    action.clear();
    return GetEdit() ? S_FALSE : CO_E_OBJNOTCONNECTED;
}

HRESULT CRvecAccProxyObject::accDoDefaultAction(int child)
{
    return Check(child);
}
