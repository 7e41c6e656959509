/*
 * Shows the dependency graph of a chain of parameters and checks two results: which parameters
 * stand in the written dot file, and which command lines were started to view it. The latter are
 * fetched with TakeStarts, which the fixture also calls first to drop those of earlier tests. The
 * environment variable _GRAPHVIZ_BIN picks the folder of the tools and of the file. The last test
 * reads and writes options in the registry.
 */
#include "DebugCommands/Dump/DumpDocGraphManager.h"

#include "JAx/PrefReg.h"
#include "JAx/ProcessCreator.h"
#include "LoadedLibrary.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

#include <fstream>

namespace {
class DependencyGraph : public Workbench
{
protected:
    DependencyGraph() { JAxProcessCreator::TakeStarts(); }
    ~DependencyGraph() override { unsetenv("_GRAPHVIZ_BIN"); }

    // Each but the first is computed from the one before.
    void MakeChain()
    {
        // Alpha is 1 cm and each next one twice the one before, up to 16 cm for Epsilon. A failed
        // assertion only leaves this function, so the test would go on with a shorter chain.
        const TQuRef<KYxFragment> fragment = KYxPart::Create(part->GetTQuDb())->GetFragment();
        std::wstring expression = L"1 cm";
        for (const wchar_t* name : {L"Alpha", L"Beta", L"Gamma", L"Delta", L"Epsilon"}) {
            TQuRef<KYxReal> real;
            ASSERT_TRUE(
                fragment
                    ->NewUserParameter(name, expression, *fragment->GetUnitManager()->System().InstanceLength(), real)
                    .IsOk());
            chain.push_back(real);
            expression = std::wstring(name) + L" * 2 ul";
        }
    }

    std::string GetShown(const std::string& folder = GetGraphvizPath({})) const // the first letters
    {
        std::ifstream file(folder + "/graphs/dep_graph.dot");
        const std::string text(std::istreambuf_iterator<char>(file), {});
        std::string shown;
        // The tab and the bracket around the ID keep node 1 from matching node 12, and keep out
        // the ends of edges. The letters come in the order of the chain, not of the file.
        for (const TQuRef<KYxNode>& node : chain)
            if (text.find("\tnode" + std::to_string(node->GetNodeId()) + " [") != std::string::npos)
                shown += char(node->GetName()[0]);
        return shown;
    }

    LoadedLibrary library;
    std::vector<TQuRef<KYxNode>> chain;
    QVxDumpDocGraphOptions options; // two steps: an equation lies between a parameter and the next one
    const QVxDumpDocNodeFilters filters;
};
} // namespace

TEST_F(DependencyGraph, GrowsWhereTheUserGoes)
{
    setenv("_GRAPHVIZ_BIN", "graph tools", true);
    MakeChain();
    QVxDumpDocGraphManager manager(&options, &filters);
    manager.ExpandSuccessors(chain[1]); // there is nothing to expand yet
    EXPECT_TRUE(JAxProcessCreator::TakeStarts().empty());

    manager.ShowNode(chain[1]);
    EXPECT_EQ(GetShown(), "ABG");
    const std::vector<JAxProcessStart> starts = JAxProcessCreator::TakeStarts();
    ASSERT_EQ(starts.size(), 2u);
    EXPECT_EQ(starts[0].commandLine, L"\"graph tools/Process.exe\" -k lefty.exe");
    EXPECT_EQ(starts[1].commandLine, L"\"graph tools/bin/dotty.exe\" \"graph tools/graphs/dep_graph.dot\"");

    // The manager keeps a pointer to the options, so the change counts for the graph already
    // shown.
    options.ExpandNodesOnlyInTheDirectionOfTraversal = true;
    manager.ExpandPredecessors(chain[3]); // from above: only what it needs
    EXPECT_EQ(GetShown(), "ABGD");
    manager.ExpandSuccessors(chain[3]);
    EXPECT_EQ(GetShown(), "ABGDE");

    manager.Reset();
    EXPECT_FALSE(manager.IsGraphShown());
    // Alpha is eight steps from Epsilon, four parameters with an equation before each, so the
    // depth of two doesn't limit this command.
    manager.ShowNodeWithAllConnections(chain[4]);
    EXPECT_EQ(GetShown(), "ABGDE");

    ZOxSceneDoc* other = app.NewDocument(QOxDocument::PartDocument);
    const TQuRef<KYxFragment> elsewhere = KYxPart::Create(other->GetTQuDb())->GetFragment();
    manager.ShowFragment(elsewhere); // another model begins another graph
    EXPECT_EQ(GetShown(), "");
}

TEST_F(DependencyGraph, OpensInTheViewerOfTheDesktopWithoutTheSwitch)
{
    MakeChain();
    QVxDumpDocGraphManager(&options, &filters).ShowNode(chain[0]);
    EXPECT_TRUE(JAxProcessCreator::TakeStarts().back().commandLine.starts_with(L"dotty "));
    EXPECT_NE(GetShown(std::filesystem::temp_directory_path()), "");
}

TEST_F(DependencyGraph, IsNotShownWhenItCannotBeWritten)
{
    // A plain file of that name stands where the folder should be, so no graphs folder can be made
    // in it.
    std::ofstream("no-folder") << "a file";
    setenv("_GRAPHVIZ_BIN", "no-folder", true);
    MakeChain();
    QVxDumpDocGraphManager(&options, &filters).ShowNode(chain[0]);
    // The message only comes when messages are pumped, so ShowNode has already returned and the
    // answer can be given after it.
    GiveAnswer(L"OK");
    PumpMessages();
    const std::vector<Question> questions = TakeQuestions();
    ASSERT_EQ(questions.size(), 1u);
    EXPECT_EQ(questions[0].text, L"The graph no-folder/graphs/dep_graph.dot can't be written.");
    for (const JAxProcessStart& start : JAxProcessCreator::TakeStarts())
        EXPECT_EQ(start.commandLine.find(L"dotty"), std::wstring::npos); // it would show the last one
}

TEST(DumpOptions, KeepWhatTheRegistryLacks)
{
    HKEY key{};
    ASSERT_TRUE(JAxPref_Reg::CreateKey(HKEY_CURRENT_USER, L"Software\\DumpOptions", key).IsOk());
    // The value is looked up under exactly this spelling; under another the depth would stay as it
    // was.
    JAxPref_Reg::Write(key, L"DepthToExpandPredecesors", uint32_t(7));
    JAxPref_Reg::Write(key, L"DrawSelection", true);
    QVxDumpDocGraphOptions graph{.SuccessorDepth = 5};
    QVxDumpDocSelectOptions select;
    graph.OnRegistryEvent(key, true);
    select.OnRegistryEvent(key, true);
    EXPECT_EQ(graph.PredecessorDepth, 7);
    EXPECT_EQ(graph.SuccessorDepth, 5);
    EXPECT_TRUE(select.DrawSelection);
    EXPECT_EQ(select.SketchCoordinatesType, QVxDumpDocSelectOptions::Sketch);

    select.CoordinatesType = QVxDumpDocSelectOptions::Global;
    // False writes the options to the key, true reads them.
    select.OnRegistryEvent(key, false);
    QVxDumpDocSelectOptions again;
    again.OnRegistryEvent(key, true);
    EXPECT_EQ(again.CoordinatesType, QVxDumpDocSelectOptions::Global);
    JAxPref_Reg::CloseKey(key);
}
