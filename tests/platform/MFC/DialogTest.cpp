/*
 * Runs dialogs and property sheets with simulated input and checks their values, focus and
 * messages. DoModal blocks, so the input has to be prepared before it: Act stores a list of steps,
 * and the modal loop performs one of them at each of its turns. Message boxes are answered in
 * advance with GiveAnswer and looked at afterwards with TakeQuestions. The list has to contain
 * whatever closes the dialog, because a modal loop that runs out of steps throws.
 */
#include "MFC/Dialog.h"
#include "MFC/PropertySheet.h"
#include "MFC/SliderCtrl.h"
#include "MFC/SpinButtonCtrl.h"
#include "Resources.h"
#include "Stage.h"
#include "TestResources.h"
#include "Windows/Controls/Button.h"
#include "Windows/DialogWindow.h"

namespace {

class ValuesDialog : public CDialog
{
public:
    explicit ValuesDialog(CWnd* parent) : CDialog(IDD_VALUES, parent) {}

    CString name = L"Pin";
    float size = 2.5;
    int body = 1;

    // Runs in both directions: it fills the controls at the start and reads them on OK. The range
    // check has to follow directly after the exchange of the control it belongs to, as a failed
    // check puts the focus on the control exchanged last.
    void DoDataExchange(CDataExchange* exchange) override
    {
        CDialog::DoDataExchange(exchange);
        DDX_Text(exchange, IDC_NAME, name);
        DDX_Text(exchange, IDC_SIZE, size);
        DDV_MinMaxFloat(exchange, size, 1, 10);
        // The value is the index within the group that begins with IDC_SOLID, so 0 is that button
        // and the initial 1 the one after it.
        DDX_Radio(exchange, IDC_SOLID, body);
    }
};

class DialogTest : public testing::Test
{
protected:
    DialogTest() { ResetQuestions(); }
    // The turn is global, so it must not outlive the test whose variables its steps refer to.
    ~DialogTest() override { SetModalTurn({}); }

    // What the user does in the modal dialog, step by step.
    void Act(std::vector<std::function<void()>> steps)
    {
        // Returning false says that nobody is left to act, which ends the wait with
        // UnansweredQuestion.
        SetModalTurn([steps, next = size_t(0)](HWND) mutable {
            if (next == steps.size())
                return false;
            // The index moves on before the step runs. A step may open another modal dialog, whose
            // loop comes back in here and must continue with the following step rather than repeat
            // this one.
            steps[next++]();
            return true;
        });
    }

