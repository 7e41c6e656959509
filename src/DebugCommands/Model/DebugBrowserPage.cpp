/*
 * Shows the entries of a document's browser as a tree and lists the data of the one selected. Each
 * tree item carries an index into m_entries, which grows as items are added. Children are added
 * when their parent is first opened, and take the place of a dummy item. On a selection, the page
 * works out the path to the entry and hands both to a BrowserNodeVisitor, whose rows then fill the
 * first list.
 */
#include "DebugCommands/Model/DebugBrowserPage.h"

#include "DebugCommands/Model/Resources.h"
#include "QE/DocManager.h"
#include "QE/GlobalManager.h"
#include "QvQeObjects/BrowserUtil.h"
#include "Util/BrowserFolderUtil.h"
#include "VOData/SceneNodeUtil.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ky/Part/Feature.h"

BEGIN_MESSAGE_MAP(QVxDebugBrowserPg, QVxDebugToolPg)
ON_NOTIFY(TVN_ITEMEXPANDING, IDC_ENTRIES_TREE, OnItemExpanding)
ON_NOTIFY(TVN_SELCHANGED, IDC_ENTRIES_TREE, OnSelChanged)
END_MESSAGE_MAP()

QVxDebugBrowserPg::QVxDebugBrowserPg(ZOxSceneDoc& document, QVxDebugToolSheet* sheet)
    : QVxDebugToolPg(IDD_DEBUG_ENTRIES, sheet), m_entries(1)
{
    // Without a browser m_arrangement stays empty. OnInitDialog then adds no root, and with no
    // items in the tree the handlers don't get as far as using it.
    if (const QExDocManager* browser = QExDocManager::Of(document.GetTQuDb()))
        m_arrangement = browser->GetPathTranslator();
}

void QVxDebugBrowserPg::DoDataExchange(CDataExchange* exchange)
{
    QVxDebugToolPg::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ENTRIES_TREE, m_tree);
    DDX_Control(exchange, IDC_ENTRIES_DATA, m_data);
    DDX_Control(exchange, IDC_ENTRIES_MORE_DATA, m_moreData);
}

BOOL QVxDebugBrowserPg::OnInitDialog()
{
    QVxDebugToolPg::OnInitDialog();
    CRect place;
    m_data.GetWindowRect(&place);
    AddDataColumns(m_data, place.Width() * 5 / 12);
    m_moreData.GetWindowRect(&place);
    AddDataColumns(m_moreData, place.Width() / 3);
    if (m_arrangement)
        AddEntry(m_arrangement->GetRoot(), TVI_ROOT);
    return TRUE;
}

void QVxDebugBrowserPg::AddEntry(const TQuRef<QExEntry>& entry, HTREEITEM parent)
{
    const HTREEITEM item = m_tree.InsertItem(QExBrowserUtil::GetShownName(*entry), 0, 0, parent);
    // Taken before the entry is appended, so this is the index it is about to get. The root gets
    // 1, because the constructor filled place 0 with an empty entry.
    m_tree.SetItemData(item, m_entries.size());
    m_entries.push_back(entry);
    m_tree.InsertItem(L"Dummy", item); // so that it can be opened
}

// Climbs from the item to the root and puts each parent in front of those found so far, so the
// path runs from the root down. The item's own entry isn't part of it: for C below B below A, the
// path is A, B, and for the root it is empty.
QExContext QVxDebugBrowserPg::GetContext(HTREEITEM item) const
{
    std::vector<TQuRef<QExEntry>> above;
    while ((item = m_tree.GetParentItem(item)))
        above.insert(above.begin(), GetEntry(item));
    QExContext context(m_arrangement);
    context.path = QExAbsPath(std::move(above));
    return context;
}

void QVxDebugBrowserPg::OnItemExpanding(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const HTREEITEM item = reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem;
    const HTREEITEM child = m_tree.GetChildItem(item);
    // Dummies are inserted without data and so have 0, while items of entries have 1 or more. A
    // first child with data therefore means that the children are already there, and no child at
    // all means that the entry was opened and had none.
    if (!child || m_tree.GetItemData(child))
        return; // it was opened before
    for (const TQuRef<QExEntry>& entry : m_arrangement->GetChildren(*GetEntry(item)))
        if (entry)
            AddEntry(entry, item);
    // The dummy goes last, so that the item isn't without children while the real ones are being
    // added.
    m_tree.DeleteItem(child);
}

void QVxDebugBrowserPg::OnSelChanged(NMHDR* header, LRESULT* result)
{
    *result = 0;
    // Both lists are emptied before anything is checked, so that no rows of the former entry
    // remain when nothing is selected now.
    m_data.DeleteAllItems();
    m_moreData.DeleteAllItems();
    const HTREEITEM item = reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem;
    const TQuRef<QExEntry> entry = item ? GetEntry(item) : nullptr;
    if (!entry)
        return;
    BrowserNodeVisitor visitor;
    visitor.Visit(GetContext(item), entry);
    FillDataList(visitor.TakeRows(), m_data);
}

// --- One entry -------------------------------------------------------------------------------------------------------

