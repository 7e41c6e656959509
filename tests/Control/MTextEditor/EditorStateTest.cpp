// What the text editor knows of its text, and what it makes of it.
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "LoadedLibrary.h"
#include "QOBSrv/TextRegistry.h"
#include "Windows/System/Registry.h"

#include <gtest/gtest.h>

namespace {

class EditorState : public testing::Test
{
protected:
    static void Prefer(const wchar_t* name, uint32_t value)
    {
        WriteRegistryValue(HKEY_CURRENT_USER, QOBx::ZedadaroTextRegistryKey(), name, {value});
    }

    LoadedLibrary library;
};

TEST_F(EditorState, StartsWithTheSizesThatTheUserPrefers)
{
    // Points become twips times 20, within limits. A normal size of 5 is raised to 8 points, a
    // largest of 300 is cut to 256, and a smallest of 3 is raised to 6. A largest of 60 is raised
    // to 72, and the other two can't exceed it, so all three are 1440. The row without values must
    // come first, because nothing removes what a later row has written.
    struct
    {
        std::optional<uint32_t> normal, largest, smallest;
        int normalTwips, largestTwips, smallestTwips;
    } const cases[] = {
        {{}, {}, {}, 240, 2560, 120},
        {5, 300, 3, 160, 5120, 120},
        {100, 60, 90, 1440, 1440, 1440},
        {20, 30, 10, 400, 600, 200},
    };
    for (const auto& each : cases) {
        for (const auto& [name, value] :
             {std::pair(L"Normal Point Size", each.normal), std::pair(L"Max Point Size", each.largest),
              std::pair(L"Min Point Size", each.smallest)})
            if (value)
                Prefer(name, *value);
        // The preferences are read when the state is made, so each row needs a new one.
        const CMTextEditorState state;
        EXPECT_EQ(state.GetInitialTwipSize(), each.normalTwips);
        EXPECT_EQ(state.GetMaximumTwipSize(), each.largestTwips);
        EXPECT_EQ(state.GetMinimumTwipSize(), each.smallestTwips);
        EXPECT_DOUBLE_EQ(state.GetInitialSize(), each.normalTwips / 1440.0); // inches
    }
}

TEST_F(EditorState, ConvertsLengthsInItsScale)
{
    CMTextEditorState state;
    // The scale is 276 twips to 0.35 units, so 0.7 is exactly twice 276. 1.00066 * 276 / 0.35 is
    // about 789.09 and is rounded to 789.
    state.SetInitialTwipSize(276);
    state.SetInitialSize(0.35);
    EXPECT_EQ(state.UnitsToTwips(0.7, true), 552);
    EXPECT_EQ(state.TwipsToUnits(552, true), 0.7);

    const int twips = state.UnitsToTwips(1.00066, true); // 789.09
    EXPECT_EQ(twips, 789);
    EXPECT_EQ(state.TwipsAdjustedForLinearUnits(twips), 789);

    state.SetCharWidth(0.5);
    state.SetTracking(2);
    state.SetMTextString(L"x");
    CString rtf;
    state.GetRTFString(rtf);
    // The margin is cut to a whole number in between, so the width only comes back nearly.
    EXPECT_NEAR(state.CalcWidthFromMargin(int(state.CalcMarginFromWidth(4))), 4, 0.01);
}

TEST_F(EditorState, TellsTheColoursOfLayerAndBlockApart)
{
    CMTextEditorState state;
    // Rich text holds nothing but colour values, so these two may never be equal, or the way back
    // couldn't tell them apart. The one that is set last gives way by 1 in its red part, whichever
    // of the two it is.
    state.SetByLayerColor(RGB(0, 0, 255));
    state.SetByBlockColor(RGB(0, 0, 255));
    EXPECT_EQ(state.GetByBlockColor(), RGB(1, 0, 255));
    state.SetByLayerColor(RGB(1, 0, 255));
    EXPECT_EQ(state.GetByLayerColor(), RGB(0, 0, 255));

    // By layer, by block, and a colour of its own, in this order.
    CString rtf, text;
    ASSERT_TRUE(state.ConvertMTextToRTF(L"\\C256;a\\C0;b\\c255;c\\C256;d", rtf));
    ASSERT_TRUE(state.ConvertRTFToMText(rtf, text, false));
    const int layer = text.Find(L"\\C256;a"), block = text.Find(L"\\C0;b"), own = text.Find(L"\\c255;c");
    EXPECT_TRUE(layer >= 0 && block > layer && own > block && text.Find(L"\\C256;d") > own) << ToUtf8(text);
}

TEST_F(EditorState, TextWithoutItsStyleIsNoText)
{
    CMTextEditorState state;
    state.SetMTextString(L"{\\L1\\l23}");
    CString rtf, text;
    ASSERT_TRUE(state.GetRTFString(rtf));
    EXPECT_TRUE(rtf.starts_with(L"{\\rtf1"));

    // No style has this name. GetRTFString then fails and empties its result, while
    // ConvertMTextToRTF fails and leaves the condition that wasn't met in it.
    state.SetStyle(L"Other");
    EXPECT_FALSE(state.GetRTFString(rtf));
    EXPECT_EQ(rtf, L"");
    EXPECT_FALSE(state.ConvertMTextToRTF(L"1", rtf));
    EXPECT_EQ(rtf, L"FindStyle(GetStyle(), iStyleIndex) == FALSE");

    // With no style named and none in the list, the text can be converted again.
    state.SetStyle({});
    state.ClearStyles();
    ASSERT_TRUE(state.GetRTFString(rtf));
    state.SetRTFString(rtf);
    ASSERT_TRUE(state.GetMTextString(text));
    EXPECT_TRUE(text.Find(L"\\L") > 0 && text.Find(L"1\\l23") > 0) << ToUtf8(text);
}

TEST_F(EditorState, LearnsOfItsTextWhenThatIsConverted)
{
    CMTextEditorState state;
    CString rtf;
    // The values of the whole text are stored in the state by this call. The plain text is 240
    // twips high and \H2x; doubles that, which gives the two extremes below.
    ASSERT_TRUE(state.ConvertMTextToRTF(L"\\T1.5;\\W0.8;\\Q15;\\A2;a{\\H2x;b}\\S1/2;", rtf));
    EXPECT_EQ(state.GetTracking(), 1.5);
    EXPECT_EQ(state.GetCharWidthW(), 0.8);
    EXPECT_EQ(state.GetOblique(), 15);
    EXPECT_EQ(state.GetVerticalAlignment(), kStackAtTop);
    EXPECT_TRUE(state.HasStackedFraction());
    int smallest, largest;
    state.GetTwipSizeExtremes(smallest, largest);
    EXPECT_EQ(smallest, 240);
    EXPECT_EQ(largest, 480);

    // 3 is no alignment, so the call changes nothing.
    state.SetVerticalAlignment(3);
    EXPECT_EQ(state.GetVerticalAlignment(), kStackAtTop);
}

TEST_F(EditorState, StackPreferencesHaveTheirDefaults)
{
    EXPECT_EQ(GetDefaultStackAlignment(), 1);
    EXPECT_EQ(GetDefaultStackScale(), 70);
    SetDefaultStackScale(50);
    EXPECT_EQ(GetDefaultStackScale(), 50);
    EXPECT_EQ(GetDefaultStackAlignment(), 0); // the key is there now
    // Values out of range can be stored, but reading gives the defaults for them, 70 and 1.
    SetDefaultStackScale(0);
    EXPECT_EQ(GetDefaultStackScale(), 70);
    SetDefaultStackAlignment(999999);
    EXPECT_EQ(GetDefaultStackAlignment(), 1);
}

} // namespace
