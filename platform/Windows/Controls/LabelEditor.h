// The edit that appears over the label of a list view's or tree's item while the user changes it.
#pragma once

#include "Windows/Window.h"

#include <functional>
#include <optional>

class LabelEditor
{
public:
    // Called once at the end: with the new text, or with nothing when the user gave up.
    using Done = std::function<void(const std::optional<std::wstring>& text)>;

    HWND Begin(HWND owner, HFONT font, const RECT& label, const std::wstring& text, Done done);
    void End(bool isAccepted);
    HWND Edit() const { return m_edit; } // null when nothing is edited

private:
    static LRESULT Procedure(HWND edit, UINT message, WPARAM wParam, LPARAM lParam);

    HWND m_edit = nullptr;
    WNDPROC m_editProcedure = nullptr;
    Done m_done;
};
