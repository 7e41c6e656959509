/*
 * Turns a hit on a displayed edge or face of a body into the selections that the filter accepts.
 * The constructor asks the filter once which classes it can take and keeps the answers in
 * m_wanted, which steers the later steps. OnSelection moves the hit to a visible point, tries the
 * whole body, and only then goes on to the edge or the face. Features and pattern occurrences are
 * looked up from there, with the point converted for the part or assembly. What is made ends in
 * Offer, which asks the filter again and adds it to the context.
 */
#include "Scene/Part/BodyNodeSelector.h"

#include "KU/Document.h"
#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "QvSrv/SheetMetal/Util.h"
#include "QvVoObjects/Part/PartNode.h"
#include "Scene/Part/BodyNodeSelectionCreator.h"
#include "Scene/Part/FeaturePick.h"
#include "Scene/Part/Silhouette.h"
#include "VOData/DLSelectionContext.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/SilhoutteEdge.h"

QIxBodyNodeSelector::QIxBodyNodeSelector(VOxSelectionContextBase* context, const TQuRef<QIxBodyNode>& node,
                                         const BodyNodeSelectionCreatorBase* creator)
    : m_context(context), m_node(node), m_creator(creator), m_section(*context)
{
    const ZOxSelectionFilter& filter = *context->GetSelectionFilter();
    const VOxScenePath& path = context->Path();
    // A part anywhere in the path is enough here; the methods for features and occurrences check
    // later that it is right above the body.
    const bool isInPart = std::any_of(path.begin(), path.end(),
                                      [](const auto& each) { return TQuRefCast<QIxPartNode>(each) != nullptr; });
    m_wanted.body = isInPart && filter.PreQualify(typeid(QIxBodySelection));
    m_wanted.feature = isInPart && filter.PreQualify(creator->FeatureSelectionType());
    m_wanted.occurrence = isInPart && filter.PreQualify(creator->PatternOccurrenceSelectionType());
    m_wanted.vertex = filter.PreQualify(creator->VertexSelectionType());
    m_wanted.edgePoint = filter.PreQualify(creator->EdgePointSelectionType());
    m_wanted.midpoint = filter.PreQualify(creator->EdgeMidpointSelectionType());
    m_wanted.edge = filter.PreQualify(creator->EdgeSelectionType());
    m_wanted.loop = filter.PreQualify(creator->LoopSelectionType());
    m_wanted.facePoint = filter.PreQualify(creator->FacePointSelectionType());
    m_wanted.face = filter.PreQualify(creator->FaceSelectionType());
    m_wanted.silhouette = filter.PreQualify(creator->SilhouetteEdgeSelectionType());
}

bool QIxBodyNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    // The path alone isn't enough: a node on which nothing wanted can be found is refused.
    return filter->PreQualify(path) &&
           (m_wanted.body || m_wanted.feature || m_wanted.occurrence || m_wanted.IsOnEdges() || m_wanted.facePoint ||
            m_wanted.face || m_wanted.silhouette);
}

bool QIxBodyNodeSelector::SelectsBodyEdges(ZOxSelectionFilter*)
{
    // Bodies and features count as well, since a hit on an edge can lead to both.
    return m_wanted.body || m_wanted.feature || m_wanted.IsOnEdges();
}

bool QIxBodyNodeSelector::OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item,
                                      VOxDLSelectionContext* context, PkGePoint3d& point)
{
    *selection = nullptr;
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item);
    // MoveToVisiblePoint has to run before SelectBody, which already puts the point into a
    // selection. If SelectBody returns true, the edge or face under the hit is left alone.
    if (!entity || !m_section.MoveToVisiblePoint(*context, point) || SelectBody(point))
        return false;
    if (entity->IsEdge())
        SelectOnEdge(VYxEDGE(m_node->GetEntity(*entity)), *context, point);
    else
        SelectOnFace(VYxFACE(m_node->GetEntity(*entity)), *context, point);
    // The results have gone to the context through Offer, so the out parameter stays null and the
    // return value is false in every case.
    return false;
}

bool QIxBodyNodeSelector::SelectBody(const PkGePoint3d& point)
{
    // One hit is enough, but the pick goes on to the other sides of the body.
    if (m_context->GetBodyPickState() == VOxSelectionContextBase::BodyPickDone)
        return true;
    // With BodyPickOff the body is offered all the same, but false lets its edges and faces be
    // offered beside it. They also get their turn if the filter refuses the body.
    if (!m_wanted.body || !Offer(new QIxBodySelection(m_node, m_context->Path(), point)) ||
        m_context->GetBodyPickState() == VOxSelectionContextBase::BodyPickOff)
        return false;
    m_context->SetBodyPickState(VOxSelectionContextBase::BodyPickDone);
    return true;
}

