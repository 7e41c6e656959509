// What the controls have in common: font, colours from the parent, and telling the parent what happened.
#pragma once

#include "Windows/Drawing/Gdi.h"
#include "Windows/Notify.h"
#include "Windows/Window.h"

constexpr UINT FlagIf(bool condition, UINT flag)
{
    return condition ? flag : 0;
}

// The order in which lists sort their texts: signs, digits, letters, without regard to case. 0: they are the same.
int CompareText(std::wstring_view a, std::wstring_view b);

// Copies what fits into the buffer of a message, with the final zero.
void CopyText(std::wstring_view text, wchar_t* buffer, int size);

// The class of a control. The answer goes into a constant of the control's file, so that it is registered with the
// library.
WNDCLASS MakeControlClass(std::wstring_view name, UINT style = CS_DBLCLKS);
template <class Content> bool RegisterControl(std::wstring_view name, UINT style = CS_DBLCLKS)
{
    return RegisterContentClass<Content>(MakeControlClass(name, style));
}

// A control handles its own messages and hands the rest to HandleCommon.
class Control : public WindowContent
{
public:
    using WindowContent::WindowContent;

protected:
    // Draws the client area. Font, text colour and background colour are set; `background` is what the parent wants.
    virtual void Paint(HDC dc, const RECT& client, HBRUSH background) = 0;
    virtual void OnFontChanged() {}

    // Font, painting, and a new look when focus or state change; DefWindowProc for the rest.
    LRESULT HandleCommon(UINT message, WPARAM wParam, LPARAM lParam);

    DWORD Style() const { return static_cast<DWORD>(GetWindowLongPtr(m_window, GWL_STYLE)); }
    int Id() const { return GetDlgCtrlID(m_window); }
    bool IsEnabled() const { return IsWindowEnabled(m_window); }
    bool HasFocus() const { return GetFocus() == m_window; }
    RECT Client() const;
    void Redraw() const { InvalidateRect(m_window, nullptr, TRUE); }
    void Redraw(const RECT& rect) const { InvalidateRect(m_window, &rect, TRUE); }

    HFONT Font() const { return m_font; }
    // Where WM_HSCROLL or WM_VSCROLL with this code wants to go. The scroll bar takes care of the limits.
    int ScrolledPosition(int bar, UINT code, int lineStep) const;

    SIZE MeasureText(std::wstring_view text) const;
    int LineHeight() const;

    // WM_COMMAND and WM_NOTIFY to the listener. Its handler may destroy the control: look at IsWindow before going on.
    void SendCommand(int notification) const;
    LRESULT SendNotify(NMHDR& header, int code) const;
    LRESULT SendNotify(int code) const;

    HWND Listener() const { return m_listener ? m_listener : GetParent(m_window); }

    HWND m_listener = nullptr;               // who hears of the control; null: its parent
    UINT m_colorMessage = WM_CTLCOLORSTATIC; // asks it for the control's colours

private:
    HFONT m_font = nullptr;       // not owned; null: the default font
    mutable int m_lineHeight = 0; // of the font, once somebody has asked
};
