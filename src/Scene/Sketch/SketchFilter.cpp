/*
 * Decides which picked items of a plane sketch a filter lets through. A filter item holds a word
 * of sub-type bits, and its Admits or Qualify reads them with IsSelectable, either to admit a kind
 * or to refuse what fails a test that is switched on. The filters for curves, points and midpoints
 * share the helpers in the unnamed namespace, which ask the model for the owning sketch, the
 * dependents and the patterns. Once cached selections are dealt with, a selection without a curve,
 * point or constraint is admitted, as there is nothing to test.
 */
#include "Scene/Sketch/SketchFilter.h"

#include "Scene/Sketch/FilterBits.h"
#include "Scene/Sketch/Resources.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/SketchPattern.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Text/Picture.h"
#include "ky/Text/String.h"

#include <algorithm>

// WUxCurveFilter::Admits hands the result of GetFilterBit() straight to IsSelectable, so kinds and
// tests share one word. If a new kind of curve had the bit 0x20, a filter that admits this kind
// would switch on OnActiveSketch as well.
static_assert(AreBitsApart<KYxCurve2::EFilterBit, WUxCurveFilter::ESubType>(),
              "a kind of curve has the bit of a test: take one that the filter has free");

namespace {
using Texts = QVxNamedFilterItem::Texts;

// From the fifth on, the texts stand in the order of the bits of WUxCurveFilter: geometry for
// AnyKind, 0x10, up to open curves for Open, 0x100.
constexpr Texts kCurveTexts{MSG_SKETCH_CURVES,
                            {MSG_SKETCH_LINES, MSG_SKETCH_ARCS, MSG_SKETCH_ELLIPSES, MSG_SKETCH_SPLINES,
                             MSG_SKETCH_GEOMETRY, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED, MSG_NOT_OF_OBJECT,
                             MSG_OPEN_CURVES}};
constexpr Texts kPointTexts{MSG_SKETCH_POINTS,
                            {MSG_SKETCH_GEOMETRY, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED, MSG_SINGLE_SKETCH_POINTS}};
constexpr Texts kCurvePointTexts{MSG_CURVE_POINTS,
                                 {MSG_SKETCH_GEOMETRY, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED, MSG_CURVE_POINTS}};
constexpr Texts kMidPointTexts{MSG_CURVE_MIDPOINTS,
                               {MSG_SKETCH_GEOMETRY, MSG_ON_ACTIVE_SKETCH, MSG_NOT_PROJECTED, MSG_CURVE_MIDPOINTS}};
constexpr Texts kConstraintTexts{MSG_SKETCH_CONSTRAINTS, {MSG_SKETCH_GEOMETRY, MSG_NOT_OF_OBJECT, MSG_NOT_PROJECTED}};
constexpr Texts kGeoConstraintTexts{MSG_GEOMETRIC_CONSTRAINTS,
                                    {MSG_SKETCH_GEOMETRY, MSG_NOT_OF_OBJECT, MSG_NOT_PROJECTED}};
constexpr Texts kTextTexts{MSG_SKETCH_TEXTS, {MSG_SKETCH_GEOMETRY, MSG_NOT_OF_OBJECT, MSG_NOT_PROJECTED}};
constexpr Texts kLoopTexts{L"Projected Loop Geometry", {L"Projected Loop Geometry"}};
constexpr Texts kCutEdgesTexts{MSG_CUT_EDGES, {}};
constexpr Texts kSketchTexts{MSG_SKETCHES, {}};

bool IsInBlock(const KYxGeometry2& geometry)
{
    // The definition of a block is itself a plane sketch, so the type of the sketch that owns the
    // geometry gives the answer.
    return bool(TQuRefCast<KYxSketchRigidSetDef>(geometry.GetPlanarSketch()));
}

template <class Constraint> bool HasDependent(const KYxGeometry2& geometry)
{
    // Looks one step down only: a constraint that depends on the geometry through another node
    // isn't found.
    return std::ranges::any_of(KYxFragment::GetImmediateDependents(geometry),
                               [](const TQuRef<KYxNode>& each) { return bool(TQuRefCast<Constraint>(each)); });
}

// The patterns whose dimensions hold the geometry.
std::vector<TQuRef<KYx2dSketchPattern>> GetPatterns(const KYxGeometry2& geometry)
{
    // A pattern is added once for each of its dimensions that holds the geometry, so it can be in
    // the list twice. The callers ask only whether some entry matches or whether the list is
    // empty, which duplicates don't change.
    std::vector<TQuRef<KYx2dSketchPattern>> patterns;
    if (const TQuRef<KYxPlanarSketch> sketch = geometry.GetPlanarSketch())
        for (const TQuRef<KYxConstraint2>& each : sketch->GetConstraints(KYxPatternDim2::_GetMeta(), geometry))
            if (const auto pattern = TQuRefCast<KYxPatternDim2>(each)->GetPattern())
                patterns.push_back(pattern);
    return patterns;
}

bool IsSketchOfObject(const TQuRef<KYxPlanarSketch>& sketch)
{
    // No sketch counts as not of an object, so callers can pass on what a selection gives them
    // without a test.
    return sketch && sketch->HasState(KYxPlanarSketch::OfObject);
}
} // namespace