namespace {
// Gives the number of entries, then their addresses in hexadecimal: two entries at 0x1a0 and 0x2b0
// give "2 <1a0, 2b0>", and an empty set gives just "0".
std::wstring DescribeEntries(const std::set<TQuRef<QExEntry>>& entries)
{
    std::wstring text;
    for (const TQuRef<QExEntry>& entry : entries)
        text += FormatText(text.empty() ? L"%x" : L", %x", {VOxSceneNodeUtil::GetAddress(*entry)});
    return std::to_wstring(entries.size()) + (text.empty() ? L"" : L" <" + text + L">");
}

// An entry that names no filter counts as shown; one that names a filter is hidden while the
// arrangement has that filter on.
bool IsShown(const QExEntry& entry, const QExArrangement& arrangement)
{
    const JAxStringResource filter = entry.GetFilter();
    return filter.IsEmpty() || !arrangement.Filtered(filter);
}

// Somewhere below it, though those between may be left out.
bool HasShownDescendant(const QExEntry& entry, const QExArrangement& arrangement)
{
    return std::ranges::any_of(entry.GetChildren(), [&](const TQuRef<QExEntry>& child) {
        return child && (IsShown(*child, arrangement) || HasShownDescendant(*child, arrangement));
    });
}

const wchar_t* TrueOrFalse(bool is)
{
    return is ? L"true" : L"false";
}
} // namespace

void BrowserNodeVisitor::Visit(const QExContext& context, const TQuRef<QExEntry>& entry)
{
    std::set<TQuRef<QExEntry>> parents, roots;
    // An entry can be reached by several paths. The last place in each is taken to be the entry
    // itself, so the one before it is the parent: R, P, E adds P to the parents and R to the
    // roots, while R, E adds R to both. A path of one entry adds nothing. The sets keep a parent
    // that several paths share from being counted twice.
    for (const QExAbsPath& path : entry->BuildPaths())
        if (const size_t count = path.GetEntries().size(); count > 1) {
            parents.insert(path.GetEntries()[count - 2]);
            roots.insert(path.GetEntries().front());
        }
    // Without an object the class row is left out, but the address row still appears, with 0.
    const auto addObject = [this](const std::wstring& name, const TQuRef<TQuIDed>& object) {
        if (object)
            Add(name + L" class", object->GetMeta()->GetName());
        Add(name + L" address", FormatText(L"%x", {object ? VOxSceneNodeUtil::GetAddress(*object) : 0}));
    };
    Add(L"Basic Entry Data :");
    Add(L"Class", entry->GetMeta()->GetName());
    Add(L"Address", FormatText(L"%08lx", {VOxSceneNodeUtil::GetAddress(*entry)}));
    Add(L"m_parents", DescribeEntries(parents));
    Add(L"m_roots", DescribeEntries(roots));
    Add(L"m_children", DescribeEntries({entry->GetMadeChildren().begin(), entry->GetMadeChildren().end()}));
    addObject(L"Subject", entry->GetObject());
    if (const auto node = TQuRefCast<KYxNode>(entry->GetObject())) {
        const auto feature = TQuRefCast<KYxFeature>(node);
        Add(L"Subject's node-id", std::to_wstring(node->GetNodeId()));
        // Only features have such an id, so other nodes show 0.
        Add(L"Subject's chrono-id", std::to_wstring(feature ? feature->GetChronoId() : 0));
    }
    const QExEntry& source = entry->GetSource(); // whose children it shows
    // An entry that is its own source observes no other, and shows address 0. The const_cast is
    // there because the reference takes a pointer to a non-const object; addObject just reads the
    // class and the address.
    addObject(L"Observed Entry", &source == entry.get() ? nullptr : TQuRef<TQuIDed>(const_cast<QExEntry*>(&source)));
    Add(L"m_id", std::to_wstring(entry->GetObjID()));
    Add(L" ");

    // Null for entries that have no icon interface; their icon row then shows 0.
    const auto* const icon = dynamic_cast<const IQExIconEntry*>(entry.get());
    Add(L"Methods"); // all entries look alike, but for their pictures
    Add(L"ForegroundColor", std::to_wstring(GetSysColor(COLOR_WINDOWTEXT)));
    Add(L"BackgroundColor", std::to_wstring(GetSysColor(COLOR_WINDOW)));
    const ZOxBrowserView* const browser = QVxBrowserFolderUtil::GetBrowserView(KAxDocUtil::DocumentOf(entry));
    // The browser view may be missing, in which case the row shows 0.
    Add(L"StateIcon", std::to_wstring(browser ? int(browser->GetNodeEditScope(entry)) : 0));
    Add(L"SecondStateIcon", L"0");
    Add(L"Icon", std::to_wstring(icon ? icon->GetIconId(context) : 0));
    Add(L"OverlayIcon", L"0");
    Add(L"Text", QExBrowserUtil::GetShownName(*entry));
    Add(L"ShouldDisplay?", TrueOrFalse(IsShown(*entry, *context.arrangement)));
    Add(L"CanExpand?", TrueOrFalse(entry->HasChildren()));
    // Searches the whole subtree until it finds a shown entry, so it can be slow for an entry high
    // up whose descendants are all filtered out.
    Add(L"ShouldDescendentsDisplay?", TrueOrFalse(HasShownDescendant(*entry, *context.arrangement)));
    Add(L"CanRename?", TrueOrFalse(entry->CanRename()));
    Add(L" ");
    if (dynamic_cast<const IQExFolderEntry*>(entry.get())) {
        Add(L"QExFixedEntry Data :");
        Add(L"m_strName", entry->GetLabel());
        Add(L" ");
    }
}
