/*
 * Keeps a working copy of a dimension's tolerance method, deviations, precisions and fit classes,
 * and writes it to the box state when the user changes something. The constructor loads the copy,
 * UpdateDialog shows it in the controls, and ApplyStyle stores it and redraws. Deviations are held
 * as size and sign, while the edits work on m_upperField and m_lowerField: ComputeDataValues goes
 * from the first to the second, ComputeCurrentTolerance goes back. Both depend on m_method, so
 * typed fields have to be converted back before the method changes.
 */
#include "Command/DimensionFormat/DimFormatTolerancePage.h"

#include "Command/DimensionFormat/Dialog/Resources.h"
#include "Command/DimensionFormat/DimFormatDlg.h"
#include "Control/Dimension/Resources.h"
#include "Control/ValueEntry/CommittingCtrl.h"
#include "JAx/Message.h"
#include "JAx/ScopedFlag.h"
#include "MFC/App.h"
#include "QvSrv/Dimension/DimsStyleWrapperSimulator.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"
#include "Ze/StandardStyle.h"

IMPLEMENT_DYNAMIC(QVxDimFormatTolerancePage, ZOxPropertyPage)

BEGIN_MESSAGE_MAP(QVxDimFormatTolerancePage, ZOxPropertyPage)
ON_LBN_SELCHANGE(IDC_DIM_TOL_METHOD, OnChangeMethod)
ON_CBN_SELCHANGE(IDC_DIM_PRECISION, OnChangePrecision)
ON_CBN_SELCHANGE(IDC_DIM_TOL_PRECISION, OnChangeTolPrecision)
ON_CBN_SELCHANGE(IDC_DIM_ALT_PRECISION, OnChangeAltPrecision)
ON_CBN_SELCHANGE(IDC_DIM_ALT_TOL_PRECISION, OnChangeAltTolPrecision)
ON_BN_CLICKED(IDC_DIM_UPPER_SIGN, OnChangeUpperSign)
ON_BN_CLICKED(IDC_DIM_LOWER_SIGN, OnChangeLowerSign)
ON_BN_CLICKED(IDC_DIM_OVERRIDE, OnChangeEnableOverride)
ON_CBN_SELCHANGE(IDC_DIM_HOLE, OnChangeHole)
ON_CBN_EDITCHANGE(IDC_DIM_HOLE, OnEditUpdateHole)
ON_CBN_SELCHANGE(IDC_DIM_SHAFT, OnChangeShaft)
ON_CBN_EDITCHANGE(IDC_DIM_SHAFT, OnEditUpdateShaft)
ON_MESSAGE(QVxEnhancedCtrls::GetValue, OnGetValueHandler)
ON_MESSAGE(QVxEnhancedCtrls::ValueChanged, OnSetValueHandler)
ON_MESSAGE(QVxEnhancedCtrls::SetFocusBack, OnSetFocusHandler)
END_MESSAGE_MAP()

namespace {
using Box = ZExFormattedDimBoxState;

// An absolute difference, whatever the size of the numbers: 0.2 and 0.19999999999 count as the
// same.
constexpr double kSameValue = 1e-10;
constexpr double kLargestValue = std::numeric_limits<double>::max();

bool IsSameValue(double value, double other)
{
    return std::abs(value - other) <= kSameValue;
}
} // namespace

// The values are loaded before there is a window, so the page can answer for its tolerance even if
// the user never opens it. InitValues comes first because the other two read the method and the
// precisions.
QVxDimFormatTolerancePage::QVxDimFormatTolerancePage(QVxDimFormatDlg& dialog, QVxDimFormatInspectionPage& inspection)
    : ZOxPropertyPage(IDD_DIM_TOLERANCE), m_dialog(dialog), m_inspection(inspection), m_box(dialog.GetDimBoxState()),
      m_style(dialog.GetDimStyle()), m_none(JAxUtil::LoadJAxMessage(MSG_TOLERANCE_NO_CLASS))
{
    InitValues();
    ComputeDataValues();
    InitEdits();
}

// --- Values ----------------------------------------------------------------------------------------------------------

