// What every command for work planes, axes and points runs: the user picks, types or drags a value where the method
// takes one, and a request to make the feature results.
//
// The tool is a state without an event target. Its child is the selector while picks are missing, then one that waits
// for the value, which the user drags or types; another tool while the user makes an input on the way. When it ends
// with yux::kDone, GetRequest answers what is to be executed.
#pragma once

#include "Command/WorkFeature/CGToolOptions.h"
#include "Command/WorkFeature/CGValueEntry.h"
#include "Command/WorkFeature/Resources.h"
#include "KU/SelectionSetObserver.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "ZOUI/Command/State.h"
#include "ky/Part/Part.h"

#include <vector>

class CCmdUI;
class CRect;
class QVxCGRequest;
class QVxCGRequestPackage;
class QVxCGToolSelector;
class QVxComponentNode;
class QVxEditListener;

class QVxCGTool : public ZOxComplexState, private ZOxSelectionSetObserver
{
    DECLARE_DYNAMIC(QVxCGTool)
    DECLARE_MESSAGE_MAP()

public:
    enum EActionType : int
    {
        Create = 0,
        Redefine = 1, // makes a feature anew, from other picks
        DMUIEdit = 2, // changes the value of a plane where it is
    };

    // Under which the selections of the tool are registered with the document.
    static constexpr wchar_t kSelectionSetName[] = L"WorkfeatureSelectionSet";

    // Works in a part or in an assembly. A selector that is given is the tool's from now on.
    explicit QVxCGTool(const TQuRef<KYxComponent>& component = {}, QVxCGToolSelector* selector = nullptr);
    ~QVxCGTool() override;

    // --- Where it works
    TQuRef<KYxComponent> GetComponent() const { return m_component; }
    TQuRef<KYxPart> GetPart() const { return TQuRefCast<KYxPart>(m_component); }
    bool IsInAssembly() const { return m_component && !GetPart(); }
    void SetComponent(const TQuRef<KYxComponent>& component) { m_component = component; }
    ZOxSceneDoc* GetTargetDocument() const;
    const TQuRef<QVxComponentNode>& GetComponentNode() const { return m_componentNode; }
    void SetComponentNode(const TQuRef<QVxComponentNode>& node) { m_componentNode = node; }

    // --- What it does
    void SetActionType(EActionType type) { m_actionType = type; }
    const TQuRef<KYxNode>& GetWorkFeatureToEdit() const { return m_workFeatureToEdit; }
    void SetWorkFeatureToEdit(const TQuRef<KYxNode>& feature) { m_workFeatureToEdit = feature; }
    void SetFeatureRolledTo(const TQuRef<KYxFeature>& feature) { m_featureRolledTo = feature; }
    bool IsCreatingTool() const { return m_actionType == Create; }
    bool IsRedefiningTool() const { return m_workFeatureToEdit && m_actionType == Redefine; }
    bool IsDMUIEditingTool() const { return m_workFeatureToEdit && m_actionType == DMUIEdit; }
    void SetReferenceGeomMissing(bool missing) { m_referenceGeomMissing = missing; }

    // --- What the method asks for
    QVxCGToolOptions& GetOptions() { return m_options; }
    bool IsLoopSelectMode() const { return m_loopSelectMode; }
    bool IsChainSelectMode() const { return m_chainSelectMode; }

    // --- Its states
    QVxCGToolSelector* GetSelector() const { return m_selector.get(); }
    QVxCGTool* GetSubTool() const { return m_subTool.get(); }
    // Picks don't count while a value is entered.
    bool SelectorDisabled() const { return m_selectorDisabled; }
    void DisableSelector() { m_selectorDisabled = true; }
    void SetContinues(bool continues) { m_continues = continues; } // with the next one, when this is made
    bool GetContinues() const { return m_continues; }
    bool GetCancelFlag() const { return m_cancelFlag; }
    void SetCancelFlag(bool cancel) { m_cancelFlag = cancel; }
    void ActivateSubState(ZOxState* state, int64_t reason); // in place of the child that runs
    void WaitForValue(int64_t reason);                      // nothing is picked from now on
    void InvokeSubTool(std::unique_ptr<QVxCGTool> tool);
    void CancelCommand();
    void CleanUp();

