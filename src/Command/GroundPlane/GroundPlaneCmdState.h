// The root of the states in which the user edits the plane under the model: runs its dialog once.
#pragma once

#include "Command/GroundPlane/GroundPlaneDlgState.h"

class QVxGroundPlaneCmdState : public ZOxComplexState
{
public:
    SmartPtr<ZOxSelectionSet> GetSelectionSet() const { return m_dlgState.GetSelectionSet(); }
    ZOxSelectionFilter* GetSelectionFilter() { return m_dlgState.GetSelectionFilter(); }

    ZOxState* OnNextState(ZOxState* finished) override { return finished ? nullptr : &m_dlgState; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }

private:
    QVxGroundPlaneDlgState m_dlgState;
};
