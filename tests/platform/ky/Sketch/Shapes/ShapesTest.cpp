// Ordinary shapes get another size or a constraint, and then their old size back: what neither says stays as it was.
//
// A fault names a file with the steps, which ./run plays. With RANDOM_SEEDS="100 50" each family gets 50 other members
// and changes, from the 100th on.
#include "Draftsman.h"
#include "RandomRun.h"
#include "Rules.h"

namespace {

// Shapes that don't keep what they should. Whoever mends one takes its line out.
const struct
{
    std::string family;
    uint32_t seed;
    const char* what;
} kKnownFaults[] = {
    {"CoverWithWindow", 2, "the window and all bores go along with one that gets another distance"},
    {"NotchedDisc", 1, "the notches leave the middle when they get less deep"},
    {"NotchedDisc", 2, "the disc gets a little larger with wider notches"},
    {"RingWithLug", 1, "the ring gets larger when its lug is nearer"},
    {"RingWithLug", 4, "the same"},
};

void Play(const ShapeFamily& family, uint32_t seed)
{
    const ShapeChange change = MakeUpChange(family, seed);
    Draftsman draftsman(MakeEmptyFolder("shapes/" + family.name, seed) / "steps");
    draftsman.Draw(change.drawn);
    if (!change.value) {
        draftsman.MakeEqual(change.changed);
        return ExpectKept(change, draftsman.Read());
    }
    for (const ShapeSize& held : change.held)
        draftsman.Measure(held, held.Of(change.drawn));
    if (change.isAtOnce) {
        draftsman.Measure(change.changed, *change.value);
        return ExpectKept(change, draftsman.Read());
    }
    const double before = change.changed.Of(change.drawn);
    const TQuRef<KYxReal> size = draftsman.Measure(change.changed, before);
    draftsman.Set(size, *change.value);
    ExpectKept(change, draftsman.Read());
    draftsman.Set(size, before);
    ExpectAsDrawn(change.drawn, draftsman.Read());
}

class Shapes : public testing::TestWithParam<ShapeFamily>
{
};

} // namespace

TEST_P(Shapes, KeepWhatNobodyChanges)
{
    const ShapeFamily& family = GetParam();
    RunSeeds("shapes/" + family.name, 4, [&](uint32_t seed) {
        const bool isKnown = std::ranges::any_of(
            kKnownFaults, [&](const auto& fault) { return fault.family == family.name && fault.seed == seed; });
        try {
            Play(family, seed);
        } catch (const Fault&) {
            if (isKnown)
                return;
            throw;
        }
        if (isKnown)
            throw Fault("it is right now, and no known fault any more");
    });
}
INSTANTIATE_TEST_SUITE_P(Ordinary, Shapes, testing::ValuesIn(GetShapeFamilies()),
                         [](const auto& info) { return info.param.name; });
