// The command that changes the appearance of picks with a toolbar.
#include "Bench.h"
#include "Controls.h"
#include "KU/TavrineUtil.h"
#include "QvSrv/Style/TavrineStyleRequests.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <gmock/gmock.h>

using testing::HasSubstr;
using testing::Not;

namespace {
// The first click hits the middle of the top of the box, which is 4 x 3 x 2. The tests wait a
// second after typing into a field, before they look at what came of it.
const std::string kStart = "command ID_ADJUST_APPEARANCE", kTop = "click at 2 1.5 2", kPause = "wait 1000";

// Each test has a box whose faces show the "Default" of its material, 184 191 201, until something
// is given to them. The tests work the toolbar with the words of the bench and read back what it
// prints.
class AdjustAppearance : public testing::Test
{
protected:
    AdjustAppearance() { bench.Play({"part", "box 0 0 0  4 3 2", "view iso"}); }

    // Of the top.
    std::string GetShown()
    {
        // Cuts the top's line behind ".top ", which has five characters, up to the line's end,
        // such as "Red" 255 0 0 of face. The last word tells what the appearance was given to.
        const std::string all = bench.Print("appearances");
        const size_t start = all.find(".top ");
        // Without such a line all the text is returned, so that a failed comparison shows what
        // there was.
        return start == all.npos ? all : all.substr(start + 5, all.find('\n', start) - start - 5);
    }

    Bench bench;
};

// What is too large or too small goes to the nearest end of the range, and what isn't a number
// counts as 0.
TEST_F(AdjustAppearance, TypedPartsOfAColorStayInTheirRange)
{
    struct Case
    {
        const char *mode, *item, *typed, *shown, *color;
    };
    // The same three fields serve both modes: in HSB the one called red takes the hue, up to 359,
    // green the saturation, up to 100, and blue the brightness. The red of B7 where 300 wasn't
    // typed is 183, one less than the 184 of the start.
    constexpr Case kCases[] = {
        {"CMOverride_Color_RGB", "INTERNAL_RED", "300", "255", "#FFBFC9"},
        {"CMOverride_Color_RGB", "INTERNAL_GREEN", "-5", "0", "#B700C9"},
        {"CMOverride_Color_RGB", "INTERNAL_BLUE", "many", "0", "#B7BF00"},
        {"CMOverride_Color_HSB", "INTERNAL_RED", "360", "359", "#C8B6B7"},
        {"CMOverride_Color_HSB", "INTERNAL_GREEN", "101", "100", "#80B9FF"},
        {"CMOverride_Color_HSB", "INTERNAL_BLUE", "0", "0", "#000000"},
    };
    for (const Case& each : kCases) {
        SCOPED_TRACE(std::string(each.item) + " " + each.typed);
        const std::string item = each.item;
        // The mode is pushed before the value is set, as it decides what the field means.
        bench.Play({kStart, kTop, std::string("push ") + each.mode, "set " + item + " " + each.typed, kPause});
        const std::string toolbar = bench.Print("toolbar");
        EXPECT_THAT(toolbar, HasSubstr(std::string("value \"") + each.shown + "\" focus"));
        EXPECT_THAT(toolbar, HasSubstr(std::string("color \"INTERNAL_COLORWHEEL\" value \"") + each.color));
        // Esc gives the colour up, so each case begins with the same grey again, and the top is
        // unchanged at the end.
        bench.Play({"push CMOverride_Color_RGB", "key Esc"});
    }
    EXPECT_EQ(GetShown(), "\"Default\" 184 191 201 of material");
}

// A colour that was made grey gets back the hue that it had.
TEST_F(AdjustAppearance, GreyKeepsItsHue)
{
    // The answer is given before the wheel is pushed, since pushing it asks for the colour. At
    // saturation 0 the hue can't be found from the colour any more, so it must have been kept for
    // the way back to 100.
    bench.Play({kStart, kTop, "answer #FF8000", "push INTERNAL_COLORWHEEL", "push CMOverride_Color_HSB",
                "set INTERNAL_GREEN 0", kPause, "set INTERNAL_GREEN 100", kPause});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"INTERNAL_COLORWHEEL\" value \"#FF8000\""));
    bench.Play({"push CMOverride_Color_RGB", "key Esc"});
}

