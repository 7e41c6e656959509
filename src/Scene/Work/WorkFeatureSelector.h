// Turn hits on work planes, axes and points into selections, with the handles that drag them.
#pragma once

#include "QvSrv/WorkaxisSelection.h"
#include "QvSrv/WorkplaneSelection.h"
#include "QvSrv/WorkpointSelection.h"
#include "VOData/DisplayListSelector.h"

// These functions only construct the selection. Testing the proxy, and asking the filter, is left
// to the caller, as OnSelection does.
SmartPtr<QVxWorkplaneSelection> MakeWorkplaneSelection(const SmartPtr<QVxWorkplaneProxy>& proxy,
                                                       const VOxScenePath& path, const PkGePoint3d& point);
SmartPtr<QVxWorkaxisSelection> MakeWorkaxisSelection(const SmartPtr<QVxWorkaxisProxy>& proxy, const VOxScenePath& path,
                                                     const PkGePoint3d& point);
SmartPtr<QVxWorkpointSelection> MakeWorkpointSelection(const SmartPtr<QVxWorkpointProxy>& proxy,
                                                       const VOxScenePath& path, const PkGePoint3d& point);

// What is hit tells by its proxy which feature it shows, so one selector serves every node.
class QVxWorkplaneSelector : public VOxDisplayListSelector
{
public:
    // Looks at the path and the type of selection only, so a refusal here saves making a
    // selection.
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    // Sets the selection to null first, and returns true only when it has put one there. The item
    // must not be null. The context may be, and the result is then false.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
};

// Differs from planes in that only the grips carry a handle: the line selects the axis without
// one.
class QVxWorkaxisSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    // A hit on a grip takes an earlier selection of the same axis out of the set, so that the
    // handle isn't lost.
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
};

// Has no grips to deal with, so a selection depends on the proxy and the filter alone.
class QVxWorkpointSelector : public VOxDisplayListSelector
{
public:
    bool OnSelectFilterTest(ZOxSelectionFilter* filter, VOxScenePath& path) override;
    using VOxDisplayListSelector::OnSelection;
    bool OnSelection(SmartPtr<VOxSelection>* selection, VOxDisplayListItem* item, VOxDLSelectionContext* context,
                     PkGePoint3d& point) override;
};
