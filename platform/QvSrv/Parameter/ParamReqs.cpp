/*
 * Changes a parameter, or makes one in a fragment, from the values of a ParamData when _Execute
 * runs. Editing passes over what isn't set, while creating puts a default in its place.
 */
#include "QvSrv/Parameter/CreateParamEqnReq.h"
#include "QvSrv/Parameter/EditParamEqnReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxEditParamEqnReq, ZOxChangeRequest, L"EditParameter")
IMPLEMENT_CHANGE_REQUEST(QVxCreateParamEqnReq, ZOxChangeRequest, L"CreateParameter")

QVxEditParamEqnReq::QVxEditParamEqnReq(const TQuRef<KYxScalar>& parameter, const ParamData& data)
    : ZOxChangeRequest(MSG_QV_EDIT_DIMENSION, TQU_CHANGES_MODEL), m_parameter(parameter), m_data(data)
{
}

JAxResult QVxEditParamEqnReq::_Execute(ZOxSceneDoc*)
{
    JAxResult result;
    if (m_data.GetName())
        result = m_parameter->Rename(*m_data.GetName());
    // Runs only if the renaming succeeded or wasn't asked for, since a fresh result counts as OK.
    // A parameter that isn't a KYxReal keeps its value, without an error.
    if (const auto real = TQuRefCast<KYxReal>(m_parameter); result.IsOk() && real && m_data.GetEquation())
        result = real->SetEquation(*m_data.GetEquation());
    return result;
}

void QVxEditParamEqnReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Parameter", m_parameter);
}

QVxCreateParamEqnReq::QVxCreateParamEqnReq(const TQuRef<KYxFragment>& fragment, const ParamData& data)
    : ZOxChangeRequest(MSG_QV_EDIT_DIMENSION, TQU_CHANGES_MODEL), m_fragment(fragment), m_data(data)
{
}

JAxResult QVxCreateParamEqnReq::_Execute(ZOxSceneDoc*)
{
    KYxUnitComplex unit;
    KYxUnitUtil::ParseUnit(m_data.GetUnit().value_or(L""), unit);
    // Stays empty until NewUserParameter fills it. Without an equation the parameter starts as 1.
    TQuRef<KYxReal> real;
    const JAxResult result =
        m_fragment->NewUserParameter(m_data.GetName().value_or(L""), m_data.GetEquation().value_or(L"1"), unit, real);
    // Taken over before the result is looked at, so callers have to check the result first.
    m_parameter = real;
    return result;
}

void QVxCreateParamEqnReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Fragment", m_fragment);
}
