/*
 * Keeps one node for debug geometry among the direct children of the scene root, finds or makes it
 * there, and picks items from its display list by address.
 */
#include "QvSrv/Debug/DebugGeomNode.h"

#include "VOData/SceneNodeUtil.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxDebugGeomNode, VOxDisplayListNode)

TQuRef<QVxDebugGeomNode> QVxDebugGeomNode::Find(const ZOxSceneDoc& document)
{
    for (const TQuRef<VOxSceneNode>& child : document.GetSceneRoot()->GetChildren())
        if (const auto node = TQuRefCast<QVxDebugGeomNode>(child))
            return node;
    return {};
}

TQuRef<QVxDebugGeomNode> QVxDebugGeomNode::FindOrMake(ZOxSceneDoc& document)
{
    if (const TQuRef<QVxDebugGeomNode> node = Find(document))
        return node;
    // Reached only when the search found none, which keeps a second node from being added.
    const auto node = TQuNew<QVxDebugGeomNode>(document.GetTQuDb().TransientSegment());
    document.GetSceneRoot()->AddChild(node);
    return node;
}

std::vector<TQuRef<VOxDisplayListItem>> QVxDebugGeomNode::FindItemsAt(const std::wstring& address)
{
    // The node's own address takes every item, so this is settled once, before the loop.
    const bool isAll = VOxSceneNodeUtil::IsAddressOf(*this, address);
    std::vector<TQuRef<VOxDisplayListItem>> found;
    for (const TQuRef<VOxDisplayListItem>& item : *GetDisplayList())
        if (isAll || VOxSceneNodeUtil::IsAddressOf(*item, address))
            found.push_back(item);
    return found;
}
