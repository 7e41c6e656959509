/*
 * Adds to the shared property dialog what is particular to a single interface, a composite and a
 * result. All three use the same dialog template, so the composite and the result hide the rows
 * they don't need once the base has set up the window. Type, solution and limits are shown in
 * disabled fields; the value and the position of a single interface are read back after filling,
 * and FillRequests compares with those copies. The result dialog has no FillRequests of its own,
 * so only its name and suppression can lead to requests.
 */
#include "Command/CompInterface/Properties/InterfacePropDlgs.h"

#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/Properties/InterfacePropCmd.h"
#include "Command/CompInterface/Properties/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/CompositeRequest.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Component/Component.h"

namespace {
// Message ids, not texts; LoadText turns a 0 into an empty string, which leaves the field blank.
struct ConstraintTexts
{
    uint32_t type = 0, solution = 0; // 0: none
};

std::wstring LoadText(uint32_t message)
{
    return message ? JAx::LoadJAxMessage(message) : std::wstring();
}

// The solutions of a type stand behind each other.
ConstraintTexts GetTexts(KYxInterfaceUtil::EConstraintType type, uint32_t solution)
{
    // The solution is added to the id of the first message: a tangent with solution 1 gets the
    // message right after MSG_TANGENT_IS_INSIDE. The message ids of a type must therefore stay
    // consecutive and in the order of the solution values. Mate and flush ignore the number, since
    // there the type itself tells the solution.
    switch (type) {
    case KYxInterfaceUtil::Mate:
        return {MSG_CONSTRAINT_MATE, MSG_CONSTRAINT_MATE};
    case KYxInterfaceUtil::Flush:
        // A flush is presented as a mate whose solution is flush, so the type field reads the same
        // for both.
        return {MSG_CONSTRAINT_MATE, MSG_CONSTRAINT_FLUSH};
    case KYxInterfaceUtil::Angle:
        return {MSG_CONSTRAINT_ANGLE, MSG_ANGLE_IS_DIRECTED + solution};
    case KYxInterfaceUtil::Tangent:
        return {MSG_CONSTRAINT_TANGENT, MSG_TANGENT_IS_INSIDE + solution};
    case KYxInterfaceUtil::Insert:
        return {MSG_CONSTRAINT_INSERT, MSG_INSERT_IS_ALIGNED + solution};
    case KYxInterfaceUtil::Rotation:
        return {MSG_TIP_ROTATION, MSG_TIP_FORWARD + solution};
    case KYxInterfaceUtil::RotationTranslation:
        return {MSG_TIP_ROTATION_TRANSLATION, MSG_TIP_FORWARD + solution};
    default:
        return {};
    }
}

QVxRealEditCtrlBase::EValueType GetValueType(KYxInterfaceUtil::EConstraintType type)
{
    if (type == KYxInterfaceUtil::Angle)
        return QVxRealEditCtrlBase::Angle;
    // Relies on the order of the enumeration: whatever lies from Rotation to Translation counts as
    // a motion and takes a plain number. A new type put between them would do so too.
    const bool isMotion = type >= KYxInterfaceUtil::Rotation && type <= KYxInterfaceUtil::Translation;
    return isMotion ? QVxRealEditCtrlBase::Number : QVxRealEditCtrlBase::Length;
}

// A nominal parameter brings its own unit; without one, the unit follows from the constraint type
// and the unit system of the owning component.
KYxUnitComplex GetUnitOf(const QOxQueryCompInterface& query, const KYxInterfaceId& id)
{
    const TQuRef<KYxReal> value = query.GetNominalParameter(id);
    return value ? value->GetUnit()
                 : KYxInterfaceUtil::GetUnit(query.GetConstraintType(id),
                                             KYxComponent::Of(*id.owner)->GetUnitManager()->System());
}

} // namespace

// --- An interface ----------------------------------------------------------------------------------------------------

QVxAtomicInterfaceDefPropDlg::QVxAtomicInterfaceDefPropDlg(const QVxInterfacePropDlgState& state, bool isEditable,
                                                           const QOxQueryCompInterface& query, const KYxInterfaceId& id)
    : QVxInterfacePropDlg(state, IDD_INTERFACE_PROPERTIES, isEditable),
      m_value(KYxComponent::Of(*id.owner)->GetUnitManager(), GetUnitOf(query, id),
              GetValueType(query.GetConstraintType(id)))
{
    m_value.SetFragment(id.owner->GetFragment());
}

void QVxAtomicInterfaceDefPropDlg::DoDataExchange(CDataExchange* exchange)
{
    // The first exchange runs inside the base OnInitDialog, so the value control is tied to its
    // field before InitValue fills it.
    QVxInterfacePropDlg::DoDataExchange(exchange);
    DDX_RealEditCtrl(exchange, IDC_INTERFACE_VALUE, m_value, L"Joinpin Modifier", L"Joinpin Modifier Value");
}

