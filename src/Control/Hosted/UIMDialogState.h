// The states of commands that have a panel: one that looks after the panel, and one that also runs the picking steps
// behind the panel's select buttons.
//
// A derived state creates its panel with itself as the target, and handles what the panel posts: DIALOG_CONFIRMED,
// DIALOG_APPLIED and DIALOG_CANCELLED.
#pragma once

#include "ZOSrv/MVZ.h"
#include "ZOUI/Command/State.h"

#include <memory>

class QVxInertSelector;
class QVxUIMCommand;
class QVxUIMDialog;
struct JEVxSelectButtonNotification;

class QVxUIMDialogState : public ZOxComplexState
{
public:
    explicit QVxUIMDialogState(QVxUIMCommand* owner);
    ~QVxUIMDialogState() override;

    QVxUIMDialog* GetDialog() const { return m_dialog; } // null while there is none

    void OnEnterToCommit();
    void OnEscToCancel();
    // The command has executed its request. Done: the command doesn't wait for anything else.
    void OnPostExecuteRequest(bool hasSucceeded, bool isDone);

    CWnd* GetDialogBesideView() const override;
    void OnTerminate(int64_t reason) override;

    // --- For other modules
    bool IsCanceled() const { return m_isCanceled; }
    void SetCanceled(bool canceled) { m_isCanceled = canceled; }

protected:
    virtual ZOxMVZ::EPreviewValidity MVZGetPreviewValidity() const { return ZOxMVZ::UnknownPreview; }
    void MVZSendEndData();
    void MVZSetEndData(ZOxMVZ::ECommandEndReason reason, bool isByShortcut)
    {
        m_end.reason = reason;
        m_end.isByShortcut = isByShortcut;
    }

private:
    friend class QVxUIMDialog;

    QVxUIMCommand* m_owner;
    QVxUIMDialog* m_dialog = nullptr; // sets itself
    bool m_isCanceled = false;
    ZOxCommandEndMVZData m_end; // how the command is about to end
};

class QVxUIMComplexState : public QVxUIMDialogState
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxUIMComplexState(QVxUIMCommand* owner);
    ~QVxUIMComplexState() override;

    ZOxState* GetSelStateForButton(UINT buttonId) const; // null when there is none

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    // --- For other modules
    QVxInertSelector* InertState() const { return m_inertSelector.get(); } // null before the first activation

protected:
    void Run(ZOxState& step); // in the place of the one that runs

private:
    void OnSelectButtonClicked(JEVxSelectButtonNotification* notification);

    ZOxState* m_nextState = nullptr; // that the user has just chosen
    bool m_isEnding = false;         // the user has cancelled a step, and with it the command
    std::unique_ptr<QVxInertSelector> m_inertSelector;
};
