// Whatever a part can store is changed, and looks the same when the part is saved and opened again, and when another
// part gets it from the transcript.
#include "Bench.h"
#include "Windows/Drawing/Image.h"
#include "ZOSrv/SceneDoc.h"

namespace {
using Steps = std::vector<std::string>;

// One thing that a part stores, with the steps that change it and those that show it. The changes
// are played one after another on the same part, so each has to work on what the earlier ones
// left.
struct Stored
{
    // Serves only to tell in a failed expectation which entry it was.
    const char* name;
    Steps change;
    Steps look; // up to the dialog that shows it; Esc leaves that again
    // What the print step is asked for: the open dialog, or a listing such as "pictures" for an
    // entry whose look is empty.
    const char* print = "dialog";
};

// Page starts with this step too. Alone it shows the sheet as it opens, which is enough for the
// standards.
const Steps kSheet = {"menu Document Settings..."};

// Opens the sheet, goes to the page of that name and plays more there. The name goes into the step
// as it is, so one with spaces brings its own quotes, like "\"Bill of Materials\"".
Steps Page(const std::string& name, const Steps& more = {})
{
    Steps steps = {kSheet.front(), "choose AFX_IDC_TAB_CONTROL " + name};
    steps.insert(steps.end(), more.begin(), more.end());
    return steps;
}

// What an OK of the sheet takes over.
Steps Change(const std::string& page, const Steps& more)
{
    Steps steps = Page(page, more);
    // Closes the sheet itself. Steps that open a dialog above it must close that with an IDOK of
    // their own first, as those for the made components do; otherwise this one would go to the
    // wrong dialog.
    steps.push_back("push IDOK");
    return steps;
}

// The order matters: "model" makes the cylinder that "names" looks for as Cylinder1 and renames to
// Bore. The place in the list is also the index into what Look returns.
const std::vector<Stored>& GetAll()
{
    // Built at the first call, when kSheet exists already, and kept, so the references and the
    // names stay valid.
    static const std::vector<Stored> all = {
        {"standards",
         Change("Standard", {"choose IDC_STANDARDS_LIGHTING \"Default IBL\"", "choose IDC_STANDARDS_MATERIAL Glass",
                             "choose IDC_STANDARDS_STANDARD DIN"}),
         kSheet},
        {"modeling",
         Change("Modeling", {"push IDC_COMPACT_HISTORY", "push IDC_FEATURE_VALIDATION", "push IDC_SECTIONABLE",
                             "set IDC_SNAP_DISTANCE 5 mm", "set IDC_SNAP_ANGLE 30 deg", "set IDC_EXTENT_WIDTH 20 mm",
                             "set IDC_EXTENT_HEIGHT 10 mm", "answer OK", "choose IDC_HOLES_DIAMETER \"Pitch diameter\"",
                             "set IDC_SOLID_NAME Plate", "set IDC_SURFACE_NAME Skin", "push IDC_CHECK_MODEL"}),
         Page("Modeling")},
        {"made components",
         Change("Modeling",
                {"push IDC_MAKE_COMPONENTS", "push IDC_MAKE_PART_HAS_PREFIX", "set IDC_MAKE_PART_PREFIX Part_",
                 "push IDC_MAKE_PART_HAS_SUFFIX", "set IDC_MAKE_PART_SUFFIX _x", "choose IDC_MAKE_PART_WHEN_TAKEN Ask",
                 "choose IDC_MAKE_PART_LOCATION \"In the workspace\"", "choose IDC_MAKE_PART_STRUCTURE Purchased",
                 "push IDC_MAKE_ASSEMBLY_HAS_PREFIX", "set IDC_MAKE_ASSEMBLY_PREFIX All_",
                 "choose IDC_MAKE_ASSEMBLY_WHEN_TAKEN Ask", "choose IDC_MAKE_ASSEMBLY_STRUCTURE Phantom",
                 "push IDC_MAKE_ALL_PARAMETERS", "push IDC_MAKE_WORK_FEATURES", "push IDC_MAKE_SKETCHES",
                 "push IDC_MAKE_LINKED", "push IDC_MAKE_OPEN_ASSEMBLY", "push IDOK"}),
         Page("Modeling", {"push IDC_MAKE_COMPONENTS"})},
        {"coordinate systems",
         Change("Modeling",
                {"push IDC_UCS_SETTINGS", "set IDC_UCS_PREFIX Frame", "choose IDC_UCS_DEFAULT_PLANE \"XZ Plane\"",
                 "push IDC_UCS_TRIAD", "push IDC_UCS_Z_AXIS", "push IDOK"}),
         Page("Modeling", {"push IDC_UCS_SETTINGS"})},
        {"sketches",
         Change("Sketch",
                {"set IDC_SKETCH_SNAP_X 2 mm", "set IDC_SKETCH_SNAP_Y 3 mm", "set IDC_SKETCH_SNAPS 4",
                 "set IDC_SKETCH_LINES 5", "push IDC_LINE_WEIGHTS_BY_RANGE", "set IDC_LINE_WEIGHT_RANGE_1 0.1",
                 "set IDC_LINE_WEIGHT_RANGE_2 0.2", "set IDC_LINE_WEIGHT_RANGE_3 0.3", "set IDC_BEND_RADIUS 2 mm"}),
         Page("Sketch")},
        {"units",
         Change("Units", {"choose IDC_UNIT_OF_LENGTH Centimeter", "choose IDC_UNIT_OF_ANGLE Radian",
                          "choose IDC_UNIT_OF_MASS Gram", "choose IDC_UNIT_OF_TIME Minute",
                          "choose IDC_UNITS_LINEAR_PRECISION 2.12", "choose IDC_BEND_RADIUS_HINT 3.123",
                          "push IDC_DIMENSIONS_NAME", "push IDC_PARAMETERS_EXPRESSION"}),
         Page("Units")},
        {"bill of materials",
         Change("\"Bill of Materials\"", {"choose IDC_BOM_STRUCTURE Purchased", "push IDC_BASE_QUANTITY",
                                          "choose IDC_UNIT_TREE \"Model Parameters/d0*\"", "push IDOK"}),
         Page("\"Bill of Materials\"")},
        {"tolerances",
         Change("Tolerances", {"push IDC_USE_TOLERANCES", "push IDC_EXPORT_TOLERANCES",
                               "click cell IDC_LINEAR_TOLERANCES 1 2", "choose IDC_ALONG_EDITOR 0.12",
                               "click cell IDC_LINEAR_TOLERANCES 1 3", "key ctrl A", "type 0.05", "key Enter"}),
         Page("Tolerances")},
        {"plane under the model",
         {"command ID_GROUND_PLANE_SHOW", "command ID_GROUND_PLANE_EDIT", "push IDC_GROUND_PLANE_USE_COLOR",
          "push IDC_GROUND_PLANE_REDUCE_GRID", "set IDC_GROUND_PLANE_MINOR_SIZE 5 mm",
          "set IDC_GROUND_PLANE_MAJOR_LINES 4", "set IDC_GROUND_PLANE_HEIGHT_OFFSET 3 mm", "push IDOK"},
         {"command ID_GROUND_PLANE_EDIT"}},
        {"styles", {"style text Own Size 0.4"}, {}, "styles text"},
        {"model",
         {"cylinder 1 1 0 0.5 2 cut", "group Box1", "interface A mate face 4 1 1 value d0/4 nominal matches bolt",
          "model state Short", "design view Side"},
         {},
         "model"},
        {"pictures", {"link picture.png 2 1"}, {}, "pictures"},
        {"names", {"browse Cylinder1", "browse Cylinder1", "key ctrl A", "type Bore", "key Enter"}, {}, "browser"},
        {"appearances", {"paint body Solid1 Red"}, {}, "appearances"},
        {"analyses", {"analyze draft pull 4 1 1 start \"-5 deg\" end \"50 deg\""}, {}, "analyses"},
        {"annotations",
         {"annotate text FLAT 2 2.5 2 text 2 4.5 2", "annotate dimension Width 0 0 2  4 0 2 at 1.25 0 2.8",
          "annotate tolerance T 0.5 2.5 2 text 2 5.5 2"},
         {},
         "annotations"},
    };
    return all;
}

class StoredValues : public testing::Test
{
protected:
    // Shows every entry of GetAll and returns the printed texts in the same order. The results of
    // two calls can therefore be compared index by index.
    std::vector<std::string> Look()
    {
        std::vector<std::string> seen;
        for (const Stored& each : GetAll()) {
            Steps steps = each.look;
            // Has to stand before the Esc keys, since the dialog must still be open when it is
            // printed.
            steps.push_back("print " + std::string(each.print));
            // A listing opens no dialog and gets no Esc. For the made components there is a dialog
            // above the sheet, so one key would not be enough.
            if (!each.look.empty())
                steps.insert(steps.end(), 3, "key Esc"); // some dialogs open another one
            seen.push_back(bench.Show(steps));
            const std::string title = ToUtf8(bench.GetApplication().GetActiveDocument()->GetTitle());
            // The title changes when the part is saved under a name or made anew, and would make
            // equal contents look different. The search starts over after each removal until none
            // is left.
            for (size_t at; (at = seen.back().find(title)) != std::string::npos;)
                seen.back().erase(at, title.size());
        }
        return seen;
    }

