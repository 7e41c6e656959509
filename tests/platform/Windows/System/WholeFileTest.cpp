// What happens to a file that several people write, and to what an application leaves that is killed meanwhile.
#include "Windows/System/WholeFile.h"

#include <fcntl.h>
#include <fstream>
#include <grp.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <gtest/gtest.h>

namespace {
namespace fs = std::filesystem;

// A bare number is enough: chown and setgroups need no entry in the group database.
constexpr gid_t kShared = 2000;

// Works as this user, who belongs to his own group and to the shared one.
class Colleague
{
public:
    // The user is changed last, because without root's rights the groups couldn't be set any more.
    // The destructor goes the other way round: it becomes root first and then resets the groups.
    // Only the effective ids change, which is what makes the way back possible.
    explicit Colleague(uid_t id)
    {
        const gid_t groups[] = {kShared};
        EXPECT_TRUE(!setgroups(1, groups) && !setegid(id) && !seteuid(id));
    }
    ~Colleague() { EXPECT_TRUE(!seteuid(0) && !setegid(0) && !setgroups(0, nullptr)); }
};

class WholeFile : public testing::Test
{
protected:
    WholeFile()
    {
        setenv("TMPDIR", "/tmp", true); // colleagues can't see a folder of ours
        std::string name = "/tmp/whole-XXXXXX";
        m_folder = mkdtemp(name.data());
        // mkdtemp gives the folder to its owner alone, and the colleagues have to get in.
        fs::permissions(m_folder, fs::perms(0755));
        // A longer old text shows whether a file that is overwritten in place is also cut to its
        // new length.
        std::ofstream(File()) << "old, and longer than the new one";
    }
    ~WholeFile() override { fs::remove_all(m_folder); }

    fs::path File() const { return m_folder / "plate.qpk"; }
    fs::path NewFile() const { return m_folder / ".plate.qpk.new"; }
    std::string Read() const
    {
        std::ifstream file(File());
        return {std::istreambuf_iterator<char>(file), {}};
    }
    // Files with a dot in front count too, so a working file that is left behind is noticed.
    size_t CountFiles() const { return size_t(std::distance(fs::directory_iterator(m_folder), {})); }

    fs::path m_folder;
};

TEST_F(WholeFile, CanHaveTheLongestNameThatTheDiskTakes)
{
    // Both names have NAME_MAX bytes, so a longer working name beside them can't exist. In the
    // second one "ä" takes two bytes, and a cut at a byte may fall into the middle of it.
    const std::string cutInLetter = std::string(238, 'a') + "ä" + std::string(NAME_MAX - 240, 'a');
    for (const std::string& name : {std::string(NAME_MAX, 'a'), cutInLetter}) {
        // The result is an error, so false means success.
        EXPECT_FALSE(WriteWholeFile(m_folder / name, "new"));
        EXPECT_TRUE(fs::exists(m_folder / name));
    }
    // The two new files and the one of the fixture, and no working file.
    EXPECT_EQ(CountFiles(), 3u);
}

TEST_F(WholeFile, StaysWithTheGroupThatSharesIt)
{
    if (geteuid() != 0)
        GTEST_SKIP() << "only root can work as several users";
    struct stat info;
    // With 0775 the group may put a new file in place of the old one. The sticky bit in 01777 lets
    // 1002 make files but not replace one of 1001. With 0755 neither can make a file, and just the
    // old one can be written.
    for (const mode_t folder : {0775, 01777, 0755}) { // he may replace it, only write it, make no file beside it
        ASSERT_FALSE(chown(m_folder.c_str(), 0, kShared) || chmod(m_folder.c_str(), folder));
        ASSERT_FALSE(chown(File().c_str(), 1001, kShared) || chmod(File().c_str(), 0664));
        for (const uid_t user : {1002, 1001}) {
            // Ends with each round, so that the checks and the next chown are done by root again.
            const Colleague working(user);
            EXPECT_FALSE(WriteWholeFile(File(), std::to_string(user))) << folder;
            EXPECT_EQ(Read(), std::to_string(user));
        }
        ASSERT_FALSE(stat(File().c_str(), &info));
        // Whichever way was taken, the others must still be able to write the file afterwards.
        EXPECT_EQ(info.st_gid, kShared);
        EXPECT_EQ(info.st_mode & 0777, 0664u);
        EXPECT_EQ(CountFiles(), 1u);
    }
    // Now the group may only read, and the folder is still 0755 from the last round, so no way is
    // left and an error must come back.
    ASSERT_FALSE(chmod(File().c_str(), 0640));
    const Colleague working(1002);
    EXPECT_TRUE(WriteWholeFile(File(), "mine"));
}

TEST_F(WholeFile, TakesOverWhatIsLeftOfAKilledApplication)
{
    std::ofstream(NewFile()) << "half of it";
    EXPECT_FALSE(WriteWholeFile(File(), "whole"));
    EXPECT_EQ(Read(), "whole");
    EXPECT_EQ(CountFiles(), 1u);

    // Another one that lives is still writing.
    const int theirs = open(NewFile().c_str(), O_CREAT | O_RDWR, 0666);
    // Locks of flock belong to the open file, so a second opening in the same process is shut out
    // just as another process would be.
    ASSERT_FALSE(flock(theirs, LOCK_EX));
    EXPECT_FALSE(WriteWholeFile(File(), "ours"));
    EXPECT_EQ(Read(), "ours");
    // The working file belongs to the other writer and must be left to him, though our text has
    // been written.
    EXPECT_TRUE(fs::exists(NewFile()));
    close(theirs);
}
} // namespace