BOOL QVxAtomicInterfaceDefPropDlg::OnInitDialog()
{
    QVxInterfacePropDlg::OnInitDialog();
    QOxQueryCompInterface* query = nullptr;
    KYxInterfaceId id;
    if (!ResolveInterfaceQuery(query, id))
        return FALSE;
    const KYxInterfaceUtil::EConstraintType type = query->GetConstraintType(id);
    // The solution flag of an angle is not asked for here; 0 picks the first angle message.
    const ConstraintTexts texts = GetTexts(type, type == KYxInterfaceUtil::Angle ? 0 : query->GetSolutionFlag(id));
    ShowText(IDC_INTERFACE_TYPE, LoadText(texts.type));
    ShowText(IDC_INTERFACE_SOLUTION, LoadText(texts.solution));
    InitValue(*query, id);
    // The position can be chosen only while the owner belongs to the active document, whatever
    // IsEditable says.
    InitPosition(*query, id, KAxDocUtil::DocumentOf(id.owner) == KAxDocUtil::GetActiveServerDocument());
    // Read back from the list, so that FillRequests compares two results of the same conversion.
    m_shownPosition = GetChosenPosition();
    ShowText(IDC_INTERFACE_INFO, query->GetInfoText(id));
    return TRUE;
}

void QVxAtomicInterfaceDefPropDlg::InitValue(const QOxQueryCompInterface& query, const KYxInterfaceId& id)
{
    const bool hasNumbers = query.HasNumericValues(id);
    const KYxUnitContext units(KYxComponent::Of(*id.owner)->GetUnitManager());
    // A parameter is shown by its equation, as that keeps what was entered. Otherwise the plain
    // number is written in the expected unit, or nothing if the interface has no numeric values.
    const auto write = [&](const TQuRef<KYxReal>& parameter, double number) {
        if (parameter)
            return parameter->GetEquation();
        return hasNumbers ? KYxUnitUtil::ConvertAndDisplayDouble(units, nullptr, m_value.GetExpectedUnit(), number)
                          : std::wstring();
    };
    const TQuRef<KYxReal> maximum = query.GetMaximumParameter(id), minimum = query.GetMinimumParameter(id);
    // A limit counts only if it is in use and there is something to show. One in use with neither
    // parameter nor numbers leaves its field empty and sets no range.
    const bool hasMaximum = query.UsesMaximum(id) && (maximum || hasNumbers);
    const bool hasMinimum = query.UsesMinimum(id) && (minimum || hasNumbers);
    ShowText(IDC_INTERFACE_MAXIMUM, hasMaximum ? write(maximum, query.GetMaximumValue(id)) : std::wstring());
    ShowText(IDC_INTERFACE_MINIMUM, hasMinimum ? write(minimum, query.GetMinimumValue(id)) : std::wstring());
    if (hasMaximum)
        m_value.SetUpperRange(maximum ? maximum->GetValue() : query.GetMaximumValue(id), true);
    if (hasMinimum)
        m_value.SetLowerRange(minimum ? minimum->GetValue() : query.GetMinimumValue(id), true);

    const TQuRef<KYxReal> nominal = query.GetNominalParameter(id);
    m_value.SetAllowParamRename(true);
    m_value.SetParameter(nominal);
    if (nominal)
        m_value.SetName(nominal->GetName());
    m_value.SetValue(CString(write(nominal, query.GetNominalValue(id))));
    // Plain numbers are never editable here. Otherwise the nominal must be in use, or no limit may
    // be: with only a maximum the field is disabled, with neither nominal nor limits it is
    // enabled.
    m_value.EnableWindow(IsEditable() && !hasNumbers && (query.UsesNominal(id) || !(hasMaximum || hasMinimum)));
    // Taken from the control and not from the string given to it, so formatting done by the
    // control does not count as a change.
    m_shownValue = GetItemText(IDC_INTERFACE_VALUE);
}

void QVxAtomicInterfaceDefPropDlg::FillRequests(ZOxCompositChangeRequest& requests)
{
    QVxInterfacePropDlg::FillRequests(requests);
    const std::wstring value = GetItemText(IDC_INTERFACE_VALUE);
    const uint32_t position = GetChosenPosition();
    QOxQueryCompInterface* query = nullptr;
    KYxInterfaceId id;
    // Value and position travel in one request, so a change of either sends both: moving from
    // position 2 to 3 also sends the untouched value.
    if ((value == m_shownValue && position == m_shownPosition) || !ResolveInterfaceQuery(query, id))
        return;
    const TQuRef<KYxReal> maximum = query->GetMaximumParameter(id), minimum = query->GetMinimumParameter(id);
    // The limits can't be changed in this dialog; they go along as they stand in the model, with
    // an empty equation where there is no parameter.
    requests.AddRequest(MakeCounted<QVxAtomicInterfaceDefPropReq>(
        id, value,
        QVxJoinpinModifierLimitsData{.usesNominal = query->UsesNominal(id),
                                     .usesMinimum = query->UsesMinimum(id),
                                     .minimum = minimum ? minimum->GetEquation() : std::wstring(),
                                     .usesMaximum = query->UsesMaximum(id),
                                     .maximum = maximum ? maximum->GetEquation() : std::wstring()},
        position));
}

