/*
 * Places one plate 10,000 times in an assembly and times the placing, picks of its faces and a
 * change of its width. The plate's document is made first and the assembly's second, so that
 * GetView then gives the view of the assembly. Picks run before the in-place edit begins, so they
 * meet plates of the first width.
 */
#include "benchmarks/OccurrenceBenchmark.h"

#include "Application.h"
#include "JAxShared/TextCommand.h"
#include "KU/Document.h"
#include "KU/SelectionFilter.h"
#include "KU/SelectionSet.h"
#include "QvSrv/Assembly/InPlaceEdit.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "VO/SceneView.h"
#include "VOData/FilterItem.h"
#include "Views.h"
#include "Windows/Message.h"
#include "ZOSrv/DocManager.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "benchmarks/Benchmark.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {
constexpr int kInRow = 100, kOccurrences = kInRow * kInRow;

void Fill(const TQuRef<KYxAssembly>& assembly, const ZOxSceneDoc& plate)
{
    const auto keepsOpen = KAxUtil::GetDocManager()->KeepOpen(plate);
    for (int i = 0; i < kOccurrences; ++i) {
        const TQuRef<KYxComponentInstance> instance = assembly->NewInstance({}, L"Plate");
        // Pitches of 6 and 5 cm leave gaps of 2 cm between plates of 4 by 3 cm. Occurrence 203
        // gets column 3 and row 2, so it stands at 18, 10.
        instance->SetPosition(PkGeMatrix3d().setToTranslation({6.0 * (i % kInRow), 5.0 * (i / kInRow), 0}));
        instance->Resolve(KYxComponent::Of(plate.GetTQuDb()), keepsOpen);
    }
    // Once for all instances, not after each.
    Require(assembly->Update());
}
} // namespace

void MeasureOccurrences(Application& application, std::ostream& output)
{
    ZOxSceneDoc& plate = *application.ShowNewDocument(QOxDocument::PartDocument);
    Change(plate, [&] {
        Require(KYxSolidFeature::Create(TQuRefCast<KYxPart>(KYxComponent::Of(plate.GetTQuDb())),
                                        {.dimensions = {L"4 cm", L"3 cm", L"2 cm"}}));
    });
    ZOxSceneDoc& document = *application.ShowNewDocument(QOxDocument::AssemblyDocument);
    const auto assembly = TQuRefCast<KYxAssembly>(KYxComponent::Of(document.GetTQuDb()));
    VOxSceneView& view = *application.GetView();
    const double placing = Milliseconds([&] {
        Change(document, [&] { Fill(assembly, plate); });
        ShowAll(view);
        PumpMessages();
    });

    ZOxSelectionFilter faces;
    faces.Add(MakeCounted<VOxTypeFilterItem>(typeid(QIxFaceSelection), 0u, true));
    constexpr int kPicks = 1000;
    size_t hits = 0;
    const double picking = Milliseconds([&] {
        for (int i = 0; i < kPicks; ++i) {
            const auto picked = MakeCounted<ZOxSelectionSet>();
            // Aims at the middle of a plate's upper face: pick 3 takes column 11 and row 73, so
            // 68, 366.5. Both remainders repeat after 100 picks, so 100 plates are aimed at ten
            // times each.
            view.Select(PkGePoint3d(6.0 * (i * 37 % kInRow) + 2, 5.0 * (i * 91 % kInRow) + 1.5, 2), picked, &faces);
            hits += picked->GetCount();
        }
    });

    // Beginning the edit isn't part of the time measured for the change.
    Require(QVxInPlaceEdit::Begin(document, KYxOccurrencePath({assembly->GetInstances().front()})));
    PumpMessages();
    const double change = Milliseconds([] {
        JAxTextCommand::Run(L"QVxEditParameter d0 \"5 cm\"");
        PumpMessages();
    });
    output << kOccurrences << " occurrences of a plate: place and show them " << placing << " ms, pick a face "
           << picking / kPicks << " ms (" << double(hits) / kPicks << " hits), show a new width " << change << " ms\n";
}