    YUxEventTarget* OnActivate() override;
    void OnTerminate(int64_t reason) override;
    ZOxState* OnNextState(ZOxState*) override { return m_nextState; }
    ZOxState* OnPreviousState(ZOxState*) override { return nullptr; }
    void OnChildFinished(ZOxState* child, int64_t reason) override;
    void OnExtendContextMenu(ZOxMenuContext* menuContext) override;

    // --- Requests
    // How a builder could use the selection beside the picks, and that builder.
    QVxCGRequestBuilder::SelectionUsability FindInterestedCGReqBuilder(const SmartPtr<VOxSelection>& selection,
                                                                       const SmartPtr<ZOxSelectionSet>& picks,
                                                                       std::unique_ptr<QVxCGRequestBuilder>& builder);
    // From picks that are complete for the builder. Null when they make nothing.
    std::unique_ptr<QVxCGRequestPackage> BuildPackage(const QVxCGRequestBuilder& builder,
                                                      const SmartPtr<ZOxSelectionSet>& picks) const;
    QVxCGRequestPackage* GetRequestPackage() const { return m_requestPackage.get(); }
    void SetReqPackage(std::unique_ptr<QVxCGRequestPackage> package);
    SmartPtr<QVxCGRequest> GetRequest() const; // null: there is nothing to execute

    // --- The distance or angle of a plane
    QVxCGValueEntry& GetValueEntry() const { return *m_valueEntry; }
    void AddWorkPlaneSelectionForHighlight(const SmartPtr<ZOxSelection>& selection);

    // --- What kinds of tools decide
    virtual void UpdateStatusText() = 0;
    virtual UINT GetToolCursor() const = 0;
    virtual bool IsPlaneTool() const { return false; }
    virtual double GetMouseWheelScrollStep() const { return 0; }
    // Whether the context menu offers to make such a feature on the way.
    virtual bool CanAddPointCommand() const
    {
        return m_options.okToAddPointCmd && !IsInAssembly() && !m_selectorDisabled;
    }
    virtual bool CanAddAxisCommand() const
    {
        return m_options.okToAddAxisCmd && !IsInAssembly() && !m_selectorDisabled;
    }
    virtual bool CanAddPlaneCommand() const
    {
        return m_options.okToAddPlaneCmd && !IsInAssembly() && !m_selectorDisabled;
    }
    // Whether that entry is enabled now.
    virtual bool OnCanCreatePoint() { return true; }
    virtual bool OnCanCreateAxis() { return true; }
    virtual bool OnCanCreatePlane() { return true; }
    // The entries for an open value. False: there are none.
    virtual bool AddContextMenuForDMUI(ZOxMenuContext* menuContext);
    // Moves the dialog away from the mouse, in whose middle it would open.
    virtual void SlideDialogOnBuildDialog(CRect& place);
    bool IsPlanarFacePlane() const;
    // A preview of the plane has come into the scene, or is about to leave it.
    virtual void OnPostAddPreviewNode(const TQuRef<VOxDisplayListNode>& /*node*/) {}
    virtual void OnPreDeletePreviewNode(const TQuRef<VOxDisplayListNode>& /*node*/) {}

    // --- Tools that place a section of the view derive from a plane tool. They hear what the user chooses in the
    // toolbar, and show there what is chosen.
    virtual bool IsSectionViewCmd() const { return false; }
    virtual bool IsSectionViewRotation() const { return false; } // the plane is turned; otherwise it is moved
    virtual void IsSectionViewRotation(bool /*isRotation*/) {}
    virtual void OnCheckCapPreviewButton(bool /*isChecked*/) {}
    virtual void OnChangeSectionDirection() {}
    virtual void OnChangeSectionMode() {}
    virtual void OnChangeSectionPlane1() {}
    virtual void OnChangeSectionPlane2() {}
    virtual PkGeMatrix3d GetDefaultOffsetToBuildUI() const { return PkGeMatrix3d::kIdentity; }
    // A section that is there already is changed without a pick.
    bool IsEditingSection() const { return m_isEditingSection; }
    void IsEditingSection(bool isEditing) { m_isEditingSection = isEditing; }
    const PkGePlane& SectionEditRefPlane() const { return m_sectionEditRefPlane; }
    void SectionEditRefPlane(const PkGePlane& plane) { m_sectionEditRefPlane = plane; }

