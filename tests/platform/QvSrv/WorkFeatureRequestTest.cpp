/*
 * Tests the builders that turn picks in the view into work axes, planes and points. A test offers
 * picks to a builder one at a time; once they are complete, the builder yields a preview and a
 * package with geometry and request, and executing the request adds the feature to the part. The
 * picks lie on a box and four round solids with known coordinates. Requests are recorded from the
 * first solid on, so some tests replay them into another document. Others change inputs, values or
 * definitions and check that dependent features follow and that one undo takes a change back.
 */
#include "KU/Document.h"
#include "QvSrv/Dimension/EditFeatureDimensionReq.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"
#include "QvSrv/Selection/WorkFeature/WorkplaneSelection.h"
#include "QvSrv/WorkFeature/CGPlaneData.h"
#include "QvSrv/WorkFeature/CGRequestBuilders.h"
#include "QvSrv/WorkFeature/CGUtil.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Question.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "steps/Part/SolidRequest.h"

#include <filesystem>
#include <numbers>
#include <unistd.h>

namespace {

using Shape = KYxSolidFeature::EShape;

// Tells Pick which kind of selection to make. Edge and Midpoint find the same edge by the same
// point and differ in the selection they give, which decides whether a builder takes it as a line
// or as a point.
enum class What
{
    Face,
    Edge,
    Vertex,
    Midpoint,
    Loop, // around the face
};

// What lies next to the point.
struct PickAt
{
    What what;
    // For an edge or midpoint this is the middle of the edge, for a vertex its position, and for a
    // face or loop a point on the face. It must also lie in the box around the body, as the body
    // is looked for first.
    PkGePoint3d point;
};

// A plane or axis goes through the point and has the direction; a work point is there.
struct Expected
{
    PkGePoint3d point;
    // Compared for being parallel, so neither its length nor its sign counts. It stays zero for
    // points, where it isn't looked at.
    PkGeVector3d direction{};
};

// Uses the same number for points and for directions, so near means both a small distance and a
// small deviation between vectors.
PkGeTol Within(double distance)
{
    PkGeTol tolerance;
    tolerance.setEqualPoint(distance);
    tolerance.setEqualVector(distance);
    return tolerance;
}

// Takes a plane, a line segment or a position; what is neither of the first two is cast to a
// position unchecked. The text describing the geometry is built for a match as well, so that a
// failure can print what was really there.
testing::AssertionResult IsAsExpected(const PkGeEntity3d& geometry, const Expected& expected)
{
    const PkGeTol near = Within(1e-7);
    std::ostringstream text;
    // For a plane this asks whether the point lies in it, for a position whether the two coincide.
    // The branch for lines replaces the result.
    bool matches = geometry.isOn(expected.point, near);
    if (const auto* plane = dynamic_cast<const PkGePlane*>(&geometry)) {
        matches = matches && plane->normal().isParallelTo(expected.direction, near);
        const PkGePoint3d origin = plane->pointOnPlane();
        const PkGeVector3d normal = plane->normal();
        text << "plane " << origin.x << " " << origin.y << " " << origin.z << " normal " << normal.x << " " << normal.y
             << " " << normal.z;
    } else if (const auto* line = dynamic_cast<const PkGeLineSeg3d*>(&geometry)) {
        // Where an axis ends doesn't matter, so the segment is made endless first. Otherwise an
        // expected point on the axis but beyond its ends would fail.
        const PkGeLine3d endless(line->pointOnLine(), line->direction());
        matches = endless.isOn(expected.point, near) && endless.direction().isParallelTo(expected.direction, near);
        const PkGePoint3d start = line->startPoint(), end = line->endPoint();
        text << "line " << start.x << " " << start.y << " " << start.z << " to " << end.x << " " << end.y << " "
             << end.z;
    } else {
        const PkGePoint3d point = static_cast<const PkGePosition3d&>(geometry).point3d();
        text << "point " << point.x << " " << point.y << " " << point.z;
    }
    return (matches ? testing::AssertionSuccess() : testing::AssertionFailure()) << text.str();
}

// Turns a feature into what IsAsExpected takes, so a replayed feature can be compared with its
// original. What is neither plane nor axis must be a work point.
Expected PlaceOf(const KYxGeometry3& feature)
{
    if (const auto* plane = dynamic_cast<const KYxPlane*>(&feature))
        return {plane->GetPlane().pointOnPlane(), plane->GetPlane().normal()};
    if (const auto* axis = dynamic_cast<const KYxLine3*>(&feature))
        return {axis->GetRootPosition(), axis->GetDirection()};
    return {static_cast<const KYxPoint3&>(feature).GetPoint()};
}

class WorkFeatureRequest : public testing::Test
{
protected:
    // Recording starts before the solids are made, so a replay makes them too. The document and
    // its part are older than the recording, which is why the replaying tests create both
    // themselves.
    WorkFeatureRequest()
    {
        EXPECT_TRUE(KAxUtil::GetTranscriptMgr()->Record(file).IsOk());
        // A box of 4 × 3 × 2 cm, and along the X axis round things, each at its multiple of 10 cm.
        Make({.shape = Shape::Box, .dimensions = {L"4 cm", L"3 cm", L"2 cm"}});
        Make({.shape = Shape::Cylinder, .origin = {10, 0, 0}, .dimensions = {L"1 cm", L"2 cm"}});
        Make({.shape = Shape::Sphere, .origin = {20, 0, 0}, .dimensions = {L"2 cm"}});
        Make({.shape = Shape::Torus, .origin = {30, 0, 0}, .dimensions = {L"3 cm", L"1 cm"}});
        Make({.shape = Shape::Cone, .origin = {40, 0, 0}, .dimensions = {L"2 cm", L"1 cm", L"1 cm"}});
        // Made after the solids, so that the part's node finds their bodies when it is created.
        node = QIxPartNode::Create(part, *document->GetSceneRoot());
    }
    ~WorkFeatureRequest() override
    {
        // Some tests have already stopped the recording by themselves. It has to be over before
        // the file is removed.
        KAxUtil::GetTranscriptMgr()->Stop();
        std::filesystem::remove(file);
    }

