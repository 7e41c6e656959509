// What the user does with a weld symbol in its dialog, and what the model gets of it.
#include "Command/Weld/WeldDialog.h"
#include "Bench.h"
#include "Command/Weld/Resources.h"
#include "Hands.h"
#include "QvSrv/Annotation/WeldSymbolReq.h"
#include "VOData/DisplayList.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Weld/WeldCatalog.h"
#include "ky/Component/Component.h"
#include "tqu/Owned.h"

#include <random>

namespace {

// The real dialog, shown without a modal loop so that a test can work its controls one after the
// other and look at the state in between.
class WeldDialogUnderTest : public QVxWeldDialog
{
public:
    WeldDialogUnderTest(const TQuRef<ZExWeldState>& state, KUxObjectEditRecords& records)
        : QVxWeldDialog(IDD_WELD_SYMBOL, state, nullptr, records)
    {
        CreateModeless();
        ShowWindow(SW_SHOW);
        PumpMessages();
    }
    // The window goes while this class is still whole, so messages sent during its destruction
    // still reach the overrides here.
    ~WeldDialogUnderTest() override { DestroyWindow(); }

    using QVxWeldDialog::ResetControlValues;

    // Acts on a control as a user would, so one that is hidden or disabled is left alone. The
    // choice picks the entry of a list or the text of a field, and a plain button ignores it.
    void Do(UINT control, unsigned choice)
    {
        CWnd* const window = GetDlgItem(int(control));
        if (!window->IsWindowVisible() || !window->IsWindowEnabled())
            return;
        window->SetFocus();
        if (auto* selectable = dynamic_cast<JEVxSelectableInterface*>(window)) {
            // The remainder keeps any random number within the list: choice 10 of 4 entries
            // selects entry 2.
            selectable->SetSelected(int(choice) % selectable->NumberOfSelections());
            // A popup runs its own command. Other lists get the notification by hand, because
            // Windows sends CBN_SELCHANGE for a choice of the user and not for one made by code.
            if (auto* popup = dynamic_cast<QVxBitmapPopup*>(window))
                popup->ExecuteCurrentCommand();
            else
                SendMessage(WM_COMMAND, MAKEWPARAM(control, CBN_SELCHANGE), reinterpret_cast<LPARAM>(window->m_hWnd));
        } else if (dynamic_cast<CEdit*>(window))
            window->SetWindowText(choice % 4 == 0 ? L"" : L"a\\" + std::to_wstring(choice % 100));
        else
            window->SendMessage(BM_CLICK);
    }

private:
    void OnWeldAdd() override
    {
        // The new line is the last one, so the count is read after the edit: with two lines, the
        // dialog goes to index 1.
        EditPresetRecord();
        Edit(ZExWeldEdits::kAddLine, true);
        GoToLine(GetWeldState()->numOfSubWeldings() - 1);
    }
};

// A running host with a box and one weld symbol on it. The first annotation found is that symbol,
// as the part has no other.
struct WeldOfPart
{
    WeldOfPart()
    {
        bench.Play({"part", "box 0 0 0  2.5 3 2", "annotate weld Joint 1.25 1.5 2 at 2.8 1.8 2"});
        document = &NeedEditedDocument(bench.GetApplication());
        annotation = KYxComponent::Of(document->GetTQuDb())->GetFollowers<ZEx3DAnnotation>().front();
    }
    // Changes the style of the document, not the annotation itself, so drafts should be made after
    // it.
    void UseWeldsOf(int standard) { bench.Play({"style standard ISO WeldType " + std::to_string(standard)}); }

    Bench bench;
    ZOxSceneDoc* document;
    TQuRef<ZEx3DAnnotation> annotation;
};

// A copy for the dialog.
struct Draft
{
    explicit Draft(const WeldOfPart& weld) : owned(weld.annotation->GetState()->NewCopy()) {}

