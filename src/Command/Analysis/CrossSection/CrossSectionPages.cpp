/*
 * Lets the user enter where the sections lie: one page edits the offset and direction of a single
 * section, the other the spacing, count and wall limits of a series. UpdateFromData fills the
 * controls from the data shared with the dialog; the other way, a change handler writes the new
 * text or state into the data and has the dialog update its apply buttons or its preview.
 * m_isFilling keeps the two ways apart, so that filling an edit does not count as a change by the
 * user. Select and direction buttons are brought into line through the dialog, as both pages show
 * the same state.
 */
#include "Command/Analysis/CrossSection/CrossSectionPages.h"

#include "Command/Analysis/AnalysisCmdState.h"
#include "Command/Analysis/CrossSection/CrossSectionDialog.h"
#include "Command/Analysis/CrossSection/Dialog/Resources.h"
#include "Control/Common/Resources.h"
#include "Control/Common/SelectButtonSyncronizer.h"
#include "JAx/Message.h"
#include "ZOUI/UIUtil.h"

namespace {

// The largest finite double serves as the bound of an edit that has no real limit; its negative is
// the lower bound of the offset.
constexpr double kUnlimited = std::numeric_limits<double>::max();
constexpr wchar_t kRecentValues[] = L"Cross Section Analysis";
// Used both as the upper range of the count edit and for the clamping in OnCountChange.
constexpr int kMaxSections = 100;

template <class Edit> std::wstring TextOf(const CrossSectionEdit<Edit>& value)
{
    return value.edit.GetValueAsString();
}

} // namespace

// --- What the pages have in common -----------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(CrossSectionPage, CPropertyPage)
ON_NOTIFY(QVXN_SELECT_BUTTON_DOWN, IDC_SIMPLE_SECTION_SELECT, OnSelectButtonDown)
ON_NOTIFY(QVXN_SELECT_BUTTON_DOWN, IDC_ADVANCED_SECTION_SELECT, OnSelectButtonDown)
ON_NOTIFY(QVXN_SELECT_BUTTON_FILLED, IDC_ADVANCED_SECTION_SELECT, OnSelectButtonFilled)
END_MESSAGE_MAP()

CrossSectionPage::CrossSectionPage(UINT templateId, QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data)
    : CPropertyPage(templateId), m_dialog(dialog), m_data(data), m_select(IDB_SELECT_BUTTON)
{
}

// Defined here and not in the header, because destroying m_synchronizer needs the complete type,
// which the header only declares.
CrossSectionPage::~CrossSectionPage() = default;

BOOL CrossSectionPage::OnInitDialog()
{
    CPropertyPage::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

// The layout gets the message before the message map does, and its answer is not looked at, so it
// cannot keep a message from the page.
LRESULT CrossSectionPage::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    m_layout.RelayMessage(message, wParam, lParam);
    return CPropertyPage::WindowProc(message, wParam, lParam);
}

// Needs the select button to be bound already, so the pages call it after the base OnInitDialog.
// Without an owner m_picks stays null, and HasPicks then answers false.
void CrossSectionPage::FollowPicks()
{
    if (!m_dialog.GetOwner())
        return;
    m_picks = m_dialog.GetOwner()->GetATSelectionSet();
    m_synchronizer = std::make_unique<QVxSelectButtonSyncronizer>(m_picks, &m_select);
    m_picks->AddObserver(m_synchronizer.get());
}

// The dialog may ask this of a page whose button has no window: the result page binds none, and
// the others do so only once they are created. The state is then dropped.
void CrossSectionPage::SetSelectButtonDown(bool isDown)
{
    if (m_select.m_hWnd)
        m_select.SetDownState(isDown);
}

// Only a press by the user starts or stops the picking. A change made by the program, as in
// SetSelectButtonDown, has to end here, or setting the buttons would start or stop it again.
void CrossSectionPage::OnSelectButtonDown(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const auto& change = *reinterpret_cast<const QVxSelectButtonDown*>(header);
    if (!change.isByUser || !m_dialog.GetOwner())
        return;
    if (change.isDown)
        m_dialog.GetOwner()->StartFacePicking();
    else
        m_dialog.GetOwner()->StopFacePicking();
    m_dialog.SetSelectButtonsDown(change.isDown);
}

