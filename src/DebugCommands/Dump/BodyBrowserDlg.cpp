#include "DebugCommands/Dump/BodyBrowserDlg.h"

#include "DebugCommands/Dump/BodyBrowserScene.h"
#include "DebugCommands/Dump/BodyBrowserView.h"
#include "DebugCommands/Dump/Resources.h"
#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Group/RowMenu.h"
#include "MFC/App.h"
#include "MFC/Menu.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"
#include "Scene/Part/VertexFilter.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/DialogWindow.h"
#include "Windows/System/Path.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Util.h"
#include "tqu/Owned.h"

static const QVxDebugTool<QVxDebugBodyBrowserCmd> s_bodyBrowser(37);

BEGIN_MESSAGE_MAP(QVxDebugBodyBrowserCmd, ZOxDocCmd)
ON_COMMAND(ID_BODY_BROWSER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_BODY_BROWSER, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxDebugBodyBrowserDlg, QVxResizableDlg)
ON_BN_CLICKED(IDC_BODY_BROWSER_FACES, OnChoosePicks)
ON_BN_CLICKED(IDC_BODY_BROWSER_EDGES, OnChoosePicks)
ON_BN_CLICKED(IDC_BODY_BROWSER_VERTICES, OnChoosePicks)
ON_EN_CHANGE(IDC_BODY_BROWSER_SEARCH, OnSearchText)
ON_BN_CLICKED(IDC_BODY_BROWSER_NEXT, OnNext)
ON_BN_CLICKED(IDC_BODY_BROWSER_PREVIOUS, OnPrevious)
ON_WM_CONTEXTMENU()
ON_WM_DESTROY()
END_MESSAGE_MAP()

// --- Ways in ---------------------------------------------------------------------------------------------------------

void RunDebugBodyBrowser(const QVxDebugBodyData& root)
{
    const TQuOwned<VOxGroupNode> scene(new VOxGroupNode);
    const TQuOwned<QVxTestDisplayListNode> cross(new QVxTestDisplayListNode);
    const TQuOwned<QVxDebugBodyNode> body(new QVxDebugBodyNode);
    scene->AddChild(cross);
    scene->AddChild(body);
    QVxDebugBodyBrowserDlg(*scene, *body, root).DoModal();
}

void ShowDebugBodyBrowserForBodies(const std::wstring& text, const std::wstring& details,
                                   const std::vector<VYxBODY>& bodies)
{
    QVxDummyDebugBodyData root(text, details);
    QVxDebugBodyHelpers::FillTree(bodies, root);
    RunDebugBodyBrowser(root);
}

void ShowDebugBodyBrowser(const IDumpObj* object)
{
    if (!object)
        return;
    QVxIDumpDebugBodyData root(*object);
    if (const auto* node = dynamic_cast<const QIxBodyNode*>(object))
        QVxDebugBodyHelpers::FillTree(node->GetModelerBodies(), root);
    else if (const auto* body = dynamic_cast<const KYxBody*>(object))
        QVxDebugBodyHelpers::FillTree({body->GetGeometry()}, root);
    RunDebugBodyBrowser(root);
}

void QVxDebugBodyBrowserCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    const ZOxSceneDoc& document = *GetDocument();
    QVxDummyDebugBodyData root(L"Iten");
    QVxDebugBodyHelpers::FillTree(document, root.Add<QVxDummyDebugBodyData>(document.GetTitle()));
    const auto* util = TQu::StaticInterfaceSet().Find<QOxDebugBodyUtil>(JAxGuidForQOxDebugBodyUtil);
    if (const std::vector<QVxCollectedBody> bodies =
            util ? util->GetCollectedBodies() : std::vector<QVxCollectedBody>();
        !bodies.empty())
        QVxDebugBodyHelpers::FillTree(bodies, root.Add<QVxDummyDebugBodyData>(L"[CollectedBodies]"));
    RunDebugBodyBrowser(root);
}

// --- The dialog ------------------------------------------------------------------------------------------------------

QVxDebugBodyBrowserDlg::QVxDebugBodyBrowserDlg(VOxGroupNode& scene, QVxDebugBodyNode& body,
                                               const QVxDebugBodyData& root)
    : QVxResizableDlg(IDD_BODY_BROWSER, nullptr, ZOxUtil::GetMainFrameWindow()), m_scene(scene), m_body(body),
      m_root(root)
{
    m_registryName = L"DebugBodyBrowserDlg";
}

void QVxDebugBodyBrowserDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxResizableDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_BODY_BROWSER_TREE, m_tree);
}

BOOL QVxDebugBodyBrowserDlg::OnInitDialog()
{
    QVxResizableDlg::OnInitDialog();
    CreateView();
    CheckDlgButton(IDC_BODY_BROWSER_FACES, BST_CHECKED);
    OnChoosePicks();
    m_tree.Fill(m_root, [this](const QVxDebugBodyData& row) { ShowRow(row); });

    static constexpr Control kMap[] = {{IDC_BODY_BROWSER_TREE, 0, 0, 500, 100},
                                       {IDC_BODY_BROWSER_VIEW, 500, 0, 100, 150},
                                       {IDC_BODY_BROWSER_DETAILS, 500, 150, 100, 100},
                                       {}};
    RegisterControlMap(kMap);
    return TRUE;
}

void QVxDebugBodyBrowserDlg::CreateView()
{
    CWnd* const placeholder = GetDlgItem(IDC_BODY_BROWSER_VIEW_PLACE);
    CRect place;
    placeholder->GetWindowRect(&place);
    ScreenToClient(&place);
    placeholder->ShowWindow(SW_HIDE);
    m_view = new QVxDebugSceneView(TQuRef<VOxSceneNode>(&m_scene),
                                   [this](const SmartPtr<ZOxSelection>& selection) { ShowPick(selection); });
    m_view->Create({}, {}, WS_CHILD | WS_VISIBLE | WS_BORDER, place, this, IDC_BODY_BROWSER_VIEW);
    // A click into the view makes it the one in front.
    m_frame = m_view->GetParentFrame();
    m_viewBefore = m_frame ? m_frame->GetActiveView() : nullptr;
    m_view->SetViewBefore(m_viewBefore);
}

void QVxDebugBodyBrowserDlg::OnDestroy()
{
    if (m_frame && m_viewBefore && m_frame->GetActiveView() != m_viewBefore)
        m_frame->SetActiveView(m_viewBefore);
    QVxResizableDlg::OnDestroy();
}

void QVxDebugBodyBrowserDlg::OnChoosePicks()
{
    ZOxSelectionFilter& filter = m_view->GetFilter();
    filter.Clear();
    if (IsDlgButtonChecked(IDC_BODY_BROWSER_FACES))
        filter.Add(MakeCounted<QIxFaceFilter>(63));
    if (IsDlgButtonChecked(IDC_BODY_BROWSER_EDGES))
        filter.Add(MakeCounted<QIxEdgeFilter>(7));
    if (IsDlgButtonChecked(IDC_BODY_BROWSER_VERTICES))
        filter.Add(MakeCounted<QIxVertexFilter>());
}

// --- What is selected ------------------------------------------------------------------------------------------------

void QVxDebugBodyBrowserDlg::ShowRow(const QVxDebugBodyData& row)
{
    std::wstring details;
    for (const wchar_t c : row.GetDetails())
        details += c == L'\n' ? std::wstring(L"\r\n") : std::wstring(1, c);
    SetDlgItemText(IDC_BODY_BROWSER_DETAILS, details);

    m_view->GetPreSelectionSet()->RemoveAll();
    const auto* entity = dynamic_cast<const QVxVYxENTITYDebugBodyData*>(&row);
    const VYxBODY body = entity ? entity->GetBody() : VYxBODY();
    if (!body)
        return;
    if (!(m_body.GetModelerBody() == body)) {
        m_body.SetBody(body);
        m_view->ShowAll();
    }
    const TQuRef<QIxBodyNode> node(&m_body);
    VOxScenePath path;
    path.Push(TQuRef<VOxSceneNode>(&m_scene));
    path.Push(node);
    if (const SmartPtr<VOxSelection> selection = CreateDebugEntitySelection(*entity, node, path))
        m_view->GetPreSelectionSet()->Add(selection);
}

void QVxDebugBodyBrowserDlg::ShowPick(const SmartPtr<ZOxSelection>& selection)
{
    const auto picked = DynamicCast<QIxBodyNodeSelection>(selection);
    if (const HTREEITEM item = picked ? m_tree.FindRow(picked->GetEntity()) : nullptr)
        m_tree.SelectOnly(item);
}

