// The precisions and tolerances of notes, as the user sets them.
#include "Command/DimensionFormat/FeatureNotePrecisionDlgs.h"
#include "Command/DimensionFormat/HolePrecisionAndTolerancesDlg.h"
#include "Command/DimensionFormat/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "Workbench.h"
#include "ky/Part/Part.h"

namespace {

using testing::ElementsAre;
constexpr ZExDimStyle::eHoleType kCounterbore = ZExDimStyle::eBlindCounterbore;

class PrecisionDialogs : public Workbench
{
protected:
    PrecisionDialogs()
    {
        app.SetActiveDocument(part);
        KYxPart::Create(part->GetTQuDb());
        // The tests begin with the values of a wrapper around no style at all, and set what they
        // need beyond that.
        data.SetValuesFromStyle(ZExDimensionStyleWrapper(nullptr), part);
    }

    // Opens the dialog, does something in it, and ends it with the button.
    int Run(QVxNotePrecisionDlg& dialog, UINT button, const std::function<void()>& work)
    {
        // The button is pushed after the work, through the window just noted, so the work itself
        // must leave the dialog open.
        const ModalActions actions({[&](CWnd& window) {
            opened = &window;
            work();
            Push(button);
        }});
        return int(dialog.DoModal());
    }

    CWnd& Item(UINT id) { return *opened->GetDlgItem(int(id)); }
    CComboBox& Combo(UINT id) { return static_cast<CComboBox&>(Item(id)); }
    void Push(UINT id) { Click(Item(id), {5, 5}); }
    void Enter(UINT id, std::wstring_view text) // and stays there
    {
        // Clicking the field takes the focus from the one before it, which thereby has to deal
        // with its own text, as when a user works.
        Push(id);
        static_cast<CEdit&>(Item(id)).SetSel(0, -1);
        Type(text);
    }
    void Choose(UINT id, int item) // by keyboard
    {
        Item(id).SetFocus();
        // Each stroke moves by one entry, from 0 to 2 with two strokes. The list reports each step
        // as a choice, which setting the selection by code wouldn't do. The second loop finds
        // nothing left to do if the first one has run.
        for (int i = Combo(id).GetCurSel(); i < item; ++i)
            Press({VK_DOWN});
        for (int i = Combo(id).GetCurSel(); i > item; --i)
            Press({VK_UP});
    }
    void TabTo(UINT id)
    {
        constexpr int kControls = 100; // more than any dialog has
        // The limit ends the search if the control can't be reached, for instance because it is
        // disabled; the check below then fails instead of the test hanging.
        for (int i = 0; i < kControls && CWnd::GetFocus() != &Item(id); ++i)
            Press({VK_TAB});
        ASSERT_EQ(CWnd::GetFocus(), &Item(id));
    }
    std::wstring Text(UINT id)
    {
        CString text;
        Item(id).GetWindowText(text);
        return text;
    }

