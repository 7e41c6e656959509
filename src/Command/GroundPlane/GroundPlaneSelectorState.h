// The steps in which the user picks and drags an edge or corner of the plane under the model, or a part of its triad.
#pragma once

#include "Scene/Selector/SelectorState.h"

class QVxGroundPlaneDlgState;

class QVxGroundPlaneSelectorState : public QVxSelectorState
{
public:
    explicit QVxGroundPlaneSelectorState(QVxGroundPlaneDlgState& owner) : m_owner(owner) {}

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override; // done with the origin
    void OnChangeSelect(const SmartPtr<ZOxSelectionSet>& highlight, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;

protected:
    void ShowPrompt(const VOxSelection* part); // null: of nothing

private:
    QVxGroundPlaneDlgState& m_owner;
};

// The origin of the triad is picked, and stays so until it was dragged, or the user turns to something else.
class QVxGroundPlaneTriadMoveState : public QVxGroundPlaneSelectorState
{
public:
    using QVxGroundPlaneSelectorState::QVxGroundPlaneSelectorState;

    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;
};
