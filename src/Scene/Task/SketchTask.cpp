#include "Scene/Task/SketchTask.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchCacheSelection.h"
#include "QvSrv/Selection/Sketch/SketchRigidSetInstSelection.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvVoObjects/Sketch/RigidSetInstanceNode.h"
#include "Scene/Selector/SelectionType.h"
#include "Scene/Sketch/ImageSelection.h"
#include "Scene/Sketch/InactiveSplineHandle.h"
#include "Scene/Sketch/TextManipulators.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Sketch/DerivedCurves2.h"
#include "ky/Sketch/SketchRigidSetDef.h"
#include "ky/Sketch3d/SketchUtil3d.h"

#include <algorithm>
#include <optional>

// --- The order -------------------------------------------------------------------------------------------------------

namespace {
// Two candidates as selections of a class; either may be of another one.
template <class Selection> struct Pair
{
    Pair(const SmartPtr<ZOxSelection>& first, const SmartPtr<ZOxSelection>& second)
        : a(DynamicCast<Selection>(first)), b(DynamicCast<Selection>(second))
    {
    }

    explicit operator bool() const { return a && b; }

    // Whether the first comes first, where exactly one of them passes the test.
    template <class Test> std::optional<bool> Prefer(Test passes) const
    {
        const bool isFirst = a && passes(*a), isSecond = b && passes(*b);
        return isFirst != isSecond ? std::optional(isFirst) : std::nullopt;
    }
    std::optional<bool> PreferKind() const
    {
        return Prefer([](const Selection&) { return true; });
    }

    SmartPtr<Selection> a, b;
};

std::optional<bool> CompareInPlane(const Pair<WUxSketchSelection>& pair, const QVxCommandCtx& context)
{
    const TQuRef<KYxPlanarSketch> sketch = context.GetSketch();
    if (!pair || !sketch)
        return {};
    if (const auto order = pair.Prefer([&](const auto& each) { return each.GetSketch() == sketch; }))
        return order;
    if (const KYxSketchOccPath& place = context.GetSketchOccPath(); !place.IsEmpty()) {
        const auto instance = VOxDataUtil::GetSceneTagMap().GetScene<WUxRigidSetInstanceNode>(*(place.end() - 1));
        if (const auto order =
                pair.Prefer([&](const auto& each) { return instance && each.GetPath().Contains(instance); }))
            return order;
    }
    const Pair<WUxCurveSelection> curves(pair.a, pair.b);
    if (!curves || !curves.a->GetCurve() || !curves.b->GetCurve())
        return {};
    return curves.Prefer([](const auto& each) { return !each.GetCurve()->IsGeomFlagOn(KYxGeometry2::Construction); });
}

std::optional<bool> CompareInSpace(const Pair<J4xSketch3dSelection>& pair, const QVxCommandCtx& context)
{
    const auto sketch = TQuRefCast<KYxSketch3d>(context.GetEditedObject());
    if (!pair || !sketch)
        return {};
    if (const auto order = pair.Prefer([&](const auto& each) { return each.GetSketch3d() == sketch; }))
        return order;
    const Pair<J4xPointSelection> points(pair.a, pair.b);
    if (points && points.a->GetPoint() && points.b->GetPoint() &&
        points.a->GetPoint()->GetPoint().isEqualTo(points.b->GetPoint()->GetPoint()))
        return points.Prefer(
            [&](const auto& each) { return KYxSketchUtil3d::IsGeometryUserMovable(sketch, *each.GetPoint()); });
    const Pair<J4xCurveSelection> curves(pair.a, pair.b);
    if (!curves || !curves.a->GetCurve() || !curves.b->GetCurve())
        return {};
    return curves.Prefer([](const auto& each) { return !each.GetCurve()->IsGeomFlagOn(KYxGeometry3::Construction); });
}

// The glyphs of constraints come before all but the points of the edited sketch.
std::optional<bool> CompareGlyphs(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b,
                                  const TQuRef<KYxPlanarSketch>& edited)
{
    const auto isGlyph = [](const auto& each) { return each->IsKindOf(QVxSelectionType::GeometricConstraint); };
    const auto isEditedPoint = [&](const auto& each) {
        const auto point = DynamicCast<WUxPointSelection>(each);
        return point && edited && point->GetSketch() == edited;
    };
    if (isGlyph(a))
        return !isEditedPoint(b);
    if (isGlyph(b))
        return isEditedPoint(a);
    return {};
}
} // namespace

