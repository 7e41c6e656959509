// The tables and scales that the converters work with, and the text editor's own buttons, boxes and dialogs.
#include "Control/MTextEditor/DontShowDialog.h"
#include "Control/MTextEditor/EditorUtil.h"
#include "Control/MTextEditor/MixedMediaBox.h"
#include "Control/MTextEditor/PopupMenuButton.h"
#include "Control/MTextEditor/RegistryAccess.h"
#include "Control/MTextEditor/RichTextColorTable.h"
#include "Control/MTextEditor/RichTextFieldTable.h"
#include "Control/MTextEditor/RichTextFontTable.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/MTextEditor/TextFormatterWindow.h"
#include "JAx/UserFont.h"
#include "LoadedLibrary.h"
#include "Resources.h"
#include "Stage.h"
#include "TestResources.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Screen.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <gtest/gtest.h>

namespace {

// Checks small pieces that have little to do with each other, from the conversion of numbers and
// codes to single windows. The first tests call tables, scales and functions directly and compare
// strings or numbers, without a stage. Those of the SmallParts fixture make real windows on a
// stage, drive them by keys, clicks and a clock that the test moves, and then look at the codes
// that the stage got or at the pixels of a screen picture. Messages have to be pumped before such
// a picture, or it shows the state before the change.
TEST(ScaleCorrection, RemembersWhatWasConverted)
{
    CScaleCorrection scale(CScaleCorrection::kHeights);
    scale.SetTwipSize(480);
    scale.SetReference(0.2);
    // 480 twips for 0.2 units make 2400 per unit. So 0.0001 would be 0.24 twips but is raised to
    // 1, as only zero gives 0, and 0.123456 gives 296.29, cut to 296.
    const std::pair<double, int> cases[] = {{0.2, 480}, {0.0001, 1}, {0, 0}, {0.1 / 24 * 1.5, 15}, {0.123456, 296}};
    for (const auto& [units, twips] : cases) {
        EXPECT_EQ(scale.UnitsToTwips(units), twips);
        // Calculated back, 296 twips would be 0.12333. The exact value returns because the scale
        // has kept the pair.
        EXPECT_EQ(scale.TwipsToUnits(twips), units);
    }
    // 481 was not converted before, so it is calculated, and then kept too: the Lookup that
    // follows finds it.
    EXPECT_DOUBLE_EQ(scale.TwipsToUnits(481), 481 / 2400.0);

    double value;
    EXPECT_TRUE(scale.Lookup(481, value));
    scale.UnitsToTwips(100);
    EXPECT_FALSE(scale.Lookup(240000, value)); // too large for a letter

    // Another scale has other values.
    scale.SetReference(0.4);
    // The pair of 480 and 0.2 belongs to the old reference and must be forgotten with it.
    EXPECT_DOUBLE_EQ(scale.TwipsToUnits(480), 0.4);
}

TEST(RichTextTables, WriteWhatTheyHold)
{
    CRichTextColorTable colors;
    EXPECT_EQ(colors.AddColor(RGB(1, 2, 3), false), 0);
    EXPECT_EQ(colors.AddColor(RGB(1, 2, 3), false), 0);
    // With true a colour gets a new entry even if there is an equal one; with false the old entry
    // is used again.
    EXPECT_EQ(colors.AddColor(RGB(1, 2, 3), true), 1);
    EXPECT_EQ(colors.WriteColorTable(), L"{\\colortbl\\red1\\green2\\blue3;\\red1\\green2\\blue3;}");
    int index;
    EXPECT_FALSE(colors.IndexFromEntry(2, index));
    // One function turns an index into a colour and the other turns it back. Index 7 gives a red
    // of 7, which is the low byte of a COLORREF, so the way back gives 7 again.
    colors.SetColorCallbacks([](int color) { return RGB(color, 0, 0); },
                             [](COLORREF color) { return int(color & 0xFF); });
    EXPECT_EQ(colors.AddIndexColor(7, false), 2);
    EXPECT_TRUE(colors.IndexFromEntry(2, index));
    EXPECT_EQ(index, 7);

    CRichTextFontTable fonts;
    // The low bits of 0x22 are the variable pitch and the high ones the Swiss family, written as
    // \fprq2 and \fswiss.
    fonts.SetFont(0, L"Tahoma", 0, 0x22);
    // Number 1 stays unused and is left out when the table is written. The Chinese letter has no
    // place in the character set and becomes a question mark.
    fonts.SetFont(2, L"\u4E2Dx", 0, 0);
    EXPECT_EQ(fonts.FindOrAddFont(L"TAHOMA", 0, 0x22), 0);
    EXPECT_EQ(fonts.WriteFontTable(),
              L"{\\fonttbl{\\f0\\fswiss\\fprq2\\fcharset0 Tahoma;}{\\f2\\fnil\\fcharset0 ?x;}}");

    CRichTextFieldTable fields;
    // Quotation marks bound the address in the instruction, so those within it are written as
    // \'22. In the text it is the braces that need a backslash.
    fields.AddField(L"https://a/\"b\"", L"{\u00E9}");
    // Entry 0 has kerning 1, as a kerning of 0 marks text that is no field. A number without an
    // entry gives an empty string.
    EXPECT_EQ(fields.WriteField(0), L"\\pard {\\kerning1\\protect{\\field{\\*\\fldinst{HYPERLINK "
                                    L"\"https://a/\\'22b\\'22\"}}{\\fldrslt{<\\{\\u233?\\}>}}}}");
    EXPECT_EQ(fields.WriteField(1), L"");
}

TEST(EditorUtil, ConvertsUnicodeEscapes)
{
    const struct
    {
        const wchar_t* text;
        UnicodeEscape direction;
        // Both directions take only the front of the text: decimal digits up to a question mark,
        // or exactly four hexadecimal digits. The number in rich text is a signed one of 16 bits,
        // so FFFD, which is 65533, is written as 65533 - 65536 = -3; both spellings are read.
        const wchar_t* result; // empty: it is none
    } cases[] = {
        {L"233?", UnicodeEscape::ToText, L"\\U+00E9"},
        {L"-3?", UnicodeEscape::ToText, L"\\U+FFFD"},
        {L"65533?x", UnicodeEscape::ToText, L"\\U+FFFD"},
        {L"123456?", UnicodeEscape::ToText, L""},
        {L"233", UnicodeEscape::ToText, L""},
        {L"2x?", UnicodeEscape::ToText, L""},
        {L"-?", UnicodeEscape::ToText, L""},
        {L"00e9rest", UnicodeEscape::ToRtf, L"\\u233?"},
        {L"FFFD", UnicodeEscape::ToRtf, L"\\u-3?"},
        {L"00E", UnicodeEscape::ToRtf, L""},
    };
    for (const auto& [text, direction, expected] : cases) {
        std::wstring result;
        EXPECT_EQ(ConvertUnicodeEscape(text, result, direction), *expected != 0);
        EXPECT_EQ(result, expected);
    }
}

TEST(EditorUtil, AsksTheFormatterAroundTheEditor)
{
    struct Formatter : CWnd, TextFormatterWindow
    {
        int GetZoomStep() const override { return step; }
        bool GetPasteSetting(COLORREF& color) const override { return color = 5, true; }
        double SetFontSize(double size) override { return size * 2; }
        void SetPasteBusy(bool on) override { busy += on ? 1 : -1; }
        int step = 0, busy = 0;
    } formatter;
    CWnd other;
    // Steps weigh differently up and down: two up double the size, three down take off 0.3.
    for (const auto& [step, zoom] : {std::pair(0, 1.0), std::pair(2, 2.0), std::pair(-3, 0.7)}) {
        formatter.step = step;
        EXPECT_DOUBLE_EQ(GetFormatterZoomFactor(&formatter), zoom);
    }
    // A window that is no formatter, or none at all, gets a neutral answer: zoom 1, no setting,
    // and the size unchanged.
    EXPECT_EQ(GetFormatterZoomFactor(&other), 1);
    COLORREF color = 0;
    EXPECT_TRUE(GetFormatterPasteSetting(&formatter, color));
    EXPECT_FALSE(GetFormatterPasteSetting(&other, color));
    EXPECT_EQ(SetFormatterFontSize(&formatter, 3), 6);
    EXPECT_EQ(SetFormatterFontSize(nullptr, 3), 3);
    EXPECT_TRUE(SetFormatterPasteBusy(&formatter, true));
    EXPECT_EQ(formatter.busy, 1);
}

TEST(RegistryAccess, ReadsNumbersOfKeysThatAreThere)
{
    constexpr wchar_t kKey[] = L"Software\\Test\\RegistryAccess";
    // Comes before the write, since it needs a key that isn't there. Reading from such a key gives
    // 0 and no failure.
    EXPECT_FALSE(CRegistryAccess(HKEY_CURRENT_USER, kKey).IsOpen());
    EXPECT_EQ(CRegistryAccess(HKEY_CURRENT_USER, kKey).GetDWORD(L"Number"), 0u);
    EXPECT_TRUE(CRegistryWriteAccess(HKEY_CURRENT_USER, kKey).SetDWORD(L"Number", 7));
    WriteRegistryValue(HKEY_CURRENT_USER, kKey, L"Text", {std::wstring(L"7")});
    // Opened only now, when the write access has made the key. The text "7" isn't turned into a
    // number, so it reads as 0 like a value that is missing.
    const CRegistryAccess key(HKEY_CURRENT_USER, kKey);
    EXPECT_EQ(key.GetDWORD(L"Number"), 7u);
    EXPECT_EQ(key.GetDWORD(L"Text"), 0u);
    EXPECT_EQ(key.ValueType(L"Text"), DWORD(REG_SZ));
    EXPECT_EQ(key.ValueType(L"Other"), DWORD(REG_NONE));
}

class SmallParts : public testing::Test
{
protected:
    // Declared first, so it is there before the stage and outlives it.
    LoadedLibrary library;
    Stage stage;
};

TEST_F(SmallParts, DialogIsNotShownOnceTheUserSaidSo)
{
    const TestResources resources;
    // Without a tick the list of actions is empty, which says that no dialog may appear; with one,
    // the action sets the box to it and closes the dialog by Return.
    const auto run = [](bool force, std::optional<bool> tick) {
        const auto answer = [&](CWnd& window) {
            // Unforced, the dialog only appears while no tick is stored. Both forced runs come
            // after a stored tick, so the box must show it.
            EXPECT_EQ(window.IsDlgButtonChecked(IDC_NO_MORE_HINTS) != 0, force);
            window.CheckDlgButton(IDC_NO_MORE_HINTS, *tick);
            Press({VK_RETURN});
        };
        const ModalActions actions(tick ? std::vector<ModalActions::Action>{answer}
                                        : std::vector<ModalActions::Action>{});
        return CDontShowDialog(IDD_HINT, IDC_NO_MORE_HINTS).DoModal(force);
    };
    // The order matters, as each run finds the choice that the last one stored. A forced run
    // stores its choice as well: the one without a tick is why the last, unforced run shows the
    // dialog again.
    EXPECT_EQ(run(false, false), IDOK);
    EXPECT_EQ(run(false, true), IDOK);
    EXPECT_EQ(run(false, std::nullopt), CDontShowDialog::kNotShown);
    EXPECT_EQ(run(true, true), IDOK); // forced
    EXPECT_EQ(run(false, std::nullopt), CDontShowDialog::kNotShown);
    EXPECT_EQ(run(true, false), IDOK);
    EXPECT_EQ(run(false, false), IDOK);
}

TEST_F(SmallParts, PictureButtonTakesCaptionAndPictureFromItsText)
{
    for (const bool isLeft : {false, true}) {
        CPictureButton button;
        constexpr UINT kSomePicture = 2816;
        const std::wstring name = L"#" + std::to_wstring(kSomePicture);
        // A bar separates caption and picture, "#" and a number name the picture, and "^" in front
        // puts it on the left. The button keeps just the caption as its text.
        button.SubclassWindow(CreateWindowEx(0, WC_BUTTON, isLeft ? L"^" + name + L"|Menu" : L"Menu|" + name,
                                             WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, 10, 10, 120, 30, stage.m_hWnd, 1));
        EXPECT_EQ(GetWindowText(button.m_hWnd), L"Menu");
        PumpMessages();
        const Image screen = TakeScreenPicture();
        // The button spans 10 to 130, so the strips of 20 pixels from 14 and from 106 lie near its
        // two ends, clear of the caption. More than one colour means a picture, a single one the
        // bare face.
        const auto countColors = [&](int left) {
            std::set<uint32_t> colors;
            for (int x = left; x < left + 20; ++x)
                for (int y = 18; y < 32; ++y)
                    colors.insert(screen.At(x, y));
            return colors.size();
        };
        EXPECT_GT(countColors(isLeft ? 14 : 106), 1u);
        EXPECT_EQ(countColors(isLeft ? 106 : 14), 1u);

        button.EnableAutoCheckButton(true);
        Click(button, {60, 15});
        EXPECT_TRUE(button.GetPressedState());
        Click(button, {60, 15});
        EXPECT_FALSE(button.GetPressedState());
    }
}

TEST_F(SmallParts, MenuButtonSendsItsOwnerTheChosenCommand)
{
    CPopupMenuButton button;
    button.Create(L"Menu", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, {10, 10, 130, 40}, &stage, 1);
    constexpr UINT kDeleteMenu = 2550;
    button.SetPopupMenu(nullptr, kDeleteMenu, 0);
    // Laid down before the click, because the menu holds the click up until something is chosen.
    GiveAnswer(L"Delete");
    Click(button, {60, 15});
    EXPECT_FALSE(button.GetPressedState());
    // The command of a menu comes with code 0, and BN_CLICKED is 0 too, so it is their number that
    // tells that both have arrived.
    EXPECT_EQ(stage.TakeCodes(), (std::vector{0, int(BN_CLICKED)}));
}

// Leaves out the codes of gaining and losing the focus, so that the stage gathers only what a
// choice causes. As usual for a combo box, the height of 200 includes the list.
class Box : public CMixedMediaBox
{
public:
    explicit Box(Stage& stage, DWORD style = 0)
    {
        stage.ignored = {CBN_SETFOCUS, CBN_KILLFOCUS};
        Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | style, {10, 10, 200, 200}, &stage, 1);
    }
};

