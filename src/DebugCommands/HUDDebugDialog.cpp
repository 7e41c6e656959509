/*
 * Runs a modeless dialog, opened by the text command HUDTest, whose controls set the fields of the
 * heads-up display. A change in a control goes through OnChange to FillFields, which copies all
 * controls into the fields, and then to Repaint. The display works with pointers to fields inside
 * the dialog and calls the dialog back, so it must be cancelled before the dialog is deleted. The
 * single instance is held by s_hudDebugDialog and gives itself up once its window is gone.
 */
#include "DebugCommands/HUDDebugDialog.h"

#include "DebugCommands/Resources.h"
#include "JAxShared/TextCommand.h"
#include "Main/LibrarySetup.h"
#include "Windows/Controls/Edit.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Frame/UIManager.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

// The ranges of a single button serve to pass its id to the shared handler. The longer ones rely
// on consecutive control ids, with four to a group.
BEGIN_MESSAGE_MAP(HUDDebugDialog, CDialog)
ON_WM_DESTROY()
ON_BN_CLICKED(IDC_HUD_TEST_SHOW, OnShowOrHide)
ON_CONTROL_RANGE(BN_CLICKED, IDC_HUD_TEST_PROMPTING, IDC_HUD_TEST_PROMPTING, OnDisplayOption)
ON_CONTROL_RANGE(BN_CLICKED, IDC_HUD_TEST_POINTER_INPUT, IDC_HUD_TEST_POINTER_INPUT, OnDisplayOption)
ON_CONTROL_RANGE(BN_CLICKED, IDC_HUD_TEST_HEADERS, IDC_HUD_TEST_HEADERS, OnDisplayOption)
ON_CONTROL_RANGE(BN_CLICKED, IDC_HUD_TEST_SHOWN, IDC_HUD_TEST_LOCKED + 3, OnChange)
ON_CONTROL_RANGE(EN_CHANGE, IDC_HUD_TEST_HEADER, IDC_HUD_TEST_SPARE + 3, OnChange)
END_MESSAGE_MAP()

namespace {

std::unique_ptr<HUDDebugDialog> s_hudDebugDialog; // while its window is open

// Destroys a window still open when the library goes; PostNcDestroy then frees the object.
const QVxLibrarySetup s_closeHUDDebugDialog([] {},
                                            [] {
                                                if (s_hudDebugDialog)
                                                    s_hudDebugDialog->DestroyWindow();
                                            });

class HUDTestCommand : public JAxTextCommand
{
public:
    HUDTestCommand() : JAxTextCommand(L"HUDTest", L"Displays the HUD Debug Dialog") {}

    std::wstring Execute(const JAxTextCommandParameters&) override
    {
        // A second HUDTest shows the existing window again, with its settings kept.
        if (!s_hudDebugDialog) {
            s_hudDebugDialog = std::make_unique<HUDDebugDialog>(*ZOxHeadsUpDisplay::GetHeadsUpDisplay());
            s_hudDebugDialog->Create(IDD_HUD_TEST, ZOxUtil::GetMainFrameWindow());
        }
        s_hudDebugDialog->ShowWindow(SW_SHOW);
        return L"Debug HUD Dialog";
    }
};
const HUDTestCommand s_hUDTestCommand;

// One image for each row, in row order.
constexpr UINT kImages[] = {IDB_HUD_TEST_POINT, IDB_HUD_TEST_LINE, IDB_HUD_TEST_CIRCLE, IDB_HUD_TEST_ARC};

} // namespace

// The offsets keep the numbers of the fields apart: row 3 has 23, 13 and 33, and m_distance
// follows with 34.
HUDDebugDialog::Row::Row(int index)
    : image(ZOxUIManager::CreateIconFromBitmap(kImages[index], {16, 15}), 20 + index, false),
      information({}, 10 + index, false), value(true, 30 + index, false)
{
}

HUDDebugDialog::HUDDebugDialog(ZOxHeadsUpDisplay& display) : m_display(display) {}

BOOL HUDDebugDialog::OnInitDialog()
{
    CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    // The three options belong to the display, so the boxes start from its present state.
    CheckDlgButton(IDC_HUD_TEST_POINTER_INPUT, m_display.IsPointerInputEnabled());
    CheckDlgButton(IDC_HUD_TEST_PROMPTING, m_display.ShowsCommandPrompting());
    CheckDlgButton(IDC_HUD_TEST_HEADERS, m_display.ShowsHeaders());
    SetDlgItemText(IDC_HUD_TEST_INFORMATION, L"Select next point");
    for (int row = 0; row < kRows; ++row) {
        static constexpr const wchar_t* kHeaders[] = {L"X:", L"Y:", L"Z:", L""};
        static constexpr const wchar_t* kValues[] = {L"123.45", L"0.234", L"45", L"467"};
        SetDlgItemText(IDC_HUD_TEST_HEADER + row, kHeaders[row]);
        SetDlgItemText(IDC_HUD_TEST_VALUE + row, kValues[row]);
        // Only the first two rows start out shown and editable.
        CheckDlgButton(IDC_HUD_TEST_SHOWN + row, row < 2);
        CheckDlgButton(IDC_HUD_TEST_EDITABLE + row, row < 2);
        GetDlgItem(IDC_HUD_TEST_SPARE + row)->EnableWindow(FALSE);
    }
    return TRUE;
}

