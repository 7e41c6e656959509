// The dialog in which the user browses the styles of a document and edits one at a time: a tree of all collections, and
// beside it the sheet of the selected style's class. Before anything replaces what the sheet shows, unsaved edits are
// saved or discarded, as the user says.
#pragma once

#include "Control/Styles/StylesEditorPluginEntry.h"
#include "Control/Styles/StylesTreeCtrl.h"
#include "MFC/ComboBox.h"
#include "MFC/ImageList.h"
#include "Pravik/BitmapStatic.h"
#include "Pravik/Button.h"
#include "Util/StyleListSource.h"
#include "WJ/Dialog.h"

class QOxStylesDocSupport;
class QOxStylesUISupport;
class ZOxView;

enum class StylesFilterType : int
{
    AllStyles = 0, // those of the library too
    StylesOfDocument = 1,
    StylesOfStandard = 2, // that the active standard offers
};

class QVxStylesEditorDialog : public QVxDialog, public QVxStyleListSource
{
    DECLARE_DYNAMIC(QVxStylesEditorDialog)
    DECLARE_MESSAGE_MAP()

public:
    // Opens on the collection; empty: on what the user has looked at last.
    QVxStylesEditorDialog(ZOxSceneDoc* document, CCmdTarget* target, const std::string& collection);
    ~QVxStylesEditorDialog() override;

    using QVxDialog::Create;
    virtual BOOL Create(); // modeless

    // --- Before it opens
    void SetInitialSelectedStyle(const std::wstring& style, const std::string& collection, bool selectFirst);
    void SetInitialSelectedStyle(const TQuRef<ZOxStyle>& style);
    void FromShadow(bool fromShadow) { m_isFromShadow = fromShadow; }
    bool FromShadow() const { return m_isFromShadow; } // the shadow page of lighting styles comes first
    static void FromMenu(bool fromMenu) { s_bFromMenu = fromMenu; }
    static bool FromMenu() { return s_bFromMenu; } // the next editor selects what the user has looked at last

    // --- For sheets, pages and controls inside it
    ZOxSceneDoc* GetDocument() const override { return m_document; }
    void ChangeSelectedStyle(const TQuRef<ZOxStyle>& style); // once the user has decided about unsaved edits
    static void DoOnClickStyleBtn(const CComboBox& box, const TQuRef<ZOxStyle>& style);
    static void DoOnClickStyleBtn(const CComboBox& box, const std::string& collection); // the style that the box shows
    bool SaveUnsavedEdits(); // asks. False: they are still there
    void OnClose();          // asks about unsaved edits

    StylesFilterType GetFilterType() const { return m_filterType; }
    static StylesFilterType GetStaticFilterType() { return m_filterTypeValue; }
    void SetFilterType(StylesFilterType type);
    void SetFilterComboSel(StylesFilterType type);

    bool IsDirty() const;
    void ClearEditFlags() { m_editFlags = {}; }
    virtual bool UpdateStyleData(bool isFinal); // asks every page. False: the user has to stay
    void UpdateStyleValues();
    void UpdateButtonStates();
    void OnMigrate(); // for other modules
    void ShowPage();  // lays out the frame and the sheet

    // --- Styles and their nodes
    // Appends the styles of the collection that the editor offers.
    void GetStyleList(const TQuRef<ZOxStylesCollection>& collection,
                      std::vector<TQuRef<ZOxStyle>>& styles) const override;
    static EQVxStylesEditorStyleState GetStyleToState(const TQuRef<ZOxStyle>& style);
    bool FindItemData(long record, QVxStylesEditorItemData& data) const;
    TQuRef<ZOxStyle> FindStyle(const QVxStylesEditorItemData& data) const; // empty too when the filter hides it
    TQuRef<ZOxStyle> GetSelectedStyle();
    void SetSelectedStyle(const TQuRef<ZOxStyle>& style);
    HTREEITEM FindStyleCollectionNode(HTREEITEM start, const std::string& collection) const;
    HTREEITEM FindStyleNode(HTREEITEM collectionNode, const std::wstring& style) const;
    HTREEITEM FindStyleNode(HTREEITEM collectionNode, const TQuRef<ZOxStyle>& style) const;
    HTREEITEM FindStyleNode(HTREEITEM start, const std::string& collection, const CString& text) const;

