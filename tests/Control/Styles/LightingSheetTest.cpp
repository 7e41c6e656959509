// A lighting style as the user edits it: where its edits go, and what becomes of environments.
#include "Control/Styles/Environment/Resources.h"
#include "Control/Styles/LightingStyleSheet.h"
#include "Control/Styles/Shadows/Resources.h"
#include "Hands.h"
#include "KU/GlobalStylesManager.h"
#include "LoadedLibrary.h"
#include "Windows/Controls/ListBox.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/Preferences/Preferences.h"

#include <filesystem>
#include <fstream>

namespace {

namespace fs = std::filesystem;
using Request = QVxStylesPropertySheet::QVxStylesRequestData;

// Puts the sheet into the frame window, with a library and environments in a temporary folder.
// Edit opens a style on a page, the tests change its controls, and Do sends the request to save or
// rename; the style, the library and the files then show where the edits went.
class LightingSheet : public Workbench
{
protected:
    LightingSheet()
    {
        // Only the library's folder is created here, so a folder for environments appears only
        // once one is made.
        fs::create_directories(folder / "library");
        library.SetFolder((folder / "library").wstring());
        // The empty last part gives the path a trailing separator.
        VOxDisplayPreferences::GetDisplayPreferences()->SetIBLEnvironmentDir((folder / "environments" / "").wstring());
        app.SetActiveDocument(part);
        sheet.Create(frame, WS_CHILD | WS_VISIBLE);
        sheet.MoveWindow({0, 0, 500, 400});
    }
    ~LightingSheet() override
    {
        // The library manager outlives the test and must not keep a folder that is about to be
        // deleted.
        library.SetFolder({});
        fs::remove_all(folder);
    }

    ZOxStylesCollection& Styles()
    {
        return *KUxStylesManager::Of(part->GetTQuDb()).GetStylesCollection(KUxStylesManager::c_LightingCollection);
    }
    // Takes the collection as a parameter, so it serves other databases as well as the part.
    static TQuRef<ZOxLightingStyle> Add(ZOxStylesCollection& styles, const wchar_t* name, const ZOxLightingData& data)
    {
        const auto style = TQuRefCast<ZOxLightingStyle>(styles.AddStyle(name));
        style->SetData(data);
        return style;
    }
    // Setting the style fills the controls anew and drops edits that weren't saved, even if it is
    // the same style.
    void Edit(const TQuRef<ZOxStyle>& style, int page = 0)
    {
        sheet.SetStyle(style);
        sheet.SetActivePage(page);
        PumpMessages();
    }
    // Finds controls of the active page only, so the right page has to be opened before.
    CWnd& Item(UINT id) { return *sheet.GetActivePage()->GetDlgItem(static_cast<int>(id)); }
    CString TextOf(UINT id)
    {
        CString text;
        Item(id).GetWindowText(text);
        return text;
    }
    JAxResult Do(Request::EKind kind, const wchar_t* name = L"")
    {
        Request data(sheet.GetStyle());
        data.m_kind = kind;
        data.m_name = name;
        return sheet.DoRequest(part, data);
    }

