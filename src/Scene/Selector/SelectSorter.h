// Puts the candidates of a pick in order: by kind, by the drag handle they carry, by their distance from the pick.
#pragma once

#include "KU/SelectSorter.h"
#include "VO/ToleranceFigurer.h"
#include "pkge232/Geometry3d.h"

#include <initializer_list>

class QVxSelectSorter : public ZOxSelectSorter
{
public:
    QVxSelectSorter() = default;
    QVxSelectSorter(const PkGePoint3d& viewpoint, const VOxToleranceFigurer& toleranceFigurer)
        : m_viewpoint(viewpoint), m_toleranceFigurer(toleranceFigurer)
    {
    }

    void Sort(SmartPtr<ZOxSelectionSet> candidates) override;
    bool Compare(const SmartPtr<ZOxSelection>& a, const SmartPtr<ZOxSelection>& b) const override;
    virtual void SetViewpoint(const PkGePoint3d& viewpoint, const VOxToleranceFigurer& toleranceFigurer);

    // For sorters that prefer a kind: the first candidate of one of these types goes to the front.
    static void PutFirst(const SmartPtr<ZOxSelectionSet>& sorted, std::initializer_list<int32_t> types);
    static bool IsBurnThrough(const SmartPtr<ZOxSelection>& selection); // graphics of a client that win over all

    const PkGePoint3d& GetViewpoint() const { return m_viewpoint; }
    VOxToleranceFigurer GetToleranceFigurer() const { return m_toleranceFigurer; }

private:
    PkGePoint3d m_viewpoint; // distances are measured from here
    VOxToleranceFigurer m_toleranceFigurer;
};
