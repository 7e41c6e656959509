/*
 * Shows the scene graph or the compiled occurrences of a document as a tree, with the values of a
 * row beside it, and writes the chosen one to text files. RefreshTree puts in the root;
 * InsertChildren then supplies the children of a given row, and GetValues its values. Both find
 * their object by the row number in m_objects, so the rows and that list must grow and be emptied
 * together. Builders for body display lists come from m_builders, which is also handed to the text
 * output.
 */
#include "DebugCommands/Model/SceneGraphDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Model/BodyReport.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/Document.h"
#include "QvVoObjects/Assembly/CachedGraphicsDebug.h"
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "VOData/SceneNodeUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/UIUtil.h"

#include <chrono>

static const QVxDebugTool<QVxDebugDumpSceneGraphCmd> s_sceneGraph(5);

BEGIN_MESSAGE_MAP(QVxDebugDumpSceneGraphCmd, ZOxDocCmd)
ON_COMMAND(ID_DUMP_SCENE_GRAPH, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DUMP_SCENE_GRAPH, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(DebugDumpSceneGraphDlg, QVxDebugTreeDlg)
ON_BN_CLICKED(IDC_SCENE_GRAPH_NODES, RefreshTree)
ON_BN_CLICKED(IDC_SCENE_GRAPH_OCCURRENCES, RefreshTree)
ON_BN_CLICKED(IDC_SCENE_GRAPH_WRITE, DumpToFile)
ON_WM_SIZE()
END_MESSAGE_MAP()

void QVxDebugDumpSceneGraphCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    if (ZOxSceneDoc* document = GetActiveDocument())
        DebugDumpSceneGraphDlg(*document).DoModal();
}

DebugDumpSceneGraphDlg::DebugDumpSceneGraphDlg(ZOxSceneDoc& document)
    : QVxDebugTreeDlg(IDD_SCENE_GRAPH, IDC_SCENE_GRAPH_TREE, IDC_SCENE_GRAPH_LIST), m_document(document)
{
    m_images.Create(IDB_SCENE_GRAPH, 16, 3, RGB(255, 255, 255));
}

BOOL DebugDumpSceneGraphDlg::OnInitDialog()
{
    QVxDebugTreeDlg::OnInitDialog();
    // The tree control doesn't own the image list, which is why the list is a member and lives as
    // long as the dialog.
    GetTree().SetImageList(&m_images, TVSIL_NORMAL);
    CheckDlgButton(IDC_SCENE_GRAPH_NODES, BST_CHECKED);
    // For other documents the occurrences button stays disabled and unchecked, so GetOccurrences
    // returns null and the scene graph is shown.
    GetDlgItem(IDC_SCENE_GRAPH_OCCURRENCES)
        ->EnableWindow(m_document.GetDocumentType() == QOxDocument::AssemblyDocument);
    ZOxUIUtil::InitDialog(this);
    CRect client;
    GetClientRect(&client);
    Arrange(client.Width(), client.Height());
    RefreshTree();
    return TRUE;
}

void DebugDumpSceneGraphDlg::OnSize(UINT type, int width, int height)
{
    QVxDebugTreeDlg::OnSize(type, width, height);
    // Windows can send WM_SIZE while the dialog is still being created, when the controls to be
    // placed don't exist yet.
    if (GetDlgItem(IDOK) && GetTree().m_hWnd)
        Arrange(width, height);
}

void DebugDumpSceneGraphDlg::Arrange(int width, int height)
{
    CRect tree = GetPlace(GetTree());
    // At a client width of 1000 the tree runs from 8 to 346 and the list from 354 to 992; both
    // keep their tops. The list ends 80 above the bottom edge, which leaves room for the buttons.
    tree = CRect(8, tree.top, int(float(width) * 0.35f - 4), height - 8);
    MoveTree(tree);
    const CRect list(tree.right + 8, GetPlace(*GetDlgItem(IDC_SCENE_GRAPH_LIST)).top, width - 8, height - 80);
    MoveList(list);
    const auto place = [this](int id, int left, int top, int wide, int high) {
        GetDlgItem(id)->MoveWindow(CRect(left, top, left + wide, top + high));
    };
    place(IDC_SCENE_GRAPH_NODES, list.left + 18, list.bottom + 15, 150, 18);
    place(IDC_SCENE_GRAPH_OCCURRENCES, list.left + 18, list.bottom + 41, 150, 18);
    place(IDOK, list.right - 90, list.bottom + 45, 90, 25);
}

// --- What is shown ---------------------------------------------------------------------------------------------------