void QVxDimFormatTolerancePage::InitValues()
{
    m_modelValue = m_box->GetModelValue();
    m_isOverridden = m_box->HasFlag(Box::ValueOverridden);
    m_value = m_box->GetValue();

    const QVxDimsStyleWrapperSimulator style(*m_box, *m_style);
    m_method = m_initial.method = style.GetTolMethod();
    const int precisions[] = {style.GetPrecision(), style.GetTolPrecision(), style.GetAltLinearPrecision(),
                              style.GetAltTolPrecision()};
    // The starting and the current precision begin equal, so none counts as modified until
    // TakePrecision stores another one.
    for (int i = 0; i < PrecisionCount; ++i)
        m_precisions[i] = {precisions[i], precisions[i]};
    m_initial.upper = style.GetUpperTolerance();
    m_initial.lower = style.GetLowerTolerance();
    m_initial.isUpperPlus = style.IsUpperSignPlus();
    m_initial.isLowerPlus = style.IsLowerSignPlus();
    // InitClasses checks the names against m_value and asks for m_method, so both have to be set
    // by now.
    InitClasses(style.GetHole(), style.GetShaft());

    // Only a zero needs the stored sign, since other numbers carry their own: 0 with a minus stays
    // "−0", whereas −0.2 becomes size 0.2 with a minus whatever the flag says.
    m_upper = ExtractMaxTolSign(m_initial.upper, {0, m_initial.isUpperPlus}, m_initial.upper == 0);
    m_lower = ExtractMinTolSign(m_initial.lower, {0, m_initial.isLowerPlus}, m_initial.lower == 0);
    // A method's number is its index in this list, so the order in which the names arrive must be
    // that of the method constants.
    for (const ZExServiceTemplate& method : ZExStandardUtil::GetServiceRefsOfCategory(ZExServiceTemplate::TolMethods))
        m_methodNames.push_back(method.name);
}

void QVxDimFormatTolerancePage::InitEdits()
{
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(m_dialog.GetDocument()->GetTQuDb());
    const KYxUnitPtr unit = m_box->IsAngular() && units
                                ? units->System().InstanceAngle()
                                : ZExUnitUtil::GetTransientDefaultLengthUnit(m_style->GetLengthUnit());
    for (QVxRealEditCtrlEx* edit : {&m_valueEdit, &m_modelValueEdit, &m_upperEdit, &m_lowerEdit}) {
        // A size can't go below zero, but a deviation can: typing −0.1 into a tolerance field is a
        // way to turn its sign.
        const bool isValue = edit == &m_valueEdit || edit == &m_modelValueEdit;
        edit->SetLowerRange(isValue ? 0 : -kLargestValue, isValue);
        edit->SetUpperRange(kLargestValue, false);
        edit->SetUnitManager(units);
        edit->SetExpectedUnit(*unit);
        edit->SetEType(m_box->IsAngular() ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length);
        edit->SetDrawingDimEdit(true); // nothing in the view is measured for it
    }
    // The model value has a format of its own, so the precision chosen for the dimension doesn't
    // round it. UpdateDisplayPrecision leaves this edit alone for that reason.
    constexpr int kModelPrecision = 8;
    KYxUnitDisplaySettings settings = m_style->GetUnitDisplaySettings();
    settings.linearPrecision = settings.angularPrecision = kModelPrecision;
    settings.trailingZeros = false;
    m_modelValueEdit.SetFormatSettings(true, &settings, KYxUnitSimple::ValueWithUnit);
    UpdateDisplayPrecision();
}

// The sign of nothing is that which nobody has to type: "+0", "−0".
auto QVxDimFormatTolerancePage::ExtractMaxTolSign(double value, const Deviation& before, bool keep) -> Deviation
{
    // With keep, a plus needs both a number that isn't negative and a plus before: 0.1 after a
    // minus gives −0.1. Without it the number decides alone, and 0 gets a plus.
    return {std::abs(value), value >= 0 && (!keep || before.isPlus)};
}

