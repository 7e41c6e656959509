// One value that is shown in a mini-toolbar and, if there is one, in a dialog: what the user types into one field
// stands in the other at once, and reaches the command after a pause or when it is confirmed.
#pragma once

#include "Control/Dimension/RVECController.h"
#include "Control/MiniToolbar/EditUiEventSink.h"
#include "Control/MiniToolbar/MtbEditCtrl.h"
#include "ZOUI/RvecControllerMgr.h"

class QVxNonWAxMiniToolbar;
struct YUxEvent;
class QVxSynchronizedRvecs;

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
    void OnEditClicked(void* edit);
    void OnDialogText();
    void OnDialogEditDestroyed();
    void OnKeyInView(const YUxEvent* event);
    void OnClickInView();

    QVxSynchronizedRvecs& m_value;
    std::optional<std::wstring> m_measured; // until measuring ends
    bool m_isTouched = false;               // a parameter, until the button is up
};

class QVxSynchronizedRvecs : public ZOxSynchronizedRvecs
{
public:
    QVxSynchronizedRvecs(ZOxRvecControllerMgr& manager, QVxNonWAxMiniToolbar& toolbar, const std::wstring& item);

    QVxMtbEditCtrl& GetMtbEditCtrl() { return m_edit; }
    QVxRVECController& GetRVECState() { return m_controller; } // lets the value be picked in the view
    void SetDialogEdit(QVxRealEditCtrlBase* edit); // the field of a dialog that shows the same value; null for none

    // --- Of the base
    void ProcessMTBEvent(ZOxMiniToolbarNotifier::EEventType type,
                         const ZOxMiniToolbarNotifier::EventArgs& args) override;
    void ActivateInput() override;
    void UpdateMtbEditCtrl() override { m_edit.SetValueState(!m_edit.IsCurrentValueValid()); }
    void SetFocus(int source, bool selectAll) override;
    bool IsEditInProgress() const override { return m_sink.IsUpdatePending(); }
    void CommitEditing() override { m_sink.FlushPendingUpdate(); }
    void CancelEditing() override;
    std::vector<std::wstring> GetMRUValues() const override;
    void CommitValueToMRU() override;

    void SetTextInControls(const CString& text);

private:
    friend class QVxRvecUiEventSink;

    void OnDialogEvent();
    enum class EStep
    {
        Typed,
        Paused, // the user may go on typing: selection and focus stay
        Committed,
    };
    void UpdateFrom(int source, EStep step);
    void WriteDialogEdit(const CString& text, bool isValid);
    void OnWheel(int rotation);
    void OnMenuEntry(const std::wstring& entry);
    void ListParameters();
    void ShowDimensions();
    void EditTolerance();
    void InsertText(const std::wstring& text); // over what is selected
    void RefreshToolTip();

    ZOxRvecControllerMgr& m_manager;
    QVxNonWAxMiniToolbar& m_toolbar;
    QVxMtbEditCtrl m_edit;
    QVxRealEditCtrlBase* m_dialogEdit = nullptr;
    QVxRvecUiEventSink m_sink{*this};
    CString m_committedText; // what the command knows
    bool m_isUpdating = false;
    QVxRVECController m_controller; // tells the sink and the edits until it is gone
};
