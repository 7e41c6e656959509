// Ordinary assemblies are put together with Match Interfaces, in any order: each component comes to its place.
//
// A fault names a file with the steps, which ./run plays. With RANDOM_SEEDS="100 50" each family gets 50 other members,
// from the 100th on, and --gtest_filter=*/Drawers takes one family alone.
#include "Bench.h"
#include "Families.h"
#include "KnownFaults.h"
#include "Rules.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Assembly/Assembly.h"

namespace {

void PutTogether(const AssemblyFamily& family, uint32_t seed)
{
    const std::filesystem::path folder = MakeEmptyFolder("assemblies/" + family.name, seed);
    std::ofstream file(folder / "steps");
    Bench bench(folder);
    bench.Play({"part", "size 20 20"}); // drawing would take most of the time
    const auto play = [&](const std::vector<std::string>& steps) {
        for (const std::string& step : steps)
            file << step << "\n";
        file.flush();
        bench.Play(steps);
    };

    Sizes size(seed);
    AssemblyPlan plan;
    family.draw(plan, size);
    play(plan.MakeParts());
    const auto putTogether = [&] {
        play(plan.PutTogether(size));
        ExpectInPlace(plan, *KYxAssembly::Of(bench.GetApplication().GetActiveDocument()->GetTQuDb()));
    };
    putTogether();
    if (plan.TriesAside()) {
        plan.LayAside(size);
        putTogether();
    }
}

const std::vector<KnownFault> kKnownFaults{
    {"Brackets", 53, "put aside, the first one hangs by half of its bolts though there is room for all"},
    {"Drawers", 18, "one lies just below its runner, and comes onto one that is farther"},
    {"Rails", 9, "put aside, one is turned over by its second match"},
};

class Assemblies : public testing::TestWithParam<AssemblyFamily>
{
};

} // namespace

TEST_P(Assemblies, ComponentsComeToTheirPlaces)
{
    RunFamily("assemblies", GetParam(), 1, kKnownFaults, PutTogether);
}
INSTANTIATE_TEST_SUITE_P(Ordinary, Assemblies, testing::ValuesIn(GetAssemblyFamilies()),
                         [](const auto& info) { return info.param.name; });

TEST(KnownFaultsOfAssemblies, AreStillThere)
{
    ExpectStillThere(kKnownFaults, GetAssemblyFamilies(), PutTogether);
}