    TestResources m_resources;
    Stage m_stage;
};

TEST_F(DialogTest, OkTakesTheValuesAndCancelLeavesThem)
{
    ValuesDialog dialog(&m_stage);
    Act({[] { Input::Type(L"Axle"); }, // over the selected text of the first control
         [] { Press({VK_TAB}); }, [] { Input::Type(L"4"); },
         [] { Press({VK_TAB, VK_LEFT}); }, // to the group's chosen button, and on to the other one
         [&] { EXPECT_FALSE(m_stage.IsWindowEnabled()); }, [] { Press({VK_RETURN}); }});
    EXPECT_EQ(dialog.DoModal(), IDOK);
    EXPECT_EQ(dialog.name, L"Axle");
    EXPECT_EQ(dialog.size, 4);
    EXPECT_EQ(dialog.body, 0);
    EXPECT_TRUE(m_stage.IsWindowEnabled());

    // The same dialog object is shown a second time, starting from the accepted values. Escape
    // skips the reading of the controls, so Bolt is lost and Axle stays.
    Act({[] { Input::Type(L"Bolt"); }, [] { Press({VK_ESCAPE}); }});
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
    EXPECT_EQ(dialog.name, L"Axle");
}

TEST_F(DialogTest, ShowsTheRestOfItselfWhereItIsHigherThanTheScreen)
{
    ValuesDialog dialog(&m_stage);
    const int screen = GetSystemMetrics(SM_CYSCREEN);
    // Whether the OK button lies wholly within the height of the screen.
    const auto isOkSeen = [&] {
        CRect ok;
        dialog.GetDlgItem(IDOK)->GetWindowRect(&ok);
        return ok.top >= 0 && ok.bottom <= screen;
    };
    Act({[&] {
             CRect window;
             dialog.GetWindowRect(&window);
             // Moves OK down by the height of the screen and makes the dialog 100 pixels higher
             // than that, so that the button starts out below the edge.
             dialog.GetDlgItem(IDOK)->SetWindowPos(nullptr, 10, screen, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
             dialog.MoveWindow(window.left, 0, window.Width(), screen + 100);
             EXPECT_FALSE(isOkSeen());
             FocusDialogControl(dialog.GetDlgItem(IDOK)->m_hWnd); // as Tab does
             EXPECT_TRUE(isOkSeen());
             // The mouse has to be over the dialog for the wheel to reach it. The scrolling is
             // checked in the next step, when the wheel message has been handled.
             Input::Move({window.left + 5, screen / 2});
             Input::Wheel(1);
         },
         [&] {
             EXPECT_FALSE(isOkSeen());
             Input::Wheel(-1);
         },
         [&] { EXPECT_TRUE(isOkSeen()); }, [] { Press({VK_ESCAPE}); }});
    EXPECT_EQ(dialog.DoModal(), IDCANCEL);
}

TEST_F(DialogTest, RefusedValuesKeepTheDialogOpen)
{
    const struct
    {
        const wchar_t *entered, *message;
    } cases[] = {
        {L"12", L"Enter a number between 1 and 10."},
        {L"wide", L"Enter a number."},
        {L"", L"Enter a number."},
    };
    for (const auto& each : cases) {
        ValuesDialog dialog(&m_stage);
        // Has to be ready before DoModal, since the message box appears while the dialog is still
        // running.
        GiveAnswer(L"OK");
        Act({[&] { dialog.SetDlgItemText(IDC_SIZE, each.entered); }, [] { Press({VK_RETURN}); },
             [&] {
                 // Return has not closed the dialog, and the focus is on the field with the
                 // refused value. The step then ends the dialog itself.
                 EXPECT_EQ(GetFocus(), GetDlgItem(dialog.m_hWnd, IDC_SIZE));
                 dialog.EndDialog(IDCANCEL);
             }});
        EXPECT_EQ(dialog.DoModal(), IDCANCEL);
        const auto questions = TakeQuestions();
        // Exactly one message for each refusal: a text that is no number must not be reported for
        // its range as well.
        ASSERT_EQ(questions.size(), 1u);
        EXPECT_EQ(questions[0].text, each.message);
    }
}

TEST_F(DialogTest, FocusComesBackFromADialogAboveIt)
{
    ValuesDialog dialog(&m_stage), above(&dialog);
    Act({[] { Press({VK_TAB}); },
         [&] {
             const CWnd* size = dialog.GetDlgItem(IDC_SIZE);
             EXPECT_EQ(CWnd::GetFocus(), size);
             // Runs a modal loop inside this step. The first Escape below closes this upper
             // dialog, the second one the dialog beneath it.
             above.DoModal();
             EXPECT_EQ(CWnd::GetFocus(), size);
         },
         [] { Press({VK_ESCAPE}); }, [] { Press({VK_ESCAPE}); }});
    dialog.DoModal();
}

TEST_F(DialogTest, FocusStaysWhenADialogEndsBeforeItIsShown)
{
    struct Shy : ValuesDialog
    {
        using ValuesDialog::ValuesDialog;
        // Ends the dialog while it is still being set up, before it has been shown or given the
        // focus.
        BOOL OnInitDialog() override
        {
            EndDialog(IDCANCEL);
            return ValuesDialog::OnInitDialog();
        }
    };
    ValuesDialog dialog(&m_stage);
    Act({[&] {
             EXPECT_EQ(Shy(&dialog).DoModal(), IDCANCEL);
             EXPECT_EQ(CWnd::GetFocus(), dialog.GetDlgItem(IDC_NAME));
         },
         [] { Press({VK_ESCAPE}); }});
    dialog.DoModal();
}

TEST_F(DialogTest, UnknownTemplateAndUnansweredDialogFail)
{
    EXPECT_EQ(CDialog(1, &m_stage).DoModal(), -1);
    EXPECT_FALSE(CDialog().Create(1, &m_stage));
    // No steps were set, so the loop has nobody to act and throws. The parent must be enabled
    // again even when DoModal is left by an exception.
    EXPECT_THROW(ValuesDialog(&m_stage).DoModal(), UnansweredQuestion);
    EXPECT_TRUE(m_stage.IsWindowEnabled());
}

TEST_F(DialogTest, SpinAndSliderStayWithinTheirRange)
{
    CDialog dialog;
    ASSERT_TRUE(dialog.Create(IDD_EVERY_CONTROL, &m_stage));
    dialog.ShowWindow(SW_SHOW);
    CSpinButtonCtrl spin;
    spin.SubclassDlgItem(IDC_STEPS_SPIN, &dialog);
    spin.SetRange(1, 3);
    spin.SetPos(2);
    EXPECT_EQ(dialog.GetDlgItemInt(IDC_STEPS), 2u);
    // Hits the upper half, which counts up: 2 becomes 3, and the second click stays at 3, the end
    // of the range.
    Click(spin, {5, 3});
    Click(spin, {5, 3});
    EXPECT_EQ(dialog.GetDlgItemInt(IDC_STEPS), 3u);
    dialog.GetDlgItem(IDC_STEPS)->SetFocus();
    // The arrow key is pressed in the edit field, yet it moves the spin button that belongs to it.
    Press({VK_DOWN});
    EXPECT_EQ(spin.GetPos32(), 2);

    CSliderCtrl slider;
    slider.SubclassDlgItem(IDC_OPACITY, &dialog);
    slider.SetRange(0, 10);
    slider.SetPos(99);
    EXPECT_EQ(slider.GetPos(), 10);
    slider.SetFocus();
    // From 10, Left takes one step to 9 and Page Up goes two further to 7.
    Press({VK_LEFT, VK_PRIOR});
    EXPECT_EQ(slider.GetPos(), 7);
}

TEST_F(DialogTest, SheetStaysOnAPageWithAWrongValue)
{
    class Page : public CPropertyPage
    {
    public:
        Page() : CPropertyPage(IDD_VALUES) {}
        int size = 5;
        bool isApplied = false;
        void DoDataExchange(CDataExchange* exchange) override
        {
            DDX_Text(exchange, IDC_SIZE, size);
            DDV_MinMaxInt(exchange, size, 1, 10);
        }
        void OnOK() override { isApplied = true; }
    };
    Page first, second;
    CPropertySheet sheet(L"Settings", &m_stage);
    sheet.AddPage(&first);
    sheet.AddPage(&second);
    GiveAnswer(L"OK");
    // The value 11 is above 10, so the sheet refuses to leave the first page and asks once, which
    // uses up the prepared answer. With 7 the change succeeds.
    Act({[&] { first.SetDlgItemText(IDC_SIZE, L"11"); }, [&] { EXPECT_FALSE(sheet.SetActivePage(1)); },
         [&] { first.SetDlgItemText(IDC_SIZE, L"7"); }, [&] { EXPECT_TRUE(sheet.SetActivePage(1)); },
         [&] { EXPECT_TRUE(second.IsWindowVisible() && !first.IsWindowVisible()); },
         [&] { sheet.PressButton(PSBTN_OK); }});
    EXPECT_EQ(sheet.DoModal(), IDOK);
    EXPECT_EQ(first.size, 7);
    // OK reaches both pages, not just the one that is showing.
    EXPECT_TRUE(first.isApplied && second.isApplied);
}

} // namespace