// --- Curves ----------------------------------------------------------------------------------------------------------

WUxCurveFilter::WUxCurveFilter(uint32_t subtypes) : QVxFilterItemFor(kCurveTexts, subtypes) {}

// A cached curve is judged first by what its selection knows, and goes on to the model only for
// the tests in kModelTests. A curve of the model must pass the tests that are switched on and then
// match a kind: with Lines and ExceptProjected, a drawn line is admitted, a projected line fails
// the test, and an arc fails on its kind.
bool WUxCurveFilter::Admits(const WUxCurveSelection& selection)
{
    if (const auto* cached = dynamic_cast<const WUxCacheCurveSelection*>(&selection)) {
        // For a cached curve AnyKind settles it before a test is read. For a curve of the model
        // the tests come first.
        if (IsSelectable(AnyKind))
            return true;
        // A cached curve counts as off the active sketch.
        if (IsSelectable(OnActiveSketch))
            return false;
        const KYxCurve2::EGeometryType type = cached->GetGeometryType();
        // The bit of a kind is found from the type: a type with the value 3 asks for 1 << 2, which
        // is 0x4. Types outside the range from Line to Spline aren't refused for their kind here.
        if (type >= KYxCurve2::Line && type <= KYxCurve2::Spline && !IsSelectable(1u << (type - 1)))
            return false;
        // If the selection yields no curve to look at, it isn't refused as closed.
        if (IsSelectable(Open))
            if (const std::unique_ptr<PkGeCurve3d> curve = cached->GetOccTreeCurve(); curve && curve->isClosed())
                return false;
        constexpr uint32_t kModelTests = 0x1F8C0;
        // With none of these bits on, the cached data was enough and the curve of the model isn't
        // fetched. 0x1F8C0 is made of 0x40, 0x80 and the bits from 0x800 to 0x10000.
        if (!IsSelectable(kModelTests))
            return true;
    }
    const TQuRef<KYxCurve2> curve = selection.GetCurve();
    // WUxSketchSelector::OnSelectFilterTest builds on this: it asks with a selection that has no
    // geometry, to learn whether the filter wants curves at all.
    if (!curve)
        return true;
    if (!PassesTests(selection, *curve))
        return false;
    // The curve's own bit is asked for together with AnyKind, so that either of them admits it.
    return IsSelectable(AnyKind | curve->GetFilterBit());
}

// A test can only refuse, and the curve passes when none does. The bit stands first in each
// condition, so the searches through dependents and patterns run only for tests that are switched
// on. Keep that order in new tests.
bool WUxCurveFilter::PassesTests(const WUxCurveSelection& selection, const KYxCurve2& curve) const
{
    if (IsSelectable(ExceptProjected) && curve.IsGeomFlagOn(KYxGeometry2::Projected))
        return false;
    if (IsSelectable(ExceptInBlock) && IsInBlock(curve))
        return false;
    if (IsSelectable(ExceptOfObject) && curve.HasState(KYxPlanarSketch::OfObject))
        return false;
    if (IsSelectable(OnActiveSketch) && !selection.IsOnActiveSketch())
        return false;
    if (IsSelectable(Open) && !curve.IsOpen())
        return false;
    // To be held by a dimension of a pattern isn't enough: the pattern must also find the curve
    // among its elements. A curve that it holds in another role passes.
    if (IsSelectable(ExceptInPattern) &&
        std::ranges::any_of(GetPatterns(curve), [&](const auto& each) { return each->FindElement(curve).has_value(); }))
        return false;
    if (IsSelectable(ExceptOfText) && HasDependent<KYxTextPointConstraint>(curve))
        return false;
    if (IsSelectable(ExceptOfPicture) && HasDependent<KYxPictureFrameConstraint>(curve))
        return false;
    if (IsSelectable(ExceptHandles) && curve.IsHandle())
        return false;
    if (IsSelectable(ExceptConstruction) && curve.IsGeomFlagOn(KYxGeometry2::Construction))
        return false;
    const auto* reference = dynamic_cast<const KYxRefSpline*>(&curve);
    // Curves that aren't reference splines give a null pointer here and pass.
    if (IsSelectable(ExceptTransformed) && reference && reference->HasTransform())
        return false;
    // This asks the sketch of the selection, while ExceptOfObject asks the curve itself. A
    // selection without a sketch passes.
    return !IsSelectable(ExceptInSketchOfObject) || !IsSketchOfObject(selection.GetSketch());
}