    const fs::path folder = fs::temp_directory_path() / "lighting";
    KUxGlobalStylesManager& library = KUxGlobalStylesManager::GetInstance();
    // Declared before the sheet, so the sheet is destroyed first.
    const LoadedLibrary loaded;
    QVxLightingStyleSheet sheet;
};

TEST_F(LightingSheet, HasAPageForTheEnvironmentOfAStyleThatHasOne)
{
    const auto lamps = Add(Styles(), L"Lamps", {}), sky = Add(Styles(), L"Sky", {.isImageBased = true});
    Edit(lamps, 1);
    EXPECT_EQ(sheet.GetPageCount(), 2);
    EXPECT_EQ(Item(IDC_SHADOW_DIRECTION).SendMessage(CB_GETCOUNT), 7);
    sheet.SetStyle(sky);
    EXPECT_EQ(sheet.GetPageCount(), 3);
    // The environment page is put in front of the others, so the shadows move from index 1 to 2.
    EXPECT_EQ(sheet.GetActiveIndex(), 2); // the shadows are still in front
    EXPECT_EQ(Item(IDC_SHADOW_DIRECTION).SendMessage(CB_GETCOUNT), 8);
    sheet.SetActivePage(0);
    // Now the page in front is the one that disappears, and the sheet falls back to the first that
    // remains.
    sheet.SetStyle(lamps);
    EXPECT_EQ(sheet.GetPageCount(), 2);
    EXPECT_EQ(sheet.GetActiveIndex(), 0);
}

TEST_F(LightingSheet, ShowsPartsInPerCent)
{
    const auto style = Add(Styles(), L"Lamps", {.shadowDensity = 0.29f, .shadowSoftness = 0.255f});
    Edit(style, 1);
    // 0.29f lies slightly below 0.29, so simply cutting off decimals could show 28. 0.255 is still
    // shown as 25.
    EXPECT_EQ(TextOf(IDC_SHADOW_DENSITY), L"29");
    EXPECT_EQ(TextOf(IDC_SHADOW_SOFTNESS), L"25");
    EXPECT_FALSE(sheet.IsDirty());
    Item(IDC_SHADOW_INTENSITY).SetWindowText(L"57");
    EXPECT_TRUE(sheet.IsDirty());
    // Only the field that was edited is written; density keeps its exact value and isn't replaced
    // by the rounded one on display.
    EXPECT_FLOAT_EQ(style->GetData().shadowDensity, 0.29f);
    EXPECT_FLOAT_EQ(style->GetData().shadowIntensity, 0.57f);
    Edit(style, 1);
    EXPECT_NE(TextOf(IDC_SHADOW_INTENSITY), L"57") << "what nobody saves doesn't last";
}

TEST_F(LightingSheet, SavesInOneStepThatCanBeUndone)
{
    const auto style = Add(Styles(), L"Lamps", {.shadowDensity = 0.5f});
    // Occupies the name that the renaming below asks for.
    Add(Styles(), L"Other", {});
    Edit(style, 1);
    EXPECT_TRUE(Do(Request::SaveEdits).IsError()) << "there is nothing to save";
    Item(IDC_SHADOW_DENSITY).SetWindowText(L"20");

    EXPECT_TRUE(Do(Request::Rename, L"Other").IsError());
    // The message comes up only when messages are pumped, so the answer can still be given after
    // the failed request.
    GiveAnswer(L"OK"); // the user is told
    PumpMessages();
    EXPECT_TRUE(sheet.IsDirty());
    // The failed renaming neither drops the edit nor marks it as saved.
    EXPECT_FLOAT_EQ(style->GetData().shadowDensity, 0.2f);
    EXPECT_TRUE(Do(Request::SaveEdits).IsOk());
    EXPECT_FALSE(sheet.IsDirty());
    EXPECT_TRUE(part->Undo().IsOk());
    EXPECT_FLOAT_EQ(style->GetData().shadowDensity, 0.5f);
}

TEST_F(LightingSheet, LeavesTheStyleOfTheLibraryAlone)
{
    {
        TQuDatabase database;
        auto& styles = *KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_LightingCollection);
        ASSERT_TRUE(library.SaveStyles({Add(styles, L"Sky", {.isImageBased = true})}).IsOk());
    }
    // Found without being restricted to the document, so this is the library's own style, which
    // editing must not touch.
    const auto shared = TQuRefCast<ZOxLightingStyle>(Styles().GetStyleByName(L"Sky"));
    ASSERT_TRUE(shared);
    // Discarding comes first, because saving gives the document a style of its own.
    for (const bool saves : {false, true}) {
        Edit(shared);
        Item(IDC_ENVIRONMENT_ROTATION).SetWindowText(L"12.5");
        EXPECT_EQ(shared->GetData().imageRotation, 0);
        if (saves) {
            EXPECT_TRUE(Do(Request::SaveEdits).IsOk());
        } else {
            sheet.DiscardChanges();
        }
        EXPECT_EQ(TextOf(IDC_ENVIRONMENT_ROTATION), saves ? L"12.5" : L"0");
    }
    EXPECT_EQ(shared->GetData().imageRotation, 0);
    const auto own = TQuRefCast<ZOxLightingStyle>(Styles().GetStyleByName(L"Sky", StylesOfDocument));
    ASSERT_TRUE(own);
    EXPECT_EQ(own->GetData().imageRotation, 12.5f);
    // After saving, the sheet has moved on from the library's style to the document's copy, so
    // further edits go there.
    EXPECT_EQ(sheet.GetStyle(), own);
    EXPECT_TRUE(part->Undo().IsOk());
    // Undo takes the copy away again; the same name then leads only to the library.
    EXPECT_FALSE(Styles().GetStyleByName(L"Sky", StylesOfDocument));
}