    static void ExpectSame(const std::vector<std::string>& now, const std::vector<std::string>& wanted)
    {
        // Expects rather than asserts, so one difference doesn't hide those of later entries.
        for (size_t i = 0; i < wanted.size(); ++i)
            EXPECT_EQ(now[i], wanted[i]) << GetAll()[i].name;
    }

    Bench bench;
};

// Looks four times: before the changes, after them, after saving and opening, and after a replay
// into a new part. The second look is the measure for the last two.
TEST_F(StoredValues, AreThereAfterOpeningAndAfterAReplay)
{
    // The change of "pictures" links this file by name, so it must be there before the changes are
    // played.
    Image(8, 4, 0xFFFFFFFF).WritePng("picture.png");
    // Recording starts before the box is made, so the transcript holds the box as well and can be
    // replayed into an empty part.
    bench.Play({"part", "record stored.transcript", "box 0 0 0  4 3 2", "view iso"});
    const std::vector<std::string> before = Look();
    for (const Stored& each : GetAll())
        bench.Play(each.change);
    const std::vector<std::string> changed = Look();
    // A change that shows nowhere would make the later comparisons worthless, since they would
    // also hold if it were lost.
    for (size_t i = 0; i < changed.size(); ++i)
        EXPECT_NE(changed[i], before[i]) << GetAll()[i].name;

    bench.Play({"record", "save stored.qpk", "close", "open stored.qpk"});
    ExpectSame(Look(), changed);
    // The opened part is closed first. What Look shows now comes from the transcript and not from
    // the file.
    bench.Play({"close", "part", "replay stored.transcript"});
    ExpectSame(Look(), changed);
}

} // namespace
