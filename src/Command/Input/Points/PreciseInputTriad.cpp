#include "Command/Input/Points/PreciseInputTriad.h"

namespace {
constexpr double kSize = 0.6;
constexpr VOxAttributePriority kWeakest = -1; // whoever hides the triad at some place wins

PkGeMatrix3d WithOrigin(const PkGeMatrix3d& transform, const PkGePoint3d& origin)
{
    PkGeMatrix3d moved = transform;
    moved.setTranslation(origin.asVector());
    return moved;
}
} // namespace

bool QVxPreciseInputTriad::Show(const TQuRef<VOxGroupNode>& parent, EHotZone zone)
{
    if (!m_node) {
        m_node = TQuOwned(new QVx3dXfmTriadNode(zone, QVx3dXfmTriadNode::kAllSegments, kSize));
        m_node->SetTriadType(m_kind == InSpace ? QVx3dXfmTriadNode::OfSketch3d : QVx3dXfmTriadNode::OfCommand);
        parent->AddChild(m_node);
        m_node->UpdateDisplayList(m_default);
        const auto visibility = MakeCounted<VOxSceneVisibilityAttr>(true);
        visibility->SetPriority(kWeakest);
        m_node->PushAttribute(visibility);
    }
    Refresh();
    return true;
}

void QVxPreciseInputTriad::Hide(const TQuRef<VOxGroupNode>& parent)
{
    if (m_node && parent)
        parent->RemoveChild(m_node);
    m_node.reset();
}

void QVxPreciseInputTriad::Refresh()
{
    if (!m_node)
        return;
    m_node->SetVisible(true);
    if (m_node->Matrix().isEqualTo(m_net) && !m_node->NeedsRedraw())
        return;
    m_node->UpdateTriadStyle(m_zone);
    m_node->UpdateDisplayList(m_net);
}

void QVxPreciseInputTriad::ResetToIdentity()
{
    m_default = PkGeMatrix3d::kIdentity;
    SetNetXForm(m_default);
    if (m_node)
        m_node->MarkForRedraw();
}

void QVxPreciseInputTriad::SetDefaultOrigin(const PkGePoint3d& origin)
{
    m_default = WithOrigin(m_net, origin);
    SetNetXForm(m_default);
}

void QVxPreciseInputTriad::SetRelativeOrigin(const PkGePoint3d& origin)
{
    SetNetXForm(WithOrigin(m_net, origin));
}

void QVxPreciseInputTriad::SetNetXForm(const PkGeMatrix3d& transform)
{
    m_net = transform;
    Refresh();
}
