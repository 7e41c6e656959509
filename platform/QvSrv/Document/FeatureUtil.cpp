/*
 * Deletes nodes of mixed kinds, one after the other. For each node it first looks for the change
 * request that fits its kind and runs that in the node's own document; the kinds without a request
 * are deleted directly, and a node that fits nowhere gives an error. The order of the tests
 * decides which way a node goes. The first error ends the run, with the nodes before it already
 * deleted.
 */
#include "QvSrv/Document/FeatureUtil.h"

#include "QvSrv/Annotation/AnnotationReqs.h"
#include "QvSrv/Assembly/ComponentRequests.h"
#include "QvSrv/Document/DeleteReq.h"
#include "QvSrv/Document/Resources.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ky/Analysis/AnalysisSetup.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Sketch/PlanarSketch.h"
#include "ky/Sketch/SketchDeletion.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {
// The sketch has the last word: a node that lies in it but that it won't delete goes on to the
// other kinds.
bool IsDrawnInSketch(const TQuRef<KYxNode>& node, const TQuRef<KYxNode>& sketch)
{
    const auto planar = TQuRefCast<KYxPlanarSketch>(sketch);
    const auto spatial = TQuRefCast<KYxSketch3d>(sketch);
    return (planar && planar->CanDelete(node)) || (spatial && spatial->CanDelete(node));
}

SmartPtr<ZOxChangeRequest> MakeRequest(const TQuRef<KYxNode>& node)
{
    // This comes first, so a node that its sketch can delete doesn't reach the tests below, even
    // if it fits one of them too.
    if (const TQuRef<KYxNode> sketch = kyx::SketchDeletion::GetSketchOf(node); IsDrawnInSketch(node, sketch))
        return MakeCounted<QVxDeleteSketchObjectsRequest>(sketch, std::vector{node});
    // A feature outside the history gets this request only as a KYxGeometry3. Others fall through
    // to the tests below.
    if (const auto feature = TQuRefCast<KYxFeature>(node);
        feature && (feature->IsInHistory() || TQuRefCast<KYxGeometry3>(feature)))
        return QVxDeleteFeatureReq::Make(feature);
    if (const auto annotation = TQuRefCast<ZEx3DAnnotation>(node))
        return MakeCounted<QVx3daDeleteRequest>(annotation);
    if (const auto component = TQuRefCast<KYxComponentInstance>(node))
        return MakeCounted<QVxDeleteComponentReq>(component);
    if (const auto parameter = TQuRefCast<KYxScalar>(node)) {
        const auto request = MakeCounted<QVxEditParamEqnReq>(parameter);
        request->DeleteParameter();
        return request;
    }
    // Null isn't an error yet: DeleteNode then tries the kinds that have no request.
    return {};
}

JAxResult DeleteNode(const TQuRef<KYxNode>& node)
{
    if (const SmartPtr<ZOxChangeRequest> request = MakeRequest(node))
        return request->Execute(KAxDocUtil::DocumentOf(node));
    // The assembly deletes its constraints itself. Without one the constraint goes on to the tests
    // below.
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(*node));
    if (const auto constraint = TQuRefCast<KYxAssyConstraint>(node); constraint && assembly)
        return assembly->Delete(constraint);
    // The error names the node, or gives its id when the name is empty: an unnamed node 57 is
    // reported as "57".
    if (const auto analysis = TQuRefCast<VOxAnalysisSetup>(node))
        analysis->Delete();
    else if (const auto interface = TQuRefCast<KYxCompInterfaceConstraint>(node))
        interface->Delete();
    else if (TQuRefCast<KYxFollower>(node))
        TQuRefDeleteTarget(node);
    else
        return JAxResult(MSG_QV_NOT_BY_ITSELF,
                         {node->GetName().empty() ? std::to_wstring(node->GetNodeId()) : node->GetName()});
    return {};
}
} // namespace

JAxResult KYxFeatureUtil::DeleteNodes(const KYxNodeSet& nodes)
{
    for (const TQuRef<KYxNode>& node : nodes)
        if (const JAxResult error = node ? DeleteNode(node) : JAxResult(); error.IsError())
            return error;
    return {};
}
