// The small triad that shows where typed coordinates are measured from, and along which axes.
#pragma once

#include "QvSrv/Triad/XfmTriadNode.h"
#include "tqu/Owned.h"

class QVxPreciseInputTriad
{
public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;

    enum EKind : uint32_t
    {
        InSketch = 0,
        InSpace = 1,
    };

    explicit QVxPreciseInputTriad(EKind kind) : m_kind(kind) {}

    bool Show(const TQuRef<VOxGroupNode>& parent, EHotZone zone);
    void Hide(const TQuRef<VOxGroupNode>& parent);
    void Refresh(); // draws it anew when it has moved, or was marked

    void RestoreDefaultPlacement() { SetNetXForm(m_default); }
    void ResetToIdentity();
    void SetDefaultOrigin(const PkGePoint3d& origin);  // there it stands now, and comes back to; the axes stay
    void SetRelativeOrigin(const PkGePoint3d& origin); // there it only stands now
    void SetNetXForm(const PkGeMatrix3d& transform);
    void SetDefaultTrans(const PkGeMatrix3d& transform) { m_default = transform; }
    void SetBaseTransform(const PkGeMatrix3d& transform) { m_base = transform; }
    void SetZone(EHotZone zone) { m_zone = zone; }

    // The first leads from the owner's coordinates to those of the model, the second is where the triad stands in the
    // owner's.
    const PkGeMatrix3d& GetBaseTransform() const { return m_base; }
    const PkGeMatrix3d& GetNetXForm() const { return m_net; }
    PkGePoint3d GetRelativeOrigin() const { return PkGePoint3d::kOrigin + m_net.translation(); }
    QVx3dXfmTriadNode* GetTriadNode() const { return m_node.get(); } // null while it isn't shown
    EHotZone GetZone() const { return m_zone; }

private:
    EKind m_kind;
    PkGeMatrix3d m_default, m_net, m_base;
    TQuOwned<QVx3dXfmTriadNode> m_node;
    EHotZone m_zone = WAxTriadTypes::None;
};
