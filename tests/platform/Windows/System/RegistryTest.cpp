// The settings: what is written is there again after a restart, and a failure loses nothing.
#include "Windows/System/Registry.h"
#include "Windows/Text/Format.h"

#include <fstream>

namespace {

namespace fs = std::filesystem;

// Each test works on a registry file in a temporary folder of its own. Handing the same path to
// SetRegistryFile a second time plays the restart: what is read after it has to come from the
// file.
class RegistryTest : public testing::Test
{
protected:
    RegistryTest()
    {
        // mkdtemp writes over the six X in place and returns the same buffer, so it needs a string
        // that can be changed and that lives until the path is copied.
        std::string name = fs::temp_directory_path() / "registry-XXXXXX";
        m_folder = mkdtemp(name.data());
        SetRegistryFile(File());
    }
    ~RegistryTest() override
    {
        // The registry lets go of the file first, so that nothing refers to the folder when it is
        // removed.
        SetRegistryFile({});
        fs::remove_all(m_folder);
    }
    fs::path File() const { return m_folder / "settings" / "registry"; }
    static std::optional<RegistryValue> Read(std::wstring_view name)
    {
        return ReadRegistryValue(HKEY_CURRENT_USER, L"Software\\Test", name);
    }
    static LSTATUS Write(std::wstring_view name, const RegistryValue& value)
    {
        return WriteRegistryValue(HKEY_CURRENT_USER, L"Software\\Test", name, value);
    }

    fs::path m_folder;
};

TEST_F(RegistryTest, KeepsValuesOfEveryTypeInItsFile)
{
    // The names and texts hold what could be mistaken for the syntax of the file: quotes,
    // backslashes, an equals sign, a line break. The numbers are the largest of 32 bits and one
    // that needs 41 bits, and the list has an empty entry in its middle, which must not end it.
    const std::pair<std::wstring, RegistryValue> values[] = {
        {L"", {L"the key's own"}},
        {L"Text \"quoted\" = \\", {L"C:\\Temp\n\"x\" = °"}},
        {L"Path", {L"%TEMP%\\x", true}},
        {L"Number", {0xFFFFFFFFu}},
        {L"Large", {uint64_t(1) << 40}},
        {L"Bytes", {std::vector{std::byte(0), std::byte(255)}}},
        {L"List", {std::vector<std::wstring>{L"a", L"", L"b\"c"}}},
    };
    for (const auto& [name, value] : values)
        EXPECT_EQ(Write(name, value), ERROR_SUCCESS);
    SetRegistryFile(File());
    for (const auto& [name, value] : values)
        EXPECT_EQ(Read(name), value) << ToUtf8(name);
    EXPECT_EQ(Read(L"PATH")->Type(), REG_EXPAND_SZ) << "names have no case";
    EXPECT_EQ(Read(L"Missing"), std::nullopt);
}

TEST_F(RegistryTest, KeysAreOpenedMadeListedAndDeleted)
{
    HKEY key = nullptr, child = nullptr;
    EXPECT_EQ(RegOpenKeyEx(HKEY_CURRENT_USER, L"Software\\App", &key), ERROR_FILE_NOT_FOUND);
    // The same path failed to open just before, so it is this call that makes the key.
    ASSERT_EQ(RegCreateKeyEx(HKEY_CURRENT_USER, L"Software\\App", &key), ERROR_SUCCESS);
    ASSERT_EQ(RegCreateKeyEx(key, L"Dialogs\\One", &child), ERROR_SUCCESS);
    EXPECT_EQ(RegSetValueEx(child, L"Width", {100u}), ERROR_SUCCESS);
    // Both handles were opened before the reload and are used after it, so they must not depend on
    // what was in memory.
    SetRegistryFile(File());
    std::wstring name;
    EXPECT_EQ(RegEnumKeyEx(key, 0, &name), ERROR_SUCCESS);
    EXPECT_EQ(name, L"Dialogs");
    // One entry only: "Dialogs\One" made two levels, and the deeper one isn't listed here.
    EXPECT_EQ(RegEnumKeyEx(key, 1, &name), ERROR_NO_MORE_ITEMS);
    RegistryValue value;
    EXPECT_EQ(RegEnumValue(child, 0, &name, &value), ERROR_SUCCESS);
    EXPECT_EQ(value, RegistryValue{100u});
    // The key goes together with its child "One", and its name is found in spite of the small
    // letter.
    EXPECT_EQ(RegDeleteKey(key, L"dialogs"), ERROR_SUCCESS);
    EXPECT_EQ(RegQueryValueEx(child, L"Width", &value), ERROR_FILE_NOT_FOUND) << "the open key has gone";
    RegCloseKey(child);
    RegCloseKey(key);
}

TEST_F(RegistryTest, LosesNothingByFailureOrByOthers)
{
    Write(L"Mine", {1u});
    // Another process adds a value, and somebody has damaged a line.
    std::ofstream(File(), std::ios::app) << "\"Theirs\"=dword:00000002\n\"Damaged\"=dword:xyz\n\"Open\n";
    // This write meets a file that has changed since the last one. It must take in the foreign
    // line instead of putting its own old state over it.
    Write(L"New", {3u});
    SetRegistryFile(File());
    EXPECT_EQ(Read(L"Mine"), RegistryValue{1u});
    EXPECT_EQ(Read(L"Theirs"), RegistryValue{2u});
    EXPECT_EQ(Read(L"New"), RegistryValue{3u});
    EXPECT_EQ(Read(L"Damaged"), std::nullopt);

    fs::create_directory(File().parent_path() / ".registry.new"); // the next version can't be written
    EXPECT_EQ(Write(L"Mine", {4u}), ERROR_WRITE_FAULT);
    // The failed 4 must not stay in memory either, or the program would go on with a value that is
    // gone after a restart.
    EXPECT_EQ(Read(L"Mine"), RegistryValue{1u});
}

} // namespace
