// Connects a field of a panel with the value of a triad that it edits: the triad goes along when the user works in the
// field, and says which texts are allowed.
#pragma once

#include "Command/Input/ModifierField.h"
#include "Control/Dimension/RVECController.h"
#include "Control/ValueEntry/SavedSelection.h"
#include "JAx/Async.h"

class QVxWAxRVECState;
class WAxTriad;

// Hears what the field and its controller report.
class QVxWAxRvecUiEventSink : public CCmdTarget, public JAxQOxAsyncSupport
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxWAxRvecUiEventSink(QVxWAxRVECState& state) : m_state(state) {}

private:
    void OnParameterTouched(const QVxRVECPickData* pick);
    void OnMeasured(const QVxRVECData* data);
    void OnMeasureStarted();
    void OnMeasureEnded();
    void OnShowDimensions();
    void OnDimensionsShown();
    void OnControllerEnded();
    void OnControllerWanted();
    void OnEntered();
    void OnLeft();
    void OnMenuOpening();
    void OnTextChanged(QVxValueTextChange* change);
    void OnRangeCheck(QVxValueRangeCheck* check);
    void OnDestroyed();

    QVxWAxRVECState& m_state;
    bool m_isShowingDimensions = false;
};

class QVxWAxRVECState
{
public:
    static QVxRealEditCtrlBase* GetEditOf(CWnd* control); // null when it isn't a value edit and has none
    // Without a value edit the state has no field.
    QVxWAxRVECState(CWnd* control, WAxTriad& triad, uint32_t dimension);
    QVxWAxRVECState(const QVxWAxRVECState&) = delete;
    QVxWAxRVECState& operator=(const QVxWAxRVECState&) = delete;

    QVxRealEditCtrlBase* GetEdit() const { return m_edit; }
    void SetEdit(QVxRealEditCtrlBase* edit); // not owned; null: none

    QVxRVECController* GetController() { return &m_controller; } // in which the value is picked in the view
    void SetDefaultPromptCallback(std::function<CString()> callback);
    TQuRef<KYxReal> GetParameter() const; // that holds the value; may be empty
    void InsertText(const std::wstring& text);
    void CommitMRUValue();

private:
    friend class QVxWAxRvecUiEventSink;

    void WriteText(const CString& text);

    WAxTriad& m_triad;
    QVxModifierField m_field;
    QVxRealEditCtrlBase* m_edit = nullptr;
    QVxWAxRvecUiEventSink m_sink{*this};
    std::optional<std::wstring> m_pendingText;      // measured, until measuring ends
    std::optional<QVxSavedSelection> m_pendingEdit; // before the menu opened
    QVxRVECController m_controller;
};
