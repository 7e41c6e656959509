#include "DebugCommands/Dump/DumpDocDlg.h"

#include "Control/Common/Resources.h"
#include "DebugCommands/Dump/ObjectBrowserCmd.h"
#include "DebugCommands/Dump/Resources.h"
#include "DebugCommands/Model/Resources.h"
#include "DebugCommands/Profile/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/Util.h"
#include "MFC/ExtensionModule.h"
#include "Windows/DialogWindow.h"
#include "Windows/Input.h"
#include "ZOSrv/App.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"

namespace {
// In its own state, or in one that this browser or an assembly has shown.
bool IsLoaded(const ZOxSceneDoc& document, const std::wstring& modelState)
{
    const ZOxSceneDoc* original = document.GetOriginal();
    return original && ZOxApp::Get()->FindDocument([&](const ZOxSceneDoc& each) {
        const auto& shown = each.GetShownState();
        return shown ? shown->original == original->GetSerial() && shown->name == modelState
                     : &each == original && ZOxModelState::GetActiveName(each) == modelState;
    });
}
} // namespace

BEGIN_MESSAGE_MAP(QVxDumpDocDlg, QVxSplitDlg)
ON_EN_CHANGE(IDC_DUMP_SEARCH, OnSearchTextChange)
ON_EN_CHANGE(IDC_DUMP_DEPTH, OnSearchDepthChange)
ON_BN_CLICKED(IDC_DUMP_PREVIOUS, OnFindPrevious)
ON_BN_CLICKED(IDC_DUMP_NEXT, OnFindNext)
ON_BN_CLICKED(IDC_DUMP_SELECT, OnSelectButton)
ON_BN_CLICKED(IDC_DUMP_SET_OPTIONS, OnOptions)
ON_LBN_DBLCLK(IDC_DUMP_PREDECESSORS, OnPredecessorDblClk)
ON_LBN_DBLCLK(IDC_DUMP_SUCCESSORS, OnSuccessorDblClk)
ON_LBN_SELCHANGE(IDC_DUMP_PREDECESSORS, OnPredecessorSelChange)
ON_LBN_SELCHANGE(IDC_DUMP_SUCCESSORS, OnSuccessorSelChange)
ON_CBN_SELCHANGE(IDC_DUMP_REPRESENTATIONS, OnMSComboChange)
ON_WM_CONTEXTMENU()
ON_WM_DESTROY()
END_MESSAGE_MAP()

QVxDumpDocDlg::QVxDumpDocDlg(QVxObjectBrowserDlgState& owner, ZOxSceneDoc& document)
    : QVxSplitDlg(IDD_DUMP_DOCUMENT, &owner), m_owner(owner), m_shown(document.GetDump()),
      m_selectButton(IDB_SELECT_BUTTON)
{
    m_registryName = L"DebugDumpDocDlg";
}

QVxDumpDocDlg::~QVxDumpDocDlg() = default;

void QVxDumpDocDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxSplitDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DUMP_TREE, m_tree);
    DDX_Control(exchange, IDC_DUMP_ATTRIBUTES, m_attributes);
    DDX_Control(exchange, IDC_DUMP_PREDECESSORS, m_predecessors);
    DDX_Control(exchange, IDC_DUMP_SUCCESSORS, m_successors);
    DDX_Control(exchange, IDC_DUMP_SELECT, m_selectButton);
    DDX_Control(exchange, IDC_DUMP_REPRESENTATIONS, m_representations);
}

std::span<const QVxDialogContextualCommandPair> QVxDumpDocDlg::GetContextualCommands() const
{
    static constexpr QVxDialogContextualCommandPair kCommands[] = {{IDOK, ZOX_CONTEXTUAL_OK, false, 0},
                                                                   {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, 0}};
    return kCommands;
}

