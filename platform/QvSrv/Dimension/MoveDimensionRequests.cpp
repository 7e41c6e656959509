/*
 * Moves the text of a dimension to a given point, in a plane sketch or in space. One template does
 * the work for both, and the overloads of MoveText settle which coordinates a dimension takes. The
 * point is kept with three, so the plane request adds a z of 0 that MoveText drops again.
 */
#include "QvSrv/Dimension/MoveDimensionRequests.h"

#include "QvSrv/Dimension/Resources.h"
#include "ZOSrv/RequestArguments.h"

IMPLEMENT_CHANGE_REQUEST(QVxBaseDimensionRequest, ZOxChangeRequest, L"MoveDimension")
IMPLEMENT_CHANGE_REQUEST(QVxConstraint3DimensionRequest, ZOxChangeRequest, L"MoveSpaceDimension")

namespace {
// An overload added to this namespace has to stand above the template's _Execute, which would not
// find a later one.
void MoveText(KYxDimensionConstraint2& dimension, const PkGePoint3d& place)
{
    dimension.SetTextPoint({place.x, place.y});
}

void MoveText(KYxDimensionConstraint3& dimension, const PkGePoint3d& place)
{
    dimension.SetTextPoint(place);
}
} // namespace

template <class Dimension>
MoveDimensionRequest<Dimension>::MoveDimensionRequest(const TQuRef<Dimension>& dimension, const PkGePoint3d& textPoint)
    : ZOxChangeRequest(MSG_QV_MOVE_DIMENSION, TQU_CHANGES_MODEL), m_dimension(dimension), m_textPoint(textPoint)
{
}

template <class Dimension> void MoveDimensionRequest<Dimension>::ExchangeArguments(ZOxRequestArguments& arguments)
{
    arguments(L"Dimension", m_dimension);
    arguments(L"TextPoint", m_textPoint);
}

template <class Dimension> JAxResult MoveDimensionRequest<Dimension>::_Execute(ZOxSceneDoc*)
{
    if (!m_dimension)
        return JAxResult(MSG_QV_NO_DIMENSION);
    MoveText(*m_dimension, m_textPoint);
    return {};
}

// The template's members are defined here, so other files can link only the types instantiated
// here.
template class MoveDimensionRequest<KYxDimensionConstraint2>;
template class MoveDimensionRequest<KYxDimensionConstraint3>;

QVxBaseDimensionRequest::QVxBaseDimensionRequest(const TQuRef<KYxDimensionConstraint2>& dimension,
                                                 const PkGePoint2d& textPoint)
    : MoveDimensionRequest(dimension, {textPoint.x, textPoint.y, 0})
{
}

QVxConstraint3DimensionRequest::QVxConstraint3DimensionRequest(const TQuRef<KYxDimensionConstraint3>& dimension,
                                                               const PkGePoint3d& textPoint)
    : MoveDimensionRequest(dimension, textPoint)
{
}
