// The smaller controls of dialogs, their prompts, and what all dialogs have in common.
#include "Hands.h"
#include "MFC/DC.h"
#include "Stage.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Screen.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Controls/ComboBox.h"
#include "ZOUI/Controls/ImageComboBox.h"
#include "ZOUI/Controls/LocListCtrl.h"
#include "ZOUI/Controls/SizeGrip.h"
#include "ZOUI/Dialogs/ColorDialog.h"
#include "ZOUI/Dialogs/Dialog.h"
#include "ZOUI/Dialogs/SimpleLayout.h"
#include "ZOUI/Files/FileDialog.h"
#include "ZOUI/Resources.h"
#include "ZOUI/UIUtil.h"

#include <fstream>

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Pending messages are handled first, so that a tip due to appear or vanish has done so. The
// result is the text of the first visible tooltip among the top-level windows, or an empty text.
CString VisibleTip()
{
    PumpMessages();
    for (const HWND window : GetChildWindows(nullptr))
        if (GetClassName(window) == L"tooltips_class32" && IsWindowVisible(window))
            return GetWindowText(window);
    return {};
}

// The move has to be delivered before the clock advances, because only then does the delay of the
// tip begin. The 600 are enough for it to pass.
void Rest(const CWnd& window, CPoint client)
{
    window.ClientToScreen(&client);
    Input::Move(client);
    PumpMessages();
    Clock::Advance(600);
}

TEST(ZOxComboBox, ListIsAsWideAsItsTextsAndNeverNarrowerThanTheBox)
{
    Stage stage;
    ZOxComboBoxWithTip box;
    box.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {10, 10, 110, 200}, &stage, 5);
    const auto openWidth = [&] {
        box.ShowDropDown();
        const int width = box.GetDroppedWidth();
        box.ShowDropDown(FALSE);
        return width;
    };
    box.AddString(L"Steel");
    // The box is 110 - 10 = 100 pixels wide, and the short text does not need more.
    EXPECT_EQ(openWidth(), 100);
    const CString path = L"/projects/gearbox/materials/hardened.styles";
    box.AddString(path);
    EXPECT_GT(openWidth(), ZOxUIUtil::PixelsFromText(&box, path));
    const int plain = openWidth();
    ZOxUIUtil::SizeDroplistWidthToContent(&box, 25);
    EXPECT_EQ(box.GetDroppedWidth(), plain + 25);

    for (const auto& [choice, tip] : {std::pair(0, CString()), std::pair(1, path)}) {
        box.SetCurSel(choice);
        // The pointer leaves the box first, so that coming back starts a new tip for the new
        // choice.
        Rest(stage, {300, 250});
        Rest(box, {20, 10});
        EXPECT_EQ(VisibleTip(), tip) << "only a text that is cut off has one";
    }
}

// Squares in red, green and blue.
class ColorBox : public ZOxImageComboBoxWithToolTip
{
protected:
    int _GetItemHeight() override { return 24; }
    bool _GetItemImage(int, uintptr_t data, CBitmap& image, CSize& size) override
    {
        // The item data is the color itself. The bitmap has 4 by 4 pixels, while the size returned
        // for it is 16 by 16. Through Attach, the caller's object takes over the handle.
        image.Attach(CreateBitmapFromImage(Image(4, 4, PixelOf(COLORREF(data)))));
        size = CSize(16, 16);
        return true;
    }
    bool _GetItemToolTip(int index, CString& text) override
    {
        text = L"Item " + std::to_wstring(index);
        return true;
    }
    bool _GetComboBoxToolTip(CPoint, CString& text) override
    {
        text = L"Color";
        return true;
    }
};

TEST(ZOxImageComboBox, DrawsPicturesAndTellsWhatTheyMean)
{
    Stage stage;
    ColorBox box;
    const DWORD style = WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED | CBS_HASSTRINGS;
    box.Create(style, {10, 10, 130, 200}, &stage, 5);
    for (const COLORREF color : {RGB(255, 0, 0), RGB(0, 255, 0), RGB(0, 0, 255)})
        box.SetItemData(box.AddString(L"A"), color);
    EXPECT_EQ(box.GetItemHeight(0), 24);
    box.SetCurSel(1);
    const Image& screen = TakeScreenPicture();
    EXPECT_EQ(ColorOf(screen.At(20, 22)), RGB(0, 255, 0));

    // While the list is closed the box shows its own tip. Opening it and going down from item 1
    // shows the tip of item 2; Enter hides that and takes the choice.
    Rest(box, {20, 10});
    EXPECT_EQ(VisibleTip(), L"Color");
    Click(box, {20, 10});
    TakeScreenPicture();
    Press({VK_DOWN});
    TakeScreenPicture();
    EXPECT_EQ(VisibleTip(), L"Item 2");
    Press({VK_RETURN});
    EXPECT_EQ(VisibleTip(), L"");
    EXPECT_EQ(box.GetCurSel(), 2);
}

