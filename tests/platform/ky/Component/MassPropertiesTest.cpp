/*
 * Compares computed mass properties with values worked out by hand, from single shapes through
 * parts to nested assemblies. A request goes to the QOxMassProp interface of a database, which
 * measures the geometry, applies material and the user's own values, and returns a State that also
 * tells where a value came from. An assembly asks the documents of its components on the way, so
 * results are kept per document and go out of date separately. Lengths are in cm, and without a
 * material the mass equals the volume.
 */
#include "ky/Component/MassProperties.h"
#include "KU/MaterialStyle.h"
#include "KU/TavrineUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Modeling.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/AssemblyFeature.h"
#include "ky/Assembly/PlaceholderComponent.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/TxnMgr.h"

#include <filesystem>
#include <numbers>

using std::numbers::pi;

namespace {
using State = VYxMassPropState;
using Requestor = VYxMassPropRequestor;
using Shape = KYxSolidFeature::EShape;

QOxMassProp& MassPropOf(const TQuDatabase& database)
{
    return *TQu::InterfaceSet(database).Find<QOxMassProp>(JAxGuidForQOxMassProp);
}

// A solid of 0 stands for the whole document; another number is the node id of one body. The
// helper expects success, so a test that wants an error calls the interface itself.
State Compute(const TQuDatabase& database, const Requestor& requestor = {}, uint32_t solid = 0)
{
    State state;
    EXPECT_TRUE(MassPropOf(database).Compute(requestor, state, solid).IsOk());
    return state;
}

// Adds a material and makes it the default of the document, which gives its density to bodies that
// have none of their own.
void GiveMaterial(TQuDatabase& database, double density)
{
    const auto collection = KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_MaterialCollection);
    const TQuRef<ZOxStyle> material = collection->AddStyle(L"Material" + std::to_wstring(density));
    TQuRefCast<ZOxMaterialStyle>(material)->SetAsset(KUxTavrineUtil::MakeMaterial(material->GetStyleName(), density));
    collection->SetDefaultStyle(material);
}

// A box of 4 × 3 × 2 cm, and an assembly that shows it as it is, and turned a quarter at (10, 0, 0).
class MassProperties : public testing::Test
{
protected:
    MassProperties()
    {
        AddBox({0, 0, 0}, L"4 cm", L"3 cm", L"2 cm");
        PkGeMatrix3d turned;
        // The translation is set after the rotation and replaces only the shift, so the quarter
        // turn stays. B then covers x from 7 to 10 and y from 0 to 4.
        turned.setToRotation(pi / 2, PkGeVector3d::kZAxis).setTranslation({10, 0, 0});
        a = Place(L"A", {});
        b = Place(L"B", turned);
    }

    void AddBox(const PkGePoint3d& origin, const wchar_t* x, const wchar_t* y, const wchar_t* z)
    {
        ASSERT_TRUE(
            KYxSolidFeature::Create(part, {.shape = Shape::Box, .origin = origin, .dimensions = {x, y, z}}).IsOk());
    }
    TQuRef<KYxComponentInstance> Place(const wchar_t* name, const PkGeMatrix3d& position)
    {
        const auto instance = assembly->NewInstance(name, L"Part");
        instance->SetPosition(position);
        instance->Resolve(part, nullptr);
        return instance;
    }
    // The new length has to travel in this order: the part rebuilds its body, the assembly is told
    // that the document changed, and only then can its update take the new shape over.
    void SetLength(const wchar_t* text)
    {
        // The first dimension of the first box, its size along x.
        ASSERT_TRUE(TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d0"))->SetEquation(text).IsOk());
        ASSERT_TRUE(part->Update().IsOk());
        assembly->ComponentChanged(file);
        ASSERT_TRUE(assembly->Update().IsOk());
    }

    // The databases are declared ahead of the objects that live in them, so they are created first
    // and destroyed last.
    TQuDatabase file, assemblyFile;
    TQuRef<KYxPart> part = KYxPart::Create(file);
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(assemblyFile);
    TQuRef<KYxComponentInstance> a, b;
};
} // namespace