auto QVxDimFormatTolerancePage::ExtractMinTolSign(double value, const Deviation& before, bool keep) -> Deviation
{
    // Differs from the upper one at zero: without keep, 0 gets a minus here, while 0.1 gets a plus
    // and −0.1 a minus.
    return {std::abs(value), keep ? value >= 0 && before.isPlus : value > 0};
}

bool QVxDimFormatTolerancePage::UsingHoleToleranceMethod() const
{
    // The methods with fits have to stay next to each other in the enumeration, with these two at
    // the ends.
    return m_method >= ZExDimStyle::eFitsStacked && m_method <= ZExDimStyle::eFitsTolerance;
}

bool QVxDimFormatTolerancePage::HasOneClass() const
{
    return m_method == ZExDimStyle::eFitsLimits || m_method == ZExDimStyle::eFitsTolerance;
}

bool QVxDimFormatTolerancePage::ShowsLimits() const
{
    return m_method == ZExDimStyle::eLimitsStacked || m_method == ZExDimStyle::eLimitsLinear ||
           m_method == ZExDimStyle::eFitsLimits;
}

std::wstring QVxDimFormatTolerancePage::GetTolMethodName() const
{
    // A negative number turns into a huge size_t, so it falls back to the first method like one
    // past the end.
    const size_t method = size_t(m_method) < m_methodNames.size() ? size_t(m_method) : 0;
    return m_methodNames.empty() ? std::wstring() : m_methodNames[method];
}

namespace {
bool HasTolerance(int method)
{
    // Relies on the order of the constants: methods numbered below eSymmetric have no tolerance,
    // and of those from it on only eMaximum and eMinimum are left out.
    return method >= ZExDimStyle::eSymmetric && method != ZExDimStyle::eMaximum && method != ZExDimStyle::eMinimum;
}
} // namespace

double QVxDimFormatTolerancePage::GetTolMaximum() const
{
    // The sign of m_upper is ignored here, as one size serves both directions: 0.1 gives +0.1 and
    // −0.1.
    if (m_method == ZExDimStyle::eSymmetric)
        return m_upper.size;
    return HasTolerance(m_method) ? m_upper.Value() : 0;
}

double QVxDimFormatTolerancePage::GetTolMinimum() const
{
    // Subtracting from 0 makes a size of zero come out as plain 0; a negated floating-point zero
    // would be a negative zero.
    if (m_method == ZExDimStyle::eSymmetric)
        return 0 - m_upper.size;
    return HasTolerance(m_method) ? m_lower.Value() : 0;
}

bool QVxDimFormatTolerancePage::IsTolMaximumModified() const
{
    // The deviations of a fit follow from its class, so a difference in them is no change of the
    // user's own.
    return !UsingHoleToleranceMethod() && !IsSameValue(GetTolMaximum(), m_initial.upper);
}

bool QVxDimFormatTolerancePage::IsTolMinimumModified() const
{
    // A symmetric tolerance has its lower half from the upper one, so a change is reported for the
    // upper alone.
    return !UsingHoleToleranceMethod() && m_method != ZExDimStyle::eSymmetric &&
           !IsSameValue(GetTolMinimum(), m_initial.lower);
}

bool QVxDimFormatTolerancePage::IsTolMaxSignPlusModified() const
{
    return m_method == ZExDimStyle::eDeviation && m_upper.isPlus != m_initial.isUpperPlus;
}

bool QVxDimFormatTolerancePage::IsTolMinSignPlusModified() const
{
    return m_method == ZExDimStyle::eDeviation && m_lower.isPlus != m_initial.isLowerPlus;
}

void QVxDimFormatTolerancePage::ComputeDataValues()
{
    // The fields below are made from the deviations, so those of the class have to be fetched
    // first.
    if (UsingHoleToleranceMethod())
        TakeFromTables();
    m_upperField = m_lowerField = 0;
    // With a size of 25 and deviations of +0.2 and −0.1 the limits are 25.2 and 24.9. The methods
    // in the next branch show 0.2 and 0.1 instead and leave the signs to the buttons.
    if (ShowsLimits()) {
        m_upperField = m_value + GetTolMaximum();
        m_lowerField = m_value + GetTolMinimum();
    } else if (HasTolerance(m_method)) {
        m_upperField = m_upper.size;
        m_lowerField = m_method == ZExDimStyle::eSymmetric ? 0 : m_lower.size;
    }
}

