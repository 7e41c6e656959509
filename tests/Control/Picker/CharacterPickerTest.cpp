// The picker of special characters, and the symbols that it offers.
#include "Control/Picker/CharacterBar.h"
#include "Control/Picker/CharacterPopup.h"
#include "KU/Document.h"
#include "LoadedLibrary.h"
#include "Stage.h"
#include "Util/StandardUIUtil.h"
#include "Windows/Question.h"
#include "Windows/System/Shell.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "Ze/StandardStyle.h"
#include "ky/WorkFeature/UCS.h"

#include <filesystem>
#include <fstream>

namespace {

using testing::ElementsAre;

// The popup, the bar and the grid of characters are checked by what they send and what they leave
// in the preferences. They are all built from one QVxCharInfo, whose target is this listener, so a
// picked character comes back here as a command. The last test looks at the other end, where a
// text style and the default standard decide which symbols fill such a list.
class Listener : public CCmdTarget
{
public:
    // The picked character travels in extra, which is read as a QVxCharDesc. Returning TRUE marks
    // the command as handled.
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO*) override
    {
        EXPECT_EQ(id, ID_PICKED_CHARACTER);
        EXPECT_EQ(code, CN_RELAYED_EVENT);
        // Picks are appended and not cleared, so a test sees all of its picks in order.
        picked += static_cast<const QVxCharDesc*>(extra)->character();
        return TRUE;
    }
    std::wstring picked;
};

class CharacterPicker : public testing::Test
{
protected:
    CharacterPicker()
    {
        offered.target = &listener;
        // Group 1 is added before group 0, so the order of groups in the table comes from their
        // numbers and not from the order of adding.
        Add(1, L"xyz");
        Add(0, L"abcdefg");
    }
    void Add(int group, std::wstring_view characters)
    {
        for (const wchar_t c : characters)
            offered.AddCharacter(std::make_unique<QVxCharDesc>(CreateBitmapFromImage(Image(32, 16)), std::wstring(1, c),
                                                               std::wstring(1, c), group));
    }
    static uint32_t Remembered() { return KAxUtil::GetPreferences()->GetUIPreferences()->GetSpecialCharacter(); }

    LoadedLibrary library;
    Stage stage;
    // It is declared before the list that points to it, and so outlives it.
    Listener listener;
    QVxCharInfo offered;
};

TEST_F(CharacterPicker, GroupsTakeWholeColumns)
{
    // The cells are counted along the rows: abx, cdy, e-z, f-- and g--. Group 0 takes the first
    // two columns with its seven characters and group 1 the third, so the two groups share no
    // column.
    const QVxCharacterTable table(&offered, false);
    std::wstring cells;
    // An empty cell gives null, which is written as a dash.
    for (int i = 0; i < table.CountCells(); ++i)
        cells += table.GetCharacter(i) ? table.GetCharacter(i)->character() : L"-";
    EXPECT_EQ(cells, L"abxcdye-zf--g--");
    // Column 1 is the last of group 0. Column 2 also ends a group, but no other group follows it.
    EXPECT_TRUE(table.EndsGroup(1));
    EXPECT_FALSE(table.EndsGroup(0) || table.EndsGroup(2));
}

