// Features that repeat others, the end marker, bodies that were taken over, and the cuts of assemblies.
#include "Vy-Qoj/BodyArchive.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Browser/BrowserUtil.h"
#include "ky/Part/BaseSolidFeature.h"
#include "ky/Part/Part.h"
#include "ky/Part/Pattern.h"
#include "ky/Part/SolidFeature.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "ky/WorkFeature/WorkReference.h"

#include <filesystem>
#include <numbers>

namespace {
// Each test gets a new part. Its parameters are named d0, d1 and so on in the order of creation,
// and a box takes three, so the number in a call of Set depends on the features made before it:
// another box at the start shifts those behind it.
class History : public testing::Test
{
protected:
    using Operation = KYxSolidFeature::EOperation;

    TQuRef<KYxFeature> AddBox(const PkGePoint3d& corner, const std::vector<std::wstring>& sizes,
                              Operation operation = Operation::NewBody)
    {
        // Apart from new bodies, a box works on the part's first body; at(0) is evaluated only for
        // those and throws if there is none.
        TQuRef<KYxSolidFeature> feature;
        const JAxResult result =
            KYxSolidFeature::Create(part,
                                    {.origin = corner,
                                     .dimensions = sizes,
                                     .operation = operation,
                                     .target = operation == Operation::NewBody ? nullptr : part->GetBodies().at(0)},
                                    &feature);
        EXPECT_TRUE(result.IsOk());
        return feature;
    }
    JAxResult Set(const wchar_t* name, const wchar_t* text)
    {
        const auto parameter = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(name));
        const JAxResult result = parameter->SetEquation(text);
        return result.IsOk() ? part->Update() : result;
    }
    static double VolumeOf(const KYxPart& part)
    {
        double sum = 0;
        for (const VYxBODY& body : part.GetSolidModelerBodies())
            sum += vyx::get_mass_properties(body).volume;
        // Rounded to six places so that the tests can compare with EXPECT_EQ.
        return std::round(sum * 1e6) / 1e6;
    }
    double Volume() const { return VolumeOf(*part); }

    TQuDatabase database;
    // Made from the database, so it has to stay declared after it; that also makes it go first.
    TQuRef<KYxPart> part = KYxPart::Create(database);
};
} // namespace

TEST_F(History, APatternRepeatsWhatWasJoinedAndCut)
{
    const TQuRef<KYxFeature> plate = AddBox({0, 0, 0}, {L"12 cm", L"3 cm", L"2 cm"});
    const TQuRef<KYxFeature> pin = AddBox({1, 1, 2}, {L"1 cm", L"1 cm", L"1 cm"}, Operation::Join);
    const TQuRef<KYxFeature> slot = AddBox({2, 1, 1}, {L"5 mm", L"1 cm", L"1 cm"}, Operation::Cut);
    TQuRef<KYxPattern> pattern;
    ASSERT_TRUE(
        KYxPattern::Create(part, {.features = {pin, slot}, .count = L"3", .distance = L"4 cm"}, &pattern).IsOk());
    // The plate has 12 * 3 * 2 = 72, the three pins add 1 each, and the three slots take 0.5 each.
    EXPECT_EQ(Volume(), 72 + 3 - 1.5);
    ASSERT_TRUE(Set(L"d3", L"5 mm").IsOk()); // the length of the pin
    EXPECT_EQ(Volume(), 72 + 1.5 - 1.5);
    // Plate, pin and slot used d0 to d8, so d9 is the pattern's count.
    ASSERT_TRUE(Set(L"d9", L"2").IsOk());
    EXPECT_EQ(Volume(), 72 + 1 - 1);
    EXPECT_TRUE(Set(L"d9", L"0").IsError());

    EXPECT_TRUE(KYxPattern::Create(part, {.features = {pattern}, .count = L"2", .distance = L"1 cm"}).IsError());
    EXPECT_TRUE(KYxPattern::Create(part, {.count = L"2", .distance = L"1 cm"}).IsError());
    EXPECT_EQ(PatternUtil::IsFeatureValidForPattern(*plate, true), PatternUtil::Valid);
}

