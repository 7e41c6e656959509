// Geometry that developers draw into a document to look at it. It lies in the coordinates of the scene, beside the
// model, and exists only as long as the document isn't saved: no undo step, no transcript and no file knows of it.
#pragma once

#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"

#include <string>
#include <vector>

class ZOxSceneDoc;

class QVxDebugGeomNode : public VOxDisplayListNode
{
    TQU_META(QVxDebugGeomNode)

public:
    // What a module adds to the nodes, see VOxNodeExtension.
    class Extra : public VOxNodeExtension
    {
    public:
        Extra() : VOxNodeExtension(QVxDebugGeomNode::_GetMeta()) {}
    };

    // That of the document; empty when nothing is drawn there.
    static TQuRef<QVxDebugGeomNode> Find(const ZOxSceneDoc& document);
    static TQuRef<QVxDebugGeomNode> FindOrMake(ZOxSceneDoc& document);

    // The item with that address, or all when it is the node's own, see VOxSceneNodeUtil. Empty when it is neither.
    std::vector<TQuRef<VOxDisplayListItem>> FindItemsAt(const std::wstring& address);
};
