// Picks on freeform bodies that stand for more than what lies under the cursor.
#include "JAxShared/Util.h"
#include "QvSrv/Selection/Part/TSBodyNodeSelection.h"
#include "Scene/Selector/SelectorState.h"
#include "Util/UIUtil.h"
#include "Windows/Types.h"

namespace {

template <class Selection> using Entities = std::vector<typename Selection::Entity>;

// Loops and vertices extend with either key, while GetTSplineFaces checks Shift alone.
bool IsExtending()
{
    return JAxSharedUtil::IsKeyPressed(VK_SHIFT) || JAxSharedUtil::IsKeyPressed(VK_CONTROL);
}

template <class Selection> std::vector<SmartPtr<Selection>> SelectionsOf(const ZOxSelectionSet& selections)
{
    // Keeps the order of the set and drops what is of another type.
    std::vector<SmartPtr<Selection>> found;
    for (const SmartPtr<ZOxSelection>& selection : selections.GetSelections())
        if (const auto each = DynamicCast<Selection>(selection))
            found.push_back(each);
    return found;
}

// Selections of the entities on the body of the given one.
template <class Selection>
void AddAll(ZOxSelectionSet& result, const Selection& onBody, const Entities<Selection>& entities)
{
    // Without a body node nothing is added, as the new selections could not be tied to a body.
    if (onBody.GetBodyNode())
        for (const auto& entity : entities)
            result.Add(MakeCounted<Selection>(onBody.GetBodyNode(), entity, onBody.GetPath()));
}

void AddLump(ZOxSelectionSet& result, const QVxTSFaceSelection& face)
{
    // The call fills in all lumps of the body and sets index to the one that holds the face, so
    // index must not be read before it.
    size_t index = 0;
    std::vector<std::vector<KOxFACE>> lumps;
    kox::PropagateToLumpFaces(face.GetEntity().body, face.GetTopology(), index, lumps);
    AddAll(result, face, lumps[index]);
}

template <class Entity> bool Contains(const std::vector<Entity>& entities, const Entity& entity)
{
    return std::ranges::find(entities, entity) != entities.end();
}

// Faces and vertices: on through the neighbours that are selected, or up to each of the others on the same lump.
template <class Selection, class GetNeighbors, class Modify>
void Extend(ZOxSelectionSet& result, const ZOxSelectionSet& current, const Selection& picked,
            const GetNeighbors& getNeighbors, const Modify& modify)
{
    const auto start = picked.GetTopology();
    Entities<Selection> selected, neighbors, found{start};
    // Only what is selected on the picked entity's own body and lump counts. The body is compared
    // first because the lump ids are both looked up in start.body.
    for (const SmartPtr<Selection>& each : SelectionsOf<Selection>(current))
        if (each->GetEntity().body == start.body &&
            kox::GetLumpId(start.body, each->GetEntity()) == kox::GetLumpId(start.body, start))
            selected.push_back(each->GetTopology());
    if (selected.empty())
        return;

    getNeighbors(start, neighbors);
    std::ranges::copy_if(selected, std::back_inserter(found),
                         [&](const auto& entity) { return Contains(neighbors, entity); });
    // More than one entry means that a selected neighbour joined the picked entity, which gives
    // the line a direction. With face 3 picked and its neighbour 2 selected, {3, 2} grows to the
    // whole line; with just the distant face 7 selected, {3, 7} goes to the branch below.
    if (found.size() > 1)
        modify(found, kox::WholeLine);
    else {
        // The picked entity is dropped from the list, so if no pair can be connected, the result
        // stays empty.
        found.clear();
        for (const auto& entity : selected)
            if (Entities<Selection> pair{start, entity}; modify(pair, kox::Between))
                std::ranges::copy_if(pair, std::back_inserter(found),
                                     [&](const auto& each) { return !Contains(found, each); });
    }
    AddAll(result, picked, found);
}

// The edge's whole line, or its parts up to the edges on it that are selected.
void ExtendEdges(ZOxSelectionSet& result, const ZOxSelectionSet& current, const QVxTSEdgeSelection& picked)
{
    const std::vector<SmartPtr<QVxTSEdgeSelection>> selected = SelectionsOf<QVxTSEdgeSelection>(current);
    if (selected.empty())
        return;
    const KOxEDGE start = picked.GetTopology();
    std::vector<KOxEDGE> line{start}, found;
    // An edge has a line of its own, so the picked one is enough to start from and the list grows
    // in place. Selected edges count below only if they lie on it, which is why body and lump are
    // not compared here.
    kox::ModifySelectionEdges(line, kox::WholeLine);
    bool isLineSelected = false;
    for (const SmartPtr<QVxTSEdgeSelection>& each : selected) {
        const KOxEDGE edge = each->GetTopology();
        // The picked edge may be selected already and would otherwise be paired with itself.
        if (edge == start || !Contains(line, edge))
            continue;
        // Set before the pair is tried: once another edge on the line is selected, the whole line
        // is no longer the fallback, even if nothing can be found between the two.
        isLineSelected = true;
        // With edges 2 and 8 selected and 5 picked, the pairs are {2, 5} and {8, 5}, and their
        // results are joined without a check for repeats.
        if (std::vector<KOxEDGE> pair{edge, start}; kox::ModifySelectionEdges(pair, kox::Between))
            found.insert(found.end(), pair.begin(), pair.end());
    }
    AddAll(result, picked, isLineSelected ? found : line);
}

void Accept(QVxSelectorState* state, const SmartPtr<ZOxSelectionSet>& selections, YUxEvent* event)
{
    // The union has to come first, so that the state's set already holds the new selections when
    // OnAccept runs.
    state->GetSelectionSet()->Union(selections);
    state->OnAccept(selections, event);
}

} // namespace

