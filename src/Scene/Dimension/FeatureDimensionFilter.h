// Admits dimensions of features, and those of sketches in space.
#pragma once

#include "Scene/Dimension/FeatureDimensionSelection.h"
#include "Scene/Selector/FilterItem.h"

class QVxFeatureDimensionFilter : public QVxNamedFilterItem
{
public:
    explicit QVxFeatureDimensionFilter(const std::type_info& type = typeid(QVxFeatureDimensionSelection),
                                       uint32_t subtypes = 0);

    using QVxNamedFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};
