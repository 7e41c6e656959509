/*
 * Edits a tolerance through two signed deviations, m_upper and m_lower, which stand between the
 * controls and the request. OnCommand turns a notification into a change of these or of the
 * request, and Update then works out what the type dictates and writes it back to the controls.
 * DoDataExchange has to attach the controls before Initialize fills them. Apply validates nothing,
 * so Check has to come before it.
 */
#include "Control/Dimension/UIToleranceSupport.h"

#include "Control/Dimension/Resources.h"
#include "Control/DocumentSettings/StandardTolerancePage.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Dialog.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Windows/Controls/ControlClasses.h"
#include "WyKernel/StandardToleranceTables.h"

#include <algorithm>

namespace {

using Info = KYxRealToleranceInfo;
using Tables = KYxStandardToleranceTables;

struct ToleranceType
{
    Info::EToleranceDisplayType type;
    uint32_t name;
};
// The position in this table is also the row in the list, so OnType would pick wrong types if the
// list sorted its rows. The fits must stay last, because Initialize stops at FitsStacked for
// values that are no lengths: an angle gets the rows 0 to 7, up to Minimum.
constexpr ToleranceType kTypes[] = {
    {Info::Default, MSG_TOLERANCE_DEFAULT},
    {Info::Basic, MSG_TOLERANCE_BASIC},
    {Info::Symmetric, MSG_TOLERANCE_SYMMETRIC},
    {Info::Deviation, MSG_TOLERANCE_DEVIATION},
    {Info::LimitsStacked, MSG_TOLERANCE_LIMITS_STACKED},
    {Info::LimitsLinear, MSG_TOLERANCE_LIMITS_LINEAR},
    {Info::Maximum, MSG_TOLERANCE_MAXIMUM},
    {Info::Minimum, MSG_TOLERANCE_MINIMUM},
    {Info::FitsStacked, MSG_TOLERANCE_FITS_STACKED},
    {Info::FitsLinear, MSG_TOLERANCE_FITS_LINEAR},
    {Info::FitsLimits, MSG_TOLERANCE_FITS_LIMITS},
    {Info::FitsTolerance, MSG_TOLERANCE_FITS_TOLERANCE},
};

// Read both ways: Initialize finds the button for a setting, OnCommand the setting for a button.
constexpr std::pair<UINT, Info::EComputeType> kComputeModes[] = {
    {IDC_TOLERANCE_USE_NOMINAL, Info::Nominal},
    {IDC_TOLERANCE_USE_UPPER, Info::Upper},
    {IDC_TOLERANCE_USE_LOWER, Info::Lower},
    {IDC_TOLERANCE_USE_MEDIAN, Info::Median},
};

constexpr double kResolution = 1e-9; // limits have as many digits as they were typed with

} // namespace

// ReadDeviation already runs here and uses m_units and m_unit, so the class has to declare these
// before m_upper and m_lower. The nominal value is read once, and limits and tables refer to it
// from then on. A tolerance without a shaft class counts as one of a hole, also when it has no
// class at all.
QVxUIToleranceSupport::QVxUIToleranceSupport(CWnd& dialog, RVECModifyToleranceReq& request,
                                             const TQuRef<KYxUnitManager>& units, const KYxUnitComplex& unit,
                                             QVxRealEditCtrlBase::EValueType valueType)
    : m_dialog(dialog), m_request(request), m_units(units), m_unit(unit), m_nominal(request.GetNominalValue()),
      m_upper(ReadDeviation(Tolerance().upper, true)), m_lower(ReadDeviation(Tolerance().lower, false)),
      m_isHoleActive(Tolerance().shaftClass.empty()), m_valueEdit(units, unit, valueType),
      m_upperEdit(units, unit, valueType), m_lowerEdit(units, unit, valueType)
{
    m_valueEdit.SetFlyOutPresent(false);
    for (QVxRealEditCtrl* edit : {&m_upperEdit, &m_lowerEdit})
        edit->SetDrawingDimEdit(true); // nothing in the view is measured for it
}

