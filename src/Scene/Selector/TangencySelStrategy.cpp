/*
 * Builds a new, larger set from a given one and leaves the given one as it is. Execute copies each
 * selection, then adds what the geometry kernel finds around it: tangent faces for a face, a
 * smooth sequence of edges for an edge. Other kinds are copied without being extended.
 */
#include "Scene/Selector/TangencySelStrategy.h"

#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "Vy-Qoj/Geometry.h"

namespace {

void AddTangentFaces(const QIxFaceSelection& picked, ZOxSelectionSet& result)
{
    for (const VYxFACE& face : vyx::find_tangent_faces(picked.Face()))
        result.Add(new QIxFaceSelection(picked.GetBodyNode(), face, picked.GetPath(), vyx::average_point(face)));
}

void AddChainedEdges(const QIxEdgeSelection& picked, ZOxSelectionSet& result)
{
    for (const VYxEDGE& edge : vyx::find_smooth_edge_seq(picked.Edge()))
        result.Add(new QIxEdgeSelection(picked.GetBodyNode(), edge, picked.GetPath(), vyx::average_point(edge)));
}

} // namespace

// Tests for the base types while Execute tests for narrower ones, so a set can qualify and still
// come back as a plain copy.
bool QVxTangecySelStrategy::Qualified(const SmartPtr<ZOxSelectionSet>& selections) const
{
    const auto& all = selections->GetSelections();
    return std::any_of(all.begin(), all.end(), [](const SmartPtr<ZOxSelection>& selection) {
        return selection->IsA<QIxFaceSelectionBase, QIxEdgeSelectionBase>();
    });
}

SmartPtr<ZOxSelectionSet> QVxTangecySelStrategy::Execute(const SmartPtr<ZOxSelectionSet>& selections) const
{
    const auto result = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections()) {
        if (!result->Add(selection)) // what was reached from another one is there with all its neighbours
            continue;
        if (selection->IsA<QIxFaceSelection>())
            AddTangentFaces(static_cast<const QIxFaceSelection&>(*selection), *result);
        else if (selection->IsA<QIxEdgeSelection>())
            AddChainedEdges(static_cast<const QIxEdgeSelection&>(*selection), *result);
    }
    return result;
}
