#include "QvSrv/Debug/DebugGeomNode.h"

#include "VOData/SceneNodeUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <algorithm>
#include <cwchar>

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
    const auto node = TQuNew<QVxDebugGeomNode>(document.GetTQuDb().TransientSegment());
    document.GetSceneRoot()->AddChild(node);
    return node;
}

TQuRef<VOxDisplayListItem> QVxDebugGeomNode::FindItemAt(const std::wstring& address)
{
    wchar_t* end = nullptr;
    const unsigned long long number = std::wcstoull(address.c_str(), &end, 16);
    const TQuRef<VOxDisplayList> list = GetDisplayList();
    const auto found = std::ranges::find_if(
        *list, [&](const TQuRef<VOxDisplayListItem>& item) { return VOxSceneNodeUtil::IsAt(*item, number); });
    return address.empty() || *end || found == list->end() ? TQuRef<VOxDisplayListItem>() : *found;
}