    void Make(KYxSolidFeature::Definition definition)
    {
        EXPECT_TRUE(document->ProcessChangeRequest(*MakeCounted<SolidRequest>(std::move(definition))).IsOk());
    }

    // Finds the body, then the face, edge or vertex that fits the point best, and wraps it in the
    // selection that a click there would give. Nothing fails if the point fits badly: the nearest
    // entity is taken, or the first one for faces and bodies, so a wrong coordinate shows up as a
    // wrong result later.
    SmartPtr<VOxSelection> Pick(const PickAt& pick) const
    {
        // Returns the entity with the smallest distance, the first one if several are equal. The
        // list must not be empty, as the result is dereferenced unchecked.
        const auto next = [&](const auto& entities, const auto& distance) {
            return *std::ranges::min_element(entities, {}, distance);
        };
        // Edges are told apart by the point halfway along them. For the upper circle of the
        // cylinder about (10, 0, 2) that is (9, 0, 2), opposite to its vertex at (11, 0, 2).
        const auto toMiddle = [&](const VYxEDGE& edge) {
            return vyx::edge_mid_len_position(edge).distanceTo(pick.point);
        };
        const auto toVertex = [&](const VYxVERTEX& vertex) { return vyx::get_position(vertex).distanceTo(pick.point); };
        // Gives 0 for a face with the point and 1 for the others, so the smallest distance means
        // the first face that has it.
        const auto toFace = [&](const VYxFACE& face) {
            return vyx::is_point_on_face(pick.point, face, Within(1e-6)) ? 0 : 1;
        };
        const std::vector<TQuRef<KYxBody>> bodies = part->GetBodies();
        // The solids stand 10 cm apart, so their boxes don't overlap and the point belongs to one
        // of them.
        const TQuRef<KYxBody> body = next(bodies, [&](const TQuRef<KYxBody>& each) {
            return vyx::get_entity_box(each->GetGeometry()).Contains(pick.point) ? 0 : 1;
        });
        const TQuRef<QIxBodyNode> bodyNode = node->GetBodyNode(body);
        // The path runs from the scene's root over the part to the body, as it would for a click
        // in the view.
        VOxScenePath path(document->GetSceneRoot());
        path.Push(node);
        path.Push(bodyNode);
        const VYxBODY shape = body->GetGeometry();
        switch (pick.what) {
        case What::Face:
            return MakeCounted<QIxFaceSelection>(bodyNode, next(vyx::get_all_faces(shape), toFace), path, pick.point);
        case What::Edge:
            return MakeCounted<QIxEdgeSelection>(bodyNode, next(vyx::get_all_edges(shape), toMiddle), path, pick.point);
        case What::Vertex:
            return MakeCounted<QIxVertexSelection>(bodyNode, next(vyx::get_all_vertices(shape), toVertex), path,
                                                   pick.point);
        case What::Midpoint:
            return MakeCounted<QIxEdgeMidpointSelection>(bodyNode, next(vyx::get_all_edges(shape), toMiddle), path,
                                                         pick.point);
        case What::Loop:
            // Takes the first loop of the face, which is enough for the plain faces of the box.
            return MakeCounted<QIxLoopSelection>(
                bodyNode, vyx::get_all_loops(next(vyx::get_all_faces(shape), toFace)).front(), path, pick.point);
        }
        return nullptr;
    }

    // Gives the builder one pick after the other, as the selector does. The answer is that to the last one.
    QVxCGRequestBuilder::SelectionUsability Offer(const QVxCGRequestBuilder& builder, const std::vector<PickAt>& places,
                                                  const SmartPtr<ZOxSelectionSet>& picks) const
    {
        // Starts as Usable, so the check in the loop passes for the first pick. From then on it
        // looks at the answer to the pick before, and the last answer goes to the caller
        // unchecked.
        auto answer = QVxCGRequestBuilder::Usable;
        for (const PickAt& place : places) {
            EXPECT_EQ(answer, QVxCGRequestBuilder::Usable) << "before the last pick";
            const SmartPtr<ZOxSelection> selection = Pick(place);
            // The builder is asked while the set holds just the earlier picks.
            answer = builder.CanUseSelection(selection, picks, {});
            // The pick is added even if it was refused. That lets a test ask for a request from
            // picks that don't suit and see that there is none.
            picks->Add(selection);
        }
        return answer;
    }

    // Makes the builder through its runtime class. CreateObject hands over a new object, which the
    // returned pointer then owns.
    template <class Builder> std::unique_ptr<Builder> Create() const
    {
        return std::unique_ptr<Builder>(static_cast<Builder*>(RUNTIME_CLASS(Builder)->CreateObject()));
    }

    // Wraps the request together with the part it is meant for, so it runs as a change of the
    // document and gets its undo step.
    JAxResult Execute(const SmartPtr<QVxCGRequest>& request) const
    {
        return document->ProcessChangeRequest(*MakeCounted<QVxCGRequestWrapperReq>(request, part));
    }

    // What the builder makes from a single pick.
    TQuRef<KYxGeometry3> MakeFeature(const QVxCGRequestBuilder& builder, const SmartPtr<ZOxSelection>& pick) const
    {
        const auto picks = MakeCounted<ZOxSelectionSet>();
        EXPECT_EQ(builder.CanUseSelection(pick, picks, {}), QVxCGRequestBuilder::Complete);
        picks->Add(pick);
        // The package is gone after this line; the counted pointer keeps the request alive, and
        // the request has the feature once it was executed.
        const SmartPtr<QVxCGRequest> request = builder.BuildRequest(picks)->GetRequest();
        EXPECT_TRUE(Execute(request).IsOk());
        return TQuRefCast<KYxGeometry3>(request->GetFeature());
    }