TEST_F(SmallParts, TypingLooksForAnEntry)
{
    Box box(stage, CBS_SORT);
    box.SetSortOrder(CMixedMediaBox::SortOrder::Text);
    // The place of -1 is left to the sorting, which ignores case: "alpine" comes before "Beta",
    // though small letters have higher codes.
    for (const wchar_t* text : {L"Beta", L"alpine\tslope", L"Alpha"})
        box.InsertEntry(-1, text, -1, 0);
    EXPECT_EQ(box.GetEntryText(0), L"Alpha");
    EXPECT_EQ(box.GetEntryText(1), L"alpine\tslope");
    box.SetFocus();

    const std::pair<const wchar_t*, int> cases[] = {
        {L"al", 0}, {L"alpi", 1}, {L"b", 2}, {L"a", 0}, {L"a", 1}, {L"slo", 1}, {L"alx", 0},
    };
    for (const auto& [text, expected] : cases) {
        Type(text);
        EXPECT_EQ(box.GetSelectedEntry(), expected) << ToUtf8(text);
        // The pause ends the word. Without it the "b" would be added to "alpi" and find nothing.
        Clock::Advance(5000);
        PumpMessages();
    }
    EXPECT_FALSE(stage.TakeCodes().empty());
    // A tab in front asks for the second column. SelectEntry is content with the beginning of a
    // text, while FindExactEntry wants all of it, though not its case.
    EXPECT_EQ(box.SelectEntry(L"\tSL"), 1);
    EXPECT_EQ(box.FindExactEntry(L"ALPHA"), 0);
    EXPECT_EQ(box.FindExactEntry(L"Alph"), -1);
}

