// Every command that makes a work feature, from its id and the user's clicks to what stands in the model.
#include "Bench.h"
#include "QvSrv/Document/EnvironmentInterfaces.h"
#include "ZOSrv/CommandCtx.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

namespace {

// One row is one command with its clicks and the single work feature that must come of them.
struct Method
{
    const char* name;
    // The number is played as it stands, so a row also checks that this id still leads to its
    // command.
    int command;
    // Points of the model in the order of the clicks. Each has to be visible in the isometric
    // view, since it is clicked on the screen.
    std::vector<const char*> picks;
    // The complete line as the host prints it. For the plane at 30 deg, the normal 1 0 0 of the
    // face is turned to cos 30 = 0.866025 and -sin 30 = -0.5.
    const char* wanted;
    // Typed after the last pick and confirmed with Enter. For the plane at a distance, 5 mm moves
    // the origin from x 4 to 4.5. With null the last pick ends the command.
    const char* value = nullptr;
};

// On a box from the origin to (4, 3, 2), the front half of a cylinder about x 7, y 1.5, and a sphere about (11, 1.5,
// 1), both of radius 1. A small cone stands between the first two.
const Method kMethods[] = {
    {"PlaneAtDistance", 29809, {"4 1.5 1"}, "plane \"Work Plane1\" origin 4.5 1.5 1 normal 1 0 0", "5 mm"},
    {"PlaneAtAngle",
     29810,
     {"4 1.5 1", "4 0 1"},
     "plane \"Work Plane1\" origin 4 0 1 normal 0.866025 -0.5 0",
     "30 deg"},
    {"PlaneParallelThroughPoint", 29794, {"2 1.5 2", "4 0 0"}, "plane \"Work Plane1\" origin 4 0 0 normal 0 0 1"},
    {"PlaneMidway", 29795, {"2 1.5 2", "4 1.5 1"}, "plane \"Work Plane1\" origin 4 1.5 2 normal -0.707107 0 0.707107"},
    {"PlaneThroughPoints",
     29789,
     {"0 0 2", "4 0 0", "4 3 2"},
     "plane \"Work Plane1\" origin 0 0 2 normal 0.384111 -0.512148 0.768221"},
    {"PlaneOfLines", 29797, {"2 0 2", "4 1.5 2"}, "plane \"Work Plane1\" origin 4 0 2 normal 0 0 1"},
    {"PlaneTangentThroughLine",
     29798,
     {"4 0 1", "7 0.5 1"},
     "plane \"Work Plane1\" origin 4 0 0 normal 0.160208 -0.987083 0"},
    {"PlaneTangentBesideApex",
     29798,
     {"4 1.5 2", "5.7121 0.2879 0.2"},
     "plane \"Work Plane1\" origin 4 0 2 normal 0.707107 0 0.707107"},
    {"PlaneTangentAtPoint", 29799, {"8 1.5 2", "7.7071 0.7929 1"}, "plane \"Work Plane1\" origin 8 1.5 2 normal 1 0 0"},
    {"PlaneTangentParallel",
     29800,
     {"4 1.5 1", "7.7071 0.7929 1"},
     "plane \"Work Plane1\" origin 8 1.5 1 normal 1 0 0"},
    {"PlaneNormalToLine", 29801, {"4 0 2", "4 0 1"}, "plane \"Work Plane1\" origin 4 0 2 normal 0 0 1"},
    {"PlaneNormalToCurve", 29802, {"8 1.5 2", "7 0.5 2"}, "plane \"Work Plane1\" origin 8 1.5 2 normal 0 1 0"},
    {"AxisOnLine", 29803, {"4 0 1"}, "axis \"Work Axis1\" point 4 0 0 direction 0 0 1"},
    {"AxisParallelThroughPoint", 29804, {"0 0 2", "4 0 1"}, "axis \"Work Axis1\" point 0 0 2 direction 0 0 1"},
    {"AxisOfPlanes", 29805, {"2 1.5 2", "4 1.5 1"}, "axis \"Work Axis1\" point 4 1.5 2 direction 0 1 0"},
    {"AxisNormalToPlane", 29806, {"2 1.5 2", "4 0 0"}, "axis \"Work Axis1\" point 4 0 0 direction 0 0 1"},
    {"AxisOfEdge", 29807, {"7.7071 0.7929 2"}, "axis \"Work Axis1\" point 7 1.5 2 direction 0 0 1"},
    {"AxisOfFace", 29808, {"7.7071 0.7929 1"}, "axis \"Work Axis1\" point 7 1.5 0 direction 0 0 1"},
    {"AxisThroughPoints", 29787, {"0 0 2", "4 3 2"}, "axis \"Work Axis1\" point 0 0 2 direction 0.8 0.6 0"},
    {"PointOnVertex", 29785, {"4 0 2"}, "point \"Work Point1\" at 4 0 2"},
    {"PointOnMidpoint", 29785, {"4 1.5 2"}, "point \"Work Point1\" at 4 1.5 2"},
    {"PointOfPlanes", 29784, {"2 1.5 2", "4 1.5 1", "2 0 1"}, "point \"Work Point1\" at 4 0 2"},
    {"PointOfLines", 29790, {"2 0 2", "4 0 1"}, "point \"Work Point1\" at 4 0 2"},
    {"PointOnSurface", 29791, {"4 0 1", "2 1.5 2"}, "point \"Work Point1\" at 4 0 2"},
    {"PointInLoop", 29792, {"2 0.03 2"}, "point \"Work Point1\" at 2 1.5 2"},
    {"PointInSphere", 31328, {"11.5 0.8 1.5"}, "point \"Work Point1\" at 11 1.5 1"},
    // The general commands find the method by themselves.
    {"AnyPlane",
     29608,
     {"0 0 2", "4 0 0", "4 3 2"},
     "plane \"Work Plane1\" origin 0 0 2 normal 0.384111 -0.512148 0.768221"},
    {"AnyAxis", 29604, {"7.7071 0.7929 1"}, "axis \"Work Axis1\" point 7 1.5 0 direction 0 0 1"},
    {"AnyPoint", 29610, {"4 0 2"}, "point \"Work Point1\" at 4 0 2"},
};

// Leaves out the solids and joins the other lines with line breaks. The result is empty when there
// is no work feature, and a second one would show up as a further line.
std::string GetWorkFeatures(Bench& bench) // as the host prints them
{
    std::string found, line;
    for (std::istringstream lines(bench.Print("model")); std::getline(lines, line);)
        if (line.starts_with("plane ") || line.starts_with("axis ") || line.starts_with("point "))
            found += (found.empty() ? "" : "\n") + line;
    return found;
}
} // namespace

