/*
 * Draws a box and its neighbours into a Graphviz file and checks what gvpr and dot read back from
 * it. The dumper keeps the nodes it was given from one write to the next, so a test adds nodes
 * once, calls Write and compares the printed lines, then may change the model or an option and
 * write again.
 */
#include "DebugCommands/Dump/DebugNodesCallback.h"

#include "Bench.h"
#include "QvSrv/Sketch/SketchObjectRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Part.h"

#include <gmock/gmock.h>

#include <climits>
#include <cstring>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {
constexpr char kFile[] = "graph dumps/graph.dot";

class GraphDump : public testing::Test
{
protected:
    GraphDump()
    {
        bench.Play({"part", "box 0 0 0  4 3 2"});
        part = KYxComponent::Of(KAxDocUtil::GetActiveDocument()->GetTQuDb());
        callback.SetRootFragment(part->GetFragment());
        for (int option = QVxDocGraphDumper::IncludeHealthy; option <= QVxDocGraphDumper::HighlightNew; ++option)
            dumper.SetOption(option, true);
    }

    TQuRef<KYxNode> Get(const std::wstring& name) const
    {
        for (const TQuRef<KYxNode>& node : part->GetFragment()->GetNodes())
            if (node->GetName() == name)
                return node;
        return {};
    }

    // What the graph tools read in the file: "node ID LABEL", or "edge TAIL HEAD". Nothing when they can't.
    std::vector<std::string>
    Write(const std::string& format = R"(N{print("node ",$.ID)}E{print("edge ",tail.ID," ",head.ID)})")
    {
        EXPECT_TRUE(dumper.WriteFile());
        // Single quotes keep the shell away from the $ of the gvpr program, so a format must not
        // hold one itself.
        return ReadFrom("gvpr '" + format + "'");
    }

    static std::vector<std::string> ReadFrom(const std::string& command)
    {
        std::vector<std::string> lines;
        FILE* const tool = popen((command + " '" + kFile + "'").c_str(), "r");
        for (char line[4096]; tool && std::fgets(line, sizeof line, tool);)
            lines.emplace_back(line, std::strcspn(line, "\n"));
        EXPECT_EQ(pclose(tool), 0);
        return lines;
    }

    // The dumper has the callback's address, so the callback must be declared first to outlive it.
    Bench bench;
    TQuRef<KYxComponent> part;
    QVxDebugNodesCallback callback;
    QVxDocGraphDumper dumper{kFile, &callback};
};
} // namespace

TEST_F(GraphDump, HighlightsWhatIsNewOrSelected)
{
    const char* const colors = R"(N{print($.ID," ",$.color)})";
    const TQuRef<KYxNode> box = Get(L"Box1");
    dumper.AddNode(box, 0, 0, false);
    EXPECT_THAT(Write(colors), ElementsAre("8 royalblue4"));
    dumper.AddNode(box, 1, 0, false);
    dumper.MarkSelected(box);
    // The box was written before and is no longer new, so the selection colours it; the three
    // nodes with edges into it are new. A write uses up both marks: the next one finds all four
    // gray.
    EXPECT_THAT(Write(colors), ElementsAre("4 royalblue4", "5 royalblue4", "6 royalblue4", "8 royalblue1"));
    EXPECT_THAT(Write(colors), ElementsAre("4 gray90", "5 gray90", "6 gray90", "8 gray90"));
    EXPECT_THAT(Write(),
                UnorderedElementsAre("node 4", "node 5", "node 6", "node 8", "edge 4 8", "edge 5 8", "edge 6 8"));
    dumper.SetOption(QVxDocGraphDumper::IncludeHealthy, false);
    EXPECT_THAT(Write(), IsEmpty());
}

TEST_F(GraphDump, LeavesOutWhatWasDeleted)
{
    dumper.AddFragment(part->GetFragment(), false);
    const size_t before = Write().size();
    // Nothing is added again after undo or redo, so each write has to look up which nodes exist.
    bench.Play({"undo"}); // takes the box back
    EXPECT_LT(Write().size(), before);
    bench.Play({"redo"});
    EXPECT_EQ(Write().size(), before);
}

TEST_F(GraphDump, DrawsNamesAsTheyAre)
{
    const TQuRef<KYxNode> box = Get(L"Box1");
    // The name holds a backslash and an n, not a line break. Unescaped, dot would read these two
    // as one in a label.
    const auto rename = MakeCounted<QVxRenameDesignNodeRequest>(box, L"a \"b\" {c} \\n \u00FC");
    ASSERT_TRUE(KAxDocUtil::GetActiveDocument()->ProcessChangeRequest(*rename).IsOk());
    dumper.AddNode(box, 0, 0, false);
    ASSERT_TRUE(dumper.WriteFile());
    EXPECT_THAT(ReadFrom("dot -Tsvg"), Contains(HasSubstr(">Browser Label: a &quot;b&quot; {c} \\n \u00FC<")));
}

// Each of the parameters of a pair needs both of the pair before: there are more ways than anybody can walk.
TEST_F(GraphDump, MeetsSharedNeighboursOnce)
{
    const TQuRef<KYxFragment> fragment = part->GetFragment();
    const auto add = [&](const std::wstring& name, const std::wstring& equation) {
        TQuRef<KYxReal> parameter;
        EXPECT_TRUE(fragment->NewUserParameter(name, equation, KYxUnitSimple::Metre, parameter).IsOk());
        return parameter;
    };
    add(L"a0", L"1 mm");
    TQuRef<KYxNode> last = add(L"b0", L"1 mm");
    constexpr int kPairs = 60;
    for (int i = 1; i < kPairs; ++i) {
        const std::wstring before = std::to_wstring(i - 1), sum = L"(a" + before + L" + b" + before + L") / 2 ul";
        add(L"a" + std::to_wstring(i), sum);
        last = add(L"b" + std::to_wstring(i), sum);
    }
    // From b59 back to the first pair lead 2^59 ways, two choices at each of 59 steps. At least 2
    // * 60 - 1 = 119 nodes are expected: b59 and the 59 pairs before it, with equations on top.
    dumper.AddNode(last, INT_MAX, INT_MAX, false);
    EXPECT_GE(std::ranges::count_if(Write(), [](const std::string& line) { return line.starts_with("node"); }),
              2 * kPairs - 1);
}
