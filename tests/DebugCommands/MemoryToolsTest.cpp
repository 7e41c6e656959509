/*
 * Plays the tools that report memory and times and checks the files and dialogs they produce:
 * objects per segment, the performance log, the places from where segments are loaded, and the
 * blocks of process memory. Figures that change from run to run are matched by patterns, while the
 * process memory is read from a fixed table, so that its sums can be compared exactly. One test
 * calls the working set functions directly.
 */
#include "Bench.h"
#include "DebugCommands/MemInfoDlg.h"
#include "Windows/System/Process.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/SegmentStats.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "tqu/TxnTest.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

TEST(MemoryTools, TellWhatIsInTheChosenSegments)
{
    Bench bench{testing::TempDir()};
    // The comma in the document's name makes the reports put it in quotes. Space takes the tick
    // from the transient segment, and the second report, grouped the other way round, must still
    // lack it.
    bench.Play({"switch ZedadaroTestToolbar", "part", "box 0 0 0  1 1 1", "save \"plate, small.qpk\"",
                "command ID_ALLOC_INFO", "choose IDC_ALLOC_GROUPS Documents", "push IDC_ALLOC_BYTES",
                "answer new all.csv", "push IDC_ALLOC_BROWSE", "answer OK", "push IDC_ALLOC_REPORT",
                // What is chosen stays when the tree has other groups.
                "choose IDC_ALLOC_SEGMENTS \"plate, small/Transient Objects\"", "key Space",
                "choose IDC_ALLOC_GROUPS \"Segment Types\"", "answer new saved.csv", "push IDC_ALLOC_BROWSE",
                "answer OK", "push IDC_ALLOC_REPORT", "key Esc"});
    EXPECT_THAT(bench.Print("file all.csv"),
                AllOf(HasSubstr("Document,Segment,Class,Objects,Bytes\n"),
                      HasSubstr("\"plate, small\",Saved Objects,KYxSolidFeature,1,"), HasSubstr("Transient Objects")));
    EXPECT_THAT(bench.Print("file saved.csv"),
                AllOf(HasSubstr("Saved Objects,\"plate, small\",KYxBody,1,"), Not(HasSubstr("Transient Objects"))));
}

TEST(MemoryTools, RefuseLimitsThatCannotBe)
{
    size_t minimum, maximum;
    ASSERT_TRUE(SetProcessWorkingSetSize(1 << 20, 2 << 20));
    EXPECT_FALSE(SetProcessWorkingSetSize(3 << 20, 2 << 20));
    // The refused calls leave the limits of the first one in place. The 1 has to be a size_t, as
    // an int can't be shifted by 60.
    EXPECT_FALSE(SetProcessWorkingSetSize(1 << 20, size_t(1) << 60));
    GetProcessWorkingSetSize(minimum, maximum);
    EXPECT_EQ(minimum, size_t(1) << 20);
    EXPECT_EQ(maximum, size_t(2) << 20);
}

TEST(PerformanceLog, GetsARecordForEachPressAndEachStep)
{
    Bench bench{testing::TempDir()};
    const std::string log = testing::TempDir() + "/log.csv", number = "[0-9]+\\.[0-9]+";
    const std::string times = number + "," + number + "," + number + "," + number + "\n";
    const std::string header = "Comment, Identified Txn Stage,Idle Txn Stage,Paint Txn Stage,Entire Txn Cycle\n";
    bench.Play({"switch ZedadaroTestToolbar", "part", "command ID_PERFORMANCE_LOG", "set IDC_PERF_LOG_FILE " + log,
                "push IDC_PERF_LOG_OPEN", "command ID_TIMINGS", "set IDC_PERF_COMMENT \"a, b\"", "push IDC_PERF_WRITE",
                "box 0 0 0  4 3 2", "set IDC_PERF_COMMENT after", "push IDC_PERF_WRITE"});
    // MatchesRegex has to fit the whole file, so a record too many fails here as well.
    EXPECT_THAT(bench.Print("file log.csv"), MatchesRegex(header + "\"a, b\", " + times + "after, " + times));

    // Those that follow the transaction write after each. The log goes on where it was.
    bench.Play({"front \"Performance Info\"", "push IDC_PERF_LOG_CLOSE", "push IDC_PERF_LOG_APPEND",
                "push IDC_PERF_LOG_IDENTIFIED", "push IDC_PERF_LOG_OPEN", "front Timings",
                "choose IDC_PERF_STAGE \"Identified Txn Stage\"", "box 5 0 0  6 1 1", "undo", "box 7 0 0  8 1 1"});
    // Four records end the file: the one from before and one each for the box, the undo and the
    // second box.
    EXPECT_THAT(bench.Print("file log.csv"), MatchesRegex(header + ".*\nafter, " + times + "after, " + times +
                                                          "after, " + times + "after, " + times));
    bench.Play({"front \"Performance Info\"", "push IDC_PERF_LOG_CLOSE"});
}