// --- Search ----------------------------------------------------------------------------------------------------------

void QVxDebugBodyBrowserDlg::OnSearchText()
{
    CString text;
    GetDlgItemText(IDC_BODY_BROWSER_SEARCH, text);
    for (const int id : {IDC_BODY_BROWSER_NEXT, IDC_BODY_BROWSER_PREVIOUS})
        GetDlgItem(id)->EnableWindow(!text.empty());
    GetDlgItem(IDC_BODY_BROWSER_STATUS)->ShowWindow(SW_HIDE);
    m_tree.ForgetMatches();
}

void QVxDebugBodyBrowserDlg::Search(bool isForward)
{
    CString text, status;
    GetDlgItemText(IDC_BODY_BROWSER_SEARCH, text);
    const size_t place = m_tree.Search(text, isForward), count = m_tree.GetMatchCount();
    status.LoadString(count ? IDS_BODY_BROWSER_MATCH : IDS_BODY_BROWSER_NOTHING);
    SetDlgItemText(IDC_BODY_BROWSER_STATUS, count ? FormatText(status, {place, count}) : std::wstring(status));
    GetDlgItem(IDC_BODY_BROWSER_STATUS)->ShowWindow(SW_SHOW);
    GetDlgItem(IDC_BODY_BROWSER_NEXT)->EnableWindow(!isForward || (place != 0 && place != count));
    GetDlgItem(IDC_BODY_BROWSER_PREVIOUS)->EnableWindow(isForward || place >= 2);
}

// Return searches, and never closes the dialog.
BOOL QVxDebugBodyBrowserDlg::PreTranslateMessage(MSG* message)
{
    const bool isKey = message->message >= WM_KEYFIRST && message->message <= WM_KEYLAST;
    if (!isKey || message->wParam != VK_RETURN || IsForControl(*message))
        return QVxResizableDlg::PreTranslateMessage(message);
    constexpr LPARAM kIsRepeated = 1 << 30;
    CString text;
    GetDlgItemText(IDC_BODY_BROWSER_SEARCH, text);
    if (message->message == WM_KEYDOWN && !(message->lParam & kIsRepeated) && !text.empty() &&
        GetFocus() == GetDlgItem(IDC_BODY_BROWSER_SEARCH))
        Search(true);
    return TRUE;
}

// --- The menu of the tree --------------------------------------------------------------------------------------------

void QVxDebugBodyBrowserDlg::OnContextMenu(CWnd* window, CPoint screen)
{
    if (window != &m_tree) {
        QVxResizableDlg::OnContextMenu(window, screen);
        return;
    }
    if (m_tree.GetSelSet().size() != 1)
        return;
    const HTREEITEM item = m_tree.GetSelSet().front();
    const auto* entity = dynamic_cast<const QVxVYxENTITYDebugBodyData*>(m_tree.GetData(item));
    CMenu menu;
    menu.CreatePopupMenu();
    const auto add = [&](UINT id) {
        CString text;
        text.LoadString(id);
        menu.AppendMenu(MF_STRING, id, text);
    };
    if (m_tree.ItemHasChildren(item)) {
        add(IDS_BODY_BROWSER_EXPAND);
        add(IDS_BODY_BROWSER_COLLAPSE);
    }
    if (entity && entity->GetKind() == QVxVYxENTITYDebugBodyData::EKind::Body)
        add(IDS_BODY_BROWSER_SAVE);
    if (menu.GetMenuItemCount() == 0)
        return;
    const int chosen = TrackRowMenu(menu, m_tree, item, screen, this);
    if (chosen == IDS_BODY_BROWSER_SAVE)
        SaveBody(entity->GetBody());
    else if (chosen)
        m_tree.ExpandRow(item, chosen == IDS_BODY_BROWSER_EXPAND);
}

void QVxDebugBodyBrowserDlg::SaveBody(const VYxBODY& body)
{
    const std::wstring file = FromPath(ToPath(KYxUtil::GetDebugFile()).parent_path() / "BodyBrowserSaved.smt");
    std::wstring written;
    KYxUtil::SaveBodies({body}, file, written);
    if (written.empty())
        MessageBox(L"Problem to save file:\n" + file, L"Save SMT body");
    else
        MessageBox(L"Body saved to " + written, L"Save SMT body");
}
