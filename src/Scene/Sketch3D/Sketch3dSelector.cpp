/*
 * Turns a pick on the display list of a space sketch into the selection that fits the active
 * filter. OnSelectFilterTest first tells whether the filter wants anything a sketch can offer.
 * OnSelection then brings the picked point into sketch coordinates, lets MakeSelection choose a
 * class by the model proxy of the item, and hands out the result only if the filter qualifies it.
 * Curves take a further step in MakeOfCurve, where the filter decides between midpoint, place on
 * the curve and whole curve.
 */
#include "Scene/Sketch3D/Sketch3dSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "Scene/Dimension/FeatureDimManipulator.h"
#include "Scene/Feature/ConstraintBoxManipulator.h"
#include "Scene/Selector/SelectorNodeUIEx.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Scene/Sketch3D/Sketch3dFilter.h"
#include "Scene/Sketch3D/SplineHandleSelection.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListText.h"
#include "ky/Sketch3d/SketchUtil3d.h"

#include <algorithm>

// The path has to pass, and one wanted kind is enough. A new kind of selection must be listed
// here, or a filter that wants nothing else is turned away.
bool J4xSketch3dSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    const std::type_info* kinds[] = {&typeid(J4xPointSelection),          &typeid(J4xCurveSelection),
                                     &typeid(J4xCurvePointSelection),     &typeid(J4xMidPointSelection),
                                     &typeid(J4xBendConstraintSelection), &typeid(QVxGeoConstraintSelection),
                                     &typeid(SplineHandleSelection)};
    return filter->PreQualify(path) &&
           std::ranges::any_of(kinds, [&](const std::type_info* each) { return filter->PreQualify(*each); });
}

bool J4xSketch3dSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                      VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    // MakeOfCurve dereferences the filter unchecked and relies on this test.
    ZOxSelectionFilter* filter = context ? context->GetSceneContext()->GetSelectionFilter() : nullptr;
    if (!item || !filter || !item->GetModelProxy())
        return false;
    PkGeMatrix3d toSketch;
    // Items can have a transform of their own. The point is moved in a copy, and the caller's
    // stays as it was.
    const PkGePoint3d place = item->GetNetXform(toSketch) ? toSketch * point : point;
    const SmartPtr<VOxSelection> made = MakeSelection(*item, *context, place);
    // Done before Qualify, so that the filter judges the selection with its owner added, and only
    // for filters that may want client features.
    if (made && filter->PreQualify(typeid(QIxClientFeatureSelection)))
        QIxClientFeatureSelection::AddOwner(*context->GetSceneContext(), made, m_sketch);
    if (made && filter->Qualify(made))
        *selection = made;
    return bool(*selection);
}

// The type of the model proxy decides what is made. Null comes back for a proxy of no known type,
// a null curve or a hidden constraint, and OnSelection then reports no selection.
SmartPtr<VOxSelection> J4xSketch3dSelector::MakeSelection(VOxDisplayListItem& item,
                                                          const VOxDLSelectionContext& context,
                                                          const PkGePoint3d& point) const
{
    const VOxScenePath& path = context.GetSceneContext()->Path();
    const SmartPtr<VOxModelProxy> proxy = item.GetModelProxy();
    if (const auto* picked = dynamic_cast<const J4xPoint3ModelProxy*>(proxy.get()))
        return MakeCounted<J4xPointSelection>(m_sketch, picked->GetPoint(), path, point);
    if (const auto* picked = dynamic_cast<const J4xCurve3ModelProxy*>(proxy.get()))
        return MakeOfCurve(picked->GetCurve(), context, point);
    if (const auto picked = DynamicCast<QVxFeatureDimensionModelProxy>(proxy)) {
        const TQuRef<QVxFeatureDimensionStateAttr>& attribute = picked->GetFeatureDimensionAttr();
        const auto constraint = attribute ? TQuRefCast<KYxConstraint3>(attribute->GetNode()) : nullptr;
        if (!constraint || !constraint->IsVisible())
            return nullptr;
        SmartPtr<J4xConstraintSelection> selection;
        // Bends need their own class, as J4xBendConstraintSelection has another rule for deletion.
        if (TQuRefCast<KYxBendConstraint>(constraint))
            selection = MakeCounted<J4xBendConstraintSelection>(m_sketch, attribute, picked, path, point);
        else
            selection = MakeCounted<J4xConstraintSelection>(m_sketch, attribute, picked, path, point);
        // Must come before the manipulator is chosen, which depends on it: a pick on the text gets
        // one that knows the constraint, a pick on a line of the dimension one built without it.
        selection->SetOnText(dynamic_cast<const VOxDisplayListText*>(&item) != nullptr);
        selection->SetManipulator(selection->IsOnText()
                                      ? std::make_unique<QVxFeatureDimManipulator>(true, constraint, selection.get())
                                      : std::make_unique<QVxFeatureDimManipulator>());
        return selection;
    }
    if (const auto glyph = DynamicCast<QVxGeoConstraint3ModelProxy>(proxy)) {
        const auto selection = MakeCounted<QVxGeoConstraintSelection>(glyph, path, point);
        selection->SetManipulator(
            std::make_unique<QVxConstraintBoxManipulator>(TQuRef<VOxDisplayListItem>(&item), selection.get()));
        return selection;
    }
    return nullptr;
}

