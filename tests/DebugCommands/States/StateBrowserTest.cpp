/*
 * Tests the trace of operations directly and the state browser through its dialog. The trace is a
 * list shared by the whole process, so its test clears it first and puts its limit back. The
 * browser tests build parts and assemblies with bench commands, open the browser, choose tree
 * entries by patterns and compare the printed dialog. Some change the model behind the browser's
 * back and then have to push its refresh button.
 */
#include "Bench.h"
#include "QvSrv/Debug/LoadedRep.h"
#include "Windows/Question.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"
#include "tqu/MemoryInfo.h"
#include "tqu/TraceUtil.h"

#include <gmock/gmock.h>

#include <fstream>

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {
// One dash stands for each level of nesting, and " runs" marks an operation that hasn't ended:
// "-Load runs" is a running operation inside another.
std::vector<std::string> ListOperations()
{
    std::vector<std::string> texts;
    for (const YAZxEventOperation& each : YAZxTraceUtil::Operations())
        texts.push_back(std::string(each.Nesting(), '-') + ToUtf8(each.CompositeText()) +
                        (each.Finished() ? "" : " runs"));
    return texts;
}
} // namespace

TEST(OperationTrace, StaysATreeWhenItIsClearedOrFull)
{
    // Earlier tests may have left operations behind.
    YAZxTraceUtil::ClearOperations();
    {
        const YAZxTracedOperation open(L"Open", L"/parts/a.qpk");
        {
            // Ends with the inner block, while the one around it is still open. That is why Read
            // is listed as finished below a running Open.
            const YAZxTracedOperation read(L"Read", {});
        }
        EXPECT_THAT(ListOperations(), ElementsAre("Open (a.qpk) runs", "-Read"));
        // What goes on inside an operation that nobody sees any more stands at the top.
        YAZxTraceUtil::ClearOperations();
        // Open is still running here, but it was cleared from the list, so Resolve gets level 0
        // and Load level 1 instead of 1 and 2.
        const YAZxTracedOperation resolve(L"Resolve", {});
        const YAZxTracedOperation load(L"Load", {});
        EXPECT_THAT(ListOperations(), ElementsAre("Resolve runs", "-Load runs"));
    }
    const uint32_t maximum = YAZxTraceUtil::GetMaximumOperations();
    YAZxTraceUtil::SetMaximumOperations(3);
    {
        const YAZxTracedOperation save(L"Save", {});
        EXPECT_THAT(ListOperations(), ElementsAre("Resolve", "-Load", "Save runs"));
        // Constructed from left to right, so each lies inside the one before. Write and Close push
        // out the finished Resolve and Load. Late then finds three operations that all still run,
        // and since none of them may go, it isn't listed itself.
        const YAZxTracedOperation write(L"Write", {}), close(L"Close", {}), late(L"Late", {});
        EXPECT_THAT(ListOperations(), ElementsAre("Save runs", "-Write runs", "--Close runs"));
    }
    // Late has ended as well by now, but ending doesn't bring it into the list.
    EXPECT_THAT(ListOperations(), ElementsAre("Save", "-Write", "--Close"));
    YAZxTraceUtil::SetMaximumOperations(maximum);
    EXPECT_FALSE(YAZxTraceUtil::SaveOperationsAsXml(L"/there/is/no/such/folder.xml"));
}

class StateBrowser : public testing::Test
{
protected:
    // Withdraws the numbers that a test has set, even if an assertion ended that test early.
    ~StateBrowser() override { TQuMemoryInfo::SetNumbers({}); }

    Bench bench{testing::TempDir()};
};