TEST_F(CharacterPicker, SendsAndRemembersWhatIsPicked)
{
    const auto makePopup = [&](QVxCharacterPopup& popup) {
        popup.Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 80, 34}, &stage, 5);
        PumpMessages();
    };
    // Both points are in the popup's own coordinates, within its width of 80: the left part sends
    // the current character, and the right part opens the menu.
    constexpr CPoint kFace(20, 12), kArrow(64, 12);
    {
        QVxCharacterPopup popup(&offered);
        makePopup(popup);
        Click(popup, kFace);
        // The answer has to wait before the click, since the menu keeps control until something is
        // chosen.
        GiveAnswer(L"Plus or Minus");
        Click(popup, kArrow);
        Click(popup, kFace);
        // The first click sends the degree sign that the popup starts with. Choosing in the menu
        // sends at once, and the last click repeats that choice.
        EXPECT_EQ(listener.picked, L"\u00B0\u00B1\u00B1");
        // This is 0xB1, the code of the plus-minus sign, with 0x10000 added. The x from the grid
        // is remembered below as its bare code.
        EXPECT_EQ(Remembered(), 0x100B1u);
        EXPECT_EQ(popup.GetUniqueIdOfSelected(popup.GetSelected()), L"-1_8");
        EXPECT_EQ(popup.GetUniqueIdOfSelected(99), L"null");

        // The index counts cells along the rows, so 2 is x, after a and b.
        popup.SetSelected(2); // of the grid
        Click(popup, kFace);
        EXPECT_EQ(Remembered(), uint32_t(L'x'));
    }
    {
        // The first popup is gone by now, so x can reach this one only through the preferences.
        QVxCharacterPopup again(&offered);
        EXPECT_EQ(again.GetMenu().GetCurrentCharacter()->character(), L"x");
    }
    QVxCharacterPopup without(nullptr); // the character isn't offered any more
    makePopup(without);
    EXPECT_EQ(without.GetMenu().GetCurrentCharacter()->character(), L"\u00B0");
    GiveAnswer(L"Diameter");
    Click(without, kArrow);
    EXPECT_EQ(without.GetMenu().GetCurrentCharacter()->character(), L"\u00D8");
}

TEST_F(CharacterPicker, StartsTheCharacterTableOfTheDesktop)
{
    // The old PATH is copied into a string, because setenv may invalidate what getenv returned.
    const std::string folder = testing::TempDir() + "desktop", programs = std::getenv("PATH");
    std::filesystem::create_directory(folder);
    setenv("PATH", folder.c_str(), true);
    // The message is modal, so its answer must be given before the call that shows it.
    GiveAnswer(L"OK");
    QVxCharacterTable::StartCharacterMap();
    EXPECT_EQ(TakeQuestions().back().text, L"gucharmap could not be started.");
    EXPECT_TRUE(TakeShellRequests().empty());

    // The temporary stream closes at the end of the statement, so the file exists before the next
    // search. Its name in a folder of PATH is enough to be found.
    std::ofstream(folder + "/kcharselect") << "a program";
    QVxCharacterTable::StartCharacterMap();
    EXPECT_EQ(TakeShellRequests(), (std::vector<ShellRequest>{{L"start", {folder + "/kcharselect", "", ""}}}));
    // The environment belongs to the whole process, so the tests that follow need the old value
    // back.
    setenv("PATH", programs.c_str(), true);
}

TEST_F(CharacterPicker, TipsNameWhatIsUnderTheMouse)
{
    QVxCharacterPopup popup(&offered);
    popup.Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 80, 34}, &stage, 5);
    // A tip is found by its text as the window title. It must also be visible, since a hidden tip
    // window may still exist.
    const auto isNamed = [](std::wstring_view name) {
        const HWND tip = FindWindow({}, name);
        return tip && IsWindowVisible(tip);
    };
    // This runs inside the click on the arrow at the end of the test, while the menu is open.
    const ModalActions look({[&](CWnd& menu) {
        const auto moveTo = [&](CPoint place) {
            // The place is a copy and may be changed; the mouse is moved in screen coordinates.
            menu.ClientToScreen(&place);
            Input::Move(place);
            PumpMessages();
        };
        moveTo({16, 12});
        EXPECT_FALSE(isNamed(L"Diameter"));
        // The test's clock is moved on instead of waiting, and pumping then lets the tip's delay
        // run out.
        Clock::Advance(1000);
        PumpMessages();
        EXPECT_TRUE(isNamed(L"Diameter"));
        moveTo({16, 23}); // a line between characters
        EXPECT_FALSE(isNamed(L"Diameter"));
        moveTo({16, 35});
        EXPECT_TRUE(isNamed(L"a")) << "the next tip comes at once";
        // Escape closes the menu, without which the click that opened it would not return.
        Press({VK_ESCAPE});
    }});
    Click(popup, {64, 12});
    EXPECT_FALSE(isNamed(L"a"));
}