auto QVxUIToleranceSupport::ReadDeviation(const std::wstring& text, bool isUpper) const -> Deviation
{
    double value = 0;
    KYxUnitUtil::EqnIsDouble(text, value, KYxUnitContext(m_units), &m_unit);
    // A zero gets the sign of its side: 0 is kept as plus as the upper deviation and as minus as
    // the lower one. A value of -0.1 gives size 0.1 and a minus on either side.
    return {std::abs(value), value < 0 || (value == 0 && !isUpper)};
}

bool QVxUIToleranceSupport::ShowsLimits() const
{
    const auto type = Tolerance().type;
    // FitsLimits is a fit too: its fields show limits, but these come from the tables and can't be
    // typed.
    return type == Info::LimitsStacked || type == Info::LimitsLinear || type == Info::FitsLimits;
}

bool QVxUIToleranceSupport::IsValueTyped() const
{
    const auto type = Tolerance().type;
    // Relies on the order of the enum: whatever lies between Symmetric and LimitsLinear counts as
    // typed.
    return type >= Info::Symmetric && type <= Info::LimitsLinear;
}

// --- The controls ----------------------------------------------------------------------------------------------------

void QVxUIToleranceSupport::DoDataExchange(CDataExchange* exchange)
{
    DDX_RealEditCtrl(exchange, IDC_TOLERANCE_VALUE, m_valueEdit, L"Set Tolerance", L"Value");
    DDX_RealEditCtrl(exchange, IDC_TOLERANCE_UPPER, m_upperEdit, L"Set Tolerance", L"Upper");
    DDX_RealEditCtrl(exchange, IDC_TOLERANCE_LOWER, m_lowerEdit, L"Set Tolerance", L"Lower");
    DDX_Control(exchange, IDC_TOLERANCE_TYPE, m_types);
    DDX_Control(exchange, IDC_TOLERANCE_PRECISION, m_precisions);
    DDX_Control(exchange, IDC_TOLERANCE_HOLE, m_holes);
    DDX_Control(exchange, IDC_TOLERANCE_SHAFT, m_shafts);
}

void QVxUIToleranceSupport::Initialize()
{
    const bool isLength = m_unit.GetSimpleUnit().Type() == KYxUnitSimple::Length;
    // Has to come before the loop below, which adds no row for a fit here. The list would show its
    // first row while the request still held the fit.
    if (!isLength && IsFit()) // the standard has fits for lengths only
        m_request.SetToleranceType(Info::Default);
    for (const auto& [type, name] : kTypes) {
        if (!isLength && type == Info::FitsStacked)
            break; // fits come last
        const int index = m_types.AddString(JAxUtil::LoadJAxMessage(name));
        // The first row is selected as a fallback and gives way when a later row matches the
        // request.
        if (type == Tolerance().type || index == 0)
            m_types.SetCurSel(index);
    }
    for (int decimals = 0; decimals <= QVxStandardTolerancePage::kMaxPrecision; ++decimals)
        m_precisions.AddString(QVxStandardTolerancePage::GetPrecisionSample(decimals));
    int precision = Tolerance().precision;
    const KYxUnitContext units(m_units);
    // A negative precision is replaced by the display setting, but only in the list: the request
    // gets a precision when the user picks one.
    if (const KYxUnitDisplaySettings* settings = units.DisplaySettings(); settings && precision < 0) {
        const bool isAngle = m_unit.GetSimpleUnit().Type() == KYxUnitSimple::Angle;
        precision = isAngle ? settings->angularPrecision : settings->linearPrecision;
    }
    // Without settings a negative precision shows as 0 decimals. An index beyond the rows would
    // leave nothing selected.
    m_precisions.SetCurSel(std::clamp(precision, 0, QVxStandardTolerancePage::kMaxPrecision));
    for (QVxFitCombo* list : {&m_holes, &m_shafts})
        list->Fill(isLength ? m_nominal : 0);
    const auto* mode =
        std::ranges::find(kComputeModes, Tolerance().setting, [](const auto& each) { return each.second; });
    if (mode != std::end(kComputeModes))
        m_dialog.CheckDlgButton(int(mode->first), BST_CHECKED);
    Update();
}

void QVxUIToleranceSupport::SelectClasses()
{
    // The side that isn't active gets the empty name, so that one class at most is shown. Outside
    // a fit both lists are set, even over unfinished typing.
    const auto select = [this](QVxFitCombo& list, const std::wstring& name) {
        if (!IsFit() || list.HasChoice()) // what was typed and is no class stays to be mended
            list.Select(name);
    };
    select(m_holes, m_isHoleActive ? Tolerance().holeClass : std::wstring());
    select(m_shafts, m_isHoleActive ? std::wstring() : Tolerance().shaftClass);
}

