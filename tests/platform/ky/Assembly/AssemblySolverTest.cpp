/*
 * Builds small parts from boxes, cylinders and spheres, places them in an assembly and checks
 * where its solver moves them. A part defines interfaces on its faces and circles; a pair of
 * these, each with its instance, becomes a constraint through NewInterfaceResult, which solves at
 * once and reports an error if the pair can't be met. The instance named first stays and the
 * second comes to it, unless grounding says otherwise. Lengths without a unit are centimetres.
 */
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/Assembly.h"
#include "ky/Assembly/CompInterface.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"

#include <ctime>
#include <numbers>

namespace {
using Interface = KYxCompInterfaceConstraint;
using Shape = KYxSolidFeature::EShape;

// A part whose interfaces are found by where they are.
struct Part
{
    // The solids are applied in the order given, so a plate has to stand before the bores that cut
    // it.
    explicit Part(const std::vector<KYxSolidFeature::Definition>& solids)
    {
        for (KYxSolidFeature::Definition solid : solids) {
            // A new body stands for itself, while other operations, such as the cut of a bore,
            // need a body to work on.
            solid.findsTarget = solid.operation != KYxSolidFeature::EOperation::NewBody;
            EXPECT_TRUE(KYxSolidFeature::Create(model, solid).IsOk());
        }
    }

    // Defines an interface on a face or circle of the first body. For a tangent, isSecondSolution
    // chooses between touching from outside and from inside. If creation fails, the failure is
    // recorded and a null reference is returned.
    Interface::Ref Define(Interface::EType type, const _GeomId& entity, const wchar_t* value = L"0",
                          bool isSecondSolution = true)
    {
        Interface::Ref made;
        EXPECT_TRUE(Interface::Create(*model,
                                      {.type = type,
                                       .isSecondSolution = isSecondSolution,
                                       .geometry = {model->GetBodies().front(), entity},
                                       .value = value},
                                      &made)
                        .IsOk());
        return made;
    }

    // A bore leaves a circle on both sides of its plate, and the height of the centre tells them
    // apart: in a plate of 8 mm, z is 0 below and 0.8 above. ADD_FAILURE doesn't end the test, so
    // an empty id is returned.
    _GeomId FindCircle(const PkGePoint3d& center) const
    {
        for (const VYxEDGE& edge : vyx::get_all_edges(model->GetBodies().front()->GetGeometry()))
            if (vyx::is_CircularEdge(edge) && vyx::get_curve_equation(edge).origin.isEqualTo(center))
                return edge.GetId();
        ADD_FAILURE() << "no circle there";
        return {};
    }

    // Returns the first face of that kind, so it suits parts that have just one, such as the pin
    // or the ball. The ring below has two cylinders and is searched by radius instead.
    _GeomId FindFace(vyx::SurfaceEquation::Kind kind) const
    {
        for (const VYxFACE& face : vyx::get_all_faces(model->GetBodies().front()->GetGeometry()))
            if (vyx::get_surface_equation(face).kind == kind)
                return face.GetId();
        ADD_FAILURE() << "no such face";
        return {};
    }

    // Has to be declared before the model, which is created in it and, as members are destroyed in
    // reverse order, released before it.
    TQuDatabase file;
    TQuRef<KYxPart> model = KYxPart::Create(file);
};

KYxSolidFeature::Definition Plate(const wchar_t* length, const wchar_t* width, const wchar_t* height)
{
    return {.shape = Shape::Box, .dimensions = {length, width, height}};
}

// The radius is 3 mm. The height of 2 cm exceeds the thickness of the plates bored here, at most 1
// cm, so the hole goes through and leaves a circle on both sides.
KYxSolidFeature::Definition Bore(const PkGePoint3d& foot)
{
    return {.shape = Shape::Cylinder,
            .origin = foot,
            .dimensions = {L"3 mm", L"2 cm"},
            .operation = KYxSolidFeature::EOperation::Cut};
}

// Gives each test an empty assembly in a file of its own. Place can be called repeatedly for one
// part, since each call makes another instance that shows the same model.
class AssemblySolver : public testing::Test
{
protected:
    TQuRef<KYxComponentInstance> Place(const Part& part, const PkGeMatrix3d& position = {})
    {
        const auto instance = assembly->NewInstance(L"", L"Part");
        instance->SetPosition(position);
        instance->Resolve(part.model, nullptr);
        return instance;
    }

