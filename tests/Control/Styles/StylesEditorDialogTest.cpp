// The styles editor as its user sees it: which styles it lists, what becomes of unsaved edits, and where it opens.
#include "Command/Document/EditStylesCmd.h"
#include "Command/Document/Resources.h"
#include "StylesEditorBench.h"
#include "VO/SceneView.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Uia.h"
#include "Ze/StandardStyle.h"

using testing::ElementsAre;

namespace {

// Checks the editor's filters, its question about unsaved edits, its choice of a first style, and
// the commands that lead to it. Most tests open the editor on a drawing through the shared
// fixture, act through the bench, and compare the tree with the stored sizes; the command tests at
// the end bring their own bench. The variable is set while statics are initialized, ahead of main,
// so it is in place before any test starts the application.
[[maybe_unused]] const int s_hasAssistivePrograms = setenv("MRVQ_UIA_SUPPORT", "1", true);

using StylesEditorDialogTest = StylesEditorBench;

} // namespace

TEST_F(StylesEditorDialogTest, ListsWhatTheFilterAdmits)
{
    Open();
    m_editor->SetFilterType(StylesFilterType::StylesOfDocument);
    EXPECT_THAT(GetStyles(KUxStylesManager::c_TextStyleCollection), ElementsAre(L"Note", L"Title"));
    m_editor->SetFilterType(StylesFilterType::StylesOfStandard);
    // The active standard lists Note alone; Title is in the drawing but not in that list.
    EXPECT_THAT(GetStyles(KUxStylesManager::c_TextStyleCollection), ElementsAre(L"Note"));
    m_editor->SetFilterType(StylesFilterType::AllStyles);
    EXPECT_THAT(GetStyles(KUxStylesManager::c_TextStyleCollection), ElementsAre(L"Label", L"Note", L"Title"));

    Open();
    EXPECT_EQ(m_editor->GetFilterType(), StylesFilterType::AllStyles) << "the next editor of drawings goes on with it";
    m_editor->SetFilterType(StylesFilterType::StylesOfDocument);
    EXPECT_EQ(QVxStylesEditorDialog::GetStaticFilterType(), StylesFilterType::AllStyles) << "models have their own";
}

TEST_F(StylesEditorDialogTest, AsksBeforeEditsAreLost)
{
    struct Case
    {
        const wchar_t* answer;
        const wchar_t* selected;
        double size;
        bool isDirty;
    };
    // "Cancel" keeps selection and edit, "No" drops the edit, "Yes" stores 9 mm as 0.9. "Yes" has
    // to be last, because the other two expect the stored 0.7 and all three work on the same
    // drawing.
    for (const Case& test :
         {Case{L"Cancel", L"Title", 0.7, true}, Case{L"No", L"Note", 0.7, false}, Case{L"Yes", L"Note", 0.9, false}}) {
        SCOPED_TRACE(test.answer);
        // After "Cancel" the old editor still holds its edit. Opening a new one discards it, and
        // the next case starts from 0.7 again.
        Open();
        Choose("Text/Title");
        Edit("9 mm");
        ASSERT_TRUE(m_editor->IsDirty());
        GiveAnswer(test.answer);
        Choose("Text/Note");
        EXPECT_EQ(GetSelected(), test.selected);
        EXPECT_DOUBLE_EQ(GetSize(L"Title"), test.size);
        EXPECT_EQ(m_editor->IsDirty(), test.isDirty);
    }
}

TEST_F(StylesEditorDialogTest, AsksAlsoWhenTheSheetHasTakenTheSelectionAway)
{
    Open();
    Choose("Text/Title");
    Edit("9 mm");
    // Clears the selection in the tree without a question, although the edit is still unsaved.
    m_editor->OnCmdMsg(ID_QV_STYLES_SET_SELECTION, CN_RELAYED_EVENT, nullptr, nullptr);
    EXPECT_FALSE(GetTree().GetSelectedItem());
    GiveAnswer(L"Cancel");
    Choose("Text/Note");
    // The answer was used up, so the question did come, even with no item selected to leave.
    EXPECT_FALSE(HasAnswers());
    EXPECT_TRUE(m_editor->IsDirty());
    EXPECT_DOUBLE_EQ(GetSize(L"Title"), 0.7);
}

