// For tests of families, whose members draw themselves from a seed: some of these still come out wrong.
#pragma once

#include "RandomRun.h"

#include <algorithm>
#include <vector>

// What still goes wrong, with an example or two. Whoever mends it takes out the line.
struct KnownFault
{
    std::string family;
    uint32_t seed;
    const char* what;
};

// Plays the first members of the family, or those that RANDOM_SEEDS names, in KIND/FAMILY/SEED below the folder of the
// run.
template <class Family, class Play>
void RunFamily(const std::string& kind, const Family& family, uint32_t count, const std::vector<KnownFault>& known,
               const Play& play)
{
    RunSeeds(kind + "/" + family.name, count, [&](uint32_t seed) {
        const auto isThis = [&](const KnownFault& each) { return each.family == family.name && each.seed == seed; };
        if (std::ranges::none_of(known, isThis))
            play(family, seed);
    });
}

template <class Family, class Play>
void ExpectStillThere(const std::vector<KnownFault>& known, const std::vector<Family>& families, const Play& play)
{
    for (const KnownFault& fault : known) {
        const auto family = std::ranges::find(families, fault.family, &Family::name);
        ASSERT_NE(family, families.end()) << fault.family;
        EXPECT_THROW(play(*family, fault.seed), Fault) << fault.what << ": no longer, and its line can go";
    }
}
