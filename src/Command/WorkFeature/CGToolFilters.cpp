/*
 * Tells whether a pick belongs to the part being edited, by cutting its scene path back to the
 * nearest part node and comparing what remains with the edit path. The filters for midpoints,
 * sketch curves and sketch points ask their base class first and this test afterwards, while the
 * adjuster uses the same test to reorder candidates and refuses none. With an empty edit path,
 * whatever lies under some part passes.
 */
#include "Command/WorkFeature/CGToolFilters.h"

#include "QvVoObjects/Part/PartNode.h"
#include "VOData/Selection.h"

namespace {
VOxScenePath CutToPart(VOxScenePath path)
{
    while (!path.IsEmpty() && !TQuRefCast<QIxPartNode>(path.Top()))
        path.Pop();
    return path;
}

// Down to the part on which the selection lies; empty when it lies on none.
VOxScenePath GetPartPath(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<VOxSelection> scene = VOxToSceneSelection(selection);
    return scene ? CutToPart(scene->GetPath()) : VOxScenePath();
}

bool IsInActivePart(const VOxScenePath& editPath, const VOxScenePath& path)
{
    const VOxScenePath partPath = CutToPart(path);
    return !partPath.IsEmpty() && (editPath.IsEmpty() || partPath == editPath);
}
} // namespace

bool IsSelectionInActivePart(const VOxScenePath& path, const SmartPtr<ZOxSelection>& selection)
{
    return IsInActivePart(path, GetPartPath(selection));
}

bool IsSelectionUnderPartNode(const SmartPtr<VOxSelection>& selection)
{
    return !GetPartPath(selection).IsEmpty();
}

EditedPartOnlyMidpointFilter::EditedPartOnlyMidpointFilter(const VOxScenePath& editPath)
    : QIxEdgeMidpointFilter(Line | Circle | Ellipse | OtherCurve | SurfaceBodies | BodiesAmongOthers),
      m_editPath(editPath)
{
}

bool EditedPartOnlyMidpointFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return QIxEdgeMidpointFilter::Qualify(selection) && IsSelectionInActivePart(m_editPath, selection);
}

bool UsedJ4xCurveFilter::Admits(const J4xCurveSelection& selection)
{
    return J4xCurveFilter::Admits(selection) && IsInActivePart(m_editPath, selection.GetPath());
}

bool UsedJ4xPointFilter::Admits(const J4xPointSelection& selection)
{
    return J4xPointFilter::Admits(selection) && !(selection.GetPoint() && selection.GetPoint()->IsSplineHandleTip()) &&
           IsInActivePart(m_editPath, selection.GetPath());
}

void CGSelectionAdjuster::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectAdjustor::Adjust(candidates);
    ZOxSelectionSet::List ordered = candidates->GetSelections();
    // Stable, so that both groups keep their inner order: with B and D on the edited part, A B C D
    // becomes B D A C.
    const auto others = std::ranges::stable_partition(
        ordered, [&](const SmartPtr<ZOxSelection>& each) { return IsSelectionInActivePart(m_editPath, each); });
    // The second group begins where the first ends. If that is at either end of the list, one
    // group is empty and the order hasn't changed, so the set is left alone.
    if (others.begin() != ordered.begin() && others.begin() != ordered.end())
        candidates->SetSelections(ordered);
}
