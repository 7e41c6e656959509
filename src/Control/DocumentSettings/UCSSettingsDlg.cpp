#include "Control/DocumentSettings/UCSSettingsDlg.h"

#include "Control/DocumentSettings/NewSystems/Resources.h"
#include "JAx/Message.h"

QVxUCSSettingsDlg::QVxUCSSettingsDlg(UCSSettings& settings, CWnd* parent)
    : QVxDialogWithFields(IDD_UCS_SETTINGS, nullptr, parent), m_settings(settings), m_edited(settings)
{
    fields.Add(
        IDC_UCS_PREFIX, [this] { m_prefix.SetWindowText(m_edited.prefix); },
        [this] {
            CString text;
            m_prefix.GetWindowText(text);
            m_edited.prefix = text;
        },
        [this](CDataExchange* exchange) { DDX_Control(exchange, IDC_UCS_PREFIX, m_prefix); });
    fields.Add(
        IDC_UCS_DEFAULT_PLANE, [this] { m_planes.SetCurSel(m_edited.defaultPlane); },
        [this] { m_edited.defaultPlane = std::max(m_planes.GetCurSel(), 0); },
        [this](CDataExchange* exchange) {
            DDX_Control(exchange, IDC_UCS_DEFAULT_PLANE, m_planes);
            if (!exchange->m_bSaveAndValidate && m_planes.GetCount() == 0)
                for (const uint32_t plane : {MSG_UCS_XY_PLANE, MSG_UCS_XZ_PLANE, MSG_UCS_YZ_PLANE})
                    m_planes.AddString(JAxUtil::LoadJAxMessage(plane));
        });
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
    if (!UpdateData())
        return;
    m_settings = m_edited;
    QVxDialogWithFields::OnOK();
}
