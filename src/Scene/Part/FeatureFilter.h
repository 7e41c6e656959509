// The filter item that admits the features of parts.
#pragma once

#include "QvSrv/Selection/FeatureSelection.h"
#include "Scene/Selector/FilterItem.h"

class QIxFeatureFilter : public QVxFilterItemFor<QIxFeatureSelection>
{
public:
    enum ESubType : uint32_t
    {
        OfSurfaces = 0x1,
        OfOtherBodies = 0x2,
        DirectChildren = 0x10, // features that carry a KYxDirectFeatureChildAttr, whatever they made
        ExceptFlatPattern = 0x40,
    };

    explicit QIxFeatureFilter(uint32_t subtypes = OfSurfaces | OfOtherBodies);

protected:
    bool Admits(const QIxFeatureSelection& feature) override;
};