TEST_F(StylesEditorDialogTest, StaysOpenUntilTheEditsAreSaved)
{
    Open();
    Choose("Text/Title");
    // Not a number, so saving fails with a message and the window has to stay open with the edit
    // in it.
    Edit("high");
    GiveAnswer(L"OK"); // no height
    m_bench.Play({"push " + std::to_string(IDC_STYLES_SAVE_AND_CLOSE)});
    ResetQuestions();
    EXPECT_TRUE(m_editor->IsWindowVisible());
    EXPECT_TRUE(m_editor->IsDirty());
    Edit("9 mm");
    m_bench.Play({"push " + std::to_string(IDC_STYLES_SAVE_AND_CLOSE)});
    EXPECT_FALSE(m_editor->IsWindowVisible());
    EXPECT_DOUBLE_EQ(GetSize(L"Title"), 0.9);
}

TEST_F(StylesEditorDialogTest, OpensWhereTheUserWantsIt)
{
    Open();
    Choose("Text/Title");
    m_bench.Play({"push " + std::to_string(IDC_STYLES_CANCEL)});

    // Has to be set before the editor opens. One opening uses it up, which the check of the flag
    // below confirms.
    QVxStylesEditorDialog::FromMenu(true);
    Open();
    EXPECT_EQ(GetSelected(), L"Title") << "from the menu it goes on where the last one was";
    EXPECT_FALSE(QVxStylesEditorDialog::FromMenu());
    Open(ZExStandardStyle::m_sStandardCollectionName);
    EXPECT_EQ(GetSelected(), L"Metric") << "on the active style of a collection";

    // Back leads to the style before, and from there to this one again.
    Choose("Text/Note");
    // Back swaps the last two styles: from Note to Metric, and from there to Note again, not
    // further back to Title.
    for (const wchar_t* expected : {L"Metric", L"Note"}) {
        m_bench.Play({"push " + std::to_string(IDC_STYLES_BACK)});
        EXPECT_EQ(GetSelected(), expected);
    }

    // A style that the filter hides is still shown, since the user has asked for it.
    m_editor->SetFilterType(StylesFilterType::StylesOfStandard);
    const KUxStyleLink link{KUxStylesManager::c_TextStyleCollection, L"Title"};
    const auto title = KUxStylesManager::FindStyle(KAxDocUtil::GetActiveDocument()->GetTQuDb(), link);
    m_editor->DestroyWindow();
    m_editor.reset();
    // Built by hand and not with Open, because the initial style has to be set between
    // construction and Create.
    m_editor = std::make_unique<QVxStylesEditorDialog>(KAxDocUtil::GetActiveDocument(), nullptr, std::string());
    m_editor->SetInitialSelectedStyle(title);
    m_editor->Create();
    EXPECT_EQ(GetSelected(), L"Title");
    // The filter was widened just far enough to show Title, which is in the drawing.
    EXPECT_EQ(m_editor->GetFilterType(), StylesFilterType::StylesOfDocument);
}

TEST_F(StylesEditorDialogTest, CanBeWorkedByAssistivePrograms)
{
    // Started before the editor opens and stopped after it has closed, so the recording covers its
    // whole life.
    ZOxUia::Get()->StartRecording();
    Open();
    Choose("Text/Title");
    Choose("Text/Note");
    m_bench.Play({"push " + std::to_string(IDC_STYLES_CANCEL)});
    const std::vector<ZOxUia::Action> actions = ZOxUia::Get()->StopRecording();
    const std::vector<std::wstring> notices = ZOxUiaAccessibleCmd::TakeNotices();
    ASSERT_EQ(notices.size(), 2u);
    EXPECT_TRUE(notices[0].starts_with(L"CreateDialog:") && notices[1].starts_with(L"DestroyDialog:"));

    Open();
    // Moves the selection to the collection first, so that ending on Note has to be the work of
    // the replay.
    Choose("Text");
    EXPECT_TRUE(ZOxUia::Get()->Replay(actions));
    EXPECT_EQ(GetSelected(), L"Note");
}

