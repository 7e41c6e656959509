// Where the scene shows what other programs have made.
#pragma once

#include "QvVoObjects/OleImageNode.h"

namespace QVxOleUtil {

// The pictures of the item that lie in the group. False when there are none.
bool GetImageNodes(const ZOxOleClientItem& item, const TQuRef<VOxGroupNode>& group,
                   std::vector<TQuRef<QVxOleImageNode>>& nodes, bool withHidden);

} // namespace QVxOleUtil
