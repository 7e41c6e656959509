// Where the browser and the scene show what other programs have made.
#pragma once

#include "QvQeObjects/OleLinkEmbedEntry.h"
#include "QvVoObjects/OleImageNode.h"

namespace QVxOleUtil {

// False, and both stay empty, when the browser of the item's document doesn't have it.
bool FindCntrItemEntryFromBrowser(const ZOxOleClientItem& item, TQuRef<QVxOleLinkEmbedEntry>& entry,
                                  TQuRef<QVxOleLinkEmbedFolderEntry>& folder);

// The pictures of the item that lie in the group. False when there are none.
bool GetImageNodes(const ZOxOleClientItem& item, const TQuRef<VOxGroupNode>& group,
                   std::vector<TQuRef<QVxOleImageNode>>& nodes, bool withHidden);

// The group in which the document's pictures lie; empty when it can't show any.
TQuRef<VOxGroupNode> GetImageGroup(const ZOxSceneDoc& document);

} // namespace QVxOleUtil
