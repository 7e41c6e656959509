/*
 * Holds a tolerance that is edited piece by piece and hands it to its parameter as a whole. The
 * constructor reads the parameter once; the setters change only the copy, until _Execute writes it
 * back. The nominal value, the current value and the units stay in the request and are not
 * written.
 */
#include "QvSrv/Dimension/ModifyToleranceReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(RVECModifyToleranceReq, ZOxChangeRequest, L"ModifyTolerance")

RVECModifyToleranceReq::RVECModifyToleranceReq(const TQuRef<KYxReal>& real)
    : ZOxChangeRequest(MSG_QV_TOLERANCE, TQU_CHANGES_MODEL), m_real(real)
{
    if (!real)
        return;
    m_tolerance = real->GetTolerance();
    m_hasValues = !m_tolerance.upper.empty() || !m_tolerance.lower.empty();
    m_nominal = real->GetNominalValue();
    m_current = real->GetValue();
}

void RVECModifyToleranceReq::SetUnits(const KYxUnitComplex& unit, const TQuRef<KYxUnitManager>& manager)
{
    m_unit = unit;
    m_unitManager = manager;
    m_isPrepared = true;
}

void RVECModifyToleranceReq::SetUpperTolerance(const std::wstring& text)
{
    m_tolerance.upper = text;
    // Set even for an empty text, whereas the constructor looks for one that is not empty.
    m_hasValues = true;
}

void RVECModifyToleranceReq::SetLowerTolerance(const std::wstring& text)
{
    m_tolerance.lower = text;
    m_hasValues = true;
}

JAxResult RVECModifyToleranceReq::_Execute(ZOxSceneDoc*)
{
    if (!m_real)
        return JAxResult(MSG_QV_NO_PARAMETER);
    const JAxResult error = m_real->SetTolerance(m_tolerance);
    // The parameter is renamed only once its tolerance has been accepted.
    return error.IsError() || m_name.empty() ? error : m_real->Rename(m_name);
}

void RVECModifyToleranceReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Parameter", m_real);
    arguments(L"Type", m_tolerance.type);
    arguments(L"Setting", m_tolerance.setting);
    arguments(L"Precision", m_tolerance.precision);
    arguments(L"Upper", m_tolerance.upper);
    arguments(L"Lower", m_tolerance.lower);
    arguments(L"HoleClass", m_tolerance.holeClass);
    arguments(L"ShaftClass", m_tolerance.shaftClass);
    arguments.Optional(L"Name", m_name);
}
