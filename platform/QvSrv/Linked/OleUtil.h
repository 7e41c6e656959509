// Where the scene shows what other programs have made, and how it is opened.
#pragma once

#include "QvVoObjects/OleImageNode.h"

class ZOxSceneDoc;

namespace QVxOleUtil {

// The pictures of the item that lie in the group. False when there are none.
bool GetImageNodes(const ZOxOleClientItem& item, const TQuRef<VOxGroupNode>& group,
                   std::vector<TQuRef<QVxOleImageNode>>& nodes, bool withHidden);

// What a document of the application shows of another one is edited there, and that one is told by whom. Null when it
// isn't open or has lost the item.
ZOxOleClientItem* FindOriginal(const ZOxOleClientItem& item, const ZOxSceneDoc* source, const ZOxSceneDoc& editor);

bool Open(ZOxOleClientItem& item); // in the program that made it; see ZOxOleClientItem::DoVerb

} // namespace QVxOleUtil
