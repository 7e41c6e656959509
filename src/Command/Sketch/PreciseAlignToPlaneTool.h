// The step in which the user picks a plane for the points that are typed in space.
#pragma once

#include "KU/SelectionFilter.h"
#include "QvSrv/Triad/PreciseInputBase.h"
#include "Scene/Selector/SelectorState.h"

class QVxGeometrySelection;

class QVxPreciseAlignToPlaneTool : public QVxSelectorState
{
public:
    explicit QVxPreciseAlignToPlaneTool(QVxPreciseInputBase& input);
    ~QVxPreciseAlignToPlaneTool() override;

    static void InitFilter(ZOxSelectionFilter& filter);
    // From the coordinates of the plane to those of the part that is edited; false when the selection has no plane.
    static bool ProcessSelection(const SmartPtr<QVxGeometrySelection>& selection, PkGeMatrix3d& toPart);

    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    void OnTerminate(int64_t reason) override;

private:
    QVxPreciseInputBase& m_input;
    ZOxSelectionFilter m_ownFilter;
};