VOxCompiledOccurrence* DebugDumpSceneGraphDlg::GetOccurrences()
{
    if (!IsDlgButtonChecked(IDC_SCENE_GRAPH_OCCURRENCES))
        return nullptr;
    // Compiled at the first request and kept until the dialog goes, so switching back and forth
    // shows the same objects; later changes to the scene don't bring a new compilation.
    if (!m_occurrences)
        m_occurrences = QVxCachedGraphicsDebug::CompileOccurrences(m_document);
    return m_occurrences.get();
}

TQuRef<VOxSceneNode> DebugDumpSceneGraphDlg::GetSceneGraph() const
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    return view ? view->GetSceneRoot() : TQuRef<VOxSceneNode>(m_document.GetSceneRoot());
}

void DebugDumpSceneGraphDlg::RefreshTree()
{
    // Rows and m_objects are emptied together, since the numbers of the new rows would otherwise
    // lead to objects of the old tree.
    RemoveRows();
    m_objects.clear();
    VOxCompiledOccurrence* occurrences = GetOccurrences();
    SetWindowText(occurrences ? L"Dumping Occurrence Tree" : L"Dumping Scene Graph");
    if (occurrences)
        Insert(TQuRef<TQuIDed>(occurrences), TVI_ROOT);
    else if (const TQuRef<VOxSceneNode> root = GetSceneGraph())
        Insert(root, TVI_ROOT);
}

void DebugDumpSceneGraphDlg::Insert(const TQuRef<TQuIDed>& object, HTREEITEM parent, const wchar_t* suffix)
{
    // A null object gets neither a row nor an entry, which keeps the numbering in step and lets
    // callers pass on optional lists unchecked.
    if (!object)
        return;
    // The values are positions in the image list, so their order has to match the bitmap.
    enum EImage
    {
        SceneNode,
        DisplayData,
        CompiledNode,
        SelectedData,
        SelectedNode
    };
    const bool isCompiled = bool(TQuRefCast<VOxCompiledOccurrence>(object));
    const bool isNode = isCompiled || TQuRefCast<VOxSceneNode>(object);
    m_objects.push_back(object);
    InsertRow(FormatText(L"%08lx - %s%s", {VOxSceneNodeUtil::GetAddress(*object),
                                           VOxSceneNodeUtil::GetPointerClassName(*object), suffix}),
              parent,
              isCompiled ? CompiledNode
              : isNode   ? SceneNode
                         : DisplayData,
              isNode ? SelectedNode : SelectedData);
}

void DebugDumpSceneGraphDlg::InsertChildren(size_t row, HTREEITEM item)
{
    const TQuRef<TQuIDed> object = m_objects.at(row);
    if (const auto node = TQuRefCast<VOxSceneNode>(object)) {
        InsertChildren(*node, item);
    } else if (const auto compiled = TQuRefCast<VOxCompiledOccurrence>(object)) {
        // The source comes before the compiled children; since it is a scene node, opening it
        // leads from the occurrences into the scene graph.
        Insert(compiled->GetSource(), item);
        if (const auto list = TQuRefCast<VOxCompiledNodeList>(object))
            for (const auto& each : list->Nodes())
                Insert(TQuRef<TQuIDed>(each.get()), item);
    } else if (const auto items = TQuRefCast<VOxDisplayList>(object)) {
        for (const TQuRef<VOxDisplayListItem>& each : *items)
            Insert(each, item);
    } else if (const auto body = TQuRefCast<VOxBodyDLBuilder>(object)) {
        Insert(body->GetDisplayList(), item, L" - display list");
        Insert(body->GetCoalescedFaceDL(), item, L" - coalesced faces");
        Insert(body->GetCoalescedEdgeDL(), item, L" - coalesced edges");
    }
}

