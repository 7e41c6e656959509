// Folders of the Parameters dialog for what steps of the model bring.
#include "Bench.h"
#include "Command/Parameters/EquationParamDlg.h"
#include "KU/StylesManager.h"
#include "QiKy/FlatPatternUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZuKy/RuleStyle.h"
#include "ky/Component/DesignUnit.h"
#include "ky/Parameters/ParameterAttributes.h"
#include "ky/Parameters/ParameterConsumers.h"
#include "ky/Part/Body.h"
#include "ky/Part/ClientFeature.h"
#include "ky/Part/Part.h"
#include "tqu/TxnMgr.h"

using testing::HasSubstr;
using testing::Not;

// Seven features bring d0, d1 or d2 within one transaction, and the printed dialog shows which of
// them get a folder. The dialog is opened before that transaction, so the checks also cover how an
// open dialog takes up a commit and an undo.
TEST(ParameterFolders, StepsThatBringParametersHaveTheirOwn)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2", "command ID_PARAMETERS"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    KYxComponent& component = *KYxComponent::Of(database);
    KYxFragment& fragment = *component.GetFragment();
    uint32_t step = 0;
    // Everything up to the commit belongs to this one step, so the single "undo" at the end takes
    // back all the features and the attribute together.
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"Derive", step).IsOk());
    // Makes a feature of the given class, names its source and gives it one parameter by name. The
    // std::type_identity argument only carries the class, because a lambda's template parameter is
    // awkward to spell out in a call.
    const auto bring = [&]<class Owner>(std::type_identity<Owner>, const std::wstring& source, const wchar_t* name) {
        const TQuRef<Owner> owner = component.NewFeature<Owner>(L"Derived");
        owner->SetSource(source);
        owner->AddParameter(fragment.FindVariable(name));
        return owner;
    };
    bring(std::type_identity<KYxDerivedPart>(), L"/parts/plate.qpk", L"d0");
    bring(std::type_identity<KYxDerivedComponent>(), L"/parts/frame.qmb", L"d1")->SetOccurrence(L"Left/A");
    // Uses d1 just as the frame does, so only the suppressed state can account for the missing
    // folder.
    bring(std::type_identity<KYxDerivedPart>(), L"/parts/suppressed.qpk", L"d1")
        ->SetModelState(KYxParameterOwner::Suppressed);
    // A feature inside a composite gets no folder of its own, whereas the one inside a client
    // feature below does.
    component.NewFeature<KYxCompositeFeature>(L"Composite")
        ->Add(bring(std::type_identity<KYxDerivedPart>(), L"/parts/inner.qpk", L"d1"));
    component.NewFeature<KYxClientFeature>(L"Client")->Add(
        bring(std::type_identity<KYxDerivedPart>(), L"/parts/client.qpk", L"d1"));
    // The finish holds d2 and d0, but only d2 gets the attribute that makes it a finish parameter,
    // here the thickness. That attribute is added further down, within the same transaction.
    const auto paint = bring(std::type_identity<JUxFinish>(), L"Paint", L"d2");
    paint->AddParameter(fragment.FindVariable(L"d0")); // isn't one of a finish
    // Its only parameter is d2, which also belongs to the finish. The checks expect d2 under Paint
    // and no folder for this part.
    bring(std::type_identity<KYxDerivedPart>(), L"/parts/empty.qpk", L"d2");
    KYxNewAttribute<JUxFinishParameterAttribute>(*fragment.FindVariable(L"d2"), *fragment.GetSegment(),
                                                 JUxFinishParameterAttribute::Thickness);
    ASSERT_TRUE(TQuTxnMgr::CommitTxn(step).IsOk());
    bench.Play({"wait 0"});

    const std::string dialog = bench.Print("dialog");
    // The indentation is part of the expected text: four spaces for a folder, six for a row. A
    // match therefore proves that the parameter is the first row below that very folder and not
    // merely somewhere in the dialog.
    EXPECT_THAT(dialog, HasSubstr("    \"Finish Parameters : Paint\"\n      \"d2\""));
    EXPECT_THAT(dialog, HasSubstr("    \"plate.qpk\"\n      \"d0\""));
    EXPECT_THAT(dialog, HasSubstr("    \"frame.qmb (Left/A)\"\n      \"d1\""));
    EXPECT_THAT(dialog, HasSubstr("    \"client.qpk\"\n      \"d1\""));
    // The bare file name is searched for, so it may not turn up in any row or folder at all.
    for (const char* without : {"empty.qpk", "suppressed.qpk", "inner.qpk"})
        EXPECT_THAT(dialog, Not(HasSubstr(without)));
    bench.Play({"undo"});
    EXPECT_THAT(bench.Print("dialog"), Not(HasSubstr("plate.qpk")));
}

namespace {

// Answers for each document that its flat pattern is shown but not being edited. It is registered
// under the interface's GUID by its constructor, so the test creates it only at the point from
// which the dialog is to see a flat pattern.
struct OpenFlatPattern : QOxFlatPatternUtil, TQuStaticInterface
{
    OpenFlatPattern() : TQuStaticInterface(JAxGuidForQOxFlatPatternUtil) {}
    bool IsEditingFlatPattern(const ZOxSceneDoc*) const override { return false; }
    bool IsShowingFlatPattern(const ZOxSceneDoc*) const override { return true; }
};

} // namespace

