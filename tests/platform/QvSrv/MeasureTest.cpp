// Picks are measured on their exact shape, wherever their component stands.
#include "PartScene.h"
#include "QvSrv/Measure/MeasureRequest.h"
#include "QvSrv/Selection/Assembly/OccurrenceSelection.h"
#include "QvSrv/Selection/Part/BodySelection.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvSrv/Selection/Part/LoopSelection.h"
#include "QvSrv/Selection/Part/RoundSelection.h"
#include "QvSrv/Selection/Part/VertexSelection.h"
#include "QvSrv/Selection/WorkFeature/WorkFeatureSelection.h"
#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/PathUtil.h"
#include "VOData/DataUtil.h"
#include "Vy-Qoj/Shape.h"
#include "Vy-Qoj/Topology.h"
#include "Windows/Text/Format.h"
#include "Workbench.h"
#include "ky/Sketch/PlanarSketch.h"

#include <numbers>
#include <sstream>

namespace {
using Pick = SmartPtr<VOxSelection>;
using Values = QVxMeasureValues;

// A plate with two holes, a ball, a cone and a ring beside it, in an assembly: as they are, and turned elsewhere.
class Measuring : public PartScene
{
protected:
    // Builds one part, then shows it twice in an assembly. The numbers in the tests below follow
    // from the sizes given here, so a change to one of them changes many expected texts.
    Measuring()
    {
        AddBox({0, 0, 0}, 7, 7, 1);
        // Taken while the plate is the only body, so that the drills cut it and nothing else.
        const TQuRef<KYxBody> plate = part->GetBodies().front();
        // The drill begins at height -1 and is 3 cm long, so it passes through both faces of the
        // plate, which lie at 0 and 1.
        const auto drill = [&](const PkGePoint3d& center, const wchar_t* radius) {
            Add({.shape = Shape::Cylinder,
                 .origin = center,
                 .dimensions = {radius, L"3 cm"},
                 .operation = KYxSolidFeature::EOperation::Cut,
                 .target = plate});
        };
        // The centers are 3 and 4 apart in x and y, so their distance is a round 5.
        drill({1, 1, -1}, L"0.5 cm");
        drill({4, 5, -1}, L"1 cm");
        Add({.shape = Shape::Sphere, .origin = {20, 0, 0}, .dimensions = {L"2 cm"}});
        Add({.shape = Shape::Torus, .origin = {30, 0, 0}, .dimensions = {L"3 cm", L"1 cm"}});

        // The third origin feature is the XY plane, so sketch coordinates are also the x and y of
        // the part. The line from 0 20 to 4 23 has length 5.
        EXPECT_TRUE(KYxPlanarSketch::Create(part, {.node = part->GetOriginFeatures()[2]}, &sketch).IsOk());
        const auto corner = sketch->NewPoint({0, 20}), end = sketch->NewPoint({4, 23});
        points = {corner, end};
        curves = {sketch->NewLine(corner, end)};
        // Find looks up the scene nodes of the bodies, so the scene has to know them before a test
        // starts.
        node->Update();

        PkGeMatrix3d turned;
        // After this oblique turn and shift, no edge direction of the plate is parallel to an axis
        // of the assembly. A value given in the wrong coordinates can't be right by chance.
        turned.setToRotation(2, {1, 2, 3}).setTranslation({100, 20, -5});
        // A stands unmoved and B is turned. Their paths get into places in this order, so
        // places[1] is the turned one in the tests.
        const auto instances = {Place(L"A", {}), Place(L"B", turned)};
        top->Update();
        root->RemoveAllChildren();
        root->AddChild(top);
        for (const TQuRef<KYxComponentInstance>& instance : instances)
            EXPECT_TRUE(QVxPathUtil::PathToPath(KYxOccurrencePath({instance}), places.emplace_back(), false));
    }

    // Both instances are resolved to the same part in memory, so they share its bodies and differ
    // only in position.
    TQuRef<KYxComponentInstance> Place(const wchar_t* name, const PkGeMatrix3d& position)
    {
        const auto instance = assembly->NewInstance(name, {});
        instance->SetPosition(position);
        instance->Resolve(part, nullptr);
        return instance;
    }

