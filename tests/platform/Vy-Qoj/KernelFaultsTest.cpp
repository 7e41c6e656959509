// The faults of the geometry kernel that this project works around, each with its smallest example. A test that fails
// is good news: the kernel doesn't have that fault any more, and what the test names can go.
#include <BRepAlgoAPI_Cut.hxx>
#include <BRepAlgoAPI_Fuse.hxx>
#include <BRepBndLib.hxx>
#include <BRepBuilderAPI_MakeFace.hxx>
#include <BRepBuilderAPI_MakePolygon.hxx>
#include <BRepCheck_Analyzer.hxx>
#include <BRepGProp.hxx>
#include <BRepPrimAPI_MakeBox.hxx>
#include <BRepPrimAPI_MakeCylinder.hxx>
#include <BRepPrimAPI_MakePrism.hxx>
#include <BRepPrimAPI_MakeSphere.hxx>
#include <BRep_Builder.hxx>
#include <Bnd_Box.hxx>
#include <GProp_GProps.hxx>
#include <ShapeUpgrade_UnifySameDomain.hxx>
#include <Standard_Failure.hxx>
#include <Standard_Version.hxx>
#include <TopoDS_Compound.hxx>
#include <gtest/gtest.h>

#include <csignal>
#include <numbers>

#include <sys/resource.h>

namespace {
constexpr double kAccuracy = 1e-3, pi = std::numbers::pi;

TopoDS_Shape Box(const gp_Pnt& low, const gp_Pnt& high)
{
    return BRepPrimAPI_MakeBox(low, high).Shape();
}
TopoDS_Shape Block()
{
    return Box({0, 0, 0}, {4, 3, 2});
}
TopoDS_Shape Sphere(const gp_Pnt& centre, double radius)
{
    return BRepPrimAPI_MakeSphere(centre, radius).Shape();
}
// With up = -1 the cylinder reaches down from its foot instead of up.
TopoDS_Shape Cylinder(const gp_Pnt& foot, double radius, double height, double up = 1)
{
    return BRepPrimAPI_MakeCylinder(gp_Ax2(foot, gp_Dir(0, 0, up)), radius, height).Shape();
}
TopoDS_Shape Cut(const TopoDS_Shape& target, const TopoDS_Shape& tool)
{
    return BRepAlgoAPI_Cut(target, tool).Shape();
}
TopoDS_Shape Join(const TopoDS_Shape& target, const TopoDS_Shape& tool)
{
    return BRepAlgoAPI_Fuse(target, tool).Shape();
}
// Drops the merged shape, because the tests only ask whether Build comes back or throws.
void MergeFaces(const TopoDS_Shape& shape)
{
    ShapeUpgrade_UnifySameDomain(shape, true, true, true).Build();
}

// The density is 1, so the mass is the volume. Faces that look inwards count as negative, which is
// why it can fall below 0.
double Volume(const TopoDS_Shape& shape)
{
    GProp_GProps sums;
    BRepGProp::VolumeProperties(shape, sums);
    return sums.Mass();
}
// Asks for both the volume and a valid shape, so the tests that expect false pass if either is
// wrong.
bool IsRight(const TopoDS_Shape& shape, double volume)
{
    return std::abs(Volume(shape) - volume) < kAccuracy && BRepCheck_Analyzer(shape).IsValid();
}

// Those that only the kernel of Debian 12 has: what they name can go with that.
class OldKernelFaults : public testing::Test
{
protected:
    // Skipping in SetUp keeps the body of the test from running, here with a kernel of 7.8.0 or
    // later.
    void SetUp() override
    {
        if (OCC_VERSION_HEX >= 0x070800)
            GTEST_SKIP() << "mended";
    }
};
} // namespace

TEST_F(OldKernelFaults, OverlooksThatRoundSolidsCross)
{
    const TopoDS_Shape cut = Cut(Sphere({1, 1, -1.5}, 2), Cylinder({-0.5, 2, -1.5}, 1.5, 2.5));
    // The whole ball has 33.510, and the cylinder should take about 4.692 of it.
    EXPECT_FALSE(IsRight(cut, 28.818)) << "VYxProbe, and the angles in vyx::combine";
}

TEST_F(OldKernelFaults, LosesADiscBehindTheToleranceOfACorner)
{
    // The volume of the cylinder alone, about 19.242. Joined with anything it can't have less.
    const double disc = pi * 3.5 * 3.5 * 0.5;
    const TopoDS_Shape joined = Join(Sphere({-0.5, 2, 0}, 1), Cylinder({0.5, 4.5, -0.5}, 3.5, 0.5));
    EXPECT_LT(Volume(joined), disc) << "Combination::IsExact";
}

