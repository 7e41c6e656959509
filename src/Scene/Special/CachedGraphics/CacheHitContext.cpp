/*
 * Turns the cached render items that a pick has hit into selections and adds them to the context
 * of the pick. ProcessItems sets the current item and its pick point, and the other methods read
 * both from the members instead of taking them as arguments. ProcessItem then chooses by the type
 * of the node: bodies, components and meshes are first tested against the section, while work
 * features and sketches are not. For edges and sketch curves a nearby end or middle point is added
 * before the curve itself. The filter is asked twice: by type, to save needless work, and by the
 * finished selection.
 */
#include "Scene/Special/CachedGraphics/CacheHitContext.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Mesh/MeshSelection.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/CacheSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dCacheSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureCacheSelection.h"
#include "Scene/Dimension/FeatureDimManipulator.h"
#include "Scene/Part/SectionView.h"
#include "Scene/Sketch3D/ConstraintSelection.h"
#include "Vy-Qoj/Topology.h"

QVxCacheHitContext::QVxCacheHitContext(VOxSelectionContextBase* context, const VOxSpatialDB& index,
                                       const TQuRef<VOxCachedGraphicsSceneNode>& node)
    : m_context(context), m_filter(context->GetSelectionFilter()), m_index(index), m_node(node), m_path(context->Path())
{
}

void QVxCacheHitContext::ProcessItems(const std::vector<VOxCachedRenderItem>& items)
{
    for (const VOxCachedRenderItem& item : items) {
        // Both members have to be set before ProcessItem, as everything below it relies on them.
        m_item = &item;
        m_pickPoint = item.IntersectPt();
        ProcessItem();
    }
    // The pointer leads into the caller's vector and must not outlive this call.
    m_item = nullptr;
}

void QVxCacheHitContext::ProcessItem()
{
    using Node = VOxCachedGraphicsSceneNode;
    switch (m_node->GetNodeType()) {
    case Node::PartBody:
        if (!IsCutAway())
            AddBodyItem();
        break;
    case Node::Part:
    case Node::Assembly:
    case Node::Instance:
        if (!IsCutAway())
            AddOccurrence();
        break;
    case Node::MeshBody:
        if (!IsCutAway())
            AddOfMesh();
        break;
    case Node::WorkPoint:
        AddWorkFeature<QVxWorkpointSelection, QVxCacheWorkpointSelection>();
        break;
    case Node::WorkAxis:
        AddWorkFeature<QVxWorkaxisSelection, QVxCacheWorkaxisSelection>();
        break;
    case Node::WorkPlane:
        AddWorkFeature<QVxWorkplaneSelection, QVxCacheWorkplaneSelection>();
        break;
    case Node::Sketch:
    case Node::SketchBlock:
        AddOfSketch(ESketch::InPlane);
        break;
    case Node::Sketch3d:
        AddOfSketch(ESketch::InSpace);
        break;
    default:
        AddOccurrence();
        break;
    }
}

SmartPtr<VOxSelection> QVxCacheHitContext::MakeOccurrence() const
{
    // The occurrence is made for the path of the real nodes, not for the one through the cached
    // graphics.
    const auto* util = TQu::StaticInterfaceSet().Find<QOxOccurrenceSelectionUtil>(JAxGuidForQOxOccurrenceSelectionUtil);
    const VOxScenePath path = QVxCachedGraphicsUtil::CachePathToRealPath(m_path);
    return util ? util->MakeOccurrenceSelection(path, m_pickPoint) : nullptr;
}

void QVxCacheHitContext::AddOccurrence()
{
    // What lies in the active database itself is not offered as a component.
    if (QVxCachedGraphicsUtil::LeafInActiveDatabase(m_path))
        return;
    if (const SmartPtr<VOxSelection> component = MakeOccurrence())
        m_context->AddSelection(component);
}

// The component where the filter takes it, otherwise the triangle, from which the rest is inferred.
void QVxCacheHitContext::AddOfMesh()
{
    if (const SmartPtr<VOxSelection> component = MakeOccurrence(); Qualifies(component)) {
        m_context->AddSelection(component);
        return;
    }
    const std::type_info* kinds[] = {&typeid(QVxMeshEdgeMidPointSelection), &typeid(QVxMeshEdgeSelection),
                                     &typeid(QVxMeshFacetSelection), &typeid(QVxMeshFaceSelection),
                                     &typeid(QVxMeshVertexSelection)};
    const VOxScenePath path = QVxCachedGraphicsUtil::CachePathToRealPath(m_path);
    const auto mesh = TQuRefCast<VOxMeshBodyNode>(path.Top());
    // PreQualifies is false without a filter, so past this point m_filter is not null and may be
    // copied below.
    if (!mesh || std::ranges::none_of(kinds, [this](const std::type_info* kind) { return PreQualifies(*kind); }))
        return;
    // The line is converted with the item's transform before the mesh is searched, whereas the
    // selection gets the pick point as it is.
    const VOxPickLine line = m_context->GetPickLine().Inside(m_item->NetXform());
    uint32_t facet = 0;
    // This tests whether a facet was found, not its number, so facet 0 counts as a hit. The search
    // along the line is used only when no near facet turns up.
    if (const std::optional<uint32_t> near = mesh->FindNearFacet(line))
        facet = *near;
    else if (!mesh->GetSelectedMeshIndex(line.GetStart(), line.GetDirection(), facet))
        return;
    const auto selection =
        MakeCounted<QVxMeshFacetSelection>(mesh, std::vector<uint32_t>{facet}, path, m_pickPoint, line);
    // The selection gets a copy of the filter, so later changes to the filter of the pick do not
    // reach it.
    selection->SetSelFilter(std::make_shared<const ZOxSelectionFilter>(*m_filter));
    m_context->AddSelection(selection);
}