// Undoes ComputeDataValues, so m_method must still be the one under which the fields were filled.
void QVxDimFormatTolerancePage::ComputeCurrentTolerance()
{
    // The fields are 0 for these methods. Leaving now keeps the former deviations, which come back
    // when a method with a tolerance is chosen.
    if (!HasTolerance(m_method))
        return;
    if (m_method == ZExDimStyle::eSymmetric) { // the lower deviation waits for the next method, as it was
        m_upper = ExtractMaxTolSign(m_upperField, m_upper, false);
        return;
    }
    // The fields hold bare sizes, so the sign of the button is kept: 0.3 under a minus means −0.3.
    // A typed −0.3 gives a minus even under a plus.
    if (!ShowsLimits()) {
        m_upper = ExtractMaxTolSign(m_upperField, m_upper, true);
        m_lower = ExtractMinTolSign(m_lowerField, m_lower, true);
        return;
    }
    // What nobody has changed doesn't lose digits on its way.
    const auto takeAway = [this](double limit, const Deviation& before) {
        // The subtraction brings rounding errors: 25.2 − 25 isn't exactly 0.2. A result within
        // kSameValue of the former deviation is replaced by that deviation.
        const double deviation = limit - m_value;
        return IsSameValue(deviation, before.Value()) ? before.Value() : deviation;
    };
    m_upper = ExtractMaxTolSign(takeAway(m_upperField, m_upper), m_upper, false);
    m_lower = ExtractMinTolSign(takeAway(m_lowerField, m_lower), m_lower, false);
}

// What the style says stays the style's until the user wants it otherwise.
void QVxDimFormatTolerancePage::ApplyStyle()
{
    m_box->SetFlag(Box::ValueOverridden, m_isOverridden);
    // The value is written only as an override; without one the flag is cleared and the value in
    // the box is left alone.
    if (m_isOverridden)
        m_box->SetValue(m_value);

    const auto applySign = [this](const Deviation& deviation, Box::EDisplay sign, Box::EFlag changed) {
        // The comparison needs the old sign, so it comes before SetDisplay. The flag is set here
        // but not taken back if the sign returns to what it was.
        if (m_box->HasDisplay(sign) != deviation.isPlus)
            m_box->SetFlag(changed);
        m_box->SetDisplay(sign, deviation.isPlus);
    };
    applySign(m_upper, Box::UpperSignPlus, Box::UpperSignChanged);
    applySign(m_lower, Box::LowerSignPlus, Box::LowerSignChanged);
    m_box->SetUpperTolerance(GetTolMaximum());
    m_box->SetLowerTolerance(GetTolMinimum());

    const auto applyPrecision = [this](const Precision& precision, Box::EFlag changed, void (Box::*set)(int)) {
        if (precision.IsModified())
            m_box->SetFlag(changed);
        // Asks for the flag rather than for a modification: after going from 2 to 3 and back to 2
        // nothing is modified any more, but the box still holds 3 and has to get the 2. A negative
        // precision isn't written.
        if (m_box->HasFlag(changed) && precision.value >= 0)
            ((*m_box).*set)(precision.value);
    };
    applyPrecision(m_precisions[Primary], Box::PrecisionChanged, &Box::SetPrecision);
    applyPrecision(m_precisions[PrimaryTolerance], Box::TolPrecisionChanged, &Box::SetTolPrecision);
    applyPrecision(m_precisions[Alternate], Box::AltPrecisionChanged, &Box::SetAltLinearPrecision);
    applyPrecision(m_precisions[AlternateTolerance], Box::AltTolPrecisionChanged, &Box::SetAltTolPrecision);

    m_box->Set1stTolSymbol(GetHole());
    // With one class GetHole has already delivered it, be it hole or shaft, so the second symbol
    // is emptied.
    m_box->Set2ndTolSymbol(HasOneClass() ? std::wstring() : m_shaft);
    // If no template has this name, the box keeps the one that it refers to.
    if (const auto method = ZExStandardUtil::GetServiceTemplate(ZExServiceTemplate::TolMethods, GetTolMethodName()))
        m_box->SetTemplateRef(*method);
    m_box->SetFlag(Box::FormattedByDialog);
    m_box->SetDisplay(Box::TolMethodShown);
    m_box->SetDisplay(Box::TolValuesShown);
    // Comes last, so that the drawing shows all that was stored above.
    m_dialog.UpdateGraphics();
}

