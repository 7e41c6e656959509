// The base of the modeling dialogs: tells whoever opened it what the user does, and lets the contextual commands (OK,
// Cancel, Apply) press its buttons.
#pragma once

#include "JAx/Async.h"
#include "MFC/Idle.h"
#include "MFC/ToolTipCtrl.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Dialogs/Dialog.h"

#include <span>

// Sent to the dialog's notify target with the code CN_RELAYED_EVENT. Enter and Esc in a view mean the first two.
enum EDialogNotification : UINT
{
    DIALOG_CANCELLED = 24822,
    DIALOG_CONFIRMED = 24823,
    DIALOG_APPLY = 34619,
    DIALOG_FOCUS_CHANGED = 34620, // QVxDialogFocusChangeData
    DIALOG_CHANGED = 34621,       // another value is to be shown
};

// A button that a contextual command presses.
struct QVxDialogContextualCommandPair
{
    UINT buttonId;
    UINT commandId;
    bool showsText;      // the command is called as the button
    UINT stateControlId; // the command is available while this control is; 0: while the dialog is visible
};

class QVxDialog : public ZOxDialog, public JAxQOxAsyncSupport, private JAxIdle, private ZOxQOxContextualCommandsProvider
{
    DECLARE_DYNAMIC(QVxDialog)
    DECLARE_MESSAGE_MAP()

public:
    // The notify target may be null, and may destroy the dialog when it hears that it is confirmed or cancelled.
    explicit QVxDialog(UINT templateId, CCmdTarget* notifyTarget = nullptr, CWnd* parent = nullptr)
        : ZOxDialog(templateId, parent), m_notifyTarget(notifyTarget)
    {
    }
    ~QVxDialog() override;

    virtual BOOL CreateModeless(); // over the main window; whoever opens the dialog shows it

    CCmdTarget* GetNotifyTarget() const { return m_notifyTarget; }
    CToolTipCtrl& GetToolTip() { return m_toolTip; }         // for the dialog's controls
    UINT GetActiveCtrlID() const { return m_activeControl; } // that has the focus, or had it last
    void NoteActiveControl();                                // idle turns do it too

    // For the notify target while it hears DIALOG_CONFIRMED: what was entered can't be done, and the user knows why.
    virtual void StayOpen() { m_staysOpen = true; }

    // To the form above the divider, or back to the whole dialog.
    virtual void ExpandDialog(UINT dividerId, BOOL expand);
    virtual void ExpandDialogWindow(UINT dividerId, BOOL expand); // only the size

    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;
    void OnDestroy();

protected:
    virtual std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const { return {}; }
    virtual void OnActiveControlChange(UINT oldId, UINT newId) {} // the focus has moved; 0: there was none
    BOOL NotifyTarget(UINT id, void* data = nullptr);

private:
    bool OnIdle(int count) override;
    const QVxDialogContextualCommandPair* FindCommand(UINT id) const;
    bool IsCommandAvailable(UINT id) override;
    bool ExecuteCommand(UINT id) override;
    bool UpdateCommandUI(UINT id, CCmdUI* ui) override;

    CCmdTarget* m_notifyTarget;
    CToolTipCtrl m_toolTip;
    UINT m_activeControl = 0;
    UINT m_lastField = 0;     // that was the active one before OK
    bool m_staysOpen = false; // although it was confirmed
};
