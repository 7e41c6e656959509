// Carries one analysis from the start of its command until it is stored or thrown away: opens its dialog, lets the user
// pick when the dialog asks for it, and makes the change request.
#pragma once

#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "KU/SelectionSetMgr.h"
#include "QvSrv/Analysis/AnalysisData.h"
#include "ZOUI/Command/State.h"

#include <functional>
#include <memory>

class QVxATCmdState;
class QVxATDialog;
class QVxATDraftAxisSelState;
class QVxATSelState;
class QVxATSelectionObserver;
class QVxEditListener;
class QVxSelectorState;
class QVxWorkplaneProxy;
class QVxWorkplaneSelection;

// What the state makes for a kind of analysis. Each kind registers itself in the source of its dialog.
class QVxATKind
{
public:
    using MakeDialog = std::function<std::unique_ptr<QVxATDialog>(QVxATCmdState&, QVxATData&)>;
    // Null: the usual one, which picks faces and features.
    using MakePicking =
        std::function<std::unique_ptr<QVxATSelState>(QVxATCmdState&, QVxATData&, const SmartPtr<ZOxSelectionSet>&)>;

    QVxATKind(QVxATData::ATTYPE type, MakeDialog makeDialog, MakePicking makePicking = {});
    QVxATKind(const QVxATKind&) = delete;
    QVxATKind& operator=(const QVxATKind&) = delete;
    ~QVxATKind();

    static const QVxATKind* Find(QVxATData::ATTYPE type);

    const QVxATData::ATTYPE type;
    const MakeDialog makeDialog;
    const MakePicking makePicking;
};

class QVxATCmdState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    static constexpr const wchar_t* kSelSetName = L"ATSelSetName";
    static constexpr const wchar_t* kDraftAxisSelSetName = L"ATDraftAxisSelSetName";

    QVxATCmdState();
    ~QVxATCmdState() override;

    void SetData(QVxATData* data) { m_data = data; } // of the command
    QVxATData* GetData() const { return m_data; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return m_nextState; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

    virtual bool ApplyAnalysis();  // stores it; the command goes on
    virtual bool FinishAnalysis(); // the same, and ends unless that failed
    virtual bool CancelAnalysis();

    // --- For the dialogs and the picking states
    QVxATDialog* GetDialog(); // made when it is first asked for; null for a kind that has none
    CWnd* GetDialogBesideView() const override;
    void ShowDialog(bool isShown);
    const SmartPtr<ZOxSelectionSet>& GetATSelectionSet() const { return m_selections; }
    const SmartPtr<ZOxSelectionSet>& GetDraftAxisSelectionSet() const { return m_draftAxis; }        // of drafts only
    const SmartPtr<ZOxSelectionSet>& GetAcceptedDraftAxisSet() const { return m_acceptedDraftAxis; } // the same
    QVxATSelState* GetATSelState() const { return m_picking.get(); }
    void StartFacePicking();
    void StopFacePicking();
    void StartAxisPicking();
    void StopAxisPicking();
    QVxSelectorState* GetCurrentPicking() const; // null while nothing can be picked
    bool IsFacePickingOn() const { return m_isFacePickingOn; }
    bool IsAxisPickingOn() const { return m_isAxisPickingOn; }
    // The picking state takes only what the filter admits from now on.
    void SetFaceFilter(std::unique_ptr<ZOxSelectionFilter> filter);
    void SetNextState(ZOxState* state, int64_t reason);
    // Something is picked, or was when the analysis was stored last; all bodies are another matter.
    bool HasGeometry() const;
    void OnPicksChanged();              // by whomever; the dialog is told by QVxATSelectionObserver
    void OnKeyInView(WPARAM key);       // Enter and Esc press the dialog's OK and Cancel
    void SetSliceOffset(double offset); // of a cross section, when its plane is dragged

    // --- For other modules
    static SmartPtr<QVxWorkplaneSelection> MakeWorkplaneSelection(const SmartPtr<QVxWorkplaneProxy>& plane,
                                                                  const VOxScenePath& path, const PkGePoint3d& point);

private:
    class WaitingState;

    void OnConfirmed() { FinishAnalysis(); }
    void OnCancelled() { CancelAnalysis(); }
    void OnApply() { ApplyAnalysis(); }
    JAxResult CommitAnalysis();
    JAxResult StoreAnalysis();
    JAxResult ShowAnalysis();
    void TakePicks();
    void LoadPreSelection();
    void LoadStoredPicks();
    void MakePicking();
    void MakeAxisPicking();
    void UseFilter(QVxSelectorState& picking, std::unique_ptr<ZOxSelectionFilter>& used,
                   std::unique_ptr<ZOxSelectionFilter> filter);
    void RefreshDialog(); // after the current message
    void End(int64_t reason);

    QVxATData* m_data = nullptr;
    SmartPtr<ZOxSelectionSet> m_selections, m_committed, m_draftAxis, m_acceptedDraftAxis;
    std::unique_ptr<ZOxSelectionFilter> m_filter, m_axisFilter;
    std::unique_ptr<QVxATSelState> m_picking;
    std::unique_ptr<QVxATDraftAxisSelState> m_axisPicking;
    std::unique_ptr<WaitingState> m_inert;
    std::unique_ptr<QVxATDialog> m_dialog;
    std::unique_ptr<QVxATSelectionObserver> m_observer;
    std::unique_ptr<QVxEditListener> m_editListener; // drags the plane of a cross section
    ZOxState* m_nextState = nullptr;
    bool m_isStarted = false;
    bool m_isFacePickingOn = false;
    bool m_isAxisPickingOn = false;
    bool m_keepsGeometry = false; // that of the data, as long as nothing else is picked
};