namespace {
// The midpoint is the middle of the parameter interval, not of the length: from 2 to 6 it is the
// point at 4. On a spline the two can differ. Unbounded curves have no midpoint. The point has to
// be in sketch coordinates, as OnSelection prepares it.
bool IsAtMidpoint(const KYxCurve3& curve, const VOxDLSelectionContext& context, const PkGePoint3d& point)
{
    const std::unique_ptr<PkGeCurve3d> shape = curve.IsBounded() ? KYxSketchUtil3d::GetVisibleCurve(curve) : nullptr;
    if (!shape)
        return false;
    double start = 0, end = 0;
    shape->getInterval(start, end);
    return point.distanceTo(shape->evalPoint((start + end) / 2)) <= context.GetTolerance(point);
}

// Searches all items of the filter for one of this class that passes the test. The cast skips
// items of other classes.
template <class Item, class Test> bool HasItem(const ZOxSelectionFilter& filter, const Test& test)
{
    for (size_t i = 0; i < filter.GetTypeCount(); ++i)
        if (const auto* item = dynamic_cast<const Item*>(filter.GetTypeFilterItem(i).get()); item && test(*item))
            return true;
    return false;
}
} // namespace

// One pick gives one selection, and the most specific that the filter wants comes first: midpoint,
// place on the curve, whole curve.
SmartPtr<VOxSelection> J4xSketch3dSelector::MakeOfCurve(const TQuRef<KYxCurve3>& curve,
                                                        const VOxDLSelectionContext& context,
                                                        const PkGePoint3d& point) const
{
    if (!curve)
        return nullptr;
    const VOxScenePath& path = context.GetSceneContext()->Path();
    const ZOxSelectionFilter& filter = *context.GetSceneContext()->GetSelectionFilter();
    const auto offersMidpoint = [&](const J4xMidPointFilter& each) { return each.Selectable(curve, m_sketch); };
    // The filter items are asked first, so the curve is evaluated only when one of them offers its
    // midpoint.
    if (HasItem<J4xMidPointFilter>(filter, offersMidpoint) && IsAtMidpoint(*curve, context, point) &&
        filter.PreQualify(typeid(J4xMidPointSelection)))
        return MakeCounted<J4xMidPointSelection>(m_sketch, curve, path, point);
    // Wins over the whole curve: when the filter has such an item and prequalifies the kind, no
    // J4xCurveSelection is made, even if a curve filter is there too.
    if (HasItem<J4xCurvePointFilter>(filter, [](const auto&) { return true; }) &&
        filter.PreQualify(typeid(J4xCurvePointSelection)))
        return MakeCounted<J4xCurvePointSelection>(m_sketch, curve, path, point);
    return MakeCounted<J4xCurveSelection>(m_sketch, curve, path, point);
}

// Pairs the scene node of space sketches with this selector. It is set up with the other statics,
// and nothing else here refers to it.
static const QVxSelectorNodeUIEx<J4xSketch3dNode, J4xSketch3dSelector> s_sketches3d;