TEST(MassPropertiesOfShapes, AreAsExactAsTheyClaim)
{
    constexpr PkGePoint3d kBase{1, 2, 3};
    constexpr PkGeVector3d kUp{0, 0, 1};
    struct Case
    {
        const char* name;
        VYxBODY body;
        double volume, area;
        PkGePoint3d center;
        double moments[3];
    };
    const double cone = pi * 4 * 6 / 3, torus = 2 * pi * pi * 5;
    // The expected values come from the textbook formulas, with moments about the shape's own
    // centre at density 1. For the box of 4 × 3 × 2, the moment about x is 24 · (3² + 2²) / 12 =
    // 26. The cone's centre lies a quarter of its height above the base, at 3 + 6 / 4 = 4.5.
    const Case cases[] = {
        {"box", vyx::create_box(kBase, {5, 5, 5}), 24, 52, {3, 3.5, 4}, {24 * 13 / 12.0, 24 * 20 / 12.0, 50}},
        {"cylinder",
         vyx::create_cylinder(kBase, kUp, 2, 6),
         24 * pi,
         32 * pi,
         {1, 2, 6},
         {24 * pi * 4, 24 * pi * 4, 24 * pi * 2}},
        {"sphere",
         vyx::create_sphere(kBase, 3),
         36 * pi,
         36 * pi,
         kBase,
         {36 * pi * 3.6, 36 * pi * 3.6, 36 * pi * 3.6}},
        {"cone",
         vyx::create_cone(kBase, kUp, 2, 0, 6),
         cone,
         pi * 2 * (2 + std::sqrt(40.0)),
         {1, 2, 4.5},
         {cone * 3 / 80 * 52, cone * 3 / 80 * 52, cone * 1.2}},
        {"torus",
         vyx::create_torus(kBase, kUp, 5, 1),
         torus,
         4 * pi * pi * 5,
         kBase,
         {torus * (0.5 * 25 + 0.625), torus * (0.5 * 25 + 0.625), torus * 25.75}},
    };
    const double accuracy = Requestor::GetReqAccuracy(Requestor::kAccuracyLevels);
    for (const Case& each : cases) {
        SCOPED_TRACE(each.name);
        const vyx::MassProperties found = vyx::get_mass_properties(each.body);
        EXPECT_LE(found.volumeError, accuracy);
        EXPECT_LE(found.areaError, accuracy);
        // The claimed error is relative, so it is scaled by the expected value. The floor of 1e-9
        // leaves room for rounding where a shape claims to be exact.
        EXPECT_NEAR(found.volume, each.volume, each.volume * std::max(found.volumeError, 1e-9));
        EXPECT_NEAR(found.area, each.area, each.area * std::max(found.areaError, 1e-9));
        EXPECT_LT(found.center.distanceTo(each.center), 1e-3);
        for (int axis = 0; axis < 3; ++axis)
            EXPECT_NEAR(found.inertia[axis][axis], each.moments[axis], 2 * each.moments[axis] * accuracy);
    }
}

TEST_F(MassProperties, OfAnAssemblyAddUpItsComponentsWhereTheyStand)
{
    GiveMaterial(file, 2.5);
    const State one = Compute(file), both = Compute(assemblyFile);
    EXPECT_NEAR(one.mass, 60, 1e-9);
    EXPECT_NEAR(both.mass, 120, 1e-9);
    EXPECT_NEAR(both.area, 104, 1e-9);
    // A's centre is (2, 1.5, 1), B's (8.5, 2, 1).
    EXPECT_LT(both.center.distanceTo({5.25, 1.75, 1}), 1e-9);
    const double apart = 3.25, aside = 0.25;
    // One box of mass 60 has 60 · 13 / 12 = 65 about x and 60 · 20 / 12 = 100 about y. The quarter
    // turn swaps these for B, so both sums are 165. Each box also lies 3.25 along x and 0.25 along
    // y from the common centre, which adds 120 · 0.25² = 7.5 about x and 120 · 3.25² = 1267.5
    // about y.
    EXPECT_NEAR(both.inertia[0][0], 65 + 100 + 120 * aside * aside, 1e-6);
    EXPECT_NEAR(both.inertia[1][1], 100 + 65 + 120 * apart * apart, 1e-6);
    // Products of inertia are negative here because the two offsets have the same sign for either
    // box.
    EXPECT_NEAR(both.inertia[0][1], -120 * apart * aside, 1e-6);

    // In its place, and in its own document.
    State placed;
    ASSERT_TRUE(KYxOccurrenceMassProps::Compute(KYxOccurrencePath({b}), {}, placed).IsOk());
    // B's long side runs along y in the assembly, so the moment about x is the 100 that the part
    // has about y.
    EXPECT_NEAR(placed.inertia[0][0], 100, 1e-6);
    EXPECT_LT(placed.center.distanceTo({8.5, 2, 1}), 1e-9);

    b->Suppress(true);
    EXPECT_NEAR(Compute(assemblyFile).mass, 60, 1e-9);
}