TEST_F(CharacterPicker, BarSendsWithoutChangingWhatIsRemembered)
{
    QVxCharacterBar bar(&offered);
    ASSERT_TRUE(bar.Create(&stage));
    PumpMessages();
    // The preference is compared with its value before, whatever that is.
    const uint32_t before = Remembered();
    // Button 0 is the diameter sign, 15 is x and 4 is a, so the order of clicks gives the expected
    // text.
    for (const int button : {0, 15, 4}) {
        CRect place;
        ASSERT_TRUE(bar.GetToolBarCtrl().GetItemRect(button, place)) << button;
        Click(bar, place.CenterPoint());
    }
    EXPECT_EQ(listener.picked, L"\u00D8xa");
    EXPECT_EQ(Remembered(), before);
}

TEST_F(CharacterPicker, OffersTheSymbolsOfTheStyle)
{
    ZOxApp app(L"Test");
    ZOxSceneDoc* const document = app.NewDocument(QOxDocument::PartDocument);
    const ZExStylesOfStandard styles(*document);
    const TQuRef<TQuIDed> object = TQuNew<KYxUCS>(document->GetTQuDb().MainSegment());
    const SmartPtr<ZExTextStyleWrapper> style = new ZExTextStyleWrapper(object, 7);

    QVxCharInfo symbols;
    // The list is read anew at each call, so the same function serves before and after it is
    // filled again.
    const auto kinds = [&] {
        std::vector<int> all;
        for (int i = 0; i < symbols.Size(); ++i)
            all.push_back(symbols.GetCharacter(i)->kind);
        return all;
    };
    // Filling replaces the earlier contents: the same call further down gives the same 48 kinds
    // and not twice as many.
    QVxStandardUIUtil::GetAllZygdtCharacters(style, symbols, true);
    EXPECT_EQ(symbols.Size(), 48);
    EXPECT_EQ(symbols.GetCurrentCharacter()->character(), L"\u00B0");
    EXPECT_EQ(symbols.GetCurrentCharacter()->kind, 1);
    EXPECT_EQ(symbols.GetCharacter(16)->kind, WIxCharDesc::SurfaceProfile);
    // The 7 comes from the text style wrapper made above.
    EXPECT_EQ(symbols.GetCharacter(0)->fontId, 7);
    const std::vector<int> usual = kinds();

    const auto standard =
        TQuRefCast<ZExStandardStyle>(KUxStylesManager::Of(document->GetTQuDb())
                                         .GetStylesCollection(ZExStandardStyle::m_sStandardCollectionName)
                                         ->AddStyle(L"House"));
    // The new standard counts once it is the default of its collection, but it changes nothing
    // until it has data.
    standard->GetOwningCollection()->SetDefaultStyle(standard);
    QVxStandardUIUtil::GetAllZygdtCharacters(style, symbols, true);
    EXPECT_THAT(kinds(), testing::UnorderedElementsAreArray(usual)) << "standards leave none out by themselves";

    // Three bits are set in all, and three kinds remain ahead of 18 that these masks don't touch,
    // 21 instead of 48. The 1 has to be 64 bits wide, because shifting an int by 40 is undefined.
    standard->SetData({.symbols = {.tolerances = 1 << 13 | 1 << 3, .modifiers = 0, .further = uint64_t(1) << 40}});
    QVxStandardUIUtil::GetAllZygdtCharacters(style, symbols, true);
    EXPECT_EQ(symbols.Size(), 3 + 18);
    std::vector<int> first = kinds();
    // The kinds are cut to the three that the masks let through, which stand at the front.
    first.resize(3);
    EXPECT_THAT(first, ElementsAre(WIxCharDesc::Cylindricity, WIxCharDesc::SurfaceProfile, 73));
}

} // namespace
