// Bars of small signs that sketches show of their constraints. They keep their size on the screen and face the viewer.
#pragma once

#include "VOData/DisplayList.h"
#include "pkge232/Geometry3d.h"

#include <memory>
#include <optional>
#include <vector>

class PkGeEntity3d;

enum class QVxGlyphSign
{
    Grip, // of the bar itself
    Horizontal,
    Vertical,
    Parallel,
    Perpendicular,
    Collinear,
    Concentric,
    Equal,
    Tangent,
    Symmetric,
    Fixed,
    MidPoint,
    Coincident,
    Projected,
    ParallelToX,
    ParallelToY,
    ParallelToZ,
    Other,
};

struct QVxGlyphBar
{
    struct Glyph
    {
        QVxGlyphSign sign;
        SmartPtr<VOxModelProxy> proxy;
    };
    // The items of a bar: its own come first.
    enum EItem : uint32_t
    {
        Grip = 0,
        Frame = 1,
        FirstGlyph = 2,
    };

    PkGePoint3d place;             // in the coordinates of the sketch, with what the user has moved it by
    PkGeVector3d side;             // of the place on which it stands, off what is drawn there; null: about the place
    SmartPtr<VOxModelProxy> grip;  // null: it can't be dragged
    SmartPtr<VOxModelProxy> frame; // drawn around it
    std::vector<Glyph> glyphs;
    double gap = 6; // pixels between the place and the bar

    // A list that holds the list of the bar's items; moving it moves the bar.
    TQuRef<VOxDisplayList> Build() const;
};

void AddGlyphDot(VOxDisplayList& list, const PkGePoint3d& place, bool isPointedAt);

// Where two curves meet; none when they don't, or aren't curves.
std::optional<PkGePoint3d> FindMeetingPoint(const std::unique_ptr<PkGeEntity3d>& a,
                                            const std::unique_ptr<PkGeEntity3d>& b);