void QVxSketchTasksSelectSorter::Sort(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectSorter::Sort(candidates);
    const SmartPtr<ZOxSelection> first = candidates->GetFirst();
    const auto inSpace = DynamicCast<J4xSketch3dSelection>(first);
    if (first && !first->IsKindOf(WUxSketchSelection::SelectionTypeID()) && !(inSpace && inSpace->IsOnActiveSketch()))
        PutFirst(candidates, {WUxSketchSelection::SelectionTypeID()});
    PutEditedFirst(candidates);

    // Who has selected a text sees its grips, and means them, whatever else lies there.
    ZOxSelectionSet::List sorted = candidates->GetSelections();
    const auto grip = std::ranges::find_if(sorted, [&](const SmartPtr<ZOxSelection>& each) {
        const auto text = DynamicCast<QVxSketchTextSelection>(each);
        return text && dynamic_cast<const QVxSketchTextManipulator*>(text->GetManipulator()) && m_document &&
               std::ranges::any_of(m_document->GetPreSelectionSet()->GetSelections(), [&](const auto& selected) {
                   const auto selectedText = DynamicCast<QVxSketchTextSelection>(selected);
                   return selectedText && selectedText->GetNode() == text->GetNode();
               });
    });
    if (grip == sorted.end())
        return;
    std::rotate(sorted.begin(), grip, grip + 1);
    candidates->SetSelections(std::move(sorted));
}

// What lies at the same place in another sketch comes after the edited one's, and so do work axes and points.
void QVxSketchTasksSelectSorter::PutEditedFirst(const SmartPtr<ZOxSelectionSet>& candidates) const
{
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(m_document);
    if (!document)
        return;
    TQuRef<KYxFeature> edited;
    if (const QVxCommandCtx* inPlane = document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch))
        edited = inPlane->GetSketch();
    else if (const QVxCommandCtx* inSpace = document->FindActiveContext(ZOxSceneDoc::ECommandContext::Sketch3d))
        edited = TQuRefCast<KYxFeature>(inSpace->GetEditedObject());
    const auto findSketch = [](const SmartPtr<ZOxSelection>& candidate) -> TQuRef<KYxFeature> {
        if (const auto inPlane = DynamicCast<WUxSketchSelection>(candidate))
            return inPlane->GetSketch();
        const auto inSpace = DynamicCast<J4xSketch3dSelection>(candidate);
        return inSpace ? inSpace->GetSketch3d() : nullptr;
    };
    ZOxSelectionSet::List sorted = candidates->GetSelections();
    const auto found = std::ranges::find(sorted, edited, findSketch);
    const auto isWork = [](const SmartPtr<ZOxSelection>& candidate) {
        return candidate->IsKindOf(QVxSelectionType::WorkAxis) || candidate->IsKindOf(QVxSelectionType::WorkPoint);
    };
    if (!edited || found == sorted.end() || !(findSketch(sorted.front()) || isWork(sorted.front())))
        return;
    std::rotate(sorted.begin(), found, found + 1);
    candidates->SetSelections(std::move(sorted));
}