// A grey panorama, or another picture.
void WritePicture(const fs::path& path, int width, int height)
{
    // Binary, so that line ends and pixels are written unchanged.
    std::ofstream file(path, std::ios::binary);
    // The empty line ends the header and the size follows it, height first.
    file << "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y " << height << " +X " << width << "\n";
    // Four bytes for each pixel, not run-length encoded.
    for (int i = 0; i < width * height; ++i)
        file << "\x80\x80\x80\x80";
}

TEST_F(LightingSheet, KeepsAnEnvironmentThatASavedStyleUses)
{
    // Twice as wide as high, as a panorama has to be; the square one is there to be refused. The
    // extra dot in the name checks that only the last extension is replaced, giving
    // "sky.final.xml".
    WritePicture(folder / "sky.final.hdr", 8, 4);
    WritePicture(folder / "square.hdr", 8, 8);
    const auto style = Add(Styles(), L"Sky", {.isImageBased = true});
    // The blank in "Evening Sky" is left out of the folder's name.
    const fs::path environment = folder / "environments" / "EveningSky";
    // Discarding comes first, since it must leave no folder behind for the round that saves.
    for (const bool saves : {false, true}) {
        SCOPED_TRACE(saves);
        Edit(style);
        // Answers are used in the order given, so the square picture is chosen first. They must be
        // ready before the dialog opens, as the click that opens it returns only when it is
        // closed.
        GiveAnswer((folder / "square.hdr").wstring());
        GiveAnswer(L"OK");
        GiveAnswer((folder / "sky.final.hdr").wstring());
        GiveAnswer(L"OK");
        const ModalActions actions({[](CWnd& dialog) {
            const auto push = [&](int id) { dialog.GetDlgItem(id)->SendMessage(BM_CLICK); };
            push(IDC_CUSTOMIZE_BROWSE);
            EXPECT_FALSE(dialog.GetDlgItem(IDOK)->IsWindowEnabled()) << "a square shows no environment";
            push(IDC_CUSTOMIZE_BROWSE);
            EXPECT_TRUE(dialog.GetDlgItem(IDOK)->IsWindowEnabled());
            // Enter comes before the field has lost the focus.
            dialog.GetDlgItem(IDC_CUSTOMIZE_NAME)->SetFocus();
            // Such a name would lead out of the folder for environments, so OK must leave the
            // dialog open.
            dialog.SetDlgItemText(IDC_CUSTOMIZE_NAME, L"../Evening");
            dialog.SendMessage(WM_COMMAND, IDOK);
            EXPECT_TRUE(dialog.IsWindowVisible());
            dialog.SetDlgItemText(IDC_CUSTOMIZE_NAME, L"Evening Sky");
            dialog.SendMessage(WM_COMMAND, IDOK);
        }});
        Item(IDC_ENVIRONMENT_CUSTOMIZE).SendMessage(BM_CLICK);

        EXPECT_EQ(style->GetData().imageSource, L"EveningSky");
        // The files are there as soon as the dialog is closed, before the style is saved.
        for (const char* file : {"sky.final.hdr", "sky.final.xml", "Thumbnail.png"})
            EXPECT_TRUE(fs::exists(environment / file)) << file;
        if (saves) {
            EXPECT_TRUE(Do(Request::SaveEdits).IsOk());
        }
        // After saving there is nothing left to discard and the environment stays. Without saving,
        // its folder goes along with the edit.
        sheet.DiscardChanges();
        EXPECT_EQ(style->GetData().imageSource, saves ? L"EveningSky" : L"");
        EXPECT_EQ(fs::exists(environment), saves);
        // Asked for in lower case, so sources are found whatever the case, and a discarded one
        // isn't known any more.
        EXPECT_EQ(ZOxIBLMgr::Get()->GetIBLSource(L"eveningsky") != nullptr, saves);
    }
}

} // namespace
