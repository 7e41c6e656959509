// The step in which the user picks a part of the triad, to drag it or to enter values for it.
#pragma once

#include "Command/MoveRotate/XfmMoveData.h"
#include "Scene/Selector/SelectorState.h"
#include "ZOUI/Command/KeyTranslator.h"

class QVx3dXfmDlgState;

class QVx3dXfmTriadSelectorState : public QVxSelectorState, public ZOxKeyTranslator
{
    DECLARE_MESSAGE_MAP()

public:
    QVx3dXfmTriadSelectorState(QVx3dXfmDlgState& state, QVx3dXfmMoveData& data, SmartPtr<ZOxSelectionSet> selections);
    ~QVx3dXfmTriadSelectorState() override;

    YUxEventTarget* OnActivate() override;
    YUxTargetStatus OnSelect(const SmartPtr<VOxSelection>& candidate,
                             const SmartPtr<ZOxSelectionSet>& highlight) override;
    YUxTargetStatus OnAccept(const SmartPtr<ZOxSelectionSet>& pick, YUxEvent* event) override;
    bool OnNoSelect(YUxEvent* event) override;
    bool PreTranslateMessage(const MSG& message) override;

private:
    void SelectTriadPart(WAxTriadTypes::EHotZone zone);
    void ShowPrompt(); // for the selected part
    void SetPrompt(UINT cursor, UINT message);

    QVx3dXfmDlgState& m_state;
    QVx3dXfmMoveData& m_data;
    SmartPtr<ZOxSelectionSet> m_triadSelectionSet; // the picked part
    std::unique_ptr<ZOxSelectionFilter> m_ownFilter;
};
