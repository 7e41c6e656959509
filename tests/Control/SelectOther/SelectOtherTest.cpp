// Select Other: the order of the candidates as the user goes through them, and how the list ends.
#include "Control/SelectOther/AnotherDlg.h"
#include "Control/SelectOther/AnotherMTB.h"
#include "Control/SelectOther/Resources.h"
#include "JAx/Util.h"
#include "MFC/App.h"
#include "MFC/ComboBox.h"
#include "MFC/ExtensionModule.h"
#include "QE/Entry.h"
#include "QiKy/FlatPatternUtil.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectorTargetEvent.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ky/Part/Feature.h"
#include "tqu/Database.h"

namespace {

// The type name is the letter itself, so the order of a set can be read as a word such as DEABC.
class Letter : public ZOxSelection
{
public:
    explicit Letter(wchar_t letter) : letter(letter) {}
    std::wstring GetTypeName() const override { return {letter}; }
    int32_t GetSelectionType() const override { return 1; }

    const wchar_t letter;
};

class InBrowser : public Letter
{
public:
    explicit InBrowser(const TQuRef<QExEntry>& entry) : Letter(L'F'), m_path({entry}) {}
    // The path is a member, so the pointer is good as long as the selection lives.
    const JAxHierPath* GetHierPath(const std::type_info&, bool) override { return &m_path; }

private:
    QExAbsPath m_path;
};

class Extrusion : public KYxFeature
{
    TQU_META(Extrusion)

public:
    Extrusion() { SetName(L"Extrusion1"); }
    JAxResult Compute() override { return JAxResult::Ok(); }
};
TQU_META_IMPL(Extrusion, KYxFeature)

SmartPtr<ZOxSelectionSet> MakeCandidates(const std::wstring& letters)
{
    const auto set = MakeCounted<ZOxSelectionSet>();
    for (const wchar_t letter : letters)
        set->Add(MakeCounted<Letter>(letter));
    return set;
}

std::wstring OrderOf(const SmartPtr<ZOxSelectionSet>& set)
{
    std::wstring order;
    for (const auto& selection : set->GetSelections())
        order += selection->GetTypeName();
    return order;
}

class SelectOtherTest : public testing::Test, public QVxSelectionChangeNotifier
{
protected:
    // The toolbars are given this object as their notifier, so those still open are closed before
    // it goes.
    ~SelectOtherTest() override { QVxAnotherMTB::CloseAll(); }

    void OnPreviewed() override { heard.push_back(L"preview " + OrderOf(candidates)); }
    void OnChosen() override
    {
        heard.push_back(OrderOf(candidates));
        if (onHeard)
            onHeard();
    }

    ZOxMiniToolbar& Open(bool previewsSecond = false)
    {
        auto* other = new QVxAnotherMTB;
        other->Initialize(candidates, this, previewsSecond, true);
        other->Show();
        return *ZOxMiniToolbar::GetVisibleToolbars().back();
    }
    // As the list stands on the screen, with an entry in every row.
    void PointAt(const ZOxMiniToolbar& toolbar, int entry)
    {
        const auto& list = static_cast<CComboBox&>(*CWnd::FromHandle(toolbar.GetItemWindow(L"Selections")));
        CRect field;
        list.GetWindowRect(&field);
        const int height = list.GetItemHeight(0);
        // The mouse rests on the field first and then on the middle of a row, where rows count
        // from 1. With rows 20 high entry 4 lies 4 * 20 - 10 = 70 below the field; entry 0 lies
        // above its lower edge, still in the field.
        for (const CPoint point :
             {field.CenterPoint(), CPoint(field.left + 20, field.bottom + entry * height - height / 2)}) {
            Input::Move(point);
            PumpMessages();
        }
    }
    void Key(int key)
    {
        Input::KeyDown(key);
        Input::KeyUp(key);
        PumpMessages();
    }