TEST_F(History, ASketchLosesItsFaceToASolidThatLeavesOnlyWhatItCovers)
{
    AddBox({0, 0, 0}, {L"4 cm", L"3 cm", L"2 cm"});
    // This one reaches from -1 to 3 in z and the plate from 0 to 2, so the top that remains at 2
    // comes from the plate.
    AddBox({1, 1, -1}, {L"1 cm", L"1 cm", L"4 cm"}, Operation::Intersect);
    const VYxFACE top = std::ranges::max(vyx::get_all_faces(part->GetSolidModelerBodies().at(0)), {},
                                         [](const VYxFACE& each) { return vyx::average_point(each).z; });
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {part->GetBodies().at(0), top.GetId()}, &sketch).IsOk());
    // d5 is the height of the second box. At 2 cm it ends at z = 1 and makes the top itself, so
    // the sketch's face is gone; at 5 cm it ends at 4 and the plate's top is back. The loss comes
    // first, because the sketch has to find its face again afterwards.
    for (const auto& [height, isThere] : {std::pair(L"2 cm", false), {L"5 cm", true}}) {
        Set(L"d5", height);
        EXPECT_EQ(sketch->IsHealthy(), isThere) << ToUtf8(height);
    }
}

TEST_F(History, APatternAddsToTheBodyThatItsOwnWasJoinedTo)
{
    const auto join = [&](const PkGePoint3d& corner, const wchar_t* length) {
        TQuRef<KYxSolidFeature> solid;
        EXPECT_TRUE(KYxSolidFeature::Create(part,
                                            {.origin = corner,
                                             .dimensions = {length, L"1 cm", L"1 cm"},
                                             .operation = Operation::Join,
                                             .findsTarget = true},
                                            &solid)
                        .IsOk());
        return solid;
    };
    AddBox({5, 0, 0}, {L"4 cm", L"1 cm", L"1 cm"});
    AddBox({0, 0, 0}, {L"1 cm", L"1 cm", L"1 cm"});
    const TQuRef<KYxFeature> pin = join({0, 0, 1}, L"1 cm");
    // Fills the gap from x = 1 to 5, which makes one body of two. The pin had joined the smaller
    // one, so the pattern has to find out what became of its target.
    join({1, 0, 0}, L"4 cm");
    ASSERT_EQ(part->GetSolidModelerBodies().size(), 1u);
    EXPECT_TRUE(KYxPattern::Create(
                    part, {.features = {pin}, .direction = PkGeVector3d::kZAxis, .count = L"2", .distance = L"3 cm"})
                    .IsOk());
    EXPECT_EQ(Volume(), 11) << "also where it touches nothing";
}

TEST_F(History, NothingBehindTheEndMarkerIsComputed)
{
    AddBox({0, 0, 0}, {L"4 cm", L"3 cm", L"2 cm"});
    const TQuRef<KYxFeature> boss = AddBox({0, 0, 2}, {L"1 cm", L"1 cm", L"d0 / 4"}, Operation::Join);
    const TQuRef<KYxFeature> other = AddBox({9, 0, 0}, {L"1 cm", L"1 cm", L"1 cm"});
    ASSERT_EQ(Volume(), 26);

    // The marker comes to stand before the boss, so the boss and the other box drop out and 24
    // remain.
    ASSERT_TRUE(part->MoveEndTo(boss).IsOk());
    EXPECT_EQ(Volume(), 24);
    EXPECT_EQ(part->GetStopNode(), boss);
    EXPECT_FALSE(KYxBrowserUtil::IsAnyNodeAboveStopNode(other));
    // Lengthens the plate to 48. By its equation the boss would now be 2 high, but it is behind
    // the marker and keeps the result it had: 24 + 1.
    ASSERT_TRUE(Set(L"d0", L"8 cm").IsOk());
    EXPECT_NEAR(vyx::get_mass_properties(boss->GetResult()).volume, 25, 1e-6) << "as it was";
    const TQuRef<KYxFeature> pin = AddBox({7, 0, 2}, {L"1 cm", L"1 cm", L"1 cm"}, Operation::Join);
    EXPECT_EQ(Volume(), 49);
    EXPECT_EQ(pin->GetPrevious(), part->GetAllFeatures().front()) << "it stands before the marker";
    EXPECT_EQ(boss->GetPrevious(), pin);
    EXPECT_EQ(other->GetPrevious(), boss);

    // An empty node takes the marker away. Now the boss follows its equation, 8 / 4 = 2, and adds
    // to the plate with the pin.
    ASSERT_TRUE(part->MoveEndTo({}).IsOk());
    EXPECT_EQ(Volume(), 48 + 2 + 1 + 1);
    EXPECT_FALSE(part->GetStopNode());
    ASSERT_TRUE(Set(L"d4", L"2 cm").IsOk());
    EXPECT_EQ(Volume(), 48 + 4 + 1 + 1) << "those that came back build on what was added";
}