BOOL QVxDumpDocDlg::OnInitDialog()
{
    EnableMinSizeCheck(kDivider, true);
    QVxSplitDlg::OnInitDialog();
    SetDlgItemInt(IDC_DUMP_DEPTH, m_searchDepth);
    GetToolTip().AddTool(GetDlgItem(IDC_DUMP_DEPTH), UINT(IDS_DUMP_DEPTH_TIP));
    GetToolTip().AddTool(&m_selectButton, JAxUtil::LoadJAxMessage(MSG_DUMP_PICK));
    OnSearchTextChange();

    // Scene nodes, attributes, display lists and their attributes have pictures of their own.
    CImageList ofScene;
    ofScene.Create(IDB_SCENE_GRAPH, 16, 3, RGB(255, 255, 255));
    m_images.Create(16, 16, ILC_COLOR16 | ILC_MASK, 2, 10);
    m_images.Add(LoadIconW(AfxFindResourceHandle(IDI_PROFILER, RT_GROUP_ICON), IDI_PROFILER));
    for (const int index : {0, 1, 4, 3}) {
        const HICON icon = ofScene.ExtractIcon(index);
        m_images.Add(icon);
        DestroyIcon(icon);
    }
    m_tree.SetImageList(&m_images, TVSIL_NORMAL);
    FillRepresentations();
    m_tree.Show(m_shown);

    static constexpr Control kMap[] = {{IDC_DUMP_TREE, 0, 0, 100, 100},
                                       {IDOK, 100, 100, 100, 100},
                                       {IDC_DUMP_ATTRIBUTES_LABEL, 100, 150, 100, 150},
                                       {IDC_DUMP_PREDECESSORS_LABEL, 100, 0, 100, 0},
                                       {IDC_DUMP_SUCCESSORS_LABEL, 100, 0, 100, 0},
                                       {IDC_DUMP_ATTRIBUTES, 100, 150, 100, 100},
                                       {IDC_DUMP_PREDECESSORS, 100, 0, 100, 150},
                                       {IDC_DUMP_SUCCESSORS, 100, 0, 100, 150},
                                       {IDC_DUMP_SET_OPTIONS, 0, 100, 0, 100},
                                       {}};
    InitSplitter(IDC_DUMP_TREE, IDC_DUMP_ATTRIBUTES);
    InitRowSplitter(IDC_DUMP_PREDECESSORS, IDC_DUMP_ATTRIBUTES);
    RegisterControlMap(kMap);
    for (const std::wstring& path : m_expandedPaths)
        m_tree.ExpandTreePath(path);
    m_tree.SelectOnly(m_tree.GetRootItem());
    return FALSE; // the tree has the focus
}

void QVxDumpDocDlg::OnDestroy()
{
    RegistryEvent(false); // also when undo or another command has closed it
    m_tree.RemoveAllItems();
    QVxSplitDlg::OnDestroy();
}

// --- What is shown ---------------------------------------------------------------------------------------------------

ZOxSceneDoc* QVxDumpDocDlg::GetShownDocument() const
{
    return m_shown->GetDocument();
}

void QVxDumpDocDlg::ShowDocument(ZOxSceneDoc& document)
{
    m_shown = document.GetDump();
    m_health.Forget();
    FillRepresentations();
    m_tree.Show(m_shown);
}

void QVxDumpDocDlg::OnModelChanged()
{
    if (const ZOxSceneDoc* document = GetShownDocument(); document && document->GetShownState())
        ShowModelState(std::wstring(document->GetShownState()->name)); // which may go with the copy that it is of
    m_health.Forget();
    FillRepresentations();
    m_tree.Refresh();
    ShowRelations(m_object);
    if (!m_attributes.ShowObject(m_object.get()))
        m_attributes.SetWindowText({});
}

void QVxDumpDocDlg::ShowTreeObject(HTREEITEM item, const TQuDumpRef& object, bool isPrimary)
{
    if (isPrimary) {
        m_object = object;
        for (RelatedPick* pick : {&m_predecessorPick, &m_successorPick}) {
            pick->list.SetCurSel(-1);
            pick->shown = {};
        }
        ShowRelations(object);
        m_attributes.ShowObject(object.get());
        EnableSearch();
    }
    m_selectManager.Select(item, object, isPrimary ? QVxDumpSelectManager::Primary : QVxDumpSelectManager::Further);
}