void QVxDimFormatTolerancePage::ResetMethodForInspectionDim()
{
    // Has to precede the new method: under ePlain the fields would no longer be read, and what
    // they hold would be lost.
    ComputeCurrentTolerance();
    m_method = ZExDimStyle::ePlain;
    m_box->SetBoxKind(Box::Normal);
    // The page may not have been opened yet, and then there are no controls to update; the box
    // gets its values all the same.
    if (m_hWnd)
        UpdateDialog();
    ApplyStyle();
}

// --- Controls --------------------------------------------------------------------------------------------------------

void QVxDimFormatTolerancePage::DoDataExchange(CDataExchange* exchange)
{
    ZOxPropertyPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DIM_TOL_METHOD, m_methods);
    // The boxes have the same indices as m_precisions, so one EPrecision finds both the list and
    // its number.
    DDX_Control(exchange, IDC_DIM_PRECISION, m_precisionBoxes[Primary]);
    DDX_Control(exchange, IDC_DIM_TOL_PRECISION, m_precisionBoxes[PrimaryTolerance]);
    DDX_Control(exchange, IDC_DIM_ALT_PRECISION, m_precisionBoxes[Alternate]);
    DDX_Control(exchange, IDC_DIM_ALT_TOL_PRECISION, m_precisionBoxes[AlternateTolerance]);
    DDX_Control(exchange, IDC_DIM_UPPER_SIGN, m_upperSign);
    DDX_Control(exchange, IDC_DIM_LOWER_SIGN, m_lowerSign);
    DDX_Control(exchange, IDC_DIM_OVERRIDE, m_override);
    DDX_Control(exchange, IDC_DIM_HOLE, m_holes);
    DDX_Control(exchange, IDC_DIM_SHAFT, m_shafts);
}

BOOL QVxDimFormatTolerancePage::OnInitDialog()
{
    ZOxPropertyPage::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    m_valueEdit.Attach(IDC_DIM_VALUE, this);
    m_modelValueEdit.Attach(IDC_DIM_MODEL_VALUE, this);
    m_upperEdit.Attach(IDC_DIM_UPPER, this);
    m_lowerEdit.Attach(IDC_DIM_LOWER, this);
    // The lists must be filled before UpdateDialog can select in them.
    InitLists();
    m_modelValueEdit.SetValue(m_modelValue);
    UpdateDialog();
    m_precisionBoxes[Primary].SetFocus();
    // FALSE tells the framework that the focus is already set; with TRUE it would move it to the
    // first control.
    return FALSE;
}

void QVxDimFormatTolerancePage::SetInitialFocus()
{
    if (m_valueEdit.m_hWnd)
        m_valueEdit.SetFocus();
}

// Basic and reference may be left out, and the tables of fits know no angles.
int QVxDimFormatTolerancePage::GetMethodFromSelectionIndex(int index) const
{
    // With both left out, index 0 is still the first method, and index 1 stands for the one after
    // eReference.
    return index > 0 && m_dialog.HideBasicAndReferenceOption() ? index + ZExDimStyle::eReference : index;
}

int QVxDimFormatTolerancePage::GetSelectionIndexFromMethod(int method) const
{
    // The way back: the method after eReference gives 1, and the two that are missing from the
    // list land on 0 instead of a negative index.
    return m_dialog.HideBasicAndReferenceOption() ? std::max(method - ZExDimStyle::eReference, 0) : method;
}

