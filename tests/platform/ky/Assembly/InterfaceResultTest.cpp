/*
 * Matches an interface on one component with an interface on another and checks that the resulting
 * constraint puts the second component where the two say. Both components show the same plate, so
 * the interfaces are defined on that one part, and a match pairs an interface with the component
 * that is meant. NewInterfaceResult does the matching and moves the component; the tests then read
 * its height in cm from its bounds or its position. Later changes reach the component only through
 * Update.
 */
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

namespace {

// A plate of 4 × 3 × 2 cm that stands twice in an assembly.
class InterfaceResult : public testing::Test
{
protected:
    using Interface = KYxCompInterfaceConstraint;

    // The member initialisers below run before this body, so the first component is placed while
    // the plate is still empty, and gets its box only here.
    InterfaceResult()
    {
        EXPECT_TRUE(KYxSolidFeature::Create(
                        plate, {.shape = KYxSolidFeature::EShape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}})
                        .IsOk());
    }

    TQuRef<KYxComponentInstance> Place(const PkGePoint3d& origin)
    {
        const auto instance = assembly->NewInstance(L"", L"Plate");
        PkGeMatrix3d position;
        position.setTranslation({origin.x, origin.y, origin.z});
        instance->SetPosition(position);
        instance->Resolve(plate, nullptr);
        return instance;
    }

    // The default value of 0 adds no distance, so in these matches the moved side alone decides
    // the gap.
    Interface::Ref Define(const char* face, Interface::EType type, const wchar_t* value = L"0",
                          const KYxInterfaceLimits& limits = {})
    {
        // A face is named by the node number of its feature and its own name, as in F7.top for a
        // feature with the number 7.
        const std::string feature = "F" + std::to_string(plate->GetAllFeatures().front()->GetNodeId());
        Interface::Ref made;
        EXPECT_TRUE(Interface::Create(*plate,
                                      {.type = type,
                                       .geometry = {plate->GetBodies().front(), {feature + "." + face}},
                                       .value = value,
                                       .limits = limits},
                                      &made)
                        .IsOk());
        return made;
    }

    TQuDatabase plateFile, file;
    TQuRef<KYxPart> plate = KYxPart::Create(plateFile);
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    // Place uses both the plate and the assembly, so this member has to stay below them.
    TQuRef<KYxComponentInstance> first = Place({0, 0, 0});
};

} // namespace

TEST_F(InterfaceResult, TheSecondComponentMovesAsItsInterfaceSays)
{
    const KYxInterfaceLimits range{.usesMinimum = true, .minimum = L"1 cm", .usesMaximum = true, .maximum = L"2 cm"};
    KYxInterfaceLimits resting = range;
    resting.usesNominal = true;
    // The fixed top is at z = 2. Mate with 5 mm brings the other face to 2.5, and a mated top
    // turns the plate over, so its lowest point is 2.5 again. Flush brings the top itself to 2.5,
    // which leaves the lowest point at 0.5. Limits alone leave the 15 mm unused: from 6 the plate
    // comes down to the maximum, 2 + 2 = 4, from 0 it rises to the minimum, 2 + 1 = 3, and 3.2
    // stays. A nominal value draws it to 2 + 1.5 = 3.5.
    const struct
    {
        const char* name;
        Interface::EType type;
        const char* face;
        const wchar_t* value;
        KYxInterfaceLimits limits;
        double from, lowest; // where it stands before, and then
    } cases[]{
        {"at a distance", KYxInterfaceUtil::Mate, "bottom", L"5 mm", {}, 6, 2.5},
        {"turned over", KYxInterfaceUtil::Mate, "top", L"5 mm", {}, 6, 2.5},
        {"side by side", KYxInterfaceUtil::Flush, "top", L"5 mm", {}, 6, 0.5},
        {"turned to the same side", KYxInterfaceUtil::Flush, "bottom", L"0", {}, 6, 0},
        {"too far", KYxInterfaceUtil::Mate, "bottom", L"15 mm", range, 6, 4},
        {"too near", KYxInterfaceUtil::Mate, "bottom", L"15 mm", range, 0, 3},
        {"between the limits", KYxInterfaceUtil::Mate, "bottom", L"15 mm", range, 3.2, 3.2},
        {"at rest", KYxInterfaceUtil::Mate, "bottom", L"15 mm", resting, 3.2, 3.5},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const KYxAssembly::Matched held{first, Define("top", each.type)};
        const TQuRef<KYxComponentInstance> second = Place({1, 1, each.from});
        const KYxAssembly::Matched moved{second, Define(each.face, each.type, each.value, each.limits)};
        EXPECT_TRUE(assembly->GetInterfaceResults(moved).empty());
        ASSERT_TRUE(assembly->NewInterfaceResult(held, moved).IsOk());
        // The two lists are equal only because the round before deleted its constraint at the end.
        EXPECT_EQ(assembly->GetInterfaceResults(moved), assembly->GetConstraints());
        EXPECT_NEAR(second->GetBounds().Min().z, each.lowest, 1e-9);

        const TQuRef<KYxAssyConstraint> result = assembly->GetConstraints().back();
        result->SetSuppressed(true);
        PkGeMatrix3d away;
        away.setTranslation({0, 0, 20});
        // The shift stands on the left so that it acts along the assembly's axes; on the right it
        // would move a turned plate down.
        second->SetPosition(away * second->GetPosition());
        ASSERT_TRUE(assembly->Update().IsOk());
        EXPECT_NEAR(second->GetBounds().Min().z, each.lowest + 20, 1e-9) << "nothing holds it";
        ASSERT_TRUE(assembly->Delete(result).IsOk());
    }
    for (const auto& [name, parameter] : assembly->GetFragment()->GetVariables())
        EXPECT_FALSE(parameter) << "it went with its constraint";
}

