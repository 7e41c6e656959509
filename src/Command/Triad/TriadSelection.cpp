#include "Command/Triad/TriadSelection.h"

#include "Command/Triad/Resources.h"
#include "Command/Triad/TriadModifierImpl.h"
#include "VO/GraphicsContext.h"
#include "ZOUI/StatusBar.h"
#include "ZOUI/Util.h"

using T = WAxTriadTypes;

QVxTriadSelection::QVxTriadSelection(const TQuRef<QVxTriadNode>& node, const VOxScenePath& path,
                                     const PkGePoint3d& point, const TQuRef<VOxDisplayListItem>& zone,
                                     const TQuRef<VOxDisplayListItem>& picked)
    : WAxSelection(path, point), m_node(node), m_zone(zone), m_picked(picked)
{
}

QVxTriadSelection::~QVxTriadSelection()
{
    RestoreStatusText();
}

WAxTriadZone QVxTriadSelection::HotZone() const
{
    return m_zone ? T::EHotZone(m_zone->GetId()) : T::None;
}

T::EHotZone QVxTriadSelection::TickKind() const
{
    return m_picked ? T::EHotZone(m_picked->GetId() & T::kTicks) : T::None;
}

void QVxTriadSelection::ApplyTickValue() const
{
    if (double value = 0; m_node && m_node->GetItemValue(m_picked, value))
        m_node->TriadModifierImpl()->TakeTick(value, HotZone().hotZone);
}

void QVxTriadSelection::RestoreStatusText()
{
    if (!m_statusText)
        return;
    if (ZOxStatusBar* statusBar = ZOxUtil::GetStatusBar(); statusBar && statusBar->IsHUDStatusLocked()) {
        statusBar->LockHUDStatus(false);
        statusBar->SetPaneText(0, *m_statusText);
    }
    m_statusText.reset();
}

std::wstring QVxTriadSelection::GetTypeName() const
{
    return GetTypeNameString(MSG_TRIAD);
}

std::vector<std::wstring> QVxTriadSelection::Dump_Name() const
{
    return {L"triad", std::to_wstring(HotZone().hotZone)};
}

bool QVxTriadSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto* triad = dynamic_cast<const QVxTriadSelection*>(other.get());
    return triad && triad->m_zone == m_zone && triad->m_picked == m_picked && WAxSelection::IsEqual(other);
}

void QVxTriadSelection::Draw(VOxGraphicsContext* context, bool)
{
    if (!m_zone || !m_node || m_node->IsDragging())
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    target->SetAlwaysVisible(true); // like the whole triad
    m_zone->DrawInContext(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxTriadSelection::BoundingBox() const
{
    return m_zone ? m_zone->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}
