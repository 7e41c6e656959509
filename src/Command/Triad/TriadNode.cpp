#include "Command/Triad/TriadNode.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadDisplayList.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadSelector.h"

TQU_TRANSIENT_META_IMPL(QVxTriadNode, VOxDisplayListNode)

using T = WAxTriadTypes;

QVxTriadNode::QVxTriadNode(QVxTriadModifierImpl* triad) : m_triad(triad)
{
    SetSelector(std::make_unique<QVxTriadSelector>(this));
    UpdateDisplayList(triad->GetPendingXformOfTriad(), triad->GetHotZone());
}

bool QVxTriadNode::IsSelectable(EHotZone zone) const
{
    return m_triad->SelectableTriadSegments() & zone && !(zone & T::kLabels);
}

TQuRef<VOxDisplayListItem> QVxTriadNode::FindPart(EHotZone zone)
{
    return zone ? GetDisplayList()->FindItem(zone) : nullptr;
}

void QVxTriadNode::UpdateDisplayList(const PkGeMatrix3d& matrix, EHotZone zone)
{
    SetMatrix(matrix);
    const Look look{m_triad->SelectableTriadSegments(),
                    m_triad->SecondSelectableSegments(),
                    m_triad->AssociatedTriadSegments(),
                    m_triad->GetTriadDisplayFlags(),
                    zone,
                    m_triad->GetHighlight(),
                    m_triad->HasActiveDimension() && !m_triad->Inert(),
                    m_triad->GetPositionAtTip()};
    if (std::exchange(m_look, look) != look || !m_triad->IsPlainTranslationTriad())
        Build();
}

void QVxTriadNode::Build()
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
    Build();
}

void QVxTriadNode::EndDrag()
{
    m_isDragging = false;
    Build();
}

// Each tick is one step further than the one before it.
bool QVxTriadNode::GetItemValue(const TQuRef<VOxDisplayListItem>& item, double& value) const
{
    if (!item || !(item->GetId() & T::kTicks))
        return false;
    const QVxTriadRuler& ruler = m_triad->GetRuler();
    const double step =
        item->GetId() & T::AngularTick ? ruler.angleIncrement : ruler.unitMultiplier / std::max(ruler.subdivisions, 1u);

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
