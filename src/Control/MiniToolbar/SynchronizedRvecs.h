// One value that is shown in a mini-toolbar and, if there is one, in a dialog: what the user types into one field
// stands in the other at once, and reaches the command after a pause or when it is confirmed.
//
// Derived classes know the command: one whose toolbar has a notifier, or one with inputs that are open at once.
#pragma once

#include "Control/Dimension/RVECController.h"
#include "Control/MiniToolbar/EditUiEventSink.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "Control/ValueEntry/SavedSelection.h"
#include "JAx/ScopedFlag.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"

struct YUxEvent;
class QVxSynchronizedRvecs;
class ZOxListCtrl;

// Hears the pause, and what the value-entry controller reports.
class QVxRvecUiEventSink : public QVxEditUiEventSink
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxRvecUiEventSink(QVxSynchronizedRvecs& value) : m_value(value) {}

private:
    void OnUpdateTimer(const std::wstring& text) override;
    void CommitFromSource(int source) override;

    void OnParameterTouched(const QVxRVECPickData* pick);
    void OnMeasured(const QVxRVECData* data);
    void OnMeasureStarted();
    void OnMeasureEnded();
    void OnShowDimensions();
    void OnDimensionsShown();
    void OnControllerEnded();
    void OnControllerWanted();
    void OnEditClicked(void* edit);
    void OnEditLeft();
    void OnDialogText();
    void OnDialogEditDestroyed();
    void OnKeyInView(const YUxEvent* event);
    void OnClickInView();

    QVxSynchronizedRvecs& m_value;
    std::optional<std::wstring> m_measured;           // until measuring ends
    std::optional<QVxSavedSelection> m_beforeMeasure; // the same
    bool m_isShowingDimensions = false;
    bool m_isTouched = false; // a parameter, or what is measured, until the button is up
};

class QVxSynchronizedRvecs : public ZOxSynchronizedRvecs
{
public:
    QVxSynchronizedRvecs(ZOxRvecControllerMgr& manager, ZOxMiniToolbar& toolbar, const std::wstring& item);

    QVxMtbEditCtrl& GetMtbEditCtrl() { return m_edit; }
    const std::wstring& GetItem() const { return m_edit.GetMTBItem(); }
    void SetDialogEdit(QVxRealEditCtrlBase* edit); // the field of a dialog that shows the same value; null for none
    void InsertText(const std::wstring& text);     // over what is selected

    // --- The menu of the item
    void ShowCommandsInMenu(); // and nothing else
    void AddRecentValuesToMenu();
    void AddMenuEntry(const std::wstring& entry, const std::wstring& text);
    void AddMenuSeparator(); // unless the menu is empty or ends with one

    // --- Of the base
    void ProcessMTBEvent(ZOxMiniToolbarNotifier::EEventType type,
                         const ZOxMiniToolbarNotifier::EventArgs& args) override;
    void ProcessMTBEventForAPI(ZOxMiniToolbarNotifier::EEventType type,
                               const ZOxMiniToolbarNotifier::EventArgs& args) override;
    void ActivateInput() override;
    void UpdateMtbEditCtrl() override { m_edit.SetValueState(!IsValid(m_edit.GetValueText())); }
    void SetFocus(int source, bool selectAll) override;
    QVxRVECController* GetRVECState() override { return &m_controller; }
    void SetDialogWnd(CWnd* field, int column) override;
    bool HasListControl() const override { return m_cell.GetList() != nullptr; }
    void OnDialogEvent(bool commitsImmediately) override;
    void SetDisplayText(const std::wstring& text) override;
    void ClearDisplayText() override;
    bool IsEditInProgress() const override { return m_sink.IsUpdatePending(); }
    void CommitEditing() override { m_sink.FlushPendingUpdate(); }
    void CancelEditing() override;
    std::vector<std::wstring> GetMRUValues() const override;
    void CommitValueToMRU() override;

    void SetTextInControls(const CString& text);

protected:
    // --- The command
    virtual bool IsValid(const CString& text) { return m_edit.IsInputValueValid(text); }
    virtual void OnTyped(const CString& /*text*/) {}                       // at once
    virtual void OnValidated(const CString& /*text*/, bool /*isValid*/) {} // at once, too
    virtual void Commit(const CString& text) = 0;                          // only valid texts
    virtual CString GetCommittedText() const = 0;   // that the command has; empty when it has none yet
    virtual void ActivateState(bool keepFocus) = 0; // the user enters the value now, and may pick it in the view
    virtual void ActivateController() { ActivateState(true); } // dimensions are picked in the view next
    virtual void OnLeft() {}                                   // he is done with the menu, or with what it has started
    virtual void GeneratePreview() = 0;
    virtual void RollbackPreview() = 0;  // it could be in the way
    virtual void OnDimensionsHidden() {} // that were shown to be picked
    virtual void OnMeasuring(bool /*isStarted*/) {}
    virtual void OnKeyInView(int /*key*/, intptr_t /*flags*/) {}
    virtual void UpdateMRUNames() const {}

    ZOxRvecControllerMgr& GetManager() const { return m_manager; }
    ZOxMiniToolbar& GetToolbar() const { return m_toolbar; }
    // While one exists, what comes back from the fields and the command is ignored.
    [[nodiscard]] JAxScopedFlag BeginUpdate() { return JAxScopedFlag(m_isUpdating); }
    bool IsUpdating() const { return m_isUpdating; }
    void ShowText(const CString& text, bool isValid); // what the command has
    void OnWheel(int rotation);

private:
    friend class QVxRvecUiEventSink;

    // The cell of a dialog's list that shows the value, in the active row.
    class ListCell
    {
    public:
        ListCell() = default;
        ListCell(const ZOxListCtrl& list, int column);

        ZOxListCtrl* GetList() const; // null when there is none, or it is gone
        HWND GetEditorWindow() const; // null while the cell isn't edited
        int GetRow() const;           // -1: there is none
        CString GetText() const;      // of a list that is there
        void SetText(const CString& text) const;

    private:
        HWND m_list = nullptr;
        int m_column = -1;
    };

    enum class EStep
    {
        Typed,
        Paused, // the user may go on typing: selection and focus stay
        Committed,
    };
    void UpdateFrom(int source, EStep step);
    bool HasDialogSide() const { return m_dialogEdit || HasListControl(); }
    QVxRealEditCtrlBase* GetDialogEdit() const; // also that of the list's cell, while that is edited
    void WriteDialogSide(const CString& text, bool isValid);
    void TellTyped();
    void OnMenuEntry(const std::wstring& entry);
    void Measure();
    void ListParameters();
    void ShowDimensions();
    void EditTolerance();
    int GetSource() const; // of the field in which the user works
    QVxRealEditCtrlBase& GetEdit(int source);
    void InsertText(const std::wstring& text, const QVxSavedSelection& selection);
    void RefreshToolTip();

    ZOxRvecControllerMgr& m_manager;
    ZOxMiniToolbar& m_toolbar;
    mutable QVxMtbEditCtrl m_edit;
    QVxRealEditCtrlBase* m_dialogEdit = nullptr;
    ListCell m_cell;     // or this
    int m_typedRow = -1; // in which it stood when the user typed last
    QVxRvecUiEventSink m_sink{*this};
    bool m_isUpdating = false;
    QVxRVECController m_controller; // tells the sink and the edits until it is gone
};
