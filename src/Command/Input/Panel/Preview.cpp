/*
 * Keeps one display node under the interactor's artifacts for lines, points and bodies of a
 * preview, and lets the faces of those bodies be picked. WAxPreview creates the node on first use
 * and takes it out of the scene at its end. For a pick, the body node filters first, then walks
 * its display list with a selector that turns each face hit into a selection and adds it to the
 * context.
 */
#include "Command/Input/Panel/Preview.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/PreviewFaceSelection.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/PrimAttr.h"
#include "VOData/SelectionContext.h"
#include "Vy-Qoj/Topology.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Interaction/Interactor.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(WAxPreviewNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(WAxPreviewBodyNode, VOxBodyDLNode)

namespace {
constexpr int kWholeNode = VOxSceneNode::Bounds | VOxSceneNode::Display;
} // namespace

WAxPreviewNode::WAxPreviewNode()
{
    const ZOxColorScheme& scheme = *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    JOxLineStyle style;
    // At least 3: a scheme with 2 gives 3, one with 5 keeps 5.
    style.width = std::max<float>(scheme.GetThickLineWidth(), 3);
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    list->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(scheme.GetHighlightColor(), 3));
    list->PushAttribute(MakeCounted<VOxLineStylePrimAttr>(style, 1));
}

void WAxPreviewNode::DestroyChildren()
{
    // A copy that holds references, since RemoveAllChildren empties the node's own list before the
    // children are destroyed. Groups have their own Destroy; other nodes are deleted directly.
    const std::vector<TQuRef<VOxSceneNode>> children = GetChildren();
    RemoveAllChildren();
    for (const TQuRef<VOxSceneNode>& child : children)
        if (const auto group = TQuRefCast<VOxGroupNode>(child))
            group->Destroy();
        else
            TQuRefDeleteTarget(child);
}

// --- The preview ----------------------------------------------------------------------------------------------------

WAxPreview::~WAxPreview()
{
    if (!m_node)
        return;
    // The node leaves the scene before its children are destroyed, so the scene does not reach
    // them meanwhile.
    if (m_parent)
        m_parent->RemoveChild(m_node);
    m_node->DestroyChildren();
}

WAxPreviewNode& WAxPreview::MakeNode()
{
    if (!m_node) {
        m_node = TQuOwned(new WAxPreviewNode);
        // The parent is remembered so that the destructor removes the node from the same group to
        // which it was added. Without a parent the node still exists and can be filled.
        m_parent = m_interactor.UIArtifactsNode();
        if (m_parent)
            m_parent->AddChild(m_node);
    }
    return *m_node;
}

TQuRef<VOxGroupNode> WAxPreview::GetNode()
{
    MakeNode();
    return m_node;
}

void WAxPreview::Clear()
{
    WAxPreviewNode& node = MakeNode();
    node.ClearDisplayList();
    node.DestroyChildren();
    node.Invalidate(false, kWholeNode);
}

void WAxPreview::UpdateGraphics()
{
    MakeNode().Invalidate(false, kWholeNode);
    if (ZOxSceneDoc* document = m_interactor.EditingSceneDoc())
        document->UpdateAllViews();
}

bool WAxPreview::HasGraphics() const
{
    // Tests m_node directly: MakeNode would create a node just to report that it is empty.
    return m_node && (!m_node->GetChildren().empty() || m_node->GetDisplayList()->GetCount() != 0);
}

// --- Bodies ---------------------------------------------------------------------------------------------------------

WAxPreviewBodyNode::WAxPreviewBodyNode(const VYxBODY& body, bool isSelectable)
    : m_body(body), m_isSelectable(isSelectable)
{
    QIxFillDisplayList(GetBodyDisplayList(), body);
}

void WAxPreviewBodyNode::Select(VOxSelectionContextBase* context)
{
    if (!m_isSelectable)
        return;
    WAxPreviewBodyNodeSelector selector(*context, *this);
    // The path is a local copy because the test takes it by non-const reference.
    if (VOxScenePath path = context->Path(); selector.OnSelectFilterTest(context->GetSelectionFilter(), path))
        GetBodyDisplayList().Select(context, &selector);
}

bool WAxPreviewBodyNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path)
{
    // Both must pass: the place in the scene, and the kind of selection that would result. This
    // spares the walk through the faces when the filter takes none.
    return filter->PreQualify(path) && filter->PreQualify(typeid(WAxPreviewFaceSelection));
}

bool WAxPreviewBodyNodeSelector::OnSelection(SmartPtr<VOxSelection>*, VOxDisplayListItem* item, VOxDLSelectionContext*,
                                             PkGePoint3d& point)
{
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item);
    if (!entity || !entity->IsFace())
        return false;
    // The index comes from a display list filled from the same body, so it finds the face that was
    // drawn.
    const auto face = MakeCounted<WAxPreviewFaceSelection>(vyx::get_face_at(m_node.GetBody(), entity->GetIndex()),
                                                           m_context.Path(), point);
    if (m_context.GetSelectionFilter()->Qualify(face))
        m_context.AddSelection(face);
    // False for a qualified face too: the selection has already gone to the context, and the first
    // parameter stays unused.
    return false;
}