void QVxUIToleranceSupport::TakeFromTables()
{
    const auto found = m_isHoleActive ? Tables::GetHoleTolerance(Tolerance().holeClass, m_nominal)
                                      : Tables::GetShaftTolerance(Tolerance().shaftClass, m_nominal);
    // A class that the tables don't have for this size gives default deviations, not an error;
    // Check is what tells the user.
    const Tables::Deviations deviations = found.value_or(Tables::Deviations());
    m_upper = {std::abs(deviations.upper), deviations.upper < 0};
    // Here 0 counts as negative, above it doesn't. H7, whose lower deviation is 0, therefore shows
    // a plus for the upper and a minus for the lower one.
    m_lower = {std::abs(deviations.lower), deviations.lower <= 0};
}

void QVxUIToleranceSupport::Update()
{
    // The deviations are settled before anything is shown. Maximum and Minimum set both sizes to
    // 0, so going back to Deviation starts from 0. Symmetric follows the upper size: an upper one
    // of 0.2 makes the lower one -0.2, and a minus on the upper one is dropped.
    const auto type = Tolerance().type;
    if (IsFit())
        TakeFromTables();
    else if (type == Info::Maximum || type == Info::Minimum)
        m_upper.size = m_lower.size = 0;
    else if (type == Info::Symmetric)
        m_upper.isNegative = false, m_lower = {m_upper.size, true};

    // Writing to an edit sends EN_CHANGE to the dialog. While the flag is set OnCommand ignores
    // it; otherwise these texts would be taken for typing and change the deviations.
    m_isWriting = true;
    ShowValue();
    ShowDeviation(m_upperEdit, m_upper, IDC_TOLERANCE_UPPER_SIGN);
    ShowDeviation(m_lowerEdit, m_lower, IDC_TOLERANCE_LOWER_SIGN);
    m_isWriting = false;
    SelectClasses();

    const auto enable = [this](std::initializer_list<UINT> ids, bool isEnabled) {
        for (const UINT id : ids)
            m_dialog.GetDlgItem(int(id))->EnableWindow(isEnabled);
    };
    enable({IDC_TOLERANCE_VALUE}, false);
    enable({IDC_TOLERANCE_UPPER, IDC_TOLERANCE_UPPER_LABEL}, IsValueTyped());
    enable({IDC_TOLERANCE_LOWER, IDC_TOLERANCE_LOWER_LABEL}, IsValueTyped() && type != Info::Symmetric);
    // Only Deviation lets the user choose the signs. With limits they follow from the typed value,
    // and with Symmetric they are fixed.
    enable({IDC_TOLERANCE_UPPER_SIGN, IDC_TOLERANCE_LOWER_SIGN}, type == Info::Deviation);
    enable({IDC_TOLERANCE_HOLE, IDC_TOLERANCE_HOLE_LABEL, IDC_TOLERANCE_SHAFT, IDC_TOLERANCE_SHAFT_LABEL}, IsFit());
}

// A text that means the value already stays as the user has typed it. So does one that means none, for him to mend.
void QVxUIToleranceSupport::ShowDeviation(QVxRealEditCtrl& edit, const Deviation& deviation, UINT signId)
{
    // With a nominal value of 10 and a deviation of -0.2, a limit shows as 9.8, while a size shows
    // as 0.2 with the minus beside it.
    const double shown = ShowsLimits() ? m_nominal + deviation.Value() : deviation.size;
    // A limit can lie below 0, such as 0.1 - 0.3 = -0.2. A size can't, since its sign is kept
    // apart.
    if (ShowsLimits())
        edit.ClearLowerRange();
    else
        edit.SetLowerRange(0, true);
    double value = 0;
    const bool hasValue = edit.GetValueAsReal(value);
    // The lower field of a symmetric tolerance only mirrors the upper one, so unreadable text in
    // it is replaced and not left to be mended.
    const bool isTyped = IsValueTyped() && (&edit == &m_upperEdit || Tolerance().type != Info::Symmetric);
    if (hasValue ? value != shown : !isTyped || edit.GetWindowTextLength() == 0)
        edit.SetValue(shown);
    m_dialog.SetDlgItemText(int(signId), deviation.isNegative ? L"-" : L"+");
}

