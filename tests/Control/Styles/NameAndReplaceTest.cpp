// The dialogs that ask for the name of a style, and for the one that takes the place of others.
#include "Control/Styles/Actions/Resources.h"
#include "Control/Styles/NameStyleDialog.h"
#include "Control/Styles/ReplaceStyleDialog.h"
#include "Hands.h"
#include "KU/LayerStyle.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "Ze/TextStyle.h"
#include "tqu/Unrecorded.h"

using testing::ElementsAre;

namespace {

// Puts the two modal dialogs on screen and works them with keys and clicks, then checks what they
// hand back. A test sets up a dialog and queues its steps in a ModalActions before DoModal, since
// DoModal does not return until the dialog has closed. The steps look at the controls and end with
// Enter or Cancel, and the results are read from the dialog object afterwards. The tests share a
// text collection holding Note, Title and Label, so a name can be already taken and a style can
// have others to replace it.
class StyleQuestions : public Workbench
{
protected:
    StyleQuestions()
    {
        // Stays alive to the end of the constructor, so it spans all three AddStyle calls.
        const TQuUnrecorded unrecorded;
        for (const wchar_t* name : {L"Note", L"Title", L"Label"})
            texts->AddStyle(name);
    }

    TQuRef<ZOxStylesCollection> Collection(const char* name)
    {
        return KUxStylesManager::Of(part->GetTQuDb()).GetStylesCollection(name);
    }
    static std::vector<std::wstring> Entries(const CWnd& dialog, UINT box)
    {
        // GetDlgItem gives a plain CWnd for a control that has no wrapper of its own. The cast
        // works because CComboBox adds no data to CWnd, only calls that send messages.
        const auto& combo = static_cast<const CComboBox&>(*dialog.GetDlgItem(box));
        std::vector<std::wstring> texts(size_t(combo.GetCount()));
        for (size_t i = 0; i < texts.size(); ++i) {
            CString text;
            combo.GetLBText(int(i), text);
            texts[i] = text;
        }
        return texts;
    }
    // A window counts as visible only while its parents are too, so this has to be asked from a
    // step that runs while the dialog is on screen.
    static bool IsShown(const CWnd& dialog, UINT id) { return dialog.GetDlgItem(id)->IsWindowVisible(); }
    static bool IsEnabled(const CWnd& dialog, UINT id) { return dialog.GetDlgItem(id)->IsWindowEnabled(); }

    // Declared before the collection, so the library is loaded first and released last. Both are
    // ready when the constructor body adds the styles.
    const LoadedLibrary library;
    const TQuRef<ZOxStylesCollection> texts = Collection(KUxStylesManager::c_TextStyleCollection);
};

TEST_F(StyleQuestions, NamesAreNewAndTidy)
{
    QVxNameStyleDialog dialog(frame);
    dialog.m_collection = KUxStylesManager::c_TextStyleCollection;
    // DoModal is called once, so both steps work on the same dialog: the first ends with a refused
    // name, and the second finds the dialog still open.
    const ModalActions actions({[](CWnd& window) {
                                    EXPECT_FALSE(IsEnabled(window, IDOK));
                                    window.SetDlgItemText(IDC_NAME_STYLE_NAME, L"  ");
                                    EXPECT_FALSE(IsEnabled(window, IDOK));
                                    // Trimmed, this is "title", which differs from the existing
                                    // Title only in case and still counts as taken. The answer is
                                    // queued before Enter because the message comes up while the
                                    // key is being handled.
                                    window.SetDlgItemText(IDC_NAME_STYLE_NAME, L" title ");
                                    GiveAnswer(L"OK");
                                    Press({VK_RETURN});
                                },
                                [](CWnd& window) {
                                    CString name;
                                    window.GetDlgItemText(IDC_NAME_STYLE_NAME, name);
                                    EXPECT_EQ(name, L"title") << "the name is taken, as it was put right";
                                    window.SetDlgItemText(IDC_NAME_STYLE_NAME, L" Heading");
                                    Press({VK_RETURN});
                                }});
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.GetName(), L"Heading");
    // The one question is the refusal of "title"; "Heading" is accepted without any.
    EXPECT_EQ(TakeQuestions().size(), 1u);
}

