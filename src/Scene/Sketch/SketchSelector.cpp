/*
 * Turns hits on the display list of a sketch into selections of points, curves, dimensions, glyphs
 * and texts. OnSelectFilterTest first tells whether the filter could want anything from the
 * sketch. For a hit, OnSelection makes up to two selections: a special one from MakeInContext,
 * such as a midpoint or a grip of a text, and the ordinary one from MakeSelection. Both go through
 * the filter, and when both pass, the ordinary one is returned and the special one is added to the
 * scene.
 */
#include "Scene/Sketch/SketchSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/Sketch/SketchDimensions.h"
#include "QvVoObjects/Sketch/SketchTexts.h"
#include "Scene/Dimension/DimensionDragManipulator.h"
#include "Scene/Feature/ConstraintBoxManipulator.h"
#include "Scene/Selector/SelectorNodeUIEx.h"
#include "Scene/Sketch/ImageSelection.h"
#include "Scene/Sketch/SketchFilter.h"
#include "Scene/Sketch/TextManipulators.h"
#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListText.h"
#include "VOData/NodeExtension.h"
#include "Ze/DisplayListHotPoint.h"
#include "ky/Sketch/IGeometry2.h"

// Points and curves are asked for by type first, which spares building the prototypes. The rest is
// asked with selections that have no geometry behind them, which works because filter items such
// as WUxPointFilter and WUxMidPointFilter admit a selection that has nothing to test.
bool WUxSketchSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    if (filter->PreQualify(typeid(WUxPointSelection)) || filter->PreQualify(typeid(WUxCurveSelection)))
        return true;
    const KYxSketchOccGeom nothing;
    const SmartPtr<VOxSelection> prototypes[] = {
        MakeCounted<WUxPointSelection>(m_sketch, nothing, path, PkGePoint3d()),
        MakeCounted<WUxCurvePointSelection>(m_sketch, nothing, path, PkGePoint3d()),
        MakeCounted<WUxCurveSelection>(m_sketch, nothing, path, PkGePoint3d()),
        MakeCounted<WUxMidPointSelection>(m_sketch, nothing, path, PkGePoint3d()),
        MakeCounted<WUxConstraintSelection>(m_sketch, TQuRef<KYxConstraint2>(), path, PkGePoint3d()),
        MakeCounted<QVxSketchTextSelection>(m_sketch, TQuRef<KYxNode>(), path, PkGePoint3d()),
        MakeCounted<WUxImageSelection>(TQuRef<KYxPicture>(), m_sketch, path, PkGePoint3d()),
        MakeCounted<WUxLoopProjectionSelection>(TQuRef<KYxNode>(), m_sketch, path, PkGePoint3d()),
    };
    // Glyphs are asked for by type alone, as a selection of one is made from a model proxy and
    // there is none yet.
    return std::ranges::any_of(prototypes, [&](const SmartPtr<VOxSelection>& each) { return filter->Qualify(each); }) ||
           filter->PreQualify(typeid(QVxGeoConstraintSelection));
}

bool WUxSketchSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                    VOxDLSelectionContext* context, PkGePoint3d& point)
{
    VOxSelectionContextBase* scene = context->GetSceneContext();
    ZOxSelectionFilter* filter = scene->GetSelectionFilter();
    *selection = nullptr;
    // MakeInContext takes the filter by reference from the scene, so a missing filter has to be
    // caught before the call.
    if (!item || !item->GetModelProxy() || !filter)
        return false;
    // Made before the ordinary selection, and kept apart from it until it is known whether the
    // filter also takes that one.
    const SmartPtr<VOxSelection> special = MakeInContext(*item, *context, point);
    const bool isSpecial = special && filter->Qualify(special);
    // A grip and the letters that it touches are the same selection, of which the one with the grip counts.
    if (isSpecial && dynamic_cast<const ZExDisplayListHotPoint*>(item))
        scene->GetSelectionSet()->Remove(special);
    // A copy, because the overload called below takes the path by a reference that isn't const.
    VOxScenePath path = scene->Path();
    // The owner is added from the ordinary selection even if the filter refuses that selection
    // itself. A client feature can thus be picked through the geometry of its sketch.
    if (filter->PreQualify(typeid(QIxClientFeatureSelection)))
        if (const SmartPtr<VOxSelection> made = MakeSelection(*item, path, *filter, point))
            QIxClientFeatureSelection::AddOwner(*scene, made, m_sketch);
    // The overload has set the result to null when it fails, so the special selection takes its
    // place, or null stays if there is none.
    if (!OnSelection(selection, item, path, filter, point)) {
        if (isSpecial)
            *selection = special;
        return isSpecial;
    }
    // The result has room for one selection and the ordinary one is in it. A hit near the middle
    // of a line can so give the line as the result and the midpoint through the scene.
    if (isSpecial)
        scene->AddSelection(special);
    return true;
}

