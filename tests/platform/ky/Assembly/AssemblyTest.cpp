/*
 * Checks how an assembly follows its components: when their part changes, when constraints bind
 * them, when they are nested in another assembly and when names are given. The tests share one
 * plate in a file of its own, shown by two instances, so a change of the plate reaches both. It
 * does so in steps, by updating the part, telling the assembly which file changed and updating the
 * assembly.
 */
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "ky/WorkFeature/Plane.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/TxnMgr.h"

#include <filesystem>
#include <numbers>

namespace {

// A plate of 4 × 3 × 2 cm, and an assembly that shows it twice: as it is, and turned a quarter at another place.
class AssemblyTest : public testing::Test
{
protected:
    AssemblyTest()
    {
        EXPECT_TRUE(KYxSolidFeature::Create(
                        plate, {.shape = KYxSolidFeature::EShape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}})
                        .IsOk());
        PkGeMatrix3d turned;
        // Takes (x, y) to (10 - y, x), so B covers x from 7 to 10. Its back, at y = 3 in the
        // plate, lies at x = 7 and its front at x = 10.
        turned.setToRotation(std::numbers::pi / 2, PkGeVector3d::kZAxis).setTranslation({10, 0, 0});
        b = Place(L"B", turned);
    }

    TQuRef<KYxComponentInstance> Place(const wchar_t* name, const PkGeMatrix3d& position = {})
    {
        const auto instance = assembly->NewInstance(name, L"Plate");
        instance->SetPosition(position);
        instance->Resolve(plate, nullptr);
        return instance;
    }

    // The face of the plate, as the assembly sees it in that place.
    KYxWorkReference Face(const TQuRef<KYxComponentInstance>& instance, const std::string& name)
    {
        // Faces are named after the feature that made them, here the box, which is the plate's
        // first feature.
        const std::string feature = "F" + std::to_string(plate->GetAllFeatures().front()->GetNodeId());
        return {assembly->GetOccurrenceNode(KYxOccurrencePath({instance}), plate->GetBodies().front()),
                {feature + "." + name}};
    }

    // The variable d0 holds the first dimension of the box. The order matters, as the assembly can
    // only take over a plate that is already updated. A failed ASSERT leaves just this function,
    // and the test goes on.
    void SetLength(const wchar_t* text)
    {
        ASSERT_TRUE(TQuRefCast<KYxReal>(plate->GetFragment()->FindVariable(L"d0"))->SetEquation(text).IsOk());
        ASSERT_TRUE(plate->Update().IsOk());
        assembly->ComponentChanged(plateFile);
        ASSERT_TRUE(assembly->Update().IsOk());
    }

    // The order of these members counts: the parts need their files, and the initializer of a
    // calls Place, which uses both plate and assembly. It runs before the constructor's body gives
    // the plate its box.
    TQuDatabase plateFile, file;
    TQuRef<KYxPart> plate = KYxPart::Create(plateFile);
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    TQuRef<KYxComponentInstance> a = Place(L"A"), b;
};

} // namespace

TEST_F(AssemblyTest, FeaturesFollowTheGeometryOfComponents)
{
    TQuRef<KYxGeometry3> middle;
    ASSERT_TRUE(
        kyx::CreateWorkFeature(assembly, {KYxWorkMethod::PlaneMidway, {Face(a, "right"), Face(b, "back")}}, &middle)
            .IsOk());
    const auto place = [&] { return TQuRefCast<KYxPlane>(middle)->GetPlane().pointOnPlane().x; };
    // Halfway between the right side of A at 4 and the back of B at 7. With a length of 5 cm it
    // becomes (5 + 7) / 2 = 6.
    EXPECT_NEAR(place(), 5.5, 1e-9);
    SetLength(L"5 cm");
    EXPECT_NEAR(place(), 6, 1e-9);

    ASSERT_TRUE(assembly->Delete(b).IsOk() && assembly->Update().IsOk());
    EXPECT_FALSE(middle->IsHealthy());
    EXPECT_NEAR(place(), 6, 1e-9) << "it stays where it was at last";
}

TEST_F(AssemblyTest, ConstraintsMoveTheSecondComponent)
{
    TQuRef<KYxAssyConstraint> distance;
    // No value is given, so the constraint takes the distance it finds, 7 - 4 = 3, and nothing
    // moves.
    ASSERT_TRUE(
        assembly->NewConstraint(KYxAssyConstraint::Mate, Face(a, "right"), Face(b, "back"), {}, &distance).IsOk());
    EXPECT_NEAR(distance->GetValue()->GetValue(), 3, 1e-9) << "as far as they are";
    EXPECT_NEAR(b->GetBounds().Min().x, 7, 1e-9);
    ASSERT_TRUE(distance->GetValue()->SetEquation(L"1 cm").IsOk());
    ASSERT_TRUE(assembly->Update().IsOk());
    // B follows the right side of A: 4 + 1 = 5 here, and 6 + 1 = 7 once the plate is 6 cm long.
    EXPECT_NEAR(b->GetBounds().Min().x, 5, 1e-9);
    SetLength(L"6 cm");
    EXPECT_NEAR(b->GetBounds().Min().x, 7, 1e-9);
    EXPECT_NEAR(a->GetBounds().Min().x, 0, 1e-9);

    TQuRef<KYxAssyConstraint> angle;
    // B can tilt about the x axis while its back stays parallel to the right side of A, so both
    // constraints hold together.
    ASSERT_TRUE(
        assembly->NewConstraint(KYxAssyConstraint::Angle, Face(a, "top"), Face(b, "top"), L"30 deg", &angle).IsOk());
    EXPECT_NEAR(*angle->Measure(), std::numbers::pi / 6, 1e-9);
    EXPECT_NEAR(*distance->Measure(), 1, 1e-9);

    EXPECT_TRUE(assembly->NewConstraint(KYxAssyConstraint::Mate, Face(a, "right"), {}, {}).IsError());
}