    // "edge 1.5 1 1": that goes through the point. Work features have their number among those of the origin.
    Pick Find(const std::string& text, const VOxScenePath& place)
    {
        std::istringstream words(text);
        std::string kind;
        PkGePoint3d point;
        // Numbers that are missing leave the point as it was constructed, which is why "line" and
        // "work 2" need no more words.
        words >> kind >> point.x >> point.y >> point.z;
        // For work features and sketch points the first number is an index and not a coordinate.
        if (kind == "work")
            return QVxWorkFeatureSelection::Make(part->GetOriginFeatures()[size_t(point.x)], place);
        VOxScenePath path = place;
        if (kind == "line" || kind == "point") {
            // A sketch pick needs the node of the sketch at the end of its path, as a pick on a
            // body needs the node of that body.
            path.Push(VOxDataUtil::GetSceneTagMap().GetScene<WUxSketchNode>(sketch));
            if (kind == "line")
                return MakeCounted<WUxCurveSelection>(sketch, KYxSketchOccGeom(curves[0]), path, point);
            return MakeCounted<WUxPointSelection>(sketch, KYxSketchOccGeom(points[size_t(point.x)]), path, point);
        }
        for (const TQuRef<KYxBody>& body : part->GetBodies()) {
            const TQuRef<QIxBodyNode> shown = node->GetBodyNode(body);
            const VYxBODY solid = body->GetGeometry();
            // Starts again from the place, or the nodes of the bodies already searched would stay
            // in the path.
            path = place;
            path.Push(shown);
            // The point is in the coordinates of the part, even for the turned instance, because
            // the geometry is that of the part. The first hit wins, so a case should name a point
            // that belongs to one face or edge only: 3 3 1 is inside the top, while 0 3 1 lies on
            // two faces.
            const auto isAt = [&](const VYxENTITY& entity) {
                const auto distance = VYxShape(entity).GetMinDistance(VYxShape(PkGePosition3d(point)));
                return distance && distance->value < 1e-9;
            };
            // A point inside the solid also has distance 0, so "body 3 3 0.5" finds the plate
            // without touching its surface.
            if (kind == "body" && isAt(solid))
                return MakeCounted<QIxBodySelection>(shown, path, point);
            for (const VYxFACE& face : vyx::get_all_faces(solid)) {
                if (kind == "face" && isAt(face))
                    return MakeCounted<QIxFaceSelection>(shown, face, path, point);
                // An axis is named by a point on the round face around it, as in "axis 0.5 1 0.5"
                // for the small hole. The middle of a ball or ring is found in the same way.
                if (kind == "axis" && isAt(face))
                    return MakeCounted<QIxAxisSelection>(shown, face, path, point);
                if (kind == "middle" && isAt(face))
                    return MakeCounted<QIxCenterPointSelection>(shown, face, path, point);
                for (const VYxLOOP& loop : vyx::get_all_loops(face))
                    if (kind == "loop" && isAt(loop))
                        return MakeCounted<QIxLoopSelection>(shown, loop, path, point);
            }
            for (const VYxEDGE& edge : vyx::get_all_edges(solid)) {
                if (kind == "edge" && isAt(edge))
                    return MakeCounted<QIxEdgeSelection>(shown, edge, path, point);
                // Center and radius are named by a point on the circular edge they belong to, not
                // by the center itself.
                if (kind == "center" && isAt(edge))
                    return MakeCounted<QIxEdgeCenterPointSelection>(shown, edge, path, point);
                if (kind == "radius" && isAt(edge))
                    return MakeCounted<QIxEdgeArcRadiusSelection>(shown, edge, path, point);
            }
            for (const VYxVERTEX& vertex : vyx::get_all_vertices(solid))
                if (kind == "vertex" && isAt(vertex))
                    return MakeCounted<QIxVertexSelection>(shown, vertex, path, point);
        }
        // Reached when no body has such an entity at the point. The test is marked as failed but
        // goes on with a null pick.
        ADD_FAILURE() << "There is no " << text;
        return nullptr;
    }

    // Each call makes a new request, but they write into the same measurement. What a test needs
    // from an earlier call it has to copy first.
    JAxResult Measure(const Pick& first, const Pick& second = {}, const Pick& vertex = {})
    {
        return MakeCounted<QVxMeasureRequest>(first, second, measurement, vertex)->Execute(nullptr);
    }

