/*
 * Tests how a sheet metal part follows its rule. The part is driven through the bench by played
 * commands, while changes of the rule go straight to the active document as change requests. A box
 * whose height is the parameter Thickness links the two: a saved rule changes the parameter, the
 * box follows, and the printed volume tells which thickness came through. Around that path the
 * tests check undo, files, previews, refused values, a second rule and the active material.
 * Volumes come out in cubic centimetres, whereas a bare number in a rule's text is read as
 * millimetres.
 */
#include "Bench.h"
#include "Command/Parameters/ParamCellTraits.h"
#include "KU/MaterialStyle.h"
#include "QvSrv/SheetMetal/Part.h"
#include "QvSrv/SheetMetal/StyleRequests.h"
#include "QvSrv/Text/TextProperties.h"
#include "ZOSrv/Previewer.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "ky/Parameters/TextParameters.h"

#include <fstream>

namespace {
using testing::HasSubstr;

class SheetMetalPartTest : public testing::Test
{
protected:
    SheetMetalPartTest()
    {
        // Giving d2 the equation Thickness ties the box's height to the rule. The volume is then 4
        // × 3 × Thickness, so 1 mm gives 1.2. Without the equation it would stay 24 whatever the
        // rule says.
        bench.Play({"sheet metal", "box 0 0 0  4 3 2", "command ID_PARAMETERS", "click cell d2 Equation", "key ctrl A",
                    "type Thickness", "key Enter", "push IDOK"});
    }

    // Asks for the active document at each call, so after an open command it yields the document
    // just opened. Don't keep the reference across such a step.
    ZOxSceneDoc& Document() { return *bench.GetApplication().GetActiveDocument(); }
    template <class Style> TQuRef<Style> Find(const wchar_t* name)
    {
        return TQuRefCast<Style>(
            KUxStylesManager::FindStyle(Document().GetTQuDb(), {Style::GetInternalStylesCollectionNameStatic(), name}));
    }
    // Fills the page data from the rule as it is now, lets the caller change some values and sends
    // the whole page back. What edit leaves alone thus keeps the value that the rule had.
    JAxResult SaveRule(const std::function<void(QVxSheetMetalRuleStylePageData&)>& edit)
    {
        QVxSheetMetalRuleStylePageData data(Find<ZUxSheetMetalRuleStyle>(L"Default"), &Document());
        edit(data);
        return Document().ProcessChangeRequest(
            *MakeCounted<QVxUpdateSheetMetalRuleStyleRequest>(TQuRef<ZOxStylesCollection>(), data, false, L""));
    }

