/*
 * Binds the dialog's controls to a working copy of the caller's settings, so that cancelling
 * leaves the original untouched. OK reads the controls into the copy first and then assigns the
 * whole copy back.
 */
#include "Control/DocumentSettings/UCSSettingsDlg.h"

#include "Control/DocumentSettings/NewSystems/Resources.h"

// The settings are held by reference, so the caller's object must outlive the dialog.
QVxUCSSettingsDlg::QVxUCSSettingsDlg(UCSSettings& settings, CWnd* parent)
    : QVxDialogWithFields(IDD_UCS_SETTINGS, nullptr, parent), m_settings(settings), m_edited(settings)
{
    fields.Text(IDC_UCS_PREFIX, m_edited.prefix);
    fields.List(IDC_UCS_DEFAULT_PLANE, m_edited.defaultPlane, {MSG_UCS_XY_PLANE, MSG_UCS_XZ_PLANE, MSG_UCS_YZ_PLANE});
    fields.Check(IDC_UCS_TRIAD, m_edited.showsTriad);
    fields.Check(IDC_UCS_POINT, m_edited.showsPoint);
    fields.Check(IDC_UCS_XY_PLANE, m_edited.showsPlaneXY);
    fields.Check(IDC_UCS_XZ_PLANE, m_edited.showsPlaneXZ);
    fields.Check(IDC_UCS_YZ_PLANE, m_edited.showsPlaneYZ);
    fields.Check(IDC_UCS_X_AXIS, m_edited.showsAxisX);
    fields.Check(IDC_UCS_Y_AXIS, m_edited.showsAxisY);
    fields.Check(IDC_UCS_Z_AXIS, m_edited.showsAxisZ);
}

void QVxUCSSettingsDlg::OnOK()
{
    // When a field is refused, the dialog stays open and the caller's settings keep their old
    // values.
    if (!UpdateData())
        return;
    m_settings = m_edited;
    QVxDialogWithFields::OnOK();
}
