/*
 * Times how long the styles editor takes to appear, once for a new part and once for a new
 * drawing. The editor is modal, so the handler given to SetModalTurn stops the time and cancels
 * it, and only then does the command return.
 */
#include "benchmarks/StylesEditorBenchmark.h"

#include "Application.h"
#include "Command/Document/Resources.h"
#include "Control/Styles/Resources.h"
#include "KU/Document.h"
#include "Windows/Message.h"
#include "Windows/Question.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "benchmarks/Benchmark.h"

namespace {

double MeasureOpening(Application& application, int documentType)
{
    application.ShowNewDocument(documentType);
    // Work left from showing the document is done before the clock starts.
    PumpMessages();
    const auto start = std::chrono::steady_clock::now();
    std::chrono::duration<double, std::milli> opening{};
    ModalTurn before = SetModalTurn([&](HWND editor) { // it is shown, and waits
        opening = std::chrono::steady_clock::now() - start;
        SendMessage(editor, WM_COMMAND, IDC_STYLES_CANCEL, 0);
        return true;
    });
    application.GetFrame()->SendMessage(WM_COMMAND, ID_EDIT_STYLES);
    SetModalTurn(std::move(before));
    // Zero is the value it started with, so the handler was never called.
    if (opening.count() == 0)
        throw std::runtime_error("the styles editor hasn't opened");
    return opening.count();
}

} // namespace

void MeasureStylesEditor(Application& application, std::ostream& output)
{
    const double part = MeasureOpening(application, QOxDocument::PartDocument),
                 drawing = MeasureOpening(application, QOxDocument::DrawingDocument);
    output << "open it for a part " << part << " ms, for a drawing " << drawing << " ms\n";
}