    const LoadedLibrary library;
    QVxDimStylesData data;
    CWnd* opened = nullptr;
};

TEST_F(PrecisionDialogs, FoldAndUnfoldToTheSamePlaces)
{
    // Notes each visible control with its place on the screen, so hidden ones don't count, and a
    // moved dialog would be noticed too.
    const auto places = [&] {
        std::vector<std::pair<int, CRect>> seen;
        for (CWnd* each = opened->GetWindow(GW_CHILD); each; each = each->GetWindow(GW_HWNDNEXT)) {
            CRect place;
            each->GetWindowRect(&place);
            if (each->IsWindowVisible())
                seen.emplace_back(each->GetDlgCtrlID(), place);
        }
        return seen;
    };
    QVxHolePrecisionAndTolerancesDlg hole(nullptr, data, part, nullptr, kCounterbore, frame);
    const auto holeTips = [&] { return hole.GetToolTip().GetToolCount(); };
    Run(hole, IDOK, [&] {
        const auto compact = places();
        const int tips = holeTips();
        EXPECT_FALSE(Item(IDC_HOLE_DIA_METHOD).IsWindowVisible());
        Push(IDC_HOLE_EXPAND);
        EXPECT_TRUE(Item(IDC_HOLE_DIA_METHOD).IsWindowVisible());
        EXPECT_FALSE(Item(IDC_HOLE_CSINK_METHOD).IsWindowVisible()) << "the type has none";
        Push(IDC_HOLE_SHOW_ALL);
        EXPECT_TRUE(Item(IDC_HOLE_CSINK_METHOD).IsWindowVisible());
        // The values that were hidden for this type bring five more tips, which have to go again
        // with them.
        EXPECT_EQ(holeTips(), tips + 5);
        // Folding wins over showing all: the values of the countersink disappear although that
        // choice is still on.
        Push(IDC_HOLE_EXPAND);
        EXPECT_FALSE(Item(IDC_HOLE_CSINK_METHOD).IsWindowVisible());
        Push(IDC_HOLE_SHOW_ALL);
        EXPECT_EQ(places(), compact);
        EXPECT_EQ(holeTips(), tips);
        // Left unfolded on purpose, for the next dialog to start that way.
        Push(IDC_HOLE_EXPAND);
    });
    QVxHolePrecisionAndTolerancesDlg other(nullptr, data, part, nullptr, kCounterbore, frame);
    Run(other, IDOK, [&] {
        EXPECT_TRUE(Item(IDC_HOLE_DIA_METHOD).IsWindowVisible()) << "as the last one was left";
        // Whether the dialog is unfolded outlives it and even its object, so it is folded again
        // here for whatever runs next.
        Push(IDC_HOLE_EXPAND);
    });
}

TEST_F(PrecisionDialogs, ShowTheValuesOfATypeWithoutGaps)
{
    // The position in this list is the digit that stands for the picture in the expected strings.
    constexpr UINT kPictures[] = {IDC_SLOT_WIDTH_PICTURE,       IDC_SLOT_LENGTH_PICTURE,
                                  IDC_SLOT_DEPTH_PICTURE,       IDC_SLOT_CBOREWIDTH_PICTURE,
                                  IDC_SLOT_CBORELENGTH_PICTURE, IDC_SLOT_CBOREDEPTH_PICTURE,
                                  IDC_SLOT_CSINKWIDTH_PICTURE,  IDC_SLOT_CSINKLENGTH_PICTURE,
                                  IDC_SLOT_CSINKANGLE_PICTURE,  IDC_SLOT_CSINKDEPTH_PICTURE};
    // So "01345" means width, length and the three values of the counterbore, without the depth of
    // the slot at 2.
    const std::pair<ZExDimStyle::eSlotType, std::string> cases[] = {
        {ZExDimStyle::eThroughSlot, "01"},
        {ZExDimStyle::eSlotWithSpotface, "01345"},
        {ZExDimStyle::eBlindSlotWithCountersink, "0126789"}};
    // One dialog serves all types, so rows that an earlier type has moved must find their places
    // again.
    QVxSlotPrecisionAndTolerancesDlg slot(nullptr, data, part, nullptr, ZExDimStyle::eThroughSlot, frame);
    for (const auto& [type, expected] : cases) {
        slot.SetSlotType(type);
        Run(slot, IDCANCEL, [&, &expected = expected] {
            std::string seen;
            std::set<int> distances;
            int last = 0;
            for (size_t i = 0; i < std::size(kPictures); ++i) {
                if (!Item(kPictures[i]).IsWindowVisible())
                    continue;
                CRect place;
                Item(kPictures[i]).GetWindowRect(&place);
                // The first visible picture has none above it to measure from. Adding 2 before
                // dividing by 5 puts distances from 48 to 52 pixels into the same step, 10.
                if (last)
                    distances.insert((place.top - last + 2) / 5); // dialog units are rounded
                last = place.top;
                seen += char('0' + i);
            }
            EXPECT_EQ(seen, expected);
            // A hidden row that still took up space would give a second distance. With two
            // pictures there is just one distance anyway, so the longer cases are the ones that
            // tell.
            EXPECT_EQ(distances.size(), 1);
        });
    }
}

TEST_F(PrecisionDialogs, SetWhatIsSaidOfATypeOfHoles)
{
    QVxHolePrecisionAndTolerancesDlg hole(nullptr, data, part, nullptr, kCounterbore, frame);
    const auto change = [&] {
        Push(IDC_HOLE_EXPAND);
        // As long as the global precision is used, a value can't have its own; the next push
        // changes that.
        EXPECT_FALSE(Item(IDC_HOLE_DIA_PRECISION).IsWindowEnabled());
        Push(IDC_HOLE_GLOBAL_PRECISION);
        Choose(IDC_HOLE_DIA_PRECISION, 2);
        Push(IDC_HOLE_DIA_HAS_TOLERANCE);
        EXPECT_TRUE(Item(IDC_HOLE_DIA_UPPER).IsWindowEnabled());
        // A tolerance begins with a method that needs a single number, so the lower field opens
        // with the choice of entry 1, the deviation.
        EXPECT_FALSE(Item(IDC_HOLE_DIA_LOWER).IsWindowEnabled());
        Choose(IDC_HOLE_DIA_METHOD, 1);
        Enter(IDC_HOLE_DIA_UPPER, L"0.2");
        // The click takes the focus away from a field that was just typed in, and the typed value
        // must be taken over without getting in the way of the click.
        Push(IDC_HOLE_DEPTH_HAS_TOLERANCE); // right after typing
        Enter(IDC_HOLE_DIA_LOWER, L"-0.1");
        Choose(IDC_HOLE_DIA_ALT_TOL_PRECISION, 4);
        // The typed 0.2 is written again with four decimals, as chosen in the line above.
        EXPECT_EQ(Text(IDC_HOLE_DIA_UPPER), L"0.2000");
        Choose(IDC_HOLE_DEPTH_METHOD, 3);
        // Entry 3 is the maximum, which has no numbers of its own and therefore no precision for
        // them.
        EXPECT_FALSE(Item(IDC_HOLE_DEPTH_TOL_PRECISION).IsWindowEnabled());
        Enter(IDC_HOLE_DIA_UPPER, L"0.3");
        // Folding hides the field that still has the focus, and the 0.3 in it must not be lost. It
        // also leaves the dialog folded, as the second run expects.
        Push(IDC_HOLE_EXPAND); // which hides what was typed
    };
    const ZExNoteSettings before = data.GetNotes();
    // The cancelled run comes first, on the same dialog object, so anything it kept would show up
    // in the data or in the accepted run.
    EXPECT_EQ(Run(hole, IDCANCEL, change), IDCANCEL);
    EXPECT_EQ(data.GetNotes(), before);

    EXPECT_EQ(Run(hole, IDOK, change), IDOK);
    EXPECT_FALSE(data.GetHoleUseGlobalPrecision(kCounterbore));
    EXPECT_EQ(data.GetHoleDiaPrecision(kCounterbore), 2);
    EXPECT_EQ(data.GetHoleDiaTolMethod(kCounterbore), ZExDimStyle::eDeviation);
    // The last entry counts, not the 0.2 before it: 0.3 millimetres are 0.03 centimetres.
    EXPECT_NEAR(data.GetHoleDiaUpperTolerance(kCounterbore), 0.03, 1e-12);
    EXPECT_NEAR(data.GetHoleDiaLowerTolerance(kCounterbore), -0.01, 1e-12);
    EXPECT_EQ(data.GetHoleDepthTolMethod(kCounterbore), ZExDimStyle::eMaximum);
    // Settings are kept by type, so the change for the counterbore must leave the plain hole as it
    // was.
    EXPECT_TRUE(data.GetHoleUseGlobalPrecision(ZExDimStyle::eBlindHole)) << "another type";

    // The tolerances of the part take the place of most.
    hole.SetHoleType(ZExDimStyle::eHoleType(29));
    Run(hole, IDCANCEL, [&] {
        Push(IDC_HOLE_EXPAND);
        // Switched on before the tolerances of the part, to see that this value stays open to the
        // user when others are closed.
        Push(IDC_HOLE_TAPDRILL_HAS_TOLERANCE);
        Push(IDC_HOLE_PART_TOLERANCE);
        EXPECT_FALSE(Item(IDC_HOLE_DIA_HAS_TOLERANCE).IsWindowEnabled());
        EXPECT_TRUE(Item(IDC_HOLE_CSINKDEPTH_HAS_TOLERANCE).IsWindowEnabled());
        EXPECT_TRUE(Item(IDC_HOLE_TAPDRILL_METHOD).IsWindowEnabled());
        Push(IDC_HOLE_EXPAND);
    });
}

TEST_F(PrecisionDialogs, KeepWrongValuesToThemselves)
{
    // Switched on in the data, so that the field for the upper value can be typed in at once.
    data.SetHoleShowDiaTolerance(kCounterbore, true);
    QVxHolePrecisionAndTolerancesDlg hole(nullptr, data, part, nullptr, kCounterbore, frame);
    // Counts the messages since the last call and clears them, so each check sees just its own.
    const auto told = [] {
        const size_t count = TakeQuestions().size();
        ResetQuestions();
        return count;
    };
    Run(hole, IDCANCEL, [&] {
        Push(IDC_HOLE_EXPAND);
        Enter(IDC_HOLE_DIA_UPPER, L"5*");
    });
    EXPECT_EQ(told(), 0) << "who cancels needn't mend it";
    Run(hole, IDOK, [&] {
        // The cancelled run left the dialog unfolded, so the field is already visible and nothing
        // needs to be pushed first.
        Enter(IDC_HOLE_DIA_UPPER, L"5*");
        // The message waits for an answer, so that is given before the push that takes the focus
        // from the wrong value.
        GiveAnswer(L"OK");
        Push(IDC_HOLE_SHOW_ALL);
        EXPECT_EQ(told(), 1);
        // The focus goes back to the field and the text stays as typed, so that the user can
        // correct it.
        EXPECT_EQ(CWnd::GetFocus(), &Item(IDC_HOLE_DIA_UPPER));
        EXPECT_EQ(Text(IDC_HOLE_DIA_UPPER), L"5*");
        GiveAnswer(L"OK");
        // Return stands for OK, which has to complain as well and must not close the dialog.
        Press({VK_RETURN});
        EXPECT_EQ(told(), 1);
        EXPECT_TRUE(opened->IsWindowVisible());
        Enter(IDC_HOLE_DIA_UPPER, L"0.8");
        Push(IDC_HOLE_SHOW_ALL);
        // Folds the dialog again, since the next one would otherwise open unfolded.
        Push(IDC_HOLE_EXPAND);
    });
    EXPECT_NEAR(data.GetHoleDiaUpperTolerance(kCounterbore), 0.08, 1e-12);
}

TEST_F(PrecisionDialogs, CanBeUsedByKeyboardAlone)
{
    QVxHolePrecisionAndTolerancesDlg hole(nullptr, data, part, nullptr, kCounterbore, frame);
    QVxSlotPrecisionAndTolerancesDlg slot(nullptr, data, part, nullptr, ZExDimStyle::eBlindSlot, frame);
    QVxChamferPrecisionAndTolerancesDlg chamfer(data, part, nullptr);
    QVxBendPrecisionAndTolerancesDlg bend(data, part, nullptr);
    QVxPunchPrecisionAndTolerancesDlg punch(data, part, nullptr);
    // Holds what differs between the dialogs, so that the same strokes can be tried on all five.
    // The type is 0 where a note has no types.
    const struct
    {
        QVxNotePrecisionDlg& dialog;
        ZExNoteValue value;
        int type;
        UINT expand, hasTolerance, method, upper, lower;
    } cases[] = {{hole, ZExNoteValue::HoleDepth, kCounterbore, IDC_HOLE_EXPAND, IDC_HOLE_DEPTH_HAS_TOLERANCE,
                  IDC_HOLE_DEPTH_METHOD, IDC_HOLE_DEPTH_UPPER, IDC_HOLE_DEPTH_LOWER},
                 {slot, ZExNoteValue::SlotDepth, ZExDimStyle::eBlindSlot, IDC_SLOT_EXPAND, IDC_SLOT_DEPTH_HAS_TOLERANCE,
                  IDC_SLOT_DEPTH_METHOD, IDC_SLOT_DEPTH_UPPER, IDC_SLOT_DEPTH_LOWER},
                 {chamfer, ZExNoteValue::ChamferDist2, 0, IDC_CHAMFER_EXPAND, IDC_CHAMFER_DIST2_HAS_TOLERANCE,
                  IDC_CHAMFER_DIST2_METHOD, IDC_CHAMFER_DIST2_UPPER, IDC_CHAMFER_DIST2_LOWER},
                 {bend, ZExNoteValue::BendNoteRadius, 0, IDC_BEND_EXPAND, IDC_BEND_RADIUS_HAS_TOLERANCE,
                  IDC_BEND_RADIUS_METHOD, IDC_BEND_RADIUS_UPPER, IDC_BEND_RADIUS_LOWER},
                 {punch, ZExNoteValue::PunchNoteDepth, 0, IDC_PUNCH_EXPAND, IDC_PUNCH_DEPTH_HAS_TOLERANCE,
                  IDC_PUNCH_DEPTH_METHOD, IDC_PUNCH_DEPTH_UPPER, IDC_PUNCH_DEPTH_LOWER}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.expand);
        // Unlike the helper of the fixture, this pushes no button: the strokes have to end the
        // dialog themselves.
        const auto run = [&](const std::function<void()>& work) {
            const ModalActions actions({[&](CWnd& window) {
                opened = &window;
                work();
            }});
            return each.dialog.DoModal();
        };
        EXPECT_EQ(run([&] {
                      TabTo(each.expand);
                      Press({VK_SPACE});
                      TabTo(each.hasTolerance);
                      // Space switches the tolerance on, Tab goes to the method, Down picks the
                      // deviation and Tab reaches the upper value. Typing needs no selection by
                      // hand, so the order of the tabs and the selection on entering a field are
                      // checked too.
                      Press({VK_SPACE, VK_TAB, VK_DOWN, VK_TAB});
                      Type(L"0.2");
                      Press({VK_TAB});
                      Type(L"-0.1");
                      Press({VK_RETURN});
                  }),
                  IDOK);
        EXPECT_EQ(data.Get(each.value, ZExNoteAttribute::TolMethod, each.type), ZExDimStyle::eDeviation);
        EXPECT_NEAR(data.Get(each.value, ZExNoteAttribute::Upper, each.type), 0.02, 1e-12);
        EXPECT_NEAR(data.Get(each.value, ZExNoteAttribute::Lower, each.type), -0.01, 1e-12);

        const ZExNoteSettings before = data.GetNotes();
        EXPECT_EQ(run([&] {
                      // The dialog is still unfolded from the first run, so the field can be
                      // reached directly.
                      TabTo(each.upper);
                      Type(L"0.5");
                      Press({VK_TAB});
                      Type(L"7*");
                      GiveAnswer(L"OK");
                      // Leaving with "7*" brings up one message, and the focus has to stay on the
                      // lower value.
                      Press({VK_TAB});
                      EXPECT_EQ(TakeQuestions().size(), 1);
                      ResetQuestions();
                      EXPECT_EQ(CWnd::GetFocus(), &Item(each.lower));
                      // The first Escape just brings back the last good value, -0.100. The dialog
                      // stays open, and the 0.5 accepted before it is kept.
                      Press({VK_ESCAPE}); // the value is back
                      EXPECT_EQ(Text(each.lower), L"-0.100");
                      EXPECT_EQ(Text(each.upper), L"0.500");
                      TabTo(each.expand);
                      // Space folds the dialog for those that follow, and Escape, with no wrong
                      // value left, now cancels it.
                      Press({VK_SPACE, VK_ESCAPE});
                  }),
                  IDCANCEL);
        EXPECT_EQ(data.GetNotes(), before);
    }
}

