// What the desktop is asked to open.
#include "Windows/System/Shell.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

TEST(Shell, OpensAddressesButNoPrograms)
{
    // The space in the name matters: in a file address it is written as %20, and the script is
    // recognised only if that is decoded.
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "shell test";
    std::filesystem::create_directories(folder);
    const std::filesystem::path script = folder / "tool", note = folder / "note.txt", sheet = folder / "sizes.xlsx";
    std::ofstream(script) << "#!/bin/sh";
    std::ofstream(note) << "text";
    std::ofstream(sheet) << "PK";
    // With the execute bit on both files the bit can't decide: the sheet must open, and the script
    // must not.
    for (const std::filesystem::path& file : {script, sheet}) // as all are on a disk of another system
        std::filesystem::permissions(file, std::filesystem::perms::owner_all);

    // The refused names hide their ending: %2E is a dot, %00 would end the name before ".txt", and
    // Windows ignores the dot and the space at the end of "run.BAT. ".
    const std::pair<std::wstring, bool> cases[] = {
        {L"https://example.org/a", true},
        {L"https://example.org/setup.exe", true}, // the browser's business
        {L"www.example.org", true},
        {L"mailto:a@example.org", true},
        {L"https://example.org/$(rm -r ~); x", true}, // one argument
        {note.wstring(), true},
        {sheet.wstring(), true},
        {L"file://" + note.wstring(), true},
        {script.wstring(), false},
        {L"file://" + folder.parent_path().wstring() + L"/shell%20test/tool", false},
        {L"FILE:///c:/windows/setup%2Eexe?x", false},
        {L"file:///tools/setup.exe%00.txt", false},
        {L"C:\\tools\\setup.exe", false},
        {L"\\\\server\\share\\run.BAT. ", false},
        {L"", false},
    };
    for (const auto& [address, isOpened] : cases) {
        EXPECT_EQ(ShellOpen(address), isOpened) << std::filesystem::path(address);
        const std::vector<ShellRequest> expected{{L"open", {address}}};
        // Taking the requests after each address shows that a refused one has left none, and that
        // the text of an opened one is handed on unchanged.
        EXPECT_EQ(TakeShellRequests(), isOpened ? expected : std::vector<ShellRequest>());
    }
    std::filesystem::remove_all(folder);
}
