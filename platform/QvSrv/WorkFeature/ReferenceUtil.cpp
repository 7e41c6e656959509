/*
 * Converts between selections, which belong to the scene, and references, which hold a model node,
 * the id of an entity on it and whether a midpoint is meant. MakeReference goes by the kind of the
 * selection; MakeSelection goes by the kind of the node, looks up the scene node that shows it and
 * extends the path down to that. A selection of an unsuitable kind gives an empty reference, and a
 * body, mesh or sketch that isn't shown gives no selection. FindMaker needs no scene and works on
 * the reference alone.
 */
#include "QvSrv/WorkFeature/ReferenceUtil.h"

#include "QvSrv/Mesh/MeshRoundSelection.h"
#include "QvSrv/Mesh/PointCloudSelection.h"
#include "QvSrv/Selection/ModelPath.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Assembly/OccurrenceNode.h"

KYxWorkReference QVxReferenceUtil::MakeReference(const SmartPtr<ZOxSelection>& selection)
{
    // Selections on bodies are settled here: a kind that isn't listed gives an empty reference and
    // doesn't go on to the tests below.
    if (const auto onBody = DynamicCast<QIxBodyNodeSelection>(selection)) {
        if (!onBody->GetBodyNode() || !onBody->IsA<QIxFaceSelection, QIxEdgeSelection, QIxEdgeMidpointSelection,
                                                   QIxLoopSelection, QIxVertexSelection>())
            return {};
        const TQuRef<KYxBody> body = onBody->GetBodyNode()->GetBody();
        // The id depends on where the entity was picked, so the closest point goes along.
        // FindPickPoint does the reverse and looks for a point that gives a known id.
        return {.node = body,
                .entity = body ? body->GetIdAt(onBody->GetEntity(), onBody->ClosestPoint()) : _GeomId(),
                .isMidpoint = onBody->IsA<QIxEdgeMidpointSelection>()};
    }
    if (const auto onMesh = DynamicCast<QVxMeshBodyNodeSelection>(selection)) {
        if (!onMesh->GetBodyNode() || !onMesh->GetEntity())
            return {};
        return {.node = onMesh->GetBodyNode()->GetFeature(),
                .entity = QVxGetIdOnMesh(*onMesh),
                .isMidpoint = onMesh->IsA<QVxMeshEdgeMidPointSelection>()};
    }
    // One place on a cloud can be referred to in different ways, so the holder is also told
    // whether the filter was set to planes.
    if (const auto ofCloud = DynamicCast<QVxPointCloudSelection>(selection))
        return ofCloud->GetHolder()
                   ? ofCloud->GetHolder()->GetReference(ofCloud->ClosestPoint(),
                                                        ofCloud->GetFilterType() == QVxPointCloudBaseNode::CloudPlane)
                   : KYxWorkReference();
    if (const auto sketched = DynamicCast<WUxSketchGeomSelection>(selection)) {
        if (!sketched->IsA<WUxPointSelection, WUxCurveSelection>())
            return {};
        // What the occurrence leads to goes first; the selection's own geometry is used only when
        // that finds nothing.
        const TQuRef<KYxGeometry2> inSketch = KYxIGeometry2(sketched->GetSketchGeomOccGeom()).FindGeomOrInstGeom();
        return {.node = inSketch ? inSketch : sketched->GetGeometry()};
    }
    if (const auto sketched = DynamicCast<J4xSketch3dGeomSelection>(selection))
        return {.node = sketched->IsA<J4xPointSelection, J4xCurveSelection>() ? sketched->GetNode() : nullptr};
    const auto object = DynamicCast<QVxObjectSelection>(selection);
    // The most general test comes last. An object that isn't a KYxGeometry3 leaves the node null.
    return {.node = object ? TQuRefCast<KYxGeometry3>(object->GetSelectionObject()) : nullptr};
}

TQuRef<KYxFeature> QVxReferenceUtil::FindMaker(const KYxWorkReference& reference)
{
    // The step of the node is the first candidate. On a body, the entity's id can name further
    // features, and one with a higher GetChronoId takes over: a step with 4 and features with 9
    // and 7 give the one with 9. Ids that the component doesn't know are passed over.
    TQuRef<KYxFeature> newest = KYxFeature::GetStepOf(reference.node);
    if (TQuRefCast<KYxBody>(reference.node))
        for (const uint32_t id : vyx::get_features(reference.entity))
            if (const TQuRef<KYxFeature> maker = KYxComponent::Of(*reference.node)->GetFeature(id);
                maker && (!newest || maker->GetChronoId() > newest->GetChronoId()))
                newest = maker;
    return newest;
}

namespace {
// A point at which a pick would be the reference again.
PkGePoint3d FindPickPoint(const KYxBody& body, const VYxENTITY& entity, const _GeomId& id)
{
    // A face can have different ids in different places, so the middles of its edges are tried
    // after its average point.
    std::vector<PkGePoint3d> points{vyx::average_point(entity)};
    if (vyx::is_FACE(entity))
        for (const VYxEDGE& edge : vyx::get_all_edges(entity))
            points.push_back(vyx::edge_mid_len_position(edge));
    const auto found =
        std::ranges::find_if(points, [&](const PkGePoint3d& point) { return body.GetIdAt(entity, point) == id; });
    // When no point gives the id, the average point is used, so the caller gets a place in any
    // case.
    return found == points.end() ? points.front() : *found;
}

PkGePoint3d FindPlaceOn(const PkGeEntity3d& sketched)
{
    if (const auto* point = dynamic_cast<const PkGePosition3d*>(&sketched))
        return point->point3d();
    const auto* curve = dynamic_cast<const PkGeCurve3d*>(&sketched);
    // Any point of the curve would do. The closest one can be had without knowing where the curve
    // begins or ends. Geometry that is neither point nor curve gives a default point.
    return curve ? curve->closestPointTo({}) : PkGePoint3d();
}
} // namespace