void QVxDumpDocDlg::HideTreeObject(const TQuDumpRef& object)
{
    m_selectManager.Deselect(object);
}

void QVxDumpDocDlg::ShowRelations(const TQuDumpRef& object)
{
    ShowRelations(m_predecessors, IDC_DUMP_PREDECESSORS_LABEL, object);
    ShowRelations(m_successors, IDC_DUMP_SUCCESSORS_LABEL, object);
}

void QVxDumpDocDlg::ShowRelations(QVxDumpDocListBox& list, int labelId, const TQuDumpRef& object)
{
    const std::wstring label = list.ShowRelations(object);
    SetDlgItemText(labelId, label.empty() ? L"Not used" : label);
    list.EnableWindow(!label.empty());
}

HTREEITEM QVxDumpDocDlg::FindTreeItem(const TQuDumpRef& object, HTREEITEM start) const
{
    return m_tree.FindItem(object, start ? start : m_tree.GetRootItem());
}

std::vector<TQuDumpRef> QVxDumpDocDlg::GetChildObjects(const TQuDumpRef& object, HTREEITEM start)
{
    std::vector<TQuDumpRef> objects;
    if (const HTREEITEM item = FindTreeItem(object, start))
        for (const HTREEITEM child : m_tree.GetChildItems(item))
            if (const TQuDumpRef each = m_tree.GetObject(child))
                objects.push_back(each);
    return objects;
}

// --- Model states ----------------------------------------------------------------------------------------------------

void QVxDumpDocDlg::FillRepresentations()
{
    m_representations.ResetContent();
    const ZOxSceneDoc* document = GetShownDocument();
    const auto states = document ? ZOxModelState::GetAll(*document) : std::vector<TQuRef<ZOxModelState>>();
    m_representations.ShowWindow(states.empty() ? SW_HIDE : SW_SHOW);
    if (states.empty())
        return;
    m_representations.SetCurSel(m_representations.AddString(ZOxModelState::GetPrimaryName(*document)));
    for (const TQuRef<ZOxModelState>& state : states) {
        const int added = m_representations.AddString(state->GetName());
        if (state->IsActive())
            m_representations.SetCurSel(added);
    }
}

// A document is loaded in one of its states.
void QVxDumpDocDlg::OnMSComboChange()
{
    CString name;
    if (m_representations.GetCurSel() >= 0)
        m_representations.GetLBText(m_representations.GetCurSel(), name);
    FillRepresentations();
    CString before;
    m_representations.GetLBText(m_representations.GetCurSel(), before);
    if (name == before ||
        (!IsLoaded(*GetShownDocument(), std::wstring(name)) &&
         MessageBox(L"Scene doc not loaded. Try to load?", L"Question", MB_YESNO | MB_ICONQUESTION) != IDYES))
        return;
    ShowModelState(name);
}

// The document stays in its own state: what is seen of another one is a copy.
void QVxDumpDocDlg::ShowModelState(const std::wstring& name)
{
    ZOxSceneDoc *const original = GetShownDocument()->GetOriginal(), *found = nullptr;
    if (!original)
        return;
    KAxUtil::GetDocManager()->FindInModelState(*original, name, found).PostResult();
    if (found && found != GetShownDocument())
        m_owner.ShowDocument(*found);
}

// --- Search ----------------------------------------------------------------------------------------------------------

// From another text or row there may be matches again.
void QVxDumpDocDlg::EnableSearch()
{
    CString text;
    GetDlgItemText(IDC_DUMP_SEARCH, text);
    for (const int id : {IDC_DUMP_PREVIOUS, IDC_DUMP_NEXT})
        GetDlgItem(id)->EnableWindow(!text.empty());
}

void QVxDumpDocDlg::OnSearchTextChange()
{
    EnableSearch();
    GetDlgItem(IDC_DUMP_FOUND)->ShowWindow(SW_HIDE);
    m_tree.ClearFoundItems();
}