// --- What the user does ----------------------------------------------------------------------------------------------

bool QVxUIToleranceSupport::OnCommand(UINT id, UINT notification)
{
    // The list has no window until DoDataExchange has attached it; notifications that come earlier
    // are ignored.
    if (m_isWriting || !m_types.m_hWnd)
        return false;
    const bool isClass = id == IDC_TOLERANCE_HOLE || id == IDC_TOLERANCE_SHAFT;
    // False doesn't prove that the id is a lower one, so the cases below check the id before they
    // use it.
    const bool isUpper = id == IDC_TOLERANCE_UPPER || id == IDC_TOLERANCE_UPPER_SIGN;
    const bool isValue = id == IDC_TOLERANCE_UPPER || id == IDC_TOLERANCE_LOWER;
    switch (notification) {
    case BN_CLICKED:
        if (const auto* mode = std::ranges::find(kComputeModes, id, [](const auto& each) { return each.first; });
            mode != std::end(kComputeModes)) {
            m_request.SetToleranceSetting(mode->second);
            return true;
        }
        if (id != IDC_TOLERANCE_UPPER_SIGN && id != IDC_TOLERANCE_LOWER_SIGN)
            return false;
        (isUpper ? m_upper : m_lower).isNegative ^= true;
        Update();
        return true;
    case CBN_SELCHANGE:
        if (id == IDC_TOLERANCE_PRECISION) {
            // The rows were added from 0 decimals upwards, so the row is the number of decimals.
            m_request.SetPrecision(m_precisions.GetCurSel());
            return true;
        }
        if (isClass)
            OnClass(id == IDC_TOLERANCE_HOLE);
        // Choosing the present type again is no change: OnType returns false for it.
        return isClass || (id == IDC_TOLERANCE_TYPE && OnType());
    case CBN_EDITCHANGE:
        if (isClass && (id == IDC_TOLERANCE_HOLE ? m_holes : m_shafts).SelectTyped())
            OnClass(id == IDC_TOLERANCE_HOLE);
        return isClass; // also what can't be taken is a change, which OK refuses
    case EN_CHANGE:
        // Text that can't be read leaves the deviation as it was but still counts as a change.
        // Update isn't called, so nothing is rewritten under the user's hands before the field
        // loses the focus.
        if (isValue)
            OnTyped(isUpper ? m_upperEdit : m_lowerEdit, isUpper ? m_upper : m_lower);
        return isValue;
    case EN_KILLFOCUS:
        if (double value = 0; isValue && (isUpper ? m_upperEdit : m_lowerEdit).GetValueAsReal(value))
            Update(); // what is wrong stays, so that the user can mend it
        return false;
    default:
        return false;
    }
}

bool QVxUIToleranceSupport::OnType()
{
    const int index = m_types.GetCurSel();
    if (index < 0 || kTypes[index].type == Tolerance().type)
        return false;
    m_request.SetToleranceType(kTypes[index].type);
    // The tables need a class to look up, so H7 is put in when the request has none. A class that
    // is already there is kept.
    if (IsFit() && Tolerance().holeClass.empty() && Tolerance().shaftClass.empty()) {
        m_isHoleActive = true;
        m_request.SetFitClasses(L"H7", {});
    }
    Update();
    return true;
}

// A fit has one class: none only says that it is the other one's.
void QVxUIToleranceSupport::OnClass(bool isHole)
{
    if (const std::wstring name = (isHole ? m_holes : m_shafts).GetClass(); !name.empty()) {
        // Set before Update, which chooses the table and the list to select in by this flag.
        m_isHoleActive = isHole;
        m_request.SetFitClasses(isHole ? name : std::wstring(), isHole ? std::wstring() : name);
        (isHole ? m_shafts : m_holes).Select({});
    }
    Update();
}