TEST_F(PrecisionDialogs, CountInTheUnitsOfTheirType)
{
    const auto note = TQuNew<ZEx3daHoleNoteState>(part->GetTQuDb().TransientSegment());
    note->SetOwnLengthUnit(ZExUnitUtil::Inch);
    note->SetDimStyleHoleType(ZExDimStyle::eBlindHole);
    note->SetUsePartUnits(true);
    data.Initialize(*note);
    // Both types get the same stored number, so a difference in what is shown can come from their
    // units alone.
    for (const auto type : {ZExDimStyle::eBlindHole, kCounterbore}) {
        data.SetHoleShowDiaTolerance(type, true);
        data.SetHoleDiaUpperTolerance(type, 2.54);
    }
    QVxHolePrecisionAndTolerancesDlg hole(note, data, part, nullptr, ZExDimStyle::eBlindHole, frame);
    Run(hole, IDOK, [&] {
        Push(IDC_HOLE_EXPAND);
        // The stored 2.54 centimetres are one inch.
        EXPECT_EQ(Text(IDC_HOLE_DIA_UPPER), L"1.000");
    });
    hole.SetHoleType(kCounterbore);
    Run(hole, IDOK, [&] {
        // Here the same 2.54 centimetres are shown as 25.400 millimetres. The dialog is still
        // unfolded from the run before.
        EXPECT_EQ(Text(IDC_HOLE_DIA_UPPER), L"25.400");
        Enter(IDC_HOLE_DIA_UPPER, L"5");
        Push(IDC_HOLE_EXPAND);
    });
    // The typed 5 counts as millimetres for this type, hence 0.5 centimetres.
    EXPECT_DOUBLE_EQ(data.GetHoleDiaUpperTolerance(kCounterbore), 0.5);
}

