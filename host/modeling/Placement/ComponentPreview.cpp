#include "Placement/ComponentPreview.h"

#include "Command/UCS/TriadSceneUtil.h"
#include "KU/Document.h"
#include "MFC/Resources.h"
#include "QvVoObjects/Assembly/DisplayMeshNode.h"
#include "Placement/Resources.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "Windows/System/Path.h"
#include "ZOSrv/DocTemplate.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/DocManagerUI.h"
#include "ZrkYU/Event.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"

namespace {
void CollectMeshes(const TQuRef<KYxComponent>& component, const PkGeMatrix3d& place, ComponentPreview::Meshes& meshes)
{
    if (const auto part = TQuRefCast<KYxPart>(component))
        meshes.push_back({place, KYxDisplayMesh::Of(*part)});
    if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
            if (!instance->IsSuppressed() && !instance->IsUnresolved())
                CollectMeshes(instance->GetComponent(), place * instance->GetPosition(), meshes);
}
} // namespace

ComponentPreview::ComponentPreview(ZOxSceneDoc& shownIn) : m_document(shownIn) {}

ComponentPreview::~ComponentPreview()
{
    Show({});
}

ComponentPreview::Meshes ComponentPreview::GetMeshes(const TQuRef<KYxComponent>& component)
{
    Meshes meshes;
    CollectMeshes(component, PkGeMatrix3d::kIdentity, meshes);
    return meshes;
}

void ComponentPreview::Show(const Meshes& meshes)
{
    if (m_node) {
        m_document.GetSceneRoot()->RemoveChild(m_node);
        m_node->Destroy();
        m_node = {};
    }
    if (!meshes.empty()) {
        TQuSegment& segment = m_document.GetTQuDb().TransientSegment();
        m_node = TQuNew<VOxGroupNode>(segment);
        for (const auto& [place, mesh] : meshes) {
            const TQuRef<QVxDisplayMeshNode> node = TQuNew<QVxDisplayMeshNode>(segment, mesh);
            node->SetMatrix(place);
            m_node->AddChild(node);
        }
        m_document.GetSceneRoot()->AddChild(m_node);
    }
    MoveTo(m_place);
}

void ComponentPreview::MoveTo(const PkGeMatrix3d& place)
{
    m_place = place;
    if (m_node)
        m_node->SetMatrix(QVxTriadSceneUtil::GetXformFromEditedPartToRoot() * place);
    KAxDocUtil::UpdateViews();
}

bool ComponentPreview::CanPlaceIn(ZOxSceneDoc* document)
{
    return document == KAxDocUtil::GetActiveServerDocument() &&
           TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
}

bool ComponentPreview::AskForFile(const ZOxSceneDoc& document, std::wstring& file)
{
    file = FromPath(ToPath(document.GetPathName()).parent_path());
    return ZOxDocManagerUI::Get()->DoPromptFileName(
        file, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY | OFN_OFFERED_TYPE, KAxUtilTypes::OpenFile,
        ZOxDocTemplate::GetFileFilter({QOxDocument::PartDocument, QOxDocument::AssemblyDocument}, MSG_COMPONENT_FILES),
        {});
}

std::optional<PkGePoint3d> ComponentPreview::GetGroundPoint(const YUxEvent* event)
{
    const VOxGraphicsContext* graphics = VOxSceneUtil::GetEventGraphicsContext(event);
    if (!graphics)
        return std::nullopt;
    constexpr double kEdgeOn = 0.02;
    PkGeLine3d sight = graphics->GetDrawTarget()->GetViewTransform().GetRay(event->Position().x, event->Position().y);
    sight.transformBy(QVxTriadSceneUtil::GetXformFromEditedPartToRoot().inverse());
    const bool isEdgeOn = std::abs(sight.direction().normal().z) < kEdgeOn;
    const PkGePlane ground = isEdgeOn ? PkGePlane(PkGePoint3d::kOrigin, sight.direction()) : PkGePlane::kXYPlane;
    PkGePoint3d place;
    return sight.intersectWith(ground, place) ? std::optional(place) : std::nullopt;
}