    SmartPtr<ZOxSelectionSet> candidates = MakeCandidates(L"ABCDE");
    std::vector<std::wstring> heard;
    std::function<void()> onHeard;
};

TEST_F(SelectOtherTest, TurnsToTheEntryUnderTheMouse)
{
    const ZOxMiniToolbar& toolbar = Open();
    EXPECT_TRUE(IsSelectAnotherActive());
    // Turning moves the candidates before the wanted one to the end and keeps their circle: D
    // gives DEABC, then B gives BCDEA. Rows still go by the first order, so row 2 is B and not E.
    PointAt(toolbar, 4);
    EXPECT_EQ(OrderOf(candidates), L"DEABC");
    PointAt(toolbar, 2);
    EXPECT_EQ(OrderOf(candidates), L"BCDEA");
    EXPECT_EQ(toolbar.FindItem(L"Selections_CHILD_4")->GetText(), L"4. D") << "the entries stay as they are";
    Key(VK_RETURN);
    EXPECT_FALSE(IsSelectAnotherActive());
    // With the toolbar each turn is heard as a choice, and Return adds one more for the entry in
    // force.
    EXPECT_THAT(heard, testing::ElementsAre(L"DEABC", L"BCDEA", L"BCDEA"));
}

namespace {
// Gives out whatever a test puts into flatPattern as the flat pattern of a model. It offers itself
// under the GUID of the interface, so the test makes it before it opens the toolbar.
class FlatPatterns : public QOxFlatPatternUtil, public TQuStaticInterface
{
public:
    FlatPatterns() : TQuStaticInterface(JAxGuidForQOxFlatPatternUtil) {}
    bool IsEditingFlatPattern(const ZOxSceneDoc*) const override { return false; }
    bool IsShowingFlatPattern(const ZOxSceneDoc*) const override { return false; }
    TQuRef<TQuIDed> GetFlatPattern(const TQuDatabase&) const override { return flatPattern; }

