// The value fields of panels: what their texts mean, and what their menu does.
#include "Control/Hosted/UIMRealEditCtrl.h"
#include "../../platform/Pravik/Resources.h"
#include "../ValueEntry/ValueBench.h"
#include "Control/Hosted/RealEditContext.h"
#include "Pravik/Dialog.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "TestResources.h"
#include "Util/UIUtil.h"
#include "ZOSrv/Preferences/Reg.h"

namespace {

// Types into a value field on a panel and checks the resulting number, error state, menu and
// tolerance. The fixture creates the panel, initializes the field with units and a kind, and only
// then fetches the edit object that belongs to the window. Target receives the field's
// notifications, records their ids and can turn a value down. Tests then drive the field through
// keys and its context menu.
class HeightPanel : public JEVxDialog
{
public:
    HeightPanel() : JEVxDialog(L"Height", IDD_BLOCK_PANEL)
    {
        DescribeItem(IDC_PANEL_HEIGHT, JEVxItemClass::RealEdit, L"Height");
    }
    ~HeightPanel() override { Close(); }

    // The comparison adds 1 for EN_CHANGE and 0 for other codes.
    void OnItemChanged(JEVxWnd&, UINT code) override { changes += code == EN_CHANGE; }

    int changes = 0;
};

class Target : public CCmdTarget
{
public:
    BOOL OnCmdMsg(UINT id, int, void* data, AFX_CMDHANDLERINFO* asksOnly) override
    {
        // MFC passes handler info when it only asks whether a command is handled. Such questions
        // are answered but not recorded, or they would appear among the ids the tests compare.
        if (asksOnly)
            return TRUE;
        heard.push_back(id);
        // What data points to depends on the id, so each cast is valid only behind its own check.
        if (id == RVEC_RANGE_CHECK && static_cast<QVxValueRangeCheck*>(data)->value > largest)
            static_cast<QVxValueRangeCheck*>(data)->isValid = false;
        if (id == RVEC_MEASURE)
            requested = static_cast<QVxSendRVECData*>(data)->kind;
        return TRUE;
    }

    std::vector<UINT> heard;
    double largest = 100;
    int requested = -1;
};

class UIMRealEditCtrl : public ValueBench
{
protected:
    UIMRealEditCtrl()
    {
        EXPECT_TRUE(panel.Create());
        window = dynamic_cast<JEVxRealEditWnd*>(panel.GetItem(IDC_PANEL_HEIGHT));
        EXPECT_TRUE(QVxRealEditContext::Initialize(window, fragment, units, Unit(L"mm"), QVxRealEditCtrlBase::Length));
        edit = QVxUIMRealEditCtrl::FromWindow(window);
        edit->SetNotifyTarget(&target);
        window->SetFocus();
    }
    ~UIMRealEditCtrl() override { panel.Close(); }

    std::vector<std::wstring> OpenMenu(const wchar_t* entry = L"Cancel")
    {
        target.heard.clear();
        // The answer has to be given first, because SendMessage returns only when the menu has
        // been dealt with.
        GiveAnswer(entry);
        window->SendMessage(WM_CONTEXTMENU, WPARAM(window->m_hWnd), 0);
        const std::vector<Question> asked = TakeQuestions();
        return asked.empty() ? std::vector<std::wstring>() : asked[0].choices;
    }