    // Must stay above the state, which is initialized from it and refers to the same copy under
    // its own type.
    TQuOwned<ZExDraftingState> owned;
    const TQuRef<ZExWeldState> state = TQuRefCast<ZExWeldState>(TQuRef<TQuIDed>(owned));
};

TEST(QVxWeldDialog, GivesTheModelWhatItShows)
{
    // The two symbol lists stand here twice, so they are drawn twice as often as the others.
    std::vector<UINT> controls{IDC_WELD_TOP_SYMBOL,
                               IDC_WELD_BOTTOM_SYMBOL,
                               IDC_WELD_TOP_SYMBOL,
                               IDC_WELD_BOTTOM_SYMBOL,
                               IDC_WELD_STAGGER,
                               IDC_WELD_IDENT_LINE,
                               IDC_WELD_TOP_FILLET,
                               IDC_WELD_BOTTOM_FILLET,
                               IDC_WELD_TOP_CONTOUR,
                               IDC_WELD_TOP_CONTOUR_2,
                               IDC_WELD_BOTTOM_CONTOUR,
                               IDC_WELD_BOTTOM_CONTOUR_2,
                               IDC_WELD_TOP_BRAZING,
                               IDC_WELD_BOTTOM_BRAZING,
                               IDC_WELD_TOP_PREFIX,
                               IDC_WELD_BOTTOM_PREFIX,
                               IDC_WELD_SPACER,
                               IDC_WELD_ALL_AROUND,
                               IDC_WELD_FLAG,
                               IDC_WELD_SWAP,
                               IDC_WELD_NOTE,
                               IDC_WELD_NOTE_BOX,
                               IDC_WELD_ADD,
                               IDC_WELD_DELETE,
                               IDC_WELD_NEXT,
                               IDC_WELD_PREVIOUS};
    // The value fields of a side have consecutive ids, one for each position.
    for (UINT i = 0; i < ZExWeldValue::Positions; ++i)
        controls.insert(controls.end(), {IDC_WELD_TOP_VALUES + i, IDC_WELD_BOTTOM_VALUES + i});
    WeldOfPart weld;
    // The seed is fixed and the numbers of mt19937 are laid down by the C++ standard, so each run
    // does the same steps. Taking remainders keeps it that way, since the distributions of the
    // library may differ between implementations.
    std::mt19937 dice(1);
    // All rounds work on the same weld, so each starts from what the one before has left in the
    // model. The last returns to the first standard with that history.
    for (const int standard : {2, 0, 5, 1, 2}) {
        weld.UseWeldsOf(standard);
        const Draft draft(weld);
        KUxObjectEditRecords records;
        // The ids of the controls in the order of their use, printed when a round fails so that
        // its steps can be followed.
        std::string done;
        {
            // The dialog lives only in this block: it is closed with OK and destroyed before its
            // records go into the request.
            WeldDialogUnderTest dialog(draft.state, records);
            for (int i = 0; i < 50; ++i) {
                const UINT control = controls[dice() % controls.size()];
                done += std::to_string(control) + " ";
                dialog.Do(control, unsigned(dice()));
            }
            dialog.SendMessage(WM_COMMAND, IDOK);
        }
        // The draft must differ from the model before the request, or the comparison after it
        // would prove nothing. After the request no difference may be left, so the records have to
        // hold every change that the dialog shows.
        EXPECT_FALSE(draft.state->GetChanges(*weld.annotation->GetState()).empty());
        QVxEditWeldSymbolReq request(weld.annotation, records);
        ASSERT_FALSE(weld.document->ProcessChangeRequest(request).IsError());
        EXPECT_TRUE(draft.state->GetChanges(*weld.annotation->GetState()).empty()) << standard << ": " << done;
    }
}

// This standard has two ways of saying "all around".
TEST(QVxWeldDialog, ResetsToAFillet)
{
    WeldOfPart weld;
    weld.UseWeldsOf(5);
    const Draft draft(weld);
    KUxObjectEditRecords records;
    WeldDialogUnderTest dialog(draft.state, records);
    // Changes the sign around, the flag, the sides and the symbol first, so that the reset has
    // something to undo in each of the fields checked below.
    for (const UINT control : {IDC_WELD_ALL_AROUND, IDC_WELD_FLAG, IDC_WELD_SWAP})
        dialog.Do(control, 0);
    dialog.Do(IDC_WELD_TOP_SYMBOL, 10);
    dialog.ResetControlValues();
    // What is left is the first line with a single weld on the arrow side and nothing on the other
    // side.
    const ZExSubWeldingData& line = draft.state->GetData(0);
    EXPECT_EQ(line.area, 0u);
    EXPECT_EQ(line.fieldWeld, 0u);
    EXPECT_EQ(line.arrowSidePosition, 1);
    EXPECT_TRUE(line.otherSide.empty());
    ASSERT_EQ(line.arrowSide.size(), 1u);
    EXPECT_EQ(line.arrowSide.front().type, 6u);
}

// What is under it keeps its own for the day when it has the contour again.
TEST(ZExWeldState, TellsHowTheWeldOnTopIsFinished)
{
    WeldOfPart weld;
    weld.UseWeldsOf(0);
    const Draft draft(weld);
    // The last weld in the vector is the one on top. While the fillet lies there its secondary
    // finishing M is the text, and the G of the groove stays stored without being shown.
    draft.state->ChangeData(0, [](ZExSubWeldingData& line) {
        line.arrowSide = {{.type = WIxSym::VGroove, .values = {{ZExWeldValue::Finishing, L"G"}}},
                          {.type = WIxSym::Fillet, .values = {{ZExWeldValue::SecondaryFinishing, L"M"}}}};
    });
    EXPECT_EQ(draft.state->GetText(), L"M");
    // Without the fillet the groove is on top, and its own G is the text again.
    draft.state->ChangeData(0, [](ZExSubWeldingData& line) { line.arrowSide.pop_back(); });
    EXPECT_EQ(draft.state->GetText(), L"G");
}

// The dialogs of welds and of plain symbols have numbers of their own for it.
TEST(ZExWeldState, DrawsTheSignOfThreeSidesWhicheverDialogHasSetIt)
{
    const WeldOfPart weld;
    const Draft draft(weld);
    // Sets the sign, draws the symbol anew and counts what lies in the nested display lists. Items
    // that are not lists themselves give a null reference in the cast and are not counted.
    const auto countStrokes = [&](uint32_t around) {
        draft.state->ChangeData(0, [&](ZExSubWeldingData& line) { line.area = around; });
        const TQuRef<VOxDisplayList> list(new VOxDisplayList);
        draft.state->BuildDisplayList(*list, weld.annotation->GetPlace());
        size_t count = 0;
        for (size_t i = 0; i < list->GetCount(); ++i)
            if (const auto signs = TQuRefCast<VOxDisplayList>(list->GetItemAt(i)))
                count += signs->GetCount();
        return count;
    };
    const size_t threeSides = countStrokes(ZExSubWeldingData::OnThreeSides),
                 circle = countStrokes(ZExSubWeldingData::AroundInIso);
    // Fewer strokes than the circle shows that the two signs really are drawn differently. Without
    // this, the equal counts below would also hold if the value were ignored.
    EXPECT_LT(threeSides, circle);
    EXPECT_EQ(countStrokes(ZExSubWeldingData::OnThreeSidesOfWeld), threeSides);
    EXPECT_EQ(countStrokes(ZExSubWeldingData::AroundOfWeld), circle);
}

} // namespace
