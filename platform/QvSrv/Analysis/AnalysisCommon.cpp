/*
 * Finds what a document has to do with analyses: its part, the analyses stored there, and the
 * bodies collected by an active explicit environment. Queries that take a document accept null and
 * then answer false or empty, as they do when the part or the environment is missing. The helpers
 * share one piece of state, the document marked by SetInCRE, which IsInCRE compares with the one
 * it is given.
 */
#include "QvSrv/Analysis/AnalysisCommon.h"

#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "QvQeObjects/CollectorEntry.h"
#include "QvSrv/Analysis/Resources.h"
#include "QvSrv/Collector/ExplicitEnvr.h"
#include "QvSrv/Collector/FaceSelection.h"
#include "QvSrv/Collector/GroupSelection.h"
#include "QvVoObjects/Analysis/CurvatureCombNode.h"
#include "QvVoObjects/Mesh/TSBodyNode.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <algorithm>

namespace {
// Null also when the component of the document is something other than a part; the queries below
// then answer as if there were no analysis.
TQuRef<KYxPart> GetPartOf(const ZOxSceneDoc* document)
{
    return document ? TQuRefCast<KYxPart>(KYxComponent::Of(document->GetTQuDb())) : nullptr;
}

const ZOxSceneDoc* s_documentInCRE = nullptr; // only compared: it may be gone

const QOxExplicitEnvr* FindExplicitEnvironment(const ZOxSceneDoc* document) // null unless it is active
{
    const auto* environment =
        document ? TQu::InterfaceSet(document->GetTQuDb()).Find<QOxExplicitEnvr>(JAxGuidForQOxExplicitEnvr) : nullptr;
    return environment && environment->IsActive() ? environment : nullptr;
}

std::vector<VYxBODY> GetCEBodies(const ZOxSceneDoc* document)
{
    std::vector<VYxBODY> bodies;
    const QOxExplicitEnvr* environment = FindExplicitEnvironment(document);
    // Without an active environment or its instance node the result stays empty. Otherwise the
    // bodies of all collectors are joined in one list, in the order of the collectors.
    if (const TQuRef<YOxInstanceNode> node = environment ? environment->GetInstanceNode() : nullptr)
        for (const TQuRef<QUxCollector>& collector : node->GetCollectors())
            std::ranges::copy(collector->GetAllGeometries(), std::back_inserter(bodies));
    return bodies;
}
} // namespace

bool QVxATCommon::IsInCE(const ZOxSceneDoc* document)
{
    return FindExplicitEnvironment(document) != nullptr;
}

bool QVxATCommon::IsInCRE(const ZOxSceneDoc* document)
{
    // The first test matters while no document is marked: a null argument would otherwise equal
    // the cleared variable.
    return document && document == s_documentInCRE;
}

void QVxATCommon::SetInCRE(const ZOxSceneDoc* document)
{
    s_documentInCRE = document;
}

std::vector<VYxFACE> QVxATCommon::GetCEAllFaces(const ZOxSceneDoc* document)
{
    std::vector<VYxFACE> faces;
    for (const VYxBODY& body : GetCEBodies(document))
        std::ranges::copy(vyx::get_all_faces(body), std::back_inserter(faces));
    return faces;
}

std::vector<VYxBODY> QVxATCommon::GetCEAllWires(const ZOxSceneDoc* document)
{
    std::vector<VYxBODY> wires = GetCEBodies(document);
    std::erase_if(wires, [](const VYxBODY& body) { return vyx::GetBodyType(body) != KUx::WireBody; });
    return wires;
}

void QVxATCommon::AddGroupSelection(ZOxSelectionSet& selections, const SmartPtr<VOxSelection>& group, bool withEdges)
{
    // Any other kind of selection, or a group without a body node, leaves the set as it was.
    const auto listed = DynamicCast<YOxGroupSelection>(group);
    const TQuRef<YOxMultiBodyNode> node = listed ? listed->GetBodyNode() : nullptr;
    if (!node)
        return;
    // A browser path that ends at a subgroup narrows the choice to the bodies which that subgroup
    // lists. Without one, all bodies of the collector are taken.
    const auto* path = static_cast<const QExAbsPath*>(listed->GetHierPath(typeid(QExAbsPath)));
    const auto subGroup = path ? TQuRefCast<YOxSubGroupEntry>(path->Entry()) : nullptr;
    for (const VYxBODY& body : node->GetCollector()->GetAllGeometries()) {
        if (subGroup && !subGroup->Lists(body))
            continue;
        for (const VYxFACE& face : vyx::get_all_faces(body))
            selections.Add(MakeCounted<YOxFaceSelection>(node, face, listed->GetPath()));
        // Edges are added for wire bodies alone; a body with faces is represented by its faces
        // even when edges are wanted.
        if (withEdges && vyx::is_WireBody(body))
            for (const VYxEDGE& edge : vyx::get_all_edges(body))
                selections.Add(MakeCounted<YOxEdgeSelection>(node, edge, listed->GetPath()));
    }
}

