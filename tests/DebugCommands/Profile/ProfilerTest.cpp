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
    for (const auto& [name, milliseconds] : {std::pair(L"quick", 4), std::pair(L"slow", 90), std::pair(L"fair", 6)}) {
        const DumpProfile::Step whole(*component, L"whole");
        const DumpProfile::Step step(*component, name);
        Clock::Advance(milliseconds);
    }
    DumpProfile::SetEnabled(false);

    ProfilerDlg dialog(ZOxUtil::GetMainFrameWindow());
    dialog.Create(IDD_PROFILER, ZOxUtil::GetMainFrameWindow());
    dialog.ShowWindow(SW_SHOW);
    bench.Play({"push 4845"});
    EXPECT_THAT(bench.Print("dialog"),
                AllOf(HasSubstr("\"Transactions: 100.0 ms, 100%\""), HasSubstr("\"1. Without a name: 4.0 ms, 4%\""),
                      HasSubstr("\"slow: 90.0 ms, 90%\" selected")));

    // What takes less than 5 % is left out, then also what takes less than 10 %.
    bench.Play({"push 4808"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(Not(HasSubstr("4%")), HasSubstr("\"3. Without a name: 6.0 ms, 6%\"")));
    bench.Play({"set 4809 10"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(Not(HasSubstr("6%")), HasSubstr("\"slow: 90.0 ms, 90%\" selected")));

    // A search without a text goes by the share alone.
    bench.Play({"push 4808", "choose 4806 \"Transactions: 100.0 ms, 100%\"", "set 4816 50", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"4 found\""));
    bench.Play({"choose 4806 \"Transactions: 100.0 ms, 100%\"", "set 4816 150", "key Enter"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"1 found\""));
    bench.Play({"push 4845"});
    dialog.DestroyWindow();
}
