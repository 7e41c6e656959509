// What else a pick may stand for while the measure tool runs, in the order in which it is offered.
#include "Bench.h"
#include "Command/Measure/MeasureCmd.h"
#include "Command/Measure/Resources.h"
#include "Command/Measure/SceneDocUI.h"
#include "KU/SelectionFilter.h"
#include "Scene/Part/EdgeFilter.h"
#include "Scene/Part/FaceFilter.h"

#include "VO/SceneView.h"
#include "Windows/Text/Format.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <gmock/gmock.h>

namespace {
// Checks which alternatives the measure tool offers for an edge or a face that is picked, and that
// such alternatives are measured where their component stands. Pick finds an edge or face near a
// point of the model, a case then brings the tool into some mode, perhaps with a first pick, and
// Infer returns the names of the alternatives in their order. The pick comes before the tool
// starts, so the mode can't influence what is found. The last test goes through the list on screen
// instead and checks distances and an angle in an assembly.
const std::string kDistance = "command ID_MEASURE_DISTANCE", kAngle = "command ID_MEASURE_ANGLE",
                  kLoop = "command ID_MEASURE_LOOP", kArea = "command ID_MEASURE_AREA",
                  kParts = "command ID_MEASURE_PART_PRIORITY";
// Where there are an arc, a full circle, a straight edge, and faces with an axis or a centre.
const std::string kArc = "1 3.5 1", kCircle = "4 4.5 1", kLine = "3 0 1", kCylinder = "4.7071 1.2929 2",
                  kBall = "6 5.2 1.5", kTop = "2 6 1";

// The plate has one feature for each kind of place: a cylinder cut into its side leaves an arc, a
// hole leaves a full circle, and an upright cylinder and a ball bring faces with an axis and a
// centre.
class MeasureInference : public testing::Test
{
protected:
    MeasureInference()
    {
        bench.Play({"part", "box 0 0 0  7 7 1", "cylinder 0 3.5 0 1 1 cut", "hole 4 5 1 1 1", "cylinder 4 2 1 1 2",
                    "sphere 6 5.5 1.5 0.5", "view iso"});
    }

    // Returns the edge or face, as the filter type admits, that lies nearest to a place, or null
    // if the view finds none there.
    template <class Filter> SmartPtr<VOxSelection> Pick(const std::string& place)
    {
        std::istringstream text(place);
        PkGePoint3d point;
        text >> point.x >> point.y >> point.z;
        ZOxSelectionFilter filter;
        filter.Add(MakeCounted<Filter>());
        const auto picked = MakeCounted<ZOxSelectionSet>();
        // The view may find several things at one spot of the screen, some of them behind others,
        // so the distance to the point in space decides between them.
        bench.GetApplication().GetView()->Select(point, picked, &filter);
        const auto distance = [&](const SmartPtr<ZOxSelection>& each) {
            return each->ClosestPoint().distanceTo(point);
        };
        const ZOxSelectionSet::List& all = picked->GetSelections();
        return all.empty() ? nullptr : VOxToSceneSelection(*std::ranges::min_element(all, {}, distance));
    }
    // The set starts with the pick alone and is changed in place. The pick may be preceded by
    // something else, as by Radius, or be dropped, so its own name isn't always in the result.
    std::string Infer(const SmartPtr<VOxSelection>& pick, bool hasDialog = true)
    {
        ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
        auto* command = dynamic_cast<QVxMeasureCmd*>(document->UI()->FindCommand(ID_MEASURE_DISTANCE));
        const auto& state = dynamic_cast<const QVxMeasureDlgState&>(*command->GetDialogState());
        const auto set = MakeCounted<ZOxSelectionSet>();
        set->Add(pick);
        state.GetCmdState()->SetDialogUse(hasDialog);
        QVxSceneDocUI::GetUIfromDoc(document)->InferSelections(pick, set, state);
        // The state belongs to the running tool and outlives this call, so a later call or step
        // would otherwise go on without a dialog.
        state.GetCmdState()->SetDialogUse(true);
        std::string names;
        for (const SmartPtr<ZOxSelection>& each : set->GetSelections())
            names += (names.empty() ? "" : ", ") + ToUtf8(each->GetTypeName());
        return names;
    }

