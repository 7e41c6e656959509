/*
 * Represents a browser entry that stands for a whole loop of a face or for a chain of edges.
 * Matched loops and edges are kept rather than the entities themselves, and GetEdges looks up the
 * present ones whenever the entry is drawn or measured for its box. The node of the body is found
 * once, at construction, and without it nothing is drawn. The entry keeps its browser path beside
 * the scene path held by the base class.
 */
#include "Scene/Part/FaceLoopEntrySelection.h"

#include "Jo/BelowHighlight.h"
#include "QvSrv/Selection/Part/EntityDrawing.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Part/Resources.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

constinit const VOxSelectionRecord QIxFaceLoopEntrySelection::kRecord{
    .type = 371, .name = MSG_FACE_LOOP_ENTRY, .word = L"edges of a face", .rank = Curve};

namespace {
TQuRef<QIxBodyNode> NodeOf(const TQuRef<KYxBody>& body)
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(body);
}

// The browser path is turned into a scene path and the body's node is added at its end. If the
// body has no node, the path is returned without one.
VOxScenePath FindScenePath(const QExAbsPath& browser, const TQuRef<KYxBody>& body)
{
    VOxScenePath scene;
    if (QVxPathUtil::PathToPath(browser, scene))
        if (const TQuRef<QIxBodyNode> node = NodeOf(body))
            scene.Push(node);
    return scene;
}
} // namespace

// The two other constructors end up here. The entry starts as a chain, and the one for loops sets
// the flag afterwards.
QIxFaceLoopEntrySelection::QIxFaceLoopEntrySelection(const QExAbsPath& path, const TQuRef<KYxMatchedLoop>& loop,
                                                     std::vector<TQuRef<KYxMatchedEdge>> edges,
                                                     const TQuRef<KYxBody>& body)
    : QIxPartSelectionBase(FindScenePath(path, body), {}), m_entry(path), m_loop(loop), m_edges(std::move(edges)),
      m_node(NodeOf(body)), m_isLoop(false)
{
}

// The first edge supplies the body for the whole chain; an empty chain or a null first edge gives
// none. The edges are copied and not moved, because the same call still reads edges[0] and the
// order in which arguments are evaluated isn't fixed.
QIxFaceLoopEntrySelection::QIxFaceLoopEntrySelection(const QExAbsPath& path, std::vector<TQuRef<KYxMatchedEdge>> edges)
    : QIxFaceLoopEntrySelection(path, {}, edges, edges.empty() || !edges[0] ? nullptr : edges[0]->GetBody())
{
}

QIxFaceLoopEntrySelection::QIxFaceLoopEntrySelection(const QExAbsPath& path, const TQuRef<KYxMatchedLoop>& loop)
    : QIxFaceLoopEntrySelection(path, loop, {}, loop ? loop->GetBody() : nullptr)
{
    m_isLoop = true;
}

const JAxHierPath* QIxFaceLoopEntrySelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // An invalid browser path gives null rather than falling back on the base class.
    if (type == typeid(QExAbsPath))
        return m_entry.IsValid() ? &m_entry : nullptr;
    return QIxPartSelectionBase::GetHierPath(type, allowDerived);
}

TQuRef<TQuIDed> QIxFaceLoopEntrySelection::GetSelectionObject() const
{
    // The flag decides, not whether m_loop is set. A chain is represented by its first edge alone.
    if (m_isLoop)
        return m_loop;
    return m_edges.empty() ? nullptr : m_edges.front();
}

bool QIxFaceLoopEntrySelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto entry = DynamicCast<QIxFaceLoopEntrySelection>(other);
    // The edges are compared in order, so the chain A, B differs from B, A. The flag keeps an
    // entry with a null loop apart from an empty chain.
    return entry && entry->m_isLoop == m_isLoop && entry->m_loop == m_loop && entry->m_edges == m_edges &&
           QIxPartSelectionBase::IsEqual(other);
}

std::vector<VYxEDGE> QIxFaceLoopEntrySelection::GetEdges() const
{
    std::vector<VYxEDGE> edges;
    // A matched edge contributes only the first edge it finds, and none if it is null or finds
    // nothing. Three matched edges that find 1, 0 and 2 edges give two in all.
    for (const TQuRef<KYxMatchedEdge>& edge : m_edges)
        if (const std::vector<VYxEDGE> found = edge ? edge->GetEdges() : std::vector<VYxEDGE>(); !found.empty())
            edges.push_back(found.front());
    // A loop replaces the list, again with the first match only. If it finds none, the list stays
    // empty, as a loop entry has no matched edges.
    if (const std::vector<VYxLOOP> loops = m_loop ? m_loop->GetLoops() : std::vector<VYxLOOP>(); !loops.empty())
        edges = vyx::get_all_edges(loops.front());
    return edges;
}

// A chain is always seen by its edges. A loop is seen by its face where highlights are filled.
void QIxFaceLoopEntrySelection::Draw(VOxGraphicsContext* context, bool)
{
    // The drawing and the lookup of the face's display item below both need the node.
    if (!m_node)
        return;
    const std::vector<VYxEDGE> edges = GetEdges();
    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxDrawTarget* target = context->GetDrawTarget();
    QVxEntityDrawing drawing(m_node.get(), NetXform(), context);
    target->SetLineStyle({JOxLineStyle::kSolid, float(colors.GetThickLineWidth())});
    if (m_isLoop) {
        const std::vector<VYxLOOP> loops = m_loop ? m_loop->GetLoops() : std::vector<VYxLOOP>();
        const VYxFACE face = loops.empty() ? VYxFACE() : vyx::get_face(loops.front());
        const bool hasFaces = context->IsRenderStyleOn(VOxGraphicsContext::Faces);
        if (!face || (!hasFaces && !context->IsRenderStyleOn(VOxGraphicsContext::Edges)))
            return;
        // Filled highlights show the face and never the loop's edges. When faces aren't being
        // rendered, this leaves without drawing.
        if (context->IsRenderStyleOn(VOxGraphicsContext::FilledHighlights)) {
            if (hasFaces)
                drawing.Face(face);
            return;
        }
        // A single line wouldn't tell which side is meant.
        const TQuRef<VOxBodyDLEntity> item = m_node->GetItem(face);
        // This applies to a loop of one edge, such as the rim of a round hole: its face is drawn
        // below the highlight in the secondary colour, and the edge follows on top.
        if (item && hasFaces && edges.size() == 1 && context->IsRenderStyleOn(VOxGraphicsContext::OutlinedHighlights)) {
            JOxDrawTarget& plain = JOxBelowHighlight(*target);
            // Push and Pop have to stay paired, so that the material set between them doesn't
            // carry over to later drawing.
            plain.Push(0, 0);
            plain.SetMaterial(JOxMaterial(colors.GetSecondarySelectColor()));
            m_node->GetBodyDisplayList().DrawFace(*item, context, context->GetPrimAttrCtx());
            plain.Pop(0);
        }
    }
    // Chains come straight here; loops arrive only when highlights aren't filled.
    for (const VYxEDGE& edge : edges)
        drawing.Edge(edge);
}

BBox QIxFaceLoopEntrySelection::BoundingBox() const
{
    BBox box;
    // The boxes are joined in the body's own coordinates, and the net transform is applied once to
    // the result. Without edges, the box that is transformed is still the empty one.
    for (const VYxEDGE& edge : GetEdges())
        box.Extend(vyx::get_entity_box(edge));
    return box.TransformedBy(NetXform());
}
