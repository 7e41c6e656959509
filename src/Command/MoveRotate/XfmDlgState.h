// What happens while the user moves and turns something with a triad: picks a segment of the triad, drags it or types
// a value, takes steps back, and ends with a button of the mini-toolbar.
//
// Two triads are shown: the main one stands where the last accepted step left it, the preview where the pending one
// would take it. All of this lasts as long as the command's state runs.
#pragma once

#include "Command/MoveRotate/XfmMoveData.h"
#include "KU/SelectionSet.h"
#include "VOData/ScenePath.h"
#include "ZOUI/Command/State.h"
#include "tqu/Owned.h"

class QVx3dXfmAxialMoveManipulator;
class QVx3dXfmAxialRotateManipulator;
class QVx3dXfmCmdState;
class QVx3dXfmDlgStateTxnObserver;
class QVx3dXfmFreeMoveManipulator;
class QVx3dXfmLineSelectorState;
class QVx3dXfmPlanarMoveManipulator;
class QVx3dXfmPlaneSelectorState;
class QVx3dXfmPointSelectorState;
class QVx3dXfmTriadSelection;
class QVx3dXfmTriadSelectorState;
class QVxEditListener;
class QVxNonWAxMiniToolbar;

class QVx3dXfmDlgState : public ZOxComplexState
{
    DECLARE_MESSAGE_MAP()

public:
    using EHotZone = QVx3dXfmTriadNode::EHotZone;
    using EAxisType = QVx3dXfmTriadNode::EAxisType;

    explicit QVx3dXfmDlgState(QVx3dXfmCmdState& owner);
    ~QVx3dXfmDlgState() override;

    QVx3dXfmCmdState& GetCmdState() const { return m_cmdState; }
    QVx3dXfmMoveData* GetMoveData() const { return m_moveData.get(); } // null before the activation
    virtual ZOxState* GetCurrentChild() const { return m_currentChild; }
    bool IsMovingExistingObject() const;

    // --- The segment that the user has picked
    SmartPtr<QVx3dXfmTriadSelection> GetSelectedTriadSelection() const;
    EHotZone GetSelectedHotZone() const; // None when nothing is selected
    int GetSelectedHotZoneKind() const;  // see QVx3dXfmTriadSelection::GetHotZoneKind
    EAxisType GetSelectedAxisIndex() const;
    bool IsTriadStepActive() const; // the triad can be dragged

    // --- The triads
    bool HasPreviewTriad() const { return bool(m_previewTriad); }
    void CreatePreviewTriad();
    void UpdatePreviewTriad();
    void RemovePreviewTriad();
    void UpdateMainTriad();
    void HideTriadNodes();
    void ShowTriadNodes();
    TQuRef<VOxDisplayListItem> FindMainTriadItem(EHotZone zone) const;
    const VOxScenePath& GetMainTriadPath() const { return m_mainTriadPath; }

    // --- Steps
    void AcceptPendingMove();
    void FinishDragStep(bool fireEvent);
    size_t GetMoveStepCount() const { return m_history.empty() ? 0 : m_history.size() - 1; }

    // --- The mini-toolbar
    void RefreshMiniToolbar(); // its fields are those of the selected segment
    void ShowMoveValues(double x, double y, double z);
    void ShowAngleValue(double angle);
    void ShowTypedOriginPrompt();
    void RefreshTriadItems();
    void RefreshRepositionItem();
    void RefreshRedefineItem();
    void RefreshApplyItem();
    void EnableUndoItem(bool enable);

    // --- What the user does in the toolbar, the menu and with keys
    void OnOkCmd();
    void OnApplyCmd();
    void OnCancelCmd();
    void OnUndoCmd();
    BOOL OnUndoKey();
    BOOL OnUpdateUndoKey(CCmdUI* ui);
    void OnToggleRedefineCmd();
    void ToggleMoveTriadOnly();

