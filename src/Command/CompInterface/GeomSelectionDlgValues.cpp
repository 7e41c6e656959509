// The value and its limits in the dialog: what the edits expect and offer, and whether they contradict each other.
#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionDlg.h"
#include "Command/CompInterface/GeomSelectionDlgState.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "QvSrv/Interface/InferenceEngine.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitSystem.h"
#include "ZOUI/Util.h"
#include "ky/Assembly/InterfaceUtil.h"

#include <numbers>

// What constraint types with the same kind of value share. The texts are a pointer to member, so
// one constant table serves every dialog while each dialog keeps its own texts.
struct QVxGeomSelectionDlg::Family
{
    QVxRealEditCtrlBase::EValueType valueType;
    Texts QVxGeomSelectionDlg::* texts;
    uint32_t label, nominalLabel, name;
};

// The edits are built from the names and texts, so these members must be declared before them:
// initialisation follows the declaration, not this list. The active window is taken before the
// dialog has a window of its own.
QVxGeomSelectionDlg::QVxGeomSelectionDlg(UINT templateId, CWnd* parent, QVxGeomSelectionDlgState* state,
                                         const TQuRef<KYxFragment>& fragment)
    : QVxDialog(templateId, state, parent), m_state(state), m_activeWindow(::GetActiveWindow()),
      m_modifierName(JAx::LoadJAxMessage(MSG_VALUE_OFFSET)), m_maxLimitName(JAx::LoadJAxMessage(MSG_VALUE_MAXIMUM)),
      m_minLimitName(JAx::LoadJAxMessage(MSG_VALUE_MINIMUM)),
      m_modifier(fragment, m_modifierName, m_modifierText, fragment->GetUnitManager(),
                 state->DefUnit(fragment->GetUnitManager())),
      m_maxLimit(fragment, m_maxLimitName, m_maxLimitText, fragment->GetUnitManager(),
                 state->DefUnit(fragment->GetUnitManager())),
      m_minLimit(fragment, m_minLimitName, m_minLimitText, fragment->GetUnitManager(),
                 state->DefUnit(fragment->GetUnitManager()))
{
}

// --- What the edits offer --------------------------------------------------------------------------------------------

const QVxGeomSelectionDlg::Family* QVxGeomSelectionDlg::FindFamily(EType type)
{
    // Static, so the returned pointers stay valid after the call.
    static const Family offsets{QVxRealEditCtrlBase::Length, &QVxGeomSelectionDlg::m_offsets, MSG_LABEL_OFFSET,
                                MSG_NOMINAL_VALUE, MSG_VALUE_OFFSET};
    static const Family angles{QVxRealEditCtrlBase::Angle, &QVxGeomSelectionDlg::m_angles, MSG_LABEL_ANGLE,
                               MSG_NOMINAL_ANGLE, MSG_VALUE_ANGLE};
    static const Family ratios{QVxRealEditCtrlBase::Number, &QVxGeomSelectionDlg::m_ratios, MSG_LABEL_RATIO,
                               MSG_NOMINAL_VALUE, MSG_VALUE_RATIO};
    static const Family distances{QVxRealEditCtrlBase::Length, &QVxGeomSelectionDlg::m_distances, MSG_LABEL_DISTANCE,
                                  MSG_NOMINAL_VALUE, MSG_VALUE_DISTANCE};
    switch (type) {
    // Null means that the type takes no value. Callers have to test for it before they use the
    // texts or labels.
    case KYxAssyTypes::Transitional:
    case KYxAssyTypes::CoordinateSystem:
    case KYxAssyTypes::Symmetry:
        return nullptr;
    case KYxAssyTypes::Angle:
        return &angles;
    case KYxAssyTypes::RotationRotation:
    case KYxAssyTypes::TranslationTranslation:
        return &ratios;
    case KYxAssyTypes::RotationTranslation:
        return &distances;
    // A type that is not listed gets an offset, so a new one without a value has to be added to
    // the null cases above.
    default:
        return &offsets;
    }
}

void QVxGeomSelectionDlg::InitDefaultOffset()
{
    const std::wstring text = QVxInferenceEngine::DefaultMateModifier(m_modifier.GetUnitManager());
    m_offsets = {text, text, text};
}