TEST(ZOxSimpleLayout, DigitsNameTheSideThatAnEdgeFollows)
{
    Stage stage;
    ZOxSimpleLayout layout(&stage);
    // The hex digits stand for the right, bottom, left and top edges, in this order; 1 and 2 name
    // the left and right sides, 3 and 4 the top and bottom. With the window 30 wider and 20
    // higher, 0x2413 moves the right edge from 150 to 180 and the bottom from 100 to 120, while
    // left and top stay at 50.
    const std::pair<uint16_t, CRect> cases[] = {
        {0x2413, {50, 50, 180, 120}}, // both ways
        {0x2424, {80, 70, 180, 120}}, // with the corner
        {0x1414, {50, 70, 150, 120}}, // with the lower edge
        {0x1413, {50, 50, 150, 120}}, // longer
    };
    std::vector<std::unique_ptr<CWnd>> controls;
    for (const auto& [definition, expected] : cases) {
        // Each window has its own allocation, so its address stays the same when the vector grows.
        // The count after the insertion, 1 to 4, is the control id that links the control to its
        // definition.
        controls.push_back(std::make_unique<CWnd>());
        controls.back()->Create({}, {}, WS_VISIBLE, {50, 50, 150, 100}, &stage, UINT(controls.size()));
        layout.SetLayoutDefinition(int(controls.size()), definition);
    }
    layout.RelayMessage(WM_SIZE, SIZE_RESTORED, MAKELPARAM(430, 320));
    for (size_t i = 0; i < controls.size(); ++i) {
        CRect rect;
        controls[i]->GetWindowRect(rect);
        stage.ScreenToClient(rect);
        EXPECT_EQ(rect, cases[i].second) << std::hex << cases[i].first;
    }
}

TEST(ZOxSizeGrip, ResizesTheDialog)
{
    CWnd dialog;
    dialog.CreateEx(0, {}, L"", WS_POPUP | WS_VISIBLE | WS_THICKFRAME, CRect(50, 50, 250, 200), nullptr, 0);
    ZOxSizeGrip grip;
    grip.Create(&dialog);
    CRect place;
    grip.GetWindowRect(place);
    Input::Move(place.CenterPoint());
    Input::Press();
    // Dragging by (40, 30) moves the right edge from 250 to 290 and the lower one from 200 to 230;
    // the upper left corner stays.
    Input::Move(place.CenterPoint() + CSize(40, 30));
    Input::Release();
    PumpMessages();
    dialog.GetWindowRect(place);
    EXPECT_EQ(place, CRect(50, 50, 290, 230));
}

class Prompts : public Workbench
{
};

