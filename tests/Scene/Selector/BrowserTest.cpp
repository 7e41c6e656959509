/*
 * Ties picks in the view to the entries of the model browser. A small browser window is filled
 * with one entry for the left box, fifty fillers and one entry for the right box, so that both
 * ends can't be seen at once. Clicks in the view then have to scroll the matching entry into the
 * window, unless the preference forbids it. Double clicks have to activate the entry of what is
 * selected, which the entries count themselves.
 */
#include "PickBench.h"
#include "QE/DocManager.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Browser/BrowserView.h"

namespace {

class CountingEntry : public QExEntry
{
    TQU_META(CountingEntry)

public:
    using QExEntry::QExEntry;
    // The count goes up before it is returned, so the result converts to true from the first call
    // on.
    bool Activate(const QExAbsPath&) override { return ++activations; }

    int activations = 0;
};
TQU_TRANSIENT_META_IMPL(CountingEntry, QExEntry)

class ActivatableSelection : public VOxSelection
{
public:
    explicit ActivatableSelection(const TQuRef<VOxSceneNode>& node) : VOxSelection(VOxScenePath(node), PkGePoint3d()) {}
    std::wstring GetTypeName() const override { return L"Node"; }
    void Draw(VOxGraphicsContext*, bool) override {}
    BBox BoundingBox() const override { return {}; }
    bool CanActivateViaBrowser() const override { return true; }
};

// The entry of the left box comes first, that of the right one far below.
class PicksInTheBrowser : public PickBench
{
protected:
    PicksInTheBrowser()
    {
        browser->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 100, 100}, frame, 2);
        first = Add(left);
        // The fillers stand for no object, so no pick can lead to them. They only push the last
        // entry out of a window 100 pixels high.
        for (int i = 0; i < 50; ++i)
            Add({});
        last = Add(right);
    }

    TQuRef<CountingEntry> Add(const TQuRef<TQuIDed>& object)
    {
        const auto entry = TQuNew<CountingEntry>(document->GetTQuDb().TransientSegment(), L"Entry", object);
        entries.GetRoot()->AddChild(entry);
        return entry;
    }
    bool IsInSight(const TQuRef<CountingEntry>& entry)
    {
        // The limits 0 and 100 repeat the height given to Create; change both together. Only the
        // upper edge of the row counts, so a row cut off at the bottom is still in sight.
        CRect item;
        return browser->GetItemRect(browser->GetHandleFromPath(entry->BuildPaths().front()), item) && item.top >= 0 &&
               item.top < 100;
    }

    QExDocManager entries{document->GetTQuDb()};
    ZOxBrowserView* browser = new ZOxBrowserView(document);
    TQuRef<CountingEntry> first, last;
};

} // namespace

TEST_F(PicksInTheBrowser, AreScrolledIntoSight)
{
    Run(QVxSelectorState::StaticCmd);
    EXPECT_TRUE(IsInSight(first));
    Click(kRight);
    EXPECT_TRUE(IsInSight(last));
    EXPECT_FALSE(IsInSight(first));

    // Switched off only now, while the list stands at its end: the click on the left box would
    // otherwise scroll back to the first entry.
    KAxUtil::GetPreferences()->GetWindowPreferences()->SetAllowAutoscrollInBrowser(false);
    Click(kLeft);
    EXPECT_TRUE(IsInSight(last)) << "the user doesn't want it";
}

TEST_F(PicksInTheBrowser, AreActivatedByADoubleClick)
{
    const PickCmd& command = Run(QVxSelectorState::StaticCmd);
    const auto doubleClick = [&] { view->SendMessage(WM_LBUTTONDBLCLK, MK_LBUTTON, MAKELPARAM(400, 60)); };
    command.selector.GetSelectionSet()->Add(MakeCounted<ActivatableSelection>(left));
    doubleClick();
    EXPECT_EQ(first->activations, 1);
    command.selector.GetSelectionSet()->Add(MakeCounted<ActivatableSelection>(right));
    doubleClick();
    // The sum is still the 1 of the first double click: with both nodes in the set, the second one
    // activates neither entry.
    EXPECT_EQ(first->activations + last->activations, 1) << "two are selected";
}
