/*
 * Checks the command that looks for newer files on a cloud drive and reads changed documents
 * again. The fixture saves a small tree of parts and assemblies in a folder, declares that folder
 * to be the drive and can let the drive replace a file when it is asked for. A check queues its
 * answers, runs the command and returns the files requested; the tests then compare the models,
 * questions and windows. The drive's settings and requests are static, so the fixture clears them
 * around each test.
 */
#include "Bench.h"
#include "JAx/SyncorUtil.h"
#include "Windows/Question.h"
#include "Windows/System/Path.h"
#include "ZOUI/Command/NotifyCmdStartStop.h"
#include "ZOUI/Util.h"

#include <algorithm>

namespace {

// An assembly on the cloud drive, whose file somebody else may change.
class CloudFile : public testing::Test
{
protected:
    // Files are saved before the assemblies that place them. The plate is used twice, as A within
    // row and as B directly in frame. The part later.qpk, 1 1 5 in size, is what somebody else
    // will save over the plate of 4 3 1.
    CloudFile()
    {
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        bench.Play({"part", "box 0 0 0  1 1 5", "save later.qpk", "close", "part", "box 0 0 0  4 3 1", "save plate.qpk",
                    "close", "assembly", "place plate.qpk 0 0 0 A", "save row.qmb", "close", "assembly",
                    "place row.qmb 0 0 0 Row", "place plate.qpk 0 9 0 B", "save frame.qmb", "browse frame"});
        JAxSyncorUtil::SetDrive(folder.wstring());
        // Drops requests left from before, so that a test sees only its own.
        JAxSyncorUtil::TakeRequests();
    }
    ~CloudFile() override { JAxSyncorUtil::SetDrive({}); }

    // Somebody else has saved the part, and the drive fetches it.
    void LetDriveBring(const std::string& name)
    {
        // The function runs later, when files are requested, so it holds the name by value; it
        // also uses this fixture, which is why the destructor must take it away.
        JAxSyncorUtil::SetDrive(folder.wstring(), [this, name](const JAxSyncorUtil::Files&) {
            using namespace std::chrono_literals;
            std::filesystem::copy_file(folder / "later.qpk", folder / name,
                                       std::filesystem::copy_options::overwrite_existing);
            // An hour ahead makes the file clearly newer than the one already read, however
            // quickly the test runs.
            std::filesystem::last_write_time(folder / name, std::filesystem::file_time_type::clock::now() + 1h);
        });
    }

    // Old questions are dropped first, so the first one found afterwards belongs to this check.
    // The names come in the order of the requests, with repeats.
    std::vector<std::string> Check(const std::vector<std::string>& answers)
    {
        TakeQuestions();
        for (const std::string& answer : answers)
            bench.Play({"answer " + answer});
        bench.Play({"command ID_CHECK_FOR_UPDATES"});
        std::vector<std::string> files;
        for (const JAxSyncorUtil::Files& request : JAxSyncorUtil::TakeRequests())
            for (const std::wstring& file : request)
                files.push_back(ToPath(file).filename().string());
        return files;
    }

    // Declared before bench, which is constructed with it.
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "cloud";
    Bench bench{folder};
};

TEST_F(CloudFile, IsBroughtUpToDateWithAllThatItNeeds)
{
    // The walk goes into row before it reaches B, and the plate is named once for each place.
    EXPECT_THAT(Check({"OK"}), testing::ElementsAre("frame.qmb", "row.qmb", "plate.qpk", "plate.qpk"));
    EXPECT_THAT(TakeQuestions().front().text, testing::HasSubstr(L"up to date"));
}

TEST_F(CloudFile, IsReadAgainWhenSomebodyHasChangedIt)
{
    LetDriveBring("plate.qpk");
    Check({"No"});
    bench.Play({"edit in place Row/A"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 4 3 1"));
    bench.Play({"end edit", "browse frame"});
    Check({"Yes"});
    for (const char* place : {"Row/A", "B"}) {
        bench.Play({std::string("edit in place ") + place});
        EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 1 1 5")) << place;
        bench.Play({"end edit"});
    }
    bench.Play({"browse frame"});
    // Without a function the drive brings nothing new, so the next check must find the plate just
    // read to be current.
    JAxSyncorUtil::SetDrive(folder.wstring());
    Check({"OK"});
    EXPECT_THAT(TakeQuestions().front().text, testing::HasSubstr(L"up to date"));
}

TEST_F(CloudFile, KeepsChangesThatTheUserDoesNotWantToLose)
{
    bench.Play({"edit in place B", "box 0 0 0  9 9 9", "end edit", "browse frame"});
    LetDriveBring("plate.qpk");
    // Yes agrees to read the file again, No refuses to lose the unsaved box; the refusal wins. Two
    // times Yes gives the box up.
    Check({"Yes", "No"});
    bench.Play({"edit in place B"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 9 9 9"));
    bench.Play({"end edit", "browse frame"});
    Check({"Yes", "Yes"});
    bench.Play({"edit in place B"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 1 1 5"));
}

// The part has a window of its own, and the assembly has steps from before that show the part as it was.
TEST_F(CloudFile, IsShownAnewInAllWindowsAndByUndo)
{
    bench.Play({"answer file plate.qpk", "menu Open...", "view front", "answer file frame.qmb", "menu Open...",
                "browse B", "key Delete", "browse frame"});
    LetDriveBring("plate.qpk");
    Check({"Yes"});
    EXPECT_EQ(bench.Print("title"), "frame\n") << "stays in front";
    // The undo brings B back from a step older than the update, and it must show the new plate.
    bench.Play({"undo", "edit in place B"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 1 1 5"));
    // Drawn in B but looked for in Row/A: both places must still share one plate, also after undo
    // and redo.
    bench.Play({"box 0 0 0  1 1 9", "end edit", "undo", "redo", "edit in place Row/A"});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 1 1 9"));
    bench.Play({"end edit", "undo", "answer file plate.qpk", "menu Open..."});
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("to 1 1 5"));
    EXPECT_THAT(bench.Print("camera"), testing::HasSubstr("along 0 1 0")) << "as the user saw it";
}

// Two parts that took bodies from each other.
TEST_F(CloudFile, EndsWhenFilesNeedEachOther)
{
    bench.Play({"part", "box 0 0 0  1 1 1", "save egg.qpk", "close"});
    bench.Play({"part", "box 0 0 0  2 2 2", "derive egg.qpk", "save hen.qpk", "close"});
    bench.Play({"open egg.qpk", "derive hen.qpk", "save egg.qpk", "browse egg"});
    // Each file is named once, so the walk stops where it would come back to egg.
    EXPECT_THAT(Check({"OK"}), testing::ElementsAre("egg.qpk", "hen.qpk"));
}

TEST_F(CloudFile, IsOneSelectedDocument)
{
    bench.Play({"browse A", "browse ctrl B"});
    // With two documents selected the command asks for nothing, hence no answers are queued.
    EXPECT_THAT(Check({}), testing::IsEmpty());
    bench.Play({"browse B"});
    EXPECT_THAT(Check({"OK"}), testing::ElementsAre("plate.qpk"));

    TQuFunctionalObjectObserver refuse([](TQuEvent& event) {
        event.Cancel();
        return false;
    });
    // Hears of the command before it runs, while it can still be cancelled. B is still selected,
    // so without the observer plate.qpk would be requested again.
    TQuNotifier::NotifyOnEventTo(KAxApp::Get(), refuse, TQuEventMask(ZOxCommandRunsEvent::kCode) & kBeforeChange);
    EXPECT_THAT(Check({}), testing::IsEmpty()) << "an observer has refused the command";
}

} // namespace
