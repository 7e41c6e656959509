// The part of a control that takes what was typed over when the user is done with it: with Enter, or by going to
// another control of the dialog. Esc brings the last value back.
#pragma once

#include "Control/ValueEntry/EnhancedCtrls.h"

class QVxCommittingCtrl
{
public:
    // Takes what was typed, or goes back to the last value. False: it can't be taken.
    virtual bool OnEndEditHandler(bool commit) = 0;
    virtual bool IsValid(bool showErrors) = 0; // whether it could be taken

    // For a dialog that is confirmed. Its fields may hold what nobody has looked at yet: the user can leave them for
    // Cancel, and then choose OK. False: something can't be taken, and the user is back at it.
    static bool CommitAll(const CWnd& dialog);
    bool CommitOrGoBack();
    bool CanBeTaken(); // the same without a word, and nothing is taken
    // Somebody else has just told the user what is wrong, and brought him back.
    void NoteRefused() { m_leaving = nullptr; }

protected:
    using MsgData = QVxEnhancedCtrls::EnhCtrlMsgData;

    explicit QVxCommittingCtrl(CWnd& control) : m_control(control) {}
    ~QVxCommittingCtrl() = default;

    // To be called for keys, for the loss of the focus, when the list of a box has closed, and for the message that
    // follows from both.
    bool OnEndKey(UINT key); // whether it has been used up
    void OnFocusLost();
    void OnListClosed();
    LRESULT HandleLostFocus(WPARAM, LPARAM window);

    virtual bool IsEdited() const = 0;                                // there is something that Esc takes back
    virtual bool CommitOnLeaving() { return OnEndEditHandler(true); } // false: the user should go back
    virtual bool IsValidationSkipped();

    MsgData Ask(UINT message, double value = 0) const; // the dialog, which may destroy the control

private:
    void Send(CWnd* receiver, UINT message, MsgData& data) const;
    void CommitSoon(const CWnd* next);
    void BringUserBack(CWnd* from);
    bool IsOtherWrong() const; // the control that the user has gone to

    CWnd& m_control;
    HWND m_leaving = nullptr; // the control's window, from the loss of the focus until that is handled
};