bool WUxSketchSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxScenePath& path,
                                    ZOxSelectionFilter* filter, PkGePoint3d& point)
{
    *selection = item && filter ? MakeSelection(*item, path, *filter, point) : nullptr;
    // MakeSelection only looks at what was hit. Whether it is wanted is decided here, and a
    // refused selection is dropped so that the result and the return value agree.
    if (*selection && !filter->Qualify(*selection))
        *selection = nullptr;
    return bool(*selection);
}

// The type of the model proxy decides what is made, and null means that the item can't be picked
// this way. Manipulators are handed over as unique_ptr and get a plain pointer to the selection
// that takes them.
SmartPtr<VOxSelection> WUxSketchSelector::MakeSelection(VOxDisplayListItem& item, const VOxScenePath& path,
                                                        const ZOxSelectionFilter& filter,
                                                        const PkGePoint3d& point) const
{
    const SmartPtr<VOxModelProxy> proxy = item.GetModelProxy();
    const bool isText = dynamic_cast<const VOxDisplayListText*>(&item);
    const KYxSketchOccPath place = QVxSketchUtil::GetSketchOccPath(path);
    if (const auto* picked = dynamic_cast<const QVxPoint2ModelProxy*>(proxy.get())) {
        if (!QVxSketchUtil::ShouldPointBeVisible(picked->GetPoint()))
            return nullptr;
        return MakeCounted<WUxPointSelection>(m_sketch, KYxSketchOccGeom(picked->GetPoint(), place), path, point);
    }
    if (const auto* picked = dynamic_cast<const QVxCurve2ModelProxy*>(proxy.get())) {
        const KYxSketchOccGeom curve(picked->GetCurve(), place);
        // Elliptical arcs leave before the search for curve points. Their curve points come from
        // MakeInContext, beside the selection of the arc.
        if (picked->IsEllipticalArc())
            return MakeCounted<WUxEllipseSelection>(m_sketch, curve, path, point);
        // A curve point replaces the curve only if the filter holds an item made for curve points:
        // PreQualify alone doesn't show that. The search stops at the first such item, and if the
        // type doesn't pre-qualify then, the curve itself is made.
        for (size_t i = 0; i < filter.GetTypeCount(); ++i)
            if (dynamic_cast<const WUxCurvePointFilter*>(filter.GetTypeFilterItem(i).get())) {
                if (filter.PreQualify(typeid(WUxCurvePointSelection)))
                    return MakeCounted<WUxCurvePointSelection>(m_sketch, curve, path, point);
                break;
            }
        return MakeCounted<WUxCurveSelection>(m_sketch, curve, path, point);
    }
    if (const auto* picked = dynamic_cast<const QVxDimensionModelProxy*>(proxy.get())) {
        const TQuRef<KYxDimensionConstraint2>& dimension = picked->GetDimension();
        // A hidden dimension can still have an item in the display list, but it yields no
        // selection.
        if (!dimension || !dimension->IsVisible())
            return nullptr;
        const auto selection = MakeCounted<WUxDimensionSelection>(m_sketch, dimension, path, point, isText);
        selection->SetManipulator(std::make_unique<QVxDimensionDragManipulator>(selection.get(), dimension, isText));
        return selection;
    }
    if (const auto glyph = DynamicCast<QVxGeoConstraintModelProxy>(proxy)) {
        // Asked before anything is made, so that a glyph nobody wants costs neither a selection
        // nor a manipulator.
        if (!filter.PreQualify(typeid(QVxGeoConstraintSelection)))
            return nullptr;
        const auto selection = MakeCounted<QVxGeoConstraintSelection>(glyph, path, point);
        selection->SetManipulator(
            std::make_unique<QVxConstraintBoxManipulator>(TQuRef<VOxDisplayListItem>(&item), selection.get()));
        return selection;
    }
    const auto* text = dynamic_cast<const QVxStringProxy*>(proxy.get());
    // Only the letters count here. Other items with the same proxy, the grips, are taken by
    // MakeInContext.
    if (!text || !isText)
        return nullptr;
    const auto selection = MakeCounted<QVxSketchTextSelection>(m_sketch, text->GetString(), path, point, isText);
    selection->SetManipulator(std::make_unique<QVxSketchTextEditManipulator>(selection.get()));
    return selection;
}