void QVxGeomSelectionDlg::InitDefaultAngle()
{
    const std::wstring text = QVxInferenceEngine::DefaultAngleModifier(m_modifier.GetUnitManager());
    m_angles = {text, text, text};
}

void QVxGeomSelectionDlg::InitDefaultRatio()
{
    const std::wstring text = QVxInferenceEngine::DefaultRtnRtnModifier(m_modifier.GetUnitManager());
    m_ratios = {text, text, text};
}

void QVxGeomSelectionDlg::InitDefaultDistance()
{
    const std::wstring text = QVxInferenceEngine::DefaultRtnTrnModifier(m_modifier.GetUnitManager());
    m_distances = {text, text, text};
}

// Fills all families at once, since the type can change while the dialog is open and
// ConfigureEdits then reads the texts of the new family.
void QVxGeomSelectionDlg::InitDefaults()
{
    InitDefaultOffset();
    InitDefaultAngle();
    InitDefaultRatio();
    InitDefaultDistance();
}

// Must run while m_type is still the type the edits were filled for, or the texts land in the
// wrong family. An offset of 25 stored here is back in the edit when the user goes to an angle and
// returns.
void QVxGeomSelectionDlg::StoreDefaults()
{
    if (const Family* const family = FindFamily(m_type))
        this->*family->texts = {ZOxUtil::ConvertStringToDisplayOnlyValue(GetModifier()),
                                ZOxUtil::ConvertStringToDisplayOnlyValue(GetMinLimit()),
                                ZOxUtil::ConvertStringToDisplayOnlyValue(GetMaxLimit())};
}

// A new interface has no value yet.
void QVxGeomSelectionDlg::LoadTexts()
{
    const Family* const family = FindFamily(m_type);
    const std::wstring value = m_state->GetModifier();
    SetModifier(CString(value.empty() && family ? (this->*family->texts).nominal : value));
    // Unlike the value, empty limits stay empty here. ConfigureEdits relies on that to tell
    // whether there are limit texts to replace.
    SetMinLimit(CString(m_state->GetMinLimit()));
    SetMaxLimit(CString(m_state->GetMaxLimit()));
}

void QVxGeomSelectionDlg::ResetValues()
{
    if (const Family* const family = FindFamily(m_type))
        SetModifier(CString((this->*family->texts).nominal));
    for (const ELimitType each : {Nominal, Maximum, Minimum})
        Check(GetBox(each), false);
    m_state->SetUseNominal(false);
    m_state->SetUseMinLimit(false);
    m_state->SetUseMaxLimit(false);
    // The state gets each text right after its edit is emptied, so no old limit survives there.
    for (const ELimitType each : {Maximum, Minimum}) {
        GetEdit(each).SetValueFromCode(CString());
        GiveToState(each);
    }
    // Only now, as it reads the boxes cleared above to enable or disable the limit edits.
    EnableLimitControls(HasLimits());
    SetEditStates(Nominal);
}

void QVxGeomSelectionDlg::BindParameters()
{
    if (!m_isInEditMode)
        return;
    // The parameters belong to the values of the type being edited. With another type the edits
    // are detached from them, and going back to the first type attaches them again.
    const bool isSame = m_type == m_editingType;
    m_modifier.SetParameter(isSame ? m_modifierParameter : nullptr);
    m_minLimit.SetParameter(isSame ? m_minLimitParameter : nullptr);
    m_maxLimit.SetParameter(isSame ? m_maxLimitParameter : nullptr);
}

