// What the debug body command draws in front of the model, to show how surfaces run. No document holds it.
#pragma once

#include "JOData/Color.h"
#include "VOData/DisplayListNode.h"
#include "VOData/DisplayListSolids.h"
#include "Vy-Qoj/Entity.h"
#include "tqu/Owned.h"

class DebugBodyTempDLNode : public VOxDisplayListNode
{
    TQU_META(DebugBodyTempDLNode)

public:
    DebugBodyTempDLNode(uint16_t lineWidth, const JOxColor& color);
};

// Keeps its size on the screen.
class DebugSurfArrowHead : public VOxDisplayListCone
{
    TQU_META(DebugSurfArrowHead)

public:
    DebugSurfArrowHead(const PkGePoint3d& apex, const PkGeVector3d& direction); // the tip, and where it points

    TQuRef<VOxDisplayListItem> Clone(TQuSegment* segment) override;

private:
    PkGePoint3d m_apex;
    PkGeVector3d m_direction;
};

// A node for each of the two directions in which a surface runs.
class QVxDebugBodyDisplay
{
public:
    QVxDebugBodyDisplay() = default;
    QVxDebugBodyDisplay(const QVxDebugBodyDisplay&) = delete;
    QVxDebugBodyDisplay& operator=(const QVxDebugBodyDisplay&) = delete;
    ~QVxDebugBodyDisplay() { Clear(); }

    void EnsureTempDisplayNodes(VOxGroupNode& component); // empties the nodes, and puts them there
    void Clear();

    // The lines along which one parameter of the surface stays the same, closer to each other towards the lower end,
    // and where both grow. Only of free, conical, spherical and toroidal faces.
    void ShowSurfaceParameterLines(const VYxFACE& face);

private:
    TQuRef<VOxGroupNode> m_component; // below which they are; maybe gone
    TQuOwned<DebugBodyTempDLNode> m_alongU, m_alongV;
};
