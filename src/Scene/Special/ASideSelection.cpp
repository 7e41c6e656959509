/*
 * Represents the A-side of a sheet metal part as a selection made from a path in the browser. The
 * constructor turns that path into a scene path and looks up the node of the body that the
 * constraint's face belongs to. Draw needs this node to find the display items of faces and edges.
 * Delete and Rename change nothing themselves but hand a request back to the caller, and CanDelete
 * tells beforehand whether deleting is allowed.
 */
#include "Scene/Special/ASideSelection.h"

#include "Jo/BelowHighlight.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/Part/PartSelection.h"
#include "QvSrv/SheetMetal/ASideRequest.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/PathUtil.h"
#include "Scene/Special/Resources.h"
#include "VOData/DataUtil.h"
#include "VOData/GraphicsContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

constinit const VOxSelectionRecord ZUxASideSelection::kRecord{
    .type = 309, .name = MSG_A_SIDE, .word = L"A-side", .rank = Face};

namespace {

VOxScenePath ScenePathOf(const QExAbsPath& browserPath)
{
    VOxScenePath path;
    QVxPathUtil::PathToPath(browserPath, path);
    return path;
}

} // namespace

// The base is built before the members, so the scene path comes from the parameter and not from
// m_browserPath. Without a constraint, a face or a body, m_body stays empty and Draw shows
// nothing.
ZUxASideSelection::ZUxASideSelection(const TQuRef<ZUxASideConstraint>& constraint, const QExAbsPath& browserPath)
    : QIxPartSelectionBase(ScenePathOf(browserPath), {}), m_constraint(constraint), m_browserPath(browserPath)
{
    const TQuRef<KYxMatchedFace> face = constraint ? constraint->GetFace() : nullptr;
    if (face && face->GetBody())
        m_body = VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(face->GetBody());
}

const JAxHierPath* ZUxASideSelection::GetHierPath(const std::type_info& type, bool allowDerived)
{
    // The pointer leads into this selection, so it is good only as long as the selection lives. An
    // invalid browser path gives null and doesn't fall back on the base.
    if (type == typeid(QExAbsPath))
        return m_browserPath.IsValid() ? &m_browserPath : nullptr;
    return QIxPartSelectionBase::GetHierPath(type, allowDerived);
}

bool ZUxASideSelection::IsHealthy() const
{
    return m_constraint && !m_constraint->GetFaces().empty();
}

bool ZUxASideSelection::CanDelete() const
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(m_constraint);
    const ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    const ZOxInPlaceEditor* editor = active ? active->GetInPlaceEditor() : nullptr;
    // While something is edited in place, the constraint must belong to the active document or to
    // the one being edited.
    if (editor && document != active && editor->GetServerDocument() != document)
        return false;
    const TQuRef<KYxMatchedFace> face = m_constraint ? m_constraint->GetFace() : nullptr;
    if (!face)
        return true;
    const auto* flatPatterns = TQu::StaticInterfaceSet().Find<QOxFlatPatternUtil>(JAxGuidForQOxFlatPatternUtil);
    // Without a flat pattern the opposite face doesn't matter. If the utility isn't available, the
    // dependents are checked as if there were a flat pattern.
    if (flatPatterns && !flatPatterns->GetFlatPattern(*TQu::DatabaseOf(m_constraint)))
        return true;
    // An opposite face that was derived from this one would lose its basis.
    return std::ranges::none_of(face->GetDependents(), [](const TQuRef<KYxNode>& dependent) {
        return bool(TQuRefCast<ZUxOppositeFace>(dependent));
    });
}

JAxResult ZUxASideSelection::Delete(SmartPtr<ZOxChangeRequest>& request)
{
    // The tests of CanDelete aren't repeated here, so the caller has to ask it first.
    request = MakeCounted<ZUxDeleteASideRequest>(
        m_constraint, m_constraint ? TQuRefCast<KYxPart>(KYxComponent::Of(*m_constraint)) : nullptr);
    return {};
}

JAxResult ZUxASideSelection::Rename(const std::wstring& name, SmartPtr<ZOxChangeRequest>& request)
{
    request = MakeCounted<QVxRenameDesignNodeRequest>(m_constraint, name);
    return {};
}

