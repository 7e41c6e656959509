/*
 * Shows the meshes of a component that isn't in the assembly yet, and works out from a mouse event
 * where it would stand. A component is first flattened into meshes with places; these are put
 * under one group node, so that following the mouse changes a single matrix. The place last given
 * is kept, also while nothing is shown, and a new set of meshes starts there. To find a place, the
 * model under the cursor is tried first and the ground second.
 */
#include "Placement/ComponentPreview.h"

#include "Command/UCS/TriadSceneUtil.h"
#include "Jo/SeenPlane.h"
#include "KU/Document.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "MFC/Resources.h"
#include "Placement/Resources.h"
#include "QvSrv/Triad/XfmSceneUtil.h"
#include "QvVoObjects/Assembly/DisplayMeshNode.h"
#include "Scene/Mesh/MeshFilter.h"
#include "Scene/Mesh/MeshSelInferEngine.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/OccurrenceFilter.h"
#include "Scene/Selector/SelectSorter.h"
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

#include <cmath>
#include <numbers>

namespace {
// Stands with its XY plane on the face, turned as little as possible. On a wall two of its sides are level.
PkGeMatrix3d StandOn(const PkGePoint3d& point, const PkGeVector3d& normal)
{
    constexpr double kQuarter = std::numbers::pi / 2;
    const PkGeVector3d level = PkGeVector3d::kZAxis.crossProduct(normal);
    PkGeMatrix3d place;
    // The axis is square to both directions, so this is the shortest turn. For a normal along Z
    // the product is zero and X serves instead: up gives an angle of 0, down turns the component
    // over by a half turn.
    place.setToRotation(PkGeVector3d::kZAxis.angleTo(normal), level.isZeroLength() ? PkGeVector3d::kXAxis : level);
    // For a unit normal these are the sine and the cosine of the tilt, so only faces steeper than
    // 45 degrees pass. At 60 degrees 0.87 exceeds 0.5; at 30 degrees 0.5 doesn't exceed 0.87.
    if (level.length() > std::abs(normal.z)) {
        const double way = (place * PkGeVector3d::kXAxis).angleTo(level, normal);
        // Takes off the nearest whole number of quarter turns and turns by the rest. If X is 100
        // degrees from level, the rest is 10 degrees, and X ends square to the level line.
        place = PkGeMatrix3d().setToRotation(way - std::round(way / kQuarter) * kQuarter, normal) * place;
    }
    // Set last: the turn is multiplied from the left and would swing a translation about the
    // origin.
    place.setTranslation(point.asVector());
    return place;
}

template <class... Filters> SmartPtr<VOxSelection> FindNearest(VOxSceneView& view, const PkGePoint3d& cursor)
{
    ZOxSelectionFilter filter;
    (filter.Add(MakeCounted<Filters>()), ...);
    QVxSelectSorter nearestFirst(cursor, view.GetToleranceFigurer());
    const auto found = MakeCounted<ZOxSelectionSet>();
    QVxSelectAdjustor adjustor;
    QVxSelectAdjustorUtil::AddSelectionInferEngines(&adjustor);
    // The sorter orders what is found by distance, hence the first one is taken.
    view.Select(cursor, found, &filter, &nearestFirst, &adjustor);
    return DynamicCast<VOxSelection>(found->GetFirst());
}

// On the flat face under the mouse, and upright on whatever else is seen there.
std::optional<PkGeMatrix3d> GetPlaceOnModel(const YUxEvent* event)
{
    VOxSceneView* view = VOxSceneUtil::GetView(event);
    if (!view)
        return std::nullopt;
    const PkGePoint3d cursor = VOxSceneUtil::GetPoint3dFromEvent(event);
    SmartPtr<VOxSelection> seen = FindNearest<QIxFaceFilter, VOxMeshFaceFilter>(*view, cursor);
    if (!seen) // a lightweight assembly knows no faces
        seen = FindNearest<WOxOccurrenceFilter>(*view, cursor);
    if (!seen)
        return std::nullopt;
    // Goes from the coordinates of the picked object through those of the scene's root to those of
    // the edited component. Point and normal are read in the first and need this matrix once each.
    const PkGeMatrix3d toEdited = QVx3dXfmSceneUtil::GetXformFromEditedPartToRoot().inverse() * seen->NetXform();
    const PkGePoint3d point = seen->ClosestPoint();
    const auto face = DynamicCast<QIxPartSelectionBase>(seen);
    const std::unique_ptr<PkGeEntity3d> shape = face ? face->AllocPkGeRep() : nullptr;
    const auto* plane = dynamic_cast<const PkGePlane*>(shape.get()); // nothing stands on the wall of a hole
    const PkGeVector3d normal = plane ? plane->normalAt(point) : PkGeVector3d();
    // A curved face or a picked occurrence has given a zero normal, and the Z axis replaces it. A
    // real one is made unit length again, as StandOn compares its parts.
    return StandOn(toEdited * point, normal.isZeroLength() ? PkGeVector3d::kZAxis : (toEdited * normal).normal());
}

// On the XY plane; where that is seen edge-on, or not at all, on the one through the origin that faces the viewer.
std::optional<PkGePoint3d> GetGroundPoint(const YUxEvent* event)
{
    const VOxGraphicsContext* graphics = VOxSceneUtil::GetEventGraphicsContext(event);
    if (!graphics)
        return std::nullopt;
    // The sine of the angle between the line of sight and the plane; 0.02 is a little over one
    // degree. Flatter than that, a small move of the mouse would throw the point far away.
    constexpr double kEdgeOn = 0.02;
    const JOxViewTransform& view = graphics->GetDrawTarget()->GetViewTransform();
    const CPoint pixel = event->Position();
    const PkGeMatrix3d toScene = QVxTriadSceneUtil::GetXformFromEditedPartToRoot();
    const PkGeVector3d sight = view.GetRay(pixel.x, pixel.y).direction(), up = toScene * PkGeVector3d::kZAxis;
    const PkGePoint3d origin = toScene * PkGePoint3d::kOrigin;
    std::optional<PkGePoint3d> place;
    if (std::abs(sight.dotProduct(up)) >= kEdgeOn)
        place = JOxFindSeenPoint(view, pixel.x, pixel.y, PkGePlane(origin, up));
    // Also reached when the XY plane lies at a good angle but isn't hit under this pixel. The line
    // of sight is the normal here, so this plane is met squarely.
    if (!place)
        place = JOxFindSeenPoint(view, pixel.x, pixel.y, PkGePlane(origin, sight));
    return place ? std::optional(toScene.inverse() * *place) : std::nullopt;
}

// Places multiply on the way down: a part at B in a subassembly at A gets A * B. What is
// suppressed or unresolved is skipped together with all below it.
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
    // Takes the node out of the scene. The document is held by reference and has to outlive the
    // preview.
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
    // The old node goes first, so showing twice doesn't leave two previews in the scene.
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
    // The new group has no place of its own yet. This also redraws the views when the preview has
    // just been taken away.
    MoveTo(m_place);
}

