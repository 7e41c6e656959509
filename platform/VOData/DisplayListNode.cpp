/*
 * Owns a display list and adds its drawing, bounds and picking to those of the group node. A pick
 * goes first to the node's extension, which may handle it whole; otherwise the extension is asked
 * once to install a selector, and with one the list is searched before the group node takes its
 * turn. The list points back to its node, which SetDisplayList sees to.
 */
#include "VOData/DisplayListNode.h"

#include "VOData/DisplayListSelector.h"
#include "VOData/GraphicsContext.h"
#include "VOData/NodeExtension.h"
#include "VOData/Prefetch.h"
#include "VOData/PrimAttr.h"
#include "VOData/RenderContext.h"
#include "VOData/SelectionContext.h"
#include "tqu/Database.h"
#include "tqu/DumpRef.h"

TQU_TRANSIENT_META_IMPL(VOxDisplayListNode, VOxGroupNode)

VOxDisplayListNode::VOxDisplayListNode() = default;

VOxDisplayListNode::~VOxDisplayListNode()
{
    TQuRefDeleteTarget(m_displayList);
}

TQuRef<VOxDisplayList> VOxDisplayListNode::GetDisplayList()
{
    if (!m_displayList)
        SetDisplayList(TQuRef<VOxDisplayList>(new VOxDisplayList));
    return m_displayList;
}

void VOxDisplayListNode::SetDisplayList(const TQuRef<VOxDisplayList>& list)
{
    // Setting the same list again must not delete it, as it is stored again just below.
    if (m_displayList != list)
        TQuRefDeleteTarget(m_displayList);
    m_displayList = list;
    if (list)
        list->m_node = TQuRef<VOxDisplayListNode>(this);
    BoundsChanged();
}

void VOxDisplayListNode::SetSelector(std::unique_ptr<VOxDisplayListSelector> selector)
{
    m_selector = std::move(selector);
    // Also set for null: a node whose selector was taken away stays without one, as Select doesn't
    // ask the extension again.
    m_askedForSelector = true;
}

BBox VOxDisplayListNode::BoundingBox(VOxSceneContext* context)
{
    BBox box = VOxGroupNode::BoundingBox(context);
    // A NonScalable list has no fixed extent in the model, so it is left out here.
    if (m_displayList && !m_displayList->FindAttribute(VOxPrimitiveAttr::NonScalable))
        box.Extend(m_displayList->BoundingBox(nullptr));
    return box;
}

BBox VOxDisplayListNode::BoundingBoxViewDependent(VOxSceneContext* context)
{
    return VOxGroupNode::BoundingBoxViewDependent(context);
}

bool VOxDisplayListNode::IsViewDependent()
{
    return (m_displayList && m_displayList->IsViewDependent()) || VOxGroupNode::IsViewDependent();
}

void VOxDisplayListNode::Select(VOxSelectionContextBase* context)
{
    VOxNodeExtension* extension = VOxNodeExtension::Find(*this);
    if (extension && extension->Select(*this, context))
        return;
    // The flag is set before the call, so an extension that installs nothing isn't asked again.
    // Without an extension it stays false, and one added later still gets its turn.
    if (extension && !m_selector && !std::exchange(m_askedForSelector, true))
        extension->SetSelector(*this);
    if (VOxScenePath path = context->Path();
        m_selector && m_displayList && m_selector->OnSelectFilterTest(context->GetSelectionFilter(), path))
        m_displayList->Select(context, m_selector.get());
    VOxGroupNode::Select(context);
}

std::vector<TQuDumpRef> VOxDisplayListNode::Dump_Children(int relation, std::wstring& label) const
{
    std::vector<TQuDumpRef> children = VOxGroupNode::Dump_Children(relation, label);
    if (relation == IDumpObj::Children && m_displayList)
        children.emplace_back(m_displayList);
    return children;
}

void VOxDisplayListNode::Prefetch(const VOxPickLine* line, int step)
{
    VOxDisplayList* list = m_displayList.get();
    if (step == 0) {
        VOxPrefetch(m_selector.get());
        VOxPrefetch(list);
    } else if (list)
        list->Prefetch(&Matrix() == &PkGeMatrix3d::kIdentity ? line : nullptr, step);
}

void VOxDisplayListNode::Render(VOxRenderContext* context)
{
    VOxGraphicsContext* graphics = context->GetGraphicsContext();
    if (m_displayList)
        m_displayList->Draw(graphics, graphics->GetPrimAttrCtx());
    VOxGroupNode::Render(context);
}
