/*
 * Checks that the rules of a body's sheet metal style can be used by name in equations. The first
 * test sets up the resolver directly and asks the lookup that the value edit was given, with and
 * without a style on the body. The second goes through the table of parameters and the dimension
 * in the view, and reads the result from the printed model. In both, the style reaches the body as
 * an attribute, which must be there before a name is looked up.
 */
#include "Control/Dimension/SheetMetalParamResolver.h"

#include "Bench.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Part/Body.h"
#include "ky/Part/Part.h"
#include "tqu/TxnMgr.h"

namespace {

TEST(SheetMetalParamResolver, KnowsTheRulesOfTheBody)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
    const TQuRef<KYxFragment> fragment = part->GetFragment();
    const TQuRef<KYxScalar> width = fragment->FindVariable(L"d0");
    QVxRealEditCtrl edit(fragment->GetUnitManager(), KYxUnitComplex(KYxUnitSimple::Metre));

    SheetMetalParamResolver resolver;
    SetupSheetMetalParamResolver(resolver, width, edit); // the body has no rules of its own
    EXPECT_FALSE(resolver.m_state);
    EXPECT_EQ(edit.GetLookupFnCtx(), nullptr);
    TQuRefDeleteTarget(resolver.m_state);

    const auto style = TQuNew<ZUxSheetMetalRuleStyle>(database.TransientSegment());
    // One rule may be written in terms of another: the thickness is 4 mm / 2 = 2 mm, which is 0.2
    // in the centimetres that values are kept in.
    style->SetData({.thickness = L"BendRadius / 2", .bendRadius = L"4 mm"});
    TQuRef<KYxReal> gap; // the part has a parameter of that name too
    ASSERT_TRUE(fragment->NewUserParameter(L"GapSize", L"7 mm", KYxUnitSimple::Metre, gap).IsOk());
    KYxNewAttribute<ZUxRuleStyleOverrideAttr>(*part->GetBodies().at(0), database.TransientSegment(), style);
    SetupSheetMetalParamResolver(resolver, width, edit);
    ASSERT_TRUE(resolver.m_state);
    ASSERT_EQ(edit.GetLookupFnCtx(), &resolver.m_lookup);
    // No value looked up here is negative, so -1 can stand for a name that isn't found.
    const auto find = [&](const wchar_t* name) {
        const KYxReal* const real = edit.GetLookupFnCtx()->Find(name);
        return real ? real->GetValue() : -1;
    };
    EXPECT_DOUBLE_EQ(find(L"Thickness"), 0.2);
    // The rule hides the user parameter of the same name, whose 7 mm would give 0.7.
    EXPECT_DOUBLE_EQ(find(L"GapSize"), 0.2);
    // Names that no rule has still lead to the part's own parameters.
    EXPECT_DOUBLE_EQ(find(L"d2"), 2);
    EXPECT_EQ(find(L"Depth"), -1);
    // The edit is declared before the resolver and so outlives it. It must not keep the address of
    // the resolver's lookup.
    edit.SetLookupFnCtx(nullptr);
    TQuRefDeleteTarget(resolver.m_state);
    EXPECT_DOUBLE_EQ(gap->GetValue(), 0.7);
}

TEST(SheetMetalParamResolver, WhatNamesARuleIsTaken)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
    const auto steel =
        TQuRefCast<ZUxSheetMetalRuleStyle>(KUxStylesManager::Of(database)
                                               .GetStylesCollection(KUxStylesManager::c_SheetMetalCollection)
                                               ->AddStyle(L"Steel"));
    steel->SetData({.thickness = L"2 mm", .bendRadius = L"Thickness * 2"});
    KYxNewAttribute<ZUxRuleStyleOverrideAttr>(*part->GetBodies().at(0), database.TransientSegment(), steel);
    bench.Play({"command ID_PARAMETERS", "click cell d0 Equation", "key ctrl A", "type BendRadius * 5", "key Enter"});
    const std::string model = bench.Print("model");
    // The rule is taken over under a name that carries the style's: 2 mm * 2 = 0.4 cm, and 0.4 * 5
    // = 2.
    EXPECT_THAT(model, testing::HasSubstr("\"d0\" equation \"BendRadius_Steel * 5\" value 2\n"));
    // Only rules that the equation needs become parameters.
    EXPECT_THAT(model, testing::Not(testing::HasSubstr("Relief")));
    bench.Play({"click cell d1 Equation", "key ctrl A", "type Thickness + BendRadius", "key Enter"});
    // d1 is now 0.2 + 0.4 = 0.6, so the volume is 2 * 0.6 * 2 = 2.4.
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("volume 2.4 "));
    // One undo for each equation also takes away the parameters that came with it.
    bench.Play({"undo", "undo"});
    EXPECT_THAT(bench.Print("model"), testing::Not(testing::HasSubstr("Steel")));

    // Also where its dimension is edited in the view.
    bench.Play({"push IDOK", "view iso", "click at 2 1.5 2", "command ID_SHOW_DIMENSIONS", "doubleclick at 4.8 0 1.5",
                "key ctrl A", "type BendRadius * 5", "key Enter"});
    // The dimension edited here is the one of the height, so the name before the equation is left
    // out of the comparison.
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("equation \"BendRadius_Steel * 5\" value 2\n"));
}

} // namespace
