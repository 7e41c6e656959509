/*
 * Fills a plate with a thousand notes, drags one of them with simulated mouse input, and prints
 * the mean and the longest time of a step and the mean time of a frame. The drag needs the order
 * of a real one: the view is settled, the mouse moves to the note, presses, moves in steps and
 * releases. Messages are pumped after each input, so that the application has dealt with it before
 * the next one, and within the measured steps this work is what is timed.
 */
#include "benchmarks/AnnotationBenchmark.h"

#include "Application.h"
#include "Jo/DrawTarget.h"
#include "KU/Document.h"
#include "VO/SceneView.h"
#include "Views.h"
#include "Windows/Input.h"
#include "Windows/Message.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/3DAnnotation.h"
#include "benchmarks/Benchmark.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr int kAnnotations = 1000, kRow = 40, kSteps = 50;

double MeasureFrame(VOxSceneView& view) // while the camera turns
{
    constexpr int kFrames = 20;
    view.GetPicture(); // what only the first one has to do
    return Milliseconds([&] {
               for (int i = 0; i < kFrames; ++i) {
                   // The direction differs from frame to frame, so a picture of the last one can't
                   // serve for the next.
                   view.GetGraphicsContext()->GetCamera()->LookAlong({0.02 * i, 0.3, -1}, PkGeVector3d::kZAxis);
                   view.GetPicture();
               }
           }) /
           kFrames;
}
} // namespace

void MeasureAnnotations(Application& application, std::ostream& output)
{
    ZOxSceneDoc& document = *application.ShowNewDocument(QOxDocument::PartDocument);
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    TQuRef<ZEx3DAnnotation> dragged;
    Change(document, [&] {
        // The notes stand 40 to a row in 25 rows, one centimetre apart. The last one is at 39.5
        // and 24.5, so the points span less than the 41 by 26 of the plate.
        Require(KYxSolidFeature::Create(part, {.dimensions = {L"41 cm", L"26 cm", L"2 cm"}}));
        // Each call gets the same reference to fill, so dragged ends up as the last note, N999.
        for (int i = 0; i < kAnnotations; ++i)
            Require(ZEx3DAnnotation::Create(*part, {},
                                            {.state = L"ZEx3daGeneralNoteState",
                                             .text = L"N" + std::to_wstring(i),
                                             .textPoint = {0.5 + i % kRow, 0.5 + i / kRow, 2}},
                                            &dragged));
    });
    VOxSceneView& view = *application.GetView();
    ShowAll(view);
    PumpMessages();
    const PkGePoint3d before = dragged->GetTextPoint();
    // The place on the screen depends on the camera, so it is computed only after ShowAll and the
    // pumping of messages. The point lies a little beside the text point.
    const PkGePoint3d device =
        view.GetGraphicsContext()->GetDrawTarget()->WorldToDevice(before + PkGeVector3d(0.4, 0.1, 0));
    CPoint start(int(std::lround(device.x)), int(std::lround(device.y)));
    view.ClientToScreen(&start);
    Input::Move(start);
    PumpMessages();
    Input::Press();
    PumpMessages();
    double longest = 0, all = 0;
    for (int i = 1; i <= kSteps; ++i) {
        const double step = Milliseconds([&] {
            Input::Move(CPoint(start.x + i, start.y + i));
            PumpMessages();
        });
        // In the first round longest stays 0, but the time still goes into the sum and so into the
        // printed mean.
        longest = i > 1 ? std::max(longest, step) : 0; // the first one begins the drag
        all += step;
    }
    Input::Release();
    PumpMessages();
    // If the press had missed the note, the steps would have measured mere mouse movement, so
    // there is an error instead of numbers.
    if (dragged->GetTextPoint() == before)
        throw std::runtime_error("the annotation hasn't moved");
    output << kAnnotations << " annotations: a step of a drag " << all / kSteps << " ms, the longest " << longest
           << " ms; a frame " << MeasureFrame(view) << " ms\n";
}
