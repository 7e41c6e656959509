// The filter item that admits graphics of applications, and the features that stand for them.
#pragma once

#include "VOData/FilterItem.h"

class VOxCustomGraphicsFilter : public VOxTypeFilterItem
{
public:
    explicit VOxCustomGraphicsFilter(uint32_t subtypes = 0);

    bool GetString(int index, CString& text) override;
    bool GetString(CString& text) override;
    size_t GetCount() override { return 1; }
    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override;
};