    TQuRef<TQuIDed> flatPattern;
};
} // namespace

TEST_F(SelectOtherTest, LeavesOutTheFlatPatternAndItsNumber)
{
    TQuDatabase model;
    FlatPatterns flatPatterns;
    const auto feature = TQuNew<Extrusion>(model.MainSegment());
    flatPatterns.flatPattern = feature;
    candidates = MakeCandidates(L"A");
    // The flat pattern stands second and gets no entry, but the number 2 isn't given to another: C
    // stays 3. In the list C is in the second row, which is why the mouse goes to 2 and the
    // current entry, counted from 0, is 1.
    candidates->Add(MakeCounted<QIxFeatureSelection>(feature, VOxScenePath(), PkGePoint3d()));
    candidates->Add(MakeCounted<Letter>(L'C'));
    const ZOxMiniToolbar& toolbar = Open();
    EXPECT_EQ(toolbar.FindItem(L"Selections_CHILD_2"), nullptr);
    EXPECT_EQ(toolbar.FindItem(L"Selections_CHILD_3")->GetText(), L"3. C");
    PointAt(toolbar, 2);
    EXPECT_EQ(candidates->GetFirst()->GetTypeName(), L"C");
    EXPECT_EQ(toolbar.FindItem(L"Selections")->GetNumber(ZOxMiniToolbar::CurrentEntry), 1);
}

TEST_F(SelectOtherTest, NamesFeaturesAndTheKindOfOthers)
{
    TQuDatabase model;
    const auto feature = TQuNew<Extrusion>(model.MainSegment());
    candidates->Add(MakeCounted<QIxFeatureSelection>(feature, VOxScenePath(), PkGePoint3d()));
    const QVxAnotherCandidates others(candidates);
    // Indexes count from 0 and the shown numbers from 1. A feature shows its own name, a letter
    // its type name.
    EXPECT_EQ(others.GetEntryText(1), L"2. B");
    EXPECT_EQ(others.GetEntryText(5), L"6. Extrusion1");
    const auto entry = TQuNew<QExEntry>(model.TransientSegment(), L"Holes");
    EXPECT_EQ(QVxAnotherCandidates::GetSelectionName(MakeCounted<InBrowser>(entry)), L"Holes");
}

TEST_F(SelectOtherTest, ShowsTheSecondAtOnceWhenTheFirstIsntWanted)
{
    const ZOxMiniToolbar& toolbar = Open(true);
    // Entry 0 is the field itself, so resting there must leave B, the second, in front.
    PointAt(toolbar, 0);
    EXPECT_EQ(OrderOf(candidates), L"BCDEA");
    EXPECT_EQ(toolbar.FindItem(L"Selections")->GetNumber(ZOxMiniToolbar::CurrentEntry), 1);
}

TEST_F(SelectOtherTest, PassesOverWhatObserversTake)
{
    // Preview(3) asks for D. When an observer takes it, the next one in the circle is tried:
    // without D it is E, without D and E it wraps round to A. When all five are taken the search
    // must still end, and it stays with D.
    const struct
    {
        const wchar_t* taken;
        const wchar_t* order;
    } cases[] = {{L"", L"DEABC"}, {L"D", L"EABCD"}, {L"DE", L"ABCDE"}, {L"ABCDE", L"DEABC"}};
    for (const auto& [taken, order] : cases) {
        TQuFunctionalObjectObserver taker([taken = std::wstring(taken)](TQuEvent& event) {
            auto& offer = dynamic_cast<XSelectorTargetEvent&>(event);
            offer.isHandled = taken.find(offer.selection->GetTypeName()) != taken.npos;
            return false;
        });
        TQuNotifier::NotifyOnEventTo(this, taker, kBeforeChange);
        QVxAnotherPickContext pick;
        pick.state = this;
        const SmartPtr<ZOxSelectionSet> set = MakeCandidates(L"ABCDE");
        QVxAnotherCandidates others(set, pick);
        others.Preview(3);
        EXPECT_EQ(OrderOf(set), order) << taken;
    }
}

TEST_F(SelectOtherTest, EndsInManyWays)
{
    const auto expectClosed = [&](size_t told, const char* how) {
        EXPECT_FALSE(IsSelectAnotherActive()) << how;
        EXPECT_TRUE(ZOxMiniToolbar::GetVisibleToolbars().empty()) << how;
        // The exchange empties what was heard, so each way of ending counts its own.
        EXPECT_EQ(std::exchange(heard, {}).size(), told) << how;
    };
    Open();
    Key(VK_ESCAPE);
    expectClosed(0, "Esc");
    Open();
    Key(VK_DELETE);
    expectClosed(0, "a key for the view");

    // The step may end by the choice, and closes the toolbar inside its own handler.
    onHeard = [] { QVxAnotherMTB::CloseAll(); };
    Open();
    Key(VK_RETURN);
    expectClosed(1, "chosen, and the step ended");

    auto* hidden = new QVxAnotherMTB;
    hidden->Initialize(candidates, this, false, true);
    EXPECT_FALSE(IsSelectAnotherActive()) << "not shown yet";
    QVxAnotherMTB::CloseAll();
    Open();
    EXPECT_TRUE(IsSelectAnotherActive()) << "one that was never shown doesn't count";
}

// The main window, which notes the commands of its keys.
class Frame : public ZOxMainFrame
{
public:
    explicit Frame(CWinApp& application)
    {
        CreateFrame(L"Test", {0, 0, 800, 600}, WS_POPUP | WS_VISIBLE);
        SetAccelerators({{FVIRTKEY, VK_F8, ID_SELECT_OTHER}, {FVIRTKEY, VK_F9, 5}});
        application.m_pMainWnd = this;
    }
    // MFC also calls this with other codes, such as those for updating the user interface, so only
    // commands are noted. TRUE says that the command is handled.
    BOOL OnCmdMsg(UINT id, int code, void*, AFX_CMDHANDLERINFO*) override
    {
        if (code == CN_COMMAND)
            commands.push_back(id);
        return TRUE;
    }