TEST_F(MassProperties, ComponentsCountAsTheAssemblyHasCutThem)
{
    // The profile covers x from 0 to 1 and is drawn from z = -1 to 4, so it takes 1 × 3 × 2 = 6
    // out of A. B starts at x = 7 and stays whole.
    const KYxAssemblyFeatureExtrusion::Definition cut{.profile = {{0, 0, -1}, {1, 0, -1}, {1, 3, -1}, {0, 3, -1}},
                                                      .length = L"5 cm"};
    ASSERT_TRUE(KYxAssemblyFeatureExtrusion::Create(assembly, cut).IsOk());
    EXPECT_NEAR(Compute(assemblyFile).mass, 48 - 6, 1e-9);
    EXPECT_TRUE(KYxOccurrenceMassProps::IsModifiedByFeature(KYxOccurrencePath({a})));
    EXPECT_FALSE(KYxOccurrenceMassProps::IsModifiedByFeature(KYxOccurrencePath({b})));
    EXPECT_FALSE(KYxOccurrenceMassProps::IsModifiedByFeature({}));
    State state;
    ASSERT_TRUE(KYxOccurrenceMassProps::Compute(KYxOccurrencePath({a}), {}, state).IsOk());
    EXPECT_NEAR(state.mass, 18, 1e-9);
    EXPECT_NEAR(Compute(file).mass, 24, 1e-9) << "its own document knows nothing of the cut";

    // Seen from an assembly around it, the inner one is as in its own document.
    TQuDatabase outerFile;
    const TQuRef<KYxAssembly> outer = KYxAssembly::Create(outerFile);
    const auto inner = outer->NewInstance({}, L"Frame");
    inner->Resolve(assembly, nullptr);
    EXPECT_NEAR(Compute(outerFile).mass, 42, 1e-9);
    // A cut counts for the component it changes, seen from the assembly that owns it. The first
    // one belongs to the inner assembly, so it marks a inside inner but not inner as a whole.
    EXPECT_FALSE(KYxOccurrenceMassProps::IsModifiedByFeature(KYxOccurrencePath({inner})));
    EXPECT_TRUE(KYxOccurrenceMassProps::IsModifiedByFeature(KYxOccurrencePath({inner, a})));
    // This cut belongs to the outer assembly and reaches into both parts. It marks inner there,
    // while the inner document keeps its 42.
    ASSERT_TRUE(KYxAssemblyFeatureExtrusion::Create(
                    outer, {.profile = {{0, 2, -1}, {20, 2, -1}, {20, 9, -1}, {0, 9, -1}}, .length = L"5 cm"})
                    .IsOk());
    EXPECT_TRUE(KYxOccurrenceMassProps::IsModifiedByFeature(KYxOccurrencePath({inner})));
    EXPECT_NEAR(Compute(assemblyFile).mass, 42, 1e-9);

    // A mass that the user gave to the part holds there too.
    KYxMassOverrides::Set(file, 0, {.mass = 100});
    EXPECT_NEAR(Compute(assemblyFile).mass, 200, 1e-9);
}

