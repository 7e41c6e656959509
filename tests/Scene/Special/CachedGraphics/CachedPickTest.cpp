// Picks in an assembly that is shown from cached graphics.
#include "Bench.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "Scene/Special/CachedGraphics/CachedGraphicsSceneNodeFilter.h"
#include "VO/SceneView.h"
#include "VOData/SlicingAttr.h"
#include "ZOSrv/SceneDoc.h"
#include <gmock/gmock.h>

namespace {
// The plate has a sketch and a mesh beside it.
class CachedPickTest : public testing::Test
{
protected:
    // The plate is placed at x = 10 and turned by 90 degrees, so its point (x, y, z) lies at (10 -
    // y, x, z) in the assembly. Sketch and mesh keep clear of the box: the line is at y = 5, the
    // point at y = 7 and the mesh begins at y = 9.
    CachedPickTest()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "sketch \"XY Plane\"", "line 0 5 3 5", "point 1 7",
                    "mesh 0 9 0  4 12 2", "save " + (folder / "plate.qpk").string(), "assembly",
                    "place " + (folder / "plate.qpk").string() + " 10 0 0 B turned 90", "size 900 600", "view top",
                    "cached-graphics"});
    }
    ~CachedPickTest() override { std::filesystem::remove_all(folder); }

    // The point is one of the plate.
    std::string Pick(const std::string& kinds, double x, double y, double z)
    {
        std::ostringstream click;
        // Turns plate coordinates into those of the assembly: (2, 1, 2) is clicked at 9 2 2.
        click << "click at " << 10 - y << " " << x << " " << z;
        bench.Play({"text Pick 0 " + kinds, click.str()});
        const std::string picked = bench.Print("picked");
        // Ends the command after its result is read, so that each call starts a new one.
        bench.Play({"key Esc"});
        return picked;
    }

    const TQuRef<VOxGroupNode>& GetRoot() const { return bench.GetApplication().GetActiveDocument()->GetSceneRoot(); }

    // The process id in the name keeps test processes that run at the same time out of each
    // other's files.
    static std::filesystem::path MakeFolder()
    {
        const auto made = std::filesystem::temp_directory_path() / ("cached" + std::to_string(getpid()));
        std::filesystem::create_directories(made);
        return made;
    }

    // Must stay declared before the bench, which is constructed from it.
    const std::filesystem::path folder = MakeFolder();
    Bench bench{folder};
};
} // namespace

TEST_F(CachedPickTest, TakesWhatTheFilterAsksFor)
{
    using testing::StartsWith;
    EXPECT_THAT(Pick("faces", 2, 1, 2), StartsWith("face"));
    EXPECT_THAT(Pick("faces edges", 1, 3, 2), StartsWith("edge"));
    EXPECT_THAT(Pick("edges vertices", 4, 3, 2), StartsWith("vertex"));
    EXPECT_EQ(Pick("vertices", 4, 3, 2), "") << "only who takes faces or edges picks in cached graphics";
    EXPECT_THAT(Pick("faces curves", 1, 5, 0), StartsWith("Sketch Curve"));
    EXPECT_THAT(Pick("faces sketch-points", 3, 5, 0), StartsWith("Sketch Point"));
    EXPECT_THAT(Pick("faces mesh-faces", 1, 10, 2), StartsWith("mesh face"));
    // Slightly inside the corner (4, 12) of the mesh, so the click still falls on it.
    EXPECT_THAT(Pick("faces mesh-vertices", 3.98, 11.98, 2), StartsWith("mesh vertex"));
}

TEST_F(CachedPickTest, TakesBlocksInEachOfTheirPlaces)
{
    // The frame shows the corner once, and the sketch shows both.
    bench.Play({"edit in place B", "block Corner 0 0 1 0 1 1", "block Frame 0 0 3 0", "insert Corner at 2 1 in Frame",
                "insert Corner at 6 0 in Sketch1", "insert Frame at 6 4 turned 90 in Sketch1", "end edit"});
    // Corner at 6 0 has a line from (6, 0) to (7, 0), which is hit at (6.5, 0). Frame is turned,
    // so its point (x, y) lies at (6 - y, 4 + x): its own line runs from (6, 4) to (6, 7), and is
    // hit at (6, 5).
    const std::string kinds = "curves blocks faces", corner = Pick(kinds, 6.5, 0, 0), frame = Pick(kinds, 6, 5, 0);
    EXPECT_THAT(corner, testing::StartsWith("block"));
    EXPECT_THAT(frame, testing::StartsWith("block"));
    EXPECT_NE(corner, frame);
    // The Corner inside Frame starts at (2, 1) there, which gives a line from (5, 6) to (5, 7) in
    // the sketch. A hit on it counts for the outer block, not for the nested one.
    EXPECT_EQ(Pick(kinds, 5, 6.5, 0), frame) << "also by the corner in it";
    EXPECT_THAT(Pick(kinds, 1, 5, 0), testing::StartsWith("Sketch Curve")) << "beside them";
    EXPECT_THAT(Pick("curves faces", 5, 6.5, 0), testing::StartsWith("Sketch Curve"));
    // This is in assembly coordinates and is the plate's (6.5, 0). With no command asking for
    // blocks, the whole component is selected.
    bench.Play({"click at 10 6.5 0"});
    EXPECT_EQ(bench.Print("selection"), "component \"B\"\n");

    // Takes back the last insertion, so Frame is gone with its nested Corner while the Corner
    // placed directly stays.
    bench.Play({"undo"});
    EXPECT_EQ(Pick(kinds, 5, 6.5, 0), "");
    EXPECT_EQ(Pick(kinds, 6.5, 0, 0), corner);
    bench.Play({"redo"});
    EXPECT_EQ(Pick(kinds, 5, 6.5, 0), frame);
}

