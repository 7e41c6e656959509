/*
 * Makes selections of client features and shows them as one thing. They come from a stored target
 * through MakeFrom, or from something picked on an element through FindOwner; both refuse features
 * of the wrong kind of component, as parts and assemblies have a class each. Draw and BoundingBox
 * then go over the same graphics in two passes: ForEachNode for what has display-list nodes, and
 * ForEachSolid for features that are seen by their faces.
 */
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/ComponentNode.h"
#include "QvVoObjects/Part/ClientFeatureNode.h"
#include "VOData/DLSelection.h"
#include "VOData/DataUtil.h"
#include "VOData/DisplayListNode.h"
#include "VOData/GraphicsContext.h"
#include "VOData/SelectionContext.h"
#include "ky/Assembly/Assembly.h"

constinit const VOxSelectionRecord QIxClientFeatureSelection::kRecord{
    .type = 350, .name = MSG_QV_CLIENT_FEATURE, .word = L"client feature", .rank = Body};
constinit const VOxSelectionRecord QVxAssemblyClientFeatureSelection::kRecord{
    .type = 525, .name = MSG_QV_ASSEMBLY_CLIENT_FEATURE, .word = L"assembly client feature", .rank = Body};

namespace {

// A feature that isn't a client feature stands for itself, as the one element of its list, so the
// loops below need no second case.
std::vector<TQuRef<KYxNode>> ElementsOf(const TQuRef<KYxFeature>& feature)
{
    const auto clientFeature = TQuRefCast<KYxClientFeature>(feature);
    return clientFeature ? clientFeature->GetElements() : std::vector<TQuRef<KYxNode>>{feature};
}

// Calls visit(node, matrix) for the nodes of their own that the elements and the client feature have; the matrix leads
// from the node's coordinates to those of the component.
template <class Visit> void ForEachNode(const TQuRef<KYxFeature>& feature, const Visit& visit)
{
    // Elements without a display-list node are passed over here; those that are features are left
    // to ForEachSolid.
    const VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    for (const TQuRef<KYxNode>& element : ElementsOf(feature))
        if (const auto node = shown.GetScene<VOxDisplayListNode>(element))
            visit(*node, node->Matrix());
    // The rightmost matrix acts first: a point goes from the node to the graphics group, then to
    // the client feature's node, then to the component.
    if (const auto own = shown.GetScene<QVxClientFeatureNode>(feature))
        for (const TQuRef<VOxSceneNode>& graphics : own->GetGraphics()->GetChildren())
            if (const auto node = TQuRefCast<VOxDisplayListNode>(graphics))
                visit(*node, own->Matrix() * own->GetGraphics()->Matrix() * node->Matrix());
}

// And this for those that are seen by the faces that they made.
template <class Visit>
void ForEachSolid(const TQuRef<KYxFeature>& feature, const VOxScenePath& path, const Visit& visit)
{
    const VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    // The test for a missing node is the reverse of that in ForEachNode, so an element isn't drawn
    // by both.
    for (const TQuRef<KYxNode>& element : ElementsOf(feature))
        if (const auto solid = TQuRefCast<KYxFeature>(element); solid && !shown.GetScene<VOxDisplayListNode>(solid))
            visit(QIxFeatureSelection(solid, path, {}));
}

// Gives null when the target's object isn't a feature, or when its component is an assembly and
// isOfAssembly is false, or the other way round.
template <class Selection> SmartPtr<VOxSelection> MakeFrom(const KUxPathedObject& target, bool isOfAssembly)
{
    const auto named = DynamicCast<KUxIDedObject>(target.Object());
    const auto feature = named ? TQuRefCast<KYxFeature>(named->ObjectRef()) : nullptr;
    // The null test has to come first, as the component is asked of the dereferenced feature.
    if (!feature || bool(TQuRefCast<KYxAssembly>(KYxComponent::Of(*feature))) != isOfAssembly)
        return nullptr;
    // The target brings no picked point, so the origin is used. The path is cut back to the
    // component's node, which the constructor expects at its end.
    return MakeCounted<Selection>(
        feature, QVxComponentNode::GetPathToComponent(VOxScenePath::ConvertFrom(target.Path())), PkGePoint3d());
}

// Climbs from a picked node to the client feature that owns it. Null when the node is null, has no
// owner, or the owner is in the other kind of component.
template <class Selection>
SmartPtr<VOxSelection> FindOwner(const SmartPtr<VOxSelection>& picked, const TQuRef<KYxNode>& node, bool isOfAssembly)
{
    const TQuRef<KYxClientFeature> owner = node ? KYxClientFeature::GetOwner(*node) : nullptr;
    if (!owner || bool(TQuRefCast<KYxAssembly>(KYxComponent::Of(*owner))) != isOfAssembly)
        return nullptr;
    const VOxScenePath component = QVxComponentNode::GetPathToComponent(picked->GetPath());
    // The point goes to the scene first and then into the component's coordinates. With the picked
    // object moved by 10 along x and the component by 4, a point at x = 1 is at 11 in the scene
    // and at 7 in the component.
    const PkGePoint3d point = component.NetXform().inverse() * (picked->NetXform() * picked->ClosestPoint());
    return MakeCounted<Selection>(owner, component, point);
}

// Null for selections that aren't of objects, which FindOwner takes as having no owner.
TQuRef<KYxNode> GetObject(const SmartPtr<VOxSelection>& selection)
{
    const auto picked = DynamicCast<QVxObjectSelection>(selection);
    return picked ? TQuRefCast<KYxNode>(picked->GetSelectionObject()) : nullptr;
}

} // namespace

