// The Parameters dialog: lists the parameters of the active document and edits them in their cells. There is one in the
// process, which follows the user from document to document.
//
// Its topics have sources of their own: what stands here under "Editors in cells" is in EquationParamDlgEditors.cpp.
#pragma once

#include "Command/Parameters/ButtonEditors.h"
#include "Command/Parameters/ParametersDlgTxnObserver.h"
#include "Command/Parameters/TreeListControl.h"
#include "Control/Common/ApplicationFont.h"
#include "Control/Dimension/SheetMetalParamResolver.h"
#include "Control/Hosted/EquationEditCtrl.h"
#include "Control/Picker/BitmapButton.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/Edit.h"
#include "QvSrv/Dimension/DimFormatOverrideReq.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "QvSrv/Parameters/ParameterRequests.h"
#include "WJ/Dialog.h"
#include "WJ/MenuButton.h"
#include "Windows/SmartPtr.h"
#include "ZOUI/Controls/SizeGrip.h"
#include "ZOUI/Dialogs/SimpleLayout.h"
#include "ZOUI/Interaction/ManagedCommand.h"
#include "ZOUI/OpenEditor.h"
#include "ky/Component/Component.h"
#include "tqu/Notifier.h"

#include <optional>

class QVxEditDimensionCompositeReq;
class QVxParametersEquationEditorCommand;
class TQuTempDumpObj;
class ZOxChangeRequest;
class ZOxCommand;
class ZOxProcessChangeRequestInfo;

class EquationParamDlg : public QVxDialog, public ZOxEditorOwner
{
    DECLARE_MESSAGE_MAP()

public:
    enum ParamFilterState : int
    {
        AllParameters = 0,
        KeyParameters = 1,
        NonKeyParameters = 2,
        RenamedParameters = 4,
        EquationParameters = 8, // that have one
    };
    enum class SizeOrPosition
    {
        Size,
        Position,
    };

    static EquationParamDlg* GetDlg(); // null while it isn't open
    static EquationParamDlg* CreateDlg(ZOxSceneDoc* document, CCmdTarget* notifyTarget = nullptr,
                                       CWnd* parent = nullptr); // or shows the one that there is

    ~EquationParamDlg() override;

    ZOxSceneDoc* GetSceneDoc() const { return m_document; } // null: the dialog is hidden
    QVxTreeListControl& GetTree() { return m_tree; }
    bool IsReadOnly() const { return m_isReadOnly; }

    // --- What the rest of the application tells it
    void SetDocument(ZOxSceneDoc* document);
    void OnChangeDocuments();
    void OnDocumentUnitsChange(ZOxSceneDoc* document);
    void OnEnvironmentChanged(ZOxSceneDoc* document); // the user works in another one there
    void OnSelectCmdResumed();
    void OnSelectCmdSuspended();
    void OnManagedCommandDisablednessChanged(UINT commandId);
    void OpenForRunningCommand();
    void OnUpdate(); // the model has changed
    void UpdateAllDisplays(bool updateViews);
    void RemoveEditors();
    bool EndEditor(bool isKept) override;
    void OnKeyInView(UINT key); // while the open cell takes what is clicked there
    void Dump(TQuTempDumpObj& parent) const;

    static bool m_bImmediateUpdate; // the model follows every edit at once
    static bool m_bCollapsedView;   // few columns and buttons

    // --- Window
    BOOL DestroyWindow() override;
    BOOL PreTranslateMessage(MSG* message) override;
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    void OnCancel() override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }
    virtual void OnTListVScroll(); // the rows have moved away from under an editor

    // --- Who uses a parameter
    static void GetDependencyText(const TQuRef<KYxScalar>& parameter, CString& text,
                                  const ParamConsumerOverrides& overrides);
    static ParamConsumerOverrides GetDependencyTextOverrides() { return {}; }
    static bool IsParamUsedInInactiveRepresentation(const KYxScalar& parameter);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
    void PostNcDestroy() override;

