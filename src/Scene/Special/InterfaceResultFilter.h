// The filter item that admits what came of component interfaces that match.
#pragma once

#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "VOData/FilterItem.h"

class QVxInterfaceResultFilter : public VOxTypeFilterItem
{
public:
    QVxInterfaceResultFilter() : VOxTypeFilterItem(QVxInterfaceResultSelectUtil::GetSelectionClass(), 0, true) {}

    using VOxTypeFilterItem::Qualify;
    bool Qualify(const SmartPtr<VOxSelection>& selection) override
    {
        return IsActive() && QVxInterfaceResultSelectUtil::IsInterfaceResultSel(selection);
    }
};