    Bench bench{testing::TempDir()};
};

TEST_F(SheetMetalPartTest, FollowsItsRuleInTheSameStep)
{
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 1.2 "));
    EXPECT_TRUE(SaveRule([&](auto& data) {
                    data.SetThickness(L"2");
                    data.SetBendRadius(L"Thickness + 2");
                    data.SetMaterialStyle(Find<ZOxMaterialStyle>(L"Glass"));
                }).IsOk());
    // The rule adds the unit to a bare number.
    EXPECT_EQ(Find<ZUxSheetMetalRuleStyle>(L"Default")->GetData().thickness, L"2 mm");
    const std::string thick = bench.Print("model");
    EXPECT_THAT(thick, HasSubstr("volume 2.4 "));
    // The radius is worked out from the new thickness: 2 mm + 2 mm = 0.4 cm.
    EXPECT_THAT(thick, HasSubstr("\"BendRadius\" equation \"Thickness + 2 mm\" value 0.4"));
    EXPECT_EQ(ZOxMaterialStyle::GetActive(Document().GetTQuDb())->GetStyleName(), L"Glass");
    QVxTextParameter shown;
    shown.kind = QVxTextParameter::SheetMetalProperty;
    shown.index = 4;
    shown.text = L"Thickness\\P1;";
    // The text shows the thickness with one decimal, so its format doesn't come from what the rule
    // stores.
    EXPECT_EQ(QVxTextProperties::GetValue(shown, Document().GetTQuDb()), L"2.0 mm");
    // One undo takes back both the thickness and the material, as they came with one request.
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 1.2 "));
    EXPECT_EQ(ZOxMaterialStyle::GetActive(Document().GetTQuDb())->GetStyleName(), L"Generic");
    bench.Play({"redo"});
    EXPECT_EQ(bench.Print("model"), thick);

    // Files keep what the part is, and by what it goes.
    bench.Play({"save sheet.qpk", "open sheet.qpk"});
    EXPECT_EQ(Document().GetDocSubType()->GetCLSID(), ZOxDocSubType::kSheetMetal);
    // A typed unit wins over the millimetres: 4 × 3 × 0.5 = 6.
    EXPECT_TRUE(SaveRule([](auto& data) { data.SetThickness(L"0.5 cm"); }).IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 6 "));
}

TEST_F(SheetMetalPartTest, APreviewOfARuleShowsWhatItDoes)
{
    const std::string before = bench.Print("model");
    QVxSheetMetalRuleStylePageData data(Find<ZUxSheetMetalRuleStyle>(L"Default"), &Document());
    data.SetThickness(L"2");
    QVxUpdateSheetMetalRuleStyleRequest request({}, data, false, L"");
    // The first callback ends the request's transaction. It holds the request by reference, so the
    // request is declared before the previewer and outlives it.
    ZOxPreviewer previewer{[&] { request.AbortTxn(); }, [] {}};
    EXPECT_TRUE(Document().PreviewChangeRequest(request, previewer).IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 2.4 "));
    request.AbortTxn();
    EXPECT_EQ(bench.Print("model"), before);
}

TEST_F(SheetMetalPartTest, ParametersOfTheRuleAreChangedThere)
{
    const ParamCellTraits cells(*KYxComponent::Of(Document().GetTQuDb())->GetFragment()->FindVariable(L"Thickness"));
    // Name and equation come from the rule, so the part's table must not let them be edited.
    // Whether the parameter is exported can still be chosen in the part.
    EXPECT_TRUE(cells.IsReadOnly(PARAM_NAME) && cells.IsReadOnly(PARAM_EQUATION));
    EXPECT_FALSE(cells.IsReadOnly(PARAM_EXPORT));
}

TEST_F(SheetMetalPartTest, ValuesThatNeedEachOtherAreRefused)
{
    const std::string before = bench.Print("model");
    // BendRadius itself follows Thickness, so using it here would close a circle. d0 belongs to
    // the part and isn't found by the rule's page, 5 deg is an angle, and 1 + breaks off.
    for (const wchar_t* text : {L"BendRadius", L"GapSize + 1 mm", L"d0", L"5 deg", L"1 +"}) {
        bench.Play({"answer OK"});
        EXPECT_TRUE(SaveRule([&](auto& data) { data.SetThickness(text); }).IsError()) << ToUtf8(text);
    }
    EXPECT_EQ(bench.Print("model"), before);
    // Turned round they don't, whatever the part has now.
    EXPECT_TRUE(SaveRule([](auto& data) {
                    data.SetThickness(L"BendRadius / 2");
                    data.SetBendRadius(L"6 mm");
                }).IsOk());
    // The radius of 6 mm gives a thickness of 3 mm, and 4 × 3 × 0.3 = 3.6. Both values have to be
    // judged together: the new thickness with the old radius would be the circle refused above.
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 3.6 "));
}

TEST_F(SheetMetalPartTest, AnotherRuleCanBecomeTheActiveOne)
{
    const QVxSheetMetalRuleStylePageData thin({}, &Document());
    EXPECT_TRUE(Document()
                    .ProcessChangeRequest(
                        *MakeCounted<QVxNewSheetMetalRuleStyleRequest>(TQuRef<ZOxStylesCollection>(), thin, L"Thick"))
                    .IsOk());
    const auto thick = Find<ZUxSheetMetalRuleStyle>(L"Thick");
    // The page data looks names up in its own rule, also when another one is active.
    QVxSheetMetalRuleStylePageData data(thick, &Document());
    data.SetThickness(L"3");
    // The radius follows the 3 mm just typed on the page, though nothing is saved yet.
    EXPECT_DOUBLE_EQ(data.LookupCtx()->Find(L"BendRadius")->GetValue(), 0.3);
    EXPECT_EQ(data.LookupCtx()->Find(L"d0"), nullptr);
    EXPECT_TRUE(Document()
                    .ProcessChangeRequest(*MakeCounted<QVxUpdateSheetMetalRuleStyleRequest>(
                        TQuRef<ZOxStylesCollection>(), data, false, L""))
                    .IsOk());
    // Thick has 3 mm by now, but Default is still active with its 1 mm.
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 1.2 "));
    EXPECT_TRUE(Document().ProcessChangeRequest(*MakeCounted<QVxActivateStyleRequest>(thick)).IsOk());
    EXPECT_THAT(bench.Print("model"), HasSubstr("volume 3.6 "));
}

TEST_F(SheetMetalPartTest, TheUserMayGiveItAnotherMaterial)
{
    const auto activate = [&](const wchar_t* name) {
        return Document().ProcessChangeRequest(*MakeCounted<QVxActivateStyleRequest>(Find<ZOxMaterialStyle>(name)));
    };
    const auto active = [&] { return ZOxMaterialStyle::GetActive(Document().GetTQuDb())->GetStyleName(); };
    EXPECT_TRUE(activate(L"Glass").IsOk());
    EXPECT_EQ(active(), L"Glass");
    EXPECT_TRUE(SaveRule([](auto& data) { data.SetThickness(L"2 mm"); }).IsOk());
    EXPECT_EQ(active(), L"Glass");
    EXPECT_TRUE(SaveRule([&](auto& data) { data.SetMaterialStyle(Find<ZOxMaterialStyle>(L"Titanium")); }).IsOk());
    EXPECT_EQ(active(), L"Titanium"); // until the rule gets one
}

} // namespace