    // Each value with its result, angles in degrees.
    static std::string Describe(const SmartPtr<Values>& values)
    {
        // Codes that have no name here are left out of the text, unless they continue a vector or
        // position. Radius and MinorRadius are both "r", since a ring shows its two radii as "R 3
        // r 1".
        static const std::map<int, std::string> names{{Values::Intersection, "meet"},
                                                      {Values::NoProperties, "nothing"},
                                                      {Values::CenterDistance, "center"},
                                                      {Values::MinDistance, "min"},
                                                      {Values::MinDelta, "by"},
                                                      {Values::MaxDistance, "max"},
                                                      {Values::Radius, "r"},
                                                      {Values::MajorRadius, "R"},
                                                      {Values::MinorRadius, "r"},
                                                      {Values::Diameter, "d"},
                                                      {Values::Length, "length"},
                                                      {Values::Angle, "angle"},
                                                      {Values::Perimeter, "around"},
                                                      {Values::LoopLength, "loop"},
                                                      {Values::Area, "area"},
                                                      {Values::Mass, "mass"},
                                                      {Values::Volume, "volume"},
                                                      {Values::CenterPosition, "center"},
                                                      {Values::VolumeCenterPosition, "gravity"},
                                                      {Values::Position, "at"}};
        std::ostringstream text;
        // Five significant digits: the area of the ring, 118.435, appears as 118.44.
        text.precision(5);
        // The values come in the order of their codes. Without values the text is empty, and no
        // case expects that.
        for (const auto& [result, value] : values ? values->GetAll() : std::map<int, double>()) {
            // The second and third coordinates follow the first one's code directly. The positions
            // form such groups of three one behind the other, so a remainder of 1 or 2 marks a
            // coordinate that gets no name: "at 7 0 1".
            const bool isFurther = result == Values::MinDelta + 1 || result == Values::MinDelta + 2 ||
                                   (result > Values::CenterPosition && result < Values::Position + 3 &&
                                    (result - Values::CenterPosition) % 3 != 0);
            if (!names.contains(result) && !isFurther)
                continue;
            // Only the angle is converted, from radians; lengths stay in centimeters.
            const double shown = result == Values::Angle ? value * 180 / std::numbers::pi : value;
            // In the turned instance a zero comes out as a tiny number, perhaps a negative one. It
            // is written as plain 0, so that both places give the same text.
            text << (text.tellp() > 0 ? " " : "") << (isFurther ? "" : names.at(result) + " ")
                 << (std::abs(shown) < 1e-7 ? 0 : shown);
        }
        return text.str();
    }

    // The assembly is created in this database and the node is made for the assembly, so these
    // three have to stay in this order.
    TQuDatabase file;
    TQuRef<KYxAssembly> assembly = KYxAssembly::Create(file);
    TQuRef<QVxComponentNode> top = QVxComponentNode::GetNodeOf(assembly);
    std::vector<VOxScenePath> places;
    TQuRef<KYxPlanarSketch> sketch;
    // Two points, the corner at 0 20 and the end at 4 23, and the one line between them. Find
    // takes them by index.
    std::vector<TQuRef<KYxGeometry2>> points, curves;
    QVxMeasurement measurement;
};
} // namespace