TEST_F(SmallParts, BoxHasTheUsersFont)
{
    const int usual = Box(stage).GetItemHeight(-1);
    VOxDisplayPreferences::GetDisplayPreferences()->SetApplicationFontSize(30);
    // The size of 30 counts only when the second argument is true. A new box is made for each
    // measurement, so that it starts out with the font in force.
    JAxUtil::SetUserFont(true, false);
    EXPECT_LT(Box(stage).GetItemHeight(-1), 2 * usual);
    JAxUtil::SetUserFont(true, true);
    EXPECT_GT(Box(stage).GetItemHeight(-1), 2 * usual);
}

TEST_F(SmallParts, EntriesHavePicturesAndValues)
{
    Box box(stage);
    // The left half holds the pictures, red above blue, and the right half their masks. White in a
    // mask hides a pixel and black shows it, so each picture has 3 by 4 = 12 pixels to be seen.
    Image strip(8, 8, PixelOf(RGB(255, 255, 255))); // two pictures of 4 by 4, each with its mask
    const uint32_t red = PixelOf(RGB(255, 0, 0)), blue = PixelOf(RGB(0, 0, 255));
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 4; ++x) {
            strip.At(x, y) = y < 4 ? red : blue;
            if (x > 0)
                strip.At(4 + x, y) = PixelOf(0); // all but the first column is seen
        }
    CBitmap bitmap;
    bitmap.Attach(CreateBitmapFromImage(strip));
    // The strip can't be divided before the height of a tile is known, so it is refused.
    // Afterwards 8 rows make two tiles of 4, and the result is the index of the first.
    EXPECT_EQ(box.AddBitmapTiles(bitmap), -1); // of no height
    box.SetBitmapTileSize(4);
    EXPECT_EQ(box.AddBitmapTiles(bitmap), 0);
    EXPECT_EQ(box.GetTileCount(), 2);
    const int narrow = box.GetDroppedWidth();
    box.InsertEntry(-1, L"Red", 0, 47);
    box.InsertEntry(-1, L"Blue", 1, 35);
    box.InsertEntry(0, L"None\tsecond column, which is wide", -1, 0);
    EXPECT_GT(box.GetDroppedWidth(), narrow);
    // The wide entry went in at 0 and now goes behind the others, which leaves Red at 0 and Blue
    // at 1 for all that follows.
    EXPECT_EQ(box.MoveEntry(0, 2), 2);
    // Text, tile and value, the value as eight hexadecimal digits: 35 is 23 and 47 is 2f. No entry
    // gives an empty string, a number past the end a remark. The text of the list and of the
    // window has the same form.
    EXPECT_EQ(box.BuildQAPString(1), L"Blue|1|00000023|00000000");
    EXPECT_EQ(box.BuildQAPString(-1), L"");
    EXPECT_EQ(box.BuildQAPString(3), L"<<INVALID ENTRY 3>>");
    EXPECT_EQ(box.FindEntryWithTile(1), 1);
    EXPECT_EQ(box.SelectEntryWithValue(35), 1);
    CString text;
    box.GetLBText(0, text);
    EXPECT_EQ(text, L"Red|0|0000002f|00000000");
    EXPECT_EQ(GetWindowText(box.m_hWnd), L"Blue|1|00000023|00000000");

    const auto countPixels = [](uint32_t color) {
        PumpMessages();
        return std::ranges::count(TakeScreenPicture().pixels, color);
    };
    // Blue is the selected entry, so its 12 visible pixels are the only ones of this colour on the
    // screen.
    EXPECT_EQ(countPixels(blue), 12);
    box.EnableWindow(FALSE);
    EXPECT_EQ(countPixels(blue), 0); // grey
    box.ShowDisabledBitmaps(true);
    box.Invalidate();
    EXPECT_EQ(countPixels(blue), 12);

    CBitmap copy;
    ASSERT_TRUE(box.GetTileBitmap(1, copy, 1));
    // The copy has picture and mask side by side like the strip: column 1 belongs to the picture,
    // column 4 is the first of the mask and white.
    EXPECT_EQ(static_cast<HBITMAP>(copy)->image.At(1, 0), blue);
    EXPECT_EQ(static_cast<HBITMAP>(copy)->image.At(4, 0), PixelOf(RGB(255, 255, 255)));
}

} // namespace
