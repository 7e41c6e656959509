/*
 * Turns a drag in the view into the offset of the single section. StartDrag notes the text of the
 * offset and sets up the dragger along the normal of the selected plane, Drag hands on each
 * snapped offset, and EndDrag or CancelDrag drops the dragger, whose presence marks a running
 * drag.
 */
#include "Command/Analysis/CrossSection/OffsetSectionManipulator.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/CrossSection/SectionSelState.h"
#include "QvSrv/WorkFeature/ReferenceUtil.h"

bool QVxOffsetSectionPlnManipulator::StartDrag(VOxGraphicsContext*, const PkGeLine3d& ray)
{
    const QVxATCrossSectionData& data = m_picking.GetSectionData();
    const auto plane = KYxSectionSeries::GetPlane(QVxReferenceUtil::MakeReference(GetSelection()));
    if (!data.IsSimpleAnalysis() || !plane)
        return false;
    m_textBefore = data.GetSliceOffsetDist();
    Start(ray, plane->normal(), data.GetSliceOffsetDistVal(), data.GetDocument());
    return true;
}

bool QVxOffsetSectionPlnManipulator::Drag(VOxGraphicsContext*, const PkGeLine3d& from, const PkGeLine3d& to)
{
    if (!m_dragger || !m_picking.GetSectionData().IsSimpleAnalysis())
        return false;
    if (m_dragger->SnapDrag(from, to))
        m_picking.GetOwner().SetSliceOffset(m_dragger->GetSignedOffset());
    return true;
}

bool QVxOffsetSectionPlnManipulator::EndDrag(VOxGraphicsContext*)
{
    // Has to be read before the reset clears it.
    const bool wasDragged = m_dragger.has_value();
    m_dragger.reset();
    return wasDragged;
}

bool QVxOffsetSectionPlnManipulator::CancelDrag(VOxGraphicsContext*)
{
    if (!m_dragger)
        return true;
    m_dragger.reset();
    QVxATCrossSectionData& data = m_picking.GetSectionData();
    if (data.GetSliceOffsetDist() == m_textBefore)
        return true;
    // Restored as text, since it may be an expression. Its value is read only afterwards, so the
    // old offset is shown.
    data.SetSliceOffsetDist(m_textBefore);
    m_picking.GetOwner().SetSliceOffset(data.GetSliceOffsetDistVal()); // shows it
    return true;
}