TEST_F(MassProperties, TheUsersValuesReplaceComputedOnes)
{
    AddBox({10, 0, 0}, L"1 cm", L"1 cm", L"1 cm");
    const uint32_t large = part->GetBodies().at(0)->GetNodeId(), small = part->GetBodies().at(1)->GetNodeId();
    KYxMassOverrides::Set(file, small, {.mass = 6});
    State state = Compute(file);
    EXPECT_NEAR(state.mass, 30, 1e-9);
    EXPECT_EQ(state.massStatus, State::Derived) << "of a solid, not of the part";
    EXPECT_EQ(state.volumeStatus, State::Computed);
    // The large box has its centre at x = 2, the small one at 10.5. With the typed 6 the common
    // centre is (48 + 63) / 30 = 3.7.
    EXPECT_NEAR(state.center.x, (24 * 2 + 6 * 10.5) / 30, 1e-9) << "it pulls the centre";
    EXPECT_EQ(Compute(file, {}, small).massStatus, State::Overridden);
    EXPECT_EQ(Compute(file, {}, large).massStatus, State::Computed);

    // A typed volume takes the mass with it, but for a typed one.
    KYxMassOverrides::Set(file, large, {.volume = 48});
    // The mass follows as 48 × 1. It is derived, since the user typed the volume and not the mass.
    state = Compute(file, {}, large);
    EXPECT_NEAR(state.mass, 48, 1e-9);
    EXPECT_EQ(state.massStatus, State::Derived);
    EXPECT_EQ(state.volumeStatus, State::Overridden);
    KYxMassOverrides::Set(file, large, {.mass = 1, .volume = 48});
    EXPECT_NEAR(Compute(file, {}, large).mass, 1, 1e-9);

    // What is tried counts instead, and what is to be computed ignores all of it.
    state = Compute(file, {.trialMass = 7, .massMode = Requestor::Tried, .volumeMode = Requestor::Computed}, large);
    EXPECT_NEAR(state.mass, 7, 1e-9);
    EXPECT_NEAR(state.volume, 24, 1e-9);
    // Only the typed mass is set aside here. The typed volume still holds, so the mass is 48 and
    // not 24.
    state = Compute(file, {.massMode = Requestor::Computed}, large);
    EXPECT_NEAR(state.mass, 48, 1e-9);
    EXPECT_EQ(state.massStatus, State::Derived) << "it follows from the volume";
    // At density 2 the cube would weigh 2, but its typed 6 stays.
    state = Compute(file, {.trialDensity = 2, .isMaterialTried = true}, small);
    EXPECT_NEAR(state.mass, 6, 1e-9) << "a material doesn't change the user's mass";
}

TEST_F(MassProperties, TheUsersValuesAreUndoneAndSaved)
{
    uint32_t id = 0;
    // The change has to be made inside a transaction so that it can be undone as one step.
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&file, L"override", id).IsOk());
    KYxMassOverrides::Set(file, 0, {.mass = 100});
    ASSERT_TRUE(TQuTxnMgr::CommitTxn(id).IsOk());
    // The typed mass alone can answer this request, so nothing has to be measured. The default
    // request needs measured values.
    const Requestor stored{.massMode = Requestor::Tried};
    EXPECT_TRUE(MassPropOf(file).IsAvailable(stored)) << "before anything was computed";
    EXPECT_FALSE(MassPropOf(file).IsAvailable({}));

    const std::filesystem::path path = "mass-properties-test.qmb";
    ASSERT_TRUE(file.Save(path.string()).IsOk());
    TQuDatabase reopened;
    ASSERT_TRUE(reopened.Load(path.string()).IsOk());
    // Removed as soon as it is loaded, so the later checks can't leave it behind when they fail.
    std::filesystem::remove(path);
    EXPECT_NEAR(Compute(reopened).mass, 100, 1e-9);

    // The call names no transaction, so the override must still be the latest one after the
    // saving, loading and computing above.
    ASSERT_TRUE(TQuTxnMgr::UndoTxn().IsOk());
    EXPECT_FALSE(MassPropOf(file).IsAvailable(stored));
    EXPECT_NEAR(Compute(file).mass, 24, 1e-9);
    ASSERT_TRUE(TQuTxnMgr::RedoTxn().IsOk());
    EXPECT_NEAR(Compute(file).mass, 100, 1e-9);
}