void DebugDumpSceneGraphDlg::InsertChildren(VOxSceneNode& node, HTREEITEM item)
{
    const auto* group = dynamic_cast<const VOxGroupNode*>(&node);
    if (group && !IsUnloaded(node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            Insert(child, item);
    // Bodies are tested first so that they get a row for their builder, which has three lists
    // below it; other display list nodes show their single list directly. This doesn't depend on
    // the group check above, so a node that passes both gets both kinds of children.
    if (auto* body = dynamic_cast<VOxBodyDLNode*>(&node))
        Insert(TQuRef<TQuIDed>(&m_builders.Get(*body)), item);
    else if (auto* other = dynamic_cast<VOxDisplayListNode*>(&node))
        Insert(other->GetDisplayList(), item);
}

// A component of which a lightweight assembly knows only what it looks like.
bool DebugDumpSceneGraphDlg::IsUnloaded(const VOxSceneNode& node) const
{
    // All three must hold: an instance node, a document in the lightweight state, and no component
    // node. In other documents an instance without a component node still shows its children.
    const auto* instance = dynamic_cast<const WOxComponentInstanceNode*>(&node);
    return instance && m_document.IsLWResolvedState() && !instance->GetComponentNode();
}

// --- What is known of it ---------------------------------------------------------------------------------------------

namespace {
// Adds up an occurrence and everything below it, both by occurrence and by distinct source. If a
// list without a source holds two leaves for the same body, one of them hidden, the result is one
// group, two leaves and bodies 1 / 2, but only one leaf source and one body source. The numbers
// add up over calls, so each report needs a new object.
class OccurrenceCounts
{
public:
    void Count(const VOxCompiledOccurrence& node)
    {
        const auto* list = dynamic_cast<const VOxCompiledNodeList*>(&node);
        ++(list ? m_groups : m_leaves);
        // Without a source only the occurrence itself is counted, and it can't be recognised as a
        // body.
        if (const TQuRef<VOxSceneNode>& source = node.GetSource()) {
            (list ? m_groupSources : m_leafSources).insert(source);
            if (TQuRefCast<QIxBodyNode>(source)) {
                m_bodySources.insert(source);
                ++m_bodies;
                m_visibleBodies += node.IsVisible();
            }
        }
        if (list)
            for (const auto& each : list->Nodes())
                Count(*each);
    }

    void AddTo(std::vector<std::pair<std::wstring, std::wstring>>& values) const
    {
        const auto add = [&](const wchar_t* name, size_t count) { values.emplace_back(name, std::to_wstring(count)); };
        add(L"Group Compiled scene node: ", m_groups);
        add(L"Leaf Compiled scene node: ", m_leaves);
        values.emplace_back(L"PMBody Compiled scene node (Visible/All): ",
                            FormatText(L"%d / %d", {m_visibleBodies, m_bodies}));
        add(L"Group scene node: ", m_groupSources.size());
        add(L"Leaf scene node: ", m_leafSources.size());
        add(L"PMBody scene node: ", m_bodySources.size());
    }

private:
    size_t m_groups = 0, m_leaves = 0, m_bodies = 0, m_visibleBodies = 0;
    std::set<TQuRef<VOxSceneNode>> m_groupSources, m_leafSources, m_bodySources;
};
} // namespace

QVxDebugTreeDlg::Values DebugDumpSceneGraphDlg::GetValues(size_t row)
{
    const TQuRef<TQuIDed> object = m_objects.at(row);
    Values values;
    if (const auto node = TQuRefCast<VOxSceneNode>(object)) {
        node->AddToDump(values);
    } else if (const auto compiled = TQuRefCast<VOxCompiledOccurrence>(object)) {
        compiled->AddToDump(values);
        values.emplace_back(L"size via meta", std::to_wstring(compiled->GetMeta()->GetObjectSize()));
        // Covers the whole subtree, even rows that were never opened, so the root occurrence shows
        // the totals.
        OccurrenceCounts counts;
        counts.Count(*compiled);
        counts.AddTo(values);
    } else if (object) {
        values.emplace_back(VOxSceneNodeUtil::GetPointerClassName(*object),
                            FormatText(L"%lx", {VOxSceneNodeUtil::GetAddress(*object)}));
        if (const auto item = TQuRefCast<VOxDisplayListItem>(object))
            item->AddToDump(values);
        else if (const auto body = TQuRefCast<VOxBodyDLBuilder>(object))
            body->AddToDump(values);
    }
    return values;
}

// --- Text ------------------------------------------------------------------------------------------------------------

void DebugDumpSceneGraphDlg::DumpToFile()
{
    ZOxFileDialog prompt(false, L"txt", L"SceneGraphxDump.txt", OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT,
                         L"Txt Files (*.txt)|*.txt|All Files (*.*)|*.*||");
    const TQuRef<VOxSceneNode> root = GetSceneGraph();
    if (prompt.DoModal() != IDOK || !root)
        return;
    // The size is judged by the scene graph even when the occurrences are written, which is why a
    // root is needed in both cases. For a large graph the text leaves out the contents of body
    // display lists.
    const bool isLarge = QVxSceneGraphText::CountNodes(*root) > QVxSceneGraphText::kLargeGraph;
    QVxSceneGraphText text(prompt.GetPathName(), m_builders, isLarge);
    const auto start = std::chrono::steady_clock::now();
    if (const VOxCompiledOccurrence* occurrences = GetOccurrences())
        text.WriteCompiledNode(*occurrences);
    else
        text.WriteSceneNode(*root);
    // Taken before Finish, so the last write isn't included. The cast below drops fractions: 2.9
    // seconds show as 2.
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
    // Finish writes what is still in the buffer, and its result also covers the files written
    // earlier.
    if (text.Finish())
        MessageBox(FormatText(L"Elapse Time: %d seconds", {int(elapsed.count())}), {}, MB_OKCANCEL);
    else
        TellUnwritten(prompt.GetPathName());
    ClearList();
}
