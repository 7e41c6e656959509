/*
 * Opens, runs and closes the single modeless dialog in which parameters are edited in their rows.
 * OnInitDialog prepares the controls and settings, fills the tree and only then starts to observe
 * the component. The tree reports clicks, scrolling and the like as messages, and leaving a cell
 * usually goes through OnParamEqnApply, which can refuse or even end the dialog. OK and Cancel
 * both finish in DestroyWindow, whose last message makes the object delete itself.
 */
#include "Command/Parameters/EquationParamDlgAccessible.h"

#include "Command/Parameters/Resources.h"
#include "Control/DocumentSettings/BaseQuantityPageLink.h"
#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "MFC/ExtensionModule.h"
#include "Pravik/UIMagnifier.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {

// Set by CreateDlg and cleared in PostNcDestroy just before the object is deleted. A handler that
// finds it null after a call must not touch its members any more.
EquationParamDlg* s_dialog = nullptr;
constexpr COLORREF kMagenta = RGB(255, 0, 255); // transparent in the buttons' pictures

} // namespace

// Static, so this choice and the next one outlast a dialog that is closed and made again in the
// same process.
bool EquationParamDlg::m_bImmediateUpdate = true;
bool EquationParamDlg::m_bCollapsedView = false;

// Tips are answered for all control ids, whichever tool asks. The filter commands come as one
// range, so their ids have to stay consecutive, from ID_PARAM_FILTER_ALL up to
// ID_PARAM_FILTER_EQUATION.
BEGIN_MESSAGE_MAP(EquationParamDlg, QVxDialog)
ON_WM_DESTROY()
ON_WM_SIZE()
ON_BN_CLICKED(IDC_PARAM_IMMEDIATE_UPDATE, OnCheckImmediateUpdate)
ON_NOTIFY_RANGE(TTN_NEEDTEXT, 0, UINT_MAX, OnDynamicTipText)
// What the tree tells
ON_MESSAGE(VEQ_COLLAPSE, OnTlistCollapse)
ON_MESSAGE(VEQ_CLICK, OnTlistClick)
ON_MESSAGE(VEQ_MOUSE_MOVE, OnTlistMouseMove)
ON_MESSAGE(VEQ_COLUMN_WIDTH_CHANGED, OnColumnWidthChanged)
ON_MESSAGE(VEQ_SCROLL_BAR_DRAG, OnTlistVScrollBarDrag)
ON_MESSAGE(VEQ_COPIED, OnTlistCopiedToClipboard)
// Layout and filters
ON_BN_CLICKED(IDC_PARAM_COMPACT, OnExpandCollapse)
ON_BN_CLICKED(IDC_PARAM_FILTER, OnFilterButton)
ON_COMMAND_RANGE(ID_PARAM_FILTER_ALL, ID_PARAM_FILTER_EQUATION, OnFilterCommand)
ON_MESSAGE(VEQ_FILTER_NODE, OnTlistFilterNode)
// Editors in cells
ON_MESSAGE(VEQ_CELL_CLICK, OnCellClick)
ON_MESSAGE(VEQ_TYPED, OnTyped)
ON_MESSAGE(VEQ_SELECTION_CHANGED, OnSelectionChanged)
// Applying
ON_BN_CLICKED(IDC_PARAM_UPDATE, OnParamEqnUpdate)
ON_CBN_SELENDOK(IDC_PARAM_LIST_EDITOR, OnSelEndOk)
// Rows that come and go
ON_BN_CLICKED(IDC_PARAM_ADD, OnAddParamClick)
ON_COMMAND(ID_PARAM_DELETE, OnDeleteParam)
ON_COMMAND(ID_PARAM_REMOVE_FROM_GROUP, OnRemoveParam)
ON_COMMAND(ID_PARAM_DUPLICATE, OnDuplicateParam)
ON_COMMAND(ID_PARAM_COPY_NAME, OnCopyParameterName)
ON_COMMAND(ID_PARAM_COPY_ROW, OnCopyRow)
// Lists of values
ON_COMMAND(ID_PARAM_MAKE_VALUE_LIST, OnMakeMultiValue)
ON_COMMAND(ID_PARAM_EDIT_VALUE_LIST, OnEditMultiValue)
// Tolerance
ON_BN_CLICKED(IDC_PARAM_RESET_TO_NOMINAL, OnResetParamsToNominal)
ON_BN_CLICKED(IDC_PARAM_RESET_TO_LOWER, OnResetParamsToLower)
ON_BN_CLICKED(IDC_PARAM_RESET_TO_UPPER, OnResetParamsToUpper)
ON_BN_CLICKED(IDC_PARAM_RESET_TO_MEDIAN, OnResetParamsToMedian)
// Context menu
ON_MESSAGE(VEQ_CELL_RIGHT_CLICK, OnCellRightClick)
// Groups
ON_COMMAND(ID_PARAM_ADD_TO_GROUP, OnAddToGroupParam)
ON_COMMAND(ID_PARAM_RENAME_GROUP, OnRenameGroupParam)
ON_COMMAND(ID_PARAM_DELETE_FOLDER, OnDeleteFolder)
ON_COMMAND(ID_PARAM_DELETE_GROUP, OnDeleteFolderAndParams)
// Links
ON_BN_CLICKED(IDC_PARAM_LINK, OnLinkSpreadsheet)
ON_COMMAND(ID_PARAM_EDIT_LINK, OnEditFolder)
ON_COMMAND(ID_PARAM_CHANGE_SOURCE, OnChangeSource)
ON_COMMAND(ID_PARAM_EDIT_START_CELL, OnEditStartCell)
ON_COMMAND(ID_PARAM_EDIT_WORKBOOK, OnEditLinkedXLS)
ON_COMMAND(ID_PARAM_OPEN_LINKED_DOCUMENT, OnOpenLinkedDoc)
// Export and purge
ON_BN_CLICKED(IDC_PARAM_EXPORT, OnExportParams)
ON_BN_CLICKED(IDC_PARAM_IMPORT, OnImportParams)
ON_COMMAND(ID_PARAM_EXPORT_FORMAT, OnFormatExportedParam)
ON_COMMAND(ID_PARAM_BOOLEAN_EXPORT_FORMAT, OnFormatExportedBoolParam)
ON_COMMAND(ID_PARAM_LOCALIZE, OnLocalizeParam)
ON_BN_CLICKED(IDC_PARAM_PURGE, OnPurgeParams)
END_MESSAGE_MAP()