    VOxScenePath GetPathOf(const TQuRef<KYxFeature>& sketch) const
    {
        // The sketch may be younger than the node's last update, so the part's node is updated
        // before the sketch's own node is looked up.
        node->Update();
        VOxScenePath path(document->GetSceneRoot());
        path.Push(node);
        path.Push(VOxDataUtil::GetSceneTagMap().GetScene<VOxSceneNode>(sketch));
        return path;
    }

    // The process id keeps test programs that run at the same time from writing to one file.
    const std::filesystem::path file =
        std::filesystem::temp_directory_path() / ("WorkFeatureRequest" + std::to_string(getpid()));
    ZOxApp app{L"Test"};
    ZOxSceneDoc* document = app.NewDocument(QOxDocument::PartDocument);
    TQuRef<KYxPart> part = KYxPart::Create(document->GetTQuDb());
    // Empty until the constructor has made the solids.
    TQuRef<QIxPartNode> node;
};

struct Case
{
    // The class rather than an object, so each case starts with a new builder.
    const CRuntimeClass* builder;
    std::vector<PickAt> picks;
    std::optional<Expected> expected; // none: the builder refuses the last pick
};

// Each case gives the builder, the picks in their order and the place that must come out, in
// centimetres. The directions can be checked by hand. The plane through (4, 0, 0), (0, 3, 0) and
// (0, 0, 2) has the normal (6, 8, 12), or (3, 4, 6). A plane through the edge at x = 4 that
// touches the sphere of radius 2 about x = 20 has a sine of 2 / 16 = 1/8, hence (1, √63, 0). For
// the torus the outer radius is 3 + 1 = 4 and the distance 26.
const Case kCases[] = {
    // --- Axes
    {RUNTIME_CLASS(LinearEdgeAxisReqBuilder), {{What::Edge, {2, 0, 2}}}, {{{0, 0, 2}, {1, 0, 0}}}},
    {RUNTIME_CLASS(LinearEdgeAxisReqBuilder), {{What::Edge, {9, 0, 2}}}, {}},
    {RUNTIME_CLASS(TwoPointAxisReqBuilder),
     {{What::Vertex, {0, 0, 0}}, {What::Vertex, {4, 3, 2}}},
     {{{2, 1.5, 1}, {4, 3, 2}}}},
    {RUNTIME_CLASS(TwoPointAxisReqBuilder),
     {{What::Midpoint, {2, 0, 2}}, {What::Midpoint, {2, 3, 0}}},
     {{{2, 0, 2}, {0, 3, -2}}}},
    {RUNTIME_CLASS(TwoPlaneAxisReqBuilder),
     {{What::Face, {1, 1, 2}}, {What::Face, {1, 0, 1}}},
     {{{0, 0, 2}, {1, 0, 0}}}},
    {RUNTIME_CLASS(TwoPlaneAxisReqBuilder), {{What::Face, {1, 1, 2}}, {What::Face, {1, 1, 0}}}, {}}, // parallel
    {RUNTIME_CLASS(RevolvedFaceAxisReqBuilder), {{What::Face, {11, 0, 1}}}, {{{10, 0, 0}, {0, 0, 1}}}},
    {RUNTIME_CLASS(RevolvedFaceAxisReqBuilder), {{What::Face, {41.5, 0, 0.5}}}, {{{40, 0, 0}, {0, 0, 1}}}},
    {RUNTIME_CLASS(RevolvedFaceAxisReqBuilder), {{What::Face, {34, 0, 0}}}, {{{30, 0, 0}, {0, 0, 1}}}},
    {RUNTIME_CLASS(RevolvedFaceAxisReqBuilder), {{What::Face, {22, 0, 0}}}, {}}, // a sphere has none
    {RUNTIME_CLASS(PointPlaneAxisReqBuilder),
     {{What::Vertex, {4, 3, 2}}, {What::Face, {1, 0, 1}}},
     {{{4, 3, 2}, {0, 1, 0}}}},
    {RUNTIME_CLASS(PointSurfaceAxisReqBuilder),
     {{What::Vertex, {4, 3, 2}}, {What::Face, {11, 0, 1}}},
     {{{4, 3, 2}, {6, -3, 0}}}},
    {RUNTIME_CLASS(LinePlaneAxisReqBuilder),
     {{What::Edge, {2, 0, 2}}, {What::Face, {1, 1, 0}}},
     {{{0, 0, 0}, {1, 0, 0}}}},
    {RUNTIME_CLASS(LinePlaneAxisReqBuilder), {{What::Edge, {0, 0, 1}}, {What::Face, {1, 1, 0}}}, {}}, // only a point
    {RUNTIME_CLASS(LoopCenterAxisReqBuilder), {{What::Edge, {9, 0, 2}}}, {{{10, 0, 2}, {0, 0, 1}}}},
    {RUNTIME_CLASS(PointLineAxisReqBuilder),
     {{What::Edge, {4, 3, 1}}, {What::Vertex, {0, 0, 0}}},
     {{{0, 0, 0}, {0, 0, 1}}}},

    // --- Planes
    {RUNTIME_CLASS(ThreePointPlaneReqBuilder),
     {{What::Vertex, {4, 0, 0}}, {What::Vertex, {0, 3, 0}}, {What::Vertex, {0, 0, 2}}},
     {{{4, 0, 0}, {3, 4, 6}}}},
    {RUNTIME_CLASS(ThreePointPlaneReqBuilder), // in one line
     {{What::Vertex, {0, 0, 0}}, {What::Midpoint, {2, 0, 0}}, {What::Vertex, {4, 0, 0}}},
     {}},
    {RUNTIME_CLASS(TwoLinePlaneReqBuilder),
     {{What::Edge, {2, 0, 0}}, {What::Edge, {2, 3, 2}}},
     {{{0, 0, 0}, {0, -2, 3}}}},
    {RUNTIME_CLASS(TwoLinePlaneReqBuilder),
     {{What::Edge, {2, 0, 2}}, {What::Edge, {0, 1.5, 2}}},
     {{{0, 0, 2}, {0, 0, 1}}}},
    {RUNTIME_CLASS(TwoLinePlaneReqBuilder), {{What::Edge, {2, 0, 2}}, {What::Edge, {0, 1.5, 0}}}, {}}, // they pass
    {RUNTIME_CLASS(PointLinePlaneReqBuilder),
     {{What::Vertex, {4, 3, 2}}, {What::Edge, {2, 0, 0}}},
     {{{4, 3, 2}, {1, 0, 0}}}},
    {RUNTIME_CLASS(PointPlanePlaneReqBuilder),
     {{What::Face, {1, 1, 2}}, {What::Midpoint, {0, 0, 1}}},
     {{{0, 0, 1}, {0, 0, 1}}}},
    {RUNTIME_CLASS(LinePlanePlaneReqBuilder), // at a right angle, as long as nothing is typed
     {{What::Face, {1, 1, 2}}, {What::Edge, {2, 0, 2}}},
     {{{0, 0, 2}, {0, 1, 0}}}},
    {RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder), // the side that was picked counts
     {{What::Face, {4, 1, 1}}, {What::Face, {9, 0, 1}}},
     {{{9, 0, 0}, {1, 0, 0}}}},
    {RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder),
     {{What::Face, {11, 0, 1}}, {What::Face, {4, 1, 1}}},
     {{{11, 0, 0}, {1, 0, 0}}}},
    {RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder),
     {{What::Face, {1, 1, 2}}, {What::Face, {20, 0, -2}}},
     {{{20, 0, -2}, {0, 0, 1}}}},
    {RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder),
     {{What::Face, {4, 1, 1}}, {What::Face, {34, 0, 0}}},
     {{{34, 0, 0}, {1, 0, 0}}}},
    {RUNTIME_CLASS(PlaneSurfacePlaneReqBuilder), {{What::Face, {1, 1, 2}}, {What::Face, {11, 0, 1}}}, {}},
    {RUNTIME_CLASS(LineSurfacePlaneReqBuilder), // the sine of the angle at the edge is 1/6
     {{What::Edge, {4, 0, 1}}, {What::Face, {10, 1, 1}}},
     {{{4, 0, 0}, {-1, std::sqrt(35), 0}}}},
    {RUNTIME_CLASS(LineSurfacePlaneReqBuilder),
     {{What::Edge, {4, 0, 1}}, {What::Face, {20, -2, 0}}},
     {{{4, 0, 0}, {1, std::sqrt(63), 0}}}},
    {RUNTIME_CLASS(LineSurfacePlaneReqBuilder),
     {{What::Edge, {4, 0, 1}}, {What::Face, {30, 4, 0}}},
     {{{4, 0, 0}, {-4, std::sqrt(26 * 26 - 4 * 4), 0}}}},
    {RUNTIME_CLASS(PointSurfacePlaneReqBuilder),
     {{What::Vertex, {11, 0, 2}}, {What::Face, {10, 1, 1}}},
     {{{11, 0, 0}, {1, 0, 0}}}},
    {RUNTIME_CLASS(PointSurfacePlaneReqBuilder),
     {{What::Vertex, {4, 0, 0}}, {What::Face, {10, -1, 1}}},
     {{{4, 0, 0}, {1, std::sqrt(35), 0}}}},
    {RUNTIME_CLASS(PointSurfacePlaneReqBuilder), {{What::Vertex, {4, 0, 0}}, {What::Face, {22, 0, 0}}}, {}},
    {RUNTIME_CLASS(PointCurvePlaneReqBuilder),
     {{What::Edge, {9, 0, 2}}, {What::Vertex, {11, 0, 2}}},
     {{{10, 0, 0}, {0, 1, 0}}}},
    {RUNTIME_CLASS(TwoPlanePlaneReqBuilder),
     {{What::Face, {1, 1, 2}}, {What::Face, {1, 1, 0}}},
     {{{0, 0, 1}, {0, 0, 1}}}},
    {RUNTIME_CLASS(TwoPlanePlaneReqBuilder), // through the box
     {{What::Face, {1, 0, 1}}, {What::Face, {0, 1, 1}}},
     {{{0, 0, 0}, {1, -1, 0}}}},
    {RUNTIME_CLASS(TorusMidPlaneReqBuilder), {{What::Face, {34, 0, 0}}}, {{{30, 0, 0}, {0, 0, 1}}}},
    {RUNTIME_CLASS(TorusMidPlaneReqBuilder), {{What::Face, {22, 0, 0}}}, {}},
    {RUNTIME_CLASS(PlanarFacePlaneReqBuilder), {{What::Face, {4, 1, 1}}}, {{{4, 1.5, 1}, {1, 0, 0}}}},

    // --- Points
    {RUNTIME_CLASS(ThreePlanePointReqBuilder),
     {{What::Face, {1, 1, 2}}, {What::Face, {1, 0, 1}}, {What::Face, {0, 1, 1}}},
     {{{0, 0, 2}}}},
    {RUNTIME_CLASS(ThreePlanePointReqBuilder),
     {{What::Face, {1, 1, 2}}, {What::Face, {1, 0, 1}}, {What::Face, {1, 1, 0}}},
     {}},
    {RUNTIME_CLASS(LineSurfacePointReqBuilder), // edges and surfaces go on beyond their ends
     {{What::Edge, {2, 0, 0}}, {What::Face, {9, 0, 1}}},
     {{{9, 0, 0}}}},
    {RUNTIME_CLASS(LineSurfacePointReqBuilder), {{What::Face, {22, 0, 0}}, {What::Edge, {2, 0, 0}}}, {{{22, 0, 0}}}},
    {RUNTIME_CLASS(LineSurfacePointReqBuilder), {{What::Edge, {2, 3, 2}}, {What::Face, {4, 1, 1}}}, {{{4, 3, 2}}}},
    {RUNTIME_CLASS(LineSurfacePointReqBuilder), {{What::Edge, {2, 3, 2}}, {What::Face, {11, 0, 1}}}, {}},
    {RUNTIME_CLASS(VertexPointReqBuilder), {{What::Vertex, {4, 3, 2}}}, {{{4, 3, 2}}}},
    {RUNTIME_CLASS(VertexPointReqBuilder), {{What::Midpoint, {2, 0, 2}}}, {}},
    {RUNTIME_CLASS(EdgeMidpointPointReqBuilder), {{What::Midpoint, {2, 0, 2}}}, {{{2, 0, 2}}}},
    {RUNTIME_CLASS(TwoLinePointReqBuilder), {{What::Edge, {2, 0, 2}}, {What::Edge, {0, 1.5, 2}}}, {{{0, 0, 2}}}},
    {RUNTIME_CLASS(TwoLinePointReqBuilder), {{What::Edge, {2, 0, 2}}, {What::Edge, {2, 3, 2}}}, {}},
    {RUNTIME_CLASS(CurvePlanePointReqBuilder), {{What::Face, {1, 0, 1}}, {What::Edge, {9, 0, 2}}}, {{{9, 0, 2}}}},
    {RUNTIME_CLASS(CurvePlanePointReqBuilder), {{What::Face, {1, 1, 2}}, {What::Edge, {9, 0, 2}}}, {}}, // it lies in it
    {RUNTIME_CLASS(TorusCenterPointReqBuilder), {{What::Face, {34, 0, 0}}}, {{{30, 0, 0}}}},
    {RUNTIME_CLASS(SphereCenterPointReqBuilder), {{What::Face, {22, 0, 0}}}, {{{20, 0, 0}}}},
    {RUNTIME_CLASS(LoopCenterPointReqBuilder), {{What::Loop, {1, 1, 2}}}, {{{2, 1.5, 2}}}},
    {RUNTIME_CLASS(LoopCenterPointReqBuilder), {{What::Edge, {9, 0, 2}}}, {{{10, 0, 2}}}},
    {RUNTIME_CLASS(LoopCenterPointReqBuilder),
     {{What::Edge, {2, 0, 2}}, {What::Edge, {2, 3, 2}}, {What::Edge, {0, 1.5, 2}}, {What::Edge, {4, 1.5, 2}}},
     {{{2, 1.5, 2}}}},
};

} // namespace