bool QVxUIToleranceSupport::OnTyped(const QVxRealEditCtrl& edit, Deviation& deviation)
{
    double value = 0;
    if (edit.IsEmptyValue() || !const_cast<QVxRealEditCtrl&>(edit).GetValueAsReal(value))
        return false;
    // A typed size leaves the sign alone, which has its own button.
    if (!ShowsLimits()) {
        deviation.size = value;
        return true;
    }
    value -= m_nominal;
    // With a nominal value of 10, typing 9.8 gives size 0.2 with a minus, and typing 10 gives 0
    // with the sign of its side. The side is told by address, so callers must pass m_upper or
    // m_lower itself, not a copy.
    deviation = {std::abs(value), value < 0 || (value == 0 && &deviation == &m_lower)};
    return true;
}

// --- The result ------------------------------------------------------------------------------------------------------

std::wstring QVxUIToleranceSupport::FindFaultOfFit(const QVxFitCombo& list) const
{
    const std::wstring name = list.GetTyped();
    const bool isHole = &list == &m_holes;
    if (list.HasChoice())
        return {};
    const auto turn = [&](auto change) {
        std::wstring turned = name;
        std::ranges::transform(turned, turned.begin(), [&](wchar_t c) { return wchar_t(change(wint_t(c))); });
        return turned;
    };
    // Holes are written in capitals and shafts in small letters. If h7 is typed for a hole and H7
    // exists for this size, the message names both; otherwise it says that the class doesn't go
    // with the size.
    const std::wstring own = isHole ? turn(std::towupper) : turn(std::towlower);
    if (own != name &&
        (isHole ? Tables::IsValidHoleTolerance(own, m_nominal) : Tables::IsValidShaftTolerance(own, m_nominal)))
        return JAx::LoadJAxMessage(isHole ? MSG_FIT_OF_HOLES : MSG_FIT_OF_SHAFTS, own, name);
    return JAx::LoadJAxMessage(MSG_TOLERANCE_TOO_LARGE, name, std::wstring(m_valueEdit.GetValueText()));
}

bool QVxUIToleranceSupport::Check()
{
    // Only two values typed independently can cross. An upper deviation of 0.1 with a lower one of
    // 0.2 is refused; equal ones pass.
    if (IsValueTyped() && Tolerance().type != Info::Symmetric && m_upper.Value() < m_lower.Value()) {
        AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_TOLERANCE_CROSSED));
        m_upperEdit.SetFocus();
        return false;
    }
    for (QVxFitCombo* list : {&m_holes, &m_shafts})
        if (const std::wstring fault = IsFit() ? FindFaultOfFit(*list) : std::wstring(); !fault.empty()) {
            AfxMessageBox(fault);
            list->SetFocus();
            return false;
        }
    return true;
}

std::wstring QVxUIToleranceSupport::MakeText(const QVxRealEditCtrl& edit, const Deviation& deviation) const
{
    const KYxUnitContext units(m_units);
    // The field shows a limit here, or a number from the tables, so the deviation is written out
    // instead of the field's text.
    if (ShowsLimits() || IsFit())
        return QVxUnitUtil::WriteExactly(units, deviation.Value(), m_unit, kResolution);
    const std::wstring text = edit.GetValueText();
    if (!deviation.isNegative || deviation.size == 0)
        return text;
    double value = 0;
    const bool isNumber =
        KYxUnitUtil::IsValidEqn(text, value, units, &m_unit, nullptr, false) == KYxUnitUtil::NumberEquation;
    // The brackets make the minus cover a whole expression: a+b becomes -(a+b) and not -a+b.
    return isNumber ? L"-" + text : L"-(" + text + L")";
}

// What nobody has changed stays as it is written: with its expression, or as nothing.
void QVxUIToleranceSupport::Apply()
{
    // Values are compared, not texts or signs: +0 and -0 are equal, so a sign changed at size 0
    // writes nothing.
    if (ReadDeviation(Tolerance().upper, true).Value() != m_upper.Value())
        m_request.SetUpperTolerance(MakeText(m_upperEdit, m_upper));
    const bool isSymmetric = Tolerance().type == Info::Symmetric;
    // While the upper field still has the focus m_lower may lag behind, since only Update mirrors
    // it. So the mirrored value is made again here.
    const Deviation lower = isSymmetric ? Deviation{m_upper.size, true} : m_lower;
    if (ReadDeviation(Tolerance().lower, false).Value() != lower.Value())
        m_request.SetLowerTolerance(MakeText(isSymmetric ? m_upperEdit : m_lowerEdit, lower));
}
