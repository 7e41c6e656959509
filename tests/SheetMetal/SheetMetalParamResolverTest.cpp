/*
 * Checks how the rules of a sheet metal style become names that can be used in equations of the
 * part. The first test calls the resolver directly on an edit control and looks names up through
 * it; the second types equations into the parameter table and reads the printed model. In both,
 * the style reaches the body through an override attribute, which must be attached before the
 * names are resolved.
 */
#include "SheetMetal/SheetMetalParamResolver.h"

#include "Bench.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Body.h"
#include "ky/Part.h"
#include "tqu/TxnMgr.h"

namespace {

TEST(SheetMetalParamResolver, KnowsTheRulesOfTheBody)
{
    Bench bench;
    // The box gives the part d0 = 4, d1 = 3 and d2 = 2, in centimetres.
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
    style->AddValue({L"Thickness", L"2 mm", L"mm"});
    style->AddValue({L"Radius", L"Thickness * 2", L"mm"});
    style->AddValue({L"d1", L"7 mm", L"mm"}); // as a parameter of the part is called too
    KYxNewAttribute<ZUxRuleStyleOverrideAttr>(*part->GetBodies().at(0), database.TransientSegment(), style);
    SetupSheetMetalParamResolver(resolver, width, edit);
    ASSERT_TRUE(resolver.m_state);
    ASSERT_EQ(edit.GetLookupFnCtx(), &resolver.m_lookup);
    // Reports -1 for a name that is not found, which no value expected here can be.
    const auto find = [&](const wchar_t* name) {
        const KYxReal* const real = edit.GetLookupFnCtx()->Find(name);
        return real ? real->GetValue() : -1;
    };
    // Radius is 2 mm * 2 = 4 mm, or 0.4 cm. The rule d1 hides the parameter of that name, giving
    // 0.7 and not 3, while d2 is no rule and falls through to the part.
    EXPECT_DOUBLE_EQ(find(L"Radius"), 0.4);
    EXPECT_DOUBLE_EQ(find(L"d1"), 0.7);
    EXPECT_DOUBLE_EQ(find(L"d2"), 2);
    EXPECT_EQ(find(L"Depth"), -1);
    // The control holds a pointer into the resolver, which is destroyed before it, so the pointer
    // is taken away first.
    edit.SetLookupFnCtx(nullptr);
    TQuRefDeleteTarget(resolver.m_state);
    // Hiding d1 during the lookup has not changed the parameter itself.
    EXPECT_DOUBLE_EQ(TQuRefCast<KYxReal>(fragment->FindVariable(L"d1"))->GetValue(), 3);
}

TEST(SheetMetalParamResolver, WhatNamesARuleIsTaken)
{
    Bench bench;
    bench.Play({"part", "box 0 0 0  4 3 2"});
    TQuDatabase& database = bench.GetApplication().GetActiveDocument()->GetTQuDb();
    const auto part = TQuRefCast<KYxPart>(KYxComponent::Of(database));
    // This style is made in the part's fragment under a name, and that name becomes the suffix of
    // the parameters taken from it.
    const auto steel = part->GetFragment()->New<ZUxSheetMetalRuleStyle>(L"Steel");
    steel->AddValue({L"Thickness", L"2 mm", L"mm"});
    steel->AddValue({L"Radius", L"Thickness * 2", L"mm"});
    steel->AddValue({L"Relief", L"9 mm", L"mm"});
    KYxNewAttribute<ZUxRuleStyleOverrideAttr>(*part->GetBodies().at(0), database.TransientSegment(), steel);
    bench.Play({"command 29129", "click cell d0 Equation", "key ctrl A", "type Radius * 5", "key Enter"});
    const std::string model = bench.Print("model");
    // Radius is 0.4 cm, so 0.4 * 5 makes d0 equal to 2.
    EXPECT_THAT(model, testing::HasSubstr("\"d0\" equation \"Radius_Steel * 5\" value 2\n"));
    // A rule that no equation names stays out of the model.
    EXPECT_THAT(model, testing::Not(testing::HasSubstr("Relief")));
    bench.Play({"click cell d1 Equation", "key ctrl A", "type Thickness + Radius", "key Enter"});
    // d1 becomes 0.2 + 0.4 = 0.6, so the volume is 2 * 0.6 * 2 = 2.4.
    EXPECT_THAT(bench.Print("model"), testing::HasSubstr("volume 2.4 "));
    // One undo for each equation, after which the parameters that came in with them must be gone
    // too.
    bench.Play({"undo", "undo"});
    EXPECT_THAT(bench.Print("model"), testing::Not(testing::HasSubstr("Steel")));
}

} // namespace