void QIxBodyNodeSelector::SelectOnEdge(const VYxEDGE& edge, VOxDLSelectionContext& context, const PkGePoint3d& point)
{
    // An edge leads to what made its faces. The edge itself isn't meant then, nor what is found on it.
    if (m_wanted.feature && !vyx::get_all_faces(edge).empty()) {
        AddFaceFeatureSelections(edge, context, point);
        return;
    }
    const VOxScenePath& path = m_context->Path();
    // An edge can lack vertices, and a closed one can start and end at the same vertex; the steps
    // below test for both.
    const VYxVERTEX start = vyx::get_start_vertex(edge), end = vyx::get_end_vertex(edge);
    if (m_wanted.vertex)
        SelectVertex(start, end, context, point);
    if (m_wanted.edgePoint && start && end)
        SelectEdgePoint(edge, point);
    // A closed edge, whose start is its end, gets no midpoint. The selection takes the middle
    // itself, not the pick.
    if (m_wanted.midpoint && start && end && start != end)
        if (const PkGePoint3d middle = vyx::edge_mid_len_position(edge); IsNear(middle, point))
            Offer(m_creator->CreateEdgeMidpointSelection(m_node, edge, path, middle));
    if (m_wanted.edge)
        Offer(m_creator->CreateEdgeSelection(m_node, edge, path, point));
    if (m_wanted.loop)
        SelectLoops(edge, context);
}

void QIxBodyNodeSelector::SelectVertex(const VYxVERTEX& start, const VYxVERTEX& end,
                                       const VOxDLSelectionContext& context, const PkGePoint3d& point)
{
    if (!start || !end)
        return;
    const PkGePoint3d startPoint = vyx::get_position(start), endPoint = vyx::get_position(end);
    // Ends within the tolerance of each other can't be told apart: with a tolerance of 0.5 and a
    // distance of 0.3, no vertex is offered unless the context insists. The same goes for a closed
    // edge, where the distance is 0.
    if (startPoint.distanceTo(endPoint) <= m_context->GetTolerance(point) && !context.AlwaysTestsVertices())
        return;
    const bool isAtStart = IsNear(startPoint, point);
    if (isAtStart)
        Offer(m_creator->CreateVertexSelection(m_node, start, m_context->Path(), startPoint));
    // A click yields at most one vertex, and the start has precedence when both are near. A
    // rectangle can yield both.
    if ((!isAtStart || m_context->IsWindow()) && IsNear(endPoint, point))
        Offer(m_creator->CreateVertexSelection(m_node, end, m_context->Path(), endPoint));
}

void QIxBodyNodeSelector::SelectEdgePoint(const VYxEDGE& edge, const PkGePoint3d& point)
{
    PkGePoint3d chosen = point;
    auto style = VOxMarkerStyle::Free;
    // The first match wins, so the middle goes before the ends. On a straight, evenly parametrized
    // edge from 0 to 1 with a tolerance of 0.5, a click at 0 is 0.5 away from the middle and snaps
    // there. With no match the pick stays where it is, marked Free.
    for (const double parameter : {0.5, 0.0, 1.0})
        if (const PkGePoint3d snap = vyx::edge_rel_param_position(edge, parameter); IsNear(snap, point)) {
            chosen = snap;
            style = VOxMarkerStyle::Snapped;
            break;
        }
    Offer(m_creator->CreateEdgePointSelection(m_node, edge, m_context->Path(), style, chosen));
}

void QIxBodyNodeSelector::SelectLoops(const VYxEDGE& edge, VOxDLSelectionContext& context)
{
    for (const VYxLOOP& loop : vyx::get_all_loops(edge)) {
        // The edge belongs to two faces; only loops of those under the cursor are meant.
        const TQuRef<VOxBodyDLEntity> face = m_node->GetItem(vyx::get_face(loop));
        // The pick is repeated against the face that owns the loop, and its hit becomes the point.
        // A face without a display item is skipped.
        if (PkGePoint3d hit; face && m_node->GetBodyDisplayList().Qualify(*face, &context, hit))
            Offer(m_creator->CreateLoopSelection(m_node, loop, m_context->Path(), hit));
    }
}

void QIxBodyNodeSelector::SelectOnFace(const VYxFACE& face, const VOxDLSelectionContext& context,
                                       const PkGePoint3d& point)
{
    const VOxScenePath& path = m_context->Path();
    if (m_wanted.facePoint)
        Offer(m_creator->CreateFacePointSelection(m_node, face, path, point));
    if (m_wanted.face)
        Offer(m_creator->CreateFaceSelection(m_node, face, path, point));
    if (m_wanted.feature)
        AddFaceFeatureSelections(face, context, point);
    if (m_wanted.occurrence)
        AddFacePatternOccurrenceSelections(face, context, point);
    // A plane has no silhouette within it, so the search is spared for planar faces.
    if (m_wanted.silhouette && !vyx::is_PlanarFace(face))
        if (const SmartPtr<KYxSilhoutteEdgeHelper> helper = FindSilhouette(face, *m_context, point))
            Offer(m_creator->CreateSilhouetteEdgeSelection(m_node, face, path, point, helper));
}

