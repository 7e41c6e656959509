/*
 * Lets a node of cached graphics look like its source: matrix, boxes, attributes and drawing are
 * asked of the source through the bridge each time, with neutral answers once the source is gone.
 * Refresh compares the box with the one found last and reports a change of bounds only if they
 * differ. A pick goes to the node's extension, and VOxCacheGraphicsSelector adds the selection
 * that a selector gives to the pick's context. A selected node is drawn from the display list of
 * its source.
 */
#include "VOData/CachedGraphicsSceneNode.h"

#include "VOData/DLSelection.h"
#include "VOData/NodeExtension.h"
#include "VOData/SelectionContext.h"

TQU_TRANSIENT_META_IMPL(VOxCachedGraphicsSceneNode, VOxSceneNode)

void VOxCacheGraphicsSelector::Select(VOxSelectionContextBase* context, VOxCacheGraphicsSelectorBase& selector) const
{
    // A selector that has added its own selections answers false, so nothing is added twice; the
    // second test covers a true answer that comes with an empty selection.
    if (SmartPtr<VOxSelection> selection; selector.OnSelection(selection, *context) && selection)
        context->AddSelection(selection);
}

VOxCachedGraphicsSceneNode::VOxCachedGraphicsSceneNode(ENodeType type, const TQuRef<VOxDisplayListNode>& source)
    : m_type(type), m_bridge(source)
{
}

void VOxCachedGraphicsSceneNode::Refresh()
{
    SetAttributeStack(GetSource() ? GetSource()->GetAttributeStack() : nullptr);
    // The node's own matrix is applied, so the box is in the coordinates of whatever holds the
    // node. A hidden node gets a default box, so hiding or showing it normally counts as a change
    // of bounds too.
    const BBox box = IsHiddenEverywhere() ? BBox() : BoundingBox(nullptr).TransformedBy(Matrix());
    if (box.Min() == m_box.Min() && box.Max() == m_box.Max())
        return;
    // Stored before the call, so that whoever reacts to the change and refreshes again finds equal
    // boxes and stops.
    m_box = box;
    BoundsChanged();
}

const PkGeMatrix3d& VOxCachedGraphicsSceneNode::Matrix(VOxSceneContext* context) const
{
    return GetSource() ? GetSource()->Matrix(context) : PkGeMatrix3d::kIdentity;
}

BBox VOxCachedGraphicsSceneNode::BoundingBox(VOxSceneContext* context)
{
    return GetSource() ? GetSource()->BoundingBox(context) : BBox();
}

BBox VOxCachedGraphicsSceneNode::BoundingBoxViewDependent(VOxSceneContext* context)
{
    return GetSource() ? GetSource()->BoundingBoxViewDependent(context) : BBox();
}

bool VOxCachedGraphicsSceneNode::IsViewDependent()
{
    return GetSource() && GetSource()->IsViewDependent();
}

void VOxCachedGraphicsSceneNode::Select(VOxSelectionContextBase* context)
{
    // The extension is looked up for this node, not for its source, but only while there is a
    // source.
    if (VOxNodeExtension* extension = GetSource() ? VOxNodeExtension::Find(*this) : nullptr)
        extension->Select(*this, context);
}

void VOxCachedGraphicsSceneNode::Render(VOxRenderContext* context)
{
    if (GetSource())
        GetSource()->Render(context);
}

constinit const VOxSelectionRecord VOxCachedGraphicsSceneNodeSelection::kRecord{
    .type = 470, .word = L"cached graphics", .rank = Body};

bool VOxCachedGraphicsSceneNodeSelection::IsEqual(const SmartPtr<VOxSelection>& other) const
{
    // The type is tested before the base class compares the rest, so a selection of another kind
    // on the same path isn't equal.
    return other && other->IsKindOf(SelectionTypeID()) && VOxSelection::IsEqual(other);
}

void VOxCachedGraphicsSceneNodeSelection::Draw(VOxGraphicsContext* context, bool)
{
    const auto node = TQuRefCast<VOxCachedGraphicsSceneNode>(GetPath().Top());
    if (node && node->GetSource())
        DrawSelected(*context, NetXform(), *node->GetSource()->GetDisplayList());
}