// --- Bodies ----------------------------------------------------------------------------------------------------------

void QVxCacheHitContext::AddBodyItem()
{
    // Items with any other primitive add nothing.
    switch (m_item->GetPrimitive()) {
    case VOxCachedRenderItem::NoPrimitive:
        AddOccurrence();
        break;
    case VOxCachedRenderItem::Face:
        QualifyAndAdd(QVxSelCGFactory::CreateFace(*m_item, *m_context));
        break;
    case VOxCachedRenderItem::Edge:
        AddEdge();
        break;
    }
}

void QVxCacheHitContext::AddEdge()
{
    const SmartPtr<QIxBodyNodeSelection> edge = QVxSelCGFactory::CreateEdge(*m_item, *m_context);
    // The point goes in before its edge, and the edge is added even if a point was found. A closed
    // curve gets no point at all, since its start and end coincide.
    if (edge && PreQualifies(typeid(QIxVertexSelection))) {
        if (const std::unique_ptr<PkGeCurve3d> curve = m_index.GetCurve(*m_item)) {
            if (!curve->isClosed())
                AddPointOfEdge(*curve);
        } else
            AddVertexOfEntity(edge);
    }
    QualifyAndAdd(edge);
}

namespace {
PkGePoint3d MiddleOf(const PkGeCurve3d& curve)
{
    // This is the middle of the parameter range, not of the length. For a range from 2 to 6 the
    // curve is evaluated at 4, which may lie off the halfway point if the parameter runs unevenly.
    double start = 0, end = 0;
    curve.getInterval(start, end);
    return curve.evalPoint((start + end) / 2);
}
} // namespace

void QVxCacheHitContext::AddPointOfEdge(const PkGeCurve3d& edge)
{
    if (!edge.hasEnds())
        return;
    // At most one point is added, and the start goes before the end and the end before the middle.
    // With a tolerance of 0.5 and a pick 0.3 away from both ends, the start is taken.
    if (IsAtPick(edge.startPoint()))
        QualifyAndAdd(QVxSelCGFactory::CreateVertex(true, *m_item, *m_context));
    else if (IsAtPick(edge.endPoint()))
        QualifyAndAdd(QVxSelCGFactory::CreateVertex(false, *m_item, *m_context));
    else if (IsAtPick(MiddleOf(edge)))
        QualifyAndAdd(QVxSelCGFactory::CreateEdgeMidpoint(*m_item, *m_context));
}

// Where no curve is stored, the ends are those of what is shown.
void QVxCacheHitContext::AddVertexOfEntity(const SmartPtr<VOxSelection>& selection)
{
    const auto edge = DynamicCast<QIxBodyNodeSelection>(selection);
    // The selection has to be an edge of a body, as AddEdge passes it; the cast is not checked. A
    // vertex that can be inferred exactly makes the search by distance unnecessary.
    if (const SmartPtr<VOxSelection> exact = QVxSelFactory(edge).InferVertex()) {
        QualifyAndAdd(exact);
        return;
    }
    const TQuRef<VOxBodyDLEntity> entity = edge->GetDLEntity();
    PkGePoint3d start, end;
    if (!entity || !entity->GetEdgeVertices(start, end))
        return;
    const double tolerance = m_context->GetTolerance(m_pickPoint);
    // On a short edge both ends would be within reach of the pick. With a tolerance of 0.5 and
    // ends 0.4 apart no vertex is added, unless the context allows it.
    if (start.distanceTo(end) <= tolerance && !m_context->AllowsVerticesOfShortEdges())
        return;
    const bool isAtStart = IsAtPick(start);
    if (!isAtStart && !IsAtPick(end))
        return;
    // Vertex and position have to come from the same end, so isAtStart decides both. This relies
    // on GetEdgeVertices giving the ends in the direction of the edge.
    const VYxVERTEX vertex = isAtStart ? vyx::get_start_vertex(edge->Edge()) : vyx::get_end_vertex(edge->Edge());
    const auto made =
        MakeCounted<QIxVertexSelection>(edge->GetBodyNode(), vertex, edge->GetPath(), isAtStart ? start : end);
    QualifyAndAdd(made);
}

// --- Work features and sketches --------------------------------------------------------------------------------------

