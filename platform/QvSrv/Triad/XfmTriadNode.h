// The scene node of a triad that marks a place and its axes, or the parts of a move or a turn.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ZOUI/TriadTypes.h"

// The display list holds one list with the number 0, and in it a list for each part with the bit of its hot zone as
// number. An axis turns by its shaft and moves by its head.
class QVx3dXfmTriadNode : public VOxDisplayListNode
{
    TQU_META(QVx3dXfmTriadNode)

public:
    using EHotZone = WAxTriadTypes::EHotZone;
    using EAxisType = WAxTriadTypes::EAxisType;

    static constexpr uint32_t kFrame =
        WAxTriadTypes::OriginSphere | WAxTriadTypes::kAxialDrags | WAxTriadTypes::kAxialRotations;
    static constexpr uint32_t kAllSegments = kFrame | WAxTriadTypes::kPlanes;

    // The hot zone is highlighted. Whatever the view shows, the triad keeps its size: 1 is that of the triads that are
    // dragged.
    QVx3dXfmTriadNode(EHotZone zone, uint32_t segments, double size);

    void UpdateDisplayList(const PkGeMatrix3d& matrix); // draws it anew, at that place
    void UpdateTriadStyle(EHotZone zone) { m_zone = zone; }

    // A triad that looks different at the same place.
    void MarkForRedraw() { m_needsRedraw = true; }
    bool NeedsRedraw() const { return m_needsRedraw; }

private:
    EHotZone m_zone;
    uint32_t m_segments;
    double m_size;
    bool m_needsRedraw = false;
};
