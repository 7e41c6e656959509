/*
 * Opens a modal window on the active document's graphics cache: a summary list on top, below it a
 * tree of nodes and a list of a node's properties. Three radio buttons choose the view, and
 * choosing another one empties the tree and inserts the root of that view. A root is made when its
 * view is first shown and then kept until the dialog goes. Children and values are asked for by
 * row number, which m_nodes turns into a node, so rows and nodes must be added and cleared
 * together.
 */
#include "DebugCommands/GraphicsCacheDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "QvVoObjects/Assembly/CachedGraphicsDebug.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

// Constructing this static registers the command; 6 is its sort key among the tools.
static const QVxDebugTool<QVxDebugDumpGraphicsCacheCmd> s_graphicsCache(6);

BEGIN_MESSAGE_MAP(QVxDebugDumpGraphicsCacheCmd, ZOxDocCmd)
ON_COMMAND(ID_DUMP_GRAPHICS_CACHE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DUMP_GRAPHICS_CACHE, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(DebugDumpGraphicsCacheDlg, QVxDebugTreeDlg)
ON_WM_SIZE()
ON_BN_CLICKED(IDC_GRAPHICS_CACHE_META, OnChooseView)
ON_BN_CLICKED(IDC_GRAPHICS_CACHE_BULK, OnChooseView)
ON_BN_CLICKED(IDC_GRAPHICS_CACHE_WORLD, OnChooseView)
END_MESSAGE_MAP()

void QVxDebugDumpGraphicsCacheCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    // Without an active document no window opens. DoModal returns only after the window has
    // closed, so a temporary dialog lives long enough.
    if (const ZOxSceneDoc* document = GetActiveDocument())
        DebugDumpGraphicsCacheDlg(*document).DoModal();
}

DebugDumpGraphicsCacheDlg::DebugDumpGraphicsCacheDlg(const ZOxSceneDoc& document)
    : QVxDebugTreeDlg(IDD_GRAPHICS_CACHE, IDC_GRAPHICS_CACHE_TREE, IDC_GRAPHICS_CACHE_LIST), m_document(document)
{
}

void DebugDumpGraphicsCacheDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugTreeDlg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_GRAPHICS_CACHE_SUMMARY, m_summary);
}

BOOL DebugDumpGraphicsCacheDlg::OnInitDialog()
{
    // Must come first: it leads to DoDataExchange, which binds m_summary to its control, and
    // AddColumns needs that.
    QVxDebugTreeDlg::OnInitDialog();
    AddColumns(m_summary, L"Summary", L"");
    ZOxUIUtil::InitDialog(this);
    CRect client;
    GetClientRect(&client);
    // OnSize passes over sizes that arrive before m_summary is bound, so the first layout is made
    // here.
    Arrange(client.Width(), client.Height());
    FillSummary();
    ShowView(0);
    return TRUE;
}

void DebugDumpGraphicsCacheDlg::FillSummary()
{
    const auto add = [this](const wchar_t* label, const std::wstring& value) {
        m_summary.SetItemText(m_summary.InsertItem(m_summary.GetItemCount(), label), 1, value);
    };
    add(L"Cache present:", QVxCachedGraphicsDebug::HasGraphicsCache(m_document) ? L"Yes" : L"No");
    add(L"Cache revision:", std::to_wstring(QVxCachedGraphicsDebug::GetGraphicsCacheRevision(m_document)));
    add(L"Document open mode:", m_document.IsLWResolvedState() ? L"Express graphics" : L"Full graphics");
}

// --- The tree --------------------------------------------------------------------------------------------------------

void DebugDumpGraphicsCacheDlg::OnChooseView()
{
    const int view = IsDlgButtonChecked(IDC_GRAPHICS_CACHE_META)   ? 0
                     : IsDlgButtonChecked(IDC_GRAPHICS_CACHE_BULK) ? 1
                                                                   : 2;
    // A click on the view already shown would otherwise rebuild the tree and lose what is
    // expanded.
    if (view != m_view)
        ShowView(view);
}