// Outside select mode one pick is enough, so the buttons come up as soon as it is there. In select
// mode they stay down for further planes.
void CrossSectionPage::OnSelectButtonFilled(NMHDR* header, LRESULT* result)
{
    *result = 0;
    if (reinterpret_cast<const QVxSelectButtonFilled*>(header)->isFilled && !m_data.IsSelectMode())
        m_dialog.SetSelectButtonsDown(false);
}

// The text may be an equation, which is evaluated in the expected unit of the data. One that is
// not valid comes out as 1 and not as an error, so callers cannot tell it from a real 1.
double CrossSectionPage::EvaluateLength(const std::wstring& text) const
{
    double value = 0;
    const KYxUnitComplex unit = m_data.GetExpectedUnit();
    return KYxUnitUtil::IsValidEqn(text, value, m_data.GetUnitManager(), m_data.GetFragment(), &unit, nullptr, true)
               ? value
               : 1;
}

// The edit is given name and text, so both have to be declared before it in the struct: members
// are built in the order of their declaration. An integer edit takes plain numbers, the other kind
// lengths. As the template is defined in this source file, only code here can instantiate it.
template <class Edit>
CrossSectionEdit<Edit>::CrossSectionEdit(const QVxATCrossSectionData& data, uint32_t nameMessage,
                                         const KYxUnitComplex& unit)
    : name(JAx::LoadJAxMessage(nameMessage)),
      edit(data.GetFragment(), name, text, data.GetUnitManager(), unit,
           std::is_same_v<Edit, QVxIntEditCtrl> ? QVxRealEditCtrl::Number : QVxRealEditCtrl::Length)
{
}

// --- One section -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATSimpleAnalysisPage, CrossSectionPage)
ON_BN_CLICKED(IDC_SECTION_ALONG_NORMAL, OnDirectionAlong)
ON_BN_CLICKED(IDC_SECTION_AGAINST_NORMAL, OnDirectionAgainst)
ON_EN_CHANGE(IDC_SECTION_OFFSET, OnOffsetChange)
END_MESSAGE_MAP()

QVxATSimpleAnalysisPage::QVxATSimpleAnalysisPage(QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data)
    : CrossSectionPage(IDD_SIMPLE_SECTION, dialog, data), m_offset(data, MSG_SECTION_OFFSET, data.GetExpectedUnit())
{
}

void QVxATSimpleAnalysisPage::DoDataExchange(CDataExchange* exchange)
{
    CrossSectionPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_SIMPLE_SECTION_SELECT, m_select);
    DDX_Control(exchange, IDC_SECTION_ALONG_NORMAL, m_along);
    DDX_Control(exchange, IDC_SECTION_AGAINST_NORMAL, m_against);
    DDX_RealEditCtrl(exchange, IDC_SECTION_OFFSET, m_offset.edit, kRecentValues, L"Offset");
}

BOOL QVxATSimpleAnalysisPage::OnInitDialog()
{
    // Binds the controls through DoDataExchange; the icons, ranges and picks below need them.
    CrossSectionPage::OnInitDialog();
    m_layout.SetLayoutDefinition(IDC_STATIC, 0x2413);
    m_along.SetIcon(IDI_SECTION_ALONG_NORMAL);
    m_against.SetIcon(IDI_SECTION_AGAINST_NORMAL);
    FollowPicks();
    // A negative offset is allowed here, unlike the lengths of the series.
    m_offset.edit.SetLowerRange(-kUnlimited, false);
    m_offset.edit.SetUpperRange(kUnlimited, false);
    UpdateFromData();
    return TRUE;
}

// The flag is true from construction on, so changes of the edit count only after the first filling
// has ended. It has to be set around SetValue, which may raise the change notification at once.
void QVxATSimpleAnalysisPage::UpdateFromData()
{
    m_isFilling = true;
    m_offset.edit.SetValue(CString(m_data.GetSliceOffsetDist()));
    // Selects the whole text, so that typing replaces it.
    m_offset.edit.SetSel(0, -1);
    m_isFilling = false;
    UpdateDirection();
}

