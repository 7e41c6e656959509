// Shows the plane of a sketch: a small cross about the sketch's origin, along its axes.
#pragma once

#include "VOData/DisplayListNode.h"
#include "ky/Sketch/PlanarSketch.h"

// It lies below the node of the sketch, in whose coordinates it is drawn and picked, and keeps its size on the screen.
class WUxSketchPlaneNode : public VOxDisplayListNode
{
    TQU_META(WUxSketchPlaneNode)

public:
    static void Show(const TQuRef<KYxPlanarSketch>& sketch); // once, when the sketch itself is shown
    static void Hide(const TQuRef<KYxPlanarSketch>& sketch);

    explicit WUxSketchPlaneNode(const TQuRef<KYxPlanarSketch>& sketch);

    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};
