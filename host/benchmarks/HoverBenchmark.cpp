/*
 * Times how long 200 cursor moves take over a plate with 100 holes, in three states of the same
 * view. MeasureHovering has MakePlate build the plate and then calls MoveMouse in a step that
 * picks faces and edges, in the measure tool, and in that tool after a click. The order matters,
 * since each run works in the state that the commands before it left.
 */
#include "benchmarks/HoverBenchmark.h"

#include "Application.h"
#include "Command/Measure/Resources.h"
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "VO/SceneView.h"
#include "Views.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "benchmarks/Benchmark.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {
constexpr int kRimsInRow = 10, kRims = kRimsInRow * kRimsInRow, kMoves = 200;

void MakePlate(ZOxSceneDoc& document)
{
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    Require(KYxSolidFeature::Create(part, {.dimensions = {L"20 cm", L"20 cm", L"1 cm"}}));
    // Column and row come from the remainder and the quotient: hole 37 gets column 7 and row 3, so
    // its origin is 15, 7.
    for (int hole = 0; hole < kRims; ++hole)
        Require(
            KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Cylinder,
                                           .origin = {1.0 + 2 * (hole % kRimsInRow), 1.0 + 2 * (hole / kRimsInRow), -1},
                                           .dimensions = {L"5 mm", L"3 cm"},
                                           .operation = KYxSolidFeature::EOperation::Cut,
                                           .target = part->GetBodies().front()}));
}

// From rim to rim, past the faces between them.
double MoveMouse(const VOxSceneView& view)
{
    CRect inside;
    view.GetClientRect(&inside);
    view.ClientToScreen(&inside);
    const double time = Milliseconds([&] {
        for (int i = 0; i < kMoves; ++i) {
            // Steps of 37 and 91 pixels wrap within the middle half of the view. At a width of
            // 800, move 11 gives 407 % 400 = 7, so x is 207 from the left edge.
            SetCursorPos(inside.left + inside.Width() / 4 + i * 37 % (inside.Width() / 2),
                         inside.top + inside.Height() / 4 + i * 91 % (inside.Height() / 2));
            // Mouse moves that wait in a Windows message queue are merged, so each is handled
            // before the next.
            PumpMessages();
        }
    });
    return time / kMoves;
}
} // namespace

void MeasureHovering(Application& application, std::ostream& output)
{
    ZOxSceneDoc& document = *application.ShowNewDocument(QOxDocument::PartDocument);
    Change(document, [&] { MakePlate(document); });
    VOxSceneView& view = *application.GetView();
    ShowAll(view);
    PumpMessages();

    JAxTextCommand::Run(L"Pick 0 faces edges");
    const double picking = MoveMouse(view);
    application.GetFrame()->SendMessage(WM_COMMAND, ID_MEASURE_DISTANCE);
    const double measuring = MoveMouse(view);

    // The plate itself isn't offered again, but the cursor tells that the mouse is on it.
    application.GetFrame()->SendMessage(WM_COMMAND, ID_MEASURE_PART_PRIORITY);
    // Neither call takes a position: the click lands where the last move of MoveMouse left the
    // cursor.
    Input::Press();
    Input::Release();
    PumpMessages();
    const double again = MoveMouse(view);
    output << kRims << " holes: highlight what is under the mouse " << picking << " ms, in the measure tool "
           << measuring << " ms, once all of it is picked there " << again << " ms\n";
}
