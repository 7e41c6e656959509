// What commands have in common that define in a dialog how a component is to be held, while its geometry is picked in
// the view.
#pragma once

#include "Command/CompInterface/OriginPreview.h"
#include "Control/Dimension/RVECController.h"
#include "QvSrv/Interface/InferenceEngine.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/TargetStateResolver.h"

class QVxEditListener;
class QVxGeomSelectionDlg;
class QVxGeomSelectionDlgState;
class QVxGeomSelectionState;
class QVxRealEditCtrl;

class QVxGeomSelectionCmd : public ZOxDocStateCmd
{
    DECLARE_MESSAGE_MAP()

public:
    QVxGeomSelectionCmd(ZOxSceneDoc* document, QVxEditListener* listener); // owned from now on
    ~QVxGeomSelectionCmd() override;

    YUxTargetResolver* GetResolver() override { return m_resolver.get(); }
    virtual QVxGeomSelectionDlgState* GetGeomSelectionDlgState() = 0;

    void AddEditListener();
    UINT GetCursorShape();

    // --- For other modules
    QVxEditListener* GetEditListener() const { return m_listener.get(); }

protected:
    void SetRootState(ZOxState* root) { m_resolver = std::make_unique<ZOxTargetStateResolver>(root); }

private:
    std::unique_ptr<QVxEditListener> m_listener;
    std::unique_ptr<ZOxTargetStateResolver> m_resolver;
};

// Nothing can be picked while it runs. Enter and Esc in the view are the dialog's OK and Cancel.
class QVxGeomSelectionEventTarget : public ZOxDocEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxGeomSelectionEventTarget(QVxGeomSelectionDlgState& owner) : m_owner(owner) {}

    UINT GetCursorShape() const override;
    YUxTargetStatus OnActivate() override;
    YUxTargetStatus OnGetStatusText(YUxEvent* event) override;
    YUxTargetStatus OnKeyDown(YUxEvent* event);

private:
    QVxGeomSelectionDlgState& m_owner;
};

class QVxGeomSelectionNullState : public ZOxTargetState
{
public:
    explicit QVxGeomSelectionNullState(QVxGeomSelectionDlgState& owner) : m_target(owner) {}

    YUxEventTarget* OnActivate() override { return &m_target; }

private:
    QVxGeomSelectionEventTarget m_target;
};