void QVxDumpDocDlg::OnSearchDepthChange()
{
    constexpr int kUsualDepth = 2;
    CString text;
    GetDlgItemText(IDC_DUMP_DEPTH, text);
    m_searchDepth = int(std::min(std::wcstol(text.c_str(), nullptr, 10), 1000L));
    if (m_searchDepth < 1)
        m_searchDepth = kUsualDepth;
    OnSearchTextChange();
}

void QVxDumpDocDlg::Find(bool isForward)
{
    CString text;
    GetDlgItemText(IDC_DUMP_SEARCH, text);
    const bool hasMatches = m_tree.FindNext(text, isForward, m_searchDepth);
    if (text.empty())
        return;
    CString found;
    found.LoadString(hasMatches ? IDS_DUMP_FOUND : IDS_BODY_BROWSER_NOTHING);
    SetDlgItemText(IDC_DUMP_FOUND, hasMatches ? FormatText(found, {m_tree.GetFoundCount()}) : std::wstring(found));
    GetDlgItem(IDC_DUMP_FOUND)->ShowWindow(SW_SHOW);
    GetDlgItem(isForward ? IDC_DUMP_PREVIOUS : IDC_DUMP_NEXT)->EnableWindow(TRUE);
    GetDlgItem(isForward ? IDC_DUMP_NEXT : IDC_DUMP_PREVIOUS)->EnableWindow(hasMatches);
}

// --- Picks and options -----------------------------------------------------------------------------------------------

void QVxDumpDocDlg::OnSelectButton()
{
    m_owner.SetPicking(m_selectButton.GetDownState());
}

void QVxDumpDocDlg::OnOptions()
{
    QVxDumpDocOptionsDlg dialog(m_graphOptions, m_nodeFilters, m_selectOptions, this);
    if (dialog.DoModal() != IDOK)
        return;
    const bool wasDrawn = m_selectOptions.DrawSelection;
    dialog.GetOptions(m_graphOptions, m_nodeFilters, m_selectOptions);
    m_selectManager.RefreshAll();
    if (!wasDrawn && m_selectOptions.DrawSelection) // nothing was drawn so far
        m_tree.SelectOnly(m_tree.GetPrimaryItem());
}

void QVxDumpDocDlg::ShowPick(RelatedPick& pick)
{
    if (const TQuDumpRef before = std::exchange(pick.shown, pick.list.GetObject(pick.list.GetCurSel())))
        m_selectManager.Deselect(before);
    if (pick.shown)
        m_selectManager.Select(m_tree.GetPrimaryItem(), pick.shown, pick.set);
}

void QVxDumpDocDlg::OnPredecessorDblClk()
{
    const TQuDumpRef object = m_predecessors.GetObject(m_predecessors.GetCurSel());
    m_tree.SelectObject(object);
    if (m_graph)
        m_graph->ExpandPredecessors(object.As<KYxNode>());
}

void QVxDumpDocDlg::OnSuccessorDblClk()
{
    const TQuDumpRef object = m_successors.GetObject(m_successors.GetCurSel());
    m_tree.SelectObject(object);
    if (m_graph)
        m_graph->ExpandSuccessors(object.As<KYxNode>());
}

// --- Keys ------------------------------------------------------------------------------------------------------------

// Return searches, and never closes the dialog.
BOOL QVxDumpDocDlg::PreTranslateMessage(MSG* message)
{
    if (message->message != WM_KEYDOWN)
        return QVxSplitDlg::PreTranslateMessage(message);
    const bool hasControl = JAxSharedUtil::IsKeyPressed(VK_CONTROL);
    const bool hasOthers = JAxSharedUtil::IsKeyPressed(VK_MENU) || JAxSharedUtil::IsKeyPressed(VK_SHIFT);
    if (message->wParam == L'C' && hasControl && !hasOthers && m_tree.GetSelSet().size() == 1) {
        m_tree.CopyItemText(m_tree.GetPrimaryItem(), false);
        return TRUE;
    }
    if (message->wParam == VK_RETURN && !IsForControl(*message)) {
        if (GetFocus() == GetDlgItem(IDC_DUMP_SEARCH))
            Find(true);
        return TRUE;
    }
    if (!hasControl && !hasOthers && GetFocus() == &m_tree && m_tree.MoveByKey(UINT(message->wParam)))
        return TRUE;
    return QVxSplitDlg::PreTranslateMessage(message);
}