TEST_F(MassProperties, AreUpToDateUntilTheModelChanges)
{
    QOxMassProp &ofPart = MassPropOf(file), &ofAssembly = MassPropOf(assemblyFile);
    // Up to date and available are different questions: with nothing computed there is nothing
    // stale, but nothing to hand out either.
    EXPECT_TRUE(ofPart.IsUpToDate());
    EXPECT_FALSE(ofPart.IsAvailable({}));
    Compute(assemblyFile);
    EXPECT_TRUE(ofAssembly.IsAvailable({}));
    EXPECT_TRUE(ofPart.IsAvailable({})) << "it was computed on the way";

    const uint32_t solid = part->GetBodies().front()->GetNodeId();
    // Gives the solid a result of its own, so that there is something to forget after the change.
    Compute(file, {}, solid);
    SetLength(L"8 cm");
    EXPECT_FALSE(ofPart.IsUpToDate());
    EXPECT_FALSE(ofAssembly.IsUpToDate());
    EXPECT_NEAR(Compute(file).volume, 48, 1e-9);
    EXPECT_TRUE(ofPart.IsUpToDate()) << "what was known of the solid is forgotten";
    // Measuring the whole part again doesn't renew the solid's old result; that one is dropped,
    // and has to be asked for anew.
    EXPECT_FALSE(ofPart.IsAvailable({}, solid));

    Compute(assemblyFile);
    PkGeMatrix3d moved;
    // A new position changes the centre and moments of the assembly, but not the shape of the
    // part.
    b->SetPosition(moved.setToTranslation({0, 20, 0}));
    EXPECT_FALSE(ofAssembly.IsUpToDate());
    EXPECT_TRUE(ofPart.IsUpToDate());
    Compute(assemblyFile);
    GiveMaterial(file, 3);
    KYxMassOverrides::Set(file, solid, {.volume = 10});
    EXPECT_TRUE(ofAssembly.IsUpToDate()) << "these need no new measuring";
    // Density and typed values are applied to the measured ones when a result is asked for: 10 cm³
    // at density 3 is 30 for each of the two components.
    EXPECT_NEAR(Compute(assemblyFile).mass, 60, 1e-9);
    ofAssembly.Invalidate();
    EXPECT_FALSE(ofAssembly.IsAvailable({}));
}

TEST_F(MassProperties, OfWhatIsMissingArentMadeUp)
{
    // Takes the document away from B. By default one missing component makes the whole request
    // fail, while WhatIsLoaded leaves it out and gives A's 24.
    b->Resolve(nullptr, nullptr);
    State state;
    EXPECT_TRUE(MassPropOf(assemblyFile).Compute({}, state, 0).IsError());
    EXPECT_FALSE(state.valid);
    EXPECT_NEAR(Compute(assemblyFile, {.method = Requestor::WhatIsLoaded}).mass, 24, 1e-9);
    // A partial sum must not be handed out later as the answer to a full request.
    EXPECT_FALSE(MassPropOf(assemblyFile).IsAvailable({})) << "it isn't all";

    // A component without a document has what the user says of it, and no place.
    const auto grease = assembly->NewInstance(L"Grease", {});
    TQu::AddAttribute(*grease, *TQuNew<KYxPlaceholderComponent>(assemblyFile.MainSegment()));
    // The typed mass is stored in the assembly's document under the id of the component, since
    // there is no document of its own to hold it.
    KYxMassOverrides::Set(assemblyFile, grease->GetId(), {.mass = 12});
    KYxMassOverrides::SetExtra(assemblyFile, State::CosmeticWelds, {.mass = 3, .volume = 2, .area = 1});
    state = Compute(assemblyFile, {.method = Requestor::WhatIsLoaded});
    EXPECT_NEAR(state.mass, 36, 1e-9);
    // The 12 of the grease count in the mass but pull the centre nowhere, so it stays at A's.
    EXPECT_LT(state.center.distanceTo({2, 1.5, 1}), 1e-9);
    PkGeMatrix3d aside;
    Place(L"C", aside.setToTranslation({20, 0, 0}));
    state = Compute(assemblyFile, {.method = Requestor::WhatIsLoaded});
    EXPECT_NEAR(state.mass, 60, 1e-9);
    // C has its centre at x = 22 and weighs as much as A, so the middle is (2 + 22) / 2 = 12,
    // although the grease was added before C.
    EXPECT_LT(state.center.distanceTo({12, 1.5, 1}), 1e-9) << "whichever was placed first";
    EXPECT_TRUE(state.Has(State::CosmeticWelds));
    // The welds are reported apart, and the 60 above doesn't contain their 3.
    EXPECT_EQ(state.cosmeticWelds.mass, 3) << "they come on top when they are wanted";
}
