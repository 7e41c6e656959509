/*
 * Opens the dialog for component interfaces on a part with a box and works it from outside: the
 * first test fills in a nominal value and limits and asks which one is blamed, the second watches
 * when typed text reaches the state. Both go through the command that the fixture starts, which
 * yields the state and, through it, the dialog.
 */
#include "Command/CompInterface/GeomSelectionDlg.h"

#include "Bench.h"
#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionDlgState.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

#include <gmock/gmock.h>

namespace {

using Dialog = QVxGeomSelectionDlg;
using EAngle = QVxGeomUtil::EAngleSolution;

class GeomSelectionDlgTest : public testing::Test
{
protected:
    GeomSelectionDlgTest()
    {
        bench.Play({"part", "box 0 0 0  4 3 2", "command ID_ADD_COMPONENT_INTERFACE"});
        auto* const command =
            dynamic_cast<QVxGeomSelectionCmd*>(KAxDocUtil::GetActiveDocument()->UI()->GetActiveCommand());
        state = command->GetGeomSelectionDlgState();
        dialog = state->GetDialog();
    }

    Bench bench;
    QVxGeomSelectionDlgState* state = nullptr;
    Dialog* dialog = nullptr;
};

TEST_F(GeomSelectionDlgTest, TheValueThatWasChangedIsTheOneThatContradicts)
{
    struct Case
    {
        const wchar_t *nominal, *minimum, *maximum; // null: not used
        Dialog::ELimitType lastLimit, changed;
        const char* contradicting;
        UINT angleSolution = 0; // the button; 0: a mate
    };
    constexpr auto kNominal = Dialog::Nominal, kMinimum = Dialog::Minimum, kMaximum = Dialog::Maximum;
    constexpr UINT kUndirected = IDC_GEOM_ANGLE_UNDIRECTED, kReference = IDC_GEOM_ANGLE_REFERENCE;
    constexpr UINT kDirected = IDC_GEOM_ANGLE_DIRECTED;
    // With a maximum of 5 mm below a nominal value of 10 mm, the one changed last takes the blame.
    // In the fourth row the maximum of 20 mm was changed but fits, so the minimum of 12 mm is
    // blamed. Equal values, 10 mm and 1 cm, do not contradict.
    const Case cases[]{
        {L"10 mm", nullptr, L"5 mm", kMinimum, kNominal, "nominal"},
        {L"10 mm", nullptr, L"5 mm", kMinimum, kMaximum, "maximum"},
        {L"10 mm", L"12 mm", L"20 mm", kMaximum, kNominal, "nominal"},
        {L"10 mm", L"12 mm", L"20 mm", kMaximum, kMaximum, "minimum"},
        {L"10 mm", L"1 cm", L"10 mm", kMaximum, kMaximum, ""},
        {nullptr, L"5 mm", L"2 mm", kMinimum, kNominal, "minimum"},
        {nullptr, L"5 mm", L"2 mm", kMaximum, kNominal, "maximum"},
        {nullptr, L"5 mm", L"2 mm", kMaximum, kMinimum, "minimum"},
        {nullptr, L"5 mm", L"2 deg", kMaximum, kMinimum, "maximum"},
        {nullptr, L"0", L"170", kMinimum, kMaximum, "", kUndirected},
        {nullptr, L"-10", L"175", kMinimum, kMaximum, "maximum", kUndirected},
        {nullptr, L"0", L"200", kMinimum, kMaximum, "maximum", kUndirected}, // out of range
        {nullptr, L"0", L"200", kMinimum, kMaximum, "", kReference},
        {nullptr, L"-20", L"350", kMinimum, kMinimum, "minimum", kReference},
        {nullptr, L"5", L"2", kMinimum, kMinimum, "", kDirected}, // which has no limits
    };
    dialog->SetSingleSelectionMode(false); // so that angles have solutions
    for (const Case& each : cases) {
        SCOPED_TRACE(testing::Message() << (&each - cases));
        dialog->SendDlgItemMessage(each.angleSolution ? IDC_GEOM_ANGLE : IDC_GEOM_MATE, BM_CLICK);
        if (each.angleSolution)
            dialog->SendDlgItemMessage(int(each.angleSolution), BM_CLICK);
        // Null pointers turn into false here, so a value missing in the table is switched off.
        dialog->SetUseNominal(each.nominal);
        dialog->SetUseMinLimit(each.minimum);
        dialog->SetUseMaxLimit(each.maximum);
        dialog->SetModifier(CString(each.nominal ? each.nominal : L"0"));
        dialog->SetMinLimit(CString(each.minimum));
        dialog->SetMaxLimit(CString(each.maximum));

        Dialog::EState nominal, maximum, minimum;
        // The first call tells the dialog which value was touched before; its results are
        // overwritten. This matters when the nominal value is changed but not used: with limits of
        // 5 mm and 2 mm the blame then falls on the earlier limit, be it minimum or maximum.
        dialog->ValidateLimitsValues(each.lastLimit, nominal, maximum, minimum);
        dialog->ValidateLimitsValues(each.changed, nominal, maximum, minimum);
        // Names are strung together, so that a second wrong value would show up and fail the
        // comparison too.
        std::string contradicting;
        if (nominal != QVxRealEditCtrlBase::Valid)
            contradicting += "nominal";
        if (maximum != QVxRealEditCtrlBase::Valid)
            contradicting += "maximum";
        if (minimum != QVxRealEditCtrlBase::Valid)
            contradicting += "minimum";
        EXPECT_EQ(contradicting, each.contradicting);
    }
}

TEST_F(GeomSelectionDlgTest, TheStateHearsOfAValueOnceTheUserHasStoppedTyping)
{
    bench.Play({"set IDC_GEOM_VALUE 5 mm", "wait 200", "set IDC_GEOM_VALUE 7 mm", "wait 200"});
    // Though 400 have passed since the first change, it is 200 since the second: typing again
    // starts the delay anew.
    EXPECT_NE(state->GetModifier(), L"5 mm");
    EXPECT_NE(state->GetModifier(), L"7 mm");
    // That makes 350 since the last change, enough for the state to be told.
    bench.Play({"wait 150"});
    EXPECT_EQ(state->GetModifier(), L"7 mm");
    bench.Play({"set IDC_GEOM_VALUE 7 deg", "wait 400"});
    // The wait is long enough, so it is the unit of an angle that keeps this text from the state.
    EXPECT_EQ(state->GetModifier(), L"7 mm");
}

} // namespace
