#include "Scene/Task/GeometryTask.h"

#include "QE/DocManager.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Collector/GroupSelection.h"
#include "Scene/Part/Collector/BodySelection.h"
#include "Vy-Qoj/Topology.h"

namespace {

// The body of a face or edge; null for what is no such thing, and for wires.
SmartPtr<ZOxSelection> FindBody(const SmartPtr<ZOxSelection>& selection)
{
    if (!selection || !selection->IsA<YOxFaceSelection, YOxEdgeSelection>())
        return nullptr;
    const auto& picked = static_cast<const YOxBodyNodeSelection&>(*selection);
    const VYxBODY body(vyx::find_owning_entity(picked.GetEntity()));
    if (!body || (selection->IsA<YOxEdgeSelection>() && vyx::is_WireBody(body)))
        return nullptr;
    return MakeCounted<YOxBodySelection>(picked.GetBodyNode(), body, picked.GetPath(), picked.ClosestPoint());
}

SmartPtr<ZOxSelection> FindGroup(const SmartPtr<ZOxSelection>& selection)
{
    if (!selection || selection->IsA<YOxBucketSelection>())
        return selection;
    if (!selection->IsA<YOxFaceSelection, YOxEdgeSelection>())
        return nullptr;
    const auto& picked = static_cast<const YOxBodyNodeSelection&>(*selection);
    const TQuRef<QUxCollector> collector = picked.GetCollector();
    const TQuDatabase* database = TQu::DatabaseOf(collector);
    QExDocManager* browser = database ? QExDocManager::Of(*database) : nullptr;
    return MakeCounted<YOxBucketSelection>(picked.GetBodyNode(), browser ? browser->FindPath(collector) : QExAbsPath(),
                                           picked.GetPath());
}

} // namespace

void QVxAGBodyTaskAdjustor::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    ZOxSelectionSet::List bodies;
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
        if (candidate->IsA<YOxBodySelection>())
            bodies.push_back(candidate);
        else if (const SmartPtr<ZOxSelection> body = FindBody(candidate))
            bodies.push_back(body);
    candidates->SetSelections(std::move(bodies));
}

void QVxAGGroupTaskAdjustor::Adjust(SmartPtr<ZOxSelectionSet> candidates)
{
    ZOxSelectionSet::List groups;
    for (const SmartPtr<ZOxSelection>& candidate : candidates->GetSelections())
        if (const SmartPtr<ZOxSelection> group = FindGroup(candidate)) {
            groups.push_back(group);
            break;
        }
    candidates->SetSelections(std::move(groups));
}
