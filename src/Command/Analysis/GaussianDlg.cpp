/*
 * Adds a choice of curvature channel and a measured range to the colour dialog. A new channel is
 * written to the data at once and reported as a changed value. The range is measured on request
 * for that channel over the current picks, and its ends are passed to the base class as text. The
 * base class also gets setters that take the limits as text and write them to the data.
 */
#include "Command/Analysis/GaussianDlg.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/Colors/Resources.h"
#include "Command/Analysis/CurvatureRange.h"
#include "JAx/Message.h"
#include "MFC/App.h"

BEGIN_MESSAGE_MAP(QVxATGaussianDialog, QVxATColorDialog)
ON_CBN_SELCHANGE(IDC_GAUSSIAN_CHANNEL, OnChannel)
ON_BN_CLICKED(IDC_GAUSSIAN_RANGE, OnComputeRange)
END_MESSAGE_MAP()

namespace {
constexpr double kLargestRatio = 1e10;

const QVxATKind s_gaussians(QVxATData::Gaussian, [](QVxATCmdState& owner, QVxATData& data) {
    return std::make_unique<QVxATGaussianDialog>(owner, static_cast<QVxATGaussianData&>(data));
});

// Writes three decimals and drops the sign of a value that rounds to zero: -0.0004 would become
// -0.000 and is written as 0.000, while -0.0006 stays -0.001.
CString WriteRatio(double value)
{
    CString text;
    text.Format(L"%.3f", value);
    return text == L"-0.000" ? CString(L"0.000") : text;
}
} // namespace

// Both limits get the same wide bounds on either side of zero, since curvatures can be negative.
// The setters refer to the data, which has to outlive the dialog.
QVxATGaussianDialog::QVxATGaussianDialog(QVxATCmdState& owner, QVxATGaussianData& data)
    : QVxATColorDialog(
          IDD_GAUSSIAN_ANALYSIS, &owner, data,
          {.name = IDC_GAUSSIAN_NAME,
           .allBodies = IDC_GAUSSIAN_ALL_BODIES,
           .faces = IDC_GAUSSIAN_FACES,
           .bodies = IDC_GAUSSIAN_BODIES,
           .groups = IDC_GAUSSIAN_GROUPS,
           .select = IDC_GAUSSIAN_SELECT,
           .facetLength = IDC_GAUSSIAN_FACET_LENGTH,
           .apply = IDC_GAUSSIAN_APPLY},
          data.Values().isGradient,
          {.gradient = IDC_GAUSSIAN_GRADIENT,
           .bar = IDC_GAUSSIAN_COLORS,
           .picture = IDC_GAUSSIAN_PICTURE,
           .bitmap = IDB_GAUSSIAN_ANALYSIS,
           .valueType = QVxRealEditCtrl::Number,
           .unit = data.GetExpectedUnit(),
           .start = {IDC_GAUSSIAN_MINIMUM, MSG_GAUSSIAN_MINIMUM, L"Gaussian Min Ratio", -kLargestRatio, kLargestRatio,
                     data.GetMinRatio(), [&data](const std::wstring& text) { data.SetMinRatio(text); }},
           .end = {IDC_GAUSSIAN_MAXIMUM, MSG_GAUSSIAN_MAXIMUM, L"Gaussian Max Ratio", -kLargestRatio, kLargestRatio,
                   data.GetMaxRatio(), [&data](const std::wstring& text) { data.SetMaxRatio(text); }}}),
      m_gaussian(data)
{
}

void QVxATGaussianDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxATColorDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_GAUSSIAN_CHANNEL, m_channel);
}

BOOL QVxATGaussianDialog::OnInitDialog()
{
    const BOOL isFocusFree = QVxATColorDialog::OnInitDialog();
    // The order of these names has to match the values of EDisplayChannel, because the channel
    // serves as the index in the list here and OnChannel turns the index back into a channel.
    // Sorting the list or putting a name in between would select the wrong channel.
    for (const uint32_t channel : {MSG_GAUSSIAN_CURVATURE, MSG_MEAN_CURVATURE, MSG_MAXIMUM_CURVATURE})
        m_channel.AddString(JAxUtil::LoadJAxMessage(channel));
    m_channel.SetCurSel(m_gaussian.GetDisplayChannel());
    return isFocusFree;
}

void QVxATGaussianDialog::OnChannel()
{
    m_gaussian.SetDisplayChannel(QVxATGaussianData::EDisplayChannel(m_channel.GetCurSel()));
    OnValueChanged();
}

void QVxATGaussianDialog::OnComputeRange()
{
    // Measuring may have to facet whole bodies; the wait cursor goes away by itself at the end of
    // the function.
    const CWaitCursor wait;
    const QVxATCurvatureRange range(m_gaussian, *GetOwner()->GetATSelectionSet());
    // With nothing to measure the limits stay as they were. Otherwise the start values of the
    // range, the largest and lowest double, would end up in the fields.
    if (!range.IsEmpty())
        SetLimits(WriteRatio(range.GetLeast()), WriteRatio(range.GetGreatest()));
}
