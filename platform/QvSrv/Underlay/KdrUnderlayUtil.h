// What the display lists of underlaid drawings say about a hit item.
#pragma once

#include "QvVoObjects/PelmEntityNode.h"
#include "pkge232/Curves3d.h"

namespace QVxKdrUnderlayUtil {

// The list of the entity to which the item belongs, or which it is. False when it isn't part of an entity.
bool FindOwningGeomDisplayList(const TQuRef<VOxDisplayListItem>& item, TQuRef<VOxDisplayList>& list);
// The outermost block reference around the item.
bool FindTopBlkRefDisplayList(const TQuRef<VOxDisplayListItem>& item, TQuRef<VOxDisplayList>& list);

// The curves that hang together with that of the entity, end to end, and its own: all in the order of the drawing. A
// closed curve is a loop by itself; one that touches no other has none.
void FindConnectedKdrCurves(const TQuRef<VOxDisplayList>& entity, std::vector<TQuRef<VOxDisplayListItem>>& curves);

bool IsDisplayListClipped(const TQuRef<VOxDisplayList>& entity);            // a crop has taken a part of it away
bool IsItemCut(const TQuRef<VOxDisplayListItem>& item);                     // a crop has shortened it
uint32_t GetKdrGeomDispItemIndexId(const TQuRef<VOxDisplayListItem>& item); // of its entity; 0 when it has none
bool GetDisplayListNetTransform(const TQuRef<VOxDisplayListItem>& item, PkGeMatrix3d& matrix);

// The point, line or arc that the item shows, in its coordinates. Null for everything else.
std::unique_ptr<PkGeEntity3d> MakePkGeEntityFromDisplayListItem(const TQuRef<VOxDisplayListItem>& item);

} // namespace QVxKdrUnderlayUtil
