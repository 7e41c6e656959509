// The filter item that admits planes which commands show while they run.
#pragma once

#include "QvSrv/Selection/WorkFeature/TransientWorkplaneSelection.h"
#include "Scene/Selector/FilterItem.h"

class QVxTransientWorkplaneFilter : public QVxFilterItemFor<QVxTransientWorkplaneSelection>
{
public:
    QVxTransientWorkplaneFilter();

protected:
    bool Admits(const QVxTransientWorkplaneSelection& plane) override { return plane.IsInModel(); }
};
