/*
 * Measures plates with a grid of holes in two ways. MeasureShownPlates works in the application
 * with documents on screen, and counts processor time and heap for drilling hole by hole, and
 * processor time for a pattern. MeasurePlate needs only databases: it saves a drilled plate to a
 * file, loads it again and drills one more hole, timed by the clock until the bodies have their
 * triangles. Both place holes through Drill.
 */
#include "benchmarks/PlateBenchmark.h"

#include "Application.h"
#include "KU/Document.h"
#include "Views.h"
#include "Vy-Qoj/Mesh.h"
#include "Windows/Message.h"
#include "Windows/System/Process.h"
#include "ZOSrv/SceneDoc.h"
#include "benchmarks/Benchmark.h"
#include "ky/Part/Part.h"
#include "ky/Part/Pattern.h"
#include "ky/Part/SolidFeature.h"

#include <chrono>
#include <ctime>
#include <filesystem>
#include <malloc.h>

namespace {
constexpr int kHoles = 200, kHolesInRow = 20;

// Up to the triangles with which the part is drawn.
template <class Action> double Measure(const Action& action)
{
    const auto start = std::chrono::steady_clock::now();
    const TQuRef<KYxPart> part = action();
    for (const VYxBODY& body : part->GetSolidModelerBodies())
        vyx::facet_body(body);
    return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
}

// Holes stand 2 cm apart, 20 in a row: hole 43 has column 3 and row 2, so its origin is 7, 5. The
// caller must make the plate large enough, and the part must already have a body, since the first
// one is the target of the cut.
TQuRef<KYxSolidFeature> Drill(const TQuRef<KYxPart>& part, int hole)
{
    TQuRef<KYxSolidFeature> drilled;
    Require(KYxSolidFeature::Create(part,
                                    {.shape = KYxSolidFeature::EShape::Cylinder,
                                     .origin = {1.0 + 2 * (hole % kHolesInRow), 1.0 + 2 * (hole / kHolesInRow), -1},
                                     .dimensions = {L"5 mm", L"3 cm"},
                                     .operation = KYxSolidFeature::EOperation::Cut,
                                     .target = part->GetBodies().front()},
                                    &drilled));
    return drilled;
}

// The work of all processors, in milliseconds, until the view shows what was changed.
template <class Action> double Work(ZOxSceneDoc& document, const Action& action)
{
    // The processor time of the whole process counts, so two threads that are busy for 10 ms each
    // add up to 20 ms, and waiting adds nothing.
    const std::clock_t start = std::clock();
    Change(document, action);
    PumpMessages();
    return 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC;
}

double Heap() // in megabytes
{
    const struct mallinfo2 memory = mallinfo2();
    return double(memory.uordblks + memory.hblkhd) / 1e6;
}

ZOxSceneDoc& ShowPlate(Application& application, const std::wstring& width)
{
    ZOxSceneDoc& document = *application.ShowNewDocument(QOxDocument::PartDocument);
    Work(document, [&] {
        Require(KYxSolidFeature::Create(TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb())),
                                        {.dimensions = {L"40 cm", width, L"1 cm"}}));
    });
    ShowAll(*application.GetView());
    return document;
}
} // namespace

void MeasureShownPlates(Application& application, std::ostream& output)
{
    const auto partOf = [](const ZOxSceneDoc& document) {
        return TQuRefCast<KYxPart>(KYxComponent::Of(document.GetTQuDb()));
    };
    // Taken before the document exists, so both heap figures below are relative to the state
    // without it.
    const double heapBefore = Heap();
    ZOxSceneDoc& drilled = ShowPlate(application, L"12 cm");
    // Hole 111, the last, lies in row 5 at y = 11, which the width of 12 cm still holds.
    constexpr int kMost = 112, kMeasured = 96;
    double drilling = 0;
    for (int hole = 0; hole < kMost; ++hole) {
        const double work = Work(drilled, [&] { Drill(partOf(drilled), hole); });
        // Ten holes count, indices 91 to 100, and their mean smooths single outliers.
        if (hole >= kMeasured - 5 && hole < kMeasured + 5)
            drilling += work / 10;
    }
    output << "hole " << kMeasured << ", shown: " << drilling << " ms of work; with " << kMost << " holes "
           << Heap() - heapBefore << " MB more on the heap";
    application.CloseDocument(&drilled);
    output << ", after closing " << Heap() - heapBefore << " MB; then the process has "
           << double(GetWorkingSetSize()) / 1e6 << " MB\n";

    ZOxSceneDoc& repeated = ShowPlate(application, L"40 cm");
    constexpr int kRows = 20;
    std::vector<TQuRef<KYxFeature>> holes;
    // One hole in each row, all in column 0. The pattern then repeats them along x at the 2 cm
    // that Drill leaves between columns, and only the pattern is timed.
    for (int row = 0; row < kRows; ++row)
        Work(repeated, [&] { holes.push_back(Drill(partOf(repeated), row * kHolesInRow)); });
    const double repeating = Work(repeated, [&] {
        Require(KYxPattern::Create(partOf(repeated), {.features = holes,
                                                      .direction = PkGeVector3d::kXAxis,
                                                      .count = std::to_wstring(kHolesInRow),
                                                      .distance = L"2 cm"}));
    });
    output << "a pattern of " << kHolesInRow << " x " << kRows << " holes: " << repeating << " ms of work\n";
    application.CloseDocument(&repeated);
}

void MeasurePlate(std::ostream& output)
{
    // The process id keeps runs at the same time from writing to one file.
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("plate" + std::to_string(getpid()));
    {
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        Require(KYxSolidFeature::Create(part, {.dimensions = {L"40 cm", L"22 cm", L"1 cm"}}));
        for (int hole = 0; hole < kHoles; ++hole)
            Drill(part, hole);
        Require(database.Save(file));
    }
    // A new database, so that the part comes from the file and not from what was built above.
    TQuDatabase database;
    const double opening = Measure([&] {
        Require(database.Load(file));
        return TQuRefCast<KYxPart>(KYxComponent::Of(database));
    });
    std::filesystem::remove(file);
    const double drilling = Measure([&] {
        const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
        // Index 200 is the first of row 10, at 1, 21, which the 22 cm of the plate still hold.
        Drill(part, kHoles);
        return part;
    });
    output << kHoles << " holes: open the part " << opening << " ms, drill one more " << drilling << " ms\n";
}
