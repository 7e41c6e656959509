/*
 * Holds two layouts of a dragged annotation: the one it started with, which stays, and the one
 * that the moves change. Draw shows the annotation with the second layout, and shifts what goes
 * with it by the distance between the two text points. Nothing is written back to the annotation
 * here; a caller takes the result from GetLayout.
 */
#include "QvSrv/Annotation/AnnoUtil.h"

#include "VOData/DisplayList.h"
#include "Ze/Annotation/AnchorGeometry.h"

// The annotation must not be null, which the factory ensures. The current layout is copied from
// m_start, so m_start has to stay declared before it.
QVx3daAnnoUtil::QVx3daAnnoUtil(const TQuRef<ZEx3DAnnotation>& annotation)
    : m_annotation(annotation), m_start(annotation->GetLayout()), m_layout(m_start),
      m_others(annotation->GetMovedWith())
{
}

bool QVx3daAnnoUtil::MoveAnchor(size_t index, const PkGeLine3d& ray)
{
    if (!m_annotation || index >= m_annotation->GetReferences().size())
        return false;
    const ZExAnchorGeometry geometry(m_annotation->GetReferences()[index], m_layout.points[index]);
    const std::optional<PkGePoint3d> point = geometry.FindUnder(ray);
    if (!point)
        return false;
    m_layout.MoveAnchor(index, *point);
    // A zero edge means that the layout has no direction to follow. Otherwise the direction is
    // taken anew, as it can differ from point to point on a curved edge.
    if (!m_layout.edge.isZeroLength())
        m_layout.edge = geometry.GetDirection(*point);
    return true;
}

void QVx3daAnnoUtil::Draw(VOxDisplayList& list) const
{
    list.RemoveAll();
    const auto add = [&](const TQuRef<ZEx3DAnnotation>& annotation, const ZEx3daLayout& layout) {
        if (!annotation)
            return;
        const TQuRef<VOxDisplayList> drawn(new VOxDisplayList);
        QVx3DAnnotationNode::Show(*drawn, *annotation->GetState(), layout);
        list.Add(drawn);
    };
    add(m_annotation, m_layout);
    for (const TQuRef<ZEx3DAnnotation>& other : m_others)
        if (other) {
            ZEx3daLayout moved = other->GetLayout();
            // The shift is measured from the start and applied to a fresh copy, so repeated
            // drawing doesn't add up: a text dragged from x = 2 to x = 7 shifts the others by 5,
            // however often it is drawn.
            moved.Shift(m_layout.textPoint - m_start.textPoint);
            add(other, moved);
        }
}

SmartPtr<QVx3daAnnoUtil> QVx3daAnnoUtilFactory::Create(const TQuRef<ZEx3DAnnotation>& annotation)
{
    if (!annotation)
        return nullptr;
    if (annotation->IsSymbol())
        return MakeCounted<QVx3daSymUtil>(annotation);
    return MakeCounted<QVx3daAnnoUtil>(annotation);
}