// A picked face with Shift extends what is selected, and without Shift gives its whole lump,
// whatever the current set holds. If something other than a face was picked, each selected face is
// grown to its lump. With Shift and no face selected on the same lump, the result is empty.
SmartPtr<ZOxSelectionSet> QVxUIUtil::GetTSplineFaces(const ZOxSelectionSet& current,
                                                     const SmartPtr<VOxSelection>& picked)
{
    const auto result = MakeCounted<ZOxSelectionSet>();
    if (const auto face = DynamicCast<QVxTSFaceSelection>(picked)) {
        if (JAxSharedUtil::IsKeyPressed(VK_SHIFT))
            Extend(*result, current, *face, kox::GetNeighborFaces, kox::ModifySelectionFaces);
        else
            AddLump(*result, *face);
        return result;
    }
    for (const SmartPtr<QVxTSFaceSelection>& face : SelectionsOf<QVxTSFaceSelection>(current)) {
        result->Add(face);
        AddLump(*result, *face);
    }
    return result;
}

// Without Shift or Ctrl the picked edge is not used: the loops come from the edges that are
// selected in current.
SmartPtr<ZOxSelectionSet> QVxUIUtil::GetTSplineLoop(const ZOxSelectionSet& current,
                                                    const SmartPtr<VOxSelection>& picked)
{
    const auto result = MakeCounted<ZOxSelectionSet>();
    if (const auto edge = DynamicCast<QVxTSEdgeSelection>(picked); edge && IsExtending()) {
        ExtendEdges(*result, current, *edge);
        return result;
    }
    for (const SmartPtr<QVxTSEdgeSelection>& edge : SelectionsOf<QVxTSEdgeSelection>(current)) {
        std::vector<KOxEDGE> loop;
        kox::GetEdgeLoop(edge->GetEntity().body, edge->GetTopology(), loop);
        result->Add(edge);
        AddAll(*result, *edge, loop);
    }
    return result;
}

// There is no fallback to the current set as for faces and loops: without a picked vertex and a
// key held down, the result is empty.
SmartPtr<ZOxSelectionSet> QVxUIUtil::GetTSplineVertices(const ZOxSelectionSet& current,
                                                        const SmartPtr<VOxSelection>& picked)
{
    const auto result = MakeCounted<ZOxSelectionSet>();
    if (const auto vertex = DynamicCast<QVxTSVertexSelection>(picked); vertex && IsExtending())
        Extend(*result, current, *vertex, kox::GetNeighborVertices, kox::ModifySelectionVertices);
    return result;
}

// This overload and the two after it take picked before current, the reverse of those that return
// a set. An empty result is passed on to OnAccept as well.
void QVxUIUtil::GetTSplineFaces(QVxSelectorState* state, const SmartPtr<VOxSelection>& picked,
                                const ZOxSelectionSet& current, YUxEvent* event)
{
    Accept(state, GetTSplineFaces(current, picked), event);
}

void QVxUIUtil::GetTSplineLoop(QVxSelectorState* state, const SmartPtr<VOxSelection>& picked,
                               const ZOxSelectionSet& current, YUxEvent* event)
{
    Accept(state, GetTSplineLoop(current, picked), event);
}

void QVxUIUtil::GetTSplineVertices(QVxSelectorState* state, const SmartPtr<VOxSelection>& picked,
                                   const ZOxSelectionSet& current, YUxEvent* event)
{
    Accept(state, GetTSplineVertices(current, picked), event);
}
