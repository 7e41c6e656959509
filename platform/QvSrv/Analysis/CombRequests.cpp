/*
 * Shows, hides and changes curvature combs on a set of curves. Both requests share a base that
 * keeps, checks and exchanges the curves and values. ValidateInputs has to pass before _Execute,
 * whose loops use the curves without testing for null.
 */
#include "QvSrv/Analysis/CombRequests.h"

#include "QvSrv/Analysis/Resources.h"
#include "ZOSrv/RequestArguments.h"

#include <algorithm>

IMPLEMENT_CHANGE_REQUEST(QVxDispCurvatureRequest, ZOxChangeRequest, L"ShowCombs")
IMPLEMENT_CHANGE_REQUEST(QVxModifyCurvatureRequest, ZOxChangeRequest, L"ChangeCombs")

QVxCombRequest::QVxCombRequest(uint32_t name, KYxGeometries curves, long density, float scale)
    : ZOxChangeRequest(name, TQU_CHANGES_MODEL), m_curves(std::move(curves)), m_values{int32_t(density), scale}
{
}

JAxResult QVxCombRequest::ValidateInputs(ZOxSceneDoc*)
{
    // Null is tested before CanHave, which needs a node. For an empty list all_of is true, hence
    // the separate test below.
    const bool areCurved = std::ranges::all_of(
        m_curves, [](const TQuRef<KYxNode>& each) { return each && KYxCurvatureComb::CanHave(*each); });
    return m_curves.empty() || !areCurved ? JAxResult(MSG_QV_NO_CURVES) : JAxResult::Ok();
}

void QVxCombRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Curves", m_curves);
    arguments(L"Density", m_values.density);
    arguments(L"Scale", m_values.scale);
}

QVxDispCurvatureRequest::QVxDispCurvatureRequest(KYxGeometries curves, long density, float scale)
    : QVxCombRequest(MSG_QV_SHOW_COMBS, std::move(curves), density, scale)
{
}

JAxResult QVxDispCurvatureRequest::_Execute(ZOxSceneDoc*)
{
    // Settled before the loop, which changes what IsShown tells. If two of three curves have
    // combs, all three get them with the new values; if all three do, they are hidden.
    const bool haveAll =
        std::ranges::all_of(m_curves, [](const TQuRef<KYxNode>& each) { return KYxCurvatureComb::IsShown(*each); });
    for (const TQuRef<KYxNode>& curve : m_curves)
        if (haveAll)
            KYxCurvatureComb::Hide(*curve);
        else
            KYxCurvatureComb::Show(*curve, m_values);
    return {};
}

QVxModifyCurvatureRequest::QVxModifyCurvatureRequest(KYxGeometries curves, long density, float scale)
    : QVxCombRequest(MSG_QV_CHANGE_COMBS, std::move(curves), density, scale)
{
}

JAxResult QVxModifyCurvatureRequest::_Execute(ZOxSceneDoc*)
{
    // Curves without a comb are skipped, and the result is still a success.
    for (const TQuRef<KYxNode>& curve : m_curves)
        if (KYxCurvatureComb::IsShown(*curve))
            KYxCurvatureComb::Show(*curve, m_values);
    return {};
}