void QVxATSimpleAnalysisPage::UpdateDirection()
{
    m_along.SetCheck(m_data.GetSectionMoveDirection());
    m_against.SetCheck(!m_data.GetSectionMoveDirection());
}

void QVxATSimpleAnalysisPage::EnableDirection(bool enable)
{
    m_along.EnableWindow(enable);
    m_against.EnableWindow(enable);
}

// Pressing the direction that already holds changes nothing and does not enable the apply buttons.
// The data are changed before the buttons are synchronized, because UpdateDirection reads the
// state from them.
void QVxATSimpleAnalysisPage::SetDirection(bool isAlongNormal)
{
    if (m_data.GetSectionMoveDirection() == isAlongNormal)
        return;
    m_data.SetSectionDirection(isAlongNormal);
    m_dialog.SyncDirectionButtons();
    m_dialog.UpdateApplyButtons(true, false);
}

// The text counts, not what it comes to: a parameter may have the same value now.
void QVxATSimpleAnalysisPage::OnOffsetChange()
{
    if (const std::wstring text = TextOf(m_offset); !m_isFilling && text != m_data.GetSliceOffsetDist()) {
        m_data.SetSliceOffsetDist(text);
        m_dialog.UpdateApplyButtons(true, false);
    }
}

// --- A series of sections --------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxATAdvancedAnalysisPage, CrossSectionPage)
ON_EN_CHANGE(IDC_SECTION_COUNT, OnCountChange)
ON_EN_CHANGE(IDC_SECTION_DISTANCE, OnDistanceChange)
ON_EN_CHANGE(IDC_SECTION_MAXIMUM, OnMaxChange)
ON_EN_CHANGE(IDC_SECTION_MINIMUM, OnMinChange)
ON_BN_CLICKED(IDC_SECTION_BOTH_WAYS, OnBothWays)
ON_BN_CLICKED(IDC_SECTION_DIRECTION, OnFlipDirection)
ON_BN_CLICKED(IDC_SECTION_BY_PICKS, OnModeRadio)
ON_BN_CLICKED(IDC_SECTION_BY_OFFSETS, OnModeRadio)
ON_CBN_SELCHANGE(IDC_SECTION_SPACING, OnSpacingMethod)
END_MESSAGE_MAP()

QVxATAdvancedAnalysisPage::QVxATAdvancedAnalysisPage(QVxATCrossSectionDialog& dialog, QVxATCrossSectionData& data)
    : CrossSectionPage(IDD_ADVANCED_SECTION, dialog, data),
      m_maximum(data, MSG_SECTION_MAXIMUM, data.GetExpectedUnit()),
      m_minimum(data, MSG_SECTION_MINIMUM, data.GetExpectedUnit()),
      m_distance(data, MSG_SECTION_DISTANCE, data.GetExpectedUnit()),
      m_count(data, MSG_SECTION_COUNT, data.GetSectionNumUnit())
{
}

void QVxATAdvancedAnalysisPage::DoDataExchange(CDataExchange* exchange)
{
    CrossSectionPage::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_ADVANCED_SECTION_SELECT, m_select);
    DDX_Control(exchange, IDC_SECTION_DIRECTION, m_direction);
    DDX_Control(exchange, IDC_SECTION_BOTH_WAYS, m_bothWays);
    DDX_Control(exchange, IDC_SECTION_SPACING, m_spacing);
    DDX_Control(exchange, IDC_SECTION_MAXIMUM_PICTURE, m_maximumPicture);
    DDX_Control(exchange, IDC_SECTION_MINIMUM_PICTURE, m_minimumPicture);
    DDX_RealEditCtrl(exchange, IDC_SECTION_MAXIMUM, m_maximum.edit, kRecentValues, L">Max");
    DDX_RealEditCtrl(exchange, IDC_SECTION_MINIMUM, m_minimum.edit, kRecentValues, L"<Min");
    // Picked planes need neither.
    const bool isQuiet = m_data.IsSelectMode();
    DDX_RealEditCtrl(exchange, IDC_SECTION_DISTANCE, m_distance.edit, kRecentValues, L"Distance Or Spacing", isQuiet);
    DDX_RealEditCtrl(exchange, IDC_SECTION_COUNT, m_count.edit, kRecentValues, L"Section Number", isQuiet);
}

