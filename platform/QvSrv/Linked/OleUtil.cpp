/*
 * Finds the pictures of an item that another program made, finds that item in its source document,
 * and opens it.
 */
#include "QvSrv/Linked/OleUtil.h"

#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"

bool QVxOleUtil::GetImageNodes(const ZOxOleClientItem& item, const TQuRef<VOxGroupNode>& group,
                               std::vector<TQuRef<QVxOleImageNode>>& nodes, bool withHidden)
{
    nodes.clear();
    // Only direct children of the group are looked at, and the item is compared by address, so an
    // equal copy of it doesn't match.
    for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
        if (const auto node = TQuRefCast<QVxOleImageNode>(child);
            node && node->GetCntrItem() == &item && (withHidden || node->IsVisible()))
            nodes.push_back(node);
    return !nodes.empty();
}

ZOxOleClientItem* QVxOleUtil::FindOriginal(const ZOxOleClientItem& item, const ZOxSceneDoc* source,
                                           const ZOxSceneDoc& editor)
{
    const std::wstring name = item.GetDisplayName(true);
    // The text before the first '!' is taken as the path. Without a '!' find gives npos, and
    // substr then keeps the whole name.
    ZOxOleClientItem* original = source ? source->GetCntrItemByPath(name.substr(0, name.find(L'!'))) : nullptr;
    if (original)
        original->AddOLEEditingCntrItem(editor.GetPathName(), name);
    return original;
}

bool QVxOleUtil::Open(ZOxOleClientItem& item)
{
    return item.DoVerb(item.GetClassID() == ZOxOleClientItem::kPackageClass ? ZOxOleClientItem::Primary
                                                                            : ZOxOleClientItem::Open);
}