    void RebuildTree();
    void InitStylesList(HTREEITEM parent, const std::string& collection, bool withSubCollections, bool isSubCollection,
                        bool noHeader);
    void AddStyle(const std::string& collection, const TQuRef<ZOxStyle>& style); // and selects it
    void UpdateStyleState(HTREEITEM item, long record);
    void UpdateStyleState(const TQuRef<ZOxStyle>& style);
    void BoldActiveStyle(const TQuRef<ZOxStyle>& style);
    void CacheSelectedStyleInfo();
    // Selects what was remembered. False: there was nothing to select; `found` tells whether the style is still there.
    bool ReselectSelectedStyle(bool* found = nullptr);

    // --- What the user does with styles: in StylesEditorActions.cpp
    void OnNewButton();
    void OnSaveButton() { SaveEdits(); }
    bool ForgetIdleEdits(); // those that the user has taken back himself: whether there was nothing else
    bool SaveEdits();       // false: a page refuses, or the request has failed. The edits are still there
    void OnRenameStyle();
    void OnReplaceStyle();
    void OnPurgeStyle() { PurgeSingleStyle(false); }
    void OnPurgeStylePlus();
    bool PurgeSingleStyle(bool withSubStyles);
    void OnActiveStyle();
    void OnCacheLocalStyle();
    void OnSaveToGlobalStyle();
    void OnUpdateStyle();
    void OnImportStyleDefinition();
    void OnExportStyleDefinition();
    void ImportBendTableFile(const CString& path);

    // F2 to F4 pan, zoom and turn the active view while they are held. 1: the message was such a key.
    static int PreTranslateZoomPanRotate(MSG* message);
    // What the application does then.
    static void (*m_pStartZoom)();
    static void (*m_pStartPan)();
    static void (*m_pStartRotate)();
    static void (*m_pStopZoomPanRotate)();
    static ZOxView* (*m_pActiveSceneViewThunk)();

    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesPositionAndSize; }
    BOOL PreTranslateMessage(MSG* message) override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* exchange) override;

    // --- For other modules
    void SetInitialSelectedStyleData(size_t data) { m_initialSheetData = data; } // for the first sheet that is shown
    void CloseDialog() { OnClose(); }
    bool GetEditFlag(int index) const; // 0 or 1; with 1 the editor is dirty
    void SetEditFlag(int index, bool on);