TEST_F(PrecisionDialogs, TurnDeviationsIntoLimitsAndBack)
{
    data.SetPunchNoteDepthUseTolerance(true);
    data.SetPunchNoteDepthTolMethod(ZExDimStyle::eDeviation);
    data.SetPunchNoteDepthMaximumValue(0.01);
    data.SetPunchNoteDepthMinimumValue(-0.01);
    const ZExNoteSettings before = data.GetNotes();
    QVxPunchPrecisionAndTolerancesDlg punch(data, part, nullptr);
    // The limits are worked out from this depth, 1 centimetre or 10 millimetres.
    punch.SetDepth(1);
    const auto texts = [&] { return std::vector{Text(IDC_PUNCH_DEPTH_UPPER), Text(IDC_PUNCH_DEPTH_LOWER)}; };
    const auto change = [&] {
        Push(IDC_PUNCH_EXPAND);
        EXPECT_THAT(texts(), ElementsAre(L"0.100", L"-0.100"));
        Choose(IDC_PUNCH_DEPTH_METHOD, 2);
        // Entry 2 stands for limits: 10 + 0.1 and 10 - 0.1 take the place of the deviations.
        EXPECT_THAT(texts(), ElementsAre(L"10.100", L"9.900"));
        Enter(IDC_PUNCH_DEPTH_UPPER, L"10.3");
        Push(IDC_PUNCH_GLOBAL_PRECISION);
        EXPECT_THAT(texts(), ElementsAre(L"10.300", L"9.900")) << "what was typed stays";
        Push(IDC_PUNCH_DEPTH_HAS_TOLERANCE);
        // Without a tolerance the fields show zero, but the numbers behind them are kept for when
        // it is switched on again.
        EXPECT_THAT(texts(), ElementsAre(L"0.000", L"0.000"));
        Push(IDC_PUNCH_DEPTH_HAS_TOLERANCE);
        Choose(IDC_PUNCH_DEPTH_METHOD, 1);
        // Back from the limits: 10.3 - 10 = 0.3 and 9.9 - 10 = -0.1, so the typed limit has
        // survived the tolerance being off.
        EXPECT_THAT(texts(), ElementsAre(L"0.300", L"-0.100"));
        Choose(IDC_PUNCH_DEPTH_PRECISION, 1);
        Choose(IDC_PUNCH_DEPTH_ALT_PRECISION, 1);
        Choose(IDC_PUNCH_DEPTH_ALT_TOL_PRECISION, 1);
        Push(IDC_PUNCH_EXPAND);
    };
    Run(punch, IDCANCEL, change);
    EXPECT_EQ(data.GetNotes(), before);
    Run(punch, IDOK, change);
    EXPECT_NEAR(data.GetPunchNoteDepthMaximumValue(), 0.03, 1e-12);
    EXPECT_EQ(data.GetPunchNoteAltDepthTolPrecision(), 1);

    // Sets a method while no tolerance is in use, to see that OK puts the plain one in its place.
    data.SetBendNoteAngleTolMethod(ZExDimStyle::eMaximum);
    data.isAngularDecimal = false;
    data.isLinearFractional = true;
    QVxBendPrecisionAndTolerancesDlg bend(data, part, nullptr);
    Run(bend, IDOK, [&] {
        Push(IDC_BEND_GLOBAL_PRECISION);
        // The number of choices depends on how a value is written: fractions for the radius,
        // degrees down to seconds for the angle, and decimals for the factor in spite of both
        // settings.
        EXPECT_EQ(Combo(IDC_BEND_RADIUS_PRECISION).GetCount(), 8) << "fractions";
        EXPECT_EQ(Combo(IDC_BEND_ANGLE_PRECISION).GetCount(), 7) << "down to seconds";
        EXPECT_EQ(Combo(IDC_BEND_KFACTOR_PRECISION).GetCount(), 9) << "always decimals";
        Choose(IDC_BEND_KFACTOR_PRECISION, 5);
    });
    EXPECT_EQ(data.GetBendNoteKFactorPrecision(), 5);
    EXPECT_EQ(data.GetBendNoteAngleTolMethod(), ZExDimStyle::eSymmetric) << "there is no tolerance";

    // The limits stored in the first round are still in the data when the second one begins, since
    // just the two flags are changed in between.
    for (const bool uses : {true, false}) { // the second time to see what is kept
        data.SetChamferDist1UseTolerance(uses);
        data.SetChamferDist2UseTolerance(uses);
        QVxChamferPrecisionAndTolerancesDlg chamfer(data, part, nullptr);
        chamfer.SetDist1(0.1);
        chamfer.SetDist2(0.2);
        Run(chamfer, IDOK, [&] {
            Push(IDC_CHAMFER_EXPAND);
            for (const UINT method : {IDC_CHAMFER_DIST1_METHOD, IDC_CHAMFER_DIST2_METHOD})
                if (uses)
                    Choose(method, 2);
            Push(IDC_CHAMFER_EXPAND);
        });
        // With deviations of zero, both limits equal the distance itself, 0.1 and 0.2. Without a
        // tolerance, OK has to store zero in place of the old limits.
        EXPECT_DOUBLE_EQ(data.GetChamferDist1MaximumValue(), uses ? 0.1 : 0);
        EXPECT_DOUBLE_EQ(data.GetChamferDist2MinimumValue(), uses ? 0.2 : 0);
    }
}

} // namespace