TEST_F(Measuring, TellsWhatLiesBetweenTwoPicks)
{
    struct Case
    {
        // What Describe writes for the pair. The vector behind "by" leads from the first pick to
        // the second.
        std::string first, second, between;
    };
    // In the first case the centers are 5 apart and the radii are 0.5 and 1: the least distance is
    // 5 - 1.5 = 3.5, the greatest 5 + 1.5 = 6.5, and the vector is 3.5 * (0.6, 0.8). On the plate,
    // 9.8995 is the diagonal of a 7 by 7 square, and 9.9499 is the same with a height of 1. Pairs
    // with an unbounded plane or axis have no "max".
    const Case cases[] = {
        {"edge 0.5 1 1", "edge 3 5 1", "center 5 min 3.5 by 2.1 2.8 0 max 6.5"}, // the rims of the holes
        {"vertex 0 0 1", "vertex 7 0 1", "min 7 by 7 0 0"},
        {"vertex 7 7 1", "vertex 7 7 0", "min 1 by 0 0 -1"},
        {"vertex 0 0 1", "edge 7 3 1", "min 7 by 7 0 0 max 9.8995"},
        {"edge 0 3 1", "edge 7 3 0", "min 7.0711 by 7 0 -1 max 9.9499 angle 0"},
        {"edge 0 3 1", "edge 3 0 1", "meet 0 min 0 by 0 0 0 max 9.8995 angle 90"},
        {"edge 0 3 1", "edge 3 0 0", "min 1 by 0 0 -1 max 9.9499 angle 90"},
        {"face 3 3 0", "face 3 3 1", "min 1 by 0 0 1 max 9.9499 angle 0"},
        {"face 3 3 1", "face 0 3 0.5", "meet 0 min 0 by 0 0 0 max 9.9499 angle 90"},
        {"face 0.5 1 0.5", "face 3 5 0.5", "center 5 min 3.5 by 2.1 2.8 0 max 6.5765"}, // the holes
        {"face 18 0 0", "vertex 7 0 0", "center 13 min 11 by -11 0 0 max 15"},          // a ball
        {"face 18 0 0", "face 34 0 0", "center 10 min 4 by 4 0 0 max 16"},              // and a ring
        {"face 18 0 0", "edge 7 3 0", "min 11 by -11 0 0 max 16.765"},
        {"work 2", "face 18 0 0", "meet 0 min 0 by 0 0 0"},
        {"work 0", "vertex 7 7 1", "min 7 by 7 0 0"}, // planes have no end
        {"work 0", "face 18 0 0", "min 18 by 18 0 0"},
        {"work 0", "face 7 3 0.5", "min 7 by 7 0 0 angle 0"},
        {"work 0", "work 1", "meet 0 min 0 by 0 0 0 angle 90"},
        {"work 3", "edge 3 7 1", "min 7.0711 by 0 7 1 angle 0"}, // nor have axes
        {"work 3", "face 34 0 0", "meet 0 min 0 by 0 0 0"},
        {"work 5", "face 34 0 0", "min 26 by 26 0 0"},
        {"work 5", "work 3", "meet 0 min 0 by 0 0 0 angle 90"},
        {"work 5", "line", "min 20 by 0 20 0 angle 90"},
        {"line", "edge 3 7 0", "min 13 by 0 -13 0 max 16.492 angle 36.87"},
        {"point 1", "vertex 7 7 0", "min 16.279 by 3 -16 0"},
        {"axis 0.5 1 0.5", "axis 3 5 0.5", "min 5 by 3 4 0 angle 0"},
        {"center 0.5 1 1", "center 3 5 0", "min 5.099 by 3 4 -1"},
        {"middle 18 0 0", "middle 34 0 0", "min 10 by 10 0 0"},
        {"body 3 3 0.5", "body 20 0 0", "min 11 by 11 0 0"},
    };
    for (const VOxScenePath& place : places) {
        // Vectors and positions are then given in the coordinates of the part, so one expected
        // text serves for both instances.
        measurement.SetCoordinateSystemTransformation(place.NetXform().inverse());
        for (const Case& each : cases) {
            SCOPED_TRACE(each.first + " – " + each.second);
            ASSERT_TRUE(Measure(Find(each.first, place), Find(each.second, place)).IsOk());
            EXPECT_EQ(Describe(measurement.GetValues()), each.between);
        }
    }
}

TEST_F(Measuring, TellsWhatAPickIsByItself)
{
    // The top of the plate is 49 less the two holes, 49 - 0.7854 - 3.1416 = 45.073, and its edges
    // are 28 + 2 * pi * 1.5 = 37.425 long. At thickness 1 the volume is the same number, and the
    // mass in kilograms is a thousandth of it. The wall of the small hole has the area 2 * pi *
    // 0.5 * 1 = 3.1416.
    const std::pair<std::string, std::string> cases[] = {
        {"vertex 7 0 1", "at 7 0 1"},
        {"edge 3 0 0", "length 7"},
        {"edge 0.5 1 1", "r 0.5 d 1 length 3.1416 center 1 1 1"},
        {"face 3 0 0.5", "around 16 area 7"},
        {"face 3 3 1", "around 37.425 area 45.073"},
        {"face 0.5 1 0.5", "r 0.5 d 1 around 6.2832 area 3.1416"},
        {"face 18 0 0", "r 2 d 4 around 0 area 50.265 center 20 0 0"},
        {"face 34 0 0", "R 3 r 1 around 0 area 118.44 center 30 0 0"},
        {"loop 0 3 0", "loop 16"},
        {"work 2", "nothing 0"},
        {"work 3", "nothing 0"},
        {"work 6", "at 0 0 0"},
        {"line", "length 5"},
        {"point 0", "at 0 20 0"},
        {"center 0.5 1 1", "at 1 1 1"},
        {"radius 0.5 1 1", "r 0.5 d 1"},
        {"axis 0.5 1 0.5", "nothing 0"},
        {"body 3 3 0.5", "area 127.57 mass 0.045073 volume 45.073 gravity 3.5087 3.439 0.5"},
    };
    for (const VOxScenePath& place : places) {
        measurement.SetCoordinateSystemTransformation(place.NetXform().inverse());
        for (const auto& [pick, values] : cases) {
            SCOPED_TRACE(pick);
            ASSERT_TRUE(Measure(Find(pick, place)).IsOk());
            // A single pick fills the values of the first selection and leaves those between two
            // picks null.
            EXPECT_EQ(Describe(measurement.GetValues1()), values);
            EXPECT_FALSE(measurement.GetValues()) << "there is nothing between one pick";
        }
    }
}

