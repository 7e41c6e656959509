// Filter items that admit the marker of a centre of gravity, its planes and its point.
#pragma once

#include "QvSrv/Selection/WorkFeature/COGSelection.h"
#include "Scene/Selector/FilterItem.h"
#include "Scene/Work/COGSelection.h"

class QVxCOGTypeFilter : public ZOxTypeFilterItem
{
public:
    QVxCOGTypeFilter() : ZOxTypeFilterItem(typeid(QVxCOGSelection), 0, true) {}

    // Even when it is switched off.
    bool Qualify(const SmartPtr<ZOxSelection>& selection) override
    {
        return dynamic_cast<const QVxCOGSelection*>(selection.get());
    }
};

class QVxCOGWorkplaneFilter : public QVxFilterItemFor<QVxCOGWorkplaneSelection>
{
public:
    QVxCOGWorkplaneFilter();

protected:
    bool Admits(const QVxCOGWorkplaneSelection& plane) override { return plane.IsInModel(); }
};

class QVxCOGWorkpointFilter : public QVxFilterItemFor<QVxCOGWorkpointSelection>
{
public:
    QVxCOGWorkpointFilter();

protected:
    bool Admits(const QVxCOGWorkpointSelection& point) override { return point.IsInModel(); }
};
