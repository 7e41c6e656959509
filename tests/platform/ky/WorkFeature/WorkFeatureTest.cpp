/*
 * Checks planes, axes and points that are built on the faces of a box or on each other, by
 * comparing coordinates in centimetres. BoxPart sets up the part, Face names what a definition
 * refers to, Add creates the feature, and Set changes a dimension and updates the part before
 * positions are compared again. Parameters are numbered in the order they are made: d0 to d2
 * belong to the box, d3 onwards to what a test adds. Tests of saving load the file into a second
 * database and find the features there by their place in the part.
 */
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"
#include "ky/Part/SolidFeature.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"

#include <filesystem>
#include <fstream>

namespace {

using Method = KYxWorkMethod;
using Shape = KYxSolidFeature::EShape;

// A part with a box of 4 × 3 × 2 cm.
struct BoxPart
{
    // The database comes first because part is created in it during initialisation; destruction
    // runs in reverse, so the references go before it.
    TQuDatabase database;
    TQuRef<KYxPart> part = KYxPart::Create(database);
    TQuRef<KYxBody> body;

    BoxPart()
    {
        EXPECT_TRUE(
            KYxSolidFeature::Create(part, {.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}}).IsOk());
        body = part->GetBodies().at(0);
    }

    KYxWorkReference Face(const char* role) const
    {
        // A face is named by the number of the feature that made it and by its role, such as
        // "F7.top" for node 7. Place 0 is the box, so this reaches the box's own faces; those of a
        // later feature need a string of their own.
        return {.node = body, .entity = {"F" + std::to_string(part->GetAllFeatures()[0]->GetNodeId()) + "." + role}};
    }
    template <class Feature> TQuRef<Feature> Add(const KYxGeometry3::Definition& definition) const
    {
        TQuRef<KYxGeometry3> feature;
        EXPECT_TRUE(KYxGeometry3::Create(part, definition, &feature).IsOk());
        // The cast gives an empty reference if the definition's method makes another kind of
        // geometry, so Feature has to match it.
        return TQuRefCast<Feature>(feature);
    }
    void Set(const wchar_t* parameter, const wchar_t* equation) const
    {
        const auto real = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(parameter));
        EXPECT_TRUE(real->SetEquation(equation).IsOk());
        EXPECT_TRUE(part->Update().IsOk());
    }
};

} // namespace

TEST(WorkFeature, FollowsWhatItIsMadeFrom)
{
    const BoxPart box;
    // The top is at z = 2, so 10 mm put plane at z = 3. The equation of above uses the box's
    // height, 2 / 2 = 1, which puts it at z = 4.
    const auto plane = box.Add<KYxPlane>({Method::PlaneOffset, {box.Face("top")}, L"10 mm"});
    const auto above = box.Add<KYxPlane>({Method::PlaneOffset, {{.node = plane}}, L"d2 / 2"});
    const auto point =
        box.Add<KYxPoint3>({Method::PointOfPlanes, {box.Face("left"), box.Face("front"), {.node = above}}});
    EXPECT_EQ(plane->GetName(), L"Work Plane1");
    EXPECT_EQ(above->GetName(), L"Work Plane2");
    EXPECT_EQ(plane->GetPlane().pointOnPlane(), (PkGePoint3d{2, 1.5, 3}));
    EXPECT_EQ(point->GetPoint(), (PkGePoint3d{0, 0, 4}));

    // The face and the equation both follow: plane moves to 5 + 1 = 6 and above to 6 + 5 / 2 =
    // 8.5.
    box.Set(L"d2", L"5 cm");
    EXPECT_EQ(plane->GetPlane().pointOnPlane(), (PkGePoint3d{2, 1.5, 6}));
    EXPECT_EQ(plane->GetPlane().normal(), PkGeVector3d::kZAxis);
    EXPECT_EQ(point->GetPoint(), (PkGePoint3d{0, 0, 8.5}));

    // Turning plane over reverses the direction in which above is offset from it: 6 - 2.5 = 3.5.
    plane->Flip();
    EXPECT_TRUE(box.part->Update().IsOk());
    EXPECT_EQ(point->GetPoint(), (PkGePoint3d{0, 0, 3.5}));
}

