/*
 * Builds small trees of entries and checks that a browser window follows them. The tests change
 * entries, filters or the expansion and then read the tree control back as text through Shown, so
 * an expected text proves that the change reached the window. Paths built from the entries are the
 * keys for expanding, scrolling and finding items. Browser and entries are tied together only by
 * the part whose database they share.
 */
#include "ZOUI/Browser/BrowserView.h"

#include "QE/Context.h"
#include "QE/DocManager.h"
#include "Workbench.h"
#include "tqu/TxnMgr.h"

namespace {

class Browser : public Workbench
{
protected:
    Browser()
    {
        browser->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 200, 100}, frame, 2);
        entries.GetRoot()->SetLabel(L"Part");
    }

    TQuRef<QExEntry> Add(const TQuRef<QExEntry>& parent, const wchar_t* label)
    {
        const auto entry = TQuNew<QExEntry>(part->GetTQuDb().TransientSegment(), label);
        parent->AddChild(entry);
        return entry;
    }
    // front() needs at least one path, so an entry is added to a parent before it is asked for
    // one.
    static QExAbsPath Path(const TQuRef<QExEntry>& entry) { return entry->BuildPaths().front(); }

    // What can be seen of the tree, with its levels.
    std::wstring Shown()
    {
        const CTreeCtrl& tree = browser->GetTree();
        std::wstring text;
        // The walk includes rows that are scrolled out of view but skips what is below a closed
        // item. Each ancestor adds a dot, so Box in Folder under the root gives "..Box ".
        for (HTREEITEM item = tree.GetRootItem(); item; item = tree.GetNextVisibleItem(item)) {
            for (HTREEITEM above = tree.GetParentItem(item); above; above = tree.GetParentItem(above))
                text += L'.';
            text += tree.GetItemText(item) + L' ';
        }
        return text;
    }

    QExDocManager entries{part->GetTQuDb()};
    ZOxBrowserView* browser = new ZOxBrowserView(part);
};

TEST_F(Browser, FollowsItsEntries)
{
    const TQuRef<QExEntry> folder = Add(entries.GetRoot(), L"Folder"), box = Add(folder, L"Box");
    Add(entries.GetRoot(), L"Plane");
    EXPECT_EQ(Shown(), L"Part .Folder .Plane ");
    EXPECT_FALSE(browser->IsExpanded(Path(folder)));
    browser->ExpandItem(Path(folder), true);
    EXPECT_EQ(Shown(), L"Part .Folder ..Box .Plane ");

    uint32_t txn = 0;
    // The abort has to undo a new label, a new child and a removal together. Expansion is no part
    // of the transaction, so Folder stays open.
    TQuTxnMgr::StartTxn(&part->GetTQuDb(), L"Change", txn);
    box->SetLabel(L"Block");
    Add(folder, L"Hole");
    entries.GetRoot()->RemoveChild(entries.GetRoot()->GetChildren().back());
    EXPECT_EQ(Shown(), L"Part .Folder ..Block ..Hole ");
    TQuTxnMgr::AbortTxns(txn);
    EXPECT_EQ(Shown(), L"Part .Folder ..Box .Plane ");
    EXPECT_TRUE(browser->IsExpanded(Path(folder)));
}

class FilteredEntry : public QExEntry
{
    TQU_META(FilteredEntry)

public:
    static constexpr uint32_t kFilter = 17;
    using QExEntry::QExEntry;
    JAxStringResource GetFilter() const override { return kFilter; }
};
TQU_TRANSIENT_META_IMPL(FilteredEntry, QExEntry)