// Lasts as long as the dialog. Its children are the steps in the view: picking, taking a value from there for one of
// the dialog's edits, or nothing.
class QVxGeomSelectionDlgState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    using EType = KYxAssyTypes::KYxAssyConstrType;

    explicit QVxGeomSelectionDlgState(QVxGeomSelectionCmd* command);
    ~QVxGeomSelectionDlgState() override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;

    // Null unless the picking step runs.
    virtual SmartPtr<ZOxSelectionSet> GetGeomSelectionSet() const = 0;
    virtual ZOxSelectionFilter* GetGeomSelectionFilter() const = 0;
    virtual QVxGeomSelectionState* GetGeomSelectionState() const = 0;
    virtual ZOxState* GetActiveState() const { return m_active; }

    virtual void SetConstraintType(EType type) = 0; // for picks, filters and dialog
    virtual void EnablePickComponentFirst(bool enable) = 0;
    virtual void EnableSecondSelectionButtonMenu(bool) {}
    virtual void SetAngleSolution(QVxGeomUtil::EAngleSolution solution) { m_engine->SetAngleSolution(solution); }
    virtual void ApplyInterface(JAxResult& result) = 0;
    virtual void CancelInterface() = 0;
    virtual bool ExtendSceneContextMenu(ZOxMenuContext* menu) = 0;
    virtual void ActivateSubState(ZOxState* state, int64_t reason);

    // --- What the user defines
    EType GetConstraintType() const { return m_engine->GetConstraintType(); }
    QVxGeomUtil::EAngleSolution GetAngleSolution() const { return m_engine->GetAngleSolution(); }
    bool IsOpposedSolution() const { return m_engine->IsMateOpposedSolution(); }
    void SetMateOpposedSolution(bool isOpposed, bool notify); // notify: what may be picked can be something else now
    bool IsOutsideSolution() const { return m_engine->IsTangentOutsideSolution(); }
    void SetOutsideSolution(bool isOutside) { m_engine->SetTangentOutsideSolution(isOutside); }
    bool IsOpposedInsertSolution() const { return m_engine->IsInsertOpposedSolution(); }
    void SetOpposedInsertSolution(bool isOpposed) { m_engine->SetInsertOpposedSolution(isOpposed); }
    bool IsAlignedSymmetrySolution() const { return m_engine->IsSymmetryAlignedSolution(); }
    void SetAlignedSymmetrySolution(bool isAligned) { m_engine->SetSymmetryAlignedSolution(isAligned); }
    bool IsForwardMotionSolution() const { return m_engine->IsMotionForwardSolution(); }
    void SetForwardMotionSolution(bool isForward) { m_engine->SetMotionForwardSolution(isForward); }
    QVxGeomUtil::MateDirection GetMateDirection() const { return m_engine->GetMateDirection(); }
    void SetMateDirection(QVxGeomUtil::MateDirection direction) { m_engine->SetMateDirection(direction); }
    bool GetLockRotation() const { return m_engine->GetLockRotation(); }
    void FlipVectorSelection(size_t index, bool isFlipped) { m_engine->FlipVectorSelection(index, isFlipped); }

    // Texts as they are typed.
    std::wstring GetModifier() const { return m_engine->GetModifier(); }
    void SetModifier(const std::wstring& text) { m_engine->SetModifier(text); }
    std::wstring GetMinLimit() const { return m_engine->GetMinLimit(); }
    void SetMinLimit(const std::wstring& text) { m_engine->SetMinLimit(text); }
    std::wstring GetMaxLimit() const { return m_engine->GetMaxLimit(); }
    void SetMaxLimit(const std::wstring& text) { m_engine->SetMaxLimit(text); }
    bool GetUseNominal() const { return m_engine->GetUseNominal(); }
    void SetUseNominal(bool uses) { m_engine->SetUseNominal(uses); }
    bool GetUseMinLimit() const { return m_engine->GetUseMinLimit(); }
    void SetUseMinLimit(bool uses) { m_engine->SetUseMinLimit(uses); }
    bool GetUseMaxLimit() const { return m_engine->GetUseMaxLimit(); }
    void SetUseMaxLimit(bool uses) { m_engine->SetUseMaxLimit(uses); }

    const std::wstring& GetName() const { return m_name; }
    void SetName(const std::wstring& name) { m_name = name; }
    size_t GetMatchList(std::vector<std::wstring>& names) const; // replaces them; answers how many there are
    void SetMatchList(const std::vector<std::wstring>& names) { m_matchNames = names; }
    static KYxUnitComplex DefUnit(const TQuRef<KYxUnitManager>& units); // of a new value

    // --- Who takes part
    QVxGeomSelectionCmd& GetGeomSelectionCmd() const { return *m_command; }
    QVxGeomSelectionDlg* GetDialog() const { return m_dialog.get(); }
    CWnd* GetDialogBesideView() const override;
    QVxGeomSelSetObserver* GetGeomSelSetObserver() const { return m_observer.get(); }
    QVxOriginPreviewHelper& OriginPreviewHelper() { return m_originPreview; }
    void OnCommandFinishEdit();
    void OnKeyInView(WPARAM key); // Enter and Esc press the dialog's OK and Cancel

    // --- For other modules
    void SetLockRotation(bool locks) { m_engine->SetLockRotation(locks); }
    bool IsVectorSelectionFlipped(size_t index) const { return m_engine->IsVectorSelectionFlipped(index); }
    QVxInferenceEngine& GetInferenceEngine() const { return *m_engine; }
    void OnCommandApplyEdit();
    virtual bool IsFinished() const; // the dialog has ended with OK

protected:
    // --- For the derived state, which makes the dialog and the other children
    void InitRVECStates(); // once the dialog has a window
    bool IsController(const ZOxState* state) const;
    void SetDialog(std::unique_ptr<QVxGeomSelectionDlg> dialog);
    ZOxState* ActivatePending(); // it becomes the active child

    QVxGeomSelectionCmd* m_command;
    std::unique_ptr<QVxInferenceEngine> m_engine;
    std::unique_ptr<QVxGeomSelSetObserver> m_observer;
    QVxOriginPreviewHelper m_originPreview;
    std::unique_ptr<QVxGeomSelectionNullState> m_nullState;
    ZOxState* m_pending = nullptr; // the child that is to run next
    ZOxState* m_active = nullptr;
    bool m_isClosing = false; // after OK or Cancel: children that end now start nothing

private:
    int OnDialogOk();
    int OnDialogCancel();
    void OnValueTaken(); // measuring starts, or dimensions are shown
    void OnControllerWanted(QVxRealEditCtrlBase* edit);
    void OnKeyForController(YUxEvent* event);
    void OnRVECFlyout(QVxRealEditCtrl* edit);
    void ActivateController(QVxRVECController& controller);
    void End(int64_t reason);
    void OnRVECFlyoutCancelledOrMRU();

    struct Controller
    {
        UINT edit; // of the dialog, for which it takes values from the view
        QVxRVECController controller{true, nullptr};
    };

    std::unique_ptr<QVxGeomSelectionDlg> m_dialog;
    ZOxState* m_returnTo = nullptr; // after a value edit's menu
    std::array<Controller, 3> m_controllers;
    std::wstring m_name;
    std::vector<std::wstring> m_matchNames;
};