// Runs each case from picks to feature and holds the same expectation against the preview, the
// package and the finished feature, so the three can't drift apart. All features go into one part,
// which is then made again from the transcript.
TEST_F(WorkFeatureRequest, EachMethodMakesWhatItShows)
{
    // The solids are already in the transcript, so the lines are counted from here.
    const size_t before = KAxUtil::GetTranscriptMgr()->GetLines().size();
    size_t made = 0;
    for (const auto& [builderClass, places, expected] : kCases) {
        // The runtime class gives a plain CObject. It is owned as such and cast for use, which
        // needs each class in the table to be a builder.
        const std::unique_ptr<CObject> object(builderClass->CreateObject());
        const auto& builder = static_cast<const QVxCGRequestBuilder&>(*object);
        SCOPED_TRACE(testing::Message() << builderClass->m_lpszClassName << ", " << places.size() << " picks, first at "
                                        << places[0].point.x << " " << places[0].point.y << " " << places[0].point.z);
        const auto picks = MakeCounted<ZOxSelectionSet>();
        ASSERT_EQ(Offer(builder, places, picks),
                  expected ? QVxCGRequestBuilder::Complete : QVxCGRequestBuilder::NotUsable);
        const std::unique_ptr<QVxCGRequestPackage> package = builder.BuildRequest(picks);
        // After a refused pick the builder must not give a package either. Such a case ends here
        // and isn't counted as made.
        ASSERT_EQ(package != nullptr, expected.has_value());
        if (!expected)
            continue;
        EXPECT_TRUE(IsAsExpected(*builder.BuildRep(picks), *expected));
        EXPECT_TRUE(IsAsExpected(*package->GetGeometry(), *expected));
        ASSERT_TRUE(Execute(package->GetRequest()).IsOk());
        EXPECT_TRUE(IsAsExpected(*package->GetRequest()->GetFeature()->GetGeometry(), *expected));
        ++made;
    }
    // One line for each executed request: neither the previews nor the refused cases may leave a
    // trace.
    EXPECT_EQ(KAxUtil::GetTranscriptMgr()->GetLines().size(), before + made);
    KAxUtil::GetTranscriptMgr()->Stop();

    // The transcript makes the same features in another document.
    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::PartDocument);
    // The replay needs a part to work on, since making the first one wasn't recorded.
    const TQuRef<KYxPart> replayed = KYxPart::Create(other->GetTQuDb());
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(file, other).IsOk());
    const std::vector<TQuRef<KYxFeature>> features = part->GetAllFeatures(), copies = replayed->GetAllFeatures();
    ASSERT_EQ(copies.size(), features.size());
    // Both lists are in the order of creation, so features are compared index by index. The solids
    // aren't work geometry, so for them just the names are compared.
    for (size_t i = 0; i < features.size(); ++i) {
        EXPECT_EQ(copies[i]->GetName(), features[i]->GetName());
        if (const auto feature = TQuRefCast<KYxGeometry3>(features[i])) {
            EXPECT_TRUE(IsAsExpected(*TQuRefCast<KYxGeometry3>(copies[i])->GetGeometry(), PlaceOf(*feature)));
        }
    }
}

