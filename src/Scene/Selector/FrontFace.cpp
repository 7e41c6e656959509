/*
 * Compares distances from m_point to tell whether an opaque face lies before a picked candidate.
 * FindDistance picks again, for faces only, through a given point and returns the distance of the
 * nearest opaque one. Hides holds faces against the distance found at m_point, but edges and
 * sketch items against a fresh pick at their own closest point. PutSeenFirst uses that second test
 * to reorder a finished set.
 */
#include "Scene/Selector/FrontFace.h"

#include "Jo/DrawTarget.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Appearance/TavrineUtil.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Sketch/SketchConstraintSelection.h"
#include "QvSrv/Selection/Sketch/SketchTextSelection.h"
#include "QvVoObjects/Sketch/SketchNodeBase.h"
#include "Scene/Selector/SelectionType.h"
#include "VO/SceneView.h"
#include "ZOUI/Util.h"

#include <algorithm>
#include <limits>

namespace {
// Every face that is drawn as a surface.
class ShownFaceFilter : public ZOxTypeFilterItem
{
public:
    ShownFaceFilter() : ZOxTypeFilterItem(typeid(QIxFaceSelection), typeid(QVxMeshFaceSelection), 0, true)
    {
        AddPreQualifyTypeInfo(typeid(QIxCacheFaceSelection));
    }
};

// Only a QIxFaceSelection can count as transparent; a mesh face that isn't one covers things
// whatever its colour.
bool IsTransparent(const SmartPtr<ZOxSelection>& face)
{
    return DynamicCast<QIxFaceSelection>(face) && QVxTavrineUtil::GetShownAppearance(face).GetColor().alpha < 1;
}

TQuRef<QVxSketchNodeBase> SketchNodeOf(const VOxSelection& selection)
{
    return TQuRefCast<QVxSketchNodeBase>(selection.GetPath().Top());
}

// Handles and the values of features are drawn over the whole model, and so is a sketch that is edited.
bool CanBeCovered(const VOxSelection& selection)
{
    if (selection.IsKindOf(QIxEdgeSelectionBase::SelectionTypeID()) ||
        selection.IsKindOf(YOxEdgeSelection::SelectionTypeID()) || selection.IsKindOf(QVxSelectionType::Annotation))
        return true;
    if (!selection.IsKindOf(WUxDimensionSelection::SelectionTypeID()) &&
        !selection.IsKindOf(QVxSketchTextSelection::SelectionTypeID()) &&
        !selection.IsKindOf(QVxSelectionType::FeatureDimension)) // also one of a sketch in space
        return false;
    // With a sketch node on top of the path, lines and texts alike can be covered unless the
    // sketch is edited; without one, only what isn't text can.
    const TQuRef<QVxSketchNodeBase> sketch = SketchNodeOf(selection);
    return sketch ? !sketch->IsEdited() : !selection.IsOnText();
}
} // namespace

bool QVxFrontFace::Hides(const VOxSelection& candidate, bool isAskedFor)
{
    const double tolerance = m_view.GetToleranceFigurer().GetTolerance(candidate.NetXform() * candidate.ClosestPoint());
    // Edges and sketch items that a command asks for skip this test and reach the return of false
    // below, unless they are faces too.
    if (!isAskedFor && (candidate.IsKindOf(QIxEdgeSelectionBase::SelectionTypeID()) ||
                        candidate.IsKindOf(QIxLoopSelection::SelectionTypeID()) ||
                        (SketchNodeOf(candidate) && CanBeCovered(candidate))))
        return IsCovered(candidate, tolerance);
    if (!candidate.IsKindOf(QIxFaceSelectionBase::SelectionTypeID()) &&
        !candidate.IsKindOf(YOxFaceSelection::SelectionTypeID()) &&
        !candidate.IsKindOf(QVxMeshFaceSelection::SelectionTypeID()))
        return false;
    // This pick runs once, for the first face that gets here. If it finds 10 and the tolerance is
    // 0.1, a face at 10.05 stays and one at 10.2 is hidden; if it finds no opaque face, infinity
    // hides nothing.
    if (!m_distance)
        m_distance = FindDistance(m_point);
    return GetDistance(candidate) > *m_distance + tolerance;
}

void QVxFrontFace::PutSeenFirst(const SmartPtr<ZOxSelectionSet>& candidates) const
{
    const auto first = DynamicCast<VOxSelection>(candidates->GetFirst());
    if (!first || candidates->GetCount() < 2 || !CanBeCovered(*first) || !IsCovered(*first))
        return;
    ZOxSelectionSet::List ordered = candidates->GetSelections();
    // The first entry is known to be covered, so the search starts at the second. Being uncovered
    // isn't enough: the closest point must also be near the cursor on the screen.
    const auto seen = std::find_if(ordered.begin() + 1, ordered.end(), [this](const SmartPtr<ZOxSelection>& selection) {
        const auto candidate = DynamicCast<VOxSelection>(selection);
        return candidate && IsPointedAt(*candidate) && !IsCovered(*candidate);
    });
    if (seen == ordered.end())
        return;
    // Moves only the one found and keeps the others in order: A B C D with C seen becomes C A B D.
    std::rotate(ordered.begin(), seen, seen + 1);
    candidates->SetSelections(std::move(ordered));
}

// Measuring is offered the middle and an end of an edge wherever that is pointed at.
bool QVxFrontFace::IsPointedAt(const VOxSelection& candidate) const
{
    const JOxDrawTarget* target = m_view.GetGraphicsContext()->GetDrawTarget();
    if (!target)
        return false;
    PkGeVector3d way =
        target->WorldToDevice(candidate.NetXform() * candidate.ClosestPoint()) - target->WorldToDevice(m_point);
    // Depth is dropped, so that only the distance on the screen counts.
    way.z = 0;
    constexpr double kRounding = 0.5;
    return way.length() <= ZOxUtil::GetDPIBasedSelectionTolerance() + kRounding;
}

bool QVxFrontFace::IsCovered(const VOxSelection& candidate, double tolerance) const
{
    // Where no opaque face is found, the right side is infinite and the candidate counts as
    // uncovered.
    return GetDistance(candidate) > FindDistance(candidate.NetXform() * candidate.ClosestPoint()) + tolerance;
}

double QVxFrontFace::GetDistance(const VOxSelection& selection) const
{
    return m_point.distanceTo(selection.NetXform() * selection.ClosestPoint());
}

double QVxFrontFace::FindDistance(const PkGePoint3d& through) const
{
    double nearest = std::numeric_limits<double>::infinity();
    const VOxGraphicsContext& graphics = *m_view.GetGraphicsContext();
    // With neither face style on, no face can cover anything, so the pick is spared.
    if (!graphics.IsRenderStyleOn(VOxGraphicsContext::Faces) &&
        !graphics.IsRenderStyleOn(VOxGraphicsContext::BlankFaces))
        return nearest;
    ZOxSelectionFilter faces;
    faces.Add(MakeCounted<ShownFaceFilter>());
    const auto shown = MakeCounted<ZOxSelectionSet>();
    m_view.Select(through, shown, &faces, nullptr);
    // Unless this path is empty, only faces with the same root path count as opaque.
    const VOxScenePath opaque = m_view.GetOpaquePath();
    for (const SmartPtr<ZOxSelection>& selection : shown->GetSelections())
        if (const auto face = DynamicCast<VOxSelection>(selection);
            face && (opaque.IsEmpty() || face->GetPath().HasSameRootPath(opaque)) && !IsTransparent(selection))
            nearest = std::min(nearest, GetDistance(*face));
    return nearest;
}