private:
    struct Selection
    {
        std::string collection; // empty: nothing is selected
        std::wstring style;     // empty: the collection itself

        bool operator==(const Selection&) const = default;
    };

    // --- Its life
    bool IsDrawing() const;
    bool LoadStyleTypes(); // false: there is nothing to edit
    void InitTitle();
    void InitFilter();
    void InitToolTips();
    void CreateSheets();
    void SelectInitialStyle();
    bool SelectUserPreferredStyle();
    void UIA_OnInitDialog();
    void UIA_OnCloseDialog();
    void PrepareClose();
    void OnOK() override {} // Enter ends an entry only
    void OnCancel() override { OnCloseButton(); }
    void OnCloseButton();
    void OnCancelButton();
    void OnSaveCloseButton();
    void OnDiscardChangesButton();
    void OnBackButton();
    void OnChangeFilter();

    // --- Selection
    void OnSelchangedTree(NMHDR* header, LRESULT* result);
    void OnRclickTreeCtrl(NMHDR* header, LRESULT* result);   // in StylesEditorActions.cpp
    void OnDblClickTreeCtrl(NMHDR* header, LRESULT* result); // the same
    void ShowStyleNode(const TQuRef<ZOxStyle>& style);
    void ShowCollectionNode(const QVxStylesEditorItemData& data);
    void ShowSheet(QVxStylesPropertySheet* sheet);
    void SetPropertySheetStyle(); // gives the selected style to the sheet
    void ShowCaption(const QVxStylesEditorPluginEntry& entry);
    QVxStylesEditorPluginEntry* FindEntry(const std::string& collection) const; // may be null
    const QVxStylesEditorItemData* GetRecord(HTREEITEM item) const;             // may be null
    HTREEITEM FindNode(const Selection& selection) const; // that of the collection when the style isn't shown
    void SelectNode(HTREEITEM item);                      // in view and open; null does nothing
    Selection GetSelection() const { return {m_currentCollection, m_currentStyleName}; }
    void ForgetPreviousSelection(); // Back leads nowhere
    void UpdateBackButton();

    // --- For what the user does with styles
    void ShowCleanSheet(); // there are no edits
    bool SaveLayers();     // as SaveEdits
    void LeaveStyle();
    void ShowFollowers(const TQuRef<ZOxStyle>& style);
    void ShowChangedCollection(); // some of its styles have gone
    void ShowChangedStyles();     // of any collection
    template <class Dialog> void RunLibraryDialog();
    void PrepareStyleMenu(CMenu& menu, const ZOxStyle& style, bool isActiveAllowed) const;
    HTREEITEM FindNodeUnderCursor() const;                  // null: none
    TQuRef<ZOxStyle> FindStyleOfNode(HTREEITEM node) const; // empty for a collection

    int OnSetDirty(void* isDirty);
    int OnSetSelection(void* style);
    int OnStructureChange(void* = nullptr);
    LRESULT OnSkipValidateHandler(WPARAM wParam, LPARAM lParam);

    // --- The tree
    void BuildImageList();
    int GetStyleImage(const ZOxStyle& style, bool isActive) const;
    HTREEITEM _InsertStyleToTree(HTREEITEM parent, const TQuRef<ZOxStyle>& style, bool isActive);
    void SortStyles(HTREEITEM collectionNode, const std::string& collection);

    // --- The window
    void OnSize(UINT type, int width, int height);
    void ArrangeControls(); // in the window as it is
    void OnGetMinMaxInfo(MINMAXINFO* info);
    BOOL OnHelpInfo(HELPINFO* info);

    // --- Of the document; null when it has none
    TQuRef<ZOxStylesCollection> GetCollection(const std::string& name) const;
    QOxStylesUISupport* GetUISupport() const;
    QOxStylesDocSupport* GetDocSupport() const;

    ZOxSceneDoc* m_document;
    QojButton m_save, m_new, m_cancel, m_saveAndClose, m_discard, m_purge, m_update, m_saveToLibrary, m_back, m_import;
    CComboBox m_filter;
    QojBitmapStatic m_typeBitmap;
    QVxStylesTreeCtrl m_tree{this};
    CImageList m_images;
    std::vector<QVxStylesEditorItemData> m_records; // an item's data is the index of its record

    std::vector<std::string> m_styleTypes; // the collections, in the order of the tree
    std::map<std::string, std::unique_ptr<QVxStylesEditorPluginEntry>> m_entries;
    QVxStylesPropertySheet* m_sheet = nullptr; // that is shown

    TQuRef<ZOxStyle> m_selectedStyle; // empty while a collection is selected
    std::string m_currentCollection;
    std::wstring m_currentStyleName;
    Selection m_previous;        // to which Back leads
    Selection m_reselected;      // see CacheSelectedStyleInfo
    bool m_selectsFirst = false; // of the reselected collection
    std::string m_initialCollection;
    std::wstring m_preferredParent, m_preferredItem; // as the user reads them

    StylesFilterType m_filterType;
    std::array<bool, 2> m_editFlags{};
    bool m_ignoresSelection = true; // changes of the tree's selection mean nothing
    bool m_isPurging = false;       // the selection changes without a question
    bool m_isStructureChanging = false;
    bool m_isFromShadow = false;
    bool m_isEscDown = false;
    std::wstring m_newStyleName; // that New offers; empty: one made from the selected style's
    size_t m_initialSheetData = 0;
    CRect m_frameInsets;

    static StylesFilterType m_filterTypeValue;   // that the last editor had
    static StylesFilterType m_DMFilterTypeValue; // the same for drawings
    static bool s_bFromMenu;
    static CSize s_minimumSize;
};

// The active style of a collection; empty: it has none.
TQuRef<ZOxStyle> QVxStylesEditorGetActiveStyle(ZOxSceneDoc* document, const std::string& collection);
bool QVxStylesEditorIsActiveStyle(ZOxSceneDoc* document, const TQuRef<ZOxStyle>& style);