TEST(WorkFeatureMethods, MakeWhatWasPicked)
{
    Bench bench;
    // The cut follows the cylinder directly and takes its half beyond y 1.5. The box and the
    // sphere come later, so they stay whole.
    bench.Play({"part", "cylinder 7 1.5 0  1 2", "box 5 1.5 -1  9 4 3 cut", "box 0 0 0  4 3 2", "sphere 11 1.5 1  1",
                "cone 5.5 0.5 0  0.5 0.1 0.4", "view iso"});
    // All methods share one model, and every wanted name ends in 1, so each round has to leave the
    // model without work features.
    for (const Method& method : kMethods) {
        std::vector<std::string> steps{"command " + std::to_string(method.command)};
        for (const char* pick : method.picks)
            steps.push_back(std::string("click at ") + pick);
        if (method.value)
            steps.insert(steps.end(), {std::string("type ") + method.value, "key Enter"});
        bench.Play(steps);
        EXPECT_EQ(GetWorkFeatures(bench), method.wanted) << method.name;
        // If nothing was made, the command may still wait for picks and Esc ends it. An undo would
        // then take away a solid that the next rows need.
        bench.Play({GetWorkFeatures(bench).empty() ? "key Esc" : "undo"});
    }
}

TEST(WorkFeatureMethods, MakeAnAxisOfAnyClosedEdge)
{
    // An oval, where a plane beside its axis cuts a torus.
    Bench bench;
    // The plane at x 1 cuts the ring, whose inner radius is 1.5, in two separate ovals. The click
    // near the top of one, at y = sqrt(4 - 1) = 1.73, picks the one with positive y.
    bench.Play({"part", "torus 0 0 0  2 0.5", "box 1 -4 -1  4 4 1 cut", "view right", "command ID_CG_AXIS_OF_EDGE",
                "click at 1 1.7 0.5"});
    // At z 0 the oval reaches from y 1.118 to 2.291. The middle of that would be 1.705, so the
    // wanted 1.71131 is not simply halfway between the ends.
    EXPECT_EQ(GetWorkFeatures(bench), "axis \"Work Axis1\" point 1 1.71131 0 direction 1 0 0");
}

TEST(WorkFeatureMethods, WaitForARepairThatForbidsThem)
{
    // Takes the place of the repair environment under its interface id and forbids work features
    // as soon as any object is under repair.
    struct Repair : QOxRepairEnvironmentUtil, TQuStaticInterface
    {
        Repair() : TQuStaticInterface(JAxGuidForQOxRepairEnvironmentUtil) {}
        bool ForbidsWorkFeatures(const TQuRef<TQuIDed>& repaired) const override { return bool(repaired); }
    };
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    ZOxSceneDoc& document = *bench.GetApplication().GetActiveDocument();
    QVxCommandCtx& context = *document.GetCommandContext(ZOxSceneDoc::ECommandContext::RepairEnvironment, true);
    // Has to live as long as the commands are asked, since it is found through its id.
    const Repair repair;
    for (const char* command : {"command ID_CG_OFFSET_PLANE", "command ID_UCS_CREATE", "command ID_CG_FIXED_POINT"}) {
        // Starting without an object shows that the command is enabled at first, and also ends the
        // repair left by the round before.
        context.Activate(nullptr);
        EXPECT_EQ(bench.Print(command), "enabled\n") << command;
        context.Activate(KYxComponent::Of(document.GetTQuDb()));
        EXPECT_EQ(bench.Print(command), "disabled\n") << command;
    }
}