// --- Points ----------------------------------------------------------------------------------------------------------

WUxPointFilter::WUxPointFilter(uint32_t subtypes) : QVxFilterItemFor(kPointTexts, subtypes) {}

// The order counts. Cached points pass before anything else is asked, NeverPicked then refuses
// whatever the bits say, the tests follow, and the rule for insert points of blocks comes last.
bool WUxPointFilter::Admits(const WUxPointSelection& selection)
{
    if (IsSelectable(Cached) && dynamic_cast<const WUxCachePointSelection*>(&selection))
        return true;
    const TQuRef<KYxPoint2> point = selection.GetPoint();
    if (!point)
        return true;
    if (point->IsGeomFlagOn(KYxGeometry2::NeverPicked))
        return false;
    // ExceptInPattern is stricter than for curves: one pattern whose dimension holds the point is
    // enough to refuse it, whether or not the point is an element.
    if ((IsSelectable(ExceptProjected) && point->IsGeomFlagOn(KYxGeometry2::Projected)) ||
        (IsSelectable(ExceptInBlock) && IsInBlock(*point)) ||
        (IsSelectable(ExceptOfObject) && point->HasState(KYxPlanarSketch::OfObject)) ||
        (IsSelectable(OnActiveSketch) && !selection.IsOnActiveSketch()) ||
        (IsSelectable(ExceptOfText) && HasDependent<KYxTextPointConstraint>(*point)) ||
        (IsSelectable(ExceptOfPicture) && HasDependent<KYxPictureFrameConstraint>(*point)) ||
        (IsSelectable(ExceptInPattern) && !GetPatterns(*point).empty()))
        return false;
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(point->GetPlanarSketch());
    // Points outside blocks, and points of a block other than its insert point, need no more than
    // the tests above.
    if (!block || block->GetInsertPoint() != point)
        return true;
    // An insert point must be visible in both cases. While its block is edited it can be picked
    // without further bits; at other times the filter needs InsertPoints.
    return point->IsVisible() && (block->HasState(KYxPlanarSketch::Edited) || IsSelectable(InsertPoints));
}

WUxCurvePointFilter::WUxCurvePointFilter(uint32_t subtypes) : QVxFilterItemFor(kCurvePointTexts, subtypes) {}

WUxMidPointFilter::WUxMidPointFilter(uint32_t subtypes) : QVxFilterItemFor(kMidPointTexts, subtypes) {}

// Three steps: the tests that can refuse the curve, then a search for points already bound to its
// middle, and last the kind of the curve.
bool WUxMidPointFilter::Admits(const WUxMidPointSelection& selection)
{
    const TQuRef<KYxCurve2> curve = selection.GetCurve();
    if (!curve)
        return true;
    if ((IsSelectable(ExceptProjected) && curve->IsGeomFlagOn(KYxGeometry2::Projected)) ||
        (IsSelectable(ExceptInBlock) && IsInBlock(*curve)) ||
        (IsSelectable(ExceptOfObject) && curve->HasState(KYxPlanarSketch::OfObject)) ||
        (IsSelectable(OnActiveSketch) && !selection.IsOnActiveSketch()))
        return false;

    // A midpoint that another point stands on can be picked as that point. Only the insert point of the curve's own
    // block doesn't count.
    const TQuRef<KYxPlanarSketch> sketch = curve->GetPlanarSketch();
    const auto block = TQuRefCast<KYxSketchRigidSetDef>(sketch);
    for (const TQuRef<KYxConstraint2>& each : sketch->GetConstraints(KYxMidPoint2::_GetMeta(), *curve)) {
        const std::vector<TQuRef<KYxGeometry2>>& bound = each->GetGeometries();
        // The curve can stand in either place of the constraint, so the other place is taken as
        // the point. If that place is empty, the midpoint is refused too.
        const TQuRef<KYxGeometry2>& point = bound[0] == curve ? bound[1] : bound[0];
        if (!point || !block || block->GetInsertPoint() != point)
            return false;
    }
    const uint32_t bit = curve->GetFilterBit();
    // Offset curves and reference splines have values of this filter's own, 0x100 and 0x200, and
    // their bits are translated to them. The bits of the other kinds are used as they are.
    return IsSelectable(AnyKind | (bit == KYxCurve2::OffsetCurves ? uint32_t(OffsetCurves)
                                   : bit == KYxCurve2::RefSplines ? uint32_t(RefSplines)
                                                                  : bit));
}

// --- Constraints -----------------------------------------------------------------------------------------------------

WUxConstraintFilter::WUxConstraintFilter(uint32_t subtypes) : QVxNamedFilterItem(kConstraintTexts, subtypes) {}