// The labels with brackets around what is below an entry.
class Writer : public QExVisitor
{
public:
    void Visit(const QExContext&, const TQuRef<QExEntry>& entry) override { text += entry->GetLabel(); }
    // A refusal also suppresses both brackets, so Closed is written without "(C)".
    bool OnDecideToVisitChildren(const QExContext&, const TQuRef<QExEntry>& entry) override
    {
        return entry->GetLabel() != L"Closed";
    }
    void OnPreVisitFirstChild(const QExContext&, const TQuRef<QExEntry>&) override { text += L"("; }
    void OnPostVisitLastChild(const QExContext&, const TQuRef<QExEntry>&) override { text += L")"; }

    std::wstring text;
};

TEST_F(Browser, LeavesOutWhatIsFiltered)
{
    const TQuRef<QExEntry> a = Add(entries.GetRoot(), L"A"), closed = Add(entries.GetRoot(), L"Closed");
    Add(a, L"B");
    Add(closed, L"C");
    const auto hidden = TQuNew<FilteredEntry>(part->GetTQuDb().TransientSegment(), L"Plane");
    a->AddChild(hidden);
    browser->ExpandItem(Path(a), true);
    // The browser uses this same arrangement, so a filter added here changes the window and the
    // traversal alike.
    const TQuRef<QExArrangement> arrangement = entries.GetPathTranslator();
    const auto write = [&](const QExContext& start) {
        Writer writer;
        start.Traverse(writer);
        return writer.text;
    };
    EXPECT_EQ(write(QExContext(arrangement)), L"Part(A(BPlane)Closed)");
    // From a path, the start itself is left out: only what is below A is written, without
    // brackets.
    EXPECT_EQ(write(QExContext(Path(a))), L"BPlane");
    arrangement->AddFilter(FilteredEntry::kFilter);
    EXPECT_EQ(Shown(), L"Part .A ..B .Closed ");
    EXPECT_EQ(write(QExContext(arrangement)), L"Part(A(B)Closed)");
    arrangement->RemoveFilter(FilteredEntry::kFilter);
    EXPECT_EQ(Shown(), L"Part .A ..B ..Plane .Closed ");
}

TEST_F(Browser, ScrollsToAnEntry)
{
    TQuRef<QExEntry> last;
    // Fifty folders overflow a window 100 pixels high, and their labels are alike, so the item has
    // to be found by its path, its folder opened and the tree scrolled.
    for (int i = 0; i < 50; ++i)
        last = Add(Add(entries.GetRoot(), L"Folder"), L"Item");
    CRect rect;
    EXPECT_TRUE(browser->EnsureVisibleItem(Path(last)));
    ASSERT_TRUE(browser->GetItemRect(browser->GetHandleFromPath(Path(last)), rect));
    // One row beyond the full ones may be cut off. With rows of 20 pixels and 5 full rows the
    // limit is 120.
    EXPECT_LE(rect.bottom, browser->GetTree().GetVisibleCount() * rect.Height() + rect.Height());
    EXPECT_EQ(browser->HitTest(rect.CenterPoint()), browser->GetHandleFromPath(Path(last)));
    EXPECT_FALSE(browser->EnsureVisibleItem({}));
}

TEST_F(Browser, OpensAgainWhatWasOpen)
{
    const TQuRef<QExEntry> a = Add(entries.GetRoot(), L"A"), b = Add(entries.GetRoot(), L"B"), c = Add(b, L"C");
    Add(a, L"1");
    Add(c, L"2");
    browser->ExpandItem(Path(b), true);
    browser->ExpandItem(Path(c), true);
    const std::vector<uint16_t> state = browser->GetCurrentState();
    browser->ExpandItem(Path(c), false);
    browser->ExpandItem(Path(b), false);
    // A was closed when the state was taken, so applying it has to close A as well as open B and
    // C.
    browser->ExpandItem(Path(a), true);
    browser->ApplyState(state);
    EXPECT_EQ(Shown(), L"Part .A .B ..C ...2 ");
    entries.GetRoot()->RemoveChild(b);
    // The state still tells of B, which is gone; that part has no effect.
    browser->ApplyState(state);
    EXPECT_EQ(Shown(), L"Part .A ");
}

} // namespace