// Some appearances have a colour only while that is switched on.
TEST_F(AdjustAppearance, ColorIsSwitchedOn)
{
    ZOxSceneDoc& document = *KAxDocUtil::GetActiveDocument();
    // The stone has a red tint, but its toggle is off. The toolbar must therefore show white, not
    // the red that is stored.
    const auto stone = MakeCounted<morvanta::platform::assets::IAssetInstance>(
        morvanta::platform::assets::AssetData{.schema = L"StoneSchema", .name = L"Stone"});
    stone->SetProperty(L"common_Tint_color", JOxColor{1, 0, 0});
    stone->SetProperty(L"common_Tint_toggle", false);
    QVxCreateTavrineStyleReq create(KUxStylesManager::c_RenderingCollection, {}, stone);
    // If the style weren't made, the list would have no Stone to choose, and the rest would mean
    // nothing.
    ASSERT_TRUE(document.ProcessChangeRequest(create).IsOk());
    bench.Play({kStart, kTop, "choose ID_CMOverride_TextureList Stone"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"INTERNAL_COLORWHEEL\" value \"#FFFFFF\""));
    // Picking a colour also switches the tint on. #0A141E is 10 20 30, which the top shows
    // afterwards, through the copy "Stone(1)" that the change has made.
    bench.Play({"answer #0A141E", "push INTERNAL_COLORWHEEL", "push Common_Ok"});
    EXPECT_EQ(GetShown(), "\"Stone(1)\" 10 20 30 of face");
}

// In the open list the user sees an appearance on the model; without a choice all is as before.
TEST_F(AdjustAppearance, ListIsWorkedByKeysToo)
{
    bench.Play({kStart, kTop});
    const HWND list = FindToolbarItem("ID_CMOverride_TextureList").window;
    // The keys go to the window that has the focus, so the list needs it first.
    SetFocus(list);
    // F4 opens the list of a combo box, and Down moves on to the next entry without taking it.
    bench.Play({"key F4", "key Down"});
    EXPECT_THAT(GetShown(), HasSubstr("189 143 89")); // Oak comes behind Default
    // As long as nothing is chosen there is nothing to confirm, although the model already shows
    // the entry.
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"Common_Ok\" disabled"));
    // Closes the list and not the command: the old colour returns, and the keys below still work.
    bench.Play({"key Esc"});
    EXPECT_THAT(GetShown(), HasSubstr("184 191 201"));

    // Two steps from Default: over Oak to Red.
    bench.Play({"key Down", "key Down"});
    EXPECT_THAT(GetShown(), HasSubstr("255 0 0"));
    bench.Play({"key Enter"});
    EXPECT_EQ(GetShown(), "\"Red\" 255 0 0 of face");
}

// The copy of an appearance is made when it is changed, and goes when the user turns to another one.
TEST_F(AdjustAppearance, AnotherChoiceDropsTheChangedColor)
{
    // A part of the colour is changed, not only the entry chosen, and that is what makes the copy
    // "Red(1)".
    bench.Play({kStart, kTop, "choose ID_CMOverride_TextureList Red", "set INTERNAL_GREEN 9", kPause});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("entry \"Red(1)\""));
    bench.Play({"choose ID_CMOverride_TextureList Blue"});
    EXPECT_THAT(bench.Print("toolbar"), Not(HasSubstr("Red(1)")));
    // This entry is no appearance: the choice is withdrawn, the model looks as before, and the
    // prompt is that of the start.
    bench.Play({"choose ID_CMOverride_TextureList Appearances"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"Common_Ok\" disabled"));
    EXPECT_THAT(GetShown(), HasSubstr("184 191 201"));
    EXPECT_EQ(bench.Print("status"), "Select an object to take its appearance, or choose one\n");
    bench.Play({"key Esc"});
    // Neither the copy nor the choices have left a step behind.
    EXPECT_EQ(bench.Print("undo"), "Solid\n");
}