void QVxGeomSelectionDlg::ConfigureEdits()
{
    const Family* const family = FindFamily(m_type);
    ShowControlIf(IDC_GEOM_VALUE_LABEL, family);
    ShowControlIf(IDC_GEOM_VALUE, family);
    SetDlgItemText(IDC_GEOM_USE_NOMINAL, JAx::LoadJAxMessage(family ? family->nominalLabel : MSG_NOMINAL_VALUE));
    if (!family)
        return;
    SetDlgItemText(IDC_GEOM_VALUE_LABEL, JAx::LoadJAxMessage(family->label));
    m_modifier.SetName(JAx::LoadJAxMessage(family->name));

    const KYxUnitComplex unit = KYxInterfaceUtil::GetUnit(KYxInterfaceUtil::FromConstraintType(m_type, true),
                                                          m_modifier.GetUnitManager()->System());
    // Unit and kind come before the texts below, so that a text meets an edit already set up for
    // its type. A ratio is a plain number, with nothing to measure in the view.
    for (QVxGeomSelectionRealEditCtrl* const edit : {&m_modifier, &m_maxLimit, &m_minLimit}) {
        edit->SetExpectedUnit(unit);
        edit->SetEType(family->valueType);
        edit->SetAllowMeasureCommand(family->valueType != QVxRealEditCtrlBase::Number);
    }
    // Asked before any text is set. If both limits are empty they stay so, instead of receiving
    // defaults nobody asked for.
    const bool hasLimitTexts = !m_minLimit.IsEmptyValue() || !m_maxLimit.IsEmptyValue();
    const Texts texts = this->*family->texts; // a change of an edit may lead here again
    SetModifier(CString(texts.nominal));
    if (hasLimitTexts) {
        SetMinLimit(CString(texts.minimum));
        SetMaxLimit(CString(texts.maximum));
    }
    SetLimitRanges();
    // An angle has both limits or none, but the boxes may come from a type where one was enough.
    // If only the maximum was checked for an offset, the minimum is now checked too, enabled and,
    // if empty, filled with the value.
    if (m_type == KYxAssyTypes::Angle && HasLimits() && UsesLimit(Maximum) != UsesLimit(Minimum)) {
        const ELimitType missing = UsesLimit(Maximum) ? Minimum : Maximum;
        Check(GetBox(missing), true);
        OnLimitCheckInner(missing);
    }
    SetEditStates(m_lastLimit);
}

std::wstring QVxGeomSelectionDlg::GetText(const QVxRealEditCtrl& edit)
{
    return edit.GetValueText();
}

void QVxGeomSelectionDlg::SetRECValue(UINT id, const CString& text)
{
    if (auto* const edit = dynamic_cast<QVxRealEditCtrl*>(GetDlgItem(int(id)))) {
        edit->SetValue(text);
        FocusEdit(*edit);
    }
}

void QVxGeomSelectionDlg::FocusEdit(QVxRealEditCtrl& edit)
{
    edit.SetFocus();
    // Selects the whole text, so that typing replaces it.
    edit.SetSel(0, -1);
}

// --- The value, the maximum and the minimum --------------------------------------------------------------------------

QVxGeomSelectionRealEditCtrl& QVxGeomSelectionDlg::GetEdit(ELimitType which)
{
    return which == Nominal ? m_modifier : which == Maximum ? m_maxLimit : m_minLimit;
}

UINT QVxGeomSelectionDlg::GetBox(ELimitType which)
{
    return which == Nominal ? IDC_GEOM_USE_NOMINAL : which == Maximum ? IDC_GEOM_USE_MAXIMUM : IDC_GEOM_USE_MINIMUM;
}

bool QVxGeomSelectionDlg::HasLimits() const
{
    // An angle is limited only if it is not directed and the dialog is not in single selection
    // mode; other types depend on IsLimitable alone.
    return KYxAssyTypes::IsLimitable(m_type) &&
           (m_type != KYxAssyTypes::Angle ||
            (!m_isInSingleSelectionMode && m_state->GetAngleSolution() != QVxGeomUtil::EAngleSolution::Directed));
}

// The boxes stay as they are while the type has no limits.
bool QVxGeomSelectionDlg::UsesLimit(ELimitType which) const
{
    // Ask this rather than the box: with an angle whose boxes are checked, switching to Directed
    // makes the answer false, and leaving Directed makes it true again.
    return HasLimits() && IsChecked(GetBox(which));
}

bool QVxGeomSelectionDlg::IsValueUsed() const
{
    // The value counts if its box is checked or if no limit is in use. With only a maximum checked
    // it does not count; with no box checked it does.
    return UsesLimit(Nominal) || (!UsesLimit(Maximum) && !UsesLimit(Minimum));
}

// Passes the text as it stands in the edit, not a number, and does not check it. Callers decide
// whether it is fit to be passed on.
void QVxGeomSelectionDlg::GiveToState(ELimitType which)
{
    const std::wstring text = GetText(GetEdit(which));
    if (which == Nominal)
        m_state->SetModifier(text);
    else if (which == Maximum)
        m_state->SetMaxLimit(text);
    else
        m_state->SetMinLimit(text);
}

