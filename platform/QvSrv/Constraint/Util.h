// What commands ask about the glyphs that sketches show of their constraints, and about what the model weighs.
#pragma once

#include "QvVoObjects/Sketch/ConstraintProxy.h"
#include "VOData/DisplayListItems.h"
#include "tqu/Owned.h"

#include <vector>

class QOxNarBridgeUtil;
class ZOxSceneDoc;

namespace qvsrv { // the library has a class of the same name
class QVxUtil
{
public:
    // The constraints of the geometry that have glyphs. Coincident ones have dots instead, dimensions and the frames of
    // pictures neither.
    static std::vector<TQuRef<KYxConstraint2>> GetDisplayConstraints(const KYxPlanarSketch& sketch,
                                                                     const KYxGeometry2& geometry);
    static std::vector<TQuRef<KYxConstraint3>> GetDisplayConstraints(const KYxSketch3d& sketch,
                                                                     const KYxGeometry3& geometry);

    // Whether the glyph stands where the curves of the constraint meet, and where that is in the sketch.
    static bool IsIntersectedConstraint(const KYxConstraint2& constraint, PkGePoint2d* point = nullptr);
    static bool IsIntersectedConstraint(const KYxConstraint3& constraint, PkGePoint3d* point = nullptr);

    // Whether a dot shows the constraint, and at which of its geometry.
    static bool IsShowCoincident(const KYxConstraint3& constraint, TQuRef<KYxGeometry3>& geometry);

    // What projected geometry follows.
    static std::vector<TQuRef<KYxNode>> GetReferenceGeometries(const KYxGeometry2& geometry);
    static std::vector<TQuRef<KYxNode>> GetReferenceGeometries(const KYxGeometry3& geometry);

    // The geometry that a glyph is about, as a list to be drawn in the coordinates of the sketch.
    static TQuOwned<VOxDisplayList> GetConstraintDispList(const KYxConstraint2& constraint);
    static TQuOwned<VOxDisplayList> GetConstraintDispList(const KYxConstraint3& constraint);
    static TQuOwned<VOxDisplayList> GetRefConsDispList(const TQuRef<KYxGeometry2>& geometry);
    static TQuOwned<VOxDisplayList> GetRefConstraintDispList(const TQuRef<KYxGeometry3>& geometry);

    // Shows the sketch with the markers that it has now.
    static void UpdateScene(const TQuRef<KYxNode>& sketch);

    // Draws the glyph once more, where the view shows it. The draw target is set up for the sketch.
    static void HighlightConstraintBar(VOxGraphicsContext* context, const TQuRef<VOxDisplayListMesh>& glyph);
    // The glyphs of the same constraint beside its other geometry.
    static std::vector<TQuRef<VOxDisplayListMesh>> GetAssociatedMesh(const QVxGeoConstraintModelProxy& proxy);
    static std::vector<TQuRef<VOxDisplayListMesh>> GetAssociatedMesh(const QVxGeoConstraint3ModelProxy& proxy);

    // Computes the mass properties of the document anew. The views are those of the active one.
    static void UpdateMassProps(ZOxSceneDoc* document, ZOxSceneDoc* activeDocument, bool updatesViews);

    static QOxNarBridgeUtil* GetQOxNarBridgeUtil(); // reads drawings of the other program; null without its module
};
} // namespace qvsrv
