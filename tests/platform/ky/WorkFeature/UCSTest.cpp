// Coordinate systems that users make, and points that they place.
#include "ky/WorkFeature/UCS.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "tqu/TxnMgr.h"

#include <filesystem>
#include <numbers>

namespace {
using Placement = KYxUCSOffsetPlacement;
// Multiplies degrees into radians, which the placement functions take.
constexpr double kDegree = std::numbers::pi / 180;

PkGePoint3d OriginOf(const KYxUCS& system)
{
    return PkGePoint3d() + system.GetTransform().translation();
}

// A part with a box of 4 × 3 × 2 cm, whose dimensions are d0, d1 and d2, and points on three of its corners.
struct BoxPart
{
    // Has to stand before the part, which is created in it when the members are initialised.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxBody> body;

    BoxPart()
    {
        EXPECT_TRUE(KYxSolidFeature::Create(
                        part, {.shape = KYxSolidFeature::EShape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}})
                        .IsOk());
        body = part->GetBodies().at(0);
    }

    // Adds a work point to the part where the named faces meet and returns a reference to it.
    // Three faces that aren't parallel are needed for one corner: right, front and top give (4, 0,
    // 2). Each call makes a new feature, so a corner is as late in the history as the call.
    KYxWorkReference Corner(const std::vector<const char*>& faces) const
    {
        // A face is named by the node of the feature that made it and its side, such as F7.top for
        // node 7. The box must therefore stay the first feature.
        const std::string feature = "F" + std::to_string(part->GetAllFeatures()[0]->GetNodeId()) + ".";
        std::vector<KYxWorkReference> planes;
        for (const char* face : faces)
            planes.push_back({.node = body, .entity = {feature + face}});
        TQuRef<KYxGeometry3> point;
        EXPECT_TRUE(KYxGeometry3::Create(part, {KYxWorkMethod::PointOfPlanes, planes}, &point).IsOk());
        return {.node = point};
    }
    void Set(const wchar_t* parameter, const wchar_t* equation) const
    {
        EXPECT_TRUE(TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(parameter))->SetEquation(equation).IsOk());
        EXPECT_TRUE(part->Update().IsOk());
    }
};
} // namespace

TEST(UCSPlacement, AnglesComeBackFromTheMatrix)
{
    const PkGeMatrix3d turned = Placement::CreateMatrixFromAngles(90 * kDegree, 0, 90 * kDegree);
    // X isn't moved by the turn about X, and the turn about Z brings it to Y. In the opposite
    // order it would end at Z.
    EXPECT_TRUE((turned * PkGeVector3d::kXAxis).isEqualTo(PkGeVector3d::kYAxis));
    EXPECT_TRUE((turned * PkGeVector3d::kYAxis).isEqualTo(PkGeVector3d::kZAxis)); // about X first
    for (const auto& [x, y, z] : {std::array{30., 40., 50.}, {-170., 80., 100.}, {0., 90., 45.}, {20., -90., -60.}}) {
        const PkGeMatrix3d matrix = Placement::CreateMatrixFromAngles(x * kDegree, y * kDegree, z * kDegree);
        double angles[3];
        Placement::ExtractAnglesFromMatrix(matrix, angles[0], angles[1], angles[2]);
        // Matrices are compared, not angles: with 90 or -90 degrees about Y, the turns about X and
        // Z share one axis, and many pairs of angles give the same matrix.
        EXPECT_TRUE(Placement::CreateMatrixFromAngles(angles[0], angles[1], angles[2]).isEqualTo(matrix)) << x;
    }
}

TEST(UCSPlacement, PointsGiveTheFrame)
{
    // From o, the other two points lie straight along Y and Z, so a frame made from them differs
    // from the default axes.
    const PkGePoint3d o{1, 1, 1}, alongY{1, 5, 1}, alongZ{1, 1, 3};
    const PkGeVector3d x = PkGeVector3d::kXAxis, y = PkGeVector3d::kYAxis, z = PkGeVector3d::kZAxis;
    const struct
    {
        // The first slot is the origin. When two of the other three are filled, the earlier one
        // gives X and the later one Y. In the last three cases the origin is kept and the default
        // axes are used.
        Placement::Points points;
        PkGeVector3d x, y;
    } cases[] = {
        {{o}, x, y},
        {{o, alongY, alongZ}, y, z},
        {{o, alongY, {}, alongZ}, y, z},
        {{o, {}, alongY, alongZ}, y, z},
        {{o, {}, alongY}, x, y},        // says nothing of X
        {{o, alongY, alongZ, o}, x, y}, // too much
        {{o, o, alongZ}, x, y},         // no direction
    };
    for (const auto& each : cases) {
        const PkGeMatrix3d frame = Placement::CreateFrame(each.points);
        EXPECT_TRUE(frame.isEqualTo(PkGeMatrix3d().setCoordSystem(o, each.x, each.y, each.x.crossProduct(each.y))))
            << &each - cases;
    }
    // One direction leaves the turn about it open, so only X is compared, and the determinant
    // shows that the frame is right-handed and unscaled.
    const PkGeMatrix3d onlyX = Placement::CreateFrame({o, alongY});
    EXPECT_TRUE((onlyX * x).isEqualTo(y));
    EXPECT_NEAR(onlyX.det(), 1, 1e-12);
    EXPECT_EQ(Placement::CreateFrame({std::nullopt, alongY}), PkGeMatrix3d::kIdentity);
}