    // Declared before the panel and therefore destroyed after it, so the field never notifies a
    // target that is gone.
    Target target;
    TestResources resources;
    HeightPanel panel;
    JEVxRealEditWnd* window;
    QVxUIMRealEditCtrl* edit;
};

TEST_F(UIMRealEditCtrl, KnowsWhatIsTyped)
{
    edit->SetParameter(width);
    const struct
    {
        // Values are in centimetres: "12 mm" gives 1.2. "2 m" gives 200, which is above the
        // target's limit of 100, so the field shows an error although the number can still be
        // read.
        const wchar_t* text;
        bool isValid;
        double value;
    } cases[] = {{L"Length*2", true, 5}, {L"12 mm", true, 1.2}, {L"50 deg", false, 0},
                 {L"Length*", false, 0}, {L"width", false, 0},  {L"2 m", false, 200}};
    for (const auto& each : cases) {
        // Selects the old text so that typing replaces it.
        window->SetSel(0, -1);
        Type(each.text);
        EXPECT_EQ(window->GetState(), each.isValid ? JEVxEdit::Normal : JEVxEdit::Error) << each.text;
        double value = 0;
        edit->GetValueAsReal(value);
        EXPECT_DOUBLE_EQ(value, each.value) << each.text;
    }
    EXPECT_GT(panel.changes, 0);

    edit->SetDisplayText(L"*Varies*", true);
    // "(3" is not yet a value, so the display text still counts; the closing bracket completes it.
    Type(L"(3");
    EXPECT_TRUE(edit->HasDisplayText()) << "until there is a value in its place";
    Type(L")");
    EXPECT_FALSE(edit->HasDisplayText());
    EXPECT_EQ(edit->GetValueText(), L"(3)");
}

TEST_F(UIMRealEditCtrl, HasAMenu)
{
    using testing::Contains;
    using testing::ElementsAre;
    edit->SetAllowCopyPaste(true);
    edit->SetOptionalParam(L"Standard", L"8 mm");
    EXPECT_THAT(OpenMenu(L"Measure"), Contains(L"Show Dimensions"));
    // Choosing Measure reports the request as the last notification, whereas a cancelled menu ends
    // with RVEC_MENU_CLOSED.
    EXPECT_THAT(target.heard, ElementsAre(RVEC_MENU_OPENING, RVEC_MENU_BUTTON_PRESSED, RVEC_MEASURE));
    EXPECT_EQ(target.requested, QVxRealEditCtrlBase::Length);
    OpenMenu();
    EXPECT_THAT(target.heard, ElementsAre(RVEC_MENU_OPENING, RVEC_MENU_BUTTON_PRESSED, RVEC_MENU_CLOSED));

    OpenMenu(L"Standard");
    EXPECT_EQ(TextOf(*window), L"8 mm");
    // Copies the "8" and pastes it behind itself, which turns "8 mm" into "88 mm".
    window->SetSel(0, 1);
    OpenMenu(L"Copy");
    window->SetSel(1, 1);
    OpenMenu(L"Paste");
    EXPECT_EQ(TextOf(*window), L"88 mm");

    edit->SetMRUNames(L"Block", L"Height");
    // An angle does not suit a length field, so "5 deg" must be missing from the recent values
    // offered.
    for (const wchar_t* value : {L"7 mm", L"5 deg", L"6 mm"})
        ZOxReg::SetMRU(L"Block", L"Height", value);
    EXPECT_THAT(OpenMenu(L"7 mm"), testing::AllOf(Contains(L"6 mm"), testing::Not(Contains(L"5 deg"))));
    EXPECT_EQ(TextOf(*window), L"7 mm");
    EXPECT_EQ(edit->GetSelectedString(), L"") << "the user goes on behind it";
}

TEST_F(UIMRealEditCtrl, KeepsATolerance)
{
    JEVxRealParser& parser = *window->GetRealParser();
    std::vector<std::wstring> values;
    parser.GetToleranceValues(values);
    EXPECT_TRUE(values.empty());

    RVECModifyToleranceReq request(width);
    QVxRealEditContext::SetToleranceRequest(window, &request);
    // The last string becomes the lower tolerance. The list read back afterwards must restore the
    // same tolerance, while a list of two strings is ignored.
    parser.SetToleranceValues({L"2", L"3", L"1", L"", L"", L"0.1 mm", L"-0.2 mm"});
    EXPECT_TRUE(parser.GetHasToleranceValue());
    const KYxRealToleranceInfo tolerance = request.GetTolerance();
    EXPECT_EQ(tolerance.setting, KYxRealToleranceInfo::Upper);
    EXPECT_EQ(tolerance.lower, L"-0.2 mm");
    parser.GetToleranceValues(values);
    parser.SetToleranceValues({L"0", L"1"});
    EXPECT_EQ(request.GetTolerance(), tolerance) << "too few";
    parser.SetToleranceValues(values);
    EXPECT_EQ(request.GetTolerance(), tolerance);

    EXPECT_THAT(OpenMenu(), testing::Contains(L"Tolerance..."));
    EXPECT_TRUE(std::ranges::any_of(window->GetContextMenu(), &JEVxContextMenuItem::isChecked));
    edit->SetDisplayText(L"*Varies*", false);
    EXPECT_THAT(OpenMenu(), testing::Not(testing::Contains(L"Tolerance...")));
}

TEST_F(UIMRealEditCtrl, TakesItsUnitFromTheActiveDocument)
{
    JEVxRealEditContext angle(L"deg"), nonsense(L"no unit");
    // A failed Init leaves the window without an edit object, yet a later Init with a proper unit
    // works.
    EXPECT_FALSE(window->Init(nonsense));
    EXPECT_EQ(QVxUIMRealEditCtrl::FromWindow(window), nullptr);
    ASSERT_TRUE(window->Init(angle));
    window->SetSel(0, -1);
    Type(L"180 deg");
    double value = 0;
    EXPECT_TRUE(window->GetRealParser()->GetValueAsReal(value));
    // Angles are read in radians. The expected number is cut after five decimals and is off by
    // about 0.0000027, which the tolerance covers.
    EXPECT_NEAR(value, 3.14159, 1e-5);
}

} // namespace