// Apply leaves the command open for the next objects; a click on an edge means the body.
TEST_F(AdjustAppearance, EachApplyIsAStep)
{
    // The first click is on the front edge of the top and means the body. After Apply the same
    // command takes the top, so Blue goes to the body and Red to the face.
    bench.Play({kStart, "click at 2 0 2", "choose ID_CMOverride_TextureList Blue", "push Common_Apply", kTop,
                "choose ID_CMOverride_TextureList Red", "push Common_Ok"});
    EXPECT_EQ(bench.Print("undo"), "Solid\nAppearance\nAppearance\n");
    EXPECT_EQ(GetShown(), "\"Red\" 255 0 0 of face");
    bench.Play({"undo"});
    // The face's own appearance covers that of the body; with the last step undone, the blue below
    // it is seen again.
    EXPECT_EQ(GetShown(), "\"Blue\" 0 0 255 of body");
}

// Around which edge the picture lies can be all that is changed.
TEST_F(AdjustAppearance, AnotherAxisIsAChange)
{
    // The edge at 2 0 2 runs along x. It serves twice: to pick the body, and then as the axis of
    // the mapping.
    const std::string body = "click at 2 0 2", own = "choose ID_CMOverride_Alignment \"Select Axis\"";
    bench.Play({kStart, body, "choose ID_CMOverride_TextureList Oak",
                "choose ID_CMOverride_Mapping_Mode \"Cylindrical Mapping\"", own, body, "push Common_Ok"});
    ASSERT_EQ(bench.Print("undo"), "Solid\nAppearance\n");
    // What is picked already has all that the toolbar shows, so there is nothing to confirm yet.
    bench.Play({kStart, body});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"Common_Ok\" disabled"));
    // The edge at 4 0 1 stands upright. Appearance and mapping stay the same and only the axis
    // differs, which must suffice to enable OK and to make a step.
    bench.Play({own, "click at 4 0 1"});
    EXPECT_THAT(bench.Print("toolbar"), Not(HasSubstr("\"Common_Ok\" disabled")));
    bench.Play({"push Common_Ok"});
    EXPECT_EQ(bench.Print("undo"), "Solid\nAppearance\nAppearance\n");
}

// Each part has its own "Default": the assembly can have only one, so the other gets a name of its own there.
TEST_F(AdjustAppearance, ComponentsOfOneNameDiffer)
{
    // The second part is made with a "Default" too, which is turned green below, so that two files
    // have different appearances of one name.
    bench.Play({"save grey.qpk", "part", "box 0 0 0  4 3 2", "style appearances Default Schema GenericSchema"});
    ZOxSceneDoc& document = *KAxDocUtil::GetActiveDocument();
    QVxEditRendStyleReq edit(L"Default", {nullptr, {}, {.properties = {{L"generic_diffuse", JOxColor{0, 1, 0}}}}});
    ASSERT_TRUE(document.ProcessChangeRequest(edit).IsOk());
    // The green box stands at 6 0 0, so the middle of its top is at 8 1.5 2. The grey one is
    // confirmed first and thereby keeps the plain name in the assembly.
    bench.Play({"save green.qpk", "assembly", "place grey.qpk 0 0 0 A", "place green.qpk 6 0 0 B", "view iso", kStart,
                kTop, "push Common_Ok", kStart, "click at 8 1.5 2"});
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("\"INTERNAL_COLORWHEEL\" value \"#00FF00\""));
    EXPECT_THAT(bench.Print("toolbar"), HasSubstr("value \"Default(1)\"\n"));
    bench.Play({"push Common_Ok"});
    const std::string all = bench.Print("appearances");
    // Both are given to components now, each with the colour from its own file.
    EXPECT_THAT(all, HasSubstr("\"Default\" 184 191 201 of component"));
    EXPECT_THAT(all, HasSubstr("\"Default(1)\" 0 255 0 of component"));
}
} // namespace