// Commands compare the codes.
TEST_F(Measuring, KnowsWhatKindOfGeometryAPickIs)
{
    // For each pick its kind, the kind within that, and the code that commands compare. A center
    // or middle counts as a point and an axis as a line, although they were found on an edge or a
    // face.
    const std::tuple<std::string, int, int, int> cases[] = {
        {"vertex 7 0 1", 1, 3, 0},    {"work 6", 1, 1, 7},         {"point 0", 1, 1, 7},
        {"edge 3 0 0", 2, 1, 8},      {"line", 2, 1, 8},           {"work 3", 2, 2, 8},
        {"edge 0.5 1 1", 2, 5, 9},    {"work 0", 3, 1, 12},        {"face 3 3 1", 3, 2, 13},
        {"face 0.5 1 0.5", 3, 4, 14}, {"face 18 0 0", 3, 6, 14},   {"face 34 0 0", 3, 7, 14},
        {"loop 0 3 0", 5, 0, 14},     {"body 20 0 0", 8, 0, 14},   {"center 0.5 1 1", 1, 5, 7},
        {"radius 0.5 1 1", 2, 9, 8},  {"axis 0.5 1 0.5", 2, 2, 8}, {"middle 18 0 0", 1, 5, 7},
    };
    for (const auto& [text, kind, subKind, code] : cases) {
        SCOPED_TRACE(text);
        const QVxGeometry pick(Find(text, places[1]));
        EXPECT_EQ(pick.GetKind(), kind);
        EXPECT_EQ(pick.GetSubKind(), subKind);
        // The cast is unchecked, so a pick added to the table must be of a measurable selection
        // class.
        EXPECT_EQ(static_cast<QVxMeasureableSelection&>(*pick.GetSelection()).GetRdGeomType(), code);
        // In this table that means points, straight lines and planes. Circles, round faces, loops
        // and bodies aren't linear.
        EXPECT_EQ(pick.IsLinear(), code == 0 || code == 7 || code == 8 || code == 12 || code == 13);
    }
    // A sketch picked as a whole has no kind. Measuring it is an error, which the last test of
    // this fixture uses.
    EXPECT_EQ(QVxGeometry(MakeCounted<WUxSketchObjectSelection>(sketch, places[0], PkGePoint3d())).GetKind(), 0);

    // An edge is parallel to a plane when it runs along it: the edge in x is parallel to the top
    // but not to the plane x = 0. A point is parallel to a plane, a ball isn't. Edge and top are
    // asked in both orders.
    const std::tuple<const char*, const char*, bool> pairs[] = {
        {"edge 3 0 0", "edge 3 7 1", true}, {"edge 3 0 0", "edge 0 3 0", false}, {"edge 3 0 0", "face 3 3 1", true},
        {"edge 3 0 0", "work 0", false},    {"work 2", "face 3 3 1", true},      {"work 0", "face 3 3 1", false},
        {"vertex 7 0 1", "work 0", true},   {"face 18 0 0", "work 0", false},    {"face 3 3 1", "edge 3 0 0", true},
    };
    for (const auto& [one, other, isParallel] : pairs)
        EXPECT_EQ(QVxGeometry(Find(one, places[1])).IsParallelTo(Find(other, places[1])), isParallel)
            << one << " – " << other;
}

