// An environment of a document in which something inside it is edited, such as a sketch.
#pragma once

#include "ky/Sketch/SketchOccGeom.h"

class QVxCommandCtx
{
public:
    bool IsActive() const { return m_isActive; }
    bool IsEditing() const { return m_isActive && m_edited; } // active, and the edited object is there

    // A block is edited where one of its instances shows it; the path leads to that.
    void Activate(const TQuRef<TQuIDed>& edited, const KYxSketchOccPath& place = {});
    void Deactivate();

    TQuRef<TQuIDed> GetEditedObject() const { return m_edited; }
    TQuRef<KYxPlanarSketch> GetSketch() const;
    const KYxSketchOccPath& GetSketchOccPath() const { return m_place; }
    PkGeMatrix3d GetSketchTransform() const; // from the sketch's coordinates to those of the part, at that place

private:
    bool m_isActive = false;
    TQuRef<TQuIDed> m_edited;
    KYxSketchOccPath m_place;
};
