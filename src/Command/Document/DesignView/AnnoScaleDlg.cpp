#include "Command/Document/DesignView/AnnoScaleDlg.h"

#include "Command/Document/DesignView/Resources.h"
#include "Command/Document/DesignView/ViewScales.h"
#include "MFC/DC.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(QVxScaleComboBox, CComboBox)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

void QVxScaleComboBox::SetValid(bool isValid)
{
    if (std::exchange(m_isValid, isValid) != isValid)
        Invalidate();
}

HBRUSH QVxScaleComboBox::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    constexpr COLORREF kRed = RGB(255, 0, 0);
    const HBRUSH brush = CComboBox::OnCtlColor(dc, control, type);
    if (type == WM_CTLCOLOREDIT - WM_CTLCOLORMSGBOX && !m_isValid)
        dc->SetTextColor(kRed);
    return brush;
}

BEGIN_MESSAGE_MAP(QVxDesignViewAnnoScaleDlg, QVxDialog)
ON_CBN_SELCHANGE(IDC_ANNOTATION_SCALE, OnChosen)
ON_CBN_SELENDOK(IDC_ANNOTATION_SCALE, OnChosen)
ON_CBN_EDITCHANGE(IDC_ANNOTATION_SCALE, OnTyped)
END_MESSAGE_MAP()

QVxDesignViewAnnoScaleDlg::QVxDesignViewAnnoScaleDlg(double scale, CCmdTarget* notifyTarget)
    : QVxDialog(IDD_ANNOTATION_SCALE, notifyTarget), m_value(scale)
{
}

void QVxDesignViewAnnoScaleDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ANNOTATION_SCALE, m_scale);
    DDX_Control(exchange, IDOK, m_ok);
    DDX_Control(exchange, IDCANCEL, m_cancel);
}

BOOL QVxDesignViewAnnoScaleDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    const auto& scales = GetPredefinedAnnoScales();
    for (const auto& [value, label] : scales)
        m_scale.AddString(label);
    constexpr double kSame = 1e-6;
    const auto found =
        std::ranges::find_if(scales, [&](const auto& each) { return std::abs(each.first - m_value) < kSame; });
    CString text;
    if (found != scales.end()) {
        text = found->second;
        m_scale.SetCurSel(int(found - scales.begin()));
    } else {
        text.Format(L"%.6g", m_value);
        m_scale.SetWindowText(text);
    }
    Check(text);
    m_ok.EnableWindow(FALSE); // until there is another one
    return TRUE;
}

void QVxDesignViewAnnoScaleDlg::Check(const CString& text)
{
    double scale = 0;
    std::wstring typed = text;
    m_scale.SetValid(ParseAnnoScaleText(scale, typed));
    m_ok.EnableWindow(m_scale.IsValid());
}

void QVxDesignViewAnnoScaleDlg::OnChosen()
{
    CString text;
    if (const int chosen = m_scale.GetCurSel(); chosen >= 0)
        m_scale.GetLBText(chosen, text);
    Check(text);
}

void QVxDesignViewAnnoScaleDlg::OnTyped()
{
    Check(::GetWindowText(m_scale.m_hWnd));
}

void QVxDesignViewAnnoScaleDlg::OnOK()
{
    std::wstring text = ::GetWindowText(m_scale.m_hWnd);
    if (ParseAnnoScaleText(m_value, text)) {
        QVxDialog::OnOK();
        return;
    }
    m_scale.SetValid(false);
    m_scale.SetFocus();
}
