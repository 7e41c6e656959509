// Measures how long a long text with many formats takes from the editor into the model.
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmTextEdit.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "MFC/App.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Text/String.h"
#include "tqu/Owned.h"

#include <chrono>

namespace {

// Milliseconds.
double MeasureText(ZOxSceneDoc& document, int length, int changes)
{
    // The owner refers to the state, and the editor to the owner and the control. The declarations
    // follow that order, so each object outlives those that use it.
    CMTextEditorState state;
    QVxStubRichEditOwnerIF owner(AfxGetMainWnd(), &state);
    CPelmTextEdit control;
    CMTextEditorDialog editor(&owner, &control);
    control.SetParentDialog(&editor);
    control.Create(WS_CHILD | ES_MULTILINE, {0, 0, 400, 300}, AfxGetMainWnd(), 1);
    QVxRichEditUtil::InitializeRichEditControlTextStyle(control, {}, &document, 1);
    control.ReplaceSel(std::wstring(length, L'x').c_str());
    CHARFORMAT2W format;
    format.dwMask = CFM_BOLD;
    format.dwEffects = CFE_BOLD;
    // Every second run becomes bold. With 8000 letters and 250 changes a run has 32 letters and
    // the loop starts at 0, 64, 128 and so on, which makes 125 bold runs. Changes has to lie
    // between 1 and length: 0 would divide by zero, and more than length would give an empty run
    // and a loop without end.
    const int run = length / changes;
    for (int start = 0; start < length; start += 2 * run)
        control.SetCharFormat({start, start + run}, format);

    const TQuOwned<KYxString> text(TQuNew<KYxString>(document.GetTQuDb().TransientSegment()));
    // Only the conversion is timed; filling the control and destroying its window stay outside.
    const auto start = std::chrono::steady_clock::now();
    QVxRichEditUtil::UpdateKYxStringFromRichEditControl(control, document, *text, false);
    const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - start;
    control.DestroyWindow();
    return time.count();
}

class MeasureTextsCommand : public JAxTextCommand
{
public:
    MeasureTextsCommand() : JAxTextCommand(L"MeasureTexts", L"Measures how long texts take into the model.") {}

protected:
    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // The cast to a reference throws if the application is of another class.
        auto& application = dynamic_cast<ZOxApp&>(*AfxGetApp());
        ZOxSceneDoc* document = application.NewDocument(QOxDocument::PartDocument);
        std::wstring report;
        for (const int length : {8'000, 32'000}) {
            // 250 formats for 8000 letters and 1000 for 32000: the density stays the same, so the
            // two times show how the cost grows with length alone.
            const int changes = length / 32;
            report += FormatText(L"%d characters, %d formats: %.1f ms\r\n",
                                 {length, changes, MeasureText(*document, length, changes)});
        }
        application.CloseDocument(document);
        return report;
    }
} s_measureTextsCommand;

} // namespace