TEST(PerformanceLog, TellsTheMemoryOfEachSegment)
{
    Bench bench{testing::TempDir()};
    bench.Play({"switch ZedadaroTestToolbar", "part", "box 0 0 0  4 3 2", "save \"plate, small.qpk\"",
                "command ID_PERFORMANCE_LOG", "set IDC_PERF_LOG_FILE " + testing::TempDir() + "/memory.csv",
                "push IDC_PERF_LOG_OPEN", "command ID_MEMORY_BY_SEGMENT", "push IDC_PERF_WRITE"});
    // The last two columns of a document add up those of its segments: 1 + 0 loaded and 1 + 1
    // open. The first column is the comment, which is empty here.
    EXPECT_THAT(
        bench.Print("file memory.csv"),
        MatchesRegex("Comment, Indent, Segment, Reserved, Committed, Allocated, Allocns, TQuIDed, Loaded, Open\n"
                     ", -->, \"plate, small[^\"]*\", [0-9, ]+, 1, 2\n"
                     ", ---->, Saved Objects, [0-9, ]+, 1, 1\n"
                     ", ---->, Transient Objects, [0-9, ]+, 0, 1\n"
                     ", -->, Transient transacted, [0-9, ]+, 0, 1\n"));
}

TEST(SegmentLoads, TellForWhomAndFromWhere)
{
    Bench bench{testing::TempDir()};
    // Both documents are closed so that opening the assembly has to load the box from its file
    // again.
    bench.Play({"part", "box 0 0 0  4 3 2", "save box.qpk", "assembly", "place box.qpk 0 0 0 A", "save frame.qmb",
                "close", "close", "text SegmLoad", "open frame.qmb", "wait 300",
                "choose IDC_LOADS_TREE \"box.qpk [Saved Objects ]\""});
    EXPECT_THAT(bench.Print("dialog"),
                AllOf(HasSubstr("Target = frame\r\n"), HasSubstr("!ZOxDocManager::LoadDocument("),
                      Not(HasSubstr("_NA_")), Not(HasSubstr(" [0x"))));
    bench.Play({"push IDC_LOADS_FILTER"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr(" [0x"));
}

namespace {
ProcessMemory MakeProcessMemory()
{
    using enum MemoryRegion::EType;
    // Heap 0 has the one private region of 100,000,000 bytes, and heap 1 has none. The last region
    // is 2^44 bytes with nothing committed.
    return {{{.isOfRuntime = true, .isOfProcess = true}, {}},
            {{0x30000, 0x4000, 0x4000, false, Image, L"/lib/LibQv.so"},
             {0x40000, 1000, 5, false, Mapped, L"/data/fonts"},
             {0x50000, 100'000'000, 100'000'000, false, Private, {}, 0},
             {0x60000, size_t(1) << 44, 0, true}}};
}
} // namespace

TEST(ProcessMemory, IsSortedIntoBlocks)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part"});
    ProcessMemory memory = MakeProcessMemory();
    // The lambda refers to memory, so what the test changes below is found at the next refresh.
    new MemInfoDlg(ZOxUtil::GetMainFrameWindow(), [&memory] { return std::optional(memory); });
    bench.Play({"answer new memory.xml", "push IDC_MEMORY_WRITE_XML"});
    // The total is 16,384 + 1,000 + 100,000,000 + 2^44. The open document's memory is taken out of
    // heap 0, whose value therefore falls below 100,000,000 and begins with a 9.
    EXPECT_THAT(bench.Print("file memory.xml"),
                AllOf(HasSubstr(R"(Name="Zedadaro Process Total" Value="17592286,061,800")"),
                      HasSubstr(R"(Name="libqv.so" Value="16,384" InMemory-Committed="16384" InMemory-Private="0")"),
                      HasSubstr(R"(Name="/data/fonts" Value="1,000")"),
                      testing::ContainsRegex(R"(Name="Document1" Value="[1-9])"),
                      HasSubstr(R"x(Name="Heap 0 (Crt)" Value="9)x"), HasSubstr(R"(Name="Heap 1" Value="0")")));

    // Who doesn't want to go on with a damaged heap still has what was collected before.
    memory.heaps[1].isValid = false;
    memory.regions.pop_back();
    bench.Play({"answer OK", "answer No", "push IDC_MEMORY_REFRESH"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("Zedadaro Process Total - 17592286,061,800"));
    bench.Play({"answer OK", "answer Yes", "push IDC_MEMORY_REFRESH"});
    // Without the large region 16,384 + 1,000 + 100,000,000 remain.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("Zedadaro Process Total - 100,017,384"));
}