void HUDDebugDialog::OnDestroy()
{
    // Has to come before the window and the fields go, as the display still points to them.
    m_display.CancelHUD(this);
    CDialog::OnDestroy();
}

void HUDDebugDialog::PostNcDestroy()
{
    CDialog::PostNcDestroy();
    // Deletes this object, so nothing may touch a member afterwards.
    s_hudDebugDialog.reset();
}

// --- The display -----------------------------------------------------------------------------------------------------

void HUDDebugDialog::OnShowOrHide()
{
    // Turned before CancelHUD, so that a HUDClosed arriving from that call finds false and does
    // not toggle again.
    m_isShown = !m_isShown;
    SetDlgItemText(IDC_HUD_TEST_SHOW, m_isShown ? L"Hide HUD" : L"Show HUD");
    if (!m_isShown) {
        m_display.CancelHUD(this);
        return;
    }
    FillFields();
    std::vector<ZOxHeadsUpDisplayField*> fields;
    // Passes pointers into m_rows: three fields for each of four rows and the distance, 13 in all.
    // They stay valid because the array never moves within the dialog.
    for (Row& row : m_rows)
        fields.insert(fields.end(), {&row.image, &row.information, &row.value});
    fields.push_back(&m_distance);
    m_display.InitHeadsUpDisplay(std::move(fields), this);
    Repaint();
}

void HUDDebugDialog::HUDClosed()
{
    // Brings the button in line when the display closes by itself. Without the test, a display
    // already hidden would be shown again.
    if (m_isShown)
        OnShowOrHide();
}

void HUDDebugDialog::OnDisplayOption(UINT id)
{
    const bool isOn = IsDlgButtonChecked(int(id));
    if (id == IDC_HUD_TEST_POINTER_INPUT)
        m_display.SetEnablePointerInput(isOn);
    else if (id == IDC_HUD_TEST_PROMPTING)
        m_display.SetShowCommandPrompting(isOn);
    else
        m_display.SetShowHeaders(isOn);
}

void HUDDebugDialog::Repaint()
{
    // The display may be serving someone else or nobody, for instance while OnInitDialog sets the
    // first texts.
    if (m_display.GetCallback() != this)
        return;
    m_display.Repaint();
    SetDlgItemText(IDC_HUD_TEST_STRING, m_display.GetHUDString());
}

// --- The fields ------------------------------------------------------------------------------------------------------

void HUDDebugDialog::OnChange(UINT id)
{
    // Repaint writes this text itself; answering its change would lead back to Repaint again and
    // again.
    if (id == IDC_HUD_TEST_STRING)
        return;
    FillFields();
    if (!m_isFollowingMouse)
        Repaint();
}

void HUDDebugDialog::FillFields()
{
    for (int i = 0; i < kRows; ++i) {
        Row& row = m_rows[i];
        row.image.SetVisible(IsDlgButtonChecked(IDC_HUD_TEST_IMAGE + i));
        const CString text = GetText(IDC_HUD_TEST_INFORMATION + i);
        // An empty text hides the field, so rows without one show no information.
        row.information.SetVisible(!text.IsEmpty());
        row.information.SetInformationText(text);
        FillValue(row.value, i);
    }
    // The distance has no controls of its own and reads those of row 0.
    FillValue(m_distance, 0);
}

void HUDDebugDialog::FillValue(ZOxHeadsUpDisplayEditField& field, int row)
{
    // Relies on the ids of a group being consecutive: for row 2 it reads the third box.
    const auto isOn = [&](int id) { return IsDlgButtonChecked(id + row) != 0; };
    field.SetEditable(isOn(IDC_HUD_TEST_EDITABLE));
    field.SetLocked(isOn(IDC_HUD_TEST_LOCKED));
    field.SetError(isOn(IDC_HUD_TEST_ERROR));
    field.SetVisible(isOn(IDC_HUD_TEST_SHOWN));
    field.SetHeader(GetText(IDC_HUD_TEST_HEADER + row));
    field.SetPreValue(GetText(IDC_HUD_TEST_BEFORE + row));
    if (!field.IsInEdit() || !m_display.IsTyped()) // what somebody types stays
        field.SetValue(GetText(IDC_HUD_TEST_VALUE + row));
    field.SetPostValue(GetText(IDC_HUD_TEST_AFTER + row));
}

CString HUDDebugDialog::GetText(int id) const
{
    CString text;
    GetDlgItemText(id, text);
    return text;
}

// Returns true when a text has changed. Only x counts, so a purely vertical move can leave both
// texts alone. At x = 120 the second row's value becomes "x=120" and the call ends; a further call
// at the same x finds it unchanged and goes on to the third row's information, if that is visible.
bool HUDDebugDialog::HUDMouseMove(CPoint point)
{
    const std::wstring place = L"x=" + std::to_wstring(point.x);
    const auto follow = [&](int id, const std::wstring& text) {
        if (GetText(id) == text)
            return false;
        // The control reports its change from within SetDlgItemText. The flag lets OnChange fill
        // the fields but skip the repaint.
        m_isFollowingMouse = true;
        SetDlgItemText(id, text);
        m_isFollowingMouse = false;
        return true;
    };
    if (m_rows[1].value.IsVisible() && follow(IDC_HUD_TEST_VALUE + 1, place))
        return true;
    return m_rows[2].information.IsVisible() &&
           follow(IDC_HUD_TEST_INFORMATION + 2,
                  L"This is a test of a info field that changes its value when the mouse is moved.  " + place);
}