// A triangle of 4, 3 and 5 cm, with an axis on its longest side and a point at the corner opposite the fixed one.
TEST_F(WorkFeatureRequest, SketchGeometryIsFollowed)
{
    using Type = KYxConstraint2Type;
    TQuRef<KYxPlanarSketch> sketch;
    ASSERT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
    const auto a = sketch->NewPoint({0, 0}), b = sketch->NewPoint({4, 0}), c = sketch->NewPoint({4, 3});
    const auto ab = sketch->NewLine(a, b), bc = sketch->NewLine(b, c), ac = sketch->NewLine(a, c);
    // With one corner fixed and one side horizontal, the three lengths below leave the triangle no
    // freedom to shift or turn. The new place of the third corner can therefore be calculated.
    ASSERT_TRUE(sketch->NewConstraint(Type::Fixed, {a}).IsOk());
    ASSERT_TRUE(sketch->NewConstraint(Type::Horizontal, {ab}).IsOk());
    TQuRef<KYxDimensionConstraint2> longest;
    // Each round overwrites longest. The side ac comes last, so its dimension is the one that is
    // left.
    for (const auto& side : {ab, bc, ac})
        ASSERT_TRUE(sketch->NewDimension(Type::Distance, {side}, {}, &longest).IsOk());

    // Taken after all the geometry is drawn, since it updates the scene.
    const VOxScenePath path = GetPathOf(sketch);
    const auto axis = MakeFeature(LinearCurveAxisReqBuilder(),
                                  MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(ac), path, PkGePoint3d()));
    const auto point = MakeFeature(SketchCGPointReqBuilder(),
                                   MakeCounted<WUxPointSelection>(sketch, KYxSketchOccGeom(c), path, PkGePoint3d()));
    EXPECT_TRUE(IsAsExpected(*axis->GetGeometry(), {{0, 0, 0}, {4, 3, 0}}));
    EXPECT_TRUE(IsAsExpected(*point->GetGeometry(), {{4, 3, 0}}));

    // Changing the value and updating the part go into one request, so the features are up to date
    // when it returns.
    const auto edit = MakeCounted<QVxEditDimensionCompositeReq>();
    edit->AddRequest(MakeCounted<QVxEditFeatureDimensionReq>(longest->GetParameter(), L"6 cm"));
    edit->AddRequest(MakeCounted<QVxPartialUpdateRequest>(part));
    ASSERT_TRUE(document->ProcessChangeRequest(*edit).IsOk());
    // The corners at (0, 0) and (4, 0) stay, and the third is now 6 from the first and 3 from the
    // second. So x = (36 + 16 - 9) / 8 = 5.375, and y follows from x² + y² = 36.
    const PkGePoint3d moved{5.375, std::sqrt(36 - 5.375 * 5.375), 0};
    // The axis still starts from the fixed corner in the origin, so the moved corner also serves
    // as its direction.
    EXPECT_TRUE(IsAsExpected(*axis->GetGeometry(), {moved, moved.asVector()}));
    EXPECT_TRUE(IsAsExpected(*point->GetGeometry(), {moved}));
}

