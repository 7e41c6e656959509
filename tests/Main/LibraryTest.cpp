// How the library comes up inside the application, and what it leaves when it goes.
#include "JAx/Util.h"
#include "MFC/Idle.h"
#include "Main/GlobalConstants.h"
#include "Pravik/Dialog.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/System/DelayLoad.h"

#include <filesystem>

namespace {
// Loads and unloads the real library within the test's own process. The settings it reads on
// loading are global, so tests set them before Load and the destructor puts them back, even after
// a failed ASSERT.
class LibraryTest : public testing::Test
{
protected:
    ~LibraryTest() override
    {
        JAxUtil::SetIsZedadaroX(true);
        JAxUtil::SetLPResourceFolder({});
    }

    // Uses the full path beside the test program, so the current folder plays no part.
    static HMODULE Load() { return LoadLibrary(GetModuleFileName(nullptr).parent_path() / "libqv.so"); }
};
} // namespace

TEST_F(LibraryTest, IsRefusedWithoutItsTextsAndComesUpOnceTheyAreThere)
{
    JAxUtil::SetLPResourceFolder((std::filesystem::temp_directory_path() / "no-such-folder").wstring());
    EXPECT_EQ(Load(), nullptr);
    // A refused load has to clean up after itself as well, not just fail.
    EXPECT_EQ(JEVxDialog::GetIdleServiceProvider(), nullptr);

    JAxUtil::SetLPResourceFolder({});
    const HMODULE library = Load();
    ASSERT_NE(library, nullptr) << GetLoadError();
    EXPECT_NE(JEVxDialog::GetIdleServiceProvider(), nullptr);
    EXPECT_FALSE(kTextRegistryKey.IsEmpty());
    EXPECT_EQ(kDiscretionaryDialogsKey, kTextRegistryKey + L"\\Discretionary Dialogs");

    FreeLibrary(library);
    EXPECT_EQ(JEVxDialog::GetIdleServiceProvider(), nullptr);
}

TEST_F(LibraryTest, SetsNothingUpInOtherPrograms)
{
    JAxUtil::SetIsZedadaroX(false);
    // The same missing texts that stop the load in the application don't matter here.
    JAxUtil::SetLPResourceFolder(L"no-such-folder");
    const HMODULE library = Load();
    ASSERT_NE(library, nullptr) << GetLoadError();
    EXPECT_EQ(JEVxDialog::GetIdleServiceProvider(), nullptr);
    FreeLibrary(library);
}

TEST_F(LibraryTest, FindsLateLibrariesBesideTheApplication)
{
    const auto answer = reinterpret_cast<int (*)()>(BindFunction("libtestlibrary.so", "Answer"));
    ASSERT_NE(answer, nullptr);
    EXPECT_EQ(answer(), 42);
    // A missing function and a missing library both give null, so a caller has one case to check.
    EXPECT_EQ(BindFunction("libtestlibrary.so", "Question"), nullptr);
    EXPECT_EQ(BindFunction("libnone.so", "Answer"), nullptr);
}

TEST_F(LibraryTest, LoadsNoLateLibraryFromTheFolderOfTheUsersFiles)
{
    namespace fs = std::filesystem;
    const fs::path before = fs::current_path(), folder = fs::path(testing::TempDir()) / "library test";
    fs::create_directories(folder);
    // Copied under another name, because the original would be found beside the application and
    // hide the difference.
    fs::copy_file(GetModuleFileName(nullptr).parent_path() / "libtestlibrary.so", folder / "libforeign.so",
                  fs::copy_options::overwrite_existing);
    fs::current_path(folder);
    EXPECT_EQ(BindFunction("libforeign.so", "Answer"), nullptr);
    // Goes back before deleting, since Windows doesn't remove a folder that is the current one.
    fs::current_path(before);
    fs::remove_all(folder);
}

TEST_F(LibraryTest, WritesNumbersWithAPointWhateverTheLocale)
{
    std::wostringstream text;
    text.imbue(NoCommaLocale);
    text << std::fixed << std::setprecision(2) << 1234567.5;
    // The digits aren't grouped either, so the text can be read back as a number.
    EXPECT_EQ(text.str(), L"1234567.50");
}

TEST_F(LibraryTest, ScalesSizesToTheScreen)
{
    QOxQojUIMagnifier::Get()->SetScale(1.25, 1.5);
    // The sizes are worked out when this is made, so the scale can be reset before the checks.
    const ScaledSizes sizes;
    QOxQojUIMagnifier::Get()->SetScale(1, 1);
    EXPECT_EQ(sizes.checkListPicture, 18);
    EXPECT_EQ(sizes.checkListMargin, 1);
    EXPECT_EQ(sizes.checkListHeight, 42);
    EXPECT_EQ(sizes.formatterHeight, 24);
}

TEST_F(LibraryTest, CallsEachIdleCallbackOnceEvenWhenOneRemovesAnother)
{
    const HMODULE library = Load();
    ASSERT_NE(library, nullptr);
    JEVxIdleServiceProvider& provider = *JEVxDialog::GetIdleServiceProvider();
    std::vector<int> calls;
    // Declared ahead of the second one, which refers to it.
    const JEVxIdleCallback last([&] { calls.push_back(3); });
    const JEVxIdleCallback second([&] {
        calls.push_back(2);
        provider.UnregisterIdleCallback(last);
    });
    const JEVxIdleCallback first([&] { calls.push_back(1); });
    // The braces hold copies, yet the originals are used for removal below, so a callback has to
    // be recognised across copies.
    for (const JEVxIdleCallback& callback : {first, second, first, last})
        provider.RegisterIdleCallback(callback);

    JAxIdle::GiveTurn(0);
    // First is registered twice but called once, and second removes last before its turn, so 3
    // doesn't appear.
    EXPECT_THAT(calls, testing::ElementsAre(1, 2));
    provider.UnregisterIdleCallback(first);
    provider.UnregisterIdleCallback(second);
    JAxIdle::GiveTurn(0);
    // One removal is enough for the callback that was registered twice.
    EXPECT_EQ(calls.size(), 2u);
    FreeLibrary(library);
}