private:
    EquationParamDlg(ZOxSceneDoc* document, CCmdTarget* notifyTarget, CWnd* parent);

    // --- Window
    void OnDestroy();
    void OnCheckImmediateUpdate();
    void OnDynamicTipText(NMHDR* header, LRESULT* result);
    LRESULT OnTlistCollapse(WPARAM wParam, LPARAM lParam);
    LRESULT OnTlistClick(WPARAM wParam, LPARAM lParam);
    LRESULT OnTlistMouseMove(WPARAM wParam, LPARAM lParam);
    LRESULT OnColumnWidthChanged(WPARAM wParam, LPARAM lParam);
    LRESULT OnTlistVScrollBarDrag(WPARAM wParam, LPARAM lParam);
    LRESULT OnTlistCopiedToClipboard(WPARAM wParam, LPARAM lParam);
    void AddTreeImages();

    // --- Layout, filters and what is remembered of them (EquationParamDlgLayout.cpp)
    void SetUpLayout();
    void AutoSizeAddButton();
    void RealignControls();
    void UpdateControlsVisibility();
    void SetParamTreeSize();
    void UpdateWindowTitle();
    void AdjustControlSizeOrPosition(int controlId, SizeOrPosition what, int delta);
    void OnSize(UINT type, int width, int height);
    void OnExpandCollapse();
    void AdjustExpandCollapse();
    void ShowAllColumns();
    int GetColumnsWidth() const;
    void OnFilterButton();
    void OnFilterCommand(UINT id);
    static ParamFilterState GetFilterState(UINT id);
    void ShowFilterState();
    bool IsNodeVisible(const KYxScalar& parameter) const;
    LRESULT OnTlistFilterNode(WPARAM wParam, LPARAM question);
    void LoadSettings();
    void SaveSettings();
    bool RemembersFolders() const;
    void NoteCollapsedFolders();
    void CollapseFolders(); // those that were closed last time
    int GetFolderKey(size_t index) const;

    // --- Refresh (EquationParamDlgRefresh.cpp)
    void StartObservingComponent();
    void StopObservingComponent();
    bool ShouldHandleExternalEvent() const; // false: the dialog itself causes it, or a preview
    bool OnComponentEvent(TQuEvent& event);
    bool OnAppEvent(TQuEvent& event);
    void OnBeforeAppEvent(uint32_t code, const ZOxSceneDoc* document);
    bool OnEntityEvent(TQuEvent& event);
    void DirtyTree(uint32_t flags);
    void QueueUpdate();
    void ProcessDirtyFlags();
    void RefreshTree(bool isFull); // the view stays; a full one closes the folders that were closed last time
    void RefreshValues();
    void RefreshAfterOwnChange(); // the values, and the rows when others have come or gone

    // --- Accessibility (EquationParamDlgAccessible.cpp)
    void FireLeftClickUiaEvent(const VEQxCellPosition& cell);
    void FireRightClickUiaEvent(const VEQxRightClick& click);
    void FireCommandInvokeUiaEvent(UINT commandId);

    // --- Editors in cells (EquationParamDlgEditors.cpp)
    bool CreateEditor(int row, int column, bool isFromClick); // false: the cell has none
    CRect GetEditorRect(int row, int column) const;           // in the dialog
    void ShowEditor(CEdit& editor);
    bool OnControlKey(UINT key); // whether it has been used up
    bool OnEditorKey(UINT key);
    void CreateTextEditor(const CString& text);
    void CreateEquationEditor(bool isPlain); // plain: typed, although there is a list of values
    void CreateMultiValueEditor();
    void CreateCheckBoxEditor(bool isChecked);
    void CreateToleranceEditor();
    void CreateUnitEditor(const CString& unit);
    void UnitChooserDlgDoModal();
    void ShowButton(CButton& button);
    void CreateFont();
    bool GetNextEditor(int row, int column, bool up, bool down, bool back, bool forward);
    void GetNextEditorCell(int& row, int& column, bool up, bool down, bool back, bool forward) const;
    void DeleteEditors();
    void DeleteNewRowIfEmpty();
    void RemoveEditorsAndNewRow();
    bool HasTypedText(); // that is in no parameter yet
    bool HasActiveEditor() const;
    QVxParametersEquationEditorCommand* GetEditorCmd() const;
    LRESULT OnCellClick(WPARAM wParam, LPARAM cell);
    LRESULT OnTyped(WPARAM wParam, LPARAM cell);
    LRESULT OnSelectionChanged(WPARAM wParam, LPARAM cell);
    void EnforceHomogeneousSelection(bool extends, int row, std::vector<int>& rowsToDeselect);
    bool PressButtonEditor(); // false: the open editor is none

    // --- Applying what an editor holds (EquationParamDlgApply.cpp)
    JAxResult OnParamEqnApply(bool moveFocus);
    bool ParamEqnApply(JAxResult& result, TQuRef<KYxScalar>& parameter); // false: there was nothing to send
    std::optional<ParamData> GetChange(const KYxScalar& parameter);
    CString GetEditorText() const;
    CWnd* GetEditor() const;        // the open one, or null
    bool HasChangedRequest() const; // the value edit's menu has chosen another tolerance or format
    // One undo step, with the tolerance and format that were chosen in the editor, and the update that follows.
    JAxResult EditParameter(const TQuRef<KYxScalar>& parameter, const ParamData& data,
                            std::optional<KYxReal::EComputeType> computeType = {});
    void OnParamEqnUpdate();
    void RefreshUpdateButtonState();
    JAxResult ProcessChangeRequest(const ZOxProcessChangeRequestInfo& info);
    JAxResult ProcessAndUpdate(const SmartPtr<QVxEditDimensionCompositeReq>& steps);
    EqnElementCtx BuildEqnCtx(const TQuRef<KYxScalar>& parameter) const;
    void OnSelEndOk();

    // --- Rows that come and go (EquationParamDlgRows.cpp)
    void OnAddParamClick();
    void AddParameterOf(UINT menuItem);
    void CreateEditorForNewParameter(KYxScalar::EScalarType kind);
    JAxResult AddNewParameter(KYxScalar::EScalarType kind, const std::wstring& name, TQuRef<KYxScalar>& created);
    std::wstring GetDefaultLengthString() const;
    // Null when it may not go.
    static SmartPtr<QVxEditParamEqnReq> DeleteParamRequest(const TQuRef<KYxScalar>& parameter);
    static bool CanDeleteTogether(const std::vector<TQuRef<KYxScalar>>& parameters);
    JAxResult DeleteParams(std::vector<TQuRef<KYxScalar>> parameters); // each after those that need it
    std::vector<TQuRef<KYxScalar>> GetSelectedParameters() const;
    void OnDeleteParam();
    void OnRemoveParam();
    void OnDuplicateParam();
    std::wstring MakePasteParameterName(const std::wstring& name) const;
    SmartPtr<QVxCreateParamEqnReq> DuplicateParamRequest(const TQuRef<KYxScalar>& parameter) const;
    void OnCopyParameterName();
    void OnCopyRow();

    // --- Lists of values (EquationParamDlgValueList.cpp)
    void OnMakeMultiValue();
    void OnEditMultiValue();
    void EditMultiValue(const TQuRef<KYxScalar>& parameter, const std::vector<std::wstring>& initial, bool isNew);
    static void UserVisibleValueListSetToData(const KYxScalar& parameter, ParamData& data,
                                              std::vector<std::wstring> values);
    void PopulateMultiValueEditor(const TQuRef<KYxScalar>& parameter);
    int FindString(const CString& text, const TQuRef<KYxScalar>& parameter) const;
    bool IsCustomValueChosen() const;
    bool ProcessCustomValue(); // true: the user types the value now

    // --- Tolerance, units, and what may be changed (EquationParamDlgRules.cpp)
    bool ShouldBeReadOnly() const;
    bool IsForRunningCommand() const;
    void UpdateReadOnlyState();
    void ToleranceDlgDoModal();
    void OnResetParamsToNominal();
    void OnResetParamsToLower();
    void OnResetParamsToUpper();
    void OnResetParamsToMedian();
    void OnResetParamsTolerance(KYxReal::EComputeType type);
    void ProcessWithUpdate(const SmartPtr<ZOxChangeRequest>& request);
    void EnableToleranceButtons(bool enable);
    void RefreshDesignUnit();
    void UpdateParameterRules();

    // --- Context menu (EquationParamDlgMenu.cpp)
    struct MenuEntry
    {
        UINT command; // 0: a separator
        UINT text;    // that of the command, or another message
    };
    LRESULT OnCellRightClick(WPARAM wParam, LPARAM click);
    std::vector<MenuEntry> GetFolderEntries(int row);
    std::vector<MenuEntry> GetParameterEntries(int row, const TQuRef<KYxScalar>& parameter);

    // --- Groups (EquationParamDlgGroups.cpp)
    void OnAddToGroupParam();
    void OnRenameGroupParam();
    void OnDeleteFolder();
    void OnDeleteFolderAndParams();
    void DeleteFolder(const SmartPtr<ZOxChangeRequest>& request);
    struct Selection;
    Selection GetSelection();
    void SelectAgain(const Selection& selection); // what of it is still there

    // --- Links (EquationParamDlgLinks.cpp)
    void OnLinkSpreadsheet();
    void LinkSpreadsheet(const std::wstring& path);
    void OnEditFolder();
    void OnChangeSource();
    void OnEditStartCell();
    void OnEditLinkedXLS();
    void OnOpenLinkedDoc();

    // --- Export and purge (EquationParamDlgExchange.cpp)
    void EnableExchange();
    void OnExportParams();
    void OnImportParams();
    void OnFormatExportedParam();
    void OnFormatExportedBoolParam();
    void OnLocalizeParam();
    void OnPurgeParams(); // in EquationParamDlgPurge.cpp

    // What the user is changing. The next apply sends it.
    struct Editing
    {
        bool isNaming = false; // a new row, whose parameter the next apply makes
        bool isAdding = false; // that row is just being made
        int newRow = VEQxTreeListNodes::kNone;
        KYxScalar::EScalarType kind = KYxScalar::RealScalar; // of that parameter
        TQuRef<KYxScalar> parameter{};                       // whose cell is open
        int row = VEQxTreeListNodes::kNone, column = VEQxTreeListNodes::kNone;
    };
    // At most one of them is open.
    struct Editors
    {
        // The value edit writes into these.
        CString valueName, valueText;
        SmartPtr<RVECModifyToleranceReq> toleranceRequest;
        SmartPtr<DimFormatOverrideReq> formatRequest;
        std::unique_ptr<SheetMetalParamResolver> ruleNames;
        std::unique_ptr<QVxRealEditCtrl> value;
        std::unique_ptr<QVxEquationEditCtrl> text;
        std::unique_ptr<QVxButtonEditor> unit;
        std::unique_ptr<CComboBox> values;
        std::unique_ptr<QVxCheckBoxButtonEditor> checkBox;
        std::unique_ptr<QVxButtonEditor> tolerance;
        QVxParametersEquationEditorCommand* command = nullptr; // gives the value edit what is clicked in the view
    };
    // Rows of one folder, kept while the tree is built anew. A parameter can have rows in others too.
    struct Selection
    {
        std::wstring folder{};
        std::vector<TQuRef<KYxScalar>> parameters{};
        TQuRef<KYxScalar> focused{};
    };

    ZOxSceneDoc* m_document;
    TQuRef<KYxDesignUnit> m_designUnit;
    TQuRef<KYxFragment> m_fragment;
    QVxTreeListControl m_tree;
    Editing m_editing;
    Editors m_editors;
    CFont m_editorFont;
    const QVxParametersDlgTxnObserver m_txnObserver{[this] { DirtyTree(QVxTreeListControl::RebuildTree); }};
    int m_anchorRow = VEQxTreeListNodes::kNone; // with which the user began to select
    TQuRef<KYxScalar> m_lastCreated;
    const ZOxChangeRequest* m_ownRequest = nullptr;
    bool m_isLeavingCell = false;
    bool m_isReadOnly = false;
    const ZOxCommand* m_servedCommand = nullptr; // only compared: it may be gone

    ParamFilterState m_filter = AllParameters;
    int m_otherWidth = 0; // of the window in the view that isn't shown; 0: it hasn't been yet
    CSize m_minimumSize;
    int m_minimumCompactWidth;
    CString m_templateTitle;
    std::wstring m_tipText; // as long as the tool tip shows it
    int m_tipRow = VEQxTreeListNodes::kNone;

    const ZOxManagedCommand m_command; // without it nothing can be edited
    bool m_isObserving = false;
    bool m_isUpdateQueued = false;
    TQuFunctionalObjectObserver m_componentObserver, m_appObserver, m_entityObserver;

    CMenu m_addMenu;
    CMFCMenuButton m_addButton;
    QVxBitmapButton m_filterButton, m_importButton, m_exportButton;
    QojButton m_immediateUpdate;
    QojButton m_resetToNominal, m_resetToLower, m_resetToUpper, m_resetToMedian;
    ZOxSimpleLayout m_layout{this};
    ZOxSizeGrip m_sizeGrip;
};
