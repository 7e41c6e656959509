#include "Command/Document/DeleteNodesDlg.h"

#include "Command/Document/Resources.h"

namespace {
constexpr UINT kKindBoxes[] = {IDC_DELETE_SKETCHES, IDC_DELETE_FEATURES, IDC_DELETE_WORK_FEATURES};
constexpr int kKindSwatches[] = {IDC_DELETE_SKETCHES_COLOR, IDC_DELETE_FEATURES_COLOR, IDC_DELETE_WORK_FEATURES_COLOR};
} // namespace

BEGIN_MESSAGE_MAP(QVxDeleteNodesDlg, QVxDialog)
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

QVxDeleteNodesDlg::QVxDeleteNodesDlg(const Kinds<bool>& exist, const Kinds<JOxColor>& colors, CWnd* parent)
    : QVxDialog(IDD_DELETE_NODES, nullptr, parent), m_exist(exist)
{
    for (size_t i = 0; i < colors.size(); ++i)
        m_brushes[i].CreateSolidBrush(
            RGB(int(colors[i].red * 255), int(colors[i].green * 255), int(colors[i].blue * 255)));
}

BOOL QVxDeleteNodesDlg::OnInitDialog()
{
    const BOOL setsFocus = QVxDialog::OnInitDialog();
    for (size_t i = 0; i < m_exist.size(); ++i) {
        GetDlgItem(kKindBoxes[i])->EnableWindow(m_exist[i]);
        CheckDlgButton(kKindBoxes[i], m_exist[i]);
    }
    return setsFocus;
}

void QVxDeleteNodesDlg::OnOK()
{
    QVxDialog::OnOK();
    for (size_t i = 0; i < m_chosen.size(); ++i)
        m_chosen[i] = IsDlgButtonChecked(kKindBoxes[i]) == BST_CHECKED;
}

HBRUSH QVxDeleteNodesDlg::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    const HBRUSH brush = QVxDialog::OnCtlColor(dc, control, type);
    const auto swatch = std::ranges::find(kKindSwatches, control ? control->GetDlgCtrlID() : 0);
    const size_t kind = size_t(swatch - std::begin(kKindSwatches));
    return kind < m_exist.size() && m_exist[kind] ? HBRUSH(m_brushes[kind]) : brush;
}
