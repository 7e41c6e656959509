#include "Command/DimensionFormat/FeatureNotePrecisionDlgs.h"

#include "Command/DimensionFormat/PrecisionRows.h"

using Attribute = ZExNoteAttribute;

bool QVxChamferPrecisionAndTolerancesDlg::s_bIsExpanded = false;
bool QVxBendPrecisionAndTolerancesDlg::s_bIsExpanded = false;
bool QVxPunchPrecisionAndTolerancesDlg::s_bIsExpanded = false;

namespace {

constexpr QVxNotePrecisionDlg::Row kChamferRows[] = {
    PRECISION_ROW(CHAMFER_DIST1, ChamferDist1, CHAMFER_DIST1, CHAMFER_DIST1),
    PRECISION_ROW(CHAMFER_DIST2, ChamferDist2, CHAMFER_DIST2, CHAMFER_DIST2),
    PRECISION_ROW(CHAMFER_ANGLE, ChamferAngle, CHAMFER_ANGLE, CHAMFER_ANGLE)};
constexpr QVxNotePrecisionDlg::Row kBendRows[] = {
    PRECISION_ROW(BEND_RADIUS, BendNoteRadius, BEND_RADIUS, BEND_RADIUS),
    PRECISION_ROW(BEND_ANGLE, BendNoteAngle, BEND_ANGLE, BEND_ANGLE),
    PRECISION_ROW(BEND_KFACTOR, BendNoteKFactor, BEND_KFACTOR, BEND_KFACTOR)};
constexpr QVxNotePrecisionDlg::Row kPunchRows[] = {
    PRECISION_ROW(PUNCH_ANGLE, PunchNoteAngle, PUNCH_ANGLE, PUNCH_ANGLE),
    PRECISION_ROW(PUNCH_DEPTH, PunchNoteDepth, PUNCH_DEPTH, PUNCH_DEPTH)};

constexpr QVxNotePrecisionDlg::Layout kChamferLayout =
    PRECISION_LAYOUT(CHAMFER, kChamferRows, ChamferUseGlobalPrecision);
constexpr QVxNotePrecisionDlg::Layout kBendLayout = PRECISION_LAYOUT(BEND, kBendRows, BendNoteUseGlobalPrecision);
constexpr QVxNotePrecisionDlg::Layout kPunchLayout = PRECISION_LAYOUT(PUNCH, kPunchRows, PunchNoteUseGlobalPrecision);

} // namespace

std::pair<bool, double> DeriveToleranceValue(ZExDimStyle::eTolMethod previous, ZExDimStyle::eTolMethod method,
                                             double nominal, double value, bool usesTolerance, bool isUpper)
{
    constexpr auto kDeviation = ZExDimStyle::eDeviation, kLimits = ZExDimStyle::eLimitsStacked;
    const bool isTyped =
        usesTolerance && (method == kDeviation || method == kLimits || (isUpper && method == ZExDimStyle::eSymmetric));
    if (!isTyped)
        return {false, 0};
    if (method == previous)
        return {true, value};
    if (method == kLimits)
        return {true, previous == kDeviation ? nominal + value : nominal};
    return {true, method == kDeviation && previous == kLimits ? value - nominal : 0};
}

QVxFeatureNotePrecisionDlg::QVxFeatureNotePrecisionDlg(const Layout& layout, QVxDimStylesData& data,
                                                       ZOxSceneDoc* document, CCmdTarget* notifyTarget,
                                                       bool& isExpanded)
    : QVxNotePrecisionDlg(layout, data, document, notifyTarget, nullptr, isExpanded), m_nominal(layout.rows.size())
{
}

QVxFeatureNotePrecisionDlg::Tolerance QVxFeatureNotePrecisionDlg::Read(const Row& row) const
{
    return {ZExDimStyle::eTolMethod(Get(row, Attribute::TolMethod)), Get(row, Attribute::Upper),
            Get(row, Attribute::Lower)};
}

BOOL QVxFeatureNotePrecisionDlg::OnInitDialog()
{
    m_given.clear();
    for (const Row& row : GetRows())
        m_given.push_back(Read(row));
    return QVxNotePrecisionDlg::OnInitDialog();
}

void QVxFeatureNotePrecisionDlg::OnValueTyped(size_t row)
{
    m_given[row] = Read(GetRows()[row]);
}

// Each time anew from what was given: who tries another method, or none, gets his values back with the first.
void QVxFeatureNotePrecisionDlg::EnableControls()
{
    for (size_t i = 0; i < GetRows().size(); ++i) {
        const Row& row = GetRows()[i];
        if (!row.method)
            continue;
        const Tolerance& given = m_given[i];
        const auto derive = [&](double value, bool isUpper) {
            return DeriveToleranceValue(given.method, ZExDimStyle::eTolMethod(Get(row, Attribute::TolMethod)),
                                        m_nominal[i], value, Get(row, Attribute::HasTolerance) != 0, isUpper)
                .second;
        };
        Set(row, Attribute::Upper, derive(given.upper, true));
        Set(row, Attribute::Lower, derive(given.lower, false));
    }
    QVxNotePrecisionDlg::EnableControls();
}

void QVxFeatureNotePrecisionDlg::OnOK()
{
    if (!QVxCommittingCtrl::CommitAll(*this))
        return;
    for (const Row& row : GetRows())
        if (row.method && !Get(row, Attribute::HasTolerance))
            Set(row, Attribute::TolMethod, ZExDimStyle::eSymmetric);
    QVxNotePrecisionDlg::OnOK();
}

QVxChamferPrecisionAndTolerancesDlg::QVxChamferPrecisionAndTolerancesDlg(QVxDimStylesData& data, ZOxSceneDoc* document,
                                                                         CCmdTarget* notifyTarget)
    : QVxFeatureNotePrecisionDlg(kChamferLayout, data, document, notifyTarget, s_bIsExpanded)
{
}

QVxBendPrecisionAndTolerancesDlg::QVxBendPrecisionAndTolerancesDlg(QVxDimStylesData& data, ZOxSceneDoc* document,
                                                                   CCmdTarget* notifyTarget)
    : QVxFeatureNotePrecisionDlg(kBendLayout, data, document, notifyTarget, s_bIsExpanded)
{
}

QVxPunchPrecisionAndTolerancesDlg::QVxPunchPrecisionAndTolerancesDlg(QVxDimStylesData& data, ZOxSceneDoc* document,
                                                                     CCmdTarget* notifyTarget)
    : QVxFeatureNotePrecisionDlg(kPunchLayout, data, document, notifyTarget, s_bIsExpanded)
{
}