// --- A composite -----------------------------------------------------------------------------------------------------

QVxCompositeInterfaceDefPropDlg::QVxCompositeInterfaceDefPropDlg(const QVxInterfacePropDlgState& state, bool isEditable)
    : QVxInterfacePropDlg(state, IDD_INTERFACE_PROPERTIES, isEditable)
{
}

BOOL QVxCompositeInterfaceDefPropDlg::OnInitDialog()
{
    QVxInterfacePropDlg::OnInitDialog();
    // Done before the query is resolved, so the rows are gone even if the interface is.
    HideRows({IDC_INTERFACE_TYPE, IDC_INTERFACE_TYPE_LABEL, IDC_INTERFACE_SOLUTION, IDC_INTERFACE_SOLUTION_LABEL,
              IDC_INTERFACE_VALUE, IDC_INTERFACE_VALUE_LABEL, IDC_INTERFACE_MAXIMUM, IDC_INTERFACE_MAXIMUM_LABEL,
              IDC_INTERFACE_MINIMUM, IDC_INTERFACE_MINIMUM_LABEL});
    QOxQueryCompInterface* query = nullptr;
    KYxInterfaceId id;
    if (!ResolveInterfaceQuery(query, id))
        return FALSE;
    InitPosition(*query, id, IsEditable());
    ShowText(IDC_INTERFACE_INFO, query->GetInfoText(id));
    return TRUE;
}

void QVxCompositeInterfaceDefPropDlg::FillRequests(ZOxCompositChangeRequest& requests)
{
    QVxInterfacePropDlg::FillRequests(requests);
    QOxQueryCompInterface* query = nullptr;
    KYxInterfaceId id;
    // The position is sent without a comparison, so an editable composite that resolves adds a
    // request even when nothing was touched.
    if (IsEditable() && ResolveInterfaceQuery(query, id))
        requests.AddRequest(MakeCounted<QVxCompositeInterfaceDefPropReq>(id, GetChosenPosition()));
}

// --- What came of two ------------------------------------------------------------------------------------------------

QVxInterfaceResultPropDlg::QVxInterfaceResultPropDlg(const QVxInterfacePropDlgState& state, bool isEditable)
    : QVxInterfacePropDlg(state, IDD_INTERFACE_PROPERTIES, isEditable)
{
}

BOOL QVxInterfaceResultPropDlg::OnInitDialog()
{
    QVxInterfacePropDlg::OnInitDialog();
    SetWindowText(JAx::LoadJAxMessage(MSG_INTERFACE_RESULT_PROPERTIES));
    GetDlgItem(IDC_INTERFACE_MORE)->ShowWindow(SW_HIDE); // a result has no partners
    HideRows({IDC_INTERFACE_POSITION, IDC_INTERFACE_POSITION_LABEL, IDC_INTERFACE_INFO, IDC_INTERFACE_INFO_LABEL});

    const TQuRef<KYxAssyConstraint> result = QVxInterfaceResultSelectUtil::GetInterfaceResult(GetState().GetPicked());
    if (!result)
        return FALSE;
    using Modifier = KYxAssyConstraintModifier;
    // Takes the first measure modifier of the given kind. A limit whose flag is off stays blank
    // even if a modifier for it exists.
    const auto show = [&](int control, Modifier::ESubType subType, bool isUsed) {
        const auto found = result->GetModifiers(Modifier::Measure, subType);
        const TQuRef<KYxReal> value = isUsed && !found.empty() ? found.front().GetReal() : nullptr;
        ShowText(control, value ? value->GetEquation() : std::wstring());
    };
    show(IDC_INTERFACE_VALUE, Modifier::Nominal, true);
    show(IDC_INTERFACE_MAXIMUM, Modifier::Maximum, result->IsConstrFlagOn(KYxAssyConstraint::HasMaximum));
    show(IDC_INTERFACE_MINIMUM, Modifier::Minimum, result->IsConstrFlagOn(KYxAssyConstraint::HasMinimum));

    // The type numbers of results are one higher than those of the enumeration, so a stored 1
    // becomes the value 0.
    const auto type = static_cast<KYxInterfaceUtil::EConstraintType>(result->GetType() - 1);
    const bool hasFlag2 = result->GetConstraintFlag(2), hasFlag0 = result->GetConstraintFlag(0);
    // Which flag tells the solution depends on the type, and the bool then serves as the offset in
    // GetTexts. An angle with flag 2 set gives false, so 0 and MSG_ANGLE_IS_DIRECTED; without it
    // the next message is taken. For an insert, flag 2 set gives 1.
    const bool isSecondSolution = type == KYxInterfaceUtil::Angle    ? !hasFlag2 // it tells a directed one
                                  : type == KYxInterfaceUtil::Insert ? hasFlag2
                                                                     : hasFlag0;
    const ConstraintTexts texts = GetTexts(type, isSecondSolution);
    ShowText(IDC_INTERFACE_TYPE, LoadText(texts.type));
    ShowText(IDC_INTERFACE_SOLUTION, LoadText(texts.solution));
    return TRUE;
}