// Something else holds the component away from its resting place.
TEST_F(InterfaceResult, LimitsHoldWhereItCantRest)
{
    const TQuRef<KYxComponentInstance> second = Place({0, 0, 6});
    const KYxAssembly::Matched held{first, Define("top", KYxInterfaceUtil::Mate)};
    const auto match = [&](const wchar_t* value, const KYxInterfaceLimits& limits) {
        return assembly->NewInterfaceResult(held, {second, Define("bottom", KYxInterfaceUtil::Mate, value, limits)});
    };
    // It would rest at 1.5 cm but may give way up to 2 cm. So the fixed 18 mm wins, at 2 + 1.8 =
    // 3.8, while 25 mm contradicts both and is refused.
    ASSERT_TRUE(match(L"15 mm", {.usesNominal = true, .usesMaximum = true, .maximum = L"2 cm"}).IsOk());
    ASSERT_TRUE(match(L"18 mm", {}).IsOk());
    EXPECT_NEAR(second->GetBounds().Min().z, 3.8, 1e-9);
    EXPECT_TRUE(match(L"25 mm", {}).IsError());
}

// By whatever way the values have come back. Who moves a component meanwhile has it where he put it.
TEST_F(InterfaceResult, ValuesThatArePutBackBringBackThePlaces)
{
    const TQuRef<KYxComponentInstance> second = Place({1, 1, 3.8});
    const KYxInterfaceLimits range{.usesMinimum = true, .minimum = L"1 cm", .usesMaximum = true, .maximum = L"2 cm"};
    ASSERT_TRUE(assembly
                    ->NewInterfaceResult({first, Define("top", KYxInterfaceUtil::Mate)},
                                         {second, Define("bottom", KYxInterfaceUtil::Mate, L"15 mm", range)})
                    .IsOk());
    const TQuRef<KYxReal> most =
        assembly->GetConstraints()
            .back()
            ->GetModifiers(KYxAssyConstraintModifier::Measure, KYxAssyConstraintModifier::Maximum)
            .front()
            .GetReal();
    const auto findHeight = [&](const wchar_t* maximum) {
        EXPECT_TRUE(most->SetEquation(maximum).IsOk());
        EXPECT_TRUE(assembly->Update().IsOk());
        return second->GetPosition().translation().z;
    };
    // The gap starts at 1.8 cm. A maximum of 12 mm presses the plate down to 2 + 1.2 = 3.2. With
    // 14 mm that place is still allowed, so it stays; only the old 2 cm brings 3.8 back.
    EXPECT_NEAR(findHeight(L"12 mm"), 3.2, 1e-9);
    EXPECT_NEAR(findHeight(L"14 mm"), 3.2, 1e-9);
    EXPECT_NEAR(findHeight(L"2 cm"), 3.8, 1e-9);

    EXPECT_NEAR(findHeight(L"12 mm"), 3.2, 1e-9);
    PkGeMatrix3d lower;
    // A gap of 1.1 cm is within the 12 mm, so this place stands and is kept instead of the
    // remembered 3.8.
    second->SetPosition(lower.setToTranslation({1, 1, 3.1}));
    ASSERT_TRUE(assembly->Update().IsOk());
    EXPECT_NEAR(findHeight(L"2 cm"), 3.1, 1e-9);
}
