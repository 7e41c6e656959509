/*
 * Fills a part with 10,000 user parameters in short chains, then times how long the nodes tool
 * takes to appear and to write their graph. The tool is modal, so the work on it happens in the
 * handler given to SetModalTurn, which must be set before the command is sent. The handler
 * measures, has the graph written and cancels the sheet, and only then does the command return.
 */
#include "benchmarks/NodesBenchmark.h"

#include "Application.h"
#include "DebugCommands/Model/Resources.h"
#include "KU/Document.h"
#include "MFC/PropertySheet.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "benchmarks/Benchmark.h"
#include "ky/Part/Part.h"

namespace {
constexpr int kNodes = 10'000;
} // namespace

void MeasureNodes(Application& application, std::ostream& output)
{
    setenv("ZedadaroTestToolbar", "1", true); // developer tools are there
    setenv("_GRAPHVIZ_BIN", std::filesystem::temp_directory_path().c_str(), true);
    ZOxSceneDoc& document = *application.ShowNewDocument(QOxDocument::PartDocument);
    Change(document, [&] {
        const TQuRef<KYxFragment> fragment = KYxComponent::Of(document.GetTQuDb())->GetFragment();
        for (int i = 0; i < kNodes; ++i) {
            // The parameters form chains of ten: n20 is 5 mm, n21 names n20, and so on up to n29,
            // then n30 starts afresh. For n0 the name n-1 is built but not used.
            const std::wstring before = L"n" + std::to_wstring(i - 1);
            TQuRef<KYxReal> parameter;
            Require(fragment->NewUserParameter(L"n" + std::to_wstring(i), i % 10 ? before : L"5 mm",
                                               KYxUnitSimple::Metre, parameter));
        }
    });
    // Handles what the change left in the queue, so that it isn't counted as opening.
    PumpMessages();

    const auto start = std::chrono::steady_clock::now();
    std::chrono::duration<double, std::milli> opening{};
    double writing = 0;
    ModalTurn before = SetModalTurn([&](HWND sheet) { // it is shown, and waits
        opening = std::chrono::steady_clock::now() - start;
        const HWND page = HWND(SendMessage(sheet, PSM_GETCURRENTPAGEHWND, 0, 0));
        writing = Milliseconds([&] { SendMessage(page, WM_COMMAND, ID_NODES_GRAPH_FRAGMENT, 0); });
        SendMessage(sheet, WM_COMMAND, IDCANCEL, 0);
        return true;
    });
    application.GetFrame()->SendMessage(WM_COMMAND, ID_DEBUG_NODES);
    SetModalTurn(std::move(before));
    if (!std::filesystem::exists(std::filesystem::temp_directory_path() / "graphs" / "dep_graph.dot"))
        throw std::runtime_error("the nodes weren't drawn");
    output << kNodes << " nodes: list them " << opening.count() << " ms, write their graph " << writing << " ms\n";
}
