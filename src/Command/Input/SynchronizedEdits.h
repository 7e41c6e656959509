// What an interactor's toolbar shows of its inputs: values of modifiers, and plain texts of editors.
#pragma once

#include "Command/Input/ModifierField.h"
#include "Control/MiniToolbar/SynchronizedRvecs.h"
#include "MFC/Wnd.h"
#include "ZOUI/Interaction/RvecDataSource.h"

class QVxWAxSynchronizedRvecs : public QVxSynchronizedRvecs
{
public:
    using QVxSynchronizedRvecs::QVxSynchronizedRvecs;

    void ProcessMTBEvent(ZOxMiniToolbarNotifier::EEventType type,
                         const ZOxMiniToolbarNotifier::EventArgs& args) override;
    const WAxInput* GetInput() const override { return m_source.Modifier(); }
    bool IsOf(const WAxInput* input, uint32_t dimension) const override;
    void SetDataSource(const ZOxRvecDataSource* source) override;
    void OnInputEvent(const WAxEventArgs& args) override;
    void CommitValueToMRU() override;

    void ShowValue(); // as the modifier has it

private:
    QVxModifierField GetField() const { return {m_source.Modifier(), m_source.Dimension()}; }

    bool IsValid(const CString& text) override;
    void OnValidated(const CString& text, bool isValid) override;
    void Commit(const CString& text) override;
    CString GetCommittedText() const override;
    void ActivateState(bool keepFocus) override { GetField().Activate(keepFocus); }
    void ActivateController() override { GetField().ActivateToPick(); }
    void OnLeft() override { GetField().ReturnToPrimaryState(); }
    void GeneratePreview() override { GetField().MakePreview(); }
    void RollbackPreview() override { GetField().RemovePreview(); }
    void OnDimensionsHidden() override;
    void OnMeasuring(bool isStarted) override { GetField().OnMeasuring(isStarted); }
    void UpdateMRUNames() const override;

    WAxRvecModifierDataSource m_source;
};

// A text without a meaning. The editor gets it when the user pauses, or leaves the field.
class QVxSynchronizedEdits : public ZOxSynchronizedRvecs
{
public:
    QVxSynchronizedEdits(ZOxMiniToolbar& toolbar, std::wstring item) : m_toolbar(toolbar), m_item(std::move(item)) {}

    void ProcessMTBEvent(ZOxMiniToolbarNotifier::EEventType type,
                         const ZOxMiniToolbarNotifier::EventArgs& args) override;
    void SetDialogWnd(CWnd* field, int) override { m_dialogField = field ? field->m_hWnd : nullptr; }
    void OnDialogEvent(bool commitsImmediately) override;
    const WAxInput* GetInput() const override { return m_source.Editor(); }
    bool IsOf(const WAxInput* input, uint32_t) const override { return input && input == m_source.Editor(); }
    void SetDataSource(const ZOxRvecDataSource* source) override;
    void OnInputEvent(const WAxEventArgs& args) override;
    void SetFocus(int source, bool selectAll) override;
    bool IsEditInProgress() const override { return m_sink.IsUpdatePending(); }
    void CommitEditing() override { m_sink.FlushPendingUpdate(); }
    void CancelEditing() override;

    // --- Only for values
    void ActivateInput() override {}
    void UpdateMtbEditCtrl() override {}
    std::vector<std::wstring> GetMRUValues() const override { return {}; }
    void CommitValueToMRU() override {}

private:
    class Sink : public QVxEditUiEventSink
    {
    public:
        explicit Sink(QVxSynchronizedEdits& edits) : m_edits(edits) {}

    private:
        void CommitFromSource(int source) override { m_edits.UpdateFrom(source, true); }

        QVxSynchronizedEdits& m_edits;
    };

    void UpdateFrom(int source, bool commit);
    void ShowText(const std::wstring& text); // in both fields

    ZOxMiniToolbar& m_toolbar;
    std::wstring m_item;
    HWND m_dialogField = nullptr; // may be gone
    WAxEditEditorDataSource m_source;
    Sink m_sink{*this};
    bool m_isUpdating = false;
};

// For the item of a toolbar that stands for the source.
std::unique_ptr<ZOxSynchronizedRvecs> MakeSynchronizedEdits(const ZOxRvecDataSource& source,
                                                            ZOxRvecControllerMgr& manager, ZOxMiniToolbar& toolbar,
                                                            const std::wstring& item);
