// What the user switches about how a view shows the model.
#include "Bench.h"
#include "Command/View/Display/Resources.h"
#include "CoordinateSystem.h"
#include "JAx/String.h"
#include "KU/Document.h"
#include "MFC/CmdUI.h"
#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"
#include "MFC/Menu.h"
#include "VO/SceneView.h"
#include "ZOSrv/App.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/TranscriptMgr.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"
#include "ky/Part/Part.h"
#include "ky/WorkFeature/Plane.h"
#include "steps/Part/SolidRequest.h"

namespace {
// Plays commands on a part with one box and checks what they did in three ways: by the state of
// the menu entry, by the settings of the view and by the pixels of its picture. Command runs an
// entry by its number and StateOf reads its state as text. Pictures are compared with one taken
// earlier in the same test, so the camera and the mouse have to be where they were then. Several
// tables are sequences: a row starts from what the row before has left.
class Display : public testing::Test
{
protected:
    Display() { bench.Play({"part", "box 0 0 0  4 3 2", "view front", "size 400 300"}); }

    VOxSceneView& View() const { return *bench.GetApplication().GetView(); }
    void Command(UINT id) { bench.Play({"command " + std::to_string(id)}); }
    std::string StateOf(UINT id)
    {
        std::string state = bench.Print("command " + std::to_string(id));
        // The printed text ends in a line break, which has to go before it can be compared with
        // "enabled, ticked". The text must not be empty, as pop_back needs a character.
        state.pop_back();
        return state;
    }

