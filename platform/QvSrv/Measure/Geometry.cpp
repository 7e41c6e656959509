/*
 * Gives measurements the geometry of one pick. SetSelection keeps the selection and, when it can
 * be measured, a second pointer to the same object, which the kinds and the Make methods ask.
 * Without that pointer they give 0, the origin or null.
 */
#include "QvSrv/Measure/Geometry.h"

#include "QvSrv/Measure/Measurement.h"

void QVxGeometry::SetSelection(const SmartPtr<VOxSelection>& selection)
{
    // This reference keeps the object alive to which the plain pointer m_measured leads, so both
    // have to change together.
    m_selection = selection;
    m_measured = dynamic_cast<QVxMeasureableSelection*>(selection.get());
    if (m_measured)
        m_measured->SetTypes();
}

PkGePoint3d QVxGeometry::GetSelectionPoint() const
{
    return m_selection ? m_selection->NetXform() * m_selection->ClosestPoint() : PkGePoint3d();
}

bool QVxGeometry::HasArea() const
{
    // Relies on the order of the sub-kinds: from CylinderFace on, all of them count as having an
    // area.
    const bool isFlat = GetSubKind() == QVxMeasureableSelection::PlanarFace;
    return (GetKind() == QVxMeasureableSelection::MeasuredLoop && isFlat) ||
           (GetKind() == QVxMeasureableSelection::MeasuredFace &&
            (isFlat || GetSubKind() >= QVxMeasureableSelection::CylinderFace));
}

bool QVxGeometry::IsParallelTo(const QVxGeometry& other) const
{
    if (IsPoint() || other.IsPoint())
        return true;
    const std::unique_ptr<PkGeLinearEnt3d> line = MakeLineSeg(), otherLine = other.MakeLineSeg();
    if (line && otherLine)
        return line->isParallelTo(*otherLine);
    // Planes are compared by themselves. In the mixed cases below, a line is parallel to a plane
    // when it is perpendicular to the plane's normal.
    const std::unique_ptr<PkGeSurface> surface = MakeSurface(), otherSurface = other.MakeSurface();
    const auto* plane = dynamic_cast<const PkGePlane*>(surface.get());
    const auto* otherPlane = dynamic_cast<const PkGePlane*>(otherSurface.get());
    if (plane && otherPlane)
        return plane->isParallelTo(*otherPlane);
    if (line && otherPlane)
        return line->direction().isPerpendicularTo(otherPlane->normal());
    return plane && otherLine && otherLine->direction().isPerpendicularTo(plane->normal());
}

PkGePoint3d QVxGeometry::MakePoint() const
{
    return IsPoint() ? m_measured->MakePoint() : PkGePoint3d();
}

std::unique_ptr<PkGeCurve3d> QVxGeometry::MakeCurve() const
{
    return m_measured ? m_measured->MakeCurve(QVxMeasureableSelection::MeasuredCurve) : nullptr;
}

std::unique_ptr<PkGeLinearEnt3d> QVxGeometry::MakeLineSeg() const
{
    return m_measured ? m_measured->MakeLine() : nullptr;
}

std::unique_ptr<PkGeSurface> QVxGeometry::MakeSurface() const
{
    return m_measured ? m_measured->MakeSurface() : nullptr;
}
