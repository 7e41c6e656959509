// What every command for work planes, axes and points runs: the user picks, types or drags a value where the method
// takes one, and a request to make the feature results.
//
// The tool is a state without an event target. Its child is the selector while picks are missing, then one that waits
// for the value, which the user drags or types; another tool while the user makes an input on the way. When it ends
// with yux::kDone, GetRequest answers what is to be executed.
#pragma once

#include "Command/WorkFeature/CGTriadRecord.h"
#include "Command/WorkFeature/Resources.h"
#include "QvSrv/WorkFeature/CGRequestBuilder.h"
#include "ZOUI/State.h"
#include "ky/Part.h"
#include "pkge232/Curves3d.h"

#include <vector>

class AngleWorkplanePreviewNode;
class CCmdUI;
class DimFormatOverrideReq;
class OffsetWorkplanePreviewNode;
class QVxCGPlaneData;
class QVxCGRequest;
class QVxCGRequestPackage;
class QVxCGSectionRecord;
class QVxCGToolSelector;
class QVxComponentNode;
class QVxEditListener;
class QVxOffsetWorkplaneDlg;
class QVxRVECController;
class QVxTriadInertSelector;
class RVECModifyToleranceReq;

class QVxCGTool : public ZOxComplexState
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
    static constexpr uint32_t kDefaultStatusText = 0xFFFFFFFF;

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
    EActionType GetActionType() const { return m_actionType; }
    void SetActionType(EActionType type) { m_actionType = type; }
    const TQuRef<KYxNode>& GetWorkFeatureToEdit() const { return m_workFeatureToEdit; }
    void SetWorkFeatureToEdit(const TQuRef<KYxNode>& feature) { m_workFeatureToEdit = feature; }
    const TQuRef<KYxFeature>& GetFeatureRolledTo() const { return m_featureRolledTo; }
    void SetFeatureRolledTo(const TQuRef<KYxFeature>& feature) { m_featureRolledTo = feature; }
    bool IsCreatingTool() const { return m_actionType == Create; }
    bool IsRedefiningTool() const { return m_workFeatureToEdit && m_actionType == Redefine; }
    bool IsDMUIEditingTool() const { return m_workFeatureToEdit && m_actionType == DMUIEdit; }
    bool IsReferenceGeomMissing() const { return m_referenceGeomMissing; }
    void SetReferenceGeomMissing(bool missing) { m_referenceGeomMissing = missing; }

    // --- What the method asks for
    uint32_t GetStatusTextId() const { return m_statusTextId; }
    void SetStatusTextId(uint32_t id) { m_statusTextId = id; }
    // Which inputs the user may make on the way.
    void SetOkToAdd(bool point, bool axis, bool plane);
    bool GetOkToAddPointCmd() const { return m_okToAddPointCmd; }
    bool GetOkToAddAxisCmd() const { return m_okToAddAxisCmd; }
    bool GetOkToAddPlaneCmd() const { return m_okToAddPlaneCmd; }
    bool GetSupportLoopSelect() const { return m_supportLoopSelect; }
    void SetSupportLoopSelect(bool support) { m_supportLoopSelect = support; }
    bool GetSupportPlaneOffset() const { return m_supportPlaneOffset; }
    void SetSupportPlaneOffset(bool support) { m_supportPlaneOffset = support; }
    bool GetSupportPointCloudSelect() const { return m_supportPointCloudSelect; }
    void SetSupportPointCloudSelect(bool support) { m_supportPointCloudSelect = support; }
    bool GetSupportPointCloudPlaneSelect() const { return m_supportPointCloudPlaneSelect; }
    void SetSupportPointCloudPlaneSelect(bool support) { m_supportPointCloudPlaneSelect = support; }
    bool IsInitialLoopSelectMode() const { return m_initialLoopSelectMode; }
    void SetInitialLoopSelectMode(bool loop) { m_initialLoopSelectMode = loop; }
    bool IsLoopSelectMode() const { return m_loopSelectMode; }
    bool IsChainSelectMode() const { return m_chainSelectMode; }
    // Only these classes of builders serve the tool then, in this order.
    void AddOverrideRequestBuilder(const CRuntimeClass* builder) { m_overrideRequestBuilders.push_back(builder); }
    void ClearOverrideRequestBuilder(const CRuntimeClass* builder);

    // --- Its states
    QVxCGToolSelector* GetSelector() const { return m_selector.get(); }
    QVxCGTool* GetSubTool() const { return m_subTool.get(); }
    bool Reactivating() const { return m_reactivating; }
    // Picks don't count while a value is entered.
    bool SelectorDisabled() const { return m_selectorDisabled; }
    void DisableSelector() { m_selectorDisabled = true; }
    void EnableSelector() { m_selectorDisabled = false; }
    bool GetCancelFlag() const { return m_cancelFlag; }
    void SetCancelFlag(bool cancel) { m_cancelFlag = cancel; }
    void ActivateSubState(ZOxState* state, int64_t reason); // in place of the child that runs
    ZOxState* GetInertSelectorState();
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
    SmartPtr<QVxCGRequest> GetRequest() const;        // null: there is nothing to execute
    SmartPtr<VOxSelection> GetFinalSelection() const; // from which the value is counted
    QVxCGPlaneData* GetEditWorkPlaneData();           // of the plane whose value is edited
    bool IsEditingOffsetPlane();
    const SmartPtr<RVECModifyToleranceReq>& GetToleranceRequest(bool create);
    const SmartPtr<DimFormatOverrideReq>& GetDimFormatOverrideReq(bool create);
    const std::wstring& GetCommitValue() const { return m_commitValue; } // with which that plane is to be changed

    // --- The value: a distance or an angle
    bool IsOffset() const;
    bool GetValue(double& value) const;
    std::wstring GetValueText() const;
    void SetDistanceInDialog(double distance);

    // Takes in the value where no triad can stand.
    bool IsDialogUp() const { return m_dialog != nullptr; }
    void BuildDialog(const SmartPtr<VOxSelection>& selection, bool isAngle);

    QVxCGTriadRecord* GetTriadRecord() const { return m_triad.get(); }
    // The offset is by which the plane of a section is away from its pick already.
    bool BuildTriadAndMiniToolbar(bool isOffset, const PkGeMatrix3d& offset = PkGeMatrix3d::kIdentity);
    void RemoveTriadAndMiniToolbar();
    void SetReferencingSelection(const SmartPtr<VOxSelection>& selection);
    void OnDragStart();
    void OnDragEnd();
    // By which the toolbar is moved from its place at the field of the triad, in pixels.
    PkGePoint2d GetToolbarPositionAdjustment(size_t field) const;
    void SetToolbarPositionAdjustment(size_t field, const PkGePoint2d& adjustment);

    // --- Previews of the plane while its value is entered
    void AddPreviewNode(const SmartPtr<ZOxSelectionSet>& picks);
    void AddPreviewNode(const SmartPtr<VOxSelection>& selection, const PkGeVector3d& direction, double distance);
    void AddPreviewNode(const PkGePlane& plane);
    void UpdatePreviewNode(double value);
    void UpdatePreviewNode(const PkGeMatrix3d& offset); // only of a plane
    void AddWorkPlaneSelectionForHighlight(const SmartPtr<ZOxSelection>& selection);

    // --- What kinds of tools decide
    virtual void UpdateStatusText() = 0;
    virtual UINT GetToolCursor() const = 0;
    virtual bool IsPlaneTool() const { return false; }
    virtual double GetMouseWheelScrollStep() const { return 0; }
    // Whether the context menu offers to make such a feature on the way.
    virtual bool CanAddPointCommand() const { return m_okToAddPointCmd && !IsInAssembly() && !m_selectorDisabled; }
    virtual bool CanAddAxisCommand() const { return m_okToAddAxisCmd && !IsInAssembly() && !m_selectorDisabled; }
    virtual bool CanAddPlaneCommand() const { return m_okToAddPlaneCmd && !IsInAssembly() && !m_selectorDisabled; }
    bool IsPlanarFacePlane() const;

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
    QVxCGSectionRecord* GetSectionRecord() const; // null while there is no triad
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
    void OnOKMenu() { OnDialogOk(nullptr); }
    void OnUpdateOKMenu(CCmdUI* ui);
    void OnCancelMenu() { OnDialogCancel(nullptr); }
    void OnRepeatCommand();
    void OnUpdateRepeatCommand(CCmdUI* ui);
    void OnLoopSelectCommand();
    void OnUpdateLoopSelectCommand(CCmdUI* ui);
    void OnChainSelectCommand();
    void OnUpdateChainSelectCommand(CCmdUI* ui);