TEST_F(AssemblyTest, WhatHoldsAComponentComesAlongWithIt)
{
    const TQuRef<KYxComponentInstance> c = Place(L"C");
    TQuRef<KYxAssyConstraint> one, other;
    ASSERT_TRUE(
        assembly->NewConstraint(KYxAssyConstraint::Mate, Face(a, "right"), Face(b, "back"), L"1 cm", &one).IsOk());
    // B is now held from both sides. It can't come to C without leaving A, so one of the others
    // has to move as well.
    ASSERT_TRUE(
        assembly->NewConstraint(KYxAssyConstraint::Mate, Face(c, "left"), Face(b, "front"), L"-2 cm", &other).IsOk());
    const auto expectBoth = [&] {
        EXPECT_NEAR(*one->Measure(), 1, 1e-9);
        EXPECT_NEAR(*other->Measure(), -2, 1e-9);
    };
    expectBoth();
    SetLength(L"6 cm");
    expectBoth();

    // A may have been moved by then, so its place is read and not taken to be 0.
    const double place = a->GetBounds().Min().x;
    // The chain from A over B to C already settles this distance. It can't exceed 6 + 1 + 3 + 2 =
    // 12, so 30 is refused, and nothing may have moved after that.
    EXPECT_TRUE(assembly->NewConstraint(KYxAssyConstraint::Mate, Face(a, "left"), Face(c, "left"), L"30 cm").IsError());
    EXPECT_NEAR(a->GetBounds().Min().x, place, 1e-9);
    expectBoth();
}

TEST_F(AssemblyTest, APathLeadsToOneOccurrenceAlsoWhenItWasSaved)
{
    TQuDatabase outerFile;
    const TQuRef<KYxAssembly> outer = KYxAssembly::Create(outerFile);
    const auto inner = outer->NewInstance({}, L"Frame");
    EXPECT_EQ(inner->GetName(), L"Frame:1");
    PkGeMatrix3d up;
    up.setToTranslation({0, 0, 5});
    inner->SetPosition(up);
    inner->Resolve(assembly, nullptr);

    // The path runs from the outermost instance inwards. The point (0, 0, 1) goes to (10, 0, 1) by
    // the position of B and then to (10, 0, 6) by that of the frame.
    const KYxOccurrencePath path({inner, b});
    EXPECT_EQ(path.EffectiveTransform() * PkGePoint3d(0, 0, 1), PkGePoint3d(10, 0, 6));
    const YAZxPassiveOccPath saved = path.MakePassiveOccPath();
    EXPECT_EQ(KYxOccurrenceUtil::GetPath(outer, saved), path);
    EXPECT_EQ(KYxOccurrenceUtil::GetComponent(path), plate);
    EXPECT_TRUE(outer->Shows(*plate));
    EXPECT_FALSE(assembly->Shows(*outer));

    // Once the frame shows nothing, the saved path leads nowhere, and the lookup has to give an
    // empty path.
    inner->Resolve(nullptr, nullptr);
    EXPECT_TRUE(KYxOccurrenceUtil::GetPath(outer, saved).IsEmpty());
    EXPECT_FALSE(outer->Shows(*plate));
}

// Users rename, and transcripts say how their components were called.
TEST_F(AssemblyTest, WhatIsNewGetsANameThatNoOtherHas)
{
    Place(L"Plate:1");
    Place(L"Plate:3");
    // Instances take the lowest free number: 2 fills the gap, and the next one passes over 3 to 4.
    EXPECT_EQ(Place(L"")->GetName(), L"Plate:2");
    EXPECT_EQ(Place(L"")->GetName(), L"Plate:4");

    plate->GetAllFeatures().front()->Rename(L"Box2");
    plate->GetBodies().front()->Rename(L"Solid2");
    // The box lies clear of the plate and becomes a second body. Features and bodies don't go back
    // to a free number as instances do: after the renaming none is called Box1, yet the new one is
    // Box3.
    const KYxSolidFeature::Definition box{.origin = {9, 9, 9}, .dimensions = {L"1 cm", L"1 cm", L"1 cm"}};
    ASSERT_TRUE(KYxSolidFeature::Create(plate, box).IsOk());
    EXPECT_EQ(plate->GetAllFeatures().back()->GetName(), L"Box3");
    EXPECT_EQ(plate->GetBodies().back()->GetName(), L"Solid3");
}