// Makes the selections that depend on where the hit is, not just on what was hit. For a curve the
// midpoint is tried first, so near the middle of an elliptical arc it wins over a curve point. For
// a text only a grip counts.
SmartPtr<VOxSelection> WUxSketchSelector::MakeInContext(VOxDisplayListItem& item, const VOxDLSelectionContext& context,
                                                        const PkGePoint3d& point) const
{
    const VOxScenePath& path = context.GetSceneContext()->Path();
    const ZOxSelectionFilter& filter = *context.GetSceneContext()->GetSelectionFilter();
    const SmartPtr<VOxModelProxy> proxy = item.GetModelProxy();
    if (const auto* picked = dynamic_cast<const QVxCurve2ModelProxy*>(proxy.get())) {
        const KYxSketchOccGeom curve(picked->GetCurve(), QVxSketchUtil::GetSketchOccPath(path));
        if (filter.PreQualify(typeid(WUxMidPointSelection)))
            if (const SmartPtr<VOxSelection> midpoint = MakeMidpoint(curve, context, point))
                return midpoint;
        // Places on other curves are picked instead of the curve.
        if (picked->IsEllipticalArc() && filter.PreQualify(typeid(WUxCurvePointSelection)))
            return MakeCounted<WUxCurvePointSelection>(m_sketch, curve, path, point);
        return nullptr;
    }
    const auto* text = dynamic_cast<const QVxStringProxy*>(proxy.get());
    const auto* hotPoint = dynamic_cast<const ZExDisplayListHotPoint*>(&item);
    // The string has to be there, since its angle is read below, and a hit on the letters is left
    // to MakeSelection.
    if (!text || !text->GetString() || !hotPoint)
        return nullptr;
    const auto selection = MakeCounted<QVxSketchTextSelection>(m_sketch, text->GetString(), path, point);
    if (text->GetString()->GetRotationAngle() == 0) // a turned box can't be resized along the axes
        selection->SetManipulator(
            std::make_unique<QVxSketchTextManipulator>(text->GetString(), hotPoint->GetIndex(), selection.get()));
    return selection;
}

// Gives a selection only if the hit is close enough to the middle of the curve. Curves flagged
// NoMidpoint, and curves for which GetMidpoint has no value, give null.
SmartPtr<VOxSelection> WUxSketchSelector::MakeMidpoint(const KYxSketchOccGeom& curve,
                                                       const VOxDLSelectionContext& context,
                                                       const PkGePoint3d& point) const
{
    if (!curve.IsNotNull() || curve.GetGeometry()->IsGeomFlagOn(KYxGeometry2::NoMidpoint))
        return nullptr;
    const std::optional<PkGePoint3d> inPart = KYxICurve2(curve).GetMidpoint();
    if (!inPart)
        return nullptr;
    // The inverse transform takes the midpoint back to the space of the picked point; without it
    // the distance of a moved sketch would be measured between two different spaces.
    const PkGePoint3d midpoint = curve.GetTransform().inverse() * *inPart;
    // A distance equal to the tolerance still counts: with a tolerance of 2, a hit 2 away gives
    // the midpoint and one 2.1 away doesn't.
    if (midpoint.distanceTo(point) > context.GetTolerance(point))
        return nullptr;
    // Keeps the exact midpoint as its place instead of the point that was hit, so the pick snaps
    // to the middle.
    return MakeCounted<WUxMidPointSelection>(m_sketch, curve, context.GetSceneContext()->Path(), midpoint);
}

// Pairs the sketch node with this selector through its template arguments, and nothing else in the
// code refers to it. Without it the two types would have no link here.
static const QVxSelectorNodeUIEx<WUxSketchNode, WUxSketchSelector> s_sketches;