// --- Places ----------------------------------------------------------------------------------------------------------

// The two lists share the width of the text below them.
void QVxDumpDocDlg::OnSplitterMoved()
{
    const CRect text = GetPlace(IDC_DUMP_ATTRIBUTES);
    CRect left = GetPlace(IDC_DUMP_PREDECESSORS), right = GetPlace(IDC_DUMP_SUCCESSORS);
    const int gap = 6, width = (text.Width() - gap) / 2;
    left.left = text.left;
    right.right = text.right;
    right.left = right.right - width;
    left.right = right.left - gap;
    right.bottom = left.bottom;
    SetPlace(IDC_DUMP_PREDECESSORS, left);
    SetPlace(IDC_DUMP_SUCCESSORS, right);
    for (const auto& [id, below] :
         {std::pair(IDC_DUMP_PREDECESSORS_LABEL, left), std::pair(IDC_DUMP_SUCCESSORS_LABEL, right),
          std::pair(IDC_DUMP_ATTRIBUTES_LABEL, text)}) {
        const int height = GetPlace(id).Height();
        SetPlace(id, CRect(below.left, below.top - height - 3, below.right, below.top - 3));
    }
}

bool QVxDumpDocDlg::OnRegistryEvent(HKEY key, bool read)
{
    if (!QVxSplitDlg::OnRegistryEvent(key, read))
        return false;
    const auto getNumber = [&](const wchar_t* name, int& number) {
        std::wstring text;
        if (ZOxReg::Read(key, name, text).IsError())
            return false;
        number = int(std::wcstol(text.c_str(), nullptr, 10));
        return true;
    };
    const auto putNumber = [&](const wchar_t* name, int number) {
        return ZOxReg::Write(key, name, std::to_wstring(number)).IsOk();
    };
    constexpr wchar_t kTreeSize[] = L"TreeSize", kAttributesSize[] = L"AttrSize", kDepth[] = L"SearchDepth",
                      kPathCount[] = L"ExpNodesCount", kPath[] = L"ExpNodePath";

    const int height = GetPlace(IDC_DUMP_ATTRIBUTES).Height();
    if (read) {
        int treeWidth = 0, textHeight = 0, count = 0;
        if (!getNumber(kTreeSize, treeWidth) || !getNumber(kAttributesSize, textHeight))
            return false;
        MoveSplitter(treeWidth - GetLeftPaneWidth());
        MoveRowSplitter(height - textHeight);
        getNumber(kPathCount, count);
        for (int i = 0; i < count; ++i)
            if (std::wstring path; ZOxReg::Read(key, kPath + std::to_wstring(i), path).IsOk())
                m_expandedPaths.push_back(std::move(path));
        getNumber(kDepth, m_searchDepth);
        SetDlgItemInt(IDC_DUMP_DEPTH, m_searchDepth); // corrects it, too
    } else {
        const std::vector<std::wstring> paths = m_tree.CollectExpandedPaths();
        putNumber(kPathCount, int(paths.size()));
        for (size_t i = 0; i < paths.size(); ++i)
            ZOxReg::Write(key, kPath + std::to_wstring(i), paths[i]);
        if (!putNumber(kTreeSize, GetLeftPaneWidth()) || !putNumber(kAttributesSize, height) ||
            !putNumber(kDepth, m_searchDepth))
            return false;
    }
    m_graphOptions.OnRegistryEvent(key, read);
    m_nodeFilters.OnRegistryEvent(key, read);
    m_selectOptions.OnRegistryEvent(key, read);
    return true;
}