TEST_F(Prompts, AskForFilesAgainUntilOneWillDo)
{
    // The process id keeps simultaneous runs apart.
    const auto folder = std::filesystem::temp_directory_path() / ("prompts" + std::to_string(getpid()));
    std::filesystem::create_directory(folder);
    std::ofstream(folder / "old.txt") << "x";

    ZOxFileDialog open(true, L"txt", {}, OFN_FILEMUSTEXIST);
    open.SetInitialDir(folder.wstring());
    // There is no new.txt, so the first answer leads to a message that OK closes. The prompt is
    // still open and takes "old", completed to old.txt.
    for (const wchar_t* answer : {L"new", L"OK", L"old"})
        GiveAnswer(answer);
    EXPECT_EQ(open.DoModal(), IDOK);
    EXPECT_EQ(open.GetPathName(), (folder / "old.txt").wstring());
    EXPECT_EQ(open.GetFileName() + L"|" + open.GetFileExt(), L"old.txt|txt");

    ZOxFileDialog save(false, L"txt", {}, OFN_OVERWRITEPROMPT);
    save.SetInitialDir(folder.wstring());
    TakeQuestions();
    for (const wchar_t* answer : {L"old", L"No", L"Cancel"})
        GiveAnswer(answer);
    EXPECT_EQ(save.DoModal(), IDCANCEL);
    EXPECT_THAT(TakeQuestions().at(1).text, HasSubstr(L"old.txt")); // which would be written

    std::ofstream(folder / "2.5") << "x";
    // The type counts from 1. Under Texts, .CSV is recognized in spite of its case, while .log and
    // .4301 do not belong to the type and get .txt added. Under All files, .log is kept but .4301
    // still gets .txt. When opening, "2.5" names an existing file and stays as it is.
    constexpr struct
    {
        bool isOpen;
        int type;
        const wchar_t *typed, *file;
    } names[] = {
        {false, 1, L"Steel 1.4301", L"Steel 1.4301.txt"},
        {false, 1, L"sizes.CSV", L"sizes.CSV"},
        {false, 1, L"data.log", L"data.log.txt"},
        {false, 2, L"old", L"old.stl"},
        {false, 2, L"part.txt", L"part.txt"},
        {false, 3, L"data.log", L"data.log"},
        {false, 3, L"Steel 1.4301", L"Steel 1.4301.txt"},
        {true, 1, L"2.5", L"2.5"},
    };
    for (const auto& each : names) {
        ZOxFileDialog prompt(each.isOpen, L"txt", {}, 0, L"Texts|*.txt;*.csv|Meshes|*.stl|All files|*.*|");
        prompt.SetInitialDir(folder.wstring());
        prompt.SetFilterIndex(each.type);
        GiveAnswer(each.typed);
        EXPECT_EQ(prompt.DoModal(), IDOK);
        EXPECT_EQ(prompt.GetFileName(), each.file);
    }

    // The prompts above write nothing, so the folder now holds old.txt, 2.5, photo.png and
    // UPPER.TXT: two texts, as case does not matter, and four files in all.
    std::ofstream(folder / "photo.png") << "x";
    std::ofstream(folder / "UPPER.TXT") << "x";
    ZOxFileDialog typed(true, {}, {}, 0, L"Texts|*.csv;*.txt|All files|*.*|");
    typed.SetInitialDir(folder.wstring());
    const ModalActions actions({[](CWnd& window) {
        const auto count = [&] { return window.SendDlgItemMessage(IDC_FILE_LIST, LB_GETCOUNT); };
        EXPECT_EQ(count(), 2);
        window.GetDlgItem(IDC_FILE_TYPES)->SetFocus();
        Press({VK_DOWN});
        EXPECT_EQ(count(), 4);
        Press({VK_ESCAPE});
    }});
    EXPECT_EQ(typed.DoModal(), IDCANCEL);

    ZOxFolderDialog choose(folder.parent_path().wstring(), L"Folder");
    // A bare name is taken as relative to the folder where the prompt starts.
    GiveAnswer(folder.filename().wstring());
    EXPECT_EQ(choose.DoModal(), IDOK);
    EXPECT_EQ(choose.GetFolder(), folder.wstring());
    std::filesystem::remove_all(folder);
}

TEST_F(Prompts, AskForColors)
{
    ZOxColorDialog dialog(RGB(1, 2, 3), frame, ZOxColorDialog::OffersAutomatic, ZOxColorDialog::IsAutomatic);
    // FF is 255, 80 is 128 and 01 is 1. Typing a color also switches off Automatic, which was set
    // at the start.
    GiveAnswer(L"#FF8001");
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.GetColor(), RGB(255, 128, 1));
    EXPECT_FALSE(dialog.GetIsAutomaticColor());
    GiveAnswer(L"Automatic");
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_TRUE(dialog.GetIsAutomaticColor());

    // The user clicks the red swatch, the first of the second row, and presses Enter.
    int turn = 0;
    // Called repeatedly while the dialog is open: turn 0 clicks, turn 1 presses Enter, and a third
    // call would return false. The lambda refers to locals, so the former handler is put back
    // after DoModal.
    const ModalTurn before = SetModalTurn([&](HWND window) {
        CRect palette;
        ::GetWindowRect(::GetDlgItem(window, IDC_COLOR_PALETTE), &palette);
        const Image& screen = GetScreenImage();
        const uint32_t besidePalette = screen.pixels[size_t(palette.top) * screen.width + palette.left - 2];
        // The mask drops the topmost byte. In a grey the three channels are equal, so their order
        // does not matter here.
        EXPECT_EQ(besidePalette & 0xFFFFFF, GetSysColor(COLOR_3DFACE)); // a grey: nothing shows through
        if (turn > 0) {
            Input::KeyDown(VK_RETURN);
        } else {
            Input::Move(palette.TopLeft() + CSize(palette.Width() / 16, palette.Height() / 2));
            Input::Press();
            Input::Release();
        }
        return turn++ < 2;
    });
    EXPECT_EQ(dialog.DoModal(), IDOK);
    SetModalTurn(before);
    EXPECT_EQ(dialog.GetColor(), RGB(255, 0, 0));
    EXPECT_FALSE(dialog.GetIsAutomaticColor());

    // "red" is no code: the user is told so, and goes on in the field.
    const auto enter = [](const wchar_t* code) {
        // The pointer is captured by value and leads to a literal, so it stays valid after enter
        // has returned.
        return [code](CWnd&) {
            Type(code);
            Press({VK_RETURN});
        };
    };
    const ModalActions actions({enter(L"red"), enter(L""), enter(L"#0000FF")}); // the second one closes the message
    TakeQuestions();
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(TakeQuestions().size(), 1u);
    EXPECT_EQ(dialog.GetColor(), RGB(0, 0, 255));
}

