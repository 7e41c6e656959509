#include "Control/Dimension/SingleDimensionImpl.h"

#include "Control/Dimension/Resources.h"
#include "Control/ValueEntry/Resources.h"
#include "QvSrv/SheetMetal/Util.h"
#include "WJ/Dialog.h"
#include "ky/Assembly/AssyConstraint.h"
#include "ky/Parameters/ParamUtil.h"

#include <limits>
#include <numbers>

SingleDimensionImpl::SingleDimensionImpl(const TQuRef<KYxReal>& parameter, const wchar_t* recentValues)
    : m_value(parameter), m_recentValues(recentValues)
{
    m_value.edit.SetFlyOutPresent(!KYxParamUtil::IsDriven(*parameter));
}

void SingleDimensionImpl::DoDataExchange(CDataExchange* exchange)
{
    m_value.DoDataExchange(exchange, IDC_VARIABLE_VALUE, m_recentValues);
    m_isConfirmed = m_isConfirmed || exchange->m_bSaveAndValidate;
}

void SingleDimensionImpl::InitDialog(QVxDialog& dialog)
{
    CString title;
    dialog.GetWindowText(title);
    if (KYxParamUtil::IsDriven(*m_value.parameter)) {
        m_value.edit.SetReadOnly();
        title = JAxUtil::LoadJAxMessage(MSG_REFERENCE_DIMENSION);
    }
    dialog.SetWindowText(title + L" : " + m_value.name);
    m_value.Select();
    m_isConfirmed = false;
}

CRect SingleDimensionImpl::GetEditRect() const
{
    CRect place;
    m_value.edit.GetWindowRect(&place);
    return place;
}

bool SingleDimensionImpl::MoveEdit(QVxDialog&, const CRect& place)
{
    m_value.edit.MoveWindow(place);
    return true;
}

SmartPtr<ZOxChangeRequest> SingleDimensionImpl::BuildRequest()
{
    return std::exchange(m_isConfirmed, false) ? MakeRequest() : nullptr;
}

// --- Features

FeatureDimensionImpl::FeatureDimensionImpl(const TQuRef<KYxReal>& parameter, bool isAngle, bool isDrawingEdit)
    : SingleDimensionImpl(parameter, L"Feature Dimension"), m_format(MakeCounted<DimFormatOverrideReq>(parameter))
{
    m_value.AllowTolerance(isDrawingEdit);
    m_value.edit.SetDimFormatOverrideRequest(m_format.get());
    SetupSheetMetalParamResolver(m_ruleNames, parameter, m_value.edit);
    if (!isAngle)
        return;
    constexpr double kFullTurn = 2 * std::numbers::pi;
    m_value.edit.SetEType(QVxRealEditCtrlBase::Angle);
    m_value.edit.SetLowerRange(-kFullTurn, true);
    m_value.edit.SetUpperRange(kFullTurn, true);
}

FeatureDimensionImpl::~FeatureDimensionImpl()
{
    m_value.edit.SetLookupFnCtx(nullptr);
    TQuRefDeleteTarget(m_ruleNames.m_state);
}

SmartPtr<ZOxChangeRequest> FeatureDimensionImpl::MakeRequest()
{
    if (ZUxUtil::IsThicknessReferenceParameter(m_value.parameter))
        return nullptr;
    const auto edit =
        MakeCounted<QVxEditFeatureDimensionReq>(m_value.parameter, m_value.text, m_value.GetChangedTolerance());
    if (m_format->GetRequestModified())
        edit->SetDimFormatOverrideRequest(m_format);
    const auto request = MakeCounted<QVxEditDimensionCompositeReq>();
    request->AddRequest(edit);
    request->AddRequest(MakeCounted<QVxPartialUpdateRequest>());
    return request;
}

// --- Constraints of assemblies

namespace {

TQuRef<KYxReal> FindReal(const KYxAssyConstraint& constraint, KYxAssyConstraintModifier::ESubType subType)
{
    const auto modifiers = constraint.GetModifiers(KYxAssyConstraintModifier::Measure, subType);
    return modifiers.empty() ? nullptr : modifiers.front().GetReal();
}

} // namespace

std::unique_ptr<ConstraintDimensionImpl> ConstraintDimensionImpl::Create(const KYxAssyConstraint& constraint)
{
    const TQuRef<KYxReal> value = FindReal(constraint, KYxAssyConstraintModifier::Nominal);
    return std::unique_ptr<ConstraintDimensionImpl>(value ? new ConstraintDimensionImpl(constraint, value) : nullptr);
}

ConstraintDimensionImpl::ConstraintDimensionImpl(const KYxAssyConstraint& constraint, const TQuRef<KYxReal>& value)
    : SingleDimensionImpl(value, L"Constraint Dimension")
{
    if (constraint.GetType() == KYxAssyConstraint::Angle)
        m_value.edit.SetEType(QVxRealEditCtrlBase::Angle);
    const auto findLimit = [&](KYxAssyConstraint::EConstrFlag flag, KYxAssyConstraintModifier::ESubType subType) {
        return constraint.IsConstrFlagOn(flag) ? FindReal(constraint, subType) : nullptr;
    };
    if (const auto limit = findLimit(KYxAssyConstraint::HasMaximum, KYxAssyConstraintModifier::Maximum))
        m_value.edit.SetUpperRange(limit->GetValue(), true);
    if (const auto limit = findLimit(KYxAssyConstraint::HasMinimum, KYxAssyConstraintModifier::Minimum))
        m_value.edit.SetLowerRange(limit->GetValue(), true);
}

void ConstraintDimensionImpl::InitDialog(QVxDialog& dialog)
{
    SingleDimensionImpl::InitDialog(dialog);
    SetReadOnly(m_isReadOnly);
}

void ConstraintDimensionImpl::SetReadOnly(bool isReadOnly)
{
    m_isReadOnly = isReadOnly;
    if (m_value.edit.m_hWnd)
        m_value.edit.EnableWindow(!isReadOnly);
}

std::wstring ConstraintDimensionImpl::GetDimensionValue() const
{
    return IsConfirmed() ? SingleDimensionImpl::GetDimensionValue() : std::wstring();
}

// --- Holes that are being placed

HolePlacementDimensionImpl::HolePlacementDimensionImpl(const TQuRef<KYxFragment>& fragment,
                                                       const TQuRef<KYxReal>& parameter, const KYxUnitContext* units,
                                                       RVECModifyToleranceReq* tolerance)
    : SingleDimensionImpl(parameter, L"Hold Placement Dimension") // users' lists are stored under this name
{
    m_value.edit.SetParamLookupFragment(fragment);
    if (units)
        m_value.edit.SetLookupFnCtx(&units->LookupFnCtx());
    m_value.edit.SetToleranceRequest(tolerance);
    m_value.edit.SetLowerRange(0, true);
    m_value.edit.SetUpperRange(std::numeric_limits<double>::max(), false);
}
