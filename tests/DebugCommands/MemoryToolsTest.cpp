#include "Bench.h"
#include "Windows/Process.h"
#include "ZOSrv/SegmentStats.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

TEST(MemoryTools, TellWhatIsInTheChosenSegments)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  1 1 1", "save \"plate, small.qpk\"", "command 31275", "choose 3313 Documents",
                "push 3814", "answer new all.csv", "push 2826", "answer OK", "push 3729",
                // What is chosen stays when the tree has other groups.
                "choose 3761 \"plate, small/Transient Objects\"", "key Space", "choose 3313 \"Segment Types\"",
                "answer new saved.csv", "push 2826", "answer OK", "push 3729", "key Esc"});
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
    EXPECT_FALSE(SetProcessWorkingSetSize(1 << 20, size_t(1) << 60));
    GetProcessWorkingSetSize(minimum, maximum);
    EXPECT_EQ(minimum, size_t(1) << 20);
    EXPECT_EQ(maximum, size_t(2) << 20);
}