// Follows one column, the names of what needs a parameter, while the style of the body, the copies
// made of the style, the flat pattern and the default style change one after another. The steps
// build on each other, so their order matters.
TEST(ParameterFolders, EachRuleStyleOfSheetMetalHasOne)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "box 0 0 0  4 3 2"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
    KYxFragment& fragment = *part->GetFragment();
    uint32_t step = 0;
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"Style", step).IsOk());
    const TQuRef<ZOxStylesCollection> rules =
        KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_SheetMetalCollection);
    const auto steel = TQuRefCast<ZUxSheetMetalRuleStyle>(rules->AddStyle(L"Steel"));
    TQuRef<KYxReal> common, own;
    ASSERT_TRUE(fragment.NewDimension(L"Thickness", L"1 mm", KYxUnitSimple::Metre, common).IsOk());
    ASSERT_TRUE(fragment.NewDimension(L"Thickness_Steel", L"2 mm", KYxUnitSimple::Metre, own).IsOk());
    common->SetDocumentParameter(true);
    own->SetDocumentParameter(true);
    // Ties Thickness_Steel to the style. This puts it in the folder "Document Parameters:Steel",
    // while Thickness stays in the common one.
    KYxNewAttribute<ZUxPrivateParameterStyleAttr>(*own, *fragment.GetSegment(), steel);
    // Hung on the part now, within the transaction, and filled with the states of the rule style
    // further down.
    const auto settings = TQuNew<ZUxUserSettingsAttribute>(*fragment.GetSegment());
    TQu::AddAttribute(*part, *settings);
    ASSERT_TRUE(TQuTxnMgr::CommitTxn(step).IsOk());
    // d0 names both parameters (1 mm * 2 + 2 mm = 4 mm), so whichever of them leaves d0 out in the
    // checks does so because of the style and not because of the equation.
    bench.Play(
        {"command ID_PARAMETERS", "click cell d0 Equation", "type Thickness * 2 + Thickness_Steel", "key Enter"});

    // The box isn't made by that style.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("    \"Document Parameters\"\n      \"Thickness\" \"d0\""));
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("    \"Document Parameters:Steel\"\n      \"Thickness_Steel\" \"\""));
    // Once the body has the style Steel, d0 moves from the row of Thickness to that of
    // Thickness_Steel. The attribute lies in the transient segment and is made after the commit,
    // so the dialog is closed and opened again before it is read.
    KYxNewAttribute<ZUxRuleStyleOverrideAttr>(*part->GetBodies().at(0), database.TransientSegment(), steel);
    bench.Play({"push IDOK", "command ID_PARAMETERS"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"Thickness\" \"\""));
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"Thickness_Steel\" \"d0\""));

    // The style's own copies of parameters name others too.
    ZUxSheetMetalRuleData values;
    // Each value first becomes a plain length, which leaves BendRadius as the only one whose
    // equation names Thickness.
    for (const ZUxRuleValue& value : values.GetValues())
        values.SetValue(value.name, L"3 mm");
    values.SetValue(L"BendRadius", L"Thickness * 2");
    steel->SetData(values);
    // Two states of the same style are added, yet the check below wants BendRadius once: its
    // closing quote leaves no room for a second name.
    for (int i = 0; i < 2; ++i) {
        const auto state = TQuNew<ZUxSheetMetalRuleStyleState>(database.TransientSegment(), part->GetFragment(), steel);
        state->CopyToFragment();
        settings->AddRuleStyleState(state);
    }
    bench.Play({"push IDOK", "command ID_PARAMETERS"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"Thickness\" \"BendRadius\""));
    // Lives until the end of the test, so the dialogs opened from here on find a flat pattern
    // shown. Thickness then lists d0 again in place of BendRadius.
    const OpenFlatPattern flatPattern;
    bench.Play({"push IDOK", "command ID_PARAMETERS"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"Thickness\" \"d0\""));
    // As the default style, Steel gives the common folder its name in parentheses, unlike the
    // colon in the folder of its own parameters.
    rules->SetDefaultStyle(steel);
    bench.Play({"push IDOK", "command ID_PARAMETERS"});
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("    \"Document Parameters (Steel)\"\n      \"Thickness\""));
}

// The text parameter Look holds "shiny", and the document has a rendering style called "Shiny".
// Once Look is marked as the appearance of a finish, its value column shows the name of the style.
TEST(ParameterFolders, TheAppearanceOfAFinishStandsForItsValue)
{
    Bench bench{testing::TempDir()};
    bench.Play({"part", "command ID_PARAMETERS", "choose IDC_PARAM_ADD Add Text", "type Look", "key Enter",
                "click cell Look Equation", "type shiny", "key Enter"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    KYxFragment& fragment = *KYxDesignUnit::Of(database)->GetFragment();
    uint32_t step = 0;
    ASSERT_TRUE(TQuTxnMgr::StartTxn(&database, L"Finish", step).IsOk());
    KUxStylesManager::Of(database).GetStylesCollection(KUxStylesManager::c_RenderingCollection)->AddStyle(L"Shiny");
    KYxNewAttribute<JUxFinishParameterAttribute>(*fragment.FindVariable(L"Look"), *fragment.GetSegment(),
                                                 JUxFinishParameterAttribute::Appearance);
    ASSERT_TRUE(TQuTxnMgr::CommitTxn(step).IsOk());
    // Asks the dialog directly to bring its rows up to date, so the check doesn't depend on when
    // it would do so by itself.
    EquationParamDlg::GetDlg()->OnUpdate();
    // The equation keeps the spelling that was typed and the value has that of the style, which
    // shows that the style is found regardless of case.
    EXPECT_THAT(bench.Print("dialog"), HasSubstr("\"shiny\" \"Shiny\""));
}