bool ZUxASideSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto side = DynamicCast<ZUxASideSelection>(other);
    return side && side->m_constraint == m_constraint && VOxSelection::IsEqual(other);
}

bool ZUxASideSelection::IsComponentOf(const SmartPtr<VOxSelection>& whole) const
{
    const auto part = DynamicCast<QIxPartSelection>(whole);
    // Two empty components could compare equal, hence the test of the constraint.
    return part && m_constraint && part->GetComponent() == KYxComponent::Of(*m_constraint);
}

void ZUxASideSelection::Draw(VOxGraphicsContext* context, bool)
{
    const std::vector<VYxFACE> faces = m_constraint ? m_constraint->GetFaces() : std::vector<VYxFACE>();
    if (!m_body || faces.empty())
        return;
    const auto drawFace = [&](const VYxFACE& face) {
        if (const TQuRef<VOxBodyDLEntity> item = m_body->GetItem(face))
            m_body->GetBodyDisplayList().DrawFace(*item, context, context->GetPrimAttrCtx());
    };
    const auto drawEdges = [&](const std::vector<VYxEDGE>& edges) {
        for (const VYxEDGE& edge : edges)
            if (const TQuRef<VOxBodyDLEntity> item = m_body->GetItem(edge))
                m_body->GetBodyDisplayList().DrawEdge(*item, context, context->GetPrimAttrCtx());
    };
    // The highlight covers the first face and the faces that join it smoothly. The first one is
    // appended because the search gives its neighbours.
    std::vector<VYxFACE> smooth = vyx::find_tangent_faces(faces.front());
    smooth.push_back(faces.front());
    const auto edgesOf = [](const std::vector<VYxFACE>& bounded) {
        std::vector<VYxEDGE> edges;
        // An edge between two of the faces comes up twice but is kept once: two faces with four
        // edges each and one in common give seven.
        for (const VYxFACE& face : bounded)
            for (const VYxEDGE& edge : vyx::get_all_edges(face))
                if (std::ranges::find(edges, edge) == edges.end())
                    edges.push_back(edge);
        return edges;
    };

    const ZOxColorScheme& colors = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // The items are in the coordinates of the body, so its own matrix applies first and that of
    // the path after it.
    target->SetModelingMatrix(NetXform() * m_body->Matrix());
    JOxLineStyle style;
    style.width = colors.GetThickLineWidth();
    target->SetLineStyle(style);
    const bool isFilled = context->IsRenderStyleOn(VOxGraphicsContext::FilledHighlights);
    // If the view shows no faces, the edges are drawn, provided that edges are shown and
    // highlights aren't filled. With faces, a filled highlight paints the smooth faces. Otherwise
    // the edges are drawn, those of the constraint's own faces or, for outlined highlights, those
    // of all the smooth ones.
    if (!context->IsRenderStyleOn(VOxGraphicsContext::Faces)) {
        if (context->IsRenderStyleOn(VOxGraphicsContext::Edges) && !isFilled)
            drawEdges(edgesOf(smooth));
    } else if (isFilled) {
        std::ranges::for_each(smooth, drawFace);
    } else if (!context->IsRenderStyleOn(VOxGraphicsContext::OutlinedHighlights)) {
        drawEdges(edgesOf(faces));
    } else {
        const std::vector<VYxEDGE> edges = edgesOf(smooth);
        // A round disc, for instance, is bounded by a single circle that the face next to it
        // shares. The first face is therefore also filled, in the secondary colour and beneath the
        // highlight.
        if (edges.size() == 1) { // a single line wouldn't tell which side is meant
            JOxDrawTarget& plain = JOxBelowHighlight(*target);
            plain.Push(0, 0);
            plain.SetMaterial(JOxMaterial(colors.GetSecondarySelectColor()));
            drawFace(faces.front());
            plain.Pop(0);
        }
        drawEdges(edges);
    }
    // This matches the first Push. The early return comes before that, so the target is left as it
    // was found.
    target->Pop(0);
}
