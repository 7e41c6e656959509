// Decides which glyphs and dots a sketch shows of its constraints: makes the markers that are missing, asks for them,
// and ends the tooltips of dots.
#pragma once

#include "KU/SelectionSet.h"
#include "QvVoObjects/Sketch/ConstraintMarkers.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch3d/Sketch3d.h"

class VOxDLSelection;

class QVxConstraintBarUIUtil
{
public:
    // Makes the markers of the geometry that aren't there yet, in the segment. Whoever closes the bar deletes them.
    static void AddShowConstraintBoxAttr(const TQuRef<KYxGeometry2>& geometry, const TQuRef<KYxPlanarSketch>& sketch,
                                         TQuSegment* segment, std::vector<TQuRef<KYxAttribute>>& added);
    static void AddShowConstraintBoxAttr(const TQuRef<KYxGeometry3>& geometry, const TQuRef<KYxSketch3d>& sketch,
                                         TQuSegment* segment, std::vector<TQuRef<KYxAttribute>>& added);
    static bool HasBoxToShow(const TQuRef<KYxGeometry2>& geometry); // whether that would show more
    static bool HasBoxToShow(const TQuRef<KYxGeometry3>& geometry);

    static void HideAll(const TQuRef<KYxFeature>& sketch); // glyphs and dots, in the plane or in space
    // Whether the sketch shows everything that it can or, without `show`, nothing.
    static bool AllConstraintsShowHide(const TQuRef<KYxSketch3d>& sketch, bool show);
    static bool IsToShowDot3(const TQuRef<KYxGeometry3>& geometry); // whether a dot may mark it

    static bool IsCoincidentBox(const VOxDLSelection* glyph); // of a dot

    // Ends the tooltip of the first selected geometry that has one.
    static void HideTooltip(const SmartPtr<ZOxSelectionSet>& selections);

    // --- For other modules
    // Ends those of selected glyphs, and leaves the picture as it is.
    static void TurnOffToolTip(const std::vector<SmartPtr<ZOxSelection>>& selections);
};
