// What can be picked in sketches.
#include "Areas.h"
#include "Scene/Sketch/ImageFilter.h"
#include "Scene/Sketch/RigidSetFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch/SketchPlaneSelection.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"

namespace {
// Nothing else here names these constants, so their constructors do all the work. Each pairs a
// name with a function that makes the filter for that kind.
const PickKind s_curves(L"curves", PickKind::MakeOf<WUxCurveFilter, 0x10>);
const PickKind s_sketchPoints(L"sketch-points", PickKind::MakeOf<WUxPointFilter, 0x88>);
const PickKind s_constraints(L"constraints", PickKind::MakeOf<WUxConstraintFilter, 2>);
const PickKind s_texts(L"texts", PickKind::MakeOf<QVxTextFilter, 2>);
const PickKind s_images(L"images", PickKind::MakeOf<WUxImageFilter, 2>);
// Made by a lambda, since the general type filter serves here: it is told by typeid which
// selection class it is meant for, and no filter class of its own is needed.
const PickKind s_planes(L"sketch-planes", [] {
    return SmartPtr<ZOxFilterItem>(MakeCounted<VOxTypeFilterItem>(typeid(WUxSketchPlaneSelection), 0u, true));
});
const PickKind s_blocks(L"blocks", PickKind::MakeOf<QVxSketchRigidSetInstFilter>);

const PickKind s_curvesInSpace(L"space-curves", PickKind::MakeOf<J4xCurveFilter, 0x10>);
const PickKind s_pointsInSpace(L"space-points", PickKind::MakeOf<J4xPointFilter, 8>);
// Midpoints, and the places on curves below, are the two kinds here that pass PickKind::Request;
// the others leave that argument at its default.
const PickKind s_midpointsInSpace(L"space-midpoints", PickKind::MakeOf<J4xMidPointFilter, 0x10>, PickKind::Request);
const PickKind s_placesOnCurves(L"space-curve-points", PickKind::MakeOf<J4xCurvePointFilter>, PickKind::Request);
const PickKind s_constraintsInSpace(L"space-constraints", PickKind::MakeOf<J4xGeoConstraintFilter, 2>);
const PickKind s_dimensionsInSpace(L"space-dimensions", PickKind::MakeOf<J4xConstraintFilter>);
} // namespace
