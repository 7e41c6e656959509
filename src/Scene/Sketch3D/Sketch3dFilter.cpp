/*
 * Decides which picked parts of space sketches a command accepts. Each filter item holds a set of
 * subtype bits, and its Admits or Qualify method checks a selection against them. Bits for kinds
 * let something in, while the other tests keep something out when their bit is set. Selections
 * without a model object are mostly let through, as there is nothing to test. Curves from cached
 * graphics are first judged by their stored data, before the curve itself is asked for.
 */
#include "Scene/Sketch3D/Sketch3dFilter.h"

#include "Scene/Sketch/FilterBits.h"
#include "Scene/Sketch/Resources.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Scene/Sketch3D/Resources.h"
#include "Scene/Work/Resources.h"
#include "ky/Sketch3d/SketchUtil3d.h"

// The bits of the kinds come from KYxCurve3, those of the tests from the filter. If two met,
// admitting a kind would switch on a test as well.
static_assert(AreBitsApart<KYxCurve3::EFilterBit, J4xCurveFilter::ESubType>(),
              "a kind of curve has the bit of a test: take one that the filter has free");

namespace {
using Texts = QVxNamedFilterItem::Texts;

constexpr Texts kCurveTexts{MSG_SKETCH3D_CURVES,
                            {MSG_SKETCH_LINES, MSG_SKETCH_ARCS, MSG_SKETCH_ELLIPSES, MSG_SKETCH_SPLINES,
                             MSG_SINGLE_WORK_POINT, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED_IN_SPACE, MSG_NOT_OF_OBJECT,
                             MSG_OPEN_CURVES}};
constexpr Texts kCurvePointTexts{
    MSG_CURVE_POINTS, {MSG_SINGLE_WORK_POINT, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED_IN_SPACE, MSG_CURVE_POINTS}};
constexpr Texts kPointTexts{
    MSG_SINGLE_SKETCH_POINTS,
    {MSG_SINGLE_WORK_POINT, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED_IN_SPACE, MSG_SINGLE_SKETCH_POINTS}};
constexpr Texts kMidPointTexts{
    MSG_CURVE_MIDPOINTS,
    {MSG_SINGLE_WORK_POINT, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED_IN_SPACE, MSG_CURVE_MIDPOINTS}};
constexpr Texts kGeoConstraintTexts{MSG_GEOMETRIC_CONSTRAINTS,
                                    {MSG_SINGLE_WORK_POINT, MSG_NOT_OF_OBJECT, MSG_NOT_PROJECTED_IN_SPACE}};
constexpr Texts kSketchTexts{MSG_SKETCHES_3D, {}};

// A null sketch counts as not edited.
bool IsEdited(const TQuRef<KYxSketch3d>& sketch)
{
    return sketch && sketch->HasState(KYxSketch3d::Edited);
}

// True when the sketch has at least one constraint of this type on the curve. The curve is
// dereferenced, so callers check it for null first.
template <class Constraint> bool IsBoundBy(const TQuRef<KYxCurve3>& curve, const TQuRef<KYxSketch3d>& sketch)
{
    return sketch && !sketch->GetConstraints(Constraint::_GetMeta(), *curve).empty();
}
} // namespace

// --- Curves ----------------------------------------------------------------------------------------------------------

J4xCurveFilter::J4xCurveFilter(uint32_t subtypes) : QVxFilterItemFor(kCurveTexts, subtypes) {}

// Sorts out cached curves by what is stored with them. True means that the curve itself has to be
// tested, false that Admits refuses it.
bool J4xCurveFilter::NeedsModel(const J4xCacheCurveSelection& selection) const
{
    if (IsSelectable(OnActiveSketch))
        return false;
    const J4xCacheCurveSelection::EGeometryType type = selection.GetGeometryType();
    // Type n is tested against bit n - 1, for instance type 3 against 1 << 2 = 0x4, so the bits of
    // the kinds must keep the order of the types. Types outside this range skip the test.
    if (type >= J4xCacheCurveSelection::Line && type <= J4xCacheCurveSelection::Spline &&
        !IsSelectable(1u << (type - 1)))
        return false;
    // A stored curve without ends is refused here. If no curve is stored, the question is left to
    // the model.
    if (IsSelectable(Bounded))
        if (const std::unique_ptr<PkGeCurve3d> curve = selection.GetOccTreeCurve(); curve && !curve->hasEnds())
            return false;
    // With none of these bits set the curve is refused, so a filter that names only kinds takes no
    // cached curves.
    return IsSelectable(ExceptProjected | ExceptOfObject | ExceptConstruction | ExceptHandles);
}