    TQuDatabase file;
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
};

} // namespace

// One hole after the other moves it for ever: both together have to turn it, from wherever it comes.
TEST_F(AssemblySolver, ACoverWithTwoHolesTurnsIntoItsPlace)
{
    // The holes are 3 cm apart in both parts, along y in the base and along x in the cover, so
    // they fit once the cover has made a quarter turn.
    Part base({Plate(L"3 cm", L"5 cm", L"8 mm"), Bore({1, 1, 0}), Bore({1, 4, 0})});
    Part cover({Plate(L"5 cm", L"2 cm", L"5 mm"), Bore({1, 1, 0}), Bore({4, 1, 0})});
    // The circles are taken from the top of the base and the underside of the cover, the two sides
    // that will touch.
    const std::array<Interface::Ref, 2> below{base.Define(KYxInterfaceUtil::Insert, base.FindCircle({1, 1, 0.8})),
                                              base.Define(KYxInterfaceUtil::Insert, base.FindCircle({1, 4, 0.8}))},
        above{cover.Define(KYxInterfaceUtil::Insert, cover.FindCircle({1, 1, 0})),
              cover.Define(KYxInterfaceUtil::Insert, cover.FindCircle({4, 1, 0}))};
    const auto held = Place(base);
    for (const PkGeVector3d& axis : {PkGeVector3d(0, 0, 1), PkGeVector3d(1, 0, 0), PkGeVector3d(1, 2, -1)})
        for (int angle = 0; angle < 360; angle += 15) {
            SCOPED_TRACE(angle);
            PkGeMatrix3d from;
            // Turns the cover about an axis through a point beside it, so apart from angle 0 it
            // starts both turned and shifted.
            from.setToRotation(angle * std::numbers::pi / 180, axis, {3, 1, 7});
            const auto moved = Place(cover, from);
            // The constraints come one by one, and the second has to be met without giving up the
            // first.
            for (size_t i = 0; i < below.size(); ++i)
                ASSERT_TRUE(assembly->NewInterfaceResult({held, below[i]}, {moved, above[i]}).IsOk());
            // The cover has turned a quarter about z and come to rest at z = 0.8: (x, y) goes to
            // (2 - y, x), which puts its holes on (1, 1) and (1, 4). Its far upper corner (5, 2,
            // 0.5) therefore lands on (0, 5, 1.3). Two opposite corners rule out a cover that lies
            // upside down or points the other way.
            EXPECT_TRUE((moved->GetPosition() * PkGePoint3d(0, 0, 0)).isEqualTo({2, 0, 0.8}));
            EXPECT_TRUE((moved->GetPosition() * PkGePoint3d(5, 2, 0.5)).isEqualTo({0, 5, 1.3}));
            // Takes the cover out again, so that the next start meets the base alone.
            ASSERT_TRUE(assembly->Delete(moved).IsOk());
        }
    EXPECT_TRUE(held->GetPosition().isEqualTo(PkGeMatrix3d::kIdentity));
}