TEST_F(StyleQuestions, NewStandardsAreBasedOnOneOfSeven)
{
    // What is asked for, then what must be seen and come back. With standard 2, one press of Down
    // gives 3. The 9 lies outside the seven entries 0 to 6 and the result is 1, so the box must
    // have started at entry 0. Without the combo box no Down is sent, and 2 comes back as it was.
    struct
    {
        bool showsOption, asksStandard;
        int standard;
        bool isBoxShown, isComboShown;
        int chosen;
    } const cases[] = {
        {true, true, 2, true, false, 2},
        {false, true, 2, false, true, 3},
        {false, true, 9, false, true, 1},
        {false, false, 2, false, false, 2},
    };
    for (const auto& each : cases) {
        QVxNameStyleDialog dialog(frame);
        // An empty name would leave OK disabled, and the Enter below could not close the dialog.
        dialog.m_name = L"Mine";
        dialog.m_showsOption = each.showsOption;
        dialog.m_asksStandard = each.asksStandard;
        dialog.m_standard = each.standard;
        const ModalActions actions({[&](CWnd& window) {
            EXPECT_EQ(IsShown(window, IDC_NAME_STYLE_OPTION), each.isBoxShown);
            EXPECT_EQ(IsShown(window, IDC_NAME_STYLE_STANDARD), each.isComboShown);
            if (each.isComboShown) {
                EXPECT_EQ(Entries(window, IDC_NAME_STYLE_STANDARD).size(), 7u);
                window.GetDlgItem(IDC_NAME_STYLE_STANDARD)->SetFocus();
                Press({VK_DOWN});
            }
            Press({VK_RETURN});
        }});
        EXPECT_EQ(dialog.DoModal(), IDOK);
        EXPECT_EQ(dialog.m_standard, each.chosen);
    }
}

TEST_F(StyleQuestions, OthersOfTheCollectionCanTakeThePlace)
{
    // The styles passed in are the ones to be replaced. Of the three in the collection that leaves
    // Label as the sole candidate.
    QVxReplaceStyleDialog dialog(frame, {texts->GetStyleByName(L"Note"), texts->GetStyleByName(L"Title")});
    const ModalActions actions({[](CWnd& window) {
        CString names;
        window.GetDlgItemText(IDC_REPLACE_STYLE_NAMES, names);
        EXPECT_EQ(names, L"Note,Title");
        EXPECT_THAT(Entries(window, IDC_REPLACE_STYLE_BY), ElementsAre(L"Label"));
        window.CheckDlgButton(IDC_REPLACE_STYLE_PURGE, BST_UNCHECKED); // another test may have left it otherwise
        // The box has just been unticked, so a single click leaves it ticked whatever state the
        // dialog opened with, and GetPurge has to be true.
        Click(*window.GetDlgItem(IDC_REPLACE_STYLE_PURGE), {6, 6});
        Press({VK_RETURN});
    }});
    EXPECT_EQ(dialog.DoModal(), IDOK);
    // No entry was picked in the steps, so a lone candidate must come preselected.
    EXPECT_EQ(dialog.GetReplacementStyle(), texts->GetStyleByName(L"Label"));
    EXPECT_TRUE(dialog.GetPurge());

    // Layers of other files don't count, and the user's choice is remembered.
    const TQuRef<ZOxStylesCollection> layers = Collection(KUxStylesManager::c_LayersCollection);
    const TQuRef<ZOxStyle> own = layers->AddStyle(L"Own");
    // Marked as coming from another file, this is the sole other layer, so the list for "Own" has
    // to be empty.
    TQuRefCast<KUxLayerStyle>(layers->AddStyle(L"Foreign"))->SetData({.isXRef = true});
    QVxReplaceStyleDialog next(frame, {own});
    const ModalActions nextActions({[](CWnd& window) {
        EXPECT_THAT(Entries(window, IDC_REPLACE_STYLE_BY), testing::IsEmpty());
        EXPECT_TRUE(window.IsDlgButtonChecked(IDC_REPLACE_STYLE_PURGE));
        // With no candidate OK stays disabled, so the step leaves by Cancel; otherwise DoModal
        // would not return.
        EXPECT_FALSE(IsEnabled(window, IDOK));
        Click(*window.GetDlgItem(IDCANCEL), {6, 6});
    }});
    EXPECT_EQ(next.DoModal(), IDCANCEL);
    EXPECT_FALSE(next.GetReplacementStyle());
}
} // namespace
