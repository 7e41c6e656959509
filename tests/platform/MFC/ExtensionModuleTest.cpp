// Libraries come and go with all that they registered.
#include "MFC/ExtensionModule.h"
#include "Windows/System/Registry.h"

namespace {

// Empties the log after reading it, so each call returns just what was added since the last one; a
// value that isn't there reads as an empty text.
std::wstring TakeLog()
{
    const auto log = ReadRegistryValue(HKEY_CURRENT_USER, L"TestLibrary", L"Log");
    WriteRegistryValue(HKEY_CURRENT_USER, L"TestLibrary", L"Log", {std::wstring()});
    return log ? std::get<std::wstring>(log->data) : std::wstring();
}

const std::wstring kPath = GetModuleFileName(nullptr).replace_filename("libtestlibrary.so").wstring();

TEST(ExtensionModule, IsLoadedOnceAndReallyFreed)
{
    // The second round shows that the library really left: it could not register and attach anew
    // if the first round had kept it in memory.
    for (int round = 0; round < 2; ++round) {
        const HINSTANCE library = AfxLoadLibrary(kPath);
        ASSERT_TRUE(library) << GetLoadError();
        EXPECT_EQ(TakeLog(), L"registered attach ");
        EXPECT_EQ(AfxLoadLibrary(kPath), library);
        EXPECT_EQ(GetModuleHandle("libtestlibrary.so"), library);
        EXPECT_EQ(reinterpret_cast<int (*)()>(GetProcAddress(library, "Answer"))(), 42);
        // Two loads need two frees: the first leaves the log empty, and only the second brings the
        // detaching.
        FreeLibrary(library);
        EXPECT_EQ(TakeLog(), L"");
        FreeLibrary(library);
        EXPECT_EQ(TakeLog(), L"detach withdrawn ");
        EXPECT_EQ(GetModuleHandle("libtestlibrary.so"), nullptr);
    }
}

TEST(ExtensionModule, MayRefuseToLoad)
{
    WriteRegistryValue(HKEY_CURRENT_USER, L"TestLibrary", L"Refuse", {1u});
    EXPECT_EQ(AfxLoadLibrary(kPath), nullptr);
    EXPECT_EQ(TakeLog(), L"registered attach withdrawn ");
    EXPECT_THAT(GetLoadError(), testing::HasSubstr("refused"));
    // Takes the refusal away together with the log, so that the next load can succeed.
    RegDeleteKey(HKEY_CURRENT_USER, L"TestLibrary");
    const HINSTANCE library = AfxLoadLibrary(kPath);
    EXPECT_TRUE(library);
    FreeLibrary(library);

    EXPECT_EQ(AfxLoadLibrary(L"/nowhere/library.so"), nullptr);
    EXPECT_THAT(GetLoadError(), testing::HasSubstr("no such file"));
}

} // namespace