// Handles two families of selections in turn: constraints picked as such, which go through the
// tests for object and active sketch, and glyphs, for which only ExceptBars matters.
bool WUxConstraintFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    if (!IsActive() || !selection)
        return false;
    if (const auto* picked = dynamic_cast<const WUxConstraintSelection*>(selection.get())) {
        const TQuRef<KYxConstraint2>& constraint = picked->GetConstraint();
        if (CanSelectAll() || !constraint)
            return true;
        if ((IsSelectable(ExceptOfObject) && constraint->HasState(KYxConstraint2::OfObject)) ||
            (IsSelectable(OnActiveSketch) && !picked->IsOnActiveSketch()))
            return false;
        const TQuRef<KYxPlanarSketch> sketch = picked->GetOwningSketch();
        // Off the active sketch, a constraint is refused if its sketch has DimensionsOnlyInEdit.
        // Without an owning sketch there is no such state to respect, and it passes.
        return !sketch || picked->IsOnActiveSketch() || !sketch->HasState(KYxPlanarSketch::DimensionsOnlyInEdit);
    }
    const auto* glyph = dynamic_cast<const QVxGeoConstraintSelection*>(selection.get());
    // A selection that is neither a constraint nor a glyph ends here, since its null pointer
    // converts to false. Without ExceptBars each glyph passes.
    if (!glyph || !IsSelectable(ExceptBars))
        return glyph;
    const SmartPtr<VOxDLModelProxy> proxy = glyph->GetModelProxy();
    const auto* known = dynamic_cast<const QVxGeoConstraintModelProxy*>(proxy.get());
    const TQuRef<VOxDisplayListItem> item = proxy ? proxy->GetDisplayListItem() : nullptr;
    // A glyph passes when its proxy is of another type or gives no item, because then there are no
    // numbers to compare.
    return !known || !item || item->GetId() != known->GetGlyphNumber();
}

WUxGeoConstraintFilter::WUxGeoConstraintFilter(uint32_t subtypes) : QVxFilterItemFor(kGeoConstraintTexts, subtypes) {}

bool WUxGeoConstraintFilter::Admits(const QVxGeoConstraintSelection& selection)
{
    const SmartPtr<VOxDLModelProxy> proxy = selection.GetModelProxy();
    const auto* glyph = dynamic_cast<const QVxGeoConstraintModelProxy*>(proxy.get());
    // The constraint is known only through the model proxy. If the proxy is of another type or has
    // no constraint, nothing can be tested and the glyph is admitted.
    if (CanSelectAll() || !glyph || !glyph->GetConstraint())
        return true;
    if (IsSelectable(ExceptOfObject) && glyph->GetConstraint()->HasState(KYxConstraint2::OfObject))
        return false;
    // The active sketch is recognised by its Edited state. With OnActiveSketch, a glyph whose
    // proxy has no sketch is refused.
    return !IsSelectable(OnActiveSketch) ||
           (glyph->GetSketch() && glyph->GetSketch()->HasState(KYxPlanarSketch::Edited));
}

// --- The rest --------------------------------------------------------------------------------------------------------

QVxTextFilter::QVxTextFilter(uint32_t subtypes) : QVxNamedFilterItem(kTextTexts, subtypes) {}

bool QVxTextFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    // One return serves two cases: an inactive filter gives false, and one that can select all
    // gives true before the type is looked at, so it also admits selections that aren't texts.
    if (!IsActive() || CanSelectAll())
        return IsActive();
    const auto* text = dynamic_cast<const QVxSketchTextSelection*>(selection.get());
    return text && (!IsSelectable(OnActiveSketch) || text->IsOnActiveSketch());
}

WUxLoopProjectionFilter::WUxLoopProjectionFilter(uint32_t subtypes) : QVxFilterItemFor(kLoopTexts, subtypes) {}

WUxProjectCutEdgesFilter::WUxProjectCutEdgesFilter(uint32_t subtypes) : QVxFilterItemFor(kCutEdgesTexts, subtypes) {}

WUxSketchObjectFilter::WUxSketchObjectFilter(uint32_t subtypes) : QVxNamedFilterItem(kSketchTexts, subtypes) {}

bool WUxSketchObjectFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    const auto* sketch = dynamic_cast<const WUxSketchObjectSelection*>(selection.get());
    // A null selection gives a null cast and is refused here along with other types.
    if (!IsActive() || !sketch || (IsSelectable(ExceptOfObject) && IsSketchOfObject(sketch->GetSketch())))
        return false;
    // A sketch that can be selected only in edit needs both InEditToo and to be the active one.
    // Other sketches pass whatever that bit says.
    return !sketch->IsInEditOnly() || (IsSelectable(InEditToo) && sketch->IsOnActiveSketch());
}