void QVxDimFormatTolerancePage::InitLists()
{
    const bool isAngular = m_box->IsAngular();
    for (int method = 0; method < int(m_methodNames.size()); ++method) {
        const bool isHidden = (method == ZExDimStyle::eBasic || method == ZExDimStyle::eReference) &&
                              m_dialog.HideBasicAndReferenceOption();
        // The fits are cut off at the end of the list, so the indices of the methods before them
        // don't shift. The list must not be sorted either, as an index is turned into a method by
        // arithmetic alone.
        if (!isHidden && !(isAngular && method >= ZExDimStyle::eFitsStacked))
            m_methods.AddString(m_methodNames[size_t(method)]);
    }
    const bool isDecimal = isAngular ? m_style->GetDecimalFormat() : !m_style->GetFractionalFormat();
    const bool hasAlternate = m_style->GetDisplayDimAlternateUnits() && !isAngular;
    for (int i = 0; i < PrecisionCount; ++i) {
        const bool isAlternate = i == Alternate || i == AlternateTolerance;
        m_precisionBoxes[i].Init(UINT(m_precisions[i].value),
                                 isAlternate ? !m_style->GetAltFractionalFormat() : isDecimal, !isAngular);
        m_precisionBoxes[i].EnableWindow(!isAlternate || hasAlternate);
        // An angle has no alternate units, so the disabled list shows no choice instead of a
        // precision that means nothing.
        if (isAlternate && isAngular)
            m_precisionBoxes[i].SetCurSel(-1);
    }
    for (const UINT label : {IDC_DIM_ALT_PRECISION_LABEL, IDC_DIM_ALT_TOL_PRECISION_LABEL})
        GetDlgItem(int(label))->EnableWindow(hasAlternate);
    SetDlgItemText(IDC_DIM_PRECISION_LABEL,
                   JAxUtil::LoadJAxMessage(isAngular ? MSG_DIM_ANGLE_PRECISION : MSG_DIM_PRECISION));
    SetDlgItemText(IDC_DIM_TOL_PRECISION_LABEL,
                   JAxUtil::LoadJAxMessage(isAngular ? MSG_DIM_ANGLE_TOL_PRECISION : MSG_DIM_TOL_PRECISION));
    m_holes.Fill(m_value);
    m_shafts.Fill(m_value);
}

void QVxDimFormatTolerancePage::UpdateDialog()
{
    // Comes first because the edits are filled from the fields that it computes.
    ComputeDataValues();
    m_methods.SetCurSel(GetSelectionIndexFromMethod(m_method));
    {
        // Filling an edit can report a changed value. OnSetValueHandler then still stores it but
        // doesn't call UpdateDialog again, which would start all this anew from within.
        const JAxScopedFlag updating(m_isUpdating);
        m_override.SetCheck(m_isOverridden);
        m_valueEdit.EnableWindow(m_isOverridden);
        UpdateDisplayPrecision();
        ShowWrittenFractions();
        // A text left over from a fit with two classes would cover the numbers;
        // ValidateToleranceCtrls puts it back below if it still applies.
        for (QVxRealEditCtrlEx* edit : {&m_upperEdit, &m_lowerEdit})
            if (edit->HasDisplayText())
                edit->ClearDisplayText(false);
        m_valueEdit.SetValue(m_value);
        m_upperEdit.SetValue(m_upperField);
        m_lowerEdit.SetValue(m_lowerField);
        UpdatePlusMinus();
    }
    // Runs after the edits have their numbers, since for two classes it lays a text over them.
    ValidateToleranceCtrls();
    EnableControls();
}

void QVxDimFormatTolerancePage::UpdateDisplayPrecision()
{
    const auto format = [this](KYxUnitDisplaySettings settings, EPrecision precision,
                               std::initializer_list<QVxRealEditCtrlEx*> edits) {
        // A negative precision means that none was chosen, so the style's own setting stays in the
        // format.
        if (const int value = m_precisions[precision].value; value >= 0)
            settings.linearPrecision = settings.angularPrecision = uint16_t(value);
        for (QVxRealEditCtrlEx* edit : edits)
            edit->SetFormatSettings(true, &settings, KYxUnitSimple::ValueWithUnit);
    };
    format(m_style->GetUnitDisplaySettings(), Primary, {&m_valueEdit});
    format(m_style->GetToleranceUnitDisplaySettings(), PrimaryTolerance, {&m_upperEdit, &m_lowerEdit});
}

