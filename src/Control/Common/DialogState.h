// A step of a command that asks in a dialog beside the view. It lasts as long as the dialog: whichever ends first takes
// the other with it.
//
//     class WidthState : public QVxDialogState
//     {
//         bool OnOpen() override
//         {
//             SetDialog(std::make_unique<WidthDlg>(m_width, this)); // which tells this state what the user answers
//             return true;
//         }
//         void OnAnswered(bool isConfirmed) override; // the command may also look at the dialog afterwards
//     };
//
// Nothing can be picked meanwhile, unless the state gives another step for the view.
#pragma once

#include "WJ/Dialog.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/State.h"

class QVxDialogState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDialogState();
    ~QVxDialogState() override;

    // Its window exists while the step runs. The dialog stays until there is another, for what was typed into it.
    QVxDialog* GetDialog() const { return m_dialog.get(); }

    YUxEventTarget* OnActivate() final; // again after each step in the view: derive from OnOpen instead
    CWnd* GetDialogBesideView() const override { return m_dialog.get(); }
    void OnTerminate(int64_t reason) override; // the step has ended, whoever ended it
    ZOxState* OnNextState(ZOxState* finished) final;
    ZOxState* OnPreviousState(ZOxState*) final { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

protected:
    void SetDialog(std::unique_ptr<QVxDialog> dialog); // deletes the one before
    bool IsOpen() const { return m_phase == Phase::Open; }

    virtual bool OnOpen() { return m_dialog != nullptr; } // false: there is nothing to ask
    virtual void OnAnswered(bool /*isConfirmed*/) {}      // may end the command, or go on elsewhere
    void StayOpen();                 // in OnAnswered: what the user has confirmed can't be done, and he can correct it
    virtual void OnModelChanged() {} // by undo and other commands, too
    virtual ZOxState* GetStepInView(ZOxState* /*finished*/); // what the user does there; null ends this step

    // Enter and Esc in the view press the dialog's buttons after the current message.
    void OnKeyInView(WPARAM key);

private:
    class ModelObserver;
    class WaitingTarget : public ZOxDocEventTarget
    {
        DECLARE_MESSAGE_MAP()

    public:
        explicit WaitingTarget(QVxDialogState& owner) : m_owner(owner) {}
        YUxTargetStatus OnActivate() override;
        YUxTargetStatus OnGetStatusText(YUxEvent* event) override;
        YUxTargetStatus OnKeyDown(YUxEvent* event);

    private:
        QVxDialogState& m_owner;
    };
    class WaitingState : public ZOxTargetState
    {
    public:
        explicit WaitingState(QVxDialogState& owner) : m_target(owner) {}
        YUxEventTarget* OnActivate() override { return &m_target; }

    private:
        WaitingTarget m_target;
    };
    enum class Phase
    {
        Closed,
        Open,
        Answered, // the step is about to end
    };

    void OnConfirmed() { End(true); }
    void OnCancelled() { End(false); }
    void End(bool isConfirmed);

    std::unique_ptr<QVxDialog> m_dialog;
    std::unique_ptr<ModelObserver> m_modelObserver; // while the dialog is open
    WaitingState m_waiting{*this};
    Phase m_phase = Phase::Closed;
};