TEST(UCS, FollowsWhatItRefersToAndStaysWhenThatIsLost)
{
    const BoxPart box;
    const KYxWorkReference corner = box.Corner({"right", "front", "top"});
    TQuRef<KYxUCS> system;
    // The corners give the origin (4, 0, 2), with X towards the back and Y towards the left. The
    // third value lifts it by d2 / 2 = 1 along Z, and the sixth turns the axes by 90 degrees about
    // Z, so X ends as (-1, 0, 0).
    ASSERT_TRUE(KYxUCS::Create(
                    box.part,
                    {.references = {corner, box.Corner({"right", "back", "top"}), box.Corner({"left", "front", "top"})},
                     .values = {L"", L"", L"d2 / 2", L"", L"", L"90 deg"}},
                    &system)
                    .IsOk());
    EXPECT_EQ(system->Describe(), L"ucs \"UCS1\" origin 4 0 3 x -1 0 0 y 0 -1 0 z 0 0 1");

    // A plane made from one of its own goes with it.
    TQuRef<KYxGeometry3> above;
    ASSERT_TRUE(
        KYxGeometry3::Create(
            box.part,
            {.method = KYxWorkMethod::PlaneOffset, .references = {{.node = system->GetPlaneXY()}}, .value = L"1 cm"},
            &above)
            .IsOk());
    box.Set(L"d0", L"6 cm");
    box.Set(L"d2", L"4 cm");
    // The corner is now at (6, 0, 4), and half of d2 adds 2. The plane lies 1 cm higher.
    EXPECT_TRUE(OriginOf(*system).isEqualTo({6, 0, 6}));
    EXPECT_TRUE(TQuRefCast<KYxPlane>(above)->GetPlane().pointOnPlane().isEqualTo({6, 0, 7}));

    ASSERT_TRUE(KYxGeometry3::Delete(TQuRefCast<KYxGeometry3>(corner.node)).IsOk());
    // Had the system still followed the corner, this height would give z = 3. It keeps its last
    // place and reports that it isn't healthy.
    box.Set(L"d2", L"2 cm");
    EXPECT_FALSE(system->IsHealthy());
    EXPECT_TRUE(OriginOf(*system).isEqualTo({6, 0, 6}));

    // Also when the part comes from a file.
    const std::string file = std::filesystem::temp_directory_path() / "ucs-test.part";
    ASSERT_TRUE(box.database.Save(file).IsOk());
    TQuDatabase read;
    ASSERT_TRUE(read.Load(file).IsOk());
    std::filesystem::remove(file);
    EXPECT_TRUE(OriginOf(*read.MainSegment().FindFirst<KYxUCS>()).isEqualTo({6, 0, 6}));
}

TEST(UCS, ItsGeometryGoesWithIt)
{
    const BoxPart box;
    const size_t workFeatures = box.part->GetWorkFeatures().size();
    TQuRef<KYxUCS> system;
    ASSERT_TRUE(KYxUCS::Create(box.part, {}, &system).IsOk());
    // A system brings seven work features of its own, among them the origin, the X axis and the XY
    // plane.
    EXPECT_EQ(box.part->GetWorkFeatures().size(), workFeatures + 7);
    system->Rename(L"Table");
    EXPECT_EQ(system->GetAxisX()->GetName(), L"Table: X Axis");
    // Its own geometry can't be deleted alone, nor can the system be defined by its own origin,
    // which would make it depend on itself.
    EXPECT_TRUE(KYxGeometry3::Delete(system->GetOrigin()).IsError());
    EXPECT_TRUE(system->Redefine({.references = {{{.node = system->GetOrigin()}}}}).IsError());

    // Taken before the deletion to show that references held elsewhere become empty too. The box
    // owns d0 to d2, so d3 would be a leftover dimension of the system.
    const TQuRef<KYxPoint3> origin = system->GetOrigin();
    ASSERT_TRUE(KYxUCS::Delete(system).IsOk());
    EXPECT_FALSE(system || origin || box.part->GetFragment()->FindVariable(L"d3"));
    EXPECT_EQ(box.part->GetWorkFeatures().size(), workFeatures);
}

TEST(PlacedPoint, MovesWithWhatIsMadeFromIt)
{
    const BoxPart box;
    // This point has coordinates of its own and refers to nothing, so SetPoint can move it, and
    // the system made on it follows at the next update.
    const TQuRef<KYxPoint3> point = KYxPoint3::Place(box.part, {1, 2, 3});
    TQuRef<KYxUCS> system;
    ASSERT_TRUE(KYxUCS::Create(box.part, {.references = {{{.node = point}}}}, &system).IsOk());
    point->SetPoint({4, 5, 6});
    ASSERT_TRUE(box.part->Update().IsOk());
    EXPECT_TRUE(point->IsHealthy());
    // The extra parentheses keep the commas between the braces from being read as further
    // arguments of the macro.
    EXPECT_EQ(OriginOf(*system), (PkGePoint3d{4, 5, 6}));

    // It can be made in another way, and is no placed one then.
    ASSERT_TRUE(
        point->Redefine({.method = KYxWorkMethod::PointOnPoint, .references = {box.Corner({"left", "front", "top"})}})
            .IsError()); // that came later
}
