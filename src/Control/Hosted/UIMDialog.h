// The panel of a command. What the user decides with its buttons reaches the command's state after the current message:
// as DIALOG_CONFIRMED, DIALOG_APPLIED or DIALOG_CANCELLED.
#pragma once

#include "Control/Hosted/UIMDialogShared.h"
#include "Pravik/Dialog.h"
#include "WJ/Dialog.h"

class QVxUIMDialog;
class QVxUIMDialogState;
struct JEVxSelectButtonNotification;

constexpr UINT DIALOG_APPLIED = 24693; // beside those of EDialogNotification

// Lets contextual commands press the buttons of panels. The first panel that is visible and has the command serves it.
class QVxUIMDialogContextualCommandsProvider : public ZOxQOxContextualCommandsProvider
{
public:
    QVxUIMDialogContextualCommandsProvider();
    ~QVxUIMDialogContextualCommandsProvider() override;

    void Register(QVxUIMDialog* dialog); // once, however often it is called
    void Unregister(QVxUIMDialog* dialog) { std::erase(m_dialogs, dialog); }

    bool IsCommandAvailable(UINT id) override { return FindDialogEntry(id).entry != nullptr; }
    bool ExecuteCommand(UINT id) override;
    bool UpdateCommandUI(UINT id, CCmdUI* ui) override;

private:
    struct Found
    {
        QVxUIMDialog* dialog = nullptr;
        const QVxDialogContextualCommandPair* entry = nullptr;
    };
    Found FindDialogEntry(UINT id) const;

    std::vector<QVxUIMDialog*> m_dialogs;
};

class QVxUIMDialog : public JEVxDialog, public QVxUIMDialogShared
{
public:
    // The target is the command's dialog state as a rule, and outlives the panel.
    QVxUIMDialog(std::wstring name, UINT templateId, CCmdTarget* target);
    ~QVxUIMDialog() override;

    void DisconnectCmdTarget(); // it is going
    static QVxUIMDialogContextualCommandsProvider& GetContextualCommandsProvider();

    bool GetDlgItemFloat(UINT id, float& value) const; // false: the item has no number

    virtual ZOxSceneDoc* GetDocumentHandle() const; // in which the panel works
    // Which button each contextual command presses, and the control that must be there for it.
    virtual std::span<const QVxDialogContextualCommandPair> GetContextualCommands() const { return {}; }
    void OnMarkingMenuInteraction(); // one of these was chosen

    // --- Of the platform
    int Create() override;
    JEVxBuiltInPresetUnits GetDocumentUnits() override { return GetDocumentPresetUnits(GetDocumentHandle()); }
    void GetHUDPosition(double& vertical, double& horizontal) override;
    void OnCommandExit() override;
    void OnPreCommitByEnter() override;
    void OnPreCancelByESC() override;
    void OnApply() override;
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info) override;

    // --- For other modules
    CCmdTarget* GetCmdTarget() const { return m_target; }
    void SetDlgItemFloat(UINT id, float value);

protected:
    virtual void GetHUDModelPosition(PkGePoint3d& /*point*/) const {} // beside which the command's fields stand
    virtual void OnActiveControlChange(UINT /*id*/) {}                // the user goes on in another control
    virtual void OnDialogControlEnter(UINT /*id*/) {}                 // a control has the focus
    virtual void OnSelectButtonClicked(JEVxSelectButtonNotification& notification);

    void OnOK() override;
    void OnCancel() override;

private:
    bool PrepareCommit();

    ZOxSceneDoc* m_document = nullptr; // that was active when the panel opened
    CCmdTarget* m_target;
    QVxUIMDialogState* m_state; // the same, if it is one
};