TEST_F(OldKernelFaults, NeverComesBackFromMergingFaces)
{
    const TopoDS_Shape joined = Join(Join(Block(), Sphere({-0.5, 2, 0}, 1)), Cylinder({0.5, 4.5, -0.5}, 3.5, 0.5));
    // EXPECT_EXIT runs this in a child process, so neither the limit nor a merge without end
    // touches the other tests. Past the limit the system ends the child with a signal; if the
    // merge comes back, exit(0) ends it normally and the test fails.
    const auto mergeForFiveSeconds = [&] {
        const rlimit limit{5, 5}; // of computing
        setrlimit(RLIMIT_CPU, &limit);
        MergeFaces(joined);
        exit(0);
    };
    const auto wasStopped = [](int status) { return WIFSIGNALED(status); };
    EXPECT_EXIT(mergeForFiveSeconds(), wasStopped, "") << "VYxFaceJoiner, and Combination::WasExact";
}

TEST_F(OldKernelFaults, CantMergeTheFacesOfABoreThatWasDrilledFromBothSides)
{
    // The first cylinder goes down from 2 to 1, the second up from 0.5. The wall of the one bore
    // so consists of two faces, meeting at height 1, whose axes point in opposite directions.
    const TopoDS_Shape bore = Cut(Cut(Block(), Cylinder({2, 1, 2}, 0.5, 1, -1)), Cylinder({2, 1, 0.5}, 0.5, 3));
    EXPECT_THROW(MergeFaces(bore), Standard_Failure) << "VYxFaceJoiner";
}

TEST(KernelFaults, LeavesFacesLookingInwards)
{
    BRepBuilderAPI_MakePolygon outline;
    for (const auto& [x, y] : {std::pair{1.0, 1.0}, {2.0, 1.0}, {2.0, 2.0}, {1.5, 2.0}, {1.5, 4.0}, {1.0, 4.0}})
        outline.Add(gp_Pnt(x, y, -1));
    outline.Close();
    const TopoDS_Shape pocket = BRepPrimAPI_MakePrism(BRepBuilderAPI_MakeFace(outline.Wire()), gp_Vec(0, 0, 3));
    const TopoDS_Shape slot = Join(Cylinder({2, 2, 0.5}, 1, 2), Box({2, 1, 0.5}, {4.5, 3, 2.5}));
    // The pocket leaves 24 - 3 = 21 of the block. The slot has 13.1416, of which 6.7175 lie in
    // what is left, so 21 + 13.1416 - 6.7175 is right.
    EXPECT_FALSE(IsRight(Join(Cut(Block(), pocket), slot), 27.42413)) << "TurnFacesOutwards";
}

TEST(KernelFaults, AnswersWithANegativeVolumeWhereSolidsShareALine)
{
    // The wall of the cylinder meets the box only along the line x = -1, y = 1, from height 0 to
    // 0.5. The true sum is about 0.785 + 1.5.
    const TopoDS_Shape joined = Join(Cylinder({-1, 1.5, 0}, 0.5, 1), Box({-1.5, 0, -0.5}, {0, 1, 0.5}));
    EXPECT_LT(Volume(joined), 0) << "Combination::KeepsSides and OnlyTouch";
}

TEST(KernelFaults, TakesPiecesAwayBesideSolidsThatTouchInOneInput)
{
    TopoDS_Compound touching;
    const BRep_Builder builder;
    builder.MakeCompound(touching);
    builder.Add(touching, Box({0, 0, 0}, {3, 4, 1}));
    builder.Add(touching, Cylinder({3.5, 2, 0}, 0.5, 1));
    // The box of 12 and the cylinder touch along a line at x = 3. The cube added here encloses the
    // cylinder, so the right volume is 12 + 1.
    EXPECT_FALSE(IsRight(Join(touching, Box({3, 1.5, 0}, {4, 2.5, 1})), 13)) << "AddSolids";
}

TEST(KernelFaults, OverlooksABallWhosePolesLieOnAnotherFace)
{
    const TopoDS_Shape shaft = Cylinder({0, 0, 0}, 1, 10);
    // The centre lies on the wall of the shaft, and so do both poles, at the heights 4.5 and 5.5.
    // The uncut shaft has 31.416.
    EXPECT_FALSE(IsRight(Cut(shaft, Sphere({0, 1, 5}, 0.5)), 31.179)) << "the axis in vyx::create_sphere";
}

TEST(KernelFaults, GivesABallAWrongBoxOnceSomethingWasCutOff)
{
    const TopoDS_Shape rest = Cut(Sphere({0, 0, 0}, 1.5), Box({-2, 0.5, -2}, {2, 2, 2}));
    Bnd_Box box;
    BRepBndLib::AddOptimal(rest, box, false, false);
    // Everything beyond y = 0.5 was cut off, so a right box ends there. The two false flags above
    // leave triangulation and the tolerances of the shape out of it.
    EXPECT_GT(box.CornerMax().Y(), 0.5 + kAccuracy) << "BoxInside in Geometry.cpp";
}
