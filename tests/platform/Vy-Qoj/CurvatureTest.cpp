// How steep faces are and how they bend, where the answers are known, and meshes with a longest facet.
#include "Vy-Qoj/Curvature.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Mesh.h"
#include "Vy-Qoj/Modeling.h"
#include "Vy-Qoj/Topology.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {
using std::numbers::pi;
const PkGeVector3d kUp = PkGeVector3d::kZAxis;

// Takes the first face whose id ends in the role after a dot, so that "side" doesn't match a
// longer word such as "inside". Without a match the test is marked as failed but runs on with an
// empty face.
VYxFACE FaceNamed(const VYxBODY& body, const std::string& role)
{
    for (const VYxFACE& face : vyx::get_all_faces(body))
        if (face.GetId().text.ends_with("." + role))
            return face;
    ADD_FAILURE() << role;
    return {};
}

// Adds up half the length of the cross product of two sides for each triangle; sides of 3 and 4 at
// a right angle give 12 / 2 = 6. The corners are indices into the points of the same face, three
// to a triangle.
double AreaOf(const VYxMesh& mesh, const VYxFACE& face)
{
    const auto points = mesh.FacePoints(face);
    const auto corners = mesh.FaceTriangles(face);
    double area = 0;
    for (size_t i = 0; i < corners.size(); i += 3)
        area += (points[corners[i + 1]] - points[corners[i]])
                    .crossProduct(points[corners[i + 2]] - points[corners[i]])
                    .length() /
                2;
    return area;
}
} // namespace

// At every point of the mesh, also of a finer one, and where somebody points at.
TEST(Curvature, HasTheValuesOfTheExactSurface)
{
    const VYxBODY box = vyx::create_box({0, 0, 0}, {4, 3, 2});
    struct Case
    {
        const char* name;
        VYxBODY body;
        // Empty for the box, and calling an empty std::function throws, so flat faces must be
        // sorted out before the call.
        std::function<VYxCurvatures(const PkGePoint3d&)> expected; // of the faces that aren't flat
    };
    // The greatest value comes first, then the least. A cylinder of radius 2 bends by 1 / 2 around
    // and 0 along its axis. In a hole the wall bends the other way: radius 0.5 gives -2, which
    // makes the 0 along the axis the greatest.
    const Case cases[] = {
        {"box", box, {}},
        {"cylinder", vyx::create_cylinder({5, 0, 0}, kUp, 2, 3), [](auto&) { return VYxCurvatures{0.5, 0}; }},
        {"hole", vyx::combine(box, vyx::create_cylinder({2, 1.5, -1}, kUp, 0.5, 4), vyx::BooleanOp::Subtract),
         [](auto&) { return VYxCurvatures{0, -2}; }},
        {"cone", vyx::create_cone({0, 0, 0}, kUp, 2, 1, 1),
         [](const PkGePoint3d& point) {
             // The radius shrinks by 1 over a height of 1, so the side leans by 45 degrees and
             // bends by cos(45°) / radius: about 0.354 at the foot, where the radius is 2, and
             // 0.707 at the top.
             return VYxCurvatures{std::numbers::sqrt2 / 2 / std::hypot(point.x, point.y), 0};
         }},
        {"sphere", vyx::create_sphere({1, 2, 3}, 4), [](auto&) { return VYxCurvatures{0.25, 0.25}; }},
        {"torus", vyx::create_torus({0, 0, 0}, kUp, 3, 1),
         [](const PkGePoint3d& point) { // positive outside, negative towards the hole
             const double away = std::hypot(point.x, point.y);
             // Around the tube of radius 1 it is 1 everywhere. The other value is 1 / 4 at the
             // outermost 4, 0 on top at 3 and -1 / 2 at the innermost 2.
             return VYxCurvatures{1, (away - 3) / away};
         }},
    };
    for (const Case& each : cases)
        for (const double longest : {0.0, 0.4}) {
            const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(each.body, longest);
            for (const VYxFACE& face : vyx::get_all_faces(each.body)) {
                SCOPED_TRACE(each.name);
                const auto points = mesh->FacePoints(face);
                const auto curvatures = mesh->FaceCurvatures(face);
                // Stops the test here if the counts differ, since the loop reads both lists with
                // one index.
                ASSERT_EQ(curvatures.size(), points.size());
                for (size_t i = 0; i < points.size(); ++i) {
                    // Between the points of a coarse mesh a finer one has some beside the surface.
                    const PkGePoint3d point = points[i];
                    const VYxCurvatures expected = vyx::is_PlanarFace(face) ? VYxCurvatures() : each.expected(point);
                    // Any length but 0 counts as true: 0.4 gets the wide tolerance, 0.0 the narrow
                    // one.
                    const double tolerance = longest ? 0.02 : 1e-6;
                    ASSERT_NEAR(curvatures[i].greatest, expected.greatest, tolerance);
                    ASSERT_NEAR(curvatures[i].least, expected.least, tolerance);
                }
                const VYxCurvatures pointedAt = vyx::get_curvatures(face, points.front());
                EXPECT_NEAR(pointedAt.GetMean(), curvatures.front().GetMean(), 1e-6);
                EXPECT_NEAR(pointedAt.GetGaussian(), curvatures.front().GetGaussian(), 1e-6);
            }
        }
}