TEST_F(StateBrowser, TellsWhichViewsOfComponentsAreSeen)
{
    bench.Play({"switch ZedadaroTestToolbar", "part", "box 0 0 0  4 3 2", "save seen.qpk"});
    ZOxDesignView::New(*bench.GetApplication().GetActiveDocument(), L"Front");
    bench.Play({"close", "open seen.qpk", "close", "assembly"});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    bench.Play({"place seen.qpk 0 0 0 A", "place seen.qpk 5 0 0 B"});
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
    const ZOxSceneDoc& part = *KAxDocUtil::DocumentOf(assembly->GetInstances()[0]->GetComponent());
    // The view is made in the part's own document, the one the assembly has loaded for its
    // instances.
    ZOxDesignView::New(const_cast<ZOxSceneDoc&>(part), L"Front");
    YAZxState view(ZOxDesignView::New(document, L"Overview"));
    // The part has a view called Front but none called Back. The reference through A is therefore
    // resolved and named at both ends, while the one through B shows up as unresolved.
    view.AddStateRef(assembly->GetInstances()[0], L"Front");
    view.AddStateRef(assembly->GetInstances()[1], L"Back");
    bench.Play({"command ID_STATE_BROWSER"});
    EXPECT_THAT(bench.Print("dialog"),
                AllOf(HasSubstr("\"A [Refd states: Front] [Refing states: Overview]\""), HasSubstr("\"B\""),
                      HasSubstr("\"Overview (ZOxDesignView)\""), HasSubstr("\"[Unresolved]\"")));
    // The pattern has one piece for each level of the tree. The star after A is needed because the
    // entry also carries the names of the states.
    bench.Play({"choose IDC_STATE_TREE */*/A*"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("Refd Notifications (Front):"));
}

// Developers change the model without undo steps.
TEST_F(StateBrowser, ChangesSubassemblies)
{
    // Two parts in a subassembly that is itself placed twice: each part is seen in two places of
    // the top assembly, A as S/A and T/A.
    bench.Play({"switch ZedadaroTestToolbar", "part", "box 0 0 0  4 3 2", "save inner.qpk", "close"});
    bench.Play({"assembly", "place inner.qpk 0 0 0 A", "place inner.qpk 10 0 0 B", "save sub.qmb", "close"});
    bench.Play(
        {"assembly", "place sub.qmb 0 0 0 S", "place sub.qmb 0 10 0 T", "save top.qmb", "command ID_STATE_BROWSER"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"S/B\""));

    // From above nothing in it can be suppressed: that would go from all places of the subassembly.
    bench.Play({"choose IDC_STATE_TREE */[Primary]*/T", "answer Snapshot", "rightclick on IDC_STATE_NOTIFICATIONS",
                "front \"Model States\"", "answer Suppress"});
    EXPECT_THAT(bench.Show({"fails choose right 4247 */[Primary]*/S/A"}), HasSubstr("has no answer \"Suppress\""));

    // What is left of the subassembly isn't taken for what its own assembly knows.
    const TQuDatabase& top = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    // Goes down to the subassembly itself, whose own instances can be suppressed, unlike the same
    // parts seen from the top.
    const auto sub =
        TQuRefCast<KYxAssembly>(TQuRefCast<KYxAssembly>(KYxComponent::Of(top))->GetInstances()[0]->GetComponent());
    EXPECT_FALSE(YAZxInstance(sub->GetInstances()[0]).Suppress(true).IsError());
    // The suppression didn't go through the browser, so the tree has to be refreshed before it
    // shows it.
    bench.Play({"push IDC_STATE_REFRESH", "choose IDC_STATE_TREE */[Primary]*/T"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(HasSubstr("\"Shape\" \"5\""), HasSubstr("\"Shape\" \"4\""),
                                             HasSubstr("\"A [Suppressed]\""), Not(HasSubstr("\"S/A\""))));

    // The first renaming is cancelled and the second confirmed. The new name is given at S/B but
    // must appear at T as well, since both are places of the same subassembly.
    bench.Play({"answer Rename...", "choose right IDC_STATE_TREE */[Primary]*/S/B", "push IDCANCEL", "answer Rename...",
                "choose right IDC_STATE_TREE */[Primary]*/S/B", "set IDC_STATE_NEW_NAME Lid", "push IDOK",
                "answer \"Expand Branch\"", "choose right IDC_STATE_TREE *"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(HasSubstr("\"T/Lid\""), Not(HasSubstr("\"T/B\""))));
    // Just the two placements can be undone; renaming and suppressing have left no steps.
    EXPECT_EQ(bench.Print("undo"), "Place Component\nPlace Component\n");

    // Undo takes the newest step, and the browser lets go of what that had made.
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(HasSubstr("\"S/Lid\""), Not(HasSubstr("\"T/Lid\""))));
}

// Follows a family table and a model state through the tree, then saves the tree as XML, once to a
// good place and once to a folder that doesn't exist.
TEST_F(StateBrowser, OpensRepresentationsAndShowsFamilies)
{
    // A table with two members that differ in d0. Choosing the row Long shows its 60 mm, although
    // Flat with 40 mm stays the active one.
    std::ofstream(testing::TempDir() + "/sizes.txt") << "names plate-00\ndefault Flat\nMember; d0 key\n"
                                                        "Flat; 40 mm\nLong; 60 mm\n";
    bench.Play({"switch ZedadaroTestToolbar", "part", "box 0 0 0  4 3 2", "family sizes.txt",
                "command ID_STATE_BROWSER", "choose IDC_STATE_TREE */FactoryRows/Long"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(HasSubstr("\"Flat (Active)\""), HasSubstr("\"d0\" \"60 mm\"")));
    // Undo takes the family away again, and the tree follows without a refresh.
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("\"Long\"")));

    // The model state is made outside the browser, hence the refresh. It is opened first and then
    // renamed, so the XML below must list it under the new name, as loaded and modified.
    bench.Play({"model state Short", "push IDC_STATE_REFRESH", "answer \"Open Representation\"",
                "choose right IDC_STATE_TREE */Short*", "answer Rename...", "choose right IDC_STATE_TREE */Short*",
                "set IDC_STATE_NEW_NAME Brief", "push IDOK"});
    EXPECT_THAT(bench.Print("dialog"),
                AllOf(HasSubstr("\"[Primary] (Primary) -\""), HasSubstr("\"Brief (Model State) *\"")));

    bench.Play({"answer \"Save as XML...\"", "answer new states.xml", "choose right IDC_STATE_TREE *"});
    EXPECT_THAT(bench.Print("file states.xml"),
                HasSubstr("<Rep name=\"Brief\" type=\"Model State\" loaded=\"true\" modified=\"true\">"));
    // Saving fails here, and the last message must name the file concerned.
    bench.Play(
        {"answer \"Save as XML...\"", "answer new missing/states.xml", "answer OK", "choose right IDC_STATE_TREE *"});
    EXPECT_THAT(TakeQuestions().back().text, HasSubstr(L"states.xml"));
}

TEST_F(StateBrowser, TellsTheUseOfMemory)
{
    constexpr uint64_t kGigabyte = 1 << 30;
    // Pretends that 1 of 4 Gb is in use, which makes the 25 % expected below independent of the
    // machine.
    TQuMemoryInfo::SetNumbers({{kGigabyte, 4 * kGigabyte}});
    bench.Play({"switch ZedadaroTestToolbar", "part", "command ID_STATE_BROWSER"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("25.0000% of 4 Gb used ("));
    // Only the simple statistics know a baseline, and each hint comes once.
    bench.Play({"answer OK", "push IDC_STATE_CALIBRATE", "answer OK", "push IDC_STATE_SIMPLE_MEMORY"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("25% capacity used"));
    // Now the 1 Gb in use becomes the baseline, given as 1024 Mb in the message, and the same use
    // counts as 0 %.
    bench.Play({"answer OK", "push IDC_STATE_CALIBRATE"});
    EXPECT_THAT(TakeQuestions().back().text, HasSubstr(L"YAZxMemoryCalibrationMb=1024 "));
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"0% capacity used"));
    // All 4 Gb in use are 100 % with the baseline too.
    TQuMemoryInfo::SetNumbers({{4 * kGigabyte, 4 * kGigabyte}});
    // From now on the tree stays as it is.
    bench.Play({"answer OK", "push IDC_STATE_ONLY_MEMORY", "part", "front \"Model States\"", "push IDC_STATE_REFRESH"});
    EXPECT_THAT(bench.Print("dialog"), AllOf(HasSubstr("\"100% capacity used"), Not(HasSubstr("Document2"))));
    bench.Play({"push IDC_STATE_ONLY_MEMORY", "push IDC_STATE_SIMPLE_MEMORY"});
}