void QIxBodyNodeSelector::AddFaceFeatureSelections(const VYxENTITY& entity, const VOxDLSelectionContext& context,
                                                   const PkGePoint3d& point)
{
    // This is a copy, since Pop must not shorten the context's own path, which the other
    // selections use.
    VOxScenePath path = m_context->Path();
    path.Pop();
    if (!TQuRefCast<QIxPartNode>(path.Top()))
        return;
    // The node's matrix takes the point from the coordinates of the body to those of the part,
    // where the shortened path ends.
    for (const TQuRef<KYxFeature>& feature : FindPickedFeatures(*m_node, entity, context))
        OfferFeature(feature, path, m_node->Matrix() * point);
}

void QIxBodyNodeSelector::OfferFeature(const TQuRef<KYxFeature>& feature, const VOxScenePath& partPath,
                                       const PkGePoint3d& point)
{
    if (const auto ofAssembly = TQuRefCast<KYxAssemblyFeature>(feature)) {
        // Climbs from the part to the component that owns the feature. With the path top, sub,
        // part and a feature of top, the nodes part and sub are popped.
        VOxScenePath path = partPath;
        while (!path.IsEmpty() && path.Top() != QVxComponentNode::GetNodeOf(KYxComponent::Of(*feature)))
            path.Pop();
        // The part's transform relative to that assembly then carries the point over, so that
        // point and path agree.
        const PkGePoint3d there = partPath.MakeRelativeTo(path).NetXform() * point;
        OfferOrClient<QVxAssemblyClientFeatureSelection>(
            m_creator->CreateAssemblyFeatureSelection(ofAssembly, path, there));
        return;
    }
    const auto composite = TQuRefCast<KYxCompositeFeature>(KYxBrowserUtil::GetBrowserCollectorParent(*feature));
    if (composite)
        OfferOrClient<QIxClientFeatureSelection>(
            m_creator->CreateCompositeFeatureSelection(composite, partPath, point));
    // A step inside a composite is offered beside it only if the template has pickable steps. A
    // feature without a composite parent is offered in its own right.
    if (!composite || ZUxUtil::HasPickableSteps(composite->GetTemplateGUID()))
        OfferOrClient<QIxClientFeatureSelection>(m_creator->CreateFeatureSelection(feature, partPath, point));
}

// To the user, what belongs to a client feature is that feature.
template <class ClientSelection> void QIxBodyNodeSelector::OfferOrClient(const SmartPtr<VOxSelection>& selection)
{
    // If there is a client feature, the filter judges its selection and doesn't see the one it
    // replaces.
    const SmartPtr<VOxSelection> client = ClientSelection::InterpretSelection(selection);
    Offer(client ? client : selection);
}

void QIxBodyNodeSelector::AddFacePatternOccurrenceSelections(const VYxFACE& face, const VOxDLSelectionContext& context,
                                                             const PkGePoint3d& point)
{
    // In an assembly the occurrences of a part's pattern aren't meant.
    const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    VOxScenePath path = m_context->Path();
    path.Pop();
    if (!TQuRefCast<QIxPartNode>(path.Top()) || !document ||
        document->GetDocumentType() == QOxDocument::AssemblyDocument)
        return;
    for (const auto& [pattern, occurrence] : FindPickedOccurrences(*m_node, face, context))
        Offer(m_creator->CreatePatternOccurrenceSelection(pattern, occurrence, path, m_node->Matrix() * point));
}

// Whether the pick at the point means a point of the model. A rectangle means all that are in it.
bool QIxBodyNodeSelector::IsNear(const PkGePoint3d& modelPoint, const PkGePoint3d& point) const
{
    if (m_context->IsWindow())
        return m_context->GetFrustum().Contains(modelPoint);
    // A distance equal to the tolerance still counts as near, and the tolerance is the one at the
    // picked point.
    return modelPoint.distanceTo(point) <= m_context->GetTolerance(point);
}

bool QIxBodyNodeSelector::Offer(const SmartPtr<VOxSelection>& selection)
{
    // The early answers in m_wanted concern classes only, so the finished selection still has to
    // pass the filter.
    if (!m_context->GetSelectionFilter()->Qualify(selection))
        return false;
    m_context->AddSelection(selection);
    return true;
}
