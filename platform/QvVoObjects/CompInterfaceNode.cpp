/*
 * Draws and picks the glyphs of component interfaces only while the node has an extension that
 * enables their visibility. Render and Select both ask FindVisible first, so what isn't seen can't
 * be hit. A hit reaches the extension through GlyphSelector, which makes no selection itself.
 */
#include "QvVoObjects/CompInterfaceNode.h"

#include "VOData/DLSelectionContext.h"
#include "VOData/DisplayListSelector.h"

TQU_TRANSIENT_META_IMPL(QVxCompInterfaceNode, VOxDisplayListNode)
TQU_TRANSIENT_META_IMPL(QVxCompositeCompInterfaceNode, QVxCompInterfaceNode)
TQU_TRANSIENT_META_IMPL(QVxInterfaceResultAttr, VOxAttribute)

namespace {

QVxCompInterfaceNodeEx* FindVisible(const QVxCompInterfaceNode& node)
{
    auto* extension = dynamic_cast<QVxCompInterfaceNodeEx*>(VOxNodeExtension::Find(node));
    return extension && extension->IsJoinpinVisibilityEnabled() ? extension : nullptr;
}

class GlyphSelector : public VOxDisplayListSelector
{
public:
    explicit GlyphSelector(QVxCompInterfaceNode& node) : m_node(node) {}

    bool OnSelectFilterTest(ZOxSelectionFilter*, VOxScenePath&) override { return true; }
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override
    {
        *selection = nullptr;
        // The extension expects the point in the node's coordinates, so the item's net transform
        // is applied first.
        PkGeMatrix3d toNode;
        item->GetNetXform(toNode);
        if (QVxCompInterfaceNodeEx* extension = FindVisible(m_node))
            extension->OnSelected(m_node, *context->GetSceneContext(), toNode * point);
        return false;
    }

private:
    QVxCompInterfaceNode& m_node;
};

} // namespace

QVxCompInterfaceNode::QVxCompInterfaceNode(KYxInterfaceUtil::EConstraintType type) : m_type(type)
{
    // The selector keeps a plain reference to this node, which holds because the node is handed
    // the selector to own.
    SetSelector(std::make_unique<GlyphSelector>(*this));
}

void QVxCompInterfaceNode::Select(VOxSelectionContextBase* context)
{
    if (FindVisible(*this))
        VOxDisplayListNode::Select(context);
}

void QVxCompInterfaceNode::Render(VOxRenderContext* context)
{
    if (FindVisible(*this))
        VOxDisplayListNode::Render(context);
}