TEST(WorkFeature, StaysWhereItWasWhenItsGeometryIsLost)
{
    const BoxPart box;
    // The lower box covers a part of the upper one's front until it is made narrow.
    ASSERT_TRUE(KYxSolidFeature::Create(box.part, {.shape = Shape::Box,
                                                   .origin = {1, -1, 0},
                                                   .dimensions = {L"1 cm", L"2 cm", L"1 cm"},
                                                   .operation = KYxSolidFeature::EOperation::Cut,
                                                   .target = box.body})
                    .IsOk());
    // The cut is the second feature. Its top at z = 1 becomes a face of the body where the cut
    // reaches into the box.
    const std::string cut = "F" + std::to_string(box.part->GetAllFeatures()[1]->GetNodeId()) + ".top";
    const auto plane = box.Add<KYxPlane>({Method::PlaneOffset, {{.node = box.body, .entity = {cut}}}, L"0"});
    EXPECT_TRUE(plane->IsHealthy());
    EXPECT_NEAR(plane->GetPlane().pointOnPlane().z, 1, 1e-9);

    // d5 is the height of the cut. At 3 cm it passes the box's top at z = 2, so no face is left to
    // lie on; the plane reports this and keeps its last position.
    box.Set(L"d5", L"3 cm"); // the cut goes through the top
    EXPECT_FALSE(plane->IsHealthy());
    EXPECT_NEAR(plane->GetPlane().pointOnPlane().z, 1, 1e-9);
    // Once the face is back, the plane finds it by the same name and needs no new definition.
    box.Set(L"d5", L"5 mm");
    EXPECT_TRUE(plane->IsHealthy());
    EXPECT_NEAR(plane->GetPlane().pointOnPlane().z, 0.5, 1e-9);
}

TEST(WorkFeature, IsRedefinedFromWhatComesBeforeIt)
{
    const BoxPart box;
    const auto plane = box.Add<KYxPlane>({Method::PlaneOffset, {box.Face("top")}, L"1 cm"});
    // This one is there to be refused as a source below, since it comes after plane.
    const auto later = box.Add<KYxPlane>({Method::PlaneOffset, {box.Face("top")}, L"2 cm"});
    EXPECT_EQ(plane->GetParameter()->GetName(), L"d3");

    // The right face is at x = 4, and 5 mm beyond it is 4.5. An offset that replaces an offset
    // keeps the parameter's name.
    EXPECT_TRUE(plane->Redefine({Method::PlaneOffset, {box.Face("right")}, L"5 mm"}).IsOk());
    EXPECT_EQ(plane->GetPlane().pointOnPlane(), (PkGePoint3d{4.5, 1.5, 1}));
    EXPECT_EQ(plane->GetParameter()->GetName(), L"d3");

    // A midway plane has no offset, so d3 disappears from the part's variables too. Halfway
    // between z = 2 and z = 0 is z = 1.
    EXPECT_TRUE(plane->Redefine({Method::PlaneMidway, {box.Face("top"), box.Face("bottom")}}).IsOk());
    EXPECT_EQ(plane->GetPlane().pointOnPlane(), (PkGePoint3d{2, 1.5, 1}));
    EXPECT_FALSE(plane->GetParameter());
    EXPECT_FALSE(box.part->GetFragment()->FindVariable(L"d3"));

    // Refused in turn: a source that comes later, the plane itself, a method that makes an axis,
    // and a face of another part.
    EXPECT_TRUE(plane->Redefine({Method::PlaneOffset, {{.node = later}}, L"0"}).IsError());
    EXPECT_TRUE(plane->Redefine({Method::PlaneOffset, {{.node = plane}}, L"0"}).IsError());
    EXPECT_TRUE(plane->Redefine({Method::AxisOfPlanes, {box.Face("top"), box.Face("left")}}).IsError());
    const BoxPart other;
    EXPECT_TRUE(plane->Redefine({Method::PlaneOffset, {other.Face("top")}, L"0"}).IsError());
}

