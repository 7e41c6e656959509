/*
 * Records three timed steps with a clock that is moved by hand, then works the profiler dialog
 * through bench commands and reads its tree. Recording is on only around the steps, so the dialog
 * shows just these. The checks follow one tree through the times, the threshold and the search.
 */
#include "Bench.h"
#include "DebugCommands/Profile/ProfilerDlg.h"
#include "DebugCommands/Profile/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Component/Component.h"
#include "tqu/DumpProfile.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

TEST(Profiler, LeadsToWhatTookMostOfTheTime)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part"});
    const TQuRef<KYxComponent> component = KYxComponent::Of(bench.GetApplication().GetDocuments().back()->GetTQuDb());
    DumpProfile::SetEnabled(true);
    // The three add up to 100 ms, so milliseconds and percent are the same number throughout.
    for (const auto& [name, milliseconds] : {std::pair(L"quick", 4), std::pair(L"slow", 90), std::pair(L"fair", 6)}) {
        // The outer step is declared first and ends last, so the named one lies inside it and both
        // take the same time.
        const DumpProfile::Step whole(*component, L"whole");
        const DumpProfile::Step step(*component, name);
        Clock::Advance(milliseconds);
    }
    DumpProfile::SetEnabled(false);

    ProfilerDlg dialog(ZOxUtil::GetMainFrameWindow());
    dialog.Create(IDD_PROFILER, ZOxUtil::GetMainFrameWindow());
    dialog.ShowWindow(SW_SHOW);
    bench.Play({"push IDC_PROFILER_SHOW_TIMES"});
    // Showing the times also selects the slowest step, three levels below the root.
    EXPECT_THAT(bench.Print("dialog"),
                AllOf(HasSubstr("\"Transactions: 100.0 ms, 100%\""), HasSubstr("\"1. Without a name: 4.0 ms, 4%\""),
                      HasSubstr("\"slow: 90.0 ms, 90%\" selected")));

    // What takes less than 5 % is left out, then also what takes less than 10 %.
    bench.Play({"push IDC_PROFILER_HAS_THRESHOLD"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(Not(HasSubstr("4%")), HasSubstr("\"3. Without a name: 6.0 ms, 6%\"")));
    bench.Play({"set IDC_PROFILER_THRESHOLD 10"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(Not(HasSubstr("6%")), HasSubstr("\"slow: 90.0 ms, 90%\" selected")));

    // A search without a text goes by the share alone.
    bench.Play({"push IDC_PROFILER_HAS_THRESHOLD", "choose IDC_PROFILER_TREE \"Transactions: 100.0 ms, 100%\"",
                "set IDC_PROFILER_MINIMUM 50", "key Enter"});
    // At least 50 have the root with 100 and, with 90 each, the second transaction, its "whole"
    // and its "slow": four in all.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"4 found\""));
    bench.Play(
        {"choose IDC_PROFILER_TREE \"Transactions: 100.0 ms, 100%\"", "set IDC_PROFILER_MINIMUM 150", "key Enter"});
    // No share exceeds 100, yet a minimum of 150 finds one entry, just as 100 would find the root.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"1 found\""));
    bench.Play({"push IDC_PROFILER_SHOW_TIMES"});
    dialog.DestroyWindow();
}
