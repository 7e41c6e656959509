// The step in which the user picks a feature, whose dimensions are then shown so that one of them can be touched.
#pragma once

#include "KU/SelectionFilter.h"
#include "Scene/Selector/SelectorState.h"
#include "Windows/Message.h"

class RVECControllerImpl;

class ShowDimsState : public QVxSelectorState
{
public:
    explicit ShowDimsState(RVECControllerImpl& controller) : m_controller(controller) { SetUseStatusStr(true); }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    // Only features of what is being edited: others have parameters of their own.
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event) override;

private:
    RVECControllerImpl& m_controller;
    SmartPtr<ZOxSelectionSet> m_picks = MakeCounted<ZOxSelectionSet>();
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter; // these two while the state runs
    std::unique_ptr<MessageTranslator> m_keys;
};