// --- The one dialog --------------------------------------------------------------------------------------------------

EquationParamDlg* EquationParamDlg::GetDlg()
{
    return s_dialog;
}

// When a dialog is already open, the three arguments go unused: it is only shown and keeps its
// document, target and parent. Null comes back only if the window can't be created.
EquationParamDlg* EquationParamDlg::CreateDlg(ZOxSceneDoc* document, CCmdTarget* notifyTarget, CWnd* parent)
{
    if (!s_dialog) {
        // Of an assembly in which a part is edited: that part.
        s_dialog = new EquationParamDlg(KAxDocUtil::GetServerDocument(document), notifyTarget, parent);
        if (!s_dialog->CreateModeless()) {
            delete std::exchange(s_dialog, nullptr);
            return nullptr;
        }
    }
    s_dialog->ShowWindow(SW_SHOW);
    return s_dialog;
}

EquationParamDlg::EquationParamDlg(ZOxSceneDoc* document, CCmdTarget* notifyTarget, CWnd* parent)
    : QVxDialog(IDD_PARAMETERS, notifyTarget, parent), m_document(document), m_tree(document, this),
      m_command(L"Parameters", ID_PARAMETERS),
      m_componentObserver([this](TQuEvent& event) { return OnComponentEvent(event); }),
      m_appObserver([this](TQuEvent& event) { return OnAppEvent(event); }),
      m_entityObserver([this](TQuEvent& event) { return OnEntityEvent(event); })
{
    // Sizes before scaling to the user's display. The compact view has its own minimum width, 355
    // instead of 780, and shares the minimum height.
    constexpr int kMinimumWidth = 780, kMinimumCompactWidth = 355, kMinimumHeight = 150;
    const QOxQojUIMagnifier& magnifier = *QOxQojUIMagnifier::Get();
    m_minimumSize = {magnifier.Scale(kMinimumWidth, QOxQojUIMagnifier::Horizontal),
                     magnifier.Scale(kMinimumHeight, QOxQojUIMagnifier::Vertical)};
    m_minimumCompactWidth = magnifier.Scale(kMinimumCompactWidth, QOxQojUIMagnifier::Horizontal);
    RefreshDesignUnit();
}

