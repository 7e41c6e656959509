// What the value-entry controller does with the messages of ValueDelivery.h and of its own steps.
#pragma once

#include "Control/Dimension/MeasureState.h"
#include "Control/Dimension/RVECController.h"
#include "Control/Dimension/ShowDimsState.h"
#include "Control/Dimension/TouchDimState.h"
#include "Control/ValueEntry/ValueDelivery.h"

class RVECControllerImpl : public CCmdTarget
{
    DECLARE_MESSAGE_MAP()

public:
    RVECControllerImpl(QVxRVECController& owner, bool deletesDimensions, QVxSelectorState* aggregated);
    ~RVECControllerImpl() override;

    // What isn't handled here goes on to the command's target.
    BOOL OnCmdMsg(UINT id, int code, void* data, AFX_CMDHANDLERINFO* info) override;
    void Notify(UINT id, void* data = nullptr) { OnCmdMsg(id, CN_RELAYED_EVENT, data, nullptr); }
    BOOL TellTarget(UINT id, void* data = nullptr);

    void SetEdit(QVxRealEditCtrlBase* newEdit);
    void GiveFocusBack();
    const ZOxSceneDoc* FindNamedDocument() const; // whose parameters the edit's text may name

    QVxRVECController& owner;
    TouchDimState touchState;
    ShowDimsState showState{*this};
    const std::unique_ptr<QVxRVECMeasureState> measureState = QVxRVECMeasureState::Create(); // null: nobody can measure
    ZOxState* initialState = &touchState;
    ZOxState* activeState = nullptr;
    QVxRealEditCtrlBase* edit = nullptr;
    CCmdTarget* target = nullptr;
    bool usesAlternateTarget = false;
    bool finishesOnSatisfied = false;
    const bool deletesDimensions;
    QVxRVECController::EMeasureType measureType = QVxRVECController::MeasureByValue;
    bool measuresAcrossDocuments = false;
    double cachedValue = std::numeric_limits<double>::max();

private:
    void OnParameterTouched(QVxRVECPickData* pick);
    void OnMeasure(const QVxSendRVECData* request);
    void OnMeasured(QVxReceiveRVECData* answer);
    void OnMeasureEnded();
    void OnShowDimensions();
    void OnTolerance();
    void OnTextChanged(void* change);
    void OnEditDestroyed();
    void OnLockSelection() {}             // the edits of this library keep their selection by themselves
    bool PutIn(const std::wstring& text); // false: there is no edit for it

    CString m_cachedText; // selected in the edit when it was attached
};
