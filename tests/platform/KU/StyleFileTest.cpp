/*
 * Checks how hatch patterns are read from text files and written to them. The fixture owns one
 * temporary file and one result vector: Read fills the file, parses it and leaves the patterns for
 * the test to look at. The tests cover well-formed text, text that is refused partway, and a round
 * trip in which a manager on a database exports patterns and the parser reads them back.
 */
#include "KU/HatchPatternManager.h"
#include "tqu/Database.h"

#include <filesystem>
#include <fstream>

namespace {

class PatternFile : public testing::Test
{
protected:
    // Removing a file that isn't there only returns false, so a test may already have deleted it.
    ~PatternFile() override { std::filesystem::remove(path); }

    bool Read(const std::string& text)
    {
        // The temporary stream closes at the end of this statement, so the text is on disk before
        // it is parsed.
        std::ofstream(path) << text;
        patterns.clear();
        return KUxHatchPatternManager::ParsePatternFile(path.wstring(), patterns);
    }

    // The process id keeps test processes that run at the same time off each other's file.
    const std::filesystem::path path =
        std::filesystem::temp_directory_path() / ("patterns" + std::to_string(getpid()) + ".PAT");
    std::vector<KUxHatchPattern> patterns;
};

TEST_F(PatternFile, HasNamedPatternsWithLinesInItsUnit)
{
    // Lengths follow the unit line: 3 mm becomes 0.3 and the dash 5 becomes 0.5, while the angle
    // -30 stays as it is.
    ASSERT_TRUE(Read("\uFEFF# for drawings\r\nunit mm\r\npattern  Thin steel \r\ndescription Two by two\r\n"
                     "line angle 45 spacing 3\r\nline spacing 2 dashes 5 -1 0 -1 origin 1 2 offset 4 angle -30\r\n\r\n"
                     "pattern Empty\n"));
    ASSERT_EQ(patterns.size(), 2);
    EXPECT_EQ(patterns[0].Name(), L"Thin steel");
    EXPECT_EQ(patterns[0].Description(), L"Two by two");
    ASSERT_EQ(patterns[0].PatternLines().size(), 2);
    EXPECT_DOUBLE_EQ(patterns[0].PatternLines()[0].Spacing(), 0.3);
    const KUxHatchPatternLine& line = patterns[0].PatternLines()[1];
    EXPECT_DOUBLE_EQ(line.Angle(), -30);
    EXPECT_DOUBLE_EQ(line.Origin().y, 0.2);
    EXPECT_DOUBLE_EQ(line.DashOffset(), 0.4);
    EXPECT_THAT(line.DashPattern(), testing::ElementsAre(0.5, -0.1, 0, -0.1));
    EXPECT_EQ(patterns[1].Name(), L"Empty");
}

TEST_F(PatternFile, OfAnotherKindIsRefusedAndGivesWhatCameBefore)
{
    const struct
    {
        const char* text;
        // How many patterns are left in the vector although parsing fails. A pattern begun before
        // the bad line counts, even if the bad line is its own; pattern B after it is never
        // reached.
        size_t readable;
    } cases[] = {
        {"linetype Border\ndashes 1 -1\n", 0},
        {"line angle 45 spacing 1\n", 0},
        {"pattern A\nline angle 45 spacing 1e999\n", 1},
        {"pattern A\nunit apples\npattern B\n", 1},
        {"pattern A\nline 45\n", 1},
        {"pattern A\nline angel 45\npattern B\n", 1},
    };
    for (const auto& [text, readable] : cases) {
        EXPECT_FALSE(Read(text)) << text;
        EXPECT_EQ(patterns.size(), readable) << text;
    }
    std::filesystem::remove(path);
    EXPECT_FALSE(KUxHatchPatternManager::ParsePatternFile(path.wstring(), patterns));
}

TEST_F(PatternFile, TakesInWhatWasExported)
{
    TQuDatabase database;
    KUxHatchPatternManager manager(database);
    manager.UpdatePattern({0, L"Ünusual\nname", L"", {{30, 0.1, {0.2, -1. / 3}, {0.5, 0}, 0.25}, {90, 2}}});
    const std::vector<KUxHatchPattern> all = manager.GetPatterns();
    // The id 12345 belongs to no pattern and is passed over, so the file holds two.
    ASSERT_TRUE(manager.ExportHatchPatterns({all[3].Id(), 12345, all.back().Id()}, path.wstring()));
    ASSERT_TRUE(KUxHatchPatternManager::ParsePatternFile(path.wstring(), patterns));
    ASSERT_EQ(patterns.size(), 2);
    EXPECT_EQ(patterns[0].PatternLines(), all[3].PatternLines());
    EXPECT_EQ(patterns[1].Name(), L"Ünusual name");
    EXPECT_EQ(patterns[1].PatternLines()[1], all.back().PatternLines()[1]);
    EXPECT_NEAR(patterns[1].PatternLines()[0].DashPattern()[1], -1. / 3, 1e-14);

    // The path is a regular file by now, so nothing can be created beneath it.
    EXPECT_FALSE(manager.ExportHatchPatterns({1}, (path / "no folder").wstring()));
}

} // namespace