// It would look turned about if it pointed another way than where it was put, whichever way that is.
TEST_F(AssemblySolver, WhatTurnsOverLiesWhereItLay)
{
    // The grip is the centre of the part's upper circle, and the end is a point far from it that
    // shows which way the part points.
    struct Case
    {
        const wchar_t *name, *length, *width;
        PkGePoint3d grip, end; // both on its upper side
    };
    Part base({Plate(L"3 cm", L"3 cm", L"1 cm"), Bore({1, 1, 0})});
    const auto held = Place(base);
    // This circle too is on an upper side, so the part has to turn over to lie face to face with
    // the base.
    const auto below = base.Define(KYxInterfaceUtil::Insert, base.FindCircle({1, 1, 1}));
    for (const auto& [name, length, width, grip, end] :
         {Case{L"lever", L"20 cm", L"3 cm", {1, 1, 1}, {20, 1, 1}},
          Case{L"lever that was drawn upright", L"3 cm", L"20 cm", {1, 1, 1}, {1, 20, 1}},
          Case{L"beam of a balance", L"20 cm", L"3 cm", {10, 1, 1}, {20, 1, 1}},
          Case{L"sign on a nail", L"20 cm", L"8 cm", {10, 7, 1}, {10, 0, 1}}}) {
        Part part({Plate(length, width, L"1 cm"), Bore({grip.x, grip.y, 0})});
        const auto above = part.Define(KYxInterfaceUtil::Insert, part.FindCircle(grip));
        for (int angle = 0; angle < 360; angle += 30) {
            SCOPED_TRACE(testing::Message() << name << " at " << angle);
            PkGeMatrix3d from, slack;
            from.setToRotation(angle * std::numbers::pi / 180, {0, 0, 1}, {3, 1, 7});
            // The start is tilted by 1e-7 rad. Over the 19 cm from grip to end of the lever this
            // makes about 2e-6 cm, which the tolerance of 1e-5 below leaves room for.
            slack.setToRotation(1e-7, {1, 2, 0}); // of what it was held by before
            const auto moved = Place(part, slack * from);
            ASSERT_TRUE(assembly->NewInterfaceResult({held, below}, {moved, above}).IsOk());
            const PkGeMatrix3d& place = moved->GetPosition();
            EXPECT_LT((place * grip).distanceTo({1, 1, 1}), KYxAssyGeometry::kFit);
            // A matrix applied to a vector turns it without shifting it, so this compares
            // directions alone: the part may turn over about its long line, but that line must
            // point as it did at the start.
            EXPECT_LT((place * (end - grip) - from * (end - grip)).length(), 1e-5);
            ASSERT_TRUE(assembly->Delete(moved).IsOk());
        }
    }
}

// Nobody likes to wait for a no: a start that leads nowhere is soon given up, and none is tried twice.
TEST_F(AssemblySolver, WhatCantHoldTogetherIsRefusedAtOnce)
{
    constexpr auto kMate = KYxInterfaceUtil::Mate;
    Part base({Plate(L"3 cm", L"5 cm", L"8 mm"), Bore({1, 4, 0})});
    Part cover({Plate(L"5 cm", L"2 cm", L"5 mm"), Bore({4, 1, 0})});
    const auto held = Place(base), moved = Place(cover);
    // Faces are named after the feature that made them, and the first feature of either part is
    // its plate.
    const auto findSide = [](const Part& part, const char* side) {
        return _GeomId{"F" + std::to_string(part.model->GetAllFeatures().front()->GetNodeId()) + side};
    };
    // These two mates can be met together. The first keeps the underside of the cover in the plane
    // z = 0.8.
    for (const auto& [below, above] : {std::pair(".top", ".bottom"), std::pair(".right", ".left")})
        ASSERT_TRUE(assembly
                        ->NewInterfaceResult({held, base.Define(kMate, findSide(base, below))},
                                             {moved, cover.Define(kMate, findSide(cover, above))})
                        .IsOk());
    // By the C standard, clock counts the processor time of the program, so waiting for other
    // programs is not held against the solver.
    const std::clock_t start = std::clock();
    // The insert would join the circle under the cover with the one under the base, at z = 0,
    // which the first mate rules out.
    EXPECT_TRUE(assembly
                    ->NewInterfaceResult({held, base.Define(KYxInterfaceUtil::Insert, base.FindCircle({1, 4, 0}))},
                                         {moved, cover.Define(KYxInterfaceUtil::Insert, cover.FindCircle({4, 1, 0}))})
                    .IsError());
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC);
}