template <class Feature, class Selection> void QVxCacheHitContext::AddWorkFeature()
{
    // The filter is asked about the plain feature type, although the selection that is made is of
    // the cache type. A filter therefore need not know the cache types.
    if (!PreQualifies(typeid(Feature)))
        return;
    const auto how = MakeCounted<QIxCacheSelectionContext>(*m_context, m_item->NetXform());
    if (const auto selection = MakeCounted<Selection>(*m_item, how, m_path); selection->IsHealthy())
        m_context->AddSelection(selection);
}

void QVxCacheHitContext::AddOfSketch(ESketch kind)
{
    const SmartPtr<VOxSelection> selection = MakeOfSketch(kind);
    if (!selection)
        return;
    // A rejected selection is replaced by the component only if the item has no primitive. A
    // rejected curve with a primitive adds nothing here.
    if (Qualifies(selection))
        m_context->AddSelection(selection);
    else if (m_item->GetPrimitive() == VOxCachedRenderItem::NoPrimitive)
        AddOccurrence();
}

SmartPtr<VOxSelection> QVxCacheHitContext::MakeOfSketch(ESketch kind)
{
    const auto how = MakeCounted<QIxCacheSelectionContext>(*m_context, m_item->NetXform());
    const BBox box = m_item->BoundingBox();
    // An item whose box has no extent is treated as a point, whatever its geometry says. This
    // comes before the test for annotations, so it holds for them as well.
    const bool isPoint = box.Min() == box.Max();
    const VOxCachedRenderItem::EGeometry geometry = m_item->GetGeometry();
    if (geometry == VOxCachedRenderItem::NoGeometry)
        return nullptr;
    if (geometry == VOxCachedRenderItem::Point || isPoint) {
        if (kind == ESketch::InSpace)
            return MakeCounted<J4xCachePointSelection>(*m_item, how, m_path);
        return MakeCounted<WUxCachePointSelection>(*m_item, how, m_path);
    }
    SmartPtr<VOxSelection> selection;
    if (geometry == VOxCachedRenderItem::Annotation) {
        if (kind == ESketch::InSpace)
            selection = MakeCounted<J4xCacheConstraintSelection>(*m_item, how, m_path);
        else
            selection = MakeCounted<WUxCacheDimensionSelection>(*m_item, how, m_path);
        selection->SetManipulator(std::make_unique<QVxCacheDimensionManipulator>());
        return selection;
    }
    // Besides making the curve, this may already add a point to the context, which therefore comes
    // before the curve. The same point type is asked for in both kinds of sketch.
    if (PreQualifies(typeid(WUxPointSelection)))
        AddPointOfSketchCurve(kind);
    if (kind == ESketch::InSpace)
        return MakeCounted<J4xCacheCurveSelection>(*m_item, how, m_path);
    return MakeCounted<WUxCacheCurveSelection>(*m_item, how, m_path);
}

void QVxCacheHitContext::AddPointOfSketchCurve(ESketch kind)
{
    const std::unique_ptr<PkGeCurve3d> curve = m_index.GetCurve(*m_item);
    if (!curve || !curve->hasEnds() || curve->isClosed())
        return;
    const PkGePoint3d places[] = {curve->startPoint(), curve->endPoint(), MiddleOf(*curve)};
    // The first place within reach wins, in the order start, end, middle.
    const auto place = std::ranges::find_if(places, [this](const PkGePoint3d& each) { return IsAtPick(each); });
    if (place == std::end(places))
        return;
    // The point selection is made from a copy of the item moved to the place found, so it sits on
    // the curve's point and not where the pick hit.
    const VOxCachedRenderItem there(*m_item, *place);
    const auto how = MakeCounted<QIxCacheSelectionContext>(*m_context, m_item->NetXform());
    if (kind == ESketch::InSpace)
        QualifyAndAdd(MakeCounted<J4xCachePointSelection>(there, how, m_path));
    else
        QualifyAndAdd(MakeCounted<WUxCachePointSelection>(there, how, m_path));
}

// --- Questions -------------------------------------------------------------------------------------------------------

bool QVxCacheHitContext::PreQualifies(const std::type_info& type) const
{
    // Without a filter the answer is no, unlike in Qualifies, where it is yes. A pick without a
    // filter thus gets edges and curves but no extra points on them, and no work features.
    return m_filter && m_filter->PreQualify(type);
}

bool QVxCacheHitContext::Qualifies(const SmartPtr<VOxSelection>& selection) const
{
    return selection && (!m_filter || m_filter->Qualify(selection));
}

void QVxCacheHitContext::QualifyAndAdd(const SmartPtr<VOxSelection>& selection)
{
    if (Qualifies(selection))
        m_context->AddSelection(selection);
}

bool QVxCacheHitContext::IsAtPick(const PkGePoint3d& point) const
{
    // The limit itself still counts as a hit, and the tolerance is the one that holds at the pick
    // point.
    return point.distanceTo(m_pickPoint) <= m_context->GetTolerance(m_pickPoint);
}

bool QVxCacheHitContext::IsCutAway() const
{
    // The pick point is the only candidate, so nothing visible means that this very point is cut
    // off.
    return QVxSectionView(*m_context).ChooseSectionVisiblePoint({&m_pickPoint, 1}, m_context->GetPickStart()) ==
           QVxSectionView::kNothingVisible;
}