TEST_F(StylesEditorDialogTest, MovesTheViewWhileAKeyIsHeld)
{
    // Lambdas without captures are needed to convert to plain function pointers, and those can
    // reach static variables but not locals. Being static, the list is emptied at the start, in
    // case the test is run repeatedly.
    static std::vector<std::string> calls;
    calls.clear();
    QVxStylesEditorDialog::m_pStartPan = [] { calls.push_back("pan"); };
    QVxStylesEditorDialog::m_pStartZoom = [] { calls.push_back("zoom"); };
    QVxStylesEditorDialog::m_pStartRotate = [] { calls.push_back("rotate"); };
    QVxStylesEditorDialog::m_pStopZoomPanRotate = [] { calls.push_back("stop"); };
    static ZOxView* view;
    // Assigned apart from the declaration, because a static's initializer would run the first time
    // only.
    view = m_bench.GetApplication().GetView();
    QVxStylesEditorDialog::m_pActiveSceneViewThunk = [] { return view; };
    Open();
    GetTree().SetFocus();
    // Gives the editor the mouse first, so that its return after the key is let go can be seen.
    m_editor->SetCapture();
    // Held twice, as a key that repeats would report it. A single "zoom" is expected, so the
    // repeat must not start another one.
    m_bench.Play({"hold F3", "hold F3"});
    EXPECT_EQ(GetCapture(), view->m_hWnd);
    m_bench.Play({"let go F3"});
    EXPECT_EQ(GetCapture(), m_editor->m_hWnd) << "who had the mouse before has it again";
    ReleaseCapture();
    EXPECT_THAT(calls, ElementsAre("zoom", "stop"));
}

TEST(EditStylesCmd, OpensTheEditorOnOneStyle)
{
    Bench bench;
    bench.Play({"drawing", "command ID_EDIT_SPECIFIC_STYLE"}); // no style is given: nothing opens
    // Found under ID_EDIT_STYLES, though the test runs ID_EDIT_SPECIFIC_STYLE: the style set on
    // this object is what the other command opens with.
    auto* const command =
        dynamic_cast<QVxEditStylesCmd*>(KAxDocUtil::GetActiveDocument()->UI()->FindCommand(ID_EDIT_STYLES));
    ASSERT_TRUE(command);
    const KUxStyleLink link{KUxStylesManager::c_TextStyleCollection, L"Note"};
    command->SetInitialStyle(KUxStylesManager::FindStyle(KAxDocUtil::GetActiveDocument()->GetTQuDb(), link));
    // The first command uses the style up. After the cancel the second has none and opens nothing,
    // so no dialog is left to print.
    bench.Play(
        {"command ID_EDIT_SPECIFIC_STYLE", "print dialog", "push IDC_STYLES_CANCEL", "command ID_EDIT_SPECIFIC_STYLE"});
    EXPECT_THAT(bench.Print("dialog"), testing::IsEmpty());
}

namespace {
// Outside the class, because the view takes over the Search objects and the test keeps no pointer
// to them.
std::vector<UINT> s_searches;

class Search : public CCmdTarget
{
    DECLARE_MESSAGE_MAP()

    void OnFind(UINT id) { s_searches.push_back(id); }
};

BEGIN_MESSAGE_MAP(Search, CCmdTarget)
ON_COMMAND(ID_FIND_IN_PART, OnFind)
ON_COMMAND(ID_FIND_IN_ASSEMBLY, OnFind)
END_MESSAGE_MAP()
} // namespace

TEST(FindCmd, LeadsToTheSearchOfTheDocument)
{
    Bench bench;
    for (const char* document : {"part", "assembly", "drawing"}) {
        bench.Play({document});
        // Added again after each new document, as the target belongs to the view that is current
        // at that moment.
        bench.GetApplication().GetView()->AddCommandTarget(std::make_unique<Search>());
        bench.Play({"command ID_FIND"});
    }
    // Three documents but two searches: the drawing passes ID_FIND on to neither command.
    EXPECT_THAT(s_searches, ElementsAre(ID_FIND_IN_PART, ID_FIND_IN_ASSEMBLY));
}
