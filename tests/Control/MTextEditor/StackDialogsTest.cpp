// The boxes and dialogs around stacked fractions. What a user does with them is played in scenarios.
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/StackComboBoxes.h"
#include "Control/MTextEditor/StackPreferences.h"
#include "LoadedLibrary.h"
#include "QOBSrv/Parser.h"
#include "Stage.h"
#include "Windows/Controls/ControlClasses.h"

#include <gtest/gtest.h>

namespace {

// Checks two combo boxes and the preferences dialog for stacked fractions, each through a round
// trip: a value is set or clicked, then read back through the getters. The boxes are real windows,
// children of stage, and the dialog is driven by actions prepared before it opens. The order of
// the members matters: library is constructed before stage and destroyed after it.
class StackDialogs : public testing::Test
{
protected:
    LoadedLibrary library;
    Stage stage;
};

// As a dialog does it: the box fills itself then.
void Put(CWnd& box, Stage& stage, UINT id)
{
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED;
    box.SubclassWindow(::CreateWindowEx(0, WC_COMBOBOX, {}, kStyle, 10, 10, 190, 190, stage.m_hWnd, id, nullptr));
}

TEST_F(StackDialogs, StylesHaveTheFormatsOfDimensions)
{
    CStackStyleComboBox box(CStackStyleComboBox::kLinearFormats);
    Put(box, stage, 1);
    struct
    {
        bool isFractional;
        ZExDimStyle::eFractionStackStyle style;
        wchar_t character;
    } const cases[] = {{false, ZExDimStyle::eNotStacked, L'.'},
                       {true, ZExDimStyle::eNotStacked, L' '},
                       {true, ZExDimStyle::eHorizontal, L'/'},
                       {true, ZExDimStyle::eDiagonal, L'#'}};
    // Each pair must come back unchanged, so the character has to carry both parts: eNotStacked
    // alone is ambiguous and gives '.' or ' ' depending on isFractional.
    for (const auto& each : cases) {
        box.SetLinearFormat(each.isFractional, each.style);
        EXPECT_EQ(box.GetStackStyle(), each.character);
        bool isFractional;
        ZExDimStyle::eFractionStackStyle style;
        box.GetLinearFormat(isFractional, style);
        EXPECT_EQ(isFractional, each.isFractional);
        EXPECT_EQ(style, each.style);
    }
    box.SetLinearFormat(true, ZExDimStyle::eTolerance); // not offered here
    EXPECT_EQ(box.GetStackStyle(), L' ');

    CStackAlignComboBox alignments;
    Put(alignments, stage, 2);
    for (const int alignment : {0, 1, 2}) {
        alignments.SetStackAlignment(alignment);
        EXPECT_EQ(alignments.GetStackAlignment(), alignment);
    }
}

TEST_F(StackDialogs, PreferencesAreKeptUnlessTheApplicationPrescribesThem)
{
    // DoModal blocks until the dialog closes, so what happens inside has to be prepared first.
    // IDC_AUTOSTACK is clicked before IDC_STACK_TRIM_BLANK because the latter starts out disabled,
    // and a disabled box would ignore its click.
    const ModalActions actions({[](CWnd& window) {
        EXPECT_FALSE(window.GetDlgItem(IDC_STACK_TRIM_BLANK)->IsWindowEnabled());
        for (const int id : {IDC_AUTOSTACK, IDC_STACK_TRIM_BLANK, IDC_STACK_DIAGONAL, IDC_AUTOSTACK_NOT_AGAIN})
            Click(*window.GetDlgItem(id), {6, 6});
        Press({VK_RETURN});
    }});
    EXPECT_EQ(CStackPreferences().DoModal(), IDOK);

    CStackPreferences next; // nobody sees it
    next.DoModal();
    EXPECT_TRUE(next.UseAutoStack());
    EXPECT_TRUE(next.UseConvertStackToArch());
    EXPECT_TRUE(next.TrimLeadingStackBlank());

    // The same object changes its answers without another DoModal, so the overrides count at the
    // time of each call.
    QOBxAutostackingOverrides& overrides = QOBxAutostackingOverrides::Get();
    overrides.Set(0, 0);
    EXPECT_TRUE(next.UseAutoStack());
    EXPECT_FALSE(next.UseConvertStackToArch());
    overrides.Set(-1, 0);
    EXPECT_FALSE(next.UseAutoStack());
    // The overrides are reached through a static Get and outlive this test; left in place they
    // would still prescribe answers to later ones.
    overrides.Clear();
}

} // namespace
