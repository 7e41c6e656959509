// The one state that the commands for coordinate systems run. It owns what lives meanwhile: the placement, the triad
// that shows it, the drags of the triad, and the steps in which the user picks.
//
// A new system begins where the user puts the triad. On a point of the model it refers to that point, and asks for the
// directions of its axes; elsewhere the user moves and turns the triad until Enter.
#pragma once

#include "Command/UCS/UCSHUD.h"
#include "Command/UCS/UCSTriadNode.h"
#include "KU/SelectionSetObserver.h"
#include "QvSrv/WorkFeature/UCSRequestData.h"
#include "VOData/ScenePath.h"
#include "ZOUI/Command/State.h"
#include "tqu/Owned.h"

class CGUCSAssociativePlacementState;
class CGUCSDirPointSelectorState;
class CGUCSManipulator;
class CGUCSPlacementData;
class CGUCSTriadInserterState;
class CGUCSTriadSelectorState;
class CGUCSAssocDirPointSelectorState;
class QVxEditListener;
class ZOxSelectionFilter;
struct YUxEvent;

class QVxCGUCSState : public ZOxComplexState, private ZOxSelectionSetObserver
{
    DECLARE_MESSAGE_MAP()

public:
    enum EPlacement : uint8_t
    {
        Unplaced = 0,
        Free = 1,
        Associative = 2 // refers to points of the model
    };

    QVxCGUCSState();
    ~QVxCGUCSState() override;

    void SetEditMode(bool isEditing) { m_isEditing = isEditing; } // before it is activated

    // Both exist while the state runs.
    CGUCSPlacementData* GetPlacementData() const { return m_placement.get(); }
    QVxCGUCSDialog* GetDialog() const { return m_dialog.get(); }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override;
    ZOxState* OnPreviousState(ZOxState* finished) override { return OnNextState(finished); }
    void OnChildFinished(ZOxState* child, int64_t reason) override;
    void OnExtendContextMenu(ZOxMenuContext* menuContext) override;
    bool OnContextualCmd(UINT id) override;
    bool OnUpdateContextualCmd(UINT id, CCmdUI* ui) override;

    // --- Steps
    CGUCSTriadInserterState* GetTriadInserter();
    CGUCSTriadSelectorState* GetTriadSelector();
    CGUCSDirPointSelectorState* GetDirPointSelector();
    CGUCSAssociativePlacementState* GetAssociativePlacementState();
    ZOxState* GetActiveStep() const; // in which the user picks
    // Ends the running step with the code and goes on with another one, or with the given state itself.
    void SetNextStep(ZOxState* step, int64_t code);
    void KeepPick(const SmartPtr<ZOxSelectionSet>& pick); // of a point to which the system will refer

    // Of the active step; null when it isn't about picking.
    SmartPtr<ZOxSelectionSet> GetSelectionSet() const;
    ZOxSelectionFilter* GetSelectionFilter() const;

    // --- What is defined
    bool IsPartDocument() const { return m_isPart; } // a part is edited, which has points to refer to
    EPlacement ComputePlacementKind() const;
    void SetPlacementKind(EPlacement placement) { m_placementKind = placement; }
    bool IsDefinitionComplete() const;
    bool ExecuteIfComplete(); // true: the change was requested, and the steps end

    // --- Values and keys from the fields beside the cursor
    void EnsureDialogDisplayed() { m_dialog->EnsureDisplayed(); }
    void ShowDragOffsets(double x, double y, double z) { m_dialog->ShowOffsets(x, y, z); }
    void ShowDragAngle(double angle);
    bool OnValueCommitted(const ZOxHeadsUpDisplayEditField& field, const CString& text); // false: it is no such value
    bool OnValueChanged(const ZOxHeadsUpDisplayEditField& field, const CString& text);
    static CGUCSTriadNode::EHotZone GetHotZoneOfField(const ZOxHeadsUpDisplayEditField& field)
    {
        return QVxCGUCSHUD::HotZoneOfField(field);
    }
    uint32_t GetLockedFields() const { return m_lockedFields; } // by their hot zones
    void SetLockedFields(uint32_t fields) { m_lockedFields = fields; }
    int ClassifyKey(const YUxEvent& event) const;                                      // kDone, kCancel or kContinue
    bool FilterKey(const MSG* message, const ZOxHeadsUpDisplayEditField* field) const; // true: the field doesn't get it

