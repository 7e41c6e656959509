/*
 * Takes a snapshot of the triangles of a document's visible bodies and sorts them into components
 * that become files. InitBodiesData comes first: it walks the scene and records each body with its
 * occurrence, part and selection state, and the queries then read that list. Components hold
 * indexes into the list, so they must not be used after the data is cleared or taken anew. The
 * document's serial number ties the data to its source, and a query that names another document
 * finds nothing. Scaling is applied only when GetFacets hands out a copy.
 */
#include "QvSrv/Print/DataManager.h"

#include "KU/SelectionSet.h"
#include "QvSrv/Print/3DPrintContext.h"
#include "QvVoObjects/Assembly/WeldbeadNode.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/Mesh/MeshNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>
#include <numeric>
#include <tuple>

namespace {
// A printer fills what is closed: each side of a facet is met by one that runs the other way.
bool IsClosed(const QVxDataManager::Facets& facets)
{
    // Corners that faces share are found by their exact coordinates, with no tolerance, so that
    // their copies get one common number.
    std::vector<uint32_t> order(facets.points.size()), numbers(facets.points.size()); // faces have their own points
    std::iota(order.begin(), order.end(), 0);
    const auto placeOf = [&](uint32_t index) {
        const PkGePoint3d& point = facets.points[index];
        return std::tuple(point.x, point.y, point.z);
    };
    // Sorting puts equal places side by side, and the number then rises by one at each change:
    // places A, A, B, C get 0, 0, 1, 2.
    std::ranges::sort(order, {}, placeOf);
    for (size_t i = 1; i < order.size(); ++i)
        numbers[order[i]] = numbers[order[i - 1]] + (placeOf(order[i]) != placeOf(order[i - 1]));

    std::vector<std::tuple<uint32_t, uint32_t, int>> sides; // with their direction
    for (size_t i = 0; i < facets.corners.size(); ++i) {
        // The third corner of a facet is joined to its first: corner 5 goes back to 3, while 3
        // goes on to 4. A side whose ends are in one place has no direction and is dropped.
        const uint32_t from = numbers[facets.corners[i]], to = numbers[facets.corners[i % 3 == 2 ? i - 2 : i + 1]];
        if (from != to)
            sides.emplace_back(std::min(from, to), std::max(from, to), from < to ? 1 : -1);
    }
    // After sorting, all uses of one side follow each other. A side from 3 to 7 adds 1 and one
    // from 7 to 3 takes it away, so a pair ends at 0, while a side that is met once leaves 1 or
    // -1. The sum needs no reset, because a run that doesn't end at 0 returns at once.
    std::ranges::sort(sides);
    int sum = 0;
    for (size_t i = 0; i < sides.size(); ++i) {
        const auto [low, high, way] = sides[i];
        sum += way;
        const bool isLast =
            i + 1 == sides.size() || std::get<0>(sides[i + 1]) != low || std::get<1>(sides[i + 1]) != high;
        if (isLast && sum != 0)
            return false;
    }
    // Facets without any sides also get here, which is why Collect asks separately whether there
    // are triangles.
    return true;
}

QVxDataManager::Facets FacetsOf(const VYxBODY& body)
{
    QVxDataManager::Facets facets;
    const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
    for (const VYxFACE& face : vyx::get_all_faces(body)) {
        // The mesh counts corners within each face, so they are shifted by the points already
        // there: after a face with 4 points, corner 2 of the next one becomes 6.
        const auto first = static_cast<uint32_t>(facets.points.size());
        const auto points = mesh->FacePoints(face);
        facets.points.insert(facets.points.end(), points.begin(), points.end());
        for (const uint32_t corner : mesh->FaceTriangles(face))
            facets.corners.push_back(first + corner);
    }
    return facets;
}
} // namespace

QVxDataManager* QVxDataManager::Instance()
{
    static QVxDataManager manager;
    return &manager;
}