TEST_F(WorkFeatureRequest, GeometryInSpaceIsFollowed)
{
    const TQuRef<KYxSketch3d> sketch = KYxSketch3d::Create(part);
    const auto end = sketch->NewPoint({4, 0, 3});
    const auto line = sketch->NewLine(sketch->NewPoint({0, 0, 0}), end);
    // Drawn just to be refused below: it is a curve of the same sketch, but not a straight one.
    const auto circle = sketch->NewCircle(end, PkGeVector3d::kZAxis, 1);

    const VOxScenePath path = GetPathOf(sketch);
    const auto curve = [&](const TQuRef<KYxCurve3>& each) {
        return MakeCounted<J4xCurveSelection>(sketch, each, path, PkGePoint3d());
    };
    const auto axis = MakeFeature(LinearCurve3dAxisReqBuilder(), curve(line));
    const auto point =
        MakeFeature(Sketch3dCGPointReqBuilder(), MakeCounted<J4xPointSelection>(sketch, end, path, PkGePoint3d()));
    EXPECT_TRUE(IsAsExpected(*axis->GetGeometry(), {{0, 0, 0}, {4, 0, 3}}));
    EXPECT_TRUE(IsAsExpected(*point->GetGeometry(), {{4, 0, 3}}));
    EXPECT_EQ(LinearCurve3dAxisReqBuilder().CanUseSelection(curve(circle), MakeCounted<ZOxSelectionSet>(), {}),
              QVxCGRequestBuilder::NotUsable);

    // This moves the point of the sketch alone. The axis and the work point follow with the part's
    // update.
    end->SetPoint({0, 5, 1});
    ASSERT_TRUE(part->Update().IsOk());
    EXPECT_TRUE(IsAsExpected(*axis->GetGeometry(), {{0, 0, 0}, {0, 5, 1}}));
    EXPECT_TRUE(IsAsExpected(*point->GetGeometry(), {{0, 5, 1}}));
}