    Bench bench;
};

TEST_F(MeasureInference, EdgesStandForTheirPointsAndLoops)
{
    const struct
    {
        std::vector<std::string> before;
        std::string edge;
        // Null in the second column means that the dialog makes no difference. It does for a round
        // edge as the first pick of a distance, where without the dialog the radius comes first.
        // After a corner was picked, no radius is offered any more.
        const char *withDialog, *forValue;
    } cases[] = {
        {{kDistance}, kArc, "Edge, Center, Loop, Loop", "Radius, Edge, Center, Loop, Loop"},
        {{kDistance}, kCircle, "Edge, Center", "Radius, Edge, Center"},
        {{kDistance}, kLine, "Edge, Loop, Loop, Vertex, Midpoint", nullptr},
        {{kDistance, "click at 7 7 1"}, kArc, "Edge, Center, Loop, Loop", nullptr},
        {{kAngle}, kArc, "Center, Edge", nullptr},
        {{kAngle}, kCircle, "Center", nullptr},
        {{kAngle}, kLine, "Edge", nullptr},
        {{kAngle, "click at 7 7 1"}, kArc, "Center", nullptr},
        {{kAngle, "click at " + kTop}, kArc, "", nullptr},
        {{kParts}, kCircle, "Center", nullptr},
        {{kParts}, kLine, "Edge", nullptr},
        {{kLoop}, kCircle, "Loop, Loop", nullptr},
        {{kArea}, kLine, "Face, Face", nullptr},
    };
    // An edge belongs to two faces, so loop mode offers two loops and area mode two faces. For an
    // angle a full circle stands only for its centre, and once a plane is picked even an arc has
    // nothing to offer, since a point and a plane make no angle.
    for (const auto& [before, place, withDialog, forValue] : cases) {
        bench.Play({"key Esc"});
        const SmartPtr<VOxSelection> edge = Pick<QIxEdgeFilter>(place);
        ASSERT_TRUE(edge) << place;
        bench.Play(before);
        EXPECT_EQ(Infer(edge), withDialog) << before.back() << ", " << place;
        EXPECT_EQ(Infer(edge, false), forValue ? forValue : withDialog) << before.back() << ", " << place;
    }
}

TEST_F(MeasureInference, FacesStandForTheirAxisOrCentre)
{
    const struct
    {
        std::vector<std::string> before;
        std::string face;
        // Empty where the pick adds nothing: a plane or cylinder picked a second time. A plane has
        // neither axis nor centre and stands only for itself, and for an angle a cylinder gives
        // its axis but not its face.
        const char* result;
    } cases[] = {
        {{kDistance}, kCylinder, "Face, Axis"},
        {{kDistance}, kBall, "Face, Center"},
        {{kDistance}, kTop, "Face"},
        {{kDistance, "click at " + kTop}, kTop, ""},
        {{kAngle}, kCylinder, "Axis"},
        {{kAngle, "click at " + kCylinder}, kCylinder, ""},
        {{kAngle}, kTop, "Face"},
        {{kLoop}, kCylinder, "Loop, Loop"},
        {{kArea}, kCylinder, "Face"},
    };
    for (const auto& [before, place, result] : cases) {
        bench.Play({"key Esc"});
        const SmartPtr<VOxSelection> face = Pick<QIxFaceFilter>(place);
        ASSERT_TRUE(face) << place;
        bench.Play(before);
        EXPECT_EQ(Infer(face), result) << before.back() << ", " << place;
    }
}

// The same part stands there twice, once turned, with its own scenes and from cached graphics.
TEST(MeasureDerived, LiesWhereItsComponentStands)
{
    // Resting the pointer for three seconds opens the list of alternatives. Down goes to its
    // second entry, which is the centre for a circular edge and the axis for a cylinder, and Enter
    // takes it.
    const auto second = [](const std::string& place) { // of what is listed there
        return std::vector<std::string>{"move at " + place, "wait 3000", "key Down", "key Enter"};
    };
    Bench bench;
    // B maps a point x y of the part to 20 - y, x. The hole at 5 2 is therefore at 18 5 in B, and
    // the cylinder at 2 2 is at 18 2.
    bench.Play({"part", "box 0 0 0  7 7 1", "hole 5 2 1 1 1", "cylinder 2 2 1 1 2", "save round.qpk", "assembly",
                "place round.qpk 0 0 0 A", "place round.qpk 20 0 0 B turned 90", "view iso"});
    for (const char* graphics : {"cached-graphics off", "cached-graphics"}) {
        bench.Play({graphics, kDistance, "command ID_MEASURE_FACE_EDGE_PRIORITY"}); // between faces and edges
        // The centres 5 2 and 18 5 are 13 and 3 apart, which gives 133.417 mm.
        bench.Play(second("5.35355 1.64645 1"));
        bench.Play(second("18.35355 4.64645 1"));
        EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"Minimum distance\" \"133.417 mm\"")) << graphics;
        // The next distance runs from the last pick, the centre 18 5 in B, to the axis at 2 2 in
        // A: 16 and 3 apart, so 162.788 mm. From the first pick it would be only 30 mm.
        bench.Play(second("2.7071 1.2929 2"));
        EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"Minimum distance\" \"162.788 mm\"")) << graphics;
        // Turning B about the vertical leaves its upright axis parallel to that of A, hence 0 deg.
        bench.Play({kAngle, "click at 2.7071 1.2929 2", "click at 18.7071 1.2929 2"});
        EXPECT_THAT(bench.Print("dialog"), testing::HasSubstr("\"Angle\" \"0 deg\"")) << graphics;
        bench.Play({"key Esc"});
    }
}
} // namespace