void QVxGeomSelectionDlg::EnableLimitControls(bool enable)
{
    for (const ELimitType each : {Nominal, Maximum, Minimum})
        EnableControl(GetBox(each), enable);
    // The edits follow UsesLimit and not the argument, so a limit edit is open only if its box is
    // checked as well.
    m_maxLimit.EnableWindow(UsesLimit(Maximum));
    m_minLimit.EnableWindow(UsesLimit(Minimum));
    UpdateModifierControl();
}

void QVxGeomSelectionDlg::OnNominalCheck()
{
    const bool isUsed = GetUseNominal();
    m_state->SetUseNominal(isUsed);
    UpdateModifierControl();
    if (isUsed) {
        // The null header marks a call from code: the check for contradictions is skipped there
        // and made once at the end, when the empty limits have been filled.
        OnModifierChange(nullptr, nullptr);
        InitializeLimitBoxes();
        // Stays set when the box is cleared again, so UpdateFromLimitControls still looks at the
        // limits.
        m_hasTouchedLimits = true;
    }
    SetEditStates(Nominal);
}

void QVxGeomSelectionDlg::OnLimitCheck(ELimitType which, ELimitType other)
{
    OnLimitCheckInner(which);
    if (m_type == KYxAssyTypes::Angle) { // which has both or none
        // The other box takes the same state, and its edit and the state follow it, before the two
        // limits are judged with the one the user clicked as the changed one.
        Check(GetBox(other), IsChecked(GetBox(which)));
        OnLimitCheckInner(other);
    }
    SetEditStates(which);
}

void QVxGeomSelectionDlg::OnLimitCheckInner(ELimitType which)
{
    const bool isUsed = IsChecked(GetBox(which));
    if (which == Maximum)
        m_state->SetUseMaxLimit(isUsed);
    else
        m_state->SetUseMinLimit(isUsed);
    GetEdit(which).EnableWindow(isUsed);
    UpdateModifierControl();
    if (isUsed) {
        // False because the user has not edited the limit; the callers call SetEditStates
        // themselves after all boxes are set.
        OnLimitChange(which, false);
        InitializeLimitBoxes();
        m_hasTouchedLimits = true;
    }
}

