// The filter item that admits coordinate systems.
#pragma once

#include "QvSrv/Selection/WorkFeature/UCSSelection.h"
#include "Scene/Selector/FilterItem.h"

// The base class handles the texts and subtypes, while Admits turns away a coordinate system that
// isn't in the model.
class QVxUCSFilter : public QVxFilterItemFor<QVxUCSSelection>
{
public:
    enum ESubType : uint32_t
    {
    };

    explicit QVxUCSFilter(uint32_t subtypes = 0);

protected:
    bool Admits(const QVxUCSSelection& system) override { return system.IsInModel(); }
};