TEST(WorkFeature, IsShownAroundThePartUntilItIsDragged)
{
    const BoxPart box;
    const auto plane = box.Add<KYxPlane>({Method::PlaneOffset, {box.Face("front")}, L"0"});
    const auto axis = box.Add<KYxLine3>({Method::AxisOfPlanes, {box.Face("front"), box.Face("top")}});
    PkGePoint3d lowerLeft, upperRight;
    // The extent is measured from the middle of the front face, 4 by 2 cm, and is 1.2 times as
    // large: 2 · 1.2 = 2.4 and 1 · 1.2 = 1.2. The axis likewise gets 4 · 1.2 = 4.8.
    plane->GetExtent(lowerLeft, upperRight);
    EXPECT_TRUE(lowerLeft.isEqualTo({-2.4, -1.2, 0}));
    EXPECT_TRUE(upperRight.isEqualTo({2.4, 1.2, 0}));
    EXPECT_TRUE(axis->GetLine3().midPoint().isEqualTo({2, 0, 2}));
    EXPECT_NEAR(axis->GetLine3().length(), 4.8, 1e-9);

    // A plane takes its extent in its own coordinates, an axis takes two points in space.
    plane->SetExtent({-1, -1, 0}, {3, 2, 0});
    axis->SetExtent({5, 0, 2}, {6, 0, 2});
    // If the axis were still fitted to the part, it would now be 12 cm long.
    box.Set(L"d0", L"10 cm");
    plane->GetExtent(lowerLeft, upperRight);
    EXPECT_EQ(lowerLeft, (PkGePoint3d{-1, -1, 0}));
    EXPECT_NEAR(axis->GetLine3().length(), 1, 1e-9);

    plane->Flip(); // seen from behind, left is right
    // x changes its sign, so -1 to 3 becomes -3 to 1, while y stays.
    plane->GetExtent(lowerLeft, upperRight);
    EXPECT_TRUE(lowerLeft.isEqualTo({-3, -1, 0}));
    EXPECT_TRUE(upperRight.isEqualTo({1, 2, 0}));
}

TEST(WorkFeature, IsTheSameAfterSavingAndOpening)
{
    BoxPart box;
    const auto plane = box.Add<KYxPlane>({Method::PlaneOffset, {box.Face("top")}, L"d2 / 2"});
    plane->Flip();
    plane->SetExtent({-1, -1, 0}, {3, 2, 0});
    const auto axis = box.Add<KYxLine3>({Method::AxisOfPlanes, {box.Face("top"), box.Face("front")}});
    axis->SetExtent({-1, 0, 2}, {6, 0, 2});
    const std::string path = testing::TempDir() + "workplane";
    ASSERT_TRUE(box.database.Save(path).IsOk());
    TQuDatabase opened;
    ASSERT_TRUE(opened.Load(path).IsOk());
    // Removed before the checks, so that a failed assertion below doesn't leave the file behind.
    std::filesystem::remove(path);

    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(opened));
    const auto copy = TQuRefCast<KYxPlane>(part->GetAllFeatures().at(1));
    ASSERT_TRUE(copy);
    EXPECT_EQ(copy->GetPlane().normal(), (PkGeVector3d{0, 0, -1}));
    EXPECT_FALSE(copy->IsAutoResizable());
    const auto copiedAxis = TQuRefCast<KYxLine3>(part->GetAllFeatures().at(2));
    EXPECT_TRUE(copiedAxis->GetLine3().endPoint().isEqualTo(axis->GetLine3().endPoint()));
    // The loaded equation still works: at a height of 4 the plane is at 4 + 4 / 2 = 6. Flip
    // reversed its normal, but not the side of the face on which it lies.
    ASSERT_TRUE(TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2"))->SetEquation(L"4 cm").IsOk());
    ASSERT_TRUE(part->Update().IsOk());
    EXPECT_EQ(copy->GetPlane().pointOnPlane(), (PkGePoint3d{2, 1.5, 6}));
}

