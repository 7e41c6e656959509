// Drags a bar of constraint glyphs to another place. That is no change of the model: only the markers of the bar keep
// it.
#pragma once

#include "VO/Manipulator.h"
#include "pkge232/Curves3d.h"

class QVxGeoConstraint3ModelProxy;
class VOxDisplayList;
class VOxDisplayListItem;

class QVxConstraintBoxManipulator : public VOxManipulator
{
public:
    QVxConstraintBoxManipulator() : QVxConstraintBoxManipulator(nullptr, nullptr) {} // drags nothing
    QVxConstraintBoxManipulator(const TQuRef<VOxDisplayListItem>& glyph, VOxSelection* selection);

    using VOxManipulator::Drag;
    using VOxManipulator::StartDrag;
    bool StartDrag(VOxGraphicsContext* context, const PkGeLine3d& ray) override;
    bool Drag(VOxGraphicsContext* context, const PkGeLine3d& from, const PkGeLine3d& to) override;
    bool EndDrag(VOxGraphicsContext* context) override;
    bool CancelDrag(VOxGraphicsContext* context) override; // the bar stays where it is
    uint32_t GetPromptCursor() override;
    JAxStringResource GetPromptText() override;

private:
    bool FindPlace(const PkGeLine3d& ray, PkGePoint3d& place) const; // in the sketch, which it may miss

    void DragInSpace(const QVxGeoConstraint3ModelProxy& glyph, VOxGraphicsContext* context, const PkGeLine3d& from,
                     const PkGeLine3d& to);

    TQuRef<VOxDisplayListItem> m_glyph;
    TQuRef<VOxDisplayList> m_moved; // holds the bar
    PkGeMatrix3d m_toSketch;
    PkGePoint3d m_start, m_current; // in the sketch
    bool m_isDragging = false;
};