// After a normal close DestroyWindow has already deleted the editors, so DeleteEditors has to bear
// a second call. The observers' callbacks hold a pointer to this object, which is why observing
// must end here at the latest.
EquationParamDlg::~EquationParamDlg()
{
    DeleteEditors();
    StopObservingComponent();
}

// Binds the members to the controls of the template. Until this has run, a button member has no
// window to work on.
void EquationParamDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PARAM_IMMEDIATE_UPDATE, m_immediateUpdate);
    DDX_Control(exchange, IDC_PARAM_RESET_TO_UPPER, m_resetToUpper);
    DDX_Control(exchange, IDC_PARAM_RESET_TO_NOMINAL, m_resetToNominal);
    DDX_Control(exchange, IDC_PARAM_RESET_TO_LOWER, m_resetToLower);
    DDX_Control(exchange, IDC_PARAM_RESET_TO_MEDIAN, m_resetToMedian);
    DDX_Control(exchange, IDC_PARAM_ADD, m_addButton);
    DDX_Control(exchange, IDC_PARAM_FILTER, m_filterButton);
    DDX_Control(exchange, IDC_PARAM_IMPORT, m_importButton);
    DDX_Control(exchange, IDC_PARAM_EXPORT, m_exportButton);
}

BOOL EquationParamDlg::OnInitDialog()
{
    // The base class triggers DoDataExchange, so the code below may use the buttons only after
    // this call.
    QVxDialog::OnInitDialog();
    // Keeps the title as the template has it, before UpdateWindowTitle replaces what the window
    // shows.
    GetWindowText(m_templateTitle);
    UpdateWindowTitle();
    m_addMenu.LoadMenu(IDR_PARAM_ADD_MENU);
    if (CMenu* kinds = m_addMenu.GetSubMenu(0)) {
        m_addButton.SetMenu(kinds);
        // A click on the button itself then arrives as BN_CLICKED in OnAddParamClick, instead of
        // just opening the menu.
        m_addButton.m_bDefaultClick = true;
        AutoSizeAddButton();
    }
    SetUpLayout();
    // Comes before the filter and the check box are shown, so that they show the loaded state.
    LoadSettings();

    ShowFilterState();
    m_importButton.SetBitmap(IDB_PARAM_IMPORT, kMagenta);
    m_exportButton.SetBitmap(IDB_PARAM_EXPORT, kMagenta);
    // Gives a button its icon and, as it has no text to explain it, a tip.
    const auto setReset = [&](QojButton& button, UINT icon, EParametersMessage tip) {
        button.SetIcon(icon);
        GetToolTip().AddTool(&button, CString(JAx::LoadJAxMessage(tip)));
    };
    setReset(m_resetToNominal, IDI_PARAM_RESET_TO_NOMINAL, MSG_PARAM_RESET_TO_NOMINAL);
    setReset(m_resetToUpper, IDI_PARAM_RESET_TO_UPPER, MSG_PARAM_RESET_TO_UPPER);
    setReset(m_resetToLower, IDI_PARAM_RESET_TO_LOWER, MSG_PARAM_RESET_TO_LOWER);
    setReset(m_resetToMedian, IDI_PARAM_RESET_TO_MEDIAN, MSG_PARAM_RESET_TO_MEDIAN);
    m_immediateUpdate.SetCheck(m_bImmediateUpdate);
    RefreshUpdateButtonState();

    m_tree.Create(*this, IDC_PARAM_TREE);
    AddTreeImages();
    SetParamTreeSize();
    // The callback text makes the tool tip ask each time it appears, which OnDynamicTipText
    // answers with the text for the row under the mouse.
    GetToolTip().AddTool(CWnd::FromHandle(m_tree.Handle()), LPSTR_TEXTCALLBACK);
    UpdateParameterRules();
    // Columns, rows and folders are set up without drawing the steps between. Each push needs its
    // pop, or the tree stays frozen.
    m_tree.PushDisableRedraw();
    m_tree.CreateColumns();
    m_tree.Populate();
    // Needs the rows, so it can't come before Populate.
    CollapseFolders();
    m_tree.SetMultiSelect(true);
    m_tree.EnableFind(true);
    m_tree.PopDisableRedraw();
    AdjustExpandCollapse();
    ShowAllColumns();

    m_sizeGrip.Create(this);
    UiaControlAccessible<EquationParamDlg>::Register<EquationParamDlgAccessible>(*this);
    // Starts only when the tree is filled, so that an event finds rows to refresh.
    StartObservingComponent();
    EnableExchange();
    UpdateReadOnlyState();
    // The rows come first, also for the keys.
    ::SetWindowPos(m_tree.Handle(), HWND_TOP, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    ::SetFocus(m_tree.Handle());
    // The focus has been given to the tree; TRUE would let Windows move it to the first control.
    return FALSE;
}

void EquationParamDlg::AddTreeImages()
{
    // The module is looked up for one bitmap and used for all bitmaps and icons here, so they have
    // to be kept in the same module.
    const HMODULE module = AfxFindResourceHandle(IDB_PARAM_CHECKED, RT_BITMAP);
    // Each picture is filed in the tree under its resource id, by which cells can name it. The
    // background is the exception: it belongs to the tree as a whole.
    for (const UINT id : {IDB_PARAM_CHECKED, IDB_PARAM_UNCHECKED, IDB_PARAM_EXPORT_HEADER, IDB_PARAM_BACKGROUND}) {
        const HBITMAP bitmap = LoadBitmapW(module, id);
        if (id == IDB_PARAM_BACKGROUND)
            m_tree.SetBackgroundImage(bitmap->image);
        else
            m_tree.AddImage(int(id), bitmap->image);
        DeleteObject(bitmap);
    }
    for (const UINT id : {IDI_PARAM_NOMINAL, IDI_PARAM_LOWER, IDI_PARAM_UPPER, IDI_PARAM_MEDIAN}) {
        const HICON icon = LoadIconW(module, id);
        m_tree.AddImage(int(id), icon->image);
        DestroyIcon(icon);
    }
}

// --- The end ---------------------------------------------------------------------------------------------------------

void EquationParamDlg::OnOK()
{
    // The open editor is applied first. If its text is refused, the dialog stays open for a
    // correction.
    if (OnParamEqnApply(false).IsError())
        return;
    if (const ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument())
        document->GetPreSelectionSet()->RemoveAll();
    QVxDialog::OnOK();
    // Has to come before DestroyWindow, after which this object no longer exists.
    NotifyBaseQuantityPage(GetBaseQuantityPageLink());
    DestroyWindow();
}

void EquationParamDlg::OnCancel()
{
    // Doesn't apply what an open editor holds. Edits that were applied earlier are not taken back
    // here.
    QVxDialog::OnCancel();
    NotifyBaseQuantityPage(GetBaseQuantityPageLink());
    DestroyWindow();
}

BOOL EquationParamDlg::DestroyWindow()
{
    // The settings are read from the live tree, so they are saved while its window exists. Without
    // a handle the tree was never created and there is nothing to save.
    if (m_tree.Handle())
        SaveSettings();
    // The editors are child windows and go before the dialog that holds them.
    DeleteEditors();
    return QVxDialog::DestroyWindow();
}

void EquationParamDlg::OnDestroy()
{
    UiaAccessible::UnregisterWindow(*this);
    CRect window;
    // Measured while the window still exists, for the test after the base class has done its part.
    GetWindowRect(&window);
    QVxDialog::OnDestroy();
    // On a screen 1920 pixels wide a window of 1920 or more has its place forgotten, while one of
    // 1919 keeps it.
    if (window.Width() >= GetSystemMetrics(SM_CXSCREEN)) // a wider screen has room for all columns
        ForgetPlace(GetRegEntry());
}

// The last call that the window makes to its object. The pointer is cleared first so that GetDlg
// never returns a deleted dialog; nothing may follow the delete.
void EquationParamDlg::PostNcDestroy()
{
    QVxDialog::PostNcDestroy();
    s_dialog = nullptr;
    delete this;
}

// --- Messages --------------------------------------------------------------------------------------------------------

LRESULT EquationParamDlg::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The layout hears of sizes only while GetManualResize holds; all other messages reach it in
    // any case, before the dialog handles them.
    const bool isOfSize = message == WM_SIZE || message == WM_GETMINMAXINFO;
    if (!isOfSize || GetManualResize())
        m_layout.RelayMessage(message, wParam, lParam);
    if (message == WM_MOVE)
        m_tree.Redraw();
    return QVxDialog::WindowProc(message, wParam, lParam);
}

