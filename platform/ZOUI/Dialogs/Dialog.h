// The dialog of the framework: comes back where the user left it, and may have a lower part that a button unfolds.
#pragma once

#include "MFC/Dialog.h"

// Kinds of WM_SIZE that tell of the framework's own moves.
constexpr UINT kZOX_DIALOG_SAVED_SIZE_MSG = 0x100;
constexpr UINT kZOX_DIALOG_SAVED_SIZEONLY_MSG = 0x101;

class ZOxDialog : public CDialog
{
    DECLARE_DYNAMIC(ZOxDialog)
    DECLARE_MESSAGE_MAP()

public:
    // What of its place is kept for the next time.
    enum WindowSavedPosOption
    {
        SavesPosition = 1,
        SavesPositionAndSize = 2,
        SavesNothing = 4,
    };

    ZOxDialog() = default;
    explicit ZOxDialog(UINT templateId, CWnd* parent = nullptr) : CDialog(templateId, parent) {}

    int GetManualResize() const { return m_manualResize; } // 0: the user can't change the size
    void SetManualResize(int resize) { m_manualResize = resize; }
    int IsExpanded() const { return m_isExpanded; }
    void OnMoreLess();                                     // goes over to the other form
    static void ForgetPlace(const CString& registryEntry); // that such a dialog had when it was closed

    virtual WindowSavedPosOption GetWindowSavedPosOptions() const { return SavesPosition; }
    virtual UINT GetHelpID() const { return m_templateId; }

    void OnSize(UINT type, int width, int height) { CDialog::OnSize(type, width, height); }
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void OnDestroy();
    void OnSysCommand(UINT command, LPARAM place);
    BOOL OnHelpInfo(HELPINFO* info); // F1 and the help button

protected:
    virtual CString GetRegEntry() const; // under which the place is kept

    // On the screen; empty until the dialog has had the form.
    CRect m_expandedRect, m_collapsedRect;
    int m_isExpanded = 0;
    BOOL m_isContextHelp = FALSE; // the next question for help is about a control

private:
    LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam);
    void ComeBack(); // to where the user left it
    void OnHelpButton() { SendMessage(WM_HELP); }
    bool IsPage() const { return GetStyle() & WS_CHILD; } // whose place is its parent's matter

    int m_manualResize = 1;
};