void QVxATCommon::ClearATCEAttribute(const QVxATData& data)
{
    // While the part has no node in the scene there is nothing to take away.
    if (const TQuRef<QIxPartNode> node = data.GetPartNode())
        node->ShowAnalysis({});
}

void QVxATCommon::RemoveCurvatureNode(const QVxATData& data)
{
    if (const TQuRef<QIxPartNode> node = data.GetPartNode())
        QVxATTransientCurvatureNode::Remove(*node);
}

bool QVxATCommon::IsATContext(ZOxSceneDoc*& document)
{
    // Written before the test, so the caller gets the active document even when the answer is
    // false, and it may be null.
    document = KAxDocUtil::GetActiveServerDocument();
    return bool(GetPartOf(document));
}

TQuRef<VOxTSBodyDLNode> QVxATCommon::GetTSBodyNode(const TQuRef<QIxPartNode>& part)
{
    // A null part gives an empty list to walk through. Of several freeform bodies the first child
    // is returned.
    for (const TQuRef<VOxSceneNode>& child : part ? part->GetChildren() : std::vector<TQuRef<VOxSceneNode>>())
        if (const auto body = TQuRefCast<VOxTSBodyDLNode>(child))
            return body;
    return {};
}

bool QVxATCommon::IsInTSpline(const ZOxSceneDoc* document)
{
    return document && const_cast<ZOxSceneDoc*>(document)->FindActiveContext(ZOxSceneDoc::ECommandContext::TSpline);
}

bool QVxATCommon::IsAnalysisTypeAvailableInTSpline(const TQuRef<VOxAnalysisSetup>& setup)
{
    // A missing setup counts as None, which is refused below just as Curvature and CrossSection
    // are.
    const VOxAnalysisStyle::EKind kind = setup ? setup->GetStyle().kind : VOxAnalysisStyle::None;
    return kind == VOxAnalysisStyle::Zebra || kind == VOxAnalysisStyle::Draft || kind == VOxAnalysisStyle::Gaussian;
}

VOxAnalysisStyle::EKind QVxATCommon::GetKind(QVxATData::ATTYPE type)
{
    switch (type) {
    case QVxATData::Zebra:
        return VOxAnalysisStyle::Zebra;
    case QVxATData::Draft:
        return VOxAnalysisStyle::Draft;
    case QVxATData::Curvature:
        return VOxAnalysisStyle::Curvature;
    case QVxATData::Gaussian:
        return VOxAnalysisStyle::Gaussian;
    case QVxATData::CrossSection:
        return VOxAnalysisStyle::CrossSection;
    }
    // A type without a case of its own ends here.
    return VOxAnalysisStyle::None;
}

std::wstring QVxATCommon::CreateName(const KYxComponent& part, VOxAnalysisStyle::EKind kind)
{
    // Indexed by the value of the kind, so the order must follow that of VOxAnalysisStyle::EKind,
    // and a new kind needs its place here. The first two places share the name for zebra.
    static constexpr uint32_t kNames[]{MSG_QV_ZEBRA,    MSG_QV_ZEBRA,     MSG_QV_DRAFT,
                                       MSG_QV_GAUSSIAN, MSG_QV_CURVATURE, MSG_QV_CROSS_SECTION};
    const std::wstring base = JAxUtil::LoadJAxMessage(kNames[kind]);
    // Gaps are filled: with Zebra1 and Zebra3 taken, 1 is refused and 2 gives Zebra2. The name
    // isn't reserved, so another call returns the same one until an analysis is stored under it.
    for (int number = 1;; ++number)
        if (std::wstring name = base + std::to_wstring(number); !VOxAnalysisSetup::Find(part, name))
            return name;
}

std::wstring QVxATCommon::CreateName(const ZOxSceneDoc* document, QVxATData::ATTYPE type)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    // The name is empty if the document has no part.
    return part ? CreateName(*part, GetKind(type)) : std::wstring();
}

TQuRef<VOxAnalysisSetup> QVxATCommon::GetAT(const ZOxSceneDoc* document, const std::wstring& name)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part ? VOxAnalysisSetup::Find(*part, name) : nullptr;
}

TQuRef<VOxAnalysisSetup> QVxATCommon::GetActiveAT(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part ? VOxAnalysisSetup::GetActive(*part) : nullptr;
}

bool QVxATCommon::IsATExisting(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    // Asks only whether an analysis is stored; whether it is active or shown is left to
    // GetActiveAT and IsATVisible.
    return part && !VOxAnalysisSetup::GetAll(*part).empty();
}

bool QVxATCommon::IsATVisible(const ZOxSceneDoc* document)
{
    const TQuRef<KYxPart> part = GetPartOf(document);
    return part && VOxAnalysisSetup::AreShown(*part);
}