bool QVxSketchTasksSelectSorter::Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const
{
    if (!a || !b)
        return QVxSelectSorter::Compare(a, b);
    if (IsBurnThrough(a) || IsBurnThrough(b))
        return IsBurnThrough(a);

    using Context = ZOxSceneDoc::ECommandContext;
    ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(m_document);
    const QVxCommandCtx* inPlane = document ? document->FindActiveContext(Context::Sketch) : nullptr;
    const QVxCommandCtx* inSpace = document ? document->FindActiveContext(Context::Sketch3d) : nullptr;
    const Pair<WUxSketchSelection> planar(a, b);
    const Pair<J4xSketch3dSelection> spatial(a, b);
    std::optional<bool> order;
    if (inPlane)
        order = CompareInPlane(planar, *inPlane);
    if (!order && inSpace)
        order = CompareInSpace(spatial, *inSpace);
    if (!order)
        order = CompareGlyphs(a, b, inPlane ? inPlane->GetSketch() : nullptr);
    if (!order && !inPlane) {
        order = Pair<ZOxSelection>(a, b).Prefer(
            [](const auto& each) { return each.IsKindOf(QVxSelectionType::SplineHandle); });
        if (!order)
            order = spatial.PreferKind();
    }
    if (!order)
        order = planar.PreferKind();
    if (!order && inPlane)
        order = spatial.PreferKind();
    if (const Pair<WUxInactiveSplineHandleSelection> handles(a, b); !order && handles)
        order = handles.Prefer([](const auto& each) { return each.IsPoint(); });
    if (const Pair<QVxSketchRigidSetInstSelection> blocks(a, b); !order && blocks)
        order = blocks.Prefer([](const auto& each) { return each.GetSelectedInstanceGeom().IsNotNull(); });
    return order ? *order : QVxSelectSorter::Compare(a, b);
}

// --- What else is offered --------------------------------------------------------------------------------------------

namespace {
// The lines around a picture, and their ends.
void AddFrame(const WUxImageSelection& image, ZOxSelectionSet& candidates)
{
    const TQuRef<KYxPictureFrameConstraint> frame = image.GetPicture() ? image.GetPicture()->GetFrame() : nullptr;
    if (!frame || image.GetPath().IsEmpty())
        return;
    const TQuRef<KYxPlanarSketch> sketch = image.GetPicture()->GetSketch();
    VOxScenePath path = image.GetPath();
    path.Pop(); // the picture's own node
    for (const TQuRef<KYxNode>& node : KYxFragment::GetImmediateDependencies(*frame)) {
        const auto place = [](const TQuRef<KYxPoint2>& point) {
            return PkGePoint3d(point->GetPosition().x, point->GetPosition().y, 0);
        };
        const KYxSketchOccGeom geometry(TQuRefCast<KYxGeometry2>(node), image.GetSketchOccPath());
        if (const auto point = TQuRefCast<KYxPoint2>(node))
            candidates.Add(MakeCounted<WUxPointSelection>(sketch, geometry, path, place(point)));
        else if (const auto line = TQuRefCast<KYxLine2>(node))
            candidates.Add(MakeCounted<WUxCurveSelection>(sketch, geometry, path, place(line->GetStartPoint())));
    }
}

// The outline to which a projected point or curve belongs.
void AddLoop(const WUxSketchGeomSelection& picked, ZOxSelectionSet& candidates)
{
    if (dynamic_cast<const QVxCachedSelInterface*>(&picked) || !picked.GetGeometry())
        return;
    const auto loop = KYxFragment::GetFirstTypePredecessor<KYxReferenceEdgeLoopId>(*picked.GetGeometry());
    if (loop)
        candidates.Add(
            MakeCounted<WUxLoopProjectionSelection>(loop, picked.GetSketch(), picked.GetPath(), picked.ClosestPoint()));
}

bool IsInsertPointOfBlock(const SmartPtr<ZOxSelection>& selection)
{
    const auto point = DynamicCast<WUxPointSelection>(selection);
    const auto block = point ? TQuRefCast<KYxSketchRigidSetDef>(point->GetSketch()) : nullptr;
    return block && block->HasState(KYxPlanarSketch::Edited) && point->GetPoint() &&
           point->GetPoint() == block->GetInsertPoint();
}
} // namespace

void QVxSketchTaskAdjustor::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    for (const SmartPtr<ZOxSelection>& candidate : ZOxSelectionSet::List(candidates->GetSelections()))
        if (const auto image = DynamicCast<WUxImageSelection>(candidate))
            AddFrame(*image, *candidates);
        else if (const auto geometry = DynamicCast<WUxSketchGeomSelection>(candidate))
            AddLoop(*geometry, *candidates);

    ZOxSelectionSet::List selections = candidates->GetSelections();
    const auto found = std::ranges::find_if(selections, IsInsertPointOfBlock);
    if (found == selections.end() || found == selections.begin())
        return;
    std::rotate(selections.begin(), found, found + 1);
    candidates->SetSelections(std::move(selections));
}