bool J4xCurveFilter::Admits(const J4xCurveSelection& selection)
{
    // AnyKind admits a cached curve before any other bit is looked at. The tests further down then
    // apply to it only if NeedsModel asks for them.
    if (const auto* cached = dynamic_cast<const J4xCacheCurveSelection*>(&selection)) {
        if (IsSelectable(AnyKind))
            return true;
        if (!NeedsModel(*cached))
            return false;
    }
    const TQuRef<KYxCurve3> curve = selection.GetCurve();
    if (!curve)
        return true;
    // One failed test is enough to refuse the curve, whatever its kind. ExceptOfObject isn't among
    // them, as it matters only in NeedsModel.
    if ((IsSelectable(ExceptProjected) && curve->IsGeomFlagOn(KYxGeometry3::Projected)) ||
        (IsSelectable(OnActiveSketch) && !selection.IsOnActiveSketch()) ||
        (IsSelectable(Bounded) && !curve->IsBounded()) ||
        (IsSelectable(ExceptConstruction) && curve->IsGeomFlagOn(KYxGeometry3::Construction)) ||
        (IsSelectable(ExceptHandles) && curve->IsHandle()))
        return false;
    return IsSelectable(AnyKind | curve->GetFilterBit());
}

// --- Points ----------------------------------------------------------------------------------------------------------

J4xPointFilter::J4xPointFilter(uint32_t subtypes) : QVxFilterItemFor(kPointTexts, subtypes) {}

bool J4xPointFilter::Admits(const J4xPointSelection& selection)
{
    // The Cached bit admits points of cached graphics without looking at the model. Other points
    // go on to the tests whether it is set or not.
    if (IsSelectable(Cached) && selection.IsA<J4xCachePointSelection>())
        return true;
    const TQuRef<KYxPoint3> point = selection.GetPoint();
    if (!point)
        return true;
    // End points of bends are refused whatever the bits say.
    if (KYxSketchUtil3d::IsBendEndPoint(*point) ||
        (IsSelectable(ExceptProjected) && point->IsGeomFlagOn(KYxGeometry3::Projected)))
        return false;
    return !IsSelectable(OnActiveSketch) || IsEdited(point->GetSketch3d());
}

J4xCurvePointFilter::J4xCurvePointFilter(uint32_t subtypes) : QVxFilterItemFor(kCurvePointTexts, subtypes) {}

J4xMidPointFilter::J4xMidPointFilter(uint32_t subtypes) : QVxFilterItemFor(kMidPointTexts, subtypes) {}

bool J4xMidPointFilter::Admits(const J4xMidPointSelection& selection)
{
    return Selectable(selection.GetCurve(), selection.GetSketch3d());
}

// Also called by the selector before it makes a midpoint selection, hence the curve and sketch as
// arguments instead of a selection.
bool J4xMidPointFilter::Selectable(const TQuRef<KYxCurve3>& curve, const TQuRef<KYxSketch3d>& sketch) const
{
    if (!curve)
        return true;
    if ((IsSelectable(ExceptProjected) && curve->IsGeomFlagOn(KYxGeometry3::Projected)) ||
        (IsSelectable(ExceptOfObject) && curve->HasState(KYxGeometry3::OfObject)) ||
        (IsSelectable(OnActiveSketch) && !IsEdited(sketch)) ||
        IsBoundBy<KYxMidPoint3>(curve, sketch)) // the point that stands there can be picked
        return false;
    // A curve whose kind has no bit is admitted. This filter has no bit for helices, so they go by
    // that of the reference splines, 0x200.
    const uint32_t bit = curve->GetFilterBit();
    return !bit || IsSelectable(AnyKind | (bit == KYxCurve3::Helices ? uint32_t(RefSplines) : bit));
}

// --- The rest --------------------------------------------------------------------------------------------------------

J4xGeoConstraintFilter::J4xGeoConstraintFilter(uint32_t subtypes) : QVxFilterItemFor(kGeoConstraintTexts, subtypes) {}

bool J4xGeoConstraintFilter::Admits(const QVxGeoConstraintSelection& selection)
{
    const SmartPtr<VOxDLModelProxy> proxy = selection.GetModelProxy();
    const auto* glyph = dynamic_cast<const QVxGeoConstraint3ModelProxy*>(proxy.get());
    // Glyphs that aren't of a space sketch, or have no constraint, are none of this filter's
    // concern and pass.
    if (CanSelectAll() || !glyph || !glyph->GetConstraint())
        return true;
    if (IsSelectable(ExceptOfObject) && glyph->GetConstraint()->HasState(KYxConstraint3::OfObject))
        return false;
    return !IsSelectable(OnActiveSketch) || IsEdited(glyph->GetSketch());
}

J4xConstraintFilter::J4xConstraintFilter() : QVxFeatureDimensionFilter(typeid(J4xBendConstraintSelection)) {}

J4xSketch3dObjectFilter::J4xSketch3dObjectFilter(uint32_t subtypes) : QVxNamedFilterItem(kSketchTexts, subtypes) {}

// The cast gives null for any other kind of selection, which is thus refused, as is everything
// while the item is inactive.
bool J4xSketch3dObjectFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    const auto* sketch = dynamic_cast<const J4xSketch3dObjectSelection*>(selection.get());
    return IsActive() && sketch && !sketch->IsInEditOnly();
}