void DebugDumpGraphicsCacheDlg::ShowView(int view)
{
    m_view = view;
    // Relies on consecutive control ids in the order META, BULK, WORLD: view 1 checks the BULK
    // button.
    CheckRadioButton(IDC_GRAPHICS_CACHE_META, IDC_GRAPHICS_CACHE_WORLD, IDC_GRAPHICS_CACHE_META + view);
    RemoveRows();
    m_nodes.clear();
    std::unique_ptr<VOxCacheDebugNode>& root = m_roots[view];
    if (!root)
        root = MakeRoot(view);
    Insert(*root, TVI_ROOT);
}

std::unique_ptr<VOxCacheDebugNode> DebugDumpGraphicsCacheDlg::MakeRoot(int view) const
{
    switch (view) {
    case 0:
        return std::make_unique<DebugCacheRootMetaNode>(m_document);
    case 1:
        return std::make_unique<DebugCacheRootBulkNode>(m_document);
    default:
        return std::make_unique<DebugWorldRootBulkNode>(m_document);
    }
}

void DebugDumpGraphicsCacheDlg::Insert(VOxCacheDebugNode& node, HTREEITEM parent)
{
    // The index of the node pushed here has to match the number of the row added next.
    m_nodes.push_back(&node);
    InsertRow(node.DisplayId(), parent);
}

void DebugDumpGraphicsCacheDlg::InsertChildren(size_t row, HTREEITEM item)
{
    for (const auto& child : m_nodes.at(row)->Children())
        Insert(*child, item);
}

QVxDebugTreeDlg::Values DebugDumpGraphicsCacheDlg::GetValues(size_t row)
{
    VOxCacheDebugNode& node = *m_nodes.at(row);
    // Nodes fill in their properties on demand, so this comes before reading them.
    node.UpdateProperties();
    Values values;
    for (const auto& [name, value] : node.Properties())
        values.emplace_back(name, value);
    return values;
}

// --- Looks -----------------------------------------------------------------------------------------------------------

void DebugDumpGraphicsCacheDlg::OnSize(UINT type, int width, int height)
{
    QVxDebugTreeDlg::OnSize(type, width, height);
    // WM_SIZE can arrive while the window is being created, before its controls exist or are
    // bound.
    if (GetDlgItem(IDOK) && m_summary.m_hWnd)
        Arrange(width, height);
}

void DebugDumpGraphicsCacheDlg::Arrange(int width, int height)
{
    // Buttons keep their distance from the lower right corner. In a client area of 500 by 400, OK
    // spans 402 to 492 and WORLD 302 to 402, both from 355 down to 380.
    const auto place = [&](int id, int fromRight, int wide) {
        const int left = width - fromRight, top = height - 45;
        GetDlgItem(id)->MoveWindow(CRect(left, top, left + wide, top + 25));
    };
    place(IDOK, 98, 90);
    place(IDC_GRAPHICS_CACHE_WORLD, 198, 100);
    place(IDC_GRAPHICS_CACHE_BULK, 298, 100);
    place(IDC_GRAPHICS_CACHE_META, 398, 100);

    const int summaryBottom = 6 + GetPlace(m_summary).Height();
    m_summary.MoveWindow(CRect(8, 6, width - 8, summaryBottom));
    FitColumns(m_summary);
    const int top = summaryBottom + 6, bottom = height - 50;
    // The 24 pixels are the two outer margins and the gap, 8 each. At width 500 the tree gets
    // int(163.89) = 163 pixels, from 8 to 171, and the list runs from 179 to 492.
    const int treeRight = 8 + int(0.3443114f * float(width - 24));
    MoveTree(CRect(8, top, treeRight, bottom));
    MoveList(CRect(treeRight + 8, top, width - 8, bottom));
}
