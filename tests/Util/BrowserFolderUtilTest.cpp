/*
 * Checks the helpers that link a document's browser tree with selections, deletion, drag and drop
 * and the expansion of model states. Browser pairs a document with an entry tree and a view, and
 * the fixture keeps one for its part; one test adds a second for another document. Entries are
 * hung into the tree by hand, some tied to scene nodes, and the helpers must then find them
 * through the document, the selection or the view.
 */
#include "Util/BrowserFolderUtil.h"

#include "JuSrv/PluvoFolderEntry.h"
#include "QE/DocManager.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "VOData/Selection.h"
#include "Workbench.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOUI/Browser/BrowserView.h"

namespace {

using Util = QVxBrowserFolderUtil;

// A folder that refuses changes to its children, which is what the deletion test needs.
class LockedFolder : public QExEntry, public IQExFolderEntry
{
    TQU_META(LockedFolder)

public:
    bool CanChangeChildren() const override { return false; }
};
TQU_TRANSIENT_META_IMPL(LockedFolder, QExEntry)

// A document with a browser and its view.
struct Browser
{
    explicit Browser(ZOxSceneDoc* document, CWnd* parent) : document(document)
    {
        view->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 200, 100}, parent, 2);
    }

    // The entry type comes first among the template parameters so that callers can name it and
    // leave the argument types to be deduced. The new entry is attached before it is returned, so
    // its paths can be built at once.
    template <class Entry = QExEntry, class... Arguments>
    TQuRef<QExEntry> Add(const TQuRef<QExEntry>& parent, Arguments&&... arguments)
    {
        const TQuRef<QExEntry> entry =
            TQuNew<Entry>(document->GetTQuDb().TransientSegment(), std::forward<Arguments>(arguments)...);
        parent->AddChild(entry);
        return entry;
    }
    // Builds Representations, Model States below it, and states with ids from 1 to count. Each
    // state gets a child, so that there is something to expand.
    void AddModelStates(int count)
    {
        entries.representationsFolder = Add(entries.GetRoot(), L"Representations");
        entries.modelStatesFolder = Add(entries.representationsFolder, L"Model States");
        for (int id = 1; id <= count; ++id)
            Add(Add<QVxModelStateEntry>(entries.modelStatesFolder, std::to_wstring(id), uint32_t(id)), L"Member");
    }
    // Only the first path of an entry is looked at, which is enough for entries that hang in one
    // place.
    bool IsExpanded(const TQuRef<QExEntry>& entry) { return view->IsExpanded(entry->BuildPaths().front()); }
    void Expand(const TQuRef<QExEntry>& entry) { view->ExpandItem(entry->BuildPaths().front(), true); }

    // Must stay ahead of the two members below, whose initialisers read it; members are
    // initialised in the order of declaration.
    ZOxSceneDoc* document;
    QExDocManager entries{document->GetTQuDb()};
    ZOxBrowserView* view = new ZOxBrowserView(document);
};

// The least a selection has to be: a path to one node, with nothing to draw and an empty box.
class NodeSelection : public VOxSelection
{
public:
    explicit NodeSelection(const TQuRef<VOxSceneNode>& node) : VOxSelection(VOxScenePath(node), PkGePoint3d()) {}
    std::wstring GetTypeName() const override { return L"Node"; }
    void Draw(VOxGraphicsContext*, bool) override {}
    BBox BoundingBox() const override { return {}; }
};

class BrowserFolders : public Workbench
{
protected:
    // The base class is constructed first, so the part and the frame exist when the browser is
    // built from them.
    BrowserFolders() : browser(part, frame) {}

    TQuRef<VOxSceneNode> AddNode() { return TQuNew<VOxGroupNode>(part->GetTQuDb().TransientSegment()); }
    static SmartPtr<ZOxSelection> Select(const TQuRef<VOxSceneNode>& node) { return MakeCounted<NodeSelection>(node); }

    Browser browser;
};

TEST_F(BrowserFolders, TurnSelectionsIntoPaths)
{
    // The third node gets no entry, so looking it up must give nothing.
    const TQuRef<VOxSceneNode> box = AddNode(), inner = AddNode(), unlisted = AddNode();
    const TQuRef<QExEntry> folder = browser.Add(browser.entries.GetRoot(), L"Box", TQuRef<TQuIDed>(box));
    const TQuRef<QExEntry> item = browser.Add(folder, L"Inner", TQuRef<TQuIDed>(inner));
    EXPECT_EQ(Util::GetSelectionsEntry(Select(inner)), item);
    EXPECT_FALSE(Util::GetSelectionsEntry(Select(unlisted)));
    TQuRef<QExEntry> entry, parent;
    Util::GetSelectionsEntryAndParent(Select(inner), entry, parent);
    EXPECT_EQ(parent, folder);

    std::vector<QExAbsPath> paths;
    // Four selections give two paths: the inner one is dropped because its folder is selected as
    // well, the null is skipped, and the box stays in twice.
    Util::ConvertSelectionsToBrowserPaths({Select(inner), nullptr, Select(box), Select(box)}, paths);
    EXPECT_EQ(paths, std::vector(2, folder->BuildPaths().front())) << "the folder, as often as it was selected";
    // An empty path has no last entry to take off.
    QExAbsPath none;
    EXPECT_FALSE(Util::PopLastEntry(none));
}