// As long as nobody has chosen a fraction, its list shows the one that the text has.
void QVxDimFormatTolerancePage::ShowWrittenFractions()
{
    for (const EPrecision which : {Primary, Alternate})
        if (m_precisions[which].value < 0 && !m_box->IsAngular())
            m_precisionBoxes[which].SetCurSel(
                QVxDimsStyleWrapperSimulator(*m_box, *m_style).GetWrittenFraction(m_value, which == Alternate));
}

void QVxDimFormatTolerancePage::UpdatePlusMinus()
{
    const auto show = [](QojButton& button, bool isPlus) {
        button.SetIcon(isPlus ? IDI_DIM_PLUS : IDI_DIM_MINUS);
        // A pressed button means minus, so a plus leaves it up.
        button.SetCheck(!isPlus);
    };
    show(m_upperSign, m_upper.isPlus);
    show(m_lowerSign, m_lower.isPlus);
    // One size goes both ways here, so the upper button shows plus-minus whatever sign m_upper has
    // kept for later.
    if (m_method == ZExDimStyle::eSymmetric) {
        m_upperSign.SetIcon(IDI_DIM_PLUS_MINUS);
        m_upperSign.SetCheck(BST_UNCHECKED);
    }
}

void QVxDimFormatTolerancePage::EnableControls()
{
    const auto enable = [this](std::initializer_list<UINT> ids, bool isEnabled) {
        for (const UINT id : ids)
            GetDlgItem(int(id))->EnableWindow(isEnabled);
    };
    // The numbers of a fit come from the tables, so they can be seen but not typed.
    const bool isTyped = HasTolerance(m_method) && !UsingHoleToleranceMethod();
    enable({IDC_DIM_UPPER, IDC_DIM_UPPER_LABEL}, isTyped);
    enable({IDC_DIM_LOWER, IDC_DIM_LOWER_LABEL}, isTyped && m_method != ZExDimStyle::eSymmetric);
    enable({IDC_DIM_UPPER_SIGN, IDC_DIM_LOWER_SIGN}, m_method == ZExDimStyle::eDeviation);
    enable({IDC_DIM_HOLE, IDC_DIM_HOLE_LABEL, IDC_DIM_SHAFT, IDC_DIM_SHAFT_LABEL}, UsingHoleToleranceMethod());
    const bool hasTolPrecision = m_method != ZExDimStyle::eMaximum && m_method != ZExDimStyle::eMinimum;
    enable({IDC_DIM_TOL_PRECISION}, hasTolPrecision);
    enable({IDC_DIM_ALT_TOL_PRECISION},
           hasTolPrecision && m_style->GetDisplayDimAlternateUnits() && !m_box->IsAngular());
}

// --- What the user does ----------------------------------------------------------------------------------------------

void QVxDimFormatTolerancePage::OnChangeMethod()
{
    const int index = m_methods.GetCurSel();
    const int method = GetMethodFromSelectionIndex(index);
    if (index < 0 || method == m_method)
        return;
    // A field still being edited must reach the deviations under the old method. If it can't be
    // taken, the list goes back to that method, because the click has already moved its selection.
    if (!QVxCommittingCtrl::CommitAll(*this)) { // what was just typed
        m_methods.SetCurSel(GetSelectionIndexFromMethod(m_method));
        return;
    }
    const bool isWithoutFrame = method == ZExDimStyle::eBasic || method == ZExDimStyle::eReference;
    if (isWithoutFrame && m_box->GetBoxKind() == Box::Inspection) {
        // The question comes before the method is touched, so after Cancel only the selection of
        // the list has to be put back.
        if (AfxMessageBox(JAxUtil::LoadJAxMessage(MSG_DIM_ENDS_INSPECTION), MB_OKCANCEL) != IDOK) {
            m_methods.SetCurSel(GetSelectionIndexFromMethod(m_method));
            return;
        }
        m_inspection.EndInspection();
    }
    // Must come before the new method is set. Going from limits to deviations, a field of 25.2 is
    // read here as +0.2 on 25; a line later it would be taken for a deviation of 25.2.
    ComputeCurrentTolerance();
    m_method = method;
    UpdateDialog();
    ApplyStyle();
}