BOOL EquationParamDlg::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (reinterpret_cast<const NMHDR*>(lParam)->code == VEQN_SCROLLED)
        OnTListVScroll();
    return QVxDialog::OnNotify(wParam, lParam, result);
}

// An editor doesn't follow its cell. What was typed is taken, as when another cell is clicked: what can't be leads
// back.
void EquationParamDlg::OnTListVScroll()
{
    // Does nothing while the dialog's own request runs. The exchange also stops a second entry,
    // since applying can scroll the tree and lead back here; the flag is set only if no request is
    // under way.
    if (m_ownRequest || std::exchange(m_isLeavingCell, true)) // rows come and go with the change
        return;
    const bool isTaken = OnParamEqnApply(true).IsOk();
    // Applying may have closed the dialog. Then this object is gone, and even resetting the flag
    // would write to freed memory.
    if (!GetDlg())
        return;
    m_isLeavingCell = false;
    // Once applied, the editor closes. A refused one stays open with its text and is moved to
    // where its cell is now.
    if (isTaken)
        RemoveEditors();
    else if (CWnd* editor = GetEditor())
        editor->MoveWindow(GetEditorRect(m_editing.row, m_editing.column));
}

void EquationParamDlg::OnCheckImmediateUpdate()
{
    m_bImmediateUpdate = m_immediateUpdate.GetCheck() == BST_CHECKED;
    RefreshUpdateButtonState();
}

