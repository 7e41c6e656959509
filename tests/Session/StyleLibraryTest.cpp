// What a person saves into his style library is there when the application starts again.
#include "Bench.h"
#include "KU/GlobalStylesManager.h"
#include "KU/TavrineLib.h"
#include "KU/TavrineUtil.h"
#include "MaterialLibraries.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Ze/TextStyle.h"

// Starts the application twice over the same folder. The first changes a text style and adds an
// appearance, the second must find both.
TEST(StyleLibrary, KeepsWhatWasSavedThere)
{
    const std::filesystem::path program = GetModuleFileName(nullptr).parent_path();
    const std::filesystem::path folder = std::filesystem::absolute("kept-styles");
    // A folder from an earlier run would hold the note with size 0.9, and the expected 0.35 would
    // fail.
    std::filesystem::remove_all(folder);
    // Asks the manager anew each time, so the second application is not judged by a style of the
    // first.
    const auto findNote = [] {
        return TQuRefCast<ZExTextStyle>(KUxGlobalStylesManager::GetInstance()
                                            .GetStylesCollection(ZExTextStyle::GetInternalStylesCollectionNameStatic())
                                            ->GetStyleByName(L"Note"));
    };
    {
        // Lives only to the end of this block. The second application must not start before this
        // one is gone.
        const Application application(program, folder);
        const TQuRef<ZExTextStyle> note = findNote();
        EXPECT_EQ(note->GetFontSize(), 0.35);
        // This is a copy; the style changes only with SetData, which therefore comes before
        // SaveStyles.
        ZExTextStyle::Data data = note->GetData();
        data.size = 0.9;
        note->SetData(data);
        EXPECT_TRUE(KUxGlobalStylesManager::GetInstance().SaveStyles({note}).IsOk());
        KUxTavrineLibManager& libraries = KUxTavrineLibManager::GetTavrineLibManager();
        libraries.GetFavoriteLib()->AddAssetToLibrary(KUxTavrineUtil::MakeAppearance(L"Lilac", {0.7f, 0.5f, 0.8f}));
        EXPECT_TRUE(libraries.CommitLibrary(*libraries.GetFavoriteLib()).IsOk());
    }
    const Application application(program, folder);
    EXPECT_EQ(findNote()->GetFontSize(), 0.9);
    KUxTavrineLib* const favorites = KUxTavrineLibManager::GetTavrineLibManager().GetFavoriteLib();
    EXPECT_TRUE(favorites->InstantiateAsset(KUxStylesManager::c_RenderingCollection, L"Lilac"));
    EXPECT_FALSE(favorites->IsReadOnly());
}

// Three starts over one folder. The first makes two libraries, the second finds them and removes
// Norm, and the third misses the file of Company.
TEST(StyleLibrary, RemembersTheMaterialLibrariesThatWereOpen)
{
    const std::filesystem::path program = GetModuleFileName(nullptr).parent_path();
    const std::filesystem::path folder = std::filesystem::absolute("remembered-libraries");
    std::filesystem::remove_all(folder);
    KUxTavrineLibManager& libraries = KUxTavrineLibManager::GetTavrineLibManager();
    // The application ends when this returns, which makes the next call a restart. A failed ASSERT
    // in work leaves only work.
    const auto start = [&](auto&& work) {
        const Application application(program, folder);
        OpenRememberedLibraries();
        work();
    };
    const std::wstring company = (folder / "Company.mrvqlib").wstring(), norm = (folder / "Norm.mrvqlib").wstring();
    start([&] {
        libraries.CreateTavrineLib(norm, L"Norm");
        KUxTavrineLib* const library = libraries.CreateTavrineLib(company, L"Company");
        libraries.SetActiveLib(KUxStylesManager::c_MaterialCollection, library);
    });
    start([&] {
        EXPECT_EQ(libraries.GetActiveLib(), libraries.FindTavrineLib(L"Company"));
        // The active library is kept by collection. Company was set for materials, so rendering
        // must have another.
        EXPECT_NE(libraries.GetActiveLib(KUxStylesManager::c_RenderingCollection), libraries.GetActiveLib());
        ASSERT_TRUE(libraries.FindTavrineLib(L"Norm"));
        libraries.RemoveTavrineLib(*libraries.FindTavrineLib(L"Norm"));
    });
    std::filesystem::remove(company);
    start([&] {
        EXPECT_FALSE(libraries.FindTavrineLib(L"Norm"));
        // The answer is laid ready before the messages are pumped, so that the question finds it.
        GiveAnswer(L"OK");
        PumpMessages();
        const std::vector<Question> questions = TakeQuestions();
        // Only Company may be asked about, as Norm was removed and not lost. An assert, because
        // questions[0] is read next.
        ASSERT_EQ(questions.size(), 1);
        EXPECT_TRUE(questions[0].text.find(L"Company.mrvqlib") != std::wstring::npos);
    });
}