TEST_F(CachedPickTest, CommandsShowTheirPreviews)
{
    const auto picture = [this] { return bench.GetApplication().GetView()->GetPicture().pixels; };
    // The command is left running when cached graphics are switched off, so both pictures include
    // its preview.
    bench.Play({"view iso", "command ID_CG_OFFSET_PLANE", "click at 8.5 2 2"});
    const auto cached = picture();
    bench.Play({"cached-graphics off"});
    EXPECT_TRUE(picture() == cached) << "the plane and its arrow are there in both";
}

TEST_F(CachedPickTest, WhatASectionHasCutAwayIsNotPicked)
{
    // The cut at x = 8.5 in the assembly is y = 1.5 on the plate. The pick at y = 1 falls at x = 9
    // and still finds the face; the one at y = 2.5 falls at x = 7.5, in the part cut away.
    GetRoot()->PushAttribute(MakeCounted<VOxSceneSlicingAttr>(VOxSceneSlicingAttr::BeforeFirst, GetRoot(),
                                                              PkGePlane({8.5, 0, 0}, PkGeVector3d::kXAxis)));
    EXPECT_THAT(Pick("faces", 2, 1, 2), testing::StartsWith("face"));
    EXPECT_EQ(Pick("faces", 2, 2.5, 2), "");
}

TEST_F(CachedPickTest, AFilterRestrictsPicksToAComponentOrToAPath)
{
    // Builds the path through the cached nodes by hand, from the scene root to the cached assembly
    // and then into its component.
    VOxScenePath path(GetRoot());
    path.Push(QVxCachedGraphicsUtil::GetCachedGraphicsSceneRoot(*GetRoot()));
    path.Push(TQuRefCast<VOxInstanceNode>(path.Top())->InstancedNode());
    // A copy taken before the path goes deeper; the loop reads its children from it because the
    // path changes meanwhile.
    const VOxScenePath assembly = path;
    for (const TQuRef<VOxSceneNode>& child : TQuRefCast<VOxGroupNode>(assembly.Top())->GetChildren())
        if (const auto instance = TQuRefCast<QVxCachedGraphicsInstanceNode>(child)) {
            path.Push(instance);
            path.Push(instance->InstancedNode());
        }
    // Filters are made from the real nodes but asked about cached paths, so the two have to be
    // matched.
    const VOxScenePath shown = QVxCachedGraphicsUtil::CachePathToRealPath(path);
    const auto component = TQuRefCast<QVxComponentNode>(shown.Top());
    ASSERT_TRUE(component);

    using Filter = VOxCachedGraphicsSceneNodeFilter;
    const auto byComponent = MakeCounted<Filter>(component);
    for (const SmartPtr<Filter>& filter : {byComponent, MakeCounted<Filter>(shown)}) {
        EXPECT_TRUE(filter->PreQualify(path));
        // The assembly lies above the component, so it must not pass.
        EXPECT_FALSE(filter->PreQualify(assembly));
    }
    EXPECT_FALSE(MakeCounted<Filter>(TQuRef<QVxComponentNode>())->PreQualify(path)) << "the component is gone";

    const SmartPtr<ZOxSelection> whole = MakeCounted<VOxCachedGraphicsSceneNodeSelection>(path, PkGePoint3d());
    SmartPtr<ZOxSelection> translated;
    // A selection of the real occurrence isn't translated; one of the cached node is, and comes
    // back as the same object.
    EXPECT_FALSE(
        byComponent->TranslateSelection(MakeCounted<WOxOccurrenceSelection>(shown, PkGePoint3d()), translated));
    EXPECT_TRUE(byComponent->TranslateSelection(whole, translated));
    EXPECT_EQ(translated, whole);
}