TEST_F(WorkFeatureRequest, ADistanceIsKeptAsItWasTyped)
{
    const TQuRef<KYxBody> box = part->GetBodies()[0];
    const VYxFACE top = DynamicCast<QIxFaceSelection>(Pick({What::Face, {1, 1, 2}}))->Face();
    // The plane lies 1 cm above the middle of the top face, (2, 1.5, 2), hence the height of 3.
    const auto offset = MakeCounted<PlanarFacePlaneReq>(part, box, top, L"10 mm");
    offset->SetDimFormatOverride(KYxUnit::Fractional);
    ASSERT_TRUE(Execute(offset).IsOk());
    const auto plane = TQuRefCast<KYxPlane>(offset->GetFeature());
    EXPECT_EQ(plane->GetPlane().pointOnPlane(), PkGePoint3d(2, 1.5, 3));
    // The typed text is kept as the equation and isn't rewritten in the display format set above.
    EXPECT_EQ(plane->GetParameter()->GetEquation(), L"10 mm");
    EXPECT_EQ(plane->GetParameter()->GetLengthDisplay(), KYxUnit::Fractional);
    EXPECT_THAT(KAxUtil::GetTranscriptMgr()->GetLines().back(), testing::HasSubstr(L"10 mm"));

    // d0 is the first dimension of the box, 4 cm, so this plane lies 2 cm below the first one: 3 -
    // 2 = 1.
    const auto second = MakeCounted<PlaneOffsetPlaneReq>(part, plane, L"-d0 / 2");
    ASSERT_TRUE(Execute(second).IsOk());
    const auto below = TQuRefCast<KYxPlane>(second->GetFeature());
    EXPECT_EQ(below->GetPlane().pointOnPlane(), PkGePoint3d(2, 1.5, 1));

    // What can't be made leaves nothing behind.
    const size_t features = part->CountFeatures(), lines = KAxUtil::GetTranscriptMgr()->GetLines().size();
    const size_t parameters = part->GetFragment()->GetVariables().size();
    // The answer has to be there beforehand, as the request asks its question while it runs.
    GiveAnswer(L"OK");
    // An angle can't be a distance, so the request fails. Features, parameters and transcript
    // lines are counted to show that no half of it stays.
    EXPECT_TRUE(Execute(MakeCounted<PlanarFacePlaneReq>(part, box, top, L"10 deg")).IsError());
    EXPECT_EQ(part->CountFeatures(), features);
    EXPECT_EQ(part->GetFragment()->GetVariables().size(), parameters);
    EXPECT_EQ(KAxUtil::GetTranscriptMgr()->GetLines().size(), lines);

    // A new value moves the plane and what is made from it, in one step.
    const auto edit = MakeCounted<QVxEditDimensionCompositeReq>();
    edit->AddRequest(MakeCounted<QVxEditFeatureDimensionReq>(plane->GetParameter(), L"5 mm"));
    edit->AddRequest(MakeCounted<QVxPartialUpdateRequest>(part));
    ASSERT_TRUE(document->ProcessChangeRequest(*edit).IsOk());
    // The first plane is now at 2 + 0.5 = 2.5 and the second still 2 cm below it.
    EXPECT_EQ(below->GetPlane().pointOnPlane(), PkGePoint3d(2, 1.5, 0.5));
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(below->GetPlane().pointOnPlane(), PkGePoint3d(2, 1.5, 1));

    const auto flip = MakeCounted<QVxCGFlipRequest>(
        std::vector<SmartPtr<ZOxSelection>>{MakeCounted<QIxFeatureSelection>(plane, VOxScenePath(), PkGePoint3d())});
    ASSERT_TRUE(document->ProcessChangeRequest(*flip).IsOk());
    EXPECT_EQ(plane->GetPlane().normal(), PkGeVector3d(0, 0, -1));
    // The first plane stays at 3, but its normal points down. The distance of -2 cm then leads
    // upwards: 3 + 2 = 5.
    EXPECT_EQ(below->GetPlane().pointOnPlane(), PkGePoint3d(2, 1.5, 5));
}

TEST_F(WorkFeatureRequest, AnAngleOpensFromTheFaceAboutTheEdge)
{
    const auto picks = MakeCounted<ZOxSelectionSet>();
    const auto builder = Create<LinePlanePlaneReqBuilder>();
    ASSERT_EQ(Offer(*builder, {{What::Edge, {2, 0, 2}}, {What::Face, {1, 1, 2}}}, picks),
              QVxCGRequestBuilder::Complete);
    const VYxEDGE edge = DynamicCast<QIxEdgeSelection>(picks->GetFirst())->Edge();
    // The triad turns about the edge, or about its reverse.
    PkGeVector3d axis = vyx::get_curve_equation(edge).axis;
    // The edge may run against its curve, and then the expected axis must be turned round as well,
    // or the sign of the angle would be wrong.
    if (QVxCGUtil::IsFlipNeededByCoedge(edge))
        axis.negate();
    // The same builder and picks serve for both directions, so the second round also shows that
    // nothing is left over from the first.
    for (const bool isReversed : {false, true}) {
        builder->SetReversed(isReversed);
        // The angle is given twice, as π/6 in radians and as the text 30 deg. The text is what the
        // plane's parameter must show afterwards.
        builder->SetAngle(std::numbers::pi / 6);
        builder->SetAngleStr(L"30 deg");
        // The normal of the top face is turned by 30° about the edge, to the other side if
        // reversed. It keeps a z of about 0.866 and gets a y of 0.5 or -0.5.
        const Expected expected{{0, 0, 2},
                                PkGeVector3d(0, 0, 1).rotateBy(std::numbers::pi / (isReversed ? -6 : 6), axis)};
        EXPECT_TRUE(IsAsExpected(*builder->BuildRep(picks), expected));
        const auto package = builder->BuildRequest(picks);
        ASSERT_TRUE(Execute(package->GetRequest()).IsOk());
        const TQuRef<KYxGeometry3> plane = package->GetRequest()->GetFeature();
        EXPECT_TRUE(IsAsExpected(*plane->GetGeometry(), expected));
        EXPECT_EQ(plane->GetParameter()->GetEquation(), L"30 deg");
    }
}

TEST_F(WorkFeatureRequest, AFeatureIsMadeAnewInItsPlace)
{
    const auto picks = MakeCounted<ZOxSelectionSet>(), others = MakeCounted<ZOxSelectionSet>();
    Offer(*Create<VertexPointReqBuilder>(), {{What::Vertex, {4, 3, 2}}}, picks);
    // Another builder object than the one that was offered the pick: all it needs is in the set of
    // picks.
    const auto package = Create<VertexPointReqBuilder>()->BuildRequest(picks);
    ASSERT_TRUE(Execute(package->GetRequest()).IsOk());
    const auto point = TQuRefCast<KYxPoint3>(package->GetRequest()->GetFeature());

    Offer(*Create<SphereCenterPointReqBuilder>(), {{What::Face, {22, 0, 0}}}, others);
    // Redefines the existing point by another method instead of making a second one.
    const auto edit = Create<SphereCenterPointReqBuilder>()->BuildEditRequest(point, nullptr, others);
    ASSERT_TRUE(Execute(edit->GetRequest()).IsOk());
    // Read through the old reference: the same feature has moved from the box's corner to the
    // sphere's centre and kept its name.
    EXPECT_EQ(point->GetPoint(), PkGePoint3d(20, 0, 0));
    EXPECT_EQ(point->GetName(), L"Work Point1");
    ASSERT_TRUE(document->Undo().IsOk());
    EXPECT_EQ(point->GetPoint(), PkGePoint3d(4, 3, 2));
}

