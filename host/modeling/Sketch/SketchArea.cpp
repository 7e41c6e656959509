// What can be picked in sketches.
#include "Areas.h"
#include "Scene/Sketch/ImageFilter.h"
#include "Scene/Sketch/RigidSetFilter.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch/SketchPlaneSelection.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"

namespace {
const PickKind curves(L"curves", PickKind::MakeOf<WUxCurveFilter, 0x10>);
const PickKind sketchPoints(L"sketch-points", PickKind::MakeOf<WUxPointFilter, 0x88>);
const PickKind constraints(L"constraints", PickKind::MakeOf<WUxConstraintFilter, 2>);
const PickKind texts(L"texts", PickKind::MakeOf<QVxTextFilter, 2>);
const PickKind images(L"images", PickKind::MakeOf<WUxImageFilter, 2>);
const PickKind planes(L"sketch-planes", [] {
    return SmartPtr<ZOxFilterItem>(MakeCounted<VOxTypeFilterItem>(typeid(WUxSketchPlaneSelection), 0u, true));
});
const PickKind blocks(L"blocks", PickKind::MakeOf<QVxSketchRigidSetInstFilter>);

const PickKind curvesInSpace(L"space-curves", PickKind::MakeOf<J4xCurveFilter, 0x10>);
const PickKind pointsInSpace(L"space-points", PickKind::MakeOf<J4xPointFilter, 8>);
const PickKind midpointsInSpace(L"space-midpoints", PickKind::MakeOf<J4xMidPointFilter, 0x10>, PickKind::Request);
const PickKind placesOnCurves(L"space-curve-points", PickKind::MakeOf<J4xCurvePointFilter>, PickKind::Request);
const PickKind constraintsInSpace(L"space-constraints", PickKind::MakeOf<J4xGeoConstraintFilter, 2>);
const PickKind dimensionsInSpace(L"space-dimensions", PickKind::MakeOf<J4xConstraintFilter>);
} // namespace
