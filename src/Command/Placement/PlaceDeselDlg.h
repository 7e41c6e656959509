// The dialog in which the user chooses a member of a family before it is placed or opened: by the values of its keys,
// in a tree of these, or in the table itself.
//
// All three show the same: each key has a value, some of which the user has fixed, and these lead to a row of the
// table. There are two layouts. In the standard one the user also gives the values that the table leaves open, and
// names the member's file. The other one has only the table, with a first line in which he types new members.
//
// The sources are named after what they deal with: PlaceDeselDlgKeys.cpp, PlaceDeselDlgTable.cpp, ...
#pragma once

#include "Command/Placement/DeselListCtrl.h"
#include "Command/Placement/KeyCellEditor.h"
#include "Command/Placement/MemberTable.h"
#include "Command/Placement/PlaceDeselDlgData.h"
#include "Command/Placement/PlaceDeselGridCtrl.h"
#include "Command/Placement/RealEditIncCtrl.h"
#include "MFC/TabCtrl.h"
#include "Pravik/Button.h"
#include "Pravik/TreeCtrl.h"
#include "WJ/Dialog.h"

#include <functional>
#include <set>

class QVxPlaceDeselDlgState;
class ZOxSceneDoc;

class QVxPlaceDeselDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Beside the view, for the step of a command.
    QVxPlaceDeselDlg(QVxPlaceDeselDlgState& state, QVxPlaceDeselDlgData& data, bool isModal, bool isTableOnly);
    // With a record of its own. The component is that of a family.
    QVxPlaceDeselDlg(const TQuRef<KYxComponent>& component, const TQuRef<KYxDeselTable>& table, bool isModal,
                     bool isTableOnly, CWnd* parent = nullptr);
    ~QVxPlaceDeselDlg() override;

    QVxPlaceDeselDlgData* DeselPlaceData() const { return m_data; }
    void AllowDynamicPreview(bool allow) { m_allowsPreview = allow; }

    void UpdateUI(); // which buttons and keys can be used
    // Asked on OK before the dialog closes: false keeps it open, with all that was typed.
    void SetTaker(std::function<bool()> take) { m_take = std::move(take); }
    void SetRowLock(bool isLocked);         // the user can't choose another member
    bool PrepareToPlace(bool showWarnings); // checks what was typed, and locks the row
    void RefuseMember();                    // that was prepared, but can't be placed: the user can choose another one
    void FollowTable();                     // somebody else has changed the table

    // --- Keys, in their order
    const CString& GetKeyLabel(int key) const;
    const CString& GetKeyCurValue(int key) const; // empty: not chosen
    // Answers the member that they lead to: of several the given one, or the first. −1: none.
    int UpdateAllKeys(int preferredRow = -1);
    void SelectRow(int row); // takes its keys, none of which is fixed then
    void SelectRowInTable(int gridRow, bool clearFirst);

    // --- What the controls tell
    CString GetListText(bool isKey, int id, int column) const; // a key's, or that of a column of the user's
    void OnLButtonDown(int item, int column);                  // in the list of keys
    void OnChangedSelection(const CGXRange* range);
    void OnModifyCell(uint32_t row, uint32_t column);
    bool OnEndEditing(uint32_t row, uint32_t column);
    void OnCanceledEditing(uint32_t row, uint32_t column);
    bool OnLButtonClickedRowCol(uint32_t row, uint32_t column);
    bool OnRButtonClickedRowCol(uint32_t row, uint32_t column, CPoint point);

    BOOL CreateModeless() override;
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void OnOK() override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }

    void OnSize(UINT type, int width, int height);
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void OnPaint();
    LRESULT OnNcHitTest(CPoint screen);
    BOOL OnHelpInfo(HELPINFO* info);

    // --- For other modules
    QVxPlaceDeselDlgState* GetDlgState() const { return m_state; } // null: nobody shows previews
    bool IsAllowedDynamicPreview() const { return m_allowsPreview; }
    void SetTabSel(int tab) { m_tabs.SendMessage(TCM_SETCURFOCUS, WPARAM(tab)); }
    // The name of the member's file is the caller's matter; before the dialog opens.
    void SetLockedFilename(bool isLocked, bool isVisible);

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    enum ETab
    {
        KeysTab,
        TreeTab,
        TableTab
    };
    struct Key
    {
        int column; // of the table; −1: the table has lost it
        CString label;
        CString value{};
        bool isFixed = false; // the user has chosen the value, and the other keys go with it
        std::vector<CString> offered{}, all{};
    };
    static constexpr UINT kSpinId = 4220;
    enum EFileNameLock // bits
    {
        Unlocked = 1,
        Visible = 2
    };

    QVxPlaceDeselDlg(QVxPlaceDeselDlgState* state, std::unique_ptr<QVxPlaceDeselDlgData> ownData,
                     QVxPlaceDeselDlgData* data, bool isModal, bool isTableOnly, CWnd* parent);

    // --- Frame
    bool InitUI(); // false: the member may not have a file
    void InitTabs();
    CWnd& GetControl(ETab tab); // that shows the members there
    void ShowControls(ETab tab, bool show);
    void OnTabSelChange(NMHDR* header, LRESULT* result);
    void ShowTab(ETab tab);
    void OnRefresh();
    void OnShowCatalogItemHelp();
    class ZOxOleClientItem* FindHelpItem() const;
    void SetChosenRow(int row, bool isFileChosen = false); // and shows it in the preview
    void RedrawLists();
    ZOxSceneDoc* GetFamily() const; // null: it was closed
    TQuRef<KYxFragment> GetFragment() const;

    // --- Keys
    void InitializeKeyLabels();
    void UpdateAllAllKeys();
    bool MatchesKeys(int row, bool onlyFixed) const;
    void ChooseKeyValue(int key, const CString& value);
    std::wstring GetColumnLabel(int column) const; // as the user knows it
    void InitKeyTree();
    HTREEITEM FindRowItemInTree(HTREEITEM item, int row) const;
    void SelectItemInTree(int row);
    void OnSelChangedKeyTree(NMHDR* header, LRESULT* result);

    // --- Table
    void InitTable();
    bool FillTable(bool filter); // false: no member is shown
    void FitColumns(bool hasBrokenLabel);
    void DrawTable();
    CGXFont GetTableFont() const;
    bool PassesFilter(int row) const;
    uint32_t GetGridRow(int row) const { return uint32_t(row) + m_isTableOnly; } // while all members are shown
    void ChooseMember(int row);
    void SelectMember(int row); // in the table, if it is shown there
    void SortTable(int column, bool isAscending);

    // --- New members
    struct TypedCell
    {
        std::wstring text;
        std::set<std::wstring> values; // which it means, as members write them; empty: all that begin so
    };
    TypedCell ReadTypedCell(int column, const std::wstring& text, bool isLeft) const;
    void FilterTable(); // shows the members that go with what was typed; where there are none it can be a new one
    void GetSchemedStrings();
    void SetNewRowWithSchemedStrings();
    void SetNewRowText(int column, const std::wstring& text);
    void OnNewRow() { AddTypedRow(); }
    bool AddTypedRow();  // false: there can't be such a member
    bool TakeTypedRow(); // what the table shows is meant; false: the user has to say which

    // --- Values that the table leaves to the user
    void OnGetDispInfoPrimaryKey(NMHDR* header, LRESULT* result);
    void OnGetDispInfoSecondaryKey(NMHDR* header, LRESULT* result);
    void OnGetCellEditorPrimaryKey(NMHDR* header, LRESULT* result);
    void OnGetCellEditorSecondaryKey(NMHDR* header, LRESULT* result);
    void OnReleaseCellEditorSecondaryKey(NMHDR* header, LRESULT* result);
    CWnd* MakeValueEditor(const TQuRef<KYxReal>& parameter, int row, int column, const CRect& cell);
    CWnd* MakeChoiceEditor(int row, int column, const CRect& cell);
    CWnd* MakeEdit(CEdit& edit, const CString& text, const CRect& cell);
    CString TakeEditedText(int row, int column);       // tells the user when the member can't have the value
    TQuRef<KYxScalar> FindParameter(int column) const; // that the column sets
    enum class Content
    {
        Text,
        Inclusion,  // of a work feature
        Suppression // of something else in the browser
    };
    Content GetContent(int column) const; // that sets no parameter
    bool ReadValue(const std::wstring& text, const KYxReal& parameter, double& value) const;
    // The limits, and the steps from the family's own value on; false when the table has neither.
    bool GetValueGrid(int row, int column, const KYxReal& parameter, ValueGrid& grid) const;
    bool IsCircular(const CString& text, const KYxReal& parameter) const;
    CString SnapCustomCellValue(const CString& text, int row, int column) const;
    void SetCustomValue(int column, const CString& text); // of the chosen row
    void InitFreeValue(int row, int column);
    void UpdateFreeKeys(int row);
    bool VerifyCustomValues(bool showWarnings) const;
    bool VerifyCustomValue(int row, int column, bool showWarnings) const;
    void WarningCustomValue(const CString& value, int row, int column) const;
    void WarningKeyValue(int column) const;

    // --- File of the member
    void ProposeFileName(); // from that of the family
    void InitFileName();
    void TakeTypedFileName();
    void UpdateFileNameFromTable(int row);
    void UpdateFileNameControls(bool show);
    void SetFileName(const std::wstring& path, bool isChosen);
    bool SendPopulateMetaDataEvent(std::wstring& fileName); // false: somebody is against the file
    void OnBrowseFilename();
    bool TakeMemberFile(const std::wstring& path); // false: it is none of this family that the table knows

    // --- Size
    void MoveControls(CSize client);

    QVxPlaceDeselDlgState* m_state;
    std::unique_ptr<QVxPlaceDeselDlgData> m_ownData;
    QVxPlaceDeselDlgData* m_data;
    const bool m_isModal;
    const bool m_isTableOnly;
    std::function<bool()> m_take;
    bool m_allowsPreview = false;
    bool m_isRowLocked = false;
    bool m_isMemberTyped = false; // the one that is prepared is new in the family
    bool m_isPlacingPrepared = false;
    bool m_isUIReady = false;
    ETab m_tab = KeysTab;

    MemberTable m_members;
    std::vector<Key> m_keys;
    bool m_isTreeBuilt = false;
    bool m_isSelectingInTree = false; // what is chosen already

    bool m_isTableFilled = false;
    std::vector<int> m_shownRows;          // of the table, from the first line of the grid that shows a member on
    bool m_honoursTableSelection = true;   // a selected member is the model of the new one
    std::map<int, TypedCell> m_typedCells; // of the new member, by column; the shown ones go with them
    std::optional<std::pair<int, TypedCell>> m_modifiedCell; // in which the user is just typing
    bool m_isNewRowAllowed = false;                          // there is no such member yet
    std::wstring m_schemedName, m_schemedPartNumber;         // that the family proposes for a new member

    int m_fileNameLock = Unlocked | Visible;
    bool m_isFileNameSet = false;
    bool m_isEventSent = false;
    bool m_isFileRefused = false;

    CSize m_minimumClient; // as large as the template
    CSize m_client;        // for which the controls were placed last

    CTabCtrl m_tabs;
    QVxDeselListCtrl m_keyList{this};
    QVxDeselListCtrl m_customList;
    QojTreeCtrl m_keyTree;
    QVxPlaceDeselGridCtrl m_grid{*this};
    QojButton m_helpItem, m_refresh;
    // Edit a cell of the list of custom values; one at a time.
    QVxRealEditCtrl m_valueEdit;
    QVxRealEditIncCtrl m_stepEdit{KYxUnitComplex(), QVxRealEditCtrlBase::Number, kSpinId};
    QVxKeyCellEditor m_choiceBox;
    ZOxCellEditor m_textEdit;
    CWnd* m_activeEditor = nullptr;
};
