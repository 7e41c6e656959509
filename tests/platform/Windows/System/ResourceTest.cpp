// Compiles small resource folders and reads the libraries back.
#include "Windows/System/Resource.h"
#include "Windows/Styles.h"

#include <fstream>

namespace {

namespace fs = std::filesystem;

// The tests write scripts into a folder of their own, run the real compiler on it as a child
// process, and open the out.dll that it makes. Compile returns the messages, so an empty string
// stands for success.
class ResourceTest : public testing::Test
{
protected:
    ResourceTest()
    {
        std::string name = fs::temp_directory_path() / "resources-XXXXXX";
        m_folder = mkdtemp(name.data());
    }
    ~ResourceTest() override { fs::remove_all(m_folder); }

    // Makes the folders on the way, and replaces a file that exists, so a test can compile again
    // with another script under the same name.
    void Write(const std::string& file, const std::string& text)
    {
        fs::create_directories((m_folder / file).parent_path());
        std::ofstream(m_folder / file) << text;
    }

    // What the compiler says; empty when it is content.
    std::string Compile()
    {
        // The compiler is looked for beside the running test program, whatever the current folder
        // is.
        const fs::path bin = fs::read_symlink("/proc/self/exe").parent_path();
        // The paths are quoted because they may hold spaces. The two headers are named relative to
        // the project, which is why the shell changes its folder first, and 2>&1 is needed because
        // popen hands on the standard output alone.
        const std::string command = "'" + (bin / "resource-compiler").string() + "' '" +
                                    (m_folder / "out.dll").string() + "' '" + m_folder.string() +
                                    "' platform/Windows/Styles.h" + " platform/Windows/Controls/ControlClasses.h 2>&1";
        const std::string source = SourceFolder();
        FILE* pipe = popen(("cd '" + source + "' && " + command).c_str(), "r");
        std::string output;
        // An int, since a char couldn't tell the byte 0xFF from EOF.
        for (int c; (c = fgetc(pipe)) != EOF;)
            output += static_cast<char>(c);
        const bool hasFailed = pclose(pipe) != 0;
        // Exit code and output must agree: a failure without a message is as wrong as a message
        // with success. A mere warning would therefore fail the test too.
        EXPECT_EQ(hasFailed, !output.empty());
        return output;
    }

    // The build lies in build/PRESET/bin of the project.
    static std::string SourceFolder()
    {
        // Four steps up: build/PRESET/bin/program gives bin, PRESET, build and then the project.
        return fs::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path().parent_path();
    }

