// Dialogs made from templates, and the exchange of their data with members of the program.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/System/Resource.h"

// One run of an exchange: into the controls, or out of them with a check of what the user has entered.
class CDataExchange
{
public:
    CDataExchange(CWnd* dialog, BOOL saveAndValidate) : m_bSaveAndValidate(saveAndValidate), m_pDlgWnd(dialog) {}

    HWND PrepareCtrl(int id);     // the control that the next steps deal with
    HWND PrepareEditCtrl(int id); // the same; a failure selects its text
    [[noreturn]] void Fail();     // gives the focus to that control and ends the exchange: UpdateData answers FALSE

    BOOL m_bSaveAndValidate;
    CWnd* m_pDlgWnd;
    HWND m_hWndLastControl = nullptr;
    BOOL m_bEditLastControl = FALSE;
};

// What Fail throws. Code between the controls and UpdateData lets it pass.
struct CUserException
{
};

void DDX_Control(CDataExchange* exchange, int id, CWnd& control);
void DDX_Text(CDataExchange* exchange, int id, CString& value);
void DDX_Text(CDataExchange* exchange, int id, int& value);
void DDX_Text(CDataExchange* exchange, int id, UINT& value);
void DDX_Text(CDataExchange* exchange, int id, float& value);
void DDX_Text(CDataExchange* exchange, int id, double& value);
void DDX_Check(CDataExchange* exchange, int id, int& value);
void DDX_Radio(CDataExchange* exchange, int id, int& value); // id: the group's first button; -1: none is chosen
void DDX_CBIndex(CDataExchange* exchange, int id, int& index);
void DDX_LBString(CDataExchange* exchange, int id, CString& value);

// Each checks what the step before has exchanged.
void DDV_MinMaxInt(CDataExchange* exchange, int value, int minimum, int maximum);
void DDV_MinMaxFloat(CDataExchange* exchange, const float& value, float minimum, float maximum);

class CDialog : public CWnd
{
    DECLARE_DYNAMIC(CDialog)
    DECLARE_MESSAGE_MAP()

public:
    CDialog() = default;
    explicit CDialog(UINT templateId, CWnd* parent = nullptr) : m_templateId(templateId), m_pParentWnd(parent) {}

    // Modeless. The dialog shows itself when its template says so.
    virtual BOOL Create(UINT templateId, CWnd* parent = nullptr);
    BOOL CreateIndirect(const DialogTemplate& dialog, CWnd* parent = nullptr, HMODULE module = nullptr);

    // Modal. Ends with EndDialog, whose result is the answer; -1: there was no such dialog.
    BOOL InitModalIndirect(const DialogTemplate& dialog, CWnd* parent = nullptr);
    virtual intptr_t DoModal();
    void EndDialog(int result);

    void MapDialogRect(RECT* rect) const; // from dialog units to pixels
    UINT GetDefID() const;                // the default button; the high word is DC_HASDEFID when there is one
    void SetDefID(UINT id) { SendMessage(DM_SETDEFID, id); }
    void GotoDlgCtrl(CWnd* control) { SendMessage(WM_NEXTDLGCTL, WPARAM(control->m_hWnd), TRUE); }

    virtual BOOL OnInitDialog(); // FALSE: the dialog has given the focus to a control itself
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

protected:
    virtual void OnOK();
    virtual void OnCancel();

    LRESULT HandleInitDialog(WPARAM wParam, LPARAM lParam); // calls OnInitDialog

    UINT m_templateId = 0;
    CWnd* m_pParentWnd = nullptr; // of a modal dialog; null: the main window

private:
    std::optional<DialogTemplate> m_indirect;
    std::optional<int> m_result; // of EndDialog
};