TEST_F(Measuring, TakesTheAngleOnThePickedSides)
{
    // The sketched line goes through (0, 20) and (4, 23). Where the edge x = 0 of the plate meets it lies below both.
    const auto angle = [&](const Pick& first, const Pick& second) {
        // A lambda that returns a value can't use ASSERT_TRUE, as that returns without one.
        EXPECT_TRUE(Measure(first, second).IsOk());
        return measurement.GetValues()->Get(Values::Angle) * 180 / std::numbers::pi;
    };
    const VOxScenePath& place = places[1];
    // Picks the line at a fraction of its length: 0.5 gives the point 2 21.5. The place of the
    // pick tells which side of the corner is meant.
    const auto lineAt = [&](double along) {
        return Find("line " + std::to_string(4 * along) + " " + std::to_string(20 + 3 * along) + " 0", place);
    };
    const Pick axis = Find("work 4", place); // Y
    axis->SetClosestPoint({0, 0, 0});
    // The line and the Y axis meet at 0 20. From there the picked side of the line goes along 4 3
    // and that of the axis downwards, so the cosine is -0.6 and the angle 126.87 degrees.
    const double acute = angle(lineAt(0.5), axis);
    EXPECT_NEAR(acute, 180 - 53.1301, 1e-3) << "the axis was picked below the line";
    // The point is wanted in the pick's own coordinates, so 0 30 0 goes from the part to the
    // assembly and from there into those of the axis. It lies above the corner, which turns the
    // cosine to 0.6.
    axis->SetClosestPoint(axis->NetXform().inverse() * (place.NetXform() * PkGePoint3d(0, 30, 0)));
    EXPECT_NEAR(angle(lineAt(0.5), axis), 53.1301, 1e-3);

    // The corner between the sides, and points on them, are what is drawn.
    const PkGePoint3d vertex = place.NetXform() * PkGePoint3d(0, 20, 0);
    // Preview points are in the coordinates of the assembly, because they are drawn there.
    EXPECT_TRUE(measurement.GetPreviewAnglePoint1().isEqualTo(vertex));
    EXPECT_TRUE(measurement.GetPreviewAnglePoint2().isEqualTo(place.NetXform() * PkGePoint3d(2, 21.5, 0)));

    // From the corner 0 0 1 one pick lies along the x axis and the other on the diagonal of the
    // plate, which makes 45 degrees. The corner has to be set and also switched on.
    measurement.SetVertexPoint(place.NetXform() * PkGePoint3d(0, 0, 1));
    measurement.UseVertexPoint(true);
    EXPECT_NEAR(angle(Find("vertex 7 0 1", place), Find("vertex 7 7 1", place)), 45, 1e-9);
    EXPECT_FALSE(measurement.GetValues()->Has(Values::MinDistance)) << "three points have no distance";
}

TEST_F(Measuring, MeasuresComponentsAsAWhole)
{
    // The path of a place ends at the part. Without its last element it leads to the instance,
    // which stands for the whole component.
    const auto component = [&](size_t index) {
        VOxScenePath path = places[index];
        path.Pop(); // from the part to its instance
        return MakeCounted<WOxOccurrenceSelection>(path, PkGePoint3d());
    };
    measurement.SetDistAngle(QVxMeasurement::ComponentDistance);
    ASSERT_TRUE(Measure(component(0), component(1)).IsOk());
    // Kept in a variable, as the measurements in the loop below overwrite the result.
    const double distance = measurement.GetDoubleValue();
    // The preview line has to be as long as the distance it stands for.
    EXPECT_NEAR(measurement.GetPreviewPoint1().distanceTo(measurement.GetPreviewPoint2()), distance, 1e-9);
    EXPECT_FALSE(measurement.GetValues()->Has(Values::MaxDistance));

    // Nearer than any two of their bodies.
    double nearest = std::numeric_limits<double>::max();
    // Plate, ball and ring of one instance against those of the other make nine pairs, and the
    // smallest distance among them must be that of the components.
    for (const char* body : {"body 3 3 0.5", "body 20 0 0", "body 34 0 0"})
        for (const char* other : {"body 3 3 0.5", "body 20 0 0", "body 34 0 0"}) {
            ASSERT_TRUE(Measure(Find(body, places[0]), Find(other, places[1])).IsOk());
            nearest = std::min(nearest, measurement.GetDoubleValue());
        }
    EXPECT_NEAR(distance, nearest, 1e-9);
    // If the two instances touched, both distances would be 0 and the comparison above would prove
    // little.
    EXPECT_GT(distance, 1);
}