TEST_F(History, BodiesThatWereTakenOverAreKeptForGood)
{
    AddBox({0, 0, 0}, {L"4 cm", L"3 cm", L"2 cm"});
    ASSERT_TRUE(KYxSolidFeature::Create(part, {.shape = KYxSolidFeature::EShape::Hole,
                                               .origin = {2, 1.5, 2},
                                               .axis = {0, 0, -1},
                                               .dimensions = {L"5 mm", L"2 cm", L"1 cm", L"5 mm"},
                                               .operation = Operation::Cut,
                                               .target = part->GetBodies().at(0)})
                    .IsOk());
    const VYxBODY body = part->GetBodies().at(0)->GetGeometry();
    const uint64_t owner = 7;
    // Faces are compared by their place in the body, so writing and reading must keep both order
    // and ids.
    const VYxBODY read = vyx::read_bodies(vyx::write_bodies({&body, 1}), {&owner, 1}).at(0);
    for (size_t i = 0; i < vyx::get_all_faces(body).size(); ++i)
        EXPECT_EQ(vyx::get_face_at(read, i).GetId(), vyx::get_face_at(body, i).GetId());

    TQuDatabase copyFile;
    const TQuRef<KYxPart> copy = KYxPart::Create(copyFile);
    TQuRef<KYxBaseSolidFeature> base;
    ASSERT_TRUE(KYxBaseSolidFeature::Create(copy, body, &base).IsOk());
    EXPECT_EQ(VolumeOf(*copy), Volume());
    // The plate grows by 1 * 3 * 2 = 6. The copy holds the geometry it was given and stays 6
    // behind until SetGeometry hands it the new one.
    ASSERT_TRUE(Set(L"d0", L"5 cm").IsOk());
    EXPECT_NEAR(VolumeOf(*copy), Volume() - 6, 1e-6);
    ASSERT_TRUE(base->SetGeometry(part->GetBodies().at(0)->GetGeometry()).IsOk() && copy->Update().IsOk());
    EXPECT_EQ(VolumeOf(*copy), Volume());
}

TEST_F(History, AnAssemblyCutsItsComponentsWhereTheyStand)
{
    AddBox({0, 0, 0}, {L"4 cm", L"3 cm", L"2 cm"});
    TQuDatabase file;
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    std::vector<TQuRef<KYxComponentInstance>> instances;
    // The plates cover x from 0 to 4, 4 to 8 and 20 to 24. The profile from 3 to 5 takes 1 * 3 * 1
    // from the first and the second and misses the third, hence two cuts and 21 each.
    for (const double x : {0., 4., 20.}) {
        instances.push_back(assembly->NewInstance({}, L"Plate"));
        instances.back()->SetPosition(PkGeMatrix3d().setToTranslation({x, 0, 0}));
        instances.back()->Resolve(part, nullptr);
    }
    TQuRef<KYxAssemblyFeatureExtrusion> cut;
    const std::vector<PkGePoint3d> profile{{3, 0, 1}, {5, 0, 1}, {5, 3, 1}, {3, 3, 1}};
    ASSERT_TRUE(KYxAssemblyFeatureExtrusion::Create(assembly, {.profile = profile, .length = L"1 cm"}, &cut).IsOk());
    ASSERT_EQ(cut->GetCuts().size(), 2u);
    const TQuRef<KYxBody> body = part->GetBodies().at(0);
    const auto volume = [&](size_t i) {
        const VYxBODY result = cut->GetCutBody(KYxOccurrencePath({instances[i]}), *body);
        return result ? std::round(vyx::get_mass_properties(result).volume * 1e6) / 1e6 : 0;
    };
    EXPECT_EQ(volume(0), 21);
    EXPECT_EQ(volume(1), 21);
    EXPECT_EQ(Volume(), 24) << "the part stays whole";

    // Now 0.5 of the profile's width reaches into the second plate: 24 - 1.5.
    instances[1]->SetPosition(PkGeMatrix3d().setToTranslation({4.5, 0, 0}));
    ASSERT_TRUE(assembly->Update().IsOk());
    EXPECT_EQ(volume(1), 22.5);
    EXPECT_TRUE(KYxAssemblyFeatureExtrusion::Create(
                    assembly, {.profile = {{50, 0, 0}, {51, 0, 0}, {51, 1, 0}}, .length = L"1 cm"})
                    .IsError());
}