TEST_F(AssemblySolver, WhatIsRoundIsHeldByItsAxisCentreOrSkin)
{
    using Kind = vyx::SurfaceEquation::Kind;
    Part plate({Plate(L"4 cm", L"4 cm", L"2 cm")});
    Part pin({{.shape = Shape::Cylinder, .dimensions = {L"1 cm", L"5 cm"}}});
    Part ball({{.shape = Shape::Sphere, .dimensions = {L"5 mm"}}});
    Part ring(
        {{.shape = Shape::Cylinder, .dimensions = {L"3 cm", L"2 cm"}},
         {.shape = Shape::Cylinder, .dimensions = {L"2 cm", L"2 cm"}, .operation = KYxSolidFeature::EOperation::Cut}});
    const _GeomId top{"F" + std::to_string(plate.model->GetAllFeatures().front()->GetNodeId()) + ".top"};
    // Both skins of the ring are cylinders, of radius 3 and 2 cm. The limit of 2.5 lies between
    // them and picks the inner one.
    const auto bore = [&] {
        for (const VYxFACE& face : vyx::get_all_faces(ring.model->GetBodies().front()->GetGeometry()))
            if (const auto surface = vyx::get_surface_equation(face);
                surface.kind == Kind::Cylinder && surface.radius < 2.5)
                return face.GetId();
        return _GeomId();
    }();
    const _GeomId ofPin = pin.FindFace(Kind::Cylinder), ofBall = ball.FindFace(Kind::Sphere);
    constexpr auto kMate = KYxInterfaceUtil::Mate, kTangent = KYxInterfaceUtil::Tangent;
    // A height or aside of -1 is not checked. The top of the plate is at 2, and the radii are 1
    // for the pin, 0.5 for the ball and 2 for the bore. A pin on the plate with a gap of 2 mm has
    // its axis at 2 + 1 + 0.2 = 3.2, and one inside at 2 - 1 - 0.2 = 0.8. A ball on a pin with 1
    // mm between them is 1 + 0.5 + 0.1 = 1.6 aside, and a pin in the ring with 4 mm is 2 - 1 - 0.4
    // = 0.6 aside.
    const struct
    {
        const char* name;
        Interface::EType type;
        bool isOutside;
        Part &first, &second;
        _GeomId held, moved;
        const wchar_t* value;
        double height, aside; // of a point on the axis, or of the centre: above the plate, or from the other axis
    } cases[]{
        {"a pin on a plate", kTangent, true, plate, pin, top, ofPin, L"0", 3, -1},
        {"with a gap", kTangent, true, plate, pin, top, ofPin, L"2 mm", 3.2, -1},
        {"a pin in a plate", kTangent, false, plate, pin, top, ofPin, L"2 mm", 0.8, -1},
        {"a ball on a plate", kTangent, true, plate, ball, top, ofBall, L"0", 2.5, -1},
        {"a ball on a pin", kTangent, true, pin, ball, ofPin, ofBall, L"1 mm", -1, 1.6},
        {"a pin beside a pin", kTangent, true, pin, pin, ofPin, ofPin, L"0", -1, 2},
        {"a pin in a ring", kTangent, false, ring, pin, bore, ofPin, L"0", -1, 1},
        {"a pin in a ring with a gap", kTangent, false, ring, pin, bore, ofPin, L"4 mm", -1, 0.6},
        {"two axes", kMate, true, ring, pin, bore, ofPin, L"0", -1, 0},
        {"two axes at a distance", kMate, true, ring, pin, bore, ofPin, L"7 mm", -1, 0.7},
        {"an axis above a plane", kMate, true, plate, pin, top, ofPin, L"5 mm", 2.5, -1},
        {"a plane above an axis", kMate, true, pin, plate, ofPin, top, L"5 mm", -1, 0.5},
        {"a centre on an axis", kMate, true, pin, ball, ofPin, ofBall, L"0", -1, 0},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.name);
        const auto held = Place(each.first);
        PkGeMatrix3d from; // it stands upright, somewhere
        from.setToTranslation({1.5, 6, 9});
        const auto moved = Place(each.second, from);
        // The value and the choice of side are given with the moved interface; the held one keeps
        // its defaults.
        ASSERT_TRUE(
            assembly
                ->NewInterfaceResult({held, each.first.Define(each.type, each.held)},
                                     {moved, each.second.Define(each.type, each.moved, each.value, each.isOutside)})
                .IsOk());
        KYxAssyGeometry first, second;
        ASSERT_TRUE(assembly->GetConstraints().back()->GetGeometry(first, second));
        if (each.height >= 0) {
            EXPECT_NEAR(second.origin.z, each.height, 1e-9);
        }
        // Measures from a plane along its normal, and from an axis square to it by the length of
        // the cross product. Both need a direction of length 1.
        const auto getDistance = [](const KYxAssyGeometry& from, const KYxAssyGeometry& to) {
            const PkGeVector3d between = to.origin - from.origin;
            return from.IsPlane() ? std::abs(between.dotProduct(from.direction))
                                  : between.crossProduct(from.direction).length();
        };
        if (each.aside >= 0) {
            // A plane is measured from even when it comes second. Otherwise the first one serves,
            // because the centre of a ball has no direction and the cross product with it would be
            // 0 wherever it lay.
            EXPECT_NEAR(second.IsPlane() ? getDistance(second, first) : getDistance(first, second), each.aside, 1e-9);
        }
        // The direction of a plane is its normal, so an axis that runs along a plane is
        // perpendicular to it, while two axes or two planes are parallel. A centre has no
        // direction to compare.
        if (!first.direction.isZeroLength() && !second.direction.isZeroLength()) {
            EXPECT_TRUE(first.IsPlane() == second.IsPlane() ? first.direction.isParallelTo(second.direction)
                                                            : first.direction.isPerpendicularTo(second.direction));
        }
        ASSERT_TRUE(assembly->Delete(moved).IsOk());
        ASSERT_TRUE(assembly->Delete(held).IsOk());
    }
}