void EquationParamDlg::OnDynamicTipText(NMHDR* header, LRESULT* result)
{
    // The position belongs to the message and is in screen coordinates, while the tree looks up
    // cells in its own.
    POINT point = PointOf(GetMessagePos());
    ::ScreenToClient(m_tree.Handle(), &point);
    auto& request = *reinterpret_cast<NMTTDISPINFO*>(header);
    // The tool tip gets a pointer and reads it after this handler has returned, so the text is
    // kept in a member rather than in a local.
    m_tipText = m_tree.GetRowTip(m_tree.GetCellAt(point).node);
    request.lpszText = m_tipText.data();
    *result = 0;
}

LRESULT EquationParamDlg::OnTlistCollapse(WPARAM, LPARAM)
{
    // Closing a folder moves or hides rows, so the editor goes, and with it a new row that has no
    // parameter yet. Unlike a click, this doesn't call OnParamEqnApply.
    RemoveEditorsAndNewRow();
    return TRUE;
}

// The rows stay where they are while an editor waits for a correction.
LRESULT EquationParamDlg::OnTlistClick(WPARAM, LPARAM)
{
    // Nonzero holds the tree back from handling the click: either the text was refused, or
    // applying it has closed the dialog. GetDlg is asked only after the apply.
    return OnParamEqnApply(false).IsError() || !GetDlg();
}

// A tip is about one row: the next one asks anew.
LRESULT EquationParamDlg::OnTlistMouseMove(WPARAM, LPARAM cell)
{
    const int row = reinterpret_cast<const VEQxCellPosition*>(cell)->node;
    // Stores the new row and compares it with the old one in one step, so the tip closes only when
    // the mouse changes rows, not with each move inside a row.
    if (std::exchange(m_tipRow, row) != row)
        GetToolTip().Pop();
    return TRUE;
}

LRESULT EquationParamDlg::OnColumnWidthChanged(WPARAM, LPARAM)
{
    // A wider or narrower column shifts cells just as scrolling does, so the open editor is
    // treated the same way.
    OnTListVScroll();
    return TRUE;
}

LRESULT EquationParamDlg::OnTlistVScrollBarDrag(WPARAM, LPARAM)
{
    // A row that is just being made has nothing ready to apply, so its editor is only removed.
    if (m_editing.isAdding)
        RemoveEditors();
    else
        OnTListVScroll();
    return TRUE;
}

LRESULT EquationParamDlg::OnTlistCopiedToClipboard(WPARAM, LPARAM)
{
    // A row without a parameter, such as a folder, has no name to copy; FALSE tells the tree that
    // the message wasn't handled.
    if (!m_tree.GetParameter(m_tree.GetFocusedNode()))
        return FALSE;
    OnCopyParameterName();
    return TRUE;
}