TEST(Curvature, TipsHaveThatOfTheirSurroundings)
{
    const VYxBODY cone = vyx::create_cone({0, 0, 0}, kUp, 1, 0, 1);
    // At the tip the distance to the axis is 0, where cos(45°) / radius has no finite value. At
    // the foot it is 0.707, so more than 1 means a value taken from nearer the tip.
    const VYxCurvatures tip = vyx::get_curvatures(FaceNamed(cone, "side"), {0, 0, 1});
    EXPECT_TRUE(std::isfinite(tip.greatest));
    EXPECT_GT(tip.greatest, 1);
    EXPECT_NEAR(tip.least, 0, 1e-6);
}

TEST(DraftAngle, IsThatOfTheFaceAgainstThePull)
{
    const VYxBODY box = vyx::create_box({0, 0, 0}, {4, 3, 2}), cone = vyx::create_cone({0, 0, 0}, kUp, 2, 1, 1);
    // A normal along the pull gives a right angle, one across it 0 and one against it a negative
    // angle.
    const std::tuple<VYxBODY, const char*, double> cases[] = {
        {box, "top", pi / 2}, {box, "front", 0}, {box, "bottom", -pi / 2}, {cone, "side", pi / 4}};
    for (const auto& [body, name, angle] : cases) {
        const std::shared_ptr<const VYxMesh> mesh = vyx::facet_body(body);
        for (const PkGeVector3d& normal : mesh->FaceNormals(FaceNamed(body, name))) {
            // The pull is three times as long here because its length must not change the angle.
            EXPECT_NEAR(vyx::get_draft_angle(normal, kUp * 3), angle, 1e-6) << name;
            EXPECT_NEAR(vyx::get_draft_angle(normal, -kUp), -angle, 1e-6) << name << ", flipped";
        }
    }
}

TEST(Mesh, HasNoFacetLongerThanAsked)
{
    const VYxBODY body = vyx::combine(vyx::create_box({0, 0, 0}, {4, 3, 2}),
                                      vyx::create_cylinder({2, 1.5, -1}, kUp, 1, 4), vyx::BooleanOp::Subtract);
    const std::shared_ptr<const VYxMesh> usual = vyx::facet_body(body), fine = vyx::facet_body(body, 0.3);
    for (const VYxFACE& face : vyx::get_all_faces(body)) {
        const auto points = fine->FacePoints(face);
        const auto corners = fine->FaceTriangles(face);
        for (size_t i = 0; i < corners.size(); ++i) {
            // The corner after this one in the same triangle: 3 leads to 4, 4 to 5, and 5 back to
            // 3.
            const uint32_t next = corners[i % 3 == 2 ? i - 2 : i + 1];
            ASSERT_LE(points[corners[i]].distanceTo(points[next]), 0.3);
        }
        // The same area shows that the facets were only divided. New points moved out to the round
        // wall of the hole would change it.
        EXPECT_NEAR(AreaOf(*fine, face), AreaOf(*usual, face), 1e-9);
        ASSERT_EQ(fine->FaceNormals(face).size(), points.size());
    }
    // Compares the pointers, so both calls must hand out the very same mesh.
    EXPECT_EQ(fine, vyx::facet_body(body, 0.3)) << "made once for all who have it";
    // A negative length sets no limit and leads to the usual mesh.
    EXPECT_EQ(usual, vyx::facet_body(body, -1));
    const std::shared_ptr<const VYxMesh> finest = vyx::facet_body(body, 1e-9);
    EXPECT_EQ(finest, vyx::facet_body(body, 1e-6)) << "as fine as makes sense";
}

// One has a sliver beside the pole, where places on the ball jump.
TEST(Mesh, OfJoinedBallsEndsToo)
{
    VYxBODY body = vyx::create_box({0, 0, 0}, {4, 3, 2});
    for (const PkGePoint3d& center : {PkGePoint3d(2, -1, 4), PkGePoint3d(2.5, 2, 3)})
        body = vyx::combine(body, vyx::create_sphere(center, 3.5), vyx::BooleanOp::Unite);
    // Dividing must come to an end for each length, also in the sliver, and must leave the area of
    // each face as it was.
    for (const double longest : {0.0, 0.3, 0.742, 2.0})
        for (const VYxFACE& face : vyx::get_all_faces(body))
            EXPECT_NEAR(AreaOf(*vyx::facet_body(body, longest), face), AreaOf(*vyx::facet_body(body), face), 1e-9);
}