SmartPtr<VOxSelection> QVxReferenceUtil::MakeSelection(const KYxWorkReference& reference)
{
    ZOxSceneDoc* const document = KAxDocUtil::DocumentOf(reference.node);
    return document ? MakeSelection(reference, QVxGetPathToModel(*document)) : nullptr;
}

SmartPtr<VOxSelection> QVxReferenceUtil::MakeSelection(const KYxWorkReference& reference, VOxScenePath path)
{
    const VOxSceneTagMap& scenes = VOxDataUtil::GetSceneTagMap();
    // The node lies in an occurrence within an assembly, so the path has to end with the
    // assembly's node. The path below starts with that same node, which is why it is popped first:
    // A, B and below it B, C, D become A, B, C, D. The inner node is then resolved by a second
    // call with the longer path.
    if (const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(reference.node)) {
        const auto assembly = TQuRefCast<WOxAssmNode>(path.Top());
        const VOxScenePath below = assembly ? assembly->GetInstanceScenePath(elsewhere->GetPath()) : VOxScenePath();
        if (below.IsEmpty())
            return nullptr;
        path.Pop(); // with which the path to the component begins
        for (const TQuRef<VOxSceneNode>& node : below)
            path.Push(node);
        return MakeSelection({elsewhere->GetNode(), reference.entity, reference.isMidpoint}, path);
    }
    if (auto body = TQuRefCast<KYxBody>(reference.node)) {
        // FindEntity can put another body in place of this one through its last argument. The
        // scene node and the pick point are therefore taken from the body after the call, not from
        // the reference.
        const VYxENTITY entity = body->FindEntity(reference.entity, nullptr, &body);
        const auto node = scenes.GetScene<QIxBodyNode>(body);
        if (!node || !entity)
            return nullptr;
        path.Push(node);
        const PkGePoint3d point = FindPickPoint(*body, entity, reference.entity);
        if (vyx::is_FACE(entity))
            return MakeCounted<QIxFaceSelection>(node, VYxFACE(entity), path, point);
        if (vyx::is_VERTEX(entity))
            return MakeCounted<QIxVertexSelection>(node, VYxVERTEX(entity), path, point);
        // Neither face nor vertex, so it is treated as an edge from here on, and the flag decides
        // between its midpoint and the whole.
        if (reference.isMidpoint)
            return MakeCounted<QIxEdgeMidpointSelection>(node, VYxEDGE(entity), path, point);
        return MakeCounted<QIxEdgeSelection>(node, VYxEDGE(entity), path, point);
    }
    if (const auto mesh = TQuRefCast<KYxMeshFeature>(reference.node)) {
        const auto node = scenes.GetScene<VOxMeshFeatureNode>(mesh);
        const VYxMeshENTITY entity = vyx::find_entity(mesh->GetMesh(), reference.entity);
        if (!node || !entity)
            return nullptr;
        path.Push(node);
        const SmartPtr<QVxMeshBodyNodeSelection> piece = QVxSelectOnMesh(node, entity, path);
        // The id of a round leads to a single piece of the mesh first, and the round is then found
        // from that piece.
        return piece && vyx::is_round_id(reference.entity) ? QVxFindRoundOnMesh(*piece) : piece;
    }
    if (const auto drawn = TQuRefCast<KYxGeometry2>(reference.node)) {
        const TQuRef<KYxPlanarSketch> sketch = drawn->GetPlanarSketch();
        const auto node = scenes.GetScene<WUxSketchNode>(sketch);
        // Geometry is asked for only when the sketch has a node, so the one test below covers both
        // a missing node and missing geometry.
        const std::unique_ptr<PkGeEntity3d> geometry = node ? drawn->GetGeometry() : nullptr;
        if (!geometry)
            return nullptr;
        path.Push(node);
        // The inverse matrix takes the place into the coordinates of the sketch's node. The places
        // on a space sketch below are passed on without this step.
        const PkGePoint3d place = node->Matrix().inverse() * FindPlaceOn(*geometry);
        if (TQuRefCast<KYxPoint2>(drawn))
            return MakeCounted<WUxPointSelection>(sketch, KYxSketchOccGeom(drawn), path, place);
        return MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(drawn), path, place);
    }
    const auto feature = TQuRefCast<KYxGeometry3>(reference.node);
    // Work features end here, and so does a node of no kind tested so far, for which the feature
    // is null.
    if (!feature || !feature->IsSketched())
        return QVxWorkFeatureSelection::Make(feature, path);
    const TQuRef<KYxSketch3d> sketch = feature->GetSketch3d();
    const auto node = scenes.GetScene<J4xSketch3dNode>(sketch);
    const std::unique_ptr<PkGeEntity3d> geometry = node ? feature->GetGeometry() : nullptr;
    if (!geometry)
        return nullptr;
    path.Push(node);
    if (const auto curve = TQuRefCast<KYxCurve3>(feature))
        return MakeCounted<J4xCurveSelection>(sketch, curve, path, FindPlaceOn(*geometry));
    // What isn't a curve in a space sketch is taken for a point.
    return MakeCounted<J4xPointSelection>(sketch, TQuRefCast<KYxPoint3>(feature), path, FindPlaceOn(*geometry));
}