void QVxDataManager::InitBodiesData(ZOxSceneDoc* document)
{
    // Kept aside because ClearData resets it. At the end it returns only if a collected body is
    // selected; otherwise nothing at all would count as printed.
    const bool isSelectedOnly = m_isSelectedOnly;
    ClearData();
    // Set even if the document turns out to have no component: HasDataOf then holds for it, with
    // an empty list.
    m_document = document ? document->GetSerial() : 0;
    QVx3DPrintContext::Get()->SetOriginalDoc(document);
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    if (!component)
        return;
    // A part that is edited in its assembly is selected there.
    m_selections = KAxDocUtil::GetEditingDocument(document)->GetPreSelectionSet()->GetSelections();
    // The walk compares each body's path with m_selections, so these have to be filled before it
    // starts.
    VOxSceneContext context;
    Collect(context, *QVxComponentNode::GetNodeOf(component), {});
    m_isSelectedOnly = isSelectedOnly && GetSelectionFlag();
}

void QVxDataManager::ClearData()
{
    m_document = 0;
    m_bodies.clear();
    m_selections.clear();
    m_occurrences = 0;
    m_isSelectedOnly = false;
}

bool QVxDataManager::HasDataOf(const ZOxSceneDoc* document) const
{
    return document && document->GetSerial() == m_document;
}

void QVxDataManager::Collect(VOxSceneContext& context, VOxSceneNode& node, Place place)
{
    // Leaves out the whole branch below a hidden node. It returns before Enter, so that each Enter
    // still has its Leave.
    if (!context.Shows(node))
        return;
    // Each component node starts a new occurrence. The place is passed by value, so children
    // inherit it and siblings don't disturb each other. An assembly in which one part stands twice
    // counts 1, 2 and 3, and the last two share a part number.
    if (const auto* shown = dynamic_cast<const QVxComponentNode*>(&node)) {
        const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(shown->GetComponent());
        place = {++m_occurrences, document ? document->GetTitle() : std::wstring(),
                 document ? document->GetSerial() : 0};
    }
    // Comes before any body is added, since the transform and the path are read from the context
    // at that moment.
    context.Enter(node);
    const auto add = [&](Facets facets, bool isSolid) {
        // Only solids have to be closed; for other bodies and meshes it is enough to have a
        // triangle.
        const bool isWhole = !facets.corners.empty() && (!isSolid || IsClosed(facets));
        for (PkGePoint3d& point : facets.points)
            point = context.NetXform() * point;
        m_bodies.push_back(
            {std::move(facets), isWhole, place.occurrence, place.part, place.partNumber, IsSelected(context.Path())});
    };
    const auto addBody = [&](const VYxBODY& body) { add(FacetsOf(body), vyx::is_SolidBody(body)); };
    // Wire bodies are skipped entirely, so they don't turn up as bodies without triangles and
    // spoil IsWhole. Groups hand their own place on to their children.
    if (const auto* shown = dynamic_cast<const QIxBodyNode*>(&node)) {
        if (const VYxBODY body = shown->GetModelerBody(); body && !vyx::is_WireBody(body))
            addBody(body);
    } else if (const auto* weld = dynamic_cast<const QVxWeldbeadNode*>(&node))
        std::ranges::for_each(weld->GetWeld()->GetBeads(), addBody);
    else if (const auto* mesh = dynamic_cast<const VOxMeshBodyNode*>(&node))
        add({mesh->GetMesh().GetPoints(), mesh->GetMesh().GetCorners()}, false);
    else if (const auto* group = dynamic_cast<const VOxGroupNode*>(&node))
        for (const TQuRef<VOxSceneNode>& child : std::vector(group->GetChildren()))
            if (child)
                Collect(context, *child, place);
    context.Leave();
}

// The body itself, a component to which it belongs, or something on it.
bool QVxDataManager::IsSelected(const VOxScenePath& path) const
{
    return std::ranges::any_of(m_selections, [&](const SmartPtr<ZOxSelection>& selection) {
        const auto* selected = static_cast<const VOxScenePath*>(selection->GetHierPath(typeid(VOxScenePath)));
        if (!selected)
            return false;
        const auto start = std::ranges::find(*selected, path.Root()); // it begins at the top of the view's scene
        const auto end = selected->end();
        // Only the length that both paths share is compared, so either may be the longer one. For
        // the body A/B/C, the selections A/B and A/B/C/face both match, while A/D doesn't. A
        // selection that never passes the root of this walk doesn't match.
        return start != end &&
               std::equal(start, start + std::min<ptrdiff_t>(end - start, path.GetCount()), path.begin());
    });
}

