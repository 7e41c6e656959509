#include "QvSrv/Linked/OleUtil.h"

bool QVxOleUtil::GetImageNodes(const ZOxOleClientItem& item, const TQuRef<VOxGroupNode>& group,
                               std::vector<TQuRef<QVxOleImageNode>>& nodes, bool withHidden)
{
    nodes.clear();
    for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
        if (const auto node = TQuRefCast<QVxOleImageNode>(child);
            node && node->GetCntrItem() == &item && (withHidden || node->IsVisible()))
            nodes.push_back(node);
    return !nodes.empty();
}
