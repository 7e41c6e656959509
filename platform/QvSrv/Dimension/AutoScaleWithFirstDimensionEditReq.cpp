#include "QvSrv/Dimension/AutoScaleWithFirstDimensionEditReq.h"

#include "QvSrv/Dimension/Resources.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxAutoScaleWithFirstDimensionEditReq, ZOxChangeRequest, L"AutoScaleWithFirstDimensionEdit")

QVxAutoScaleWithFirstDimensionEditReq::QVxAutoScaleWithFirstDimensionEditReq(
    const TQuRef<KYxDimensionConstraint2>& dimension, const std::wstring& equation)
    : ZOxChangeRequest(MSG_QV_EDIT_DIMENSION, TQU_CHANGES_MODEL), m_dimension(dimension), m_equation(equation)
{
}

JAxResult QVxAutoScaleWithFirstDimensionEditReq::_Execute(ZOxSceneDoc*)
{
    const TQuRef<KYxReal> parameter = m_dimension ? m_dimension->GetParameter() : nullptr;
    if (!parameter)
        return JAxResult(MSG_QV_NO_PARAMETER);
    const TQuRef<KYxFragment> fragment = parameter->GetFragment();
    const KYxUnitComplex& unit = parameter->GetUnit();
    double size = 0;
    // What is wrong with the text is told by the request that takes it.
    if (unit.GetSimpleUnit().Type() != KYxUnitSimple::Length ||
        !KYxUnitUtil::EqnIsDouble(KYxUnitUtil::SplitEquation(m_equation).expression, size, fragment->GetUnitManager(),
                                  fragment, &unit))
        return {};
    const double before = parameter->GetNominalValue(); // the sketch may show another size of the tolerance's range
    constexpr double kSmallest = 1e-9;
    if (before > kSmallest && size > kSmallest && size != before)
        m_dimension->GetPlanarSketch()->Scale(size / before);
    return {};
}

void QVxAutoScaleWithFirstDimensionEditReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Dimension", m_dimension);
    arguments(L"Equation", m_equation);
}
