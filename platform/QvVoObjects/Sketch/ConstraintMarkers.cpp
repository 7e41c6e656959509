/*
 * Keeps how far the user has moved a glyph bar: the plane marker adds up the moves, the space
 * marker measures the drop against the place that FindPlace last stored.
 */
#include "QvVoObjects/Sketch/ConstraintMarkers.h"

TQU_TRANSIENT_META_IMPL(QVxGlyphMarker, KYxAttribute)
TQU_TRANSIENT_META_IMPL(QVxGeoConstraintStateAttr, QVxGlyphMarker)
TQU_TRANSIENT_META_IMPL(QVxGeoConstraint3StateAttr, QVxGlyphMarker)
TQU_TRANSIENT_META_IMPL(QVxShowConstraintBoxAttr, QVxGlyphMarker)
TQU_TRANSIENT_META_IMPL(QVxShowCoincidentDotAttr, QVxGlyphMarker)

void QVxGeoConstraintStateAttr::SetVector(const PkGeVector2d& vector)
{
    m_vector = vector;
    m_offset = {m_offset.x + vector.x, m_offset.y + vector.y};
}

void QVxGeoConstraint3StateAttr::SetPt(const PkGePoint3d& point)
{
    m_point = point;
    // Needs an earlier FindPlace, since m_own is set only there.
    m_offset = point - m_own;
}

PkGePoint3d QVxGeoConstraint3StateAttr::FindPlace(const PkGePoint3d& own)
{
    m_own = own;
    return own + m_offset;
}
