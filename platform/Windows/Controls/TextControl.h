// The window around a text editor: what edit controls and rich edit controls have in common.
#pragma once

#include "Windows/Controls/Control.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Text/TextEditor.h"

class TextControl : public Control, protected TextEditorHost
{
public:
    explicit TextControl(HWND window);

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

protected:
    // How the control is set up for its style and font.
    virtual TextEditorSetup MakeSetup() const;
    virtual void Tell(UINT notification) { SendCommand(notification); }

    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void OnFontChanged() override { SetUp(); }
    bool IsTextShown() const override { return !m_isFrozen && IsWindowVisible(m_window); }
    void OnTextRepaint() override;
    void OnTextChange(bool text, bool selection) override;
    void OnTextFull() override;
    void OnTextRefused() override;

    void SetUp();
    POINT PointInText(LPARAM packed) const;

    TextEditor m_editor;

private:
    LRESULT OnEditMessage(UINT message, WPARAM wParam, LPARAM lParam);
    LRESULT OnFocus(UINT message, WPARAM wParam, LPARAM lParam);
    void OnScroll(int bar, UINT code);
    void ShowContextMenu(POINT screen);
    void UpdateScrollBars();
    void SetStyleBit(DWORD bit, bool on);
    int LineLength(int character) const;

    RECT m_area; // of the text in the client area
    int m_leftMargin = 2;
    int m_rightMargin = 2;
    wchar_t m_passwordCharacter = 0x25CF; // a dot
    std::wstring m_cue;                   // shown while the control is empty
    bool m_cueWithFocus = false;
    bool m_isCreated = false; // the parent hears nothing before
    bool m_isFrozen = false;  // the program draws nothing for a while
    // They need all of the text laid out, so they wait until it is drawn.
    bool m_scrollBarsAreDue = false;
};

template <class Content> bool RegisterTextControl(std::wstring_view name)
{
    WNDCLASS windowClass = MakeControlClass(name);
    windowClass.hCursor = LoadCursorW(nullptr, IDC_IBEAM);
    return RegisterContentClass<Content>(windowClass);
}