    fs::path m_folder;
};

TEST_F(ResourceTest, ReadsBackWhatTheScriptsSay)
{
    // ID_NEXT has no number of its own and follows IDR_KEYS = 4, so it is 5, the number under
    // which the accelerators are looked up below. The other names stand for decimal and
    // hexadecimal numbers and for a class name.
    Write("Area/Resources.h",
          "enum : UINT { IDD_FIND = 2700, IDC_TEXT = 2701, IDM_FILE = 7, ID_OPEN = 40001, IDI_STAR = 9,\n"
          "IDS_TITLE = 12, MSG_LOST = 0x60513FA0, IDC_PICK = 3765, IDR_KEYS = 4, ID_NEXT };\n"
          "constexpr wchar_t kPreviewClass[] = L\"Preview\";\n");
    Write("Area/Resources.rc", R"(
// Finds a text.
IDD_FIND DIALOG 0, 0, 150, 60
CAPTION "Find \"it\""
BEGIN
    LTEXT "&Text:", IDC_STATIC, 7, 9, 30, 8
    EDITTEXT IDC_TEXT, 40, 7, 103, 12, ES_NUMBER | NOT WS_BORDER
    CONTROL "", 2702, kPreviewClass, WS_TABSTOP, 7, 22, 100, 10, WS_EX_CLIENTEDGE
    COMBOBOX 2703, 7, 36, 60, 100, CBS_DROPDOWNLIST
    DEFPUSHBUTTON "OK", IDOK, 93, 39, 50, 14
END
IDM_FILE MENU
BEGIN
    POPUP "&File" BEGIN MENUITEM "&Open", ID_OPEN, GRAYED MENUITEM SEPARATOR END
END
ID_NEXT ACCELERATORS BEGIN "o", ID_OPEN, CONTROL, SHIFT END
IDI_STAR ICON 2, 1 BEGIN FILL 0x102030, "M 0 0 L 1 0 L 1 1 L 0 1 Z" END
IDC_PICK CURSOR HOTSPOT 1, 0 3, 3 BEGIN END
STRINGTABLE BEGIN IDS_TITLE "Größe ⌀"
    " ""d""" END
)");
    // Messages are found by number or by name. The second file uses MSG_LOST from the header of
    // its folder, which must end up under 0x60513FA0.
    Write("Messages.txt", "0x60513FA1 \"%1 is gone\"\nqv_Missing \"A library is missing.\"\n");
    Write("Area/Messages.txt", "MSG_LOST \"Lost\"\n");
    ASSERT_EQ(Compile(), "");

    const HMODULE module = OpenResourceLibrary(m_folder / "out.dll");
    ASSERT_TRUE(module);
    const auto dialog = FindDialogTemplate(module, 2700);
    ASSERT_TRUE(dialog);
    EXPECT_EQ(dialog->caption, L"Find \"it\"");
    EXPECT_EQ(dialog->cx, 150);
    // The controls keep the order of the script, so the indexes below count its lines.
    ASSERT_EQ(dialog->controls.size(), 5u);
    EXPECT_EQ(dialog->controls[0].text, L"&Text:");
    EXPECT_EQ(dialog->controls[0].id, UINT(IDC_STATIC));
    EXPECT_EQ(dialog->controls[1].className, L"Edit");
    // The script names only ES_NUMBER and NOT WS_BORDER. The rest comes from the defaults of
    // EDITTEXT, from which NOT has taken the border.
    EXPECT_EQ(dialog->controls[1].style, WS_CHILD | WS_VISIBLE | WS_TABSTOP | ES_NUMBER);
    EXPECT_EQ(dialog->controls[2].className, L"Preview");
    EXPECT_EQ(dialog->controls[2].exStyle, WS_EX_CLIENTEDGE);
    EXPECT_EQ(dialog->controls[4].x, 93);

    const auto menu = FindMenuTemplate(module, 7);
    // The menu has one popup with two lines. The checks are joined by && so that front() isn't
    // reached in a menu that is missing or empty.
    ASSERT_TRUE(menu && menu->size() == 1 && menu->front().items.size() == 2);
    EXPECT_EQ(menu->front().items[0].id, 40001u);
    EXPECT_EQ(menu->front().items[0].flags, MF_GRAYED);
    EXPECT_EQ(menu->front().items[1].flags, MF_SEPARATOR);

    // 5 is ID_NEXT. The script says a small "o", and the key must be the virtual key 'O', with
    // FVIRTKEY added to the two flags that are written there.
    const auto keys = FindAccelerators(module, 5);
    ASSERT_EQ(keys.size(), 1u);
    EXPECT_EQ(keys[0].key, UINT('O'));
    EXPECT_EQ(keys[0].flags, FVIRTKEY | FCONTROL | FSHIFT);

    const auto icon = FindImage(module, RT_GROUP_ICON, 9);
    ASSERT_TRUE(icon);
    // The image is two pixels wide and one high, and the path covers the square from 0 to 1. So
    // the left pixel gets the colour with full alpha in front, and the right one stays 0.
    EXPECT_EQ(icon->image.pixels, (std::vector<uint32_t>{0xFF102030, 0}));
    EXPECT_EQ(FindImage(module, RT_GROUP_CURSOR, 3765)->hotSpot, (POINT{1, 0}));

    // Two literals in a row make one text, and a doubled quote inside them makes a single one.
    EXPECT_EQ(FindResourceString(module, 12), L"Größe ⌀ \"d\"");
    EXPECT_EQ(FindMessage(module, 0x60513FA0), L"Lost");
    EXPECT_EQ(FindMessage(module, 0x60513FA1), L"%1 is gone");
    EXPECT_EQ(FindMessage(module, "qv_Missing"), L"A library is missing.");
    EXPECT_EQ(FindMessage(module, "qv_Other"), L"");
    // 2701 is the number of a control in the dialog and must not pass for a dialog.
    EXPECT_FALSE(HasResource(module, RT_DIALOG, 2701));

    // Opened twice, it stays until it is closed twice.
    EXPECT_EQ(OpenResourceLibrary(m_folder / "out.dll"), module);
    EXPECT_TRUE(CloseResourceLibrary(module));
    EXPECT_TRUE(HasResource(module, RT_DIALOG, 2700));
    EXPECT_TRUE(CloseResourceLibrary(module));
    // The handle is out of date here. Asking with it, and closing it once more, must simply be
    // answered with false.
    EXPECT_FALSE(HasResource(module, RT_DIALOG, 2700));
    EXPECT_FALSE(CloseResourceLibrary(module));
}

// Each line by its name, those of a submenu in brackets behind it.
static std::wstring Describe(const std::vector<MenuTemplateItem>& items)
{
    std::wstring text;
    for (const MenuTemplateItem& item : items) {
        // A separator shows as "-", whatever its text.
        text += (text.empty() ? L"" : L" ") + (item.flags & MF_SEPARATOR ? L"-" : item.text);
        // A submenu without lines would show as "()", so one that should have been dropped can't
        // go unnoticed.
        if (item.flags & MF_POPUP)
            text += L"(" + Describe(item.items) + L")";
    }
    return text;
}

TEST_F(ResourceTest, AreasAddTheirLinesToTheMenusOfOthers)
{
    // The order comes first, though its name doesn't.
    Write("Resources.rc", R"(7 MENUPART BEGIN
        POPUP "&File" BEGIN
            GROUP "new" BEGIN POPUP "&New" BEGIN END END
            GROUP "nobody's" BEGIN POPUP "&Empty" BEGIN GROUP "none" BEGIN END END END
            GROUP "save" BEGIN MENUITEM "&Save", 1 END
        END END)");
    // Lines join a popup or group that is there already. "Fi&le" and "Ne&w" mean the same popups
    // as "&File" and "&New", as the place of the ampersand doesn't count. "E&xit" names no group.
    Write("A/Parts.rc", R"(7 MENUPART BEGIN
        POPUP "&File" BEGIN MENUITEM "E&xit", 2 GROUP "save" BEGIN MENUITEM "&All", 3 END END
        POPUP "Fi&le" BEGIN POPUP "Ne&w" BEGIN MENUITEM "&Part", ID_NEW_PART END END END)");
    Write("B/Resources.h", "enum : UINT { ID_NEW_PART = 4 };"); // commands are known everywhere
    // B comes after A, so "&Drawing" stands behind "&Part".
    Write("B/Parts.rc", R"(7 MENUPART BEGIN
        POPUP "&File" BEGIN POPUP "&New" BEGIN MENUITEM "&Drawing", 5 END END END)");
    ASSERT_EQ(Compile(), "");
    const HMODULE module = OpenResourceLibrary(m_folder / "out.dll");
    // The groups stand in the order of the first script with a separator between them, and "E&xit"
    // follows behind them as a group of its own. "&New" was declared empty and is kept because two
    // areas fill it, while "&Empty" goes with its group, and leaves no separator behind.
    EXPECT_EQ(Describe(FindMenuTemplate(module, 7).value()), L"&File(&New(&Part &Drawing) - &Save &All - E&xit)");
    CloseResourceLibrary(module);

    // 4 is the ID_NEW_PART that A has put under "&File". The other popup doesn't help: a command
    // may stand once in the whole menu.
    Write("C/Parts.rc", "7 MENUPART BEGIN POPUP \"&Edit\" BEGIN MENUITEM \"P&art\", 4 END END");
    EXPECT_THAT(Compile(), testing::HasSubstr("C/Parts.rc:1: error: command 4 stands in this menu already, from "));
}

TEST_F(ResourceTest, FaultsFailTheBuildWithFileAndLine)
{
    const std::string start = "5 DIALOG 0, 0, 100, 50\nBEGIN\n";
    const struct
    {
        // Each case has one fault. The first two go one unit too far: 50 + 51 = 101 in a width of
        // 100, and 43 + 8 = 51 in a height of 50. Where a message ends with "at ", a path follows
        // that changes from run to run, so only its beginning is compared.
        std::string script, fault;
    } cases[] = {
        {start + "LTEXT \"a\", 1, 50, 5, 51, 8\nEND", "B/Resources.rc:3: error: the control lies outside its dialog"},
        {start + "EDITTEXT 1, 0, 43, 20, 8\nEND", "B/Resources.rc:3: error: the control lies outside its dialog"},
        {start + "CONTROL \"\", 1, \"Buton\", 0, 0, 0, 9, 9\nEND",
         "B/Resources.rc:3: error: unknown control class \"Buton\""},
        {start + "CONTROL \"\", 1, WC_BUTON, 0, 0, 0, 9, 9\nEND", "B/Resources.rc:3: error: unknown name WC_BUTON"},
        {start + "SPIN 1, 0, 43, 20, 8\nEND", "B/Resources.rc:3: error: unknown control SPIN"},
        {start + "EDITTEXT 1, 0, 0, 2, 8\nEDITTEXT 1, 0, 9, 2, 8\nEND",
         "B/Resources.rc:4: error: the dialog has another control 1"},
        {start + "EDITTEXT 1, 0, 0, 2, 8", "B/Resources.rc:3: error: unknown control the end of the file"},
        {"\n2700 DIALOG 0, 0, 9, 9 BEGIN END", "B/Resources.rc:2: error: this resource is already defined at "},
        {"STRINGTABLE BEGIN\n3 \"\"\nEND", "B/Resources.rc:2: error: the text is empty"},
        {"STRINGTABLE BEGIN\n3 \"\\x41\"\nEND", "B/Resources.rc:2: error: unknown escape \\x"},
        {"4 BITMAP \"none.png\"", "B/Resources.rc:1: error: none.png cannot be read as a PNG file"},
        {"IDD_OTHER_AREA DIALOG", "B/Resources.rc:1: error: unknown name IDD_OTHER_AREA"},
    };
    // B uses this name in one case and must not know it: dialogs belong to their area, unlike the
    // commands in the menu test.
    Write("A/Resources.h", "enum { IDD_OTHER_AREA = 6 };");
    // Takes the number 2700, so that a case in B can define it a second time.
    Write("A/Resources.rc", "2700 DIALOG 0, 0, 9, 9 BEGIN END");
    for (const auto& each : cases) {
        Write("B/Resources.rc", each.script);
        EXPECT_THAT(Compile(), testing::HasSubstr(each.fault));
        // None of these runs may leave a library, as the build would take it for a good one.
        EXPECT_FALSE(fs::exists(m_folder / "out.dll"));
    }
}

TEST_F(ResourceTest, TwoCommandsNeedTwoNumbers)
{
    // ID_CLOSE follows as 20901. IDC_OTHER shares 20900 with ID_OPEN, and ID_FIND shares 20902
    // with IDC_OPEN; both are allowed, as each pair is one command and one control.
    Write("A/Resources.h", "enum { ID_OPEN = 20900, ID_CLOSE, IDC_OPEN = 20902 };");
    Write("B/Resources.h", "enum { IDC_OTHER = 20900,\nID_FIND = 20902 };"); // controls are counted apart
    EXPECT_EQ(Compile(), "");
    // Now ID_FIND meets ID_CLOSE, both commands, and the message must name the line in B and the
    // other name.
    Write("B/Resources.h", "enum { IDC_OTHER = 20900,\nID_FIND = 20901 };");
    EXPECT_THAT(Compile(), testing::HasSubstr("B/Resources.h:2: error: ID_FIND has the number 20901 of ID_CLOSE at "));
}

TEST_F(ResourceTest, RefusesFilesThatAreNoSoundLibrary)
{
    // The text makes the library longer than the 40 bytes to which it is cut below; resize_file
    // would fill up a shorter one with zeros.
    Write("Resources.rc", "STRINGTABLE BEGIN 1 \"A text that is long enough\" END");
    ASSERT_EQ(Compile(), "");
    fs::resize_file(m_folder / "out.dll", 40);
    EXPECT_FALSE(OpenResourceLibrary(m_folder / "out.dll"));
    // A file that can be read but is no library, then one that doesn't exist, and at last no
    // module at all.
    EXPECT_FALSE(OpenResourceLibrary(m_folder / "Resources.rc"));
    EXPECT_FALSE(OpenResourceLibrary(m_folder / "none.dll"));
    EXPECT_FALSE(HasResource(nullptr, RT_STRING, 1));
}

} // namespace
