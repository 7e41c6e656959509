/*
 * Keeps the display list of a triad up to date: the first update builds the items, and later ones
 * only restyle them, because the segments are fixed from construction.
 */
#include "QvSrv/Triad/XfmTriadNode.h"

#include "QvSrv/Triad/XfmSceneUtil.h"

TQU_TRANSIENT_META_IMPL(QVx3dXfmTriadNode, VOxDisplayListNode)

QVx3dXfmTriadNode::QVx3dXfmTriadNode(EHotZone zone, uint32_t segments, double size, bool isPreview)
    : m_zone(zone), m_segments(segments), m_size(size), m_isPreview(isPreview)
{
}

void QVx3dXfmTriadNode::UpdateDisplayList(const PkGeMatrix3d& matrix)
{
    // The setters of the zone and of the selectable segments only store values; these show after
    // the next call of this.
    m_needsRedraw = false;
    SetMatrix(matrix);
    VOxDisplayList& list = *GetDisplayList();
    if (list.GetCount() == 0)
        QVx3dXfmSceneUtil::BuildDisplayList(list, m_isPreview, m_zone, m_segments, m_size, m_selectable);
    else
        QVx3dXfmSceneUtil::UpdateStyle(list, m_isPreview, m_zone, m_size, m_selectable);
}

TQuRef<VOxDisplayListItem> QVx3dXfmTriadNode::FindPart(EHotZone zone)
{
    return zone ? GetDisplayList()->FindItem(zone) : nullptr;
}