    // --- Commands. The first four arrive with data, or with null; 0: they weren't possible.
    virtual int OnDialogOk(void* data);
    virtual int OnDialogCancel(void* data);
    virtual int OnDialogChangeDistance(void* data);
    int OnDlgCtrlFocusChange(void* data);
    int OnActiveSceneView(void* view);
    void OnCreatePoint() { CreateInput(ID_CG_CREATE_POINT); }
    void OnCreateAxis() { CreateInput(ID_CG_CREATE_AXIS); }
    void OnCreatePlane() { CreateInput(ID_CG_CREATE_PLANE); }
    void OnUpdateCreatePoint(CCmdUI* ui);
    void OnUpdateCreateAxis(CCmdUI* ui);
    void OnUpdateCreatePlane(CCmdUI* ui);
    void OnOKMenu() { OnDialogOk(nullptr); }
    void OnUpdateOKMenu(CCmdUI* ui);
    void OnCancelMenu() { OnDialogCancel(nullptr); }
    BOOL OnUndoDrag();
    BOOL OnUpdateUndoDrag(CCmdUI* ui);
    void OnRepeatCommand();
    void OnUpdateRepeatCommand(CCmdUI* ui);
    void OnLoopSelectCommand();
    void OnUpdateLoopSelectCommand(CCmdUI* ui);
    void OnChainSelectCommand();
    void OnUpdateChainSelectCommand(CCmdUI* ui);

    // --- For other modules
    EActionType GetActionType() const { return m_actionType; }
    const TQuRef<KYxFeature>& GetFeatureRolledTo() const { return m_featureRolledTo; }
    bool IsReferenceGeomMissing() const { return m_referenceGeomMissing; }
    bool Reactivating() const { return m_reactivating; }

protected:
    virtual bool BuildRequestOnDialogOk(); // false: the tool goes on
    void SetPrompt(UINT otherwise);        // the method's own, or that of the kind of tool

private:
    void OnLost(SmartPtr<ZOxSelectionSet> picks) override;
    void StartSectionEdit();
    void InitSelectModes();
    void SetSelectModes(bool loop, bool chain);
    void OnSelectorFinished(int64_t reason);
    void AskForAngle();
    bool AskForDistance(); // false: the pick is no plane
    void FinishChain();
    void TakeSubToolResult();
    void SaveSubTool();
    void CreateInput(UINT command);
    bool ReActivate(int64_t reason); // false when the tool is gone then
    void EndWithRequest();

    std::unique_ptr<QVxCGRequestPackage> BuildOffsetPackage(const std::wstring& distance);

    TQuRef<KYxComponent> m_component;
    TQuRef<QVxComponentNode> m_componentNode;
    EActionType m_actionType = Create;
    TQuRef<KYxNode> m_workFeatureToEdit;
    TQuRef<KYxFeature> m_featureRolledTo;
    bool m_referenceGeomMissing = false; // the model has lost what the edited plane is made from

    QVxCGToolOptions m_options;
    bool m_savedLoopSelectPreference = false;
    bool m_loopSelectMode = false, m_chainSelectMode = false; // never both

    ZOxState* m_nextState = nullptr; // the child to run next; null ends the tool
    std::unique_ptr<QVxCGToolSelector> m_selector;
    std::unique_ptr<QVxCGValueEntry> m_valueEntry;
    std::unique_ptr<QVxEditListener> m_editListener;
    std::unique_ptr<QVxCGTool> m_subTool;
    std::vector<std::unique_ptr<QVxCGTool>> m_savedSubTools; // have finished, but one may still be running code
    bool m_reactivating = false;
    bool m_selectorDisabled = false;
    bool m_continues = false;
    bool m_cancelFlag = false;
    bool m_cleanedUp = true;

    std::unique_ptr<QVxCGRequestPackage> m_requestPackage;
    bool m_isEditingSection = false;
    PkGePlane m_sectionEditRefPlane;
    SmartPtr<ZOxSelectionSet> m_highlightSelectionSet; // of the plane that is edited without its references
};