protected:
    virtual bool BuildRequestOnDialogOk(); // false: the tool goes on
    void SetPrompt(UINT otherwise);        // the method's own, or that of the kind of tool

private:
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
    void DeletePreviewNodes();

    TQuRef<KYxComponent> m_component;
    TQuRef<QVxComponentNode> m_componentNode;
    EActionType m_actionType = Create;
    TQuRef<KYxNode> m_workFeatureToEdit;
    TQuRef<KYxFeature> m_featureRolledTo;
    bool m_referenceGeomMissing = false; // the model has lost what the edited plane is made from

    uint32_t m_statusTextId = kDefaultStatusText;
    bool m_okToAddPointCmd = true, m_okToAddAxisCmd = true, m_okToAddPlaneCmd = true;
    bool m_supportLoopSelect = false;
    bool m_supportPlaneOffset = false;
    bool m_supportPointCloudSelect = false, m_supportPointCloudPlaneSelect = false;
    std::vector<const CRuntimeClass*> m_overrideRequestBuilders;

    bool m_initialLoopSelectMode = false;
    bool m_savedLoopSelectPreference = false;
    bool m_loopSelectMode = false, m_chainSelectMode = false; // never both

    ZOxState* m_nextState = nullptr; // the child to run next; null ends the tool
    std::unique_ptr<QVxCGToolSelector> m_selector;
    std::unique_ptr<QVxTriadInertSelector> m_inertSelectorState;
    std::unique_ptr<QVxRVECController> m_rvecController;
    std::unique_ptr<QVxEditListener> m_editListener;
    std::unique_ptr<QVxCGTool> m_subTool;
    std::vector<std::unique_ptr<QVxCGTool>>
        m_savedSubTools; // that have finished: one of them may still be running code
    bool m_reactivating = false;
    bool m_selectorDisabled = false;
    bool m_cancelFlag = false;
    bool m_cleanedUp = true;

    std::unique_ptr<QVxCGRequestPackage> m_requestPackage;
    std::unique_ptr<QVxCGPlaneData> m_editWorkPlaneData;
    SmartPtr<RVECModifyToleranceReq> m_toleranceRequest;
    SmartPtr<DimFormatOverrideReq> m_dimFormatOverrideReq;
    std::wstring m_commitValue;

    std::unique_ptr<QVxOffsetWorkplaneDlg> m_dialog;
    std::unique_ptr<QVxCGTriadRecord> m_triad;
    std::array<PkGePoint2d, 7> m_toolbarPositionAdjustments;
    TQuRef<OffsetWorkplanePreviewNode> m_previewNode;
    TQuRef<AngleWorkplanePreviewNode> m_secondPreviewNode;
    bool m_isEditingSection = false;
    PkGePlane m_sectionEditRefPlane;
    SmartPtr<ZOxSelectionSet> m_highlightSelectionSet; // of the plane that is edited without its references
};
