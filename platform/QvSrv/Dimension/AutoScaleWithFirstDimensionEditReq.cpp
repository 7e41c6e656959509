/*
 * Scales a whole sketch by the ratio between a dimension's next value and its present one.
 * IsWantedFor tells beforehand whether that suits the sketch, and _Execute doesn't ask it again,
 * so callers must. _Execute works out the text only to get the ratio and leaves the parameter's
 * expression as it is.
 */
#include "QvSrv/Dimension/AutoScaleWithFirstDimensionEditReq.h"

#include "KU/Document.h"
#include "QvSrv/Dimension/Resources.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/RequestArguments.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Parameters/ParamUtil.h"
#include "ky/Sketch/SketchPattern.h"

IMPLEMENT_CHANGE_REQUEST(QVxAutoScaleWithFirstDimensionEditReq, ZOxChangeRequest, L"AutoScaleWithFirstDimensionEdit")

QVxAutoScaleWithFirstDimensionEditReq::QVxAutoScaleWithFirstDimensionEditReq(
    const TQuRef<KYxDimensionConstraint2>& dimension, const std::wstring& equation)
    : ZOxChangeRequest(MSG_QV_EDIT_DIMENSION, TQU_CHANGES_MODEL), m_dimension(dimension), m_equation(equation)
{
}

bool QVxAutoScaleWithFirstDimensionEditReq::IsWantedFor(const KYxDimensionConstraint2& dimension)
{
    const TQuRef<KYxPlanarSketch> sketch = dimension.GetPlanarSketch();
    const TQuRef<KYxReal> parameter = dimension.GetParameter();
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(sketch);
    // The dimension must have a parameter that is measured and not driven, in a sketch whose size
    // is still open. Drawings and presentations are left out.
    if (!parameter || !document || document->GetDocumentType() == QOxDocument::DrawingDocument ||
        document->GetDocumentType() == QOxDocument::PresentationDocument || KYxParamUtil::IsDriven(*parameter) ||
        !parameter->HasState(KYxReal::Measured) || !sketch->IsSizeOpen())
        return false;
    const std::vector<TQuRef<KYxConstraint2>> constraints = sketch->GetConstraints();
    // Any other dimension in the sketch means that this isn't the first one. The dimension itself
    // is among the constraints and has to be passed over. Its geometry must also be neither
    // projected nor part of a pattern.
    return std::ranges::none_of(constraints,
                                [&](const TQuRef<KYxConstraint2>& each) {
                                    return each.get() != &dimension && TQuRefCast<KYxDimensionConstraint2>(each);
                                }) &&
           std::ranges::none_of(dimension.GetGeometries(), [&](const TQuRef<KYxGeometry2>& each) {
               return each->IsGeomFlagOn(KYxGeometry2::Projected) ||
                      !sketch->GetConstraints(KYxPatternDim2::_GetMeta(), *each).empty();
           });
}

JAxResult QVxAutoScaleWithFirstDimensionEditReq::_Execute(ZOxSceneDoc*)
{
    // A request made without arguments has no dimension, so that is tested before the parameter is
    // asked for.
    const TQuRef<KYxReal> parameter = m_dimension ? m_dimension->GetParameter() : nullptr;
    if (!parameter)
        return JAxResult(MSG_QV_NO_PARAMETER);
    const TQuRef<KYxFragment> fragment = parameter->GetFragment();
    const KYxUnitComplex& unit = parameter->GetUnit();
    // Filled by EqnIsDouble. Only the expression part of the text is evaluated; angles and texts
    // that give no number end here without an error and without scaling.
    double size = 0;
    // What is wrong with the text is told by the request that takes it.
    if (unit.GetSimpleUnit().Type() != KYxUnitSimple::Length ||
        !KYxUnitUtil::EqnIsDouble(KYxUnitUtil::SplitEquation(m_equation).expression, size, fragment->GetUnitManager(),
                                  fragment, &unit))
        return {};
    const double before = parameter->GetNominalValue(); // the sketch may show another size of the tolerance's range
    constexpr double kSmallest = 1e-9;
    // Both sizes must be clearly above zero, as the first is the divisor and the second would
    // otherwise collapse or mirror the sketch. Going from 40 to 100 scales by 2.5; an equal size
    // needs no change.
    if (before > kSmallest && size > kSmallest && size != before)
        m_dimension->GetPlanarSketch()->Scale(size / before);
    return {};
}

void QVxAutoScaleWithFirstDimensionEditReq::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Dimension", m_dimension);
    arguments(L"Equation", m_equation);
}
