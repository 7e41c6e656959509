// What a user does with styles in the styles editor: each is one undo step, and the tree tells what has come of it.
#include "Control/Styles/ReplaceStyleDialog.h"
#include "StylesEditorBench.h"
#include "Ze/StandardStyle.h"

#include <fstream>

using testing::ElementsAre;
using testing::Not;

namespace {

// Plays a user's steps in the styles editor and checks each result in several places: the tree,
// the stored style, the active standard's list and the number of undo steps. Tests open the editor
// first, then select or edit through the bench. Answers to menus and messages are queued ahead of
// the step that raises them. Step counts are compared before and after an action, since setting up
// the drawing may leave steps of its own.
class StylesEditorActions : public StylesEditorBench
{
protected:
    // With what the user does in the dialogs that open then.
    void ChooseFromMenu(const std::string& path, const std::string& entry, const std::vector<std::string>& more = {})
    {
        // The menu's answer stands before the right click that opens the menu. The steps for the
        // dialogs come after it in the same Play.
        std::vector<std::string> steps{"answer " + entry,
                                       "choose right " + std::to_string(IDC_STYLES_TREE) + " " + path};
        steps.insert(steps.end(), more.begin(), more.end());
        m_bench.Play(steps);
    }
    // Reads the tree, so the filter decides which names appear.
    std::vector<std::wstring> Texts() { return GetStyles(KUxStylesManager::c_TextStyleCollection); }
    // Reads the active standard's own list and not the tree. The filter has no effect here, and
    // the order is that of the list: a new style comes last, not in its alphabetical place.
    std::vector<std::wstring> Offered()
    {
        std::vector<std::wstring> names;
        for (const TQuRef<ZOxStyle>& style :
             ZExStandardManager::GetCurrentStandardStyle(*KAxDocUtil::GetActiveDocument())
                 ->GetStyleList(KUxStylesManager::c_TextStyleCollection))
            names.push_back(style->GetStyleName());
        return names;
    }
    size_t Steps()
    {
        // Counts the lines of the printed undo list, one line for a step.
        const std::string steps = m_bench.Print("undo");
        return size_t(std::ranges::count(steps, '\n'));
    }
};

constexpr char kNew[] = "push IDC_STYLES_NEW", kSave[] = "push IDC_STYLES_SAVE", kOK[] = "push IDOK",
               kCancel[] = "push IDCANCEL";

TEST_F(StylesEditorActions, NewStylesAreMadeFromTheSelectedOne)
{
    Open().SetFilterType(StylesFilterType::StylesOfDocument);
    Choose("Text/Title");
    m_bench.Play({kNew, kCancel});
    // The height is typed in millimetres but stored in centimetres, so 9 mm has to be read back as
    // 0.9.
    Edit("9 mm"); // a cancelled name is forgotten
    m_bench.Play({kSave});
    EXPECT_DOUBLE_EQ(GetSize(L"Title"), 0.9);

    // Taken after the save, so that the difference of one belongs to the new style alone.
    const size_t before = Steps();
    m_bench.Play({kNew, kOK});
    EXPECT_THAT(Texts(), ElementsAre(L"Copy of Title", L"Note", L"Title"));
    EXPECT_EQ(GetSelected(), L"Copy of Title");
    EXPECT_DOUBLE_EQ(GetSize(L"Copy of Title"), 0.9);
    EXPECT_THAT(Offered(), ElementsAre(L"Note", L"Copy of Title")) << "as the dialog proposes";
    EXPECT_EQ(Steps(), before + 1);
    m_bench.Play({"push " + std::to_string(IDC_STYLES_BACK)});
    EXPECT_EQ(GetSelected(), L"Title");
}

TEST_F(StylesEditorActions, StylesTakeOtherNames)
{
    Open().SetFilterType(StylesFilterType::StylesOfDocument);
    Choose("Text/Note");
    Edit("4 mm"); // is saved with it
    // "title" clashes with Title, as case is ignored. The queued OK closes that message, the
    // dialog stays open, and "Remark" is then accepted.
    ChooseFromMenu("Text/Note", "Rename Style...",
                   {"answer OK", "set IDC_NAME_STYLE_NAME title", kOK, "set IDC_NAME_STYLE_NAME Remark", kOK});
    EXPECT_THAT(Texts(), ElementsAre(L"Remark", L"Title"));
    EXPECT_EQ(GetSelected(), L"Remark");
    EXPECT_DOUBLE_EQ(GetSize(L"Remark"), 0.4);
    EXPECT_FALSE(m_editor->IsDirty());
    // The standard's list has to follow the rename; otherwise it would still point to Note.
    EXPECT_THAT(Offered(), ElementsAre(L"Remark"));

    // The library still has the other one.
    m_editor->SetFilterType(StylesFilterType::AllStyles);
    // Label and Note come from the library, Remark and Title from the drawing.
    EXPECT_THAT(Texts(), ElementsAre(L"Label", L"Note", L"Remark", L"Title"));
}

TEST_F(StylesEditorActions, PurgesWhatNothingUses)
{
    Open().SetFilterType(StylesFilterType::StylesOfDocument);
    ChooseFromMenu("Text/Title", "Purge Style");
    EXPECT_THAT(Texts(), ElementsAre(L"Note"));

    // Object defaults use the note, until another style takes its place.
    ChooseFromMenu("Text/Note", "Cancel");
    // The menu was cancelled just to read its entries. The last question is taken, since earlier
    // ones may still be stored.
    EXPECT_THAT(TakeQuestions().back().choices, Not(testing::Contains(L"Purge Style")));
    // This style is made by a bench command and not in the editor, so OnMigrate is called before
    // the tree is used again.
    m_bench.Play({"style text Other Size 0.6"});
    m_editor->OnMigrate();
    std::vector<std::string> replacing{"choose IDC_REPLACE_STYLE_BY Other", kOK};
    // A dialog that is built but not shown is enough to read the remembered tick. Pushing the box
    // toggles it, so it is pushed only when unticked, and goes in front because OK has to come
    // last.
    if (!QVxReplaceStyleDialog(m_editor.get(), {}).GetPurge()) // an earlier one may have left it ticked
        replacing.insert(replacing.begin(), "push IDC_REPLACE_STYLE_PURGE");
    ChooseFromMenu("Text/Note", "Replace Style...", replacing);
    EXPECT_THAT(Texts(), ElementsAre(L"Other"));
    // The standard listed Note, and now lists its replacement instead.
    EXPECT_THAT(Offered(), ElementsAre(L"Other"));
    EXPECT_EQ(m_editor->GetSelectedStyle(), nullptr) << "the collection is selected now";
}

TEST_F(StylesEditorActions, CachesWhatOnlyTheLibraryHas)
{
    Open().SetFilterType(StylesFilterType::AllStyles);
    const size_t before = Steps();
    ChooseFromMenu("Text/Label", "Cache in Document");
    EXPECT_EQ(Steps(), before + 1);
    // Caching also appends the style to the active standard's list. Both belong to the one step,
    // so a single undo takes Label out again.
    EXPECT_THAT(Offered(), ElementsAre(L"Note", L"Label"));
    EXPECT_TRUE(m_editor->GetSelectedStyle()->IsCached());
    m_bench.Play({"undo"});
    EXPECT_THAT(Offered(), ElementsAre(L"Note"));

    ChooseFromMenu("Text/Label", "Cancel");
    // After the undo Label is in the library alone once more: it can be cached again, but not
    // renamed.
    EXPECT_THAT(TakeQuestions().back().choices,
                testing::AllOf(testing::Contains(L"Cache in Document"), Not(testing::Contains(L"Rename Style..."))));
}

TEST_F(StylesEditorActions, MakesStandardsActive)
{
    Open();
    Choose("Standard/Metric");
    m_bench.Play({kNew, "set IDC_NAME_STYLE_NAME Second", "choose IDC_NAME_STYLE_STANDARD DIN", kOK});
    // Asked anew each time, because the active standard changes in the middle of the test.
    const auto active = [] { return ZExStandardManager::GetCurrentStandardStyle(*KAxDocUtil::GetActiveDocument()); };
    EXPECT_EQ(TQuRefCast<ZExStandardStyle>(m_editor->GetSelectedStyle())->GetData().basis, ZExStandardData::Din);
    // Creating a standard does not make it active; that takes the menu entry below.
    EXPECT_EQ(active()->GetStyleName(), L"Metric");
    ChooseFromMenu("Standard/Second", "Active");
    EXPECT_EQ(active()->GetStyleName(), L"Second");
    // Fetched after Second has been added, and good for both lookups, as the editor is not
    // reopened in between.
    const HTREEITEM standards = m_editor->FindStyleCollectionNode(nullptr, ZExStandardStyle::m_sStandardCollectionName);
    const auto isBold = [&](const wchar_t* name) {
        return GetTree().GetItemState(m_editor->FindStyleNode(standards, name), TVIS_BOLD) != 0;
    };
    EXPECT_TRUE(isBold(L"Second"));
    EXPECT_FALSE(isBold(L"Metric"));
}

TEST_F(StylesEditorActions, ShowsWhichAppearanceTheWholePartHas)
{
    m_bench.Play({"part", "box 0 0 0  4 3 2"});
    // Finds the nodes anew on each call. The test reopens the editor several times, and item
    // handles of the old tree would be dead.
    const auto isBold = [&](const wchar_t* name) {
        const HTREEITEM appearances =
            m_editor->FindStyleCollectionNode(nullptr, KUxStylesManager::c_RenderingCollection);
        return GetTree().GetItemState(m_editor->FindStyleNode(appearances, name), TVIS_BOLD) != 0;
    };
    Open();
    ChooseFromMenu("Materials/Titanium", "Active"); // it brings its own one
    EXPECT_TRUE(isBold(L"Titanium"));
    // The part is painted outside the editor, which is then opened again to show the new state.
    m_bench.Play({"paint part Red"});
    Open();
    EXPECT_TRUE(isBold(L"Red"));
    EXPECT_FALSE(isBold(L"Titanium"));

    m_bench.Play({"assembly"});
    Open();
    ChooseFromMenu("Materials/Titanium", "Active");
    EXPECT_FALSE(isBold(L"Titanium")) << "an assembly has none of its own";
}

TEST_F(StylesEditorActions, TellsThatBendTablesHaveNoPlaceHere)
{
    Open();
    Choose("Text/Title");
    const size_t before = Steps();
    // The stream is a temporary that ends with this statement, so the file is written and closed
    // before the import reads it.
    std::ofstream("bends.txt") << "0.1 90 0.2";
    m_bench.Play({"answer file bends.txt", "answer OK", "push IDC_STYLES_IMPORT"});
    // Both answers were used up: the file was asked for and a message came. The unchanged step
    // count shows that nothing was imported.
    EXPECT_FALSE(HasAnswers());
    EXPECT_EQ(Steps(), before);
}
} // namespace
