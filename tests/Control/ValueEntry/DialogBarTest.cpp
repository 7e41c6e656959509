// The bar with a value edit that floats beside an entry of the model browser.
#include "Control/ValueEntry/DialogBar.h"
#include "QE/DocManager.h"
#include "ValueBench.h"
#include "ZOUI/Browser/BrowserView.h"

namespace {

constexpr UINT kEdit = 4830;

// Lets F2 rename an entry: CanRename allows it, and the new name becomes the label.
class NamedEntry : public QExEntry
{
    TQU_META(NamedEntry)

public:
    using QExEntry::QExEntry;
    bool CanRename() const override { return true; }
    void Rename(const std::wstring& name) override { SetLabel(name); }
};

TQU_TRANSIENT_META_IMPL(NamedEntry, QExEntry)

class KeyView : public ZOxView
{
public:
    using ZOxView::ZOxView;

    std::vector<std::pair<UINT, WPARAM>> keys;

protected:
    // Notes a key before the base class handles it, so the list shows what reached the view,
    // whatever comes of it.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == WM_KEYDOWN || message == WM_KEYUP)
            keys.emplace_back(message, wParam);
        return ZOxView::WindowProc(message, wParam, lParam);
    }
};

class DialogBarTest : public ValueBench
{
protected:
    struct Handler : QVxDialogBarHandler
    {
        explicit Handler(DialogBarTest& test) : test(test) {}
        void OnEnter(QVxDialogBar& bar, UINT control) override
        {
            CString text;
            bar.GetRealEditControl(control)->GetWindowText(text);
            test.entered.push_back(text);
            // The bar took the handler by unique_ptr, so this destroys the handler too while its
            // own method is running. Nothing of it may be touched afterwards; that is why the text
            // is read and stored first.
            if (test.deletesBar)
                test.bar.reset();
        }
        const JAxHierPath* GetActiveNodePath() const override { return &test.path; }

        DialogBarTest& test;
    };

    DialogBarTest()
    {
        browser->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 300, 100}, frame, 2);
        // Far more than the 100 pixels of the browser can show, so that scrolling to the last
        // entry drives the second one, at which the bar stands, out of sight.
        for (int i = 0; i < 30; ++i)
            entries.GetRoot()->AddChild(TQuNew<NamedEntry>(part->GetTQuDb().TransientSegment(), L"Entry"));
        path = entries.GetRoot()->GetChildren()[1]->BuildPaths().front();
        keyView->Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 100, 640, 400}, frame, 3);
        frame->SetActiveView(keyView);

        bar->SetHandler(std::make_unique<Handler>(*this));
        EXPECT_TRUE(bar->Create(frame, browser));
        EXPECT_FALSE(bar->IsVisible());
        bar->SetVisible(true);
        edit().SetFocus();
        PumpMessages();
    }

    QVxRealEditCtrl& edit() { return *bar->GetRealEditControl(kEdit); }
    void Press(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }

    QExDocManager entries{part->GetTQuDb()};
    ZOxBrowserView* browser = new ZOxBrowserView(part);
    KeyView* keyView = new KeyView(part);
    QExAbsPath path;
    std::vector<std::wstring> entered;
    bool deletesBar = false;
    // Declared last and so destroyed first, while path and entered, which its handler uses, still
    // exist.
    std::unique_ptr<QVxDialogBar> bar = std::make_unique<QVxDialogBar>();
};

TEST_F(DialogBarTest, EnterGivesTheValueToTheHandler)
{
    Input::Type(L"12 mm");
    PumpMessages();
    Press(VK_RETURN);
    EXPECT_EQ(entered, std::vector<std::wstring>{L"12 mm"});
    EXPECT_TRUE(edit().FullySelected());
    EXPECT_TRUE(bar->IsVisible());

    // The text is unchanged, but Enter hands it over once more. This time the bar is deleted in
    // the middle of the call.
    deletesBar = true;
    Press(VK_RETURN);
    EXPECT_EQ(entered.size(), 2u);
    // Nothing is compared here: the browser has to scroll without reaching for the bar that is
    // gone.
    browser->EnsureVisibleItem(entries.GetRoot()->GetChildren().back()->BuildPaths().front());
}

TEST_F(DialogBarTest, FunctionKeysReachTheView)
{
    keyView->keys.clear();
    Press(VK_F5);
    Press('A');
    // F5 arrives with press and release although the edit has the focus; the A stays in the edit.
    EXPECT_EQ(keyView->keys, (std::vector<std::pair<UINT, WPARAM>>{{WM_KEYDOWN, VK_F5}, {WM_KEYUP, VK_F5}}));

    Press(VK_F2);
    Input::Type(L"Other");
    PumpMessages();
    // This Enter ends the renaming in the browser and so doesn't come to the bar's handler.
    Press(VK_RETURN);
    EXPECT_EQ(path.Entry()->GetLabel(), L"Other");
    EXPECT_FALSE(bar->IsVisible()) << "the edit has lost the focus";
    EXPECT_TRUE(entered.empty());
}

TEST_F(DialogBarTest, StaysBesideItsEntry)
{
    bar->MoveToBrowserNode();
    const auto place = [&] {
        CRect rect;
        bar->GetParent()->GetWindowRect(rect);
        return rect;
    };
    const CRect tree = browser->GetTreeRect();
    const CRect entry = *browser->GetItemRectInTree(browser->GetHandleFromPath(path), true);
    EXPECT_EQ(place().right, tree.right);
    // The item's rectangle counts from the top of the tree, the bar's from the top of the screen,
    // hence the sum.
    EXPECT_EQ(place().top, tree.top + entry.top);

    browser->EnsureVisibleItem(entries.GetRoot()->GetChildren()[5]->BuildPaths().front());
    EXPECT_TRUE(bar->IsVisible());
    EXPECT_EQ(place().top, tree.top + browser->GetItemRectInTree(browser->GetHandleFromPath(path), true)->top);
    browser->EnsureVisibleItem(entries.GetRoot()->GetChildren().back()->BuildPaths().front());
    EXPECT_FALSE(bar->IsVisible());
}

} // namespace