TEST_F(Measuring, WithoutSuccessLeavesNothingBehind)
{
    // Fills the measurement first. Otherwise the empty results below would say nothing about the
    // failed request.
    ASSERT_TRUE(Measure(Find("vertex 0 0 1", places[0]), Find("vertex 7 0 1", places[0])).IsOk());
    const auto whole = MakeCounted<WUxSketchObjectSelection>(sketch, places[0], PkGePoint3d());
    EXPECT_TRUE(Measure(Find("vertex 0 0 1", places[0]), whole).IsError());
    // The failed request also clears what belongs to its first pick, which would have been valid
    // by itself.
    EXPECT_FALSE(measurement.GetValues() || measurement.GetValues1() || measurement.GetFirstSelection());
    EXPECT_EQ(measurement.GetDoubleValue(), 0);
    EXPECT_TRUE(measurement.GetFullPrecisionString().empty());
}

namespace {
class MeasureTexts : public Workbench
{
protected:
    // Turns a result code and a value into text without any pick. The returned flag has to agree
    // with the text: false exactly when it is empty.
    std::string Write(int result, double value) const
    {
        std::wstring text;
        const bool isText = measurement.GetMeasureResultbyValue(result, value, text);
        EXPECT_EQ(isText, !text.empty());
        return ToUtf8(text);
    }

    const TQuRef<KYxPart> model = KYxPart::Create(part->GetTQuDb());
    QVxMeasurement measurement;
};
} // namespace

TEST_F(MeasureTexts, HaveTheUnitsOfTheDocument)
{
    // Values come in centimeters, kilograms and radians and are written in the units of the
    // document: 3.5 cm is 35 mm, and 52.07301 square centimeters are 5207.301 square millimeters.
    // Unless told otherwise, three decimals are kept. Results that aren't quantities, such as an
    // intersection, give no text.
    const std::tuple<int, double, std::string> cases[] = {
        {Values::MinDistance, 3.5, "35 mm"},
        {Values::MinDelta, -0.12345678, "-1.235 mm"},
        {Values::TotalArea, 52.07301, "5207.301 mm^2"},
        {Values::Volume, 24, "24000 mm^3"},
        {Values::Mass, 0.024, "0.024 kg"},
        {Values::Angle, std::numbers::pi / 4, "45 deg"},
        {Values::Intersection, 0, ""},
        {Values::ThreadClass, 0, ""},
    };
    for (const auto& [result, value, text] : cases)
        EXPECT_EQ(Write(result, value), text);
    // Lengths and angles are rounded separately: 1.23456 mm to one decimal, and 57.296 degrees to
    // none.
    measurement.SetPrecision(1);
    measurement.SetAnglePrecision(0);
    EXPECT_EQ(Write(Values::Length, 0.123456), "1.2 mm");
    EXPECT_EQ(Write(Values::Angle, 1), "57 deg");

    // Without decimals the precision of 1 set above no longer applies. Millimeters get their full
    // digits, while inches and feet are written as fractions.
    measurement.SetDecimals(false);
    EXPECT_EQ(Write(Values::Length, 0.123456), "1.23456 mm") << "all digits";
    const auto units = KYxUnitManager::Of(part->GetTQuDb());
    // This is a copy, so a changed unit takes effect only through SetSystem.
    KYxUnitSystem system = units->System();
    system.SetLength(KYxUnitSimple::Inch);
    units->SetSystem(system);
    EXPECT_EQ(Write(Values::Length, 2.54 * 14.5), "14 1/2 in");
    // 4 cm are 1.5748 inches. The rest is 36.79 sixty-fourths, so 37/64 is nearest. In the line
    // before, the half inch is written in its shortest form.
    EXPECT_EQ(Write(Values::Length, 4), "1 37/64 in") << "the nearest one";
    system.SetLength(KYxUnitSimple::Foot);
    units->SetSystem(system);
    // The feet are written even when there are none, and the inches keep their fraction.
    EXPECT_EQ(Write(Values::Length, 2.54 * 5.125), "0' 5 1/8\"");
}
