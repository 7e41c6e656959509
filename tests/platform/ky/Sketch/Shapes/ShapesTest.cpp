// Ordinary shapes get another size or a constraint, and then their old size back: what neither says stays as it was.
//
// A fault names a file with the steps, which ./run plays. With RANDOM_SEEDS="100 50" each family gets 50 other members
// and changes, from the 100th on; build/test/bin/test.platform.ky.Sketch.Shapes --gtest_filter=*Beam takes that family
// alone.
#include "Draftsman.h"
#include "KnownFaults.h"
#include "Rules.h"

namespace {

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

const std::vector<KnownFault> kKnownFaults{
    {"Bearing", 11, "the housing gets wider when its foot does"},
    {"BentChannel", 4, "a bend gets narrower when the leg beside it gets longer"},
    {"BentChannel", 12, "sides lean when a leg is measured over the end of the sheet"},
    {"Channel", 19, "longer legs take from the web between them"},
    {"Cover", 8, "the plate moves when one of its bores gets another distance from the edge"},
    {"CoverWithWindow", 2, "the window goes along with such a bore"},
    {"KeyedBore", 9, "the bore gets larger with a deeper key"},
    {"Rail", 6, "shorter lips take from the webs beside them"},
    {"RingWithLug", 1, "the ring changes its radius, and its lug doesn't move"},
    {"RingWithLug", 4, "the same"},
    {"TwoWindows", 27, "one window takes the room of the other"},
    {"Window", 84, "one wall gets as thin as a hair when the other has a size and the plate gets narrower"},
    {"WidelyBentStrip", 3, "the bend gets wider when the legs get shorter"},
};

class Shapes : public testing::TestWithParam<ShapeFamily>
{
};

} // namespace

TEST_P(Shapes, KeepWhatNobodyChanges)
{
    RunFamily("shapes", GetParam(), 4, kKnownFaults, Play);
}
INSTANTIATE_TEST_SUITE_P(Ordinary, Shapes, testing::ValuesIn(GetShapeFamilies()),
                         [](const auto& info) { return info.param.name; });

TEST(KnownFaultsOfShapes, AreStillThere)
{
    ExpectStillThere(kKnownFaults, GetShapeFamilies(), Play);
}