    // --- The triad
    void SetActiveHotZone(CGUCSTriadNode::EHotZone zone, CGUCSTriadNode::EKind kind, CGUCSTriadNode::EAxisType axis);
    void ExitHotZone(bool isBack); // back: to the choice of another one
    void EndHotZoneEdit();
    bool CanManipulate(const SmartPtr<ZOxSelectionSet>& selections) const;
    SmartPtr<ZOxSelectionSet> GetTriadSegmentSelectionSet();
    uint32_t GetSelectableSegments() const { return CGUCSTriadNode::kAllSegments; }
    uint32_t GetAssociatedSegments() const; // that belong to picked points

    const VOxScenePath& GetTriadNodePath() const { return m_triadPath; }
    TQuRef<VOxDisplayListItem> FindTriadItem(CGUCSTriadNode::EHotZone zone) const;
    bool HasTriadNode() const { return bool(m_triad); }
    void CreateTriadNode(); // unless there is one
    void UpdateTriadNode();
    void RemoveTriadNode();
    void RebuildTriadNode();

    void OnDone() override;
    void OnUpdateDone(CCmdUI* ui);
    void OnCancelCommand();
    void OnRelocateTriad();
    void OnUpdateRelocateTriad(CCmdUI* ui);

private:
    void OnLost(SmartPtr<ZOxSelectionSet> picks) override;
    bool IsOwnStep(const ZOxState* step);
    bool IsPicking() const; // in one of the steps that work with the triad or with points for it
    void GoToTriadSelector();
    void ApplyTyped(const QVxCGUCSDialog::TypedValue& typed, const CString& text);
    void RemoveLastReference();
    void ExecuteRequest();
    void UpdateScene() const;

    std::unique_ptr<CGUCSPlacementData> m_placement;
    std::unique_ptr<QVxCGUCSDialog> m_dialog;
    std::unique_ptr<CGUCSTriadInserterState> m_inserter;
    std::unique_ptr<CGUCSTriadSelectorState> m_selector;
    std::unique_ptr<CGUCSDirPointSelectorState> m_dirPointSelector;
    std::unique_ptr<CGUCSAssociativePlacementState> m_associativePlacement;
    ZOxState* m_next = nullptr;
    ZOxState* m_previous = nullptr;
    ZOxState* m_current = nullptr;

    bool m_isEditing = false;
    bool m_isPart = false;
    bool m_isExecuted = false;
    EPlacement m_placementKind = Unplaced;
    uint32_t m_lockedFields = 0;

    TQuRef<VOxGroupNode> m_parent; // of the triad
    TQuOwned<CGUCSTriadNode> m_triad;
    VOxScenePath m_triadPath;
    SmartPtr<ZOxSelectionSet> m_triadSegments;
    SmartPtr<ZOxSelectionSet> m_picks; // of points to which the system will refer
    std::unique_ptr<QVxEditListener> m_editListener;
    std::vector<std::unique_ptr<CGUCSManipulator>> m_manipulators;
};

// Asks for the points that give the X and the Y axis their directions.
class CGUCSAssociativePlacementState : public ZOxComplexState
{
public:
    explicit CGUCSAssociativePlacementState(QVxCGUCSState& owner);
    ~CGUCSAssociativePlacementState() override;

    ZOxState* GetCurrentStep() const { return m_current; }

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState* finished) override { return m_current = std::exchange(m_next, nullptr); }
    ZOxState* OnPreviousState(ZOxState* finished) override { return OnNextState(finished); }
    void OnChildFinished(ZOxState* child, int64_t reason) override;

private:
    QVxCGUCSState& m_owner;
    std::unique_ptr<CGUCSAssocDirPointSelectorState> m_selector;
    ZOxState* m_next = nullptr;
    ZOxState* m_current = nullptr;
};
