/*
 * Writes the scene graph of a box to text files, once whole and once split at a length limit, and
 * compares the two. Write makes a new writer for each file and returns what Finish says; Read
 * gives the text back.
 */
#include "DebugCommands/Model/SceneGraphText.h"
#include "Bench.h"
#include "Windows/System/Path.h"
#include "ZOSrv/SceneDoc.h"

#include <fstream>
#include <gmock/gmock.h>

namespace {
class SceneGraphText : public testing::Test
{
protected:
    SceneGraphText() { bench.Play({"part", "box 0 0 0  4 3 2"}); }

    VOxSceneNode& Root() const { return *bench.GetApplication().GetActiveDocument()->GetSceneRoot(); }
    bool Write(const std::string& file, bool isLarge = false, size_t length = QVxSceneGraphText::kFileLength)
    {
        QVxSceneGraphText text(FromPath(folder / file), builders, isLarge, length);
        text.WriteSceneNode(Root());
        return text.Finish();
    }
    // A file that can't be opened reads as an empty string.
    std::string Read(const std::string& file) const
    {
        std::ifstream stream(folder / file);
        return {std::istreambuf_iterator<char>(stream), {}};
    }

    const std::filesystem::path folder{testing::TempDir() + "scene.graph"};
    Bench bench{testing::TempDir()};
    QVxBodyDLBuilders builders;
};
} // namespace

TEST_F(SceneGraphText, GoesOnInNumberedFiles)
{
    // Numbered files left by an earlier run would otherwise be joined on by the loop below.
    std::filesystem::remove_all(folder);
    std::filesystem::create_directory(folder);
    ASSERT_TRUE(Write("whole") && Write("part.txt", false, 1500));
    const std::string whole = Read("whole");
    EXPECT_THAT(whole, testing::HasSubstr("VOxBodyDLEntity"));
    std::string parts = Read("part.txt");
    // The first file keeps its name and the next are part1.txt, part2.txt and so on. Joined in
    // this order they must give the whole text, with nothing lost or repeated at the seams.
    for (int i = 1; std::filesystem::exists(folder / ("part" + std::to_string(i) + ".txt")); ++i)
        parts += Read("part" + std::to_string(i) + ".txt");
    // The limit of 1500 is no exact cut, so some overrun is allowed.
    EXPECT_LT(Read("part.txt").size(), 2500u);
    EXPECT_EQ(parts, whole);

    EXPECT_TRUE(Write("large", true));
    EXPECT_THAT(Read("large"), testing::Not(testing::HasSubstr("VOxBodyDLEntity")));
    EXPECT_FALSE(Write("missing/text", false, 100));
}