    void OnExtendContextMenu(ZOxMenuContext* menu) override;
    bool OnContextualCmd(UINT id) override;
    bool OnUpdateContextualCmd(UINT id, CCmdUI* ui) override;

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override { return m_currentChild; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

private:
    class KeyListener;
    friend class QVx3DMoveRotateMTBNotifier;

    struct Step // as it was accepted
    {
        PkGeMatrix3d triad, object;
        bool movesTriadOnly;
    };

    // --- Children
    void SetNextChild(ZOxState* state, int64_t reason); // null ends this state, and deletes it
    void End(uint32_t button);                          // a QVx3dXfmCmdState::EButtonType
    QVx3dXfmTriadSelectorState* GetTriadSelector();
    QVx3dXfmPointSelectorState* GetPointSelector();
    QVx3dXfmLineSelectorState* GetLineSelector();
    QVx3dXfmPlaneSelectorState* GetPlaneSelector();
    ZOxState* GetReferencePicker(); // for the selected segment in redefine mode; null when it has none
    void LeaveValueEntry();

    // --- The triads
    VOxScenePath MakePath(const TQuRef<VOxSceneNode>& node) const;
    void Attach(const TQuRef<QVx3dXfmTriadNode>& node);
    void DetachTriadNode(const TQuRef<QVx3dXfmTriadNode>& node);
    void CreateMainTriad();
    void DestroyMainTriad();

    // --- Steps
    Step GetBaseStep() const;
    bool CanUndo() const;
    void AcceptWithObject();
    void CommitAppliedTransforms();
    void StopDrag();
    void Deselect();
    void SetRedefineMode(bool on);

    // --- The mini-toolbar
    void BuildMiniToolbar();
    void DestroyMiniToolbar();
    void ActivateValueField(const wchar_t* item);
    void ShowFields(uint32_t shown, uint32_t enabled); // by the hot zones that they stand for
    void ShowLengths(uint32_t fields, const PkGeVector3d& lengths);
    void ShowText(const wchar_t* item, const std::wstring& text);
    bool GoToWrongValue();                                                          // false: there is none
    bool ReadValue(const wchar_t* item, const KYxUnitComplex& unit, double& value); // otherwise marks the field
    void OnLengthValue(EAxisType axis);
    void OnXValue() { OnLengthValue(WAxTriadTypes::XAxis); }
    void OnYValue() { OnLengthValue(WAxTriadTypes::YAxis); }
    void OnZValue() { OnLengthValue(WAxTriadTypes::ZAxis); }
    void OnAngleValue();
    void OnValueCommitted();

    // --- The menu
    void OnOkMenuCmd() { OnOkCmd(); }
    void OnToggleRedefineMenuCmd() { OnToggleRedefineCmd(); }
    void OnToggleTriadOnlyMenuCmd();
    void OnToggleKeepPendingMenuCmd();
    void OnUpdateRedefine(CCmdUI* ui);
    void OnUpdateTriadOnly(CCmdUI* ui);
    void OnUpdateKeepPending(CCmdUI* ui);
    bool CanToggleRedefine() const;

    QVx3dXfmCmdState& m_cmdState;
    std::unique_ptr<QVx3dXfmMoveData> m_moveData;
    std::unique_ptr<QVxNonWAxMiniToolbar> m_miniToolbar;
    EHotZone m_valueZone{}; // whose fields are open; after a drag it isn't selected any more
    ZOxState* m_pendingChild = nullptr;
    ZOxState* m_currentChild = nullptr;
    bool m_isReady = false;  // activated
    bool m_isEnding = false; // no child follows

    TQuOwned<QVx3dXfmTriadNode> m_mainTriad, m_previewTriad;
    VOxScenePath m_mainTriadPath;
    bool m_areNodesVisible = false;
    std::unique_ptr<QVx3dXfmDlgStateTxnObserver> m_txnObserver;

    SmartPtr<ZOxSelectionSet> m_triadSelectionSet;
    std::vector<Step> m_history; // begins with the initial placement

    std::unique_ptr<QVx3dXfmTriadSelectorState> m_triadSelector;
    std::unique_ptr<QVx3dXfmPointSelectorState> m_pointSelector;
    std::unique_ptr<QVx3dXfmLineSelectorState> m_lineSelector;
    std::unique_ptr<QVx3dXfmPlaneSelectorState> m_planeSelector;

    std::unique_ptr<QVxEditListener> m_editListener;
    std::unique_ptr<QVx3dXfmAxialMoveManipulator> m_axialMoveManipulator;
    std::unique_ptr<QVx3dXfmAxialRotateManipulator> m_axialRotateManipulator;
    std::unique_ptr<QVx3dXfmPlanarMoveManipulator> m_planarMoveManipulator;
    std::unique_ptr<QVx3dXfmFreeMoveManipulator> m_freeMoveManipulator;
    std::unique_ptr<KeyListener> m_keyListener;
};