    std::vector<UINT> commands;
};

TEST_F(SelectOtherTest, StaysOpenWhenItIsAskedForAgain)
{
    CWinApp application;
    auto* frame = new Frame(application);
    Open();
    // F8 asks for Select Other again and leaves it open, even while the disabled frame can't run
    // its command. F9 is the key of another command and closes it.
    Key(VK_F8);
    EXPECT_TRUE(IsSelectAnotherActive());
    frame->EnableWindow(FALSE); // its keys run no commands now
    Key(VK_F8);
    EXPECT_TRUE(IsSelectAnotherActive());
    Key(VK_F9);
    EXPECT_FALSE(IsSelectAnotherActive());
    // The application must not keep the address of a frame that is about to go. An MFC frame
    // deletes itself when its window is destroyed, so there is no delete for it.
    application.m_pMainWnd = nullptr;
    frame->DestroyWindow();
}

TEST_F(SelectOtherTest, KeysOfCommandsWorkWhileTheDialogAsks)
{
    CWinApp application;
    AfxSetResourceHandle(AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll")));
    auto* frame = new Frame(application);
    QVxAnotherDlg dialog(frame);
    dialog.Initialize(candidates, this, false, true);
    // Keys are taken from the end, so F9 comes first. It runs command 5 with the dialog still
    // open, and then Escape ends it with IDCANCEL.
    std::vector<int> keys{VK_ESCAPE, VK_F9};
    const ModalTurn before = SetModalTurn([&](HWND) {
        if (keys.empty())
            return false;
        Input::KeyDown(keys.back());
        Input::KeyUp(keys.back());
        keys.pop_back();
        return true;
    });
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
    SetModalTurn(before);
    EXPECT_THAT(frame->commands, testing::ElementsAre(5));
    application.m_pMainWnd = nullptr;
    frame->DestroyWindow();
}

// Each case works the open dialog with the mouse, whose place is given from the dialog's upper left corner.
TEST_F(SelectOtherTest, AsksInADialog)
{
    CWinApp application;
    AfxSetResourceHandle(AfxLoadLibrary(JAxUtil::GetLPResourceDLLPath(L"QvRes.dll")));
    enum Do
    {
        Move,
        Press,
        Release,
        RightPress
    };
    constexpr CPoint kField(30, 15), kThirdEntry(30, 75), kFrame(30, 1), kOutside(30, 80);
    // Pointing at the third entry turns ABCDE to CDEAB as a preview, and the click there chooses
    // it. The right button takes the first candidate as it stands. After the dialog was moved,
    // leaving it cancels without a word to the notifier.
    const struct
    {
        const char* what;
        std::vector<std::pair<Do, CPoint>> steps;
        std::vector<std::wstring> heard;
        int answer;
    } cases[] = {
        {"an entry of the open list",
         {{Press, kField}, {Release, kField}, {Move, kThirdEntry}, {Press, kThirdEntry}, {Release, kThirdEntry}},
         {L"preview CDEAB", L"CDEAB"},
         IDOK},
        {"the right button over the list", {{RightPress, kField}}, {L"ABCDE"}, IDOK},
        {"moved by its frame and left",
         {{Press, kFrame}, {Move, {60, 100}}, {Release, kFrame}, {Move, kOutside}},
         {},
         IDCANCEL},
    };
    for (const auto& [what, steps, expected, answer] : cases) {
        candidates = MakeCandidates(L"ABCDE");
        QVxAnotherDlg dialog;
        dialog.Initialize(candidates, this, false, true);
        Input::Move({400, 300});
        PumpMessages();
        size_t next = 0;
        const ModalTurn before = SetModalTurn([&](HWND window) {
            // False tells that there is nothing more to do. If the dialog closed early, next would
            // fall short of the number of steps, which is checked afterwards.
            if (next == steps.size())
                return false;
            CRect place;
            // The dialog may have moved since the last step, so its corner is read again and the
            // places stay right: after the drag kFrame is on the frame once more.
            GetWindowRect(window, &place);
            const auto& [action, at] = steps[next++];
            Input::Move({place.left + at.x, place.top + at.y});
            if (action == Press)
                Input::Press();
            else if (action == Release)
                Input::Release();
            else if (action == RightPress)
                Input::Press(MouseButton::Right);
            return true;
        });
        EXPECT_EQ(dialog.DoModal(), answer) << what;
        SetModalTurn(before);
        EXPECT_EQ(next, steps.size()) << "open until the last step: " << what;
        EXPECT_EQ(std::exchange(heard, {}), expected) << what;
    }
}

} // namespace