TEST_F(History, ACutFollowsTheOutlineOfItsSketch)
{
    AddBox({0, 0, 0}, {L"4 cm", L"3 cm", L"2 cm"});
    TQuDatabase file;
    const TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    const TQuRef<KYxComponentInstance> plate = assembly->NewInstance({}, L"Plate");
    plate->Resolve(part, nullptr);
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(assembly, {.node = assembly->GetOriginFeatures()[2]}, &sketch).IsOk());
    const auto a = sketch->NewPoint({1, 1}), b = sketch->NewPoint({2, 1}), c = sketch->NewPoint({1, 2});
    sketch->NewLine(sketch->NewPoint({0, 0}), a); // leads nowhere
    sketch->NewLine(a, b);
    // Runs against the line from a to b, so the outline can't depend on lines that follow each
    // other in one direction.
    const TQuRef<KYxLine2> slope = sketch->NewLine(c, b);
    TQuRef<KYxAssemblyFeatureExtrusion> cut;
    // The side from c to a is still missing, so there is no closed outline and creation has to
    // fail.
    EXPECT_TRUE(KYxAssemblyFeatureExtrusion::Create(assembly, {.length = L"1 cm", .sketch = sketch}).IsError());
    sketch->NewLine(a, c);
    ASSERT_TRUE(KYxAssemblyFeatureExtrusion::Create(assembly, {.length = L"1 cm", .sketch = sketch}, &cut).IsOk());
    const auto volume = [&] { return vyx::get_mass_properties(cut->GetCuts().at(0).result).volume; };
    EXPECT_NEAR(volume(), 23.5, 1e-6);

    // The triangle grows from 0.5 to 1, and the cut follows without a call of Update here.
    ASSERT_TRUE(sketch->Drag(b, {3, 1}).IsOk());
    EXPECT_NEAR(volume(), 23, 1e-6);
    ASSERT_TRUE(sketch->Delete(slope).IsOk());
    EXPECT_NEAR(volume(), 23, 1e-6) << "until there is another outline";
    const auto d = sketch->NewPoint({3, 2});
    sketch->NewLine(b, d);
    sketch->NewLine(d, c);
    ASSERT_TRUE(assembly->Update().IsOk());
    EXPECT_NEAR(volume(), 22, 1e-6);

    // A pin stays in the middle, also where the plate is turned, and when the sketch is gone.
    sketch->NewCircle(sketch->NewPoint({2, 1.5}), 0.25);
    // The turn is about the plate's own middle, (2, 1.5), so the plate covers x from 0.5 to 3.5
    // and y from -0.5 to 3.5 and still holds the outline whole. The pin left standing in the cut
    // has pi * 0.25 * 0.25 = pi / 16.
    plate->SetPosition(PkGeMatrix3d().setToRotation(std::numbers::pi / 2, PkGeVector3d::kZAxis, {2, 1.5, 0}));
    ASSERT_TRUE(assembly->Update().IsOk());
    const double area = 2 - std::numbers::pi / 16;
    EXPECT_NEAR(volume(), 24 - area, 1e-6);
    ASSERT_TRUE(assembly->DeleteFeature(sketch).IsOk());
    // This d0 belongs to the assembly and is the cut's length, not the plate's d0 in its part.
    // Without the sketch the cut keeps its last outline and can still change its depth.
    const auto length = TQuRefCast<KYxReal>(assembly->GetFragment()->FindVariable(L"d0"));
    ASSERT_TRUE(length->SetEquation(L"5 mm").IsOk());
    ASSERT_TRUE(assembly->Update().IsOk());
    EXPECT_NEAR(volume(), 24 - area / 2, 1e-6);
    EXPECT_TRUE(cut->HasLostSource());
}