bool QVxClientFeatureSelectionBase::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    const auto feature = DynamicCast<QVxClientFeatureSelectionBase>(other);
    return feature && feature->m_feature == m_feature && QIxPartSelectionBase::IsEqual(other);
}

uint32_t QVxClientFeatureSelectionBase::HashKey() const
{
    // The last bit is lost to the 1 that is set, so the serial is doubled to keep neighbours
    // apart: with a base key of 0, serials 2 and 3 give 5 and 7, where undoubled both would give
    // 3.
    return (QIxPartSelectionBase::HashKey() + static_cast<uint32_t>(m_feature.GetSerial() * 2)) | 1;
}

void QVxClientFeatureSelectionBase::Draw(VOxGraphicsContext* context, bool isPreview)
{
    if (!m_feature)
        return;
    // The matrix ends at the component, and NetXform() leads on from there to the scene.
    ForEachNode(m_feature, [&](VOxDisplayListNode& node, const PkGeMatrix3d& matrix) {
        DrawSelected(*context, NetXform() * matrix, *node.GetDisplayList());
    });
    // These get the selection's own path, and place and draw themselves.
    ForEachSolid(m_feature, GetPath(), [&](QIxFeatureSelection&& solid) { solid.Draw(context, isPreview); });
}

BBox QVxClientFeatureSelectionBase::BoundingBox() const
{
    BBox box;
    if (!m_feature)
        return box;
    // Has to visit the same graphics as Draw, or the box wouldn't fit what is highlighted.
    ForEachNode(m_feature, [&](VOxDisplayListNode& node, const PkGeMatrix3d& matrix) {
        box.Extend(node.BoundingBox(nullptr).TransformedBy(NetXform() * matrix));
    });
    ForEachSolid(m_feature, GetPath(), [&](QIxFeatureSelection&& solid) { box.Extend(solid.BoundingBox()); });
    return box;
}

std::wstring QVxClientFeatureSelectionBase::GetNameInModel() const
{
    return m_feature ? m_feature->GetName() : std::wstring();
}

KUxPathedObject QVxClientFeatureSelectionBase::OnTarget() const
{
    if (!m_feature)
        return {};
    // The reverse of MakeFrom: path and feature are packed so that GenerateFromTarget can find
    // them again.
    KUxPath path(TQu::DatabaseOf(m_feature));
    GetPath().ConvertTo(path);
    return {path, MakeCounted<KUxIDedObject>(m_feature, 0)};
}

SmartPtr<VOxSelection> QIxClientFeatureSelection::GenerateFromTarget(const KUxPathedObject& target)
{
    return MakeFrom<QIxClientFeatureSelection>(target, false);
}

SmartPtr<VOxSelection> QIxClientFeatureSelection::InterpretSelection(const SmartPtr<VOxSelection>& selection)
{
    return FindOwner<QIxClientFeatureSelection>(selection, GetObject(selection), false);
}

void QIxClientFeatureSelection::AddOwner(VOxSelectionContextBase& pick, const SmartPtr<VOxSelection>& picked,
                                         const TQuRef<KYxNode>& object)
{
    // The filter is asked about the owner and not about what was picked, so a filter that refuses
    // the element can still take its client feature. Owners in assemblies aren't found here,
    // because of the false.
    const SmartPtr<VOxSelection> owner = FindOwner<QIxClientFeatureSelection>(picked, object, false);
    if (owner && pick.GetSelectionFilter()->Qualify(owner))
        pick.AddSelection(owner);
}

SmartPtr<VOxSelection> QVxAssemblyClientFeatureSelection::GenerateFromTarget(const KUxPathedObject& target)
{
    return MakeFrom<QVxAssemblyClientFeatureSelection>(target, true);
}

SmartPtr<VOxSelection> QVxAssemblyClientFeatureSelection::InterpretSelection(const SmartPtr<VOxSelection>& selection)
{
    return FindOwner<QVxAssemblyClientFeatureSelection>(selection, GetObject(selection), true);
}