bool QVxDataManager::GetSelectionFlag() const
{
    return std::ranges::any_of(m_bodies, &Body::isSelected);
}

std::vector<QVxDataManager::Component> QVxDataManager::GetInstance(const ZOxSceneDoc* document,
                                                                   EOutputStructure structure) const
{
    std::vector<Component> components;
    if (!HasDataOf(document))
        return components;
    // For one file every key is 0, so all bodies fall into a single place of a single component.
    // For a file per part, a part in occurrences 2 and 3 gives one component with two places.
    std::map<uint64_t, size_t> componentOf; // by the number of the part
    std::map<uint32_t, size_t> placeOf;     // in that component, by the occurrence
    for (size_t i = 0; i < m_bodies.size(); ++i) {
        const Body& body = m_bodies[i];
        if (!IsPrinted(body))
            continue;
        const bool isOne = structure == OneFile;
        // The size before the insertion is the index that a new entry will have; a key that is
        // already there keeps its old index. The entry must therefore be appended right away, and
        // the places below work in the same way.
        const auto [component, isNew] = componentOf.emplace(isOne ? 0 : body.partNumber, components.size());
        if (isNew)
            components.push_back({isOne ? document->GetTitle() : body.part});
        Component& its = components[component->second];
        const auto [place, isNewPlace] = placeOf.emplace(isOne ? 0 : body.occurrence, its.places.size());
        if (isNewPlace)
            its.places.emplace_back();
        its.places[place->second].push_back(i);
    }
    return components;
}

uint32_t QVxDataManager::CountFacets(const Component& component) const
{
    size_t corners = 0;
    // The first place is enough, as the others repeat the same file. GetInstance gives each
    // component at least one place, which front() relies on.
    for (const size_t body : component.places.front())
        corners += m_bodies[body].facets.corners.size();
    return uint32_t(corners / 3);
}

QVxDataManager::Facets QVxDataManager::GetFacets(const Component& component, size_t place) const
{
    const QVx3DPrintContext& context = *QVx3DPrintContext::Get();
    const ScalingData& scaling = context.GetScalingData();
    // The user's scale counts only when meshes are exported for printing and a scaling was set;
    // otherwise the model keeps its size.
    const double scale = context.IsMeshExportFor3dPrint() && scaling.isSet ? scaling.scale : 1;
    Facets all;
    for (const size_t body : component.places[place]) {
        const Facets& facets = m_bodies[body].facets;
        const auto first = static_cast<uint32_t>(all.points.size());
        for (const PkGePoint3d& point : facets.points)
            all.points.push_back({point.x * scale, point.y * scale, point.z * scale});
        for (const uint32_t corner : facets.corners)
            all.corners.push_back(first + corner);
    }
    return all;
}

bool QVxDataManager::IsWhole(const Component& component) const
{
    return std::ranges::all_of(component.places, [&](const std::vector<size_t>& bodies) {
        return std::ranges::all_of(bodies, [&](size_t body) { return m_bodies[body].isWhole; });
    });
}

bool QVxDataManager::CalculateMaxBBox(const ZOxSceneDoc* document, BBox& box) const
{
    // The box is extended, not started anew, so what the caller had in it stays and counts for the
    // result. Its points are not scaled.
    if (HasDataOf(document))
        for (const Body& body : m_bodies)
            if (IsPrinted(body))
                for (const PkGePoint3d& point : body.facets.points)
                    box.Extend(point);
    return !box.IsEmpty();
}

void QVxDataManager::RestoreSelection(ZOxSceneDoc* document) const
{
    if (!HasDataOf(document))
        return;
    const SmartPtr<ZOxSelectionSet> set = KAxDocUtil::GetEditingDocument(document)->GetPreSelectionSet();
    // Selections whose target is gone are passed over. The set isn't emptied first, so what is
    // selected in the meantime stays.
    for (const SmartPtr<ZOxSelection>& selection : m_selections)
        if (selection->IsThere())
            set->Add(selection);
}
