// The filter item that admits whole parts.
#pragma once

#include "QvSrv/Selection/Part/PartSelection.h"
#include "Scene/Selector/FilterItem.h"

class QIxPartFilter : public QVxFilterItemFor<QIxPartSelection>
{
public:
    // A sheet-metal part may show its flat pattern instead of the folded model. One of the two is picked.
    enum ESubType : uint32_t
    {
        AnyPart = 0x1,
        ExceptShown = 0x2,  // what the part shows at present
        ExceptHidden = 0x4, // the other one
        OnlyFlatPatterns = 0x8,
        ExceptFlatPatterns = 0x10,
    };

    explicit QIxPartFilter(uint32_t subtypes = AnyPart);

protected:
    bool Admits(const QIxPartSelection& selection) override;
};
