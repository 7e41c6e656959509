/*
 * Drives the value list dialog with clicks and key presses and compares what the editor then
 * holds. DoModal doesn't return while the dialog is open, so a test first queues its steps in
 * ModalActions and then calls it. The steps run inside that call, and the lines after it check the
 * outcome.
 */
#include "VeqNative/ValueListEditor.h"
#include "Stage.h"
#include "VeqNative/Resources.h"

namespace {

using testing::ElementsAre;

// Only the ending decides: "7 kg" is refused, while std::stod reads "40 mm" as 40, since it stops
// at the first character that can't belong to a number.
struct Length : IParameterInfo
{
    bool IsNumeric() const override { return true; }
    bool IsValid(const std::wstring& text) const override { return text.ends_with(L"mm"); }
    double GetNumber(const std::wstring& text) const override { return std::stod(text); }
};

class ValueListEditorTest : public testing::Test
{
protected:
    void ClickButton(CWnd& dialog, int id) { Click(*dialog.GetDlgItem(id), {5, 5}); }

    Stage stage;
    Length length;
    // Stands last because it is handed length and &stage, and members are built in the order of
    // their declaration.
    VEQxValueListEditor editor{length, {L"5 mm"}, L"DejaVu Sans", 9, &stage};
};

TEST_F(ValueListEditorTest, TakesWhatIsValidAndKeepsTheRestForCorrection)
{
    const ModalActions actions(std::vector<ModalActions::Action>{
        [&](CWnd& dialog) {
            // The list already has 5 mm, so that line stays behind beside 7 kg, while 40 mm and 8
            // mm are taken.
            Type(L"40 mm\n7 kg\n5 mm\n8 mm");
            ClickButton(dialog, IDOK); // stays open
            CString text;
            dialog.GetDlgItemText(IDC_VALUE_LIST_NEW, text);
            EXPECT_EQ(text, L"7 kg\r\n5 mm");
            dialog.GetDlgItemText(IDC_VALUE_LIST_PROBLEM, text);
            EXPECT_EQ(text, L"\"7 kg\" isn't a possible value.");
            EXPECT_FALSE(dialog.GetDlgItem(IDC_VALUE_LIST_DOWN)->IsWindowEnabled());
            ClickButton(dialog, IDC_VALUE_LIST_UP);
        },
        [&](CWnd& dialog) {
            EXPECT_THAT(editor.GetListValues(), ElementsAre(L"5 mm", L"8 mm", L"40 mm"));
            ClickButton(dialog, IDC_VALUE_LIST_UP); // greys itself
            ClickButton(dialog, IDC_VALUE_LIST_CUSTOM_ORDER);
            EXPECT_THAT(editor.GetListValues(), ElementsAre(L"5 mm", L"8 mm", L"40 mm"));
            Click(*dialog.GetDlgItem(IDC_VALUE_LIST_VALUES), {5, 5});
            Press({VK_DELETE});
            dialog.SetDlgItemText(IDC_VALUE_LIST_NEW, {});
            Press({VK_RETURN});
        }});
    EXPECT_EQ(editor.DoModal(), IDOK);
    EXPECT_THAT(editor.GetListValues(), ElementsAre(L"8 mm", L"40 mm"));
    EXPECT_FALSE(editor.GetAllowCustomOrder());
}

TEST_F(ValueListEditorTest, TellsWhenNothingWasChanged)
{
    {
        // The inner block ends these actions before the next ones are made.
        const ModalActions actions(std::vector<ModalActions::Action>{[&](CWnd& dialog) { ClickButton(dialog, IDOK); }});
        EXPECT_EQ(editor.DoModal(), VEQxValueListEditor::kUnchanged);
    }
    const ModalActions actions(std::vector<ModalActions::Action>{[&](CWnd& dialog) {
        Type(L"9 mm");
        ClickButton(dialog, IDC_VALUE_LIST_ADD);
        Press({VK_ESCAPE});
    }});
    EXPECT_EQ(editor.DoModal(), IDCANCEL);
    EXPECT_THAT(editor.GetListValues(), ElementsAre(L"5 mm"));
}

} // namespace