TEST_F(Prompts, HelpIsOpenedBesideTheMessage)
{
    // Help does not close the message, so a second answer is needed.
    GiveAnswer(L"Help");
    GiveAnswer(L"OK");
    EXPECT_EQ(ZOxUIUtil::MessageBoxDummy(L"Cyclic", MB_OK, 31551), IDOK);
    EXPECT_THAT(ZOxUIUtil::TakeHelpTopics(), ElementsAre(31551));
}

TEST_F(Prompts, TellWhatOneControlIsAboutWhereTheUserHasAskedForThat)
{
    constexpr int kControl = 5, kHelpButton = 10714;
    ZOxDialog dialog(77), other(78);
    for (ZOxDialog* each : {&dialog, &other})
        ASSERT_TRUE(each->CreateIndirect({}, frame));
    HELPINFO info;
    info.iCtrlId = kControl;
    dialog.SendMessage(WM_SYSCOMMAND, SC_CONTEXTHELP);
    // Only dialog was put into the asking mode, so other gives its own topic, 78. Then dialog
    // gives the control, 5, which uses up the mode, and the second time it gives 77.
    for (ZOxDialog* each : {&other, &dialog, &dialog})
        each->SendMessage(WM_HELP, 0, reinterpret_cast<LPARAM>(&info));
    EXPECT_THAT(ZOxUIUtil::TakeHelpTopics(), ElementsAre(78, kControl, 77));

    dialog.SendMessage(WM_SYSCOMMAND, SC_CONTEXTHELP);
    dialog.SendMessage(WM_COMMAND, MAKEWPARAM(kHelpButton, BN_CLICKED)); // which is about the dialog
    EXPECT_THAT(ZOxUIUtil::TakeHelpTopics(), ElementsAre(77));
}

TEST_F(Prompts, ProjectLocationsAreFoundByWhatLiesInThem)
{
    KAxUtil::GetPreferences()->GetProjectPreferences()->SetLocations({L"/work", L"/work/library", L"/other"});
    ZOxLocListCtrl list;
    list.Create(WS_CHILD | WS_VISIBLE, {0, 0, 150, 200}, frame, 200);
    list.Initialize();
    EXPECT_EQ(list.GetSelectedProject(), nullptr);
    // The innermost location that contains the path wins, by whole folder names: library2 only
    // begins like library, so it belongs to /work. A location also contains itself.
    for (const auto& [path, location] : {std::pair(L"/work/library/bolts", L"/work/library"),
                                         std::pair(L"/work/library2", L"/work"), std::pair(L"/other", L"/other")}) {
        list.UpdateLocation(path);
        ASSERT_TRUE(list.GetSelectedProject());
        EXPECT_EQ(list.GetSelectedProject()->Path(), location);
    }
    list.MarkFirstResolved(L"/work/a");
    list.MarkFirstResolved(L"/other/b");
    const HTREEITEM first = list.GetChildItem(list.GetRootItem());
    // The second mark replaces the first: the bold item is now /other, which is still selected
    // from the loop.
    EXPECT_FALSE(list.GetItemState(first, TVIS_BOLD));
    EXPECT_TRUE(list.GetItemState(list.GetSelectedItem(), TVIS_BOLD));
    // A path outside the locations clears the selection instead of leaving the last one.
    list.UpdateLocation(L"/elsewhere");
    EXPECT_EQ(list.GetSelectedProject(), nullptr);
}

} // namespace
