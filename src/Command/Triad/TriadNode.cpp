#include "Command/Triad/TriadNode.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadDisplayList.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadSelector.h"

TQU_TRANSIENT_META_IMPL(QVxTriadNode, VOxDisplayListNode)

using T = WAxTriadTypes;

QVxTriadNode::QVxTriadNode(QVxTriadModifierImpl* triad) : m_triad(triad), m_associated(triad->AssociatedTriadSegments())
{
    SetMatrix(triad->GetPendingXformOfTriad());
    SetSelector(std::make_unique<QVxTriadSelector>(this));
    UpdateDisplayList();
}

bool QVxTriadNode::IsSelectable(EHotZone zone) const
{
    return m_triad->SelectableTriadSegments() & zone && !(zone & T::kLabels);
}

void QVxTriadNode::UpdateDisplayList(const PkGeMatrix3d& matrix, uint32_t associated, EHotZone zone)
{
    SetMatrix(matrix);
    if (associated == m_associated && zone == m_zone && m_triad->IsPlainTranslationTriad() && !m_triad->GetHighlight())
        return;
    m_associated = associated;
    m_zone = zone;
    UpdateDisplayList();
}

void QVxTriadNode::UpdateDisplayList()
{
    ClearDisplayList();
    const bool fades = m_triad->GetTriadDisplayFlags() & QVxTriadDisplayFlag::FadeWhileDragging;
    if (!m_isDragging)
        BuildTriadDisplayList(*GetDisplayList(), *m_triad);
    else if (fades)
        BuildTriadDisplayList(*GetDisplayList(), *m_triad, 0.25f);
}

void QVxTriadNode::StartDrag()
{
    m_isDragging = true;
    UpdateDisplayList();
}

void QVxTriadNode::EndDrag()
{
    m_isDragging = false;
    UpdateDisplayList();
}

// Each tick is one step further than the one before it.
bool QVxTriadNode::GetItemValue(const TQuRef<VOxDisplayListItem>& item, double& value) const
{
    if (!item || !(item->GetId() & T::kTicks))
        return false;
    constexpr double kDegrees = 5;
    const QVxTriadRuler& ruler = m_triad->GetRuler();
    const bool isAngle = item->GetId() & T::AngularTick;
    const double step = isAngle ? kDegrees : ruler.multiplier / std::max(ruler.subdivisions, 1u);

    TQuRef<VOxDisplayListItem> tick = item;
    while (tick->GetOwner() && tick->GetOwner()->GetId() & T::kTicks)
        tick = tick->GetOwner();
    value = 0;
    for (const TQuRef<VOxDisplayListItem>& each : *tick->GetOwner()) {
        if (each == tick)
            return true;
        if (each->GetId() & T::kTicks)
            value += step;
    }
    return false;
}