BOOL QVxATAdvancedAnalysisPage::OnInitDialog()
{
    CrossSectionPage::OnInitDialog();
    m_layout.SetLayoutDefinition(IDC_SECTION_WALLS, 0x2313);
    m_direction.SetIcon(IDI_FLIP_DIRECTION);
    m_bothWays.SetIcon(IDI_SECTION_BOTH_WAYS);
    m_maximumPicture.SetBitmap(IDB_SECTION_MAXIMUM);
    m_minimumPicture.SetBitmap(IDB_SECTION_MINIMUM);
    for (const uint32_t method : {MSG_SECTION_SPAN, MSG_SECTION_SPACING}) // in the order of ESpacing
        m_spacing.AddString(CString(JAx::LoadJAxMessage(method)));
    m_count.edit.SetLowerRange(1, true);
    m_count.edit.SetUpperRange(kMaxSections, true);
    // These three may be 0 but not negative, while the count above starts at 1.
    for (QVxRealEditCtrl* edit : {&m_maximum.edit, &m_minimum.edit, &m_distance.edit}) {
        edit->SetLowerRange(0, true);
        edit->SetUpperRange(kUnlimited, false);
    }
    FollowPicks();
    UpdateFromData();
    return TRUE;
}

void QVxATAdvancedAnalysisPage::UpdateFromData()
{
    m_isFilling = true;
    m_spacing.SetCurSel(m_data.GetSectionSpaceMethod());
    m_maximum.edit.SetValue(CString(m_data.GetMaxOffset()));
    m_minimum.edit.SetValue(CString(m_data.GetMinOffset()));
    m_distance.edit.SetValue(CString(m_data.GetSectionsSpaceDist()));
    m_count.edit.SetValue(CString(m_data.GetSectionNum()));
    for (QVxRealEditCtrl* edit : {&m_maximum.edit, &m_minimum.edit, &m_distance.edit})
        edit->SetSel(0, -1);
    m_isFilling = false;
    m_bothWays.SetCheck(m_data.IsBothWay());
    // Unchecks all buttons numbered from the first to the last one given, so no other button may
    // get a number between them.
    CheckRadioButton(IDC_SECTION_BY_OFFSETS, IDC_SECTION_BY_PICKS,
                     m_data.IsSelectMode() ? IDC_SECTION_BY_PICKS : IDC_SECTION_BY_OFFSETS);
    UpdateDirection();
    // Reads the text of the maximum edit, so it has to follow the filling.
    UpdateMinimumRange();
    EnableOffsetControls(!m_data.IsSelectMode());
}

// The button is down while the sections go against the normal; OnFlipDirection reads it the same
// way round.
void QVxATAdvancedAnalysisPage::UpdateDirection()
{
    m_direction.SetCheck(!m_data.GetSectionMoveDirection());
}

// In select mode both buttons stay disabled whatever the caller asks for.
void QVxATAdvancedAnalysisPage::EnableDirection(bool enable)
{
    m_direction.EnableWindow(enable && !m_data.IsSelectMode());
    m_bothWays.EnableWindow(enable && !m_data.IsSelectMode());
}

// The limits for the walls are left out, as they hold in both modes. Direction needs a pick in
// addition: without one there is no normal to go along.
void QVxATAdvancedAnalysisPage::EnableOffsetControls(bool enable)
{
    m_distance.edit.EnableWindow(enable);
    m_count.edit.EnableWindow(enable);
    m_spacing.EnableWindow(enable);
    EnableDirection(enable && HasPicks());
}

