/*
 * Shows a triad in the scene through a display list whose items carry hot zone bits as numbers. An
 * update sets the matrix and compares a snapshot of the looks with the previous one to decide
 * whether to build again; the start and end of a drag always build. The same numbers serve to find
 * a part and to turn a picked tick into the text of its value.
 */
#include "Command/Triad/TriadNode.h"

#include "Command/Triad/TriadDisplayFlags.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "Command/Triad/TriadSelector.h"
#include "MFC/String.h"

#include <numbers>

TQU_TRANSIENT_META_IMPL(QVxTriadNode, VOxDisplayListNode)

using T = WAxTriadTypes;

QVxTriadNode::QVxTriadNode(QVxTriadModifierImpl* triad, std::optional<QVxTriadSegments> segments)
    : m_triad(triad), m_segments(segments)
{
    SetSelector(std::make_unique<QVxTriadSelector>(this));
    UpdateDisplayList(triad->GetPendingXformOfTriad(), triad->GetHotZone());
}

QVxTriadSegments QVxTriadNode::GetSegments() const
{
    // Segments given to the constructor win; otherwise the triad is asked each time, so its
    // changes show at the next update.
    return m_segments.value_or(
        QVxTriadSegments{m_triad->SelectableTriadSegments(), m_triad->AssociatedTriadSegments()});
}

bool QVxTriadNode::IsSelectable(EHotZone zone) const
{
    return GetSegments().selectable & zone && !(zone & T::kLabels);
}

TQuRef<VOxDisplayListItem> QVxTriadNode::FindPart(EHotZone zone)
{
    // Zone 0 is excluded because the outer list itself has that number.
    return zone ? GetDisplayList()->FindItem(zone) : nullptr;
}

void QVxTriadNode::UpdateDisplayList(const PkGeMatrix3d& matrix, EHotZone zone)
{
    SetMatrix(matrix);
    const Look look{GetSegments(),
                    m_triad->SecondSelectableSegments(),
                    m_triad->GetTriadDisplayFlags(),
                    zone,
                    m_triad->GetHighlight(),
                    m_triad->HasActiveDimension() && !m_triad->Inert(),
                    m_triad->GetPositionAtTip()};
    // The new look is stored in any case. Triads other than plain translation ones are built each
    // time, since the look doesn't cover their values.
    if (std::exchange(m_look, look) != look || !m_triad->IsPlainTranslationTriad())
        Build();
}

void QVxTriadNode::Build()
{
    // During a drag without the fade flag the list simply stays empty.
    ClearDisplayList();
    const bool fades = m_triad->GetTriadDisplayFlags() & QVxTriadDisplayFlag::FadeWhileDragging;
    if (!m_isDragging)
        BuildTriadDisplayList(*GetDisplayList(), *m_triad, 1, m_segments);
    else if (fades)
        BuildTriadDisplayList(*GetDisplayList(), *m_triad, 0.25f, m_segments);
}

void QVxTriadNode::StartDrag()
{
    // The flag must be set before Build, which reads it.
    m_isDragging = true;
    Build();
}

void QVxTriadNode::EndDrag()
{
    m_isDragging = false;
    Build();
}

// Each tick is one step further than the one before it.
bool QVxTriadNode::GetItemValue(const TQuRef<VOxDisplayListItem>& item, std::wstring& text) const
{
    if (!item || !(item->GetId() & T::kTicks))
        return false;
    const QVxTriadRuler& ruler = m_triad->GetRuler();
    const bool isAngle = item->GetId() & T::AngularTick;
    // Angles are kept in radians and shown in degrees. A ruler with multiplier 1 and 10
    // subdivisions gives 0.1 per tick; std::max avoids dividing by the 0 subdivisions of a hidden
    // ruler.
    const double step =
        isAngle ? ruler.angleIncrement * 180 / std::numbers::pi * m_triad->DragScaleFactorForAngle()
                : ruler.multiplier / std::max(ruler.subdivisions, 1u) * m_triad->DragScaleFactorForDistance();

    // The hit may be a piece of a tick, so this climbs to the outermost item with a tick bit,
    // whose siblings are then counted.
    TQuRef<VOxDisplayListItem> tick = item;
    while (tick->GetOwner() && tick->GetOwner()->GetId() & T::kTicks)
        tick = tick->GetOwner();
    int before = 0;
    for (const TQuRef<VOxDisplayListItem>& each : *tick->GetOwner()) {
        if (each == tick)
            break;
        // Siblings that aren't ticks don't count. The first tick is 0, and the fifth has four
        // before it: 0.400 with a step of 0.1.
        before += (each->GetId() & T::kTicks) != 0;
    }
    CString value;
    value.Format(isAngle ? L"%.2f" : L"%.3f", before * step);
    text = value;
    return true;
}
