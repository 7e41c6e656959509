// Selections of work features that are shown from cached graphics.
#pragma once

#include "QvSrv/Selection/CachedSelInterface.h"
#include "QvSrv/Selection/WorkFeature/WorkaxisSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkpointSelection.h"

// Joins a work feature selection with the interface for cached graphics, so that a pick on cached
// graphics behaves like any other selection of that feature. The constructor takes the proxy and
// the hit point from the render item. The selection gets the real path, while the cache interface
// gets the path in the cache.
template <class Selection, class Proxy>
class QVxCacheWorkFeatureSelection : public Selection, public QVxCachedSelInterface
{
public:
    QVxCacheWorkFeatureSelection(const VOxCachedRenderItem& item, const SmartPtr<QIxCacheSelectionContext>& context,
                                 const VOxScenePath& cachePath)
        : Selection(item.FindModelProxy<Proxy>(), QVxCachedGraphicsUtil::CachePathToRealPath(cachePath),
                    item.IntersectPt()),
          QVxCachedSelInterface(item, context, cachePath)
    {
    }

    // Only a feature that is of the origin is refused; a selection whose feature is gone is still
    // allowed.
    bool AllowInFolder() const override { return !this->GetFeature() || !this->GetFeature()->IsOfOrigin(); }
};

using QVxCacheWorkpointSelection = QVxCacheWorkFeatureSelection<QVxWorkpointSelection, QVxWorkpointProxy>;
using QVxCacheWorkaxisSelection = QVxCacheWorkFeatureSelection<QVxWorkaxisSelection, QVxWorkaxisProxy>;
using QVxCacheWorkplaneSelection = QVxCacheWorkFeatureSelection<QVxWorkplaneSelection, QVxWorkplaneProxy>;
