// Which place of a sketch the mouse means: a hand misses by some pixels.
#pragma once

#include "MFC/Rect.h"
#include "ky/Sketch/PlanarSketch.h"
#include "pkge232/Curves3d.h"

class JOxDrawTarget;

class SketchAim
{
public:
    explicit SketchAim(const TQuRef<KYxPlanarSketch>& sketch);

    struct View
    {
        const JOxDrawTarget& target;
        // Of the sketch, which may be shown in several places.
        PkGeMatrix3d toPart, toScene;
    };
    struct Hit
    {
        PkGePoint2d place;
        bool isPoint = false; // of the sketch, or a corner of what it lies on or cuts through
    };
    // For the next point of a line, which may have begun. A point comes first. On the grid, if that is ticked, an edge
    // does, and the grid tells where along it; otherwise the line becomes straight. None: the mouse isn't over the
    // plane.
    std::optional<Hit> Find(const View& view, CPoint pixel, const std::optional<PkGePoint2d>& start) const;

private:
    std::vector<PkGePoint2d> GetPoints(const View& view) const;
    std::optional<PkGePoint2d> FindPointAt(const View& view, CPoint pixel) const;
    std::optional<PkGeLineSeg3d> FindEdgeAt(const View& view, CPoint pixel, const PkGePoint2d& place) const;
    PkGePoint2d PutOnGrid(const View& view, CPoint pixel, const PkGePoint2d& place) const;
    PkGePoint2d Straighten(const View& view, const PkGePoint2d& place, const std::optional<PkGePoint2d>& start) const;

    TQuRef<KYxPlanarSketch> m_sketch;
    std::vector<PkGePoint3d> m_corners; // of what it lies on or cuts through, in the part
    std::vector<PkGeLineSeg3d> m_edges; // between these
};
