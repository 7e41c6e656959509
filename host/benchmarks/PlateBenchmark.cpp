#include "PlateBenchmark.h"

#include "Benchmark.h"
#include "Vy-Qoj/Mesh.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

#include <chrono>
#include <filesystem>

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

void Drill(const TQuRef<KYxPart>& part, int hole)
{
    Require(
        KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Cylinder,
                                       .origin = {1.0 + 2 * (hole % kHolesInRow), 1.0 + 2 * (hole / kHolesInRow), -1},
                                       .dimensions = {L"5 mm", L"3 cm"},
                                       .operation = KYxSolidFeature::EOperation::Cut,
                                       .target = part->GetBodies().front()}));
}
} // namespace

void MeasurePlate(std::ostream& output)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / ("plate" + std::to_string(getpid()));
    {
        TQuDatabase database;
        const TQuRef<KYxPart> part = KYxPart::Create(database);
        Require(KYxSolidFeature::Create(part, {.dimensions = {L"40 cm", L"22 cm", L"1 cm"}}));
        for (int hole = 0; hole < kHoles; ++hole)
            Drill(part, hole);
        Require(database.Save(file));
    }
    TQuDatabase database;
    const double opening = Measure([&] {
        Require(database.Load(file));
        return TQuRefCast<KYxPart>(KYxComponent::Of(database));
    });
    std::filesystem::remove(file);
    const double drilling = Measure([&] {
        const TQuRef<KYxPart> part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
        Drill(part, kHoles);
        return part;
    });
    output << kHoles << " holes: open the part " << opening << " ms, drill one more " << drilling << " ms\n";
}
