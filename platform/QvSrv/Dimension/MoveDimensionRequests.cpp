#include "QvSrv/Dimension/MoveDimensionRequests.h"

#include "QvSrv/Dimension/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxBaseDimensionRequest, ZOxChangeRequest, L"MoveDimension")

QVxBaseDimensionRequest::QVxBaseDimensionRequest(const TQuRef<KYxDimensionConstraint2>& dimension,
                                                 const PkGePoint2d& textPoint)
    : ZOxChangeRequest(MSG_QV_MOVE_DIMENSION, TQU_CHANGES_MODEL),
      m_dimension(dimension), m_textPoint{textPoint.x, textPoint.y, 0}
{
}

void QVxBaseDimensionRequest::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Dimension", m_dimension);
    arguments(L"TextPoint", m_textPoint);
}

JAxResult QVxBaseDimensionRequest::_Execute(ZOxSceneDoc*)
{
    if (!m_dimension)
        return JAxResult(MSG_QV_NO_DIMENSION);
    m_dimension->SetTextPoint({m_textPoint.x, m_textPoint.y});
    return {};
}