void QVxDimFormatTolerancePage::TakePrecision(EPrecision which)
{
    const int precision = m_precisionBoxes[which].GetPrecision();
    if (precision < 0 || precision == m_precisions[which].value)
        return;
    m_precisions[which].value = precision;
    // The edits are formatted with these two only; an alternate precision changes nothing on the
    // page and just goes into the box.
    if (which == Primary || which == PrimaryTolerance)
        UpdateDialog();
    ApplyStyle();
}

void QVxDimFormatTolerancePage::FlipSign(Deviation& deviation)
{
    // The field shows the size without its sign, so 0.1 stays in place while +0.1 becomes −0.1,
    // and only the buttons are drawn anew.
    deviation.isPlus = !deviation.isPlus;
    UpdatePlusMinus();
    ApplyStyle();
}

void QVxDimFormatTolerancePage::OnChangeEnableOverride()
{
    m_isOverridden = m_override.GetCheck() == BST_CHECKED;
    if (!m_isOverridden) {
        // Needs the old and the new size to see whether the row of the tables changes, so it has
        // to run before m_value is overwritten.
        if (UsingHoleToleranceMethod())
            ValidateToleranceZones(m_value, m_modelValue);
        m_value = m_modelValue;
    }
    UpdateDialog();
    ApplyStyle();
}

// Serves reading and writing alike, so the caller gets the address of the member itself. A null
// pointer means that the control isn't one of these four.
double* QVxDimFormatTolerancePage::FindShownValue(UINT id)
{
    switch (id) {
    case IDC_DIM_UPPER:
        return &m_upperField;
    case IDC_DIM_LOWER:
        return &m_lowerField;
    case IDC_DIM_VALUE:
        return &m_value;
    case IDC_DIM_MODEL_VALUE:
        return &m_modelValue;
    default:
        return nullptr;
    }
}

LRESULT QVxDimFormatTolerancePage::OnGetValueHandler(WPARAM id, LPARAM lParam)
{
    auto& data = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(lParam);
    const double* const value = FindShownValue(UINT(id));
    data.handled = value != nullptr;
    if (value)
        data.answer = *value;
    return TRUE;
}

LRESULT QVxDimFormatTolerancePage::OnSetValueHandler(WPARAM id, LPARAM lParam)
{
    auto& data = *reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(lParam);
    double* const value = FindShownValue(UINT(id));
    data.handled = value != nullptr;
    // The model value can be read but not set. A difference within kSameValue doesn't count
    // either, so leaving a field untouched doesn't mark the dimension as changed.
    if (!value || id == IDC_DIM_MODEL_VALUE || IsSameValue(data.value, *value))
        return TRUE;
    // Still before the assignment below, because value points to m_value here and the old size
    // would be gone.
    if (id == IDC_DIM_VALUE && UsingHoleToleranceMethod())
        ValidateToleranceZones(m_value, data.value);
    *value = data.value;
    // A new size leaves the deviations alone and moves the limits: 25.2 on 25 becomes 30.2 on 30.
    // Converting here would take the old limit for a deviation of −4.8.
    if (id != IDC_DIM_VALUE)
        ComputeCurrentTolerance();
    if (!m_isUpdating) {
        UpdateDialog();
        ApplyStyle();
    }
    return TRUE;
}

LRESULT QVxDimFormatTolerancePage::OnSetFocusHandler(WPARAM id, LPARAM data)
{
    return QVxEnhancedCtrls::OnSetFocusHandler(static_cast<CPropertyPage*>(this), UINT(id),
                                               reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(data));
}
