/*
 * Draws annotations into the display lists of scene nodes. Update empties the node's list, takes
 * the preview or else the model's state from GetShownState, and lets Show draw it; a changed
 * preview goes the same way. Show is static and fills whatever list it is given. A composite node
 * looks up the nodes of its members in the scene tag map.
 */
#include "QvVoObjects/3DAnnotationNode.h"

#include "QvVoObjects/ComponentNode.h"
#include "VOData/DataUtil.h"
#include "VOData/PrimAttr.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/ColorScheme.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "Ze/Annotation/AnnotationView.h"

TQU_TRANSIENT_META_IMPL(QVx3DAnnotationNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVx3daCompositeNode, QVx3DAnnotationNode)

constexpr uint32_t kAnnotationsOfComponents = 0x8000; // the switch with which assemblies hide them

static const ZOxColorScheme& GetColors()
{
    return *KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
}

void QVx3DAnnotationNode::ShowPreview(const TQuRef<ZExDraftingState>& state)
{
    m_preview = state;
    Update();
}

TQuRef<ZExDraftingState> QVx3DAnnotationNode::GetShownState() const
{
    return m_preview ? m_preview : m_annotation ? m_annotation->GetState() : nullptr;
}

void QVx3DAnnotationNode::Update()
{
    ClearDisplayList();
    // Without a state the list stays empty, and the annotation isn't touched, which is null in a
    // composite node.
    const TQuRef<ZExDraftingState> state = GetShownState();
    if (!state)
        return;
    Show(*GetDisplayList(), *state, m_annotation->GetLayout());
    if (m_annotation->IsHealthy())
        return;
    // Show leaves exactly one item, the nested list with the whole drawing, so item 0 exists and
    // passes the colour on to all of it.
    constexpr int kOverOwnColors = 1;
    GetDisplayList()->GetItemAt(0)->PushAttribute(
        MakeCounted<VOxColorMaterialPrimAttr>(GetColors().GetSickColor(), kOverOwnColors));
}

bool QVx3DAnnotationNode::IsHiddenBelow(const VOxScenePath& above) const
{
    if (!QVxComponentNode::IsHiddenByAssembly(above, kAnnotationsOfComponents))
        return false;
    // The component that is edited in its place shows its own.
    const ZOxSceneDoc* const document = KAxDocUtil::GetActiveDocument();
    // Without a document the path is empty, and the switch of the assembly holds.
    const VOxScenePath edited = document ? document->GetEditContext()->GetScenePath() : VOxScenePath();
    return edited.IsEmpty() || !above.HasSameRootPath(edited);
}

void QVx3DAnnotationNode::Show(VOxDisplayList& list, const ZExDraftingState& state, const ZEx3daLayout& layout)
{
    list.RemoveAll();
    ZEx3daPlace place = layout.GetPlace();
    place.scale = ZEx3daView::OfActiveView(*TQu::DatabaseOf(&state)).GetEnlargement();
    // The drawing gets a list of its own, so that its attributes cover all of it and Update can
    // reach it as one item.
    const TQuRef<VOxDisplayList> drawn(new VOxDisplayList);
    state.Draw(*drawn, place);
    drawn->PushAttribute(MakeCounted<VOxColorMaterialPrimAttr>(GetColors().GetDimensionColor()));
    drawn->PushAttribute(MakeCounted<VOxDepthPriorityPrimAttr>(1)); // texts lie on faces
    list.Add(drawn);
}

std::vector<TQuRef<QVx3DAnnotationNode>> QVx3daCompositeNode::GetMembers() const
{
    // Members without a node in the scene are left out, so there may be fewer nodes than members.
    std::vector<TQuRef<QVx3DAnnotationNode>> nodes;
    if (m_composite)
        for (const TQuRef<ZEx3DAnnotation>& member : m_composite->GetMembers())
            if (const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVx3DAnnotationNode>(member))
                nodes.push_back(node);
    return nodes;
}