    Bench bench;
};

// A box behind another one, seen through it.
TEST_F(Display, VisualStylesShowFacesAndHiddenEdges)
{
    // Seen from the front, this box lies wholly within the outline of the first: 1 to 3 within 0
    // to 4 across, and 0.5 to 1.5 within 0 to 2 in height. So its edges are all hidden ones.
    bench.Play({"box 1 5 0.5  3 6 1.5"});
    // One transform serves all the styles, since none of these commands is expected to move the
    // camera.
    const JOxViewTransform camera = View().GetGraphicsContext()->GetCamera()->GetTransform(400, 300);
    // In wireframe nothing is drawn at the point on the face, so this picture supplies the colour
    // of the background there.
    const Image empty = [&] {
        Command(ID_SHOW_WIREFRAME);
        return View().GetPicture();
    }();
    const auto pixelOf = [&](const PkGePoint3d& point) {
        const PkGePoint3d pixel = camera.ToDevice(point);
        return CPoint(int(pixel.x), int(pixel.y));
    };
    // The point on the face is left of the rear box, which begins at 1, so no edge crosses it. The
    // stretch of the edge stops 0.1 short of both corners, where the horizontal edges would count
    // as dark.
    const CPoint onFace = pixelOf({0.5, 0, 1}), edgeStart = pixelOf({1, 5, 0.6}), edgeEnd = pixelOf({1, 5, 1.4});
    const uint32_t background = empty.At(onFace.x, onFace.y);

    const struct
    {
        UINT command;
        bool showsFaces;
        int hiddenEdge; // 0: not there, 1: dashed, 2: whole
    } cases[] = {
        {ID_SHOW_WIREFRAME, false, 2},
        {ID_SHOW_SHADED, true, 0},
        {ID_SHOW_HIDDEN_EDGE, true, 1},
        {ID_SHOW_WIREFRAME_WITH_HIDDEN_EDGES, false, 1},
        {ID_SHOW_WIREFRAME_WITHOUT_HIDDEN_EDGES, false, 0},
        {ID_SHOW_SHADED_WITH_EDGES, true, 0},
        {ID_SHOW_TECHNICAL_ILLUSTRATION, true, 0},
    };
    for (const auto& [command, showsFaces, hiddenEdge] : cases) {
        SCOPED_TRACE(command);
        Command(command);
        EXPECT_EQ(StateOf(command), "enabled, ticked");
        const Image picture = View().GetPicture();
        EXPECT_EQ(picture.At(onFace.x, onFace.y) != background, showsFaces);
        int dark = 0, rows = 0;
        // Rows are counted downwards, so the upper end of the edge, at height 1.4, has the smaller
        // y and comes first.
        for (int y = edgeEnd.y; y <= edgeStart.y; ++y, ++rows) {
            const auto isDark = [&](int x) { return (picture.At(x, y) >> 8 & 0xFF) < 0x60; };
            // The edge may be drawn a column beside the rounded one, so its neighbours are looked
            // at too. A row still counts only once.
            dark += isDark(edgeStart.x - 1) || isDark(edgeStart.x) || isDark(edgeStart.x + 1);
        }
        // With only a few rows a dashed edge could pass for a whole or a missing one.
        ASSERT_GT(rows, 10);
        // No dark row means no edge, all rows dark a whole one, and anything between a dashed one:
        // 12 of 20 gives 1, 20 of 20 gives 2.
        EXPECT_EQ(dark == 0 ? 0 : dark == rows ? 2 : 1, hiddenEdge) << dark << " of " << rows;
    }
}

TEST_F(Display, ProjectionsExcludeEachOther)
{
    const struct
    {
        UINT command;
        JOxCamera::EProjection fromFront, fromCorner;
    } cases[] = {
        {ID_PERSPECTIVE, JOxCamera::Perspective, JOxCamera::Perspective},
        {ID_PERSPECTIVE_WITH_ORTHO_FACES, JOxCamera::Parallel, JOxCamera::Perspective},
        {ID_ORTHOGRAPHIC, JOxCamera::Parallel, JOxCamera::Parallel},
    };
    for (const auto& [command, fromFront, fromCorner] : cases) {
        SCOPED_TRACE(command);
        // The round before ended in the view from the corner, where the mixed projection would
        // already be a perspective.
        bench.Play({"command ID_VIEW_FRONT"});
        Command(command);
        // All three entries are asked in every round, so a tick left on the former choice is
        // noticed.
        for (const auto& [each, front, corner] : cases)
            EXPECT_EQ(StateOf(each), each == command ? "enabled, ticked" : "enabled") << each;
        EXPECT_EQ(View().GetCameraType(), fromFront);
        bench.Play({"command ID_VIEW_ISO"});
        EXPECT_EQ(View().GetCameraType(), fromCorner);
    }
}

TEST_F(Display, ShadowsAddUpToAll)
{
    // The steps build on each other. Ground adds 1, objects 4 and ambient 8, and once these three
    // are on the type is -1, for all. Taking ground away from there leaves 14, which is 15 less 1
    // and so includes the 2 of the X-ray shadow. The next three steps take away 2, 4 and 8 until 0
    // is left.
    const struct
    {
        UINT command;
        int type;
    } steps[] = {
        {ID_GROUND_SHADOW, 1},       {ID_OBJECT_SHADOWS, 5}, {ID_AMBIENT_SHADOWS, -1}, {ID_GROUND_SHADOW, 14},
        {ID_XRAY_GROUND_SHADOW, 12}, {ID_OBJECT_SHADOWS, 8}, {ID_AMBIENT_SHADOWS, 0},  {ID_ALL_SHADOWS, -1},
        {ID_ALL_SHADOWS, 0},         {ID_ALL_SHADOWS, -1},   {ID_NO_SHADOWS, 0},
    };
    for (const auto& [command, type] : steps) {
        Command(command);
        EXPECT_EQ(View().GetShadowType(), type) << command;
        EXPECT_EQ(StateOf(ID_ALL_SHADOWS), type == -1 ? "enabled, ticked" : "enabled");
        EXPECT_EQ(StateOf(ID_NO_SHADOWS), type == 0 ? "enabled, ticked" : "enabled");
    }
    // Ray tracing takes away the choice of object shadows but leaves that of the ground shadow.
    Command(ID_RAY_TRACING);
    EXPECT_EQ(StateOf(ID_OBJECT_SHADOWS), "disabled");
    EXPECT_EQ(StateOf(ID_GROUND_SHADOW), "enabled");
}

TEST_F(Display, EffectsDependOnStyleAndDocument)
{
    EXPECT_EQ(StateOf(ID_TEXTURES_ON), "enabled, ticked");
    Command(ID_TEXTURES_OFF);
    EXPECT_EQ(StateOf(ID_TEXTURES_OFF), "enabled, ticked");
    Command(ID_SHOW_WIREFRAME);
    // Wireframe disables the entry but keeps its tick, so the choice is not lost with the style.
    EXPECT_EQ(StateOf(ID_TEXTURES_OFF), "disabled, ticked");
    EXPECT_EQ(StateOf(ID_RAY_TRACING), "disabled");

    // The document is still a part here. The same entry becomes available once an assembly is
    // open.
    EXPECT_EQ(StateOf(ID_ALL_COMPONENTS_OPAQUE), "disabled");
    bench.Play({"assembly"});
    Command(ID_ALL_COMPONENTS_OPAQUE);
    EXPECT_EQ(StateOf(ID_ALL_COMPONENTS_OPAQUE), "enabled, ticked");
    EXPECT_EQ(StateOf(ID_ONLY_ACTIVE_COMPONENT_OPAQUE), "enabled");
    EXPECT_EQ(StateOf(ID_SHOW_USER_PLANES), "enabled, ticked"); // an assembly has planes of its own
}

TEST_F(Display, KindsOfWorkFeaturesAreHiddenTogether)
{
    // The click is on the top of the box, at height 2, so an offset of 1 cm puts the plane at
    // height 3, where the tests below point at it.
    bench.Play({"view iso", "command ID_CG_OFFSET_PLANE", "click at 2 1.5 2", "type 1 cm", "key Enter"});
    const auto countSeen = [&] { // the plane is the only thing that lies so high
        bench.Play({"move at 2 1.5 3"});
        return bench.Print("preview").find("Plane") != std::string::npos;
    };
    ASSERT_TRUE(countSeen());
    EXPECT_EQ(StateOf(ID_SHOW_ALL_WORK_FEATURES), "enabled, partly ticked"); // the origin is hidden

    bench.Play({"click at 2 1.5 3"});
    ASSERT_NE(bench.Print("selection"), "");
    Command(ID_SHOW_USER_PLANES);
    // A hidden plane must not stay selected, or later commands could work on something that is not
    // seen.
    EXPECT_EQ(bench.Print("selection"), "");
    EXPECT_FALSE(countSeen());
    EXPECT_EQ(StateOf(ID_SHOW_USER_PLANES), "enabled");
    EXPECT_EQ(StateOf(ID_SHOW_ALL_WORK_FEATURES), "enabled, partly ticked");
    Command(ID_SHOW_ALL_WORK_FEATURES); // hides the others, too
    EXPECT_EQ(StateOf(ID_SHOW_ORIGIN_AXES), "enabled");
    // While some kinds are shown, the command hides them all. Only now, with nothing left to see,
    // does it show everything, the origin included.
    Command(ID_SHOW_ALL_WORK_FEATURES);
    EXPECT_EQ(StateOf(ID_SHOW_ALL_WORK_FEATURES), "enabled, ticked");
    EXPECT_TRUE(countSeen());
    // Two steps back undo both uses of the common command and lead to where only the user's planes
    // were hidden. The third undoes that as well.
    bench.Play({"undo", "undo"});
    EXPECT_FALSE(countSeen());
    bench.Play({"undo"});
    EXPECT_TRUE(countSeen());
}

TEST_F(Display, SketchesAndCoordinateSystemsAreHidden)
{
    bench.Play({"view iso"});
    // The picture to compare with is taken when the lambda is made, before anything is drawn
    // beside the box.
    const auto isHiddenBy = [&, before = View().GetPicture().pixels](UINT command) {
        const auto isAsBefore = [&] { return View().GetPicture().pixels == before; };
        EXPECT_FALSE(isAsBefore());
        Command(command);
        const bool isHidden = isAsBefore();
        bench.Play({"undo"});
        EXPECT_FALSE(isAsBefore());
        // The thing is hidden again for good, so that the next one to be tried is the only
        // difference from the first picture.
        Command(command);
        return isHidden;
    };
    bench.Play({"sketch \"XY Plane\"", "line 1 -1  3 -1"});
    EXPECT_TRUE(isHiddenBy(ID_SHOW_SKETCHES));
    AddCoordinateSystem(*View().GetDocument(), {L"4 cm", L"0 cm", L"2 cm"});
    EXPECT_TRUE(isHiddenBy(ID_SHOW_UCS_TRIADS));
    bench.Play({"sketch3d", "line 1 -1 1  3 -1 1"}); // seen, although sketches in the plane are hidden
    EXPECT_TRUE(isHiddenBy(ID_SHOW_3D_SKETCHES));
}

TEST_F(Display, SurfacesAreHiddenWhereverTheyStand)
{
    // The sheet lies at height 5, above the box, whose top is at 2. Seen from the top it covers
    // the middle of the box.
    const auto sheet = MakeCounted<SolidRequest>(KYxSolidFeature::Definition{
        .shape = KYxSolidFeature::EShape::Sheet, .profile = {{1, 1, 5}, {3, 1, 5}, {3, 2, 5}, {1, 2, 5}}});
    ASSERT_TRUE(View().GetDocument()->ProcessChangeRequest(*sheet).IsOk());
    const auto expectHidden = [&] {
        // The mouse rests beside the model, so that no highlight under it gets into the pictures.
        bench.Play({"view top", "move at -1 -1 2"});
        const auto before = View().GetPicture().pixels;
        Command(ID_SHOW_CONSTRUCTION_SURFACES);
        EXPECT_FALSE(View().GetPicture().pixels == before);
        // The place is on the box, straight below the sheet, so the click has to pass through
        // where the sheet was.
        bench.Play({"click at 2 1.5 2"});
        EXPECT_NE(bench.Print("selection"), "") << "the box stays";
        // Selection, hiding and mouse are all put back, since the picture has to match the first
        // one exactly.
        bench.Play({"key Esc", "undo", "move at -1 -1 2"});
        EXPECT_TRUE(View().GetPicture().pixels == before);
    };
    expectHidden();
    // The same checks are run where the surface belongs to a component placed in an assembly.
    bench.Play({"save sheet.qpk", "assembly", "place sheet.qpk 0 0 0 A"});
    expectHidden();
}

TEST_F(Display, DimensionsOfSketchesAreHidden)
{
    bench.Play({"sketch \"XY Plane\"", "line 1 -1  3 -1", "view iso"});
    const auto picture = [&] { return View().GetPicture().pixels; };
    const auto without = picture();
    bench.Play({"dimension distance Line3 at 2 -2"});
    const auto with = picture();
    EXPECT_NE(with, without);
    // Hiding has to bring back exactly the picture from before the dimension, so the line itself
    // stays.
    Command(ID_SHOW_SKETCH_DIMENSIONS);
    EXPECT_EQ(picture(), without);
    bench.Play({"edit sketch Sketch1"}); // where they are needed
    EXPECT_NE(picture(), without);
    bench.Play({"end sketch"});
    EXPECT_EQ(picture(), without);
    // One step back is enough, so opening and closing the sketch must not have left a step after
    // the hiding.
    bench.Play({"undo"});
    EXPECT_EQ(picture(), with);
}

// The menu beside the list of lights is filled whenever it opens.
TEST_F(Display, MenuOfLightsHasEachOnceAndTicksTheActiveOne)
{
    CMenu menu;
    menu.CreatePopupMenu();
    // This entry stands for old contents of the menu. It must be gone once the menu has been
    // filled.
    menu.AppendMenu(MF_STRING, 7, L"Left from before");
    const auto open = [&] {
        // SendMessage returns only when the handler is done, so the entries can be read right
        // after it.
        ZOxUtil::GetMainFrameWindow()->SendMessage(WM_COMMAND, ID_LIGHTING_STYLES_MENU,
                                                   reinterpret_cast<LPARAM>(menu.GetSafeHmenu()));
        std::string entries;
        for (UINT i = 0; i < UINT(menu.GetMenuItemCount()); ++i) {
            CString text;
            menu.GetMenuString(i, text, MF_BYPOSITION);
            const UINT state = menu.GetMenuState(i, MF_BYPOSITION);
            // An entry becomes its number, a star if it is ticked, and its text or a dash for a
            // separator, as in "3 * Default Lights".
            entries += std::to_string(menu.GetMenuItemID(int(i))) + (state & MF_CHECKED ? " * " : " ") +
                       (state & MF_SEPARATOR ? "-" : ToUtf8(std::wstring(text))) + "\n";
        }
        return entries;
    };
    EXPECT_EQ(open(), "1 Default IBL\n2 -\n3 * Default Lights\n");
    bench.Play({"size 960 600", "command ID_STYLES_BAR", "wait 50", "choose 24880 #1"});
    // The same menu is opened a second time. Entries that were added without clearing it would now
    // appear twice.
    EXPECT_EQ(open(), "1 * Default IBL\n2 -\n3 Default Lights\n");
}

TEST_F(Display, ColorSchemesAreFoundByTheirNames)
{
    ZOxColorSchemePreferences& preferences = *KAxUtil::GetPreferences()->GetColorSchemePreferences();
    // This is a copy, unlike the reference to the preferences, which the next lines change. The
    // last line of the test puts it back, so that other tests find the schemes as they were.
    const std::vector<ZOxColorScheme> schemes = preferences.GetColorSchemes();
    ASSERT_EQ(schemes.size(), 5u);
    preferences.GetColorSchemes()[2].SetItem({L"Slate", true}); // the last one of the name counts
    preferences.GetColorSchemes()[3].SetItem({L"Hidden", false});
    // Two pixels from the left and bottom edges there is only background, clear of the box.
    const auto cornerOf = [](const Image& picture) { return picture.At(2, picture.height - 2); };
    const uint32_t gradient = cornerOf(View().GetPicture());
    const struct
    {
        const char* step;
        uint32_t scheme;
        bool isGradient, isImage;
    } choices[] = {
        {"choose ID_COLOR_SCHEMES #2", 4, true, false},
        {"choose ID_COLOR_SCHEMES #5", 4, false, false},
        {"choose ID_COLOR_SCHEMES #4", 4, false, false},
        {"choose ID_COLOR_SCHEMES #7", 4, false, false}, // it has no picture
        {"choose ID_COLOR_SCHEMES #6", 4, true, false},
        {"choose ID_COLOR_SCHEMES #1", 1, true, false},
        {"choose ID_COLOR_SCHEMES #7", 1, false, true},
        {"choose ID_COLOR_SCHEMES #6", 1, true, false},
    };
    for (const auto& [step, scheme, isGradient, isImage] : choices) {
        SCOPED_TRACE(step);
        bench.Play({"command ID_COLORS", step, "push IDOK"}); // in the dialog of the host
        EXPECT_EQ(preferences.GetCurrentSchemeIndex(), scheme);
        EXPECT_EQ(preferences.UseGradient(), isGradient);
        EXPECT_EQ(preferences.UseBackgroundTexturePath(), isImage);
        // The first picture had the gradient of scheme 1, so the corner matches it only when that
        // scheme is back and no image covers it.
        EXPECT_EQ(cornerOf(View().GetPicture()) == gradient, scheme == 1 && !isImage);
    }
    // Only the box can be undone: choosing colours leaves no step in the document.
    EXPECT_EQ(bench.Print("undo"), "Solid\n");
    preferences.GetColorSchemes() = schemes;
}
} // namespace