TEST_F(BrowserFolders, ForbidDeletingWhatTheyLock)
{
    const TQuRef<VOxSceneNode> box = AddNode();
    const TQuRef<QExEntry> folder = browser.Add<LockedFolder>(browser.entries.GetRoot());
    const TQuRef<QExEntry> item = browser.Add(folder, L"Box", TQuRef<TQuIDed>(box));
    const QExAbsPath root({browser.entries.GetRoot()}), child = item->BuildPaths().front();
    // The locked folder lies between the root and the item and forbids the deletion. If the path
    // starts at the child itself, or no parent is given, no folder is asked.
    EXPECT_FALSE(Util::ParentAllowDeleteChild(&root, &child));
    EXPECT_TRUE(Util::ParentAllowDeleteChild(&child, &child));
    EXPECT_TRUE(Util::ParentAllowDeleteChild(nullptr, &child));
    EXPECT_FALSE(Util::ParentAllowDeleteChild(Select(box)));
    // A node without an entry has no parent that could object.
    EXPECT_TRUE(Util::ParentAllowDeleteChild(Select(AddNode())));
}

TEST_F(BrowserFolders, TellWhereADraggedEntryLands)
{
    CRect item;
    ASSERT_TRUE(browser.view->GetItemRect(browser.view->GetTree().GetRootItem(), item));
    // The row is split into thirds with whole-number division. For a height of 20, third is 6: y =
    // 6 is still zone 1, 7 and 13 are zone 2, and 14 is zone 3. A y of 80 lies below the row and
    // hits no zone.
    const int third = item.Height() / 3;
    const struct
    {
        int y;
        uint32_t zone, type;
    } cases[] = {
        {0, 1, 2}, {third, 1, 2}, {third + 1, 2, 8}, {2 * item.Height() / 3, 2, 8}, {2 * item.Height() / 3 + 1, 3, 4},
        {80, 0, 0}};
    for (const auto& [y, zone, type] : cases) {
        const ZOxDataObject data(browser.view, {item.left + 5, item.top + y});
        EXPECT_EQ(Util::GetDropZone(&data), zone) << y;
        EXPECT_EQ(Util::GetDropType(&data), type) << y;
    }
    // The same question over a window that is not the browser gives no zone either.
    const ZOxDataObject elsewhere(view, {5, 5});
    EXPECT_EQ(Util::GetDropZone(&elsewhere), 0u);
}

TEST_F(BrowserFolders, OpenAsInTheOtherDocument)
{
    Browser other(app.NewDocument(QOxDocument::PartDocument), frame);
    // Neither tree has its folders yet, so the call must cope with finding nothing.
    Util::ExpandModelStateBrowserEntry(part, other.document, true); // there are no model states
    browser.AddModelStates(2);
    other.AddModelStates(3);
    // Ids start at 1 and positions at 0, so the state with id 3 is at [2].
    const auto states = [](const Browser& of) { return of.entries.modelStatesFolder->GetChildren(); };

    EXPECT_FALSE(Util::IsModelStateFolderExpanded(other.document));
    // Opens the folders above state 3 in the given document, leaving that state closed and the
    // part's own browser alone.
    Util::ExpandPathToModelState(other.document, 3);
    EXPECT_FALSE(Util::IsModelStateFolderExpanded(part));
    EXPECT_TRUE(Util::IsModelStateFolderExpanded(other.document));
    EXPECT_FALSE(other.IsExpanded(states(other)[2])) << "only what is above it";

    browser.Expand(states(browser)[1]);
    other.Expand(states(other)[0]);
    // Here state 2 is open in the part and state 1 in the other document. With false, state 1
    // stays open there. With true, the other document follows the part: state 1 closes, state 2
    // opens, and state 3, which has no counterpart, stays closed.
    Util::ExpandModelStateBrowserEntry(part, other.document, false);
    EXPECT_TRUE(other.IsExpanded(states(other)[0]));
    Util::ExpandModelStateBrowserEntry(part, other.document, true);
    EXPECT_FALSE(other.IsExpanded(states(other)[0]));
    EXPECT_TRUE(other.IsExpanded(states(other)[1]));
    EXPECT_FALSE(other.IsExpanded(states(other)[2]));

    EXPECT_FALSE(Util::IsPluvoBrowserEntryExpanded(part));
    // The folder needs a child before it can be shown as expanded.
    browser.Add(browser.Add<JUxPluvoFolderEntry>(browser.entries.GetRoot(), L"Building"), L"Wall");
    Util::ExpandPluvoBrowserEntry(part);
    EXPECT_TRUE(Util::IsPluvoBrowserEntryExpanded(part));
}

} // namespace
