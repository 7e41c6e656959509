// The scene node of a triad that marks a place and its axes, or with which something is moved and turned.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "ZOUI/TriadTypes.h"

// The display list holds one item for each hot zone, which has the hot zone as its number: the ball at the origin,
// three arrows, three rings about them, and three squares between them. The items stay while the triad moves and
// changes its look, so that a selection of one keeps its hot zone.
class QVx3dXfmTriadNode : public VOxDisplayListNode
{
    TQU_META(QVx3dXfmTriadNode)

public:
    using EHotZone = WAxTriadTypes::EHotZone;
    using EAxisType = WAxTriadTypes::EAxisType;

    static constexpr uint32_t kFrame = WAxTriadTypes::OriginSphere | WAxTriadTypes::kAxialDrags;
    static constexpr uint32_t kAllSegments = kFrame | WAxTriadTypes::kAxialRotations | WAxTriadTypes::kPlanes;

    // Says how triads are picked.
    class Extra : public VOxNodeExtension
    {
    public:
        Extra() : VOxNodeExtension(QVx3dXfmTriadNode::_GetMeta()) {}
    };

    enum ETriadType : uint32_t
    {
        OfCommand = 0,
        OfSketch3d = 1, // marks coordinates in a space sketch
    };

    // Whatever the view shows, the triad keeps its size: 1 is that of the triads that are dragged. In a preview only
    // the hot zone is drawn at full strength.
    QVx3dXfmTriadNode(EHotZone zone, uint32_t segments, double size, bool isPreview = false);

    ETriadType GetTriadType() const { return m_type; }
    void SetTriadType(ETriadType type) { m_type = type; }

    double GetSize() const { return m_size; }

    // Those that can't be selected are drawn in a dull colour. At first all can be.
    void SetSelectableSegments(uint32_t segments) { m_selectable = segments; }

    void UpdateDisplayList(const PkGeMatrix3d& matrix); // draws it as it is now, at that place
    void UpdateTriadStyle(EHotZone zone) { m_zone = zone; }
    TQuRef<VOxDisplayListItem> FindPart(EHotZone zone); // empty when it isn't drawn

    // A triad that looks different at the same place.
    void MarkForRedraw() { m_needsRedraw = true; }
    bool NeedsRedraw() const { return m_needsRedraw; }

    // --- For other modules
    uint32_t GetSelectableSegments() const { return m_selectable; }

private:
    EHotZone m_zone;
    uint32_t m_segments, m_selectable = kAllSegments;
    double m_size;
    bool m_isPreview;
    ETriadType m_type = OfCommand;
    bool m_needsRedraw = false;
};
