#include "Command/WorkFeature/CGToolFilters.h"

#include "QvVoObjects/PartNode.h"
#include "VOData/Selection.h"

namespace {
// Down to the part on which the selection lies; empty when it lies on none.
VOxScenePath GetPartPath(const SmartPtr<ZOxSelection>& selection)
{
    const SmartPtr<VOxSelection> scene = VOxToSceneSelection(selection);
    VOxScenePath path = scene ? scene->GetPath() : VOxScenePath();
    while (!path.IsEmpty() && !TQuRefCast<QIxPartNode>(path.Top()))
        path.Pop();
    return path;
}
} // namespace

bool IsSelectionInActivePart(const VOxScenePath& path, const SmartPtr<ZOxSelection>& selection)
{
    const VOxScenePath partPath = GetPartPath(selection);
    return !partPath.IsEmpty() && (path.IsEmpty() || partPath == path);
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

void CGSelectionAdjuster::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    QVxSelectAdjustor::Adjust(candidates);
    ZOxSelectionSet::List ordered = candidates->GetSelections();
    const auto others = std::ranges::stable_partition(
        ordered, [&](const SmartPtr<ZOxSelection>& each) { return IsSelectionInActivePart(m_editPath, each); });
    if (others.begin() != ordered.begin() && others.begin() != ordered.end())
        candidates->SetSelections(ordered);
}
