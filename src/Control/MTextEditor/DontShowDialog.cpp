/*
 * Shows a dialog unless the user has ticked its check box before. DoModal notes whether showing is
 * forced, OnInitDialog reads the stored choice and ends an unwanted dialog at once, and OnDestroy
 * stores the state of the box. The caption names the registry value, so dialogs with the same
 * caption share one choice.
 */
#include "Control/MTextEditor/DontShowDialog.h"

#include "Control/MTextEditor/RegistryAccess.h"
#include "Main/GlobalConstants.h"
#include "Main/LibrarySetup.h"

IMPLEMENT_DYNAMIC(CDontShowDialog, PkPxCMvUiDialogProxy)

BEGIN_MESSAGE_MAP(CDontShowDialog, PkPxCMvUiDialogProxy)
ON_WM_DESTROY()
END_MESSAGE_MAP()

static const QVxLibrarySetup s_setup([] { CDontShowDialog::SetRegistryRoot(kTextRegistryKey); }, [] {});

void CDontShowDialog::SetRegistryRoot(std::wstring_view key)
{
    kDiscretionaryDialogsKey = std::wstring(key) + L"\\Discretionary Dialogs";
}

intptr_t CDontShowDialog::DoModal(bool force)
{
    m_isForced = force;
    return PkPxCMvUiDialogProxy::DoModal();
}

BOOL CDontShowDialog::OnInitDialog()
{
    PkPxCMvUiDialogProxy::OnInitDialog();
    m_isUnwanted = !ShouldShow();
    if (m_isUnwanted && !m_isForced)
        EndDialog(kNotShown);
    CheckDlgButton(m_checkBoxId, m_isUnwanted);
    return TRUE;
}

void CDontShowDialog::OnDestroy()
{
    // A dialog that ended unseen leaves the stored choice untouched; a forced one stores it anew.
    const bool wasShown = !m_isUnwanted || m_isForced;
    if (wasShown)
        SaveShowState(); // while the check box is still there
    PkPxCMvUiDialogProxy::OnDestroy();
}

bool CDontShowDialog::ShouldShow() const
{
    CString caption;
    GetWindowText(caption);
    const CRegistryAccess choices(HKEY_CURRENT_USER, kDiscretionaryDialogsKey);
    // No value yet means show. The value is the opposite of the box: ticked stores 0.
    return choices.ValueType(caption) == REG_NONE || choices.GetDWORD(caption) != 0;
}

void CDontShowDialog::SaveShowState() const
{
    CString caption;
    GetWindowText(caption);
    CRegistryWriteAccess(HKEY_CURRENT_USER, kDiscretionaryDialogsKey)
        .SetDWORD(caption, !IsDlgButtonChecked(m_checkBoxId));
}