// Leaves out one member line after another from a saved part. Loading may then fail or succeed,
// but a part that opens has to stand changes without a crash.
TEST(WorkFeature, SurvivesAFileThatLacksAMember)
{
    const std::string path = testing::TempDir() + "lacking";
    std::vector<std::string> lines;
    {
        BoxPart box;
        box.Add<KYxPlane>({Method::PlaneOffset, {box.Face("top")}, L"d2 / 2"});
        box.Add<KYxLine3>({Method::AxisOfPlanes, {box.Face("top"), box.Face("front")}});
        ASSERT_TRUE(box.database.Save(path).IsOk());
        std::ifstream file(path);
        for (std::string line; std::getline(file, line);)
            lines.push_back(line);
    }
    int opened = 0, damaged = 0;
    size_t object = 0;
    for (size_t lacking = 0; lacking < lines.size(); ++lacking) {
        // Members are indented; a line that isn't opens an object and is remembered, because its
        // count has to be lowered.
        if (!lines[lacking].starts_with(' ')) {
            object = lacking;
            continue;
        }
        std::ofstream file(path);
        for (size_t i = 0; i < lines.size(); ++i) {
            const size_t count = lines[i].rfind(' ') + 1; // behind it stands how many members the object has
            // With the count lowered, say from 5 to 4, the file agrees with itself. Otherwise Load
            // would refuse it for a lost line, and the lack of the member itself would go
            // untested.
            if (i == object)
                file << lines[i].substr(0, count) << std::stoi(lines[i].substr(count)) - 1 << '\n';
            else if (i != lacking)
                file << lines[i] << '\n';
        }
        // Buffered text has to reach the file before Load reads it.
        file.close();
        TQuDatabase database;
        if (database.Load(path).IsError()) {
            ++damaged;
            continue;
        }
        // It can be worked with, whether or not the changes succeed.
        ++opened;
        const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
        // The member left out may be one that d2 is found by.
        if (const auto height = TQuRefCast<KYxReal>(part->GetFragment()->FindVariable(L"d2")))
            height->SetEquation(L"4 cm");
        part->Update();
        KYxSolidFeature::Create(part, {.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}});
        for (const TQuRef<KYxFeature>& feature : part->GetAllFeatures())
            if (const auto geometry = TQuRefCast<KYxGeometry3>(feature))
                KYxGeometry3::Delete(geometry);
    }
    // Both outcomes have to occur, or the loop has tested only one of them.
    EXPECT_GT(opened, 0);
    EXPECT_GT(damaged, 0);
    std::filesystem::remove(path);
}

// They are there before the history, and take no number of it.
TEST(WorkFeature, OfTheOriginBelongsToEveryPart)
{
    const std::filesystem::path file = std::filesystem::temp_directory_path() / "origin-features";
    {
        const BoxPart box;
        // The box alone is counted here; the seven origin features are listed apart.
        EXPECT_EQ(box.part->GetAllFeatures().size(), 1u);
        const std::vector<TQuRef<KYxGeometry3>> origin = box.part->GetOriginFeatures();
        ASSERT_EQ(origin.size(), 7u);
        // origin[2] is the plane z = 0. It can be built on, but neither deleted nor redefined.
        const auto above = box.Add<KYxPlane>({Method::PlaneOffset, {{.node = origin[2]}}, L"10 mm"});
        EXPECT_EQ(above->GetPlane().pointOnPlane(), (PkGePoint3d{0, 0, 1}));
        EXPECT_TRUE(KYxGeometry3::Delete(origin[2]).IsError());
        EXPECT_TRUE(origin[2]->Redefine({Method::PlaneOffset, {box.Face("top")}, L"1 mm"}).IsError());
        ASSERT_TRUE(box.database.Save(file.string()).IsOk());
    }
    TQuDatabase copy;
    ASSERT_TRUE(copy.Load(file.string()).IsOk());
    std::filesystem::remove(file);
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(copy));
    // The seven of the origin come first, with the centre point at 6, then the added plane at 7.
    ASSERT_EQ(part->GetWorkFeatures().size(), 8u);
    const auto centre = TQuRefCast<KYxPoint3>(part->GetWorkFeatures()[6]);
    EXPECT_EQ(centre->GetName(), L"Center Point");
    EXPECT_TRUE(part->GetHiddenKinds() & KYX_ORIGIN_POINT);
    // Numbering goes on behind what was loaded, so a new body can't take the number of a saved
    // feature.
    EXPECT_GT(part->NewBody()->GetNodeId(), part->GetWorkFeatures()[7]->GetNodeId());
}