TEST_F(WorkFeatureRequest, AnInputCanBeMadeInTheSameStep)
{
    const auto points = MakeCounted<ZOxSelectionSet>(), picks = MakeCounted<ZOxSelectionSet>();
    Offer(*Create<SphereCenterPointReqBuilder>(), {{What::Face, {22, 0, 0}}}, points);
    // This request isn't executed by itself. The selection made from it stands for a point that
    // doesn't exist yet.
    const auto center = Create<SphereCenterPointReqBuilder>()->BuildRequest(points);
    const SmartPtr<VOxSelection> selection = center->BuildSelection();

    const auto builder = Create<PointPlanePlaneReqBuilder>();
    ASSERT_EQ(Offer(*builder, {{What::Face, {4, 1, 1}}}, picks), QVxCGRequestBuilder::Usable);
    ASSERT_EQ(builder->CanUseSelection(selection, picks, {}), QVxCGRequestBuilder::Complete);
    picks->Add(selection);
    const size_t before = part->CountFeatures();
    // Executing the plane's request also makes the point it depends on, hence two features more.
    ASSERT_TRUE(Execute(builder->BuildRequest(picks)->GetRequest()).IsOk());
    const std::vector<TQuRef<KYxFeature>> features = part->GetAllFeatures();
    ASSERT_EQ(features.size(), before + 2);
    // The point must come before the plane, which is built on it.
    EXPECT_EQ(features[before]->GetName(), L"Work Point1");
    // Parallel to the face at x = 4, through the sphere's centre.
    EXPECT_TRUE(IsAsExpected(*TQuRefCast<KYxPlane>(features[before + 1])->GetGeometry(), {{20, 0, 0}, {1, 0, 0}}));

    KAxUtil::GetTranscriptMgr()->Stop();
    ZOxSceneDoc* const other = app.NewDocument(QOxDocument::PartDocument);
    const TQuRef<KYxPart> replayed = KYxPart::Create(other->GetTQuDb());
    ASSERT_TRUE(KAxUtil::GetTranscriptMgr()->Replay(file, other).IsOk());
    EXPECT_EQ(replayed->CountFeatures(), before + 2);
    // One undo takes away both features, also in the replayed document, so the transcript has them
    // as one step as well.
    for (ZOxSceneDoc* each : {document, other})
        ASSERT_TRUE(each->Undo().IsOk());
    EXPECT_EQ(part->GetAllFeatures().size(), before);
    EXPECT_EQ(replayed->GetAllFeatures().size(), before);
}

TEST_F(WorkFeatureRequest, AnEditedPlaneTellsHowItWasMade)
{
    // Selects the work feature as a pick in the view does.
    const auto select = [&](const TQuRef<KYxPlane>& plane) -> SmartPtr<VOxSelection> {
        const TQuRef<VOxSceneNode> shown = QVxCGUtil::GetSceneNode(plane);
        VOxScenePath path(document->GetSceneRoot());
        path.Push(node);
        path.Push(shown);
        return MakeCounted<QVxWorkplaneSelection>(MakeCounted<QVxWorkplaneProxy>(part, plane), path, PkGePoint3d());
    };
    // Executes a request and returns the plane it made.
    const auto make = [&](const SmartPtr<QVxCGRequest>& request) {
        EXPECT_TRUE(Execute(request).IsOk());
        return TQuRefCast<KYxPlane>(request->GetFeature());
    };
    // Fills the data from a selected plane by a query, which leaves the document as it is. The
    // tests below pass the same data again, so a second read has to replace what the first one
    // left.
    const auto read = [&](const TQuRef<KYxPlane>& plane, QVxCGPlaneData& data) {
        return document->ProcessQueryRequest(*QVxCGPlaneDataReadReqFactroy::GetRequest(select(plane), data));
    };

    const VYxFACE top = DynamicCast<QIxFaceSelection>(Pick({What::Face, {1, 1, 2}}))->Face();
    const auto offset = make(MakeCounted<PlanarFacePlaneReq>(part, part->GetBodies()[0], top, L"10 mm"));
    QVxCGPlaneData data;
    ASSERT_TRUE(read(offset, data).IsOk());
    EXPECT_EQ(data.GetPlaneKind(), QVxCGPlaneData::Offset);
    EXPECT_EQ(data.GetParameter(), offset->GetParameter());
    // Compared with a newly made pick, so what counts is that both mean the same face, not that
    // they are the same object.
    EXPECT_TRUE(data.GetFaceSelection()->IsEqual(Pick({What::Face, {1, 1, 2}})));
    EXPECT_FALSE(data.GetLineSelection());

    // Through an edge, turned out of that plane the other way.
    const auto picks = MakeCounted<ZOxSelectionSet>();
    // The reference is the work plane at z = 3 and the edge lies at z = 2. The two needn't touch,
    // and the plane may be picked before the edge.
    picks->Add(select(offset));
    picks->Add(Pick({What::Edge, {2, 0, 2}}));
    const auto builder = Create<LinePlanePlaneReqBuilder>();
    builder->SetReversed(true);
    builder->SetAngleStr(L"30 deg");
    const auto turned = make(builder->BuildRequest(picks)->GetRequest());
    ASSERT_TRUE(read(turned, data).IsOk());
    EXPECT_EQ(data.GetPlaneKind(), QVxCGPlaneData::Angle);
    EXPECT_TRUE(data.IsReversed());
    // The reference is the plane that the angle starts from, not the turned one.
    EXPECT_TRUE(data.GetReferencePlane().isCoplanarTo(offset->GetPlane()));
    EXPECT_TRUE(data.GetFaceSelection()->IsEqual(select(offset)));
    EXPECT_TRUE(data.GetLineSelection()->IsEqual(Pick({What::Edge, {2, 0, 2}})));

    const auto middle = MakeCounted<ZOxSelectionSet>();
    Offer(*Create<TwoPlanePlaneReqBuilder>(), {{What::Face, {1, 1, 2}}, {What::Face, {1, 1, 0}}}, middle);
    const auto noValue = make(Create<TwoPlanePlaneReqBuilder>()->BuildRequest(middle)->GetRequest());
    // A plane halfway between two faces has neither a distance nor an angle to edit, so reading
    // its data must fail.
    EXPECT_TRUE(read(noValue, data).IsError());
}
