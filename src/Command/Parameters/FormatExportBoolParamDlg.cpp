#include "Command/Parameters/FormatExportBoolParamDlg.h"

#include "Command/Parameters/ExportFormat/Resources.h"
#include "Command/Parameters/Resources.h"
#include "QvSrv/Parameters/ExportFormat.h"
#include "Util/UIUtil.h"
#include "WyKernel/SimpleParameters.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxFormatExportBoolParamDlg, QVxDialog)
ON_CBN_SELCHANGE(IDC_EXPORT_TYPE, UpdatePreview)
END_MESSAGE_MAP()

QVxFormatExportBoolParamDlg::QVxFormatExportBoolParamDlg(const TQuRef<KYxBool>& parameter, CWnd* parent)
    : QVxDialog(IDD_BOOLEAN_EXPORT_FORMAT, nullptr, parent), m_parameter(parameter)
{
}

void QVxFormatExportBoolParamDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_EXPORT_TYPE, m_types);
    DDX_Control(exchange, IDC_EXPORT_APPLY_TO_ALL, m_applyToAll);
}

BOOL QVxFormatExportBoolParamDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    const std::pair<uint32_t, KYxExportFormat::EType> types[] = {
        {MSG_EXPORT_TEXT, KYxExportFormat::Text},
        {MSG_EXPORT_NUMBER, KYxExportFormat::Number},
        {MSG_EXPORT_YES_OR_NO, KYxExportFormat::YesOrNo},
    };
    const auto stored = TQu::FindAttribute<KYxFormatExportParamAttribute>(*m_parameter);
    const KYxExportFormat::EType chosen = stored ? stored->GetFormat().type : KYxExportFormat::YesOrNo;
    for (const auto& [text, type] : types) {
        const int index = QVxUIUtil::LoadAString(m_types, JAxStringResource(text), type);
        if (type == chosen)
            m_types.SetCurSel(index);
    }
    UpdatePreview();
    return TRUE;
}

KYxExportFormat::EType QVxFormatExportBoolParamDlg::GetChosenType() const
{
    return static_cast<KYxExportFormat::EType>(m_types.GetItemData(m_types.GetCurSel()));
}

void QVxFormatExportBoolParamDlg::UpdatePreview()
{
    const bool value = m_parameter->GetValue();
    std::wstring text = JAx::LoadJAxMessage(value ? MSG_PARAM_TRUE : MSG_PARAM_FALSE);
    if (GetChosenType() == KYxExportFormat::Number)
        text = value ? L"1" : L"0";
    else if (GetChosenType() == KYxExportFormat::YesOrNo)
        text = JAx::LoadJAxMessage(value ? MSG_EXPORT_YES : MSG_EXPORT_NO);
    SetDlgItemText(IDC_EXPORT_PREVIEW, text);
}

void QVxFormatExportBoolParamDlg::OnOK()
{
    QVxFormatExportParamData data;
    data.SetType(GetChosenType());
    data.SetApplyToAll(m_applyToAll.GetCheck() == BST_CHECKED);
    KAxDocUtil::DocumentOf(m_parameter)->ProcessChangeRequest(*MakeCounted<FormatExportParamReq>(m_parameter, data));
    QVxDialog::OnOK();
}