void ComponentPreview::MoveTo(const PkGeMatrix3d& place)
{
    m_place = place;
    // Kept in the coordinates of the edited assembly, and converted here because the group hangs
    // under the root of the scene.
    if (m_node)
        m_node->SetMatrix(QVxTriadSceneUtil::GetXformFromEditedPartToRoot() * place);
    KAxDocUtil::UpdateViews();
}

bool ComponentPreview::CanPlaceIn(ZOxSceneDoc* document)
{
    // The type alone isn't enough: an assembly that is open while one of its parts is edited fails
    // the first test.
    return document == KAxDocUtil::GetActiveServerDocument() &&
           TQuRefCast<KYxAssembly>(KYxComponent::Of(document->GetTQuDb()));
}

bool ComponentPreview::AskForFile(std::wstring& file)
{
    file.clear();
    return ZOxDocManagerUI::Get()->DoPromptFileName(
        file, IDS_OPEN_FILE, OFN_FILEMUSTEXIST | OFN_HIDEREADONLY, KAxUtilTypes::OpenFile,
        ZOxDocTemplate::GetFileFilter({QOxDocument::PartDocument, QOxDocument::AssemblyDocument}, MSG_COMPONENT_FILES),
        {});
}

std::optional<PkGeMatrix3d> ComponentPreview::GetPlace(const YUxEvent* event)
{
    if (const std::optional<PkGeMatrix3d> onModel = GetPlaceOnModel(event))
        return onModel;
    const std::optional<PkGePoint3d> point = GetGroundPoint(event);
    // On the ground the component is only shifted, not turned. Without a view, or with no point
    // found, there is no place at all.
    return point ? std::optional(PkGeMatrix3d().setToTranslation(point->asVector())) : std::nullopt;
}