// Picks are dropped from the set and from the data before the new mode begins. UpdateFromData has
// to come after SetSelectMode, since it checks the radio buttons and enables the controls by the
// mode. As no pick is left then, the direction buttons come out disabled.
void QVxATAdvancedAnalysisPage::SetPlaneSelectMode(bool isSelectMode)
{
    if (m_picks)
        m_picks->RemoveAll();
    m_data.SetSelectMode(isSelectMode);
    m_data.ClearSelPlns();
    m_data.ResetUnusedFaults();
    UpdateFromData();
    if (m_dialog.GetOwner())
        m_dialog.GetOwner()->StopFacePicking(); // it takes one pick, or several, from when it starts
    m_dialog.StartPicking();
}

void QVxATAdvancedAnalysisPage::OnModeRadio()
{
    // Both radio buttons lead here. Clicking the one that is already on must not go further, or
    // the picks would be lost.
    const bool isSelectMode = IsDlgButtonChecked(IDC_SECTION_BY_PICKS) == BST_CHECKED;
    if (isSelectMode != m_data.IsSelectMode())
        SetPlaneSelectMode(isSelectMode);
}

// Keeps the minimum from exceeding the maximum: a maximum of 5 limits it to 5, while a maximum of
// 0 sets no limit. A text that cannot be evaluated counts as 1 and limits it to 1.
void QVxATAdvancedAnalysisPage::UpdateMinimumRange()
{
    const double maximum = EvaluateLength(TextOf(m_maximum));
    m_minimum.edit.SetUpperRange(maximum > 0 ? maximum : kUnlimited, false);
}

void QVxATAdvancedAnalysisPage::OnMaxChange()
{
    // Done during filling too, so that the range follows the text wherever it comes from.
    UpdateMinimumRange();
    if (const std::wstring text = TextOf(m_maximum); !m_isFilling && text != m_data.GetMaxOffset()) {
        m_data.SetMaxOffsetVal(text);
        m_dialog.UpdateApplyButtons(true, false);
    }
}

void QVxATAdvancedAnalysisPage::OnMinChange()
{
    if (const std::wstring text = TextOf(m_minimum); !m_isFilling && text != m_data.GetMinOffset()) {
        m_data.SetMinOffsetVal(text);
        m_dialog.UpdateApplyButtons(true, false);
    }
}

void QVxATAdvancedAnalysisPage::OnDistanceChange()
{
    const std::wstring text = TextOf(m_distance);
    if (m_isFilling || text == m_data.GetSectionsSpaceDist())
        return;
    m_data.SetSectionsSpaceDist(text);
    // A single section has no distance to a next one, so the new text leaves the result as it is
    // and only the preview is refreshed. The data keep it for when the count grows.
    if (m_data.GetSectionNumValue() > 1)
        m_dialog.UpdateApplyButtons(true, false);
    else
        m_dialog.RefreshPreview();
}

void QVxATAdvancedAnalysisPage::OnCountChange()
{
    if (m_isFilling)
        return;
    // Stays 0 if the edit yields no number.
    int count = 0;
    m_count.edit.GetValueAsInt(count);
    // Within 1 to 100 the text itself is stored, so an expression is kept. Otherwise the number
    // is: 250 becomes "100", and 0 stays "0".
    m_data.SetSectionsNum(count > 0 && count <= kMaxSections ? TextOf(m_count)
                                                             : std::to_wstring(std::min(count, kMaxSections)));
    m_dialog.UpdateApplyButtons(true, false);
}

void QVxATAdvancedAnalysisPage::OnBothWays()
{
    m_data.SetBothWay(m_bothWays.GetCheck() == BST_CHECKED);
    m_dialog.UpdateApplyButtons(true, false);
}

void QVxATAdvancedAnalysisPage::OnFlipDirection()
{
    m_data.SetSectionDirection(m_direction.GetCheck() != BST_CHECKED);
    m_dialog.SyncDirectionButtons();
    m_dialog.UpdateApplyButtons(true, false);
}

void QVxATAdvancedAnalysisPage::OnSpacingMethod()
{
    // The index in the list is taken as the ESpacing value, which holds only while OnInitDialog
    // adds the texts in that order.
    m_data.SetSectionSpaceMethod(QVxATCrossSectionData::ESpacing(m_spacing.GetCurSel()));
    m_dialog.UpdateApplyButtons(true, false);
}