TEST_F(AssemblySolver, AnAxisThatLayOnAnotherReturnsToItsSide)
{
    Part pin({{.shape = Shape::Cylinder, .dimensions = {L"1 cm", L"5 cm"}}});
    const _GeomId skin = pin.FindFace(vyx::SurfaceEquation::Kind::Cylinder);
    PkGeMatrix3d aside;
    // The axes start √13, about 3.6 cm, apart, in a direction along neither x nor y, and are drawn
    // together to 2 cm.
    aside.setToTranslation({-3, -2, 0});
    const auto held = Place(pin), moved = Place(pin, aside);
    ASSERT_TRUE(assembly
                    ->NewInterfaceResult({held, pin.Define(KYxInterfaceUtil::Mate, skin)},
                                         {moved, pin.Define(KYxInterfaceUtil::Mate, skin, L"2 cm")})
                    .IsOk());
    const PkGeMatrix3d before = moved->GetPosition();
    const TQuRef<KYxReal> distance = assembly->GetConstraints().back()->GetValue();
    // At 0 the axes coincide, and the positions no longer tell on which side the moved one lay.
    // Back at 2 cm, it has to take the same place as before and not another one around the held
    // axis.
    for (const wchar_t* text : {L"0 cm", L"2 cm"}) {
        ASSERT_TRUE(distance->SetEquation(text).IsOk());
        ASSERT_TRUE(assembly->Update().IsOk());
        // Expects another position for 0 cm and the former one for 2 cm.
        EXPECT_EQ(moved->GetPosition().isEqualTo(before), text[0] == L'2');
    }
}

TEST_F(AssemblySolver, WhatIsGroundedStaysAndTheOtherOneComes)
{
    Part plate({Plate(L"4 cm", L"4 cm", L"2 cm")});
    const std::string name = "F" + std::to_string(plate.model->GetAllFeatures().front()->GetNodeId());
    // Both interfaces belong to the one model, so the instance paired with each decides which
    // plate is meant.
    const auto top = plate.Define(KYxInterfaceUtil::Mate, _GeomId{name + ".top"}),
               bottom = plate.Define(KYxInterfaceUtil::Mate, _GeomId{name + ".bottom"});
    PkGeMatrix3d above;
    above.setToTranslation({0, 0, 7});
    const auto lower = Place(plate), upper = Place(plate, above);
    // Without this, the lower plate would stay, as it is named first below.
    upper->Ground(true);
    ASSERT_TRUE(assembly->NewInterfaceResult({lower, top}, {upper, bottom}).IsOk());
    EXPECT_TRUE(upper->GetPosition().isEqualTo(above));
    // The lower plate rises by 5, until its top, at 2 in the part, meets the underside of the
    // upper one at 7.
    EXPECT_TRUE((lower->GetPosition() * PkGePoint3d(0, 0, 2)).isEqualTo({0, 0, 7}));

    // Neither of these two can move, and the top at 2 doesn't meet the underside at 7, so the
    // constraint has to be refused.
    const auto third = Place(plate);
    third->Ground(true);
    EXPECT_TRUE(assembly->NewInterfaceResult({third, top}, {upper, bottom}).IsError());
}
