// The filter item that admits the previews of bounding boxes and cylinders.
#pragma once

#include "QvSrv/Selection/BoundingVolumeSelection.h"
#include "Scene/Selector/FilterItem.h"

class QVxBoundingVolumeFilter : public QVxNamedFilterItem
{
public:
    // The base class is given the types of both kinds of preview, box and cylinder.
    QVxBoundingVolumeFilter()
        : QVxNamedFilterItem(kTexts, typeid(QVxBBoxPreviewSelection), typeid(QVxBoundingCylinderPreviewSelection), 0u)
    {
    }

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        // Asks only for QVxBoundingVolumePreviewSelection, not for the two types given to the
        // base. An empty selection gives false before IsA is reached.
        return IsActive() && selection && selection->IsA<QVxBoundingVolumePreviewSelection>();
    }

private:
    static constexpr Texts kTexts{L"Bounding volume Selection", {}};
};