// Fills only empty limits, with the present value, which cannot contradict it. With a value of 10,
// a maximum of 12 and no minimum, the range becomes 10 to 12.
void QVxGeomSelectionDlg::InitializeLimitBoxes()
{
    double value = 0;
    m_modifier.GetValueAsReal(value);
    for (QVxGeomSelectionRealEditCtrl* const edit : {&m_minLimit, &m_maxLimit})
        if (edit->IsEmptyValue())
            edit->SetValue(value);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

void QVxGeomSelectionDlg::OnModifierChange(NMHDR* header, LRESULT*)
{
    // Contradictions are looked for only after an edit by the user and while the nominal box is
    // checked. A value found invalid then stays out of the state.
    if (header && UsesLimit(Nominal)) {
        SetEditStates(Nominal);
        if (m_modifier.GetCtrlState() == QVxRealEditCtrlBase::Invalid)
            return;
    }
    // Normally the timer passes the value on later. If none could be started, it is passed on at
    // once, so that it is not lost.
    if (!ResetModifierTimer())
        GiveToState(Nominal);
    if (m_modifier.IsTyped())
        OnModifierOverriden(m_type);
}

void QVxGeomSelectionDlg::OnLimitChange(ELimitType which, bool isNotified)
{
    QVxGeomSelectionRealEditCtrl& edit = GetEdit(which);
    // A limit out of range is not passed on. The qualified call goes to the base class even if the
    // edit overrides the method.
    if (!edit.QVxRealEditCtrlBase::IsRangeValid())
        return;
    if (isNotified) {
        SetEditStates(which);
        if (edit.GetCtrlState() == QVxRealEditCtrlBase::Invalid)
            return;
    }
    GiveToState(which);
    if (edit.IsTyped())
        OnModifierOverriden(m_type);
}

// The state follows the value when the user has stopped typing.
bool QVxGeomSelectionDlg::ResetModifierTimer()
{
    constexpr UINT kMilliseconds = 300;
    // Each change starts the wait anew. With changes at 0, 200 and 400 ms the state gets the value
    // once, at about 700 ms.
    if (m_modifierTimer)
        KillTimer(m_modifierTimer);
    m_modifierTimer = SetTimer(IDC_GEOM_VALUE, kMilliseconds);
    return m_modifierTimer != 0;
}

void QVxGeomSelectionDlg::OnTimer(uintptr_t id)
{
    if (id == m_modifierTimer) {
        // Windows timers repeat until killed, so this makes it fire once. The cleared id also
        // keeps ResetModifierTimer from killing a timer that is gone.
        KillTimer(std::exchange(m_modifierTimer, 0));
        double value = 0;
        // Text that is only half typed may not parse or may have a wrong unit; the state then
        // keeps its former value until the next change.
        if (m_modifier.ParseCurrentValue(value) && m_modifier.AreUnitsValid(nullptr))
            GiveToState(Nominal);
    }
    QVxDialog::OnTimer(id);
}

// --- Whether they are valid ------------------------------------------------------------------------------------------

void QVxGeomSelectionDlg::SetLimitRanges()
{
    const bool isReference = m_state->GetAngleSolution() == QVxGeomUtil::EAngleSolution::ExplicitReference;
    // In radians: an explicit reference allows -2π to 2π, the other solutions -π to π.
    const double limit = (isReference ? 2 : 1) * std::numbers::pi;
    for (QVxGeomSelectionRealEditCtrl* const edit : {&m_minLimit, &m_maxLimit}) {
        if (m_type == KYxAssyTypes::Angle) {
            edit->SetLowerRange(-limit, true);
            edit->SetUpperRange(limit, true);
        } else {
            // Without this the range of an angle would go on applying to lengths and ratios after
            // a change of type.
            edit->ClearLowerRange();
            edit->ClearUpperRange();
        }
        edit->CheckAgain();
    }
}

bool QVxGeomSelectionDlg::HasReal(ELimitType which, double& value)
{
    // An unused or empty edit takes no part in the comparison, and value is left as it was.
    if (!UsesLimit(which) || GetEdit(which).IsEmptyValue())
        return false;
    GetEdit(which).GetValueAsReal(value);
    return true;
}

// Finds which edits contradict each other and blames the one just changed, so that the user sees
// the fault where he made it. An edit without a usable number counts as valid here, since there is
// nothing to compare.
void QVxGeomSelectionDlg::ValidateLimitsValues(ELimitType changed, EState& nominalState, EState& maximumState,
                                               EState& minimumState)
{
    constexpr double kTolerance = 1e-9; // the same value may have been computed in two ways
    double nominal = 0, maximum = 0, minimum = 0;
    const bool hasNominal = NomHasReal(nominal), hasMaximum = MaxHasReal(maximum), hasMinimum = MinHasReal(minimum);
    const auto isFit = [&](ELimitType which) {
        // The control's state is left out, as it may still carry the mark of the previous round,
        // which this call is about to replace.
        CString error;
        return ValidateRealEditControl(GetEdit(which), error, false);
    };
    bool isNominalOk = hasNominal && isFit(Nominal);
    bool isMaximumOk = hasMaximum && isFit(Maximum);
    bool isMinimumOk = hasMinimum && isFit(Minimum);

    // With a maximum of 5, changing the value to 7 marks the value; with a value of 7, changing
    // the maximum to 5 marks the maximum. An edit marked here is left out of the comparisons that
    // follow.
    if (isNominalOk && isMaximumOk && nominal > maximum + kTolerance)
        (changed == Nominal ? isNominalOk : isMaximumOk) = false;
    if (isNominalOk && isMinimumOk && minimum > nominal + kTolerance)
        (changed == Nominal ? isNominalOk : isMinimumOk) = false;

    if (isMinimumOk && isMaximumOk) {
        const bool isUndirected = m_state->GetAngleSolution() == QVxGeomUtil::EAngleSolution::Undirected;
        // An undirected angle may span at most π, other angles 2π. From -120 to 100 degrees is
        // 220, too wide if undirected although each limit is within its own range.
        const double widest = m_type == KYxAssyTypes::Angle ? (isUndirected ? 1 : 2) * std::numbers::pi : HUGE_VAL;
        // If the value was changed, neither limit is the culprit, so the one changed last is
        // marked.
        if (minimum > maximum + kTolerance || maximum - minimum > widest + kTolerance)
            ((changed == Nominal ? m_lastLimit : changed) == Maximum ? isMaximumOk : isMinimumOk) = false;
    }

    const auto stateOf = [](bool has, bool isOk) {
        return has && !isOk ? QVxRealEditCtrlBase::Invalid : QVxRealEditCtrlBase::Valid;
    };
    nominalState = stateOf(hasNominal, isNominalOk);
    maximumState = stateOf(hasMaximum, isMaximumOk);
    minimumState = stateOf(hasMinimum, isMinimumOk);
    if (changed != Nominal)
        m_lastLimit = changed;
}

// Has to run after each change of a value, box or type. All three marks are set anew, so
// correcting one edit also frees another that was marked because of it.
void QVxGeomSelectionDlg::SetEditStates(ELimitType changed)
{
    EState nominal, maximum, minimum;
    ValidateLimitsValues(changed, nominal, maximum, minimum);
    m_modifier.SetContradictsOthers(nominal == QVxRealEditCtrlBase::Invalid);
    m_maxLimit.SetContradictsOthers(maximum == QVxRealEditCtrlBase::Invalid);
    m_minLimit.SetContradictsOthers(minimum == QVxRealEditCtrlBase::Invalid);
}

bool QVxGeomSelectionDlg::ValidateRealEditControl(QVxGeomSelectionRealEditCtrl& edit, CString& error, bool checkState)
{
    // A type without a value accepts whatever is left in its hidden edits.
    if (!FindFamily(m_type))
        return true;
    error = edit.FindFault();
    // The state is asked only when the edit itself finds no fault, so the more exact message wins.
    if (error.IsEmpty() && checkState && edit.GetCtrlState() != QVxRealEditCtrlBase::Valid)
        error = JAx::LoadJAxMessage(edit.GetRangeDlgMessage());
    return error.IsEmpty();
}

bool QVxGeomSelectionDlg::ValidateModifier()
{
    CString error;
    if (ValidateRealEditControl(m_modifier, error, true))
        return true;
    if (IsValueUsed()) {
        ShowFault(Nominal, error);
        return false;
    }
    // Reached only if the value does not count, which means that at least one limit is in use:
    // without a minimum it is the maximum. Its text replaces the faulty one, so the user is not
    // troubled over a value he does not use.
    const std::wstring limit = UsesLimit(Minimum) ? GetMinLimit() : GetMaxLimit();
    SetModifier(CString(ZOxUtil::ConvertStringToDisplayOnlyValue(limit))); // only the limit can have the name
    return true;
}

bool QVxGeomSelectionDlg::UpdateFromLimitControls()
{
    // Nothing to do if the type has no limits, or if no box is checked and none was checked
    // before.
    if (!HasLimits() || (!m_hasTouchedLimits && !GetUseNominal() && !GetUseMaxLimit() && !GetUseMinLimit()))
        return true;
    for (const ELimitType each : {Minimum, Maximum}) {
        CString error;
        if (!ValidateRealEditControl(GetEdit(each), error, true)) {
            if (UsesLimit(each)) {
                ShowFault(each, error);
                return false;
            }
            // An unused limit with a faulty text takes over the value instead of stopping the
            // user. The value should therefore be in order before this runs.
            GetEdit(each).SetValueFromCode(CString(ZOxUtil::ConvertStringToDisplayOnlyValue(GetModifier())));
        }
        GiveToState(each);
    }
    return true;
}

void QVxGeomSelectionDlg::ShowFault(ELimitType which, const CString& error)
{
    AfxMessageBox(error);
    // The limits are in the lower part, on the first tab, which has to be visible before one of
    // them can take the focus.
    if (which != Nominal) {
        if (!IsExpanded())
            OnMoreLess();
        m_moreTabs.SetCurSel(0);
        ShowLowerPart();
    }
    // Last, since closing the message box and changing the tab can both move the focus.
    FocusEdit(GetEdit(which));
}
